-- Vectors, quaternions, colours and rays: plain tables with named fields, so that scripts and native code pass them
-- without an object behind. Every operation gives a new value. Angles are in degrees, as in the engine.
local setmetatable, tostring, type, format = setmetatable, tostring, type, string.format
local sqrt, min, max, abs = math.sqrt, math.min, math.max, math.abs
local sin, cos, acos, asin, atan2, rad, deg = math.sin, math.cos, math.acos, math.asin, math.atan2, math.rad, math.deg

-- Constants are created on each read, since a script may modify the result.
local function class(name, constants)
  local methods = { class = name }
  methods.__index = methods
  return setmetatable(methods, {
    __index = function(_, key)
      local make = constants[key]
      return make and make()
    end,
    __call = function(_, ...) return methods.New(...) end,
  })
end

local function clamp01(t) return t < 0 and 0 or t > 1 and 1 or t end

---------------------------------------------------------------------------------------------------- Vector2
local Vector2
local function vec2(x, y) return setmetatable({ x = x, y = y }, Vector2) end
Vector2 = class("Vector2", {
  zero = function() return vec2(0, 0) end,
  one = function() return vec2(1, 1) end,
  up = function() return vec2(0, 1) end,
  right = function() return vec2(1, 0) end,
})

Vector2.z = 0 -- where a Vector3 is wanted
function Vector2.New(x, y) return vec2(x or 0, y or 0) end
function Vector2:Set(x, y) self.x, self.y = x, y end
function Vector2:Get() return self.x, self.y end
function Vector2:Clone() return vec2(self.x, self.y) end
function Vector2.Dot(a, b) return a.x * b.x + a.y * b.y end
function Vector2:LengthSquared() return self.x * self.x + self.y * self.y end
function Vector2:Length() return sqrt(self.x * self.x + self.y * self.y) end
function Vector2:Normalized()
  local length = self:Length()
  return length > 0 and vec2(self.x / length, self.y / length) or vec2(0, 0)
end
function Vector2.Distance(a, b) return (a - b):Length() end
function Vector2.Lerp(a, b, t) t = clamp01(t) return vec2(a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t) end
function Vector2.Min(a, b) return vec2(min(a.x, b.x), min(a.y, b.y)) end
function Vector2.Max(a, b) return vec2(max(a.x, b.x), max(a.y, b.y)) end

function Vector2.__add(a, b) return vec2(a.x + b.x, a.y + b.y) end
function Vector2.__sub(a, b) return vec2(a.x - b.x, a.y - b.y) end
function Vector2.__unm(a) return vec2(-a.x, -a.y) end
function Vector2.__mul(a, b)
  if type(a) == "number" then return vec2(a * b.x, a * b.y) end
  if type(b) == "number" then return vec2(a.x * b, a.y * b) end
  return vec2(a.x * b.x, a.y * b.y)
end
function Vector2.__div(a, b)
  if type(b) == "number" then return vec2(a.x / b, a.y / b) end
  return vec2(a.x / b.x, a.y / b.y)
end
function Vector2.__eq(a, b) return a.x == b.x and a.y == b.y end
function Vector2.__tostring(v) return format("(%g, %g)", v.x, v.y) end

---------------------------------------------------------------------------------------------------- Vector3
local Vector3
local function vec3(x, y, z) return setmetatable({ x = x, y = y, z = z }, Vector3) end
Vector3 = class("Vector3", {
  zero = function() return vec3(0, 0, 0) end,
  one = function() return vec3(1, 1, 1) end,
  up = function() return vec3(0, 1, 0) end,
  down = function() return vec3(0, -1, 0) end,
  right = function() return vec3(1, 0, 0) end,
  left = function() return vec3(-1, 0, 0) end,
  forward = function() return vec3(0, 0, 1) end,
  back = function() return vec3(0, 0, -1) end,
})

function Vector3.New(x, y, z) return vec3(x or 0, y or 0, z or 0) end
function Vector3:Set(x, y, z) self.x, self.y, self.z = x, y, z end
function Vector3:Get() return self.x, self.y, self.z end
function Vector3:Clone() return vec3(self.x, self.y, self.z) end
function Vector3.Dot(a, b) return a.x * b.x + a.y * b.y + a.z * b.z end
function Vector3.Cross(a, b)
  return vec3(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x)
