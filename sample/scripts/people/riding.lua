-- The deer. It comes and goes in a cloud, and a walker who sits on it steers it: the client passes his moves on.
local effects = require "effects"

local riding = {}
local mount_type, loop, cross_fade = 8, 2, 1
local on_foot = { speed = 4, height = 2.25, gaits = { stand = "stat", move = "run", jump = "jump" } }
local astride = { speed = 7, height = 3, gaits = { stand = "ride", move = "gallop" } }

local function take_on(walker, manner)
  walker.speed, walker.height, walker.gaits = manner.speed, manner.height, manner.gaits
  walker.model:OpenCircleShadow(manner == on_foot)
  walker:show(walker:is_walking() and "move" or "stand")
  effects.around(walker.model, "cloud")
end

local function mount(walker)
  local look = VisualPropertyInfo.New()
  look:addPartElement("body", "deer", "deer_paint")
  look:setBoneAndAnim("deer_bone", "deer_anim")
  walker.mount = ModelDataManager.GetInstance():CreateModelData(0, mount_type, function()
    walker.model:BindMount(walker.mount, Vector3.zero)
    walker.mount:OpenCircleShadow(true)
    take_on(walker, astride)
  end, look)
end

-- Before the rider's model is destroyed.
function riding.send_away(walker)
  if not walker.mount then return end
  walker.model:UnBindMount()
  walker.mount:Destroy()
  walker.mount = nil
end

local function keep_pace(walker)
  local deer, clip = walker.mount, walker:is_walking() and "run" or "stat"
  if walker.gaits ~= astride.gaits or deer:GetCurrentAnimationName() == clip then return end
  deer:SetAnimation2(clip, loop, cross_fade, 0, 0.15)
  if clip == "run" then effects.at_feet(deer, "petals", effects.while_clip_plays) end
end

-- Called in every frame, once the walker's model is there.
function riding.keep(walker, wanted)
  if wanted and walker.mount then keep_pace(walker)
  elseif wanted then mount(walker)
  elseif walker.mount then
    riding.send_away(walker)
    take_on(walker, on_foot)
  end
end

return riding
