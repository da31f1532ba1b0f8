-- The straw man, a training dummy. Each touch on it is one blow. The third dissolves it, and it reappears after a while.
local words = require "words"
local color = require "color"
local sounds = require "sounds"
local effects = require "effects"
local walker = require "people.walker"
local player = require "people.player"
local signs = require "windows.signs"

local practice = {}
local models, map = ModelDataManager.GetInstance(), MapInstance.GetInstance()
local monster, scene_key, once, cross_fade = 3, 2, 1, 1
local reach, respawn_delay = 1.6, 2.5 -- cells, seconds
local dissolve, all_gone = "model/effect/dissolve_mat.ebon3d", 0.66

-- Times are fractions of the clip's length.
local blows = {
  { clip = "chop", swings = 0.22, lands = 0.42, rests = 0.72, least = 12 },
  { clip = "whirl", swings = 0.22, lands = 0.55, rests = 0.8, least = 24 },
  { clip = "dash", swings = 0.26, lands = 0.38, rests = 0.56, least = 70, leaps = true },
}

local target, is_standing, respawn_timer
local taken -- blows taken since it last appeared
local blow, leap -- the blow and the leap in progress, or nil
local wants_more -- the straw man was touched again during a blow

-- Dissolves from the chest outwards in about a second. The client takes the speed as a step per frame.
local function run_dissolve(from, to, on_end)
  local step = (to - from) * math.max(0.005, math.min(0.04, EbonEngine.Time.Delta))
  target.model:SetDynamicDissloveEffect(step, from, to, Vector4.New(0, 1.1, 0.3, 0), dissolve, on_end)
end

local function stand()
  is_standing, taken = true, 0
  target:show "stand"
  target:shade(true)
  signs.add(target, function() return words.strawman end, "ffd470")
end

local function dissolve_target()
  is_standing = false
  signs.remove(target)
  target:shade(false)
  effects.at_feet(target.model, "embers", effects.once)
  run_dissolve(0, all_gone, function() respawn_timer = respawn_delay end)
end

local function restore_target()
  effects.at_feet(target.model, "embers", effects.once)
  run_dissolve(all_gone, 0, function()
    target.model:SetNormalEffect()
    stand()
  end)
end

local function hit()
  local model = target.model
  taken = taken + 1
  model:SetAnimation2("struck", once, cross_fade, 0, 0.05)
  model:RegisterAnimCallback("struck", function() target:show "stand" end, once, 0.98, true)
  effects.on_bone(model, "belly", "hit", effects.once)
  signs.float(target, "-" .. blow.least + math.random(0, 9), 36 + 12 * taken)
  sounds.play("thud", 1.2 - 0.12 * taken)
  if taken == #blows then dissolve_target() else model:SetBlinkEffect(0.25, 3) end
end

-- The player leaps through the target if the cell behind it is free.
local function plan_leap(self)
  local x, y = 2.3 * target.x - 1.3 * self.x, 2.3 * target.y - 1.3 * self.y
  if not map:IsBlock(math.floor(x), math.floor(y), true) then leap = { x = self.x, y = self.y, east = x - self.x, south = y - self.y } end
  self.model:OpenMotionGhost(false, color "b0e4ffb0", 0.05, 5, 0.5)
end

local function strike()
  local self = player.walker
  local model = self.model
  local function at(time, act) model:RegisterAnimCallback(blow.clip, act, once, time) end
  if not is_standing or self.mount then return end
  blow, player.is_busy = blows[taken + 1], true
  player.stop()
  self:face(target.x, target.y)
  at(blow.swings, function()
    model:OpenWeaponTrail()
    sounds.play("swish", 0.9 + 0.15 * taken)
  end)
  at(blow.lands, hit)
  at(blow.rests, function()
    model:CloseWeaponTrail()
    model:CloseMotionGhost()
  end)
  if blow.leaps then at(0.08, function() plan_leap(self) end) end
  model:SetAnimation2(blow.clip, once, cross_fade, 0, 0.08)
  effects.on_bone(model, "Bip_Prop1", "gleam", effects.while_clip_plays)
end

-- The player attacks from the left or right, whichever is nearer, so that neither figure hides the other.
local function approach()
  local self = player.walker
  player.rides, wants_more = false, false
  if math.abs(self:distance(target.x, target.y) - reach) < 0.3 and not self.mount then return strike() end
  player.go(target.x + (self.x < target.x and -reach or reach), target.y, strike)
end

local function update_blow(self)
  local time = self.model:GetCurrentAnimationNormalizedTime()
  if leap then
    local fraction = math.max(0, math.min(1, (time - blow.swings) / (blow.rests - blow.swings)))
    self:put(leap.x + leap.east * fraction, leap.y + leap.south * fraction)
  end
  local is_interrupted = wants_more and is_standing or player.has_walk_order()
  if time < (is_interrupted and blow.rests + 0.1 or 0.95) then return end
  blow, leap, player.is_busy = nil, nil, false
  if wants_more and is_standing then approach() end
  if not blow then self:stop() end
end

function practice.enter(place)
  local spot = place.spots and place.spots.practice
  if not spot then return end
  local look = VisualPropertyInfo.New()
  look:addPartElement("body", "strawman", "strawman_paint")
  look:setBoneAndAnim("strawman_bone", "strawman_anim")
  target = walker.new(models:CreateModelData(scene_key, monster, function()
    target:appear()
    target:face(spot.x - 1, spot.y + 3)
    stand()
  end, look), spot.x, spot.y)
  target.height, target.name_range = 2.4, 12
end

function practice.leave()
  if not target then return end
  signs.remove(target)
  target.model:Destroy()
  target, is_standing, respawn_timer, blow, leap = nil
  player.is_busy = false
end

function practice.is_ready() return not target or is_standing ~= nil end

local function is_under(point)
  local keys = models:GetHitEntitysByScreenPos(point.x, point.y, 0, nil)
  for i = 0, keys.Length - 1 do
    if keys[i] == scene_key then return true end
  end
end

function practice.touch(point)
  local is_touched = is_standing and is_under(point)
  if blow then wants_more = is_touched
  elseif is_touched then approach() end
  return is_touched
end

function practice.update(seconds)
  if blow then update_blow(player.walker) end
  if not respawn_timer then return end
  respawn_timer = respawn_timer - seconds
  if respawn_timer > 0 then return end
  respawn_timer = nil
  restore_target()
end

return practice