end
function Vector3:LengthSquared() return self.x * self.x + self.y * self.y + self.z * self.z end
function Vector3:Length() return sqrt(self.x * self.x + self.y * self.y + self.z * self.z) end
function Vector3:Normalized()
  local length = self:Length()
  return length > 0 and vec3(self.x / length, self.y / length, self.z / length) or vec3(0, 0, 0)
end
function Vector3.Distance(a, b)
  local x, y, z = a.x - b.x, a.y - b.y, a.z - b.z
  return sqrt(x * x + y * y + z * z)
end
-- The angle between two directions, 0 to 180.
function Vector3.Angle(a, b)
  local lengths = sqrt(a:LengthSquared() * b:LengthSquared())
  return lengths > 0 and deg(acos(max(-1, min(1, Vector3.Dot(a, b) / lengths)))) or 0
end
function Vector3.Lerp(a, b, t)
  t = clamp01(t)
  return vec3(a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t, a.z + (b.z - a.z) * t)
end
function Vector3.MoveTowards(from, to, step)
  local way = to - from
  local length = way:Length()
  return length <= step and to:Clone() or from + way * (step / length)
end
function Vector3.Min(a, b) return vec3(min(a.x, b.x), min(a.y, b.y), min(a.z, b.z)) end
function Vector3.Max(a, b) return vec3(max(a.x, b.x), max(a.y, b.y), max(a.z, b.z)) end

function Vector3.__add(a, b) return vec3(a.x + b.x, a.y + b.y, a.z + b.z) end
function Vector3.__sub(a, b) return vec3(a.x - b.x, a.y - b.y, a.z - b.z) end
function Vector3.__unm(a) return vec3(-a.x, -a.y, -a.z) end
function Vector3.__mul(a, b)
  if type(a) == "number" then return vec3(a * b.x, a * b.y, a * b.z) end
  if type(b) == "number" then return vec3(a.x * b, a.y * b, a.z * b) end
  return vec3(a.x * b.x, a.y * b.y, a.z * b.z)
end
function Vector3.__div(a, b)
  if type(b) == "number" then return vec3(a.x / b, a.y / b, a.z / b) end
  return vec3(a.x / b.x, a.y / b.y, a.z / b.z)
end
function Vector3.__eq(a, b) return a.x == b.x and a.y == b.y and a.z == b.z end
function Vector3.__tostring(v) return format("(%g, %g, %g)", v.x, v.y, v.z) end

---------------------------------------------------------------------------------------------------- Vector4
local Vector4
local function vec4(x, y, z, w) return setmetatable({ x = x, y = y, z = z, w = w }, Vector4) end
Vector4 = class("Vector4", {
  zero = function() return vec4(0, 0, 0, 0) end,
  one = function() return vec4(1, 1, 1, 1) end,
})

function Vector4.New(x, y, z, w) return vec4(x or 0, y or 0, z or 0, w or 0) end
function Vector4:Set(x, y, z, w) self.x, self.y, self.z, self.w = x, y, z, w end
function Vector4:Get() return self.x, self.y, self.z, self.w end
function Vector4:Clone() return vec4(self.x, self.y, self.z, self.w) end
function Vector4.Dot(a, b) return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w end
function Vector4:LengthSquared() return Vector4.Dot(self, self) end
function Vector4:Length() return sqrt(Vector4.Dot(self, self)) end
function Vector4:Normalized()
  local length = self:Length()
  return length > 0 and self / length or vec4(0, 0, 0, 0)
end
function Vector4.Distance(a, b) return (a - b):Length() end
function Vector4.Lerp(a, b, t)
  t = clamp01(t)
  return vec4(a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t, a.z + (b.z - a.z) * t, a.w + (b.w - a.w) * t)
end

function Vector4.__add(a, b) return vec4(a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w) end
function Vector4.__sub(a, b) return vec4(a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w) end
function Vector4.__unm(a) return vec4(-a.x, -a.y, -a.z, -a.w) end
function Vector4.__mul(a, b)
  if type(a) == "number" then return vec4(a * b.x, a * b.y, a * b.z, a * b.w) end
  if type(b) == "number" then return vec4(a.x * b, a.y * b, a.z * b, a.w * b) end
  return vec4(a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w)
