-- Light is the player's score. A lantern gives more the longer it has drifted, with a bonus for releasing several in a row.
local saved = require "rules.saved"
local tasks = require "rules.tasks"

local light = {}
local min_score, max_score, max_age = 2, 10, 40 -- the score rises until this age, in seconds
local max_streak, streak_timeout = 5, 1.5 -- lanterns, seconds
local streak, last = 0, -math.huge

function light.add(amount)
  saved.light = saved.light + amount
  tasks.count("light", amount)
end

-- Scores a lantern released after this many seconds on the water. Returns its light and the length of the streak.
function light.gather(age)
  local now = EbonEngine.Time.Now
  streak = now - last < streak_timeout and streak + 1 or 1
  last = now

  local times = math.min(streak, max_streak)
  local gained = math.floor(min_score + (max_score - min_score) * math.min(1, age / max_age)) * times
  light.add(gained)
  tasks.count("release")
  tasks.count("release by " .. saved.hour)
  if streak % max_streak == 0 then tasks.count("streak") end
  return gained, times
end

return light
