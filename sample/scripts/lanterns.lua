-- Paper lanterns: they drift down the river, and one that is touched rises into the sky.
local E = EbonEngine
local sin, random = math.sin, math.random
local place = require "place"

local lanterns = {}
local most = 40
local afloat = {} -- the oldest first

local function add(x, z)
  local thing = place.part("Lantern"):Clone(place.root)
  thing.Active = true
  afloat[#afloat + 1] = { thing = thing, place = thing.Transform, x = x, z = z, height = 0, speed = 0, phase = random() * 6 }
end

local function remove(index)
  afloat[index].thing:Destroy()
  table.remove(afloat, index)
end

function lanterns.begin(number)
  for i = 1, number do
    -- Some before the boat, the others behind it.
    add(-9 + random() * 12, i % 4 == 0 and -6 + 1.5 * random() or random() * 28)
  end
end

-- A new one, with a ring on the water and a note.
function lanterns.set(x, z)
  if #afloat == most then remove(1) end
  add(x, z)
  place.ring(x, z)
  place.chime()
end

function lanterns.release(thing)
  for _, lantern in ipairs(afloat) do
    if lantern.thing == thing and lantern.speed == 0 then
      lantern.speed = 0.2
      place.ring(lantern.x, lantern.z)
      place.chime()
    end
  end
end

function lanterns.update(seconds)
  local now = E.Time.Now
  for i = #afloat, 1, -1 do
    local l = afloat[i]
    l.x = l.x - (0.10 + 0.05 * sin(now * 0.3 + l.phase)) * seconds
    if l.speed > 0 then
      l.speed = math.min(1.6, l.speed + 0.5 * seconds)
      l.height = l.height + l.speed * seconds
    end
    Util.SetTransformPos(l.place, l.x, l.height + 0.02 * sin(now * 1.3 + l.phase), l.z)
    if l.height > 40 or l.x < -30 then remove(i) end
  end
end

return lanterns