end
function Vector4.__div(a, b)
  if type(b) == "number" then return vec4(a.x / b, a.y / b, a.z / b, a.w / b) end
  return vec4(a.x / b.x, a.y / b.y, a.z / b.z, a.w / b.w)
end
function Vector4.__eq(a, b) return a.x == b.x and a.y == b.y and a.z == b.z and a.w == b.w end
function Vector4.__tostring(v) return format("(%g, %g, %g, %g)", v.x, v.y, v.z, v.w) end

---------------------------------------------------------------------------------------------------- Quaternion
local Quaternion
local function quat(x, y, z, w) return setmetatable({ x = x, y = y, z = z, w = w }, Quaternion) end
Quaternion = class("Quaternion", { identity = function() return quat(0, 0, 0, 1) end })

function Quaternion.New(x, y, z, w) return quat(x or 0, y or 0, z or 0, w or 1) end
function Quaternion:Set(x, y, z, w) self.x, self.y, self.z, self.w = x, y, z, w end
function Quaternion:Get() return self.x, self.y, self.z, self.w end
function Quaternion:Clone() return quat(self.x, self.y, self.z, self.w) end

-- Degrees about z, then x, then y. Takes three numbers or a Vector3.
function Quaternion.Euler(x, y, z)
  if type(x) ~= "number" then x, y, z = x.x, x.y, x.z end
  x, y, z = rad(x) / 2, rad(y) / 2, rad(z) / 2
  local sx, cx, sy, cy, sz, cz = sin(x), cos(x), sin(y), cos(y), sin(z), cos(z)
  return quat(cy * sx * cz + sy * cx * sz, sy * cx * cz - cy * sx * sz, cy * cx * sz - sy * sx * cz, cy * cx * cz + sy * sx * sz)
end

-- The angles that Euler takes, each in 0 to 360.
function Quaternion:EulerAngles()
  local function turn(angle) angle = deg(angle) return angle < 0 and angle + 360 or angle end
  local x, y, z, w = self.x, self.y, self.z, self.w
  local up = max(-1, min(1, 2 * (w * x - y * z)))
  if abs(up) < 0.99999 then
    return vec3(turn(asin(up)), turn(atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y))), turn(atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z))))
  end
  return vec3(turn(asin(up)), turn(atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z))), 0)
end

function Quaternion.AngleAxis(angle, axis)
  axis = axis:Normalized()
  local s = sin(rad(angle) / 2)
  return quat(axis.x * s, axis.y * s, axis.z * s, cos(rad(angle) / 2))
end

