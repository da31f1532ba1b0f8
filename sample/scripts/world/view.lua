-- The eye that the player sees with, and a second one under the water that sees what the river mirrors.
local E = EbonEngine
local sin, cos, rad = math.sin, math.cos, math.rad

local place = require "world.place"

local view = {}

local middle = Vector3.New(1.4, 2.1, 3)

-- Smooth edges, frames in a second, and how sharp the river mirrors.
local qualities = {
  low = { samples = 1, rate = 30, mirror = 320 },
  medium = { samples = 1, rate = 60, mirror = 640 },
  high = { samples = 4, rate = 60, mirror = 640 },
}

local eye, mirror, quality
local turned, wanted = 0, 0 -- how far the player has turned the view, in degrees, and how far it is on its way
local slow = 0

function view.open()
  eye = E.Camera.Main
  eye.Orthographic, eye.FieldOfView, eye.Far = false, 40, 1200
  mirror, quality = place.part("Mirror"):Get("Camera"), nil
end

function view.close()
  mirror.Target:Return()
  E.Shader.Globals:Set("_Reflection", E.Texture.White)
end

-- The finest, unless one is named.
function view.quality(name)
  local wanted = qualities[name] or qualities.high
  if wanted == quality then return end
  quality = wanted
  eye.Samples, E.Application.TargetFrameRate = quality.samples, quality.rate
  local before = mirror.Target
  mirror.Target = E.RenderTexture.Borrow(quality.mirror, quality.mirror * 9 / 16, 0, 24, 1)
  E.Shader.Globals:Set("_Reflection", mirror.Target)
  if before then before:Return() end
end

function view.turn(degrees) wanted = math.max(-26, math.min(10, wanted + degrees)) end -- not into the reeds

-- Smooth edges are for machines that keep up with them. Of the others "on_slow" hears.
local function spare(seconds)
  slow = seconds > 1 / 40 and slow + 1 or math.max(0, slow - 1)
  if slow > 60 then view.on_slow() end
end

function view.update(seconds)
  if eye.Samples > 1 then spare(seconds) end
  turned = turned + (wanted - turned) * math.min(1, seconds * 5)

  local now = E.Time.Now
  local angle, height = rad(turned + 5 * sin(now * 0.09)), 2.7 + 0.25 * sin(now * 0.13)
  local x, z = middle.x - 19.5 * sin(angle), middle.z - 19.5 * cos(angle)
  eye.Transform.Position = Vector3.New(x, height, z)
  eye.Transform:LookAt(middle)
  -- Below the surface as deep as the eye is above it, looking up as the eye looks down.
  mirror.Transform.Position = Vector3.New(x, -height, z)
  mirror.Transform:LookAt(Vector3.New(middle.x, -middle.y, middle.z))
  mirror.Aspect = eye.Aspect -- it must see as wide as the window shows
end

function view.where(thing) return eye:WorldToScreen(thing.Transform.Position) end

-- What is under a point of the screen: a thing that can be touched, or else a point of the water.
function view.under(screen)
  local ray = eye:ScreenToRay(Vector3.New(screen.x, screen.y, 0))
  local found, hit = E.Physics.Raycast(ray, nil)
  if found then return hit.GameObject end
  local distance = -ray.origin.y / ray.direction.y
  if distance > 0 and distance < 45 then return nil, ray:GetPoint(distance) end
end

return view
