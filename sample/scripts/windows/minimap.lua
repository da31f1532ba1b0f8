-- The town's minimap in a corner of the HUD, with a dot for the player. Touching it sends the player there.
local player = require "people.player"

local minimap = {}
local ground, picture, dot

-- The client puts a low-resolution map below the tiles, to fill in for those still loading. The minimap shows the same texture.
function minimap.enter(place)
  if not place.width then return end
  ground = TerrainHelper.Instance:CreateMinimapGround(place.width, place.depth, ("2dmap/%s/%s_minimap.ebon3d"):format(place.name, place.name), place.name, nil)
  Util.SetTransformPos(ground.Transform, place.width / 2, CommonConst.TerrainHeight - 1, -place.depth / 2)
end

function minimap.leave()
  if ground then ground:Destroy() end
  ground, picture = nil, nil
end

function minimap.show_in(window, place)
  window:part("minimap").Active = ground ~= nil
  if not ground then return end
  picture, dot = window:part("town", "UITexture"), window:part("here").Transform
  UIEventListener.Get(picture.GameObject).on_click = function()
    local at = picture.Transform:ToLocalPoint(GameUIManager.instance.camera:ScreenToRay(EbonEngine.Input.MousePosition).origin)
    player.go((at.x / picture.width + 0.5) * place.width, (0.5 - at.y / picture.height) * place.depth)
  end
end

function minimap.update(_, place)
  if not picture then return end
  local renderer = ground:Get "MeshRenderer" -- added when the image has loaded; its texture follows some frames later
  if renderer then picture.mainTexture = renderer.SharedMaterial.MainTexture end
  Util.SetTransformLocalPos(dot, (player.walker.x / place.width - 0.5) * picture.width, (0.5 - player.walker.y / place.depth) * picture.height, 0)
end

return minimap
