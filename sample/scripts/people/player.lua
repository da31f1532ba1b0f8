-- The player's own figure. It is made anew in each place where one walks, and goes where he touches the ground.
local saved = require "rules.saved"
local walker = require "people.walker"
local outfit = require "people.outfit"
local riding = require "people.riding"

local player = { walker = nil, rides = false } -- no walker where he has no figure
local map = MapInstance.GetInstance()
local main_role = 0
local is_shown = false

function player.look() return outfit.look(saved.outfit) end

-- His model has arrived.
function player.on_shown(model) end

function player.enter(place, from)
  if not place.arrivals then return end
  local arrival = place.arrivals[from] or select(2, next(place.arrivals))
  local function shown()
    is_shown = true
    player.walker:appear()
    player.walker:shade(true)
    player.walker:face(arrival.x + arrival.east, arrival.y + arrival.south)
    player.on_shown(player.walker.model)
  end
  local model = ModelDataManager.GetInstance():CreateModelData(1, main_role, shown, player.look(), false, shown)
  player.walker, is_shown = walker.new(model, arrival.x, arrival.y), false
  player.walker.worn = saved.outfit
end

function player.leave()
  if not player.walker then return end
  riding.send_away(player.walker)
  player.walker.model:Destroy()
  player.walker, player.rides = nil, false
end

function player.is_ready() return is_shown or not player.walker end

-- The free cell that is nearest to a point, if there is one within a few steps.
local function free_near(x, y)
  if not map:IsBlock(math.floor(x), math.floor(y), true) then return x, y end
  local best_x, best_y, least = nil, nil, 25
  for i = math.floor(x) - 4, math.floor(x) + 4 do
    for j = math.floor(y) - 4, math.floor(y) + 4 do
      local far = (i + 0.5 - x) ^ 2 + (j + 0.5 - y) ^ 2
      if far < least and not map:IsBlock(i, j, true) then best_x, best_y, least = i + 0.5, j + 0.5, far end
    end
  end
  return best_x, best_y
end

function player.go(x, y, on_arrival)
  x, y = free_near(x, y)
  return x ~= nil and player.walker:go(x, y, on_arrival)
end

function player.touch(point, place)
  if not player.walker then return false end
  local x, y = place.ground(point)
  if x then player.go(x, y) end
  return true
end

function player.update(seconds)
  if not player.walker or not is_shown then return end
  outfit.keep(player.walker, saved.outfit)
  riding.keep(player.walker, player.rides)
  player.walker:update(seconds)
end

return player
