-- The deer mount. It appears and disappears in a cloud effect. The client forwards the rider's movement to the mount.
local effects = require "effects"

local riding = {}
local mount_type, loop, at_once, cross_fade = 8, 2, 0, 1
local on_foot = { speed = 4, height = 2.25, gaits = require("people.walker").on_foot }
local mounted = { speed = 7, height = 3, gaits = { stand = "ride", move = "gallop" } }

local function set_mode(walker, mode)
  walker.speed, walker.height, walker.gaits = mode.speed, mode.height, mode.gaits
  walker.is_seated = mode == mounted
  walker:shade(walker.is_shaded or false)
  walker.model:SetAnimation(walker.gaits[walker:is_walking() and "move" or "stand"], loop, at_once, 0)
  effects.around(walker.model, "cloud")
end

local function mount(walker)
  local look = VisualPropertyInfo.New()
  look:addPartElement("body", "deer", "deer_paint")
  look:setBoneAndAnim("deer_bone", "deer_anim")
  walker.mount = ModelDataManager.GetInstance():CreateModelData(0, mount_type, function()
    walker.model:BindMount(walker.mount, Vector3.zero)
    set_mode(walker, mounted)
  end, look)
end

-- Call this before the rider's model is destroyed.
function riding.remove_mount(walker)
  if not walker.mount then return end
  walker.model:UnBindMount()
  walker.mount:Destroy()
  walker.mount = nil
end

local function sync_mount_clip(walker)
  local deer, clip = walker.mount, walker:is_walking() and "run" or "stat"
  if not walker.is_seated or deer:GetCurrentAnimationName() == clip then return end
  deer:SetAnimation2(clip, loop, cross_fade, 0, 0.15)
  if clip == "run" then effects.at_feet(deer, "petals", effects.while_clip_plays) end
end

-- Mounts or dismounts as wanted. Call it every frame once the walker's model has loaded.
function riding.update(walker, wanted)
  if wanted and walker.mount then sync_mount_clip(walker)
  elseif wanted then mount(walker)
  elseif walker.mount then
    riding.remove_mount(walker)
    if walker.is_seated then set_mode(walker, on_foot) end
  end
end

return riding
