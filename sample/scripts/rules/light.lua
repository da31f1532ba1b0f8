-- Light is what the player gathers. A lantern gives more the longer it has drifted, and more again soon after another one.
local saved = require "rules.saved"
local tasks = require "rules.tasks"

local light = {}
local least, most, ripe_after = 2, 10, 40 -- seconds
local longest_streak, streak_lasts = 5, 1.5 -- seconds
local streak, last = 0, -math.huge

function light.add(amount)
  saved.light = saved.light + amount
  tasks.count("light", amount)
end

-- A lantern rises after so many seconds on the water. Gives its light, and how many have risen in a row.
function light.gather(age)
  local now = EbonEngine.Time.Now
  streak = now - last < streak_lasts and streak + 1 or 1
  last = now

  local times = math.min(streak, longest_streak)
  local gained = math.floor(least + (most - least) * math.min(1, age / ripe_after)) * times
  light.add(gained)
  tasks.count("release")
  tasks.count("release by " .. saved.hour)
  if streak % longest_streak == 0 then tasks.count("streak") end
  return gained, times
end

return light
