-- Shorthands for the tests of avatars. The globals "left" and "right" are sprites once the window is open.
avatars = AvatarManager.GetInstance()
light = ModelLight.instance

function OverallOnClickCall(go) hear("click", go == m:GetInstanceObj()) end

function OnWindowLoadCallback(number, window)
  left = Util.GetChild(window, "left", false):Get "UISprite"
  right = Util.GetChild(window, "right", false):Get "UISprite"
end
GameUIManager.instance:OpenWindow("portraits", 1, 60, {}, {})

-- The camera looks down a little, and sees from 1.4 below the model's feet to 2.2 above them.
function show(model, sprite)
  local avatar = avatars:CreateAvatar(model, 600, 600, 0.6, false)
  avatar:SetUiSprite(sprite, true)
  avatar:CreateAvatarPreview(sprite)
  avatar:SetCameraArg(Vector3.New(0, 3.04, 0), Vector3.New(20, 180, 0), 50)
  return avatar
end

RED, GREEN = Color.New(1, 0, 0, 1), Color.New(0, 1, 0, 1)

-- Each opens or closes one effect.
effects = {
  mirror = function(avatar, open) avatar:SetOpenMirror(open, 0, true, false, false, 1, 1) end,
  fadingMirror = function(avatar, open) avatar:SetOpenMirror(open, 0, true, true, false, 1, 0.5) end,
  shadow = function(avatar, open) avatar:SetOpenShadow(open, Color.New(1, 0, 0, 0.5), Vector4.New(1, 2, 1, 0), 0) end,
  softOutline = function(avatar, open, color) avatar:SetOpenSoftOutline(open, color or RED, 2, 0.65, 0.25, 0.3) end,
  selfShadow = function(avatar, open) avatar:SetOpenSelfShadow(open, 1024, Vector3.New(60, 180, 0), Vector3.New(-600, -795.5, 2)) end,
  outline = function(avatar, open, color) avatar:OpenModelOutLine(open, color or RED, Vector2.New(6, 20), 0.5) end,
  border = function(avatar, open) avatar:OpenBorderTransparent(open, 0.5, 0, 0, 0) end,
}
