-- The collectable items in lanterns: twelve things of six materials in five grades. Saved games and messages refer to them by number,
-- so add new ones only at the end.
local saved = require "rules.saved"
local tasks = require "rules.tasks"
local light = require "rules.light"
local color = require "color"

local keepsakes = { all = {} }
local things = { "carp", "crane", "fan", "lotus", "bell", "coin", "gourd", "cup", "key", "leaf", "boat", "comb" }
local materials = {
  { name = "amber", hour = "dusk", color = color "f0a030" }, { name = "coral", hour = "dusk", color = color "f0705c" },
  { name = "silver", hour = "night", color = color "a4b0c4" }, { name = "lapis", hour = "night", color = color "5a80e0" },
  { name = "jade", hour = "dawn", color = color "58b888" }, { name = "quartz", hour = "dawn", color = color "d08cd0" },
}
local grades, chance = 5, 0.4

local of_hour = {} -- by the time of day at which they are found, then by grade
for _, material in ipairs(materials) do
  of_hour[material.hour] = of_hour[material.hour] or {}
  for grade = 1, grades do
    local alike = of_hour[material.hour][grade] or {}
    of_hour[material.hour][grade] = alike
    for _, thing in ipairs(things) do
      local keepsake = { number = #keepsakes.all + 1, thing = thing, material = material, grade = grade, worth = 10 * grade * grade }
      table.insert(keepsakes.all, keepsake)
      table.insert(alike, keepsake)
    end
  end
end

function keepsakes.owned(keepsake) return saved.bag[keepsake.number] or 0 end

local function add(keepsake, number)
  local owned = keepsakes.owned(keepsake) + number
  saved.bag[keepsake.number] = owned > 0 and owned or nil
  saved.note_change()
end

function keepsakes.kinds_owned()
  local kinds = 0
  for _ in pairs(saved.bag) do kinds = kinds + 1 end
  return kinds
end

-- Rolls for a find in a released lantern. A player with an empty bag always finds something.
function keepsakes.search()
  if next(saved.bag) and math.random() > chance then return end
  local alike = of_hour[saved.hour][1 + math.floor(grades * math.random() ^ 2)]
  local found = alike[math.random(#alike)]
  add(found, 1)
  tasks.count("find by " .. saved.hour)
  return found
end

function keepsakes.give(keepsake)
  if keepsakes.owned(keepsake) == 0 then return end
  add(keepsake, -1)
  light.add(keepsake.worth)
  tasks.count("give")
end

-- Owned keepsakes first, the highest grade first among them.
function keepsakes.in_order()
  local function rank(keepsake) return keepsakes.owned(keepsake) > 0 and keepsake.grade or 0 end
  local ordered = { unpack(keepsakes.all) }
  table.sort(ordered, function(a, b)
    if rank(a) ~= rank(b) then return rank(a) > rank(b) end
    return a.number < b.number
  end)
  return ordered
end

return keepsakes
