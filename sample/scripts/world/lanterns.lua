-- Paper lanterns: they drift down the river, and one that is touched rises into the sky.
local E = EbonEngine
local sin, random = math.sin, math.random
local sounds = require "sounds"
local place = require "world.place"

local lanterns = {}
local max_count, target_count = 60, 0
local afloat = {} -- the oldest first
local upstream, downstream = 35, -30 -- where they spawn and leave, outside the view
local spawn_interval, spawn_timer = 1.5, 0 -- seconds, while there are fewer than the target count
local grow_seconds = 0.4 -- seconds
local celebration_left, celebration_timer = 0, 0 -- seconds

local function add(x, z, age)
  local thing = place.part("Lantern"):Clone(place.root)
  thing.Active = true
  afloat[#afloat + 1] = { thing = thing, body = thing.Transform, x = x, z = z, age = age, height = 0, speed = 0, phase = random() * 6 }
  return afloat[#afloat]
end

local function remove(index)
  afloat[index].thing:Destroy()
  table.remove(afloat, index)
end

local function rise(lantern, speed)
  lantern.speed = speed
  lantern.thing:Get("BoxCollider").Enabled = false -- touches now pass through it
end

-- A random z position, in front of the boat or behind the islet.
local function lane(near) return near and -6 + 1.5 * random() or 9 + 17 * random() end

function lanterns.begin(number)
  target_count = number
  for i = 1, number do add(downstream + (upstream - downstream) * (i - random()) / number, lane(i % 3 == 0), 10 + 30 * random()) end
end

-- Their objects are destroyed with the scene.
function lanterns.clear() afloat, celebration_left = {}, 0 end

-- Adds a lantern, with a ripple and a sound. Positions can come from other players, so those outside the river are ignored.
function lanterns.set(x, z)
  if not (math.abs(x) < 100 and math.abs(z) < 100) then return end
  if #afloat >= max_count then remove(1) end
  add(x, z, 0)
  place.ring(x, z)
  sounds.chime()
end

-- Returns the seconds that it has drifted; nil if it is not a lantern or is already rising.
function lanterns.release(thing)
  for _, lantern in ipairs(afloat) do
    if lantern.thing == thing and lantern.speed == 0 then
      rise(lantern, 0.6)
      place.ring(lantern.x, lantern.z)
      return lantern.age
    end
  end
end

-- Lanterns rise from all over the river for this many seconds.
function lanterns.celebrate(seconds)
  celebration_left = seconds
  sounds.cheer()
end

local function update_celebration(seconds)
  if celebration_left <= 0 then return end
  celebration_left, celebration_timer = celebration_left - seconds, celebration_timer - seconds
  if celebration_timer > 0 then return end
  celebration_timer = 0.1
  local z = -5 + 30 * random()
  local wide = 12 + 0.6 * z -- the view widens with distance
  rise(add(1.4 + wide * (2 * random() - 1), z, 0), 0.2 + random())
  if random() < 0.2 then sounds.chime() end
end

local function refill(seconds)
  spawn_timer = spawn_timer - seconds
  if spawn_timer > 0 or #afloat >= target_count then return end
  spawn_timer = spawn_interval
  local near = random() < 0.5
  add(near and -4 + 11 * random() or -16 + 16 * random(), lane(near), 0)
end

function lanterns.update(seconds)
  local now = E.Time.Now
  refill(seconds)
  update_celebration(seconds)
  for i = #afloat, 1, -1 do
    local l = afloat[i]
    if l.age < grow_seconds then
      local size = math.min(1, (l.age + seconds) / grow_seconds)
      Util.SetTransformLocalScale(l.body, size, size, size)
    end
    l.age = l.age + seconds
    l.x = l.x - (0.10 + 0.05 * sin(now * 0.3 + l.phase)) * seconds
    if l.speed > 0 then
      l.speed = math.min(1.6, l.speed + 0.5 * seconds)
      l.height = l.height + l.speed * seconds
    end
    if l.x < downstream then l.x = upstream end -- wraps around
    Util.SetTransformPos(l.body, l.x, l.height + 0.02 * sin(now * 1.3 + l.phase), l.z)
    if l.height > 20 then remove(i) end
  end
end

return lanterns
