-- The main camera, and a second one under the water that renders the river's reflection.
local E = EbonEngine
local sin, cos, rad = math.sin, math.cos, math.rad

local place = require "world.place"

local view = {}

local middle = Vector3.New(1.4, 2.1, 3)

local eye, mirror
local turned, wanted = 0, 0 -- the view's current and target yaw, in degrees

function view.open()
  eye = E.Camera.Main
  eye.Orthographic, eye.FieldOfView, eye.Far = false, 40, 1200
  mirror = place.part("Mirror"):Get("Camera")
end

function view.close()
  mirror.Target:Return()
  E.Shader.Globals:Set("_Reflection", E.Texture.White)
end

-- Sets the reflection's width in pixels. It is never off, because the river has no colour of its own.
function view.set_mirror(width)
  local before = mirror.Target
  if before and before.Width == width then return end
  mirror.Target = E.RenderTexture.Borrow(width, width * 9 / 16, 0, 24, 1)
  E.Shader.Globals:Set("_Reflection", mirror.Target)
  if before then before:Return() end
end

function view.turn(degrees) wanted = math.max(-26, math.min(10, wanted + degrees)) end -- limited, to keep the camera out of the reeds

function view.update(seconds)
  turned = turned + (wanted - turned) * math.min(1, seconds * 5)

  local now = E.Time.Now
  local angle, height = rad(turned + 5 * sin(now * 0.09)), 2.7 + 0.25 * sin(now * 0.13)
  local x, z = middle.x - 19.5 * sin(angle), middle.z - 19.5 * cos(angle)
  eye.Transform.Position = Vector3.New(x, height, z)
  eye.Transform:LookAt(middle)
end

-- Mirrors the main camera's position and pitch in the water's surface.
function view.aim_mirror()
  local at, angles = eye.Transform.Position, eye.Transform.EulerAngles
  Util.SetTransformPos(mirror.Transform, at.x, -at.y, at.z)
  mirror.Transform.EulerAngles = Vector3.New(-angles.x, angles.y, 0)
  mirror.Aspect = eye.Aspect -- must match the window's aspect ratio
end

function view.where(thing) return eye:WorldToScreen(thing.Transform.Position) end

-- Returns what is under a screen position: a touchable object, or else a point on the water.
function view.under(screen)
  local ray = eye:ScreenToRay(Vector3.New(screen.x, screen.y, 0))
  local found, hit = E.Physics.Raycast(ray, nil)
  if found then return hit.GameObject end
  local distance = -ray.origin.y / ray.direction.y
  if distance > 0 and distance < 45 then return nil, ray:GetPoint(distance) end
end

return view
