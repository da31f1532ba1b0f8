-- Played by hand this is a walk through the town. Tests take over before the first update.
local town = require "town"

heard = {}

function hear(...)
  local words = {}
  for i = 1, select("#", ...) do words[i] = tostring((select(i, ...))) end
  heard[#heard + 1] = table.concat(words, ",")
end

function start()
  terrain, scenes, effects = TerrainHelper.Instance, SceneLoadHelper.Instance, Scene2DEffectManager.Instance
  started = true
end

function update()
  if not under_test then town.update() end
end
