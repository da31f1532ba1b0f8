-- The eye that the player sees with, and a second one under the water that sees what the river mirrors.
local E = EbonEngine
local sin, cos, rad = math.sin, math.cos, math.rad

local place = require "place"

local view = { half_height = math.tan(rad(20)) }

local middle = Vector3.New(1.4, 2.1, 3)

local eye, mirror, signs
local turned, wanted = 0, 0 -- how far the player has turned the view, in degrees, and how far it is on its way
local slow = 0

function view.open()
  eye = E.Camera.Main
  eye.FieldOfView, eye.Far = 40, 1200
  eye.Samples, E.Application.TargetFrameRate = 4, 60
  mirror = place.part("Mirror"):Get("Camera")
  mirror.Target = E.Shader.Globals:GetTexture("_Reflection") or E.RenderTexture.Borrow(640, 360, 0, 24, 1)
  E.Shader.Globals:Set("_Reflection", mirror.Target)
  signs = place.part("Signs").Transform
end

function view.turn(degrees) wanted = math.max(-26, math.min(26, wanted + degrees)) end

-- Smooth edges and movements are for machines that keep up with them.
local function spare(seconds)
  slow = seconds > 1 / 40 and slow + 1 or math.max(0, slow - 1)
  if slow > 60 then eye.Samples, E.Application.TargetFrameRate = 1, 30 end
end

function view.update(seconds)
  if eye.Samples > 1 then spare(seconds) end
  turned = turned + (wanted - turned) * math.min(1, seconds * 5)

  local now = E.Time.Now
  local angle, height = rad(turned + 5 * sin(now * 0.09)), 2.7 + 0.25 * sin(now * 0.13)
  local x, z = middle.x - 19.5 * sin(angle), middle.z - 19.5 * cos(angle)
  eye.Transform.Position = Vector3.New(x, height, z)
  eye.Transform:LookAt(middle)
  signs.Position, signs.Rotation = eye.Transform.Position, eye.Transform.Rotation
  -- Below the surface as deep as the eye is above it, looking up as the eye looks down.
  mirror.Transform.Position = Vector3.New(x, -height, z)
  mirror.Transform:LookAt(Vector3.New(middle.x, -middle.y, middle.z))
  mirror.Aspect = eye.Aspect -- it must see as wide as the window shows
end

-- What is under a point of the screen: a thing that can be touched, or else a point of the water.
function view.under(screen)
  local ray = eye:ScreenToRay(Vector3.New(screen.x, screen.y, 0))
  local found, hit = E.Physics.Raycast(ray, nil)
  if found then return hit.GameObject end
  local distance = -ray.origin.y / ray.direction.y
  if distance > 0 and distance < 45 then return nil, ray:GetPoint(distance) end
end

return view
