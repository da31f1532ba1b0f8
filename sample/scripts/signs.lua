-- The words on the screen. They hang before the eye, as far from the edges as the window's shape allows.
local Screen = EbonEngine.Screen
local place = require "place"
local view = require "view"
local words = require "words"

local signs = {}
local texts, shape

function signs.hang()
  texts, shape = {}, nil
  for name in pairs(words.en) do texts[name] = place.part("Signs/" .. name):Get("TextMesh") end
end

function signs.show(language, lanterns)
  for name, text in pairs(texts) do text.Text = words[language][name]:format(lanterns) end
end

function signs.paint(color)
  for name, text in pairs(texts) do text.Color = color * Color.New(1, 1, 1, name == "title" and 1 or 0.75) end
end

function signs.update()
  local now = Screen.Width / Screen.Height
  if now == shape then return end
  shape = now
  -- One unit before the eye, a corner of the picture is this far off its middle.
  local up = view.half_height
  local right = up * shape
  place.move("Signs/title", -right + 0.04, up - 0.035, 1)
  place.move("Signs/below", -right + 0.043, up - 0.118, 1)
  place.move("Signs/count", right - 0.04, up - 0.04, 1)
  place.move("Signs/hint", 0, -up + 0.03, 1)
end

return signs
