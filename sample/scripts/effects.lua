-- Plays the effects of "bundles/effect" on models.
local effects = { while_clip_plays = 0, until_removed = 1, once = 2 }
local on_bone, follows = 1, 4
local kept = 0 -- the weight of a template that does not expire

-- Called by "travel". Preloads the effects, so that none appears late the first time it is used.
function effects.enter(place)
  if not place.arrivals then return end
  for _, name in ipairs { "hit", "gleam", "embers", "cloud", "petals" } do FxManager.GetInstance():PreLoadCommonFxTemplate(name, nil, kept) end
end

local function attach(model, name, lasts, stick, bone, offset)
  local info = AttachedFX.mStaticBuildInfo
  info:Reset()
  info.PSName, info.FxType = name, lasts
  info.StickMode:Set(stick, bone, offset)
  return model:AttachFx(info)
end

function effects.on_bone(model, bone, name, lasts) return attach(model, name, lasts, on_bone, bone, Vector3.zero) end
function effects.at_feet(model, name, lasts) return attach(model, name, lasts, follows, "", Vector3.zero) end

-- Plays an effect at the model's current position. It plays to its end even if the model is destroyed.
function effects.around(model, name)
  local info = SceneFx.mSceneBuildInfo
  info:Reset()
  info.fxName, info.fxType = name, 0
  info.spawnPos = model:GetPosition() + model:GetUpDir() * 1.2
  CSceneFxManager.GetInstance():CreateSceneFx():Create(info)
end

return effects
