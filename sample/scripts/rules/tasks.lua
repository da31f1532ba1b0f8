-- The ferryman's tasks, one per chapter. He introduces each when it begins; the texts are in "words".
local saved = require "rules.saved"

local tasks = {}
local chapters = {
  { deed = "float", goal = 3 },
  { deed = "release", goal = 8 },
  { deed = "give", goal = 1 },
  { deed = "call", goal = 1 },
  { deed = "release by night", goal = 12 },
  { deed = "streak", goal = 2 },
  { deed = "find by dawn", goal = 8 },
  { deed = "light", goal = 3000 },
}

-- The saved game may come from a version with more chapters.
if not chapters[saved.chapter] then saved.chapter = #chapters + 1 end

-- After the last chapter, the only remaining task is to fill the bag.
function tasks.all_done() return not chapters[saved.chapter] end
function tasks.goal() return chapters[saved.chapter].goal end
function tasks.repeat_story() saved.heard = 0 end

function tasks.count(deed, amount)
  local chapter = chapters[saved.chapter]
  if not chapter or chapter.deed ~= deed then return end
  saved.progress = saved.progress + (amount or 1)
  if saved.progress < chapter.goal then return end
  saved.chapter, saved.progress, saved.heard = saved.chapter + 1, 0, 0
end

return tasks
