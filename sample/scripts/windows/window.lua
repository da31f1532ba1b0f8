-- The base class of all windows. Each has a layout in "gui/UI" and a script here, which may define
--   loaded()   the layout has loaded and is still hidden: bind its buttons
--   show()     fill in its content; called again after every change
--   displayed(), update(seconds), closed()
local words = require "words"
local color = require "color"

local Time = EbonEngine.Time
local double_click = 0.5 -- seconds

local window = {}
local methods = {}

-- From back to front. A window's index in this list is its number for the client.
local layouts = { "signs", "hud", "bank", "voyage", "story", "chat", "bag", "wardrobe", "choices", "dialog" }
local hud_count, dialog = 4, #layouts -- the first four are not pages
local all = {}

-- Only one page is open at a time.
local function is_page(self) return self.index > hud_count and self.index < dialog end

local function notify(self, what, ...)
  local listener = rawget(self, what)
  if listener then listener(...) end
end

-- "icons" lists the icon bundles that must load before the window opens.
function window.new(layout, icons)
  for index, name in ipairs(layouts) do
    if name == layout then
      all[index] = setmetatable({ layout = layout, index = index, icons = icons or {} }, { __index = methods })
      return all[index]
    end
  end
end

function methods:open()
  if self.wanted then return end
  if is_page(self) then window.close_pages() end
  self.wanted, self.shown_at = true, math.huge -- not yet
  GameUIManager.instance:OpenWindow(self.layout, self.index, 60, { "ferry" }, self.icons)
end

function methods:close()
  if is_page(self) then all[dialog]:close() end -- a dialog closes with the page that opened it
  self.wanted = false
  GameUIManager.instance:CloseWindow(self.index)
end

-- Where the last touch was. A button acts when it has sprung back, and the mouse may be elsewhere by then.
local touched_at
UICamera.onPress = function() touched_at = UICamera.lastEventPosition end

-- Closes it by a touch. For 0.3 seconds a press at the same place (within 40 pixels) does nothing: the second half of a double click would
-- press what lies beneath. The client removes the filter later.
function methods:dismiss()
  local place, ends_at = touched_at, Time.RealNow + 0.3
  UICamera.filter = function() return Time.RealNow > ends_at or Vector2.Distance(UICamera.lastEventPosition, place) > 40 end
  self:close()
end

function methods:toggle()
  if self.wanted then self:close() else self:open() end
end

-- Finds an object by name, or its component of that class.
function methods:part(name, class)
  local part = assert(Util.GetChild(self.root, name, false), name)
  return class and assert(part:Get(class), class) or part
end

function methods:on_press(name, act) self:part(name, "UIButton"):BindClickEvent(function() act() end) end

-- Sets the text of a label or button, or the placeholder of a field.
function methods:write(name, text)
  local part = self:part(name)
  local field, button = part:Get("UIInput"), part:Get("UIButton")
  if field then field.defaultText = text
  else (button and button.label or part:Get("UILabel")).text = text end
end

-- Shows whether a button is the selected one of a group.
function methods:mark(name, is_chosen)
  local button = self:part(name, "UIButton")
  button.normalSprite = is_chosen and "stroke" or "outline"
  button.label.color = color(is_chosen and "f2ebd9" or "2b2e40")
end

-- A vertical recycling list in the area of the part "list". It copies the template once per visible row, and calls fill(copy, index
-- from 0, components) whenever a copy is reused for another row.
function methods:make_list(template, count, fill, components)
  local room, vertical = self:part("list", "UIWidget"), 1
  return UIScrollViewContent.CreateScrollView(room.GameObject, Vector2.New(room.width, room.height),
    Vector2.New(template.width, template.height), count, vertical, template.GameObject, fill, components or "", false, false)
end

function methods:refresh()
  if not self.root then return end
  for name, text in pairs(words.windows[self.layout] or {}) do self:write(name, text) end
  notify(self, "show")
end

function window.show_all()
  for _, each in ipairs(all) do each:refresh() end
end

function window.update(seconds)
  for _, each in ipairs(all) do
    if each.root then notify(each, "update", seconds) end
  end
end

function window.has_page()
  for index = hud_count + 1, dialog do
    if all[index].wanted then return true end
  end
end

function window.close_topmost()
  for index = dialog, hud_count + 1, -1 do
    if all[index].wanted then return all[index]:close() end
  end
end

function window.close_pages()
  while window.has_page() do window.close_topmost() end
end

-- The client's callbacks. The close button, or a touch on the backdrop around a page, closes it.
function window.on_loaded(index, root)
  local self = all[index]
  local function close() self:dismiss() end
  self.root = root
  if Util.GetChild(root, "close", false) then self:on_press("close", close) end
  if Util.GetChild(root, "veil", false) then
    UIEventListener.Get(self:part("veil")).on_click = function()
      -- Not by the second half of a double click on the button that has opened the page.
      if Time.RealNow > self.shown_at + double_click then close() end
    end
  end
  if Util.GetChild(root, "page", false) then self:part("page", "UISprite").alpha = 0 end
  notify(self, "loaded")
  self:refresh()
end

-- A page fades in while its lists fill their first rows.
function window.on_displayed(index)
  local self = all[index]
  local page = Util.GetChild(self.root, "page", false)
  if page then TweenAlpha.Begin(page, 0.15, 1).method = 0 end -- linear
  self.shown_at = Time.RealNow
  print("[window]", self.layout .. " is shown")
  notify(self, "displayed")
end

function window.on_closed(index)
  local self = all[index]
  if self.root then notify(self, "closed") end
  self.root = nil
end

return window
