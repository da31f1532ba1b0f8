-- What all windows do alike. Each has a layout in "gui/UI" and a script here, which may define
--   loaded()   the layout is there and still hidden: bind its buttons
--   show()     write what it shows; again after every change
--   displayed(), update(seconds), closed()
local words = require "words"
local color = require "color"

local window = {}
local methods = {}

-- From the lowest to the topmost. The place in this list is the number by which the client knows a window.
local layouts = { "signs", "hud", "bank", "voyage", "story", "chat", "bag", "wardrobe", "choices", "dialog" }
local displays, dialog = 4, #layouts -- the first four are no pages
local all = {}

-- Of the pages one is open at a time.
local function is_page(self) return self.index > displays and self.index < dialog end

local function tell(self, what, ...)
  local listener = rawget(self, what)
  if listener then listener(...) end
end

-- The icons are the bundles of those that it shows: it opens when they are there.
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
  self.wanted = true
  GameUIManager.instance:OpenWindow(self.layout, self.index, 60, { "ferry" }, self.icons)
end

function methods:close()
  if is_page(self) then all[dialog]:close() end -- a dialog goes with the page that has asked
  self.wanted = false
  GameUIManager.instance:CloseWindow(self.index)
end

function methods:toggle()
  if self.wanted then self:close() else self:open() end
end

-- The object of that name, or its component of that class.
function methods:part(name, class)
  local part = assert(Util.GetChild(self.root, name, false), name)
  return class and assert(part:Get(class), class) or part
end

function methods:on_press(name, act) self:part(name, "UIButton"):BindClickEvent(function() act() end) end

-- Writes on a label or a button, or what an empty field shows.
function methods:write(name, text)
  local part = self:part(name)
  local field, button = part:Get("UIInput"), part:Get("UIButton")
  if field then field.defaultText = text
  else (button and button.label or part:Get("UILabel")).text = text end
end

-- Shows whether a button is the chosen one of a few.
function methods:mark(name, is_chosen)
  local button = self:part(name, "UIButton")
  button.normalSprite = is_chosen and "stroke" or "outline"
  button.label.color = color(is_chosen and "f2ebd9" or "2b2e40")
end

-- A list that scrolls up and down in the room of the part "list". It copies the template for as many lines as it shows, and
-- calls fill(copy, index from 0, components) whenever a copy comes to another line.
function methods:make_list(template, count, fill, components)
  local room, vertical = self:part("list", "UIWidget"), 1
  local list = UIScrollViewContent.CreateScrollView(room.GameObject, Vector2.New(room.width, room.height),
    Vector2.New(template.width, template.height), count, vertical, template.GameObject, fill, components or "", false, false)
  list.GameObject:Get("UIScrollView").scrollWheelFactor = template.height / 16 -- a line for each notch
  return list
end

function methods:refresh()
  if not self.root then return end
  for name, text in pairs(words.windows[self.layout] or {}) do self:write(name, text) end
  tell(self, "show")
end

function window.show_all()
  for _, each in ipairs(all) do each:refresh() end
end

function window.update(seconds)
  for _, each in ipairs(all) do
    if each.root then tell(each, "update", seconds) end
  end
end

function window.has_page()
  for index = displays + 1, dialog do
    if all[index].wanted then return true end
  end
end

function window.close_topmost()
  for index = dialog, displays + 1, -1 do
    if all[index].wanted then return all[index]:close() end
  end
end

function window.close_pages()
  while window.has_page() do window.close_topmost() end
end

-- After an update, too: the buttons of the windows from before call the old scripts.
function window.close_all()
  for _, each in ipairs(all) do each:close() end
end

-- The client's calls. A cross, or a touch on the veil around a page, closes it.
function window.on_loaded(index, root)
  local self = all[index]
  local function close() self:close() end
  self.root = root
  if Util.GetChild(root, "close", false) then self:on_press("close", close) end
  if Util.GetChild(root, "veil", false) then UIEventListener.Get(self:part("veil")).on_click = close end
  if Util.GetChild(root, "page", false) then self:part("page", "UISprite").alpha = 0 end
  tell(self, "loaded")
  self:refresh()
end

-- A page fades in, while its lists get their first lines.
function window.on_displayed(index)
  local page = Util.GetChild(all[index].root, "page", false)
  if page then TweenAlpha.Begin(page, 0.15, 1).method = 0 end -- evenly
  print("[window]", layouts[index] .. " is shown")
  tell(all[index], "displayed")
end

function window.on_closed(index)
  local self = all[index]
  if self.root then tell(self, "closed") end
  self.root = nil
end

return window
