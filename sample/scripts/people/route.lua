-- Asks the client for a route, which may lead over jumps, and turns it into waypoints for a walker.
local map = MapInstance.GetInstance()

local route = {}
local walk = 0 -- the leg type for walking; all others are jumps

local function point(at) return Vector2.New(at.x, at.y) end

-- The free cell that is nearest to a point, if there is one within a few steps.
function route.free_near(x, y)
  if not map:IsBlock(math.floor(x), math.floor(y), true) then return { x = x, y = y } end
  local best, best_distance = nil, 25
  for i = math.floor(x) - 4, math.floor(x) + 4 do
    for j = math.floor(y) - 4, math.floor(y) + 4 do
      local distance = (i + 0.5 - x) ^ 2 + (j + 0.5 - y) ^ 2
      if distance < best_distance and not map:IsBlock(i, j, true) then best, best_distance = { x = i + 0.5, y = j + 0.5 }, distance end
    end
  end
  return best
end

-- Smooths the path, which is searched in eight directions only: drops each corner that a straight line can skip.
local function straighten(from, way)
  local kept = {}
  for i, corner in ipairs(way) do
    local after = way[i + 1]
    if not after or corner.jump or after.jump or not map:IsStraightLine(point(from), point(after), false) then
      kept[#kept + 1], from = corner, corner
    end
  end
  return kept
end

local function way_of(legs, count, to)
  local way, has_jumped = {}, false
  for i = 0, count - 1 do
    local at, jump = legs[i].end_point, legs[i].type ~= walk or nil
    -- The client adds a jump to a route that ends near one. Drop a second jump, which would lead straight back.
    if jump and has_jumped then break end
    has_jumped = has_jumped or jump
    way[#way + 1] = { x = math.floor(at.x) + 0.5, y = math.floor(at.y) + 0.5, jump = jump }
  end
  if not way[#way].jump then way[#way] = { x = to.x, y = to.y } end
  return way
end

-- The callback runs in a later frame, with the waypoints or nil. "from" may be a walker that moves meanwhile.
function route.find(from, to, callback)
  map:FindPathListAsync(point(from), point(to), 0, function(found, legs, count)
    callback(found and straighten(from, way_of(legs, count, to)) or nil)
  end)
end

return route
