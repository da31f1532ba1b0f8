-- The ferry scene, loaded from its bundle as one object, and its moving parts.
local E = EbonEngine
local sin = math.sin

local place = {}
local root, boat, cranes, ring

function place.build()
  root = SyncResLoader.LoadGameObjectFromBundle("map/scene/ferry_prefab.ebon3d"):Clone()
  root.Name = "Ferry"
  place.root = root.Transform
  ring = place.part("Ring")
  ring:Get("MeshRenderer").Overrides = E.PropertySet.New()
  boat = place.part("Boat").Transform
  cranes = place.part("Cranes").Transform
  place.pavilion = place.part("Islet/Pavilion")
end

function place.part(path) return root.Transform:Find(path).GameObject end

-- Sets one of the three point lights, with its range.
local function shine(number, path, reach)
  local at = place.part(path).Transform.Position
  E.Shader.Globals:Set("_Lamp" .. number, Vector4.New(at.x, at.y, at.z, reach))
end

function place.light(on)
  place.part("Islet/Pavilion/Lamps").Active = on
  shine(0, "Islet/Pavilion/Lamps/Glow", on and 6.5 or 0)
  shine(1, "Jetty/Glow", 4)
  shine(2, "Boat/Glow", 3)
end

function place.ring(x, z)
  Util.SetTransformPos(ring.Transform, x, 0, z)
  ring:Get("MeshRenderer").Overrides:Set("_Born", E.Time.Now)
end

function place.rock_boat()
  local now = E.Time.Now
  Util.SetTransformLocalPos(boat, -3.2, 0.03 * sin(now * 0.9), -2.2)
  boat.LocalEulerAngles = Vector3.New(1.2 * sin(now * 0.7), -62 + 2 * sin(now * 0.23), 1.8 * sin(now * 1.1))
end

-- The cranes cross the valley at intervals.
function place.update()
  local now = E.Time.Now
  local way = now * 3.5 % 260
  Util.SetTransformPos(cranes, 70 - way, 15 + 2 * sin(now * 0.2), 55 + way * 0.15)
end

return place
