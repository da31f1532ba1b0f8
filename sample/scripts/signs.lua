-- The words on the screen. They hang before the eye, at the edges of the window whatever its shape.
local Screen = EbonEngine.Screen
local place = require "place"
local view = require "view"
local words = require "words"

local signs = {}
local texts, shape

function signs.hang()
  texts, shape = {}, nil
  for _, name in ipairs { "title", "below", "hint", "count" } do texts[name] = place.part("Signs/" .. name):Get("TextMesh") end
end

function signs.show(language, lanterns)
  for name, text in pairs(texts) do text.Text = words[language][name]:format(lanterns) end
end

-- An edge of the opposite colour keeps small letters legible, whatever is behind them.
function signs.paint(color)
  for name, text in pairs(texts) do text.Color = color * Color.New(1, 1, 1, name == "title" and 1 or 0.85) end
  texts.hint.SharedMaterial:Set("_OutlineColor", Color.New(1 - color.r, 1 - color.g, 1 - color.b, 0.7))
end

function signs.update()
  local now = Screen.Width / Screen.Height
  if now == shape then return end
  shape = now
  -- One unit before the eye, a corner of the picture is this far off its middle.
  local up = view.half_height
  local right = up * shape
  -- In a narrow window the letters are smaller, so that the longest line has room.
  local size = math.min(1, right / 0.56)
  local function put(name, x, y)
    local sign = texts[name].Transform
    Util.SetTransformLocalPos(sign, x, y, 1)
    Util.SetTransformLocalScale(sign, size, size, size)
  end
  put("title", -right + 0.04 * size, up - 0.035 * size)
  put("below", -right + 0.043 * size, up - 0.118 * size)
  put("count", right - 0.04 * size, up - 0.04 * size)
  put("hint", 0, -up + 0.03)
end

return signs
