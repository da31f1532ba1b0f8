-- Shared by the scene tests. They record events with hear(...).
heard = {}

function hear(...)
  local words = {}
  for i = 1, select("#", ...) do words[i] = tostring((select(i, ...))) end
  heard[#heard + 1] = table.concat(words, ",")
end

-- A callback that records its calls under a name. It stays in "callbacks" for as long as native code holds it.
callbacks = setmetatable({}, { __mode = "k" })

function hearing(name, and_then)
  local callback = function(...)
    hear(name, ...)
    if and_then then and_then(...) end
  end
  callbacks[callback] = name
  return callback
end

function held_callbacks()
  collectgarbage()
  collectgarbage()
  local names = {}
  for _, name in pairs(callbacks) do names[#names + 1] = name end
  table.sort(names)
  return table.concat(names, " ")
end

local solid = { hall = true, cellar = true }

function go(name, and_then)
  scenes.CurrentSceneData, scenes.CurrentSceneComponent = name, name
  scenes:SwitchScene(name, solid[name] and { 1, 10, 8, 9 } or { 1, 2, 4, 6, 8, 9 }, hearing(name, and_then))
end

-- The script-driven change: the script goes on when the parts that it needs have loaded.
function change(name)
  local arrived = false
  local function arrive()
    arrived = true
    terrain:UnloadPreScene()
    terrain:ChangeSceneSuccess()
    terrain:loadingEnd()
    hear(name)
  end
  local function on_progress()
    if arrived or not (terrain.mLoadEbonSceneComplete and terrain.mLoadSceneConfigComplete) then return end
    terrain:LoadSceneObstacleInfo()
    arrive()
  end
  callbacks[arrive] = "arrival"
  terrain:LoadLoadingScene()
  terrain:SetIs2DMap(not solid[name])
  if solid[name] then terrain:ChangeScene(name, name, true, arrive)
  else terrain:ChangeScene(name, name, false, nil, nil, on_progress, nil)
  end
end

function states(...)
  local all = { ... }
  for i, step in ipairs(all) do all[i] = scenes:GetTaskStateByIndex(step) end
  return table.concat(all, " ")
end

function start()
  terrain, scenes, effects, map = TerrainHelper.Instance, SceneLoadHelper.Instance, Scene2DEffectManager.Instance, MapInstance.GetInstance()
  started = true
end
