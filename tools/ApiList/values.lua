---@meta
-- What the scripts of a game can use. tools/api writes this file from the C# sources, for editors that check and complete Lua.
-- Functions with a colon belong to an object, those with a dot to the class. Fields belong to an object, unless they are static or
-- constant. Functions that need an object which scripts cannot get are left out. The summaries are those of the C# code: null is
-- nil.
--
-- A class that has only functions with a dot and static fields needs no object, even if it has a function New.
--
-- Enumerations have no tables in Lua. A type such as UIDragDropItem.Restriction stands for a number, and the end of this file tells
-- which: item.restriction = 1 means Horizontal.
--
-- A parameter whose name ends in "?" can be left out, together with all after it. It is then nil, 0 or false, unless its text
-- says otherwise. In the middle of a call, nil is an error for a number or a boolean.
--
-- A parameter called "A placeholder for a further result" is given as nil: local hit, where = EbonEngine.Physics.Raycast(ray, nil).
--
-- "Read at the start" means that a component takes the field only before its first frame. Set it in OnWindowLoadCallback, or as soon as
-- you have added the component.
--
-- A weak table forgets an object of the client that no other variable holds, though the object lives.
--
-- Functions such as UIGrid.OnReposition(call) take a function and return it as a callback of that type. They are for old scripts:
-- wherever the list says fun(...), give the function itself.

-- Vectors, quaternions, colours and rays are tables. Each operation gives a new one, and so does each read of a constant such as
-- Vector3.up or of an object's field: to move an object, change the vector and assign it to Transform.Position again. Bounds, Rect and
-- Matrix4x4 are such copies too. Angles are in degrees.

---Where a Vector3 is wanted, its z is 0.
---@class Vector2 : Vector3
---@field x number
---@field y number
---@field zero Vector2 Static.
---@field one Vector2 Static.
---@field up Vector2 Static.
---@field right Vector2 Static.
---@operator add(Vector2): Vector2
---@operator sub(Vector2): Vector2
---@operator mul(number|Vector2): Vector2
---@operator div(number|Vector2): Vector2
---@operator unm: Vector2
---@overload fun(x?: number, y?: number): Vector2
Vector2 = {}

---A component that is left out is 0.
---@param x? number
---@param y? number
---@return Vector2
function Vector2.New(x, y) end

---Changes this one itself, and needs all its parts.
---@param x number
---@param y number
function Vector2:Set(x, y) end

---@return number x, number y
function Vector2:Get() end

---@return Vector2
function Vector2:Clone() end

---@param a Vector2
---@param b Vector2
---@return number
function Vector2.Dot(a, b) end

---@return number
function Vector2:Length() end

---@return number
function Vector2:LengthSquared() end

---Of length 1, or zero.
---@return Vector2
function Vector2:Normalized() end

---@param a Vector2
---@param b Vector2
---@return number
function Vector2.Distance(a, b) end

---From a to b, with t from 0 to 1.
---@param a Vector2
---@param b Vector2
---@param t number
---@return Vector2
function Vector2.Lerp(a, b, t) end

---Of each part the smaller one.
---@param a Vector2
---@param b Vector2
---@return Vector2
function Vector2.Min(a, b) end

---Of each part the larger one.
---@param a Vector2
---@param b Vector2
---@return Vector2
function Vector2.Max(a, b) end

---@class Vector3
---@field x number
---@field y number
---@field z number
---@field zero Vector3 Static.
---@field one Vector3 Static.
---@field up Vector3 Static.
---@field down Vector3 Static.
---@field right Vector3 Static.
---@field left Vector3 Static.
---@field forward Vector3 Static.
---@field back Vector3 Static.
---@operator add(Vector3): Vector3
---@operator sub(Vector3): Vector3
---@operator mul(number|Vector3): Vector3
---@operator div(number|Vector3): Vector3
---@operator unm: Vector3
---@overload fun(x?: number, y?: number, z?: number): Vector3
Vector3 = {}

---A component that is left out is 0.
---@param x? number
---@param y? number
---@param z? number
---@return Vector3
function Vector3.New(x, y, z) end

---Changes this one itself, and needs all its parts.
---@param x number
---@param y number
---@param z number
function Vector3:Set(x, y, z) end

