-- The town's flower beds. Flowers bend as the player brushes past them.
local grass = GrassManager.GetInstance()

local flowers = {}
local beds = { { 10.5, 28.5, 2 }, { 20.5, 28.5, 2 }, { 15, 25, 1.6 }, { 68, 27.4, 1.3 }, { 35.5, 47.6, 1.2 }, { 44.5, 47.4, 1.2 } } -- x, y, radius
local pushed_x, pushed_y

function flowers.plant()
  for _, bed in ipairs(beds) do
    local count = math.floor(bed[3] ^ 2 * 3.5)
    for i = 1, count do
      local distance, angle = bed[3] * math.sqrt(i / count), i * 2.4
      grass:CreateGrass(Vector3.New(bed[1] + distance * math.cos(angle), 0, -bed[2] + 0.7 * distance * math.sin(angle)))
    end
  end
end

function flowers.clear() grass:ChangeNewScene() end

function flowers.brush(x, y)
  x, y = math.floor(x + 0.5), math.floor(y + 0.5)
  if x == pushed_x and y == pushed_y then return end
  pushed_x, pushed_y = x, y
  for i = x - 1, x + 1 do
    for j = y - 1, y + 1 do grass:AddForce(i, j, 2.2) end
  end
end

return flowers
