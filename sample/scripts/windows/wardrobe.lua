-- The wardrobe. Its avatar is a second model of the player; both wear the saved outfit.
local saved = require "rules.saved"
local color = require "color"
local outfit = require "people.outfit"

local wardrobe = require("windows.window").new("wardrobe")
local other_role, once, loop, cross_fade = 1, 1, 2, 1
local figure, avatar

-- The avatar has its own light, independent of the scene's.
local function light_up()
  local light = ModelLight.instance
  light:Enable()
  light.shadow = true -- closing the wardrobe has turned it off
  light:SetForward(0.35, -0.12, -0.93)
  light:SetCameraOrthographicSize(1.8)
  light.color, light.Intensity, light.offset = color "fff4e4", 1.05, Vector3.up
  light:SetMainRoleTsf(figure.model:GetTransform())
  figure.model:ChangeMaterialShader(ShaderManager.GetInstance():FindShader "J/Character/UILit")
end

local function wave()
  local model = figure.model
  if model:GetCurrentAnimationName() == "wave" then return end
  model:RegisterAnimCallback("wave", function() model:SetAnimation("stat", loop, cross_fade, 0) end, once, 0.9)
  model:SetAnimation2("wave", once, cross_fade, 0, 0.15)
end

local function show_avatar()
  local sprite = wardrobe:part("avatar", "UISprite")
  avatar = AvatarManager.GetInstance():CreateAvatar(figure.model, sprite.width, sprite.height, 0.44, false)
  avatar:SetUiSprite(sprite, true) -- dragging turns the model
  avatar:CreateAvatarPreview(sprite)
  avatar:SetCameraArg(Vector3.New(0, 1.6, 0), Vector3.New(8, 180, 0), 50)
  sprite.color = Color.white
  figure.model:SetRotateByEuler(Vector3.New(0, -18, 0))
  light_up()
  wave()
end

local function changed()
  avatar:RefreshAvatar()
  light_up()
  figure.model:SetBlinkEffect(0.3, 1.6)
  wave()
end

local function for_each_piece(act)
  for slot, pieces in ipairs(outfit.slots) do
    for piece, name in ipairs(pieces) do act(name, slot, piece) end
  end
end

function wardrobe.loaded()
  for_each_piece(function(name, slot, piece)
    wardrobe:on_press(name, function() saved.outfit = outfit.with(saved.outfit, slot, piece) end)
  end)
  figure = { worn = saved.outfit }
  figure.model = ModelDataManager.GetInstance():CreateModelData(0, other_role, show_avatar, outfit.look(figure.worn))
end

function wardrobe.show()
  for_each_piece(function(name, slot, piece) wardrobe:mark(name, outfit.piece(saved.outfit, slot) == piece) end)
end

function wardrobe.update()
  if avatar then outfit.update(figure, saved.outfit, changed) end
end

function wardrobe.closed()
  if avatar then
    avatar:Destroy(true)
    ModelLight.instance:Clear()
    ModelLight.instance:Disable()
  end
  figure.model:Destroy()
  figure, avatar = nil, nil
end

return wardrobe
