-- Fireflies over the reeds, at night only. Their shader moves them.
local place = require "world.place"

local fireflies = {}
local swarm

function fireflies.begin()
  swarm = EbonEngine.GameObject.Create("Fireflies", place.root)
  for _ = 1, 18 do
    local one = place.part("Firefly"):Clone(swarm.Transform)
    one.Transform.Position = Vector3.New(math.random(-80, 10) / 10, math.random(5, 22) / 10, math.random(-90, 0) / 10)
    one.Active = true
  end
end

function fireflies.show(hour) swarm.Active = hour == "night" end

return fireflies
