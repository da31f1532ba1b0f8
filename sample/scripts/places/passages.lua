-- The connections between the areas of the town: the garden's gate, the lift to the terrace, and the jump to the island.
local player = require "people.player"
local map = MapInstance.GetInstance()

local passages = {}
local town, terrace, island, garden = 1, 2, 3, "garden" -- area numbers; the garden has none, because the map counts it as part of the town
local shore_stone, island_stone = { x = 58, y = 0, z = 26 }, { x = 64, y = 0, z = 26 }

-- The client plans routes over jumps. Of n jumps, number k leads from node k to node k + n.
function passages.register_jumps()
  local jumps, weights = {}, {}
  for k, ends in ipairs { { shore_stone, island_stone }, { island_stone, shore_stone } } do
    jumps[k] = { StartPoint = ends[1], EndPoint = ends[2], IsSpecialJump = false, PointEffect = "", ContinuesPoint = {} }
    weights[k] = { [k + 2] = { weight = 6, path_list = { { start_point = ends[1], end_point = ends[2], move_type = 1, way_config = k } } } }
  end
  map:InitSceneJumps(jumps, weights, {
    [town] = { [island] = { { sindex = 1, eindex = 1, weight = 6 } } },
    [island] = { [town] = { { sindex = 2, eindex = 2, weight = 6 } } },
  })
end

-- A gate or lift blocks all routes until the player stands before it. Each entry has that position, an optional last step, and the seconds
-- to wait there.
local ways_in = {
  [garden] = { x = 15, y = 33.8, wait = 0.3 },
  [terrace] = { x = 46.5, y = 22.5, wait = 0.3, step = { x = 46.5, y = 20 } },
}
local ways_out = {
  [garden] = { x = 15, y = 31.2, wait = 0.3 },
  [terrace] = { x = 46.5, y = 9.5, wait = 0.3, step = { x = 46.5, y = 12 } },
}

local function area(point)
  if point.x > 6 and point.x < 24 and point.y > 22 and point.y < 32.5 then return garden end
  return map:GetAreaNoOfPosition(math.floor(point.x), math.floor(point.y))
end

local is_lift_moving = false
local lent = 0 -- how far the lift has left its place for another player, in cells to the north

-- Called by the client with state 0 when the player boards the lift, and with other states when it stops or is destroyed.
function passages.on_lift(_, state)
  is_lift_moving = state == 0
  if state == -1 then lent = 0 end
  local way = state == 0 and (area(player.walker) == terrace and ways_out or ways_in)[terrace]
  player.carry(way and way.step or nil)
end

local function is_in_shaft(x, y) return x > 44.5 and x < 48.5 and y > 10.5 and y < 21.5 end

local cabin
local function find_cabin() -- nil while the town is loading
  if not EbonEngine.EngineObject.Exists(cabin) then cabin = EbonEngine.GameObject.Find "Cabin" end
  return cabin
end

-- If the point is in the lift's shaft: where the lift is, and whether it is moving.
function passages.lift(x, y)
  if not is_in_shaft(x, y) or not find_cabin() then return nil end
  local at = cabin.Transform.Position
  return { x = at.x, y = -at.z, is_moving = is_lift_moving }
end

-- Call in every frame with the y of another player in the shaft, or nil: the lift follows him, unless the player here needs it, and
-- returns to its place.
function passages.lend_lift(y, seconds)
  if is_lift_moving or is_in_shaft(player.walker.x, player.walker.y) then y = nil end
  if not y and lent == 0 then return end
  if not find_cabin() then return end
  local top, bottom = ways_out[terrace].step.y, ways_in[terrace].step.y
  local goal = y and -cabin.Transform.Parent.Position.z - math.max(top, math.min(bottom, y)) or 0
  lent = lent + (goal - lent) * math.min(1, seconds * 5)
  if not y and math.abs(lent) < 0.01 then lent = 0 end
  cabin.Transform.LocalPosition = Vector3.New(0, 0, lent)
end

-- The gate or lift that must be passed first on the way between two points, or nil.
function passages.between(from, to)
  local here, there = area(from), area(to)
  if here == there then return nil end
  local is_gate_open = not map:IsBlock(15, 32, false)
  if here == garden and is_gate_open then here = town end
  if there == garden and is_gate_open then there = town end
  return ways_out[here] or ways_in[there]
end

return passages
