-- Turns mouse, touch and keyboard input into touch, drag and key callbacks. Windows handle their own touches.
local Input, Screen = EbonEngine.Input, EbonEngine.Screen

local hands = {}
local codes = { space = 32, enter = 13, escape = 27, b = 98, c = 99, left = 276, right = 275 }
local touch, drag, keys
local from, last -- where the mouse or finger was pressed, and its position in the previous frame

function hands.listen(on_touch, on_drag, on_key)
  touch, drag, keys = on_touch, on_drag, on_key
  GameUIManager.instance.uiCamera:Get("UICamera").submitKey0 = 0 -- otherwise Enter would also press the widget that was last touched
end

local function read_keys()
  if UIInput.selection then -- a text field has the keyboard focus
    if Input.GetKeyDown(codes.escape) then keys.escape() end
    return
  end
  for name, act in pairs(keys) do
    if Input.GetKeyDown(codes[name]) then act() end
  end
  if Input.GetKey(codes.left) then drag(1 / 120) end
  if Input.GetKey(codes.right) then drag(-1 / 120) end
end

function hands.update()
  read_keys()
  local at = Input.MousePosition
  if Input.GetMouseButtonDown(0) and not UICamera.Raycast(at) then from, last = at, at end
  if not from then return end
  -- A press that hardly moves is a touch on the scene; one that moves drags the view.
  local dragged = Vector2.Distance(from, at) > Screen.Height / 60
  if dragged then drag((at.x - last.x) / Screen.Width) end
  last = at
  if Input.GetMouseButtonUp(0) then
    if not dragged then touch(Vector3.New(at.x, at.y, 0)) end
    from = nil
  end
end

return hands
