-- Moves a model over the current place. Positions are in cells: x to the east, y to the south, which is the world's -z.
-- A walker's owner calls "appear" when its model has arrived and "update" in every frame, and may change its "speed" and its "gaits".
local travel = require "travel"

local walker = {}
local methods = {}
local map = MapInstance.GetInstance()
local loop, cross_fade = 2, 1
local stroll_distance, stroll_speed = 2, 2 -- a short way is walked, not run

walker.on_foot = { stand = "stat", move = "run", stroll = "walk", jump = "jump" }

function walker.new(model, x, y)
  local self = { model = model, speed = 4, gaits = walker.on_foot, way = {} }
  setmetatable(self, { __index = methods }):put(x, y)
  return self
end

-- Call when the model has loaded: applies the place's tilt and plays the idle clip.
function methods:appear()
  local world = 0
  self.model:SetRotate(Vector3.right, travel.place.tilt, world)
  self:show "stand"
end

-- The round shadow lies below the walker or its mount, and stays on the ground during a jump.
local function lowest(self) return self.is_seated and self.mount or self.model end
local function place_shadow(self, above) lowest(self):SetCircleShadowOffsetPosition(Vector3.New(0, 0.02 - above, 0)) end

function methods:shade(is_shaded)
  self.is_shaded = is_shaded
  self.model:OpenCircleShadow(false)
  lowest(self):OpenCircleShadow(is_shaded)
  place_shadow(self, 0)
end

function methods:put(x, y, above)
  local tilt = math.rad(travel.place.tilt) -- on a tilted map, "up" leans to the north like the figure
  self.x, self.y, above = x, y, above or 0
  self.model:SetPosition(x, travel.place.height(x, y) + above * math.cos(tilt), y - above * math.sin(tilt))
  if above ~= (self.above or 0) then place_shadow(self, above) end
  self.above = above
end

-- Moves the walker together with its waypoints, as the lift does.
function methods:shift(x, y)
  for _, goal in ipairs(self.way) do goal.x, goal.y = goal.x + x, goal.y + y end
  self:put(self.x + x, self.y + y)
end

-- Call after the client has moved the model on its lift.
function methods:drift()
  local at = self.model:GetPosition()
  self:shift(at.x - self.x, -at.z - self.y)
end

function methods:face(x, y)
  if x ~= self.x or y ~= self.y then self.model:SmoothDir(math.deg(math.atan2(x - self.x, self.y - y)) % 360) end
end

function methods:distance(x, y) return math.sqrt((x - self.x) ^ 2 + (y - self.y) ^ 2) end
function methods:is_walking() return self.way[1] ~= nil end

-- Plays the clip of a gait, unless it is playing.
function methods:show(gait)
  local clip = self.gaits[gait] or self.gaits.move
  if self.model:GetCurrentAnimationName() ~= clip then self.model:SetAnimation2(clip, loop, cross_fade, 0, 0.15) end
end

function methods:stop()
  self.way, self.on_arrival = {}, nil
  self:show "stand"
end

-- Walks along a list of waypoints { x =, y = }. A waypoint with "jump" is reached by jumping.
function methods:follow(way, on_arrival)
  self.way, self.on_arrival = way, on_arrival
  self.strolls = #way == 1 and self:distance(way[1].x, way[1].y) < stroll_distance
end

-- Finds a path and walks along it. If there is none, returns false and changes nothing.
function methods:go(x, y, on_arrival)
  local from, to, way = Vector2.New(self.x, self.y), Vector2.New(x, y), {}
  if not map:IsStraightLine(from, to, false) then
    if not map:FindWay(from, to, 0, false) then return false end
    local corners = map:getPath() -- in reverse order
    for i = map:getPathLength() - 2, 1, -1 do way[#way + 1] = { x = corners[i].x + 0.5, y = corners[i].y + 0.5 } end
  end
  way[#way + 1] = { x = x, y = y }
  self:follow(way, on_arrival)
  return true
end

function methods:is_jumping() return self.way[1] ~= nil and self.way[1].jump ~= nil end

local function pace(self, goal)
  if goal.jump then return "jump", 7.5 end
  if self.strolls and self.gaits.stroll then return "stroll", stroll_speed end
  return "move", self.speed
end

-- Returns the seconds left over after reaching the waypoint.
local function step(self, goal, seconds)
  local gait, speed = pace(self, goal)
  local left = self:distance(goal.x, goal.y)
  local fraction = left > speed * seconds and speed * seconds / left or 1
  goal.length = goal.length or left
  local jump_progress = goal.jump and 1 - left * (1 - fraction) / goal.length or 0
  self:face(goal.x, goal.y)
  self:show(gait)
  self:put(self.x + (goal.x - self.x) * fraction, self.y + (goal.y - self.y) * fraction, 7 * jump_progress * (1 - jump_progress))
  return fraction == 1 and seconds - left / speed
end

function methods:update(seconds)
  if not self:is_walking() then return end
  while self.way[1] do
    seconds = step(self, self.way[1], seconds)
    if not seconds then return end
    table.remove(self.way, 1)
  end
  local on_arrival = self.on_arrival
  self.on_arrival = nil
  if on_arrival then on_arrival() end
  local clip = self.model:GetCurrentAnimationName()
  if not self:is_walking() and (clip == self.gaits.move or clip == self.gaits.stroll) then self:show "stand" end
end

return walker
