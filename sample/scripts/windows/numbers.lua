-- Floating numbers for gained light and for damage, from a pool of twelve labels.
local E = EbonEngine

local numbers = {}
local labels, turn = {}, 0
local most, seconds = 12, 1.4

-- Pairs of a time and a value.
local function curve(...)
  local points, made = { ... }, E.Curve.New()
  for i = 1, #points, 2 do made:Add(E.CurveKey.New(points[i], points[i + 1], 0, 0)) end
  return made
end
local rise = curve(-seconds, -110, seconds, 110)
local swell = curve(0, 0.4, 0.12, 1.25, 0.3, 1)
local fade = curve(0.9, 1, seconds, 0)

function numbers.begin(template)
  for i = 1, most do labels[i] = template:Clone(template.Transform.Parent) end
end

-- The labels are destroyed with their window.
function numbers.clear() labels = {} end

-- "at" is a position in the template's parent.
function numbers.show(at, text, size)
  turn = turn % most + 1
  local number = labels[turn]
  if not number then return end
  Util.SetTransformLocalPos(number.Transform, at.x, at.y + 40, 0)
  number.Active = true
  local label = number:Get("UILabel")
  label.text, label.fontSize = text, size
  HUDText.begin(number, seconds, nil, rise, swell, fade, function() number.Active = false end)
end

-- Shows gained light at a screen position, larger for a streak.
function numbers.float(point, amount, streak)
  local at = UIEventListener.ConvertPosition(Vector2.New(point.x, point.y)) - UIEventListener.WindowSize / 2
  numbers.show(at, streak > 1 and ("+%d ×%d"):format(amount / streak, streak) or "+" .. amount, 36 + 4 * streak)
end

return numbers