---@return number x, number y, number z
function Vector3:Get() end

---@return Vector3
function Vector3:Clone() end

---@param a Vector3
---@param b Vector3
---@return number
function Vector3.Dot(a, b) end

---At right angles to both: Cross(right, up) is forward.
---@param a Vector3
---@param b Vector3
---@return Vector3
function Vector3.Cross(a, b) end

---@return number
function Vector3:Length() end

---@return number
function Vector3:LengthSquared() end

---Of length 1, or zero.
---@return Vector3
function Vector3:Normalized() end

---@param a Vector3
---@param b Vector3
---@return number
function Vector3.Distance(a, b) end

---Between two directions, 0 to 180.
---@param a Vector3
---@param b Vector3
---@return number
function Vector3.Angle(a, b) end

---From a to b, with t from 0 to 1.
---@param a Vector3
---@param b Vector3
---@param t number
---@return Vector3
function Vector3.Lerp(a, b, t) end

---Ends exactly at the second point.
---@param from Vector3
---@param to Vector3
---@param step number The longest way to go.
---@return Vector3
function Vector3.MoveTowards(from, to, step) end

---Of each part the smaller one.
---@param a Vector3
---@param b Vector3
---@return Vector3
function Vector3.Min(a, b) end

---Of each part the larger one.
---@param a Vector3
---@param b Vector3
---@return Vector3
function Vector3.Max(a, b) end

---@class Vector4
---@field x number
---@field y number
---@field z number
---@field w number
---@field zero Vector4 Static.
---@field one Vector4 Static.
---@operator add(Vector4): Vector4
---@operator sub(Vector4): Vector4
---@operator mul(number|Vector4): Vector4
---@operator div(number|Vector4): Vector4
---@operator unm: Vector4
---@overload fun(x?: number, y?: number, z?: number, w?: number): Vector4
Vector4 = {}

---A component that is left out is 0.
---@param x? number
---@param y? number
---@param z? number
---@param w? number
---@return Vector4
function Vector4.New(x, y, z, w) end

---Changes this one itself, and needs all its parts.
---@param x number
---@param y number
---@param z number
---@param w number
function Vector4:Set(x, y, z, w) end

---@return number x, number y, number z, number w
function Vector4:Get() end

---@return Vector4
function Vector4:Clone() end

---@param a Vector4
---@param b Vector4
---@return number
function Vector4.Dot(a, b) end

---@return number
function Vector4:Length() end

---@return number
function Vector4:LengthSquared() end

---Of length 1, or zero.
---@return Vector4
function Vector4:Normalized() end

---@param a Vector4
---@param b Vector4
---@return number
function Vector4.Distance(a, b) end

---From a to b, with t from 0 to 1.
---@param a Vector4
---@param b Vector4
---@param t number
---@return Vector4
function Vector4.Lerp(a, b, t) end

---Multiplied by a Vector3 it rotates that, by another quaternion it does its rotation after the other's.
---@class Quaternion
---@field x number
---@field y number
---@field z number
---@field w number
---@field identity Quaternion Static.
---@operator mul(Quaternion): Quaternion
---@operator mul(Vector3): Vector3
---@operator unm: Quaternion
---@overload fun(x?: number, y?: number, z?: number, w?: number): Quaternion
Quaternion = {}

---Without arguments no rotation. Angles are given to Euler or AngleAxis.
---@param x? number
---@param y? number
---@param z? number
---@param w? number
---@return Quaternion
function Quaternion.New(x, y, z, w) end

---Changes this one itself, and needs all its parts.
---@param x number
---@param y number
---@param z number
---@param w number
function Quaternion:Set(x, y, z, w) end

---@return number x, number y, number z, number w
function Quaternion:Get() end

---@return Quaternion
function Quaternion:Clone() end

---About z, then x, then y.
---@overload fun(angles: Vector3): Quaternion
---@param x number
---@param y number
---@param z number
---@return Quaternion
function Quaternion.Euler(x, y, z) end

---The angles for Euler, each from 0 to 360.
---@return Vector3
function Quaternion:EulerAngles() end

---90 about Vector3.up turns forward to the right.
---@param angle number
---@param axis Vector3 Of any length.
---@return Quaternion
function Quaternion.AngleAxis(angle, axis) end

