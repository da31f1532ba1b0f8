-- Plays the effects of "bundles/effect" on models.
local effects = { while_clip_plays = 0, until_removed = 1, once = 2 }
local on_bone, follows = 1, 4
local never_expires = 0 -- a template weight

-- Called by "travel". Preloads the effects, so that none appears late the first time it is used.
function effects.enter(place)
  if not place.arrivals then return end
  for _, name in ipairs { "hit", "gleam", "embers", "cloud", "petals" } do FxManager.GetInstance():PreLoadCommonFxTemplate(name, nil, never_expires) end
end

local function attach(model, name, lifetime, stick, bone, offset)
  local info = AttachedFX.mStaticBuildInfo
  info:Reset()
  info.PSName, info.FxType = name, lifetime
  info.StickMode:Set(stick, bone, offset)
  return model:AttachFx(info)
end

function effects.on_bone(model, bone, name, lifetime) return attach(model, name, lifetime, on_bone, bone, Vector3.zero) end
function effects.at_feet(model, name, lifetime) return attach(model, name, lifetime, follows, "", Vector3.zero) end

-- Plays an effect at the model's current position. It plays to its end even if the model is destroyed.
function effects.around(model, name)
  local info = SceneFx.mSceneBuildInfo
  info:Reset()
  info.fxName, info.fxType = name, 0
  info.spawnPos = model:GetPosition() + model:GetUpDir() * 1.2
  CSceneFxManager.GetInstance():CreateSceneFx():Create(info)
end

return effects
