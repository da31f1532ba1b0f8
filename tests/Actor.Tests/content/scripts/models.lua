-- Shorthands for the tests of the model object.
models = ModelDataManager.GetInstance()
kinds = { hero = 1, slime = 3, chest = 5, horse = 8, wing = 10, guard = 2, guard_gpu = 2, knight = 2, lantern = 5, cart = 5 }
ONCE, LOOP = 1, 2
DISSOLVE = "model/effect/dissolve_mat.ebon3d"

function create(name, callback, sceneKey, useDummy, dummyCallback)
  return models:CreateModelData(sceneKey or 1, kinds[name], callback, looks[name](), useDummy or false, dummyCallback)
end

function says(...)
  local words = { ... }
  return function() hear(unpack(words)) end
end

function clothes(part, mesh, material, bone) return look({ { part, mesh, material } }, bone) end

function onBone(bone, offset)
  local mode = FxStickMode.New()
  mode:Set(1, bone, offset or Vector3.zero)
  return mode
end

-- The type is 0 for an effect of the current animation, 1 for a static one and 2 for one that plays once.
function attach(model, type, callback)
  local info = AttachFxBuildInfo.New()
  info.PSName, info.FxType, info.SucCallBack = "spark", type, callback
  info.StickMode:Set(1, "Bip_Prop1", Vector3.zero)
  return model:AttachFx(info)
end
