-- The town behind the landing: a 2D map, seen from above. Its source is in "maps".
local E = EbonEngine
local travel = require "travel"
local color = require "color"
local player = require "people.player"
local tiles = require "places.tiles"
local passages = require "places.passages"
local flowers = require "places.flowers"
local weather = require "places.weather"

local town = {
  name = "town", tasks = { 1, 2, 4, 6, 8, 9 }, tilt = 55, width = 80, depth = 56,
  arrivals = { landing = { x = 40, y = 46.5, east = 0, south = -1 } },
  spots = {
    market = { x = 40, y = 38, radius = 9 },
    practice = { x = 56.5, y = 49.5, radius = 3 },
  },
  passage = passages.between, lift = passages.lift, lend_lift = passages.lend_lift,
  is_ready = tiles.are_shown,
}

local max_half_height = 9 -- half the view's height in cells: at 720 pixels, one map pixel is one screen pixel
local camera

local function clamp(value, low, high) return math.max(low, math.min(high, value)) end

-- Lights the figures to match the lighting that the packer has baked into the map.
local function light()
  local sun = E.GameObject.Create("Sun"):Add "Light"
  sun.Transform.EulerAngles, sun.Color = Vector3.New(52, 80, 0), color "8c7c60"
  E.RenderSettings.AmbientSky, E.RenderSettings.AmbientGround = color "a8acbc", color "988c84"
end

function town.enter()
  camera = E.Camera.Main
  camera.Orthographic = true
  camera.Transform.EulerAngles = Vector3.New(90, 0, 0)
  light()
  TerrainHelper.Instance:LoadComponentAsync()
  tiles.begin(town)
  passages.register_jumps()
  flowers.plant()
  weather.begin()
end

function town.leave()
  tiles.clear()
  flowers.clear()
end

function town.apply_settings() player.walker:shade(true) end

function town.height() return 0 end

function town.ground(point)
  local at = camera:ScreenToRay(point).origin
  return at.x, -at.z
end

function town.update(seconds)
  local walker = player.walker
  local half_width = math.min(max_half_height * camera.Aspect, town.width / 2) -- a very wide window shows less of the height
  local half_height = half_width / camera.Aspect
  camera.OrthographicSize = half_height
  local x = clamp(walker.x, half_width, town.width - half_width)
  local y = clamp(walker.y - 2.5, half_height, town.depth - half_height)
  Util.SetTransformPos(camera.Transform, x, 100, -y)
  tiles.show(x, y, half_width, half_height)
  flowers.brush(walker.x, walker.y)
  weather.update(seconds)
  if walker.y > town.depth - 1.6 and math.abs(walker.x - 40) < 3 then travel.go "landing" end
end

return town
