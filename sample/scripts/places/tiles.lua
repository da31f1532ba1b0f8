-- Keeps the tiles of a 2D map loaded around the view. They load some cells before they are visible and unload farther out, so
-- that none flickers at the border.
local terrain = TerrainHelper.Instance

local tiles = {}
local tile_size, load_margin, unload_margin = 16, 6, 10 -- cells
local decode_frames = 6 -- frames from the load of a tile's bundle until its texture is decoded
local columns, rows, loaded, loading, last_load_frame

function tiles.begin(place)
  columns, rows = math.ceil(place.width / tile_size), math.ceil(place.depth / tile_size)
  loaded, loading, last_load_frame = {}, 0, nil
end

function tiles.clear() loaded = nil end

local function on_loaded() loading, last_load_frame = loading - 1, EbonEngine.Time.Frame end

function tiles.are_shown() return loading == 0 and last_load_frame ~= nil and EbonEngine.Time.Frame > last_load_frame + decode_frames end

function tiles.show(x, y, half_width, half_depth)
  for j = 0, rows - 1 do
    for i = 0, columns - 1 do
      local key = j * columns + i
      local outside = math.max(math.abs((i + 0.5) * tile_size - x) - half_width, math.abs((j + 0.5) * tile_size - y) - half_depth) - tile_size / 2
      if outside < load_margin and not loaded[key] then
        loaded[key], loading = true, loading + 1
        terrain:LoadTerrainTile(i, j, i, j, on_loaded)
      elseif outside > unload_margin and loaded[key] then
        loaded[key] = nil
        terrain:UnloadTerrainTile(i, j)
      end
    end
  end
end

return tiles
