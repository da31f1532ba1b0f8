-- A character's clothes. An outfit is a digit for each slot, such as "213", so it is easy to save, to send and to compare.
local outfit = {}

-- A model part is named after its slot and piece: "hat_straw".
outfit.slots = {
  { name = "hat", "knot", "straw", "fox", "blossoms" },
  { name = "coat", "wanderer", "festival", "scholar", "guard" },
  { name = "held", "bamboo", "sword", "parasol", "broom" },
}

-- The index of the piece worn in a slot, or 1 if it is out of range: the outfit may come from another version of the game.
function outfit.piece(worn, slot)
  local piece = tonumber(worn:sub(slot, slot))
  return outfit.slots[slot][piece] and piece or 1
end

function outfit.with(worn, slot, piece)
  local pieces = {}
  for each in ipairs(outfit.slots) do pieces[each] = each == slot and piece or outfit.piece(worn, each) end
  return table.concat(pieces)
end

local function clothes(worn)
  local look = VisualPropertyInfo.New()
  for slot, pieces in ipairs(outfit.slots) do
    look:addPartElement(pieces.name, pieces.name .. "_" .. pieces[outfit.piece(worn, slot)], "hero_paint")
  end
  return look
end

function outfit.look(worn)
  local look = clothes(worn)
  look:addPartElement("body", "hero", "hero_paint")
  look:setBoneAndAnim("hero_bone", "hero_anim")
  return look
end

local patience = 5 -- seconds

-- Brings a figure (a table with "model" and "worn") to the wanted outfit. Call it every frame: a model accepts one change at a time.
function outfit.update(figure, wanted, on_changed)
  local now = EbonEngine.Time.Now
  if figure.worn == wanted or now < (figure.busy_until or 0) then return end
  -- A change that fails, because of a damaged file, never reports its end. One that only takes longer does, and then the next is
  -- asked for again.
  figure.worn, figure.busy_until = wanted, now + patience
  figure.model:ChangeElement(clothes(wanted), function()
    figure.worn, figure.busy_until = wanted, 0
    if on_changed then on_changed() end
  end)
end

return outfit
