-- The town behind the landing: a 2D map, seen from above. What it looks like is told in "maps".
local E = EbonEngine
local player = require "people.player"
local tiles = require "places.tiles"

local town = {
  name = "town", tasks = { 1, 2, 4, 6, 8, 9 }, tilt = 55, width = 96, depth = 64,
  arrivals = { landing = { x = 44.5, y = 36.5, east = 0, south = 1 } },
  spots = {
    market = { x = 44, y = 32, radius = 9 },
    practice = { x = 60, y = 32.5, radius = 3 },
    stable = { x = 28, y = 32.5, radius = 3 },
  },
}

local half_view = 10 -- cells from the middle of the screen to its top
local camera

local function clamp(value, low, high) return math.max(low, math.min(high, value)) end

function town.enter()
  camera = E.Camera.Main
  camera.Orthographic, camera.OrthographicSize = true, half_view
  camera.Transform.EulerAngles = Vector3.New(90, 0, 0)
  E.GameObject.Create("Sun"):Add("Light").Transform.EulerAngles = Vector3.New(80, 50, 0)
  TerrainHelper.Instance:LoadComponentAsync()
  tiles.begin(town)
end

function town.leave() tiles.clear() end
town.is_ready = tiles.are_shown

function town.height() return 0 end

function town.ground(point)
  local at = camera:ScreenToRay(point).origin
  return at.x, -at.z
end

function town.update()
  local half_width = half_view * camera.Aspect
  local x = clamp(player.walker.x, half_width, town.width - half_width)
  local y = clamp(player.walker.y - 1, half_view, town.depth - half_view)
  Util.SetTransformPos(camera.Transform, x, 100, -y)
  tiles.show(x, y, half_width, half_view)
end

return town
