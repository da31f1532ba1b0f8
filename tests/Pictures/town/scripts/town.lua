-- A walk through a 2D map: click where to go. It shows all that a game does for such a map.
local E = EbonEngine
local town = {}

local NAME, WIDTH, HEIGHT = "town", 96, 64
local TILE, TILT, SPEED = 16, 55, 7
local HALF_VIEW = 10 -- cells from the middle of the screen to its top

local camera, walker, way
local shown = {} -- tiles by row * 1000 + column
local x, y = 44.5, 35.5

local function clamp(value, low, high) return math.max(low, math.min(high, value)) end

-- Tiles are loaded some cells before they come into view, and unloaded further out, so that none flickers at the border.
local function show_tiles(middle_x, middle_y, half_width)
  for j = 0, HEIGHT / TILE - 1 do
    for i = 0, WIDTH / TILE - 1 do
      local key = j * 1000 + i
      local outside = math.max(math.abs((i + 0.5) * TILE - middle_x) - half_width, math.abs((j + 0.5) * TILE - middle_y) - HALF_VIEW) - TILE / 2
      if outside < 6 and not shown[key] then
        TerrainHelper.Instance:LoadTerrainTile(i, j)
        shown[key] = true
      elseif outside > 10 and shown[key] then
        TerrainHelper.Instance:UnloadTerrainTile(i, j)
        shown[key] = nil
      end
    end
  end
end

local function arrive()
  local terrain = TerrainHelper.Instance
  terrain:LoadComponentAsync()
  local ground = terrain:CreateMinimapGround(WIDTH, HEIGHT, "2dmap/town/town_minimap.ebon3d", NAME, nil)
  ground.Transform.Position = Vector3.New(WIDTH / 2, CommonConst.TerrainHeight - 1, -HEIGHT / 2)
  walker = SyncResLoader.LoadGameObjectFromBundle("walker.ebon3d"):Clone(nil).Transform
  walker.EulerAngles = Vector3.New(TILT, 0, 0)
end

local function open()
  camera = E.Camera.Main
  camera.Orthographic, camera.OrthographicSize = true, HALF_VIEW
  camera.Transform.EulerAngles = Vector3.New(90, 0, 0)
  local scenes = SceneLoadHelper.Instance
  scenes.CurrentSceneData, scenes.CurrentSceneComponent = NAME, NAME
  scenes:SwitchScene(NAME, { 1, 2, 4, 6, 9 }, arrive)
end

function town.walk_to(to_x, to_y)
  local map = MapInstance.GetInstance()
  if not map:FindWay(Vector2.New(x, y), Vector2.New(to_x, to_y), 0, false) then return end
  local corners = map:getPath()
  way = {}
  for i = 0, map:getPathLength() - 2 do way[i + 1] = corners[i] end -- in reverse order
end

function town.place() return x, y end

local function step(distance)
  while way and #way > 0 and distance > 0 do
    local dx, dy = way[#way].x + 0.5 - x, way[#way].y + 0.5 - y
    local length = math.sqrt(dx * dx + dy * dy)
    local part = length > distance and distance / length or 1
    x, y, distance = x + dx * part, y + dy * part, distance - length
    if part == 1 then way[#way] = nil end
  end
end

function town.update()
  if not camera then open() end
  if not walker then return end
  local half_width = HALF_VIEW * camera.Aspect
  local middle_x, middle_y = clamp(x, half_width, WIDTH - half_width), clamp(y, HALF_VIEW, HEIGHT - HALF_VIEW)
  if E.Input.GetMouseButtonDown(0) then
    local pointer, cell = E.Input.MousePosition, E.Screen.Height / (2 * HALF_VIEW)
    town.walk_to(middle_x - half_width + pointer.x / cell, middle_y + HALF_VIEW - pointer.y / cell)
  end
  walker.Position = Vector3.New(x, 0, -y)
  camera.Transform.Position = Vector3.New(middle_x, 100, -middle_y)
  show_tiles(middle_x, middle_y, half_width)
  step(SPEED * E.Time.Delta)
end

return town
