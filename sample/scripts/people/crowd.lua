-- The people of the market. Only those near the view have a model and move: the area of interest (AOI) reports who enters and leaves it.
local words = require "words"
local walker = require "people.walker"
local player = require "people.player"
local signs = require "windows.signs"

local crowd = {}
local aoi, map, models = Aoi.GetInstance(), MapInstance.GetInstance(), ModelDataManager.GetInstance()
local main_role, npc = 1, 2 -- AOI entity types
local npc_model = 2
local enter_radius, leave_radius = 23, 27 -- AOI radii in cells from the centre of the view; both reach beyond its corners
local walk_speed, min_spacing, greet_range = 1.2, 2.2, 3.8 -- cells per second, cells, cells
local greet_seconds, greet_interval = 2.4, 25 -- seconds

-- In the order of their names in "words". The baked looks are GPU-skinned if the device supports it.
local people = {
  { "farmer", baked = true }, { "maid" }, { "merchant" }, { "elder" }, { "porter", baked = true },
  { "maid", baked = true, size = 0.72 }, { "farmer", baked = true }, { "maid", baked = true }, { "porter", baked = true, size = 1.1 },
  { "merchant", baked = true }, { "porter", baked = true, size = 0.72 }, { "elder", baked = true },
  { "farmer", baked = true, roams = true }, { "maid", baked = true, roams = true }, { "porter", baked = true, roams = true },
  { "merchant", baked = true, roams = true },
}
local market, watcher
local last_greeting, player_was_busy = -math.huge, 0 -- game time in seconds

-- Homes lie on a spiral, so that they are spread evenly.
local function home_of(number)
  local angle, distance = 2.4 * number, market.radius * math.sqrt(number / 12)
  return market.x + 1.25 * distance * math.cos(angle), market.y + 0.6 * distance * math.sin(angle)
end

local function is_taken(x, y)
  for _, other in ipairs(people) do
    if other.goal_x and (other.goal_x - x) ^ 2 + (other.goal_y - y) ^ 2 < min_spacing ^ 2 then return true end
  end
  return map:IsBlock(math.floor(x), math.floor(y), true) or player.walker:distance(x, y) < min_spacing
end

-- Picks a free cell near the person's home, where nobody else stands or is heading.
local function choose_goal(person)
  local x, y = home_of(person.number)
  local range = person.roams and 12 or 4
  for _ = 1, 20 do
    local near_x, near_y = math.floor(x) + math.random(-range, range) + 0.5, math.floor(y) + math.random(-3, 3) + 0.5
    if not is_taken(near_x, near_y) then
      person.goal_x, person.goal_y = near_x, near_y
      break
    end
  end
  return person.goal_x or market.x, person.goal_y or market.y
end

local function spawn(_, number)
  local person, look = people[number], VisualPropertyInfo.New()
  local is_baked = person.baked and HardWareQuality.SupportAnimationInstance()
  look:setPrefabName(("model/npc/%s%s.ebon3d"):format(person[1], is_baked and "_baked" or ""))
  local model = models:CreateModelData(0, npc_model, function()
    person.is_shown = true
    person.walker:appear()
    person.walker:shade(true)
    person.walker:face(person.x + math.random(-9, 9), person.y + 5)
    signs.add(person.walker, function() return words.people[number] end, "f2ebd9")
  end, look)
  local size = person.size or 1
  model:SetScale(size)
  person.walker = walker.new(model, person.x, person.y)
  person.walker.speed, person.walker.height, person.walker.name_range = walk_speed * size, 2 * size, 6.5
  person.walker.gaits = { stand = "stat", move = "walk", greet = "wave" }
  person.rests, person.greeted = 3 * math.random(), -math.huge
end

local function despawn(_, number)
  local person = people[number]
  signs.remove(person.walker)
  person.walker.model:Destroy()
  person.walker, person.is_shown = nil, false
end

local function greet(person, now)
  person.greeted, last_greeting = now, now
  person.rests = greet_seconds
  person.walker:stop()
  person.walker:face(player.walker.x, player.walker.y)
  person.walker:show "greet"
  signs.say(person.walker, words.greetings[math.random(#words.greetings)], greet_seconds)
end

-- One person at a time greets a nearby player, but not from the south, where the speech bubble would cover the player.
local function wants_to_greet(person, now)
  local is_due = now > person.greeted + greet_interval and now > last_greeting + greet_seconds + 3
  local is_near = person.y < player.walker.y and player.walker:distance(person.x, person.y) < greet_range
  return is_due and is_near and now > player_was_busy + 0.5
end

local function update_person(person, seconds, now)
  local self = person.walker
  self:update(seconds)
  person.x, person.y = self.x, self.y
  aoi:EntityUpdate(person.id, self.x, self.y)
  if wants_to_greet(person, now) then greet(person, now) end
  if self:is_walking() then return end
  person.rests = person.rests - seconds
  if person.rests > 0 then return end
  person.rests = 2 + 6 * math.random()
  if not self:go(choose_goal(person)) then self:stop() end
end

function crowd.enter(place)
  market = place.spots and place.spots.market
  if not market then return end
  CommonConst.OpenAnimationInstance = true
  aoi:SetRadis(npc, enter_radius, leave_radius)
  aoi:RegisterEnterCallBack(npc, spawn)
  aoi:RegisterLeaveCallBack(npc, despawn)
  aoi:SetEnable(true)
  watcher = aoi:AddEntity(true, main_role, 1, player.walker.x, player.walker.y)
  for number, person in ipairs(people) do
    person.number = number
    person.x, person.y = choose_goal(person)
    person.id = aoi:AddEntity(false, npc, number, person.x, person.y)
  end
  aoi:OnUpdate()
end

function crowd.leave()
  if not market then return end
  for number, person in ipairs(people) do
    if person.walker then despawn(npc, number) end
    aoi:DelEntity(npc, number)
  end
  aoi:DelEntity(main_role, 1)
  market = nil
end

function crowd.is_ready()
  for _, person in ipairs(people) do
    if person.walker and not person.is_shown then return false end
  end
  return true
end

function crowd.update(seconds, place)
  if not market then return end
  local screen, now = EbonEngine.Screen, EbonEngine.Time.Now
  aoi:EntityUpdate(watcher, place.ground(Vector3.New(screen.Width / 2, screen.Height / 2, 0)))
  if player.walker.model:GetCurrentAnimationName() ~= player.walker.gaits.stand then player_was_busy = now end
  for _, person in ipairs(people) do
    if person.is_shown then update_person(person, seconds, now) end
  end
end

return crowd
