-- The landing on the far bank: a 3D scene between the boat and the town's gate.
local E = EbonEngine
local travel = require "travel"
local quality = require "quality"
local saved = require "rules.saved"
local hours = require "world.hours"
local player = require "people.player"

local landing = {
  name = "landing", tasks = { 1, 4, 10, 8, 9 }, tilt = 0, spots = {},
  arrivals = { ferry = { x = 16, y = 19.5, east = 0, south = -1 }, town = { x = 16, y = 7.5, east = 0, south = 1 } },
}

local quay, gate = 0.6, { x = 16, y = 5 }
local figures = 2 ^ 13 + 2 ^ 14 + 2 ^ 15 + 2 ^ 16 -- the layers User, Player, Monster and NPC
local camera, boat, mirror, sun
local eye_x, eye_y -- the cell that the camera follows

function landing.enter()
  camera, boat, sun = E.Camera.Main, E.GameObject.Find "Boat", E.GameObject.Find "Sun"
  mirror = E.GameObject.Find("Harbour"):Get "JReflection"
  camera.Orthographic, camera.FieldOfView, camera.Far = false, 40, 1200
  camera.Background = Color.clear -- transparent, so that the water shows the sky where nothing is reflected
  camera.Transform.EulerAngles = Vector3.New(9.5, 0, 0)
  eye_x = nil
  hours.begin(saved.hour, sun)
  E.Shader.Globals:Set("_Lamp0", Vector4.New(16, 3, -7.5, 9))
  E.Shader.Globals:Set("_Lamp1", Vector4.New(17.9, 2.5, -20.8, 8))
  E.Shader.Globals:Set("_Lamp2", Vector4.New(16, 1.9, -14.5, 8))
  MapInstance.GetInstance():InitSceneJumps({}, {}, {})
end

function landing.leave() CharacterPlaneShadow.CreatePlaneShadow():Clear() end

function landing.apply_settings()
  local level, model, light = quality.level(), player.walker.model, sun.Transform.Forward
  hours.pass(saved.hour)
  mirror.Enabled = level.reflection or false
  local shade, direction = Color.New(0.1, 0.08, 0.22, 0.42), Vector4.New(light.x, light.y, light.z, 0)
  CharacterPlaneShadow.CreatePlaneShadow():OpenPlaneShadow(level.shadows or false, shade, direction, figures, model)
  player.walker:shade(not level.shadows)
end

function landing.height() return quay end

-- A touch above the foot of the wall counts as a touch on the gate.
function landing.ground(point)
  local ray = camera:ScreenToRay(point)
  local at = ray:GetPoint((quay - ray.origin.y) / math.min(ray.direction.y, -0.01))
  if -at.z < gate.y + 1 then return gate.x, gate.y - 1 end
  return at.x, -at.z
end

-- Touching the boat makes the player walk to it and return to the ferry.
function landing.touch(point)
  local found, hit = E.Physics.Raycast(camera:ScreenToRay(point), nil)
  if not found or hit.GameObject ~= boat then return false end
  player.go(15.5, 19.5, function() travel.go "ferry" end)
  return true
end

local function follow(walker, seconds)
  local x, y = 16 + (walker.x - 16) * 0.7, 19.5 + (walker.y - 19.5) * 0.4
  local part = eye_x and math.min(1, seconds * 3) or 1
  eye_x, eye_y = (eye_x or x) * (1 - part) + x * part, (eye_y or y) * (1 - part) + y * part
  Util.SetTransformPos(camera.Transform, eye_x, 4.6, -eye_y - 14.5)
end

function landing.update(seconds)
  local now = E.Time.Now
  hours.update(seconds)
  follow(player.walker, seconds)
  Util.SetTransformPos(boat.Transform, 11.6, 0.04 * math.sin(now * 0.9), -19.2)
  boat.Transform.EulerAngles = Vector3.New(math.sin(now * 0.7), 48, 1.6 * math.sin(now * 1.1))
  if player.walker.y < gate.y then travel.go "town" end
end

return landing
