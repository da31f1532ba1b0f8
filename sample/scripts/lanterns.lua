-- Paper lanterns: they drift down the river, and one that is touched rises into the sky.
local E = EbonEngine
local sin, random = math.sin, math.random
local place = require "place"

local lanterns = {}
local most = 60
local afloat = {} -- the oldest first
local upstream, downstream = 35, -30 -- where they come from and go to, out of sight

local function add(x, z)
  local thing = place.part("Lantern"):Clone(place.root)
  thing.Active = true
  afloat[#afloat + 1] = { thing = thing, body = thing.Transform, x = x, z = z, height = 0, speed = 0, phase = random() * 6 }
end

local function remove(index)
  afloat[index].thing:Destroy()
  table.remove(afloat, index)
end

function lanterns.begin(number)
  for i = 1, number do
    local x = downstream + (upstream - downstream) * (i - random()) / number
    if i % 3 == 0 then
      add(x, -6 + 1.5 * random()) -- before the boat
    else
      add(x, 9 + 17 * random()) -- behind the islet
    end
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
    if l.x < downstream then l.x = upstream end -- for another one
    Util.SetTransformPos(l.body, l.x, l.height + 0.02 * sin(now * 1.3 + l.phase), l.z)
    if l.height > 40 then remove(i) end
  end
end

return lanterns
