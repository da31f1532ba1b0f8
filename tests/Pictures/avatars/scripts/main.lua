-- One character in eight avatars. Each look is named like its sprite in the window.
local SIZE = 300
local looks = {}
avatars = {}

function looks.plain() end

function looks.light(avatar, model)
  local light = ModelLight.instance
  light:Enable()
  light:SetForward(-0.7, -0.5, -0.5)
  light:SetCameraOrthographicSize(1.5)
  light.color, light.Intensity, light.offset = Color.New(1, 0.85, 0.65, 1), 1.3, Vector3.New(0, 1, 0)
  light:SetMainRoleTsf(model:GetTransform())
  model:ChangeMaterialShader(ShaderManager.GetInstance():FindShader "J/Character/UILit")
end

function looks.selfShadow(avatar, model)
  avatar:SetOpenSelfShadow(true, 512, Vector3.New(30, 215, 0), model:GetPosition() + Vector3.New(2.5, 3.5, 3.55))
end

function looks.mirror(avatar)
  avatar:SetCameraArg(Vector3.New(0, 2.3, 0), Vector3.New(14, 180, 0), 50)
  avatar:SetOpenShadow(true, Color.New(0, 0, 0, 0.7), Vector4.New(-2.5, 5, 4, 0), 0.3)
  avatar:SetOpenMirror(true, 0, true, true, true, 0.6, 0.6)
end

function looks.soft(avatar)
  avatar:SetOpenSoftOutline(true, Color.New(0.55, 0.2, 0.95, 0.9), 3, 0.65, 0.4, 0.3)
  avatar:OpenBloomEffect(1, 0, 0.3, 1.5, 2, 2)
end

function looks.hard(avatar) avatar:OpenModelOutLine(true, Color.New(0.75, 0.1, 0.1, 1), Vector2.New(3, 5), 0.5) end

function looks.border(avatar)
  avatar:SetCameraPosition(Vector3.New(0, 1.3, 0))
  avatar:GetAvatarCamera().OrthographicSize = 0.6
  avatar:OpenBorderTransparent(true, 0, 0.35, 0.1, 0.1)
end

function looks.single(avatar, model, sprite)
  sprite.color = Color.New(0.5, 0.75, 1, 1)
  avatar.ShowSingleColor = true
end

local function show(name, sprite)
  local info = VisualPropertyInfo.New()
  info:addPartElement("body", "monk_body", "monk_cloth")
  info:addPartElement("lamp", "monk_lamp", "monk_glow")
  info:setBoneAndAnim("monk_bone", "monk_anim")

  local model
  model = ModelDataManager.GetInstance():CreateModelData(0, 1, function()
    -- The camera sees 3 * 0.44 units up and down from its middle.
    local avatar = AvatarManager.GetInstance():CreateAvatar(model, SIZE, SIZE, 0.44, false)
    model:SetRotateByEuler(Vector3.New(0, -15, 0))
    avatar.isReaponseClose = false
    avatar:SetUiSprite(sprite, true)
    avatar:CreateAvatarPreview(sprite)
    avatar:SetCameraPosition(Vector3.New(0, 0.8, 0))
    looks[name](avatar, model, sprite)
    avatars[#avatars + 1] = avatar
  end, info)
end

function OnWindowLoadCallback(number, window)
  for name in pairs(looks) do show(name, Util.GetChild(window, name, false):Get "UISprite") end
end

function start()
  EbonEngine.GameObject.Create("Sun"):Add("Light").Transform.EulerAngles = Vector3.New(30, 215, 0)
  GameUIManager.instance:OpenWindow("avatars", 1, 60, {}, {})
  started = true
end
