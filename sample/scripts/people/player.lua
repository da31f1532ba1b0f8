-- The player's character. It is created again in each walkable place, and walks to where the ground is touched.
local saved = require "rules.saved"
local travel = require "travel"
local walker = require "people.walker"
local route = require "people.route"
local marker = require "people.marker"
local outfit = require "people.outfit"
local riding = require "people.riding"

-- "walker" is nil in places without a figure. While the player is busy, a new command waits.
local player = { walker = nil, rides = false, is_busy = false }
local main_role = 0
local is_shown, is_carried = false, false
local walk_order -- the goal, the arrival callback, and the pause in seconds before the next leg

function player.look() return outfit.look(saved.outfit) end

function player.enter(place, from)
  if not place.arrivals then return end
  if from == "ferry" then player.rides = false end -- the mount stays on the far bank
  local arrival = place.arrivals[from] or place.arrivals.ferry or place.arrivals.landing
  local function shown()
    is_shown = true
    player.walker:appear()
    player.walker:face(arrival.x + arrival.east, arrival.y + arrival.south)
  end
  local model = ModelDataManager.GetInstance():CreateModelData(1, main_role, shown, player.look(), false, shown)
  player.walker, is_shown = walker.new(model, arrival.x, arrival.y), false
  player.walker.worn = saved.outfit
  marker.begin()
end

function player.leave()
  if not player.walker then return end
  riding.remove_mount(player.walker)
  player.walker.model:Destroy()
  player.walker = nil
  walk_order, is_carried = nil, false
end

function player.is_ready() return is_shown or not player.walker end

-- Called with the lift's centre when the player boards it, and with nil when it has stopped and the player can walk on.
function player.carry(middle)
  if not player.walker or not (middle or is_carried) then return end
  is_carried = middle ~= nil
  if middle then player.walker:follow { { x = middle.x, y = middle.y } } else player.walker:stop() end
  if walk_order then walk_order.pause = 0 end
end

local function finish(on_arrival)
  walk_order = nil
  marker.hide()
  if on_arrival then on_arrival() end
end

-- Starts the next leg: to the goal, or to the gate or lift on the way there.
local function start_leg()
  local order, place = walk_order, travel.place
  local passage = place.passage and place.passage(player.walker, order.goal)
  order.pause = nil
  route.find(player.walker, passage or order.goal, function(way)
    if not walk_order then return end
    if is_carried or player.walker:is_jumping() then order.pause = 0 return end
    -- The route of an older order is walked too until the newer one is found: quick taps would keep him standing.
    if not way then return walk_order == order and finish() end
    if passage and passage.step then way[#way + 1] = { x = passage.step.x, y = passage.step.y } end
    player.walker:follow(way, function()
      if walk_order ~= order then return end
      if passage then order.pause = passage.wait else finish(order.on_arrival) end
    end)
  end)
end

-- Sends the player to a point. False if there is no free cell near it.
function player.go(x, y, on_arrival)
  local goal = route.free_near(x, y)
  if not goal then return false end
  walk_order = { goal = goal, on_arrival = on_arrival, pause = 0 }
  marker.show(travel.place, goal)
  return true
end

function player.has_walk_order() return walk_order ~= nil end
function player.is_idle() return not (walk_order or is_carried or player.is_busy or player.walker:is_walking()) end

function player.stop()
  finish()
  if not player.walker:is_jumping() then player.walker:stop() end
end

function player.touch(point, place)
  return player.walker ~= nil and player.go(place.ground(point))
end

function player.update(seconds)
  local self = player.walker
  if not self or not is_shown then return end
  marker.update(seconds)
  if is_carried then
    self:drift()
    return self:update(seconds)
  end
  if player.is_busy then return end
  if not self.model:IsUsingDummy() then outfit.update(self, saved.outfit) end -- a stand-in wears no clothes
  riding.update(self, player.rides)
  self:update(seconds)
  if not (walk_order and walk_order.pause) or self:is_jumping() then return end
  walk_order.pause = walk_order.pause - seconds
  if walk_order.pause <= 0 then start_leg() end
end

return player
