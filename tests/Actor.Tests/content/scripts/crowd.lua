-- A crowd whose members arrive, dress, mount and leave at random, also from inside every kind of callback.
require "models"

crowd = { operations = 0, calls = 0, switches = 0, members = {} }
-- All callbacks passed to native code. One that it still holds cannot be collected.
crowd.callbacks = setmetatable({}, { __mode = "k" })

local members, random = crowd.members, math.random
local names = { "hero", "hero", "hero", "slime", "chest", "horse", "wing", "guard", "guard_gpu", "knight", "lantern" }
local wardrobe = {
  { "hat", "hero_hat", "hero_red" }, { "body", "hero_robe", "hero_cloth" }, { "body", "hero_body", "hero_red", "hero_bone" }, { "legs", "", "hero_red" },
}
local function any(list) return list[random(#list)] end

-- May be called once, and only while its member lives.
local function callback(member)
  local called = false
  local function back()
    if called then hear("called twice") end
    if member.gone then hear("called after its model's end") end
    called, crowd.calls = true, crowd.calls + 1
    if random(2) == 1 then crowd.act(random(2) == 1 and member or nil) end
  end
  crowd.callbacks[back] = true
  return back
end

local function arrive()
  local member = {}
  member.model = create(any(names), callback(member), crowd.operations, random(5) == 1, callback(member))
  member.model:SetPosition(random(-3, 3), 0, random(-3, 0))
  members[#members + 1] = member
end

local function leave(model, member)
  for i = #members, 1, -1 do
    if members[i] == member then table.remove(members, i) end
  end
  member.gone = true
  model:Destroy(random(4) > 1)
end

-- One portrait at a time. It may outlive its model.
local avatar
local function portray(model)
  if avatar and random(3) > 1 then
    if model:GetInstanceObj() and random(2) == 1 then avatar:ChangeModel(model) else avatar:RefreshAvatar() end
    return
  end
  AvatarManager.GetInstance():Clear()
  avatar = AvatarManager.GetInstance():CreateAvatar(model, 100, 100, 0.5, false)
  if not avatar then return end
  avatar:SetOpenSelfShadow(true, 512, Vector3.zero, Vector3.zero)
  avatar:SetOpenSoftOutline(true, Color.red, 1, 0.5, 0.5, 0.3)
end

local actions = {
  arrive, arrive, arrive, leave, leave, leave, portray,
  function(model, member) model:UseBackNormalRes(callback(member)) end,
  function(model, member) model:ChangeElement(clothes(unpack(any(wardrobe))), callback(member)) end,
  function(model, member) model:ChangeElement(clothes(unpack(any(wardrobe))), callback(member)) end,
  function(model) model:ChangeElement(clothes(unpack(any(wardrobe))), nil) end,
  function(model) model:ChangeMaterial("slime_red") end,
  function(model) model:BindMount(any(members).model, Vector3.zero) end,
  function(model) model:BindMount(any(members).model, Vector3.zero) end,
  function(model) model:BindModel(onBone("wing"), any(members).model) end,
  function(model) model:UnBindMount() model:UnBindModel() end,
  function(model) model:SetHideObject(random(2) == 1) model:SmoothDir(random(360)) end,
  function(model, member) model:RegisterAnimCallback("run", callback(member), 1, 0.1) model:SetAnimation("run", ONCE, 1, 0) end,
  function(model, member) model:SetFadeOutEffect(1, 0, 0.2, callback(member)) end,
  function(model, member) model:SetWaveFadeEffect(0.1, 5, 0.2, callback(member)) end,
  function(model, member) model:SetDynamicDissloveEffect(0.2, 0, 1, Vector4.New(), DISSOLVE, callback(member)) end,
  function(model, member) attach(model, random(0, 2), callback(member)) end,
  function(model) model:SetBlinkEffectRimLight(0.2, 1, Color.black, Color.red) model:SetBlinkEffect(0.2, 3) end,
  function(model) model:ChangeMaterialAlpha(0.5) model:GetMaterials() end,
  function(model) model:SetNormalEffect() model:SetOriginMat() model:ResetGPUSkinModelMaterial() end,
  function(model) model:OpenCircleShadow(random(3) > 1) model:OpenHeadLight(4, 1, 10, 0, Color.red, 1, Vector3.up) end,
  function(model) model:OpenWeaponTrail() model:ConstantHighLightOn(Color.red) end,
  function(model) model:OpenMotionGhost(false, Color.red, 0.03, 2, 0.1) end,
  function(model) model:OpenSkillGhost(0.5, 3, 0.5, 0.1, 0.05, 1) end,
}

-- Uses each effect that keeps an asset after its first use.
function crowd.use_shared_assets(model)
  model:OpenWeaponTrail()
  model:OpenCircleShadow(true)
  model:OpenHeadLight(4, 1, 10, 0, Color.red, 1, Vector3.up)
  model:SetDynamicDissloveEffect(0.2, 0, 1, Vector4.New(), DISSOLVE, says "dissolved")
  attach(model, 0, says "attached")
end

function crowd.act(member)
  crowd.operations = crowd.operations + 1
  if #members < 10 then return arrive() end
  member = member or any(members)
  local action = #members > 30 and leave or any(actions)
  local ok, failure = pcall(action, member.model, member)
  if not ok then hear(failure) end
end

-- The number of members whose object is gone.
function crowd.lost()
  local count = 0
  for _, member in ipairs(members) do
    local has_object = member.model:GetInstanceObj() ~= nil
    if member.had_object and not has_object then count = count + 1 end
    member.had_object = has_object
  end
  return count
end

function crowd.renderers()
  local all = {}
  for _, member in ipairs(members) do all[#all + 1] = member.model:GetSingleRender() end
  return unpack(all)
end

-- To the 2D map and the 3D scene in turn, unless the last switch is still under way.
local switching
function crowd.travel()
  if switching then return end
  switching = true
  local scenes, flat = SceneLoadHelper.Instance, crowd.switches % 2 == 0
  scenes.CurrentSceneData = flat and "yard" or "barn"
  scenes:SwitchScene(scenes.CurrentSceneData, flat and { 1, 2, 4, 6, 9 } or { 1, 10, 9 }, function()
    switching, crowd.switches = false, crowd.switches + 1
    crowd.act()
  end)
end

function crowd.rests_in_the_barn()
  if crowd.switches % 2 == 1 then crowd.travel() end
  return not switching
end

function crowd.disperse()
  AvatarManager.GetInstance():Clear()
  avatar = nil
  while #members > 0 do leave(members[1].model, members[1]) end
end
