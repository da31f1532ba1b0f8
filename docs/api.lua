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

CookieManagerSpace = {}
Diagnostics = {}
Ebon = {}
EbonEngine = {}
StatManager = {}
Video = {}

---A cell of the grid.
---@class AStarPoint : Object
---@field x integer
---@field y integer
AStarPoint = {}

---@overload fun(): AStarPoint
---@param x integer
---@param y integer
---@return AStarPoint
function AStarPoint.New(x, y) end

---Drives a clip for the UI, forward or in reverse and in unscaled time, and reports when it ends. It is added to the object of the animation component.
---@class ActiveAnimation : ScriptBehaviour
---@field callWhenFinished string? A method of the components on ActiveAnimation.eventReceiver, not a Lua function.
---@field current ActiveAnimation? Static. The one whose callbacks are running.
---@field eventReceiver GameObject?
---@field isPlaying boolean Read-only. True until the clip reaches its end in the play direction; always true for a looping clip.
---@field onFinished List<EventDelegate> Scripts cannot make its elements.
---@field playbackTime number Read-only. Seconds from the start of the clip.
ActiveAnimation = {}

---Jumps to the end.
function ActiveAnimation:Finish() end

---Null when there is no such clip, or when the target is inactive and may not be activated. The clip keeps its direction: after a reverse, Animation.Play plays it backwards too.
---@param anim Animation?
---@param clipName string Empty for the component's own clip.
---@param playDirection AnimationOrTween.Direction Toggle turns around each time, beginning with forward.
---@param enableBeforePlay? AnimationOrTween.EnableCondition
---@param disableCondition? AnimationOrTween.DisableCondition
---@return ActiveAnimation?
function ActiveAnimation.Play(anim, clipName, playDirection, enableBeforePlay, disableCondition) end

---Null when there is no such clip, or when the target is inactive and may not be activated. The clip keeps its direction: after a reverse, Animation.Play plays it backwards too.
---@param anim Animator?
---@param clipName string Empty for the component's own clip.
---@param playDirection AnimationOrTween.Direction Toggle turns around each time, beginning with forward.
---@param enableBeforePlay? AnimationOrTween.EnableCondition
---@param disableCondition? AnimationOrTween.DisableCondition
---@return ActiveAnimation?
function ActiveAnimation.Play(anim, clipName, playDirection, enableBeforePlay, disableCondition) end

---The area of interest: notifies scripts when a marker (an NPC, a door, an effect) comes near a watcher (usually the main role) and when it is left behind. A marker belongs to one watcher at a time. Callbacks run when the frame's pass is over, so they may add, move and remove entities. Types are numbers of the game's own.
---@class Aoi : Singleton_Aoi
Aoi = {}

---@param call fun(type: integer, typeId: integer)
---@return function
function Aoi.aoiDelegate(call) end

---Returns the entity's id, for Aoi.EntityUpdate. One that exists already keeps its position and role.
---@param isWatcher boolean True for the player, whose surroundings are watched; false for what he may come near.
---@param type integer The game's own number for its kind: 1 to 9, or another with Aoi.SetRadis.
---@param typeId integer The game's own number, below 10 million.
---@param x number
---@param y number
---@return integer
function Aoi:AddEntity(isWatcher, type, typeId, x, y) end

---Makes a marker a watcher or the reverse. What is near a new watcher is reported once he has moved by half of the smallest enter radius.
---@param id integer From Aoi.AddEntity.
---@param isWatcher boolean
function Aoi:ChangeType(id, isWatcher) end

---Removes all entities without callbacks. Callbacks, radii and the enabled flag are kept.
function Aoi:ClearAll() end

---No leave callback follows.
---@param type integer
---@param typeId integer
function Aoi:DelEntity(type, typeId) end

---Call it whenever the entity moves.
---@param id integer From Aoi.AddEntity.
---@param x number
---@param y number
function Aoi:EntityUpdate(id, x, y) end

---The client calls this in each frame.
function Aoi:OnUpdate() end

---One function for each type of marker. It gets the type and the game's number of the one that has come near a watcher.
---@param type integer
---@param callback function?
function Aoi:RegisterEnterCallBack(type, callback) end

---Another function beside that of Aoi.RegisterEnterCallBack.
---@param type integer
---@param listener nil|fun(type: integer, typeId: integer)
function Aoi:RegisterEnterCallBackDelegate(type, listener) end

---As Aoi.RegisterEnterCallBack, for a marker that is out of range again. That is noticed when the watcher has moved by half of the smallest enter radius, not when only the marker has.
---@param type integer
---@param callback function?
function Aoi:RegisterLeaveCallBack(type, callback) end

---Another function beside that of Aoi.RegisterLeaveCallBack.
---@param type integer
---@param listener nil|fun(type: integer, typeId: integer)
function Aoi:RegisterLeaveCallBackDelegate(type, listener) end

---At first nothing is reported.
---@param enable boolean
function Aoi:SetEnable(enable) end

---How near a marker of this type comes before it is reported, and how far it goes. At first 20 and 24 for the types 1 to 9, and 0 for the others, which never enter.
---@param type integer 0 to 14.
---@param enterRadis number
---@param leaveRadis number
function Aoi:SetRadis(type, enterRadis, leaveRadis) end

---Loads several textures asynchronously, and caches them under the requested names.
---@class AsyncResLoader : Object
AsyncResLoader = {}

---The function gets the textures as its arguments, in the order of their names; one that failed is nil. It is called before this returns if all are cached, and never for an empty list. What is missing is downloaded.
---@param resList string[] Bundles such as "model/bark.ebon3d", each with a texture that is named like the file.
---@param loadCallBack function
function AsyncResLoader.AsyncLoadCommTexFromLua(resList, loadCallBack) end

---Describes an effect to attach to a model. It needs a name and a stick mode.
---@class AttachFxBuildInfo : Object
---@field BreakTime number Seconds until an effect of stick mode 6 stops following the model.
---@field ForceCreate boolean Ignores the particle budget.
---@field FxType AttachedFX.TAttachedFxType 0 ends when the animation changes, 2 when it has played once, 3 (at first) when it is removed. 1 is as 3, but repeats particles that do not loop in its source.
---@field FxWeight FxWeight
---@field HideFxStrategy FxHideStrategy At first 1, which leaves out the parts whose names end in "_gj" or "_zj". 2 shows all.
---@field PSName string The effect's folder below "effect", if any, and its name: "hero/hit".
---@field PlayDelay number Seconds from the arrival of its object until it plays.
---@field PlayForwardTime number Has no effect.
---@field RepeatTimes integer Has no effect.
---@field StickMode FxStickMode StickMode:Set(mode, bone, offset): 0 stays where the model is now, 1 is on the bone, 4 follows the model, 5 follows it without turning, 7 is above it.
---@field SucCallBack function? Called once, when the effect has its object. The effect takes it out of this record.
AttachFxBuildInfo = {}

---@return AttachFxBuildInfo
function AttachFxBuildInfo.New() end

---Returns to the first values. Call it before using a record again.
function AttachFxBuildInfo:Reset() end

---An effect that belongs to a model, from ModelData.AttachFx. The model steps it every frame and removes it; scripts control it.
---@class AttachedFX : EffectHandle
---@field mStaticBuildInfo AttachFxBuildInfo Static. The record that scripts fill before they attach an effect.
AttachedFX = {}

---Takes the effect away at once. The model keeps the handle until ModelData.RemoveStaticFx, which does both.
function AttachedFX:Clear() end

---Takes the effect away at once. The model keeps the handle until ModelData.RemoveStaticFx, which does both.
function AttachedFX:Dispose() end

---TStickMode.Follow when its bone was not found, TStickMode.Spawn when it has stopped following.
---@return FxStickMode
function AttachedFX:GetStickMode() end

---For an effect that plays once (type 2): whether it is over or did not load. An endless one gives true while it plays.
---@return boolean
function AttachedFX:IsTimeOut() end

---Owns the UI avatars, and gives each of them one of ten slots: world positions far from the playing area. Avatars outlive their windows and a change of scene: scripts destroy them.
---@class AvatarManager : Singleton_AvatarManager
AvatarManager = {}

---Destroys all avatars. The models stay with the scripts.
function AvatarManager:Clear() end

---Moves the model to a slot, which an eleventh avatar shares with another, and starts rendering it. MyAvatar.SetUiSprite and MyAvatar.CreateAvatarPreview then show it. The model faces the camera when its world angles are 0, 0, 0. Null while the model's real object has not arrived.
---@param entity ModelData?
---@param width integer The sprite's width in UI units; the height likewise.
---@param height integer
---@param orsize number 0.5 shows a height of 3 units, and 1 shows 6. With a 3D camera it is a third of the field of view in degrees, such as 10. The lower half of the picture is below the model's feet, until MyAvatar.SetCameraPosition raises the camera.
---@param use3DCamera boolean Shows the model in perspective.
---@param useHDR? boolean Only stored, for MyAvatar.IsUseHDR.
---@param scale? number Scales the resolution of the render texture; 1 by default.
---@return MyAvatar?
function AvatarManager:CreateAvatar(entity, width, height, orsize, use3DCamera, useHDR, scale) end

---The model stays with the script. Does nothing for an avatar that is not in the list.
---@param avatar MyAvatar?
function AvatarManager:DestroyAvatar(avatar) end

---Forwards a scene object's lifecycle, visibility and trigger events to Lua functions: object:Add("BehaviourHelper"):RigisterUpdateCall(f). Functions run in registration order, once per registration, and are disposed of with the component. Those for triggers get the other object, all others are called without arguments.
---@class BehaviourHelper : ScriptBehaviour
---@field OnBecameInvisibleDelete nil|fun(target: GameObject) As BehaviourHelper.RigisterBecameVisibleCall and BehaviourHelper.RigisterBecameInVisibleCall, but with the object as the argument. While the smoothness level is low, it counts as invisible.
---@field OnBecameVisibleDelete nil|fun(target: GameObject) As BehaviourHelper.RigisterBecameVisibleCall and BehaviourHelper.RigisterBecameInVisibleCall, but with the object as the argument. While the smoothness level is low, it counts as invisible.
BehaviourHelper = {}

---@param call fun(target: GameObject)
---@return function
function BehaviourHelper.gameObjectDelegate(call) end

---Called when no camera sees the object any more, also because it was switched off.
---@param callBack function?
function BehaviourHelper:RigisterBecameInVisibleCall(callBack) end

---Called when the first camera begins to see the object, which needs a renderer of its own.
---@param callBack function?
function BehaviourHelper:RigisterBecameVisibleCall(callBack) end

---Called when the component or its object is destroyed.
---@param callBack function?
function BehaviourHelper:RigisterOnDestroy(callBack) end

---Called once, in the component's first frame.
---@param callBack function?
function BehaviourHelper:RigisterStartCall(callBack) end

---Called when the object's box collider begins to touch that of another object. At least one of the two needs IsTrigger = true.
---@param callBack function?
function BehaviourHelper:RigisterTriggerEnter(callBack) end

---As BehaviourHelper.RigisterTriggerEnter, when they no longer touch or the other object is switched off. Not called when the other object is destroyed, or when this one or its helper is switched off.
---@param callBack function?
function BehaviourHelper:RigisterTriggerExit(callBack) end

---As BehaviourHelper.RigisterTriggerEnter, in each further frame in which they touch.
---@param callBack function?
function BehaviourHelper:RigisterTriggerStay(callBack) end

---Called in each frame in which the object is active.
---@param callBack function?
function BehaviourHelper:RigisterUpdateCall(callBack) end

---A blink that follows a list of keys, which all such blinks share: ModelData.SetBlinkEffectUseCustomFrame begins one. It counts frames, not time.
---@class BlinkObjectCustomFrame : Object
BlinkObjectCustomFrame = {}

---Sets the keys: frame numbers from 0 on that never decrease, and for each an intensity, of which 1 is the normal one and none is below 0. Any other input leaves the keys as they are.
---@param frames integer[]?
---@param intensityList number[]?
function BlinkObjectCustomFrame.SetCustomeFrameList(frames, intensityList) end

---A bloom with streaks, on the camera to whose object it is added: camera.GameObject:Add("BloomEffect"). BloomEffect.SetArgs explains its fields.
---@class BloomEffect : ImageEffectBase
---@field _AlphaMask number
---@field _Combine number
---@field _FilterValue Vector4
---@field _Offsets Vector4
---@field _StretchWidth number
---@field testMode boolean Writes the fields to the material for every image, not only after BloomEffect.SetArgs. Before that call they are 0.
BloomEffect = {}

---Before this call, and when the effect has been disabled since, the picture glows with values like these examples.
---@param filterValue Vector4 The brightness of red, green and blue from which they glow, such as 0.6, 0.6, 0.6, 0.
---@param offsets Vector4 The strides of the blur in x and y, and of that along the streaks, such as 0, 1, 1, 0.
---@param stretchWidth number The length of the streaks, such as 2.
---@param combine number The strength, such as 1.
---@param alphaMask number How far the image's alpha limits it, from 0 to 1.
function BloomEffect:SetArgs(filterValue, offsets, stretchWidth, combine, alphaMask) end

---Captures the scene into a texture widget named "Screen" below the UI root. The script sets its width, height and depth, and in the end destroys its GameObject, which frees the capture.
---@class BlurScreen : Object
BlurScreen = {}

---Captures and blurs the scene without the UI and falling rain or snow. Null without a main camera.
---@param power integer The blur is computed at a half of the size for 1, a quarter for 2 and so on.
---@param radius number Such as 5.
---@param iterations integer Each blurs further, such as 2.
---@return UITexture?
function BlurScreen.GrepScene(power, radius, iterations) end

---Captures and blurs the scene without the UI and falling rain or snow. Null without a main camera.
---@param power integer The blur is computed at a half of the size for 1, a quarter for 2 and so on.
---@param radius number Such as 5.
---@param iterations integer Each blurs further, such as 2.
---@param percent number The size of the capture; 1 is the size of the screen.
---@return UITexture?
function BlurScreen.GrepScene(power, radius, iterations, percent) end

---As BlurScreen.GrepScene, with all windows. To cover them with the result t, put it into a window above them: t.Transform:SetParent(window.Transform, false) t.depth = -1 t:ParentHasChanged().
---@param power integer
---@param radius number
---@param iterations integer
---@return UITexture
function BlurScreen.GrepSceneAndUI(power, radius, iterations) end

---Without a main camera the widget has no texture.
---@param percent number The size of the capture; 1 is the size of the screen.
---@return UITexture
function BlurScreen.GrepSceneWithoutBlur(percent) end

---@return BlurScreen
function BlurScreen.New() end

---Dims the screen and lowers the frame rate after a long time without touches and keys, and restores both at the next one. Scripts get a callback for each change. CSSleepManager.StartSleepManager comes before everything else, since it sets the frame rates.
---@class CSSleepManager : Object
---@field IsWakeUp boolean False while the screen is dimmed.
---@field canCheck boolean It has been started.
CSSleepManager = {}

---@return CSSleepManager
function CSSleepManager.GetInstance() end

---Called by the client, once per frame.
function CSSleepManager:OnTick() end

---Both functions are called without arguments.
---@param wakeup function?
---@param sleep function?
function CSSleepManager:RegisterLuaFun(wakeup, sleep) end

---Returns to full brightness and the normal frame rate, and calls the wake function. If the screen was dimmed, the next touch calls it again, and only then can the screen dim anew.
function CSSleepManager:ResetLight() end

---Dims the screen now.
---@param rate integer The brightness, as the first argument of CSSleepManager.StartSleepManager.
function CSSleepManager:SetLight(rate) end

---@param sleepLight integer The brightness for the host; a desktop leaves its screen as it is.
---@param normalFrameRate integer Frames per second after waking up.
---@param pecificFrameRate integer Frames per second while the screen is dimmed.
---@param maxIdelCount integer The number of checks without input after which the screen dims. There are 15 to 20 in a second.
function CSSleepManager:StartSleepManager(sleepLight, normalFrameRate, pecificFrameRate, maxIdelCount) end

---Brightness and frame rate stay as they are.
function CSSleepManager:StopSleepManager() end

---The pool of scene effects.
---@class CSceneFxManager : Singleton_CSceneFxManager
CSceneFxManager = {}

---An empty handle, for SceneFx.Create.
---@return SceneFx?
function CSceneFxManager:CreateSceneFx() end

---Ends an effect at once, whatever its type.
---@param sfx SceneFx?
---@param giveBack boolean True makes the script's reference invalid and leaves out the destroy callback; false calls it, and the reference stays valid.
function CSceneFxManager:DestroySceneFx(sfx, giveBack) end

---Keeps its object turned towards the main camera, about the vertical axis only. Its z axis points to the camera, but quads, cards and texts face -z: turn them by 180 degrees on a child of the object.
---@class CameraFacingBillboard : ScriptBehaviour
---@field cameraToLookAt Camera? The main camera from the first frame on. A script may set another afterwards.
---@field pos Vector3 From the last update: the camera's height above the object, and the point that the object looked at.
---@field rotate_pos Vector3 From the last update: the camera's height above the object, and the point that the object looked at.
CameraFacingBillboard = {}

---Flat character shadows. A second camera follows the scene camera and redraws the characters' layers right after it, with a shader that flattens them onto the plane that the target model stands on. There is one per process.
---@class CharacterPlaneShadow : ScriptBehaviour
---@field OpenHandlePostEffect boolean Static. Whether screen effects may render the shadow into their own texture.
---@field PlaneShadowCam Camera? Static. The camera that draws the shadows.
---@field mLightDir Vector4 The normalised direction from the last OpenPlaneShadow call. Writing it does not move the shadows.
CharacterPlaneShadow = {}

---Destroys the object and its camera; CharacterPlaneShadow.CreatePlaneShadow then makes a new one.
function CharacterPlaneShadow:Clear() end

---Makes it, or gives the one that exists. It shows nothing before OpenPlaneShadow.
---@return CharacterPlaneShadow
function CharacterPlaneShadow.CreatePlaneShadow() end

---@return boolean
function CharacterPlaneShadow.GetOpenPlaneShadow() end

---The camera while it renders by itself; null while it is inactive or disabled.
---@return Camera?
function CharacterPlaneShadow.GetPlaneShadowCamera() end

---Adds the shadows to a texture that the main camera has just rendered into. The shadow camera stays disabled afterwards: the effect enables it again when it ends.
---@param tex RenderTexture?
function CharacterPlaneShadow.HandlePlaneShadowCamForPostEffect(tex) end

---False, and nothing changes, on a device without a stencil buffer. The shadows stay with their followCamera while that is on, and else return to the main camera.
---@param enable boolean
---@param shadowColor Color
---@param lightDir Vector4 Where the light shines to, such as 1, -2, 1, 0.
---@param layer integer The mask of the layers that cast shadows, such as 2 ^ 16 for NPCs.
---@param model any The ModelData on whose ground all shadows lie.
---@return boolean
function CharacterPlaneShadow:OpenPlaneShadow(enable, shadowColor, lightDir, layer, model) end

---@param enable boolean
---@param shadowColor Color
---@param lightDir Vector4 Where the light shines to, such as 1, -2, 1, 0.
---@param layer integer The mask of the layers that cast shadows, such as 2 ^ 16 for NPCs.
---@param model any The ModelData on whose ground all shadows lie.
---@param followCamera Camera? Null follows the main camera. The shadows are shown while it is on.
---@return boolean
function CharacterPlaneShadow:OpenPlaneShadow(enable, shadowColor, lightDir, layer, model, followCamera) end

---Projected character shadows, for an orthographic camera that looks steeply down. A camera looks straight down from the main camera's position and renders the casting layers into a small shadow map, which a projector in the same place multiplies onto the scene. So the shadows reach as far around the camera as its OrthographicSize. There is one per process.
---@class CharacterShadow : ScriptBehaviour
---@field ProjectIgnoreLayer integer The mask of the layers that receive no shadows: those that cast them belong to it. It reads as -1 until the component has started.
---@field ShadowCullingMask integer The mask of the layers that cast shadows, such as 2 ^ 16 for NPCs; at first none do. It reads as -1 until the component has started.
---@field m_targetForward number Has no effect.
---@field m_targetOffset Vector3 Has no effect.
CharacterShadow = {}

---Makes it, or gives the one that exists. It shows nothing before CharacterShadow.ShadowCullingMask and CharacterShadow.SetTarget.
---@return CharacterShadow
function CharacterShadow.CreateProjectShadow() end

---Switching off forgets the target: call CharacterShadow.SetTarget again afterwards.
---@param flag boolean
function CharacterShadow:SetActive(flag) end

---@param orthoSize number Has no effect: the main camera's size counts.
---@param castDis number Has no effect.
---@param lightness number The grey level of the shadow, from 0 to 1. It takes effect only in the frame in which the component is made.
---@param texSize integer The width in pixels of the next shadow map, which is made after switching off and on; 512 at first.
---@param offsetX number Shifts the shadows at once, in fractions of the map's width.
---@param offsetY number
function CharacterShadow:SetArg(orthoSize, castDis, lightness, texSize, offsetX, offsetY) end

---The shadow follows the main camera only while it has a target.
---@param target any A ModelData, such as the player's.
---@param targetOffset Vector3 Has no effect.
---@param forward number Has no effect.
function CharacterShadow:SetTarget(target, targetOffset, forward) end

---The host's first speech service, which gives only the text.
---@class ChatVoiceHelper : VoiceHelper_ChatVoiceHelper
ChatVoiceHelper = {}

---@return function?
function ChatVoiceHelper:GetVoiceFinishHandler() end

---@return function?
function ChatVoiceHelper:GetVolumeChangeHandler() end

---The client calls it with the host's result. An empty text is a failure, whatever isSuc says.
---@param resultMsg string?
---@param isSuc boolean
function ChatVoiceHelper:OnVoiceFinish(resultMsg, isSuc) end

---The speech service's key. A desktop ignores it.
---@param key string
function ChatVoiceHelper:setChatKey(key) end

---Tests the stencil buffer with two additive quads, of which a working stencil test lets only one through.
---@class CheckSupportStencil : DeviceProbe
CheckSupportStencil = {}

---Runs the probe, once per process.
function CheckSupportStencil.BeginCheckStencil() end

---True, with a warning, if the probe has not run or has failed.
---@return boolean
function CheckSupportStencil.GetSupportStencilTest() end

---Constants and tunables of every subsystem. Scripts may assign them at run time, and each is read at every use unless noted. Values derived from other values here are computed only once. Times are in seconds, counts are per frame. Main thread only.
---@class CommonConst : Object
---@field AutoHandleUnLoadUnusedAssetTime integer Static. Seconds between two looks for unused assets. Read once, at start-up: scripts cannot change it.
---@field Avatar3DCameraUse24Depth boolean Static. Has no effect: depths always have 24 bits.
---@field AvatarDeltaPos integer Static. How far apart models that are shown in windows stand in the scene.
---@field AvatarStartXPos integer Static. Where models that are shown in windows stand in the scene.
---@field AvatarStartYPos integer Static. Where models that are shown in windows stand in the scene.
---@field AvatarUseAntiAliasing boolean Static. Smooths the edges of models in windows.
---@field BackGDownloadCntPerF integer Static. Frames that the download in the background waits after each file that it has queued.
---@field BackGroundHeight_1 integer Static.
---@field BackGroundHeight_2 integer Static.
---@field BackgroundLoadingPriority integer Static. 0 loads slowly and leaves most time to the frames; 1, 2 and 4 load faster.
---@field BatchCallBackCntEachFrame integer Static. The number of finished loads whose callbacks run in one frame.
---@field BundleDelayUnLoadFrame integer Static. Frames until a released bundle is unloaded.
---@field CheckAvatarLeak boolean Static. For scripts only.
---@field CheckScenefxLeak boolean Static. For scripts only.
---@field CollectLaunchRecordUrl string Static. For scripts only.
---@field CommonCircleShadowOffsetY number Static. The height of round shadows, relative to the model.
---@field CommonModelAnimationFadeTime number Static. Seconds of a cross-fade between two animations.
---@field EffectUseWebp boolean Static. Has no effect: it is read at start-up, before any script runs.
---@field Enable2DMapPathAnalysis boolean Static. False leaves out the grid of 2D maps, which paths and obstacles need.
---@field EnableStatDebugInfo boolean Static. Draws the bones below objects with the component "ViewSkeleton".
---@field EngineVersion integer Static. For scripts only.
---@field FactorySubTimeAfterChangeScene number Static. By how many seconds unused looks age at a change of scene.
---@field ForceEffectTextureShare boolean Static. Effects with the same texture share it.
---@field FxWebpScale number Static. Scales textures when they are decoded: 0.5 needs a quarter of the memory.
---@field GlobalWebpScale number Static. Has no effect: set CommonConst.FxWebpScale and the others themselves.
---@field HDRAvatarUseAntiAliasing boolean Static. Smooths the edges of models in windows that have HDR effects.
---@field HandleLowMemoryWarning boolean Static. Clears the caches when the system is short of memory.
---@field HandleLowMemoryWarningInterval integer Static. The least number of seconds between two clearings of the caches for low memory.
---@field IsCheckProtocolAlign boolean Static. Reports messages whose fields are not aligned to 4 bytes. Read with the settings, before "main.lua".
---@field IsIosShenhe boolean Static. Set by the package's settings.
---@field LuaObjectStatistic boolean Static. Records where each native object was handed to the scripts. Read with the settings, before "main.lua".
---@field LuaOpenScrollViewTextureAntiAliasing boolean Static. Write-only. Smooths the edges of lists that are drawn into a texture.
---@field LuaUIWebpScale number Static. Write-only. As CommonConst.FxWebpScale, for the pictures of windows.
---@field MainRoleResExtraCacheTime number Static. Seconds beyond CommonConst.ModelResCacheTime.
---@field MaxAvatarCount integer Static. For scripts only: nothing limits the number of avatars.
---@field MaxConcurrentWWWCnt integer Static. The limit on concurrent bundle loads.
---@field MaxGameObjectReleaseOneFrame integer Static. The number of pooled objects that are destroyed at once.
---@field MaxOneFrameCompleteWWWCount integer Static. The number of loads that may start in one frame as others end.
---@field MaxOneFrameDecodeTextureCount integer Static. The number of decoded textures that are handed out in one frame.
---@field ModelBindBone Array<string>|string[] Static. Bones that separate skinned models are attached to.
---@field ModelLeastResCacheTime number Static. The least number of seconds for which any unused file of a model stays cached.
---@field ModelResCacheTime number Static. Seconds for which an unused file of a model stays cached.
---@field ModelResSubTimeAfterChangeScene number Static. By how many seconds unused files age at a change of scene.
---@field ModelUseEmptyDummyGameObject boolean Static. A model that is still loading is an empty object, not a stand-in that can be seen.
---@field ModelUseWebp boolean Static. Has no effect: it is read at start-up, before any script runs.
---@field ModelWebpScale number Static. Scales textures when they are decoded: 0.5 needs a quarter of the memory.
---@field MountResExtraCacheTime number Static. Seconds beyond CommonConst.ModelResCacheTime.
---@field OpenAnimationInstance boolean Static. Lets baked models be used. Set it in "main.lua", since HardWareQuality.SupportAnimationInstance keeps its first answer.
---@field OpenAsyncLoadAnimation boolean Static. Loads animations in the background. Otherwise they hold up the frame.
---@field OpenDebugModule boolean Static. Handed to the scripts as the global OPEN_DEBUG_MODULE.
---@field OpenFPSPanel boolean Static. For scripts only.
---@field OpenMaxAvatarCheck boolean Static. For scripts only.
---@field OpenOBB boolean Static. The app's data lives in an expansion file.
---@field PetResExtraCacheTime number Static. Seconds beyond CommonConst.ModelResCacheTime.
---@field PlayerResExtraCacheTime number Static. Seconds beyond CommonConst.ModelResCacheTime.
---@field PuppetResCacheTime number Static. Seconds for which a puppet stays cached after its last load.
---@field Scene2dUseWebp boolean Static. Has no effect: it is read at start-up, before any script runs.
---@field SceneConfigCacheTime number Static.
---@field SceneConfigCheckTime number Static.
---@field SceneConfigMinCachecCnt integer Static. While fewer descriptions of scenes are cached, none is released.
---@field SceneTileReleaseNumPerFrame integer Static. The number of unused tiles that are released at once.
---@field SceneTileResCacheTime number Static. Seconds for which an unused tile stays cached.
---@field SceneTileResCacheTimeWhenCacheCntReachMax number Static. As CommonConst.SceneTileResCacheTime, while CommonConst.SceneTileResMaxCacheCnt tiles are cached.
---@field SceneTileResCheckTime number Static. Seconds between two looks for unused tiles.
---@field SceneTileResMaxCacheCnt integer Static.
---@field SceneTileResMinCacheCnt integer Static. So many tiles always stay cached.
---@field SceneWebpScale number Static. Scales textures when they are decoded: 0.5 needs a quarter of the memory.
---@field ShadowHeight integer Static.
---@field StartHeight integer Static. The y below all layers of a 2D scene. Each layer lies CommonConst.deltaHeight above the last: two backgrounds, shown water, terrain, water, shadows, two effects. Computed once, so changes do not move the layers.
---@field TemplateFactoryCacheTime number Static. Seconds for which an unused look stays cached, with its mesh.
---@field TemplateFactoryWarningCount integer Static. The log lists looks with at least so many models when the scripts change the scene.
---@field TerrainEffectHeight_1 integer Static.
---@field TerrainEffectHeight_2 integer Static.
---@field TerrainHeight integer Static.
---@field TextureDecodeInThreadSizeThreshold integer Static. Wider or taller textures are decoded on the decoder threads.
---@field UIUseWebp boolean Static. Has no effect: it is read at start-up, before any script runs.
---@field UploadProfilerUrl string Static. For scripts only.
---@field Use2DHeadLight boolean Static. Draws the light of ModelData.OpenHeadLight as a glow on the ground of a 2D map. A 3D scene needs false.
---@field UseDefaultBackgroundLoadingPriority boolean Static. Loading after a change of scene has its usual priority, not CommonConst.BackgroundLoadingPriority.
---@field WaterHeight integer Static.
---@field WaterShowHeight integer Static.
---@field WingResExtraCacheTime number Static. Seconds beyond CommonConst.ModelResCacheTime.
---@field deltaHeight integer Static. See CommonConst.StartHeight.
CommonConst = {}

---@return CommonConst
function CommonConst.New() end

---More threads decode textures from now on. The number never falls.
---@param count integer
function CommonConst.SetDecodeTextureThreadCount(count) end

---Persistent settings: saves the tables under the Lua global "Cookies" to files and loads them in a later run. They may hold texts, numbers of up to 15 digits (give a longer ID as a text), booleans and tables, each under a text or a number. A new name stays nil, with a warning, if it is given a table with anything else or with more than 50 tables: for a long list, set Cookies.x.list = {} and then its entries. File names are ASCII in lower case. An empty table path means "common". An empty folder means the default one, any other is below the writable folder.
---@class CookieManager : Singleton_CookieManager
---@field m_state any Static. For native code: the Lua state that the manager binds to when it is created. Defaults to the scripts' state.
CookieManagerSpace.CookieManager = {}

---Reads a file into the table that was saved in it. Its values replace those of the same names, and others stay, so a logout first sets Cookies.NAME = nil. Without a file, the table Cookies.NAME starts empty, with the name in lower case.
---@param name string
---@param folder string?
---@return boolean Always true.
function CookieManagerSpace.CookieManager:CreateCookie(name, folder) end

---The default folder.
---@return string
function CookieManagerSpace.CookieManager:GetCookiePath() end

---Saves each top-level table to the file of its own name.
---@param folder string?
function CookieManagerSpace.CookieManager:WriteAllCookie(folder) end

---As CookieManager.WriteSingleCookie, but saves the table some 3600 frames later or at the program's end, with all changes until then. Call it after each change.
---@param name string
---@param tablePath string?
---@param folder string?
function CookieManagerSpace.CookieManager:WriteAutoCookie(name, tablePath, folder) end

---Saves the table Cookies.TABLEPATH as it is now. Give the file the same name, in lower case: that is the table in which CookieManager.CreateCookie puts it at the first start. To clear the file, save an empty table: for nil nothing is written.
---@param name string
---@param tablePath string?
---@param folder string?
function CookieManagerSpace.CookieManager:WriteSingleCookie(name, tablePath, folder) end

---The same as GetInstance().
---@return CookieManager
function CookieManagerSpace.CookieManager.sharedCookieManager() end

---Fog from the depth that a DepthHelper publishes: add that to the camera's object first, and then this one. Changed fields show after DepthFog.OnValidate.
---@class DepthFog : ScriptBehaviour
---@field color Color
---@field fogEnd number Distances from the camera as fractions of its far plane.
---@field fogStart number Distances from the camera as fractions of its far plane.
---@field strength number How opaque the fog is at its end, from 0 to 1.
DepthFog = {}

---Called when the component is enabled. Disables the fog unless a DepthHelper has found the device capable.
function DepthFog:OnEnable() end

---Applies the fields.
function DepthFog:OnValidate() end

---Makes its camera render into colour and depth textures of its own and publishes a copy of the depth to all shaders as "_DepthTexture". The textures keep the size that the camera had when DepthHelper.Init ran.
---@class DepthHelper : ScriptBehaviour
---@field TargetBuffer RenderTexture? Read-only.
---@field colorRT RenderTexture?
---@field depthRT RenderTexture?
---@field depthTex RenderTexture?
---@field gameCamera Camera?
---@field support boolean Static. Set permanently once any helper has found that the device can render to all three formats.
DepthHelper = {}

---Allocates the textures at the camera's present size, as the component does itself when it is added. False, and no change, when the device lacks one of the formats.
---@return boolean
function DepthHelper:Init() end

---Measures real time, also within a frame and in a pause.
---@class Stopwatch : Object
---@field Elapsed any Read-only. An object that scripts can only print.
---@field ElapsedMilliseconds integer Read-only. Whole milliseconds for which it has run.
---@field ElapsedTicks integer Read-only. The finer measure: divide it by Stopwatch.Frequency for seconds.
---@field Frequency integer Static. Read-only. Ticks per second.
---@field IsHighResolution boolean Static. Read-only.
---@field IsRunning boolean Read-only.
Diagnostics.Stopwatch = {}

---Since that timestamp, as an object that scripts can only print.
---@param startingTimestamp integer
---@return any
function Diagnostics.Stopwatch.GetElapsedTime(startingTimestamp) end

---Between two timestamps, as an object that scripts can only print.
---@param startingTimestamp integer
---@param endingTimestamp integer
---@return any
function Diagnostics.Stopwatch.GetElapsedTime(startingTimestamp, endingTimestamp) end

---The present moment in ticks. Take the difference of two.
---@return integer
function Diagnostics.Stopwatch.GetTimestamp() end

---It stands still until Stopwatch.Start.
---@return Stopwatch
function Diagnostics.Stopwatch.New() end

---Stops it and sets the time to 0.
function Diagnostics.Stopwatch:Reset() end

---Sets the time to 0 and goes on.
function Diagnostics.Stopwatch:Restart() end

---Goes on from the time that it has.
function Diagnostics.Stopwatch:Start() end

---A new one that is running.
---@return Stopwatch
function Diagnostics.Stopwatch.StartNew() end

---Keeps the time.
function Diagnostics.Stopwatch:Stop() end

---A 2D skeletal animation. The mesh follows its bones, whatever moves them, such as an Animation on the same object. It is skinned on the CPU, because panels clip by the mesh's vertex positions.
---@class SkeletonAnimation : SkeletonRenderer
---@field Bones Array<Transform>|Transform[]
---@field RestMesh Mesh?
Ebon.SkeletonAnimation = {}

---Draws a 2D skeleton's mesh with copies of its materials, so that a render queue, clip region or shader override affects only this instance.
---@class SkeletonRenderer : ScriptBehaviour
---@field PuppetShader Shader? Overrides the shader of all materials; null keeps their own.
---@field renderQueue integer
Ebon.SkeletonRenderer = {}

---Applies shader, render queue and clipping now instead of in the frame's late update. A new skeleton takes them only at the end of its first frame.
function Ebon.SkeletonRenderer:UpdateMaterialProp() end

---Plays clips by name, without a controller: for effects, doors and windows.
---@class Animation : ClipPlayer
---@field Clip AnimationClip? The default clip, which Animation.Play plays without a name.
---@field IsPlaying boolean Read-only.
---@field PlayAutomatically boolean Plays the default clip whenever the component is enabled. After its object was hidden, the clip begins anew, unless it loops, stands still, runs backwards or was sampled.
---@field States Sequence<ClipState> Read-only. One state per clip, named after it.
---@field WrapMode PlayMode The wrap mode of all clips. Setting it overwrites that of every state.
EbonEngine.Animation = {}

---It plays by its own name, which must be a new one here: otherwise the earlier clip is played.
---@param added AnimationClip
function EbonEngine.Animation:AddClip(added) end

---A finished clip restarts, and so does one that has held its end until another replaced it: set its state's NormalizedTime to 1 before to show the end at once. Any other goes on from where it is, also one that was replaced before its end. False when there is no such clip.
---@param name string
---@param seconds? number The length of the fade; 0.3 by default.
---@return boolean
function EbonEngine.Animation:CrossFade(name, seconds) end

---Null when there is no such clip.
---@param name string
---@return ClipState?
function EbonEngine.Animation:GetState(name) end

---True for the clip that was started last, until it and its fade end.
---@param name string
---@return boolean
function EbonEngine.Animation:IsPlayingClip(name) end

---Plays Animation.Clip. False without one.
---@return boolean
function EbonEngine.Animation:Play() end

---Switches to the clip without a fade. One that still holds its end stays there: call Animation.Stop before. False when there is no such clip.
---@param name string
---@return boolean
function EbonEngine.Animation:Play(name) end

---Applies the pose of the clip that is playing now, for example after its state's time was set.
function EbonEngine.Animation:Sample() end

---Keeps the current pose and rewinds all clips.
function EbonEngine.Animation:Stop() end

---An animation that any hierarchy with matching names can play.
---@class AnimationClip : EngineObject
---@field Length number Read-only. Seconds.
---@field Loops boolean Read-only.
---@field Mode PlayMode Read-only.
EbonEngine.AnimationClip = {}

---Poses the hierarchy at a time in seconds, clamped to the clip's length.
---@param target GameObject
---@param time number
function EbonEngine.AnimationClip:Sample(target, time) end

---Animates a character with the layered states of a controller, and cross-fades between them.
---@class Animator : ClipPlayer
---@field Controller AnimatorController? Changing it resets all layers to their default states.
---@field LayerCount integer Read-only.
---@field Speed number A multiplier for all layers; 0 stands still.
EbonEngine.Animator = {}

---Fades to a state while the previous one keeps playing. As Animator.Play, it is not for every frame.
---@param state string
---@param seconds number
---@param layer? integer From 0; -1, as by default, selects the first layer that has the state.
---@param offset? number Where to start in the new state, in seconds.
function EbonEngine.Animator:CrossFade(state, seconds, layer, offset) end

---During a transition, the state that is fading out.
---@param layer? integer
---@return AnimatorStateInfo
function EbonEngine.Animator:CurrentState(layer) end

---@param layer integer From 0.
---@return number
function EbonEngine.Animator:GetLayerWeight(layer) end

---Layer -1, as by default, searches all layers.
---@param state string
---@param layer? integer
---@return boolean
function EbonEngine.Animator:HasState(state, layer) end

---A cross-fade is under way.
---@param layer? integer
---@return boolean
function EbonEngine.Animator:InTransition(layer) end

---The target of the transition; an empty state when there is no transition.
---@param layer? integer
---@return AnimatorStateInfo
function EbonEngine.Animator:NextState(layer) end

---Switches to a state without a fade. Each call begins anew, so that a figure stands still if it is called in every frame.
---@param state string
---@param layer? integer From 0; -1, as by default, selects the first layer that has the state.
---@param normalizedTime? number Where to start, from 0 to 1.
function EbonEngine.Animator:Play(state, layer, normalizedTime) end

---Resets all layers to their default states and the controller's weights.
function EbonEngine.Animator:ResetStates() end

---Rewinds the current state of every layer.
function EbonEngine.Animator:Restart() end

---@param layer integer From 0.
---@param weight number How far it covers the layers before it, from 0 to 1.
function EbonEngine.Animator:SetLayerWeight(layer, weight) end

---The animation states of one kind of character, shared by any number of animators.
---@class AnimatorController : EngineObject
---@field Clips Array<AnimationClip> Read-only. The distinct clips of all states.
EbonEngine.AnimatorController = {}

---The running program and its system events. Events are raised on the main thread, before a frame's updates.
---@class Application : Object
---@field BackgroundLoadingPriority LoadingPriority Static. A higher priority reads more files concurrently.
---@field DevelopmentBuild boolean Static. Set by the host when it starts a development session.
---@field EngineVersion string Static. Read-only.
---@field Folders Folders Static.
---@field NetworkReachable boolean Static. Read-only.
---@field ProductName string Static.
---@field RunInBackground boolean Static. Whether frames keep running while the window is minimised or hidden.
---@field SystemLanguage string Static. Read-only. The language's English name as one word, such as English or ChineseSimplified; Unknown for an unlisted language.
---@field TargetFrameRate integer Static. Frames per second, at first 30; 0 or less leaves the speed to QualitySettings.VsyncCount.
EbonEngine.Application = {}

---Skips the frame-rate wait after this frame, to speed up work that is spread over frames, such as start-up.
function EbonEngine.Application.HurryNextFrame() end

---Ends the program after this frame. Thread-safe.
function EbonEngine.Application.Quit() end

---One short vibration, if the device supports it.
function EbonEngine.Application.Vibrate() end

---A WAV or Ogg Vorbis sound, kept in its encoded form. It is decoded into a device buffer on a worker thread, when it is first played or loaded explicitly.
---@class AudioClip : EngineObject
---@field Length number Read-only. Seconds at normal pitch; 0 if the headers are invalid.
---@field LoadState AudioLoadState Read-only.
EbonEngine.AudioClip = {}

---Starts decoding an unloaded clip. A clip that has failed is not retried.
function EbonEngine.AudioClip:Load() end

---Frees the decoded samples and stops the sources that play the clip.
function EbonEngine.AudioClip:Unload() end

---The point from which 3D sounds are heard. The listener enabled last is used; without any, it is the origin.
---@class AudioListener : Behaviour
---@field Volume number Static. The master volume; 0 is silent, 1 unchanged.
EbonEngine.AudioListener = {}

---Plays one clip at a time at its object's position. Play may be called before the clip is loaded; playback then starts as soon as possible. Disabling the source stops it.
---@class AudioSource : Behaviour
---@field Clip AudioClip? Changing the clip stops playback.
---@field DopplerLevel number Scales the Doppler effect; 1 is physically correct, 0 turns it off. Above 50 units a second it fades, and a jump has none.
---@field Loop boolean
---@field MaxDistance number Full volume up to the minimum distance, then a linear falloff to silence at the maximum.
---@field MinDistance number Full volume up to the minimum distance, then a linear falloff to silence at the maximum.
---@field Paused boolean Read-only.
---@field Pitch number Changes speed and pitch together: 2 is an octave higher and twice as fast.
---@field Playing boolean Read-only. False while paused.
---@field SpatialBlend number 0 is a 2D sound, 1 is fully positional.
---@field Volume number 0 is silent, 1 the clip's own volume.
EbonEngine.AudioSource = {}

function EbonEngine.AudioSource:Pause() end

---Starts from the beginning, even if the source is already playing. Without a clip, or while the source is disabled, nothing is played.
function EbonEngine.AudioSource:Play() end

---Goes on after a pause; otherwise does nothing.
function EbonEngine.AudioSource:Resume() end

function EbonEngine.AudioSource:Stop() end

---A component that can be enabled and disabled, such as a camera, a renderer, a collider or an audio source.
---@class Behaviour : Component
---@field Enabled boolean
---@field Running boolean Read-only. Enabled on an active object: true from Behaviour.OnEnabled until Behaviour.OnDisabled.
EbonEngine.Behaviour = {}

---An axis-aligned bounding box.
---@class Bounds : Object
---@field Center Vector3
---@field Extents Vector3 Read-only. Half the size.
---@field Max Vector3 Read-only.
---@field Min Vector3 Read-only.
---@field Size Vector3 The whole width, height and depth.
EbonEngine.Bounds = {}

---@param min Vector3 The corner with the lowest x, y and z.
---@param max Vector3 The opposite corner.
---@return Bounds
function EbonEngine.Bounds.Between(min, max) end

---True also on the surface.
---@param point Vector3
---@return boolean
function EbonEngine.Bounds:Contains(point) end

---@param Center Vector3
---@param Size Vector3 The whole width, height and depth.
---@return Bounds
function EbonEngine.Bounds.New(Center, Size) end

---@return Bounds
function EbonEngine.Bounds.New() end

---The smallest box around the points.
---@param points Vector3[]
---@return Bounds
function EbonEngine.Bounds.Of(points) end

---The smallest axis-aligned box that contains this one after the transform.
---@param matrix Matrix4x4
---@return Bounds
function EbonEngine.Bounds:Transform(matrix) end

---The smallest box around both.
---@param other Bounds
---@return Bounds
function EbonEngine.Bounds:Union(other) end

---A box aligned with the object's local axes.
---@class BoxCollider : Collider
---@field Center Vector3 In the object's own space.
---@field Size Vector3 In the object's own space, so it grows with the object's scale.
EbonEngine.BoxCollider = {}

---Fits the box to the bounds of the object's renderer. Does nothing without a renderer.
function EbonEngine.BoxCollider:FitToRenderer() end

---Assets shipped with the application outside bundles, addressed by a path without extension such as "Textures/DissolveMap1". They are the images (.png, .jpg) and texts (.txt, .bytes) in the package's "resources" folder, plus those that the program registers; a file takes precedence. Updates do not change them. An asset is cached as long as it is referenced.
---@class BuiltinResources : Object
EbonEngine.BuiltinResources = {}

---Null when there is no such asset, or its file is damaged.
---@param path string
---@return EngineObject?
function EbonEngine.BuiltinResources.Load(path) end

---Renders the layers in its mask into the window or a texture. Cameras render in ascending Camera.Depth. A camera looks along its object's +z and ignores the object's scale.
---@class Camera : Behaviour
---@field All Sequence<Camera> Static. Read-only. The enabled cameras in rendering order.
---@field Aspect number Width divided by height. It follows the viewport unless it has been set; setting 0 restores that.
---@field Background Color The colour to clear with.
---@field Clear ClearMode
---@field ColorBuffer RenderTexture? If set, the scene is rendered into this texture, and only image effects write to the target. Depth goes into Camera.DepthBuffer if that is set, and can be sampled if that has the depth format.
---@field Current Camera? Static. Read-only. The camera that is rendering right now, or null.
---@field Depth number The place in the order of the cameras: lower numbers render first. Of cameras with the same number, the one that was enabled last renders last, over the others.
---@field DepthBuffer RenderTexture?
---@field DistancesFrom Camera? The camera whose Camera.LayerDistances apply, measured from there; null for this one. A camera that renders mirrored objects or their shadows thus leaves out those that the viewer does not see.
---@field EventMask integer Only stored for scripts; the engine sends no pointer events to objects.
---@field Far number
---@field FieldOfView number The vertical angle in degrees, for a perspective camera.
---@field Hdr boolean Renders into a floating-point texture, so that image effects see colours above 1.
---@field LayerDistances Array<number>?|number[]? The cull distance of each layer; 0, or a missing entry, uses the far plane. An object is drawn until all of it is farther away: for an effect, all that its particles can reach.
---@field LayerMask integer The layers that are rendered: bit n stands for layer n, and -1 for all. Always read as this camera's own, since scripts switch single layers on and off.
---@field Main Camera? Static. Read-only. The enabled camera on the object tagged "MainCamera". That object also runs the game: while it is off or destroyed, scripts get no "update" and buttons do not click. When an object above it is destroyed, it stays where it is, without a parent. To hide the scene, set Enabled = false on the camera, and keep it, since this is then null. A camera that draws an inset over the scene needs a higher Camera.Depth, or the scene covers it when it is shown again.
---@field Near number
---@field Orthographic boolean
---@field OrthographicSize number Half the height of what an orthographic camera sees, in units.
---@field OwnProjection Matrix4x4? If set, these override the matrices computed from the transform and the lens settings. They have the form of Camera.View and Camera.Projection.
---@field OwnView Matrix4x4? If set, these override the matrices computed from the transform and the lens settings. They have the form of Camera.View and Camera.Projection.
---@field PixelArea Rect Read-only. The viewport in pixels of the target, from the lower left.
---@field Projection Matrix4x4 Read-only. View to clip space: the near plane maps to -w, the far plane to +w.
---@field Replacement Shader? If set, replaces the shader of every material. With a non-empty Camera.ReplacementTag, only objects whose own shader has that tag are drawn, using the pass named after the tag's value and all unnamed passes.
---@field ReplacementTag string?
---@field Samples integer MSAA samples; 1 turns it off. Ignored by a camera that clears nothing, which renders directly into its target.
---@field Target RenderTexture? Null is the window.
---@field UsesIntermediateTexture boolean Forces rendering through an intermediate texture, even without MSAA, HDR or image effects.
---@field View Matrix4x4 Read-only. World to view space: x right, y up, z forward.
---@field Viewport Vector4 The part of the target that it draws into: left, bottom, width and height, each from 0 to 1.
EbonEngine.Camera = {}

---Copies another camera's settings and world pose, but not its enabled state or its colour and depth buffers: the copy renders into the target.
---@param other Camera
function EbonEngine.Camera:CopyFrom(other) end

---Also ends what screen effects draw through this camera, until they are enabled again.
function EbonEngine.Camera:RemoveAllCommands() end

---Renders immediately, even while disabled. Scripts may change the target and materials up to OnBeforeRender.
function EbonEngine.Camera:Render() end

---Starts on the near plane.
---@param point Vector3 Pixels from the lower left, such as Input.MousePosition; z is ignored.
---@return Ray
function EbonEngine.Camera:ScreenToRay(point) end

---Keeps z.
---@param point Vector3
---@return Vector3
function EbonEngine.Camera:ScreenToViewport(point) end

---@param point Vector3 x and y in pixels from the lower left; z is the distance in front of the camera, so 0 gives the camera's own plane.
---@return Vector3
function EbonEngine.Camera:ScreenToWorld(point) end

---Starts on the near plane.
---@param point Vector3 From 0 to 1, from the lower left; z is ignored.
---@return Ray
function EbonEngine.Camera:ViewportToRay(point) end

---Keeps z.
---@param point Vector3
---@return Vector3
function EbonEngine.Camera:ViewportToScreen(point) end

---@param point Vector3 x and y from 0 to 1, from the lower left of the camera's picture; z is the distance in front of the camera.
---@return Vector3
function EbonEngine.Camera:ViewportToWorld(point) end

---In pixels from the lower left; z is how far the point lies in front of the camera, negative behind it.
---@param point Vector3
---@return Vector3
function EbonEngine.Camera:WorldToScreen(point) end

---(0, 0) is the lower left of the camera's picture and (1, 1) its upper right; z is how far the point lies in front of the camera, negative behind it.
---@param point Vector3
---@return Vector3
function EbonEngine.Camera:WorldToViewport(point) end

---A glyph's quad in pixels from the pen position on the baseline (y up), and its UVs in the font texture.
---@class CharacterInfo : Object
---@field Advance number Read-only.
---@field Bottom number Read-only.
---@field Left number Read-only.
---@field Right number Read-only.
---@field Top number Read-only.
---@field UvBottomLeft Vector2 Read-only.
---@field UvBottomRight Vector2 Read-only.
---@field UvTopLeft Vector2 Read-only.
---@field UvTopRight Vector2 Read-only.
EbonEngine.CharacterInfo = {}

---@overload fun(): CharacterInfo
---@param Left number
---@param Right number
---@param Top number
---@param Bottom number
---@param Advance number
---@param UvBottomLeft Vector2
---@param UvTopRight Vector2
---@return CharacterInfo
function EbonEngine.CharacterInfo.New(Left, Right, Top, Bottom, Advance, UvBottomLeft, UvTopRight) end

---The base of the components that play clips. Time advances in every frame, between the updates and the late updates. Posing is expensive, so a culled player defers it until a camera sees the character.
---@class ClipPlayer : Behaviour
---@field CullingMode AnimationCulling A clip that switches all drawn parts of its object off and on again needs Always.
---@field IgnoresTimeScale boolean Uses unscaled time, so it keeps playing in slow motion and in a pause.
EbonEngine.ClipPlayer = {}

---Advances the time and applies the pose immediately.
---@param seconds number
function EbonEngine.ClipPlayer:Evaluate(seconds) end

---Resolves the bones again after the hierarchy has changed. The pose is restored before the frame is drawn.
function EbonEngine.ClipPlayer:Rebind() end

---A shape for raycasts and triggers. Queries always use the object's current transform.
---@class Collider : Behaviour
---@field Bounds Bounds Read-only. The axis-aligned bounding box in world space.
---@field IsTrigger boolean A trigger reports overlaps to scripts. Rays hit it like any other collider.
EbonEngine.Collider = {}

---A part of a scene object. GameObject.Add makes one.
---@class Component : EngineObject
---@field GameObject GameObject Read-only.
---@field Name string
---@field Transform Transform Read-only.
EbonEngine.Component = {}

---A cubic Hermite curve over time. It is constant before the first key and after the last.
---@class Curve : Object
---@field Keys Array<CurveKey>|CurveKey[] Sorted by time. A copy, and so is each key: change them in Keys:ToTable(), and assign that table.
---@field Length integer Read-only.
EbonEngine.Curve = {}

---@param key CurveKey
function EbonEngine.Curve:Add(key) end

---0 without any key.
---@param time number
---@return number
function EbonEngine.Curve:Evaluate(time) end

---@return Curve
function EbonEngine.Curve.New() end

---The keys may come in any order.
---@param ... CurveKey
---@return Curve
function EbonEngine.Curve.New(...) end

---A keyframe of a Curve, with its incoming and outgoing tangents.
---@class CurveKey : Object
---@field InSlope number How steeply the curve arrives, in value per unit of time; 0 is flat.
---@field OutSlope number How steeply it leaves.
---@field Time number
---@field Value number
EbonEngine.CurveKey = {}

---@param Time number
---@param Value number
---@param InSlope? number How steeply the curve arrives, in value per unit of time; 0 is flat.
---@param OutSlope? number How steeply it leaves.
---@return CurveKey
function EbonEngine.CurveKey.New(Time, Value, InSlope, OutSlope) end

---@return CurveKey
function EbonEngine.CurveKey.New() end

---Immediate-mode drawing into the active target, outside the cameras' draw lists. In an update, draw into a texture: the cameras render the window afterwards.
---@class Drawing : Object
---@field InvertCulling boolean Static. Swaps front and back faces until it is reset. If set while a camera renders, it is restored when that camera finishes.
---@field Target RenderTexture? Static. The active render target; null is the window. A rendering camera sets its own.
EbonEngine.Drawing = {}

---Clears the active target.
---@param mode ClearMode
---@param color Color
function EbonEngine.Drawing.Clear(mode, color) end

---Blits a texture to a target (null is the window), through a material that receives it as its main texture. The target stays active.
---@param source Texture
---@param target? RenderTexture?
---@param material? Material?
---@param pass? integer From 0; -1, as by default, draws with all passes.
function EbonEngine.Drawing.Copy(source, target, material, pass) end

---Copies what has been drawn into a target (null is the window) so far into a texture of any size, with its depth, so that a camera can go on drawing there.
---@param source RenderTexture?
---@param target RenderTexture
function EbonEngine.Drawing.CopyTarget(source, target) end

---Draws a mesh with one pass of a material, or with all of them, as the camera sees it that is rendering or was the last to render. In an update that is the interface's camera, unless another one's Camera.Render comes before.
---@param mesh Mesh
---@param matrix Matrix4x4 From the mesh's space to the world, as Transform.LocalToWorld.
---@param material Material
---@param subMesh? integer From 0.
---@param pass? integer From 0; -1, as by default, draws with all passes.
---@param overrides? PropertySet?
function EbonEngine.Drawing.DrawMesh(mesh, matrix, material, subMesh, pass, overrides) end

---Draws a sub-mesh of a renderer with another material, using the renderer's transform, bones and light map.
---@param renderer Renderer
---@param material Material
---@param subMesh? integer From 0.
---@param pass? integer From 0; -1, as by default, draws with all passes.
function EbonEngine.Drawing.DrawRenderer(renderer, material, subMesh, pass) end

---The base of everything that the engine can destroy: scene objects, components and assets. A destroyed object compares equal to null; is null still distinguishes it from a real null.
---@class EngineObject : Object
---@field InstanceId integer Read-only.
---@field Name string
EbonEngine.EngineObject = {}

---Destroys the object after this frame's late updates. Until then it is alive and can still be reparented.
---@param target EngineObject?
function EbonEngine.EngineObject.Destroy(target) end

---Destroys the object immediately. It still exists during its own destruction callbacks.
---@param target EngineObject?
function EbonEngine.EngineObject.DestroyNow(target) end

---The null check for scripts, in which a destroyed object is not nil. They may ask it about any object.
---@param target any
---@return boolean
function EbonEngine.EngineObject.Exists(target) end

---A font whose glyphs are rasterised on request into one growing texture. Code that keeps texture coordinates listens to Font.TextureRebuilt and requests its characters again. When the glyphs in use do not fit into the largest texture, large ones are rasterised at a lower resolution and scaled up.
---@class Font : EngineObject
---@field Material Material Read-only. Its main texture is the glyph atlas.
EbonEngine.Font = {}

---In pixels, for letters of that size in pixels.
---@param size integer
---@return number
function EbonEngine.Font:LineHeight(size) end

---Rasterises the text's missing glyphs at a size in pixels. Hot: labels call it whenever their text changes.
---@param text string
---@param size integer
---@param style? FontStyle
function EbonEngine.Font:RequestCharacters(text, size, style) end

---False for a character that the font lacks or that has not been requested.
---@param codePoint integer
---@param size integer
---@param style FontStyle
---@param info any A placeholder for a further result.
---@return boolean
---@return CharacterInfo info
function EbonEngine.Font:TryGetCharacter(codePoint, size, style, info) end

---A named node of the scene that carries components. A template is a hierarchy that is never active, whatever its parent: its components do not run and searches do not find it. Its clones are ordinary objects.
---@class GameObject : EngineObject
---@field Active boolean The object's own flag; GameObject.ActiveInHierarchy also depends on its ancestors.
---@field ActiveInHierarchy boolean Read-only.
---@field Components Array<Component> Read-only.
---@field IsTemplate boolean Read-only.
---@field KeptAcrossScenes boolean Whether the object's whole hierarchy survives a scene change.
---@field Layer integer 0 to 31; cameras and raycasts filter by it. "Layers" in "packages.md" lists them.
---@field Tag string
---@field Transform Transform Read-only.
EbonEngine.GameObject = {}

---Null, with a warning in the log, if there is no component class of that name.
---@generic T
---@param typeName `T` Without the namespace: "VideoPlayer" for Video.VideoPlayer.
---@return T
function EbonEngine.GameObject:Add(typeName) end

---Logs an error and returns null if the type is not a component that can be added.
---@param type Type
---@return Component?
function EbonEngine.GameObject:Add(type) end

---As GameObject.Send, for the object and all its active descendants.
---@param message string
---@param argument? any
function EbonEngine.GameObject:Broadcast(message, argument) end

---A deep copy with the same local transform, named with the suffix "(Clone)". Set again what it does not take over: functions given to listeners, the Overrides and the OrderInQueue of a renderer, and the IgnoresTimeScale of an animation. A figure's animation begins anew, and the bones that it does not move stay as they are: clone the figure before it falls or waves.
---@param parent? Transform? Null puts it at the top of the scene.
---@return GameObject
function EbonEngine.GameObject:Clone(parent) end

---The constructor, for scripts. A change of scene destroys the object, unless GameObject.KeptAcrossScenes is set.
---@param name? string
---@param parent? Transform? Null puts it at the top of the scene.
---@return GameObject
function EbonEngine.GameObject.Create(name, parent) end

---The first active object with that name or path ("a/b"). A path need not start at a root.
---@param path string
---@return GameObject?
function EbonEngine.GameObject.Find(path) end

---The first active object with that tag.
---@param tag string
---@return GameObject?
function EbonEngine.GameObject.FindByTag(tag) end

---The first component of the class of that name or of one that derives from it; null if there is none.
---@generic T
---@param typeName `T` Without the namespace: "VideoPlayer" for Video.VideoPlayer.
---@return T
function EbonEngine.GameObject:Get(typeName) end

---The first component of that class or of one that derives from it; null if there is none.
---@param type Type
---@return Component?
function EbonEngine.GameObject:Get(type) end

---Those of the object itself come first.
---@param type Type
---@param includeInactive? boolean Also looks at inactive objects; by default it does not.
---@return List<Component>
function EbonEngine.GameObject:GetAllInChildren(type, includeInactive) end

---Creates the root of a template; objects placed below it are inactive too.
---@param name? string
---@return GameObject
function EbonEngine.GameObject.NewTemplate(name) end

---Calls the native method of that name, private ones too, on every ScriptBehaviour of the object, enabled or not. A method without parameters also receives a message that has an argument. False if there is no such method. Lua functions get no messages. To click a UIButton, send "OnPress" with true, and then with false.
---@param message string
---@return boolean
function EbonEngine.GameObject:Send(message) end

---Calls the native method of that name, private ones too, on every ScriptBehaviour of the object, enabled or not. A method without parameters also receives a message that has an argument. False if there is no such method. Lua functions get no messages. To click a UIButton, send "OnPress" with true, and then with false.
---@param message string
---@param argument any
---@return boolean
function EbonEngine.GameObject:Send(message, argument) end

---Calls the native method of that name, private ones too, on every ScriptBehaviour of the object, enabled or not. A method without parameters also receives a message that has an argument. False if there is no such method. Lua functions get no messages. To click a UIButton, send "OnPress" with true, and then with false.
---@param message string
---@param argument boolean
---@return boolean
function EbonEngine.GameObject:Send(message, argument) end

---The input state of this frame. Positions are in pixels from the window's bottom left.
---@class Input : Object
---@field Acceleration Vector3 Static. Read-only. The accelerometer reading in g, along the window's axes; zero without a sensor.
---@field AnyKey boolean Static. Read-only. Mouse buttons and touches count as keys.
---@field AnyKeyDown boolean Static. Read-only.
---@field Clipboard string Static.
---@field Composition string Static. Read-only. The IME's uncommitted text.
---@field ImeCursor Vector2 Static. The caret position, beside which the IME opens its candidate list.
---@field ImeEnabled boolean Static. Enables the system's input method editor, for languages such as Chinese. Disabling it discards the uncommitted text.
---@field MousePosition Vector2 Static. Read-only. The first touch also moves the mouse position and presses the left button.
---@field MouseWheel Vector2 Static. Read-only. Notches turned in this frame; up and right are positive.
---@field TouchCount integer Static. Read-only.
---@field Touches Array<Touch> Static. Read-only.
---@field Typed string Static. Read-only. Characters typed in this frame; backspace is code 8 and the return key a line feed.
---@field WasCutOff boolean Static. Read-only. Keys and buttons have gone up in this frame because the window has lost the focus, or went up while the game stood still.
EbonEngine.Input = {}

---"Horizontal" and "Vertical" are -1, 0 or 1; "Mouse ScrollWheel" is a tenth for each notch. Others are 0.
---@param name string
---@return number
function EbonEngine.Input.GetAxis(name) end

---True while the key is held.
---@param key KeyCode
---@return boolean
function EbonEngine.Input.GetKey(key) end

---True only in the frame in which the key goes down.
---@param key KeyCode
---@return boolean
function EbonEngine.Input.GetKeyDown(key) end

---True only in the frame in which the key goes up.
---@param key KeyCode
---@return boolean
function EbonEngine.Input.GetKeyUp(key) end

---True while the button is held.
---@param button integer 0 is the left one, 1 the right, 2 the middle one.
---@return boolean
function EbonEngine.Input.GetMouseButton(button) end

---True only in the frame in which the button goes down.
---@param button integer 0 is the left one, 1 the right, 2 the middle one.
---@return boolean
function EbonEngine.Input.GetMouseButtonDown(button) end

---True only in the frame in which the button goes up.
---@param button integer 0 is the left one, 1 the right, 2 the middle one.
---@return boolean
function EbonEngine.Input.GetMouseButtonUp(button) end

---@param index integer From 0 to Input.TouchCount - 1, which is not the finger's number.
---@return Touch
function EbonEngine.Input.GetTouch(index) end

---A set of enabled shader keywords, which select a shader variant. Words that a shader does not declare have no effect on it.
---@class KeywordSet : Object
EbonEngine.KeywordSet = {}

---@param word string
---@return boolean False if it was in the set already.
function EbonEngine.KeywordSet:Add(word) end

---@param word string
---@return boolean
function EbonEngine.KeywordSet:Contains(word) end

---Replaces the contents with those of the other set.
---@param other KeywordSet
function EbonEngine.KeywordSet:CopyFrom(other) end

---@return Enumerator<string>
function EbonEngine.KeywordSet:GetEnumerator() end

---@return KeywordSet
function EbonEngine.KeywordSet.New() end

---@param word string
---@return boolean False if it was not in the set.
function EbonEngine.KeywordSet:Remove(word) end

---A directional light along its object's +z. Shaders receive the brightest enabled one; of equally bright ones, the one that was the first to be enabled, also after it was off for a while.
---@class Light : Behaviour
---@field Color Color
---@field Intensity number Scales the colour.
EbonEngine.Light = {}

---A shader with values for its properties, which go by their names in the shader, such as "_MainTex". Values survive a change of shader, even those that the current one does not declare. Reading a property without a value gives the shader's default; one that the shader lacks is 0, null or the identity matrix.
---@class Material : EngineObject
---@field Color Color The property "_Color".
---@field IsTransparent boolean Read-only. Drawn after everything opaque, from back to front.
---@field Keywords KeywordSet Read-only.
---@field MainTexture Texture? The property "_MainTex".
---@field MainTextureOffset Vector2 As Material.SetTextureOffset, for "_MainTex".
---@field MainTextureScale Vector2 As Material.SetTextureScale, for "_MainTex".
---@field Properties PropertySet Read-only. Only the values that have been set, without the shader's defaults.
---@field Queue integer Read-only. Lower numbers draw first.
---@field RenderQueue integer? Null uses the shader's queue.
---@field Shader Shader
EbonEngine.Material = {}

---Copies the other material's values and keywords, but not its shader or render queue.
---@param source Material
function EbonEngine.Material:CopyFrom(source) end

---The constructor, for scripts.
---@param shader Shader? Null selects the unlit one.
---@return Material
function EbonEngine.Material.Create(shader) end

---@param id string
---@return Color
function EbonEngine.Material:GetColor(id) end

---@param id string
---@return number
function EbonEngine.Material:GetFloat(id) end

---@param id string
---@return Matrix4x4
function EbonEngine.Material:GetMatrix(id) end

---@param id string
---@return Texture?
function EbonEngine.Material:GetTexture(id) end

---@param texture string
---@return Vector2
function EbonEngine.Material:GetTextureOffset(texture) end

---@param texture string
---@return Vector2
function EbonEngine.Material:GetTextureScale(texture) end

---@param id string
---@return Vector4
function EbonEngine.Material:GetVector(id) end

---True when the shader declares the property.
---@param id string
---@return boolean
function EbonEngine.Material:Has(id) end

---@overload fun(self: Material, id: string, value: Vector4)
---@overload fun(self: Material, id: string, value: Color)
---@overload fun(self: Material, id: string, value: Texture?)
---@overload fun(self: Material, id: string, value: Matrix4x4)
---@param id string
---@param value number
function EbonEngine.Material:Set(id, value) end

---@param texture string The property that holds the texture.
---@param offset Vector2 Shifts the picture against the UVs; 1 is the whole texture.
function EbonEngine.Material:SetTextureOffset(texture, offset) end

---@param texture string The property that holds the texture.
---@param scale Vector2 How many times the texture fits into the surface's UVs from 0 to 1; at first (1, 1).
function EbonEngine.Material:SetTextureScale(texture, scale) end

---A matrix for row vectors, for shader properties, cameras and bind poses: its first three rows are the object's axes, the fourth is the position. Angles are in radians here. Scripts turn points with Transform.ToWorldPoint and the like.
---@class Matrix4x4 : Object
---@field Identity Matrix4x4 Static. Read-only.
---@field IsIdentity boolean Read-only.
---@field M11 number The first digit is the row, the second the column.
---@field M12 number
---@field M13 number
---@field M14 number
---@field M21 number
---@field M22 number
---@field M23 number
---@field M24 number
---@field M31 number
---@field M32 number
---@field M33 number
---@field M34 number
---@field M41 number
---@field M42 number
---@field M43 number
---@field M44 number
---@field Translation Vector3 The position: M41 to M43.
---@field W Vector4
---@field X Vector4 The first row; Y, Z and W are the others.
---@field Y Vector4
---@field Z Vector4
EbonEngine.Matrix4x4 = {}

---@param value1 Matrix4x4
---@param value2 Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Add(value1, value2) end

---All elements have this value.
---@param value number
---@return Matrix4x4
function EbonEngine.Matrix4x4.Create(value) end

---All rows have this value.
---@param value Vector4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Create(value) end

---From its rows.
---@param x Vector4
---@param y Vector4
---@param z Vector4
---@param w Vector4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Create(x, y, z, w) end

---@param m11 number
---@param m12 number
---@param m13 number
---@param m14 number
---@param m21 number
---@param m22 number
---@param m23 number
---@param m24 number
---@param m31 number
---@param m32 number
---@param m33 number
---@param m34 number
---@param m41 number
---@param m42 number
---@param m43 number
---@param m44 number
---@return Matrix4x4
function EbonEngine.Matrix4x4.Create(m11, m12, m13, m14, m21, m22, m23, m24, m31, m32, m33, m34, m41, m42, m43, m44) end

---The matrix of an object whose -z faces the camera, as the front of a quad or a text does.
---@param objectPosition Vector3
---@param cameraPosition Vector3
---@param cameraUpVector Vector3
---@param cameraForwardVector Vector3 Taken when both are in the same place.
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateBillboard(objectPosition, cameraPosition, cameraUpVector, cameraForwardVector) end

---The matrix of an object whose +z faces the camera.
---@param objectPosition Vector3
---@param cameraPosition Vector3
---@param cameraUpVector Vector3
---@param cameraForwardVector Vector3 Taken when both are in the same place.
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateBillboardLeftHanded(objectPosition, cameraPosition, cameraUpVector, cameraForwardVector) end

---The matrix of an object that only turns about an axis, such as a tree, to face the camera with its -z.
---@param objectPosition Vector3
---@param cameraPosition Vector3
---@param rotateAxis Vector3
---@param cameraForwardVector Vector3
---@param objectForwardVector Vector3 Taken, like the one before, where the camera lies on the axis.
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateConstrainedBillboard(objectPosition, cameraPosition, rotateAxis, cameraForwardVector, objectForwardVector) end

---The matrix of an object that only turns about an axis, such as a tree, to face the camera with its +z.
---@param objectPosition Vector3
---@param cameraPosition Vector3
---@param rotateAxis Vector3
---@param cameraForwardVector Vector3
---@param objectForwardVector Vector3 Taken, like the one before, where the camera lies on the axis.
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateConstrainedBillboardLeftHanded(objectPosition, cameraPosition, rotateAxis, cameraForwardVector, objectForwardVector) end

---@param axis Vector3 Of length 1.
---@param angle number In radians.
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateFromAxisAngle(axis, angle) end

---@param quaternion Quaternion
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateFromQuaternion(quaternion) end

---The roll comes first, then the pitch, then the yaw, as in Euler angles.
---@param yaw number About the y axis, in radians.
---@param pitch number About the x axis, in radians.
---@param roll number About the z axis, in radians.
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateFromYawPitchRoll(yaw, pitch, roll) end

---A view matrix whose camera looks along -z, unlike those of the engine.
---@param cameraPosition Vector3
---@param cameraTarget Vector3
---@param cameraUpVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateLookAt(cameraPosition, cameraTarget, cameraUpVector) end

---A view matrix as Camera.OwnView takes it.
---@param cameraPosition Vector3
---@param cameraTarget Vector3
---@param cameraUpVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateLookAtLeftHanded(cameraPosition, cameraTarget, cameraUpVector) end

---A view matrix whose camera looks along -z, unlike those of the engine.
---@param cameraPosition Vector3
---@param cameraDirection Vector3
---@param cameraUpVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateLookTo(cameraPosition, cameraDirection, cameraUpVector) end

---A view matrix as Camera.OwnView takes it.
---@param cameraPosition Vector3
---@param cameraDirection Vector3
---@param cameraUpVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateLookToLeftHanded(cameraPosition, cameraDirection, cameraUpVector) end

---For a view that looks along -z, unlike those of the engine.
---@param width number
---@param height number
---@param zNearPlane number
---@param zFarPlane number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateOrthographic(width, height, zNearPlane, zFarPlane) end

---Its depth runs from 0 to 1. Camera.OwnProjection takes it too, but then also draws things that lie before the near plane.
---@param width number
---@param height number
---@param zNearPlane number
---@param zFarPlane number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateOrthographicLeftHanded(width, height, zNearPlane, zFarPlane) end

---For a view that looks along -z, unlike those of the engine.
---@param left number
---@param right number
---@param bottom number
---@param top number
---@param zNearPlane number
---@param zFarPlane number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateOrthographicOffCenter(left, right, bottom, top, zNearPlane, zFarPlane) end

---Its depth runs from 0 to 1. Camera.OwnProjection takes it too, but then also draws things that lie before the near plane.
---@param left number
---@param right number
---@param bottom number
---@param top number
---@param zNearPlane number
---@param zFarPlane number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateOrthographicOffCenterLeftHanded(left, right, bottom, top, zNearPlane, zFarPlane) end

---For a view that looks along -z, unlike those of the engine.
---@param width number
---@param height number
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspective(width, height, nearPlaneDistance, farPlaneDistance) end

---For a view that looks along -z, unlike those of the engine.
---@param fieldOfView number
---@param aspectRatio number
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspectiveFieldOfView(fieldOfView, aspectRatio, nearPlaneDistance, farPlaneDistance) end

---Its depth runs from 0 to 1. Camera.OwnProjection takes it too, but then also draws things that lie before the near plane.
---@param fieldOfView number The vertical angle in radians.
---@param aspectRatio number Width divided by height.
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(fieldOfView, aspectRatio, nearPlaneDistance, farPlaneDistance) end

---Its depth runs from 0 to 1. Camera.OwnProjection takes it too, but then also draws things that lie before the near plane.
---@param width number At the near plane.
---@param height number At the near plane.
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspectiveLeftHanded(width, height, nearPlaneDistance, farPlaneDistance) end

---For a view that looks along -z, unlike those of the engine.
---@param left number
---@param right number
---@param bottom number
---@param top number
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspectiveOffCenter(left, right, bottom, top, nearPlaneDistance, farPlaneDistance) end

---Its depth runs from 0 to 1. Camera.OwnProjection takes it too, but then also draws things that lie before the near plane.
---@param left number This and the other three edges are measured at the near plane.
---@param right number
---@param bottom number
---@param top number
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspectiveOffCenterLeftHanded(left, right, bottom, top, nearPlaneDistance, farPlaneDistance) end

---@overload fun(radians: number, centerPoint: Vector3): Matrix4x4
---@param radians number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateRotationX(radians) end

---@overload fun(radians: number, centerPoint: Vector3): Matrix4x4
---@param radians number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateRotationY(radians) end

---@overload fun(radians: number, centerPoint: Vector3): Matrix4x4
---@param radians number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateRotationZ(radians) end

---@overload fun(xScale: number, yScale: number, zScale: number, centerPoint: Vector3): Matrix4x4
---@overload fun(scales: Vector3): Matrix4x4
---@overload fun(scales: Vector3, centerPoint: Vector3): Matrix4x4
---@overload fun(scale: number): Matrix4x4
---@overload fun(scale: number, centerPoint: Vector3): Matrix4x4
---@param xScale number
---@param yScale number
---@param zScale number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateScale(xScale, yScale, zScale) end

---@overload fun(xPosition: number, yPosition: number, zPosition: number): Matrix4x4
---@param position Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateTranslation(position) end

---From clip space, -1 to 1, to pixels with y downwards, for a right-handed view.
---@param x number
---@param y number
---@param width number
---@param height number
---@param minDepth number
---@param maxDepth number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateViewport(x, y, width, height, minDepth, maxDepth) end

---From clip space, -1 to 1, to pixels with y downwards.
---@param x number
---@param y number
---@param width number
---@param height number
---@param minDepth number
---@param maxDepth number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateViewportLeftHanded(x, y, width, height, minDepth, maxDepth) end

---The matrix of an object in this place.
---@param position Vector3
---@param forward Vector3 Where its -z points. The engine's objects look along +z.
---@param up Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateWorld(position, forward, up) end

---@param matrix Matrix4x4
---@param scale any A placeholder for a further result.
---@param rotation any A placeholder for a further result.
---@param translation any A placeholder for a further result.
---@return boolean False for a matrix with shear.
---@return Vector3 scale
---@return Quaternion rotation
---@return Vector3 translation
function EbonEngine.Matrix4x4.Decompose(matrix, scale, rotation, translation) end

---@return number
function EbonEngine.Matrix4x4:GetDeterminant() end

---@param row integer From 0 to 3.
---@param column integer From 0 to 3.
---@return number
function EbonEngine.Matrix4x4:GetElement(row, column) end

---@param index integer From 0 to 3.
---@return Vector4
function EbonEngine.Matrix4x4:GetRow(index) end

---@param matrix Matrix4x4
---@param result any A placeholder for a further result.
---@return boolean False for a matrix that cannot be undone, such as one with a scale of 0.
---@return Matrix4x4 result
function EbonEngine.Matrix4x4.Invert(matrix, result) end

---Element by element, which distorts rotations.
---@param matrix1 Matrix4x4
---@param matrix2 Matrix4x4
---@param amount number From 0 to 1.
---@return Matrix4x4
function EbonEngine.Matrix4x4.Lerp(matrix1, matrix2, amount) end

---Does what the first matrix does, then what the second does.
---@param value1 Matrix4x4
---@param value2 Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Multiply(value1, value2) end

---@param value1 Matrix4x4
---@param value2 number
---@return Matrix4x4
function EbonEngine.Matrix4x4.Multiply(value1, value2) end

---@param value Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Negate(value) end

---@overload fun(m11: number, m12: number, m13: number, m14: number, m21: number, m22: number, m23: number, m24: number, m31: number, m32: number, m33: number, m34: number, m41: number, m42: number, m43: number, m44: number): Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.New() end

---@param value1 Matrix4x4
---@param value2 Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Subtract(value1, value2) end

---The matrix, followed by the rotation.
---@param value Matrix4x4
---@param rotation Quaternion
---@return Matrix4x4
function EbonEngine.Matrix4x4.Transform(value, rotation) end

---@param matrix Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Transpose(matrix) end

---A copy with another value in this place.
---@param row integer From 0 to 3.
---@param column integer From 0 to 3.
---@param value number
---@return Matrix4x4
function EbonEngine.Matrix4x4:WithElement(row, column, value) end

---A copy with another row.
---@param index integer From 0 to 3.
---@param value Vector4
---@return Matrix4x4
function EbonEngine.Matrix4x4:WithRow(index, value) end

---Vertex streams and triangles. Streams reach the shader unchanged, since many callers store other data in normals and tangents. Front faces wind clockwise. Changes are uploaded before the next draw, and only the changed stream or range is sent. Scripts begin with a shape such as Mesh.CreateQuad and change it.
---@class Mesh : EngineObject
---@field BindPoses Array<Matrix4x4>|Matrix4x4[] For each bone, the matrix from mesh space to bone space. A vertex refers to up to four bones in VertexStream.BoneIndices, with weights that sum to 1.
---@field Bounds Bounds In mesh space; computed from the positions unless it has been set.
---@field SubMeshCount integer Read-only.
---@field Triangles Array<integer>|integer[] Three vertex numbers, from 0, for each triangle of the first sub-mesh. Reading gives a copy.
---@field VertexCount integer Read-only.
---@field Vertices Array<Vector3>|Vector3[] The positions. Reading gives a copy: to move a vertex, assign them all.
EbonEngine.Mesh = {}

---Uploads now. With dropStreams the CPU copy is freed, and the mesh can no longer be read or changed.
---@param dropStreams? boolean
function EbonEngine.Mesh:Apply(dropStreams) end

---Empties all streams and triangles but keeps their memory for reuse.
function EbonEngine.Mesh:Clear() end

---One unit wide.
---@return Mesh
function EbonEngine.Mesh.CreateCube() end

---Ten by ten units in the xz plane, facing up.
---@return Mesh
function EbonEngine.Mesh.CreatePlane() end

---A unit square in the xy plane, facing -z.
---@return Mesh
function EbonEngine.Mesh.CreateQuad() end

---One unit in diameter.
---@return Mesh
function EbonEngine.Mesh.CreateSphere() end

---@param subMesh integer From 0.
---@return Array<integer>
function EbonEngine.Mesh:GetTriangles(subMesh) end

---Only needed after Mesh.Bounds has been set: they are then those of the vertices again.
function EbonEngine.Mesh:RecalculateBounds() end

---Averages the normals of the adjacent triangles, weighted by area.
function EbonEngine.Mesh:RecalculateNormals() end

---Treats every four vertices as a clockwise quad. All quad meshes share one index buffer, so changing the count in every frame is free.
---@param count integer The number of quads.
function EbonEngine.Mesh:SetQuads(count) end

---Each sub-mesh is drawn with the renderer's material of the same number. New ones are empty.
---@param count integer
function EbonEngine.Mesh:SetSubMeshCount(count) end

---@param indices integer[] Three vertex numbers, from 0, for each triangle: clockwise as seen from its front.
---@param subMesh? integer From 0. One that does not exist yet is added.
function EbonEngine.Mesh:SetTriangles(indices, subMesh) end

---Skins the positions of a mesh on the CPU and stores them in this one. Rendering skins on the GPU; this is for code that needs the positions.
---@param rest Mesh
---@param matrices Matrix4x4[] The skinning matrix of each bone, from the source mesh's space to this one's.
function EbonEngine.Mesh:TakePose(rest, matrices) end

---The triangles of a mesh, hit from both sides. Triggers ignore it.
---@class MeshCollider : Collider
---@field Mesh Mesh? Set it again after changing the mesh.
EbonEngine.MeshCollider = {}

---Holds the mesh that the object's MeshRenderer draws.
---@class MeshFilter : Component
---@field Mesh Mesh?
EbonEngine.MeshFilter = {}

---Draws the mesh of the object's MeshFilter, as soon as it has a Renderer.Material.
---@class MeshRenderer : Renderer
---@field Bounds Bounds Read-only.
EbonEngine.MeshRenderer = {}

---Emits camera-facing particles: from a sphere outwards, from other shapes along the object's +z.
---@class ParticleSystem : QuadRenderer
---@field Bounds Bounds Read-only. Conservative: covers every position that any particle could reach, emitted or not.
---@field Box Vector3 The size of the box, for that ParticleSystem.Shape.
---@field Bursts Array<Burst> Scripts cannot make its elements.
---@field ColorOverLife Array<ColorKey> Scripts cannot make its elements.
---@field ConeAngle number The cone's half-angle in degrees.
---@field Duration number Seconds for which particles are emitted.
---@field EmissionRate number Particles per second.
---@field Emitting boolean If false, no particles are spawned, but time keeps running.
---@field Gravity number Downward acceleration in units per second squared.
---@field InWorld boolean Simulates in world space, so that particles do not move with the emitter.
---@field Loop boolean Repeats the emission, including the bursts, after each ParticleSystem.Duration. If it is set after the last burst, call ParticleSystem.Play too.
---@field MaxParticles integer The maximum number of living particles.
---@field ParticleCount integer Read-only. The number of living particles.
---@field Paused boolean Read-only.
---@field PlayAutomatically boolean Starts playing whenever the component is enabled or its object activated.
---@field PlaybackSpeed number A multiplier of the system's time; 0 freezes it.
---@field Playing boolean Read-only. Particles are alive or still to be emitted. False while paused and after ParticleSystem.Stop, even if particles are alive.
---@field Radius number The radius of the cone's base or of the sphere.
---@field Seed integer The same seed gives the same particles. 0 picks a random seed for each run. Set it before the first particle: a later change takes effect after ParticleSystem.Clear and ParticleSystem.Play.
---@field Shape EmitterShape
---@field SheetColumns integer The texture is a sprite sheet with this many columns and rows, played row by row from the top.
---@field SheetCycles number How many times the sheet is played during one lifetime.
---@field SheetRows integer
---@field SizeOverLife Curve? A multiplier of the start size, over the normalized lifetime from 0 to 1.
---@field SpeedOverLife Curve? A multiplier of the start speed, over the normalized lifetime from 0 to 1.
---@field StartColor Color
---@field StartDelay number Seconds from ParticleSystem.Play to the first particle.
---@field StartLifetime number The maximum lifetime in seconds. Setting it scales the whole range.
---@field StartSize number The maximum start size in world units. Setting it scales the whole range.
---@field StartSpeed number The maximum start speed per second, in units that grow with the object's scale. Setting it scales the whole range.
EbonEngine.ParticleSystem = {}

---Jumps forward in time, even while paused.
---@param seconds number
function EbonEngine.ParticleSystem:Advance(seconds) end

---Removes all particles. A system that is still emitting restarts.
---@param withChildren? boolean True by default.
function EbonEngine.ParticleSystem:Clear(withChildren) end

---Freezes the system until ParticleSystem.Play.
---@param withChildren? boolean True by default.
function EbonEngine.ParticleSystem:Pause(withChildren) end

---Resumes after a pause, or restarts if the emission has finished: with an ParticleSystem.EmissionRate of 0, as soon as all bursts have come. Does nothing while the system is emitting.
---@param withChildren? boolean True by default.
function EbonEngine.ParticleSystem:Play(withChildren) end

---Stops the emission; existing particles live out their lifetime.
---@param withChildren? boolean True by default.
function EbonEngine.ParticleSystem:Stop(withChildren) end

---Raycasts against the scene's colliders, including triggers.
---@class Physics : Object
---@field AllLayers integer Constant.
---@field DefaultLayers integer Constant.
---@field RaycastExemptLayer integer Constant. The layer that rays ignore unless their mask includes it.
EbonEngine.Physics = {}

---The nearest hit between two points.
---@param from Vector3
---@param to Vector3
---@param hit any A placeholder for a further result.
---@param layers? integer Bit n stands for layer n, and -1 for all. By default all but Physics.RaycastExemptLayer.
---@return boolean
---@return RayHit hit
function EbonEngine.Physics.Linecast(from, to, hit, layers) end

---The nearest hit, except on a BoxCollider2D. A box is not hit from inside.
---@param ray Ray
---@param hit any A placeholder for a further result.
---@param distance? number In units; by default math.huge, no limit.
---@param layers? integer Bit n stands for layer n, and -1 for all. By default all but Physics.RaycastExemptLayer.
---@return boolean
---@return RayHit hit
function EbonEngine.Physics.Raycast(ray, hit, distance, layers) end

---The nearest hit on a BoxCollider2D.
---@param ray Ray
---@param hit any A placeholder for a further result.
---@param distance? number In units; by default math.huge, no limit.
---@param layers? integer Bit n stands for layer n, and -1 for all. By default all but Physics.RaycastExemptLayer.
---@return boolean
---@return RayHit hit
function EbonEngine.Physics.Raycast2D(ray, hit, distance, layers) end

---Shader property values by name. Used for materials, renderer overrides and the globals. A name without a value reads as 0, null or the identity matrix.
---@class PropertySet : Object
---@field Count integer Read-only.
EbonEngine.PropertySet = {}

function EbonEngine.PropertySet:Clear() end

---Copies all values of the other set and keeps those that only this one has.
---@param other PropertySet
function EbonEngine.PropertySet:CopyFrom(other) end

---@param id string
---@return Color
function EbonEngine.PropertySet:GetColor(id) end

---@param id string
---@return number
function EbonEngine.PropertySet:GetFloat(id) end

---@param id string
---@return Matrix4x4
function EbonEngine.PropertySet:GetMatrix(id) end

---@param id string
---@return Texture?
function EbonEngine.PropertySet:GetTexture(id) end

---@param id string
---@return Vector4
function EbonEngine.PropertySet:GetVector(id) end

---@param id string
---@return boolean
function EbonEngine.PropertySet:Has(id) end

---@return PropertySet
function EbonEngine.PropertySet.New() end

---@overload fun(self: PropertySet, id: string, value: Color)
---@overload fun(self: PropertySet, id: string, value: Vector4)
---@overload fun(self: PropertySet, id: string, value: Texture?)
---@overload fun(self: PropertySet, id: string, value: Matrix4x4)
---@param id string
---@param value number
function EbonEngine.PropertySet:Set(id, value) end

---Global rendering quality settings.
---@class QualitySettings : Object
---@field Level integer Static. 0 (low) to 3 (highest). The engine only stores it; effects read it.
---@field PixelLightCount integer Static. Only stored for games: the engine shades with one light.
---@field VsyncCount integer Static. Screen refreshes per presented frame; 0 turns vsync off.
EbonEngine.QualitySettings = {}

---What a ray has hit. After a miss there is no collider, and asking for the object is an error.
---@class RayHit : Object
---@field Collider Collider Read-only.
---@field Distance number Read-only.
---@field GameObject GameObject Read-only.
---@field Point Vector3 Read-only. In the world.
EbonEngine.RayHit = {}

---@param Collider Collider
---@param Point Vector3 In the world.
---@param Distance number
---@return RayHit
function EbonEngine.RayHit.New(Collider, Point, Distance) end

---@return RayHit
function EbonEngine.RayHit.New() end

---X and Y are the lower left corner.
---@class Rect : Object
---@field Center Vector2 Read-only.
---@field Height number
---@field Right number Read-only.
---@field Size Vector2 Read-only.
---@field Top number Read-only.
---@field Width number
---@field X number
---@field Y number
EbonEngine.Rect = {}

---@param min Vector2 The lower left corner.
---@param max Vector2 The upper right corner.
---@return Rect
function EbonEngine.Rect.Between(min, max) end

---The left and bottom edges are inclusive, the others exclusive.
---@param point Vector2
---@return boolean
function EbonEngine.Rect:Contains(point) end

---@overload fun(): Rect
---@param X number
---@param Y number
---@param Width number
---@param Height number
---@return Rect
function EbonEngine.Rect.New(X, Y, Width, Height) end

---False for neighbours that only share an edge.
---@param other Rect
---@return boolean
function EbonEngine.Rect:Overlaps(other) end

---Scene-wide lighting and fog settings. Most are global shader properties.
---@class RenderSettings : Object
---@field AmbientGround Color Static.
---@field AmbientSky Color Static. The ambient light on surfaces that face up; those that face down get RenderSettings.AmbientGround.
---@field FogColor Color Static.
---@field FogEnd number Static.
---@field FogStart number Static. Linear fog between two distances from the camera. It is off unless the end lies beyond the start.
---@field LightMaps Array<Texture>|Texture[] Static. The light maps that Renderer.LightMapIndex refers to. Replace the array as a whole.
EbonEngine.RenderSettings = {}

---A texture that can be rendered into. It exists only on the GPU and keeps its contents until it is drawn into again.
---@class RenderTexture : Texture
---@field BorrowedCount integer Static. Read-only. How many textures have been borrowed and neither returned nor destroyed.
---@field DepthBits integer Read-only. 0 for no depth buffer. Any other value gives 24 bits and a stencil.
---@field Samples integer Read-only. MSAA samples; 1 turns it off.
EbonEngine.RenderTexture = {}

---Borrows a texture from the pool until RenderTexture.Return, for Camera.Target or a video. It may still show an earlier picture.
---@param width integer
---@param height integer
---@param format? TextureFormat Usually 0.
---@param depthBits? integer 0 for no depth buffer, 24 for one.
---@param samples? integer The MSAA samples; 1, as by default, turns it off.
---@return RenderTexture
function EbonEngine.RenderTexture.Borrow(width, height, format, depthBits, samples) end

---Returns a borrowed texture to the pool. The caller must not use it afterwards.
function EbonEngine.RenderTexture:Return() end

---Draws a mesh at its object's transform, with one material per sub-mesh. Without a material it draws nothing. Renderers that share mesh and material are batched.
---@class Renderer : Behaviour
---@field Bounds Bounds Read-only. The axis-aligned bounding box in world space.
---@field LightMapIndex integer An index into RenderSettings.LightMaps; -1 for none.
---@field LightMapPlace Vector4 This renderer's region of the light map: scale in x and y, offset in z and w.
---@field Material Material? A private copy of the first material, made on first access and named with the suffix " (Instance)". A clone of the object keeps the look that this has when the clone is made.
---@field Materials Array<Material>|Material[] Private copies of all materials.
---@field OrderInQueue integer? An explicit order among transparent renderers of the same sorting order and queue. They draw after those sorted by distance (null); ties keep creation order.
---@field Overrides PropertySet? Shader properties for this renderer only, which override those of its materials.
---@field ReceiveShadows boolean
---@field ShadowCasting ShadowCastingMode Stored for games to read and set, like Renderer.ReceiveShadows: the engine itself draws no shadows.
---@field SharedMaterial Material?
---@field SharedMaterials Array<Material>|Material[] The materials, which other renderers may share. Neither getting nor setting copies them.
---@field SortingOrder integer Lower values draw first. Takes priority over the material's render queue.
---@field Visible boolean Read-only. A camera has drawn it in this frame or the last.
EbonEngine.Renderer = {}

---Only stores settings for scripts: the engine simulates no dynamics.
---@class Rigidbody : Component
---@field Constraints RigidbodyConstraints
---@field IsKinematic boolean
---@field UseGravity boolean
EbonEngine.Rigidbody = {}

---The window's drawable area, in pixels.
---@class Screen : Object
---@field Dpi number Static. Read-only. 0 if unknown.
---@field FullScreen boolean Static.
---@field Height integer Static. Read-only.
---@field Sleeps boolean Static. Whether the screen may turn off while there is no input.
---@field Width integer Static. Read-only.
EbonEngine.Screen = {}

---Screen.Width and Screen.Height follow some frames later. Does not change between windowed and full-screen mode.
---@param width integer
---@param height integer
function EbonEngine.Screen.SetResolution(width, height) end

---Screenshots of the window.
---@class ScreenCapture : Object
EbonEngine.ScreenCapture = {}

---Saves the current frame once it is complete: as JPEG if the name ends in ".jpg", otherwise as PNG. The path is relative to the writable folder or lies below it; any other is refused with an error in the log.
---@param path string
function EbonEngine.ScreenCapture.CaptureScreenshot(path) end

---Reads back the window now: in a script's update that is an earlier frame. Native code calls it in a routine after Wait.EndOfFrame. The caller destroys the texture.
---@return Texture
function EbonEngine.ScreenCapture.CaptureScreenshotAsTexture() end

---The base class of components that get callbacks in native code. Callbacks that are not overridden cost nothing.
---@class ScriptBehaviour : Behaviour
EbonEngine.ScriptBehaviour = {}

---Calls the action now and then at the interval in seconds, at most once per frame, until it is stopped or this component is destroyed.
---@param interval number In scaled time; 0 calls it in every frame.
---@param call fun()
---@return Routine
function EbonEngine.ScriptBehaviour:Repeat(interval, call) end

---A shader asset: passes with render state and GLSL, compiled on load. Its fallback is used instead if the GPU cannot run it or its level of detail exceeds the limit.
---@class Shader : EngineObject
---@field Detail integer Read-only. Its own level, which Shader.MaxDetail is compared with.
---@field Fallback string? Read-only.
---@field GlobalKeywords KeywordSet Static. Read-only. Enabled for all materials.
---@field Globals PropertySet Static. Read-only. Values for every shader that does not declare the property itself.
---@field Keywords Sequence<string> Read-only.
---@field MaxDetail integer The limit on the level of detail for this shader alone.
---@field MaxDetailOfAll integer Static. The global limit on the level of detail; see also Shader.MaxDetail.
---@field Passes Sequence<ShaderPass> Read-only.
---@field Queue integer Read-only. The order of its materials, unless Material.RenderQueue is set.
---@field Source string Read-only.
---@field Supported boolean Read-only. False when it could not be compiled.
---@field Tags Dictionary<string, string> Read-only.
EbonEngine.Shader = {}

---Finds a loaded or built-in shader; null if there is no such name.
---@param name string? Such as "Lit", "Unlit" or "Additive".
---@return Shader?
function EbonEngine.Shader.Find(name) end

---The names of all shaders that a source text defines.
---@param text string
---@return Sequence<string>
function EbonEngine.Shader.NamesIn(text) end

---Parses and compiles a shader. A file may define several names; null selects the first. A syntax error throws FormatException with file and line. A GLSL error is logged with file and line and leaves the shader unsupported.
---@param text string
---@param file string A name for messages in the log.
---@param name? string?
---@return Shader
function EbonEngine.Shader.Parse(text, file, name) end

---Draws a mesh deformed by bones. Any transform can be a bone; usually an Animator moves them.
---@class SkinnedMeshRenderer : Renderer
---@field Bones Array<Transform>|Transform[] In the order of the mesh's Mesh.BindPoses. A missing bone falls back to this object's transform.
---@field Bounds Bounds Read-only.
---@field LocalBounds Bounds The bounds in the root bone's space. The default is the mesh's bounds with a margin.
---@field Quality integer The maximum bone influences per vertex: 1, 2 or 4; 0 uses all that the mesh has.
---@field RootBone Transform? The bone that the bounds move with; null uses this object.
---@field SharedMesh Mesh?
---@field UpdateWhenOffscreen boolean Computes the bounds from the current bone positions instead of SkinnedMeshRenderer.LocalBounds.
EbonEngine.SkinnedMeshRenderer = {}

---Describes the machine. Sizes are in megabytes; unknown values are 0 or empty.
---@class SystemInfo : Object
---@field DeviceModel string Static. Read-only.
---@field GraphicsDeviceName string Static. Read-only.
---@field GraphicsDeviceVersion string Static. Read-only.
---@field GraphicsMemorySize integer Static. Read-only.
---@field ProcessorCount integer Static. Read-only.
---@field ProcessorFrequency integer Static. Read-only. The maximum core frequency in kilohertz. A virtual machine reports only the current one.
---@field ProcessorType string Static. Read-only.
---@field RendersInSoftware boolean Static. Read-only. The driver renders on the CPU, where full-screen passes and anti-aliasing are expensive.
---@field SystemMemorySize integer Static. Read-only.
EbonEngine.SystemInfo = {}

---Whether textures can have this format.
---@param format TextureFormat
---@return boolean
function EbonEngine.SystemInfo.Supports(format) end

---Whether cameras can render into textures of this format.
---@param format TextureFormat
---@return boolean
function EbonEngine.SystemInfo.SupportsRendering(format) end

---Raw bytes as an asset: text, tables, or files for other decoders.
---@class TextAsset : EngineObject
---@field Bytes string Read-only.
---@field Name string
---@field Text string Read-only. The bytes as UTF-8.
EbonEngine.TextAsset = {}

---Text in the scene, in the xy plane and facing -z. It uses a bitmap or an SDF font, and that font's material unless the renderer has been given another.
---@class TextMesh : Renderer
---@field Color Color
---@field DistanceFont SdfFont? Takes precedence over the bitmap font. Made with letters (see "packages.md"): the characters of a labelfont overlap here.
---@field Font Font? Without this or the other font there is no text.
---@field Height number The line height in local units.
---@field Pivot Vector2 The point of the text at the object's origin: (0, 0) is its bottom left, (1, 1) its top right.
---@field PixelSize integer The size at which a bitmap font is rasterised; ignored for an SDF font.
---@field Style FontStyle
---@field Text string
EbonEngine.TextMesh = {}

---A 2D texture, bottom row first, with its sampler settings. Changes are uploaded before the next draw. Mip levels that are not supplied are generated from level 0.
---@class Texture : EngineObject
---@field Anisotropy integer The level of anisotropic filtering, 1 (off) to 16.
---@field Black Texture Static. Read-only.
---@field Clear Texture Static. Read-only.
---@field Filter FilterMode
---@field Flat Texture Static. Read-only.
---@field Format TextureFormat Read-only.
---@field Height integer Read-only.
---@field LevelCount integer Read-only.
---@field Readable boolean Read-only. False once the pixels exist only on the GPU.
---@field White Texture Static. Read-only. 1 x 1 defaults for materials that lack a texture. Flat is a neutral normal map.
---@field Width integer Read-only.
---@field Wrap WrapMode
EbonEngine.Texture = {}

---Marks the pixels as changed, which SetPixels does too. With dropPixels they are uploaded now and the CPU copy is freed, so they can no longer be read or changed.
---@param dropPixels? boolean
function EbonEngine.Texture:Apply(dropPixels) end

---The constructor, for scripts.
---@param width integer
---@param height integer
---@param format? TextureFormat Usually 0, with 4 bytes for each pixel: red, green, blue, alpha.
---@param mipmaps? boolean
---@return Texture
function EbonEngine.Texture.Create(width, height, format, mipmaps) end

---The pixels in the texture's format, row by row from the bottom. Scripts get a copy for Texture.SetPixels; native code gets the memory itself, and calls Texture.Apply after writing to it. A texture from a bundle stays readable only if this is called before it is first drawn.
---@param level? integer
---@return string
function EbonEngine.Texture:GetPixels(level) end

---@param level integer 0 is the full size; each further one has half the height of the one before.
---@return integer
function EbonEngine.Texture:HeightOf(level) end

---Reads back an area of this texture's size from a render texture, or from the window for null.
---@param source RenderTexture?
---@param x? integer
---@param y? integer
function EbonEngine.Texture:ReadFrom(source, x, y) end

---Reallocates the texture; the pixels are cleared.
---@param width integer
---@param height integer
---@param format TextureFormat
---@param mipmaps? boolean
function EbonEngine.Texture:Resize(width, height, format, mipmaps) end

---Fills a mip level. Surplus bytes are ignored, since loaders pass whole pooled buffers.
---@param pixels string In the texture's format, row by row from the bottom.
---@param level? integer
function EbonEngine.Texture:SetPixels(pixels, level) end

---Fills a rectangle of level 0.
---@param x integer In pixels from the left.
---@param y integer In pixels from the bottom.
---@param width integer
---@param height integer
---@param pixels string In the texture's format, row by row from the bottom.
function EbonEngine.Texture:SetPixels(x, y, width, height, pixels) end

---@param level integer 0 is the full size; each further one has half the width of the one before.
---@return integer
function EbonEngine.Texture:WidthOf(level) end

---Frame times in seconds. All except Time.RealNow are constant during a frame.
---@class Time : Object
---@field Delta number Static. Read-only. Scaled seconds since the last frame.
---@field FixedStep number Static.
---@field Frame integer Static. Read-only. The number of frames since start-up.
---@field Now number Static. Read-only. The scaled time since start-up, at the beginning of this frame. It stops while a hidden window pauses the game, as sounds and animations do. So at normal speed it tells how far a sound has played; the sound itself does not.
---@field RealNow number Static. Read-only. The time since start-up at this very moment, for measuring within a frame.
---@field Scale number Static. 1 is normal speed, 0 a pause.
---@field UnscaledDelta number Static. Read-only.
---@field UnscaledNow number Static. Read-only. The time since start-up, which also goes on while Time.Scale is 0 or a hidden window pauses the game.
EbonEngine.Time = {}

---A finger on the screen, or the mouse with its left button held, in this frame.
---@class Touch : Object
---@field FingerId integer Read-only. The smallest number that was free when the touch began; constant until it ends.
---@field IsMouse boolean Read-only. The touch is simulated by the mouse, and also appears in the mouse state.
---@field Phase TouchPhase Read-only.
---@field Position Vector2 Read-only. Pixels from the window's bottom left.
---@field TapCount integer Read-only. 1 for a single tap, 2 for a double tap, and so on.
EbonEngine.Touch = {}

---@param FingerId integer The smallest number that was free when the touch began; constant until it ends.
---@param Phase TouchPhase
---@param Position Vector2 Pixels from the window's bottom left.
---@param TapCount integer 1 for a single tap, 2 for a double tap, and so on.
---@param IsMouse? boolean The touch is simulated by the mouse, and also appears in the mouse state.
---@return Touch
function EbonEngine.Touch.New(FingerId, Phase, Position, TapCount, IsMouse) end

---@return Touch
function EbonEngine.Touch.New() end

---Position, rotation and scale in a left-handed world: y up, forward +z, Euler angles in degrees about z, then x, then y.
---@class Transform : Component
---@field Children Array<Transform> Read-only.
---@field EulerAngles Vector3 Read back like Transform.LocalEulerAngles.
---@field Forward Vector3 Setting one of the three axes rotates the object so that the axis points in that direction.
---@field HasChanged boolean Set by any move of the object or an ancestor. Set it to false once you have seen it.
---@field LocalEulerAngles Vector3 Read back in 0 to 360, but x never between 90 and 270: turn a wheel with Transform.Rotate.
---@field LocalPosition Vector3
---@field LocalRotation Quaternion Of length 1: any other distorts the object.
---@field LocalScale Vector3
---@field LocalToWorld Matrix4x4 Read-only.
---@field LossyScale Vector3 Read-only. The world scale along the object's own axes. Approximate if the hierarchy has shear.
---@field Parent Transform? Read-only. Null at the top of the scene. Transform.SetParent changes it.
---@field Position Vector3
---@field Right Vector3
---@field Root Transform Read-only.
---@field Rotation Quaternion Of length 1: any other distorts the object.
---@field SiblingIndex integer The index among the parent's children, or among the scene's roots.
---@field Up Vector3 Setting it forgets the heading. To keep that on a slope with the normal n, call t:LookAt(t.Position + t.Forward - n * Vector3.Dot(t.Forward, n), n).
---@field Version integer Read-only. Changes whenever the object or an ancestor has moved.
---@field WorldToLocal Matrix4x4 Read-only. An axis with zero scale maps every point to 0.
EbonEngine.Transform = {}

---The first direct child with that name, or the descendant at a path "a/b", active or not.
---@param path string
---@return Transform?
function EbonEngine.Transform:Find(path) end

---True for the transform itself as well.
---@param other Transform
---@return boolean
function EbonEngine.Transform:IsChildOf(other) end

---Points +z at the point, in the world, with +y as far up as possible. Below a stretched or mirrored parent, what is drawn points elsewhere.
---@param point Vector3
function EbonEngine.Transform:LookAt(point) end

---@param point Vector3
---@param up Vector3 The direction for +y, in place of the world's.
function EbonEngine.Transform:LookAt(point, up) end

---@param degrees Vector3 Euler angles: about z, then x, then y.
---@param space? Space The axes that it is measured along: the object's own (1, as by default) or the world's (0).
function EbonEngine.Transform:Rotate(degrees, space) end

---@param axis Vector3 Of any length.
---@param degrees number
---@param space Space The axes that it is measured along: the object's own (1) or the world's (0). Without it, a script's axis is read as Euler angles.
function EbonEngine.Transform:Rotate(axis, degrees, space) end

---@param parent Transform? Null puts the object at the top of the scene. One below the object itself is an error.
---@param keepWorld? boolean Keeps the world position, rotation and scale, as it does by default; otherwise keeps the local ones.
function EbonEngine.Transform:SetParent(parent, keepWorld) end

---Undoes Transform.ToWorldDirection.
---@param world Vector3
---@return Vector3
function EbonEngine.Transform:ToLocalDirection(world) end

---Undoes Transform.ToWorldPoint.
---@param world Vector3
---@return Vector3
function EbonEngine.Transform:ToLocalPoint(world) end

---Undoes Transform.ToWorldVector.
---@param world Vector3
---@return Vector3
function EbonEngine.Transform:ToLocalVector(world) end

---Applies the rotation but not the scale.
---@param local_ Vector3
---@return Vector3
function EbonEngine.Transform:ToWorldDirection(local_) end

---Applies the rotation, the scale and the position.
---@param local_ Vector3
---@return Vector3
function EbonEngine.Transform:ToWorldPoint(local_) end

---Applies the rotation and the scale.
---@param local_ Vector3
---@return Vector3
function EbonEngine.Transform:ToWorldVector(local_) end

---@param distance Vector3
---@param space? Space The axes that it is measured along: the object's own (1, as by default) or the world's (0).
function EbonEngine.Transform:Translate(distance, space) end

---A second type name for the button, used by scripts and layouts.
---@class ExUIButton : UIButton
ExUIButton = {}

---One leg of a route, between two cells of the map.
---@class FWMovement : Object
---@field end_point Vector2
---@field start_point Vector2
---@field type FWMoveType
---@field way_config integer The jump's number, or the value from the scene's tables; 0 for a walk.
FWMovement = {}

---@return FWMovement
function FWMovement.New() end

---Full-screen transitions. At the end of the frame the screen is captured and shown on a quad by a camera that draws after all others. From the next frame on, scripts change the scene behind it and call Fadewick.SetProgress in each frame, and Fadewick.cleanup at the end.
---@class Fadewick : ScriptBehaviour
---@field Instance Fadewick Static. Read-only.
Fadewick = {}

---Begins to load an effect, which stays hidden until a transition shows it. A name that is already registered is ignored.
---@param effect_name string Its folder below "effect", if any, and its name.
function Fadewick:AddEffect(effect_name) end

---Shows a registered effect off screen and returns it; null for an unknown name.
---@param effect_name string?
---@return any A SceneFx, which may still be loading.
function Fadewick:GetEffect(effect_name) end

---@return Fadewick
function Fadewick.GetInstance() end

---Ends nothing by itself, also at 1.
---@param progress number From 0, where the captured screen covers everything, to 1, where it is gone.
function Fadewick:SetProgress(progress) end

---Dissolves the screen by an image.
---@param shader string "J/Transition/Mask".
---@param mask_path string An image in "files/misc", such as "textures/clouds.png". It dissolves first where that is dark. The edges of a gradient blend into each other: set SyncResLoader.LoadTexture(mask_path).Wrap = 1 before.
---@param fx_path string An effect that Fadewick.AddEffect has registered, whose Animation component follows the progress. Its clip must move the effect's own object ("self"), which is off the screen otherwise: 0, 0, 0 is the middle, and the screen is 10 units high.
function Fadewick:TransitionMaskFX(shader, mask_path, fx_path) end

---Dissolves the screen by an image.
---@param shader string "J/Transition/Mask".
---@param mask_path string As in Fadewick.TransitionMaskFX.
function Fadewick:TransitionMaskFXNotEffect(shader, mask_path) end

---Dissolves the screen by an image, with a glowing edge.
---@param shader string "J/Transition/RimMask".
---@param mask_path string As in Fadewick.TransitionMaskFX.
---@param fx_path string As in Fadewick.TransitionMaskFX, or "".
---@param brightness number That of the edge, such as 0.5.
---@param transparent_start_point number The progress from which the rest fades as a whole, such as 0.5.
function Fadewick:TransitionRimMaskFX(shader, mask_path, fx_path, brightness, transparent_start_point) end

---Fades the screen out under ripples.
---@param shader string "J/Transition/Ripple".
---@param speed number Such as 50.
---@param amplitude number How close the ripples are, such as 100.
function Fadewick:TransitionRippleFX(shader, speed, amplitude) end

---Washes the screen away with a wave from its middle.
---@param shader string "J/Transition/WaterWave".
---@param _distanceFactor number Such as 60.
---@param _timeFactor number Such as -30.
---@param _totalFactor number The strength, such as 1.
---@param _waveWidth number In screen heights, such as 0.3.
function Fadewick:TransitionWaterWave(shader, _distanceFactor, _timeFactor, _totalFactor, _waveWidth) end

---Wipes the screen away in ragged strips.
---@param shader string "J/Transition/Wind".
---@param size number The length of the ragged edge as a part of the screen, such as 0.3.
---@param height number The number of strips, such as 100.
---@param verticalOrHorizontal integer 1 wipes upwards, 0 to the right.
---@param fx_path string? An effect that Fadewick.AddEffect has registered, and that moves along; nil for none.
---@param begin number Where it begins, in tenths of the screen's height from its middle.
---@param end_ number Where it ends.
function Fadewick:TransitionWindFX(shader, size, height, verticalOrHorizontal, fx_path, begin, end_) end

---Ends the transition: the game is seen again. If there has never been one, the object is destroyed.
function Fadewick:cleanup() end

---Creates effect instances and takes them back. An instance gets a pooled object or a clone of its effect's template; it gets a placeholder while the template loads, and permanently when the particle budget is used up. Main thread only.
---@class FxManager : Singleton_FxManager
---@field FakeGameObjectName string The name of the objects that stand in for effects.
---@field HighLevelEffectPoolName string The suffixes of pool keys.
---@field HighLevelEffectPostFixName string The name suffixes of the children that hide strategies leave out.
---@field MidLevelEffectPoolName string
---@field MidLevelEffectPostFixName string
---@field mIsOnlyChangeSceneRelease boolean Static. Templates never expire; only a scene change releases them.
FxManager = {}

---Destroys the copies that PreLoadMainRoleFxTemplate has made ready.
function FxManager:ClearMainRoleGameObjectsPool() end

---The bundles of materials and textures that an effect needs, below "effect" and without extension: "Texture/glow_png".
---@param key string An effect's name followed by "_prefab".
---@return Array<string>
function FxManager:GetAllDepenciesByPrefabName(key) end

---The parent of all effects that do not hang on a model.
---@return Transform
function FxManager:GetFxInstanceRoot() end

---Loads an effect before it is needed. True when a load has begun; the callback runs when it ends, even if it fails. False, and no callback, when the effect is there or is being preloaded.
---@param name string As in SceneFxBuildInfo.fxName.
---@param sucCallBack function?
---@param createWeight FxWeight
---@return boolean
function FxManager:PreLoadCommonFxTemplate(name, sucCallBack, createWeight) end

---Loads an effect before it is needed, and keeps one copy ready, which the next effect with that strategy takes. The result and the callback are as for FxManager.PreLoadCommonFxTemplate.
---@param name string
---@param sucCallBack function?
---@param createWeight FxWeight
---@param strategy FxHideStrategy
---@return boolean
function FxManager:PreLoadMainRoleFxTemplate(name, sucCallBack, createWeight, strategy) end

---As with a strategy, for effects that show all their parts (2).
---@param name string
---@param sucCallBack function?
---@param createWeight FxWeight
---@return boolean
function FxManager:PreLoadMainRoleFxTemplate(name, sucCallBack, createWeight) end

---Measures how long each effect of the game takes to copy, and posts the report to the URL.
---@param url string
function FxManager:SendEffectInitMessage(url) end

---Where on a model an effect appears, and whether it follows the model from then on.
---@class FxStickMode : Object
---@field BoneName string
---@field Mode FxStickMode.TStickMode
---@field Offset Vector3
FxStickMode = {}

---Copies the other's values.
---@param other FxStickMode
function FxStickMode:Clone(other) end

---@return FxStickMode
function FxStickMode.New() end

---Returns to mode 14, with which no effect can be attached, without a bone or an offset.
function FxStickMode:Reset() end

---@param mode FxStickMode.TStickMode
---@param boneName string Only for modes on a bone; "" for others.
---@param offset Vector3 From the bone or the model, along its axes if the effect turns with it.
function FxStickMode:Set(mode, boneName, offset) end

---Opens and closes windows for scripts, which name a layout and choose an index to identify the window. A window stays hidden until it is fully loaded, and appears together with those requested at nearly the same time. The manager is a component of the UI root and drives all panels and tweens.
---@class GameUIManager : Behaviour
---@field PreloadCachTime integer Free for scripts; the client does not read it.
---@field ShowWindowSameTimeLimit number Static. A window that is requested within this many seconds of a group's newest window joins that group.
---@field UIPoolSize integer The number of prewarmed widgets of each kind.
---@field activeHeight integer Read-only. A reference height for scripts. Phones and screens of unknown DPI get the design height if they are wider than the design area. The screen's real height in units is UIRoot.activeHeight.
---@field asserUrl string Free for scripts; the client does not read it.
---@field autoGC boolean Free for scripts; the client does not read it.
---@field camera Camera?
---@field height integer Read-only. The design height in units, of which the whole is on the screen.
---@field instance GameUIManager? Static. Read-only.
---@field uiCamera GameObject? The object of the camera that draws the windows.
---@field uiRoot GameObject? The parent of all windows. A script may add widgets of its own, which lie behind the windows.
---@field uiRoot3D GameObject? Free for scripts; the client does not read it.
---@field uiTemplate Transform? The parent of the cached layouts.
---@field width integer Read-only. The design width in units, of which the whole is on the screen.
GameUIManager = {}

---A window that is still loading never appears; if its layout is being downloaded, the log then says "windowList.Count=0", which is no fault. OnWindowClose(panelIndex) is called only if the window's load callback was.
---@param panelIndex integer
function GameUIManager:CloseWindow(panelIndex) end

---Opens a window. The global function OnWindowLoadCallback(panelIndex, window) is called when a script can fill it, usually before this returns, and OnWindowDisplay(panelIndex) when it is visible. The window is a GameObject. Does nothing while the layout for this index is loading. Afterwards, and at once if the layout is cached, it would open a second window: close the first before. A window appears with an alpha of 1, or with the fade for which its load callback has called TweenAlpha.Begin(window, seconds, alpha). For another entrance, such as from a smaller scale, set its first state there, and begin the tween in OnWindowDisplay. A slide of a window with a "side" begins in the load callback.
---@param layout string Its name in "gui/UI".
---@param panelIndex integer A number that the script chooses for it.
---@param timeOut number Seconds for which the layout is cached.
---@param dependAtlas string[]? Atlases of "gui/Atlas" to load before the window opens; null for none. Its sprites' atlases are loaded anyway.
---@param dependIcon string[]? Bundles of "gui/Icon" to load before the window opens; null for none.
function GameUIManager:OpenWindow(layout, panelIndex, timeOut, dependAtlas, dependIcon) end

---The component on each window's root that calls the scripts' display and update callbacks.
---@class GameUIPanelBase : ScriptBehaviour
---@field updateCall function? Called without arguments in each frame while the window is open. Set it in "OnWindowLoadCallback": window:Get("GameUIPanelBase").updateCall = update.
GameUIPanelBase = {}

---The gears that scripts create themselves.
---@class GearsManager : Singleton_GearsManager
GearsManager = {}

---Turns an object into a floor trigger for the main role, the model of entity type 0: a box of 0.5 by 0.5 by 1 units around its position, or larger if the object is scaled. His whole body counts, so a trigger on a low floor also fires when he walks below it. A rider sits above it: scale the object upwards, such as LocalScale 1, 4, 1 for a saddle below 1 unit. Rays hit the box unless go.Layer = 2. A second call replaces the flag and both callbacks, but does not bring back the one step of a call with false.
---@param go GameObject
---@param is_repetion boolean With false, only his first step on it calls "start_callback".
---@param start_callback function? Called when he steps on it.
---@param end_callback function? Called each time he has left it; not when the object is destroyed under him, and while it is inactive only once it is active again.
function GearsManager:CreateTreadAboveGear(go, is_repetion, start_callback, end_callback) end

---Flowers that scripts place one by one and push by map cell. They outlive a scene until GrassManager.ChangeNewScene.
---@class GrassManager : Singleton_GrassManager
GrassManager = {}

---The flowers of a cell bend as far as the force and straighten again.
---@param x integer
---@param y integer
---@param force number 1.2 is a breeze, 2.5 a push.
function GrassManager:AddForce(x, y, force) end

---Removes all flowers. A change of scene keeps them otherwise.
function GrassManager:ChangeNewScene() end

---Puts a flower of random size near a world position, tilted for a 2D map. It belongs to the cell (x, -z), rounded half to even. The game needs the image "misc/textures/flowers.png".
---@param pos Vector3
function GrassManager:CreateGrass(pos) end

---The client calls this at its end.
function GrassManager:OnDestroy() end

---The client calls this in each frame.
function GrassManager:Update() end

---Post-processing in one final draw: bloom, colour lookup, vignette, chromatic aberration, exposure and gamma correction. Add it to the main camera's object, where it also draws the scene HUD, which stays untouched by all of these. Bloom and colour lookup are on at first. Of the bloom, "intensity" is the strength, "threshold" the brightness from which it begins and "softKnee" how softly (each from 0 to 1), "diffusion" how far it spreads (1 to 10), and "anamorphicRatio" whether more upwards (-1) or sideways (1).
---@class HDRHelper : PostProcessBase
---@field OpenAlpha boolean Write-only. The intermediate textures keep the alpha channel.
---@field OpenBloom boolean
---@field OpenChromaticAberration boolean Enabling the component always switches this and the vignette off.
---@field OpenLinear boolean Bloom and exposure are applied in linear light.
---@field OpenLut boolean
---@field OpenVignette boolean
---@field UseHDR boolean The intermediate textures hold values above 1 where the device allows it.
---@field anamorphicRatio number
---@field bloomColor Color
---@field bloomMat Material? The materials of the final draw and of the bloom pyramid; null when their shaders are missing.
---@field ca_intensity number The strength of the chromatic aberration, such as 0.25; at first 0, which shows none.
---@field ca_spectralLut Texture? The colours of the chromatic aberration, from one side of an edge to the other. Destroyed with the component.
---@field defaultLutTex Texture? For scripts to keep a lookup texture in; the component does not read it.
---@field diffusion number
---@field fullscreenTriangle Mesh Static. Read-only.
---@field intensity number
---@field lutMat Material? The materials of the final draw and of the bloom pyramid; null when their shaders are missing.
---@field lutTexBytesPath string Static. The bundle of the lookup table, read when the first component is enabled.
---@field lutTexPngPath string Static. The bundle of the lookup table for a device without half floats.
---@field lutTexture Texture? Static. The lookup table of all instances, loaded when the first one needs it. Each takes it when it is first enabled; to give it another one later, call helper.lutMat:Set("_LutTex", texture).
---@field openNanCheck boolean Replaces NaN values of the camera's image, which the bloom would spread.
---@field postExposure number In stops: 1 is twice as bright.
---@field softKnee number
---@field threshold number
---@field vi_center Vector2
---@field vi_color Color
---@field vi_intensity number
---@field vi_mask Texture?
---@field vi_opacity number
---@field vi_rounded boolean
---@field vi_roundness number
---@field vi_smoothness number
HDRHelper = {}

---Sets the fields that begin with "vi_". It does not switch the vignette on: HDRHelper.OpenVignette does.
---@param center Vector2 0.5, 0.5 is the middle of the screen.
---@param color Color
---@param mode integer 0 darkens towards the edges, 1 where the mask is transparent.
---@param intensity number From 0 to 1. Only for mode 0, like the next two.
---@param smoothness number From 0 to 1.
---@param roundness number From 0, nearly a rectangle, to 1, an ellipse.
---@param opacity number From 0 to 1, for mode 1.
---@param rounded boolean With true, a circle on any screen.
---@param mask Texture? For mode 1.
function HDRHelper:SetVignetteParam(center, color, mode, intensity, smoothness, roundness, opacity, rounded, mask) end

---Animates a UI object's position, rotation, scale and alpha along curves, and then calls a script function once. Used for rising damage numbers, shaking names and camera zooms. The panel update advances all instances before it processes widgets.
---@class HUDText : ScriptBehaviour
---@field animationName string Free for scripts; the client does not read it.
---@field animationStartTime number Free for scripts; the client does not read it.
HUDText = {}

---Captures the start time and start values. Without force, only the first call does.
---@param force boolean
function HUDText:CacheAttr(force) end

---The real time in seconds, which goes on in a pause.
---@return number
function HUDText:GetTime() end

---Plays again from the captured start values, including the callback.
function HUDText:ResetToBegin() end

---Plays again from the captured start values, including the callback.
function HUDText:Restart() end

---Mirrors the X offset from the next update on, also in the object's later animations.
---@param isSymmetricalPlay boolean
function HUDText:ReverseX(isSymmetricalPlay) end

---Called by the client in each frame.
function HUDText.UpdateHudText() end

---Moves the object along curves, beginning with its present position, and then calls back once. It runs in real time, also in a pause. The curves go over the seconds since the start; what has none stays as it is. Another call for the same object takes the place of the first, whose callback never comes, and begins where that has brought it: to repeat a shake, call HUDText.Restart on the result. A widget with UIWidget.SetFollowTarget does not move: animate a child of it.
---@param obj GameObject
---@param duration number Seconds, by which each curve should end.
---@param xOffsetCur Curve? Units to add to the position, relative to the parent; the next two likewise.
---@param yOffsetCur Curve?
---@param zOffsetCur Curve?
---@param xScaleCur Curve? The object's scale, where 1 is normal; the next two likewise.
---@param yScaleCur Curve?
---@param zScaleCur Curve?
---@param xRotationCur Curve? Degrees to add to the rotation; the next two likewise.
---@param yRotationCur Curve?
---@param zRotationCur Curve?
---@param alphaCur Curve? From 0 to 1, for the widget on the object.
---@param camScale Curve? Units to add to the orthographic size of the camera on the object or below it.
---@param cal function? Called without arguments.
---@return HUDText
function HUDText.begin(obj, duration, xOffsetCur, yOffsetCur, zOffsetCur, xScaleCur, yScaleCur, zScaleCur, xRotationCur, yRotationCur, zRotationCur, alphaCur, camScale, cal) end

---Moves the object along curves, beginning with its present position, and then calls back once. It runs in real time, also in a pause. The curves go over the seconds since the start; what has none stays as it is. Another call for the same object takes the place of the first, whose callback never comes, and begins where that has brought it: to repeat a shake, call HUDText.Restart on the result. A widget with UIWidget.SetFollowTarget does not move: animate a child of it.
---@param obj GameObject
---@param duration number Seconds, by which each curve should end.
---@param xOffsetCur Curve? Units to add to the position, relative to the parent; the next two likewise.
---@param yOffsetCur Curve?
---@param zOffsetCur Curve?
---@param scaleCur Curve? The object's scale, where 1 is normal.
---@param xRotationCur Curve? Degrees to add to the rotation; the next two likewise.
---@param yRotationCur Curve?
---@param zRotationCur Curve?
---@param alphaCur Curve? From 0 to 1, for the widget on the object.
---@param cal function? Called without arguments.
---@return HUDText
function HUDText.begin(obj, duration, xOffsetCur, yOffsetCur, zOffsetCur, scaleCur, xRotationCur, yRotationCur, zRotationCur, alphaCur, cal) end

---Moves the object along curves, beginning with its present position, and then calls back once. It runs in real time, also in a pause. The curves go over the seconds since the start; what has none stays as it is. Another call for the same object takes the place of the first, whose callback never comes, and begins where that has brought it: to repeat a shake, call HUDText.Restart on the result. A widget with UIWidget.SetFollowTarget does not move: animate a child of it.
---@param obj GameObject
---@param duration number Seconds, by which each curve should end.
---@param xOffsetCur Curve? Units to add to the position, relative to the parent; the next two likewise.
---@param yOffsetCur Curve?
---@param zOffsetCur Curve?
---@param scaleCur Curve? The object's scale, where 1 is normal.
---@param xRotationCur Curve? Degrees to add to the rotation; the next two likewise.
---@param yRotationCur Curve?
---@param zRotationCur Curve?
---@param alphaCur Curve? From 0 to 1, for the widget on the object.
---@param camScale Curve? Units to add to the orthographic size of the camera on the object or below it.
---@param cal function? Called without arguments.
---@return HUDText
function HUDText.begin(obj, duration, xOffsetCur, yOffsetCur, zOffsetCur, scaleCur, xRotationCur, yRotationCur, zRotationCur, alphaCur, camScale, cal) end

---Moves the object along curves, beginning with its present position, and then calls back once. It runs in real time, also in a pause. The curves go over the seconds since the start; what has none stays as it is. Another call for the same object takes the place of the first, whose callback never comes, and begins where that has brought it: to repeat a shake, call HUDText.Restart on the result. A widget with UIWidget.SetFollowTarget does not move: animate a child of it.
---@param obj GameObject
---@param duration number Seconds, by which each curve should end.
---@param xCur Curve? Units to add to the position, relative to the parent; the next one likewise.
---@param yCur Curve?
---@param scaleCur Curve? The object's scale, where 1 is normal.
---@param alphaCur Curve? From 0 to 1, for the widget on the object.
---@param cal function? Called without arguments.
---@return HUDText
function HUDText.begin(obj, duration, xCur, yCur, scaleCur, alphaCur, cal) end

---Moves the object along curves, beginning with its present position, and then calls back once. It runs in real time, also in a pause. The curves go over the seconds since the start; what has none stays as it is. Another call for the same object takes the place of the first, whose callback never comes, and begins where that has brought it: to repeat a shake, call HUDText.Restart on the result. A widget with UIWidget.SetFollowTarget does not move: animate a child of it.
---@param obj GameObject
---@param duration number Seconds, by which each curve should end.
---@param xCur Curve? Units to add to the position, relative to the parent; the next one likewise.
---@param yCur Curve?
---@param camScale Curve? Units to add to the orthographic size of the camera on the object or below it.
---@param cal function? Called without arguments.
---@return HUDText
function HUDText.begin(obj, duration, xCur, yCur, camScale, cal) end

---Stops where it is, without the callback.
function HUDText:stop() end

---Graphics quality levels and device capabilities. Scripts choose the level and supply a QualityInfo for each; this class applies them.
---@class HardWareQuality : Object
---@field cpuCores integer Static.
---@field deviceModel string Static.
---@field graphicsDeviceName string Static.
---@field graphicsDeviceVersion string Static.
---@field graphicsMemorySize integer Static. Megabytes.
---@field graphicsPixelFillrate integer Static. Always 0.
---@field mHighQuality HardWareQuality.QualityInfo Static.
---@field mLowQuality HardWareQuality.QualityInfo Static.
---@field mMediumQuality HardWareQuality.QualityInfo Static.
---@field processorCount integer Static.
---@field processorFreq number Static. The highest frequency in kilohertz / 1024, which the log calls MHz.
---@field processorType string Static.
---@field supportImageEffects boolean Static. Always true: the engine requires it.
---@field supportRenderTexture boolean Static. Always true: the engine requires it.
---@field supportRenderTextureARGBHalf boolean Static.
---@field supportRenderTextureDefaultHDR boolean Static.
---@field supportRenderTextureRGB111110Float boolean Static.
---@field supportStencilBuffer integer Static.
---@field supportTextureRGBAHalf boolean Static.
---@field systemMemorySize integer Static. Megabytes.
HardWareQuality = {}

---The text that HardWareQuality.PrintDeviceInfo logs.
---@return string
function HardWareQuality.GetDeviceHareWareInfo() end

---@return integer
function HardWareQuality.GetFirstQualityLevel() end

---For scripts: the client does not use it.
---@return integer
function HardWareQuality.GetGCWeightThreshold() end

---Scene materials prepared per frame.
---@return integer
function HardWareQuality.GetParseSceneMatCntPerFrame() end

---The number of particle systems from which on new effects are left out, unless they must be shown.
---@return integer
function HardWareQuality.GetParticleBalanceCount() end

---@return integer
function HardWareQuality.GetPlayerQualityLevel() end

---The settings of the current level.
---@return HardWareQuality.QualityInfo
function HardWareQuality.GetQualityInfo() end

---For scripts: nothing applies it. Set EbonEngine.Application.TargetFrameRate.
---@return integer
function HardWareQuality.GetTargetFrameRate() end

---Called by the client at its start.
function HardWareQuality.Init() end

---@return HardWareQuality
function HardWareQuality.New() end

---Logs the fields of this class about the device.
function HardWareQuality.PrintDeviceInfo() end

---Sets the main camera's far plane and per-layer cull distances, as HardWareQuality.SetPlayerQualityLevel does.
function HardWareQuality.SetCameraQuality() end

---Only stores the level that was first chosen for the device.
---@param level integer 0 low, 1 medium, 2 high, 3 movie.
function HardWareQuality.SetFirstQualityLevel(level) end

---Takes effect with the next HardWareQuality.SetPlayerQualityLevel.
---@param info HardWareQuality.QualityInfo
function HardWareQuality.SetHighQualityInfo(info) end

---Takes effect with the next HardWareQuality.SetPlayerQualityLevel.
---@param info HardWareQuality.QualityInfo
function HardWareQuality.SetLowQualityInfo(info) end

---Takes effect with the next HardWareQuality.SetPlayerQualityLevel.
---@param info HardWareQuality.QualityInfo
function HardWareQuality.SetMediumQualityInfo(info) end

---Only stores the number: the engine shades with one light.
---@param count integer
function HardWareQuality.SetPixelLightCount(count) end

---Applies a level to the engine and the main camera: its QualityInfo decides how far the camera sees. The default is for 3D scenes, and hides a 2D map: there, first set the QualityInfo.mCameraClipFar to 300 and the five cull distances to 0.
---@param level integer 0 low, 1 medium, 2 high, 3 movie, which has the settings of high.
function HardWareQuality.SetPlayerQualityLevel(level) end

---Only stores the engine's level; see HardWareQuality.SetPlayerQualityLevel.
---@param level integer
function HardWareQuality.SetQualitySetting(level) end

---Screen refreshes for each frame; 0 does not wait for the screen.
---@param count integer
function HardWareQuality.SetvSyncCount(count) end

---Whether baked models can be used. They need CommonConst.OpenAnimationInstance, which a game sets in "main.lua": the first result is kept for the whole run.
---@return boolean
function HardWareQuality.SupportAnimationInstance() end

---Always true.
---@return boolean
function HardWareQuality.SupportImageEffects() end

---Always true.
---@return boolean
function HardWareQuality.SupportStencilBuffer() end

---The settings of one quality level. Times are in seconds, distances in world units from the main camera. A cull distance is that of a layer; 0 shows the layer up to QualityInfo.mCameraClipFar.
---@class HardWareQuality.QualityInfo : Object
---@field mCameraClipFar number
---@field mFxTemplateLiveTime number Effect templates: "mFxUpdateFrequency" is the interval between two sweeps, "mFxTemplateLiveTime" the lifetime of an unused one.
---@field mFxUpdateFrequency number Effect templates: "mFxUpdateFrequency" is the interval between two sweeps, "mFxTemplateLiveTime" the lifetime of an unused one.
---@field mGCWeightThreshold integer For scripts only.
---@field mMemoryBaselineRatio number For scripts only.
---@field mMemoryVailRatio number For scripts only.
---@field mMonsterLayerCullDistance number
---@field mNPCLayerCullDistance number
---@field mObjectLayerClipDistance number Of the layer "ItemObject".
---@field mParticleBalanceCount integer As HardWareQuality.GetParticleBalanceCount tells.
---@field mPlayerCount integer For scripts only.
---@field mPlayerWingCount integer For scripts only.
---@field mSceneEffectAoiRadis Array<number>|number[] For scripts only.
---@field mSceneEffectCount integer For scripts only.
---@field mStaticEffectLayerCullDistance number Of the layer "Effect".
---@field mTargetFrameRate integer For scripts only: see HardWareQuality.GetTargetFrameRate.
---@field mTerrainLayerCullDistance number
---@field mUpdateFrequency number The pool of inactive scene objects: "mUpdateFrequency" is the interval between two sweeps, "mWornTime" the lifetime of an unused one.
---@field mWornTime number The pool of inactive scene objects: "mUpdateFrequency" is the interval between two sweeps, "mWornTime" the lifetime of an unused one.
HardWareQuality.QualityInfo = {}

---@return HardWareQuality.QualityInfo
function HardWareQuality.QualityInfo.New() end

---Sends the game server a message without fields every 8 seconds, even while the main thread is busy. Scripts start and stop it; after its lifetime it stops by itself.
---@class HeartbeatThread : Singleton_HeartbeatThread
---@field heartbeat_lifetime integer Static. In seconds, for the next start. 0 means half an hour.
HeartbeatThread = {}

---True while it runs.
---@return boolean
function HeartbeatThread:GetHBThreadState() end

---Does nothing while it runs: for a new connection call HeartbeatThread.Stop first.
---@param msg_type integer
---@param net_id integer The connection, as NetManager.ConnectAsyn returned it.
function HeartbeatThread:Run(msg_type, net_id) end

---The lifetime is HeartbeatThread.heartbeat_lifetime here too.
---@param msg_type integer
---@param net_id integer
---@param lifetime integer
function HeartbeatThread:Run(msg_type, net_id, lifetime) end

function HeartbeatThread:Stop() end

---A reusable HTTP request that a script configures and sends. Each reply goes to the callback that was set when its request was sent: a code (1 for the status 200, otherwise -1), the reply or the error as a text, its length, and a flag that is false when a file could not be fetched.
---@class HttpManager : Object
HttpManager = {}

---Makes the host send a GET request, without time-out, attempts or a file. Its reply comes like any other, but the text of a failure is empty.
function HttpManager:AsyncHttpGetRequest() end

---Sends the request, whose reply comes in a later frame. As many run at a time as "http_thread" in "engineconfig.lua" says, at first 6: while that many servers are silent, the others wait.
function HttpManager:AsyncHttpRequest() end

---@return boolean
function HttpManager:GetIsPost() end

---@param key string
---@return string
function HttpManager:GetUploadFilePathByKey(key) end

---@return string
function HttpManager:GetUrl() end

---@return HttpManager
function HttpManager.New() end

---@param callBack function? Called as callBack(code, text, length, flag): see the class. One that mentions this object keeps it alive: SetCallBackFunc(nil) in the last reply frees both.
function HttpManager:SetCallBackFunc(callBack) end

---How long the server may be silent, in each attempt; 0 means 15 seconds.
---@param seconds integer
function HttpManager:SetConnectTimeOut(seconds) end

---Of the file to upload, such as "image/png".
---@param type string?
function HttpManager:SetContentType(type) end

---Where HttpManager.SetWriteFileMode saves the reply: a folder below the writable one, made if it is missing.
---@param path string?
function HttpManager:SetDownloadPath(path) end

---True sends the parameters as a form, false (as at first) in the URL.
---@param isPost boolean
function HttpManager:SetIsPost(isPost) end

---Has no effect: all requests share one queue.
---@param priority integer
function HttpManager:SetLoadPriority(priority) end

---Setting a parameter again keeps its position. In a GET request "+" and "%" are sent as they are, so escape them yourself ("%2B", "%25"), and the URL must not have a "?" of its own.
---@param key string?
---@param value string?
function HttpManager:SetParams(key, value) end

---The number of attempts; 1 unless set.
---@param count integer
function HttpManager:SetRetryCount(count) end

---@param name string? The form's field for the file.
---@param path string? Relative to the writable folder, or a full path.
function HttpManager:SetUpLoadPath(name, path) end

---Only stores a path for scripts; HttpManager.SetUpLoadPath chooses the file to upload.
---@param key string
---@param path string
function HttpManager:SetUploadFilePath(key, path) end

---@param url string?
function HttpManager:SetUrl(url) end

---The reply is saved under the last segment of the URL, in the folder of HttpManager.SetDownloadPath. The callback then gets this name as its text.
---@param writeFile boolean
function HttpManager:SetWriteFileMode(writeFile) end

---Posts the file of HttpManager.SetUpLoadPath with the parameters. A failure is only logged, and the callback never comes: UploadFile.StartUploadFile tells it.
function HttpManager:StartToUploadFile() end

---Base of the full-screen effects on a camera: one shader, a material that lives from its first use until the component is disabled, and a start check that disables an effect which the device cannot run.
---@class ImageEffectBase : ScriptBehaviour
---@field shader Shader?
ImageEffectBase = {}

---Opens and closes the screen effects of the main camera. An effect is a component that is added when it is first opened and stays on the camera, disabled, after it is closed. Without a main camera every operation does nothing. The first main camera counts until it is destroyed, also for captures, shadows, rain and snow: move it rather than switch to another.
---@class ImageEffectManager : Object
ImageEffectManager = {}

---Lets the bright parts of the image glow.
---@param open boolean
---@param _resolution integer 1 is finer than 0, and slower.
---@param _blurType integer 1 is faster than 0.
---@param _threshold number The brightness from which they glow, from 0 to 1, such as 0.55.
---@param _intensity number Such as 2.
---@param _blurSize number Such as 1.
---@param _iterations integer Each makes the glow wider, such as 3.
function ImageEffectManager.BloomEffect(open, _resolution, _blurType, _threshold, _intensity, _blurSize, _iterations) end

---@param open boolean
function ImageEffectManager.BlurScreenEffect(open) end

---Turns the screen gray and back.
---@param deltaTime number The seconds of a flash. Of two, the first takes half as long.
---@param intensity number The brightness of the gray; 1 is that of the image.
---@param flashTwice boolean
function ImageEffectManager.FadeInGrayScreenEffect(deltaTime, intensity, flashTwice) end

---The main camera, cached until it is destroyed: it is also returned while it is disabled.
---@return Camera?
function ImageEffectManager.GetMainCamera() end

---@return GameObject?
function ImageEffectManager.GetMainCameraGameObject() end

---Turns the screen gray until it is closed, or a flash of ImageEffectManager.FadeInGrayScreenEffect has ended.
---@param open boolean
function ImageEffectManager.GrayScreenEffect(open) end

---@return boolean
function ImageEffectManager.IsCameraMainValid() end

---Lets the air shimmer where objects of the layer "AirWall" (22) are on the screen. It ends by itself.
---@param open boolean
---@param distortTimeFactor number How fast it moves, in screens per second, such as 0.15.
---@param distortStrength number By how much the image shifts, in screens, such as 0.01.
---@param delayTime number Seconds until it begins.
---@param duration number Seconds until it ends.
---@param useAlphaMask boolean With true, it is as strong as the objects are opaque.
---@param noiseTexture string? The texture NAME in "bundles/model/auxTexture/commonTexture/NAME.bundle". Without it nothing shimmers.
---@param maskDownSample number How many times smaller than the screen the objects are drawn for it, such as 4.
---@param mainDownSample number How many times smaller the image is meanwhile; 1 keeps it sharp.
function ImageEffectManager.MaskScreenDistortionEffect(open, distortTimeFactor, distortStrength, delayTime, duration, useAlphaMask, noiseTexture, maskDownSample, mainDownSample) end

---The blur starts after the delay, so with a delay of 0 it never starts.
---@param open boolean
---@param downSampleCount integer How many times smaller than the screen the blur is computed, such as 4.
---@param SampleDist number The length of the streaks, such as 0.26.
---@param SampleStrength number Such as 2.9.
---@param lastTime number Seconds until it fades.
---@param delayTime number Seconds until it starts, such as 0.02.
---@param callBack function? Called when it has faded, and not when it is closed or another takes its place before.
---@return MotionBlurScreenEffect?
function ImageEffectManager.MotionBlurScreenEffect(open, downSampleCount, SampleDist, SampleStrength, lastTime, delayTime, callBack) end

---@return ImageEffectManager
function ImageEffectManager.New() end

---For developers: a button that colours all textures by the size in which they are drawn.
---@param open boolean
function ImageEffectManager.OpenMipMapVisual(open) end

---For developers: the brighter a pixel, the more often it is drawn. After closing, the camera goes on clearing to transparent black: set its Clear and Background again.
---@param open boolean
function ImageEffectManager.OpenOverDrawMode(open) end

---A ring that bends the image as it spreads. It starts after the delay, so with a delay of 0.01 seconds or less it never starts.
---@param open boolean
---@param center Vector2 From 0, 0 at the lower left of the screen to 1, 1.
---@param deltaValue number By how much its radius grows in the first frame, in screen widths, such as 0.01. It grows faster later.
---@param maxValue number The radius at which it ends, such as 1.34.
---@param waveSize number The width of the ring in screen widths, such as 0.3.
---@param delayTime number Seconds, such as 0.02.
---@param endCallBack function? Called at its end, and not when it is closed or another takes its place before.
function ImageEffectManager.ScreenDistortionEffect(open, center, deltaValue, maxValue, waveSize, delayTime, endCallBack) end

---As ImageEffectManager.ScreenDistortionEffect, but cheaper, with a coarser image. With a delay of 0 it never starts.
---@param open boolean
---@param center Vector2 From 0, 0 at the lower left of the screen to 1, 1.
---@param curValue number The radius at first, such as 0.1.
---@param deltaValue number By how much its radius grows in the first frame, in screen widths, such as 0.01.
---@param maxValue number The radius at which it ends, such as 1.34.
---@param waveSize number The width of the ring in screen widths, such as 0.3.
---@param delayTime number Seconds, such as 0.02.
---@param sampleCnt number How many times smaller than the screen the image is meanwhile, such as 2.
---@param endCallBack function? Called at its end, and not when it is closed or another takes its place before.
function ImageEffectManager.ScreenDistortionEffect2(open, center, curValue, deltaValue, maxValue, waveSize, delayTime, sampleCnt, endCallBack) end

---As ImageEffectManager.ScreenDistortionEffect, but cheaper, with a coarser image. With a delay of 0 it never starts.
---@param open boolean
---@param center Vector2 From 0, 0 at the lower left of the screen to 1, 1.
---@param deltaValue number By how much its radius grows in the first frame, in screen widths, such as 0.01.
---@param maxValue number The radius at which it ends, such as 1.34.
---@param waveSize number The width of the ring in screen widths, such as 0.3.
---@param delayTime number Seconds, such as 0.02.
---@param endCallBack function? Called at its end, and not when it is closed or another takes its place before.
function ImageEffectManager.ScreenDistortionEffect2(open, center, deltaValue, maxValue, waveSize, delayTime, endCallBack) end

---Rings that run through the image until it is closed.
---@param open boolean
---@param sampleCnt number How many times smaller than the screen the image is meanwhile; 1 keeps it sharp.
---@param center Vector2 From 0, 0 at the lower left of the screen to 1, 1.
---@param distanceFactor number How close the rings are, in radians per screen height, such as 60.
---@param timeFactor number How fast they run, in radians per second. Below 0, such as -8, they run outwards.
---@param totalFactor number By how much they shift the image, in hundredths of its height, such as 1.
---@param waveWidth number How far they reach, in screen heights.
function ImageEffectManager.ScreenWaveEffect(open, sampleCnt, center, distanceFactor, timeFactor, totalFactor, waveWidth) end

---Counts the start delays down. The main component calls this once per frame.
function ImageEffectManager.Update() end

---Destroys the main camera's effects that derive from ImageEffectBase: gray, blur, motion blur, bloom and the first kind of shock wave. One can be opened again in the same frame.
function ImageEffectManager.clearEffect() end

---Lets the player pick or take a photo through the host, resizes it, and shows it in the game.
---@class ImagePicker : Singleton_ImagePicker
ImagePicker = {}

---Called with the host's result.
---@param file_name string?
function ImagePicker:OnPickFinish(file_name) end

---As ImagePicker.OpenPhotoLibrary. A desktop has no camera, so the callback gets false.
---@param callback function?
---@return boolean
function ImagePicker:OpenCamera(callback) end

---The callback gets true and the full path of a copy in the cache folder, or false when the player has chosen nothing.
---@param callback function?
---@return boolean
function ImagePicker:OpenPhotoLibrary(callback) end

---Null for a missing file; blank if it cannot be decoded. The caller destroys the texture.
---@param fileName string Relative to the writable folder, or a full path.
---@return Texture?
function ImagePicker:ReadFileByPath(fileName) end

---Shows an image in a widget when it has been loaded. Once a script has read the widget's mainTexture, the image stays in memory, 100 MB for 12 megapixels, until EbonEngine.EngineObject.Destroy(texture).
---@param fileName string An HTTP or file URL.
---@param tx UITexture?
function ImagePicker:ReadFileByWWW(fileName, tx) end

---As ImagePicker.ReadFileByWWW. The callback runs once the widget shows the image, and not at all on failure or if the widget has got another picture meanwhile.
---@param fileName string
---@param tx UITexture?
---@param callback function?
function ImagePicker:ReadFileByWWWCallback(fileName, tx, callback) end

---Writes a JPEG copy that fits the size. Both names are appended to ImagePicker.getTempPath as they are, so they must begin with "/".
---@param src_file string
---@param dest_file string
---@param width integer The copy is at most that wide; a smaller image keeps its size.
---@param height integer
---@param quality integer From 0 to 100.
---@return boolean False for a file that cannot be read or written.
function ImagePicker:ResizeJpegImage(src_file, dest_file, width, height, quality) end

---The cache folder.
---@return string
function ImagePicker:getTempPath() end

---Passes touches on the scene to scripts and tells them where a screen point lands on the terrain. The touches are caught by an invisible widget below all others, so it gets whatever no window takes. Positions are screen pixels.
---@class InputEventManager : Singleton_InputEventManager
---@field onClick function? Gets the position.
---@field onDrag function? Gets the position and the distance since the last call.
---@field onDragEnd function? Gets the position.
---@field onDragStart function? Gets the position.
---@field onPress function? Gets the position.
---@field onRelease function? Gets the position.
---@field onScroll function? Gets the turn of the wheel or the change of a pinch, which begins when both fingers have moved.
---@field onSlide function? Never called.
InputEventManager = {}

---@return Vector3
function InputEventManager:GetAcceleration() end

---The point of the ground under a screen point, in the world; zero when there is none. The ground has a collider and is on the layer "Terrain" (12). A 2D map has no such ground.
---@param screenPoint Vector3
---@return Vector3
function InputEventManager:GetHitTerrianPos(screenPoint) end

---Also creates the catching widget when there is none.
---@return InputEventManager
function InputEventManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return InputEventManager?
function InputEventManager.GetInstance(i) end

---The first walkable terrain point on the line from a screen point back to a world position and beyond it; zero when there is none. The screen point itself is not tried. It needs ground as InputEventManager.GetHitTerrianPos does, and the scene's grid.
---@param source Vector3 In the world, such as the player's place.
---@param target Vector3 In screen pixels.
---@return Vector3
function InputEventManager:GetNearnestAvailablePos(source, target) end

---Whether the last InputEventManager.GetHitTerrianPos hit the terrain. Always false after InputEventManager.GetNearnestAvailablePos.
---@return boolean
function InputEventManager:IsCanReach() end

---The client calls this in each frame. The back key asks the host for its exit dialog, unless a text field or an open list had the key when it went down.
---@param deltaTime number
function InputEventManager:OnUpdate(deltaTime) end

---The function is never called: ask Input.GetKeyDown and its like in "update".
---@param key KeyCode
---@param function_ function?
function InputEventManager:RegisterKeyDownBind(key, function_) end

---The function is never called: ask Input.GetKeyDown and its like in "update".
---@param key KeyCode
---@param function_ function?
function InputEventManager:RegisterKeyPressBind(key, function_) end

---The function is never called: ask Input.GetKeyDown and its like in "update".
---@param key KeyCode
---@param function_ function?
function InputEventManager:RegisterKeyUpBind(key, function_) end

---The place of the mouse pointer, pressed or not, or of the last touch, from the lower left.
---@return Vector2
function InputEventManager:getTouchPos() end

---The client's log, for scripts and native code, on any thread. Each line goes to the engine's console and, depending on the switches, to the daily log file. Errors also go to the alert callback. Logging never throws. A warning or error that comes in every frame is written once, and then counted.
---@class JLog : Object
---@field m_log_by_agent boolean Static. Lines go to the companion library's log manager.
---@field m_log_by_stream_write boolean Static. Writes timestamped lines directly to the daily file.
---@field m_out_to_console boolean Static. Only stored for scripts: the console gets every line regardless.
---@field m_out_to_file boolean Static. The master switch for file output.
---@field m_up_bug_log_level boolean Static. Makes JLog.LogWarningOrError log errors instead of warnings.
JLog = {}

---Logs to files only. A message containing "LuaLog" is not a format string: its arguments are appended.
---@param level LogManagerInterface.LogLevel
---@param content string?
---@param ... any
function JLog.DebugLog(level, content, ...) end

---As JLog.Log, at any level.
---@param level LogManagerInterface.LogLevel
---@param content string?
---@param ... any
function JLog.EngineLog(level, content, ...) end

---Writes a line, with {0}, {1} and so on replaced by the arguments. The other functions do that too.
---@param content string?
---@param ... any
function JLog.Log(content, ...) end

---Logs to files only, and only after StatHelper.Instance:SetOpenLogDebug(true).
---@param content string?
---@param ... any
function JLog.LogDebug(content, ...) end

---As JLog.Log.
---@param content string?
---@param ... any
function JLog.LogEditor(content, ...) end

---Also uploads the text, where the settings say so. The error box only shows what comes through JLog.LuaLog.
---@param content string?
---@param ... any
function JLog.LogError(content, ...) end

---A warning that begins with "TestTag: ".
---@param content string?
---@param ... any
function JLog.LogTest(content, ...) end

---@param content string?
---@param ... any
function JLog.LogWarning(content, ...) end

---As JLog.LogWarning.
---@param content string?
---@param ... any
function JLog.LogWarningEditor(content, ...) end

---A warning, or an error if JLog.m_up_bug_log_level is set.
---@param content string?
---@param ... any
function JLog.LogWarningOrError(content, ...) end

---Writes a line as one of the scripts. The text is taken as it is.
---@param level LogManagerInterface.LogLevel
---@param content string?
function JLog.LuaLog(level, content) end

---@return JLog
function JLog.New() end

---Called by the client at its start. Saves the previous run's log file and opens this run's. Later calls do nothing, except after JLog.QuitGame, when they continue this run's file.
---@param record_level integer
function JLog.OpenLog(record_level) end

---Logs to the daily file only, and only if JLog.m_log_by_stream_write is set.
---@param loginfo string?
function JLog.PerformanceLog(loginfo) end

---The same, with {0}, {1} and so on replaced by the arguments.
---@param loginfo string?
---@param ... any
function JLog.PerformanceLog(loginfo, ...) end

---Logs to the daily file only, and only if JLog.m_log_by_stream_write is set.
---@param level LogManagerInterface.LogLevel
---@param content string?
---@param ... any
function JLog.PerformanceLog(level, content, ...) end

---Shuts down the log manager. Later lines still reach the console, and the daily file if it is written directly.
function JLog.QuitGame() end

---Makes its object a horizontal mirror. Just before the main camera draws the object, the objects whose shaders have the tag "Mirror", such as J/Character/Lit, are rendered mirrored into a small texture, which the object's materials get as "_ReflectionTex": J/Scene/MirrorFloor shows it. Other cameras see no reflection, except from the main camera's place, as for a photo.
---@class JReflection : ScriptBehaviour
---@field m_ClipPlaneOffset number How far the mirror plane lies above the object, in world units.
---@field m_DisablePixelLights boolean
---@field m_ReflectLayers integer The mask of the layers that are reflected; "Terrain" never is.
---@field m_TextureSize integer Width and height of the reflection in pixels.
---@field openReflection boolean Static. While it is false, components that start disable themselves; they stay so when it turns true.
JReflection = {}

---Destroys the texture and the cameras; the next reflection makes new ones.
function JReflection:DestroyMirrorObjects() end

---Does nothing unless the main camera is rendering.
function JReflection:RenderReflection() end

---The sections of one key in one frame.
---@class KeyData : Object
---@field count integer
---@field profilerList List<UIProfiler.ProfilerInfo>|UIProfiler.ProfilerInfo[]
---@field total number Milliseconds.
KeyData = {}

---@return KeyData
function KeyData.New() end

---Resource packs per player level, which the scripts download while the game runs. The scripts decide which and when; this class downloads, verifies and extracts them. Each request calls its callback once.
---@class LevelZipManager : Singleton_LevelZipManager
LevelZipManager = {}

---Downloads a pack to the writable folder. The callback gets the request id, the name, the bytes written and a success flag. Requests for the same pack share one download. Fails in a game that has made no update check.
---@param name string The pack's path on the update server and in the writable folder.
---@param md5 string
---@param callback function?
---@return integer The request id.
function LevelZipManager:DownloadLevelZip(name, md5, callback) end

---Extracts downloaded packs. The callback gets a success flag. Only files that the remote list shows to be outdated are written.
---@param list string[] Their names, as given to LevelZipManager.DownloadLevelZip.
---@param callback function?
---@return integer A number for LevelZipManager.GetUnzipBytes.
function LevelZipManager:ExtractZip(list, callback) end

---The cached list of packs, or else the server's. The callback gets the text and a success flag.
---@param callback function?
function LevelZipManager:GetAvailableZip(callback) end

---Always 0.
---@param id integer
---@return integer
function LevelZipManager:GetByteDownloaded(id) end

---The scripts' own record of installed packs; empty until one is saved.
---@return string
function LevelZipManager:GetLocalPackInfo() end

---How many bytes of the current extraction have been written so far.
---@param id integer
---@return integer
function LevelZipManager:GetUnzipBytes(id) end

---Replaces the list that LevelZipManager.GetAvailableZip returns.
---@param json string?
function LevelZipManager:SaveAvailableJson(json) end

---Replaces the list that LevelZipManager.GetAvailableZip returns.
---@param text string
function LevelZipManager:SaveAvailableJson(text) end

---@param text string
function LevelZipManager:SaveLocalPackInfo(text) end

---Stores how much of the game is installed, for later runs too. 40 stands for all: then nothing more is downloaded while the player plays.
---@param level integer
function LevelZipManager:SetLocalLevel(level) end

---True cancels the extraction after the current file, and those that wait. Their callbacks get false.
---@param flag boolean
function LevelZipManager:StopZipFile(flag) end

---The device's position from the host, as latitude and longitude in degrees. A desktop has no such service: its position is always 0, 0, and never changes.
---@class LocationService : Singleton_LocationService
LocationService = {}

---@return LocationService
function LocationService.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return LocationService?
function LocationService.GetInstance(i) end

---The function gets the latitude and longitude, but only while the game calls LocationService.update.
---@param callback function?
function LocationService:SetCallBack(callback) end

---Clears the current callback; the argument is ignored.
---@param callback function?
function LocationService:UnsetCallBack(callback) end

---As LocationService.update.
function LocationService:_update() end

---In metres.
---@param pa Vector2
---@param pb Vector2
---@return number
function LocationService:calcGPSDistance(pa, pb) end

---@return number
function LocationService:getGPSLatitude() end

---@return Vector2
function LocationService:getGPSLocation() end

---@return number
function LocationService:getGPSLongitude() end

---Always true as well, so it tells nothing.
---@return boolean
function LocationService:isLocatingDenied() end

---Always true: the host asks the player for permission itself.
---@return boolean
function LocationService:isLocatingPermitted() end

function LocationService:startUpdatingLocation() end

function LocationService:stopUpdatingLocation() end

---Call this in every frame after LocationService.startUpdatingLocation. It reports each new position once.
function LocationService:update() end

---Anti-aliasing, bloom and colour grading of the camera to whose object it is added. Only the grading is off at first: call LutMapping.SetLut and lut:OpenLut(true). The fields of the bloom are those of HDRHelper.
---@class LutMapping : PostProcessBase
---@field anamorphicRatio number
---@field bloomColor Color
---@field bloomMat Material? Null when its shader is missing; its step is then left out.
---@field colorGradingmat Material? Null when its shader is missing; its step is then left out.
---@field diffusion number
---@field doHdr boolean The bloom holds light above 1 where the device allows it.
---@field fullscreenTriangle Mesh Static. Read-only.
---@field fxaaHigh boolean Setting it always makes a new LutMapping.fxaaMat.
---@field fxaaMat Material? Null when its shader is missing; its step is then left out.
---@field fxaaRuduce number Has no effect.
---@field intensity number
---@field mat_copy Material? Null when its shader is missing; its step is then left out.
---@field mat_uber Material? Has no effect.
---@field mfxaaHigh boolean Set LutMapping.fxaaHigh instead.
---@field openBloom boolean
---@field openFXAA boolean
---@field openLut boolean What the last LutMapping.OpenLut has set. Writing it changes nothing.
---@field openNanCheck boolean As in HDRHelper.
---@field softKnee number
---@field threshold number
LutMapping = {}

---Records the bloom pyramid and the grading draw. A null destination is the camera's image.
---@param source Texture
---@param destination RenderTexture?
function LutMapping:Bloom(source, destination) end

---For all cameras with this component.
---@param open boolean
function LutMapping:OpenBloom(open) end

---Switches the grading by LutMapping.SetLut, for all cameras with this component.
---@param open boolean
function LutMapping:OpenLut(open) end

---@param texture Texture? From SyncResLoader.LoadTextureFromBundle. The packer makes it from the line "lut NAME texture" of a bundle.
function LutMapping:SetLut(texture) end

---The pathfinding API for scripts and the scene: the current map's grids, dynamic blocks, path searches and straight-line tests. Positions are grid coordinates, truncated to get the cell.
---@class MapInstance : Singleton_MapInstance
---@field m_area_no_info Array<Array<integer>>?|string[]? The area number of each cell, 0 for none; null until the first map is installed.
---@field resultPathList List<AStarPoint>|AStarPoint[] The corners of the last path that a script requested, from the end to the start.
MapInstance = {}

---Clears the area numbers and makes room for maps up to this size. Installing a map does so when it needs more.
---@param maxWidth integer
---@param maxHeight integer
function MapInstance:AllocNewArray(maxWidth, maxHeight) end

---As MapInstance.FindStraightEnd, through jump areas and between two blocked cells too.
---@param player_pos Vector2
---@param dir Vector2 Of any length: only the direction counts.
---@param max_distance number
---@param use_orignal boolean Ignores the blocks of doors, lifts and SetBlock.
---@return Vector2
function MapInstance:CorvidFindStraightEnd(player_pos, dir, max_distance, use_orignal) end

---As FindWay, with diagonal steps between two blocked cells.
---@param start Vector2
---@param end_ Vector2
---@param range number
---@param use_orignal boolean
---@return boolean
function MapInstance:CorvidFindWay(start, end_, range, use_orignal) end

---As FindWay, with diagonal steps between two blocked cells.
---@param start AStarPoint
---@param end_ AStarPoint
---@param inflex_vec table
---@param range number
---@param use_orignal boolean
---@return boolean
function MapInstance:CorvidFindWay(start, end_, inflex_vec, range, use_orignal) end

---@param start AStarPoint
---@param end_ AStarPoint
---@param inflex_vec AStarPoint[]
---@param range number
---@param use_orignal boolean
---@return boolean
function MapInstance:CorvidFindWay(start, end_, inflex_vec, range, use_orignal) end

---MapInstance.CorvidIsStraightLine and MapInstance.CorvidFindStraightEnd in one.
---@param start_point Vector2
---@param dir Vector2 Of any length: only the direction counts.
---@param max_distance number
---@param use_orignal boolean Ignores the blocks of doors, lifts and SetBlock.
---@param last_valid_point any A placeholder for a further result.
---@return boolean
---@return Vector2 last_valid_point
function MapInstance:CorvidHandleStraightLine(start_point, dir, max_distance, use_orignal, last_valid_point) end

---Whether no cell on the line is blocked.
---@param start_point Vector2
---@param end_point Vector2
---@param use_orignal boolean Ignores the blocks of doors, lifts and SetBlock.
---@return boolean
function MapInstance:CorvidIsStraightLine(start_point, end_point, use_orignal) end

---As MapInstance.CreateZoneInfo, which comes first, for the area number of each cell.
---@param mem_mask string[]?
---@param mask_width integer
---@param mask_height integer
function MapInstance:CreateAreaNoInfo(mem_mask, mask_width, mask_height) end

---Installs a grid of zones: for each column a string or table with a byte for each cell. The client does so for each map that it loads. Clears dynamic blocks and area numbers, and makes obstruction areas passable.
---@param mem_mask string[]
---@param mask_width integer
---@param mask_height integer
function MapInstance:CreateZoneInfo(mem_mask, mask_width, mask_height) end

---Plans a route with walks and jumps. One that ends within two cells of a jump's start also takes that jump. Without an earlier MapInstance.InitSceneJumps for the map there is no answer.
---@param start Vector2
---@param end_ Vector2
---@param range number The route may end this many cells before its destination.
---@param callback function? Gets whether there is a route, its legs, each a FWMovement, in an array from 0, and their number. One route is answered per frame.
function MapInstance:FindPathListAsync(start, end_, range, callback) end

---The last free cell on a line. Without an obstacle that may be the one before its end.
---@param player_pos Vector2
---@param dir Vector2 Of any length: only the direction counts.
---@param max_distance number
---@param filterJump boolean With false, jump areas block it.
---@return Vector2
function MapInstance:FindStraightEnd(player_pos, dir, max_distance, filterJump) end

---Whether there is a path; MapInstance.getPath gives its corners. False when the map blocks one of its ends, or both are the same cell.
---@param start Vector2
---@param end_ Vector2
---@param range number The path may end this many cells before its destination; 0 leads to the end.
---@param use_orignal boolean Ignores the blocks of doors, lifts and SetBlock.
---@return boolean
function MapInstance:FindWay(start, end_, range, use_orignal) end

---With cells, the corners go in a table, from the end to the start.
---@param start AStarPoint
---@param end_ AStarPoint
---@param inflex_vec table An empty table, for the corners.
---@param range number The path may end this many cells before its destination; 0 leads to the end.
---@param use_orignal boolean Ignores the blocks of doors, lifts and SetBlock.
---@return boolean
function MapInstance:FindWay(start, end_, inflex_vec, range, use_orignal) end

---@param start AStarPoint
---@param end_ AStarPoint
---@param inflex_vec AStarPoint[]
---@param range number
---@param use_orignal boolean
---@return boolean
function MapInstance:FindWay(start, end_, inflex_vec, range, use_orignal) end

---0 for a cell without an area.
---@param x integer
---@param y integer
---@return integer
function MapInstance:GetAreaNoOfPosition(x, y) end

---The sum of a cell's zones: 1 blocked, 2 way, 4 safe, 8 shadow, 16 obstruction, 32 flying, 64 jump, 128 water. 1 outside the map.
---@param x integer
---@param y integer
---@param use_original boolean Ignores the blocks of doors, lifts and SetBlock.
---@return integer
function MapInstance:GetZoneInfo(x, y, use_original) end

---The sum of a cell's zones: 1 blocked, 2 way, 4 safe, 8 shadow, 16 obstruction, 32 flying, 64 jump, 128 water. 1 outside the map.
---@param pos Vector2
---@param use_original boolean Ignores the blocks of doors, lifts and SetBlock.
---@return integer
function MapInstance:GetZoneInfo(pos, use_original) end

---MapInstance.IsStraightLine and MapInstance.FindStraightEnd in one.
---@param start_point Vector2
---@param dir Vector2 Of any length: only the direction counts.
---@param max_distance number
---@param filterJump boolean With false, jump areas block it.
---@param last_valid_point any A placeholder for a further result.
---@return boolean
---@return Vector2 last_valid_point
function MapInstance:HandleStraightLine(start_point, dir, max_distance, filterJump, last_valid_point) end

---Prepares MapInstance.FindPathListAsync for a map. Three empty tables will do where there are no jumps. Requests that are not answered yet are dropped. A position is a Vector3, or a table with x, y and z. Its x and z are the cell.
---@param sceneJumps table? The jumps: { { StartPoint = a, EndPoint = b, IsSpecialJump = false, PointEffect = "", ContinuesPoint = {} } }. All fields are needed.
---@param jumpWeights table? The ways between the ends of jumps: of n jumps, number k leads from node k to node k + n. { [k] = { [k + n] = { weight = 6, path_list = { { start_point = a, end_point = b, move_type = 1, way_config = k } } } } }, with a FWMoveType.
---@param areaList table? The first and the last jump from one area of the map to another: { [1] = { [2] = { { sindex = 1, eindex = 1, weight = 6 } } } }.
function MapInstance:InitSceneJumps(sceneJumps, jumpWeights, areaList) end

---True outside the map.
---@param x integer
---@param y integer
---@param use_original boolean Ignores the blocks of doors, lifts and SetBlock.
---@return boolean
function MapInstance:IsBlock(x, y, use_original) end

---True outside the map.
---@param pos Vector2
---@param use_original boolean Ignores the blocks of doors, lifts and SetBlock.
---@return boolean
function MapInstance:IsBlock(pos, use_original) end

---@param pos Vector2
---@return boolean
function MapInstance:IsFlyArea(pos) end

---@overload fun(self: MapInstance, x: integer, y: integer): boolean
---@param pos Vector2
---@return boolean
function MapInstance:IsJumpArea(pos) end

---@param pos Vector2
---@return boolean
function MapInstance:IsObstructionArea(pos) end

---@param pos Vector2
---@return boolean
function MapInstance:IsSafeArea(pos) end

---@param pos Vector2
---@return boolean
function MapInstance:IsShadowArea(pos) end

---@param pos Vector2
---@param special_type integer The number of a zone, as in GetZoneInfo, or a sum of which one is enough.
---@return boolean
function MapInstance:IsSpecialArea(pos, special_type) end

---Whether a line is walkable. Tested at every half cell, so it may cut the corner of a blocked cell.
---@param start_point Vector2
---@param end_point Vector2
---@param filterJump boolean With false, jump areas block it.
---@return boolean
function MapInstance:IsStraightLine(start_point, end_point, filterJump) end

---The client calls this at its end. MapInstance.FindPathListAsync does nothing afterwards.
function MapInstance:OnDestroy() end

---Blocks a cell, or frees it again, until the next map is installed. What the map itself blocks stays blocked. False outside the map.
---@param pos Vector2
---@param flag boolean
---@return boolean
function MapInstance:SetBlock(pos, flag) end

---As for one cell, for all cells along a line, without the end point b.
---@param a Vector2
---@param b Vector2
---@param flag boolean
function MapInstance:SetBlock(a, b, flag) end

---As for one cell, for a four-sided area whose corners are given in order. They are points: from 2 to 5 lie the cells 2, 3 and 4.
---@param a Vector2
---@param b Vector2
---@param c Vector2
---@param d Vector2
---@param flag boolean
function MapInstance:SetBlock(a, b, c, d, flag) end

---Makes room for later maps up to this size in cells, which then load a little faster. Not necessary.
---@param maxWidth integer
---@param maxHeight integer
function MapInstance:SetMaxMapSize(maxWidth, maxHeight) end

---A search that visits more cells than this logs a warning; 10000 at first.
---@param maxCount integer
function MapInstance:SetMaxPointInfoCache(maxCount) end

---Whether the map's obstruction areas block paths. The next map begins with false.
---@param is_open boolean
function MapInstance:SetObstructionAreaBlock(is_open) end

---The client calls this once per frame: it delivers at most one finished route.
function MapInstance:Update() end

---Whether a vertical ray hits terrain at the world point y / 2, x / 2: the axes are swapped, and a cell is half a unit.
---@param x number
---@param y number
---@return boolean
function MapInstance:canHitTerrain(x, y) end

---The corners of the last path that FindWay has found, from its destination back to its start, in an array from 0.
---@return Array<AStarPoint>
function MapInstance:getPath() end

---The number of corners in MapInstance.getPath.
---@return integer
function MapInstance:getPathLength() end

---Dumps the map and a path as text. MapInstance.setOutPutPathName names the file.
---@param path AStarPoint[] From MapInstance.getPath.
function MapInstance:printPath(path) end

---Names the file of all later dumps after these values. It goes into "findWayPath" in the writable folder.
---@param start Vector2
---@param end_ Vector2
---@param searchCount integer
---@param mapId integer
function MapInstance:setOutPutPathName(start, end_, searchCount, mapId) end

---Makes the next MapInstance.getPath dump its path.
---@param is_print_map boolean
function MapInstance:setPrintMap(is_print_map) end

---The model of one entity, as scripts drive it. Position, scale and heading can be set as soon as ModelDataManager has given it; most other functions need its real object, and do nothing before the success callback. A change of scene keeps all models: scripts destroy them.
---@class ModelData : Object
---@field AdjustAngleFor2D number Static. Degrees about the world's x axis by which stand-ins, riders who have dismounted and models with a new skeleton lean, for the tilted 2D view. Set it to 0 in a 3D scene. A script tilts other models itself, when they arrive.
ModelData = {}

---Null when the model has no real object yet, or when there is no such component class. A new skeleton is another object, without the component.
---@param name string
---@param removeOld boolean Replaces one that is there, instead of enabling and returning it.
---@return Component?
function ModelData:AddComponent(name, removeOld) end

---Attaches an effect to the model's object, which may be the stand-in. Before that has arrived, most modes leave the effect behind or give null: attach it in the callback of CreateModelData. Null also for an effect without a name, and for one whose StickMode has not been set.
---@param buildInfo AttachFxBuildInfo?
---@return AttachedFX?
function ModelData:AttachFx(buildInfo) end

---Hangs a scene object on one of the model's bones. It keeps its rotation in the world, and is destroyed with the model. False without the bone.
---@param mode FxStickMode? Only its bone and its offset count.
---@param go GameObject?
---@return boolean
function ModelData:AttachObject(mode, go) end

---Hangs it on a bone of another model, as a sword in a hand. It keeps its rotation in the world: ModelData.SetLocalRotate with Vector3.zero lays it along the bone. It takes the layer of the other model and keeps it, until ModelData.SetLayer gives it its own again. It keeps its size, and then grows and shrinks with the other model. False without that bone, or while one of the two has no real object.
---@param mode FxStickMode? Only its bone and its offset count.
---@param model ModelData? The one that carries it.
---@return boolean
function ModelData:BindModel(mode, model) end

---Seats the model on the mount's bone "Ride", or on the one that is named. The mount comes to the rider's place, takes his heading, and is moved and turned with him until ModelData.UnBindMount. It also takes his layer and keeps it, until ModelData.SetLayer gives it its own again. A second rider would bring it to his own place and heading: put him where it is first. False without that bone, or while one of the two has no real object.
---@param mount ModelData?
---@param offset Vector3 From the bone, along its axes.
---@return boolean
function ModelData:BindMount(mount, offset) end

---Seats the model on the mount's bone "Ride", or on the one that is named. The mount comes to the rider's place, takes his heading, and is moved and turned with him until ModelData.UnBindMount. It also takes his layer and keeps it, until ModelData.SetLayer gives it its own again. A second rider would bring it to his own place and heading: put him where it is first. False without that bone, or while one of the two has no real object.
---@param mount ModelData?
---@param offset Vector3 From the bone, along its axes.
---@param boneName string
---@return boolean
function ModelData:BindMount(mount, offset, boneName) end

---Changes the parts that the description names. Needs the real object of a look with several parts. While a change with a callback is under way, others are refused with a warning; those without a callback may follow one another at once, and take effect in turn. Another skeleton is another object: if a script has put the former one below a parent, it must do so again in the callback.
---@param vpi VisualPropertyInfo? Only what changes: at least one part, and perhaps the skeleton.
---@param callBack function? Called when the model wears them, which may be inside this call; never if a file is missing.
function ModelData:ChangeElement(vpi, callBack) end

---Loads another material, and shows it when its textures are there. Only for an animated model that was described with one part.
---@param materialAsset string Its name, as in VisualPropertyInfo.addPartElement.
function ModelData:ChangeMaterial(materialAsset) end

---Makes the model transparent until ModelData.SetNormalEffect. Not for a GPU-skinned one.
---@param value number From 0, which is invisible, to 1.
function ModelData:ChangeMaterialAlpha(value) end

---For this model only, until ModelData.SetNormalEffect.
---@param id integer The number of a property. Scripts give its name instead, such as "_Color".
---@param color Color
function ModelData:ChangeMaterialColor(id, color) end

---For this model only, until ModelData.SetNormalEffect.
---@param name string A shader property, such as "_Color".
---@param color Color
function ModelData:ChangeMaterialColor(name, color) end

---For this model only, until ModelData.SetNormalEffect.
---@param id integer The number of a property. Scripts give its name instead, such as "_Gloss".
---@param value number
function ModelData:ChangeMaterialFloat(id, value) end

---For this model only, until ModelData.SetNormalEffect.
---@param name string A shader property, such as "_Gloss".
---@param value number
function ModelData:ChangeMaterialFloat(name, value) end

---For this model only, until ModelData.SetNormalEffect. Not for a GPU-skinned one.
---@param shader Shader? Such as ShaderManager.GetInstance():FindShader("J/Character/UILit").
function ModelData:ChangeMaterialShader(shader) end

---For this model only, until ModelData.SetNormalEffect.
---@param id integer The number of a property. Scripts give its name instead, such as "_MainTex".
---@param texture Texture?
function ModelData:ChangeMaterialTexture(id, texture) end

---For this model only, until ModelData.SetNormalEffect.
---@param name string A shader property, such as "_MainTex".
---@param texture Texture?
function ModelData:ChangeMaterialTexture(name, texture) end

---For this model only, until ModelData.SetNormalEffect. Not for a GPU-skinned one.
---@param propertyName string Such as "_MainTex".
---@param scale Vector2 How often the texture repeats; 1, 1 is normal.
---@param offset Vector2 In widths and heights of the texture.
function ModelData:ChangeMaterialTextureArg(propertyName, scale, offset) end

---For this model only, until ModelData.SetNormalEffect.
---@param id integer The number of a property. Scripts give its name instead, such as "_ZeroPos".
---@param value Vector4
function ModelData:ChangeMaterialVector(id, value) end

---For this model only, until ModelData.SetNormalEffect.
---@param name string A shader property, such as "_ZeroPos".
---@param value Vector4
function ModelData:ChangeMaterialVector(name, value) end

---Sets the model's Rigidbody, if it has one, to be kinematic and without gravity.
function ModelData:ChangeToNormalWorld() end

---Sets the model's Rigidbody, if it has one, to use gravity and not to be kinematic. The engine simulates neither.
function ModelData:ChangeToPhysicWorld() end

function ModelData:CloseFlashEffect() end

function ModelData:CloseGenGuSystem() end

function ModelData:CloseHeadLight() end

function ModelData:CloseMotionGhost() end

function ModelData:CloseWeaponTrail() end

---Ends a flashing outline too.
function ModelData:ConstantHighLightOff() end

---Outlines the model, skinned or not.
---@param clr Color
function ModelData:ConstantHighLightOn(clr) end

---Destroys the model with everything on it, except for other models. The script's reference to it is invalid afterwards.
function ModelData:Destroy() end

---Destroys the model with everything on it, except for other models. The script's reference to it is invalid afterwards.
---@param cacheInstance boolean Lets the next model of this look reuse the object, if it can be fully reset.
function ModelData:Destroy(cacheInstance) end

---Ends a constant outline too.
function ModelData:FlashHighLightOff() end

---Outlines the model in a colour that changes between two.
---@param clr1 Color
---@param clr2 Color
---@param freq number Flashes per second, also in a pause.
function ModelData:FlashHighLightOn(clr1, clr2, freq) end

---False while clips of split animations are left that have not been played yet.
---@return boolean
function ModelData:GetAllAnimationLoadCompleted() end

---As ModelData.GetCopyMaterials, for a skinned model only.
---@return Array<Material>?
function ModelData:GetAllElementMat() end

---Seconds; 0 for a clip that cannot be played.
---@param anim_name string?
---@return number
function ModelData:GetAnimateLength(anim_name) end

---Any transform of the real object, by its exact name. Ask again after a change of the skeleton.
---@param boneName string?
---@return Transform?
function ModelData:GetBoneByName(boneName) end

---The model's own copies of its materials, without the effects. A script may change them freely. A change of parts ends the colours that it has set there: set them again.
---@return Array<Material>
function ModelData:GetCopyMaterials() end

---The last one that was asked for, even if the model lacks it or it is over.
---@return string?
function ModelData:GetCurrentAnimationName() end

---0 at the clip's start and 1 at its end. It grows on in a loop, except for a GPU-skinned model.
---@return number
function ModelData:GetCurrentAnimationNormalizedTime() end

---Of the first material as it is drawn now.
---@return string
function ModelData:GetCurrentShaderName() end

---@return EntityType
function ModelData:GetEntityType() end

---@return Vector3
function ModelData:GetForwardDir() end

---The client's own number for it. The game's is the scene key.
---@return integer
function ModelData:GetId() end

---Never null. It gives the bones and components of the scene object, which may be the stand-in.
---@return ModelInstance
function ModelData:GetInstance() end

---The real object; null while there is none or only the stand-in. A clone of it loses its mesh some time after the last model of that look.
---@return GameObject?
function ModelData:GetInstanceObj() end

---The model's own copies of its materials, which a script may change freely. The first call remembers the present ones for ModelData.SetOriginMat.
---@return Array<Material>
function ModelData:GetMaterials() end

---The skinned renderer alone, or all those of a rigid object.
---@return Array<Renderer>?
function ModelData:GetMeshRenders() end

---In units at scale 1; a quarter more than a skinned model is high. 0 before an object has arrived.
---@return number
function ModelData:GetModelHeight() end

---A material that all models of the look share, unless ModelData.GetCopyMaterials was called before. For a skinned model only.
---@param keyName string A part of the material's name, not the name of a part.
---@return Material?
function ModelData:GetPartElementMat(keyName) end

---Where it was put, with the world's z: SetPosition(p.x, p.y, -p.z) puts another model there.
---@return Vector3
function ModelData:GetPosition() end

---@return Vector3
function ModelData:GetRightDir() end

---The game's own number for it, which was given at its creation.
---@return integer
function ModelData:GetSceneKey() end

---The skinned renderer, or the only one of a rigid object.
---@return Renderer?
function ModelData:GetSingleRender() end

---The transform of the real object or of the stand-in.
---@return Transform?
function ModelData:GetTransform() end

---@return Vector3
function ModelData:GetUpDir() end

---Its world angles at the end of its present turn, in degrees.
---@return Vector3
function ModelData:GetWantedEulerAngle() end

---Its world angles at the end of its present turn, without the tilt of ModelData.AdjustAngleFor2D.
---@return Vector3
function ModelData:GetWantedEulerAngleWithoutAdjustAngle() end

---A change of parts has taken effect on it.
---@return boolean
function ModelData:HaveChangedFashion() end

---Hides or shows the effects that it has now, not those that are attached later.
---@param hide boolean
function ModelData:HideAllAttachedFx(hide) end

---Turns it at once. The vector points to its left: Vector3.New(-z, 0, x) makes it look along x, z.
---@param destDir Vector3
function ModelData:ImmediateDir(destDir) end

---This is the last animation that was asked for. It may be over.
---@param animName string?
---@return boolean
function ModelData:IsInAnimationPlayingState(animName) end

---It shows a stand-in instead of its real look.
---@return boolean
function ModelData:IsUsingDummy() end

---Lights more bones of ModelData.OpenGenGuSystem.
---@param level integer How many bones are lit from now on. It can only grow.
function ModelData:LightenByLevel(level) end

---@param propertyId integer The number of a property. Scripts give its name instead, such as "_Color".
---@return boolean
function ModelData:MaterialHasProperty(propertyId) end

---@param propertyName string A shader property, such as "_Color".
---@return boolean
function ModelData:MaterialHasProperty(propertyName) end

---Shows the object of the game's bundle "model/prefab/circleshadow_prefab" below the model. False before an object has arrived, which may be the stand-in. It begins in its own size, whatever the model's scale, and then grows and shrinks with the model. A rider's rises with him: close it when he mounts, and open the mount's.
---@param flag boolean
---@return boolean
function ModelData:OpenCircleShadow(flag) end

---Pulses between two colours, in real time, until ModelData.CloseFlashEffect. For a skinned model whose material has "_Color".
---@param srcClr Color
---@param dstClr Color
---@param frequency number Pulses in two seconds.
function ModelData:OpenFlashEffect(srcClr, dstClr, frequency) end

---Lights a chain of bones, of which ModelData.LightenByLevel lights more. Effects are named as in AttachFxBuildInfo.PSName.
---@param boneNameStr string Bone names joined by "#". Those that the model lacks are left out.
---@param unactiveFx string On each dark bone.
---@param activeFx string On each lit bone.
---@param prepareFx string On the next bone to be lit.
---@param lightFx string Plays once when a bone is lit.
---@param lineFx string Joins each lit bone to the next one. The effect's root needs a LineRenderer.
---@param lineWidth number Units.
---@param level integer How many bones are lit at first.
---@param maxLevel integer How many will be lit at the end; not 0.
function ModelData:OpenGenGuSystem(boneNameStr, unactiveFx, activeFx, prepareFx, lightFx, lineFx, lineWidth, level, maxLevel) end

---A light that the model carries until the scene changes. It is a glow on the ground of a 2D map; in a 3D scene, set CommonConst.Use2DHeadLight = false before, and a lamp above the model lights what is below it, except transparent things. The game needs the textures "Light_png" and, for the lamp, "CharacterShadowFadeout_png" in "model/auxTexture/commonTexture".
---@param size number Units: half the depth of what a lamp lights, or a sixth of a glow's width. Only the first call's counts.
---@param intensity number Multiplies the colour.
---@param farClip number How far a lamp shines, in units.
---@param ignoreLayers integer The mask of the layers that a lamp does not light; 0 lights all. Only the first call's counts.
---@param color Color
---@param aspect number Width divided by depth.
---@param offset Vector3 From the model to the lamp, such as Vector3.New(0, 5, 0).
function ModelData:OpenHeadLight(size, intensity, farClip, ignoreLayers, color, aspect, offset) end

---Leaves fading copies of a skinned model along its path, until ModelData.CloseMotionGhost. They cover a model that stands still, so close it at the end of the move.
---@param useSoulModel boolean Draws the copies with the shader "J/ModelEffect/SoulModel".
---@param color Color The copies' colour, and the alpha that they start with.
---@param sampleTime number Seconds between two copies, such as 0.03.
---@param maxCount number The number of old copies kept when another is made.
---@param closeDelay number Seconds after ModelData.CloseMotionGhost by which all copies are gone.
function ModelData:OpenMotionGhost(useSoulModel, color, sampleTime, maxCount, closeDelay) end

---Shows a row of translucent copies ahead of a skinned model, each in a later pose of its animation.
---@param alpha number From 0 to 1.
---@param maxCount integer
---@param lifeTime number Seconds until the row is gone.
---@param fadeOutTime number The last of these seconds, in which it fades.
---@param intervalTime number Seconds until the next copy.
---@param intervalDis number Units to the next copy.
function ModelData:OpenSkillGhost(alpha, maxCount, lifeTime, fadeOutTime, intervalTime, intervalDis) end

---Draws a ribbon behind the bone "Bip_Prop1" when it moves. The game needs the image "misc/textures/slash01.png". Close it before the model jumps to another place, or the ribbon joins both.
function ModelData:OpenWeaponTrail() end

---Until ModelData.ResumeAnimation or the next animation.
function ModelData:PauseAnimation() end

---Starts the clip again without a fade, on the first layer. The effects of the animation before stay.
---@param animName string?
function ModelData:PlayAnimation(animName) end

---Call it after a script has set the object's angles to ones without a heading, such as Vector3.zero: the model then looks along its own heading again. Otherwise ModelData.SmoothDir ends at a wrong one.
function ModelData:RefreshDir() end

---Calls back when a clip has come to a certain time, at once if it is past that, as a loop always is after its first round. If it is interrupted before, the callback waits for its next play. Null if it is refused, because the real object is not there or lacks the clip.
---@param anim_name string?
---@param callback function?
---@param mode AnimCBMode 2 calls back each time that the clip is started, 0 and 1 only once.
---@param time number Normalized: 0 is the clip's start and 1 its end.
---@param removeOldEvent? boolean Drops the earlier callbacks of the same clip.
---@return string? The key for ModelData.UnRegisterAnimCallback.
function ModelData:RegisterAnimCallback(anim_name, callback, mode, time, removeOldEvent) end

function ModelData:RemoveAllAttachedFX() end

---Removes the effects of type 0, which otherwise end when the animation changes.
function ModelData:RemoveAnimFx() end

---Removes an effect of any type.
---@param fx AttachedFX?
---@return boolean
function ModelData:RemoveStaticFx(fx) end

---Ends the dissolved look of a GPU-skinned model, which ModelData.SetNormalEffect leaves as it is.
function ModelData:ResetGPUSkinModelMaterial() end

function ModelData:ResumeAnimation() end

---Changes what is shown; the current animation's name and its callbacks stay. Return to a loop with it too: ModelData.SetAnimation takes that for playing already.
---@param anim_name string?
---@param length number Seconds of the fade.
function ModelData:SetAnimateCrossFade(anim_name, length) end

---Plays a clip. False before an object has arrived, and for a loop that is playing already. One that is asked of a stand-in is played by the real object too, which goes on where it would be by then. A name that the model lacks only gives a warning.
---@param animName string?
---@param wrapMode PlayMode Whether asking again restarts the clip: not with 2, otherwise it does. The clip itself decides whether it loops. A GPU-skinned model goes on with a clip that is not over, and calls back again at once: call ModelData.PauseAnimation before to restart it.
---@param type EAnimCrossFadeType 0 switches at once, 1 or 2 cross-fades.
---@param startTime number Where the clip begins: in seconds with a cross-fade, from 0 to 1 without one.
---@param layer? integer A layer of the model's controller; 0 is the first.
---@return boolean
function ModelData:SetAnimation(animName, wrapMode, type, startTime, layer) end

---Plays a clip. False before an object has arrived, and for a loop that is playing already. One that is asked of a stand-in is played by the real object too, which goes on where it would be by then. A name that the model lacks only gives a warning.
---@param animName string?
---@param wrapMode PlayMode Whether asking again restarts the clip: not with 2, otherwise it does. The clip itself decides whether it loops. A GPU-skinned model goes on with a clip that is not over, and calls back again at once: call ModelData.PauseAnimation before to restart it.
---@param type EAnimCrossFadeType 0 switches at once, 1 or 2 cross-fades.
---@param startTime number Where the clip begins: in seconds with a cross-fade, from 0 to 1 without one.
---@param fadeTime number Seconds.
---@param layer? integer A layer of the model's controller; 0 is the first.
---@return boolean
function ModelData:SetAnimation2(animName, wrapMode, type, startTime, fadeTime, layer) end

---Lasts until ModelData.SetAnimation begins an animation, and ends a pause. A GPU-skinned model has only one speed.
---@param speed number 1 is normal.
function ModelData:SetAnimationSpeed(speed) end

---Brightens the model for a moment, if its material has "_intensity".
---@param duration number Seconds, also in a pause.
---@param toIntensity number 1 is the normal brightness. The way to this one follows a sine: it is reached after 1.6 seconds, and 0.3 of the way after 0.3 seconds.
function ModelData:SetBlinkEffect(duration, toIntensity) end

---Lets the model's edges glow once.
---@param duration number Seconds, also in a pause.
---@param rimPower number A higher number makes the glowing rim narrower.
---@param srcColor Color At the beginning and at the end. Black is no light.
---@param dstColor Color In the middle.
function ModelData:SetBlinkEffectRimLight(duration, rimPower, srcColor, dstColor) end

---A blink with the keys of BlinkObjectCustomFrame.SetCustomeFrameList; nothing without them.
function ModelData:SetBlinkEffectUseCustomFrame() end

---The animation with which the next real object begins, in place of whatever was asked for before. A looping clip goes on.
---@param name string?
function ModelData:SetBornAnimName(name) end

---Moves the box that taps and rays hit, in the model's own space.
---@param center Vector3
function ModelData:SetBoundsCenter(center) end

---Sets the size of the box that taps and rays hit, in the model's own space. A new skeleton fits the box to the model again; other changes of clothes leave it as it is.
---@param size Vector3
function ModelData:SetBoundsSize(size) end

---Both are off when an object arrives. A rigid object with several meshes, none of them on its root, keeps its own settings, also after this call.
---@param receiveShaodw boolean
---@param castShadow integer A ShadowCastingMode: 0 off, 1 on, 2 two-sided, 3 the shadow alone.
function ModelData:SetCastRecevieShadow(receiveShaodw, castShadow) end

---Call it after each ModelData.OpenCircleShadow, which puts the shadow back to 0.15 below the feet.
---@param offsetPosition Vector3 From the model's feet.
function ModelData:SetCircleShadowOffsetPosition(offsetPosition) end

---Dissolves a skinned model from 0, whole, to 1, gone. It stays as it is at the end until ModelData.SetNormalEffect, or ModelData.ResetGPUSkinModelMaterial for a GPU-skinned one.
---@param speed number The change per frame; below 0 when the end value is the lower one.
---@param startValue number
---@param endValue number
---@param zeroPos Vector4 The point in the model's own space at which it begins.
---@param matBundlePath string A bundle of the game with a material of "J/ModelEffect/DissolveModel", such as "model/effect/dissolve_mat.ebon3d".
---@param callBack function? Never called for a model without a skin, without the bundle, or when another dissolve takes the place of this one.
function ModelData:SetDynamicDissloveEffect(speed, startValue, endValue, zeroPos, matBundlePath, callBack) end

---Fades a skinned model, which shows as before when it is over: hide or destroy it in the callback. The step per frame is fixed by the length of the frame in which the fade starts.
---@param beginAlpha number From 0, which is invisible, to 1.
---@param endAlpha number
---@param duration number Seconds.
---@param callBack function? Never called for a model without a skin, or when another fade takes the place of this one.
function ModelData:SetFadeOutEffect(beginAlpha, endAlpha, duration, callBack) end

---Call it on a mount: ModelData.SmoothDir then turns its riders without the mount. Before you switch it off, turn them to the mount's heading, because they keep their angle to it.
---@param flyModel boolean
function ModelData:SetFlyMountModel(flyModel) end

---Hides it with its effects, shadow and light, but not its rider, its mount, or models and objects on its bones. Does nothing before an object has arrived, which may be the stand-in. ModelDataManager.GetHitEntitysByScreenPos leaves it out, but other rays still hit it: for them, switch model:GetInstance().Boxcollider.Enabled too.
---@param hide boolean
function ModelData:SetHideObject(hide) end

---Sets the layer of the root object only. At first that is the layer of its EntityType.
---@param layer integer
function ModelData:SetLayer(layer) end

---For a model on another one: its place relative to the bone.
---@param x number
---@param y number
---@param z number
function ModelData:SetLocalPosition(x, y, z) end

---Sets its angles in degrees, for a model on another one relative to the bone: Vector3.zero lays a sword in the hand.
---@param euler Vector3
function ModelData:SetLocalRotate(euler) end

---Returns to the materials of the look: undoes what scripts have changed, and fades, rim lights and dissolves, whose callbacks still come.
function ModelData:SetNormalEffect() end

---As ModelData.SetNormalEffect, but returns to the materials as they were at the first ModelData.GetMaterials, without which it only undoes values such as colours.
function ModelData:SetOriginMat() end

---Puts it at x, y, -z in the world. No other function flips z. Before the first call the model is out of sight. A rider moves his mount.
---@param x number
---@param y number
---@param z number
function ModelData:SetPosition(x, y, z) end

---Moves it by a vector, without flipping z.
---@param distance Vector3
function ModelData:SetPositionByDistance(distance) end

---Rotates it further, or the mount of a rider. ModelData.SmoothDir does not undo that.
---@param axis Vector3
---@param angle number Degrees.
---@param space Space
function ModelData:SetRotate(axis, angle, space) end

---Sets its angles in the world, in degrees, until it dismounts or gets another object. Does nothing before the real object has arrived. To turn it for good, call ModelData.SmoothDir. Before that, undo this call with SetRotateByEuler(Vector3.zero) and RefreshDir(), or the heading is wrong.
---@param euler Vector3
function ModelData:SetRotateByEuler(euler) end

---Rotates it further about the world's vertical axis. ModelData.SmoothDir does not undo that.
---@param angle number Degrees.
function ModelData:SetRotateZ(angle) end

---@param scale number A factor on the size that the object came with, above 0.
function ModelData:SetScale(scale) end

---Animates a skinned model also while no camera sees it.
---@param flag boolean
function ModelData:SetSkinMeshRenderAlwaysUpdate(flag) end

---For a skinned model, in its own space: it is only drawn while a camera sees this box.
---@param center Vector3
---@param size Vector3
function ModelData:SetSkinMeshRenderBounds(center, size) end

---@param quality integer Bones per vertex: 1 or 2. With any other number, as many as the mesh has.
function ModelData:SetSkinMeshRenderQuality(quality) end

---@param speed number Degrees per frame, at first 15.
function ModelData:SetSmoothRotateSpeed(speed) end

---Ripples a skinned model sideways while it fades out. It shows as before when that is over: hide or destroy it in the callback.
---@param wavePower number How far it ripples, in units, such as 0.15.
---@param waveFreq number Radians per unit of height, such as 9.
---@param duration number Seconds.
---@param callBack function? Never called for a model without a skin, or when another such effect takes the place of this one.
function ModelData:SetWaveFadeEffect(wavePower, waveFreq, duration, callBack) end

---Turns it within the next frames. The vector points to its left: Vector3.New(-z, 0, x) makes it look along x, z.
---@param destDir Vector3
function ModelData:SmoothDir(destDir) end

---Turns it within the next frames to a heading in degrees: 0 looks along +z, 90 along +x.
---@param wantOrg number
function ModelData:SmoothDir(wantOrg) end

---It returns to the position that it was given itself, but leans as the bone did: ModelData.SetRotateByEuler with Vector3.zero and then ModelData.RefreshDir let it stand upright in its own heading.
function ModelData:UnBindModel() end

---The rider then stands where he himself was put last: while he rides, move him and not the mount. He leans by ModelData.AdjustAngleFor2D.
function ModelData:UnBindMount() end

---@param key string?
---@return boolean False before the model has its object; after that always true, even without such a callback.
function ModelData:UnRegisterAnimCallback(key) end

---Replaces the stand-in with the real look, and calls back when that has arrived. Nothing happens without a stand-in.
---@param callback function?
function ModelData:UseBackNormalRes(callback) end

---The registry of all models: hands out ids, pools the model objects, steps them once per frame and delivers their success callbacks after the frame's updates. Models created or removed during the step join or leave after it.
---@class ModelDataManager : Singleton_ModelDataManager
---@field PrintCreateDeleteStack boolean Static. Logs the script's stack for every model that is created or destroyed.
ModelDataManager = {}

---Delivers the model's success callback, which runs only once, in the next late update. The client calls it when a model has arrived.
---@param id integer
function ModelDataManager:AddDelayCallBackModel(id) end

---Forgets all models. They can still be seen, but no longer turn, fade or call back: destroy them instead.
function ModelDataManager:Clear() end

---Registers a model and starts to load its look. It stays out of sight until ModelData.SetPosition, which may be called at once. Null without a description.
---@param sceneKey integer The game's own number for the entity. Other functions tell by it which model they mean.
---@param eType EntityType It decides in which folder the look's bundles are.
---@param sucCallBack function? Called without arguments when the model is there; never if the description is invalid, and later if files are missing.
---@param vpi VisualPropertyInfo?
---@return ModelData?
function ModelDataManager:CreateModelData(sceneKey, eType, sucCallBack, vpi) end

---Registers a model and starts to load its look. It stays out of sight until ModelData.SetPosition, which may be called at once. Null without a description.
---@param sceneKey integer The game's own number for the entity. Other functions tell by it which model they mean.
---@param eType EntityType It decides in which folder the look's bundles are.
---@param sucCallBack function? Called without arguments when the model is there; never if the description is invalid, and later if files are missing.
---@param vpi VisualPropertyInfo?
---@param useDummyRes boolean Shows the stand-in until ModelData.UseBackNormalRes; the success callback then reports the stand-in.
---@return ModelData?
function ModelDataManager:CreateModelData(sceneKey, eType, sucCallBack, vpi, useDummyRes) end

---Registers a model and starts to load its look. It stays out of sight until ModelData.SetPosition, which may be called at once. Null without a description.
---@param sceneKey integer The game's own number for the entity. Other functions tell by it which model they mean.
---@param eType EntityType It decides in which folder the look's bundles are.
---@param sucCallBack function? Called without arguments when the model is there; never if the description is invalid, and later if files are missing.
---@param vpi VisualPropertyInfo?
---@param useDummyRes boolean Shows the stand-in until ModelData.UseBackNormalRes; the success callback then reports the stand-in.
---@param dummyResSucCallBack function? Runs when the stand-in takes the place of assets that are missing.
---@return ModelData?
function ModelDataManager:CreateModelData(sceneKey, eType, sucCallBack, vpi, useDummyRes, dummyResSucCallBack) end

---The scene keys of the visible models under a screen point, the nearest first, once for each collider hit.
---@param x number Pixels from the left, as in the mouse position.
---@param y number Pixels from the bottom.
---@param z number Has no effect.
---@param layers integer[]? Layers whose objects are left out.
---@return Array<integer>
function ModelDataManager:GetHitEntitysByScreenPos(x, y, z, layers) end

---@param id integer From ModelData.GetId; not the scene key.
---@return ModelData?
function ModelDataManager:GetModelData(id) end

---@param go GameObject? The model's root object, as a ray hits it; not one of its bones.
---@return ModelData?
function ModelDataManager:GetModelDataByObject(go) end

---@return integer
function ModelDataManager:GetModelDataCount() end

---False for an object that is no model's root. The key is then -100100000.
---@param go GameObject? As for ModelDataManager.GetModelDataByObject.
---@param sceneKey any A placeholder for a further result.
---@return boolean
---@return integer sceneKey
function ModelDataManager:GetSceneKeyByObject(go, sceneKey) end

---Replaces all tables and the pool by empty ones. The client calls it once.
function ModelDataManager:Init() end

---ModelDataManager.GetModelDataByObject then finds the model by this object too. One that is already linked keeps its first model.
---@param go GameObject?
---@param id integer
function ModelDataManager:LinkGameObject2Model(go, id) end

---The client calls this in each frame: it delivers the success callbacks queued so far. What they queue waits for the next frame.
function ModelDataManager:OnLateUpdate() end

---The client calls this in each frame: it steps all models.
function ModelDataManager:OnUpdate() end

---Destroys the model, as ModelData.Destroy does. False for an unknown id, and during the frame's step, after which the model is removed.
---@param id integer
---@return boolean
function ModelDataManager:RemoveModelData(id) end

---Sets the stand-in for a type of entity. Set CommonConst.ModelUseEmptyDummyGameObject = false too: otherwise all stand-ins are invisible. One that a script has asked for keeps its first animation.
---@param etype integer An EntityType.
---@param path string Its bundle, such as "model/prefab/shade.ebon3d".
function ModelDataManager:SetModelDefaultResPath(etype, path) end

---@param etype integer An EntityType.
---@param path string Where its bundles are, with {0} for an asset's name: "model/npc/{0}.ebon3d".
function ModelDataManager:SetModelResPath(etype, path) end

---Undoes ModelDataManager.LinkGameObject2Model.
---@param go GameObject?
function ModelDataManager:UnLinkGameObject2Model(go) end

---The directional light of the models that the UI shows, with a shadow map of the listed objects. It only publishes shader globals, which "J/Character/UILit" reads: give the models that shader with ModelData.ChangeMaterialShader. Use ModelLight.instance: a light that is added to a hidden object cannot be used before that is shown.
---@class ModelLight : ScriptBehaviour
---@field Intensity number
---@field color Color
---@field instance ModelLight Static. Read-only. The first use creates it. It stays when the scene changes.
---@field m_cacheTramsform Transform? The light's own transform, unless a script sets another.
---@field mainRoleTrans Transform? The model that the light follows.
---@field mapLevel integer The shadow map's width and height in pixels. Setting it creates the map.
---@field objList List<GameObject>?|GameObject[]? The objects whose skinned renderers cast the shadow.
---@field offset Vector3 From the followed model's position to the point that the light aims at.
---@field renderTexture RenderTexture? The shadow map.
---@field shadow boolean A change takes effect in the next update.
---@field shadowHeight number The light's distance from that point.
ModelLight = {}

---Records the skinned renderers that the listed objects have now. Add an object again when they have changed. One that is hidden or whose model is destroyed still casts its shadow: remove it.
---@param obj GameObject?
function ModelLight:AddGameObject(obj) end

---Nothing casts a shadow any more.
function ModelLight:Clear() end

---Creates the shadow map unless there is one, and publishes it.
---@param level integer Its width and height in pixels.
function ModelLight:CreateRenderTexture(level) end

---Ends the shadow. The light stays as it is, and changes of its colour or direction wait for ModelLight.Enable.
function ModelLight:Disable() end

---Begins to draw the shadow. After ModelLight.Disable, it stays off until ModelLight.shadow is set.
function ModelLight:Enable() end

---Gives the light its initial transform and projection, and publishes an empty shadow.
function ModelLight:Init() end

---@param obj GameObject?
function ModelLight:RemoveGameObjectFromShadow(obj) end

---@param size number Half the height of the area that gets shadows, in units. ModelLight.Enable sets 4.
function ModelLight:SetCameraOrthographicSize(size) end

---The direction in which the light shines.
---@param x number
---@param y number
---@param z number
function ModelLight:SetForward(x, y, z) end

---Follows the model, which then also casts the shadow.
---@param tsf Transform? From ModelData.GetTransform.
function ModelLight:SetMainRoleTsf(tsf) end

---Frees the shadow map, until ModelLight.Enable or ModelLight.mapLevel creates another.
function ModelLight:TryDestroyRenderTexture() end

---Turns its object about the world's vertical axis while it is switched on. Scripts add it to a model by name: model:AddComponent("ModelRotateHelp", false). Afterwards, model:SetRotateByEuler(Vector3.zero) model:RefreshDir() lets the model look along its heading again.
---@class ModelRotateHelp : ScriptBehaviour
---@field mRotateSpeed number Degrees per frame.
---@field mSwitch boolean
ModelRotateHelp = {}

---@param flag boolean
function ModelRotateHelp:EnableRotate(flag) end

---@param speed number Degrees per frame.
function ModelRotateHelp:SetRotateSpeed(speed) end

---A radial blur that holds for a while, fades out, disables itself and calls the script's callback.
---@class MotionBlurScreenEffect : ImageEffectBase
MotionBlurScreenEffect = {}

---Changes the blur while it runs.
---@param sampleDist number The length of the streaks, such as 0.26.
---@param sampleStrength number Such as 2.9.
function MotionBlurScreenEffect:SetArg(sampleDist, sampleStrength) end

---Shows a model inside the UI. AvatarManager.CreateAvatar makes one: the model stands in a slot of the manager on the layer "Avatar", cameras render it into a texture, and a sprite shows that texture. This class binds the model and forwards the rest to its parts. The model stays with its owner, who may destroy it at any time.
---@class MyAvatar : Object
---@field ShowSingleColor boolean Write-only. A silhouette in the sprite's colour.
---@field isReaponseClose boolean Pressing and releasing the sprite both call the scripts' "OverallOnClickCall". Set it to false in a game without that function.
MyAvatar = {}

---Shows another model, whose real object must have arrived. The previous one stays in the slot until its owner moves, hides or destroys it.
---@param newEntity ModelData?
function MyAvatar:ChangeModel(newEntity) end

---Shows the avatar on the sprite, after MyAvatar.SetUiSprite. Other sprites may show it too, and keep their size.
---@param uiSprite UISprite?
function MyAvatar:CreateAvatarPreview(uiSprite) end

---The model stays with the script, in the slot and on the layer "Avatar": give it, its weapon and its wings their own again with ModelData.SetLayer.
---@param needRemoveFromList? boolean Also frees the slot, as by default.
function MyAvatar:Destroy(needRemoveFromList) end

---@return Camera?
function MyAvatar:GetAvatarCamera() end

---The sprite's, after MyAvatar.SetUiSprite.
---@return UIEventListener?
function MyAvatar:GetEventListener() end

---Adds anti-aliasing, bloom and colour grading to the avatar's camera, unless they are there. Only the grading is off at first.
---@return LutMapping?
function MyAvatar:GetImageEffect() end

---@return boolean
function MyAvatar:IsUseHDR() end

---One degree for each screen pixel dragged sideways.
---@param go GameObject?
---@param delta Vector2
function MyAvatar:OnDrag(go, delta) end

---The sprite calls it if dragging turns the model. MyAvatar.OnDrag works between a press and a release.
---@param go GameObject?
---@param pressed boolean
function MyAvatar:OnPress(go, pressed) end

---A bloom on the model's bright parts. It stays until the avatar is destroyed.
---@param resolution integer 0 blurs at a quarter of the image's size, 1 at half.
---@param blurType integer 0 is the standard blur, 1 a cheaper one.
---@param threshold number The brightness above which a colour glows, such as 0.25.
---@param intensity number Such as 2.
---@param blurSize number Such as 2.
---@param iterations integer How often it is blurred, such as 2.
function MyAvatar:OpenBloomEffect(resolution, blurType, threshold, intensity, blurSize, iterations) end

---Fades the image out towards its edges, each over a fraction of its size from 0 to 1.
---@param open boolean
---@param top number
---@param down number
---@param left number
---@param right number
function MyAvatar:OpenBorderTransparent(open, top, down, left, right) end

---A hard line around the model.
---@param open boolean
---@param outLineColor Color
---@param outLineScale Vector2 The outline's width and height in pixels of the render texture.
---@param outlineThreshold number The alpha above which a pixel belongs to the outlined shape, such as 0.5.
function MyAvatar:OpenModelOutLine(open, outLineColor, outLineScale, outlineThreshold) end

---Switches to a half-float render texture, if the device has them.
function MyAvatar:ReCreateHDRFullTexture() end

---Shows the model's present object; call it after a change of clothes or of the mount. False when the model is gone.
---@return boolean
function MyAvatar:RefreshAvatar() end

---While it is inactive no camera renders, and the sprite keeps the last image.
---@param flag boolean
function MyAvatar:SetActive(flag) end

---Only for a model whose object has an Animation component besides its animator: plays a clip, and again after MyAvatar.RefreshAvatar. For all others it does nothing and gives false: call ModelData.SetAnimation.
---@param aniName string
---@param mode PlayMode
---@return boolean
function MyAvatar:SetAvatarAnimation(aniName, mode) end

---Sets the touchable area of the sprite, in UI units from its centre.
---@param center Vector3
---@param size Vector3
function MyAvatar:SetBoxColliderInfo(center, size) end

---@param offset Vector3 From the camera's first position, 1 above the model's feet and 10 in front of it. There the feet are in the middle of the picture.
---@param eulerAngle Vector3 Degrees, at first 5, 180, 0.
---@param farclip number Units, at first 200.
function MyAvatar:SetCameraArg(offset, eulerAngle, farclip) end

---@param offset Vector3 From the camera's first position, 1 above the model's feet and 10 in front of it. There the feet are in the middle of the picture.
function MyAvatar:SetCameraPosition(offset) end

---Shows the model's reflection in a floor. While it is open, another call changes nothing.
---@param open boolean
---@param mirrorPlaneOffset number The floor's height above the model's feet.
---@param openClip boolean Leaves out what lies below the mirror.
---@param fadeout boolean Fades the reflection. Without it, the last two numbers have no effect.
---@param useWorldPosForFade boolean Has no effect.
---@param fadeLength number Units above the model's feet at which the reflection has faded out; above 0.
---@param mirrorAlpha number The reflection's strength at the feet, from 0 to 1.
---@param alwaysUpdate? boolean Rebuilds an open mirror with these values.
function MyAvatar:SetOpenMirror(open, mirrorPlaneOffset, openClip, fadeout, useWorldPosForFade, fadeLength, mirrorAlpha, alwaysUpdate) end

---Lets the model throw shadows on itself, unless it is GPU-skinned. While it is open, another call changes nothing.
---@param open boolean
---@param textureSize number Has no effect.
---@param cameraRotate Vector3 The light's angles in degrees.
---@param cameraPos Vector3 The light's world position. It has the projection of the main camera.
function MyAvatar:SetOpenSelfShadow(open, textureSize, cameraRotate, cameraPos) end

---Shows the model's shadow on the floor. While it is open, another call changes nothing.
---@param open boolean
---@param shadowColor Color Its alpha is the shadow's strength.
---@param lightDir Vector4 x, y, z point to the light; the fourth number has no effect.
---@param shadowFallOff number The fraction of its opacity that the shadow loses per world unit.
---@param useWorldPosForFallOff? boolean Measures that distance from the slot, instead of along the shadow.
function MyAvatar:SetOpenShadow(open, shadowColor, lightDir, shadowFallOff, useWorldPosForFallOff) end

---Lets a blurred rim glow around the model. While it is open, another call changes nothing.
---@param open boolean
---@param color Color
---@param blurIter integer How often it is blurred, such as 2.
---@param blurMinSpread number How far the first blur reaches, in pixels of an image a quarter as wide, such as 0.65.
---@param blurSpread number How much further each next one reaches, such as 0.25.
---@param intensity number 0.25 keeps the rim's strength, more increases it with each blur.
function MyAvatar:SetOpenSoftOutline(open, color, blurIter, blurMinSpread, blurSpread, intensity) end

---Sizes the sprite and makes it touchable. It shows the avatar after MyAvatar.CreateAvatarPreview.
---@param uiSprite UISprite?
---@param isDrag boolean Dragging turns the model. This replaces the listener's native press and drag handlers. The model's SetRotateByEuler(Vector3.zero) and then RefreshDir() undo the player's turns: call them before ModelData.SmoothDir, or the heading is wrong.
---@return UIAtlas?
function MyAvatar:SetUiSprite(uiSprite, isDrag) end

---The game's connections, which scripts open, pump and close. Call NetManager.OnInit and NetManager.Start once, then NetManager.Update in every frame. During that call the client calls global functions, which the game defines in "main.lua": OnNetAsyncConnected(succeeded, manager, connection), OnNetRecv(type, connection) and OnNetDisconnect(connection). A connection is a number; -1 means none. OnNetRecv must be there when the game's "start" ends: a function that replaces it later is not called.
---@class NetManager : Singleton_NetManager
---@field login_async_handle integer For scripts only.
---@field net_id integer The game's connection, which a script sets here. NetManager.OnDestroy closes it.
NetManager = {}

---Blocks until it has connected or timed out. OnNetAsyncConnected is not called.
---@param ip integer An IPv4 address as a number: 0x7F000001 is 127.0.0.1.
---@param port integer
---@param time_out integer Milliseconds; 0 means 10 seconds.
---@return integer The connection, or -1.
function NetManager:Connect(ip, port, time_out) end

---Starts to connect, after NetManager.OnInit and NetManager.Start. The outcome comes with OnNetAsyncConnected, whose third argument is the number that was returned here.
---@param ip string An address or a host's name. Looking up a name may hold up the frame for 0.2 seconds; NetManager.ConnectAsynByWithDns never does.
---@param port integer
---@param time_out integer Milliseconds; 0 means 10 seconds.
---@return integer The connection, or -1 if the host does not exist or the manager has not been started. Then no call follows.
function NetManager:ConnectAsyn(ip, port, time_out) end

---As NetManager.ConnectAsyn, for addresses only.
---@param ip string
---@param port integer
---@param time_out integer
---@return integer
function NetManager:ConnectAsynByDotted(ip, port, time_out) end

---As NetManager.ConnectAsyn, but an unknown host is reported by OnNetAsyncConnected.
---@param ip string
---@param port integer
---@param time_out integer
---@return integer
function NetManager:ConnectAsynByWithDns(ip, port, time_out) end

---As NetManager.ConnectAsynByWithDns.
---@param ip string
---@param port integer
---@param time_out integer
---@return integer
function NetManager:ConnectAsynByWithDnsOld(ip, port, time_out) end

---As NetManager.ConnectAsyn.
---@param ip string
---@param port integer
---@param time_out integer
---@return integer
function NetManager:ConnectAsynOld(ip, port, time_out) end

---OnNetDisconnect follows, or OnNetAsyncConnected with a failure if it was still connecting.
---@param net_id integer
function NetManager:Disconnect(net_id) end

---The message of the last error. During OnNetDisconnect it tells why the connection has ended.
---@return string
function NetManager:GetErrorCode() end

---The address and port at the other end.
---@param net_id integer
---@return string
function NetManager:GetPeerName(net_id) end

---Accepts connections. A script learns the number of one with its first message.
---@param port integer
---@param backlog integer How many connections may wait to be accepted.
---@param bind_ip string The address of this machine to listen at; "" stands for all.
---@return integer A number for NetManager.Disconnect, which stops the listening, or -1. It is not the port.
function NetManager:Listen(port, backlog, bind_ip) end

---As NetManager.Stop.
function NetManager:OnDestroy() end

function NetManager:OnInit() end

---Sends any bytes as a message; Protocal.Send sends what was written there. For any thread. The bytes are copied.
---@param net_id integer
---@param msg string The message's type in the first 4 bytes, then its fields. At most 131072 bytes.
---@param length integer How many bytes of it to send.
---@return boolean
function NetManager:Send(net_id, msg, length) end

---@param count integer The most messages and other events that one NetManager.Update delivers. 0 means 256.
function NetManager:SetFrameDealCount(count) end

---After NetManager.OnInit. Without it no connection can be opened.
function NetManager:Start() end

---Closes all connections. OnNetDisconnect is not called.
function NetManager:Stop() end

---Call this once per frame: it delivers what has arrived.
function NetManager:Update() end

---Local notifications, scheduled and shown by the host. On a desktop they end with the program.
---@class NoticePush : Object
NoticePush = {}

---@return NoticePush
function NoticePush.New() end

---Needed on phones only.
function NoticePush:readyForNotificationService() end

---Replaces the notification with the same id.
---@param id integer
---@param delayMinutes integer Until it is first shown.
---@param title string
---@param content string
---@param periodMinutes integer Between its repeats; 0 shows it once.
function NoticePush:scheduleNotification(id, delayMinutes, title, content, periodMinutes) end

function NoticePush:unscheduleAllNotifications() end

---@param idx integer
function NoticePush:unscheduleNotification(idx) end

---Plays a story: loads its bundle, lets a script bind actors, cameras and sounds, runs its cutscenes one after the other, and destroys it. Paths are relative to the story's root; a binding whose paths do not exist is skipped.
---@class OlvistaMgr : Object
---@field onComplete function? Called once when the story has ended or is stopped, and then cleared: set it for each story. The root still exists, and the manager is free for the next story.
OlvistaMgr = {}

---Lets the bloom and blur events on a camera's track reach cameras that the script has put below the root since the story was loaded.
function OlvistaMgr:InitCamsEffectDelegateAfterLoaded() end

---Passes the events on a model's track to the function of OlvistaMgr.SetModelEffectCallback. The model needs its real object.
---@param name string? Has no effect.
---@param model ModelData?
function OlvistaMgr:InitModelDataDelegate(name, model) end

---The callback gets the story's root, a GameObject. It is not called when the story cannot be loaded, nor after OlvistaMgr.Stop or another request. A story that is still there when the next one arrives gives way to it. OlvistaMgr.onComplete is then called only at the end of the new one.
---@param name string? NAME in "bundles/story/NAME.bundle".
---@param callback function? Binds the actors and calls OlvistaMgr.Play.
function OlvistaMgr:LoadCinema(name, callback) end

---Gives the audio source at a path the clip that is named like the last piece of its bundle's name. OlvistaMgr.Play need not wait for it: a sound that is due before it has loaded starts late, where it would be by then.
---@param source string? The object with the AudioSource.
---@param clipName string? A bundle, such as "sound/horn".
function OlvistaMgr:LoadCinemaAudio(source, clipName) end

---@return OlvistaMgr
function OlvistaMgr.New() end

function OlvistaMgr:Pause() end

---Begins the story that has loaded, or goes on after OlvistaMgr.Pause.
function OlvistaMgr:Play() end

---The same as OlvistaMgr.Play.
function OlvistaMgr:Resume() end

---Gives a track its actor, such as a model that the script has put below the root before.
---@param track string? Such as "Cutscene/Hero".
---@param actor string? The path of the actor, such as "Actors/Hero".
function OlvistaMgr:SetCinemaActor(track, actor) end

---Gives a shot another camera.
---@param shotName string? Such as "Cutscene/shot1".
---@param camName string? The path of the camera.
function OlvistaMgr:SetCinemaShot(shotName, camName) end

---Call it before OlvistaMgr.Play. It stays for later stories.
---@param callback function? Gets "open" or "close" and the name of a window, "screen_effect" with a name and seconds, or "common_event" with a name and a text.
function OlvistaMgr:SetGuiEventCallback(callback) end

---Call it before OlvistaMgr.Play. It stays for later stories.
---@param callback function? Gets "Blink", "FadeOut", "Dissolve" or "Common", the path of the model, and the fields of the event. The script carries it out.
function OlvistaMgr:SetModelEffectCallback(callback) end

---Names the object to which an item "parent" moves its actor.
---@param setParentNode string? Such as "Cutscene/Hero/parent1".
---@param parentPath string? The path of that object.
function OlvistaMgr:SetParentActor(setParentNode, parentPath) end

---Ends the story inside this call, whether it is loading, waiting or playing. Events that are still to come are dropped.
function OlvistaMgr:Stop() end

---Clips the particles and meshes below a soft-clipped panel as the panel clips its widgets: panel.GameObject:Add("ParticleClipHelper").
---@class ParticleClipHelper : ScriptBehaviour
---@field m_clipInterval number Seconds between two updates. It is read once, in the first frame.
ParticleClipHelper = {}

---Offset in x and y, scale in z and w: they map world x and y to -1..1 across the panel.
---@return Vector4
function ParticleClipHelper:CalcClipArea() end

---Clips what is below the panel now. The component does so at its interval.
function ParticleClipHelper:Clip() end

---Numbers, angles, colours and springs for widgets and scripts.
---@class PentoMath : Object
PentoMath = {}

---Adapts the screen's height in UI units, so that widgets look as large as at 96 DPI. The result is even.
---@param height number
---@return integer
function PentoMath.AdjustByDPI(height) end

---Moves each side of a widget by this many units, to the right or upwards, within the size limits.
---@param w UIWidget
---@param left number
---@param bottom number
---@param right number
---@param top number
function PentoMath.AdjustWidget(w, left, bottom, right, top) end

---Moves each side of a widget by this many units, to the right or upwards, within the size limits.
---@param w UIWidget
---@param left number
---@param bottom number
---@param right number
---@param top number
---@param minWidth integer
---@param minHeight integer
function PentoMath.AdjustWidget(w, left, bottom, right, top, minWidth, minHeight) end

---Moves each side of a widget by this many units, to the right or upwards, within the size limits.
---@param w UIWidget
---@param left number
---@param bottom number
---@param right number
---@param top number
---@param minWidth integer
---@param minHeight integer
---@param maxWidth integer
---@param maxHeight integer
function PentoMath.AdjustWidget(w, left, bottom, right, top, minWidth, minHeight, maxWidth, maxHeight) end

---The bounds of the widgets on the transform and its descendants, in the world.
---@param trans Transform?
---@return Bounds
function PentoMath.CalculateAbsoluteWidgetBounds(trans) end

---The bounds of the widgets on the transform and its descendants, in its local space.
---@param trans Transform?
---@return Bounds
function PentoMath.CalculateRelativeWidgetBounds(trans) end

---The bounds of the widgets on the transform and its descendants, in its local space.
---@param trans Transform?
---@param considerInactive boolean
---@return Bounds
function PentoMath.CalculateRelativeWidgetBounds(trans, considerInactive) end

---The bounds of the widgets on content and its descendants, in another transform's space.
---@param relativeTo Transform?
---@param content Transform?
---@param considerInactive? boolean
---@return Bounds
function PentoMath.CalculateRelativeWidgetBounds(relativeTo, content, considerInactive) end

---From 0 to max - 1.
---@param val integer
---@param max integer
---@return integer
function PentoMath.ClampIndex(val, max) end

---Red in the highest byte, alpha in the lowest.
---@param c Color
---@return integer
function PentoMath.ColorToInt(c) end

---The offset that moves a rectangle into an area, or makes it cover the area if it is larger.
---@param minRect Vector2
---@param maxRect Vector2
---@param minArea Vector2
---@param maxArea Vector2
---@return Vector2
function PentoMath.ConstrainRect(minRect, maxRect, minArea, maxArea) end

---The inverse of PentoMath.ConvertToTexCoords.
---@param rect Rect
---@param width integer
---@param height integer
---@param round boolean
---@return Rect
function PentoMath.ConvertToPixels(rect, width, height, round) end

---Converts from pixels, origin at the top left, to UVs, origin at the bottom left.
---@param rect Rect
---@param width integer
---@param height integer
---@param needWepbScale? boolean The texture may be stored scaled down, while the rectangle refers to its authored size.
---@return Rect
function PentoMath.ConvertToTexCoords(rect, width, height, needWepbScale) end

---The number's lowest three bytes as six hex digits.
---@param num integer
---@return string
function PentoMath.DecimalToHex24(num) end

---The number as eight hex digits.
---@param num integer
---@return string
function PentoMath.DecimalToHex32(num) end

---The number's lowest byte as two hex digits.
---@param num integer
---@return string
function PentoMath.DecimalToHex8(num) end

---The distance in pixels from a screen point to the rectangle's nearest edge; 0 inside.
---@param worldPoints Vector3[] The rectangle's corners in order.
---@param mousePos Vector2
---@param cam Camera
---@return number
function PentoMath.DistanceToRectangle(worldPoints, mousePos, cam) end

---The distance from a point to the rectangle's nearest edge; 0 inside.
---@param screenPoints Vector2[] The rectangle's corners in order.
---@param mousePos Vector2
---@return number
function PentoMath.DistanceToRectangle(screenPoints, mousePos) end

---The nearest pivot.
---@param offset Vector2
---@return UIWidget.Pivot
function PentoMath.GetPivot(offset) end

---The pivot's normalised position: (0, 0) is the lower left, (1, 1) the upper right.
---@param pv UIWidget.Pivot
---@return Vector2
function PentoMath.GetPivotOffset(pv) end

---@param val integer Such as 0xff0000ff for red.
---@return Color
function PentoMath.HexToColor(val) end

---0 for a character that is not a hex digit.
---@param ch integer The character's code: string.byte("f") gives 15.
---@return integer
function PentoMath.HexToDecimal(ch) end

---The inverse of PentoMath.ColorToInt.
---@param val integer
---@return Color
function PentoMath.IntToColor(val) end

---Unclamped.
---@param from number
---@param to number
---@param factor number
---@return number
function PentoMath.Lerp(from, to, factor) end

---Rounds the edges to whole numbers.
---@param rect Rect
---@return Rect
function PentoMath.MakePixelPerfect(rect) end

---Snaps a UV rectangle to texel boundaries.
---@param rect Rect
---@param width integer
---@param height integer
---@return Rect
function PentoMath.MakePixelPerfect(rect, width, height) end

---Moves a rect to the right and upwards, by whole units, and adjusts its anchor offsets to match.
---@param rect UIRect
---@param x number
---@param y number
function PentoMath.MoveRect(rect, x, y) end

---Moves a rect to the right and upwards, by whole units, and adjusts its anchor offsets to match.
---@param w UIRect
---@param x number
---@param y number
function PentoMath.MoveWidget(w, x, y) end

---Moves a UI object to where another camera sees a world position. One behind the camera gives a place too: check that the z of Camera.WorldToScreen is above 0.
---@param trans Transform
---@param worldPos Vector3
---@param worldCam Camera The camera of the scene.
---@param myCam Camera The camera of the UI.
function PentoMath.OverlayPosition(trans, worldPos, worldCam, myCam) end

---Moves a UI object to where another camera sees a world position. One behind the camera gives a place too: check that the z of Camera.WorldToScreen is above 0.
---@param trans Transform
---@param worldPos Vector3
---@param worldCam Camera The camera of the scene.
function PentoMath.OverlayPosition(trans, worldPos, worldCam) end

---Moves a UI object to where the target's camera sees the target.
---@param trans Transform
---@param target Transform
function PentoMath.OverlayPosition(trans, target) end

---Wraps the index into the range.
---@param val integer
---@param max integer
---@return integer
function PentoMath.RepeatIndex(val, max) end

---Resizes by dragging the side or corner that the pivot names; the opposite sides stay. With the centre it grows in all directions.
---@param w UIWidget
---@param pivot UIWidget.Pivot
---@param x number Units by which it is dragged to the right.
---@param y number Units by which it is dragged upwards.
---@param minWidth integer
---@param minHeight integer
function PentoMath.ResizeWidget(w, pivot, x, y, minWidth, minHeight) end

---Resizes by dragging the side or corner that the pivot names; the opposite sides stay. With the centre it grows in all directions.
---@param w UIWidget
---@param pivot UIWidget.Pivot
---@param x number Units by which it is dragged to the right.
---@param y number Units by which it is dragged upwards.
---@param minWidth integer
---@param minHeight integer
---@param maxWidth integer
---@param maxHeight integer
function PentoMath.ResizeWidget(w, pivot, x, y, minWidth, minHeight, maxWidth, maxHeight) end

---Rotates the shorter way, in radians, by at most maxAngle.
---@param from number
---@param to number
---@param maxAngle number
---@return number
function PentoMath.RotateTowards(from, to, maxAngle) end

---Converts a screen position to the space of the transform's parent.
---@param pos Vector2 In pixels from the lower left corner.
---@param relativeTo Transform A UI object.
---@return Vector2
function PentoMath.ScreenToParentPixels(pos, relativeTo) end

---Converts a screen position to the transform's local space.
---@param pos Vector2 In pixels from the lower left corner.
---@param relativeTo Transform A UI object.
---@return Vector2
function PentoMath.ScreenToPixels(pos, relativeTo) end

---One frame of a movement that slows down: returns how far it goes in this frame, and the velocity for the next one. The velocity is in units per 1/60 second.
---@param velocity Vector3
---@param strength number The loss per millisecond in thousandths: with 9 the velocity halves in 0.08 seconds.
---@param deltaTime number The length of the frame in seconds.
---@return Vector3
---@return Vector3 velocity
function PentoMath.SpringDampen(velocity, strength, deltaTime) end

---One frame of a movement that slows down: returns how far it goes in this frame, and the velocity for the next one. The velocity is in units per 1/60 second.
---@param velocity Vector2
---@param strength number The loss per millisecond in thousandths: with 9 the velocity halves in 0.08 seconds.
---@param deltaTime number The length of the frame in seconds.
---@return Vector2
---@return Vector2 velocity
function PentoMath.SpringDampen(velocity, strength, deltaTime) end

---The part of its remaining way that a spring covers in one frame, from 0 to 1.
---@param strength number It arrives after about 7 / strength seconds.
---@param deltaTime number The length of the frame in seconds.
---@return number
function PentoMath.SpringLerp(strength, deltaTime) end

---One frame of a spring from a value towards another. It arrives after about 7 / strength seconds.
---@param from number
---@param to number
---@param strength number
---@param deltaTime number The length of the frame in seconds.
---@return number
function PentoMath.SpringLerp(from, to, strength, deltaTime) end

---One frame of a spring from a value towards another. It arrives after about 7 / strength seconds.
---@param from Vector2
---@param to Vector2
---@param strength number
---@param deltaTime number The length of the frame in seconds.
---@return Vector2
function PentoMath.SpringLerp(from, to, strength, deltaTime) end

---One frame of a spring from a value towards another. It arrives after about 7 / strength seconds.
---@param from Vector3
---@param to Vector3
---@param strength number
---@param deltaTime number The length of the frame in seconds.
---@return Vector3
function PentoMath.SpringLerp(from, to, strength, deltaTime) end

---One frame of a spring from a value towards another. It arrives after about 7 / strength seconds.
---@param from Quaternion
---@param to Quaternion
---@param strength number
---@param deltaTime number The length of the frame in seconds.
---@return Quaternion
function PentoMath.SpringLerp(from, to, strength, deltaTime) end

---The LocalPosition that puts a UI object where the camera of the scene sees a world position. Set its z to 0, or the widget is not drawn for an object more than 10 units away. PentoMath.OverlayPosition moves the UI object there itself.
---@param worldPos Vector3
---@param worldCam Camera
---@param uiCam Camera
---@param relativeTo Transform? The UI object.
---@return Vector3
function PentoMath.WorldToLocalPoint(worldPos, worldCam, uiCam, relativeTo) end

---The part after the decimal point; for -0.25 that is 0.75.
---@param val number
---@return number
function PentoMath.Wrap01(val) end

---Wraps to -180..180 degrees.
---@param angle number
---@return number
function PentoMath.WrapAngle(angle) end

---Utilities for scripts and widgets: sounds, files, the clipboard, key names and colour markup.
---@class PentoTools : Object
---@field SpriteStripTexture Texture Static. Read-only. Diagonal stripes, white and light gray.
---@field SpriteTexture Texture Static. Read-only. A white square with rounded, anti-aliased corners.
---@field clipboard string Static.
---@field keys Array<KeyCode> Static. Read-only.
---@field screenSize Vector2 Static. Read-only. In pixels.
---@field soundVolume number Static. Scales the volume of later PentoTools.PlaySound calls.
PentoTools = {}

---Creates a child at the parent's origin and on its layer.
---@param parent GameObject?
---@return GameObject
function PentoTools.AddChild(parent) end

---Instantiates a template as a child in the same way.
---@param parent GameObject?
---@param prefab GameObject
---@return GameObject
function PentoTools.AddChild(parent, prefab) end

---Creates a child with the named component class, and names it after that. Null when there is no such class.
---@param className string Such as "UISprite".
---@param parent GameObject?
---@return Component?
function PentoTools.AddChildComp(className, parent) end

---Creates an object at the top of the scene with the named component class. Null when there is no such class.
---@param className string Such as "UISprite".
---@return Component?
function PentoTools.AddChildComp(className) end

---Copies a template as a child, which gets the name of a component class and that component. Null when there is no such class.
---@param className string Such as "UISprite".
---@param parent GameObject?
---@param prefab GameObject
---@return Component?
function PentoTools.AddChildComp(className, parent, prefab) end

---Creates a panel on a new child of the parent. It lies behind all windows until its UIPanel.depth is raised.
---@param go GameObject?
---@return UIPanel
function PentoTools.AddPanel(go) end

---Adds a child with a sprite above the object's other widgets, 100 units wide and high.
---@param go GameObject?
---@param atlas UIAtlas? Such as the UISprite.atlas of another sprite; a window's sprites have it from "OnWindowDisplay" on. To give a name, use UISprite.Create.
---@param spriteName string
---@return UISprite
function PentoTools.AddSprite(go, atlas, spriteName) end

---Lets an object be touched: adds a box collider that fits the object's widgets, or updates the one that is there, as PentoTools.UpdateWidgetCollider does. A collider of another shape is left alone.
---@param go GameObject?
---@param considerInactive? boolean
function PentoTools.AddWidgetCollider(go, considerInactive) end

---Offsets the depths of the object's panels, or of its widgets if it has none. Returns 0 for neither, 1 for panels, 2 for widgets.
---@param go GameObject?
---@param adjustment integer
---@return integer
function PentoTools.AdjustDepth(go, adjustment) end

---Premultiplies the colour by its alpha.
---@param c Color
---@return Color
function PentoTools.ApplyPMA(c) end

---Above the other panels, or above the other widgets of its panel. If a widget contains a list or another panel, only that one moves, above all windows. All others are numbered from 0 again, so a window that opens later may cover it.
---@param go GameObject?
function PentoTools.BringForward(go) end

---Calls a method of all components below every UI root that have it.
---@param funcName string The method's name, such as "UpdateAnchors". Lua functions are not called.
function PentoTools.Broadcast(funcName) end

---Calls a method of all components below every UI root that have it.
---@param funcName string The method's name, such as "UpdateAnchors". Lua functions are not called.
---@param param any
function PentoTools.Broadcast(funcName, param) end

---One more than the highest depth of the widgets on the object and its descendants, including inactive ones.
---@param go GameObject?
---@return integer
function PentoTools.CalculateNextDepth(go) end

---The inverse of PentoTools.KeyToCaption; None for any other text.
---@param caption string
---@return KeyCode
function PentoTools.CaptionToKey(caption) end

---The panel of the game's interface.
---@param advanced3D boolean True makes a camera with perspective, if there is none yet.
---@return UIPanel
function PentoTools.CreateUI(advanced3D) end

---Returns the UI panel on this layer, creating root, camera and panel where they are missing.
---@param advanced3D boolean True for a camera with perspective.
---@param layer integer -1 for the UI layer.
---@return UIPanel
function PentoTools.CreateUI(advanced3D, layer) end

---Detaches the object immediately, so that it no longer counts as a child, and destroys it at the end of the frame.
---@param obj EngineObject?
function PentoTools.Destroy(obj) end

---As PentoTools.Destroy, for each child.
---@param t Transform
function PentoTools.DestroyChildren(t) end

---At once, not at the end of the frame.
---@param obj EngineObject?
function PentoTools.DestroyImmediate(obj) end

---The colour as six hex digits, such as "FF0000". A colour code has square brackets around them.
---@param c Color
---@return string
function PentoTools.EncodeColor(c) end

---The event camera that renders this layer, else the first camera that does.
---@param layer integer
---@return Camera?
function PentoTools.FindCameraForLayer(layer) end

---Whether a component is enabled, or an object active, and all objects above it are too.
---@param mb Behaviour?
---@return boolean
function PentoTools.GetActive(mb) end

---Whether a component is enabled, or an object active, and all objects above it are too.
---@param go GameObject?
---@return boolean
function PentoTools.GetActive(go) end

---The object's path from the root, separated by backslashes.
---@param obj GameObject?
---@return string
function PentoTools.GetHierarchy(obj) end

---The topmost object above this one, or itself.
---@param go GameObject
---@return GameObject
function PentoTools.GetRoot(go) end

---The midpoints of the view's left, top, right and bottom edge, halfway between the clip planes. The next call reuses the array.
---@param cam Camera
---@param relativeTo? Transform? Gives the points in its space; null gives them in the world.
---@return Array<Vector3>
function PentoTools.GetSides(cam, relativeTo) end

---The midpoints of the view's left, top, right and bottom edge. The next call reuses the array.
---@param cam Camera
---@param depth number Units from the camera.
---@param relativeTo? Transform? Gives the points in its space; null gives them in the world.
---@return Array<Vector3>
function PentoTools.GetSides(cam, depth, relativeTo) end

---The name of an object's class, without "UI" at its start.
---@param obj any
---@return string
function PentoTools.GetTypeName(obj) end

---The view's corners, halfway between the clip planes: lower left, upper left, upper right and lower right. The next call reuses the array.
---@param cam Camera
---@param relativeTo? Transform? Gives the points in its space; null gives them in the world.
---@return Array<Vector3>
function PentoTools.GetWorldCorners(cam, relativeTo) end

---The view's corners: lower left, upper left, upper right and lower right. The next call reuses the array.
---@param cam Camera
---@param depth number Units from the camera.
---@param relativeTo? Transform? Gives the points in its space; null gives them in the world.
---@return Array<Vector3>
function PentoTools.GetWorldCorners(cam, depth, relativeTo) end

---True for the parent itself as well.
---@param parent Transform?
---@param child Transform?
---@return boolean
function PentoTools.IsChild(parent, child) end

---The key's display name: "5" for Alpha5, the character of a punctuation key, "Esc" for Escape, and for others their name in KeyCode.
---@param key KeyCode
---@return string
function PentoTools.KeyToCaption(key) end

---The bytes of a file in the writable folder, or null when there is none. For a short text, string.char(unpack(bytes:ToTable())) joins them.
---@param fileName string
---@return Array<integer>?
function PentoTools.Load(fileName) end

---Snaps the transform and all its descendants to whole pixels, and widgets may change their size: see UIWidget.MakePixelPerfect. The scales of objects without a widget are rounded: one at 0.4 vanishes.
---@param t Transform
function PentoTools.MakePixelPerfect(t) end

---Renumbers the depths of all panels, and those of each panel's widgets, from 0 without gaps.
function PentoTools.NormalizeDepths() end

---Renumbers the depths of all panels from 0 without gaps; equal depths stay equal.
function PentoTools.NormalizePanelDepths() end

---Renumbers each panel's widget depths from 0 without gaps; equal depths stay equal.
function PentoTools.NormalizeWidgetDepths() end

---The colour that six hex digits give; white for anything else.
---@param text string
---@param offset integer Where they begin in the text; 0 is its first character.
---@return Color
function PentoTools.ParseColor(text, offset) end

---Plays a clip that the script has loaded; soundManager plays sounds by name. Null when the volume is 0, or when the same clip has only just started.
---@param clip AudioClip?
---@param volume? number From 0 to 1, as by default.
---@param pitch? number 1, as by default, is the clip's own.
---@return AudioSource?
function PentoTools.PlaySound(clip, volume, pitch) end

---Below the other panels, or below the other widgets of its panel. If a widget contains a list or another panel, only that one moves, below all windows. All are numbered from 0 again, so a window that opens later may cover any of them.
---@param go GameObject?
function PentoTools.PushBack(go) end

---Rounds each component to a whole number.
---@param v Vector3
---@return Vector3
function PentoTools.Round(v) end

---Writes a file in the writable folder, and creates its folder there; paths that leave it are rejected.
---@param fileName string
---@param bytes string? Null deletes the file.
---@return boolean
function PentoTools.Save(fileName, bytes) end

---@param go GameObject?
---@param state boolean
function PentoTools.SetActive(go, state) end

---Only the direct children.
---@param go GameObject
---@param state boolean
function PentoTools.SetActiveChildren(go, state) end

---Only the descendants.
---@param t Transform
---@param layer integer
function PentoTools.SetChildLayer(t, layer) end

---Does nothing at run time; editors use it to mark changes.
---@param obj EngineObject?
function PentoTools.SetDirty(obj) end

---Includes all descendants.
---@param go GameObject
---@param layer integer The layer's number: see "Layers" in "packages.md".
function PentoTools.SetLayer(go, layer) end

---The text without its codes in square brackets.
---@param text string
---@return string
function PentoTools.StripSymbols(text) end

---Fits the box collider to the object's widget if that has auto-resize on, or without a widget to all widgets below it.
---@param go GameObject?
---@param considerInactive? boolean
function PentoTools.UpdateWidgetCollider(go, considerInactive) end

---The distribution platform's services for scripts: login, payment, statistics and channel functions by key. The host's other messages, such as "logout" and "error@OpenPay@REASON", go to the game's function PlatformInterface.CallScriptFunc(message).
---@class PlatformSDK : Singleton_PlatformSDK
PlatformSDK = {}

---A function of the distribution channel. A desktop only knows the key "GetChanelId"; for others the result is "".
---@param key string
---@param data string
---@param lua_callback string The name of the Lua function that receives the host's asynchronous result.
---@return string?
function PlatformSDK:CallPlatformFunc(key, data, lua_callback) end

---Call after login: prompts the player if there is a new client, and returns true if the update is mandatory.
---@return boolean
function PlatformSDK:CheckClientUpdate() end

---Does nothing.
function PlatformSDK:Free() end

---Always true.
---@return boolean
function PlatformSDK:GetPlatForm() end

---The last IPv4 address of this device's network interfaces.
---@return string
function PlatformSDK:GetUserIPAddress() end

---The game then gets the message "logout".
---@param username string
function PlatformSDK:Logout(username) end

---The callback receives the login result, immediately if one has already arrived. On a desktop that is "local@ID@NAME", or "error" when the player declines.
---@param callback function?
function PlatformSDK:OpenLogin(callback) end

---Not possible on a desktop: the player is told so, and the game gets an error message.
---@param chargeId integer
---@param amount integer
---@param price integer
---@param pid integer
---@param sid integer
---@param rid integer
---@param platformUserId string
---@param platformUserName string
---@param serverName string
---@param moneyName string
---@param exchange number
---@param roleName string
---@param extra string
---@param ext1 string
---@param ext2 string
---@param ext3 string
function PlatformSDK:OpenPay(chargeId, amount, price, pid, sid, rid, platformUserId, platformUserName, serverName, moneyName, exchange, roleName, extra, ext1, ext2, ext3) end

---As PlatformSDK.OpenLogin, for the platform's other ways to log in. On a desktop there is only one.
---@param type integer
---@param callback function?
function PlatformSDK:OpenStoreLogin(type, callback) end

---Not possible on a desktop: the player is told so, and the game gets an error message.
function PlatformSDK:OpenUserPanel() end

---Looks for an update while the game runs. The game pauses, and goes on if there is none. Otherwise the program starts again, unless the game has a script "reload".
function PlatformSDK:ReStartResourceUpdate() end

---A desktop ignores it.
---@param type string
---@param msg string
function PlatformSDK:SendStatistic(type, msg) end

---Called without arguments when the game pauses. On a desktop that is when a full-screen video begins, and when the window is minimised if Application.RunInBackground is false.
---@param callback function?
function PlatformSDK:SetPauseCallback(callback) end

---Called without arguments when the game goes on after a pause: see PlatformSDK.SetPauseCallback.
---@param callback function?
function PlatformSDK:SetRebackCallback(callback) end

---Shows or hides the host's sign that the game is busy.
---@param show boolean
function PlatformSDK:ShowLoadCircle(show) end

---Called with the host's login result.
---@param message string?
function PlatformSDK:nativeLoginCallback(message) end

---Tells the platform who plays. A desktop ignores it.
---@param pid integer
---@param sid integer
---@param rid integer
---@param platformUserId string
---@param platformUserName string
---@param serverName string
---@param roleName string
---@param roleLevel integer
---@param extraInfo string
function PlatformSDK:setUserInfo(pid, sid, rid, platformUserId, platformUserName, serverName, roleName, roleLevel, extraInfo) end

---Drives the shrinking of the model and effect pools, and lets scripts clear the effect caches.
---@class PoolManager : Singleton_PoolManager
---@field instance PoolManager Static. Read-only.
PoolManager = {}

---Destroys pooled objects and templates. Effects that are playing or loading continue.
---@param clearHighWeightResource boolean Also the main role's clones and the templates that outlast scene changes.
function PoolManager:ClearAllCache(clearHighWeightResource) end

---The same as PoolManager.ClearAllCache with true.
function PoolManager:Destroy() end

---A public field or property of a component, named in a layout and read and written at run time.
---@class PropertyReference : Object
---@field isEnabled boolean Read-only.
---@field isValid boolean Read-only.
---@field name string?
---@field target Component?
PropertyReference = {}

function PropertyReference:Clear() end

---Converts between number types, from strings to numbers, and from anything to a string.
---@param value any
---@param to Type Such as that of PropertyReference.GetPropertyType.
---@return boolean False when the value does not fit; it then stays as it was.
---@return any value
function PropertyReference.Convert(value, to) end

---The member's value; null when there is no such member.
---@return any
function PropertyReference:Get() end

---Null when the component has no such member.
---@return Type?
function PropertyReference:GetPropertyType() end

---@overload fun(target: Component?, fieldName: string?): PropertyReference
---@return PropertyReference
function PropertyReference.New() end

---@param target Component?
---@param methodName string? The name of a public field or property.
function PropertyReference:Set(target, methodName) end

---False when there is no such member or the value does not fit it.
---@param value any
---@return boolean
function PropertyReference:Set(value) end

---The messages between the game's scripts and its server: a type, then fields whose layout only the scripts know. There is one message being written and one being read, each in a reused buffer. A format names the fields, one letter each: c h i l for integers of 1, 2, 4 and 8 bytes, C H I L for unsigned ones, f and d for float and double, s and a length for text, F for a file. For protocol buffers, see "packages.md". Main thread only.
---@class Protocal : Object
---@field g_cur_read_length integer Static. Kept for scripts: nothing else uses it.
---@field g_cur_savefile_format string Static. The extension of files from the server. Set it with Protocal.SetFileSaveFormate.
---@field g_cur_savefile_path string Static. Where files from the server go. Set it with Protocal.SetFileSavePath.
---@field g_cur_write_length integer Static. Where the next field goes: the length of the message so far.
---@field g_gs_id integer Static. Kept for scripts: nothing else uses it.
---@field g_read_msg Array<integer>|string Static.
---@field g_read_msg_length integer Static. Where the next field is read.
---@field g_read_msg_type integer Static. Of the message that came in or was begun last.
---@field g_write_msg Array<integer>|string Static.
---@field g_write_msg_length integer Static. Kept for scripts: nothing else uses it.
---@field g_write_msg_type integer Static.
---@field m_reader_Int16 integer Static.
---@field m_reader_SByte integer Static.
---@field m_reader_UInt16 integer Static.
---@field m_reader_byte integer Static.
Protocal = {}

---The number of letters in a text. Digits, spaces and punctuation do not count.
---@param text string
---@return integer
function Protocal.CharaterCount(text) end

---@return Protocal
function Protocal.New() end

---As ReadFMT("c").
---@param ... any
---@return any
function Protocal.ReadChar(...) end

---As ReadFMT("d").
---@param ... any
---@return any
function Protocal.ReadDouble(...) end

---Reads the next fields of the message that has arrived, during OnNetRecv: local id, name = Protocal.ReadFMT("is32"). Returns one value for each field of the format, up to the first unknown letter. Fields past the end of the message read as zero. A Lua number is exact up to 2^53: read and write a larger ID as "II", the lower half first.
---@param ... any
---@return any
function Protocal.ReadFMT(...) end

---Saves a file that the server sent, and returns its name within the folder of Protocal.SetFileSavePath.
---@param ... any
---@return any
function Protocal.ReadFileHelp(...) end

---As ReadFMT("f").
---@param ... any
---@return any
function Protocal.ReadFloat(...) end

---As ReadFMT("i").
---@param ... any
---@return any
function Protocal.ReadInt(...) end

---As ReadFMT("l").
---@param ... any
---@return any
function Protocal.ReadLong(...) end

---As ReadFMT("h").
---@param ... any
---@return any
function Protocal.ReadShort(...) end

---The argument is the field's length in bytes.
---@param ... any
---@return any
function Protocal.ReadString(...) end

---As ReadFMT("C").
---@param ... any
---@return any
function Protocal.ReadUchar(...) end

---As ReadFMT("I").
---@param ... any
---@return any
function Protocal.ReadUint(...) end

---As ReadFMT("L").
---@param ... any
---@return any
function Protocal.ReadUlong(...) end

---As ReadFMT("H").
---@param ... any
---@return any
function Protocal.ReadUshort(...) end

---Sends the message that was written since Protocal.WriteBegin. Sending again without that call sends as many zero bytes.
---@param net_id integer The connection, as NetManager.ConnectAsyn returned it.
---@return integer Always 0.
function Protocal.Send(net_id) end

---The extension of saved files without its dot, such as "png". Any folder in it is dropped.
---@param extension string
function Protocal.SetFileSaveFormate(extension) end

---A folder below the writable one, or a full path.
---@param path string
function Protocal.SetFileSavePath(path) end

---Begins a message, for which Protocal.WriteFMT and Protocal.Send follow. Discards one that was begun and never sent.
---@param msg_type integer
---@return integer Always 0.
function Protocal.WriteBegin(msg_type) end

---Kept for older scripts: use Protocal.WriteFMT. It skips as many arguments as the last WriteFMT has written values, and one more.
---@param ... any
---@return any
function Protocal.WriteChar(...) end

---Kept for older scripts: use Protocal.WriteFMT. It skips as many arguments as the last WriteFMT has written values, and one more.
---@param ... any
---@return any
function Protocal.WriteDouble(...) end

---Appends the values as the format's fields: Protocal.WriteFMT("is32", 7, "Ann"). Returns the position reached in the format. Integer fields truncate the fraction; a non-number is written as 0. Text with more bytes than its field leaves the field empty. For a file, give its name in the writable folder.
---@param ... any
---@return any
function Protocal.WriteFMT(...) end

---Kept for older scripts: use Protocal.WriteFMT. It skips as many arguments as the last WriteFMT has written values, and one more.
---@param ... any
---@return any
function Protocal.WriteFileHelp(...) end

---Kept for older scripts: use Protocal.WriteFMT. It skips as many arguments as the last WriteFMT has written values, and one more.
---@param ... any
---@return any
function Protocal.WriteFloat(...) end

---As Protocal.WriteFMT, but strict: numbers are rounded, and one that doesn't fit its field is an error. A 64-bit number that Lua cannot hold is given as a text.
---@param ... any
---@return any
function Protocal.WriteFmt(...) end

---Kept for older scripts: use Protocal.WriteFMT. It skips as many arguments as the last WriteFMT has written values, and one more.
---@param ... any
---@return any
function Protocal.WriteInt(...) end

---Kept for older scripts: use Protocal.WriteFMT. It skips as many arguments as the last WriteFMT has written values, and one more.
---@param ... any
---@return any
function Protocal.WriteLong(...) end

---Kept for older scripts: use Protocal.WriteFMT. It skips as many arguments as the last WriteFMT has written values, and one more.
---@param ... any
---@return any
function Protocal.WriteShort(...) end

---As Protocal.WriteChar, but the first argument is the field's length.
---@param ... any
---@return any
function Protocal.WriteString(...) end

---Kept for older scripts: use Protocal.WriteFMT. It skips as many arguments as the last WriteFMT has written values, and one more.
---@param ... any
---@return any
function Protocal.WriteUchar(...) end

---Kept for older scripts: use Protocal.WriteFMT. It skips as many arguments as the last WriteFMT has written values, and one more.
---@param ... any
---@return any
function Protocal.WriteUint(...) end

---Kept for older scripts: use Protocal.WriteFMT. It skips as many arguments as the last WriteFMT has written values, and one more.
---@param ... any
---@return any
function Protocal.WriteUlong(...) end

---Kept for older scripts: use Protocal.WriteFMT. It skips as many arguments as the last WriteFMT has written values, and one more.
---@param ... any
---@return any
function Protocal.WriteUshort(...) end

---Does nothing.
---@param ... any
---@return integer
function Protocal:pcur_msg_to_hex_string(...) end

---Does nothing.
---@param ... any
---@return integer
function Protocal:pset_gs_id(...) end

---Loads 2D skeletons for scripts by name, and caches recently used ones. The folder "puppet" holds their bundles, a dependency manifest, and shared shader bundles that are opened once.
---@class PuppetLoader : Object
PuppetLoader = {}

---Call it once, before the first PuppetLoader.LoadPuppet: that waits for it. It reads "bundles/puppet/puppet.xxx", and without that file skeletons load alone.
function PuppetLoader.LoadManifest() end

---Passes a new GameObject to the callback, which is not called when loading fails. Without an earlier PuppetLoader.LoadManifest it waits for ever.
---@param puppetName string NAME in "bundles/puppet/NAME.bundle".
---@param callback function?
function PuppetLoader.LoadPuppet(puppetName, callback) end

---Rain over the scene, with splashes, gusts of wind, lightning and a wet floor on 2D maps.
---@class RainManager : WeatherManager
RainManager = {}

---The drops in the air finish their fall, and RainManager.OpenRain is ignored until the last one has landed. Even without rain, that takes a frame. After RainManager.ForceCloseRain it can rain again at once.
function RainManager:CloseRain() end

---Replaces the default camera for the next rain, which is 30, 5, 50, 0, 30, 0, 0. Ignored while there is a rain camera.
---@param fieldOfView number Degrees.
---@param nearClipPlane number
---@param farClipPlane number
---@param height number Above its usual place.
---@param rotationX number Degrees; more looks further down.
---@param rotationY number
---@param rotationZ number
function RainManager:CreateRainCamera(fieldOfView, nearClipPlane, farClipPlane, height, rotationX, rotationY, rotationZ) end

---Ends the rain at once, with its camera and its sound functions.
function RainManager.ForceCloseRain() end

---@return RainManager
function RainManager.GetInstance() end

---Loads the bundle and begins to rain, over the main camera's image, until RainManager.CloseRain or the next change of scene. Ignored while it rains or the rain is ending. While a script has disabled the main camera, the rain is still seen: disable the camera of the object "RainCamera" too.
---@param bundlePath string Below the bundle folder, such as "weather/rain.ebon3d".
function RainManager:OpenRain(bundlePath) end

---Called without arguments at each strike, until the rain ends. It can be registered before the rain begins.
---@param lightfunc function?
function RainManager:RegisterLightSoundFunc(lightfunc) end

---The floor of a 2D map, which rain wets within 500 frames unless this is switched off.
---@param open boolean
---@param maxWaterStrength number How far the water shifts the image; 0.15 at first.
---@param colorIntensity number The brightness of the wet floor, for the next rain; 0.9 at first.
function RainManager:SetFloorWaterStrengthArg(open, maxWaterStrength, colorIntensity) end

---Lightning, on at first. In a 3D scene the script places the bolt at each strike: it is the child "light" of the main camera.
---@param open boolean
---@param intervalTime number Seconds between two strikes; 20 at first.
---@param intensity number The brightness of the flash; 2 at first.
---@param existTotalTime number Seconds of a flash; 1 at first.
function RainManager:SetLightScreenArg(open, intervalTime, intensity, existTotalTime) end

---@param groupChildCount integer How dense the next rain is; 2 at first.
---@param speed number Units per second; 40 at first.
function RainManager:SetRainArg(groupChildCount, speed) end

---@param open boolean Whether the next rain splashes on the ground, as it does at first.
---@param splash_count integer How many groups of splashes there are; 4 at first.
function RainManager:SetSplashArg(open, splash_count) end

---Gusts that tilt the rain, on at first.
---@param open boolean With false, the rain keeps its present tilt.
---@param begin_speed number Units per second after a gust; 0 at first.
---@param max_speed number Units per second in a gust; 6 at first. Keep it well below the speed of the fall.
---@param intervalTime number Seconds between two gusts; 15 at first.
---@param totalExistTime number Seconds for which a gust holds; 5 at first.
function RainManager:SetWindArg(open, begin_speed, max_speed, intervalTime, totalExistTime) end

---Measures marked sections of one kind, frame by frame. Sections nest; an outer one includes the time of those in it. Always empty, since the client marks none.
---@class RealMarker : Object
---@field markerDataQueue Collection Static. Read-only. Finished frames, oldest first.
---@field maxFrameCount integer Static.
---@field recording boolean Static.
---@field recordingDetail boolean Static. Also collects the nested samples of UIProfiler.
---@field watchType RealType Static.
RealMarker = {}

function RealMarker.Clear() end

---The finished frames, oldest first.
---@return Array<RealMarkerData>
function RealMarker.GetData() end

---@return RealMarker
function RealMarker.New() end

---Writes the finished frames to "RealTimeReporter.json" in the writable folder, and forgets the open sections.
function RealMarker.Report() end

---One frame.
---@class RealMarkerData : Object
---@field frameCount integer
---@field frameData Dictionary<string, RealSingleData> By the number of the RealType.
RealMarkerData = {}

---Adds the time of a section.
---@param type RealType
---@param key string The section's name.
---@param details UIProfiler.ProfilerInfo[]?
---@param time number Milliseconds.
function RealMarkerData:Add(type, key, details, time) end

---@param type integer
---@return RealSingleData?
function RealMarkerData:GetData(type) end

---@return RealMarkerData
function RealMarkerData.New() end

---The sections of one kind in one frame.
---@class RealSingleData : Object
---@field profilerList Dictionary<string, KeyData> By key, in the order of first use.
---@field timeUse number Milliseconds.
RealSingleData = {}

---@return RealSingleData
function RealSingleData.New() end

---@return Array<SingleDataPair>
function RealSingleData:ToData() end

---Changes the look of the current 2D map for scripts. Most calls are for a battle map, which is one image: its source says "battle", and TerrainHelper.SetISplitImage with false comes before its tile 0, 0. Without a tile they do nothing, and their callbacks are not called.
---@class Scene2DEffectManager : Singleton_Scene2DEffectManager
---@field battleShader Shader? Static. Null until a change or Scene2DEffectManager.GetbattleShader has needed it.
Scene2DEffectManager = {}

---Fades the image of a battle map, and its water if that is the first of the map's live objects.
---@param dstAlpha number From 0, which is invisible, to 1.
---@param duration number Seconds.
---@param callBack function? Called when it is over, and not if another change of the same kind begins before.
function Scene2DEffectManager:BeginScene2DChangeAlpha(dstAlpha, duration, callBack) end

---Tints the image of a battle map. 1, 1, 1, 1 is normal. While it runs together with Scene2DEffectManager.BeginScene2DChangeAlpha, each undoes what the other does: wait for the end of the first.
---@param dstColor_r number
---@param dstColor_g number
---@param dstColor_b number
---@param dstColor_a number
---@param duration number Seconds.
---@param callBack function? Called when it is over, and not if another change of the same kind begins before.
function Scene2DEffectManager:BeginScene2DChangeColor(dstColor_r, dstColor_g, dstColor_b, dstColor_a, duration, callBack) end

---Brightens or darkens the image of a battle map.
---@param dstIntensity number 1 is normal.
---@param duration number Seconds.
---@param callBack function? Called when it is over, and not if another change of the same kind begins before.
function Scene2DEffectManager:BeginScene2DChangeIntensity(dstIntensity, duration, callBack) end

---The object with the image of a battle map.
---@return GameObject?
function Scene2DEffectManager:GetBattleSceneTileObject() end

---@return Material?
function Scene2DEffectManager:GetBattleSceneTileObjectMaterial() end

---The parent of the map's live objects.
---@return GameObject?
function Scene2DEffectManager:GetSceneComponentGameObject() end

---That of the first of the map's live objects.
---@return Material?
function Scene2DEffectManager:GetSceneComponentMaterial() end

---The shader for changes of a battle map. The first call finds it.
---@return Shader?
function Scene2DEffectManager.GetbattleShader() end

---A ring that runs once over the image of a battle map. Its lengths are in image widths.
---@param centerX number From 0 at the left of the image to 1.
---@param centerY number From 0 at its bottom to 1.
---@param waveIntensity number By how much it shifts the image, such as 0.02.
---@param ringWidth number Such as 0.2.
---@param radius number Where it ends, such as 0.6.
---@param maxWaveSpeed number How far it runs in the first frame, such as 0.03.
---@param minWaveSpeed number Such as 0.01.
---@param dampSpeed number How much slower it becomes in each frame, such as 0.0015.
function Scene2DEffectManager:OpenScene2DRippleEffect(centerX, centerY, waveIntensity, ringWidth, radius, maxWaveSpeed, minWaveSpeed, dampSpeed) end

---Turns a background into flowing water, with the texture in "bundles/model/auxTexture/commonTexture/commonWater_normal_png.bundle".
---@param name string? From TerrainHelper.CreateBackgroundObj.
---@param tilingX number How often the waves repeat across the image, such as 2.
---@param tilingY number
---@param a number How far the water displaces the image, such as 0.1.
---@param b number The brightness; 1 is normal.
function Scene2DEffectManager:OpenScene2DWaveEffect(name, tilingX, tilingY, a, b) end

---Undoes the changes of alpha, intensity and colour that have ended. One that is running goes on.
function Scene2DEffectManager:ResetBattleSceneNormalEffect() end

---Undoes Scene2DEffectManager.OpenScene2DWaveEffect. A background that scrolled before now stands still.
---@param name string?
function Scene2DEffectManager:ResetSceneBackGroundNormalEffect(name) end

---@param x number
---@param y number
---@param z number
function Scene2DEffectManager:SetBattleSceneScale(x, y, z) end

---@param flag boolean
function Scene2DEffectManager:SetSceneComponentVisible(flag) end

---The bloom that scene content places on its cameras. It is no ImageEffectBase, so it survives ImageEffectManager.clearEffect.
---@class SceneBloomOptimized : ScriptBehaviour
---@field blurIterations integer
---@field blurSize number
---@field blurType integer
---@field intensity number
---@field resolution integer
---@field shader Shader?
---@field threshold number
SceneBloomOptimized = {}

---All fields in one call, as for ImageEffectManager.BloomEffect.
---@param _resolution integer
---@param _blurType integer
---@param _threshold number
---@param _intensity number
---@param _blurSize number
---@param _iterations integer
function SceneBloomOptimized:SetArg(_resolution, _blurType, _threshold, _intensity, _blurSize, _iterations) end

---An effect that stands in the world on its own: CSceneFxManager.GetInstance():CreateSceneFx():Create(SceneFx.mSceneBuildInfo). FxManager steps it from its creation to its end. A change of scene does not end it.
---@class SceneFx : EffectHandle
---@field mSceneBuildInfo SceneFxBuildInfo Static. The record that scripts fill before they create an effect.
---@field mSuccCallBack nil|fun(fx: SceneFx) Called once, after the script's success callback. The effect then starts a frame later.
SceneFx = {}

---@param call fun(fx: SceneFx)
---@return function
function SceneFx.mSuccessCallBack(call) end

---Prolongs an effect that plays once: its life time begins anew, but it is not played again.
function SceneFx:CalcTimeOut() end

---Takes the effect away and calls its destroy callback. The handle can be created again. It stays until SceneFx.Destroy, unless its type is SceneFxType.PlayOnceDestroy.
function SceneFx:Clear() end

---Begins to load an effect and plays it when it is there. What the handle showed before ends without its callback.
---@param buildInfo SceneFxBuildInfo
function SceneFx:Create(buildInfo) end

---Ends it for good: the script's reference is invalid afterwards. Does nothing for SceneFxType.PlayOnceDestroy, which ends by itself.
function SceneFx:Destroy() end

---Ends it at once, whatever its type.
function SceneFx:DestroyPlayOnceFx() end

---Takes the effect away and calls its destroy callback. The handle can be created again. It stays until SceneFx.Destroy, unless its type is SceneFxType.PlayOnceDestroy.
function SceneFx:Dispose() end

---@return string
function SceneFx:GetEffectName() end

---@return SceneFxType
function SceneFx:GetFxType() end

---In the world: its z is the negative of that of SetPosition.
---@return Vector3
function SceneFx:GetPosition() end

---For an effect of type SceneFxType.PlayOnceDestroy: whether it is over or did not load. An endless one gives true while it plays.
---@return boolean
function SceneFx:IsTimeOut() end

---Shows it too. Does nothing before its success callback.
function SceneFx:Play() end

---Shows it and plays it from its beginning. Does nothing before its success callback.
function SceneFx:Restart() end

---Changes only what SceneFx.GetEffectName gives.
---@param name string
function SceneFx:SetEffectName(name) end

---In the world, unless a script has made its object a child of another. z is not negated.
---@param pos Vector3
function SceneFx:SetLocalPosition(pos) end

---In the world, unless a script has made its object a child of another. z is not negated.
---@param x number
---@param y number
---@param z number
function SceneFx:SetLocalPosition(x, y, z) end

---Where it is on the map: the world's z is the negative of this one.
---@param pos Vector3
function SceneFx:SetPosition(pos) end

---Where it is on the map: the world's z is the negative of this one.
---@param x number
---@param y number
---@param z number
function SceneFx:SetPosition(x, y, z) end

---Describes an effect to place in the world. The effect takes the two script callbacks out of this record.
---@class SceneFxBuildInfo : Object
---@field destroyCallBack function? Called once, when the effect ends or is destroyed, even if it did not load.
---@field forceCreate boolean Ignores the particle budget.
---@field fxName string The effect's folder below "effect", if any, and its name: "hero/hit".
---@field fxType SceneFxType At first 3. 0 is for an effect that ends by itself, with its particles or else its clip. One that has neither is gone after a frame.
---@field fxWeight FxWeight
---@field hideFxStrategy FxHideStrategy At first 1, which leaves out the parts whose names end in "_gj" or "_zj". 2 shows all.
---@field isFitScale boolean Has no effect.
---@field mSuccessCallBack nil|fun(fx: SceneFx) Called with the effect, after SceneFxBuildInfo.sucCallBack.
---@field repeatTimes integer Has no effect.
---@field spawnPos Vector3 In the world, whose z is the negative of a map's. SceneFx.SetPosition takes that of the map.
---@field sucCallBack function? Called once, when the effect has its object; never if that does not load.
SceneFxBuildInfo = {}

---@return SceneFxBuildInfo
function SceneFxBuildInfo.New() end

---Returns to the first values. Call it before using a record again.
function SceneFxBuildInfo:Reset() end

---Switches the scene by running the tasks that a script names. Every unfinished task gets one turn per frame, the first one inside the call. The script's callback runs in the frame after the last task has ended, whether they succeeded or not; the step states show which. A switch that another change replaces never calls back.
---@class SceneLoadHelper : Object
---@field CurrentScene string? Read-only.
---@field CurrentSceneComponent string? The component list that task 6 of the next switch loads: "town" for "2dmap/townComponent.ebon3d". TerrainHelper.LoadComponentAsync finds it only under the scene's own name.
---@field CurrentSceneData string? The map file that task 4 of the next switch loads: "town" for "2dmap/townData.ebon3d". It is not derived from the scene's name.
---@field Instance SceneLoadHelper Static. Read-only.
---@field IsSceneSwitching boolean Read-only.
SceneLoadHelper = {}

---Steps hand no results to scripts: always 0.
---@param index integer
---@param format string?
---@return integer
function SceneLoadHelper:GetTaskResult(index, format) end

---@param index integer A task's last step, which shows its outcome: 3 for a 2D map, 5 for its map file, 7 for its component list, 11 for a 3D scene.
---@return integer 100 when the step has succeeded, 200 when it has failed, 0 while it runs, -100 before, and -200 for one that no switch has used yet.
function SceneLoadHelper:GetTaskStateByIndex(index) end

---For scripts, helper:GetTaskStateByMask(mask): the number of set bits, then a state for each. A bit's value is the step id, not its position, so only the steps 1, 2, 4 and 8 can be reached.
---@param ... any
---@return any
function SceneLoadHelper.GetTaskStateByMask(...) end

---@return SceneLoadHelper
function SceneLoadHelper.New() end

---With true, the next 3D scene is not merged into larger meshes, and takes longer to draw.
---@param flag boolean
function SceneLoadHelper:SetSkipStaticBatchCombine(flag) end

---Loads a scene in place of the present one. Another switch or ChangeScene replaces it, and then it never calls back.
---@param sceneName string? "town" for "maps/town.map", "hall" for "bundles/map/scene/hall.bundle".
---@param taskIds table? { 1, 2, 4, 6, 8, 9 } for a 2D map, { 1, 10, 8, 9 } for a 3D scene, with 4 if that has a grid. 1 destroys the objects of the present scene and those of scripts, such as a light, but no models and no scene effects. 2 loads the map, 4 its map file, 6 its component list, 8 what a mini package lacks, 9 destroys the former map, 10 loads a 3D scene. A task goes by the id of its first step.
---@param callback function? Called when all tasks have ended, even if they have failed: ask SceneLoadHelper.GetTaskStateByIndex. Create the new scene's objects in it: earlier ones may still be destroyed.
function SceneLoadHelper:SwitchScene(sceneName, taskIds, callback) end

---A scene's light rig whose back light keeps an angle to its main light. It only sets the global shader values of SceneLightRig.
---@class SceneModelLight : SceneLightRig
---@field backLightOffsetByMainLight Vector3
---@field lastEulerAngles Vector3
SceneModelLight = {}

---Writes all lights from the fields. The back light follows the main light again.
function SceneModelLight:Reset() end

---The back light stays until SceneModelLight.Reset.
---@param eulerAngles Vector3 Degrees, in the world. The light shines along their z axis.
---@param color Color
---@param intensity number
function SceneModelLight:SetMainLight(eulerAngles, color, intensity) end

---A custom light, a plane that shadows are projected on and the colour grading of scene models, as global values for a game's own shaders: "_CustomLightIntensity", "_CustomLightColor", "_CustomLightDir", "_Point", "_Normal", "_ProjDir", "_ProjColor", "_SceneModelSaturation", "_SceneModelContrast".
---@class SceneModelLightExt : ScriptBehaviour
---@field lightCol Color
---@field lightDir Vector3 Read-only. Away from the light, unlike the directions of a SceneLightRig.
---@field lightIntensity number
---@field projCol Color
---@field projDir Vector3 Read-only.
---@field projRotation Quaternion
---@field projectionPlane SceneModelLightExt.ProjectionPlane? Without one, a level plane is made where the object is by then. It does not follow the object.
---@field sceneModelContrast number
---@field sceneModelSaturation number
SceneModelLightExt = {}

---Sets the shader values. Call it after a change of the fields or of the object's rotation.
function SceneModelLightExt:ApplyUniform() end

---The same as SceneModelLightExt.ApplyUniform.
function SceneModelLightExt:Init() end

---Does nothing.
function SceneModelLightExt:OnEnable() end

---Does nothing.
function SceneModelLightExt:OnRenderObject() end

---Does nothing.
function SceneModelLightExt:Update() end

---A scene's light rig with a point light at its object, whose brightness follows a curve. It only sets global shader values: those of SceneLightRig, "_JPointLightDir" (its position, and its range as the fourth number), "_JPointShadowLightDir" and "_JPointLightColor". The light stays when its object is hidden or destroyed, unless its curve has come down to 0.
---@class SceneModelPointLight : SceneLightRig
---@field lastLocalEulerAngles Vector3 The angles of the last SceneModelPointLight.SetMainLight, for scripts.
---@field lastTime number When the curve began, in seconds since start-up: at first 0, so call SceneModelPointLight.AllReset when the light appears.
---@field pointLightColor Color
---@field pointLightIntensity Curve? Brightness over the seconds since SceneModelPointLight.lastTime. At first it has no keys, and the light is black.
---@field pointLightRange number
---@field pointShadowLightHeightOffset number How far above the light its shadows are cast from.
SceneModelPointLight = {}

---Writes all lights from the fields and restarts the curve.
function SceneModelPointLight:AllReset() end

---@param eulerAngles Vector3 Degrees, relative to the object's parent. The light shines along their z axis.
---@param color Color
---@param intensity number
function SceneModelPointLight:SetMainLight(eulerAngles, color, intensity) end

---A screen effect written in Lua: a full-screen quad in front of the UI camera, and that camera's frame events forwarded to Lua functions. Each function receives the script's table.
---@class ScreenEffectBase : ScriptBehaviour
---@field mesh Mesh? Static.
---@field render Renderer? Static. The quad's renderer. It has no material until a script gives it one.
ScreenEffectBase = {}

---Releases the table and every function. The quad then ends with the scene.
function ScreenEffectBase:Clear() end

---Null without a UI camera. A second call reuses the component and the quad and replaces the functions.
---@param table table?
---@param onPreRender function?
---@param onEnable function?
---@param onDisable function?
---@param onDestroy function?
---@param onPostRender function?
---@param onUpdate function?
---@param onLateUpdate function?
---@return ScreenEffectBase?
function ScreenEffectBase.Create(table, onPreRender, onEnable, onDisable, onDestroy, onPostRender, onUpdate, onLateUpdate) end

---Moves the picture of a texture widget within its rectangle, for an animated filling. Add it to the object of a sprite when the texture widget is below that: it gets the sprite's UIBasicSprite.fillAmount too, which shows if the texture's type is Filled. Without a sprite the picture stands still.
---@class ScrollUVHelper : ScriptBehaviour
---@field offset_x number
---@field offset_y number
---@field speedX number Picture widths or heights per second; above 0 the picture moves to the left or down. At first both are 0.1.
---@field speedY number Picture widths or heights per second; above 0 the picture moves to the left or down. At first both are 0.1.
---@field uiSprite UISprite?
---@field uiTexture UITexture?
---@field uv_h number
---@field uv_w number
ScrollUVHelper = {}

---The registry of shaders by exact name. They come from one indexed bundle: once it is open, each shader loads on first request, and the rest are preloaded over the following frames.
---@class ShaderManager : Singleton_ShaderManager
ShaderManager = {}

---Logs a warning and returns null for an unknown name.
---@param shaderName string?
---@return Shader?
function ShaderManager:FindShader(shaderName) end

---Searches only the shaders that are already loaded.
---@param shaderName string?
---@return Shader?
function ShaderManager:FindShaderWithoutDefault(shaderName) end

---Always null: there is no fallback shader.
---@return Shader?
function ShaderManager:GetDefaultShader() end

---The shader for drawing a model as transparent. It is the same for every input shader, and null for null.
---@param rawShader Shader?
---@return Shader?
function ShaderManager:GetTransparentVersion(rawShader) end

---Shaders whose source says "detail N" with a higher N are replaced by their fallback.
---@param level integer
function ShaderManager:SetGlobalShaderLOD(level) end

---As ShaderManager.SetGlobalShaderLOD, for one shader, which must have been loaded.
---@param name string
---@param level integer
function ShaderManager:SetSingleShaderLOD(name, level) end

---Lays a translucent tile over each cell of the current map, coloured by the cell's zone: red is blocked, green road, yellow shadow, blue water, cyan safe, magenta for flying or blocked at run time.
---@class ShowMapInfoHelper : ScriptBehaviour
ShowMapInfoHelper = {}

function ShowMapInfoHelper.HideInfo() end

---Colours the tiles again, after zones have changed.
function ShowMapInfoHelper.RefreshMap() end

---As ShowMapInfoHelper.RefreshMap, for one cell.
---@param i integer Its column, from 0.
---@param j integer Its row, from 0.
function ShowMapInfoHelper.RefreshMapPos(i, j) end

---The size of a tile in world units, 1 by 1 as at first for maps of the packer. Call it before the first ShowMapInfoHelper.ShowInfo.
---@param width number
---@param height number
function ShowMapInfoHelper.SetMeshSize(width, height) end

---The tiles appear in the next frame. For another map, hide them for a frame and show them again.
function ShowMapInfoHelper.ShowInfo() end

---A KeyData with its key, for scripts.
---@class SingleDataPair : Object
---@field count integer
---@field key string
---@field profilerList List<UIProfiler.ProfilerInfo>|UIProfiler.ProfilerInfo[]
---@field total number
SingleDataPair = {}

---@return SingleDataPair
function SingleDataPair.New() end

---@return Array<UIProfiler.ProfilerInfo>
function SingleDataPair:ToData() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_Aoi : Object
---@field Instance Aoi Static. Read-only.
Singleton_Aoi = {}

---@return Aoi
function Singleton_Aoi.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return Aoi?
function Singleton_Aoi.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_AvatarManager : Object
---@field Instance AvatarManager Static. Read-only.
Singleton_AvatarManager = {}

---@return AvatarManager
function Singleton_AvatarManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return AvatarManager?
function Singleton_AvatarManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_CSceneFxManager : Object
---@field Instance CSceneFxManager Static. Read-only.
Singleton_CSceneFxManager = {}

---@return CSceneFxManager
function Singleton_CSceneFxManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return CSceneFxManager?
function Singleton_CSceneFxManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_ChatVoiceHelper : Object
---@field Instance ChatVoiceHelper Static. Read-only.
Singleton_ChatVoiceHelper = {}

---@return ChatVoiceHelper
function Singleton_ChatVoiceHelper.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return ChatVoiceHelper?
function Singleton_ChatVoiceHelper.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_CookieManager : Object
---@field Instance CookieManager Static. Read-only.
Singleton_CookieManagerSpace_CookieManager = {}

---@return CookieManager
function Singleton_CookieManagerSpace_CookieManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return CookieManager?
function Singleton_CookieManagerSpace_CookieManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_FxManager : Object
---@field Instance FxManager Static. Read-only.
Singleton_FxManager = {}

---@return FxManager
function Singleton_FxManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return FxManager?
function Singleton_FxManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_GearsManager : Object
---@field Instance GearsManager Static. Read-only.
Singleton_GearsManager = {}

---@return GearsManager
function Singleton_GearsManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return GearsManager?
function Singleton_GearsManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_GrassManager : Object
---@field Instance GrassManager Static. Read-only.
Singleton_GrassManager = {}

---@return GrassManager
function Singleton_GrassManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return GrassManager?
function Singleton_GrassManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_HeartbeatThread : Object
---@field Instance HeartbeatThread Static. Read-only.
Singleton_HeartbeatThread = {}

---@return HeartbeatThread
function Singleton_HeartbeatThread.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return HeartbeatThread?
function Singleton_HeartbeatThread.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_ImagePicker : Object
---@field Instance ImagePicker Static. Read-only.
Singleton_ImagePicker = {}

---@return ImagePicker
function Singleton_ImagePicker.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return ImagePicker?
function Singleton_ImagePicker.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_InputEventManager : Object
---@field Instance InputEventManager Static. Read-only.
Singleton_InputEventManager = {}

---@return InputEventManager
function Singleton_InputEventManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return InputEventManager?
function Singleton_InputEventManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_LevelZipManager : Object
---@field Instance LevelZipManager Static. Read-only.
Singleton_LevelZipManager = {}

---@return LevelZipManager
function Singleton_LevelZipManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return LevelZipManager?
function Singleton_LevelZipManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_LocationService : Object
---@field Instance LocationService Static. Read-only.
Singleton_LocationService = {}

---@return LocationService
function Singleton_LocationService.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return LocationService?
function Singleton_LocationService.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_MapInstance : Object
---@field Instance MapInstance Static. Read-only.
Singleton_MapInstance = {}

---@return MapInstance
function Singleton_MapInstance.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return MapInstance?
function Singleton_MapInstance.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_ModelDataManager : Object
---@field Instance ModelDataManager Static. Read-only.
Singleton_ModelDataManager = {}

---@return ModelDataManager
function Singleton_ModelDataManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return ModelDataManager?
function Singleton_ModelDataManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_NetManager : Object
---@field Instance NetManager Static. Read-only.
Singleton_NetManager = {}

---@return NetManager
function Singleton_NetManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return NetManager?
function Singleton_NetManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_PlatformSDK : Object
---@field Instance PlatformSDK Static. Read-only.
Singleton_PlatformSDK = {}

---@return PlatformSDK
function Singleton_PlatformSDK.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return PlatformSDK?
function Singleton_PlatformSDK.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_PoolManager : Object
---@field Instance PoolManager Static. Read-only.
Singleton_PoolManager = {}

---@return PoolManager
function Singleton_PoolManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return PoolManager?
function Singleton_PoolManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_Scene2DEffectManager : Object
---@field Instance Scene2DEffectManager Static. Read-only.
Singleton_Scene2DEffectManager = {}

---@return Scene2DEffectManager
function Singleton_Scene2DEffectManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return Scene2DEffectManager?
function Singleton_Scene2DEffectManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_ShaderManager : Object
---@field Instance ShaderManager Static. Read-only.
Singleton_ShaderManager = {}

---@return ShaderManager
function Singleton_ShaderManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return ShaderManager?
function Singleton_ShaderManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_SmoothModule : Object
---@field Instance SmoothModule Static. Read-only.
Singleton_SmoothModule = {}

---@return SmoothModule
function Singleton_SmoothModule.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return SmoothModule?
function Singleton_SmoothModule.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_SoundRecorder : Object
---@field Instance SoundRecorder Static. Read-only.
Singleton_SoundRecorder = {}

---@return SoundRecorder
function Singleton_SoundRecorder.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return SoundRecorder?
function Singleton_SoundRecorder.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_SpeechVoiceHelper : Object
---@field Instance SpeechVoiceHelper Static. Read-only.
Singleton_SpeechVoiceHelper = {}

---@return SpeechVoiceHelper
function Singleton_SpeechVoiceHelper.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return SpeechVoiceHelper?
function Singleton_SpeechVoiceHelper.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_VideoManager : Object
---@field Instance VideoManager Static. Read-only.
Singleton_VideoManager = {}

---@return VideoManager
function Singleton_VideoManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return VideoManager?
function Singleton_VideoManager.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_YDevice : Object
---@field Instance YDevice Static. Read-only.
Singleton_YDevice = {}

---@return YDevice
function Singleton_YDevice.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return YDevice?
function Singleton_YDevice.GetInstance(i) end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_soundManager : Object
---@field Instance soundManager Static. Read-only.
Singleton_soundManager = {}

---@return soundManager
function Singleton_soundManager.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return soundManager?
function Singleton_soundManager.GetInstance(i) end

---Rates the frame rate as high, medium or low, so that scripts and components can reduce their load. The rating uses the average of the last 15 seconds without the worst one, and is updated only when that average drops. Nothing in the client measures the frame rate for it, so scripts always read the level as high.
---@class SmoothModule : Singleton_SmoothModule
SmoothModule = {}

---Always 0, which stands for high.
---@return integer
function SmoothModule:GetSmoothLevel() end

---Sets the frame rate thresholds for the high and the medium level.
---@param h_m_divide integer
---@param m_l_divide integer
function SmoothModule:SetSmoothFpsConfig(h_m_divide, m_l_divide) end

---Falling and lying snow, with gusts of wind. It has no default camera: each snowfall needs SnowManager.CreateSnowCamera.
---@class SnowManager : WeatherManager
SnowManager = {}

---The flakes in the air finish their fall, and SnowManager.OpenSnow is ignored until the last one has landed. Even without snow, that takes a frame. After SnowManager.ForceCloseSnow it can snow again at once.
function SnowManager:CloseSnow() end

---For the next snow, such as with 30, 5, 60, 0, 0, 0, 0. Ignored while there is a snow camera.
---@param fieldOfView number Degrees.
---@param nearClipPlane number
---@param farClipPlane number
---@param height number Above its usual place.
---@param rotationX number Degrees; more looks further down.
---@param rotationY number
---@param rotationZ number
function SnowManager:CreateSnowCamera(fieldOfView, nearClipPlane, farClipPlane, height, rotationX, rotationY, rotationZ) end

---Ends the snow at once, with its camera and its sound functions.
function SnowManager.ForceCloseSnow() end

---@return SnowManager
function SnowManager.GetInstance() end

---Loads the bundle and begins to snow, over the main camera's image, until SnowManager.CloseSnow or the next change of scene. It needs SnowManager.CreateSnowCamera each time. Ignored while it snows or the snow is ending. As with RainManager.OpenRain, the object "SnowCamera" has a camera of its own.
---@param bundlePath string Below the bundle folder, such as "weather/snow.ebon3d".
function SnowManager:OpenSnow(bundlePath) end

---@param open boolean Whether the next snow also lies on the ground, as it does at first.
---@param groundSnow_count integer How many patches of it there are; 4 at first.
function SnowManager:SetGroundSnowArg(open, groundSnow_count) end

---@param groupChildCount integer How dense the next snow is; 2 at first.
---@param speed number Units per second; 10 at first.
function SnowManager:SetSnowArg(groupChildCount, speed) end

---Gusts that tilt the snow, on at first. After each the wind falls back to 0.
---@param open boolean With false, the snow keeps its present tilt.
---@param max_speed number Units per second in a gust; 6 at first. Keep it below the speed of the fall.
---@param intervalTime number Seconds between two gusts; 15 at first.
---@param totalExistTime number Seconds for which a gust holds; 5 at first.
function SnowManager:SetWindArg(open, max_speed, intervalTime, totalExistTime) end

---Voice messages. The host records and plays them; this class moves and deletes the files. Paths are relative to the folder "record" in the writable one, and may not escape it.
---@class SoundRecorder : Singleton_SoundRecorder
---@field m_record_finish_handler function? Static. The callbacks of the last SoundRecorder.StartRecord.
---@field m_volume_change_handler function? Static. The callbacks of the last SoundRecorder.StartRecord.
SoundRecorder = {}

---Stops playing, and discards a recording that is not finished. No callback follows, except for one that has already ended, as it does at once without a microphone.
function SoundRecorder:EndRecord() end

---Overwrites an existing target. Throws if the source is missing.
---@param src_record string
---@param dst_record string
function SoundRecorder:MoveRecord(src_record, dst_record) end

---@param recordPath string As the callback of SoundRecorder.StartRecord got it.
function SoundRecorder:PlayRecord(recordPath) end

---@param record string
function SoundRecorder:RemoveRecord(record) end

---Records until SoundRecorder.StopRecord, for a minute at most.
---@param record_finish_handler function? Gets true, the recording's path and its seconds, or false if there is none. Without a microphone it gets false in the next frame.
---@param volume_change_handler function? Gets the input level, 0 to 100, while it records.
---@return boolean Always true.
function SoundRecorder:StartRecord(record_finish_handler, volume_change_handler) end

---The first callback of SoundRecorder.StartRecord follows.
---@return boolean Always true.
function SoundRecorder:StopRecord() end

---The client calls it with the host's result.
---@param s_result string The recording's path and a number, joined by "@". Anything else is a failure.
function SoundRecorder:nativeOnRecordFinish(s_result) end

---The client calls it with the host's input level.
---@param s_volume string 0 to 100.
function SoundRecorder:nativeOnVolumeChanged(s_volume) end

---The host's second speech service, which also saves the audio to a file: the callback gets a number and another text after the recognised one.
---@class SpeechVoiceHelper : VoiceHelper_SpeechVoiceHelper
SpeechVoiceHelper = {}

---A desktop ignores it.
---@param isSet boolean
function SpeechVoiceHelper:SetVoiceUseCompactCodec(isSet) end

---Lets the service save its audio in the writable folder. A desktop ignores it.
function SpeechVoiceHelper:VoiceSetPath() end

---Springs an object to a position, easing out.
---@class SpringPosition : ScriptBehaviour
---@field callWhenFinished string? A method of the components on SpringPosition.eventReceiver, not a Lua function.
---@field current SpringPosition? Static. The spring whose listeners are running.
---@field eventReceiver GameObject?
---@field ignoreTimeScale boolean The spring also runs in a pause. Set it on the result of SpringPosition.Begin; it stays for the object's next spring.
---@field onFinished nil|fun() Called when the object has arrived. SpringPosition.Begin removes it.
---@field strength number It arrives after about 7 / strength seconds: 10 takes 0.7.
---@field target Vector3 Relative to the parent, unless SpringPosition.worldSpace is set.
---@field updateScrollView boolean Updates the scroll bars of the parent scroll view while moving.
---@field worldSpace boolean The target is in the world. Set it on the result of SpringPosition.Begin; it stays for the object's next spring.
SpringPosition = {}

---@param call fun()
---@return function
function SpringPosition.OnFinished(call) end

---Moves the object to a position relative to its parent. Set SpringPosition.onFinished on the result.
---@param target GameObject
---@param pos Vector3
---@param strength number It arrives after about 7 / strength seconds: 10 takes 0.7.
---@return SpringPosition
function SpringPosition.Begin(target, pos, strength) end

---Calls the listeners as if the object had arrived.
function SpringPosition:NotifyListeners() end

---The scripts' entry to diagnostics, as StatHelper.Instance: debug switches, named timers, memory figures, and error reporting.
---@class StatHelper : ScriptBehaviour
---@field Instance StatHelper Static. Read-only.
---@field mErrorPrint boolean Static. Script errors are shown in a box above all windows. False switches it off; true works only if the package's settings have it on.
---@field m_upload_lua_error boolean Static. Errors are uploaded, native ones too.
---@field showDebugUI boolean Only scripts read and write it.
StatHelper = {}

---Reports an error to the box and the upload, where they are on. For any thread. Alerts of other threads are handled in the next frame.
---@param type string? The source. One that contains "c#" never reaches the error box.
---@param content string?
---@param isUpload boolean
function StatHelper:AlertWindow(type, content, isUpload) end

---Does nothing.
---@param name string?
function StatHelper:BeginSample(name) end

---@param name string
function StatHelper:BeginTimer(name) end

---Does nothing.
function StatHelper:EndSample() end

---Logs and returns the seconds since StatHelper.BeginTimer; 0 for a timer that never began. The timer keeps running.
---@param name string
---@return number
function StatHelper:EndTimer(name) end

---@return boolean
function StatHelper:GetHideAllEffect() end

---Logs the models of the scene.
function StatHelper:GetModelRootNodeAllInfo() end

---Logs the cached looks.
function StatHelper:GetModelTemplatePoolNodeAllInfo() end

---@return boolean
function StatHelper:GetOpenLogDebug() end

---@return boolean
function StatHelper:GetOpenLogEffectDebug() end

---@return boolean
function StatHelper:GetOpenLogModelDebug() end

---Does nothing.
function StatHelper:OpenBusinessReport() end

---Does nothing.
---@param testType string?
---@param profiler_config string?
---@param realtime_ip string?
---@param realtime_ip_port integer
function StatHelper:OpenGraphTool(testType, profiler_config, realtime_ip, realtime_ip_port) end

---Logs the memory in use, in MiB.
function StatHelper:PrintMemoryDetail() end

---Effects that are created from now on are not shown.
---@param hide boolean
function StatHelper:SetHideAllEffect(hide) end

---Switches on JLog.LogDebug.
---@param open boolean
function StatHelper:SetOpenLogDebug(open) end

---For scripts only.
---@param open boolean
function StatHelper:SetOpenLogEffectDebug(open) end

---For scripts only.
---@param open boolean
function StatHelper:SetOpenLogModelDebug(open) end

---In lower case.
---@param str string?
---@return string
function StatHelper:StrToMD5(str) end

---Uploads each text once per run, to the address that the configuration server has given.
---@param type string?
---@param content string?
function StatHelper:upLoadError(type, content) end

---Lua's memory figure and the object leak check, whose report goes to the performance log.
---@class StatManager.PerformanceModule : Object
---@field Instance StatManager.PerformanceModule Static. Read-only.
StatManager.PerformanceModule = {}

---Records all objects that there are. Ignored while a check runs.
function StatManager.PerformanceModule:BeginObjectLeakChecks() end

---Writes the objects that were not there at the beginning to the day's log file, and only if the package's settings say log_by_stream_write = 1. Ignored while no check runs.
function StatManager.PerformanceModule:EndObjectLeakChecks() end

---Kilobytes in use by the Lua state.
---@return integer
function StatManager.PerformanceModule:GetLuaCount() end

---Loads single assets synchronously, and never downloads. A bundle is named by its path in the platform's bundle folder, such as "model/lamp.ebon3d". Textures and materials are cached under the requested name. A failed load is logged and returns null.
---@class SyncResLoader : Object
SyncResLoader = {}

---@param resName string The clip's name in the bundle.
---@param resFile string The bundle, such as "model/lamp.ebon3d".
---@return AnimationClip?
function SyncResLoader.LoadAnimationClipFromBundle(resName, resFile) end

---As SyncResLoader.LoadAnimationClipFromBundle. The second result is true for a missing bundle that can be downloaded.
---@param resName string
---@param resFile string
---@param resNeedDownLoad any A placeholder for a further result.
---@return AnimationClip?
---@return boolean resNeedDownLoad The bundle is missing, and an asynchronous load would download it.
function SyncResLoader.LoadAnimationClipFromBundleInternal(resName, resFile, resNeedDownLoad) end

---Gives the animator the controller of that name.
---@param resName string
---@param resFile string
---@param animator Animator
---@return boolean
function SyncResLoader.LoadAnimationControllerFromBundle(resName, resFile, animator) end

---Gives the animator the bundle's first controller, if it has any.
---@param animator Animator
---@param resFile string
function SyncResLoader.LoadAnimatorFromBundle(animator, resFile) end

---Opens a bundle, for assets that no other function loads, such as a Font or an AudioClip. bundle.Main is the first one. Then call bundle:Close(true), which keeps the loaded assets.
---@param resName string Such as "gui/Font/semibold.ebon3d".
---@param resNeedDownLoad any A placeholder for a further result.
---@return AssetBundle?
---@return boolean resNeedDownLoad The bundle is missing, and an asynchronous load would download it.
function SyncResLoader.LoadBundle(resName, resNeedDownLoad) end

---The bundle's first asset, a scene object, as a template: call Clone() on it.
---@param resName string
---@return GameObject?
function SyncResLoader.LoadGameObjectFromBundle(resName) end

---The bundle's first asset.
---@param resFile string
---@param getCopy boolean True for a material of your own. Otherwise all callers share it.
---@return Material?
function SyncResLoader.LoadMaterialFromBundle(resFile, getCopy) end

---Loads an image file from the folder "misc": "textures/dot.png" is "misc/textures/dot.png".
---@param resName string
---@return Texture?
function SyncResLoader.LoadTexture(resName) end

---The bundle's first asset, which all callers share. The packer makes it with "texture", not with "webp".
---@param resName string
---@return Texture?
function SyncResLoader.LoadTextureFromBundle(resName) end

---Creates a texture from the raw pixel bytes in the bundle's main asset.
---@param resName string
---@param width integer
---@param height integer
---@param format TextureFormat
---@return Texture?
function SyncResLoader.LoadTextureFromBytes(resName, width, height, format) end

---Loads an image file by its path in the package, without caching.
---@param resName string
---@return Texture?
function SyncResLoader.LoadTextureFromPng(resName) end

---The scene facade that scripts hold: the script-driven scene change, the downloads during loading, the map's grids, and every operation of 2D maps. It mostly forwards to the classes that own the state.
---@class TerrainHelper : ScriptBehaviour
---@field Instance TerrainHelper Static. Read-only.
---@field NotifyProgressStage function? The "notifyProgress" of the last ChangeScene, until TerrainHelper.loadingEnd.
---@field NotifyTipsStage function? The "notifyTips" of the last ChangeScene, until TerrainHelper.loadingEnd.
---@field SceneEffectRoot GameObject? For scripts to keep a value in.
---@field SceneEffectRootTransform Transform? For scripts to keep a value in.
---@field SceneLoadCompleteTimeTag integer When the last switch ended, in whole seconds since the start.
---@field SceneRoot GameObject? For scripts to keep a value in.
---@field SceneRootTransform Transform? For scripts to keep a value in.
---@field TmpResEnsureList List<string> Read-only. What TerrainHelper.AddSceneResInfo has named, as full paths.
---@field checkType TerrainHelper.ResCheckType For scene downloads in a mini package.
---@field current_load_tips string? For scripts to keep a value in.
---@field isCorvidProject boolean Read-only. What TerrainHelper.SetCorvidProject has set. It changes nothing.
---@field mLoadEbonSceneComplete boolean Read-only. The root of the 2D map, or the 3D scene, has loaded.
---@field mLoadSceneComponentConfigComplete boolean Read-only. The component list of the 2D map has loaded: call TerrainHelper.LoadComponentAsync.
---@field mLoadSceneConfigComplete boolean Read-only. The map file of the 2D map has loaded: call TerrainHelper.LoadSceneObstacleInfo.
---@field mLoadSceneModelComplete boolean Read-only. The 3D scene has loaded. Only without "noNeedHeightInfo".
---@field mLoadSceneObstacleComplete boolean Read-only. TerrainHelper.LoadSceneObstacleInfo has installed the grid, or the 3D scene has loaded.
TerrainHelper = {}

---Lets the next TerrainHelper.StartDownloadResSilence begin with this file, if it is missing.
---@param res_name string? Below the bundle folder, such as "gui/Icon/items.ebon3d".
function TerrainHelper:AddPriorResInfo(res_name) end

---Names a file that the next scene needs, for a mini package: TerrainHelper.DownloadSceneRes or step 8 of SceneLoadHelper.SwitchScene downloads it if it is missing. The list is never emptied.
---@param res_name string? Below the bundle folder, such as "gui/Icon/items.ebon3d".
function TerrainHelper:AddSceneResInfo(res_name) end

---As the long form, without notifications. So only a 3D scene with "noNeedHeightInfo" calls back, and nobody hears of a failure.
---@param mapName string?
---@param dataName string?
---@param noNeedHeightInfo boolean
---@param configCallback function? Called when the 3D scene has loaded, and only if "noNeedHeightInfo" is true.
function TerrainHelper:ChangeScene(mapName, dataName, noNeedHeightInfo, configCallback) end

---Only begins to load a scene. The script does the rest as the parts arrive: for a 2D map TerrainHelper.LoadSceneObstacleInfo, TerrainHelper.UnloadPreScene, TerrainHelper.LoadComponentAsync and the tiles, and at the end TerrainHelper.ChangeSceneSuccess and TerrainHelper.loadingEnd. From a 3D scene to a 2D map, call TerrainHelper.LoadLoadingScene first, or both are there. SceneLoadHelper.SwitchScene is easier: it always calls back.
---@param mapName string? As in SceneLoadHelper.SwitchScene.
---@param dataName string? The map file of a 2D map: "town" for "2dmap/townData.ebon3d".
---@param noNeedHeightInfo boolean Loads a 3D scene, whatever TerrainHelper.SetIs2DMap has set, and then calls "configCallback".
---@param progressCallback function? Never called.
---@param configCallback function? Never called for a 2D map, nor when the scene does not load.
---@param notifyProgress function? Gets the names of stages, among them "OnLoadSceneEbonComplete" for the root of a 2D map and "OnLoadSceneConfigComplete" for its map file. Nothing tells that a 3D scene without "noNeedHeightInfo" has arrived: ask TerrainHelper.mLoadSceneModelComplete.
---@param notifyTips function? Gets "terrain_download_failed" when a part is missing or damaged, and the names of stages: "terrain_init_config", and those of TerrainHelper.DownloadSceneRes.
function TerrainHelper:ChangeScene(mapName, dataName, noNeedHeightInfo, progressCallback, configCallback, notifyProgress, notifyTips) end

---Call it when the scene of a ChangeScene is there: bundles then load at their normal priority again.
function TerrainHelper:ChangeSceneSuccess() end

---A flat image of 35.5625 by 20 cells, for the holes of a 2D map. Its middle is the object's position: set its height to CommonConst.BackGroundHeight_1, below the map. It is invisible until TerrainHelper.SetBackgroundImage, and a change of scene destroys it.
---@param name string For TerrainHelper.SetBackgroundAlpha and TerrainHelper.SetBackgroundSpeed. Each needs its own.
---@param isDynamicScene boolean Lets it scroll.
---@return GameObject
function TerrainHelper:CreateBackgroundObj(name, isDynamicScene) end

---As TerrainHelper.CreateBackgroundObj, for an image that scrolls.
---@param name string
---@return GameObject
function TerrainHelper:CreateDynamicBackgroundObj(name) end

---As TerrainHelper.CreateBackgroundObj, for an image over the map: set its height to CommonConst.WaterHeight, or to 39 for a night that also darkens houses, trees and people. Without an image it is black.
---@param name string
---@return GameObject
function TerrainHelper:CreateMapMask(name) end

---A flat, small image of a whole 2D map, which shows where tiles are missing. Its middle is the object's position: the middle of the map, below CommonConst.TerrainHeight. It stays until a script destroys it.
---@param width number The map's width in cells.
---@param height number The map's height in cells.
---@param assetsPath string? Such as "2dmap/town/town_minimap.ebon3d".
---@param mapName string? The image in that bundle: "town".
---@param completeCallback function? Called some frames before the image shows, and never if the bundle does not load.
---@return GameObject
function TerrainHelper:CreateMinimapGround(width, height, assetsPath, mapName, completeCallback) end

---Downloads what a mini package lacks for the scene. The "notifyTips" of ChangeScene gets "scene_loading_finish" at the end, also when nothing was missing, or "terrain_download_failed".
---@param callback function? Called by TerrainHelper.loadingEnd, with whether all files are there.
function TerrainHelper:DownloadSceneRes(callback) end

---The same as TerrainHelper.DownloadSceneRes.
---@param callback function?
---@param isDownloadRes boolean Has no effect.
function TerrainHelper:DownloadSceneResEx(callback, isDownloadRes) end

---With false, tiles that load from now on stay invisible. Those on screen stay as they are.
---@param flag boolean
function TerrainHelper:EnableMeshRenderer(flag) end

---True during a SceneLoadHelper.SwitchScene and for ten seconds after it, and in the game's first ten seconds.
---@return boolean
function TerrainHelper:GetChangingScenetimeDelayFlag() end

---A path for a game's own use: the client loads no such bundle.
---@param componentsType string?
---@return string
function TerrainHelper:GetComponentsMatFileBundle(componentsType) end

---A path for a game's own use: the client loads no such bundle.
---@param componentsType string?
---@return string
function TerrainHelper:GetComponentsMeshFileBundle(componentsType) end

---The name of the scene that the last change leads to, from its beginning on. Empty before the first one.
---@return string?
function TerrainHelper:GetCurrentSceneId() end

---The bundle of a 2D map's root, below the bundle folder: "2dmap/town.ebon3d" for "town".
---@param scene_id string?
---@return string
function TerrainHelper:GetEbonScenePrefabPath(scene_id) end

---@return TerrainHelper
function TerrainHelper.GetInstance() end

---A path for a game's own use: the client loads no such bundle.
---@param scene_id string?
---@return string
function TerrainHelper:GetLightMapFileBundle(scene_id) end

---The terrain's height at the scripts' coordinates, whose z is the world's -z; -1 where there is no terrain.
---@param x number
---@param z number
---@return number
function TerrainHelper:GetNowPosHeight(x, z) end

---The bundle of a 2D map's component list, below the bundle folder: "2dmap/townComponent.ebon3d" for "town".
---@param scene_id string?
---@return string
function TerrainHelper:GetSceneComponentConfigPath(scene_id) end

---A path for a game's own use: the client loads no such bundle.
---@param scene_id string?
---@return string
function TerrainHelper:GetSceneDataFileBundle(scene_id) end

---The bundle of a 3D scene, below the bundle folder: "map/scene/hall.ebon3d" for "hall".
---@param scene_id string?
---@return string
function TerrainHelper:GetSceneFileBundle(scene_id) end

---Always empty: nothing registers the gears of a scene.
---@param scene_id string
---@return Array<string>
function TerrainHelper:GetSceneGearFileBundle(scene_id) end

---The bundle of a map file, below the bundle folder: "2dmap/townData.ebon3d" for "town".
---@param scene_id string?
---@return string
function TerrainHelper:GetSceneObstacleConfigPath(scene_id) end

---In KB per second. 0 once the package is complete.
---@return number
function TerrainHelper:GetSceneResDownloadSpeed() end

---In MB. 0 once the package is complete.
---@return number
function TerrainHelper:GetSceneResDownloadedSize() end

---In MB. 0 once the package is complete.
---@return number
function TerrainHelper:GetSceneResTotalSize() end

---True from TerrainHelper.UnLoadResourceInPool or a ChangeScene until TerrainHelper.loadingEnd. For SwitchScene ask SceneLoadHelper.IsSceneSwitching.
---@return boolean
function TerrainHelper:IsLoadingScene() end

---Places the present map's components, once. A call before the map and its component list have loaded does nothing and may be repeated.
function TerrainHelper:LoadComponentAsync() end

---Destroys the objects of the present scene at once, except for those that are kept, such as models and 2D maps.
function TerrainHelper:LoadLoadingScene() end

---Installs the grids of the map file that the last ChangeScene has loaded. A damaged one fails the change.
function TerrainHelper:LoadSceneObstacleInfo() end

---Shows a tile of the present 2D map. None shows by itself. Its size is that of TerrainHelper.SetTileSize.
---@param i integer Its column, from 0 at the left.
---@param j integer Its row, from 0 at the top.
function TerrainHelper:LoadTerrainTile(i, j) end

---Shows all tiles from one to another, including both.
---@param iUpperLeft integer A column, from 0 at the left.
---@param jUpperLeft integer A row, from 0 at the top.
---@param iLowerRight integer
---@param jLowerRight integer
---@param callback function? Called once, when the bundles have arrived or failed; the images are decoded in the frames after. Not called if the second tile lies left of the first or above it.
function TerrainHelper:LoadTerrainTile(iUpperLeft, jUpperLeft, iLowerRight, jLowerRight, callback) end

---Activates an object, and afterwards fades it out, within about 20 frames, and deactivates it. It fades if its shader has the property "_Alpha".
---@param obj GameObject?
---@param seconds number
function TerrainHelper:ObjShowForSeconds(obj, seconds) end

---@param callback function? Called inside each TerrainHelper.UnLoadResourceInPool.
function TerrainHelper:RegisterUnLoadResCompleteCallBack(callback) end

---@param go GameObject? Also a mask.
function TerrainHelper:RemoveBackgroundObj(go) end

---The same as TerrainHelper.RemoveBackgroundObj.
---@param go GameObject?
function TerrainHelper:RemoveDynamicBackgroundObj(go) end

---@param name string? The one that the background or mask was created with.
---@param value number From 0, which is invisible, to 1. Flowing water shows it only when it is an image again.
function TerrainHelper:SetBackgroundAlpha(name, value) end

---@param go GameObject?
---@param backgroundID string? Such as "sky", for the texture "sky" of "bundles/2dmap/Background/sky_bg.bundle".
function TerrainHelper:SetBackgroundImage(go, backgroundID) end

---For a background that scrolls. If it has scrolled for a while, the image jumps when its speed changes.
---@param name string? The one that it was created with.
---@param xSpeed number In image widths per second; above 0 it moves to the left.
---@param ySpeed number In image heights per second; above 0 it moves down.
function TerrainHelper:SetBackgroundSpeed(name, xSpeed, ySpeed) end

---Only sets TerrainHelper.isCorvidProject.
---@param flag boolean
function TerrainHelper:SetCorvidProject(flag) end

---The same as TerrainHelper.SetBackgroundAlpha.
---@param name string?
---@param value number
function TerrainHelper:SetDynamicBackgroundAlpha(name, value) end

---As TerrainHelper.SetBackgroundImage, with an image that repeats when it scrolls.
---@param go GameObject?
---@param backgroundID string? Such as "sky", for the texture "sky" of "bundles/2dmap/Background/sky_bg.bundle".
function TerrainHelper:SetDynamicBackgroundImage(go, backgroundID) end

---The same as TerrainHelper.SetBackgroundSpeed.
---@param name string?
---@param xSpeed number
---@param ySpeed number
function TerrainHelper:SetDynamicBackgroundSpeed(name, xSpeed, ySpeed) end

---The size of a cell in the units of the map file, 32 at first, for the next SceneLoadHelper.SwitchScene. TerrainHelper.LoadSceneObstacleInfo always uses 32.
---@param x integer
---@param y integer
function TerrainHelper:SetGridSize(x, y) end

---False for a map that is one image, whose source says "battle". Set it before its tile 0, 0 loads, and back for the next map.
---@param flag boolean
function TerrainHelper:SetISplitImage(flag) end

---For the next ChangeScene, which otherwise loads a 3D scene. SceneLoadHelper.SwitchScene does not need it.
---@param flag boolean
function TerrainHelper:SetIs2DMap(flag) end

---The width and height of a map's tiles in cells, 16 at first. Set it before the map's tiles load: it is the "tile" of the map's source.
---@param size integer
function TerrainHelper:SetTileSize(size) end

---Downloads all that a mini package lacks, while the game is played.
---@param threadNum integer Connections, such as 2.
function TerrainHelper:StartDownloadResSilence(threadNum) end

---Ends rain and snow and calls the registered function. The caches are emptied by the change of scene itself.
function TerrainHelper:UnLoadResourceInPool() end

---Destroys the 2D maps from before the last change. A second call also destroys the present one; that is how a map is removed when a 3D scene follows.
function TerrainHelper:UnloadPreScene() end

---Hides a tile. It stays in memory for a while.
---@param i integer Its column.
---@param j integer Its row.
function TerrainHelper:UnloadTerrainTile(i, j) end

---Ends the loading that TerrainHelper.UnLoadResourceInPool or ChangeScene has begun, calls the function of TerrainHelper.DownloadSceneRes and forgets the notifications.
function TerrainHelper:loadingEnd() end

---Tweens the alpha of the object's widget or panel, else of its renderer's material, else of its first child widget. It cannot be seen on an opaque material.
---@class TweenAlpha : ValueTween_Single
---@field value number
TweenAlpha = {}

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param target GameObject?
---@param duration number Seconds.
---@param alpha number From 0, which is invisible, to 1.
---@return TweenAlpha?
function TweenAlpha.Begin(target, duration, alpha) end

---Blinks the object's sprite between two colours that are added to its picture: black is the normal look. The sprite's own colour and transparency are left out meanwhile, and restored when the tween ends or is disabled. A label of a plain font shows the two colours themselves: for that and for a tinted sprite, use TweenColor.
---@class TweenBlink : ValueTween_Color
---@field backColor Color The colour to restore.
---@field value Color
TweenBlink = {}

---Passes once from the widget's present colour to this one. To go on blinking until the component is disabled, set UITweener.style to PingPong on the result, and its "from" to black.
---@param target GameObject?
---@param duration number Seconds.
---@param color Color
---@return TweenBlink?
function TweenBlink.Begin(target, duration, color) end

---Tweens the colour of the object's widget, else of its renderer's material, else of its light, else of its first child widget. The alpha is part of it: to tint and fade at once, end in a colour with the final alpha, without a TweenAlpha. Of a figure it colours only the first material: use ModelData:ChangeMaterialColor("_Color", …) and SetNormalEffect there.
---@class TweenColor : ValueTween_Color
---@field value Color
TweenColor = {}

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param target GameObject?
---@param duration number Seconds.
---@param color Color
---@return TweenColor?
function TweenColor.Begin(target, duration, color) end

---Cycles each letter of a label through a list of colours, with a delay from one letter to the next.
---@class TweenColorLetters : ScriptBehaviour
---@field animationOrder AnimationLetterOrder
---@field color List<Color>|Color[]
---@field duration number Seconds for one cycle.
TweenColorLetters = {}

---Goes on until the component is disabled.
---@param target GameObject The object of a label.
---@param duration number Seconds for one cycle.
---@param order AnimationLetterOrder
---@param colors Color[] At least two.
---@return TweenColorLetters
function TweenColorLetters.BeginColorTween(target, duration, order, colors) end

---Tweens a camera's field of view, in degrees. The camera must be on the same object, which otherwise gets a new one.
---@class TweenFOV : ValueTween_Single
---@field cachedCamera Camera Read-only.
---@field value number
TweenFOV = {}

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param target GameObject? The camera's object.
---@param duration number Seconds.
---@param to number Degrees.
---@return TweenFOV?
function TweenFOV.Begin(target, duration, to) end

---@class TweenHeight : TweenSize
---@field value integer
TweenHeight = {}

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param widget UIWidget?
---@param duration number Seconds.
---@param height integer
---@return TweenHeight?
function TweenHeight.Begin(widget, duration, height) end

---Animates the position, rotation, scale and alpha of a label's letters towards their final values, in order or at random. Played in reverse, the letters leave. The text is back when that ends, so hide the label in UITweener.onFinishedCallBack.
---@class TweenLetters : UITweener
---@field PingPong boolean Each letter goes from its final values to the start values and back.
---@field animationProp TweenLetters.AnimationProperties
TweenLetters = {}

---Lets the letters of a label arrive one after the other. The last four arguments are where and how each letter begins.
---@param target GameObject The object of a label.
---@param duration number Seconds for the whole text.
---@param type TweenType
---@param style UITweener.Style
---@param order AnimationLetterOrder
---@param overlap number From 0, one letter after the other, to 1, all at once.
---@param randomDurations boolean Gives each letter its own start and end.
---@param randomness Vector2 Only with random durations: the latest start and the earliest end, as fractions of the duration.
---@param offsetRange Vector2 The largest random offset from the start position, in units.
---@param pos Vector3 Units from the letter's place.
---@param rot Vector3 Degrees.
---@param scale Vector3 1 is the letter's own size.
---@param alpha number From 0 to 1.
---@return TweenLetters
function TweenLetters.BeginTween(target, duration, type, style, order, overlap, randomDurations, randomness, offsetRange, pos, rot, scale, alpha) end

---The letters' start values and their order.
---@class TweenLetters.AnimationProperties : Object
---@field alpha number
---@field animationOrder AnimationLetterOrder
---@field offsetRange Vector2 The largest random offset from AnimationProperties.pos, in either direction.
---@field overlap number The fraction of a letter's duration that overlaps with the next letter's.
---@field pos Vector3
---@field randomDurations boolean
---@field randomness Vector2 With random durations: the latest start and the earliest end, as fractions of the total duration.
---@field rot Vector3
---@field scale Vector3
TweenLetters.AnimationProperties = {}

---@return TweenLetters.AnimationProperties
function TweenLetters.AnimationProperties.New() end

---Tweens a camera's orthographic size: half the height of what it sees, in units. The camera must be on the same object, which otherwise gets a new one.
---@class TweenOrthoSize : ValueTween_Single
---@field UpdateEvent function? Called with each new size before it is applied. Set it with TweenOrthoSize.UpdateCB.
---@field cachedCamera Camera Read-only.
---@field value number
TweenOrthoSize = {}

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param target GameObject? The camera's object.
---@param duration number Seconds.
---@param to number
---@return TweenOrthoSize?
function TweenOrthoSize.Begin(target, duration, to) end

---Has the function called with each new size before it is applied.
---@param function_ function?
function TweenOrthoSize:UpdateCB(function_) end

---Tweens the position. For an anchored widget it adjusts the anchor offsets, so that the widget stays where it was moved.
---@class TweenPosition : ValueTween_Vector3
---@field value Vector3
---@field worldSpace boolean
TweenPosition = {}

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param target GameObject?
---@param duration number Seconds.
---@param pos Vector3 Relative to the parent.
---@return TweenPosition?
function TweenPosition.Begin(target, duration, pos) end

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param target GameObject?
---@param duration number Seconds.
---@param pos Vector3
---@param worldSpace boolean Whether the position is in the world, or relative to the parent.
---@return TweenPosition?
function TweenPosition.Begin(target, duration, pos, worldSpace) end

---Tweens the rotation relative to the parent by interpolating its angles in degrees, which allows full turns.
---@class TweenRotation : UITweener
---@field from Vector3
---@field quaternionLerp boolean Turns the shortest way instead.
---@field to Vector3
---@field value Quaternion
TweenRotation = {}

---Turns the object from its present rotation to this one, and adds the component where there is none. It may take the long way: set TweenRotation.quaternionLerp on the result for the short one. Callbacks stay from the last time. With a duration of 0 the object is turned at once, without a callback.
---@param target GameObject?
---@param duration number Seconds.
---@param rotation Quaternion Relative to the parent, such as Quaternion.Euler(0, 0, 90).
---@return TweenRotation?
function TweenRotation.Begin(target, duration, rotation) end

---Turns the object as TweenRotation.to says, and leaves the tween running.
function TweenRotation:SetCurrentValueToEnd() end

---Turns the object as TweenRotation.from says, and leaves the tween running.
function TweenRotation:SetCurrentValueToStart() end

---Sets TweenRotation.to to the present rotation.
function TweenRotation:SetEndToCurrentValue() end

---Sets TweenRotation.from to the present rotation.
function TweenRotation:SetStartToCurrentValue() end

---@class TweenScale : ValueTween_Vector3
---@field updateTable boolean Repositions the nearest parent table as the scale changes.
---@field value Vector3
TweenScale = {}

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param target GameObject?
---@param duration number Seconds.
---@param scale Vector3
---@return TweenScale?
function TweenScale.Begin(target, duration, scale) end

---Tweens position, rotation and scale between two transforms, both of which may move meanwhile.
---@class TweenTransform : UITweener
---@field from Transform? Defaults to the pose at the start of the tween.
---@field parentWhenFinished boolean Makes the object a child of TweenTransform.to at the end. The Begin functions keep it. Widgets stay in their old panel: for a list to clip them too, give them a higher depth than the cell's and call item:Broadcast("ParentHasChanged") in UITweener.onFinishedCallBack.
---@field to Transform? The object takes over its local scale, so a card from a hand that is scaled to 0.8 keeps that size in its slot.
TweenTransform = {}

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param target GameObject?
---@param duration number Seconds.
---@param to Transform?
---@return TweenTransform?
function TweenTransform.Begin(target, duration, to) end

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param target GameObject?
---@param duration number Seconds.
---@param from Transform? Null for the object's present pose.
---@param to Transform?
---@return TweenTransform?
function TweenTransform.Begin(target, duration, from, to) end

---Tweens the volume of an audio source, which is disabled while it is inaudible. Fade music with soundManager.SetBGMusicVolume instead: while its source is disabled, music counts as switched off, and no other track plays.
---@class TweenVolume : ValueTween_Single
---@field audioSource AudioSource? Read-only.
---@field value number
TweenVolume = {}

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param target GameObject? Needs an AudioSource on it or below it.
---@param duration number Seconds.
---@param targetVolume number From 0 to 1.
---@return TweenVolume?
function TweenVolume.Begin(target, duration, targetVolume) end

---@class TweenWidth : TweenSize
---@field value integer
TweenWidth = {}

---Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its UITweener.method and its UITweener.delay stay from the last time, so set them on the result. With a duration of 0 the value changes at once, without a callback.
---@param widget UIWidget?
---@param duration number Seconds.
---@param width integer
---@return TweenWidth?
function TweenWidth.Begin(widget, duration, width) end

---Reveals a label's text character by character, with the line breaks of the whole text. Add it to the label's object. It begins when it is enabled, and again when the label gets another text while it types. After its end, set the text and then call TypewriterEffect.ResetToBeginning.
---@class TypewriterEffect : ScriptBehaviour
---@field charsPerSecond integer
---@field current TypewriterEffect? Static. The one whose callbacks are running.
---@field delayOnNewLine number Seconds of pause after a sentence and after a line.
---@field delayOnPeriod number Seconds of pause after a sentence and after a line.
---@field fadeInTime number Seconds over which each character fades in.
---@field isActive boolean Read-only. Whether it is still typing.
---@field keepFullDimensions boolean The label has its full size from the beginning. Otherwise centred text moves while it grows.
---@field onFinished List<EventDelegate> Scripts cannot make its elements.
---@field scrollView UIScrollView? A scroll view to update as the text grows.
TypewriterEffect = {}

---Shows the whole text at once.
function TypewriterEffect:Finish() end

---Restarts with the label's current text.
function TypewriterEffect:ResetToBeginning() end

---Shows a standalone sprite that is not part of an atlas.
---@class UI2DSprite : UIBasicSprite
---@field border Vector4 The sprite's border, unless the widget overrides it.
---@field drawingDimensions Vector4 Read-only.
---@field mainTexture Texture? Read-only.
---@field material Material?
---@field nextSprite SpriteAsset? Replaces the current sprite in the next frame.
---@field pixelSize number Read-only.
---@field premultipliedAlpha boolean Read-only.
---@field shader Shader?
---@field sprite2D SpriteAsset?
UI2DSprite = {}

---Takes the picture's own size, unless it is tiled or nine-sliced.
function UI2DSprite:MakePixelPerfect() end

---Keeps an object at a side or a corner of a widget, a panel or the screen.
---@class UIAnchor : ScriptBehaviour
---@field container GameObject? Defaults to the screen.
---@field pixelOffset Vector2 Screen pixels, or with a UIAnchor.container its units.
---@field relativeOffset Vector2 As a fraction of the container's size.
---@field runOnlyOnce boolean Positions the object only at the start and when the screen is resized, not in every frame. On by default: after a change of the other settings, set Enabled = true. Do so too for an object that was hidden during a resize, when its window has opened.
---@field side UIAnchor.Side
---@field uiCamera Camera? Defaults to the camera that renders the object's layer.
UIAnchor = {}

---Named sprites in one texture. An atlas may redirect to a replacement, which reskins all its sprites at once.
---@class UIAtlas : ScriptBehaviour
---@field CacheTime integer Seconds for which it stays loaded when it is unreferenced.
---@field DelGetSpriteAtlasMap nil|fun(): Dictionary<GameObject, string> Static. For scripts: returns which object references which resource. The client sets it and never calls it.
---@field alphaZipLevel integer
---@field beWithPng boolean
---@field decodeAsync boolean
---@field filterMode FilterMode
---@field grayMaterial Material? Null until a gray sprite has needed it, or when the shader has no gray variant.
---@field losslessWebp boolean
---@field pixelSize number
---@field pngZipLevel integer
---@field premultipliedAlpha boolean Read-only.
---@field refreshRelated boolean Scripts may set it; it has no effect.
---@field replacement UIAtlas? The atlas that this one redirects to. A value that would form a cycle is replaced by null.
---@field spriteList List<UISpriteData>|UISpriteData[] A script may add a UISpriteData of its own, for another part of the texture.
---@field spriteMaterial Material?
---@field texture Texture? Read-only.
UIAtlas = {}

---Whether one of the two is the other or one of its replacements.
---@param a UIAtlas?
---@param b UIAtlas?
---@return boolean
function UIAtlas.CheckIfRelated(a, b) end

---The names of all sprites.
---@return List<string>
function UIAtlas:GetListOfSprites() end

---A random sprite name with this prefix; null when there is none.
---@param startsWith string
---@return string?
function UIAtlas:GetRandomSprite(startsWith) end

---Null when the atlas has no such sprite.
---@param name string?
---@return UISpriteData?
function UIAtlas:GetSprite(name) end

---Refreshes every sprite that uses this atlas.
function UIAtlas:MarkAsChanged() end

---Call it after changing the names in UIAtlas.spriteList.
function UIAtlas:MarkSpriteListAsChanged() end

---True when the other atlas is this one or in its chain of replacements.
---@param atlas UIAtlas?
---@return boolean
function UIAtlas:References(atlas) end

function UIAtlas:SortAlphabetically() end

---Gives every sprite name the picture of this one sprite, for a placeholder atlas. Sprites that are shown already change after UIAtlas.MarkAsChanged.
---@param spriteName string
function UIAtlas:UseAsDefaultAtlas(spriteName) end

---A widget that shows a region of a texture: simple, nine-sliced, tiled or partly filled.
---@class UIBasicSprite : UIWidget
---@field bottomType UIBasicSprite.AdvancedType How this part is drawn with the type Advanced. Call UIWidget.MarkAsChanged after a change.
---@field centerType UIBasicSprite.AdvancedType How this part is drawn with the type Advanced. Call UIWidget.MarkAsChanged after a change.
---@field fillAmount number The part that is shown with the type Filled, from 0 to 1.
---@field fillDirection UIBasicSprite.FillDirection
---@field flip UIBasicSprite.Flip
---@field hasBorder boolean Read-only.
---@field invert boolean Fills in the opposite direction.
---@field leftType UIBasicSprite.AdvancedType How this part is drawn with the type Advanced. Call UIWidget.MarkAsChanged after a change.
---@field minHeight integer Read-only.
---@field minWidth integer Read-only.
---@field pixelSize number Read-only. UI units per texel.
---@field premultipliedAlpha boolean Read-only.
---@field rightType UIBasicSprite.AdvancedType How this part is drawn with the type Advanced. Call UIWidget.MarkAsChanged after a change.
---@field topType UIBasicSprite.AdvancedType How this part is drawn with the type Advanced. Call UIWidget.MarkAsChanged after a change.
---@field type UIBasicSprite.Type
UIBasicSprite = {}

---A button that calls script functions. It shrinks when pressed and springs back on release, and the click fires when that animation ends. A quick second tap fires the pending click at once; a drag cancels it. Since a click leaves it at a scale of 1, enlarge its sprite instead, or call UIButton.DisableScale first.
---@class UIButton : UIWidgetContainer
---@field ClickEvent function? Calls the function with the button's object at each click, in place of the one before.
---@field LogicTag integer A free number for scripts. A clone has 0.
---@field atlasName string? Its name in "gui/Atlas". A new one shows its first sprite: set UIButton.normalSprite afterwards.
---@field current UIButton? Static. The button whose UIButton.onClick list is running.
---@field depth integer The sprite's depth; the label is one above it.
---@field isEnabled boolean Whether it can be touched. A finger that is already on it still clicks, and so does a tap of the last 0.2 seconds. If only one of several buttons may count, call UIButton.UnBindClickEvent on the others, or hide them.
---@field isReaponseClose boolean The global script function "OverallOnClickCall", if there is one, is called with the button's object before UIButton.ClickEvent.
---@field label UILabel? The child label, created on demand.
---@field normalSprite string? The sprite's name in the atlas. Reading or setting it fits the collider to the sprite, which a button needs to be touched.
---@field onClick List<EventDelegate>? Scripts cannot make its elements.
---@field onPlayDefaultSound function? Static. Called with the object of each pressed button that has no sound function of its own.
---@field pixelSnap boolean Resizes to the native size whenever the sprite changes.
---@field sprite UISprite?
---@field tweenScale TweenScale? Read-only. Moves the button at each press. An animation that a script has begun with it ends there; functions that a script has given it are not called for presses.
UIButton = {}

---Calls the function with the button's object at each click, in place of the one before.
---@param func function?
function UIButton:BindClickEvent(func) end

---Calls the function with the button's object when it is pressed, in place of UIButton.onPlayDefaultSound.
---@param func function?
function UIButton:BindPlaySoundEvent(func) end

---Calls the function with the button's object when it is pressed.
---@param func function?
function UIButton:BindPressEvent(func) end

---Calls the function with the button's object when the finger is lifted, also beside the button or after a drag.
---@param func function?
function UIButton:BindReleaseEvent(func) end

---Removes the functions of all four kinds, and the list UIButton.onClick.
function UIButton:ClearAllEvent() end

---A button without a picture, at depth 0: set UIButton.atlasName and then UIButton.normalSprite, which also makes it touchable.
---@param parent GameObject?
---@return UIButton?
function UIButton.Create(parent) end

---A button above the parent's other widgets. A sprite with a border is stretched as a whole, until button.sprite.type = 1 makes it nine-sliced.
---@param name string The object's name.
---@param parent GameObject
---@param atlas string Its name in "gui/Atlas".
---@param spriteName string
---@param labelString string Empty for a button without text. Its size is button.label.fontSize, at first 16.
---@param width integer Units. With 0 the button takes its sprite's own size when the atlas has loaded.
---@param height integer As the width.
---@param enableScale boolean Whether it shrinks when pressed.
---@return UIButton?
function UIButton.Create(name, parent, atlas, spriteName, labelString, width, height, enableScale) end

---The button does not move, and clicks as soon as it is released.
function UIButton:DisableScale() end

---The button shrinks when pressed, and clicks when it has sprung back.
function UIButton:EnableScale() end

function UIButton:UnBindClickEvent() end

function UIButton:UnBindPlaySoundEvent() end

function UIButton:UnBindPressEvent() end

function UIButton:UnBindReleaseEvent() end

---Activates or deactivates another object on click.
---@class UIButtonActivate : ScriptBehaviour
---@field state boolean
---@field target GameObject?
UIButtonActivate = {}

---Legacy key navigation of older layouts, with explicit neighbours only. A script that sets them calls UIButtonKeys.Upgrade afterwards.
---@class UIButtonKeys : UIKeyNavigation
---@field selectOnClick UIButtonKeys?
---@field selectOnDown UIButtonKeys?
---@field selectOnLeft UIButtonKeys?
---@field selectOnRight UIButtonKeys?
---@field selectOnUp UIButtonKeys?
UIButtonKeys = {}

---Takes over the settings of older layouts, as happens by itself when the component is enabled.
function UIButtonKeys:Upgrade() end

---Sends a message on a UI event, with this object as its argument.
---@class UIButtonMessage : ScriptBehaviour
---@field functionName string The name of a method of the target's components, not of a Lua function.
---@field includeChildren boolean Also sends it to the target's descendants.
---@field target GameObject? Defaults to this object.
---@field trigger UIButtonMessage.Trigger
UIButtonMessage = {}

---Moves the object on hover and on press, by units from its place. To move it meanwhile, move its parent.
---@class UIButtonOffset : ButtonMotion
UIButtonOffset = {}

---Rotates the object on hover and on press, by Euler angles in degrees. To rotate it meanwhile, rotate its parent.
---@class UIButtonRotation : ButtonMotion
UIButtonRotation = {}

---Scales the object on hover and on press: 1.1 makes it a tenth larger. To scale it meanwhile, scale its parent.
---@class UIButtonScale : ButtonMotion
UIButtonScale = {}

---The event system: a component of every camera whose objects take input. Each frame, the frontmost one reads touches, mouse and keys, raycasts for each pointer, and sends events as named messages to the target and through static delegates to global listeners.
---@class UICamera : ScriptBehaviour
---@field GetAnyKeyDown fun(): boolean Static. What the UI asks for its input: a script may set a function of its own here. To ask for a key, call EbonEngine.Input.
---@field GetAxis fun(arg: string): number Static. What the UI asks for its input: a script may set a function of its own here. To ask for a key, call EbonEngine.Input.
---@field GetInputTouch nil|fun(arg: integer): UICamera.Touch Static. When both are set, they replace the engine's touch input. Not for scripts, which cannot make a Touch.
---@field GetInputTouchCount nil|fun(): integer Static. When both are set, they replace the engine's touch input. Not for scripts, which cannot make a Touch.
---@field GetKey fun(arg: KeyCode): boolean Static. What the UI asks for its input: a script may set a function of its own here. To ask for a key, call EbonEngine.Input.
---@field GetKeyDown fun(arg: KeyCode): boolean Static. What the UI asks for its input: a script may set a function of its own here. To ask for a key, call EbonEngine.Input.
---@field GetKeyUp fun(arg: KeyCode): boolean Static. What the UI asks for its input: a script may set a function of its own here. To ask for a key, call EbonEngine.Input.
---@field TouchCallback function? Static. Called with the position of each pressed pointer before its raycast.
---@field activeTouches List<UICamera.MouseOrTouch> Static. Read-only. The fingers on the screen.
---@field allowMultiTouch boolean
---@field cachedCamera Camera? Read-only.
---@field cancelKey0 KeyCode Sent to the selected object, and close an open popup list. 0 turns one off.
---@field cancelKey1 KeyCode Sent to the selected object, and close an open popup list. 0 turns one off.
---@field commandClick boolean Scripts may set it; it has no effect.
---@field controller UICamera.MouseOrTouch Static. Read-only.
---@field controllerNavigationObject GameObject? Static. The object that the controller is on.
---@field current UICamera? Static. The event camera that is processing input.
---@field currentCamera Camera? Static. The camera whose ray hit the current pointer's object.
---@field currentKey KeyCode Static. Mouse0 or another button after the mouse was used, None after a touch, JoystickButton0 after a UIKeyNavigation has moved the selection. Other keys change it only through a UIKeyBinding.
---@field currentRay Ray Static. Read-only.
---@field currentScheme UICamera.ControlScheme Static. Whether the mouse or a touch was used last, or Controller after a UIKeyNavigation has moved the selection. For other uses of a controller, a script must set it.
---@field currentTouch UICamera.MouseOrTouch? Static. The pointer whose events are being sent.
---@field currentTouchID integer Static. The finger ID; -1 to -3 for the left, right and middle mouse button; -100 while no pointer is being processed.
---@field debug boolean Logs what each pointer presses.
---@field disableController boolean Static. Turns off keyboard and controller handling, except while a popup list is open.
---@field dragCount integer Static. Read-only. The number of pointers that are dragging.
---@field eventHandler UICamera? Static. Read-only. The event camera that processes input for all.
---@field eventReceiverMask integer The mask of the layers whose objects take touches; -1 for all.
---@field eventType UICamera.EventType
---@field eventsGoToColliders boolean World events go to the collider's object even if it belongs to a rigid body.
---@field fallThrough GameObject? Static. The target when the ray hits nothing. It takes precedence over the generic handler. A UIEventListener on it needs a collider too, of any size.
---@field filter function? Static. Write-only. Called with the object under each pointer; returning false blocks the press. It is removed after three seconds.
---@field genericEventHandler GameObject? Static. Receives every message too, and is the target when the ray hits nothing.
---@field handlesEvents boolean Read-only.
---@field horizontalAxisName string
---@field horizontalPanAxisName string?
---@field hoveredObject GameObject? Static. The object under the mouse.
---@field inputCamera Camera? Casts the rays instead of this object's own camera.
---@field inputHasFocus boolean Static. Read-only. A text field is selected.
---@field isDragging boolean Static. A pointer is dragging.
---@field isOverUI boolean Static. Read-only. Whether a UI object is under the pointer. A script's update does not yet see it in the frame in which a finger touches: there, ask UICamera.Raycast(EbonEngine.Input.MousePosition). Both are always true once InputEventManager.GetInstance() has been called, because its invisible widget covers the screen: then use the manager's callbacks, which get only what no window takes.
---@field lastEventPosition Vector2 Static. Read-only. The screen position of the last pointer, or with a controller that of the hovered object.
---@field lastTouchPosition Vector2 Static. The position of the last pointer, in screen pixels from the lower left corner.
---@field lastWorldPosition Vector3 Static. Where the last pointer has hit an object, in the world.
---@field list BetterList_UICamera Static. Read-only. The enabled event cameras, from the highest depth to the lowest.
---@field longPressTooltip boolean A long press shows the tooltip of the object.
---@field mainCamera Camera? Static. Read-only.
---@field mouseClickThreshold number A pointer that has moved by more pixels than the drag threshold drags; beyond the click threshold its release is no click. The mouse's thresholds grow with the display's scale.
---@field mouseDragThreshold number A pointer that has moved by more pixels than the drag threshold drags; beyond the click threshold its release is no click. The mouse's thresholds grow with the display's scale.
---@field onClick nil|fun(obj: GameObject) Static. Called for each such event of the UI, whatever object it belongs to. For one object, use UIEventListener.
---@field onCustomInput nil|fun() Static. Called in each frame, after the touches and the mouse and before the keys.
---@field onDoubleClick nil|fun(obj: GameObject) Static. Called for each such event of the UI, whatever object it belongs to. For one object, use UIEventListener.
---@field onDrag nil|fun(arg1: GameObject, arg2: Vector2) Static. Called with the dragged or selected object and the movement, for a drag in screen pixels.
---@field onDragEnd nil|fun(obj: GameObject) Static. Called for each such event of the UI, whatever object it belongs to. For one object, use UIEventListener.
---@field onDragOut nil|fun(arg1: GameObject, arg2: GameObject?) Static. Called with the object under the pointer and the dragged one.
---@field onDragOver nil|fun(arg1: GameObject, arg2: GameObject?) Static. Called with the object under the pointer and the dragged one.
---@field onDragStart nil|fun(obj: GameObject) Static. Called for each such event of the UI, whatever object it belongs to. For one object, use UIEventListener.
---@field onDrop nil|fun(arg1: GameObject, arg2: GameObject?) Static. Called with the object under the pointer and the dragged one.
---@field onHover nil|fun(arg1: GameObject, arg2: boolean) Static. Called for each such event of the UI, with the object and whether it begins.
---@field onKey nil|fun(arg1: GameObject, arg2: KeyCode) Static. Called with the selected object.
---@field onMouseMove nil|fun(obj: Vector2) Static. Called with the movement in screen pixels.
---@field onNavigate nil|fun(arg1: GameObject, arg2: KeyCode) Static. Called with the selected object.
---@field onPan nil|fun(arg1: GameObject, arg2: Vector2) Static. Called with the dragged or selected object and the movement, for a drag in screen pixels.
---@field onPress nil|fun(arg1: GameObject, arg2: boolean) Static. Called for each such event of the UI, with the object and whether it begins.
---@field onSchemeChange nil|fun() Static. Called when UICamera.currentScheme has changed.
---@field onScreenResize nil|fun() Static. Called when the window has another size.
---@field onScroll nil|fun(arg1: GameObject, arg2: number) Static. Called with the object under the mouse, and 0.1 for a notch of the wheel; below 0 for scrolling down.
---@field onSelect nil|fun(arg1: GameObject, arg2: boolean) Static. Called for each such event of the UI, with the object and whether it begins.
---@field onTooltip nil|fun(arg1: GameObject, arg2: boolean) Static. Called for each such event of the UI, with the object and whether it begins.
---@field rangeDistance number The ray length; 0 or less uses the distance between the camera's clip planes.
---@field raycastRect Vector4 The screen area in which this camera raycasts: left, bottom, right and top, in pixels.
---@field scrollAxisName string
---@field selectedObject GameObject? Static. Set by the last press or by a script. A text field receives typed text while it is selected. What is selected in a list row stays so when the list's UpdateAll fills the row again, but not when the row is removed or scrolled far away, nor after ResetCellNum(0).
---@field showDrawCall boolean Static. Scripts may set it; it has no effect.
---@field showTooltips boolean Static.
---@field stickyPress boolean Static. Read-only. Always true: events keep going to the pressed object.
---@field stickyTooltip boolean A tooltip stays while the mouse moves over its object.
---@field submitKey0 KeyCode Press and release the object that was pressed last. 0 turns one off.
---@field submitKey1 KeyCode Press and release the object that was pressed last. 0 turns one off.
---@field tooltipDelay number Seconds until a tooltip, or until a press is a long one.
---@field tooltipObject GameObject? Static. Read-only. The object whose tooltip is shown.
---@field touchClickThreshold number A pointer that has moved by more pixels than the drag threshold drags; beyond the click threshold its release is no click. The mouse's thresholds grow with the display's scale.
---@field touchCount integer Static. Read-only. The number of fingers on the screen plus held mouse buttons.
---@field touchDragThreshold number A pointer that has moved by more pixels than the drag threshold drags; beyond the click threshold its release is no click. The mouse's thresholds grow with the display's scale.
---@field useController boolean
---@field useKeyboard boolean
---@field useMouse boolean When off, the left button acts as a finger.
---@field useTouch boolean
---@field verticalAxisName string
---@field verticalPanAxisName string?
UICamera = {}

---The number of fingers on the screen plus held mouse buttons.
---@return integer
function UICamera.CountInputSources() end

---The first event camera that renders this layer.
---@param layer integer
---@return UICamera?
function UICamera.FindCameraForLayer(layer) end

---The object of the event camera with the highest depth.
---@return GameObject?
function UICamera.FirstUICameraObject() end

---@param button integer 0 left, 1 right, 2 middle.
---@return UICamera.MouseOrTouch
function UICamera.GetMouse(button) end

---Null for a finger that is not on the screen.
---@param id integer The finger, from 0 on, or -1 to -3 for the left, right and middle mouse button.
---@return UICamera.MouseOrTouch?
function UICamera.GetTouch(id) end

---Null for a finger that is not on the screen.
---@param id integer The finger, from 0 on, or -1 to -3 for the left, right and middle mouse button.
---@param createIfMissing boolean
---@return UICamera.MouseOrTouch?
function UICamera.GetTouch(id, createIfMissing) end

---Whether the object has an enabled collider.
---@param go GameObject?
---@return boolean
function UICamera.HasCollider(go) end

---False when there was none.
---@return boolean
function UICamera.HideTooltip() end

---Whether the object is hovered.
---@param go GameObject?
---@return boolean
function UICamera.IsHighlighted(go) end

---Whether any pointer is pressing the object.
---@param go GameObject?
---@return boolean
function UICamera.IsPressed(go) end

---Neither transparent nor clipped by a panel at this point, nor in a disabled one.
---@param go GameObject
---@param point Vector3 In the world.
---@return boolean
function UICamera.IsVisible(go, point) end

---Sends an event to the components of an object, such as "OnClick" with null or "OnPress" with true. The click function of a UIButton follows "OnPress" with true and then with false, not "OnClick".
---@param go GameObject?
---@param funcName string
---@param obj any
function UICamera.Notify(go, funcName, obj) end

---Processes UICamera.currentTouch for one frame, in which it may have been pressed, released, both or neither. Call Raycast(touch) before a press, which finds its object.
---@param pressed boolean
---@param released boolean
function UICamera:ProcessTouch(pressed, released) end

---Finds the object under a pressed pointer, and stores it in MouseOrTouch.current.
---@param touch UICamera.MouseOrTouch
function UICamera.Raycast(touch) end

---Whether a UI object is at this position, in screen pixels from the lower left corner. UICamera.lastWorldPosition is then the place.
---@param screenPos Vector2
---@return boolean
function UICamera.Raycast(screenPos) end

---The finger counts as lifted, without further events. Mouse buttons cannot be removed.
---@param id integer
function UICamera.RemoveTouch(id) end

---Sends "OnTooltip" to the object, in place of the one that has a tooltip now. False when nothing changes.
---@param go GameObject?
---@return boolean
function UICamera.ShowTooltip(go) end

---Snaps the scroll view above so that one of this object's children is centred whenever scrolling ends.
---@class UICenterOnChild : ScriptBehaviour
---@field centeredObject GameObject? Read-only.
---@field nextPageThreshold number A drag of more pixels than this advances to the next child. 0 centres the child nearest to where the momentum would end.
---@field onCenter nil|fun(centeredObject: GameObject) Called with the child that is being centred, when it begins to move there.
---@field onFinished nil|fun() Called when the child has arrived in the middle.
---@field springStrength number The child arrives after about 7 / strength seconds.
UICenterOnChild = {}

---@param call fun(centeredObject: GameObject)
---@return function
function UICenterOnChild.OnCenterCallback(call) end

---Scrolls until this child is in the middle.
---@param child Transform?
function UICenterOnChild:CenterOn(child) end

---Centres a child: UICenterOnChild.nextPageThreshold says which.
function UICenterOnChild:Recenter() end

---Centres an item in its scroll view when it is clicked. While the list moves there, for about half a second, a tap does not click. The first and the last item have empty room beside them then, which the next touch closes, unless the items' parent has a UICenterOnChild.
---@class UICenterOnClick : ScriptBehaviour
UICenterOnClick = {}

---Sorts models, effects and skeletal animations between the widgets of a panel. Its own quads are invisible: they only get it a draw call at its depth, whose render queue it passes to the content's materials. A skeletal animation is also clipped by the panel.
---@class UIDepthHelper : UIWidget
---@field isRefreshDrawCall boolean Scripts may set it; it has no effect.
---@field material Material? Read-only.
UIDepthHelper = {}

---Draws the models and effects on an object below a panel between its widgets, at the depth of the result. Call it again when something has been added to the object, when a model there has changed its parts, and when a fade or other effect that it had during the call is over. The materials are replaced in the next frame: get Renderer.Material again after that. Nothing there fades with the panel: deactivate the object when its window has faded out. GPU-skinned models stay behind the widgets. A list counts it as content of 100 x 100 units: in lower rows, set its width and height to 2.
---@param obj GameObject
---@param isShareMaterial boolean Whether to sort the materials themselves, which changes their other users too, instead of copies.
---@return UIDepthHelper
function UIDepthHelper.Begin(obj, isShareMaterial) end

---Removes the component, and gives the content its own materials back, but leaves it on the layer "UI", which the scene's camera does not show. A model that a script has faded must return to its normal look before, because it cannot do so afterwards.
---@param obj GameObject
function UIDepthHelper.End(obj) end

---Activates or deactivates all direct children.
---@param isEnable boolean
function UIDepthHelper:SetEnable(isEnable) end

---Has no effect.
---@param isRefresh boolean
function UIDepthHelper:SetRefreshDrawCall(isRefresh) end

---Forwards presses, drags and scrolling on this object to a UIDraggableCamera.
---@class UIDragCamera : ScriptBehaviour
---@field draggableCamera UIDraggableCamera? Defaults to the nearest one among the parents.
UIDragCamera = {}

---A drop target for items that are released over it or over its children. It needs a collider and, in the same panel, a lower depth than the items. So write the items of a window below all its containers: one inside its container is covered by a later one. To be told of a drop, set UIEventListener.on_drop of this object: it gets the item, which is a child by then; with UIDragDropItem.cloneOnDrag it gets the copy, which is destroyed afterwards. A drop on one of its items goes to that item's on_drop instead.
---@class UIDragDropContainer : ScriptBehaviour
---@field reparentTarget Transform? The new parent of dropped items; defaults to this object.
UIDragDropContainer = {}

---An item that can be dragged into a UIDragDropContainer. It needs a collider. Dropped anywhere else, it stays there, in its old parent; only a UIGrid or UITable puts it back. While it is dragged it does not close with its window: call item:StopDragging(nil) in OnWindowClose. What is dragged out of a UIScrollViewSystem cannot be seen: use a UIScrollViewContent.
---@class UIDragDropItem : ScriptBehaviour
---@field cloneOnDrag boolean Drags a clone, which is destroyed on the drop.
---@field interactable boolean Whether it can be dragged.
---@field pressAndHoldDelay number Seconds, for the restriction PressAndHold.
---@field restriction UIDragDropItem.Restriction
UIDragDropItem = {}

---Lets the pressed item follow the finger without its gesture.
function UIDragDropItem:StartDragging() end

---@param target GameObject? The object under the pointer.
function UIDragDropItem:StopDragging(target) end

---The parent of items while they are dragged, in front of everything else. Without one, items get a panel above all windows.
---@class UIDragDropRoot : ScriptBehaviour
UIDragDropRoot = {}

---Drags an object, such as a window by its title bar, and can keep it within a panel.
---@class UIDragObject : ScriptBehaviour
---@field contentRect UIRect? The rectangle that must stay inside the panel; defaults to the bounds of the target's widgets.
---@field dragEffect UIDragObject.DragEffect
---@field dragMovement Vector3 As UIDragObject.scale.
---@field momentumAmount number The higher, the further it goes on after a flick.
---@field panelRegion UIPanel? The panel that constrains the target; defaults to the target's own.
---@field restrictWithinPanel boolean Keeps the target within UIDragObject.panelRegion, if that has a clip region; the panel of a window has none.
---@field scale Vector3 Scales the drag movement per axis.
---@field scrollMomentum Vector3 The direction in which the mouse wheel moves the target, times UIDragObject.scrollWheelFactor.
---@field scrollWheelFactor number 0 ignores the mouse wheel.
---@field target Transform? The object that moves, such as the window. Without one nothing does.
UIDragObject = {}

---Stops the momentum and snaps to a whole pixel. Call it before a tween moves the target, or the tween ends beside its goal.
function UIDragObject:CancelMovement() end

---Stops the target if it is springing back into its panel.
function UIDragObject:CancelSpring() end

---Looks for UIDragObject.panelRegion if it is not set. False when there is none that has a clip region.
---@return boolean
function UIDragObject:FindPanel() end

---Moves the target by a vector in the world.
---@param worldDelta Vector3
function UIDragObject:Move(worldDelta) end

---Measures the target again. Needs a UIDragObject.panelRegion.
function UIDragObject:UpdateBounds() end

---A handle that resizes a widget when it is dragged.
---@class UIDragResize : ScriptBehaviour
---@field maxHeight integer
---@field maxWidth integer
---@field minHeight integer
---@field minWidth integer
---@field pivot UIWidget.Pivot The side or corner that moves.
---@field target UIWidget? The widget that is resized.
---@field updateAnchors boolean Updates the anchors of the target's children immediately.
UIDragResize = {}

---Forwards an item's press, drag and scroll events to its scroll view.
---@class UIDragScrollView : ScriptBehaviour
---@field scrollView UIScrollView? Found among the parents unless it is set.
UIDragScrollView = {}

---Lets the player drag the orthographic camera on the same object over content larger than its view. What the player touches for that needs a UIDragCamera.
---@class UIDraggableCamera : ScriptBehaviour
---@field currentMomentum Vector2 Set it to zero before you move the camera yourself.
---@field dragEffect UIDragObject.DragEffect
---@field momentumAmount number The higher, the further it goes on after a flick.
---@field rootForBounds Transform? The content whose bounds limit the camera. Null for none.
---@field scale Vector2 Scales the movement per axis. Outside of the UIRoot, it is in world units per screen pixel.
---@field scrollWheelFactor number 0, as at first, ignores the mouse wheel.
---@field smoothDragStart boolean The first UIDraggableCamera.Drag after a press, which contains the drag threshold, moves nothing.
UIDraggableCamera = {}

---How far the view extends beyond the content, in world units: subtract it from the camera's position. The content is measured when the player presses it. Before that the result means nothing.
---@return Vector3
function UIDraggableCamera:CalculateConstrainOffset() end

---Moves the camera back over the content, which is measured when the player presses it: do not call it before. True when it was outside.
---@param immediate boolean False moves it with a spring.
---@return boolean
function UIDraggableCamera:ConstrainToBounds(immediate) end

---Called by UIDragCamera.
---@param delta Vector2 Screen pixels.
function UIDraggableCamera:Drag(delta) end

---Called by UIDragCamera.
---@param isPressed boolean
function UIDraggableCamera:Press(isPressed) end

---Called by UIDragCamera. Moves the camera along UIDraggableCamera.scale, which is sideways and up at once until one of its axes is 0.
---@param delta number 0.1 for a notch of the mouse wheel.
function UIDraggableCamera:Scroll(delta) end

---A batch of a panel's widgets: one mesh with one material, on its own scene object. The panel fills it when it is dirty and assigns its render queue; it updates its material itself just before it is rendered. Instances are pooled.
---@class UIDrawCall : ScriptBehaviour
---@field HidePuppetExtraQuad boolean Scripts may set it; it has no effect.
---@field alwaysOnScreen boolean Disables frustum culling.
---@field baseMaterial Material? The widgets' material.
---@field cachedTransform Transform Read-only.
---@field clipTexture Texture? The panel's clip mask.
---@field dynamicMaterial Material? Read-only. The material copy that is rendered.
---@field finalRenderQueue integer Read-only.
---@field isActive boolean
---@field isClipped boolean Read-only.
---@field mainTexture Texture?
---@field manager UIPanel? The panel that created it: the same as UIDrawCall.panel, unless a script changes one.
---@field panel UIPanel? The panel that draws it.
---@field renderQueue integer
---@field shader Shader?
---@field sortingOrder integer
---@field triangles integer Read-only.
---@field useConstBounds boolean Static. Gives all meshes the same constant bounds, unless their panel needs others.
UIDrawCall = {}

---@param call fun(material: Material)
---@return function
function UIDrawCall.OnRenderCallback(call) end

---Hides its widgets until UIDrawCall.EnableMeshRenderer.
function UIDrawCall:DisableMeshRenderer() end

function UIDrawCall:EnableMeshRenderer() end

---False after UIDrawCall.DisableMeshRenderer.
---@return boolean
function UIDrawCall:RendererEnable() end

---Forwards the events of one UI object, which needs an enabled collider. Each function gets the object. A second argument is true or false for hover, press, select and tooltip, 0.1 for a notch of the wheel with scroll, the movement in screen pixels with drag, the dropped object with drop, and a KeyCode with key. A pinch of two fingers counts as scrolling.
---@class UIEventListener : ScriptBehaviour
---@field RealSize Vector2 Static. Read-only. The window size in screen pixels; UIEventListener.WindowSize is the same in UI units.
---@field WindowSize Vector2 Static. Read-only.
---@field on_click function? A press longer than UICamera.tooltipDelay is no click, except for UIButton.BindClickEvent.
---@field on_doubleClick function?
---@field on_drag function? The movement that begins the drag is left out.
---@field on_dragEnd function?
---@field on_dragOut function?
---@field on_dragOver function?
---@field on_dragStart function?
---@field on_drop function? Called at the object under the pointer when something else is dropped. An item that follows the pointer is in the way itself: move a copy without a collider instead, or use a UIDragDropItem.
---@field on_hideDebug function? Called after ten clicks with three fingers down.
---@field on_hover function? With the mouse, true comes again after each press.
---@field on_key function? Only for Tab, the arrow keys and UICamera.cancelKey0, while the object is selected.
---@field on_press function?
---@field on_scroll function?
---@field on_select function?
---@field on_submit function? Return in a text field.
---@field on_tooltip function?
UIEventListener = {}

---Removes all listeners, for pooled objects. That also ends a slider on the object.
function UIEventListener:Clear() end

---Converts screen pixels to UI units, both from the lower left corner.
---@param screenPos Vector2
---@return Vector2
function UIEventListener.ConvertPosition(screenPos) end

---The object's listener, which is added if there is none.
---@param go GameObject
---@return UIEventListener
function UIEventListener.Get(go) end

---Runs a list of callbacks for each UI event of the object.
---@class UIEventTrigger : ScriptBehaviour
---@field current UIEventTrigger? Static. The one whose callbacks are running.
---@field isColliderEnabled boolean Read-only.
---@field onClick List<EventDelegate> Scripts cannot make its elements.
---@field onDeselect List<EventDelegate> Scripts cannot make its elements.
---@field onDoubleClick List<EventDelegate> Scripts cannot make its elements.
---@field onDrag List<EventDelegate> Scripts cannot make its elements.
---@field onDragEnd List<EventDelegate> Scripts cannot make its elements.
---@field onDragOut List<EventDelegate> Scripts cannot make its elements.
---@field onDragOver List<EventDelegate> Scripts cannot make its elements.
---@field onDragStart List<EventDelegate> Scripts cannot make its elements.
---@field onHoverOut List<EventDelegate> Scripts cannot make its elements.
---@field onHoverOver List<EventDelegate> Scripts cannot make its elements.
---@field onPress List<EventDelegate> Scripts cannot make its elements.
---@field onRelease List<EventDelegate> Scripts cannot make its elements.
---@field onSelect List<EventDelegate> Scripts cannot make its elements.
UIEventTrigger = {}

---A sprite that plays sprites of its atlas as a frame animation.
---@class UIExFrameASprite : UISprite
---@field SpriteName string The current frame's sprite. Setting it replaces the first frame.
---@field frameEffect boolean The atlas is loaded from the folder of frame effects.
---@field height integer
---@field mIntervalSec number Seconds per frame.
---@field mSprites List<string>|string[] The sprite names of the frames.
---@field playStyle UIExFrameASprite.PlayStyle
---@field spriteCount integer Read-only.
---@field width integer
UIExFrameASprite = {}

---Adds a frame. On the first call, a sprite that is already shown becomes the first frame. The frames repeat until UIExFrameASprite.playStyle is changed.
---@param name string A sprite of the same atlas, as large as the others: all frames are drawn in one size.
function UIExFrameASprite:AddSprite(name) end

---Replaces a frame. Does nothing if there is no such frame.
---@param index integer 0 is the first.
---@param name string
function UIExFrameASprite:ChangeSprite(index, name) end

---Removes all frames and releases the atlas. Set UISprite.AtlasName again before you add others.
function UIExFrameASprite:Clear() end

---Shows one frame, above the parent's other widgets, until UIExFrameASprite.AddSprite adds more. Each lasts 0.3 seconds.
---@param name string The object's name.
---@param parent GameObject?
---@param atlas string Its name in "gui/Atlas".
---@param sprite string
---@return UIExFrameASprite?
function UIExFrameASprite.Create(name, parent, atlas, sprite) end

---An ordinary sprite, also when called on another class. It has no picture and depth 0: set UISprite.AtlasName and then UISprite.spriteName.
---@param parent GameObject?
---@return UISprite
function UIExFrameASprite.Create(parent) end

---An ordinary sprite, also when called on another class. It has no picture and depth 0: set UISprite.AtlasName and then UISprite.spriteName.
---@param name string The object's name.
---@param parent GameObject?
---@return UISprite
function UIExFrameASprite.Create(name, parent) end

---Plays the sprites "001", "002" and so on of an atlas, for 0.15 seconds each.
---@param name string The object's name.
---@param parent GameObject?
---@param atlas string Its name in "effect/UIFrame".
---@param spriteLength integer The number of frames.
---@return UIExFrameASprite?
function UIExFrameASprite.CreateFrameEffect(name, parent, atlas, spriteLength) end

---Goes on after UIExFrameASprite.Stop. The animation starts by itself. One that has ended needs UIExFrameASprite.ResetToBegin first.
function UIExFrameASprite:Play() end

---Removes the first frame with this sprite. If one frame is left, show it with UIExFrameASprite.ResetToBegin. If none is left, the atlas's first sprite is shown.
---@param name string
function UIExFrameASprite:RemoveSprite(name) end

---Shows the first frame. An animation that is playing goes on from there.
function UIExFrameASprite:ResetToBegin() end

---@param seconds number
function UIExFrameASprite:SetIntervalSec(seconds) end

---Stops until the object is shown again. To stop it for good, set UIExFrameASprite.playStyle to 2.
function UIExFrameASprite:Stop() end

---Fades the screen to a colour, from it, or both. It blocks touches meanwhile, survives scene changes and destroys itself at the end.
---@class UIFadeInOutPanel : ScriptBehaviour
UIFadeInOutPanel = {}

---Call Init on the result in the same frame.
---@return UIFadeInOutPanel
function UIFadeInOutPanel.BeginFade() end

---Runs no callback.
function UIFadeInOutPanel:Destroy() end

---Destroys the object after this frame's late updates. Until then it is alive and can still be reparented.
---@param target EngineObject?
function UIFadeInOutPanel.Destroy(target) end

---Fades to the colour and back.
---@param duration number Seconds for both together, which stand still in a pause.
---@param color Color
---@param callBack function? Called without arguments at the end.
function UIFadeInOutPanel:Init(duration, color, callBack) end

---Fades once. FADE_IN reaches the full colour after a third of the duration, and keeps it until the cover disappears at the end.
---@param duration number Seconds, which stand still in a pause.
---@param color Color
---@param fadeMode UIFadeInOutPanel.FADEMODE
---@param callBack function? Called without arguments at the end.
function UIFadeInOutPanel:Init(duration, color, fadeMode, callBack) end

---Covers the screen with the colour for a time and then fades once. FADE_IN uncovers the scene first, and then fades to the colour again.
---@param stayTime number Seconds for which the colour is shown before the fade.
---@param duration number Seconds, which stand still in a pause.
---@param color Color
---@param fadeMode UIFadeInOutPanel.FADEMODE
---@param callBack function? Called without arguments at the end.
function UIFadeInOutPanel:Init(stayTime, duration, color, fadeMode, callBack) end

---Fades to the colour and back.
---@param duration number Seconds for both together, which stand still in a pause.
---@param color Color
---@param callBack function? Called without arguments at the end.
---@param halfTimeCallback function? Called without arguments in the middle, when nothing but the colour can be seen.
function UIFadeInOutPanel:Init(duration, color, callBack, halfTimeCallback) end

---Darkens the screen except for a circle, which first changes its radius and then sharpens its edge. It does not block touches. Positions and lengths are in screen pixels from the lower left corner. A window with window:Get("UIPanel").depth = 600001 lies in front of it.
---@class UIFocusToCirclePanel : ScriptBehaviour
UIFocusToCirclePanel = {}

---Call UIFocusToCirclePanel.Init on the result in the same frame.
---@return UIFocusToCirclePanel
function UIFocusToCirclePanel.BeginFocus() end

---Removes the mask, without the callback.
function UIFocusToCirclePanel:Close() end

---Removes the mask, without the callback.
function UIFocusToCirclePanel:Destroy() end

---Destroys the object after this frame's late updates. Until then it is alive and can still be reparented.
---@param target EngineObject?
function UIFocusToCirclePanel.Destroy(target) end

---Shows the mask. It takes no touches: the player can still use what is dark.
---@param duration number Seconds.
---@param startRadius number In screen pixels: UI units divided by UIRoot.pixelSizeAdjustment.
---@param endRadius number
---@param center Vector2 In screen pixels from the lower left corner.
---@param alpha number How dark the rest of the screen is, from 0 to 1.
---@param color Color
---@param delayCloseTime number Seconds for which it stays after the animation; 0 keeps it until it is closed.
---@param callBack function? Called without arguments after the animation or, with a delayCloseTime, when the mask closes.
function UIFocusToCirclePanel:Init(duration, startRadius, endRadius, center, alpha, color, delayCloseTime, callBack) end

---Keeps a UI object at the screen position of a world object, and destroys it after that object is gone.
---@class UIFollowTarget : ScriptBehaviour
---@field delayTime number For how many seconds it outlives its target.
---@field disableIfInvisible boolean Scripts may set it; it has no effect.
---@field gameCamera Camera? Defaults to the scene's main camera.
---@field hudResname string Scripts may set it; it has no effect.
---@field target Transform? A component that starts without one disables itself: set Enabled to true after the target.
---@field uiCamera Camera? Defaults to the window manager's camera.
UIFollowTarget = {}

---Keeps a UI object at the place of a world object on the screen. For a widget this is UIWidget.SetFollowTarget; any other object gets this component.
---@param src Transform? The UI object.
---@param tar Transform? The world object. Null changes nothing, unlike with UIWidget.SetFollowTarget.
function UIFollowTarget.Create(src, tar) end

---Keeps a UI object at the place of a world object on the screen. For a widget this is UIWidget.SetFollowTarget; any other object gets this component.
---@param src Transform? The UI object.
---@param tar Transform? The world object. Null changes nothing, unlike with UIWidget.SetFollowTarget.
---@param threeDMode boolean As with UIWidget.SetFollowTarget; only for widgets.
function UIFollowTarget.Create(src, tar, threeDMode) end

---@param camera Camera?
function UIFollowTarget:SetGameCamera(camera) end

---Ends the following, and destroys the UI object after UIFollowTarget.delayTime.
function UIFollowTarget:clearTarget() end

---A font for labels: a bitmap font in an atlas or in its own texture, a dynamic font, or an SDF font. It may redirect to a replacement. UILabel.bitmapFont gives that of a label.
---@class UIFont : ScriptBehaviour
---@field atlas UIAtlas?
---@field bmFont BMFont
---@field currentLabelLossyScale number Scripts may set it; it has no effect.
---@field defaultSize integer The font's native size.
---@field dynamicFont Font?
---@field dynamicFontStyle FontStyle
---@field enableKerning boolean Applies the SDF font's kerning pairs.
---@field hasSymbols boolean Read-only.
---@field isDynamic boolean Read-only.
---@field isUsingSDF boolean Read-only.
---@field isValid boolean Read-only.
---@field material Material?
---@field packedFontShader boolean Read-only. A packed font has a different glyph in each of the texture's four channels.
---@field premultipliedAlphaShader boolean Read-only.
---@field replacement UIFont? The font that this one redirects to. A value that would form a cycle is replaced by null.
---@field sdfFontAsset SdfFont?
---@field sprite UISpriteData? Read-only.
---@field spriteName string
---@field symbols List<BMSymbol> Read-only.
---@field texHeight integer Read-only.
---@field texWidth integer Read-only.
---@field texture Texture? Read-only.
---@field uvRect Rect The UV rectangle to which the glyph coordinates refer.
UIFont = {}

---Draws a sprite of the font's atlas in place of these characters. Fonts of the packer have no atlas: for sprites in a text, use a UIRichlabel.
---@param sequence string Such as ":)".
---@param spriteName string
function UIFont:AddSymbol(sequence, spriteName) end

---Whether one of the two is the other or one of its replacements.
---@param a UIFont?
---@param b UIFont?
---@return boolean
function UIFont.CheckIfRelated(a, b) end

---@param sequence string The characters that a sprite replaces.
---@param createIfMissing boolean
---@return BMSymbol?
function UIFont:GetSymbol(sequence, createIfMissing) end

---Refreshes every label that uses this font.
function UIFont:MarkAsChanged() end

---The first symbol in list order that matches the text at this offset and has its sprite in the font's atlas.
---@param text string
---@param offset integer 0 is the first character.
---@param textLength integer That of the whole text.
---@return BMSymbol?
function UIFont:MatchSymbol(text, offset, textLength) end

---True when the other font is this one or in its chain of replacements.
---@param font UIFont?
---@return boolean
function UIFont:References(font) end

---@param sequence string
function UIFont:RemoveSymbol(sequence) end

---@param before string
---@param after string
function UIFont:RenameSymbol(before, after) end

---Whether the font's glyphs or one of its symbols are in this sprite.
---@param name string
---@return boolean
function UIFont:UsesSprite(name) end

---Forwards selected events to another object, even while this component is disabled or that object is hidden: to stop it, clear UIForwardEvents.target. To click a UIButton, set UIForwardEvents.onPress, not UIForwardEvents.onClick: the button then clicks even while its UIButton.isEnabled is false.
---@class UIForwardEvents : ScriptBehaviour
---@field onClick boolean
---@field onDoubleClick boolean
---@field onDrag boolean
---@field onDrop boolean
---@field onHover boolean
---@field onPress boolean
---@field onScroll boolean
---@field onSelect boolean
---@field onSubmit boolean
---@field target GameObject?
UIForwardEvents = {}

---Arranges its children in cells of equal size, at the start and on request.
---@class UIGrid : UIWidgetContainer
---@field animateSmoothly boolean
---@field arrangement UIGrid.Arrangement
---@field cellHeight number
---@field cellWidth number
---@field hideInactive boolean Inactive children get no cell.
---@field keepWithinPanel boolean Each Reposition then also moves the children back into the panel's clip region. In a UIScrollView this can leave a gap at the top: let UIGrid.onReposition call the list's InvalidateBounds() and RestrictWithinBounds(true) instead.
---@field maxPerLine integer 0 keeps all in one line.
---@field onCustomSort nil|fun(x: Transform, y: Transform): integer For the sorting Custom. Returns a number below 0 if the first child comes first, above 0 if the second does.
---@field onReposition nil|fun() Called at the end of each Reposition, such as after a child was dragged in or out. UIGrid.AddChild and UIGrid.RemoveChild do not call it.
---@field pivot UIWidget.Pivot The point of the grid that lies at the object's origin.
---@field repositionNow boolean Write-only. Schedules one UIGrid.Reposition for the next update. Remove children with PentoTools.Destroy, or a gap may stay.
---@field sorted boolean A legacy field of older layouts.
---@field sorting UIGrid.Sorting
UIGrid = {}

---@param call fun()
---@return function
function UIGrid.OnReposition(call) end

---Moves an object into the grid and arranges all children.
---@param child Transform?
function UIGrid:AddChild(child) end

---Moves the grid back into its panel's clip region, at once.
function UIGrid:ConstrainWithinPanel() end

---@param index integer 0 is the first cell.
---@return Transform?
function UIGrid:GetChild(index) end

---In the order of the cells.
---@return List<Transform>
function UIGrid:GetChildList() end

---0 for the first cell, -1 for an object that is not in the grid.
---@param child Transform
---@return integer
function UIGrid:GetIndex(child) end

---Looks for the panel again, after a change of the parent.
function UIGrid:Init() end

---Closes the gap of a child that is about to be removed. False when it is not in the grid.
---@param child Transform
---@return boolean
function UIGrid:RemoveChild(child) end

---Arranges the children now. To do so once after many changes, set UIGrid.repositionNow.
function UIGrid:Reposition() end

---Arranges these children in this order, until the next UIGrid.Reposition.
---@param children Transform[]
function UIGrid:ResetPosition(children) end

---Compares two children as UIGrid.onCustomSort does, by name.
---@param a Transform
---@param b Transform
---@return integer
function UIGrid.SortByName(a, b) end

---Compares two children as UIGrid.onCustomSort does, from left to right.
---@param a Transform
---@param b Transform
---@return integer
function UIGrid.SortHorizontal(a, b) end

---Compares two children as UIGrid.onCustomSort does, from top to bottom.
---@param a Transform
---@param b Transform
---@return integer
function UIGrid.SortVertical(a, b) end

---Switches and hooks through which the game and its scripts configure the toolkit. The UI resource manager binds the hooks once. Scripts may create an instance, which has no state.
---@class UIHelper : Object
---@field ForceOpenFrameCount integer Static. Free for scripts; the client does not read it.
---@field UIUseAsynDecode boolean Static. Images of atlases and icons are decoded on worker threads.
---@field debugCamera boolean Static. Whether the event camera of the main UI logs what is pressed.
---@field openDetailProfiler boolean Static. Free for scripts; the client does not read it.
---@field openInterceptChar boolean Static. Rich text logs each fallback to the dynamic font.
---@field openPanelProfiler boolean Static. Free for scripts; the client does not read it.
---@field openUIProfiler boolean Static. Free for scripts; the client does not read it.
---@field openUIRectProfiler boolean Static. Free for scripts; the client does not read it.
---@field openUIRichLabelProfiler boolean Static. Free for scripts; the client does not read it.
---@field openWindowSyn boolean Static. Windows open in groups, and only when fully loaded.
UIHelper = {}

---Does nothing, and neither does UIHelper.EndSample.
---@param content string?
---@param name string?
function UIHelper.BeginSample(content, name) end

---Does nothing.
function UIHelper.EndSample() end

---The screen position of the last pointer, or with a controller that of the hovered object.
---@return Vector2
function UIHelper.GetLastTouchPosition() end

---The native call stack, for logging what requested a resource.
---@return string
function UIHelper.GetStackTraceModelName() end

---@return UIHelper
function UIHelper.New() end

---Logs the functions of the script that have led here.
function UIHelper.PrintLuaStack() end

---Swaps the sprite for the normal, hovered, pressed and disabled states. To empty the button, disable UIImageButton.target: a cleared sprite gets its picture back with the next state.
---@class UIImageButton : ScriptBehaviour
---@field disabledSprite string After a change call UIImageButton.UpdateImage, also in OnWindowLoadCallback.
---@field hoverSprite string After a change call UIImageButton.UpdateImage, also in OnWindowLoadCallback.
---@field isEnabled boolean Whether the collider is enabled.
---@field normalSprite string After a change call UIImageButton.UpdateImage, also in OnWindowLoadCallback.
---@field pixelSnap boolean Resizes to the native size of each sprite that follows the first, unless the layout says "pixelSnap no".
---@field pressedSprite string After a change call UIImageButton.UpdateImage, also in OnWindowLoadCallback.
---@field target UISprite? Defaults to the first sprite on the object or its children.
UIImageButton = {}

---A state without a sprite name keeps the current sprite.
---@param sprite string
function UIImageButton:SetSprite(sprite) end

---Shows the sprite of the present state.
function UIImageButton:UpdateImage() end

---Makes a label an editable text field. The object needs a collider, so that the player can select it. While selected it takes keyboard and IME input, validates each character and reports every change. With an on-screen keyboard it moves the content out of the way.
---@class UIInput : ScriptBehaviour
---@field activeTextColor Color After a later change call UIInput.UpdateLabel.
---@field akeyboardtype integer Static. With 1, the keyboard is assumed to cover half the screen until it reports another height, which may be 0 while it opens.
---@field caret UITexture? Read-only.
---@field caretColor Color After a later change call UIInput.UpdateLabel.
---@field characterLimit integer 0 for no limit.
---@field current UIInput? Static. The input whose list UIInput.onChange or UIInput.onSubmit is running. Null in the functions that scripts register.
---@field cursorPosition integer The caret position, which is also the end of the selection: to select nothing, set UIInput.selectionStart too.
---@field defaultText string The placeholder shown while the field is empty.
---@field editBoxAlign UIInput.EditboxAlign Scripts may set it; it has no effect.
---@field hideInput boolean Keeps the selection when the on-screen keyboard opens, except in multi-line texts and for passwords.
---@field inputList List<UIInput> Static. Read-only. Every input that has started.
---@field inputShouldBeHidden boolean Read-only. Whether the selection stays when the on-screen keyboard opens. The keyboard itself looks the same.
---@field inputType UIInput.InputType To show or hide a password that is there already, call UIInput.UpdateLabel after the change. The button for it takes the caret from the field: to give it back, set UIInput.selectAllTextOnFocus to false and then UIInput.isSelected to true.
---@field isSelected boolean Whether it takes what the player types. Setting it selects or leaves the field.
---@field keyboardType UIInput.KeyboardType Scripts may set it; it has no effect.
---@field label UILabel? The label that shows the text. Its first text becomes the placeholder. One that later replaces another shows the text after UIInput.UpdateLabel.
---@field lastSelected UIInput? Static. The field that was left last.
---@field onChange List<EventDelegate> Scripts cannot make its elements.
---@field onChangeCallBack function? Called without arguments after every change, and after a character that was rejected.
---@field onReturnKey UIInput.OnReturnKey
---@field onSubmit List<EventDelegate> Scripts cannot make its elements.
---@field onValidate nil|fun(text: string, charIndex: integer, addedChar: integer): integer? Called for each character, in place of UIInput.validation, with the text before it, its position and its code. Returns the code to insert instead; 0 rejects the character.
---@field savedAs string? The preference key under which the text is saved. Passwords are never saved.
---@field selectAllTextOnFocus boolean On by default.
---@field selectOnTab GameObject? Selected by the tab key.
---@field selected boolean As UIInput.isSelected.
---@field selection UIInput? Static. The input that takes what the player types.
---@field selectionColor Color After a later change call UIInput.UpdateLabel.
---@field selectionEnd integer
---@field selectionStart integer
---@field startingText string As UIInput.defaultText.
---@field text string As UIInput.value.
---@field validation UIInput.Validation
---@field value string The text. Setting another one applies the validation and the limit, and calls UIInput.onChangeCallBack.
UIInput = {}

---@param call fun(text: string, charIndex: integer, addedChar: integer): integer?
---@return function
function UIInput.OnValidate(call) end

---The object, such as the window, that moves to bring the field just above the on-screen keyboard.
---@param obj GameObject?
function UIInput:BindInputMoveObj(obj) end

---Deletes the selection, or else the character before the caret.
function UIInput:DoBackspace() end

---The label's lower left corner in screen pixels.
---@return Vector2
function UIInput:GetInputPos() end

---The text before the selection, or before the caret.
---@return string
function UIInput:GetLeftText() end

---The text after the selection, or after the caret.
---@return string
function UIInput:GetRightText() end

---Empty without a selection.
---@return string
function UIInput:GetSelection() end

---Replaces the selection, subject to the character limit and validation.
---@param text string
function UIInput:Insert(text) end

---Takes the text that was saved under UIInput.savedAs. That happens by itself at the start.
function UIInput:LoadValue() end

---@param height string In screen pixels.
function UIInput:OnKeyboardChangeHeight(height) end

---Moves the content back and deselects the field.
function UIInput:OnKeyboardHide() end

function UIInput:RemoveFocus() end

---Saves the text under UIInput.savedAs. That happens by itself when the field is left.
function UIInput:SaveValue() end

---Sets UIInput.defaultText.
---@param holder string
function UIInput:SetHolderString(holder) end

---As if the return key had been pressed: calls the function in UIEventListener.on_submit of the field's object.
function UIInput:Submit() end

---Refreshes the label of every input, for example after fonts have changed.
function UIInput.UpdateAllInput() end

---Shows text, caret and selection again. Setting the text or the placeholder does that by itself.
function UIInput:UpdateLabel() end

---Applies the limit and validation to a whole text.
---@param text string
---@return string
function UIInput:Validate(text) end

---Lets a key press and click the object or, with the action Select, select a text field. It is ignored while the object's collider is disabled, and while a text field or an open list has the keys. All objects with the key react, also those behind another window: if Escape closes both, disable the binding of the lower one while the other is open. Escape also asks whether to leave the game, unless the package has "exitdialog no".
---@class UIKeyBinding : ScriptBehaviour
---@field action UIKeyBinding.Action
---@field keyCode KeyCode If the player chooses the key by pressing it, set it when the key goes up, or the same press clicks the button.
---@field modifier UIKeyBinding.Modifier
UIKeyBinding = {}

---Whether an enabled object has a binding for this key.
---@param key KeyCode
---@return boolean
function UIKeyBinding.IsBound(key) end

---Moves the selection between controls with keys or a controller. Each of the controls needs one. The keys also lead to controls behind an open window: disable the components there until it closes.
---@class UIKeyNavigation : ScriptBehaviour
---@field constraint UIKeyNavigation.Constraint
---@field current UIKeyNavigation? Static. Read-only. The hovered control.
---@field isColliderEnabled boolean Read-only.
---@field list BetterList_UIKeyNavigation Static. Read-only. The enabled instances.
---@field onClick GameObject? Selected after a click.
---@field onDown GameObject?
---@field onLeft GameObject?
---@field onRight GameObject?
---@field onTab GameObject?
---@field onUp GameObject?
---@field startsSelected boolean Selects the control each time it appears. If the selected control is hidden, the keys lead nowhere until another one is selected, with UICamera.selectedObject.
UIKeyNavigation = {}

---The nearest control within 45 degrees of this local direction.
---@param myDir Vector3
---@return GameObject?
function UIKeyNavigation:Get(myDir) end

---The nearest control within 45 degrees of this local direction. The factors x and y weight the distance per axis.
---@param myDir Vector3
---@param x number
---@param y number
---@return GameObject?
function UIKeyNavigation:Get(myDir, x, y) end

---The control to which this key leads, or null.
---@return GameObject?
function UIKeyNavigation:GetDown() end

---The control to which this key leads, or null.
---@return GameObject?
function UIKeyNavigation:GetLeft() end

---The control to which this key leads, or null.
---@return GameObject?
function UIKeyNavigation:GetRight() end

---The control to which this key leads, or null.
---@return GameObject?
function UIKeyNavigation:GetUp() end

---Draws text. A setting that changes here wraps the text again into the label's rectangle (UILabel.ProcessText); PentoText prints the result when the panel asks for the label's geometry.
---@class UILabel : UIWidget
---@field Blink boolean The label's colour is added to that of colour codes and bitmap glyphs instead of multiplying it. A clone does not blink.
---@field FontName string A font of the package's folder "gui/Font", without suffix, such as "semibold". The default font is used where it is missing.
---@field ForceDefaultFontName string Static. A non-empty name permanently replaces the default font in labels that scripts make, but not in those of layouts. It also replaces "semibold" in rich text, which is invisible unless the package has both NAME and NAME_sdf. Set it at the top of "main.lua": the client makes some labels in advance, and those keep the old one.
---@field alignment PentoText.Alignment Automatic follows the pivot.
---@field ambigiousFont EngineObject? Either kind of font.
---@field applyGradient boolean
---@field bitmapFont UIFont? The SDF or art font in use; null while the label uses a dynamic font. A label of a window has it from "OnWindowDisplay" on.
---@field defaultFontPrefix string Static. Read-only.
---@field defaultFontSize integer Read-only.
---@field dirty boolean When the label starts, it stays hidden until the widgets that appear with it are loaded. A window that waits for them itself clears this.
---@field drawingDimensions Vector4 Read-only.
---@field effectColor Color
---@field effectDistance Vector2 The shadow's offset to the right and down, in units, and the offset of the copies that form an outline.
---@field effectOutlineDilate number The outline's thickness for OutlineAndShadow. Only for SDF fonts.
---@field effectStyle UILabel.Effect
---@field effectUnderlayDilate number The shadow's weight. Only for SDF fonts.
---@field effectiveSpacingX number Read-only.
---@field effectiveSpacingY number Read-only.
---@field floatSpacingX number
---@field floatSpacingY number
---@field fontSize integer In UI units, up to 256.
---@field fontStyle FontStyle
---@field gradientBottom Color
---@field gradientTop Color
---@field isAnchoredHorizontally boolean Read-only.
---@field isAnchoredVertically boolean Read-only.
---@field keepCharactorLine boolean Wrapping may insert line feeds. Otherwise they only replace spaces, and indices into the text stay valid.
---@field keepCrispWhenShrunk UILabel.Crispness
---@field localCorners Array<Vector3> Read-only.
---@field localSize Vector2 Read-only.
---@field mEffectDistance Vector2 Set UILabel.effectDistance instead, which also draws the text again.
---@field mEffectOutlineDilate number Set UILabel.effectOutlineDilate and UILabel.effectUnderlayDilate instead, which also draw the text again.
---@field mEffectUnderlayDilate number Set UILabel.effectOutlineDilate and UILabel.effectUnderlayDilate instead, which also draw the text again.
---@field mFontName string Set UILabel.FontName instead, which also loads the font.
---@field material Material?
---@field maxLineCount integer 0 for no limit. A change can give a label that shrinks its text the size of that text: set the label's size afterwards.
---@field multiLine boolean False is a UILabel.maxLineCount of 1, and can change the size as that does.
---@field overflowMethod UILabel.Overflow
---@field printedSize Vector2 Read-only. The width and height of the printed text.
---@field processedText string Read-only. The text as it is printed, with its codes in square brackets. Where a line wraps, a line feed replaces the space. A text with a Chinese character wraps after any character, without a line feed unless UILabel.keepCharactorLine is set. Indices count characters, while Lua's "find" counts bytes.
---@field quadsPerCharacter integer Read-only. An estimate of the quads per character; UILabel.Copies has the actual number.
---@field sStaticFont Font? Static. The dynamic font of the default name.
---@field spacingX integer Units between two letters, in addition to the font's own; below 0 moves them together. With an SDF or art font they grow with the letters: an SDF font has these at size 24.
---@field spacingY integer Units added to the height of each line, also of the last one. With an SDF or art font they grow with the letters: an SDF font has these at size 24.
---@field supportEncoding boolean The text may contain codes in square brackets. Turn it off for what players have typed.
---@field symbolStyle PentoText.SymbolStyle
---@field text string May contain codes in square brackets: see "Windows" in "packages.md".
---@field trueTypeFont Font?
---@field useArtFont boolean Uses the bitmap font of the label's name, which is in "gui/Font/NAME_bitmap", if there is one. Characters that it lacks are left out, such as the point in a price. A font that a script has given the label stays.
---@field useBitmapFont boolean Whether the SDF font of the name is drawn. Each new text chooses again: the SDF font if that has all its characters, otherwise the dynamic font.
---@field useFloatSpacing boolean Uses UILabel.floatSpacingX and UILabel.floatSpacingY in place of UILabel.spacingX and UILabel.spacingY.
---@field worldCorners Array<Vector3> Read-only.
UILabel = {}

---Makes the label as large as its text, which then only breaks where it has line breaks.
function UILabel:AssumeNaturalSize() end

---The start index of the longest suffix that fits on one line of this label. Markup counts as text.
---@param text string
---@return integer
function UILabel:CalculateOffsetToFit(text) end

---Moves the loaded font objects under the active UI root.
function UILabel.ChangeFontParent() end

---An empty label in the default font, at depth 0. It grows with its text: for lines of a given width, first set UILabel.overflowMethod to 3, and then the width.
---@param parent GameObject
---@return UILabel
function UILabel.Create(parent) end

---A label above the parent's other widgets. It grows with its text: for lines of a given width, first set UILabel.overflowMethod to 3, and then the width.
---@param parent GameObject
---@param text string
---@param size integer The font size, in UI units.
---@return UILabel
function UILabel.Create(parent, text, size) end

---A label above the parent's other widgets. It grows with its text: for lines of a given width, first set UILabel.overflowMethod to 3, and then the width.
---@param parent GameObject
---@param text string
---@param size integer The font size, in UI units.
---@param fontName string? As UILabel.FontName; null for the default font.
---@return UILabel
function UILabel.Create(parent, text, size, fontName) end

---The caret position nearest to a point: 0 is before the first character of UILabel.processedText. For the character itself, call UILabel.GetCharacterIndexAtPosition.
---@param worldPos Vector3
---@return integer
function UILabel:GetCharacterIndex(worldPos) end

---The caret position nearest to a point: 0 is before the first character of UILabel.processedText. For the character itself, call UILabel.GetCharacterIndexAtPosition.
---@param localPos Vector2
---@return integer
function UILabel:GetCharacterIndex(localPos) end

---Where Up, Down, Home or End takes the caret. Other keys leave it.
---@param currentIndex integer
---@param key KeyCode
---@return integer
function UILabel:GetCharacterIndex(currentIndex, key) end

---The character at a point, as an index into UILabel.processedText; 0 is the first.
---@param worldPos Vector3
---@param precise boolean True gives -1 outside the text, also for an empty label. False gives the nearest caret position instead.
---@return integer
function UILabel:GetCharacterIndexAtPosition(worldPos, precise) end

---The character at a point, as an index into UILabel.processedText; 0 is the first.
---@param localPos Vector2
---@param precise boolean True gives -1 outside the text, also for an empty label. False gives the nearest caret position instead.
---@return integer
function UILabel:GetCharacterIndexAtPosition(localPos, precise) end

---The midpoints of the left, top, right and bottom side, in world space or in the given transform's. The next call may reuse the array.
---@param relativeTo Transform?
---@return Array<Vector3>
function UILabel:GetSides(relativeTo) end

---The target of the link that contains this character.
---@param characterIndex integer An index into UILabel.processedText; 0 is the first.
---@return string?
function UILabel:GetUrlAtCharacterIndex(characterIndex) end

---The target of the link "[url=TARGET]" under a point, such as UICamera.lastWorldPosition; null beside a link.
---@param worldPos Vector3
---@return string?
function UILabel:GetUrlAtPosition(worldPos) end

---The target of the link "[url=TARGET]" under a point, such as UICamera.lastWorldPosition; null beside a link.
---@param localPos Vector2
---@return string?
function UILabel:GetUrlAtPosition(localPos) end

---@param characterIndex integer An index into UILabel.processedText; 0 is the first.
---@return string?
function UILabel:GetWordAtCharacterIndex(characterIndex) end

---The word under a point, such as UICamera.lastWorldPosition; null beside the text.
---@param worldPos Vector3
---@return string?
function UILabel:GetWordAtPosition(worldPos) end

---The word under a point, such as UICamera.lastWorldPosition; null beside the text.
---@param localPos Vector2
---@return string?
function UILabel:GetWordAtPosition(localPos) end

---Snaps the label to whole pixels. With ShrinkContent or ClampContent it also grows until its text needs no wrapping. To make it smaller too, call UILabel.AssumeNaturalSize.
function UILabel:MakePixelPerfect() end

function UILabel:MarkAsChanged() end

---Chooses the material and lays out the text again. The label's own settings do that themselves.
function UILabel:MarkMatDirty() end

---Shows the value of UIProgressBar.current in percent. A script sets that before the call.
function UILabel:SetCurrentPercent() end

---Shows the value of UIProgressBar.current with two decimals. A script sets that before the call.
function UILabel:SetCurrentProgress() end

---Shows the selected item of the popup list that is open or whose change callback is running.
function UILabel:SetCurrentSelection() end

---Gives all text of a dynamic font a shadow, offset by this many units to the right and down.
---@param fontName string
---@param offset number
function UILabel.SetFontShadow(fontName, offset) end

---Has a dynamic font rasterise the label's text. Older scripts call it before they wrap or measure, which needs no preparation.
function UILabel:UpdatePentoText() end

---Breaks a text into lines as this label would. False when UILabel.maxLineCount cuts some of it off.
---@param text string
---@param final any A placeholder for a further result.
---@return boolean
---@return string final
function UILabel:Wrap(text, final) end

---Breaks a text into lines as this label would. False when it does not fit.
---@param text string
---@param final any A placeholder for a further result.
---@param height integer Units, in place of the label's own height.
---@return boolean
---@return string final
function UILabel:Wrap(text, final, height) end

---Layout corrections and shader settings for SDF text. The configuration may override the corrections; fonts are built for the defaults here.
---@class UILabelSDFExt : Object
---@field Default_ColorMask integer Constant.
---@field Default_FaceColor Color32 Static. Read-only.
---@field Default_FaceDilate integer Constant.
---@field Default_GradientScale integer Constant.
---@field Default_OutlineColor Color Static. Read-only.
---@field Default_OutlineSoftness integer Constant.
---@field Default_OutlineWidth integer Constant.
---@field Default_PerspectiveFilter integer Constant.
---@field Default_ScaleRatio_A integer Constant.
---@field Default_ScaleRatio_C integer Constant.
---@field Default_ScaleX integer Constant.
---@field Default_ScaleY integer Constant.
---@field Default_StencilComp integer Constant.
---@field Default_StencilID integer Constant.
---@field Default_StencilOp integer Constant.
---@field Default_StencilReadMask integer Constant.
---@field Default_StencilWriteMask integer Constant.
---@field Default_TextureHeight integer Constant.
---@field Default_TextureWidth integer Constant.
---@field Default_UnderlayColor Color Static. Read-only.
---@field Default_UnderlayDilate integer Constant.
---@field Default_UnderlayOffsetX integer Constant.
---@field Default_UnderlayOffsetY integer Constant.
---@field Default_UnderlaySoftness integer Constant.
---@field Default_WeightBold integer Constant.
---@field Default_WeightNormal integer Constant.
---@field ID_ColorMask string Static.
---@field ID_FaceColor string Static.
---@field ID_GradientScale string Static.
---@field ID_MainTex string Static.
---@field ID_OutlineColor string Static.
---@field ID_OutlineSoftness string Static.
---@field ID_OutlineWidth string Static.
---@field ID_PerspectiveScaleCorrection string Static.
---@field ID_Stencil string Static.
---@field ID_StencilComp string Static.
---@field ID_StencilOp string Static.
---@field ID_StencilReadMask string Static.
---@field ID_StencilWriteMask string Static.
---@field ID_TextureHeight string Static.
---@field ID_TextureWidth string Static.
---@field ID_UnderlayColor string Static.
---@field ID_UnderlayDilate string Static.
---@field ID_UnderlayOffsetX string Static.
---@field ID_UnderlayOffsetY string Static.
---@field ID_UnderlaySoftness string Static.
---@field ID_WeightBold string Static.
---@field ID_WeightNormal string Static.
---@field advanceCorrection number Static.
---@field baselineCorrection number Static. Scales the distance from the top of the line to the baseline.
---@field defaultFontShaderName string Static. Read-only.
---@field defaultFontSize integer Static. Scripts may set it; it has no effect.
---@field effect_advance number Static. Scales the advance of letters that have an effect.
---@field enableSDFExtGlobally boolean Static. Scripts may set it; it has no effect.
---@field enableShaderFontStyleGlobally boolean Static. Scripts may set it; it has no effect.
---@field isInitialized boolean Static.
---@field m_clamp integer Static. Scripts may set it; it has no effect.
---@field padding integer Static. Scripts may set it; it has no effect.
---@field runtimeWeightBold number Static.
---@field runtimeWeightNormal number Static. Scripts may set it; it has no effect.
---@field sdfFontAssetSuffix string Static. Read-only.
---@field sdfFontSuffix string Static. Read-only.
---@field sdfMatSuffix string Static. Read-only.
---@field sdfOutlinePrefix string Static. Read-only.
---@field sdfShaderEtyma string Static. Read-only.
---@field sdfSpaceMultiplier number Static.
---@field sdfTexSuffix string Static. Read-only.
---@field sdfUnderlayPrefix string Static. Read-only.
---@field uv2ScaleCorrection number Static.
UILabelSDFExt = {}

---Looks up the shader property ids, once.
---@param force? boolean
function UILabelSDFExt.GetShaderPropertyIDs(force) end

---Takes outline and shadow off an SDF font's material.
---@param mat Material?
function UILabelSDFExt.InitSDFMat(mat) end

---@param mat Material?
---@return boolean
function UILabelSDFExt.IsSDFMat(mat) end

---Makes every label look up the font of its name again. To give one another font, set UILabel.FontName.
function UILabelSDFExt.SwitchFont() end

---A polyline whose segments are each textured with the same atlas sprite. It begins with two points: call UILine.ClearPos before adding others. Give it a picture with AtlasName and then spriteName. In a panel that clips, its width and height must cover its points, or it may vanish.
---@class UILine : UISprite
---@field lineWidth integer In units.
---@field posList List<Vector3>|Vector3[] In the widget's local space. After a change call UIWidget.MarkAsChanged.
UILine = {}

---@param pos Vector3 In the widget's local space.
function UILine:Add(pos) end

function UILine:ClearPos() end

---A line without a picture, at depth 0.
---@param parent GameObject?
---@return UILine
function UILine.Create(parent) end

---An ordinary sprite, also when called on another class. It has no picture and depth 0: set UISprite.AtlasName and then UISprite.spriteName.
---@param name string The object's name.
---@param parent GameObject?
---@return UISprite
function UILine.Create(name, parent) end

---An ordinary sprite above the parent's other widgets. It takes its picture's own size when the atlas has loaded: turn UISprite.PerfectAfterLoad off to set another. Null without a parent.
---@param name string The object's name.
---@param parent GameObject?
---@param atlas string Its name in "gui/Atlas".
---@param sprite string
---@return UISprite?
function UILine.Create(name, parent, atlas, sprite) end

---Call UIWidget.MarkAsChanged afterwards, which draws the line again.
---@param index integer 0 is the first point.
function UILine:Remove(index) end

---What the player sees while the client loads. A script of the package draws it: this calls the script's functions by name, animates the progress bar, looks up localized texts, and closes the view when the game appears.
---@class UILoadPanel : ScriptBehaviour
---@field Instance UILoadPanel Static. Read-only.
---@field IsProcessEnd boolean The bar has stopped.
---@field IsShowComplete boolean Always true for scripts, also when the view has closed.
UILoadPanel = {}

function UILoadPanel:CloseSimpletipsPanel() end

---Closes the view. This object stays, and UILoadPanel.OpenView shows it again.
function UILoadPanel:Destroy() end

---Destroys the object after this frame's late updates. Until then it is alive and can still be reparented.
---@param target EngineObject?
function UILoadPanel.Destroy(target) end

---Shows the host's busy indicator.
function UILoadPanel:Init() end

---Does nothing.
function UILoadPanel:InitProcessBarStep() end

---Called by the client at its start, and by a game that shows the view again. Fails while it is open.
function UILoadPanel:OpenView() end

---Replaces the text by that of the key in the global table for the player's language, such as "LoadingModule_en". The file "PlatformLoadingView.lua" fills this table. Without the key the text stays.
---@param key string
---@param text string
---@return string text
function UILoadPanel:ReadLoadingModuleString(key, text) end

---Draws the bar at 0. Its next step goes on from where it was.
function UILoadPanel:ResetProcessbar() end

---Restarts the update. Does nothing unless it has failed.
function UILoadPanel:RestartResUpdate() end

---Does nothing.
function UILoadPanel:SetDownLoadFinishProcessBarStep() end

---The bar's target, from 0 to 1. The bar approaches it in steps and never moves back.
---@param value number
function UILoadPanel:SetProcess(value) end

---Asks the player before a download.
---@param isShow boolean False hides the question.
---@param size integer Bytes to download.
---@param callback nil|fun(obj: boolean) Gets the answer, which the view's script gives to UpdateRes.Confirm.
function UILoadPanel:ShowConfirmUpdateButton(isShow, size, callback) end

---An error, with a button that tries again; an empty text clears it.
---@param text string
function UILoadPanel:ShowErrTips(text) end

---A button that opens the page of the new client.
---@param isShow boolean
---@param isForce boolean
function UILoadPanel:ShowForceUpdateButton(isShow, isForce) end

---Shows or hides the host's busy indicator.
---@param show boolean
function UILoadPanel:ShowLoadCircle(show) end

---The line of details in the default view.
---@param text string
function UILoadPanel:ShowSimpleTipsPanel(text) end

---As UILoadPanel.ShowTopTips.
---@param text string
function UILoadPanel:ShowTips(text) end

---The status text.
---@param text string
function UILoadPanel:ShowTopTips(text) end

---The line of details.
---@param text string
function UILoadPanel:ShowUpdateTips(text) end

---Does nothing.
function UILoadPanel:UnshowViewBg() end

---Asks the player to get the new client. An open view asks with buttons, and stays open after a "No": UILoadPanel.Destroy closes it. If the view is closed, a dialog asks, and the game stands still until the answer.
---@param isForce boolean Leaves out the view's button "No". The dialog always has one.
function UILoadPanel:popUpdateAlertView(isForce) end

---Sizes an orthographic camera to one unit per screen pixel, for a UI without a scaling root.
---@class UIOrthoCamera : ScriptBehaviour
UIOrthoCamera = {}

---Batches and draws the widgets below it in depth order, with as few draw calls as that order allows, and optionally clips them. Widget changes reach the screen only through UIPanel.UpdatePanel. Add it to an object of PentoTools.AddChild(window): one of GameObject.Create is on layer 0, which the UI's camera does not see. Then raise its depth above the window's.
---@class UIPanel : UIRect
---@field IsRemoveWidgetHitRebuild boolean Removing a widget rebuilds all batches.
---@field alpha number From 0, which is invisible, to 1. The rows of a list in a window's source take the alpha of the UIWidget on its object instead.
---@field alwaysOnScreen boolean Draws the widgets also where the camera does not seem to see them. For a panel that does not clip.
---@field anchorOffset boolean Without a clip region, anchors to this panel include its position.
---@field bFoundDCDirtyInPanelUpdate boolean Read-only. The last update changed what is drawn.
---@field bMustTrimBuffer boolean Scripts may set it; it has no effect, since meshes never hold unused vertices.
---@field baseClipRegion Vector4 The centre and the size: x, y, width, height, in the panel's space.
---@field calculateAlphaType UIPanel.CalculateAlphaType
---@field canBeAnchored boolean Read-only. A panel's anchors position its clip region, not its object.
---@field clipCount integer Read-only. The number of regions that clip the widgets: the panel's own and those of its parents.
---@field clipOffset Vector2 Moves the clip region, as scrolling does.
---@field clipSoftness Vector2 The width in units over which SoftClip fades the edges, for the sides and for top and bottom.
---@field clipTexture Texture? The mask for Clipping.TextureMask.
---@field clipping UIDrawCall.Clipping Set it together with UIPanel.baseClipRegion.
---@field cullWhileDragging boolean When false, widgets outside the clip region are not culled while the content is dragged.
---@field depth integer The panel with the higher depth covers the other.
---@field drawBB boolean For debugging: logs the result of each UIPanel.GetBoundingBox call.
---@field drawCallCount integer Read-only.
---@field drawCallOffset Vector3 Read-only. At an odd screen size the centre falls inside a pixel; this half-pixel offset keeps edges sharp.
---@field finalClipRegion Vector4 Read-only. Centre and size including the scroll offset; the whole view if UIPanel.clipping is None.
---@field generateNormals boolean For lit shaders.
---@field halfPixelOffset boolean Read-only. Whether the graphics API needs a half-pixel offset; ours does not.
---@field hasClipping boolean Read-only.
---@field hasCumulativeClipping boolean Read-only.
---@field height number Read-only.
---@field localCorners Array<Vector3> Read-only.
---@field nextUnusedDepth integer Read-only. The highest widget depth plus one.
---@field onClipMove nil|fun(panel: UIPanel) Called when the clip region has moved or changed its size.
---@field onGeometryUpdated nil|fun() Raised after an update in which a widget's geometry changed.
---@field parentPanel UIPanel? Read-only. The nearest parent panel, whose clip region also clips this panel's widgets.
---@field rebuildBoundingBox boolean Measures what it draws, also while UIDrawCall.useConstBounds is set.
---@field renderQueue UIPanel.RenderQueue
---@field showInPanelTool boolean Only for editor tools.
---@field softBorderPadding boolean Constrained content is kept out of the soft border.
---@field sortingOrder integer Comes before the depth: a higher one is drawn later, also among scene objects.
---@field startingRenderQueue integer
---@field usedForUI boolean Read-only. A UI camera renders it; otherwise it is placed in the world.
---@field widgetListChanged boolean Widgets were added or removed since the last update. For scripts: the client does not read it.
---@field widgetsAreStatic boolean Widget movement is not tracked.
---@field width number Read-only.
UIPanel = {}

---@param call fun(panel: UIPanel)
---@return function
function UIPanel.OnClippingMoved(call) end

---@param call fun()
---@return function
function UIPanel.OnGeometryUpdated(call) end

---Widgets find their panel by themselves. This adds one that is in no panel yet.
---@param w UIWidget
function UIPanel:AddWidget(w) end

---Whether the widget is in this panel, which need not clip, or in a clipped panel inside it.
---@param w UIWidget?
---@return boolean
function UIPanel:Affects(w) end

---The offset that moves content with these corners into the clip region, or makes it cover the region if it is larger.
---@param min Vector2
---@param max Vector2
---@return Vector3
function UIPanel:CalculateConstrainOffset(min, max) end

---By depth, then in creation order.
---@param a UIPanel?
---@param b UIPanel?
---@return integer
function UIPanel.CompareFunc(a, b) end

---Moves the target so that its bounds, in panel space, lie in the clip region. False when they already do.
---@param target Transform
---@param targetBounds Bounds
---@param immediate boolean False moves it with a spring.
---@return boolean
---@return Bounds targetBounds
function UIPanel:ConstrainTargetToBounds(target, targetBounds, immediate) end

---Moves the target so that its widgets lie in the clip region. False when they already do.
---@param target Transform
---@param immediate boolean False moves it with a spring.
---@return boolean
function UIPanel:ConstrainTargetToBounds(target, immediate) end

---Creates a panel on a new child of the parent. It lies behind all windows until its UIPanel.depth is raised.
---@param parent GameObject?
---@return UIPanel
function UIPanel.Create(parent) end

---The nearest panel on the object or its parents. Optionally adds one to the root object if there is none.
---@param trans Transform
---@param createIfMissing? boolean
---@return UIPanel?
function UIPanel.Find(trans, createIfMissing) end

---Includes this panel and all its descendants. 0 until they have been drawn.
---@return integer
function UIPanel:GetAllChildrenDrawCallCount() end

---The world bounds of all drawn geometry, excluding models and effects under a UIDepthHelper.
---@return Bounds
function UIPanel:GetBoundingBox() end

---The midpoints of the left, top, right and bottom side, in world space or in the given transform's. The next call may reuse the array.
---@param relativeTo Transform?
---@return Array<Vector3>
function UIPanel:GetSides(relativeTo) end

---In the panel's units.
---@return Vector2
function UIPanel:GetViewSize() end

---The size of the screen in the panel's units.
---@return Vector2
function UIPanel:GetWindowSize() end

---Whether the rectangle with these world corners overlaps the clip region.
---@param a Vector3
---@param b Vector3
---@param c Vector3
---@param d Vector3
---@return boolean
function UIPanel:IsVisible(a, b, c, d) end

---Whether the widget overlaps the clip regions of this panel and of all its parents.
---@param w UIWidget
---@return boolean
function UIPanel:IsVisible(w) end

---Call it after giving the object another parent, so that the panel above clips this panel's widgets too.
function UIPanel:ParentHasChanged() end

---Does nothing: batches are kept up to date automatically. Older scripts call it.
function UIPanel:RebuildAllDrawCalls() end

---Has all draw calls refilled.
function UIPanel:SetDirty() end

---Moves the panel's object and resizes the clip region to this rectangle. A list stays scrolled: to show its start, call its MoveToMin or ResetPosition afterwards, and leave UIPanel.clipOffset as it is.
---@param x number The left side, in the parent's space.
---@param y number The lower side.
---@param width number
---@param height number
function UIPanel:SetRect(x, y, width, height) end

---For when many depths or materials have changed without notifying the panel.
function UIPanel:SortWidgets() end

---Call once per frame, after everything has moved and before rendering.
function UIPanel.UpdatePanel() end

---Plays an animation clip, forward or in reverse, on a UI event.
---@class UIPlayAnimation : EventPlayer
---@field animator Animator? Used instead of UIPlayAnimation.target if set.
---@field clearSelection boolean Deselects this object when the clip plays.
---@field clipName string Empty plays the target's default clip.
---@field current UIPlayAnimation? Static. The one whose callbacks are running.
---@field dragHighlight boolean Also plays while something else is dragged over the object.
---@field dualState boolean Read-only. True for OnPress and OnHover only, although OnSelect and OnActivate also play in reverse when the event ends.
---@field target Animation? If neither this nor an animator is set, the first one on the object or its children is used. Set one, if the clip is to play in the frame in which this component was added.
UIPlayAnimation = {}

---@param forward boolean False plays against EventPlayer.playDirection.
function UIPlayAnimation:Play(forward) end

---Plays in the direction of EventPlayer.playDirection.
function UIPlayAnimation:Play() end

---Plays in the direction of EventPlayer.playDirection.
function UIPlayAnimation:PlayForward() end

---Plays against EventPlayer.playDirection.
function UIPlayAnimation:PlayReverse() end

---Plays a sound on a UI event. Its volume is also that of PentoTools.soundVolume; soundManager's settings do not apply.
---@class UIPlaySound : ScriptBehaviour
---@field audioClip AudioClip? For a script to set, with SyncResLoader.LoadBundle: a window does not load the clip that its layout names.
---@field canPlay boolean Read-only. A disabled button is silent.
---@field pitch number
---@field trigger UIPlaySound.Trigger
---@field volume number
UIPlaySound = {}

function UIPlaySound:Play() end

---Plays an object's tweens, forward or in reverse, on a UI event. A new tween also plays at once, unless a script sets its Enabled to false, or its lines in the window's source say enabled no.
---@class UIPlayTween : EventPlayer
---@field current UIPlayTween? Static. The one whose callbacks are running.
---@field includeChildren boolean
---@field resetIfDisabled boolean Restarts only the tweens that are not running.
---@field tweenGroup integer Only the tweeners of this group play.
---@field tweenTarget GameObject? Defaults to this object.
UIPlayTween = {}

---@param forward boolean False plays against EventPlayer.playDirection.
function UIPlayTween:Play(forward) end

---Plays in the direction of EventPlayer.playDirection.
function UIPlayTween:Play() end

---Flat-coloured triangles. Their place among the other widgets is that of their depth, but panels do not clip them.
---@class UIPolygon : UIWidget
---@field ResLoadCallback function? Never called, since it loads nothing.
UIPolygon = {}

---Every three points make a triangle; leftover points are ignored. Logs an error and returns null for fewer than three.
---@param parent GameObject?
---@param points Vector2[] Units from the object's centre.
---@return UIPolygon?
function UIPolygon.Create(parent, points) end

---Every three points make a triangle; leftover points are ignored. Logs an error and returns null for fewer than three.
---@param parent GameObject?
---@param points Vector2[] Units from the object's centre.
---@return UIPolygon?
function UIPolygon.Create(parent, points) end

---An invisible widget 100 units wide and high, at depth 0, for touches and for what is anchored to it. Touches need a BoxCollider with a Size, which is 1 unit at first, and a greater UIWidget.depth than that of the window's page.
---@param parent GameObject?
---@return UIWidget
function UIPolygon.Create(parent) end

---Lets it be touched, within its shape only. A UIEventListener tells of the touches.
function UIPolygon:EnableCollider() end

---An arbitrary quad, textured with an atlas sprite or filled with the widget's colour.
---@class UIPolygon2 : UIWidget
---@field ResLoadCallback function? Called without arguments when the atlas has loaded.
UIPolygon2 = {}

---A shape without a picture until UIPolygon2.SetRes. Null for fewer than three points. Only a shape of exactly four is drawn.
---@param name string The object's name.
---@param parent GameObject?
---@param points Vector2[] Units from the object's centre, from the picture's lower left corner to the upper left, upper right and lower right.
---@return UIPolygon2?
function UIPolygon2.Create(name, parent, points) end

---A shape without a picture until UIPolygon2.SetRes. Null for fewer than three points. Only a shape of exactly four is drawn.
---@param name string The object's name.
---@param parent GameObject?
---@param points Vector2[] Units from the object's centre, from the picture's lower left corner to the upper left, upper right and lower right.
---@return UIPolygon2?
function UIPolygon2.Create(name, parent, points) end

---An invisible widget 100 units wide and high, at depth 0, for touches and for what is anchored to it. Touches need a BoxCollider with a Size, which is 1 unit at first, and a greater UIWidget.depth than that of the window's page.
---@param parent GameObject?
---@return UIWidget
function UIPolygon2.Create(parent) end

---The shape is hidden until its atlas has loaded.
---@param atlasName string Its name in "gui/Atlas".
---@param spriteName string
function UIPolygon2:SetRes(atlasName, spriteName) end

---A drop-down list: it opens its items next to the control and keeps the selected one.
---@class UIPopupList : UIWidgetContainer
---@field activeFontScale number Read-only. The font size relative to the bitmap font's native size.
---@field activeFontSize integer Read-only.
---@field alignment PentoText.Alignment
---@field ambigiousFont EngineObject? The dynamic or bitmap font.
---@field atlas UIAtlas? For the list's background and highlight. The list does not open without one. A sprite of the window has its atlas from "OnWindowDisplay" on.
---@field backgroundColor Color
---@field backgroundSprite string
---@field bitmapFont UIFont?
---@field current UIPopupList? Static. The open one, or the one whose callbacks are running.
---@field data any Read-only. The UIPopupList.itemData of the selected item.
---@field eventReceiver GameObject? A legacy field of older layouts.
---@field font UIFont? A legacy field of older layouts.
---@field fontSize integer
---@field fontStyle FontStyle
---@field functionName string A legacy field of older layouts.
---@field highlightColor Color
---@field highlightSprite string
---@field isAnimated boolean
---@field isColliderEnabled boolean Read-only.
---@field isLocalized boolean The items are localisation keys.
---@field isOpen boolean Static. Read-only. When Escape closes a list or leaves a text field, the script's "update" of that frame still finds this true, or UIInput.selection set. Ask both before Escape closes a window.
---@field isValid boolean Read-only. A font is set; otherwise the items use the default font.
---@field itemData List<any>|any[] A script value for each item.
---@field items List<string>|string[] At the start the first one is selected. If they come later, set UIPopupList.value too.
---@field onChange List<EventDelegate> Scripts cannot make its elements.
---@field onSelectionChange nil|fun(value: string?) Called with the selected item, at the start and at each change.
---@field openOn UIPopupList.OpenOn
---@field padding Vector2 The padding around each item.
---@field position UIPopupList.Position Auto opens the list below the control, or above it where there is more room. A list that fits on neither side reaches beyond the screen: put a control with many items near the upper or the lower edge.
---@field selection string?
---@field source GameObject? The object that opened the list. The list closes when the selection leaves it.
---@field textColor Color
---@field textLabel UILabel? Shows the selected item. Read at the start.
---@field textScale number A legacy field of older layouts.
---@field trueTypeFont Font?
---@field value string? The selected item, not localised. Null selects none, without callbacks.
UIPopupList = {}

---@param call fun(value: string?)
---@return function
function UIPopupList.LegacyEvent(call) end

---@param text string
function UIPopupList:AddItem(text) end

---@param text string
---@param data any Any value for scripts: UIPopupList.data gives it back while the item is selected.
function UIPopupList:AddItem(text, data) end

---Removes all items. The selected one stays in UIPopupList.value.
function UIPopupList:Clear() end

---Closes the list that is open.
function UIPopupList.Close() end

function UIPopupList:CloseSelf() end

---Removes the first item with this text.
---@param text string
function UIPopupList:RemoveItem(text) end

---Removes the first item that was added with this value.
---@param data any
function UIPopupList:RemoveItemByData(data) end

---Opens the list. Does nothing without UIPopupList.items or without an UIPopupList.atlas.
function UIPopupList:Show() end

---Nested time samples, summed by title. Its functions do nothing, so the client takes none.
---@class UIProfiler : Object
UIProfiler = {}

---@param s string?
function UIProfiler.Begin(s) end

---@param msg string?
function UIProfiler.BeginSample(msg) end

function UIProfiler.End() end

function UIProfiler.EndSample() end

---@return UIProfiler
function UIProfiler.New() end

---One sample. Its properties, in their order, are what the timing reports contain.
---@class UIProfiler.ProfilerInfo : Object
---@field Title string
---@field UseCount integer
---@field cpuUsed number Milliseconds.
UIProfiler.ProfilerInfo = {}

---@return UIProfiler.ProfilerInfo
function UIProfiler.ProfilerInfo.New() end

---Shows a value from 0 to 1 as the filled part of a widget and the position of a thumb.
---@class UIProgressBar : UIWidgetContainer
---@field ValueChangeEvent function? Called for every change of the exact value, even within one step.
---@field alpha number The alpha of all parts. Their colliders are disabled while they are transparent, but not one on the slider's own object, as in a packed window: to hide a slider, set that object's Active to false.
---@field backgroundWidget UIWidget? The track. If it has a collider, the player of a slider can press it.
---@field cachedCamera Camera? Read-only.
---@field cachedTransform Transform Read-only.
---@field current UIProgressBar? Static. The bar whose UIProgressBar.onChange list is running. Null in the functions that scripts register.
---@field fillDirection UIProgressBar.FillDirection
---@field foregroundWidget UIWidget? The filling, which is drawn up to the value. The player can drag that of a scroll bar if it has a collider.
---@field numberOfSteps integer Above 1, the value snaps to this many evenly spaced steps: 11 gives 0, 0.1 and so on.
---@field onChange List<EventDelegate> Scripts cannot make its elements.
---@field onDragFinished nil|fun() Called when the player releases the bar.
---@field thumb Transform? What marks the value, or null. The player can drag that of a slider only if it was there at the start.
---@field value number From 0 to 1.
UIProgressBar = {}

---@param call fun()
---@return function
function UIProgressBar.OnDragFinished(call) end

---Updates the widgets from the value.
function UIProgressBar:ForceUpdate() end

---Moves the value along the bar, as a controller does.
---@param delta Vector2 Where 1 is the whole bar.
function UIProgressBar:OnPan(delta) end

---Calls the function, in place of the one given before, at each change by the player or a script. It gets the exact number from 0 to 1: for that of UIProgressBar.numberOfSteps, read UIProgressBar.value.
---@param func function?
function UIProgressBar:OnValueChange(func) end

---The base of widgets and panels: a rectangle that inherits its parent rect's alpha and may be anchored to other objects.
---@class UIRect : ScriptBehaviour
---@field OnDestroyCallback nil|fun() Called when the object is destroyed.
---@field alpha number The rect's own alpha.
---@field anchorCamera Camera? Read-only. The camera that renders the rect.
---@field anchorType UIRect.AnchorType With None, anchors are applied only by UIRect.UpdateAnchors. Unified anchors every side without a target to the parent rect.
---@field autoClearAnchor boolean Static. Only scripts use it.
---@field bottomAnchor UIRect.AnchorPoint
---@field cachedGameObject GameObject Read-only.
---@field cachedTransform Transform Read-only.
---@field canBeAnchored boolean Read-only.
---@field finalAlpha number Multiplied by the alphas of all rects above. A written value lasts until any alpha changes.
---@field isAnchored boolean Read-only.
---@field isAnchoredHorizontally boolean Read-only.
---@field isAnchoredVertically boolean Read-only.
---@field isFullyAnchored boolean Read-only.
---@field leftAnchor UIRect.AnchorPoint
---@field localCorners Array<Vector3> Read-only. Lower left, upper left, upper right, lower right. A widget reuses the same array for each call.
---@field parent UIRect? Read-only. The nearest rect among the parents.
---@field rightAnchor UIRect.AnchorPoint
---@field root UIRoot? Read-only.
---@field topAnchor UIRect.AnchorPoint
---@field updateAnchors UIRect.AnchorUpdate Enabling an anchored rect changes AnchorUpdate.OnUpdate to AnchorUpdate.OnEnable, so OnUpdate must be set afterwards.
---@field worldCorners Array<Vector3> Read-only. The UIRect.localCorners in the world.
UIRect = {}

---Rects find their parent by themselves: to move one, give its Transform another parent and call UIRect.ParentHasChanged.
---@param child UIRect
function UIRect:AddChild(child) end

---The midpoints of the left, top, right and bottom side, in world space or in the given transform's. The next call may reuse the array.
---@param relativeTo Transform?
---@return Array<Vector3>
function UIRect:GetSides(relativeTo) end

---Has the geometry built again. The rect's own settings do that themselves.
---@param includeChildren boolean
function UIRect:Invalidate(includeChildren) end

---Call it after giving the object another parent, so that its new panel draws it. For its children too, such as a button's text, use widget.GameObject:Broadcast("ParentHasChanged").
function UIRect:ParentHasChanged() end

---Looks up the targets' rects and cameras and the rect's own camera again.
function UIRect:ResetAnchors() end

---Looks up the targets again and applies the anchors.
function UIRect:ResetAndUpdateAnchors() end

---Ties all four sides to a widget, a panel or another object, with the offsets that they have: at first the rect becomes as large as the target. It is applied now and each time the object is enabled; UIRect.updateAnchors changes that. Null unties them.
---@param target Transform? A panel that does not clip, as that of a window, counts as the whole screen.
function UIRect:SetAnchor(target) end

---Ties all four sides to a widget, a panel or another object, with the offsets that they have: at first the rect becomes as large as the target. It is applied now and each time the object is enabled; UIRect.updateAnchors changes that. Null unties them.
---@param target GameObject? A panel that does not clip, as that of a window, counts as the whole screen.
function UIRect:SetAnchor(target) end

---Ties each side to the same side of the target. It is applied now and each time the object is enabled; UIRect.updateAnchors changes that.
---@param target GameObject? A panel that does not clip, as that of a window, counts as the whole screen.
---@param left integer The offset in units from the target's left side, to the right; likewise for the others.
---@param bottom integer Upwards.
---@param right integer To the right, so -10 lies inside the target.
---@param top integer Upwards, so -10 lies inside the target.
function UIRect:SetAnchor(target, left, bottom, right, top) end

---Places and resizes it, in whole units.
---@param x number The left side, in the parent's space.
---@param y number The lower side.
---@param width number
---@param height number
function UIRect:SetRect(x, y, width, height) end

---Applies the anchors now.
function UIRect:UpdateAnchors() end

---The anchor of one side of a rect. After a change, call UIRect.ResetAndUpdateAnchors. For the rect to follow its targets later too, set UIRect.anchorType to 2, as UIRect.SetAnchor does.
---@class UIRect.AnchorPoint : Object
---@field absolute integer The offset from that point in units, to the right or upwards.
---@field rect UIRect? The target's own rect, when it has one.
---@field relative number 0 to 1, along the target's width or height.
---@field target Transform?
---@field targetCam Camera? The camera that renders a target without a rect.
UIRect.AnchorPoint = {}

---The midpoints of the target's left, top, right and bottom side, in world space or in the given transform's. Null for a target that is neither a rect nor a camera.
---@param relativeTo Transform?
---@return Array<Vector3>? Later calls reuse the array.
function UIRect.AnchorPoint:GetSides(relativeTo) end

---@overload fun(relative: number): UIRect.AnchorPoint
---@return UIRect.AnchorPoint
function UIRect.AnchorPoint.New() end

---Loads layouts, atlases and icons by name, and unloads them when they have been unreferenced for their cache time. It forwards to one cache for each kind of resource and runs the unload pass over all of them.
---@class UIResourceManager : Behaviour
---@field AtlasRemoveRepeatrate number Static. Seconds between two unforced unload passes.
---@field DynamicCacheTime number Static. Seconds for which a bundle of dynamic icons is kept.
---@field ForceUnloadCnt integer Static. Only scripts read it.
---@field IconCacheTime number Static. Seconds for which an icon bundle is kept. Its decoded icons stay as long as they are referenced.
---@field MaxResCacheTime number Static. Seconds. The limits for UIResourceManager.ResCacheTime.
---@field MinResCacheTime number Static. Seconds. The limits for UIResourceManager.ResCacheTime.
---@field ResCacheTime number Static. Seconds for which an unreferenced atlas or icon is kept, clamped to the two limits.
---@field betterListTimeout number Seconds for which idle pooled vertex buffers are kept.
---@field instance UIResourceManager Static. Read-only.
UIResourceManager = {}

---Puts a dynamic icon on the widget, loading its bundle if necessary. The callback runs once, also after a failure.
---@param uiTexture UITexture?
---@param iconName string
---@param dynamicPath string The bundle: "items" is "gui/Dynamic/items/items".
---@param fun nil|fun()
---@param lossless boolean As UITexture.lossless.
function UIResourceManager:GetDynamic(uiTexture, iconName, dynamicPath, fun, lossless) end

---Calls the function with the names of the atlas's sprites, one argument each, or without arguments when the load fails.
---@param name string Its name in "gui/Atlas".
---@param callback function
function UIResourceManager:GetSpritesInAtlas(name, callback) end

---Makes an object of any layout, without opening it as a window. It has no parent yet, and the script destroys it, also when the window that it was for has been closed meanwhile.
---@param name string Its name in "gui/UI".
---@param callback function? Gets nil when the bundle has no such layout, and is not called when the bundle fails.
---@param dependAtlas string[]? Atlases to load meanwhile. The callback does not wait for them.
function UIResourceManager:LoadPrefab(name, callback, dependAtlas) end

---Loads an atlas, which then stays until the next reload.
---@param atlasname string Its name in "gui/Atlas".
function UIResourceManager:PreLoadAtlas(atlasname) end

---Names the sprite that replaces every sprite of a missing atlas. From then on it also replaces all other sprites of its own atlas.
---@param atlasname string
---@param spritename string
function UIResourceManager:PreLoadDefaultAtlas(atlasname, spritename) end

---Names the icon that replaces every icon of a missing bundle.
---@param iconbundle string
---@param iconname string
function UIResourceManager:PreloadDefaultIcon(iconbundle, iconname) end

---A record in which scripts keep a pending icon request. The service does not use it.
---@class UIResourceManager.LoadingDynamicTemplate : Object
---@field dynamicPath string
---@field iconName string
---@field loadComplete nil|fun()
---@field uiTexture UITexture?
UIResourceManager.LoadingDynamicTemplate = {}

---@return UIResourceManager.LoadingDynamicTemplate
function UIResourceManager.LoadingDynamicTemplate.New() end

---Shows markup with styled text, inline sprites and links. It draws nothing itself: each piece of a line is a child label or sprite. A new text is wrapped to the width in the next frame, and replaces the old one when all its atlases are loaded. After a change of the width, set the text to "" and then again. Of its color only the opacity shows: the markup colours the text.
---@class UIRichlabel : UIWidget
---@field align UIHAlign
---@field depth integer
---@field layoutCallback function? Called after each layout with the label, the width of the widest line, the height of all lines, without empty ones and the spacing, and the number of lines. Not for an empty text, nor when it is given the text that it has.
---@field lineInterval integer Units between two lines.
---@field text string Markup, such as <font color='#ff0000' size='24'>red</font>. A font that it names must be in "gui/Font" in both forms, NAME and NAME_sdf, or the text is left out; with an empty "bitmap" the first is enough. Null changes nothing.
UIRichlabel = {}

---Calls the function with the clicked object and the text of "param" when a link is clicked.
---@param id integer The number of the link: <event id='7' param='4021'>Marrow</event>.
---@param func function?
function UIRichlabel:AddCallback(id, func) end

---A label above the parent's other widgets.
---@param parent GameObject?
---@param text string
---@param width integer Units, after which the text wraps.
---@param height integer Units. The text begins at the top and may be longer.
---@return UIRichlabel
function UIRichlabel.Create(parent, text, width, height) end

---An invisible widget 100 units wide and high, at depth 0, for touches and for what is anchored to it. Touches need a BoxCollider with a Size, which is 1 unit at first, and a greater UIWidget.depth than that of the window's page.
---@param parent GameObject?
---@return UIWidget
function UIRichlabel.Create(parent) end

---@param id integer
function UIRichlabel:RemoveCallback(id) end

---The root of a UI hierarchy. It scales its children so that one unit is one virtual pixel and the screen is UIRoot.activeHeight of them high, whatever its resolution.
---@class UIRoot : ScriptBehaviour
---@field ActiveMainRoot UIRoot? Static. Read-only. The first active root.
---@field activeHeight integer Read-only. The height of the screen in virtual pixels.
---@field activeScaling UIRoot.Scaling Read-only.
---@field adjustByDPI boolean
---@field camera Camera? Read-only.
---@field constraint UIRoot.Constraint Read-only.
---@field fitHeight boolean
---@field fitWidth boolean
---@field list List<UIRoot> Static. Read-only. The enabled roots, in the order in which they were enabled.
---@field manualHeight integer
---@field manualWidth integer
---@field maximumHeight integer
---@field minimumHeight integer
---@field pixelSizeAdjustment number Read-only. Virtual pixels per screen pixel.
---@field scalingStyle UIRoot.Scaling
---@field shrinkPortraitUI boolean
UIRoot = {}

---Calls a method of all components below every UI root that have it.
---@param funcName string The method's name, such as "UpdateAnchors". Lua functions are not called.
function UIRoot.Broadcast(funcName) end

---Calls a method of all components below every UI root that have it.
---@param funcName string The method's name, such as "UpdateAnchors". Lua functions are not called.
---@param param any
function UIRoot.Broadcast(funcName, param) end

---Virtual pixels per pixel on a screen of this height.
---@param height integer In screen pixels.
---@return number
function UIRoot:GetPixelSizeAdjustment(height) end

---Virtual pixels per screen pixel; 1 for an object that is not under a root.
---@param go GameObject?
---@return number
function UIRoot.GetPixelSizeAdjustment(go) end

---Applies changed settings now instead of in the next frame.
---@param updateAnchors? boolean True by default.
function UIRoot:UpdateScale(updateAnchors) end

---Saves the value of a popup list, toggle or slider on this object, or the active toggle among its children, in the preferences.
---@class UISavedOption : ScriptBehaviour
---@field key string Read-only.
---@field keyName string The preference key; if empty, it is derived from the object's name. Its value is loaded at the start, when the component is enabled again, and a frame after a script has replaced a non-empty key name by another. If a script adds this component to a control, that reports its own value first and then the saved one: better add it in the window's source.
UISavedOption = {}

---Saves the value now. Changes are saved by themselves.
function UISavedOption:SaveProgress() end

---Saves the value now. Changes are saved by themselves.
function UISavedOption:SaveSelection() end

---Saves the value now. Changes are saved by themselves.
function UISavedOption:SaveState() end

---A slider whose bar has a size: it shows how much of a longer content is visible, and which part.
---@class UIScrollBar : UISlider
---@field barSize number The part of the content that is visible, from 0 to 1.
UIScrollBar = {}

---Makes the content of the panel on the same object scrollable. Scrolling moves the object and shifts the panel's clip offset the opposite way, so the viewport stays in place: to move or slide a list as a whole, move its parent. A flick gives the content momentum, and overscrolled content springs back.
---@class UIScrollView : ScriptBehaviour
---@field bounds Bounds Read-only. The bounds of all content widgets, in the scroll view's local space.
---@field canMoveHorizontally boolean Read-only.
---@field canMoveVertically boolean Read-only.
---@field centerOnChild UICenterOnChild? Snaps to a child after each flick.
---@field contentPivot UIWidget.Pivot The corner of the content that a reset shows.
---@field contentSize integer Free for scripts; the client does not read it.
---@field currentMomentum Vector3 In world units per frame at 60 frames per second.
---@field customMovement Vector2 Scales the drag movement per axis, for Movement.Custom.
---@field dampenStrength number The higher, the sooner the content stops after a flick.
---@field disableDragIfFits boolean Content that is smaller than the viewport cannot be dragged. Otherwise it stays where the player leaves it.
---@field dragEffect UIScrollView.DragEffect
---@field horizontalScrollBar UIProgressBar? Read at the start, and when the scroll view is enabled again. Set it before UIScrollView.ResetPosition, or call UIScrollView.UpdateScrollbars afterwards. Before the list is first shown, a bar's value does not move it. Tabs need a bar for each list: a shared one also moves the hidden lists. To open a list at its end, set UIScrollView.contentPivot to 7 before UIScrollView.ResetPosition.
---@field iOSDragEmulation boolean Beyond an end the content follows the finger at half its speed.
---@field isDragging boolean Read-only.
---@field list BetterList_UIScrollView Static. Read-only. The enabled scroll views.
---@field mContentAlgin UIScrollView.contentAlign Free for scripts; the client does not read it.
---@field momentumAmount number The higher, the further the content goes on after a flick.
---@field movement UIScrollView.Movement
---@field onDragCallback nil|fun(delta: Vector2) Called for each drag with the movement in screen pixels, whether the content moves or not.
---@field onDragFinished nil|fun()
---@field onDragStarted nil|fun()
---@field onMomentumMove nil|fun()
---@field onPressCallback nil|fun(press: boolean) Called after each press and release that the scroll view handles.
---@field onStoppedMoving nil|fun()
---@field panel UIPanel? Read-only.
---@field restrictWithinPanel boolean Content that has been dragged beyond its end returns.
---@field scrollWheelFactor number How far the mouse wheel moves the content: with 1 about 47 units for a notch, with 0 not at all. In a horizontal list, a negative one shows what is further right when the player turns the wheel as for scrolling down.
---@field shouldMoveHorizontally boolean Read-only.
---@field shouldMoveVertically boolean Read-only.
---@field showScrollBars UIScrollView.ShowCondition Read at the start, and when the scroll view is enabled again.
---@field smoothDragStart boolean The content starts to move where the press becomes a drag, so it does not jump by the drag threshold.
---@field verticalScrollBar UIProgressBar? Read at the start, and when the scroll view is enabled again. Set it before UIScrollView.ResetPosition, or call UIScrollView.UpdateScrollbars afterwards. Before the list is first shown, a bar's value does not move it. Tabs need a bar for each list: a shared one also moves the hidden lists. To open a list at its end, set UIScrollView.contentPivot to 7 before UIScrollView.ResetPosition.
UIScrollView = {}

---@param call fun(delta: Vector2)
---@return function
function UIScrollView.OnDragCallback(call) end

---@param call fun()
---@return function
function UIScrollView.OnDragNotification(call) end

---@param call fun(press: boolean)
---@return function
function UIScrollView.OnPressCallback(call) end

---Stops content that is springing to a place.
function UIScrollView:DisableSpring() end

---Called by UIDragScrollView when an item is dragged. Scripts move the content with UIScrollView.MoveRelative.
---@param delta Vector2
function UIScrollView:Drag(delta) end

---Call it when the content has changed its size, so that it is measured again. If it has become shorter, UIScrollView.RestrictWithinBounds then brings back what is left.
function UIScrollView:InvalidateBounds() end

---Moves the content by a vector in the world, also beyond its ends.
---@param absolute Vector3
function UIScrollView:MoveAbsolute(absolute) end

---Moves the content by a vector in units, also beyond its ends: UIScrollView.RestrictWithinBounds brings it back.
---@param relative Vector3
function UIScrollView:MoveRelative(relative) end

---Controller stick input: moves the scroll bars. Without them it does as UIScrollView.Scroll, with x if the content moves sideways, otherwise with y.
---@param delta Vector2
function UIScrollView:OnPan(delta) end

---The player has moved a bar.
function UIScrollView:OnScrollBar() end

---Called by UIDragScrollView when an item is pressed or released. A press stops the content.
---@param pressed boolean
function UIScrollView:Press(pressed) end

---Scrolls to the corner that UIScrollView.contentPivot names. Call it when the content has been filled in. While the list is hidden it does nothing: show the list first.
function UIScrollView:ResetPosition() end

---Moves overscrolled content back, with a spring or immediately. True when it was out of bounds.
---@param instant boolean
---@return boolean
function UIScrollView:RestrictWithinBounds(instant) end

---Moves overscrolled content back, with a spring or immediately. True when it was out of bounds.
---@param instant boolean
---@param horizontal boolean
---@param vertical boolean
---@return boolean
function UIScrollView:RestrictWithinBounds(instant, horizontal, vertical) end

---Scrolls as the mouse wheel does. Reversing the direction cancels the remaining scroll.
---@param delta number 0.1 for a notch.
function UIScrollView:Scroll(delta) end

---Scrolls to a normalised position, from 0 at the left or top to 1. NaN leaves its axis unchanged. A virtualised list has a MoveTo for that.
---@param x number
---@param y number
---@param updateScrollbars boolean False scrolls the content and leaves the bars. True only moves the clip region, and the bars follow: to have both, call it with false and then with true.
function UIScrollView:SetDragAmount(x, y, updateScrollbars) end

---Scrolls to the position of the bars, after the viewport has changed.
function UIScrollView:UpdatePosition() end

---Shows on the scroll bars how much of the content is visible, and which part. Call it when the content has changed. While all of it fits in, a vertical bar's value is usually 0: a chat that scrolls on only while the value is 1 would never start.
function UIScrollView:UpdateScrollbars() end

---Shows on the scroll bars how much of the content is visible, and which part. Call it when the content has changed. While all of it fits in, a vertical bar's value is usually 0: a chat that scrolls on only while the value is 1 would never start.
---@param recalculateBounds boolean Measures the content again.
function UIScrollView:UpdateScrollbars(recalculateBounds) end

---A virtualised list in a scroll view. Only the cells near the viewport have an item, an instance of the template, which a script fills whenever it is assigned to another cell. Cell 0 is the first. The list itself uses UIScrollView.onPressCallback and UIScrollView.onStoppedMoving, so a script leaves those alone.
---@class UIScrollViewContent : ScriptBehaviour
---@field autoDock boolean After a release, snaps the nearest cell to the start of the viewport.
---@field cacheTrans Transform Read-only.
---@field isGiveBack boolean When false, items are never recycled.
---@field mAutoDock boolean Set UIScrollViewContent.autoDock instead, which also takes the momentum off a release.
---@field speed number Scripts may set it; it has no effect.
---@field useCreateIndex boolean Callbacks also get the item's creation index.
UIScrollViewContent = {}

---A list whose middle is at the parent's origin, one depth above the parent's panel. Null when the parent is missing or inactive, or without a template.
---@param parent GameObject?
---@param v_size Vector2 The size of the visible part, in units.
---@param c_size Vector2 The size of a cell, until UIScrollViewContent.SetCellHeight or UIScrollViewContent.SetCellWidth gives it another.
---@param c_num integer The number of cells.
---@param s_type UIScrollView.Movement 0 horizontal, 1 vertical.
---@param templateObj GameObject? A row. It is moved into the list and hidden.
---@param updateFunc function? Fills an item: called with its object, the cell's index and the components that "dic" names. The item may come from another cell: give a slider or check box its function first and then its value, or that cell's function hears the value. Give a toggle with a group its value with UIToggle.Set.
---@param dic string? Objects of the row and their components, for the script's functions: "name|type:name|type".
---@param isCycle boolean Accepted for older scripts; it has no effect.
---@param useCIndex boolean Gives the functions the item's own number before the cell's index. Items are reused, so that is not the cell's.
---@return UIScrollViewContent?
function UIScrollViewContent.CreateScrollView(parent, v_size, c_size, c_num, s_type, templateObj, updateFunc, dic, isCycle, useCIndex) end

---Removes a cell; the next ones move up. A text field in it is left at once: if a script then saves the text, remove the cell's data afterwards.
---@param index integer
function UIScrollViewContent:DeleteCell(index) end

---The first visible cell, or with UIScrollViewContent.autoDock the next one if more than half of it is scrolled out. -1 when there is none in view.
---@return integer
function UIScrollViewContent:GetFirstCellIndex() end

---Scrolls until this cell is at the start of the viewport, or as far as the list goes.
---@param index integer
---@param isSlip boolean Scrolls smoothly instead of jumping.
function UIScrollViewContent:MoveTo(index, isSlip) end

---Scrolls to the end.
---@param force boolean Jumps instead of gliding.
function UIScrollViewContent:MoveToMax(force) end

---Scrolls to the start.
---@param force boolean Jumps instead of gliding.
function UIScrollViewContent:MoveToMin(force) end

---Sets the number of cells. Does nothing if the list has that many: after a change of the data, call UIScrollViewContent.UpdateAll. A list that was scrolled beyond its new end glides back, and is empty until then: to show its start at once, call MoveToMin(true) afterwards.
---@param count integer
function UIScrollViewContent:ResetCellNum(count) end

---Scrolls by one cell towards the end. Does nothing while only one cell is visible.
function UIScrollViewContent:ScrollNext() end

---Scrolls by one cell towards the start.
function UIScrollViewContent:ScrollPrevious() end

---In units. The list is laid out anew in the next frame.
---@param index integer
---@param height integer
function UIScrollViewContent:SetCellHeight(index, height) end

---Calls the function when a cell no longer has its item, with the same arguments as the function that fills items.
---@param function_ function?
function UIScrollViewContent:SetCellInvisibleCallBack(function_) end

---In units. The list is laid out anew in the next frame.
---@param index integer
---@param width integer
function UIScrollViewContent:SetCellWidth(index, width) end

---Calls the function without arguments in each frame in which items may have moved to other cells.
---@param function_ function?
function UIScrollViewContent:SetClipMoveCallBack(function_) end

---Calls the function without arguments when the list has come to rest.
---@param function_ function?
function UIScrollViewContent:SetMoveStopCallBack(function_) end

---Shifts the whole list along its axis and scrolls it to its start.
---@param offset number Units to the right or upwards.
function UIScrollViewContent:SetOffset(offset) end

---Has the script fill all items again, in the next frame.
function UIScrollViewContent:UpdateAll() end

---Has the script fill one cell's item again, in the next frame.
---@param index integer
function UIScrollViewContent:UpdateCellIndex(index) end

---A virtualised list that is cached in a render texture. Its items lie far off screen, a camera renders the visible part, and a texture widget shows the result. The camera runs only when something changes, so an idle list costs one quad. Cell 0 is the first.
---@class UIScrollViewSystem : ScriptBehaviour
---@field CellCount integer A new count takes effect in the next frame or with the next scroll call.
---@field ClipRange Rect Read-only. The viewport's rectangle in world space.
---@field NowPage number The scroll offset in pages (viewport lengths). To scroll, call UIScrollViewSystem.MoveTo.
---@field ReduceAcce number Scales the duration of the inertial movement.
---@field autoDock boolean The list snaps to the start of a cell.
---@field cellDefaultSize Vector2 For new cells. The others keep their size.
---@field checkType UIScrollViewSystem.CheckType
---@field depth integer
---@field justFrameCount integer For this many frames after creation, the list scrolls without animation and creates only visible items.
---@field maxMoveDistance number Scripts may set it; it has no effect.
---@field maxScrollTime number Scripts may set it; it has no effect.
---@field minScrollTime number Scripts may set it; it has no effect.
---@field movement UIScrollViewSystem.Movement
---@field movementType UIScrollViewSystem.MovemenType Whether the content can be dragged beyond its ends.
---@field pageInRange integer Cells get an item within this many pages of the viewport, and release it beyond UIScrollViewSystem.pageOutRange.
---@field pageOutRange integer
---@field refPanel UIPanel? The panel whose changes invalidate the render texture.
---@field rtCacheBackoffSectionNum integer Scripts may set it; it has no effect.
---@field rtCacheBackoffTime number Scripts may set it; it has no effect.
---@field rtCacheEnabled boolean When false, the list neither enables nor disables its camera.
---@field rtCacheFirstDelay number Scripts may set it; it has no effect.
---@field scrollTweenType TweenType
---@field targetTexture UITexture? The widget that shows the list; null until the list is active. Another widget of the same size may replace it.
---@field templateObj GameObject? The item template. An object without a widget is ignored.
UIScrollViewSystem = {}

---A list whose middle is at the parent's origin, one depth above the parent's panel. Use UIScrollViewContent instead below a panel that clips, where this one shows nothing, for rows with popup lists, which open unseen, and in a window that stays half-transparent: its alpha counts twice for these rows. To fade the list alone, set the alpha of its targetTexture.
---@param parent GameObject?
---@param v_size Vector2 The size of the visible part, in units.
---@param c_size Vector2 The size of a cell; Vector2.zero takes the template's.
---@param c_num integer The number of cells.
---@param moveMent UIScrollViewSystem.Movement
---@param templateObj GameObject? A row. Its topmost object needs a widget, or the list stays empty. It is moved into the list and hidden.
---@param updateFunc function? Fills an item: called with its object, the cell's index and the components that "dic" names. The item may come from another cell: give a slider or check box its function first and then its value, or that cell's function hears the value. Give a toggle with a group its value with UIToggle.Set.
---@param dic string? Objects of the row and their components, for the script's functions: "name|type:name|type".
---@param cameraOrthographicSize number The orthographic size of the UI camera, which is 1.
---@return UIScrollViewSystem
function UIScrollViewSystem.Create(parent, v_size, c_size, c_num, moveMent, templateObj, updateFunc, dic, cameraOrthographicSize) end

---Removes a cell. Afterwards the list scrolls to its nearer end.
---@param index integer
function UIScrollViewSystem:DeleteCell(index) end

---@param stillCallBack boolean Runs the move-stop callback.
function UIScrollViewSystem:ForceToStop(stillCallBack) end

---The first cell that begins at or after the start of the viewport; 0 when none does.
---@return integer
function UIScrollViewSystem:GetFirstCellIndex() end

---Scrolls until this cell is at the start of the viewport, or as far as the list goes.
---@param index integer
function UIScrollViewSystem:MoveTo(index) end

---Scrolls until this cell is at the start of the viewport, or as far as the list goes.
---@param index integer
---@param force boolean Jumps instead of gliding.
function UIScrollViewSystem:MoveTo(index, force) end

---Scrolls to the end.
function UIScrollViewSystem:MoveToMax() end

---Scrolls to the end.
---@param force boolean Jumps instead of gliding.
function UIScrollViewSystem:MoveToMax(force) end

---Scrolls to the start.
function UIScrollViewSystem:MoveToMin() end

---Scrolls to the start.
---@param force boolean Jumps instead of gliding.
function UIScrollViewSystem:MoveToMin(force) end

---Fades an active list out towards its edges, over these fractions of its height and width.
---@param top number
---@param down number
---@param left number
---@param right number
function UIScrollViewSystem:OpenBorderTransparent(top, down, left, right) end

---Has the script fill all items again, in the next frame.
function UIScrollViewSystem:Refresh() end

---Sets the number of cells. Does nothing if the list has that many: after a change of the data, call UIScrollViewSystem.UpdateAll.
---@param count integer
function UIScrollViewSystem:ResetCellNum(count) end

---Scrolls by one cell towards the end. Does nothing while the list is moving.
function UIScrollViewSystem:ScrollNext() end

---Scrolls by one cell towards the start. Does nothing while the list is moving.
function UIScrollViewSystem:ScrollPrevious() end

---In units. The list is laid out anew in the next frame.
---@param index integer
---@param height integer
function UIScrollViewSystem:SetCellHeight(index, height) end

---Calls the function when a cell no longer has its item, with the same arguments as the function that fills items.
---@param function_ function?
function UIScrollViewSystem:SetCellInvisibleCallBack(function_) end

---In units. The list is laid out anew in the next frame.
---@param index integer
---@param width integer
function UIScrollViewSystem:SetCellWidth(index, width) end

---Calls the function without arguments in each frame in which items may have moved to other cells.
---@param function_ function?
function UIScrollViewSystem:SetClipMoveCallBack(function_) end

---Adds to the components that the functions get. It applies to items that are made later, so call it right after UIScrollViewSystem.Create.
---@param dic string? "name|type:name|type".
function UIScrollViewSystem:SetDictionary(dic) end

---Calls the function without arguments when the list has come to rest.
---@param function_ function?
function UIScrollViewSystem:SetMoveStopCallBack(function_) end

---Calls the function when a finger lets go, with the offset in units at which the viewport will stop; positive is up or right.
---@param function_ function?
function UIScrollViewSystem:SetOnReleaseCallBack(function_) end

---Calls the function without arguments in each frame of an animated move.
---@param function_ function?
function UIScrollViewSystem:SetOnScrollCallBack(function_) end

---Has the script fill all items again, in the next frame.
function UIScrollViewSystem:UpdateAll() end

---Called once per frame, after the scripts' update.
function UIScrollViewSystem.UpdateAllScrollView() end

---Has the script fill one cell's item again, in the next frame.
---@param index integer
function UIScrollViewSystem:UpdateCellIndex(index) end

---A progress bar that the player sets by pressing its track, dragging its thumb or using the arrow keys.
---@class UISlider : UIProgressBar
---@field isColliderEnabled boolean Read-only.
UISlider = {}

---Moves the value along the bar, as a controller does.
---@param delta Vector2 Where 1 is the whole bar.
function UISlider:OnPan(delta) end

---Makes a slider control the volume of UIPlaySound and PentoTools.PlaySound. For the other sounds, call soundManager's SetSoundVolume.
---@class UISoundVolume : ScriptBehaviour
UISoundVolume = {}

---Shows one sprite of an atlas. Both are given by name, and the game loads the atlas.
---@class UISprite : UIBasicSprite
---@field AtlasName string A new one empties UISprite.spriteName. Set that afterwards, in a statement of its own: Lua assigns from right to left.
---@field Gray boolean Without a gray shader variant the sprite keeps its colours.
---@field PerfectAfterLoad boolean Gives the sprite its picture's own size when the atlas has loaded, in place of a size that a script has set before. On for a sprite of UISprite.Create, and without effect on one that is sliced or has all four sides anchored.
---@field atlas UIAtlas? Null until the atlas that UISprite.AtlasName names has loaded. For another sprite's picture, set that name too: an atlas that no sprite names is unloaded.
---@field border Vector4 Read-only.
---@field dirty boolean The atlas must be requested.
---@field drawingDimensions Vector4 Read-only.
---@field ignoreBatch boolean Requests the atlas immediately, not in a batch with the other widgets of its window.
---@field isValid boolean Read-only. Whether the atlas has the sprite.
---@field material Material? Read-only. Falls back to the normal material when the gray or blink shader variant is missing.
---@field minHeight integer Read-only. Unlike in UISprite.minWidth, the padding is not scaled by the pixel size.
---@field minWidth integer Read-only.
---@field pixelSize number Read-only.
---@field premultipliedAlpha boolean Read-only.
---@field resLoadCallback function? Called without arguments when the atlas has loaded, never before the next frame. A new UISprite.AtlasName removes it.
---@field spriteName string Its name in the atlas. A new UISprite.AtlasName empties it. An empty name shows the atlas's first sprite: UISprite.Clear takes the picture away. Another picture of the same atlas keeps the size of the first until the sprite is hidden and shown: call UISprite.MakePixelPerfect after each change, or turn UISprite.PerfectAfterLoad off.
UISprite = {}

---Takes the picture away and releases the atlas, until UISprite.spriteName is set again. A copy has the picture: clear it too.
function UISprite:Clear() end

---An ordinary sprite, also when called on another class. It has no picture and depth 0: set UISprite.AtlasName and then UISprite.spriteName.
---@param parent GameObject?
---@return UISprite
function UISprite.Create(parent) end

---An ordinary sprite, also when called on another class. It has no picture and depth 0: set UISprite.AtlasName and then UISprite.spriteName.
---@param name string The object's name.
---@param parent GameObject?
---@return UISprite
function UISprite.Create(name, parent) end

---An ordinary sprite above the parent's other widgets. It takes its picture's own size when the atlas has loaded: turn UISprite.PerfectAfterLoad off to set another. Null without a parent.
---@param name string The object's name.
---@param parent GameObject?
---@param atlas string Its name in "gui/Atlas".
---@param sprite string
---@return UISprite?
function UISprite.Create(name, parent, atlas, sprite) end

---Without a name, the atlas's first sprite is used.
---@return UISpriteData?
function UISprite:GetAtlasSprite() end

---Takes the picture's own size, unless it is tiled or nine-sliced. Does nothing before the atlas has loaded.
function UISprite:MakePixelPerfect() end

---A frame animation of the atlas's sprites whose names have a common prefix. Each frame gives the sprite its own size and a scale of 1, unless the layout says "mSnap no": scale a parent.
---@class UISpriteAnimation : ScriptBehaviour
---@field frames integer Read-only.
---@field framesPerSecond integer
---@field isPlaying boolean Read-only.
---@field loop boolean
---@field namePrefix string
UISpriteAnimation = {}

function UISpriteAnimation:Pause() end

---Goes on after UISpriteAnimation.Pause. When it has ended, UISpriteAnimation.ResetToBeginning plays it again.
function UISpriteAnimation:Play() end

---Reads the names from the atlas again, sorted. It does so by itself when the atlas arrives or UISpriteAnimation.namePrefix changes.
function UISpriteAnimation:RebuildSpriteList() end

---Plays from the first sprite on. A copy plays by itself, but first shows the sprite that it was copied with.
function UISpriteAnimation:ResetToBeginning() end

---One sprite's rectangle in an atlas, in pixels from the top left. The border is for nine-slicing; the padding is the transparent margin that was trimmed when it was packed.
---@class UISpriteData : Object
---@field borderBottom integer
---@field borderLeft integer
---@field borderRight integer
---@field borderTop integer
---@field hasBorder boolean Read-only.
---@field hasPadding boolean Read-only.
---@field height integer
---@field name string
---@field offsetX integer For scripts only: the client does not read it.
---@field offsetY integer For scripts only: the client does not read it.
---@field originHeight integer For scripts only: the client does not read it.
---@field originWidth integer For scripts only: the client does not read it.
---@field paddingBottom integer
---@field paddingLeft integer
---@field paddingRight integer
---@field paddingTop integer
---@field width integer
---@field x integer
---@field y integer
UISpriteData = {}

---@param sd UISpriteData
function UISpriteData:CopyBorderFrom(sd) end

---@param sd UISpriteData
function UISpriteData:CopyFrom(sd) end

---@return UISpriteData
function UISpriteData.New() end

---@param left integer
---@param bottom integer
---@param right integer
---@param top integer
function UISpriteData:SetBorder(left, bottom, right, top) end

---@param left integer
---@param bottom integer
---@param right integer
---@param top integer
function UISpriteData:SetPadding(left, bottom, right, top) end

---@param x integer
---@param y integer
---@param width integer
---@param height integer
function UISpriteData:SetRect(x, y, width, height) end

---Resizes a widget, a panel's clip region or any other object to match a widget, a panel or the screen.
---@class UIStretch : ScriptBehaviour
---@field borderPadding Vector2 Subtracted from the resulting size.
---@field container GameObject? Defaults to the screen.
---@field initialSize Vector2 Gives the aspect ratio for the styles that keep it.
---@field relativeSize Vector2 As a fraction of the container's size.
---@field runOnlyOnce boolean Stretches only at the start and when the screen is resized, not in every frame. On by default: after a change of the other settings, set Enabled = true. Do so too for an object that was hidden during a resize, when its window has opened.
---@field style UIStretch.Style
---@field uiCamera Camera? Defaults to the camera that renders the object's layer.
---@field widgetContainer UIWidget? A legacy field of older layouts.
UIStretch = {}

---Arranges its children in rows and columns that are sized to their contents.
---@class UITable : UIWidgetContainer
---@field cellAlignment UIWidget.Pivot The alignment of each child in its cell.
---@field columns integer 0 keeps all in one row.
---@field direction UITable.Direction
---@field hideInactive boolean Inactive children get no cell.
---@field keepWithinPanel boolean Each Reposition then also moves the children back into the panel's clip region. In a UIScrollView this can leave a gap at the top: let UIGrid.onReposition call the list's InvalidateBounds() and RestrictWithinBounds(true) instead.
---@field onCustomSort nil|fun(x: Transform, y: Transform): integer For the sorting Custom. Returns a number below 0 if the first child comes first, above 0 if the second does.
---@field onReposition nil|fun() Called at the end of each Reposition, such as after a child was dragged in or out. UIGrid.AddChild and UIGrid.RemoveChild do not call it.
---@field padding Vector2 On each side of a child.
---@field pivot UIWidget.Pivot The point of the table that lies at the object's origin. With Direction.Up, TopLeft puts the lower left corner there.
---@field repositionNow boolean Write-only. Schedules one UITable.Reposition for the late update, after the children's sizes have changed. Remove children with PentoTools.Destroy, or a gap may stay.
---@field sorting UITable.Sorting
UITable = {}

---@param call fun()
---@return function
function UITable.OnReposition(call) end

---In the order of the cells.
---@return List<Transform>
function UITable:GetChildList() end

---Looks for the panel again, after a change of the parent.
function UITable:Init() end

---Arranges the children now. To do so once after many changes, set UITable.repositionNow.
function UITable:Reposition() end

---Arranges these children in this order.
---@param children Transform[]
function UITable:RepositionVariableSize(children) end

---A scrollable list of paragraphs in one label, for a chat or a log. With a collider on its object, the player can drag it and turn the mouse wheel over it.
---@class UITextList : ScriptBehaviour
---@field isValid boolean Read-only.
---@field lineHeight number Read-only.
---@field paragraphHistory integer The number of paragraphs kept; older ones are dropped.
---@field paragraphs Collection Read-only.
---@field scrollBar UIProgressBar? Read at the start.
---@field scrollHeight integer Read-only. The number of lines that do not fit.
---@field scrollValue number 0 shows the oldest line, 1 the newest.
---@field style UITextList.Style Read at the start.
---@field textLabel UILabel? Defaults to the first label on the object or below it, but is null until the list's first update. A label of UILabel.Create needs overflowMethod = 1, and then its size. Read at the start.
UITextList = {}

---Adds a paragraph at the end. If the player has scrolled back, the same lines stay in view.
---@param text string
function UITextList:Add(text) end

function UITextList:Clear() end

---Wraps all paragraphs again, after the label has got another font. A change of its size does that by itself.
function UITextList:Rebuild() end

---Writes the visible lines to the label again.
function UITextList:UpdateVisibleText() end

---Shows a texture or a region of it. The texture is set directly, or loaded by the game from a name and path. Everything else is a setting that applies to each picture in turn.
---@class UITexture : UIBasicSprite
---@field Blur boolean Blurs the picture as it is now. If it changes, as the image of a camera does, the widget shows that only when this is turned off and on again.
---@field Gray boolean Without a gray shader variant the texture keeps its colours.
---@field ResLoadCallback function? Called without arguments when the icon has arrived or, if its bundle is missing, that of UIResourceManager.PreloadDefaultIcon. Not for an icon that its bundle lacks or that is already shown.
---@field ShaderName string A shader of the client or the game, such as "Unlit/Transparent Colored". An unknown name is ignored.
---@field TextureName string The icon in the bundle UITexture.TexturePath. UITexture.ChangeSprite sets both.
---@field TexturePath string A bundle of icons in "gui/Icon". One whose NAME begins with "Dynamic" is "gui/Dynamic/NAME/NAME".
---@field border Vector4 The nine-slice border in pixels: left, bottom, right and top.
---@field dirty boolean The icon must be requested.
---@field drawingDimensions Vector4 Read-only.
---@field dynamicAtlas DynamicAtlas? The atlas of the widget's icon. Clearing it has the effect of clearing UITexture.useDynamicAtlas.
---@field fixedAspect boolean Keeps the picture's aspect ratio by letterboxing.
---@field isDynamic boolean Read-only. Whether UITexture.TexturePath begins with "Dynamic".
---@field iterations integer How often it is blurred, each time more widely.
---@field lossless boolean Decodes the icon with full colour depth.
---@field mShaderName string The name by which the shader was chosen.
---@field mainTexture Texture? Shows a texture in place of the icon. Null while there is none. For a dynamic icon of another widget, call UITexture.ChangeSprite with its names: its texture may hold other icons too.
---@field power integer The blurred picture is downsampled by 2 to this power.
---@field premultipliedAlpha boolean Read-only.
---@field radius number The higher, the more the picture is blurred.
---@field useDynamicAtlas boolean The texture is a dynamic atlas, and the icon a region of it. Clearing it shows the whole atlas.
---@field uvRect Rect The part of the picture that is shown, 0 to 1. Outside of that it repeats, unless its texture clamps.
UITexture = {}

---Names the icon to show, and empties the widget until it arrives.
---@param name string The icon in that bundle.
---@param path string A bundle of icons in "gui/Icon".
function UITexture:ChangeSprite(name, path) end

---Shows nothing, at depth 0, until a script sets UITexture.mainTexture or calls UITexture.ChangeSprite.
---@param parent GameObject?
---@return UITexture
function UITexture.Create(parent) end

---Shows an icon, above the parent's other widgets. It keeps its size when the icon has arrived; UITexture.MakePixelPerfect gives it the picture's.
---@param textureName string The icon in that bundle.
---@param parent GameObject?
---@param texturePath string A bundle of icons in "gui/Icon".
---@return UITexture
function UITexture.Create(textureName, parent, texturePath) end

---Shows an icon, above the parent's other widgets. It keeps its size when the icon has arrived; UITexture.MakePixelPerfect gives it the picture's.
---@param name string The icon, which also names the object.
---@param parent GameObject?
---@param texturePath string A bundle of icons in "gui/Icon".
---@param width integer Ignored: set UIWidget.width and UIWidget.height.
---@param height integer
---@return UITexture
function UITexture.Create(name, parent, texturePath, width, height) end

---Takes the size of the picture, if that has arrived, unless it is tiled or nine-sliced.
function UITexture:MakePixelPerfect() end

---Shows a texture in place of what the widget shows or waits for.
---@param tex Texture?
function UITexture:SetMainTexAndForceUpdate(tex) end

---@param width integer
---@param height integer
function UITexture:SetSize(width, height) end

---Shows a texture in place of what the widget shows or waits for.
---@param tex Texture?
function UITexture:SetTexture(tex) end

---A check box, or a radio button if it has a group.
---@class UIToggle : UIWidgetContainer
---@field activeAnimation Animation? Played forward when the toggle turns on, and in reverse when it turns off. Turn its PlayAutomatically off, or a clip that does not hold its end plays again whenever its window is shown.
---@field activeSprite UIWidget? Visible while the toggle is on. One that is set later is right from the next change on.
---@field animator Animator? Plays in place of UIToggle.activeAnimation.
---@field checkAnimation Animation? A legacy field of older layouts.
---@field checkSprite UISprite? A legacy field of older layouts.
---@field current UIToggle? Static. The one whose callbacks are running.
---@field eventReceiver GameObject? A legacy field of older layouts.
---@field functionName string A legacy field of older layouts.
---@field group integer Of the toggles with the same number, one is on. Those of other open windows count too: give each window numbers of its own. 0 for no group. A later change counts from the next choice on.
---@field instantTween boolean The sprite appears without a fade.
---@field isChecked boolean As UIToggle.value.
---@field isColliderEnabled boolean Read-only.
---@field list BetterList_UIToggle Static. Read-only. The enabled toggles.
---@field onChange List<EventDelegate> Scripts cannot make its elements.
---@field onValueChange function? Called with the first state and with each new one.
---@field optionCanBeNone boolean Allows all toggles of the group to be off.
---@field startsActive boolean Follows the state, so that a copy starts with it.
---@field startsChecked boolean A legacy field of older layouts.
---@field validator nil|fun(choice: boolean): boolean? Called with the new state before a change. False rejects it.
---@field value boolean Whether it is on. In a group, only choosing another toggle turns it off, unless UIToggle.optionCanBeNone is set.
UIToggle = {}

---@param call fun(choice: boolean): boolean?
---@return function
function UIToggle.Validate(call) end

---The one of this group that is on.
---@param group integer
---@return UIToggle?
function UIToggle.GetActiveToggle(group) end

---Sets the state. Unlike UIToggle.value, it can turn off the only one of a group that is on.
---@param state boolean
function UIToggle:Set(state) end

---The tooltip next to the pointer, controlled through the static UITooltip.Show and UITooltip.Hide. To be seen in front of the windows, it needs a panel of a higher depth.
---@class UITooltip : ScriptBehaviour
---@field appearSpeed number
---@field background UISprite? Made as large as the text and its margins. It needs the pivot TopLeft, and then the position 0, 0.
---@field isVisible boolean Static. Read-only.
---@field scalingTransitions boolean Scales down to its size while it fades in.
---@field text UILabel? The label that shows the text. Without one nothing appears. It needs the pivot TopLeft, and its offset is the margin on all sides.
---@field uiCamera Camera?
UITooltip = {}

function UITooltip.Hide() end

---@param alpha number
function UITooltip:SetAlpha(alpha) end

---Shows a text in this tooltip. An empty one hides it.
---@param words string?
function UITooltip:SetText(words) end

---Shows a text next to the pointer. The UI needs an object with this component, of which the last one enabled shows it. While none is, the last one disabled shows the text when it is enabled again.
---@param text string? An empty text hides it.
function UITooltip.Show(text) end

---Shows a text next to the pointer. The UI needs an object with this component, of which the last one enabled shows it. While none is, the last one disabled shows the text when it is enabled again.
---@param text string? An empty text hides it.
function UITooltip.ShowText(text) end

---Animates one value of a scene object. A factor runs from 0 to 1 in UITweener.duration seconds, or back when played in reverse; an easing function or a curve shapes it, and the subclass applies the result. All enabled tweeners are ticked together, once per frame. To stop one, set its Enabled to false: after Destroy, a Begin function of the same frame would still use it.
---@class UITweener : ScriptBehaviour
---@field amountPerDelta number Read-only. The signed change of the factor per second.
---@field animationCurve Curve? From 0 at the start value to 1 at the end value, over times from 0 to 1. Used while UITweener.method is None; the Begin functions reset it.
---@field callWhenFinished string? The name of a method of the components on UITweener.eventReceiver. For a Lua function, use UITweener.onFinishedCallBack.
---@field current UITweener? Static. The tweener whose UITweener.onFinished list is running.
---@field delay number Seconds before it begins, and again before it goes on when it has been switched off and on.
---@field direction AnimationOrTween.Direction Read-only.
---@field duration number Seconds from the start value to the end value.
---@field eventReceiver GameObject?
---@field ignoreTimeScale boolean Uses real time, so it also runs while the game is slowed down or paused. On at first.
---@field method TweenType With None, UITweener.animationCurve is used.
---@field onFinished List<EventDelegate>? Scripts cannot make its elements.
---@field onFinishedCallBack function? Called once per play, without arguments, at the end of a tween whose style is Once; not when the tween or its object is disabled before. The Begin functions keep it.
---@field onfinishedCallBack nil|fun(forward: boolean) Called each time the tween finishes, after the others. The Begin functions keep it, so set it to null if it was for the last tween only.
---@field onfinishedDelegate nil|fun() Called once per play, right after UITweener.onFinishedCallBack.
---@field style UITweener.Style
---@field tweenFactor number How far it has come, from 0 to 1.
---@field tweenGroup integer Distinguishes several tweeners of one type on an object.
UITweener = {}

---@param call fun(forward: boolean)
---@return function
function UITweener.OnFinishedCallBack(call) end

---Calls the function each time the tween finishes.
---@param callback fun()
function UITweener:AddOnFinished(callback) end

---@param listener EventDelegate
function UITweener:AddOnFinished(listener) end

---Goes on from where it is, so a finished tween ends at once: call UITweener.ResetToBeginning to play it anew.
function UITweener:Play() end

---Goes on from where it is, so a finished tween ends at once: call UITweener.ResetToBeginning to play it anew.
---@param forward boolean False plays towards the start value.
function UITweener:Play(forward) end

---Goes on from where it is, so a finished tween ends at once: call UITweener.ResetToBeginning to play it anew.
function UITweener:PlayForward() end

---Plays towards the start value, from where it is. A loop stands still when it gets there: to go on, call UITweener.PlayForward and then UITweener.ResetToBeginning.
function UITweener:PlayReverse() end

---@param listener EventDelegate
function UITweener:RemoveOnFinished(listener) end

---Rewinds to the start of the play direction and shows that value. It does not start a tween that is disabled.
function UITweener:ResetToBeginning() end

---Shows the value at this point, without callbacks.
---@param factor number From 0 to 1.
---@param isFinished boolean Only for TweenTransform.parentWhenFinished.
function UITweener:Sample(factor, isFinished) end

---Ignored by TweenTransform and TweenLetters.
function UITweener:SetEndToCurrentValue() end

---Calls the function each time the tween finishes, in place of those added before.
---@param callback fun()
function UITweener:SetOnFinished(callback) end

---@param listener EventDelegate
function UITweener:SetOnFinished(listener) end

---Ignored by TweenTransform and TweenLetters.
function UITweener:SetStartToCurrentValue() end

---Turns back from where it is; at the start value it plays forward. If the tween had finished, UITweener.onFinishedCallBack is not called again, but a function given to UITweener.AddOnFinished is.
function UITweener:Toggle() end

---Fits a camera's viewport between two corner objects that another camera sees, such as a frame in the UI.
---@class UIViewport : ScriptBehaviour
---@field bottomRight Transform?
---@field fullSize number The orthographic size at full screen height.
---@field sourceCamera Camera? The camera that sees the corners; defaults to the main camera.
---@field topLeft Transform?
UIViewport = {}

---The base of everything that the UI draws: a rectangle with size, pivot, depth and colour, and its quads. Setters only mark it dirty; its panel rebuilds it once per frame (UIPanel.UpdatePanel).
---@class UIWidget : UIRect
---@field LogicTag integer A free tag for scripts. A clone has 0.
---@field OnDrawCallback function? Called with the widget whenever it changes its draw call.
---@field alpha number From 0, which is invisible, to 1. It also fades the widgets below this one. If they were there first, and this one is added to an object above them, call widget.GameObject:Broadcast("ParentHasChanged") once.
---@field aspectRatio number Width divided by height, if the layout sets keepAspectRatio to BasedOnWidth or BasedOnHeight. It counts from the next change of the size on.
---@field autoResizeBoxCollider boolean Makes the object's box collider as large as the widget whenever its size changes.
---@field border Vector4 The nine-slice border: left, bottom, right, top.
---@field color Color
---@field depth integer The draw order within the panel, -999 to 950. The higher one covers the lower, and takes its touches.
---@field drawCall UIDrawCall? Changing it marks both the old and the new draw call dirty.
---@field drawRegion Vector4 The part of the rectangle that is drawn: left, bottom, right, top, each 0 to 1.
---@field drawingDimensions Vector4 Read-only. Left, bottom, right and top of what is drawn, in local space.
---@field hasBoxCollider boolean Read-only.
---@field height integer In UI units. Only its layout can make a nine-sliced sprite smaller than its borders, not a script.
---@field hideIfOffScreen boolean Culled outside the view or clip region of its panels, even where they do not clip.
---@field hitCheck nil|fun(worldPosition: Vector3): boolean? Called with the point where a ray hits the widget. False lets the touch go through.
---@field isVisible boolean Read-only. Enabled, and neither transparent nor culled.
---@field localCenter Vector3 Read-only.
---@field localCorners Array<Vector3> Read-only.
---@field localSize Vector2 Read-only.
---@field minHeight integer Read-only.
---@field minWidth integer Read-only.
---@field onChange nil|fun() The size or position has changed.
---@field panel UIPanel? The panel that draws it. Setting it moves the widget to that panel; null makes it look up its parent panel again.
---@field pivot UIWidget.Pivot Changes the pivot and leaves the rectangle where it is, so that the object moves.
---@field pivotOffset Vector2 Read-only. 0 to 1 from the lower left.
---@field rawPivot UIWidget.Pivot Changes the pivot and leaves the object where it is, so that the rectangle moves.
---@field sizeofThreeDElement number Static. The height of a billboard widget, as a fraction of the screen height.
---@field useSpecialMatrix boolean Scripts may set it; it has no effect.
---@field width integer In UI units. Only its layout can make a nine-sliced sprite smaller than its borders, not a script.
---@field worldCenter Vector3 Read-only.
UIWidget = {}

---@param call fun(worldPosition: Vector3): boolean?
---@return function
function UIWidget.HitCheck(call) end

---@param call fun()
---@return function
function UIWidget.OnDimensionsChanged(call) end

---@param call fun(drawCall: UIDrawCall?)
---@return function
function UIWidget.OnDrawCallChanged(call) end

---@param call fun(widget: UIWidget, bufferOffset: integer, verts: Collection, uvs: Collection, cols: Collection)
---@return function
function UIWidget.OnPostFillCallback(call) end

---@param call fun(visible: boolean)
---@return function
function UIWidget.OnVisibleChange(call) end

---Gives it a depth above all other widgets of the panel, so that it covers its own children too. PentoTools.BringForward takes them along. If it is already on top it keeps its depth, since the depth range is limited. Does nothing in the frame in which the widget was made.
function UIWidget:BringtoFront() end

---An invisible widget 100 units wide and high, at depth 0, for touches and for what is anchored to it. Touches need a BoxCollider with a Size, which is 1 unit at first, and a greater UIWidget.depth than that of the window's page.
---@param parent GameObject?
---@return UIWidget
function UIWidget.Create(parent) end

---The midpoints of the left, top, right and bottom side, in world space or in the given transform's. The next call may reuse the array.
---@param relativeTo Transform?
---@return Array<Vector3>
function UIWidget:GetSides(relativeTo) end

---Snaps to whole pixels. A picture that is not tiled or nine-sliced also takes its own size, and a label may grow: see UILabel.MakePixelPerfect.
function UIWidget:MakePixelPerfect() end

---Schedules a rebuild of the geometry.
function UIWidget:MarkAsChanged() end

---Call it after giving the object another parent, so that its new panel draws it. For its children too, such as a button's text, use widget.GameObject:Broadcast("ParentHasChanged").
function UIWidget:ParentHasChanged() end

---Keeps the widget at the place of a world object, or of a model's bone. Null ends that, and so does the target's destruction; the widget then stays where it is.
---@param t Transform?
---@param threeMode boolean False puts it at the object's position on the screen. True puts it into the world, facing the camera, UIWidget.sizeofThreeDElement high: that needs an HDRHelper on the main camera, and a panel for the widget alone. Afterwards, set its position, angles and scale again.
function UIWidget:SetFollowTarget(t, threeMode) end

---Places and resizes it, in whole units. Anchored sides keep their targets and adjust their offsets.
---@param x number The left side, in the parent's space.
---@param y number The lower side.
---@param width number
---@param height number
function UIWidget:SetRect(x, y, width, height) end

---The base class of controls that are composed of several widgets.
---@class UIWidgetContainer : ScriptBehaviour
UIWidgetContainer = {}

---An endless list from a few items: an item that leaves the viewport on one side is moved to the other and refilled. There must be more items than the viewport shows, all of the same size.
---@class UIWrapContent : ScriptBehaviour
---@field cullContent boolean Deactivates items outside the viewport.
---@field itemSize integer Units from one item to the next. After a later change call UIWrapContent.ResetChildPositions and UIWrapContent.WrapContent.
---@field maxIndex integer The index range of the list, which grows to the right and upwards: a vertical list of 20 goes from -19 to 0. It is endless while both are equal, so give a list of one entry a second one and make that transparent. After a later change call UIWrapContent.ResetChildPositions and UIWrapContent.WrapContent; a list that starts endless gets no ends later.
---@field minIndex integer The index range of the list, which grows to the right and upwards: a vertical list of 20 goes from -19 to 0. It is endless while both are equal, so give a list of one entry a second one and make that transparent. After a later change call UIWrapContent.ResetChildPositions and UIWrapContent.WrapContent; a list that starts endless gets no ends later.
---@field onInitializeItem nil|fun(go: GameObject, wrapIndex: integer, realIndex: integer) Fills an item. Called with its object, its index among its siblings, and its index in the list, which is 0 for the first and falls downwards: -1, -2. If it is set later, UIWrapContent.ResetChildPositions fills the items that are there.
UIWrapContent = {}

---@param call fun(go: GameObject, wrapIndex: integer, realIndex: integer)
---@return function
function UIWrapContent.OnInitializeItem(call) end

---Looks for the scroll view again, after a change of the parent. False when there is none that moves along one axis.
---@return boolean
function UIWrapContent:CacheScrollView() end

---Lines up the items anew from index 0 on, and fills them. In a scrolled list call UIWrapContent.WrapContent afterwards.
function UIWrapContent:ResetChildPositions() end

---Lines up the items anew, sorted by name, and fills them. In a scrolled list call UIWrapContent.WrapContent afterwards.
function UIWrapContent:SortAlphabetically() end

---Sorts the children by their position along the scroll axis.
function UIWrapContent:SortBasedOnScrollMovement() end

---Fills one item again.
---@param item Transform
---@param index integer Its index among its siblings.
function UIWrapContent:UpdateItem(item, index) end

---Moves the items that have left the viewport to the other side, and fills them. Scrolling does that by itself.
function UIWrapContent:WrapContent() end

---The API of the loading view's script: the view's bundle with its objects, textures and shaders, the player's answers, and a few helpers from classes that are not registered with Lua yet. The source of that bundle is "platform/PlatformBundle.bundle".
---@class UpdateRes : Object
---@field confirmCallback nil|fun(obj: boolean) Static. Waits for the player's answer.
---@field root GameObject? Static. Read-only. The first UI root.
UpdateRes = {}

---Lets the object's widget be touched, and keeps touches from what lies behind it.
---@param go GameObject?
function UpdateRes.AddWidgetCollider(go) end

---The player's answer. A second call is ignored.
---@param agreed boolean
function UpdateRes.Confirm(agreed) end

---Opens the page of the new client.
function UpdateRes.ForceUpdate() end

---@param transform Transform
---@param x any A placeholder for a further result.
---@param y any A placeholder for a further result.
---@param z any A placeholder for a further result.
---@return number x
---@return number y
---@return number z
function UpdateRes.GetTransformLocalPos(transform, x, y, z) end

---@param transform Transform
---@param x any A placeholder for a further result.
---@param y any A placeholder for a further result.
---@param z any A placeholder for a further result.
---@param w any A placeholder for a further result.
---@return number x
---@return number y
---@return number z
---@return number w
function UpdateRes.GetTransformLocalRotation(transform, x, y, z, w) end

---@param transform Transform
---@param x any A placeholder for a further result.
---@param y any A placeholder for a further result.
---@param z any A placeholder for a further result.
---@return number x
---@return number y
---@return number z
function UpdateRes.GetTransformLocalScale(transform, x, y, z) end

---A clone of the template of that name in the view's bundle. Only while the view is open.
---@param name string
---@return GameObject?
function UpdateRes.LoadGameObject(name) end

---Opens the view's bundle. Its shaders are available before the game's are loaded.
function UpdateRes.LoadRes() end

---A texture of the view's bundle. Only while the view is open.
---@param name string
---@return Texture?
function UpdateRes.LoadTexture(name) end

---Loads an image file by its path in the package.
---@param name string
---@return Texture?
function UpdateRes.LoadTextureFromPng(name) end

---@return UpdateRes
function UpdateRes.New() end

---Plays a sound of the view's bundle as the game's music. Only while the view is open.
---@param name string
---@param loop boolean
---@param volume number From 0 to 1; any other number stands for the player's setting.
function UpdateRes.PlayBGMusic(name, loop, volume) end

---Reads "platform/NAME.ebon3d", a bundle that holds a single texture of the same name.
---@param name string
---@return Texture?
function UpdateRes.ReadBundleTexture(name) end

---For the view's retry button. Does nothing unless the update has failed.
function UpdateRes.RestartResUpdate() end

---@param width any A placeholder for a further result.
---@param height any A placeholder for a further result.
---@return integer width
---@return integer height
function UpdateRes.ScreenSize(width, height) end

---@param widget UIWidget
---@param r number From 0 to 1, like the others.
---@param g number
---@param b number
function UpdateRes.SetColor(widget, r, g, b) end

---The parts of a nine-slice picture that keep their size, in pixels: left, bottom, right, top.
---@param texture UITexture
---@param x number
---@param y number
---@param z number
---@param w number
function UpdateRes.SetTextureBorder(texture, x, y, z, w) end

---@param transform Transform
---@param x number
---@param y number
---@param z number
function UpdateRes.SetTransformLocalPos(transform, x, y, z) end

---@param transform Transform
---@param x number
---@param y number
---@param z number
---@param w number
function UpdateRes.SetTransformLocalRotation(transform, x, y, z, w) end

---@param transform Transform
---@param x number
---@param y number
---@param z number
function UpdateRes.SetTransformLocalScale(transform, x, y, z) end

---Shows everything that the loading view can show, one after the other.
function UpdateRes.TestLoadingPanel() end

---Unloads the bundle; assets loaded from it stay valid.
function UpdateRes.UnloadRes() end

---The host's native dialog, with a link to the new client.
---@param title string
---@param message string
---@param confirm string
---@param cancel string
function UpdateRes.popUpdateAlertView(title, message, confirm, cancel) end

---Image upload and download for scripts. Each request calls its callback once, with true, or with false and the reason; an upload whose file is missing never does. Transfers and encoding run in the background. Relative paths are below the writable folder.
---@class UploadFile : Object
UploadFile = {}

---@return UploadFile
function UploadFile.New() end

---Setting a parameter again keeps its position.
---@param key string?
---@param value string?
function UploadFile:SetParams(key, value) end

---Saves the image as JPEG, whatever its original format. The callback gets true, or false and the error.
---@param url string
---@param callback function?
---@param path string The file to write.
function UploadFile:StartDownLoadFile(url, callback, path) end

---As UploadFile.StartDownLoadFile, but saves it as PNG.
---@param url string
---@param callback function?
---@param path string
function UploadFile:StartDownLoadPngFile(url, callback, path) end

---Posts a JPEG image as the form's field "myFile". The callback gets true and the server's reply, or false and the error. A missing file is only logged.
---@param url string
---@param path string
---@param callback function?
function UploadFile:StartUploadFile(url, path, callback) end

---General helpers for scripts.
---@class Util : Object
---@field DelayUnloadFrameConnt integer Static. Frames that a bundle waits here beyond those of CommonConst.BundleDelayUnLoadFrame.
---@field IsFullPackage boolean Static. Read-only. No file of the game remains to be downloaded.
---@field debugUILog boolean Static. Verbose logging of the user interface.
---@field lua_key_path string Static. The path of the file with the script archives' key seed.
---@field m_Platform string Static. The platform folder's name as scripts set it; empty means "android".
---@field m_android_loadfromfile_path string Static. What Util.GetReadOnlyPathForLoadFromFile puts before a name.
---@field m_data_path string Static. The program's data folder.
---@field m_lua_script_path string Static. Has no effect.
---@field m_persistent_data_path string Static. The writable folder.
---@field m_streaming_assets_path string Static. The package's folder.
---@field m_temporary_cache_path string Static. The cache folder. Util.GetCachePath does not follow a change.
---@field sound_path string Static. The folder of the sound bundles, "sound" unless the package sets another.
Util = {}

---Adds a sprite to the child if it has none.
---@param target GameObject?
---@param name string
---@return UISprite?
function Util.AddSlicedSpriteComponent(target, name) end

---Forgets the script archives: scripts that have not run yet cannot be required any more.
function Util.ClearLuaPak() end

---Does nothing.
function Util.ClearUrlCache() end

---Collects the client's garbage, not that of Lua. The game stands still meanwhile.
function Util.DoGCCollect() end

---Runs a text as a script. An error is logged.
---@param text string
function Util.DoLuaString(text) end

---Frees the caches and what nothing uses, for a moment at which the player waits. The music stops.
function Util.DoUnloadUnusedAssets() end

---For developers: opens port 9096 to programs on the same computer. Lua text that they send runs in the next frame.
function Util.EnableRemoteDebug() end

---The resource name of a bundle: "/assetbundle/android/gui/UI/bag.ebon3d" for "gui/UI/bag.ebon3d". It ignores Util.m_Platform.
---@param resName string
---@return string
function Util.GetAssetPath(resName) end

---The battery charge in percent; 100 without a battery, and 50 if the host does not know it.
---@return number
function Util.GetBatteryLevel() end

---The full path of a file in the cache folder.
---@param url string The file's path below that folder.
---@return string
function Util.GetCachePath(url) end

---The first object of exactly that name, active or not, depth first, beginning with the object itself.
---@param target GameObject?
---@param name string?
---@param includeSelf boolean Has no effect.
---@return GameObject?
function Util.GetChild(target, name, includeSelf) end

---As Util.GetChild, but returns the object's button.
---@param target GameObject?
---@param name string
---@return UIButton?
function Util.GetChildUIButton(target, name) end

---As Util.GetChild, but returns the object's label.
---@param target GameObject?
---@param name string
---@return UILabel?
function Util.GetChildUILabel(target, name) end

---As Util.GetChild, but returns the object's sprite.
---@param target GameObject?
---@param name string
---@return UISprite?
function Util.GetChildUISprite(target, name) end

---Several components in one call: Util.GetControl(window, { "ok", "UIButton", "title", "UILabel" }). Returns an empty array if any is missing.
---@param target GameObject?
---@param pairs any[] The name of a child, the class of its component, and so on.
---@return Array<Component>
function Util.GetControl(target, pairs) end

---The window's diagonal in inches; an estimate if Screen.Dpi is 0.
---@return number
function Util.GetDeviceScreenSize() end

---As Util.GetReadOnlyPath.
---@param url string
---@return string
function Util.GetDownReadOnlyPath(url) end

---The URL of the writable folder's copy if there is one, else the path in the package.
---@param url string
---@return string
function Util.GetDownStreamPath(url) end

---As Util.GetWritablePath, as a URL.
---@param url string
---@return string
function Util.GetDownWritablePath(url) end

---A file's address on the update server, in its current version.
---@param url string
---@param version integer Has no effect.
---@param useBakUrl boolean True for the backup server.
---@return string
function Util.GetHTTPDownloadPath(url, version, useBakUrl) end

---In pixels from the window's lower left corner, as Input.MousePosition.
---@return Vector2
function Util.GetLastTouchPosition() end

---Where the last touch of the interface hit a widget, in the interface's world.
---@return Vector3
function Util.GetLastWorldPosition() end

---How many destroyed objects the scripts still hold.
---@return integer
function Util.GetLuaNullObjectCount() end

---How many native objects the scripts hold.
---@return integer
function Util.GetLuaObjectCount() end

---The device's available memory, in megabytes.
---@return number
function Util.GetMemoryVail() end

---As Util.GetPlatForm.
---@return string
function Util.GetOsType() end

---The name of the platform's folders, "android" on a desktop too.
---@return string
function Util.GetPlatForm() end

---Loads a texture from a packaged bundle that lies outside of "assetbundle".
---@param path string Such as "platform/PlatformBundle.ebon3d".
---@param key string The texture's name in the bundle.
---@return Texture?
function Util.GetPlatformBundleTexture(path, key) end

---The full path of a file in the package.
---@param url string Its path below the package's folder, such as "misc/loading.lua".
---@return string
function Util.GetReadOnlyPath(url) end

---A packaged bundle's path in the client, which scripts cannot open: they call SyncResLoader.LoadBundle("cube.ebon3d", nil).
---@param url string
---@return string
function Util.GetReadOnlyPathForLoadFromFile(url) end

---The writable folder's copy if there is one, else the package's.
---@param url string
---@return string
function Util.GetReadablePath(url) end

---The writable folder's copy if there is one, else as Util.GetReadOnlyPathForLoadFromFile.
---@param url string
---@return string
function Util.GetReadablePathForLoadFromFile(url) end

---Free space for the writable folder, in bytes.
---@return integer
function Util.GetSDCardAvailaleSize() end

---Pixels.
---@param w any A placeholder for a further result.
---@param h any A placeholder for a further result.
---@return number w
---@return number h
function Util.GetScreenSize(w, h) end

---The call chain of native code, outermost first, as in Outer()->Inner().
---@return string
function Util.GetStackTraceModelName() end

---In the world.
---@param t Transform
---@param x any A placeholder for a further result.
---@param y any A placeholder for a further result.
---@param z any A placeholder for a further result.
---@return number x
---@return number y
---@return number z
function Util.GetTransformEulerAngles(t, x, y, z) end

---The direction of the object's +z, of length 1.
---@param t Transform
---@param x any A placeholder for a further result.
---@param y any A placeholder for a further result.
---@param z any A placeholder for a further result.
---@return number x
---@return number y
---@return number z
function Util.GetTransformForward(t, x, y, z) end

---@param t Transform
---@param x any A placeholder for a further result.
---@param y any A placeholder for a further result.
---@param z any A placeholder for a further result.
---@return number x
---@return number y
---@return number z
function Util.GetTransformLocalPos(t, x, y, z) end

---@param t Transform
---@param x any A placeholder for a further result.
---@param y any A placeholder for a further result.
---@param z any A placeholder for a further result.
---@return number x
---@return number y
---@return number z
function Util.GetTransformLocalScale(t, x, y, z) end

---In the world.
---@param t Transform
---@param x any A placeholder for a further result.
---@param y any A placeholder for a further result.
---@param z any A placeholder for a further result.
---@return number x
---@return number y
---@return number z
function Util.GetTransformPos(t, x, y, z) end

---In the world.
---@param t Transform
---@param x any A placeholder for a further result.
---@param y any A placeholder for a further result.
---@param z any A placeholder for a further result.
---@param w any A placeholder for a further result.
---@return number x
---@return number y
---@return number z
---@return number w
function Util.GetTransformRotation(t, x, y, z, w) end

---The full path of a file in the writable folder, whether it exists or not.
---@param url string The file's path below that folder.
---@return string
function Util.GetWritablePath(url) end

---Logs the text if the flag is true, with {0}, {1} and so on replaced by the arguments.
---@param flag boolean
---@param content string
---@param ... any
function Util.Iflog(flag, content, ...) end

---Knows a fixed list of the client's features by name. Util.IsFunctionExist asks for a Lua function, Util.IsMemExist for a member of a class.
---@param name string
---@return boolean
function Util.IsFunExist(name) end

---Whether there is a Lua function at a dotted path, such as "string.format". A missing table on the path is logged as an error.
---@param name string
---@return boolean
function Util.IsFunctionExist(name) end

---Whether a class has a public method, field or property of that name. Throws for an overloaded method.
---@param type Type Such as UILabel.GetClassType().
---@param member string?
---@return boolean
function Util.IsMemExist(type, member) end

---Shows a video on a new widget under the parent, which is 100 units wide and high until its size is set. When the player is prepared, the callback receives the widget and the player, and must call player:Play(). Playing the video again later does not call it again.
---@param video string A file with its folder, such as "videos/intro.mp4", in the package or in the writable folder; there it is renamed to end in ".mp4". Two videos must differ in more than their endings. A name alone stands for "assetbundle/android/videos/NAME.ebon3d", a renamed video.
---@param parent GameObject
---@param callback function?
---@param errorCallback? function? Gets the cause, once.
function Util.LoadVideo(video, parent, callback, errorCallback) end

---The path of a script inside the archives; empty if they do not contain it.
---@param name string
---@return string
function Util.LuaPath(name) end

---@param buffer string
---@return string
function Util.MD5Buffer(buffer) end

---In lower case. Throws for a missing file.
---@param file string A full path.
---@return string
function Util.Md5file(file) end

---@return Util
function Util.New() end

---Adds a leading "/" if there is none, and replaces each "//" with "/" in a single pass.
---@param path string
---@return string
function Util.NormalizePath(path) end

---Always true, also for a destroyed object. EbonEngine.EngineObject.Exists tells the truth.
---@param obj any
---@return boolean
function Util.ObjectIsExisted(obj) end

---Does nothing.
function Util.PauseEditor() end

---Does nothing.
---@param flag boolean
function Util.PauseEditor(flag) end

---Returns 1 and the hit point for a hit on the mask's layers; otherwise 0 and (0, 0, 0). Only objects with a collider are hit.
---@param x1 number The start of the ray.
---@param y1 number
---@param z1 number
---@param x2 number The direction of the ray, not its end.
---@param y2 number
---@param z2 number
---@param distance number
---@param layer integer A mask: 2 ^ 12 for layer 12 alone, the sum for several.
---@param px any A placeholder for a further result.
---@param py any A placeholder for a further result.
---@param pz any A placeholder for a further result.
---@return integer
---@return number px
---@return number py
---@return number pz
function Util.PhysicRaycast(x1, y1, z1, x2, y2, z2, distance, layer, px, py, pz) end

---Lists the native objects that the scripts hold in "snap0.txt", "snap1.txt" and so on in the writable folder, but only if CommonConst.LuaObjectStatistic was on when the settings were read.
function Util.PrintLuaObject() end

---Does nothing: see Util.SetScreenResolution.
---@param width integer
---@param height integer
function Util.SetGameScreenSize(width, height) end

---Sets the layer of the object and everything below it, active or not.
---@param target GameObject?
---@param layer integer The layer's number: see "Layers" in "packages.md".
function Util.SetObjectAndChildrenLayer(target, layer) end

---Only stores the number.
---@param level integer
function Util.SetPlayerLevel(level) end

---Resizes the window.
---@param width integer
---@param height integer
function Util.SetScreenResolution(width, height) end

---@param t Transform
---@param x number
---@param y number
---@param z number
function Util.SetTransformLocalPos(t, x, y, z) end

---@param t Transform
---@param x number
---@param y number
---@param z number
---@param w number
function Util.SetTransformLocalRotation(t, x, y, z, w) end

---@param t Transform
---@param x number
---@param y number
---@param z number
function Util.SetTransformLocalScale(t, x, y, z) end

---In the world.
---@param t Transform
---@param x number
---@param y number
---@param z number
function Util.SetTransformPos(t, x, y, z) end

---In the world.
---@param t Transform
---@param x number
---@param y number
---@param z number
---@param w number
function Util.SetTransformRotation(t, x, y, z, w) end

---Turns logging of pressed widgets on or off.
---@param on boolean
function Util.SetUICameraDebug(on) end

---The call stack of native code; debug.traceback gives that of the script.
---@return string
function Util.StackTrace() end

---Removes one leading "/", and replaces each "//" with "/" in a single pass.
---@param path string
---@return string
function Util.StripFirstSplash(path) end

---Does nothing.
function Util.Upgrade() end

---The key of script archives without a key file.
---@return integer
function Util.getEnctyptSeed() end

---Plays a video file into a render texture, and its sound through an audio source. Playback starts with VideoPlayer.Play; to start without a delay, call VideoPlayer.Prepare and wait for VideoPlayer.IsPrepared. A file that cannot be played leaves VideoPlayer.Playing false.
---@class VideoPlayer : ScriptBehaviour
---@field File string Its full path, in any format that ffmpeg can read. To play another file, call VideoPlayer.Stop first.
---@field Height integer Read-only.
---@field IsPrepared boolean Read-only. The first frame is in the target, and the sound is loaded.
---@field Length number Read-only. Seconds, known once the video is prepared.
---@field Playing boolean Read-only. From VideoPlayer.Play until a pause or the end. The end closes the video: its position and length are then 0, and another VideoPlayer.Play shows its first frame a moment later.
---@field Position number Read-only. Seconds from the start.
---@field Sound AudioSource? Without one the video is silent. Set it before VideoPlayer.Prepare and VideoPlayer.Play.
---@field Target RenderTexture? Each frame is stretched to its size.
---@field Width integer Read-only. 0 until the video is prepared, like the height.
Video.VideoPlayer = {}

---Until VideoPlayer.Play.
function Video.VideoPlayer:Pause() end

---Starts, or resumes after a pause. A video that was hidden is paused, too.
function Video.VideoPlayer:Play() end

---Opens the file in the background. VideoPlayer.IsPrepared tells when it can be shown.
function Video.VideoPlayer:Prepare() end

---Closes the file. The target keeps the last frame, and VideoPlayer.Play starts from the beginning.
function Video.VideoPlayer:Stop() end

---Plays videos from the writable folder full screen, through the host. The package's own video is first copied there.
---@class VideoManager : Singleton_VideoManager
---@field mLoop boolean Has no effect.
---@field mPlayRate number Has no effect.
---@field mVolume integer Has no effect.
VideoManager = {}

---Forgets the last video, and does not stop it.
function VideoManager:Clear() end

---Scripts do not run while the video plays, so this only counts right after VideoManager.StartPlayVideo: with true, the video waits for a touch.
---@param flag boolean
function VideoManager:Pause(flag) end

---Calls the first two functions immediately, then plays the video full screen, while the game is paused. If it cannot be played, the third function is called in every frame until the parent is destroyed or the next video starts.
---@param parent GameObject? Any object, which gets a component that watches the video.
---@param videoPath string In the writable folder, in a format that FFmpeg reads, such as MP4. For a packaged video use YDevice.PlayMovie.
---@param openListen function? Called without arguments, like the others.
---@param reachedListen function?
---@param encounteredErrorListen function?
function VideoManager:StartPlayVideo(parent, videoPath, openListen, reachedListen, encounteredErrorListen) end

---Does nothing: the host's video ends by itself, or when the player skips it.
function VideoManager:StopPlayVideo() end

---A script's description of one look: parts on a skeleton with an animation bundle, or one whole-object template. Players need at least two parts, a skeleton and animations. It loads nothing. Descriptions with equal template keys share one template.
---@class VisualPropertyInfo : Object
VisualPropertyInfo = {}

---As VisualPropertyInfo.setPreLoadAnims, for every look from now on.
---@param anims string[]?
function VisualPropertyInfo.AddMustPreLoadAnims(anims) end

---As VisualPropertyInfo.setPreLoadAnims, for every look with this animation bundle. Only the first list given for it is kept.
---@param animName string
---@param anims string[]?
function VisualPropertyInfo.AddMustPreLoadAnims4SpecificAnim(animName, anims) end

---Gives newInfo the skeleton and the parts of oldInfo that it does not name itself.
---@param newInfo VisualPropertyInfo?
---@param oldInfo VisualPropertyInfo?
function VisualPropertyInfo.MergeVisualInfo(newInfo, oldInfo) end

---@return VisualPropertyInfo
function VisualPropertyInfo.New() end

function VisualPropertyInfo:PrintPartInfo() end

---In a part change an empty name keeps the part's asset, and two empty names take the part off. At least one part must have a name.
---@param partName string The game's own word for the place, such as "hat", by which a later change finds the part.
---@param meshName string? A mesh bundle in the folder of the entity type, such as "hero_body".
---@param materialName string? A material bundle there, such as "hero_cloth".
function VisualPropertyInfo:addPartElement(partName, meshName, materialName) end

---The union of the description's own preloads, its animation bundle's and the global ones, such as "stat". The first call caches the result.
---@return List<string>
function VisualPropertyInfo:getPreloadAnims() end

---@return boolean
function VisualPropertyInfo:getRapidCreate() end

---@return boolean
function VisualPropertyInfo:getUseAbsolutePath() end

---@param boneName string? A skeleton bundle in the folder of the entity type, such as "hero_bone".
---@param animName string? An animation bundle there, such as "hero_anim". Without one, a single part does not move.
function VisualPropertyInfo:setBoneAndAnim(boneName, animName) end

---Another skeleton for a change of parts, which keeps the animations. At least one part must be named too. The model then leans by ModelData.AdjustAngleFor2D.
---@param boneName string?
function VisualPropertyInfo:setBoneName(boneName) end

---Clips of split animations that must be loaded before the model is shown, besides "stat". The others load when they are first played.
---@param anims string[]?
function VisualPropertyInfo:setPreLoadAnims(anims) end

---Describes a whole object. Parts are then ignored. For a baked one, set CommonConst.OpenAnimationInstance = true before the first such model.
---@param prefabName string? The path of its bundle, such as "model/npc/chick.ebon3d".
function VisualPropertyInfo:setPrefabName(prefabName) end

---The model loads at a higher priority and is assembled in one frame.
---@param flag boolean
function VisualPropertyInfo:setRapidCreate(flag) end

---Asset names are paths below the bundle folder, such as "model/npc/hat.ebon3d", not names in the folder of the entity type.
---@param flag boolean
function VisualPropertyInfo:setUseAbsolutePath(flag) end

---The times of the last opening of one window layout, stage by stage, in seconds. Always empty, since the client marks none.
---@class WindowMarker : Object
---@field recording boolean Static. Scripts may set it; it has no effect.
---@field recordingDetail boolean Static. Scripts may set it; it has no effect.
WindowMarker = {}

---Has no effect.
---@param layoutName string
function WindowMarker.AddWhiteList(layoutName) end

---Writes all markers to "ProfilerReporter.json" in the writable folder.
function WindowMarker.AnalysisData() end

---The windows that have been displayed, slowest first.
---@return Array<WindowMarker.WindowRankInfo>
function WindowMarker.GetWindowRankList() end

---@return WindowMarker
function WindowMarker.New() end

---Times are in milliseconds.
---@class WindowMarker.WindowRankInfo : Object
---@field layoutCallbackUse integer
---@field layoutName string
---@field loadUse integer
---@field openUse integer
---@field scriptCount integer
WindowMarker.WindowRankInfo = {}

---@return WindowMarker.WindowRankInfo
function WindowMarker.WindowRankInfo.New() end

---Device, installation and language queries for scripts and the client.
---@class YDevice : Singleton_YDevice
YDevice = {}

---@param text string
function YDevice:CopyToClipBoard(text) end

---Makes the folder that will hold a file, and every missing one above it.
---@param file string Relative to the writable folder, such as "shots/1.png".
---@return boolean
function YDevice:CreateDictionary(file) end

---Percent; 100 without a battery.
---@return integer
function YDevice:GetBatteryLevel() end

---@return YDevice
function YDevice.GetInstance() end

---The existing instance for index 0; null if there is none yet, and for any other index.
---@param i integer
---@return YDevice?
function YDevice.GetInstance(i) end

---The version of the installed resources, as in "package.txt" and raised by updates.
---@return integer
function YDevice:GetLocalResVersion() end

---@return string?
function YDevice:GetManufacturer() end

---@return string?
function YDevice:GetPackageName() end

---The name of the platform's folders, "android" on a desktop too.
---@return string
function YDevice:GetPlatForm() end

---How much of the game is installed; 40 is all.
---@return integer
function YDevice:GetResLevel() end

---@return string?
function YDevice:GetTextFormClipBoard() end

---As YDevice.getNativeHeapAllocateSize, without the fraction.
---@return integer
function YDevice:GetUsedMemory() end

---@param fileName string Relative to the writable folder, or a full path. Packaged files are not found.
---@return boolean
function YDevice:IsFileExist(fileName) end

---Whether this is an iOS device with at most 512 MB of memory. The result is cached.
---@return boolean
function YDevice:IsIos512M() end

---As YDevice.jumpToLink.
---@param url string
function YDevice:OpenBowser(url) end

---Plays a video full screen, in place of one that still plays. Returns at once; the game pauses in the next frame, and the function of PlatformSDK.SetRebackCallback is called at the video's end.
---@param path string Relative to the package, or a full path. Any format that FFmpeg reads, such as MP4.
---@param bgColor Color
---@param controlMode integer 0 or 1: a touch pauses and resumes, and Escape ends it. 2: any touch or key ends it. 3: it plays to the end.
---@param scalingMode integer 0 keeps the video's size, 1 fits it into the window, 2 fills the window and cuts off the rest, 3 stretches it.
function YDevice:PlayMovie(path, bgColor, controlMode, scalingMode) end

---Uploads "RealTimeReporter.json", the report of RealMarker, to the "net_profiler_url" of "platform/platform.lua".
function YDevice:PostNetProfilerData() end

---Uploads "ProfilerReporter.json", the report of WindowMarker.
---@param url string
function YDevice:PostProfilerData(url) end

---Uploads the previous run's log, once per run and only if the configuration server has asked for logs.
---@param platUserName string
function YDevice:PostUploadLog(platUserName) end

---Copies an image to the player's pictures.
---@param fileName string A full path.
function YDevice:UpdateLibrary(fileName) end

function YDevice:Vibrate() end

---Does nothing: this platform has no vibration types.
---@param type integer
function YDevice:VibrateV(type) end

---The folder for temporary files, with a "/" at its end.
---@return string
function YDevice:getCachePath() end

---@return integer
function YDevice:getDPI() end

---Identifies this game on this computer; the same after a new installation.
---@return string?
function YDevice:getDeviceId() end

---@return string
function YDevice:getDeviceModel() end

---Always "android".
---@return string
function YDevice:getDeviceSystemInfo() end

---The saved language, or else the device's: its code in the table LanguageMapTable of "misc/loading.lua", or its name if it has none there.
---@return string
function YDevice:getLocalLanguage() end

---@return string?
function YDevice:getMacAddress() end

---The game's memory that is in use, in MiB.
---@return number
function YDevice:getNativeHeapAllocateSize() end

---What is reserved and not in use, in MiB.
---@return number
function YDevice:getNativeHeapFreeSize() end

---All memory that the game has reserved, in MiB.
---@return number
function YDevice:getNativeHeapSize() end

---The window's diagonal.
---@return number
function YDevice:getScreenInches() end

---As YDevice.getScreenSize.
---@return Vector2
function YDevice:getScreenPhysicsSize() end

---The window's size in pixels.
---@return Vector2
function YDevice:getScreenSize() end

---The program's version, which the package's "host.json" can set.
---@return string?
function YDevice:getSdkVersion() end

---As YDevice.getDeviceId.
---@return string?
function YDevice:getStaticDeviceid() end

---The device's language, as a one-word English name.
---@return string
function YDevice:getSystemLanguage() end

---Always ANDROID.
---@return YDevice.Platform
function YDevice:getTargetPlatform() end

---The full path of a file in the writable folder.
---@param url string
---@return string
function YDevice:getWriteablePath(url) end

---Always false.
---@return boolean
function YDevice:is2GConnected() end

---Always false.
---@return boolean
function YDevice:is3GConnected() end

---Always false.
---@return boolean
function YDevice:is4GConnected() end

---Always true.
---@return boolean
function YDevice:isWifiConnected() end

---Opens a web page in the browser.
---@param url string
function YDevice:jumpToLink(url) end

---Ends the program and starts it again.
function YDevice:restartApp() end

---Chooses the player's language, also for later runs. An empty text returns to the device's.
---@param lang string A name or a code, such as "English" or "en".
function YDevice:saveLanguage(lang) end

---Music, sound effects and positional sounds, which are played by name, each from its own bundle: "town/bell" is the clip "bell" of the bundle "sound/town/bell".
---@class soundManager : Singleton_soundManager
soundManager = {}

---The clips of this folder stay in memory, also after soundManager.UnLoadSoundCache.
---@param folder string Below the sound folder: "town" for "town/bell". Folders below it do not count.
function soundManager:AddCacheType(folder) end

function soundManager:CleanAll3DSound() end

---Takes back soundManager.AddCacheType.
---@param folder string
function soundManager:DeleteCache(folder) end

---Pauses the music and the sounds of soundManager.Play3DSound too.
function soundManager:PauseAllSound() end

function soundManager:PauseBGMusic() end

---soundManager.ResumeAllSound continues it.
---@param index integer The channel, as given to soundManager.PlaySound.
function soundManager:PauseSound(index) end

---Repeats until soundManager.CleanAll3DSound or a change of scene. It is heard from the script's own AudioListener, such as one on the camera. Without one it is heard from the object "Sound", which a script has to move with the player, and to turn with the camera for left and right. Set its position: as the player's child it would end with him.
---@param clipName string
---@param x number The position in the scene, in world units.
---@param y number
---@param z number
---@param maxDistance number The distance beyond which the sound is inaudible.
---@param minDistance number The distance within which it has full volume.
---@param interval? number Seconds of silence between repeats; 0 loops the sound.
function soundManager:Play3DSound(clipName, x, y, z, maxDistance, minDistance, interval) end

---Replaces the current music. If that is the same track, it goes on with its old loop and volume, or begins again with them if it has ended: to change them, call soundManager.UnLoadMusic first. Music stops when the scripts change the scene with TerrainHelper.ChangeScene.
---@param name string?
---@param loop boolean
---@param volume number From 0 to 1; any other number stands for the volume that soundManager.SetBGMusicVolume has set.
function soundManager:PlayBGMusic(name, loop, volume) end

---The sound is dropped if it needs a free channel and all ten are busy. While it loads for the first time, only its last call counts.
---@param audioname string?
---@param loop boolean
---@param volume number From 0 to 1; any other number stands for the volume that soundManager.SetSoundVolume has set.
---@param index integer The channel, 0 to 9. Its sound is replaced. Any other number picks a free channel, so only soundManager.StopAllSound stops the sound for certain.
---@param speed? number The playback speed, which also changes the pitch. 1, as by default, is normal.
function soundManager:PlaySound(audioname, loop, volume, index, speed) end

---Resumes paused sounds. Stopped effects stay stopped, but positional sounds go on, and music that was stopped or unloaded, or has ended, begins again.
function soundManager:ResumeAllSound() end

---Restarts the music if it was not paused.
function soundManager:ResumeBGMusic() end

---Also applies to the music that is playing or loading.
---@param volume number From 0 to 1.
function soundManager:SetBGMusicVolume(volume) end

---Also applies to sounds that are already playing or loading.
---@param volume number From 0 to 1.
function soundManager:SetSoundVolume(volume) end

---Stops the music too, which then begins again with soundManager.ResumeAllSound, and pauses the sounds of soundManager.Play3DSound.
function soundManager:StopAllSound() end

---Paused music can still be resumed, unlike after soundManager.StopBgMusic.
function soundManager:StopBGMusic() end

---Ends paused music too: soundManager.ResumeBGMusic then begins the track again.
function soundManager:StopBgMusic() end

---@param index integer The channel, as given to soundManager.PlaySound.
function soundManager:StopSound(index) end

---Switching music back on restarts the track, as a loop and at the volume of soundManager.SetBGMusicVolume. While music is on, true restarts a track that was paused or stopped, or has ended.
---@param on boolean
function soundManager:SwitchMusic(on) end

---Either way all sound effects stop. While they are off, none can be played. Positional sounds are muted, and heard again when the others are switched on. The sounds of UIPlaySound go on: they have a volume of their own, PentoTools.soundVolume.
---@param on boolean
function soundManager:SwitchSound(on) end

---Stops the music and frees its memory. Music that is still loading is heard nevertheless, because it may be the next scene's: soundManager.StopBGMusic stops that too.
function soundManager:UnLoadMusic() end

---Forgets the clips of sound effects, which are otherwise kept after their first use.
function soundManager:UnLoadSoundCache() end

---A clip with a reference count, for scripts that manage their own cache.
---@class soundManager.ClipData : Object
---@field mClip AudioClip?
---@field mLastTime number
---@field mRefCount integer
soundManager.ClipData = {}

---Only clears the fields: the clip itself stays as it is.
function soundManager.ClipData:Destroy() end

---@param clip AudioClip?
---@param refCount integer
---@param lastTime number
---@return soundManager.ClipData
function soundManager.ClipData.New(clip, refCount, lastTime) end

EbonEngine.Texture2D = EbonEngine.Texture

-- Classes without a name in Lua: scripts only meet their objects.

do
---A snapshot of an Animator state.
---@class AnimatorStateInfo : Object
---@field Length number Read-only.
---@field Loops boolean Read-only.
---@field Name string Read-only.
---@field NormalizedTime number Read-only. 1 at the end of the clip. It goes on growing, whether the clip loops or not.
local class = {}
end

do
---An open .ebon3d file. It references its assets weakly: an asset in use outlives the bundle, and an unused one is freed, with its GPU resources, by the next AssetBundle.CollectUnused. One file may be open several times.
---@class AssetBundle : EngineObject
---@field Dependencies Array<string> Read-only. The names of the bundles that this one references directly.
---@field Entries Sequence<AssetEntry> Read-only.
---@field Main EngineObject? Read-only. The bundle's first asset; null for an empty bundle.
---@field ScenePaths Array<string> Read-only. Empty for a bundle without scenes.
local class = {}

---Closes the file, and destroys the loaded assets unless they are to be kept.
---@param keepLoaded boolean
function class:Close(keepLoaded) end

---Starts freeing unreferenced assets, without blocking. EngineObject.DestroyNow frees a single asset immediately; its bundle loads it again on the next request.
function class.CollectUnused() end

---Of any type.
---@param name string
---@return boolean
function class:Contains(name) end

---The first asset of that name and type, or null. It is loaded by the first call and then shared.
---@param name string
---@param type Type
---@return EngineObject?
function class:Load(name, type) end

---The first asset of that name, whatever its type, or null. It is loaded by the first call and then shared.
---@param name string
---@return EngineObject?
function class:Load(name) end

---All assets, in the order of AssetBundle.Entries.
---@return Array<EngineObject>
function class:LoadAll() end

---As AssetBundle.LoadAll, without holding up the frame.
---@return Request_
function class:LoadAllInBackground() end

---As AssetBundle.Load, without holding up the frame. The request's result is null if there is no such asset.
---@param name string
---@param type Type
---@return Request_EngineObject
function class:LoadInBackground(name, type) end

---Throws InvalidDataException, naming file and cause, when the contents are damaged.
---@param path string
---@return AssetBundle
function class.Open(path) end

---@param file string
---@param source string The name to use in error messages.
---@return AssetBundle
function class.Open(file, source) end

---The request has an error when the file is missing or damaged.
---@param path string
---@return Request_AssetBundle
function class.OpenInBackground(path) end

---As for a path, from a file that is in memory.
---@param file string
---@param source string The name to use in error messages.
---@return Request_AssetBundle
function class.OpenInBackground(file, source) end

---@param path string
---@param decipher fun(): string? Runs on a worker thread. Returns the decrypted contents, or null for a file that is not encrypted.
---@return Request_AssetBundle
function class.OpenInBackground(path, decipher) end
end

do
---One entry of a bundle's table of contents. The asset is deflated if its stored length is less than its length.
---@class AssetEntry : Object
---@field Kind string Read-only.
---@field Length integer Read-only.
---@field Name string Read-only.
---@field Offset integer Read-only.
---@field StoredLength integer Read-only.
local class = {}
end

do
---The glyphs of a bitmap font, as the font's bundle stores them.
---@class BMFont : Object
---@field baseOffset integer
---@field charSize integer The font's native size in pixels.
---@field glyphCount integer Read-only.
---@field isValid boolean Read-only.
---@field spriteName string The sprite in the font's atlas that contains the glyphs.
---@field texHeight integer
---@field texWidth integer
local class = {}

---Removes all glyphs.
function class:Clear() end

---The thin space is derived from the space.
---@param ch integer
---@return boolean
function class:ExistChar(ch) end

---Null for a character that the font lacks.
---@param index integer The character's code point.
---@return BMGlyph?
function class:GetGlyph(index) end

---@param index integer The character's code point.
---@param createIfMissing boolean Adds an empty glyph for a character that the font lacks.
---@return BMGlyph?
function class:GetGlyph(index, createIfMissing) end

---Crops all glyphs to a region of the texture, keeping the rest in position.
---@param xMin integer
---@param yMin integer
---@param xMax integer
---@param yMax integer
function class:Trim(xMin, yMin, xMax, yMax) end
end

do
---A glyph of a bitmap font, in texels. The offsets are from the pen position to its top left corner, y down.
---@class BMGlyph : Object
---@field advance integer
---@field channel integer A bit mask of the colour channels that hold the glyph; 0 and 15 mean all.
---@field fontChannel integer The shader gets it with the UVs.
---@field height integer
---@field index integer The character's code point.
---@field kerning List<integer>?|integer[]? A flat list of pairs: previous character, kerning amount.
---@field offsetX integer
---@field offsetY integer
---@field width integer
---@field x integer
---@field y integer
local class = {}

---0 for a pair without kerning.
---@param previousChar integer
---@return integer
function class:GetKerning(previousChar) end

---@param previousChar integer The code point of the character before this one.
---@param amount integer Moves this one to the right, in texels.
function class:SetKerning(previousChar, amount) end

---Crops the glyph to a region of the texture, keeping the rest in position.
---@param xMin integer
---@param yMin integer
---@param xMax integer
---@param yMax integer
function class:Trim(xMin, yMin, xMax, yMax) end
end

do
---An atlas sprite that replaces a character sequence in a text.
---@class BMSymbol : Object
---@field advance integer Read-only.
---@field height integer Read-only.
---@field length integer Read-only.
---@field offsetX integer Read-only.
---@field offsetY integer Read-only.
---@field sequence string
---@field spriteName string
---@field uvRect Rect Read-only.
---@field width integer Read-only.
local class = {}

---The next BMSymbol.Validate looks up the sprite again.
function class:MarkAsChanged() end

---Looks up the sprite. False when the atlas does not have it.
---@param atlas UIAtlas?
---@return boolean
function class:Validate(atlas) end
end

do
---A growable list that exposes its buffer, of which the first BetterList.size elements are valid, numbered from 0. It grows in fixed steps, so that the buffers of all widgets have a few recurring lengths and can be pooled.
---@class BetterList_UICamera : Object
---@field [integer] UICamera
---@field Used Array<UICamera> Read-only. The valid elements.
---@field buffer Array<UICamera>?|UICamera[]?
---@field size integer
local class = {}

---@param call fun(left: UICamera, right: UICamera): integer
---@return function
function class.CompareFunc(call) end

---@param item UICamera
function class:Add(item) end

---@param other BetterList_UICamera
function class:AddRange(other) end

---Keeps the buffer.
function class:Clear() end

---@param item UICamera
---@return boolean
function class:Contains(item) end

---@return any MoveNext() goes to the first element, then to the next, and is false at the end. Current is the element.
function class:GetEnumerator() end

---@param item UICamera
---@return integer -1 for an item that is not in the list.
function class:IndexOf(item) end

---@param index integer From 0 to BetterList.size, which is the end.
---@param item UICamera
function class:Insert(index, item) end

---The default value when the list is empty.
---@return UICamera?
function class:Pop() end

---Removes the first element that equals the item.
---@param item UICamera
---@return boolean
function class:Remove(item) end

---@param index integer
function class:RemoveAt(index) end

---Stable.
---@param compare fun(left: UICamera, right: UICamera): integer
function class:Sort(compare) end

---@return Array<UICamera>
function class:ToArray() end
end

do
---A growable list that exposes its buffer, of which the first BetterList.size elements are valid, numbered from 0. It grows in fixed steps, so that the buffers of all widgets have a few recurring lengths and can be pooled.
---@class BetterList_UIKeyNavigation : Object
---@field [integer] UIKeyNavigation
---@field Used Array<UIKeyNavigation> Read-only. The valid elements.
---@field buffer Array<UIKeyNavigation>?|UIKeyNavigation[]?
---@field size integer
local class = {}

---@param call fun(left: UIKeyNavigation, right: UIKeyNavigation): integer
---@return function
function class.CompareFunc(call) end

---@param item UIKeyNavigation
function class:Add(item) end

---@param other BetterList_UIKeyNavigation
function class:AddRange(other) end

---Keeps the buffer.
function class:Clear() end

---@param item UIKeyNavigation
---@return boolean
function class:Contains(item) end

---@return any MoveNext() goes to the first element, then to the next, and is false at the end. Current is the element.
function class:GetEnumerator() end

---@param item UIKeyNavigation
---@return integer -1 for an item that is not in the list.
function class:IndexOf(item) end

---@param index integer From 0 to BetterList.size, which is the end.
---@param item UIKeyNavigation
function class:Insert(index, item) end

---The default value when the list is empty.
---@return UIKeyNavigation?
function class:Pop() end

---Removes the first element that equals the item.
---@param item UIKeyNavigation
---@return boolean
function class:Remove(item) end

---@param index integer
function class:RemoveAt(index) end

---Stable.
---@param compare fun(left: UIKeyNavigation, right: UIKeyNavigation): integer
function class:Sort(compare) end

---@return Array<UIKeyNavigation>
function class:ToArray() end
end

do
---A growable list that exposes its buffer, of which the first BetterList.size elements are valid, numbered from 0. It grows in fixed steps, so that the buffers of all widgets have a few recurring lengths and can be pooled.
---@class BetterList_UIScrollView : Object
---@field [integer] UIScrollView
---@field Used Array<UIScrollView> Read-only. The valid elements.
---@field buffer Array<UIScrollView>?|UIScrollView[]?
---@field size integer
local class = {}

---@param call fun(left: UIScrollView, right: UIScrollView): integer
---@return function
function class.CompareFunc(call) end

---@param item UIScrollView
function class:Add(item) end

---@param other BetterList_UIScrollView
function class:AddRange(other) end

---Keeps the buffer.
function class:Clear() end

---@param item UIScrollView
---@return boolean
function class:Contains(item) end

---@return any MoveNext() goes to the first element, then to the next, and is false at the end. Current is the element.
function class:GetEnumerator() end

---@param item UIScrollView
---@return integer -1 for an item that is not in the list.
function class:IndexOf(item) end

---@param index integer From 0 to BetterList.size, which is the end.
---@param item UIScrollView
function class:Insert(index, item) end

---The default value when the list is empty.
---@return UIScrollView?
function class:Pop() end

---Removes the first element that equals the item.
---@param item UIScrollView
---@return boolean
function class:Remove(item) end

---@param index integer
function class:RemoveAt(index) end

---Stable.
---@param compare fun(left: UIScrollView, right: UIScrollView): integer
function class:Sort(compare) end

---@return Array<UIScrollView>
function class:ToArray() end
end

do
---A growable list that exposes its buffer, of which the first BetterList.size elements are valid, numbered from 0. It grows in fixed steps, so that the buffers of all widgets have a few recurring lengths and can be pooled.
---@class BetterList_UIToggle : Object
---@field [integer] UIToggle
---@field Used Array<UIToggle> Read-only. The valid elements.
---@field buffer Array<UIToggle>?|UIToggle[]?
---@field size integer
local class = {}

---@param call fun(left: UIToggle, right: UIToggle): integer
---@return function
function class.CompareFunc(call) end

---@param item UIToggle
function class:Add(item) end

---@param other BetterList_UIToggle
function class:AddRange(other) end

---Keeps the buffer.
function class:Clear() end

---@param item UIToggle
---@return boolean
function class:Contains(item) end

---@return any MoveNext() goes to the first element, then to the next, and is false at the end. Current is the element.
function class:GetEnumerator() end

---@param item UIToggle
---@return integer -1 for an item that is not in the list.
function class:IndexOf(item) end

---@param index integer From 0 to BetterList.size, which is the end.
---@param item UIToggle
function class:Insert(index, item) end

---The default value when the list is empty.
---@return UIToggle?
function class:Pop() end

---Removes the first element that equals the item.
---@param item UIToggle
---@return boolean
function class:Remove(item) end

---@param index integer
function class:RemoveAt(index) end

---Stable.
---@param compare fun(left: UIToggle, right: UIToggle): integer
function class:Sort(compare) end

---@return Array<UIToggle>
function class:ToArray() end
end

do
---A number of particles emitted at once, at a time in seconds after the start of each cycle.
---@class Burst : Object
---@field Count integer
---@field Time number
local class = {}
end

do
---The base of components that move, rotate or scale an object on hover and press, and restore it afterwards.
---@class ButtonMotion : ScriptBehaviour
---@field duration number Seconds.
---@field hover Vector3 Units, degrees or factors, as the component moves, rotates or scales.
---@field pressed Vector3 Units, degrees or factors, as the component moves, rotates or scales.
---@field tweenTarget Transform? Defaults to this object.
local class = {}
end

do
---The playback state of one clip: its time, speed and wrap mode.
---@class ClipState : Object
---@field Clip AnimationClip? Read-only.
---@field Length number Read-only. Seconds; 1 for a state without a clip.
---@field Name string Read-only.
---@field NormalizedTime number 1 is the end of the clip, 2 the end of its second loop.
---@field Speed number A multiplier; negative values play backwards.
---@field Time number
---@field WrapMode PlayMode
local class = {}
end

do
---Eight bits per channel, as stored in vertex streams and pixels.
---@class Color32 : Object
---@field A integer
---@field B integer
---@field G integer
---@field R integer
local class = {}
end

do
---A gradient key: a colour at a fraction of the lifetime, from 0 to 1.
---@class ColorKey : Object
---@field Color Color
---@field Part number
local class = {}
end

do
---An asset that consists only of stored fields, for tables and settings. Bundles identify it by its class name.
---@class DataAsset : EngineObject
local class = {}
end

do
---Finds out by rendering what the driver really does: a camera far from the playing area looks down at a few quads, renders once into a tiny texture, and the probe reads the pixels back. Nothing of it outlives the call.
---@class DeviceProbe : ScriptBehaviour
local class = {}
end

do
---An atlas that the game packs at run time.
---@class DynamicAtlas : ScriptBehaviour
local class = {}

---Empties the widget if it shows an icon of this atlas.
---@param uiTexture UITexture
function class:ReduceUITextureRef(uiTexture) end
end

do
---What scripts can do with a playing effect, attached or in the scene. Without an instance or its object every operation does nothing.
---@class EffectHandle : Object
local class = {}

---With false it gives off no more particles; those in the air live on.
---@param flag boolean
function class:EnableEmission(flag) end

---A placeholder until the success callback, and for good when there are too many particles.
---@return GameObject?
function class:GetGameobject() end

---The hide strategy that it was created with.
---@return FxHideStrategy
function class:GetHideAdvanceEffect() end

---Also true while it loads.
---@return boolean
function class:IsFxHideByPerformance() end

---Points its z axis at a point in the world.
---@param worldPosTarget Vector3
---@param onlyParent boolean With false, each of its particle systems turns there too.
function class:LookAtTarget(worldPosTarget, onlyParent) end

---Stops its particles. Its animations and its life time go on. In the success callback it is too early.
function class:Pause() end

function class:Resume() end

---Sets its heading in the world.
---@param angle number Degrees; 0 looks along z.
function class:SetAbsoluteZ(angle) end

---While hidden, it goes on unseen and ends in time. When it is shown before that, it plays from its beginning.
---@param hide boolean
function class:SetHideObject(hide) end

---Includes all objects of the effect.
---@param layer integer
function class:SetLayer(layer) end

---Draws lightning from the effect to a point in the world, renewed in each frame. Only after the success callback. Without further arguments it looks as in the effect's source, or is thin and blue.
---@param dstPos Vector3
function class:SetLightningEffect(dstPos) end

---As with the point alone.
---@param dstPos Vector3
---@param clr Color
---@param width number World units.
---@param segmentFac number Corners per unit, such as 5. With 0 the look stays as it was.
---@param noiseFac number How far a corner strays, in units.
function class:SetLightningEffect(dstPos, clr, width, segmentFac, noiseFac) end

---As with the point alone.
---@param dstPos Vector3
---@param clr Color
---@param startWidth number
---@param endWidth number
---@param segmentFac number Corners per unit, such as 5. With 0 the look stays as it was.
---@param noiseFac number How far a corner strays, in units.
function class:SetLightningEffect(dstPos, clr, startWidth, endWidth, segmentFac, noiseFac) end

---As with a point, to an object that may move. When that is destroyed, the end stays where it was.
---@param targetTra Transform?
---@param offset Vector3 From the object, along the world's axes.
function class:SetLightningEffect(targetTra, offset) end

---As with a point, to an object that may move. When that is destroyed, the end stays where it was.
---@param targetTra Transform?
---@param offset Vector3 From the object, along the world's axes.
---@param clr Color
---@param width number World units.
---@param segmentFac number Corners per unit, such as 5. With 0 the look stays as it was.
---@param noiseFac number How far a corner strays, in units.
function class:SetLightningEffect(targetTra, offset, clr, width, segmentFac, noiseFac) end

---As with a point, to an object that may move. When that is destroyed, the end stays where it was.
---@param targetTra Transform?
---@param offset Vector3 From the object, along the world's axes.
---@param clr Color
---@param startWidth number
---@param endWidth number
---@param segmentFac number Corners per unit, such as 5. With 0 the look stays as it was.
---@param noiseFac number How far a corner strays, in units.
function class:SetLightningEffect(targetTra, offset, clr, startWidth, endWidth, segmentFac, noiseFac) end

---Multiplies the scale of the object and of each one below it, so that the lower ones grow several times.
---@param scale Vector3
function class:SetLocalScaleForAllChild(scale) end

---Lets the air shimmer where children of the effect are, with ImageEffectManager.MaskScreenDistortionEffect. Only after the success callback.
---@param nodeName string The name of those children, which lie directly below the root of the effect.
---@param timeFactor number
---@param strength number
---@param delayTime number
---@param duration number
---@param useAlphaMask boolean
---@param noiseTexture string?
---@param maskDownSample number
---@param mainDownSample number
function class:SetMaskDistortionEffect(nodeName, timeFactor, strength, delayTime, duration, useAlphaMask, noiseTexture, maskDownSample, mainDownSample) end

---With true, as at first, an animated effect is hidden by its components alone, which is faster.
---@param flag boolean
function class:SetOptimizeAnimationActive(flag) end

---@param speed number 1 is normal.
function class:SetPlaySpeed(speed) end

---Turns it further. Scripts turn an effect as if the root of its source were not rotated.
---@param axis Vector3
---@param angle number Degrees.
---@param relativeTo Space About the effect's own axis, or the world's.
function class:SetRotate(axis, angle, relativeTo) end

---Turns it further about its own up axis.
---@param angle number Degrees.
function class:SetRotateZ(angle) end

---Sets the scale of the object, and multiplies the size of its particles by it, again at each call.
---@param scale number
function class:SetScale(scale) end
end

do
---A serialisable callback: a component's method by name, with parameter values. At run time it may also wrap a plain delegate or a script function. Controls keep lists of these for their events. The class has no name in Lua: scripts call its static functions on any element of such a list, as in tween.onFinished[0].Add(bar.onChange, update).
---@class EventDelegate : Object
---@field isEnabled boolean Read-only.
---@field isValid boolean Read-only.
---@field methodName string?
---@field oneShot boolean Removed from its list after it has run.
---@field parameters Array<EventDelegate.Parameter>? Scripts cannot make its elements.
---@field target Component? A delegate that is bound to a component becomes invalid when the component is destroyed.
local class = {}

---@param call fun()
---@return function
function class.Callback(call) end

---A callback that is in the list already is not added again.
---@param list EventDelegate[]?
---@param callback fun()
---@return EventDelegate?
function class.Add(list, callback) end

---A callback that is in the list already is not added again.
---@param list EventDelegate[]?
---@param callback fun()
---@param oneShot boolean Removes it from the list after it has run.
---@return EventDelegate?
function class.Add(list, callback, oneShot) end

---Adds a copy, unless an equal one is in the list already.
---@param list EventDelegate[]?
---@param ev EventDelegate
function class.Add(list, ev) end

---Adds a copy, unless an equal one is in the list already, and returns the one in the list.
---@param list EventDelegate[]?
---@param ev EventDelegate
---@param oneShot boolean Removes it from the list after it has run.
---@return EventDelegate?
function class.Add(list, ev, oneShot) end

---Calls nothing any more, and stays in its lists.
function class:Clear() end

---False when nothing ran: the target is destroyed or has no such method.
---@return boolean
function class:Execute() end

---Runs all delegates, which may change the list. An exception is logged and does not stop the others.
---@param list EventDelegate[]?
function class.Execute(list) end

---For old scripts; others pass their function itself. The result can be passed on, but a script cannot call it.
---@param lf function
---@return fun()
function class.FromLuaFunction(lf) end

---Whether any callback of the list can be called.
---@param list EventDelegate[]?
---@return boolean
function class.IsValid(list) end

---@param list EventDelegate[]?
---@param callback fun()
---@return boolean False if it was not in the list.
function class.Remove(list, callback) end

---@param list EventDelegate[]?
---@param ev EventDelegate
---@return boolean False if it was not in the list.
function class.Remove(list, ev) end

---Calls this function from now on, instead of what was set before.
---@param call nil|fun()
function class:Set(call) end

---Calls this method of the component from now on, instead of what was set before.
---@param target Component?
---@param methodName string?
function class:Set(target, methodName) end

---Replaces all callbacks of the list with this one.
---@param list EventDelegate[]?
---@param callback fun()
---@return EventDelegate?
function class.Set(list, callback) end

---Replaces all callbacks of the list with this one.
---@param list EventDelegate[]?
---@param del EventDelegate
function class.Set(list, del) end
end

do
---An argument: a constant, or a component's field or property, read at call time.
---@class EventDelegate.Parameter : Object
---@field field string?
---@field obj EngineObject?
---@field value any The object itself if no field is named.
local class = {}
end

do
---The base of components that play something on a UI event: forward when it begins, in reverse when it ends.
---@class EventPlayer : ScriptBehaviour
---@field callWhenFinished string? A method of the components on EventPlayer.eventReceiver, not a Lua function.
---@field disableWhenFinished AnimationOrTween.DisableCondition
---@field eventReceiver GameObject?
---@field ifDisabledOnPlay AnimationOrTween.EnableCondition
---@field onFinished List<EventDelegate> Scripts cannot make its elements. Run when all that was started has finished.
---@field playDirection AnimationOrTween.Direction
---@field resetOnPlay boolean Restarts on each play instead of continuing from the current time.
---@field trigger AnimationOrTween.Trigger
local class = {}

---Plays in the direction of EventPlayer.playDirection.
function class:Play() end

---@param forward boolean False plays against EventPlayer.playDirection.
function class:Play(forward) end
end

do
---The application's folders, without a trailing separator. The host sets them before the first frame.
---@class Folders : Object
---@field Cache string Read-only. Files that the system may delete.
---@field Data string Read-only. The installed program.
---@field Package string Read-only. The read-only files shipped with the program.
---@field Writable string Read-only. Persistent files: settings, downloads, logs.
local class = {}

---The desktop's standard locations for a program of this name.
---@param name string
---@return Folders
function class.ForProduct(name) end
end

do
---Holds the one scene object of a model or an effect and caches its components. Without an object every operation does nothing and every query gives a neutral value. Lookups treat the object as active, so parked objects can be prepared.
---@class Instance : Object
---@field Bones Array<Transform>? Read-only. The transforms of the active hierarchy at the first look-up, depth first, the object's own first.
---@field Boxcollider BoxCollider?
---@field InstanceObject GameObject? Setting it changes nothing else; Instance.Cast binds an object.
---@field IsVisible boolean Read-only. False only when a cached, enabled skinned renderer is seen by no camera.
---@field LocalPos Vector3
---@field LocalRotate Quaternion
---@field MeshFilter MeshFilter? Read-only.
---@field MeshRenders Array<MeshRenderer>? Read-only. The object's own mesh renderer alone, else all below it, inactive ones included.
---@field NoBone integer Constant. The bone id that stands for "no such bone".
---@field ObjAnimation Animator? Read-only. The object's own animator, which is then culled while invisible; else the first among its descendants, which always animates.
---@field Pos Vector3
---@field Renderer SkinnedMeshRenderer? Read-only. The object's own skinned renderer, else the first among its active children.
---@field Rotate Quaternion
---@field Scale Vector3
local class = {}

---Binds an object, whose components are then looked up anew.
---@param go GameObject?
---@param destroyOldObject boolean Destroys the object that was bound before; otherwise it stays in the scene.
function class:Cast(go, destroyOldObject) end

---Does nothing.
function class:Dispose() end

---@return boolean
function class:Empty() end

---@param id integer An index in Instance.Bones; null for any other.
---@return Transform?
function class:GetBoneByID(id) end

---The first bone of that name; null without one.
---@param name string?
---@return Transform?
function class:GetBoneByName(name) end

---The index in Instance.Bones of the first bone of that name, or Instance.NoBone.
---@param name string?
---@return integer
function class:GetBoneIDByName(name) end

---@param type Type
---@return Component?
function class:GetComponent(type) end

---0 without an object.
---@return integer
function class:GetLayer() end

---@return Transform?
function class:GetTransform() end

---@return boolean
function class:IsActive() end

---Hangs the object below the transform, at its place and with its rotation, and keeps the world scale.
---@param transform Transform?
function class:Parent(transform) end

---Hangs the object below the transform, with its rotation, and keeps the world scale.
---@param transform Transform?
---@param offset Vector3 The position relative to the transform.
function class:Parent(transform, offset) end

---Hangs the object below the transform, and takes on its rotation and scale.
---@param transform Transform?
---@param offset Vector3 The position relative to the transform.
function class:ParentFixedScale(transform, offset) end

---Hangs the object below the transform, and keeps the world rotation and the world scale.
---@param transform Transform?
---@param offset Vector3 The position relative to the transform.
function class:ParentReserveRotation(transform, offset) end

---Puts an object in the place of the bound one and returns the old one, undestroyed. A replacement that has a rotation of its own keeps it.
---@param go GameObject?
---@return GameObject?
function class:ReplaceInstanceObject(go) end

---Unbinds the object without destroying it.
function class:Reset() end

---@param active boolean
function class:SetActive(active) end

---Sets the layer of the hierarchy. An object that is on the layer already is not descended into.
---@param layer integer
function class:SetLayer(layer) end

---Unbinds the object without destroying it, and returns it.
---@return GameObject?
function class:UnCast() end

---Puts the object at the top of the scene, where it is now.
function class:UnParent() end
end

do
---The Instance of a model, which also knows the GPU-skinning component and how the object arrived. What belongs to an object is decided when it arrives: later a rider or another model may hang on it.
---@class ModelInstance : Instance
local class = {}
end

do
---A camera component that records a command buffer for every render, run before the camera's image effects.
---@class PostProcessBase : ScriptBehaviour
local class = {}

---@param x number
---@return number
function class.Exp2(x) end
end

do
---A renderer whose world-space quads are generated for each camera. Adjacent ones with the same material become one draw call, whatever their type.
---@class QuadRenderer : Renderer
local class = {}
end

do
---An asynchronous result that a routine can yield. The work runs on a worker thread; its final step runs on the main thread, the first time that the request is polled afterwards.
---@class Request_ : Wait
---@field Done boolean Read-only.
---@field Error string? Read-only. Null unless the request has failed.
---@field Result Array<EngineObject>? Read-only. Null until the request is done, and after a failure.
local class = {}
end

do
---An asynchronous result that a routine can yield. The work runs on a worker thread; its final step runs on the main thread, the first time that the request is polled afterwards.
---@class Request_AssetBundle : Wait
---@field Done boolean Read-only.
---@field Error string? Read-only. Null unless the request has failed.
---@field Result AssetBundle? Read-only. Null until the request is done, and after a failure.
local class = {}
end

do
---An asynchronous result that a routine can yield. The work runs on a worker thread; its final step runs on the main thread, the first time that the request is polled afterwards.
---@class Request_EngineObject : Wait
---@field Done boolean Read-only.
---@field Error string? Read-only. Null unless the request has failed.
---@field Result EngineObject? Read-only. Null until the request is done, and after a failure.
local class = {}
end

do
---A coroutine and its handle. It ends when its iterator does, on Routine.Stop, or when its component is destroyed.
---@class Routine : Wait
---@field Done boolean Read-only.
local class = {}

---Prevents further steps; a step in progress runs to its next yield.
function class:Stop() end
end

do
---A main light, a back light and the light of the planar shadows, as global values for a game's own shaders, such as the one of tests/Pictures/meadow: "_JSceneLightDir", "_JSceneLightColor", "_JSceneBackLightDir", "_JSceneBackLightColor", "_JSceneShadowLightDir", "_JShadowHeight", "_JShadowColor", "_JShadowFalloff". The rig that wrote last wins. It writes when it is first shown: call its Reset or AllReset when a field has changed, or when it is shown again. Directions point towards the light; an intensity scales all four channels. The fields that begin with "last" only tell what was set.
---@class SceneLightRig : ScriptBehaviour
---@field Intensity number
---@field backLightColor Color
---@field backLightEulerAngles Vector3
---@field backLightIntensity number
---@field color Color
---@field lastBackLightColor Color
---@field lastBackLightEulerAngles Vector3
---@field lastBackLightIntensity number
---@field lastColor Color
---@field lastIntensity number
---@field lastShadowColor Color
---@field lastShadowFalloff number
---@field lastShadowHeight number
---@field lastShadowLightEulerAngles Vector3
---@field qBackLight Quaternion The rotations that were applied last.
---@field qShadowLight Quaternion The rotations that were applied last.
---@field shadowColor Color
---@field shadowFalloff number
---@field shadowHeight number
---@field shadowLightEulerAngles Vector3
local class = {}

---@param eulerAngles Vector3 Degrees, in the world. The light shines along their z axis.
---@param color Color
---@param intensity number
function class:SetBackLight(eulerAngles, color, intensity) end
end

do
---@class SceneModelLightExt.ProjectionPlane : Object
---@field normal Vector3 Read-only.
---@field position Vector3
---@field rotation Quaternion
---@field target SceneModelLightExt?
local class = {}
end

do
---A glyph of an SDF font, in pixels at the font's point size. Its atlas rectangle is measured from the top left and excludes the padding. The offsets lead from the pen position on the baseline to its top left, y up. The channel is the atlas channel that holds it, starting at 1.
---@class SdfCharacter : Object
---@field Channel integer Read-only.
---@field Height number Read-only.
---@field Id integer Read-only.
---@field Scale number Read-only.
---@field Width number Read-only.
---@field X number Read-only.
---@field XAdvance number Read-only.
---@field XOffset number Read-only.
---@field Y number Read-only.
---@field YOffset number Read-only.
local class = {}
end

do
---The metrics shared by all glyphs of an SDF font. The padding is the spread of the distance field.
---@class SdfFace : Object
---@field AtlasHeight number Read-only.
---@field AtlasWidth number Read-only.
---@field Padding number Read-only.
---@field PointSize number Read-only.
---@field Scale number Read-only.
local class = {}
end

do
---A signed distance field font (0.5 on the contour, more inside): one texture is sharp at every size and supports outlines and shadows. It contains only the characters that it was built with.
---@class SdfFont : DataAsset
---@field Characters Sequence<SdfCharacter> Read-only.
---@field Face SdfFace Read-only.
---@field Kerning Sequence<SdfKerning> Read-only.
---@field Material Material?
local class = {}

---0 for a pair without kerning.
---@param left integer
---@param right integer
---@return number
function class:GetKerning(left, right) end

---@param codePoint integer
---@param character any A placeholder for a further result.
---@return boolean
---@return SdfCharacter character
function class:TryGetCharacter(codePoint, character) end

---The glyph's quad including the padding, in which outlines are drawn.
---@param codePoint integer
---@param info any A placeholder for a further result.
---@return boolean
---@return CharacterInfo info
function class:TryGetCharacter(codePoint, info) end
end

do
---The advance adjustment between a pair of characters.
---@class SdfKerning : Object
---@field Left integer Read-only.
---@field Right integer Read-only.
---@field XAdvanceOffset number Read-only.
local class = {}
end

do
---One pass: its render state and its GLSL, to which the device prepends the version and the keyword defines.
---@class ShaderPass : Object
---@field Fragment string Read-only.
---@field Name string Read-only.
---@field State Array<StateValue> Read-only.
---@field Vertex string Read-only.
local class = {}
end

do
---A standalone sprite asset: a region of a texture. In a bundle's source it is "data NAME SpriteAsset" with these fields below it, and SyncResLoader.LoadBundle gives it to scripts.
---@class SpriteAsset : DataAsset
---@field area Rect In pixels from the lower left; empty means the whole texture.
---@field border Vector4 The nine-slice border in pixels: left, bottom, right and top.
---@field texture Texture?
local class = {}
end

do
---A render state: a constant, or the property that holds it.
---@class StateValue : Object
---@field Number integer Read-only.
---@field Property string Read-only.
local class = {}
end

do
---The base of the tweens of a widget's width and height.
---@class TweenSize : ValueTween_Int32
---@field cachedWidget UIWidget Read-only.
---@field updateTable boolean Repositions the nearest parent table as the size changes.
local class = {}
end

do
---The state of one pointer: a finger, a mouse button or the controller.
---@class UICamera.MouseOrTouch : Object
---@field clickNotification UICamera.ClickNotification
---@field clickTime number In seconds of real time.
---@field current GameObject? The object under the pointer.
---@field delta Vector2 The movement in this frame, in screen pixels.
---@field dragStarted boolean
---@field dragged GameObject?
---@field ignoreDelta integer The number of frames for which movement is ignored.
---@field key KeyCode
---@field last GameObject? The object that was under the pointer in the previous frame.
---@field lastPos Vector2 The position in the frame before.
---@field pos Vector2 In screen pixels from the lower left corner.
---@field pressStarted boolean
---@field pressTime number In seconds of real time.
---@field pressed GameObject?
---@field pressedCam Camera? The camera whose ray hit the pressed object.
---@field totalDelta Vector2 The movement since the press, in screen pixels.
---@field touchBegan boolean The touch is new and has not been processed yet.
local class = {}
end

do
---A touch from a custom input source.
---@class UICamera.Touch : Object
---@field fingerId integer
---@field phase TouchPhase
---@field position Vector2
---@field tapCount integer
local class = {}
end

do
---@class UITextList.Paragraph : Object
---@field text string Read-only.
local class = {}
end

do
---A tween of one value between two end points. Subclasses define where the value is stored and how it is interpolated. One that a script adds plays at once: set its ends in the same frame.
---@class ValueTween_Color : UITweener
---@field from Color
---@field to Color
---@field value Color
local class = {}

---Sets the value to ValueTween.to, and leaves the tween running.
function class:SetCurrentValueToEnd() end

---Sets the value to ValueTween.from, and leaves the tween running.
function class:SetCurrentValueToStart() end

---Sets ValueTween.to to the present value.
function class:SetEndToCurrentValue() end

---Sets ValueTween.from to the present value.
function class:SetStartToCurrentValue() end
end

do
---A tween of one value between two end points. Subclasses define where the value is stored and how it is interpolated. One that a script adds plays at once: set its ends in the same frame.
---@class ValueTween_Int32 : UITweener
---@field from integer
---@field to integer
---@field value integer
local class = {}

---Sets the value to ValueTween.to, and leaves the tween running.
function class:SetCurrentValueToEnd() end

---Sets the value to ValueTween.from, and leaves the tween running.
function class:SetCurrentValueToStart() end

---Sets ValueTween.to to the present value.
function class:SetEndToCurrentValue() end

---Sets ValueTween.from to the present value.
function class:SetStartToCurrentValue() end
end

do
---A tween of one value between two end points. Subclasses define where the value is stored and how it is interpolated. One that a script adds plays at once: set its ends in the same frame.
---@class ValueTween_Single : UITweener
---@field from number
---@field to number
---@field value number
local class = {}

---Sets the value to ValueTween.to, and leaves the tween running.
function class:SetCurrentValueToEnd() end

---Sets the value to ValueTween.from, and leaves the tween running.
function class:SetCurrentValueToStart() end

---Sets ValueTween.to to the present value.
function class:SetEndToCurrentValue() end

---Sets ValueTween.from to the present value.
function class:SetStartToCurrentValue() end
end

do
---A tween of one value between two end points. Subclasses define where the value is stored and how it is interpolated. One that a script adds plays at once: set its ends in the same frame.
---@class ValueTween_Vector3 : UITweener
---@field from Vector3
---@field to Vector3
---@field value Vector3
local class = {}

---Sets the value to ValueTween.to, and leaves the tween running.
function class:SetCurrentValueToEnd() end

---Sets the value to ValueTween.from, and leaves the tween running.
function class:SetCurrentValueToStart() end

---Sets ValueTween.to to the present value.
function class:SetEndToCurrentValue() end

---Sets ValueTween.from to the present value.
function class:SetStartToCurrentValue() end
end

do
---Speech recognition through one of the host's services. The results arrive as host messages and go to the callbacks of the latest start, which each service has for itself.
---@class VoiceHelper_ChatVoiceHelper : Singleton_ChatVoiceHelper
---@field m_voice_finish_handler function? Static.
---@field m_volume_change_handler function? Static.
local class = {}

---The client calls it with the host's input level.
---@param volume integer
function class:OnVolumeChange(volume) end

---Ends the recording without a result, except for the failure that VoiceHelper.VoiceStart reports on a desktop.
---@return boolean
function class:VoiceCancel() end

---A desktop recognises no speech, so the first function gets false soon afterwards.
---@param voice_finish_handler function? Gets whether it succeeded, and the text.
---@param volume_change_handler function? Gets the input level while the player speaks.
---@return boolean
function class:VoiceStart(voice_finish_handler, volume_change_handler) end

---Ends the recording; the text follows.
---@return boolean
function class:VoiceStop() end
end

do
---Speech recognition through one of the host's services. The results arrive as host messages and go to the callbacks of the latest start, which each service has for itself.
---@class VoiceHelper_SpeechVoiceHelper : Singleton_SpeechVoiceHelper
---@field m_voice_finish_handler function? Static.
---@field m_volume_change_handler function? Static.
local class = {}

---The client calls it with the host's input level.
---@param volume integer
function class:OnVolumeChange(volume) end

---Ends the recording without a result, except for the failure that VoiceHelper.VoiceStart reports on a desktop.
---@return boolean
function class:VoiceCancel() end

---A desktop recognises no speech, so the first function gets false soon afterwards.
---@param voice_finish_handler function? Gets whether it succeeded, and the text.
---@param volume_change_handler function? Gets the input level while the player speaks.
---@return boolean
function class:VoiceStart(voice_finish_handler, volume_change_handler) end

---Ends the recording; the text follows.
---@return boolean
function class:VoiceStop() end
end

do
---A condition that a routine can yield, polled once per frame. Yielding null waits for the next frame. Routines, bundle requests and web requests are waits too.
---@class Wait : Object
---@field Done boolean Read-only.
---@field EndOfFrame Wait Static. Read-only. Resumes after all cameras have rendered, when the finished frame can be read back.
local class = {}

---In scaled time, so that it stands still in a pause.
---@param seconds number
---@return Wait
function class.Seconds(seconds) end
end

do
---What rain and snow share. The falling meshes are far from the scene, where a camera of their own draws them over the main camera's image; that camera copies the main camera's horizontal movement. Settings last for the whole run. The camera and the sound callbacks end with the weather.
---@class WeatherManager : ScriptBehaviour
local class = {}

---Called without arguments at each gust, until the weather ends. It can be registered before the weather begins.
---@param windfunc function?
function class:RegisterWindSoundFunc(windfunc) end
end

-- Enumerations: scripts write and read the numbers. The names are only told here, so UIDragDropItem.Restriction.Horizontal is an error.

---Loop callbacks stay registered and fire once each time that their animation is started, not each time that it repeats; the others fire once.
---@alias AnimCBMode integer
---| 0 # AnimCBNone
---| 1 # AnimCBOnce
---| 2 # AnimCBLoop

---Whether poses are applied in every frame, or only while one of the hierarchy's renderers is visible.
---@alias AnimationCulling integer
---| 0 # Always
---| 1 # CullTransforms

---@alias AnimationLetterOrder integer
---| 0 # Forward
---| 1 # Reverse
---| 2 # Random

---@alias AnimationOrTween.Direction integer
---| -1 # Reverse
---| 0 # Toggle
---| 1 # Forward

---The play direction after which the target is deactivated.
---@alias AnimationOrTween.DisableCondition integer
---| -1 # DisableAfterReverse
---| 0 # DoNotDisable
---| 1 # DisableAfterForward

---What happens when the target is inactive at the start.
---@alias AnimationOrTween.EnableCondition integer
---| 0 # DoNothing
---| 1 # EnableThenPlay
---| 2 # IgnoreDisabledState

---The event that starts playback. Those ending in True or False react only to the beginning or the end of their event.
---@alias AnimationOrTween.Trigger integer
---| 0 # OnClick
---| 1 # OnHover
---| 2 # OnPress
---| 3 # OnHoverTrue
---| 4 # OnHoverFalse
---| 5 # OnPressTrue
---| 6 # OnPressFalse
---| 7 # OnActivate
---| 8 # OnActivateTrue
---| 9 # OnActivateFalse
---| 10 # OnDoubleClick
---| 11 # OnSelect
---| 12 # OnSelectTrue
---| 13 # OnSelectFalse

---How long the effect lasts: until the model's animation changes, until it is removed, or until it has played once. None is like StaticFx, but does not force the effect to loop.
---@alias AttachedFX.TAttachedFxType integer
---| 0 # AnimFx
---| 1 # StaticFx
---| 2 # PlayOnceFx
---| 3 # None

---@alias AudioLoadState integer
---| 0 # Unloaded
---| 1 # Loading
---| 2 # Loaded
---| 3 # Failed

---The points during rendering at which a camera runs its command buffers.
---@alias CameraEvent integer
---| 0 # AfterTransparent
---| 1 # BeforeImageEffects

---What a camera clears before it draws. Color includes depth; both include the stencil.
---@alias ClearMode integer
---| 0 # Nothing
---| 1 # Depth
---| 2 # Color

---Whether a request cross-fades from the current animation. The default is to fade.
---@alias EAnimCrossFadeType integer
---| 0 # False
---| 1 # True
---| 2 # Default

---Where particles spawn, and their initial direction.
---@alias EmitterShape integer
---| 0 # Cone
---| 1 # Sphere
---| 2 # Box

---The kind of entity that a model stands for. It chooses the model's bundle folder, cache times and layer: 13 for the main role, 14 for other roles, pets, wings and sprites, 15 for monsters and mounts, 16 for NPCs, 17 for items and weapons, otherwise 0.
---@alias EntityType integer
---| -1 # Invalid
---| 0 # MainRole
---| 1 # OtherRole
---| 2 # NPC
---| 3 # Monster
---| 4 # AnimItem
---| 5 # Item
---| 6 # FX
---| 7 # Weapon
---| 8 # Mount
---| 9 # Pet
---| 10 # Wing
---| 11 # Sprite
---| 12 # Soldier
---| 13 # Unknown

---@alias FWMoveType integer
---| 0 # MOVE
---| 1 # JUMP
---| 2 # CONTINUESJUMP
---| 3 # SPECIALJUMP

---@alias FilterMode integer
---| 0 # Point
---| 1 # Bilinear
---| 2 # Trilinear

---@alias FontStyle integer
---| 0 # Normal
---| 1 # Bold
---| 2 # Italic

---Which children of an effect are left out: those ending in "_gj", those ending in "_gj" or "_zj", or none. 3 is the same as 2.
---@alias FxHideStrategy integer
---| 0 # HideHighLevel
---| 1 # HideMiddleLevel
---| 2 # NotHide
---| 3 # NotPlay

---On the model: 4 follows it, 5 follows it without turning, 6 follows it for a time, 7 follows it above its collider, and 0 stays where the model is now. On a bone: 1 turns with it, 2 does not, and 3 is turned exactly as the bone is. 8 and 9 are 0 and 5 without the tilt of 2D maps, 12 and 13 are 0 and 5 without the model's heading. 1 and 11 have the scale of the model; 4 and 10, which is on a bone, have their own at first, and then grow and shrink with the model. 14 is refused.
---@alias FxStickMode.TStickMode integer
---| 0 # Spawn
---| 1 # UserBone
---| 2 # UserBoneNoRotation
---| 3 # UserBoneFixedZeroRotation
---| 4 # Follow
---| 5 # FollowNoRotation
---| 6 # PartFollow
---| 7 # BoxColiderTop
---| 8 # SpawnNoPerspective
---| 9 # FollowNoRotationNoPerspective
---| 10 # UserBoneNoFixedLocalScale
---| 11 # FollowFixedLocalScale
---| 12 # SpawnNoRotation
---| 13 # FollowFixedRotaion
---| 14 # Unknown

---How long an effect's template stays. FxWeight.UI effects also ignore the particle budget and are never pooled.
---@alias FxWeight integer
---| 0 # DontDestroyOnLoad
---| 1 # DestroyOnLoad
---| 2 # UI

---Key codes as scripts and stored key bindings use them. Character keys have their lower-case ASCII code; mouse buttons and the first controller buttons are keys too.
---@alias KeyCode integer
---| 0 # None
---| 8 # Backspace
---| 9 # Tab
---| 13 # Return
---| 27 # Escape
---| 32 # Space
---| 48 # Alpha0
---| 49 # Alpha1
---| 50 # Alpha2
---| 51 # Alpha3
---| 52 # Alpha4
---| 53 # Alpha5
---| 54 # Alpha6
---| 55 # Alpha7
---| 56 # Alpha8
---| 57 # Alpha9
---| 97 # A
---| 98 # B
---| 99 # C
---| 100 # D
---| 101 # E
---| 102 # F
---| 103 # G
---| 104 # H
---| 105 # I
---| 106 # J
---| 107 # K
---| 108 # L
---| 109 # M
---| 110 # N
---| 111 # O
---| 112 # P
---| 113 # Q
---| 114 # R
---| 115 # S
---| 116 # T
---| 117 # U
---| 118 # V
---| 119 # W
---| 120 # X
---| 121 # Y
---| 122 # Z
---| 127 # Delete
---| 256 # Keypad0
---| 257 # Keypad1
---| 258 # Keypad2
---| 259 # Keypad3
---| 260 # Keypad4
---| 261 # Keypad5
---| 262 # Keypad6
---| 263 # Keypad7
---| 264 # Keypad8
---| 265 # Keypad9
---| 266 # KeypadPeriod
---| 267 # KeypadDivide
---| 268 # KeypadMultiply
---| 269 # KeypadMinus
---| 270 # KeypadPlus
---| 271 # KeypadEnter
---| 272 # KeypadEquals
---| 273 # UpArrow
---| 274 # DownArrow
---| 275 # RightArrow
---| 276 # LeftArrow
---| 277 # Insert
---| 278 # Home
---| 279 # End
---| 280 # PageUp
---| 281 # PageDown
---| 282 # F1
---| 283 # F2
---| 284 # F3
---| 285 # F4
---| 286 # F5
---| 287 # F6
---| 288 # F7
---| 289 # F8
---| 290 # F9
---| 291 # F10
---| 292 # F11
---| 293 # F12
---| 294 # F13
---| 295 # F14
---| 296 # F15
---| 300 # NumLock
---| 301 # CapsLock
---| 302 # ScrollLock
---| 303 # RightShift
---| 304 # LeftShift
---| 305 # RightControl
---| 306 # LeftControl
---| 307 # RightAlt
---| 308 # LeftAlt
---| 323 # Mouse0
---| 324 # Mouse1
---| 325 # Mouse2
---| 326 # Mouse3
---| 327 # Mouse4
---| 328 # Mouse5
---| 329 # Mouse6
---| 330 # JoystickButton0
---| 331 # JoystickButton1

---How much CPU time background loading may take away from the frames.
---@alias LoadingPriority integer
---| 0 # Low
---| 1 # BelowNormal
---| 2 # Normal
---| 4 # High

---@alias LogManagerInterface.LogLevel integer
---| 0 # LL_CRITICAL
---| 1 # LL_ERROR
---| 2 # LL_MAINTANCE
---| 3 # LL_WARNING
---| 4 # LL_INFO
---| 5 # LL_DEBUG
---| 6 # LL_COUNT

---@alias PentoText.Alignment integer
---| 0 # Automatic
---| 1 # Left
---| 2 # Center
---| 3 # Right
---| 4 # Justified

---Whether a bitmap font draws its symbols as sprites, and whether these take the text's colour.
---@alias PentoText.SymbolStyle integer
---| 0 # None
---| 1 # Normal
---| 2 # Colored

---What a clip does at its end. PlayMode.Default uses the clip's own mode.
---@alias PlayMode integer
---| 0 # Default
---| 1 # Once
---| 2 # Loop
---| 4 # PingPong
---| 8 # Hold

---The kinds of marked sections.
---@alias RealType integer
---| 0 # Protocal
---| 1 # MainUI
---| 2 # Panel
---| 3 # HeadName
---| 4 # MaxCount

---@alias RigidbodyConstraints integer
---| 0 # None
---| 2 # PositionX
---| 4 # PositionY
---| 8 # PositionZ
---| 16 # RotationX
---| 32 # RotationY
---| 64 # RotationZ

---What a scene effect does when it has played once: it ends, hides until SceneFx.Play, or begins again. With SceneFxType.None it stays, and only repeats what loops in its source. PlayLoop repeats its particles; a clip must loop in its source.
---@alias SceneFxType integer
---| 0 # PlayOnceDestroy
---| 1 # PlayOnceHide
---| 2 # PlayLoop
---| 3 # None

---@alias ShadowCastingMode integer
---| 0 # Off
---| 1 # On
---| 2 # TwoSided
---| 3 # ShadowsOnly

---@alias Space integer
---| 0 # World
---| 1 # Own

---Which of the package's missing files are fetched with a scene's own: none, those of the user interface, or all.
---@alias TerrainHelper.ResCheckType integer
---| 1 # None
---| 2 # CheckUI
---| 3 # CheckAll

---Pixel formats. Channels lie in memory in the order of the name.
---@alias TextureFormat integer
---| 0 # Rgba32
---| 1 # Rgb24
---| 2 # Rgb565
---| 3 # Argb32
---| 4 # RgbaHalf
---| 5 # DefaultHdr
---| 6 # RHalf
---| 7 # R11G11B10Float
---| 8 # Depth
---| 9 # Alpha8
---| 10 # RgbaFloat

---@alias TouchPhase integer
---| 0 # Began
---| 1 # Moved
---| 2 # Stationary
---| 3 # Ended
---| 4 # Cancelled

---The easing function of a tween; rich texts and lists use it too.
---@alias TweenType integer
---| -1 # None
---| 0 # Linear
---| 1 # Sine_EaseIn
---| 2 # Sine_EaseOut
---| 3 # Sine_EaseInOut
---| 4 # Quad_EaseIn
---| 5 # Quad_EaseOut
---| 6 # Quad_EaseInOut
---| 7 # Cubic_EaseIn
---| 8 # Cubic_EaseOut
---| 9 # Cubic_EaseInOut
---| 10 # Quart_EaseIn
---| 11 # Quart_EaseOut
---| 12 # Quart_EaseInOut
---| 13 # Quint_EaseIn
---| 14 # Quint_EaseOut
---| 15 # Quint_EaseInOut
---| 16 # Expo_EaseIn
---| 17 # Expo_EaseOut
---| 18 # Expo_EaseInOut
---| 19 # Circ_EaseIn
---| 20 # Circ_EaseOut
---| 21 # Circ_EaseInOut
---| 22 # Elastic_EaseIn
---| 23 # Elastic_EaseOut
---| 24 # Elastic_EaseInOut
---| 25 # Back_EaseIn
---| 26 # Back_EaseOut
---| 27 # Back_EaseInOut
---| 28 # Bounce_EaseIn
---| 29 # Bounce_EaseOut
---| 30 # Bounce_EaseInOut
---| 10000 # TWEEN_EASING_MAX

---@alias UIAnchor.Side integer
---| 0 # BottomLeft
---| 1 # Left
---| 2 # TopLeft
---| 3 # Top
---| 4 # TopRight
---| 5 # Right
---| 6 # BottomRight
---| 7 # Bottom
---| 8 # Center

---How an advanced sprite draws its centre or a side. A corner is invisible when both sides next to it are.
---@alias UIBasicSprite.AdvancedType integer
---| 0 # Invisible
---| 1 # Sliced
---| 2 # Tiled

---The way in which Filled grows: along a side, or around a corner, the middle of a side or the centre.
---@alias UIBasicSprite.FillDirection integer
---| 0 # Horizontal
---| 1 # Vertical
---| 2 # Radial90
---| 3 # Radial180
---| 4 # Radial360

---@alias UIBasicSprite.Flip integer
---| 0 # Nothing
---| 1 # Horizontally
---| 2 # Vertically
---| 3 # Both

---Simple stretches the picture. Sliced stretches only what is inside its border, and Tiled repeats it. Filled shows the part that UIBasicSprite.fillAmount gives. MirroredSimple shows the sprite on the left half and its mirror image on the right. Advanced treats each of the nine slices as its own type says.
---@alias UIBasicSprite.Type integer
---| 0 # Simple
---| 1 # Sliced
---| 2 # Tiled
---| 3 # Filled
---| 4 # Advanced
---| 5 # MirroredSimple

---@alias UIButtonMessage.Trigger integer
---| 0 # OnClick
---| 1 # OnMouseOver
---| 2 # OnMouseOut
---| 3 # OnPress
---| 4 # OnRelease
---| 5 # OnDoubleClick

---Whether the release of a pointer is a click.
---@alias UICamera.ClickNotification integer
---| 0 # None
---| 1 # Always
---| 2 # BasedOnDelta

---@alias UICamera.ControlScheme integer
---| 0 # Mouse
---| 1 # Touch
---| 2 # Controller

---What a raycast picks: the nearest collider in the world, or the frontmost widget.
---@alias UICamera.EventType integer
---| 0 # World_3D
---| 1 # UI_3D
---| 2 # World_2D
---| 3 # UI_2D

---The gesture that starts the drag. In a scroll view, other gestures scroll.
---@alias UIDragDropItem.Restriction integer
---| 0 # None
---| 1 # Horizontal
---| 2 # Vertical
---| 3 # PressAndHold

---@alias UIDragObject.DragEffect integer
---| 0 # None
---| 1 # Momentum
---| 2 # MomentumAndSpring

---How a panel cuts its widgets: not at all, by the alpha of a texture, or by a rectangle with soft edges. With ConstrainButDontClip a scroll view keeps to the rectangle, and nothing is cut.
---@alias UIDrawCall.Clipping integer
---| 0 # None
---| 1 # TextureMask
---| 3 # SoftClip
---| 4 # ConstrainButDontClip

---Once stops at the last frame. None does not play.
---@alias UIExFrameASprite.PlayStyle integer
---| 0 # Once
---| 1 # Loop
---| 2 # None

---From transparent to the colour, from the colour to transparent, or both one after the other.
---@alias UIFadeInOutPanel.FADEMODE integer
---| 0 # FADE_IN
---| 1 # FADE_OUT
---| 2 # FADE_INOUT

---Horizontal fills rows, Vertical fills columns, and CellSnap leaves each child in the nearest cell.
---@alias UIGrid.Arrangement integer
---| 0 # Horizontal
---| 1 # Vertical
---| 2 # CellSnap

---@alias UIGrid.Sorting integer
---| 0 # None
---| 1 # Alphabetic
---| 2 # Horizontal
---| 3 # Vertical
---| 4 # Custom

---The horizontal alignment of the lines in their label.
---@alias UIHAlign integer
---| -1 # UIAlign_AtDefault
---| 0 # UIAlign_AtCenter
---| 1 # UIAlign_AtLeft
---| 2 # UIAlign_AtRight

---@alias UIInput.EditboxAlign integer
---| 0 # TOP
---| 1 # CENTER
---| 2 # BOTTOM

---AutoCorrect is the same as Standard.
---@alias UIInput.InputType integer
---| 0 # Standard
---| 1 # AutoCorrect
---| 2 # Password

---@alias UIInput.KeyboardType integer
---| 0 # Default
---| 1 # ASCIICapable
---| 2 # NumbersAndPunctuation
---| 3 # URL
---| 4 # NumberPad
---| 5 # PhonePad
---| 6 # NamePhonePad
---| 7 # EmailAddress

---What the return key does. By default it begins a new line where the label has several lines and there is no validation, and submits elsewhere.
---@alias UIInput.OnReturnKey integer
---| 0 # Default
---| 1 # Submit
---| 2 # NewLine

---What may be typed. Username takes letters and digits and makes them small, Name gives each word a capital, and Filename refuses what a file's name cannot contain.
---@alias UIInput.Validation integer
---| 0 # None
---| 1 # Integer
---| 2 # Float
---| 3 # Alphanumeric
---| 4 # Username
---| 5 # Name
---| 6 # Filename

---@alias UIKeyBinding.Action integer
---| 0 # PressAndClick
---| 1 # Select
---| 2 # All

---@alias UIKeyBinding.Modifier integer
---| 0 # Any
---| 1 # Shift
---| 2 # Control
---| 3 # Alt
---| 4 # None

---Limits the automatic search for neighbours by position. Explicit links always take precedence.
---@alias UIKeyNavigation.Constraint integer
---| 0 # None
---| 1 # Vertical
---| 2 # Horizontal
---| 3 # Explicit

---For dynamic fonts. Always rasterises letters at the size that they have on the screen, so they keep their thin strokes when ShrinkContent or a small game window shrinks them. The others scale them down.
---@alias UILabel.Crispness integer
---| 0 # Never
---| 1 # OnDesktop
---| 2 # Always

---The outlines differ in the number of copies that a dynamic font draws. With an SDF font they look the same.
---@alias UILabel.Effect integer
---| 0 # None
---| 1 # Shadow
---| 2 # Outline
---| 3 # Outline8
---| 4 # Outline16
---| 5 # Outline32
---| 6 # OutlineAndShadow

---What gives way when the text does not fit the label: ShrinkContent makes the letters smaller, ClampContent cuts the text, ResizeFreely makes the label as large as the text, and ResizeHeight wraps the text and makes the label as high as that.
---@alias UILabel.Overflow integer
---| 0 # ShrinkContent
---| 1 # ClampContent
---| 2 # ResizeFreely
---| 3 # ResizeHeight

---With AllIsVisible no widget is culled, whether for its alpha or by a clip region. SpecialVisible is the same as Normal.
---@alias UIPanel.CalculateAlphaType integer
---| 0 # Normal
---| 1 # AllIsVisible
---| 2 # SpecialVisible

---How render queues are assigned: automatically by panel depth, counting up from UIPanel.startingRenderQueue, or that value for all draw calls.
---@alias UIPanel.RenderQueue integer
---| 0 # Automatic
---| 1 # StartAt
---| 2 # Explicit

---@alias UIPlaySound.Trigger integer
---| 0 # OnClick
---| 1 # OnMouseOver
---| 2 # OnMouseOut
---| 3 # OnPress
---| 4 # OnRelease
---| 5 # Custom
---| 6 # OnEnable
---| 7 # OnDisable

---@alias UIPopupList.OpenOn integer
---| 0 # ClickOrTap
---| 1 # RightClick
---| 2 # DoubleClick
---| 3 # Manual

---@alias UIPopupList.Position integer
---| 0 # Auto
---| 1 # Above
---| 2 # Below

---@alias UIProgressBar.FillDirection integer
---| 0 # LeftToRight
---| 1 # RightToLeft
---| 2 # BottomToTop
---| 3 # TopToBottom

---@alias UIRect.AnchorType integer
---| 0 # None
---| 1 # Unified
---| 2 # Advanced

---When the anchors are applied: each time the object is enabled, in each frame, or once.
---@alias UIRect.AnchorUpdate integer
---| 0 # OnEnable
---| 1 # OnUpdate
---| 2 # OnStart

---@alias UIRoot.Constraint integer
---| 0 # Fit
---| 1 # Fill
---| 2 # FitWidth
---| 3 # FitHeight

---Constrained gives the screen the manual size in units, whatever its resolution; ConstrainedOnMobiles does the same here. Flexible makes a unit one pixel, within the minimum and maximum height.
---@alias UIRoot.Scaling integer
---| 0 # Flexible
---| 1 # Constrained
---| 2 # ConstrainedOnMobiles

---@alias UIScrollView.DragEffect integer
---| 0 # None
---| 1 # Momentum
---| 2 # MomentumAndSpring

---@alias UIScrollView.Movement integer
---| 0 # Horizontal
---| 1 # Vertical
---| 2 # Unrestricted
---| 3 # Custom

---@alias UIScrollView.ShowCondition integer
---| 0 # Always
---| 1 # OnlyIfNeeded
---| 2 # WhenDragging

---@alias UIScrollView.contentAlign integer
---| 0 # AlignMin
---| 1 # AlignMax

---Which cells have an item: the visible ones, or also those of the pages next to them.
---@alias UIScrollViewSystem.CheckType integer
---| 0 # ByVisible
---| 1 # ByPage

---@alias UIScrollViewSystem.MovemenType integer
---| 0 # Elastic
---| 1 # Clamped

---@alias UIScrollViewSystem.Movement integer
---| 0 # Horizontal
---| 1 # Vertical

---BasedOnHeight takes both sides from the container's height. The last two keep the ratio of UIStretch.initialSize: the first covers the container, the second fits into it.
---@alias UIStretch.Style integer
---| 0 # None
---| 1 # Horizontal
---| 2 # Vertical
---| 3 # Both
---| 4 # BasedOnHeight
---| 5 # FillKeepingRatio
---| 6 # FitInternalKeepingRatio

---@alias UITable.Direction integer
---| 0 # Down
---| 1 # Up

---The same values as Sorting.
---@alias UITable.Sorting integer
---| 0 # None
---| 1 # Alphabetic
---| 2 # Horizontal
---| 3 # Vertical
---| 4 # Custom

---Text is aligned to the top; Chat to the bottom, where its newest line stays visible.
---@alias UITextList.Style integer
---| 0 # Text
---| 1 # Chat

---@alias UITweener.Style integer
---| 0 # Once
---| 1 # Loop
---| 2 # PingPong

---@alias UIWidget.Pivot integer
---| 0 # TopLeft
---| 1 # Top
---| 2 # TopRight
---| 3 # Left
---| 4 # Center
---| 5 # Right
---| 6 # BottomLeft
---| 7 # Bottom
---| 8 # BottomRight

---An icon clamps until a widget repeats it or a material gets it.
---@alias WrapMode integer
---| 0 # Repeat
---| 1 # Clamp
---| 2 # ClampUntilRepeated

---The values of YDevice.getTargetPlatform.
---@alias YDevice.Platform integer
---| 0 # WINDOWS
---| 3 # ANDROID
---| 4 # IPHONE
---| 5 # IPAD
---| 6 # UNKNOW
