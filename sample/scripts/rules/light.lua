-- Light is the player's score. A lantern gives more the longer it has drifted, with a bonus for releasing several in a row.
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

-- Scores a lantern released after this many seconds on the water. Returns its light and the length of the streak.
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
