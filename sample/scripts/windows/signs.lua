-- Name plates and speech bubbles above the characters' heads. A figure is a walker. It may have a "height", and
-- "name_range": the distance from the player up to which its name is shown.
local color = require "color"
local player = require "people.player"
local numbers = require "windows.numbers"

local signs = require("windows.window").new("signs")
local default_height = 2.25
local plate_height, fade_seconds = 28, 0.15 -- pixels, seconds
local all, spare = {}, {} -- the signs by figure, and the pool of unused plates
local speaker, speaks_for
local struck -- the figure that the damage numbers follow

local function write(sign)
  sign.plate = sign.plate or table.remove(spare) or signs:part("sign"):Clone(signs.root.Transform):Get "UISprite"
  sign.plate.GameObject.Active = true
  sign.plate.alpha = 0 -- hidden until it has been positioned
  sign.label = Util.GetChildUILabel(sign.plate.GameObject, "name")
  sign.label.text, sign.label.color = sign.name(), sign.color
end

-- The name is a function, because the language may change.
function signs.add(figure, name, digits)
  all[figure] = { name = name, color = color(digits), fade = 0 }
  if signs.root then write(all[figure]) end
end

local function hide_bubble()
  speaker = nil
  if signs.root then signs:part("bubble").Active = false end
end

function signs.remove(figure)
  local plate = all[figure] and all[figure].plate
  all[figure] = nil
  if figure == speaker then hide_bubble() end
  if not plate then return end
  plate.GameObject.Active = false
  table.insert(spare, plate)
end

function signs.say(figure, text, seconds)
  if not signs.root then return end
  speaker, speaks_for = figure, seconds
  local bubble = signs:part "bubble"
  bubble.Active = true
  signs:write("speech", text)
  bubble.Transform.LocalScale = Vector3.one * 0.6
  TweenScale.Begin(bubble, 0.12, Vector3.one)
end

function signs.float(figure, text, size)
  struck = figure
  numbers.show(Vector2.New(math.random(-40, 40), 0), text, size)
end

local function place(transform, figure, above)
  local model = figure.model
  local point = EbonEngine.Camera.Main:WorldToScreen(model:GetPosition() + model:GetUpDir() * (figure.height or default_height))
  local at = UIEventListener.ConvertPosition(Vector2.New(point.x, point.y)) - UIEventListener.WindowSize / 2
  local y = point.z > 0 and at.y + above or 9999
  Util.SetTransformLocalPos(transform, at.x, y, 0)
  return at.x, y
end

-- Names fade with the distance from the player.
local function opacity(figure)
  local distance = figure:distance(player.walker.x, player.walker.y)
  return math.max(0, math.min(1, ((figure.name_range or math.huge) - distance) / 0.8))
end

local function is_covered(figure, sign)
  for beside, other in pairs(all) do
    local gives_way = beside.name_range and not figure.name_range
    if other ~= sign and other.has_room and not gives_way and math.abs(other.y - sign.y) < plate_height
      and math.abs(other.x - sign.x) < (other.width + sign.width) / 2 then return true end
  end
  return false
end

-- When two names overlap, one stays and the other fades out until they are apart. A passer-by's gives way to another player's.
local function update_names(seconds)
  for figure, sign in pairs(all) do
    sign.width = sign.label.printedSize.x + 22
    sign.plate.width = sign.width
    sign.x, sign.y = place(sign.plate.Transform, figure, 16)
  end
  for figure, sign in pairs(all) do
    local alpha = figure == speaker and 0 or opacity(figure)
    sign.has_room = alpha > 0 and not is_covered(figure, sign)
    sign.fade = math.max(0, math.min(1, sign.fade + (sign.has_room and seconds or -seconds) / fade_seconds))
    sign.plate.alpha = alpha * sign.fade
  end
end

function signs.update(seconds)
  if not player.walker then return end
  update_names(seconds)
  if struck then place(signs:part("numbers").Transform, struck, 0) end
  if not speaker then return end
  local bubble = signs:part("bubble", "UISprite")
  bubble.width = signs:part("speech", "UILabel").printedSize.x + 40
  place(bubble.Transform, speaker, 34)
  speaks_for = speaks_for - seconds
  if speaks_for < 0 then hide_bubble() end
end

function signs.loaded() numbers.begin(signs:part("number")) end

function signs.show()
  for _, sign in pairs(all) do write(sign) end
end

function signs.closed()
  numbers.clear()
  spare, speaker, struck = {}, nil, nil
  for _, sign in pairs(all) do sign.plate = nil end
end

-- The listener for "travel". It has no update: the window is updated later in the frame, after the camera has moved.
signs.listener = {
  enter = function(place) if place.arrivals then signs:open() end end,
  leave = function() signs:close() end,
  is_ready = function() return signs.root ~= nil or not signs.wanted end,
}

return signs
