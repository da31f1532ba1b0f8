-- Keeps the tiles of a 2D map loaded around the view. They load some cells before they are visible and unload farther out, so
-- that none flickers at the border.
local terrain = TerrainHelper.Instance

local tiles = {}
local side, comes_at, goes_at = 16, 6, 10 -- cells
local decoded_after = 6 -- frames from the load of a tile's bundle until its texture is decoded
local columns, rows, loaded, loading, last_came

function tiles.begin(place)
  columns, rows = math.ceil(place.width / side), math.ceil(place.depth / side)
  loaded, loading, last_came = {}, 0, nil
end

function tiles.clear() loaded = nil end

local function came() loading, last_came = loading - 1, EbonEngine.Time.Frame end

function tiles.are_shown() return loading == 0 and last_came ~= nil and EbonEngine.Time.Frame > last_came + decoded_after end

function tiles.show(x, y, half_width, half_depth)
  for j = 0, rows - 1 do
    for i = 0, columns - 1 do
      local key = j * columns + i
      local outside = math.max(math.abs((i + 0.5) * side - x) - half_width, math.abs((j + 0.5) * side - y) - half_depth) - side / 2
      if outside < comes_at and not loaded[key] then
        loaded[key], loading = true, loading + 1
        terrain:LoadTerrainTile(i, j, i, j, came)
      elseif outside > goes_at and loaded[key] then
        loaded[key] = nil
        terrain:UnloadTerrainTile(i, j)
      end
    end
  end
end

return tiles
