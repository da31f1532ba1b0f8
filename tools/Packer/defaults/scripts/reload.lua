-- Runs when an update has brought new scripts. It removes what the old ones have created, and the client then calls
-- "ReConnectSuccess", which starts the game again.
for _, child in ipairs(GameUIManager.instance.Transform.Children:ToTable()) do
  local object = child.GameObject
  if object:Get "GameUIPanelBase" then EbonEngine.EngineObject.DestroyNow(object) end -- a window
end

local models, id = ModelDataManager.GetInstance(), 0
while models:GetModelDataCount() > 0 do
  id = id + 1
  local model = models:GetModelData(id)
  if model then model:Destroy() end
end

soundManager.GetInstance():StopAllSound()
TerrainHelper.Instance:LoadLoadingScene() -- an empty one

require "main"
