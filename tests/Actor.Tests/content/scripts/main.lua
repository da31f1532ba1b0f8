-- Shared by the tests. They record events with hear(...).
heard = {}
function hear(...)
  local words = {}
  for i = 1, select('#', ...) do words[i] = tostring((select(i, ...))) end
  heard[#heard + 1] = table.concat(words, ',')
end

function start() started = true end
function update() if everyFrame then everyFrame() end end

-- Each part is {name, mesh, material}.
function look(parts, bone, anim)
  local info = VisualPropertyInfo.New()
  for _, part in ipairs(parts) do info:addPartElement(part[1], part[2], part[3]) end
  if bone then info:setBoneAndAnim(bone, anim or "") end
  return info
end

function whole(path)
  local info = VisualPropertyInfo.New()
  info:setPrefabName(path)
  return info
end

looks = {
  hero = function(anim)
    local parts = { { "head", "hero_head", "hero_skin" }, { "body", "hero_body", "hero_cloth" }, { "legs", "hero_legs", "hero_cloth" } }
    return look(parts, "hero_bone", anim or "hero_split")
  end,
  slime = function() return look({ { "body", "slime_body", "slime_skin" } }, "slime_bone", "slime_anim") end,
  chest = function() return look({ { "body", "chest", "chest_wood" } }) end,
  horse = function() return look({ { "body", "horse_body", "horse_coat" } }, "horse_bone", "horse_anim") end,
  wing = function() return look({ { "body", "wing_body", "wing_feathers" } }, "wing_bone", "wing_anim") end,
  guard = function() return whole("model/npc/guard.ebon3d") end,
  guard_gpu = function() return whole("model/npc/guard_gpu.ebon3d") end,
  knight = function() return whole("model/npc/knight.ebon3d") end,
  lantern = function() return whole("model/item/lantern.ebon3d") end,
  cart = function() return whole("model/item/cart.ebon3d") end,
}
