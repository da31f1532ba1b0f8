-- Other players. Each client broadcasts its position and destination, and every other client walks the figure there itself.
local river = require "river"
local travel = require "travel"
local words = require "words"
local effects = require "effects"
local saved = require "rules.saved"
local walker = require "people.walker"
local player = require "people.player"
local outfit = require "people.outfit"
local riding = require "people.riding"
local signs = require "windows.signs"

local map = MapInstance.GetInstance()

local others = {}
local other_role, max_count = 1, 12
local send_interval, timeout = 1, 5 -- seconds
local teleport_distance = 4 -- cells; a figure that is farther from its reported position is teleported there
local present, count = {}, 0 -- the other players by traveller number, and how many there are
local last_sent, last_sent_at = nil, 0

local function spawn(id, worn, x, y)
  local other = { wants = worn }
  local model = ModelDataManager.GetInstance():CreateModelData(0, other_role, function()
    other.is_shown = true
    other.walker:appear()
    other.walker:shade(player.walker.is_shaded or false)
    effects.around(other.walker.model, "cloud")
    signs.add(other.walker, function() return words.traveller:format(id) end, "a8e0ff")
  end, outfit.look(worn))
  other.walker = walker.new(model, x, y)
  other.walker.worn = worn
  present[id], count = other, count + 1
  return other
end

local function despawn(id)
  local self = present[id].walker
  signs.remove(self)
  riding.remove_mount(self)
  self.model:Destroy()
  present[id], count = nil, count - 1
end

local function vanish(id)
  if present[id].is_shown then effects.around(present[id].walker.model, "cloud") end
  despawn(id)
end

-- Also false for NaN.
local function is_on_map(x, y) return x >= 0 and y >= 0 and x < 1000 and y < 1000 end

-- If this client finds no path, for example through a gate or over the lift, the figure walks in a straight line.
local function walk_to(self, goal)
  local known = self.way[#self.way] or self
  if math.abs(known.x - goal.x) + math.abs(known.y - goal.y) < 0.05 or self:distance(goal.x, goal.y) == 0 then return end
  if goal.jump or not self:go(goal.x, goal.y) then self:follow { goal } end
end

-- All arrive at the same point. Of two players in one place, the one with the higher number steps aside.
local function make_room(id, other)
  local self = player.walker
  local is_inside = other.is_shown and self:distance(other.walker.x, other.walker.y) < 0.7
  if not is_inside or id > saved.traveller or other.walker:is_walking() or not player.is_idle() then return end
  for _, step in ipairs { { 1, 0 }, { -1, 0 }, { 0, -1 }, { 0, 1 } } do
    local x, y = self.x + step[1], self.y + step[2]
    if not map:IsBlock(math.floor(x), math.floor(y), true) then return self:go(x, y) end
  end
end

-- Each client moves its own lift. Another player on his is shown on the one here, beside its middle, as soon as it is near him, and until
-- it has stopped too. Returns his place on it, or nil.
local function place_on_lift(id, other, x, y)
  if not (other.lift and other.lift.is_moving) then
    local lift = travel.place.lift and travel.place.lift(x, y)
    local is_aboard = lift and (other.lift or lift.is_moving or math.abs(lift.y - y) < 1)
    other.shaft_y, other.lift = lift and y, is_aboard and lift or nil
  end
  return other.lift and { x = other.lift.x + (id % 2 - 0.5) * 1.8, y = other.lift.y + (id % 3 - 1) * 0.7 }
end

local function move_with_lift(other, place)
  if not other.lift then return end
  local lift = place.lift(other.lift.x, other.lift.y)
  other.walker:shift(lift.x - other.lift.x, lift.y - other.lift.y)
  other.lift = lift
end

function others.hear(id, place, worn, rides, x, y, goal_x, goal_y, jumps)
  if id == saved.traveller then return end
  local is_here = player.walker and place == travel.place.name and is_on_map(x, y) and is_on_map(goal_x, goal_y)
  if not is_here then return present[id] and vanish(id) end
  if not present[id] and count == max_count then return end
  local other = present[id] or spawn(id, worn, x, y)
  other.wants, other.rides, other.heard = worn, rides == 1, EbonEngine.Time.Now
  local at, goal = { x = x, y = y }, { x = goal_x, y = goal_y, jump = jumps == 1 or nil }
  local aboard = place_on_lift(id, other, x, y)
  if aboard then at, goal = aboard, aboard end
  if other.walker:distance(at.x, at.y) > teleport_distance then
    effects.around(other.walker.model, "cloud")
    other.walker:stop()
    other.walker:put(at.x, at.y)
    effects.around(other.walker.model, "cloud")
  end
  walk_to(other.walker, goal)
  make_room(id, other)
end

-- The last point before the next jump, or the end of the current jump.
local function next_goal(self)
  for i, corner in ipairs(self.way) do
    if corner.jump then return self.way[i - 1] or corner end
  end
  return self.way[#self.way] or self
end

-- Broadcasts the player's state at once after a change, and periodically for players who have just joined.
local function broadcast(place, now)
  local self = player.walker
  local goal, rides = next_goal(self), self.mount and 1 or 0
  local state = table.concat({ saved.outfit, rides, goal.x, goal.y }, " ")
  local interval = state == last_sent and send_interval or 0.1
  if now < last_sent_at + interval then return end
  last_sent, last_sent_at = state, now
  river.walk(saved.traveller, place.name, saved.outfit, rides, self.x, self.y, goal.x, goal.y, goal.jump and 1 or 0)
end

function others.enter() river.connect() end

function others.leave()
  for id in pairs(present) do despawn(id) end
  if player.walker and river.is_connected() then river.walk(saved.traveller, "", "", 0, 0, 0, 0, 0, 0) end
end

-- The lift comes for the other players too.
local function call_lift(place, seconds)
  if not place.lend_lift then return end
  local y
  for _, other in pairs(present) do y = y or other.shaft_y end
  place.lend_lift(y, seconds)
end

function others.update(seconds, place)
  local now = EbonEngine.Time.Now
  call_lift(place, seconds)
  if player.walker and river.is_connected() then broadcast(place, now) end
  for id, other in pairs(present) do
    if now > other.heard + timeout then vanish(id)
    elseif other.is_shown then
      move_with_lift(other, place)
      other.walker:update(seconds)
      outfit.update(other.walker, other.wants)
      riding.update(other.walker, other.rides)
    end
  end
end

return others
