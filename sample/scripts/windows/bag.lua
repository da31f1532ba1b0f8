-- The bag: 360 cells in a recycling list, which creates only the visible rows.
local keepsakes = require "rules.keepsakes"
local words = require "words"
local color = require "color"
local dialog = require "windows.dialog"
local numbers = require "windows.numbers"

local bag = require("windows.window").new("bag", { "keepsakes" })
local columns = 6
local rows = #keepsakes.all / columns
local shadow, unlit = color "2b2e4024", color "6f6a66"
local dark, pale = color "2b2e40", color "e3d6b8"

local list, ordered, chosen

function bag.picture(icon, keepsake)
  icon:ChangeSprite(keepsake.thing, "keepsakes")
  icon.color = keepsake.material.color
end

local function fill_cell(cell, keepsake)
  local function part(name) return cell.Transform:Find(name).GameObject end
  local owned, icon = keepsakes.owned(keepsake), part("thing"):Get("UITexture")
  bag.picture(icon, keepsake)
  if owned == 0 then icon.color = shadow end
  cell:Get("UISprite").color = owned > 0 and dark or pale
  part("grade"):Get("UILabel").text = owned > 0 and words.star:rep(keepsake.grade) or ""
  part("number"):Get("UILabel").text = owned > 1 and tostring(owned) or ""
  part("frame"):Get("UISprite").alpha = keepsake == chosen and 1 or 0
  UIEventListener.Get(cell).on_click = function()
    chosen = keepsake
    bag:refresh()
  end
end

local function fill_row(row, index)
  for column = 1, columns do fill_cell(row.Transform:Find("cell" .. column).GameObject, ordered[index * columns + column]) end
end

-- The layout has one cell as a template. Each copy handles its own clicks and forwards drags to the list.
local function make_row()
  local row, cell = bag:part("row", "UIWidget"), bag:part("cell")
  PentoTools.AddWidgetCollider(cell)
  cell:Add("UIDragScrollView")
  for column = 1, columns do
    local copy = column < columns and cell:Clone(row.Transform) or cell
    copy.Name = "cell" .. column
    Util.SetTransformLocalPos(copy.Transform, (column - 0.5 - columns / 2) * row.width / columns, 0, 0)
  end
  return row
end

-- Keeps the scroll bar and the list in sync, in both directions.
local function make_rail(row_height)
  local rail, marker = bag:part("rail", "UIWidget"), bag:part("marker", "UISprite")
  local way, beyond = rail.height - marker.height, rows * row_height - rail.height
  local function within(part) return math.max(0, math.min(1, part)) end
  list:SetClipMoveCallBack(function()
    Util.SetTransformLocalPos(marker.Transform, 0, way * (0.5 - within(list.Transform.LocalPosition.y / beyond)), 0)
  end)

  local function follow()
    local finger = rail.Transform:ToLocalPoint(Util.GetLastWorldPosition())
    list:MoveTo(math.floor(within(0.5 - finger.y / way) * beyond / row_height + 0.5), true)
  end
  local touches = UIEventListener.Get(rail.GameObject)
  touches.on_press, touches.on_drag = follow, follow
end

local function give()
  local gift = chosen
  dialog.ask(words.ask_give:format(words.name_of(gift), gift.worth), function()
    keepsakes.give(gift)
    numbers.float(EbonEngine.Input.MousePosition, gift.worth, 1)
  end)
end

function bag.loaded()
  ordered = keepsakes.in_order() -- fixed while the bag is open, so that no cell moves under the finger
  chosen = chosen or ordered[1]
  local row = make_row()
  list = bag:make_list(row, rows, fill_row)
  make_rail(row.height)
  bag:on_press("give", give)
  bag:on_press("show", function() bag.on_shown_to_others(chosen) end)
end

function bag.displayed()
  for place, keepsake in ipairs(ordered) do
    if keepsake == chosen then list:MoveTo(math.floor((place - 1) / columns), true) end
  end
end

function bag.show()
  local is_owned, picture = keepsakes.owned(chosen) > 0, bag:part("picture", "UITexture")
  bag.picture(picture, chosen)
  if not is_owned then picture.color = unlit end
  bag:write("count", words.bag_count:format(keepsakes.kinds_owned(), #keepsakes.all))
  bag:write("name", words.name_of(chosen))
  bag:write("stars", words.star:rep(chosen.grade))
  bag:write("wish", is_owned and words.wishes[chosen.grade] or words.missing[chosen.material.hour])
  bag:part("deeds").Active = is_owned
  list:UpdateAll()
end

function bag.closed() list, chosen = nil, nil end

function bag.look_at(keepsake)
  chosen = keepsake
  bag:open()
end

return bag
