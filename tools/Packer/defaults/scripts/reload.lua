-- Runs when an update has brought new scripts. It removes what the old ones have created, and the client then calls
-- "ReConnectSuccess", which starts the game again.
for _, child in ipairs(GameUIManager.instance.Transform.Children:ToTable()) do
  local object = child.GameObject
  if object:Get "GameUIPanelBase" then EbonEngine.EngineObject.DestroyNow(object) end -- a window
end

local models, all, id = ModelDataManager.GetInstance(), {}, 0
while #all < models:GetModelDataCount() do
  id = id + 1
  all[#all + 1] = models:GetModelData(id)
end
for _, model in ipairs(all) do model:Destroy() end

soundManager.GetInstance():StopAllSound()
TerrainHelper.Instance:LoadLoadingScene() -- an empty one

require "main"