-- The rotation that points forward along a direction, with its up axis as close to `up` as possible.
function Quaternion.LookRotation(forward, up)
  local f = forward:Normalized()
  local r = Vector3.Cross(up or vec3(0, 1, 0), f):Normalized()
  if r:LengthSquared() == 0 then r = Vector3.Cross(vec3(0, 0, f.y > 0 and -1 or 1), f):Normalized() end
  if r:LengthSquared() == 0 then return quat(0, 0, 0, 1) end
  local u = Vector3.Cross(f, r)
  local trace = r.x + u.y + f.z
  if trace > 0 then
    local s = sqrt(trace + 1) * 2
    return quat((u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s, s / 4)
  elseif r.x > u.y and r.x > f.z then
    local s = sqrt(1 + r.x - u.y - f.z) * 2
    return quat(s / 4, (r.y + u.x) / s, (f.x + r.z) / s, (u.z - f.y) / s)
  elseif u.y > f.z then
    local s = sqrt(1 + u.y - r.x - f.z) * 2
    return quat((r.y + u.x) / s, s / 4, (u.z + f.y) / s, (f.x - r.z) / s)
  end
  local s = sqrt(1 + f.z - r.x - u.y) * 2
  return quat((f.x + r.z) / s, (u.z + f.y) / s, s / 4, (r.y - u.x) / s)
end

function Quaternion.Dot(a, b) return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w end
function Quaternion.Angle(a, b) return deg(acos(min(1, abs(Quaternion.Dot(a, b))))) * 2 end
function Quaternion:Normalized()
  local length = sqrt(Quaternion.Dot(self, self))
  if length == 0 then return quat(0, 0, 0, 1) end
  return quat(self.x / length, self.y / length, self.z / length, self.w / length)
end
function Quaternion:Inverse()
  local square = Quaternion.Dot(self, self)
  return quat(-self.x / square, -self.y / square, -self.z / square, self.w / square)
end

-- Spherical interpolation along the shorter arc.
function Quaternion.Slerp(a, b, t)
  t = clamp01(t)
  local dot = Quaternion.Dot(a, b)
  local sign = dot < 0 and -1 or 1
  dot = dot * sign
  local from, to = 1 - t, t * sign
  if dot < 0.9995 then
    local angle = acos(dot)
    from, to = sin((1 - t) * angle) / sin(angle), sin(t * angle) / sin(angle) * sign
  end
  return quat(a.x * from + b.x * to, a.y * from + b.y * to, a.z * from + b.z * to, a.w * from + b.w * to):Normalized()
end

-- Composes two rotations (the right one first), or rotates a Vector3.
function Quaternion.__mul(a, b)
  local x, y, z, w = a.x, a.y, a.z, a.w
  if b.w then
    return quat(
      w * b.x + x * b.w + y * b.z - z * b.y,
      w * b.y + y * b.w + z * b.x - x * b.z,
      w * b.z + z * b.w + x * b.y - y * b.x,
      w * b.w - x * b.x - y * b.y - z * b.z)
  end
  local tx, ty, tz = 2 * (y * b.z - z * b.y), 2 * (z * b.x - x * b.z), 2 * (x * b.y - y * b.x)
  return vec3(b.x + w * tx + y * tz - z * ty, b.y + w * ty + z * tx - x * tz, b.z + w * tz + x * ty - y * tx)
end
function Quaternion.__unm(q) return quat(-q.x, -q.y, -q.z, -q.w) end
Quaternion.__eq = Vector4.__eq
Quaternion.__tostring = Vector4.__tostring

---------------------------------------------------------------------------------------------------- Color
local Color
local function rgba(r, g, b, a) return setmetatable({ r = r, g = g, b = b, a = a }, Color) end
local function constant(r, g, b, a) return function() return rgba(r, g, b, a or 1) end end
Color = class("Color", {
  white = constant(1, 1, 1), black = constant(0, 0, 0), clear = constant(0, 0, 0, 0), gray = constant(0.5, 0.5, 0.5),
  red = constant(1, 0, 0), green = constant(0, 1, 0), blue = constant(0, 0, 1),
  yellow = constant(1, 1, 0), cyan = constant(0, 1, 1), magenta = constant(1, 0, 1),
})

function Color.New(r, g, b, a) return rgba(r or 0, g or 0, b or 0, a or 1) end
function Color:Set(r, g, b, a) self.r, self.g, self.b, self.a = r, g, b, a or 1 end
function Color:Get() return self.r, self.g, self.b, self.a end
function Color:Clone() return rgba(self.r, self.g, self.b, self.a) end
function Color.Lerp(a, b, t)
  t = clamp01(t)
  return rgba(a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t)
end

function Color.__add(a, b) return rgba(a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a) end
function Color.__sub(a, b) return rgba(a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a) end
function Color.__mul(a, b)
  if type(a) == "number" then return rgba(a * b.r, a * b.g, a * b.b, a * b.a) end
  if type(b) == "number" then return rgba(a.r * b, a.g * b, a.b * b, a.a * b) end
  return rgba(a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a)
end
function Color.__div(a, b) return rgba(a.r / b, a.g / b, a.b / b, a.a / b) end
function Color.__eq(a, b) return a.r == b.r and a.g == b.g and a.b == b.b and a.a == b.a end
function Color.__tostring(c) return format("RGBA(%g, %g, %g, %g)", c.r, c.g, c.b, c.a) end

---------------------------------------------------------------------------------------------------- Ray
local Ray = class("Ray", {})

function Ray.New(origin, direction) return setmetatable({ origin = origin, direction = direction }, Ray) end
function Ray:GetPoint(distance) return self.origin + self.direction * distance end
function Ray.__eq(a, b) return a.origin == b.origin and a.direction == b.direction end
function Ray.__tostring(r) return format("Ray(%s, %s)", tostring(r.origin), tostring(r.direction)) end

local types = { Vector2 = Vector2, Vector3 = Vector3, Vector4 = Vector4, Quaternion = Quaternion, Color = Color, Ray = Ray }
for name, value in pairs(types) do _G[name] = value end
return types