---Turns +z to the first direction, with +y as close to the second one as possible.
---@param forward Vector3
---@param up? Vector3 Vector3.up by default.
---@return Quaternion
function Quaternion.LookRotation(forward, up) end

---@param a Quaternion
---@param b Quaternion
---@return number
function Quaternion.Dot(a, b) end

---Between two rotations, 0 to 180.
---@param a Quaternion
---@param b Quaternion
---@return number
function Quaternion.Angle(a, b) end

---@return Quaternion
function Quaternion:Normalized() end

---@return Quaternion
function Quaternion:Inverse() end

---Along the shorter arc, with t from 0 to 1.
---@param a Quaternion
---@param b Quaternion
---@param t number
---@return Quaternion
function Quaternion.Slerp(a, b, t) end

---@class Color
---@field r number
---@field g number
---@field b number
---@field a number
---@field white Color Static.
---@field black Color Static.
---@field clear Color Static.
---@field gray Color Static.
---@field red Color Static.
---@field green Color Static.
---@field blue Color Static.
---@field yellow Color Static.
---@field cyan Color Static.
---@field magenta Color Static.
---@operator add(Color): Color
---@operator sub(Color): Color
---@operator mul(number|Color): Color
---@operator div(number|Color): Color
---@overload fun(r?: number, g?: number, b?: number, a?: number): Color
Color = {}

---Each part is from 0 to 1. Without an alpha the colour is opaque.
---@param r? number
---@param g? number
---@param b? number
---@param a? number
---@return Color
function Color.New(r, g, b, a) end

---Changes the colour itself. Without an alpha it is opaque.
---@param r number
---@param g number
---@param b number
---@param a? number
function Color:Set(r, g, b, a) end

---@return number r, number g, number b, number a
function Color:Get() end

---@return Color
function Color:Clone() end

---From a to b, with t from 0 to 1.
---@param a Color
---@param b Color
---@param t number
---@return Color
function Color.Lerp(a, b, t) end

---@class Ray
---@field origin Vector3
---@field direction Vector3
---@overload fun(origin: Vector3, direction: Vector3): Ray
Ray = {}

---@param origin Vector3
---@param direction Vector3 Of any length.
---@return Ray
function Ray.New(origin, direction) end

---@param distance number In lengths of the ray's direction, which is 1 for the rays of a camera.
---@return Vector3
function Ray:GetPoint(distance) end

-- Native collections. Arrays and lists are indexed from 0; "#" gives their length. Any other index is an error.

System = {}

---@class Object
---@field GetClassType fun(): Type The class itself, for functions that take a type.

---@class Type

---Its elements are numbered from 0.
---@class Array<T>: { [integer]: T }
---@field Length integer Read-only.
System.Array = {}

---A copy as a Lua table from 1, for ipairs.
---@return table
function System.Array:ToTable() end

---Its elements are numbered from 0.
---@class List<T>: { [integer]: T }
---@field Count integer Read-only.
System.List = {}

function System.List:Add(value) end

---@param index integer
function System.List:RemoveAt(index) end

function System.List:Clear() end

---A copy as a Lua table from 1, for ipairs.
---@return table
function System.List:ToTable() end

---An array or a list, numbered from 0: only "#" gives its length.
---@class Sequence<T>: { [integer]: T }
local Sequence = {}

---A copy as a Lua table from 1, for ipairs.
---@return table
function Sequence:ToTable() end

---A native collection that scripts cannot read.
---@class Collection

---Assigning nil keeps the key: call Remove.
---@class Dictionary<K, V>: { [K]: V }
---@field Count integer Read-only.
System.Dictionary = {}

---Replaces the value of a key that is there already.
function System.Dictionary:Add(key, value) end

function System.Dictionary:Remove(key) end

---@return boolean
function System.Dictionary:ContainsKey(key) end

---A copy as a Lua table, for pairs.
---@return table
function System.Dictionary:ToTable() end

---@class Enumerator<T>
---@field Current any Read-only.
System.Enumerator = {}

---Goes to the first element, then to the next. False at the end.
---@return boolean
function System.Enumerator:MoveNext() end

---The saved tables, by the names given to CookieManager:CreateCookie.
---@type table<string, table>
Cookies = {}
