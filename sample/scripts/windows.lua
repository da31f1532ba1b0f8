-- The windows. Each has a layout in "gui/UI" and, here, what its buttons do and what stands on them.
local windows = {}
local layouts = { "menu", "choices" } -- a window's place in this list is the number by which the client knows it
local buttons, texts = {}, {} -- by layout: a function for each button, and a function that gives the words
local shown = {}

local function number(layout)
  for i, name in ipairs(layouts) do
    if name == layout then return i end
  end
end

function windows.describe(layout, acts, words) buttons[layout], texts[layout] = acts, words end

function windows.close(layout) GameUIManager.instance:CloseWindow(number(layout)) end
function windows.open(layout)
  if shown[layout] then return end
  windows.close(layout) -- one from before an update, whose buttons call the old scripts
  GameUIManager.instance:OpenWindow(layout, number(layout), 60, { "ferry" }, {})
end

-- Writes the words anew, after each choice.
function windows.write()
  for layout, window in pairs(shown) do
    for name, text in pairs(texts[layout] and texts[layout]() or {}) do
      local button = Util.GetChildUIButton(window, name)
      local label = button and button.label or Util.GetChildUILabel(window, name)
      label.text = text
    end
  end
end

-- The window is there and still hidden: nobody sees how it is filled.
function windows.loaded(index, window)
  local layout = layouts[index]
  shown[layout] = window
  for name, act in pairs(buttons[layout]) do
    Util.GetChildUIButton(window, name):BindClickEvent(function()
      act()
      windows.write()
    end)
  end
  windows.write()
end

function windows.closed(index) shown[layouts[index]] = nil end

return windows
