-- Turns touches on the scene and keys into touch, drag and key callbacks. Windows handle their own touches.
local Input, Screen = EbonEngine.Input, EbonEngine.Screen

local controls = {}
local codes = { space = 32, enter = 13, escape = 27, b = 98, c = 99, left = 276, right = 275 }
local drag, keys, takes_text

-- While "takes_text" returns true, keys are text and only Escape is a key.
function controls.listen(on_touch, on_drag, on_key, while_typing)
  drag, keys, takes_text = on_drag, on_key, while_typing
  local scene = InputEventManager.GetInstance()
  scene.onClick = function(at) on_touch(Vector3.New(at.x, at.y, 0)) end
  scene.onDrag = function(_, by) drag(by.x / Screen.Width) end
  GameUIManager.instance.uiCamera:Get("UICamera").submitKey0 = 0 -- otherwise Enter would also press the widget that was last touched
end

function controls.update()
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

return controls
