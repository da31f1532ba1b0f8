-- Turns mouse, touch and keyboard input into touch, drag and key callbacks. Windows handle their own touches.
local Input, Screen = EbonEngine.Input, EbonEngine.Screen

local controls = {}
local codes = { space = 32, enter = 13, escape = 27, b = 98, c = 99, left = 276, right = 275 }
local touch, drag, keys, takes_text
local pressed_at, previous -- where the mouse or finger was pressed, and its position in the previous frame

-- While "takes_text" returns true, keys are text and only Escape is a key.
function controls.listen(on_touch, on_drag, on_key, while_typing)
  touch, drag, keys, takes_text = on_touch, on_drag, on_key, while_typing
  GameUIManager.instance.uiCamera:Get("UICamera").submitKey0 = 0 -- otherwise Enter would also press the widget that was last touched
end

local function read_keys()
  if UIInput.selection or takes_text() then -- a text field or the chat gets the letters
    if Input.GetKeyDown(codes.escape) then keys.escape() end
    return
  end
  for name, action in pairs(keys) do
    if Input.GetKeyDown(codes[name]) then action() end
  end
  if Input.GetKey(codes.left) then drag(1 / 120) end
  if Input.GetKey(codes.right) then drag(-1 / 120) end
end

function controls.update()
  read_keys()
  local at = Input.MousePosition
  if Input.GetMouseButtonDown(0) and not UICamera.Raycast(at) then pressed_at, previous = at, at end
  if not pressed_at then return end
  -- A press that hardly moves is a touch on the scene; one that moves drags the view.
  local dragged = Vector2.Distance(pressed_at, at) > Screen.Height / 60
  if dragged then drag((at.x - previous.x) / Screen.Width) end
  previous = at
  if Input.GetMouseButtonUp(0) then
    if not dragged then touch(Vector3.New(at.x, at.y, 0)) end
    pressed_at = nil
  end
end

return controls
