local meadow = {}

local beds = { { -1, -1.5, 2.4 }, { -11, -4.5, 2.8 }, { -0.5, -9, 2 }, { 4, 3, 1.8 }, { 13, -10, 2.2 }, { -13.5, 1, 1.2 } } -- x, z, radius

function meadow.build()
  local camera = EbonEngine.Camera.Main
  camera.Orthographic, camera.OrthographicSize = true, 9
  camera.Transform.Position = Vector3.New(0, 20, -20)
  camera.Transform.EulerAngles = Vector3.New(45, 0, 0)

  local root = SyncResLoader.LoadGameObjectFromBundle("meadow.ebon3d"):Clone(nil).Transform
  meadow.lights = root:Find("Lights").GameObject:Get "SceneModelLight"
  meadow.material = root:Find("Land").GameObject:Get("MeshRenderer").Material
end

function meadow.plant(wanted)
  local grass = GrassManager.GetInstance()
  grass:ChangeNewScene()
  if not wanted then return end
  for _, bed in ipairs(beds) do
    local count = math.floor(bed[3] * bed[3] * 3)
    for i = 1, count do
      local distance, angle = bed[3] * math.sqrt(i / count), i * 2.4
      -- A flower is put up to one unit lower than asked.
      grass:CreateGrass(Vector3.New(bed[1] + distance * math.cos(angle), 1.05, bed[2] - 1 + distance * math.sin(angle)))
    end
  end
end

-- A cell's y is the world's -z.
function meadow.push(x, z)
  for dx = -1, 1 do
    for dy = 0, 3 do GrassManager.GetInstance():AddForce(math.floor(x + 0.5) + dx, math.floor(0.5 - z) + dy, 2.5) end
  end
end

-- A wave that runs across the meadow every few seconds.
function meadow.breeze()
  local x = math.floor(EbonEngine.Time.Now * 9 % 50) - 20
  for y = -8, 14 do GrassManager.GetInstance():AddForce(x, y, 1.2) end
end

return meadow
