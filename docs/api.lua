---@meta
-- What the scripts of a game can use. tools/api writes this file from the C# sources, for editors that check and complete Lua.
-- Functions with a colon belong to an object, those with a dot to the class. The summaries are those of the C# code: null is nil.

-- Vectors, quaternions, colours and rays are tables. Each operation gives a new one, and so does each read of a constant such as
-- Vector3.up. Angles are in degrees.

---Where a Vector3 is wanted, its z is 0.
---@class Vector2 : Vector3
---@field x number
---@field y number
---@field zero Vector2
---@field one Vector2
---@field up Vector2
---@field right Vector2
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

---@param a Vector2
---@param b Vector2
---@return Vector2
function Vector2.Min(a, b) end

---@param a Vector2
---@param b Vector2
---@return Vector2
function Vector2.Max(a, b) end

---@class Vector3
---@field x number
---@field y number
---@field z number
---@field zero Vector3
---@field one Vector3
---@field up Vector3
---@field down Vector3
---@field right Vector3
---@field left Vector3
---@field forward Vector3
---@field back Vector3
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

---At most one step along the way.
---@param from Vector3
---@param to Vector3
---@param step number
---@return Vector3
function Vector3.MoveTowards(from, to, step) end

---@param a Vector3
---@param b Vector3
---@return Vector3
function Vector3.Min(a, b) end

---@param a Vector3
---@param b Vector3
---@return Vector3
function Vector3.Max(a, b) end

---@class Vector4
---@field x number
---@field y number
---@field z number
---@field w number
---@field zero Vector4
---@field one Vector4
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
---@field identity Quaternion
---@operator mul(Quaternion): Quaternion
---@operator mul(Vector3): Vector3
---@operator unm: Quaternion
---@overload fun(x?: number, y?: number, z?: number, w?: number): Quaternion
Quaternion = {}

---@param x? number
---@param y? number
---@param z? number
---@param w? number
---@return Quaternion
function Quaternion.New(x, y, z, w) end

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

---@param angle number
---@param axis Vector3
---@return Quaternion
function Quaternion.AngleAxis(angle, axis) end

---@param forward Vector3
---@param up? Vector3
---@return Quaternion
function Quaternion.LookRotation(forward, up) end

---@param a Quaternion
---@param b Quaternion
---@return number
function Quaternion.Dot(a, b) end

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
---@field white Color
---@field black Color
---@field clear Color
---@field gray Color
---@field red Color
---@field green Color
---@field blue Color
---@field yellow Color
---@field cyan Color
---@field magenta Color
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

---@param r number
---@param g number
---@param b number
---@param a? number
function Color:Set(r, g, b, a) end

---@return number r, number g, number b, number a
function Color:Get() end

---@return Color
function Color:Clone() end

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
---@param direction Vector3
---@return Ray
function Ray.New(origin, direction) end

---@param distance number
---@return Vector3
function Ray:GetPoint(distance) end

-- Native collections. Arrays and lists are indexed from 0; "#" gives their length.

System = {}

---@class Object
---@field GetClassType fun(): Type The class itself, for functions that take a type.

---@class Type

---@class Array<T>: { [integer]: T }
---@field Length integer Read-only.
System.Array = {}

---A copy as a Lua table from 1, for ipairs.
---@return table
function System.Array:ToTable() end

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

---@class Dictionary<K, V>: { [K]: V }
---@field Count integer Read-only.
System.Dictionary = {}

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
---@field callWhenFinished string?
---@field current ActiveAnimation? The one whose callbacks are running.
---@field eventReceiver GameObject?
---@field isPlaying boolean Read-only. True until the clip reaches its end in the play direction; always true for a looping clip.
---@field onFinished List<EventDelegate>|EventDelegate[]
---@field playbackTime number Read-only. Seconds from the start of the clip.
ActiveAnimation = {}

---Jumps to the end.
function ActiveAnimation:Finish() end

---Null when there is no such clip, or when the target is inactive and may not be activated.
---@overload fun(anim: Animator?, clipName: string, playDirection: AnimationOrTween.Direction, enableBeforePlay?: AnimationOrTween.EnableCondition, disableCondition?: AnimationOrTween.DisableCondition): ActiveAnimation?
---@param anim Animation?
---@param clipName string
---@param playDirection AnimationOrTween.Direction
---@param enableBeforePlay? AnimationOrTween.EnableCondition
---@param disableCondition? AnimationOrTween.DisableCondition
---@return ActiveAnimation?
function ActiveAnimation.Play(anim, clipName, playDirection, enableBeforePlay, disableCondition) end

---The area of interest: notifies scripts when a marker (an NPC, a door, an effect) comes near a watcher (usually the main role) and when it is left behind. A marker belongs to one watcher at a time. Callbacks run when the frame's pass is over, so they may add, move and remove entities. Types are those of AoiType, or any other number.
---@class Aoi : Singleton_Aoi
Aoi = {}

---@param call fun(type: integer, typeId: integer)
---@return function
function Aoi.aoiDelegate(call) end

---Returns the entity's id. One that exists already keeps its position and role.
---@param isWatcher boolean
---@param type integer
---@param typeId integer
---@param x number
---@param y number
---@return integer
function Aoi:AddEntity(isWatcher, type, typeId, x, y) end

---@param id integer
---@param isWatcher boolean
function Aoi:ChangeType(id, isWatcher) end

---Removes all entities without callbacks. Callbacks, radii and the enabled flag are kept.
function Aoi:ClearAll() end

---No leave callback follows.
---@param type integer
---@param typeId integer
function Aoi:DelEntity(type, typeId) end

---@param id integer
---@param x number
---@param y number
function Aoi:EntityUpdate(id, x, y) end

function Aoi:OnUpdate() end

---@param type integer
---@param callback function?
function Aoi:RegisterEnterCallBack(type, callback) end

---@param type integer
---@param listener nil|fun(type: integer, typeId: integer)
function Aoi:RegisterEnterCallBackDelegate(type, listener) end

---@param type integer
---@param callback function?
function Aoi:RegisterLeaveCallBack(type, callback) end

---@param type integer
---@param listener nil|fun(type: integer, typeId: integer)
function Aoi:RegisterLeaveCallBackDelegate(type, listener) end

---@param enable boolean
function Aoi:SetEnable(enable) end

---Sets the radii of a type from 0 to 14. Negative ones are ignored.
---@param type integer
---@param enterRadis number
---@param leaveRadis number
function Aoi:SetRadis(type, enterRadis, leaveRadis) end

---Loads several textures asynchronously, and caches them under the requested names.
---@class AsyncResLoader : Object
AsyncResLoader = {}

---The function gets the textures as its arguments, in the order of their names; one that failed is nil.
---@param resList string[]
---@param loadCallBack function
function AsyncResLoader.AsyncLoadCommTexFromLua(resList, loadCallBack) end

---Describes an effect to attach to a model.
---@class AttachFxBuildInfo : Object
---@field BreakTime number Seconds until a TStickMode.PartFollow effect stops following.
---@field ForceCreate boolean Ignores the particle budget.
---@field FxType AttachedFX.TAttachedFxType
---@field FxWeight FxWeight
---@field HideFxStrategy FxHideStrategy
---@field PSName string
---@field PlayDelay number Seconds from the arrival of its object until it plays.
---@field PlayForwardTime number
---@field RepeatTimes integer
---@field StickMode FxStickMode
---@field SucCallBack function? Called once, when the effect has its object. The effect takes it out of this record.
AttachFxBuildInfo = {}

---@return AttachFxBuildInfo
function AttachFxBuildInfo.New() end

function AttachFxBuildInfo:Reset() end

---An effect that belongs to a model. The model rents it, steps it every frame and removes it; scripts control it.
---@class AttachedFX : EffectHandle
---@field mStaticBuildInfo AttachFxBuildInfo The record that scripts fill before they attach an effect.
AttachedFX = {}

---Releases the instance, whose object leaves the model at once.
function AttachedFX:Clear() end

function AttachedFX:Dispose() end

---TStickMode.Follow when its bone was not found, TStickMode.Spawn when it has stopped following.
---@return FxStickMode
function AttachedFX:GetStickMode() end

---@return boolean
function AttachedFX:IsTimeOut() end

---Owns the UI avatars, and gives each of them one of ten slots: world positions far from the playing area.
---@class AvatarManager : Singleton_AvatarManager
AvatarManager = {}

function AvatarManager:Clear() end

---Moves the model to a slot and starts rendering it. Null while the model's real object has not arrived.
---@param entity ModelData?
---@param width integer The sprite's width in UI units; the height likewise.
---@param height integer
---@param orsize number A third of the camera's orthographic size, or of its field of view in degrees.
---@param use3DCamera boolean
---@param useHDR? boolean
---@param scale? number Scales the resolution of the render texture.
---@return MyAvatar?
function AvatarManager:CreateAvatar(entity, width, height, orsize, use3DCamera, useHDR, scale) end

---Does nothing for an avatar that is not in the list.
---@param avatar MyAvatar?
function AvatarManager:DestroyAvatar(avatar) end

---Forwards a scene object's lifecycle, visibility and trigger events to Lua functions. Functions run in registration order, once per registration, and are disposed of with the component.
---@class BehaviourHelper : ScriptBehaviour
---@field OnBecameInvisibleDelete nil|fun(target: GameObject) Visibility callbacks that also report the object as invisible while the smoothness level is low.
---@field OnBecameVisibleDelete nil|fun(target: GameObject) Visibility callbacks that also report the object as invisible while the smoothness level is low.
BehaviourHelper = {}

---@param call fun(target: GameObject)
---@return function
function BehaviourHelper.gameObjectDelegate(call) end

---@param callBack function?
function BehaviourHelper:RigisterBecameInVisibleCall(callBack) end

---@param callBack function?
function BehaviourHelper:RigisterBecameVisibleCall(callBack) end

---@param callBack function?
function BehaviourHelper:RigisterOnDestroy(callBack) end

---@param callBack function?
function BehaviourHelper:RigisterStartCall(callBack) end

---@param callBack function?
function BehaviourHelper:RigisterTriggerEnter(callBack) end

---@param callBack function?
function BehaviourHelper:RigisterTriggerExit(callBack) end

---@param callBack function?
function BehaviourHelper:RigisterTriggerStay(callBack) end

---@param callBack function?
function BehaviourHelper:RigisterUpdateCall(callBack) end

---A blink that follows a list of keys, which all such blinks share. It counts frames, not time.
---@class BlinkObjectCustomFrame : Object
BlinkObjectCustomFrame = {}

---Sets the keys: frame numbers from 0 on that never decrease, and an intensity of 0 or more for each. Any other input leaves the keys as they are.
---@param frames integer[]?
---@param intensityList number[]?
function BlinkObjectCustomFrame.SetCustomeFrameList(frames, intensityList) end

---A bloom in four passes whose shader parameters the scripts set directly. BloomEffect.shader explains them.
---@class BloomEffect : ImageEffectBase
---@field _AlphaMask number
---@field _Combine number
---@field _FilterValue Vector4
---@field _Offsets Vector4
---@field _StretchWidth number
---@field testMode boolean Writes the fields to the material for every image, not only after BloomEffect.SetArgs.
BloomEffect = {}

---@param filterValue Vector4
---@param offsets Vector4
---@param stretchWidth number
---@param combine number
---@param alphaMask number
function BloomEffect:SetArgs(filterValue, offsets, stretchWidth, combine, alphaMask) end

---Captures the scene into a texture widget named "Screen" below the UI root. The widget owns the capture.
---@class BlurScreen : Object
BlurScreen = {}

---Null without a main camera.
---@overload fun(power: integer, radius: number, iterations: integer, percent: number): UITexture?
---@param power integer
---@param radius number
---@param iterations integer
---@return UITexture?
function BlurScreen.GrepScene(power, radius, iterations) end

---@param power integer
---@param radius number
---@param iterations integer
---@return UITexture
function BlurScreen.GrepSceneAndUI(power, radius, iterations) end

---Without a main camera the widget has no texture.
---@param percent number
---@return UITexture
function BlurScreen.GrepSceneWithoutBlur(percent) end

---@return BlurScreen
function BlurScreen.New() end

---Dims the screen and lowers the frame rate after a long time without touches and keys, and restores both at the next one. Scripts get a callback for each change.
---@class CSSleepManager : Object
---@field IsWakeUp boolean
---@field canCheck boolean
CSSleepManager = {}

---@return CSSleepManager
function CSSleepManager.GetInstance() end

---Once per frame.
function CSSleepManager:OnTick() end

---@param wakeup function?
---@param sleep function?
function CSSleepManager:RegisterLuaFun(wakeup, sleep) end

function CSSleepManager:ResetLight() end

---@param rate integer
function CSSleepManager:SetLight(rate) end

---@param sleepLight integer
---@param normalFrameRate integer
---@param pecificFrameRate integer
---@param maxIdelCount integer The number of checks without input after which the screen dims.
function CSSleepManager:StartSleepManager(sleepLight, normalFrameRate, pecificFrameRate, maxIdelCount) end

---Brightness and frame rate stay as they are.
function CSSleepManager:StopSleepManager() end

---The pool of scene effects.
---@class CSceneFxManager : Singleton_CSceneFxManager
CSceneFxManager = {}

---@return SceneFx?
function CSceneFxManager:CreateSceneFx() end

---@param sfx SceneFx?
---@param giveBack boolean Scripts lose their handle and the effect is used again. Otherwise it leaves the pool and stays inert.
function CSceneFxManager:DestroySceneFx(sfx, giveBack) end

---Keeps its object turned towards the main camera, about the vertical axis only.
---@class CameraFacingBillboard : ScriptBehaviour
---@field cameraToLookAt Camera?
---@field pos Vector3 From the last update: the camera's height above the object, and the point that the object looked at.
---@field rotate_pos Vector3 From the last update: the camera's height above the object, and the point that the object looked at.
CameraFacingBillboard = {}

---Flat character shadows. A second camera follows the scene camera and redraws the characters' layers right after it, with a shader that flattens them onto the plane that the target model stands on. There is one per process.
---@class CharacterPlaneShadow : ScriptBehaviour
---@field OpenHandlePostEffect boolean Whether screen effects may render the shadow into their own texture.
---@field PlaneShadowCam Camera?
---@field mLightDir Vector4 The normalised direction from the last OpenPlaneShadow call. Writing it does not move the shadows.
CharacterPlaneShadow = {}

---Destroys the object and its camera; CharacterPlaneShadow.CreatePlaneShadow then makes a new one.
function CharacterPlaneShadow:Clear() end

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

---False, and nothing changes, on a device without a stencil buffer.
---@overload fun(self: CharacterPlaneShadow, enable: boolean, shadowColor: Color, lightDir: Vector4, layer: integer, model: any, followCamera: Camera?): boolean
---@param enable boolean
---@param shadowColor Color
---@param lightDir Vector4
---@param layer integer The mask of the layers that cast shadows.
---@param model any
---@return boolean
function CharacterPlaneShadow:OpenPlaneShadow(enable, shadowColor, lightDir, layer, model) end

---Projected character shadows. A camera looks straight down from the main camera's position and renders the casting layers into a small shadow map, which a projector in the same place multiplies onto the scene. There is one per process.
---@class CharacterShadow : ScriptBehaviour
---@field ProjectIgnoreLayer integer The mask of the layers that receive no shadows. It reads as -1 until the component has started.
---@field ShadowCullingMask integer The mask of the layers that cast shadows. It reads as -1 until the component has started.
---@field m_targetForward number
---@field m_targetOffset Vector3
CharacterShadow = {}

---@return CharacterShadow
function CharacterShadow.CreateProjectShadow() end

---Switching off forgets the target: call CharacterShadow.SetTarget again afterwards.
---@param flag boolean
function CharacterShadow:SetActive(flag) end

---@param orthoSize number
---@param castDis number
---@param lightness number The grey level of the shadow; it takes effect only before the component has started.
---@param texSize integer The width of the next shadow map, which is made after switching off and on.
---@param offsetX number Shifts the shadows at once, in fractions of the map's width.
---@param offsetY number
function CharacterShadow:SetArg(orthoSize, castDis, lightness, texSize, offsetX, offsetY) end

---The shadow follows the main camera only while it has a target.
---@param target any
---@param targetOffset Vector3
---@param forward number
function CharacterShadow:SetTarget(target, targetOffset, forward) end

---The host's first speech service, which gives only the text.
---@class ChatVoiceHelper : VoiceHelper_ChatVoiceHelper
ChatVoiceHelper = {}

---@return function?
function ChatVoiceHelper:GetVoiceFinishHandler() end

---@return function?
function ChatVoiceHelper:GetVolumeChangeHandler() end

---An empty text is a failure, whatever isSuc says.
---@param resultMsg string?
---@param isSuc boolean
function ChatVoiceHelper:OnVoiceFinish(resultMsg, isSuc) end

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
---@field AutoHandleUnLoadUnusedAssetTime integer Read once, at start-up.
---@field Avatar3DCameraUse24Depth boolean
---@field AvatarDeltaPos integer
---@field AvatarStartXPos integer
---@field AvatarStartYPos integer
---@field AvatarUseAntiAliasing boolean
---@field BackGDownloadCntPerF integer
---@field BackGroundHeight_1 integer
---@field BackGroundHeight_2 integer
---@field BackgroundLoadingPriority integer
---@field BatchCallBackCntEachFrame integer
---@field BundleDelayUnLoadFrame integer Frames until a released bundle is unloaded.
---@field CheckAvatarLeak boolean
---@field CheckScenefxLeak boolean
---@field CollectLaunchRecordUrl string
---@field CommonCircleShadowOffsetY number
---@field CommonModelAnimationFadeTime number
---@field EffectUseWebp boolean
---@field Enable2DMapPathAnalysis boolean
---@field EnableStatDebugInfo boolean
---@field EngineVersion integer
---@field FactorySubTimeAfterChangeScene number
---@field ForceEffectTextureShare boolean
---@field FxWebpScale number
---@field GlobalWebpScale number
---@field HDRAvatarUseAntiAliasing boolean
---@field HandleLowMemoryWarning boolean
---@field HandleLowMemoryWarningInterval integer
---@field IsCheckProtocolAlign boolean
---@field IsIosShenhe boolean
---@field LuaObjectStatistic boolean
---@field LuaOpenScrollViewTextureAntiAliasing boolean Write-only.
---@field LuaUIWebpScale number Write-only.
---@field MainRoleResExtraCacheTime number
---@field MaxAvatarCount integer
---@field MaxConcurrentWWWCnt integer The limit on concurrent bundle loads.
---@field MaxGameObjectReleaseOneFrame integer
---@field MaxOneFrameCompleteWWWCount integer
---@field MaxOneFrameDecodeTextureCount integer
---@field ModelBindBone Array<string>|string[] Bones that separate skinned models are attached to.
---@field ModelLeastResCacheTime number
---@field ModelResCacheTime number
---@field ModelResSubTimeAfterChangeScene number
---@field ModelUseEmptyDummyGameObject boolean
---@field ModelUseWebp boolean
---@field ModelWebpScale number
---@field MountResExtraCacheTime number
---@field OpenAnimationInstance boolean
---@field OpenAsyncLoadAnimation boolean
---@field OpenDebugModule boolean
---@field OpenFPSPanel boolean
---@field OpenMaxAvatarCheck boolean
---@field OpenOBB boolean The app's data lives in an expansion file.
---@field PetResExtraCacheTime number
---@field PlayerResExtraCacheTime number
---@field PuppetResCacheTime number
---@field Scene2dUseWebp boolean
---@field SceneConfigCacheTime number
---@field SceneConfigCheckTime number
---@field SceneConfigMinCachecCnt integer
---@field SceneTileReleaseNumPerFrame integer
---@field SceneTileResCacheTime number
---@field SceneTileResCacheTimeWhenCacheCntReachMax number
---@field SceneTileResCheckTime number
---@field SceneTileResMaxCacheCnt integer
---@field SceneTileResMinCacheCnt integer
---@field SceneWebpScale number
---@field ShadowHeight integer
---@field StartHeight integer
---@field TemplateFactoryCacheTime number
---@field TemplateFactoryWarningCount integer
---@field TerrainEffectHeight_1 integer
---@field TerrainEffectHeight_2 integer
---@field TerrainHeight integer
---@field TextureDecodeInThreadSizeThreshold integer Wider or taller textures are decoded on the decoder threads.
---@field UIUseWebp boolean
---@field UploadProfilerUrl string
---@field Use2DHeadLight boolean
---@field UseDefaultBackgroundLoadingPriority boolean
---@field WaterHeight integer
---@field WaterShowHeight integer
---@field WingResExtraCacheTime number
---@field deltaHeight integer
CommonConst = {}

---@return CommonConst
function CommonConst.New() end

---@param count integer
function CommonConst.SetDecodeTextureThreadCount(count) end

---Persistent settings: saves the tables under the Lua global "Cookies" to files and loads them in a later run. An empty folder means the default one, any other is below the writable folder, and an empty table path means "common". File names are lower-cased; table paths are not.
---@class CookieManager : Singleton_CookieManager
---@field m_state any The Lua state that the manager binds to when it is created. Defaults to the scripts' state.
CookieManagerSpace.CookieManager = {}

---Reads a file into the table of its name, which starts empty when there is none.
---@param name string
---@param folder string?
---@return boolean
function CookieManagerSpace.CookieManager:CreateCookie(name, folder) end

---@return string
function CookieManagerSpace.CookieManager:GetCookiePath() end

---Saves each top-level table to the file of its own name.
---@param folder string?
function CookieManagerSpace.CookieManager:WriteAllCookie(folder) end

---Queues a save of the table that is there now, which the next autosave pass writes as it is by then. A table that replaces it is saved after the next request. Only the table's own file, the one of its name in the default folder, gets a replacement of the same frame, unless entries are missing in it. Repeated requests are merged.
---@param name string
---@param tablePath string?
---@param folder string?
function CookieManagerSpace.CookieManager:WriteAutoCookie(name, tablePath, folder) end

---@param name string
---@param tablePath string?
---@param folder string?
function CookieManagerSpace.CookieManager:WriteSingleCookie(name, tablePath, folder) end

---@return CookieManager
function CookieManagerSpace.CookieManager.sharedCookieManager() end

---Fog from the depth that a DepthHelper publishes. Changed fields show after DepthFog.OnValidate.
---@class DepthFog : ScriptBehaviour
---@field color Color
---@field fogEnd number Distances from the camera as fractions of its far plane.
---@field fogStart number Distances from the camera as fractions of its far plane.
---@field strength number
DepthFog = {}

---Disables the fog unless a DepthHelper has found the device capable.
function DepthFog:OnEnable() end

function DepthFog:OnValidate() end

---Makes its camera render into colour and depth textures of its own and publishes a copy of the depth to all shaders as "_DepthTexture". The textures keep the size that the camera had when DepthHelper.Init ran.
---@class DepthHelper : ScriptBehaviour
---@field TargetBuffer RenderTexture? Read-only.
---@field colorRT RenderTexture?
---@field depthRT RenderTexture?
---@field depthTex RenderTexture?
---@field gameCamera Camera?
---@field support boolean Set permanently once any helper has found that the device can render to all three formats.
DepthHelper = {}

---Allocates the textures at the camera's present size. False, and no change, when the device lacks one of the formats.
---@return boolean
function DepthHelper:Init() end

---@class Stopwatch : Object
---@field Elapsed any Read-only.
---@field ElapsedMilliseconds integer Read-only.
---@field ElapsedTicks integer Read-only.
---@field Frequency integer Read-only.
---@field IsHighResolution boolean Read-only.
---@field IsRunning boolean Read-only.
Diagnostics.Stopwatch = {}

---@overload fun(startingTimestamp: integer, endingTimestamp: integer): any
---@param startingTimestamp integer
---@return any
function Diagnostics.Stopwatch.GetElapsedTime(startingTimestamp) end

---@return integer
function Diagnostics.Stopwatch.GetTimestamp() end

---@return Stopwatch
function Diagnostics.Stopwatch.New() end

function Diagnostics.Stopwatch:Reset() end

function Diagnostics.Stopwatch:Restart() end

function Diagnostics.Stopwatch:Start() end

---@return Stopwatch
function Diagnostics.Stopwatch.StartNew() end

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

---Applies shader, render queue and clipping to the material copies.
function Ebon.SkeletonRenderer:UpdateMaterialProp() end

---Plays clips by name, without a controller: for effects, doors and windows.
---@class Animation : ClipPlayer
---@field Clip AnimationClip? The default clip, which Animation.Play plays without a name.
---@field IsPlaying boolean Read-only.
---@field PlayAutomatically boolean Plays the default clip whenever the component is enabled.
---@field States List<ClipState> Read-only. One state per clip, named after it.
---@field WrapMode PlayMode The wrap mode of all clips. Setting it overwrites that of every state.
EbonEngine.Animation = {}

---@param added AnimationClip
function EbonEngine.Animation:AddClip(added) end

---A finished clip restarts; one that is playing continues.
---@param name string
---@param seconds? number
---@return boolean
function EbonEngine.Animation:CrossFade(name, seconds) end

---@param name string
---@return ClipState?
function EbonEngine.Animation:GetState(name) end

---@param name string
---@return boolean
function EbonEngine.Animation:IsPlayingClip(name) end

---False when there is no such clip.
---@overload fun(self: Animation, name: string): boolean
---@return boolean
function EbonEngine.Animation:Play() end

---Applies the current pose now, for example after a state's time was set.
function EbonEngine.Animation:Sample() end

---Keeps the current pose and rewinds all clips.
function EbonEngine.Animation:Stop() end

---An animation that any hierarchy with matching names can play. Poses are stored frame by frame, so sampling all bones reads contiguous memory.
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
---@field Speed number
EbonEngine.Animator = {}

---Fades to a state while the previous one keeps playing.
---@param state string
---@param seconds number
---@param layer? integer
---@param offset? number Where to start in the new state, in seconds.
function EbonEngine.Animator:CrossFade(state, seconds, layer, offset) end

---During a transition, the state that is fading out.
---@param layer? integer
---@return AnimatorStateInfo
function EbonEngine.Animator:CurrentState(layer) end

---@param layer integer
---@return number
function EbonEngine.Animator:GetLayerWeight(layer) end

---Layer -1 searches all layers.
---@param state string
---@param layer? integer
---@return boolean
function EbonEngine.Animator:HasState(state, layer) end

---@param layer? integer
---@return boolean
function EbonEngine.Animator:InTransition(layer) end

---The target of the transition; an empty state when there is no transition.
---@param layer? integer
---@return AnimatorStateInfo
function EbonEngine.Animator:NextState(layer) end

---Switches to a state without a fade. Layer -1 selects the first layer that has the state.
---@param state string
---@param layer? integer
---@param normalizedTime? number Where to start, from 0 to 1.
function EbonEngine.Animator:Play(state, layer, normalizedTime) end

---Resets all layers to their default states and the controller's weights.
function EbonEngine.Animator:ResetStates() end

---Rewinds the current state of every layer.
function EbonEngine.Animator:Restart() end

---@param layer integer
---@param weight number
function EbonEngine.Animator:SetLayerWeight(layer, weight) end

---The animation states of one kind of character, shared by any number of animators.
---@class AnimatorController : EngineObject
---@field Clips Array<AnimationClip> Read-only. The distinct clips of all states.
EbonEngine.AnimatorController = {}

---The running program and its system events. Events are raised on the main thread, before a frame's updates.
---@class Application : Object
---@field BackgroundLoadingPriority LoadingPriority A higher priority reads more files concurrently.
---@field DevelopmentBuild boolean Set by the host when it starts a development session.
---@field EngineVersion string Read-only.
---@field Folders Folders
---@field NetworkReachable boolean Read-only.
---@field ProductName string
---@field RunInBackground boolean Whether frames keep running while the window is minimised or hidden.
---@field SystemLanguage string Read-only. The language's English name as one word, such as English or ChineseSimplified; Unknown for an unlisted language.
---@field TargetFrameRate integer Frames per second; 0 or less leaves the speed to QualitySettings.VsyncCount.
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
---@field Volume number The master volume; 0 is silent, 1 unchanged.
EbonEngine.AudioListener = {}

---Plays one clip at a time at its object's position. Play may be called before the clip is loaded; playback then starts as soon as possible. Disabling the source stops it.
---@class AudioSource : Behaviour
---@field Clip AudioClip? Changing the clip stops playback.
---@field DopplerLevel number Scales the Doppler effect; 1 is physically correct, 0 turns it off.
---@field Loop boolean
---@field MaxDistance number Full volume up to the minimum distance, then a linear falloff to silence at the maximum.
---@field MinDistance number Full volume up to the minimum distance, then a linear falloff to silence at the maximum.
---@field Paused boolean Read-only.
---@field Pitch number Changes speed and pitch together: 2 is an octave higher and twice as fast.
---@field Playing boolean Read-only. False while paused.
---@field SpatialBlend number 0 is a 2D sound, 1 is fully positional.
---@field Volume number
EbonEngine.AudioSource = {}

function EbonEngine.AudioSource:Pause() end

---Starts from the beginning, even if the source is already playing.
function EbonEngine.AudioSource:Play() end

function EbonEngine.AudioSource:Resume() end

function EbonEngine.AudioSource:Stop() end

---A component that can be enabled and disabled. Cameras, renderers, colliders and audio sources are behaviours too: they join and leave the engine's lists at the same points at which scripts get their callbacks.
---@class Behaviour : Component
---@field Enabled boolean
---@field Running boolean Read-only. Enabled on an active object: true from Behaviour.OnEnabled until Behaviour.OnDisabled.
EbonEngine.Behaviour = {}

---An axis-aligned bounding box.
---@class Bounds : Object
---@field Center Vector3
---@field Extents Vector3 Read-only.
---@field Max Vector3 Read-only.
---@field Min Vector3 Read-only.
---@field Size Vector3
EbonEngine.Bounds = {}

---@param min Vector3
---@param max Vector3
---@return Bounds
function EbonEngine.Bounds.Between(min, max) end

---@param point Vector3
---@return boolean
function EbonEngine.Bounds:Contains(point) end

---@overload fun(): Bounds
---@param Center Vector3
---@param Size Vector3
---@return Bounds
function EbonEngine.Bounds.New(Center, Size) end

---@param points Vector3[]
---@return Bounds
function EbonEngine.Bounds.Of(points) end

---The smallest axis-aligned box that contains this one after the transform.
---@param matrix Matrix4x4
---@return Bounds
function EbonEngine.Bounds:Transform(matrix) end

---@param other Bounds
---@return Bounds
function EbonEngine.Bounds:Union(other) end

---A box aligned with the object's local axes.
---@class BoxCollider : Collider
---@field Center Vector3
---@field Size Vector3
EbonEngine.BoxCollider = {}

---Fits the box to the bounds of the object's renderer. Does nothing without a renderer.
function EbonEngine.BoxCollider:FitToRenderer() end

---Assets shipped with the application outside bundles, addressed by a path without extension such as "Textures/DissolveMap1". They are the images (.png, .jpg) and texts (.txt, .bytes) in the package's "resources" folder, plus those that the program registers; a file takes precedence. An asset is cached as long as it is referenced.
---@class BuiltinResources : Object
EbonEngine.BuiltinResources = {}

---Null when there is no such asset, or its file is damaged.
---@param path string
---@return EngineObject?
function EbonEngine.BuiltinResources.Load(path) end

---Renders the layers in its mask into the window or a texture. Cameras render in ascending Camera.Depth. A camera looks along its object's +z and ignores the object's scale.
---@class Camera : Behaviour
---@field All List<Camera> Read-only. The enabled cameras in rendering order.
---@field Aspect number Width divided by height. It follows the viewport unless it has been set; setting 0 restores that.
---@field Background Color
---@field Clear ClearMode
---@field ColorBuffer RenderTexture? If set, the scene is rendered into this texture, and only image effects write to the target. Depth goes into Camera.DepthBuffer if that is set, and can be sampled if that has the depth format.
---@field Current Camera? Read-only. The camera that is rendering right now, or null.
---@field Depth number
---@field DepthBuffer RenderTexture?
---@field DistancesFrom Camera? The camera whose Camera.LayerDistances apply, measured from there; null for this one. A camera that renders mirrored objects or their shadows thus leaves out those that the viewer does not see.
---@field EventMask integer Only stored for scripts; the engine sends no pointer events to objects.
---@field Far number
---@field FieldOfView number
---@field Hdr boolean Renders into a floating-point texture, so that image effects see colours above 1.
---@field LayerDistances Array<number>?|number[]? The cull distance of each layer; 0, or a missing entry, uses the far plane.
---@field LayerMask integer The layers that are rendered. Always read as this camera's own, since scripts switch single layers on and off.
---@field Main Camera? Read-only. The enabled camera on the object tagged "MainCamera".
---@field Near number
---@field Orthographic boolean
---@field OrthographicSize number
---@field OwnProjection Matrix4x4? If set, these override the matrices computed from the transform and the lens settings.
---@field OwnView Matrix4x4? If set, these override the matrices computed from the transform and the lens settings.
---@field PixelArea Rect Read-only. The viewport in pixels of the target, from the lower left.
---@field Projection Matrix4x4 Read-only. View to clip space: the near plane maps to -w, the far plane to +w.
---@field Replacement Shader? If set, replaces the shader of every material. With a non-empty Camera.ReplacementTag, only objects whose own shader has that tag are drawn, using the pass named after the tag's value and all unnamed passes.
---@field ReplacementTag string?
---@field Samples integer MSAA samples; 1 turns it off. Ignored by a camera that clears nothing, which renders directly into its target.
---@field Target RenderTexture?
---@field UsesIntermediateTexture boolean Forces rendering through an intermediate texture, even without MSAA, HDR or image effects.
---@field View Matrix4x4 Read-only. World to view space: x right, y up, z forward.
---@field Viewport Vector4
EbonEngine.Camera = {}

---The buffer runs at that point of every render, after the buffers added earlier.
---@param when CameraEvent
---@param buffer any
function EbonEngine.Camera:AddCommands(when, buffer) end

---Copies another camera's settings and world pose, but not its enabled state or its colour and depth buffers: the copy renders into the target, which receives the other camera's colour and depth.
---@param other Camera
function EbonEngine.Camera:CopyFrom(other) end

function EbonEngine.Camera:RemoveAllCommands() end

---@param when CameraEvent
---@param buffer any
function EbonEngine.Camera:RemoveCommands(when, buffer) end

---Renders immediately, even while disabled. Scripts may change the target and materials up to OnBeforeRender.
function EbonEngine.Camera:Render() end

---@param point Vector3
---@return Ray
function EbonEngine.Camera:ScreenToRay(point) end

---@param point Vector3
---@return Vector3
function EbonEngine.Camera:ScreenToViewport(point) end

---@param point Vector3
---@return Vector3
function EbonEngine.Camera:ScreenToWorld(point) end

---Starts on the near plane.
---@param point Vector3
---@return Ray
function EbonEngine.Camera:ViewportToRay(point) end

---@param point Vector3
---@return Vector3
function EbonEngine.Camera:ViewportToScreen(point) end

---@param point Vector3
---@return Vector3
function EbonEngine.Camera:ViewportToWorld(point) end

---@param point Vector3
---@return Vector3
function EbonEngine.Camera:WorldToScreen(point) end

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
---@field CullingMode AnimationCulling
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

---A part of a scene object. Component classes are partial: the source generator overrides the hidden virtual members below and registers the class in ObjectTypes.
---@class Component : EngineObject
---@field GameObject GameObject Read-only.
---@field Name string
---@field Transform Transform Read-only.
EbonEngine.Component = {}

---A cubic Hermite curve over time. It is constant before the first key and after the last.
---@class Curve : Object
---@field Keys Array<CurveKey>|CurveKey[] Sorted by time.
---@field Length integer Read-only.
EbonEngine.Curve = {}

---@param key CurveKey
function EbonEngine.Curve:Add(key) end

---0 without any key.
---@param time number
---@return number
function EbonEngine.Curve:Evaluate(time) end

---@overload fun(...: CurveKey): Curve
---@return Curve
function EbonEngine.Curve.New() end

---A keyframe of a Curve, with its incoming and outgoing tangents.
---@class CurveKey : Object
---@field InSlope number
---@field OutSlope number
---@field Time number
---@field Value number
EbonEngine.CurveKey = {}

---@overload fun(): CurveKey
---@param Time number
---@param Value number
---@param InSlope? number
---@param OutSlope? number
---@return CurveKey
function EbonEngine.CurveKey.New(Time, Value, InSlope, OutSlope) end

---Immediate-mode drawing into the active target, outside the cameras' draw lists.
---@class Drawing : Object
---@field InvertCulling boolean Swaps front and back faces until it is reset. If set while a camera renders, it is restored when that camera finishes.
---@field Target RenderTexture? The active render target; null is the window. A rendering camera sets its own.
EbonEngine.Drawing = {}

---Clears the active target.
---@param mode ClearMode
---@param color Color
function EbonEngine.Drawing.Clear(mode, color) end

---Blits a texture to a target (null is the window), through a material that receives it as its main texture. The target stays active.
---@param source Texture
---@param target? RenderTexture?
---@param material? Material?
---@param pass? integer
function EbonEngine.Drawing.Copy(source, target, material, pass) end

---Copies what has been drawn into a target (null is the window) so far into a texture of any size, with its depth, so that a camera can go on drawing there.
---@param source RenderTexture?
---@param target RenderTexture
function EbonEngine.Drawing.CopyTarget(source, target) end

---Draws a mesh with one pass of a material, or with all of them.
---@param mesh Mesh
---@param matrix Matrix4x4
---@param material Material
---@param subMesh? integer
---@param pass? integer
---@param overrides? PropertySet?
function EbonEngine.Drawing.DrawMesh(mesh, matrix, material, subMesh, pass, overrides) end

---Draws a sub-mesh of a renderer with another material, using the renderer's transform, bones and light map.
---@param renderer Renderer
---@param material Material
---@param subMesh? integer
---@param pass? integer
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
---@field Layer integer 0 to 31; cameras and raycasts filter by it.
---@field Tag string
---@field Transform Transform Read-only.
EbonEngine.GameObject = {}

---Null if there is no component class of that name.
---Logs an error and returns null if the type is not a component that can be added.
---@overload fun(self: GameObject, type: Type): Component?
---@generic T
---@param typeName `T`
---@return T
function EbonEngine.GameObject:Add(typeName) end

---Sends the message to the object and all its active descendants.
---@param message string
---@param argument? any
function EbonEngine.GameObject:Broadcast(message, argument) end

---A deep copy with the same local transform, named with the suffix "(Clone)".
---@param parent? Transform?
---@return GameObject
function EbonEngine.GameObject:Clone(parent) end

---The constructor, for scripts.
---@param name? string
---@param parent? Transform?
---@return GameObject
function EbonEngine.GameObject.Create(name, parent) end

---The first active object with that name or path ("a/b"). A path need not start at a root.
---@param path string
---@return GameObject?
function EbonEngine.GameObject.Find(path) end

---@param tag string
---@return GameObject?
function EbonEngine.GameObject.FindByTag(tag) end

---By the name of the component's type or of one that it derives from.
---@overload fun(self: GameObject, type: Type): Component?
---@generic T
---@param typeName `T`
---@return T
function EbonEngine.GameObject:Get(typeName) end

---@param type Type
---@param includeInactive? boolean
---@return List<Component>
function EbonEngine.GameObject:GetAllInChildren(type, includeInactive) end

---Creates the root of a template; objects placed below it are inactive too.
---@param name? string
---@return GameObject
function EbonEngine.GameObject.NewTemplate(name) end

---Calls the method of that name on every script of the object, including disabled scripts and private methods. A method without parameters also receives a message that has an argument. False if no script has the method.
---@overload fun(self: GameObject, message: string, argument: any): boolean
---@overload fun(self: GameObject, message: string, argument: boolean): boolean
---@param message string
---@return boolean
function EbonEngine.GameObject:Send(message) end

---The input state of this frame. Positions are in pixels from the window's bottom left.
---@class Input : Object
---@field Acceleration Vector3 Read-only. The accelerometer reading in g, along the window's axes; zero without a sensor.
---@field AnyKey boolean Read-only. Mouse buttons and touches count as keys.
---@field AnyKeyDown boolean Read-only.
---@field Clipboard string
---@field Composition string Read-only. The IME's uncommitted text.
---@field ImeCursor Vector2 The caret position, beside which the IME opens its candidate list.
---@field ImeEnabled boolean Enables the system's input method editor, for languages such as Chinese. Disabling it discards the uncommitted text.
---@field MousePosition Vector2 Read-only. The first touch also moves the mouse position and presses the left button.
---@field MouseWheel Vector2 Read-only. Notches turned in this frame; up and right are positive.
---@field TouchCount integer Read-only.
---@field Touches Array<Touch> Read-only.
---@field Typed string Read-only. Characters typed in this frame; backspace is code 8 and the return key a line feed.
---@field WasCutOff boolean Read-only. Keys and buttons have gone up in this frame because the window has lost the focus.
EbonEngine.Input = {}

---"Horizontal" and "Vertical" are -1, 0 or 1; "Mouse ScrollWheel" is a tenth for each notch. Others are 0.
---@param name string
---@return number
function EbonEngine.Input.GetAxis(name) end

---True while the key is held; Input.GetKeyDown and Input.GetKeyUp are true only in the frame of the change.
---@param key KeyCode
---@return boolean
function EbonEngine.Input.GetKey(key) end

---@param key KeyCode
---@return boolean
function EbonEngine.Input.GetKeyDown(key) end

---@param key KeyCode
---@return boolean
function EbonEngine.Input.GetKeyUp(key) end

---0 is the left button, 1 the right, 2 the middle one.
---@param button integer
---@return boolean
function EbonEngine.Input.GetMouseButton(button) end

---@param button integer
---@return boolean
function EbonEngine.Input.GetMouseButtonDown(button) end

---@param button integer
---@return boolean
function EbonEngine.Input.GetMouseButtonUp(button) end

---@param index integer
---@return Touch
function EbonEngine.Input.GetTouch(index) end

---A set of enabled shader keywords, which select a shader variant.
---@class KeywordSet : Object
EbonEngine.KeywordSet = {}

---@param word string
---@return boolean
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
---@return boolean
function EbonEngine.KeywordSet:Remove(word) end

---A directional light along its object's +z. Shaders receive the brightest enabled one.
---@class Light : Behaviour
---@field Color Color
---@field Intensity number
EbonEngine.Light = {}

---A shader with values for its properties. Values survive a change of shader, even those that the current one does not declare.
---@class Material : EngineObject
---@field Color Color
---@field IsTransparent boolean Read-only. Drawn after everything opaque, from back to front.
---@field Keywords KeywordSet Read-only.
---@field MainTexture Texture?
---@field MainTextureOffset Vector2
---@field MainTextureScale Vector2
---@field Properties PropertySet Read-only.
---@field Queue integer Read-only.
---@field RenderQueue integer? Null uses the shader's queue.
---@field Shader Shader
EbonEngine.Material = {}

---Copies the other material's values and keywords, but not its shader.
---@param source Material
function EbonEngine.Material:CopyFrom(source) end

---The constructor, for scripts.
---@param shader Shader?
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

---@param texture string
---@param offset Vector2
function EbonEngine.Material:SetTextureOffset(texture, offset) end

---@param texture string
---@param scale Vector2
function EbonEngine.Material:SetTextureScale(texture, scale) end

---@class Matrix4x4 : Object
---@field Identity Matrix4x4 Read-only.
---@field IsIdentity boolean Read-only.
---@field M11 number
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
---@field Translation Vector3
---@field W Vector4
---@field X Vector4
---@field Y Vector4
---@field Z Vector4
EbonEngine.Matrix4x4 = {}

---@param value1 Matrix4x4
---@param value2 Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Add(value1, value2) end

---@overload fun(value: any): Matrix4x4
---@overload fun(value: Vector4): Matrix4x4
---@overload fun(x: Vector4, y: Vector4, z: Vector4, w: Vector4): Matrix4x4
---@overload fun(m11: number, m12: number, m13: number, m14: number, m21: number, m22: number, m23: number, m24: number, m31: number, m32: number, m33: number, m34: number, m41: number, m42: number, m43: number, m44: number): Matrix4x4
---@param value number
---@return Matrix4x4
function EbonEngine.Matrix4x4.Create(value) end

---@param objectPosition Vector3
---@param cameraPosition Vector3
---@param cameraUpVector Vector3
---@param cameraForwardVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateBillboard(objectPosition, cameraPosition, cameraUpVector, cameraForwardVector) end

---@param objectPosition Vector3
---@param cameraPosition Vector3
---@param cameraUpVector Vector3
---@param cameraForwardVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateBillboardLeftHanded(objectPosition, cameraPosition, cameraUpVector, cameraForwardVector) end

---@param objectPosition Vector3
---@param cameraPosition Vector3
---@param rotateAxis Vector3
---@param cameraForwardVector Vector3
---@param objectForwardVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateConstrainedBillboard(objectPosition, cameraPosition, rotateAxis, cameraForwardVector, objectForwardVector) end

---@param objectPosition Vector3
---@param cameraPosition Vector3
---@param rotateAxis Vector3
---@param cameraForwardVector Vector3
---@param objectForwardVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateConstrainedBillboardLeftHanded(objectPosition, cameraPosition, rotateAxis, cameraForwardVector, objectForwardVector) end

---@param axis Vector3
---@param angle number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateFromAxisAngle(axis, angle) end

---@param quaternion Quaternion
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateFromQuaternion(quaternion) end

---@param yaw number
---@param pitch number
---@param roll number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateFromYawPitchRoll(yaw, pitch, roll) end

---@param cameraPosition Vector3
---@param cameraTarget Vector3
---@param cameraUpVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateLookAt(cameraPosition, cameraTarget, cameraUpVector) end

---@param cameraPosition Vector3
---@param cameraTarget Vector3
---@param cameraUpVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateLookAtLeftHanded(cameraPosition, cameraTarget, cameraUpVector) end

---@param cameraPosition Vector3
---@param cameraDirection Vector3
---@param cameraUpVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateLookTo(cameraPosition, cameraDirection, cameraUpVector) end

---@param cameraPosition Vector3
---@param cameraDirection Vector3
---@param cameraUpVector Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateLookToLeftHanded(cameraPosition, cameraDirection, cameraUpVector) end

---@param width number
---@param height number
---@param zNearPlane number
---@param zFarPlane number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateOrthographic(width, height, zNearPlane, zFarPlane) end

---@param width number
---@param height number
---@param zNearPlane number
---@param zFarPlane number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateOrthographicLeftHanded(width, height, zNearPlane, zFarPlane) end

---@param left number
---@param right number
---@param bottom number
---@param top number
---@param zNearPlane number
---@param zFarPlane number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateOrthographicOffCenter(left, right, bottom, top, zNearPlane, zFarPlane) end

---@param left number
---@param right number
---@param bottom number
---@param top number
---@param zNearPlane number
---@param zFarPlane number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateOrthographicOffCenterLeftHanded(left, right, bottom, top, zNearPlane, zFarPlane) end

---@param width number
---@param height number
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspective(width, height, nearPlaneDistance, farPlaneDistance) end

---@param fieldOfView number
---@param aspectRatio number
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspectiveFieldOfView(fieldOfView, aspectRatio, nearPlaneDistance, farPlaneDistance) end

---@param fieldOfView number
---@param aspectRatio number
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(fieldOfView, aspectRatio, nearPlaneDistance, farPlaneDistance) end

---@param width number
---@param height number
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspectiveLeftHanded(width, height, nearPlaneDistance, farPlaneDistance) end

---@param left number
---@param right number
---@param bottom number
---@param top number
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspectiveOffCenter(left, right, bottom, top, nearPlaneDistance, farPlaneDistance) end

---@param left number
---@param right number
---@param bottom number
---@param top number
---@param nearPlaneDistance number
---@param farPlaneDistance number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreatePerspectiveOffCenterLeftHanded(left, right, bottom, top, nearPlaneDistance, farPlaneDistance) end

---@param value any
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateReflection(value) end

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

---@param lightDirection Vector3
---@param plane any
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateShadow(lightDirection, plane) end

---@overload fun(xPosition: number, yPosition: number, zPosition: number): Matrix4x4
---@param position Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateTranslation(position) end

---@param x number
---@param y number
---@param width number
---@param height number
---@param minDepth number
---@param maxDepth number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateViewport(x, y, width, height, minDepth, maxDepth) end

---@param x number
---@param y number
---@param width number
---@param height number
---@param minDepth number
---@param maxDepth number
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateViewportLeftHanded(x, y, width, height, minDepth, maxDepth) end

---@param position Vector3
---@param forward Vector3
---@param up Vector3
---@return Matrix4x4
function EbonEngine.Matrix4x4.CreateWorld(position, forward, up) end

---@param matrix Matrix4x4
---@param scale any A placeholder for a further result.
---@param rotation any A placeholder for a further result.
---@param translation any A placeholder for a further result.
---@return boolean
---@return Vector3 scale
---@return Quaternion rotation
---@return Vector3 translation
function EbonEngine.Matrix4x4.Decompose(matrix, scale, rotation, translation) end

---@return number
function EbonEngine.Matrix4x4:GetDeterminant() end

---@param row integer
---@param column integer
---@return number
function EbonEngine.Matrix4x4:GetElement(row, column) end

---@param index integer
---@return Vector4
function EbonEngine.Matrix4x4:GetRow(index) end

---@param matrix Matrix4x4
---@param result any A placeholder for a further result.
---@return boolean
---@return Matrix4x4 result
function EbonEngine.Matrix4x4.Invert(matrix, result) end

---@param matrix1 Matrix4x4
---@param matrix2 Matrix4x4
---@param amount number
---@return Matrix4x4
function EbonEngine.Matrix4x4.Lerp(matrix1, matrix2, amount) end

---@overload fun(value1: Matrix4x4, value2: number): Matrix4x4
---@param value1 Matrix4x4
---@param value2 Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Multiply(value1, value2) end

---@param value Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Negate(value) end

---@overload fun(m11: number, m12: number, m13: number, m14: number, m21: number, m22: number, m23: number, m24: number, m31: number, m32: number, m33: number, m34: number, m41: number, m42: number, m43: number, m44: number): Matrix4x4
---@overload fun(value: any): Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.New() end

---@param value1 Matrix4x4
---@param value2 Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Subtract(value1, value2) end

---@param value Matrix4x4
---@param rotation Quaternion
---@return Matrix4x4
function EbonEngine.Matrix4x4.Transform(value, rotation) end

---@param matrix Matrix4x4
---@return Matrix4x4
function EbonEngine.Matrix4x4.Transpose(matrix) end

---@param row integer
---@param column integer
---@param value number
---@return Matrix4x4
function EbonEngine.Matrix4x4:WithElement(row, column, value) end

---@param index integer
---@param value Vector4
---@return Matrix4x4
function EbonEngine.Matrix4x4:WithRow(index, value) end

---Vertex streams and triangles. Streams reach the shader unchanged, since many callers store other data in normals and tangents. Front faces wind clockwise. Changes are uploaded before the next draw, and only the changed stream or range is sent.
---@class Mesh : EngineObject
---@field BindPoses Array<Matrix4x4>|Matrix4x4[] For each bone, the matrix from mesh space to bone space. A vertex refers to up to four bones in VertexStream.BoneIndices, with weights that sum to 1.
---@field Bounds Bounds In mesh space; computed from the positions unless it has been set.
---@field SubMeshCount integer Read-only.
---@field Triangles Array<integer>|integer[]
---@field VertexCount integer Read-only.
---@field Vertices Array<Vector3>|Vector3[]
EbonEngine.Mesh = {}

---Uploads now. With dropStreams the CPU copy is freed, and the mesh can no longer be read or changed.
---@param dropStreams? boolean
function EbonEngine.Mesh:Apply(dropStreams) end

---Empties all streams and triangles but keeps their memory for reuse.
function EbonEngine.Mesh:Clear() end

---Replaces this mesh with the combination of the parts, which are not changed. Bones are concatenated in the order of the parts. Consecutive sub-meshes of one mesh with the same transform share their vertices and bones.
---@overload fun(self: Mesh, parts: any[], sizes: integer[])
---@param parts any[]
---@param merge boolean Puts all triangles into one sub-mesh; otherwise each part gets its own.
function EbonEngine.Mesh:Combine(parts, merge) end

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

---@param subMesh integer
---@return Array<integer>
function EbonEngine.Mesh:GetTriangles(subMesh) end

function EbonEngine.Mesh:RecalculateBounds() end

---Averages the normals of the adjacent triangles, weighted by area.
function EbonEngine.Mesh:RecalculateNormals() end

---Treats every four vertices as a clockwise quad. All quad meshes share one index buffer, so changing the count in every frame is free.
---@param count integer
function EbonEngine.Mesh:SetQuads(count) end

---@param count integer
function EbonEngine.Mesh:SetSubMeshCount(count) end

---@param indices integer[]
---@param subMesh? integer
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

---@class MeshRenderer : Renderer
---@field Bounds Bounds Read-only.
EbonEngine.MeshRenderer = {}

---Emits camera-facing particles from a shape. Their motion is a closed-form function of age, so time can jump, and a system outside every camera's view costs only a bounds test.
---@class ParticleSystem : QuadRenderer
---@field Bounds Bounds Read-only. Conservative: covers every position that any particle could reach, emitted or not.
---@field Box Vector3
---@field Bursts Array<Burst>|Burst[]
---@field ColorOverLife Array<ColorKey>|ColorKey[]
---@field ConeAngle number The cone's half-angle in degrees.
---@field Duration number Seconds for which particles are emitted.
---@field EmissionRate number Particles per second.
---@field Emitting boolean If false, no particles are spawned, but time keeps running.
---@field Gravity number Downward acceleration in units per second squared.
---@field InWorld boolean Simulates in world space, so that particles do not move with the emitter.
---@field Loop boolean Repeats the emission, including the bursts, after each ParticleSystem.Duration.
---@field MaxParticles integer The maximum number of living particles.
---@field ParticleCount integer Read-only. The number of living particles.
---@field Paused boolean Read-only.
---@field PlayAutomatically boolean Starts playing whenever the component is enabled or its object activated.
---@field PlaybackSpeed number A multiplier of the system's time; 0 freezes it.
---@field Playing boolean Read-only. Particles are alive or still to be emitted. False while paused.
---@field Radius number The radius of the cone's base or of the sphere.
---@field Seed integer The same seed gives the same particles. 0 picks a random seed for each run.
---@field Shape EmitterShape
---@field SheetColumns integer The texture is a sprite sheet with this many columns and rows, played row by row from the top.
---@field SheetCycles number How many times the sheet is played during one lifetime.
---@field SheetRows integer
---@field SizeOverLife Curve? A multiplier of the start size, over the normalized lifetime from 0 to 1.
---@field SpeedOverLife Curve?
---@field StartColor Color
---@field StartDelay number Seconds from ParticleSystem.Play to the first particle.
---@field StartLifetime number The maximum lifetime in seconds. Setting it scales the whole range.
---@field StartSize number The maximum start size in world units. Setting it scales the whole range.
---@field StartSpeed number The maximum start speed in units per second. Setting it scales the whole range.
EbonEngine.ParticleSystem = {}

---Jumps forward in time, even while paused.
---@param seconds number
function EbonEngine.ParticleSystem:Advance(seconds) end

---Removes all particles. A system that is still emitting restarts.
---@param withChildren? boolean
function EbonEngine.ParticleSystem:Clear(withChildren) end

---Freezes the system until ParticleSystem.Play.
---@param withChildren? boolean
function EbonEngine.ParticleSystem:Pause(withChildren) end

---Resumes after a pause, or restarts if the emission has finished. Does nothing while the system is emitting.
---@param withChildren? boolean
function EbonEngine.ParticleSystem:Play(withChildren) end

---Stops the emission; existing particles live out their lifetime.
---@param withChildren? boolean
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
---@param layers? integer
---@return boolean
---@return RayHit hit
function EbonEngine.Physics.Linecast(from, to, hit, layers) end

---The nearest hit.
---@param ray Ray
---@param hit any A placeholder for a further result.
---@param distance? number
---@param layers? integer
---@return boolean
---@return RayHit hit
function EbonEngine.Physics.Raycast(ray, hit, distance, layers) end

---The nearest hit on a BoxCollider2D.
---@param ray Ray
---@param hit any A placeholder for a further result.
---@param distance? number
---@param layers? integer
---@return boolean
---@return RayHit hit
function EbonEngine.Physics.Raycast2D(ray, hit, distance, layers) end

---Shader property values by id. Used for materials, renderer overrides and the globals.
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
---@field Level integer 0 (low) to 3 (highest). The engine only stores it; effects read it.
---@field PixelLightCount integer The maximum number of per-pixel lights.
---@field VsyncCount integer Screen refreshes per presented frame; 0 turns vsync off.
EbonEngine.QualitySettings = {}

---@class RayHit : Object
---@field Collider Collider Read-only.
---@field Distance number Read-only.
---@field GameObject GameObject Read-only.
---@field Point Vector3 Read-only.
EbonEngine.RayHit = {}

---@overload fun(): RayHit
---@param Collider Collider
---@param Point Vector3
---@param Distance number
---@return RayHit
function EbonEngine.RayHit.New(Collider, Point, Distance) end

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

---@param min Vector2
---@param max Vector2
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

---@param other Rect
---@return boolean
function EbonEngine.Rect:Overlaps(other) end

---Scene-wide lighting and fog settings. Most are global shader properties.
---@class RenderSettings : Object
---@field AmbientGround Color
---@field AmbientSky Color The ambient light on surfaces that face up; those that face down get RenderSettings.AmbientGround.
---@field FogColor Color
---@field FogEnd number
---@field FogStart number Linear fog between two distances from the camera. It is off unless the end lies beyond the start.
---@field LightMaps Array<Texture>|Texture[] The light maps that Renderer.LightMapIndex refers to. Replace the array as a whole.
EbonEngine.RenderSettings = {}

---A texture that can be rendered into. It exists only on the GPU and keeps its contents until it is drawn into again.
---@class RenderTexture : Texture
---@field BorrowedCount integer Read-only. How many textures have been borrowed and neither returned nor destroyed.
---@field DepthBits integer Read-only. 0 for no depth buffer. Any other value gives 24 bits and a stencil.
---@field Samples integer Read-only. MSAA samples; 1 turns it off.
EbonEngine.RenderTexture = {}

---Borrows a texture from the pool, with undefined contents. Within one call, prefer TemporaryTargets.
---@param width integer
---@param height integer
---@param format? TextureFormat
---@param depthBits? integer
---@param samples? integer
---@return RenderTexture
function EbonEngine.RenderTexture.Borrow(width, height, format, depthBits, samples) end

---Returns a borrowed texture to the pool. The caller must not use it afterwards.
function EbonEngine.RenderTexture:Return() end

---Draws a mesh at its object's transform, with one material per sub-mesh. Renderers that share mesh and material are batched.
---@class Renderer : Behaviour
---@field Bounds Bounds Read-only. The axis-aligned bounding box in world space.
---@field LightMapIndex integer An index into RenderSettings.LightMaps; -1 for none.
---@field LightMapPlace Vector4 This renderer's region of the light map: scale in x and y, offset in z and w.
---@field Material Material? A private copy of the first material, made on first access and named with the suffix " (Instance)".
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
---@field Dpi number Read-only. 0 if unknown.
---@field FullScreen boolean
---@field Height integer Read-only.
---@field Sleeps boolean Whether the screen may turn off while there is no input.
---@field Width integer Read-only.
EbonEngine.Screen = {}

---Does not change between windowed and full-screen mode.
---@param width integer
---@param height integer
function EbonEngine.Screen.SetResolution(width, height) end

---Screenshots of the window.
---@class ScreenCapture : Object
EbonEngine.ScreenCapture = {}

---Saves the current frame once it is complete: as JPEG if the name ends in ".jpg", otherwise as PNG. The path is relative to the writable folder or lies below it; any other is refused with an error in the log.
---@param path string
function EbonEngine.ScreenCapture.CaptureScreenshot(path) end

---Reads back the window now. For a complete frame, call it in a routine after Wait.EndOfFrame.
---@return Texture
function EbonEngine.ScreenCapture.CaptureScreenshotAsTexture() end

---The base class of game scripts. Callbacks that are not overridden cost nothing.
---@class ScriptBehaviour : Behaviour
EbonEngine.ScriptBehaviour = {}

---Calls the action now and then at the interval in seconds, at most once per frame, until it is stopped or this component is destroyed.
---@param interval number
---@param call fun()
---@return Routine
function EbonEngine.ScriptBehaviour:Repeat(interval, call) end

---Runs the first step now and one step in each later frame, until the routine ends or this component is destroyed.
---@param steps Enumerator<Wait>
---@return Routine
function EbonEngine.ScriptBehaviour:StartRoutine(steps) end

---A shader asset: passes with render state and GLSL, compiled on load. Its fallback is used instead if the GPU cannot run it or its level of detail exceeds the limit.
---@class Shader : EngineObject
---@field Detail integer Read-only.
---@field Fallback string? Read-only.
---@field GlobalKeywords KeywordSet Read-only.
---@field Globals PropertySet Read-only. Values for every shader that does not declare the property itself.
---@field Keywords List<string> Read-only.
---@field MaxDetail integer
---@field MaxDetailOfAll integer The global limit on the level of detail; see also Shader.MaxDetail.
---@field Passes List<ShaderPass> Read-only.
---@field Queue integer Read-only.
---@field Source string Read-only.
---@field Supported boolean Read-only.
---@field Tags Dictionary<string, string> Read-only.
EbonEngine.Shader = {}

---Finds a loaded or built-in shader; null if there is no such name.
---@param name string?
---@return Shader?
function EbonEngine.Shader.Find(name) end

---The names of all shaders that a source text defines.
---@param text string
---@return List<string>
function EbonEngine.Shader.NamesIn(text) end

---Parses and compiles a shader. A file may define several names; null selects the first. A syntax error throws FormatException with file and line. A GLSL error is logged with file and line and leaves the shader unsupported.
---@param text string
---@param file string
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
---@field DeviceModel string Read-only.
---@field GraphicsDeviceName string Read-only.
---@field GraphicsDeviceVersion string Read-only.
---@field GraphicsMemorySize integer Read-only.
---@field ProcessorCount integer Read-only.
---@field ProcessorFrequency integer Read-only. The maximum core frequency in kilohertz. A virtual machine reports only the current one.
---@field ProcessorType string Read-only.
---@field RendersInSoftware boolean Read-only. The driver renders on the CPU, where full-screen passes and anti-aliasing are expensive.
---@field SystemMemorySize integer Read-only.
EbonEngine.SystemInfo = {}

---@param format TextureFormat
---@return boolean
function EbonEngine.SystemInfo.Supports(format) end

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
---@field DistanceFont SdfFont?
---@field Font Font?
---@field Height number The line height in local units.
---@field Pivot Vector2 The point of the text at the object's origin: (0, 0) is its bottom left, (1, 1) its top right.
---@field PixelSize integer The size at which a bitmap font is rasterised; ignored for an SDF font.
---@field Style FontStyle
---@field Text string
EbonEngine.TextMesh = {}

---A 2D texture, bottom row first, with its sampler settings. Changes are uploaded before the next draw. Mip levels that are not supplied are generated from level 0.
---@class Texture : EngineObject
---@field Anisotropy integer The level of anisotropic filtering, 1 (off) to 16.
---@field Black Texture Read-only.
---@field Clear Texture Read-only.
---@field Filter FilterMode
---@field Flat Texture Read-only.
---@field Format TextureFormat Read-only.
---@field Height integer Read-only.
---@field LevelCount integer Read-only.
---@field Readable boolean Read-only. False once the pixels exist only on the GPU.
---@field White Texture Read-only. 1 x 1 defaults for materials that lack a texture. Flat is a neutral normal map.
---@field Width integer Read-only.
---@field Wrap WrapMode
EbonEngine.Texture = {}

---Marks the pixels as changed. With dropPixels they are uploaded now and the CPU copy is freed, so they can no longer be read or changed.
---@param dropPixels? boolean
function EbonEngine.Texture:Apply(dropPixels) end

---The constructor, for scripts.
---@param width integer
---@param height integer
---@param format? TextureFormat
---@param mipmaps? boolean
---@return Texture
function EbonEngine.Texture.Create(width, height, format, mipmaps) end

---The pixel memory itself; call Texture.Apply after writing to it. A texture from a bundle stays readable only if this is called before it is first drawn.
---@param level? integer
---@return string
function EbonEngine.Texture:GetPixels(level) end

---@param level integer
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
---Fills a rectangle of level 0.
---@overload fun(self: Texture, x: integer, y: integer, width: integer, height: integer, pixels: string)
---@param pixels string
---@param level? integer
function EbonEngine.Texture:SetPixels(pixels, level) end

---@param level integer
---@return integer
function EbonEngine.Texture:WidthOf(level) end

---Frame times in seconds. All except Time.RealNow are constant during a frame.
---@class Time : Object
---@field Delta number Read-only.
---@field FixedStep number
---@field Frame integer Read-only.
---@field Now number Read-only. The scaled time since start-up, at the beginning of this frame.
---@field RealNow number Read-only.
---@field Scale number
---@field UnscaledDelta number Read-only.
---@field UnscaledNow number Read-only.
EbonEngine.Time = {}

---A finger on the screen, or the mouse with its left button held, in this frame.
---@class Touch : Object
---@field FingerId integer Read-only. The smallest number that was free when the touch began; constant until it ends.
---@field IsMouse boolean Read-only. The touch is simulated by the mouse, and also appears in the mouse state.
---@field Phase TouchPhase Read-only.
---@field Position Vector2 Read-only. Pixels from the window's bottom left.
---@field TapCount integer Read-only. 1 for a single tap, 2 for a double tap, and so on.
EbonEngine.Touch = {}

---@overload fun(): Touch
---@param FingerId integer The smallest number that was free when the touch began; constant until it ends.
---@param Phase TouchPhase
---@param Position Vector2 Pixels from the window's bottom left.
---@param TapCount integer 1 for a single tap, 2 for a double tap, and so on.
---@param IsMouse? boolean The touch is simulated by the mouse, and also appears in the mouse state.
---@return Touch
function EbonEngine.Touch.New(FingerId, Phase, Position, TapCount, IsMouse) end

---Position, rotation and scale in a left-handed world: y up, forward +z, Euler angles in degrees about z, then x, then y. World matrices are computed lazily. All descendants of a stale transform are stale, so repeated moves mark each of them only once.
---@class Transform : Component
---@field Children Array<Transform> Read-only.
---@field EulerAngles Vector3 Read back in 0 to 360.
---@field Forward Vector3 Setting one of the three axes rotates the object so that the axis points in that direction.
---@field HasChanged boolean Set by any move of the object or an ancestor, cleared by the reader.
---@field LocalEulerAngles Vector3 Read back in 0 to 360.
---@field LocalPosition Vector3
---@field LocalRotation Quaternion
---@field LocalScale Vector3
---@field LocalToWorld Matrix4x4 Read-only.
---@field LossyScale Vector3 Read-only. The world scale along the object's own axes. Approximate if the hierarchy has shear.
---@field Parent Transform? Read-only.
---@field Position Vector3
---@field Right Vector3
---@field Root Transform Read-only.
---@field Rotation Quaternion
---@field SiblingIndex integer The index among the parent's children, or among the scene's roots.
---@field Up Vector3
---@field Version integer Read-only. Changes whenever the object or an ancestor has moved.
---@field WorldToLocal Matrix4x4 Read-only. An axis with zero scale maps every point to 0.
EbonEngine.Transform = {}

---The first child with that name, or the descendant at a path "a/b", active or not.
---@param path string
---@return Transform?
function EbonEngine.Transform:Find(path) end

---True for the transform itself as well.
---@param other Transform
---@return boolean
function EbonEngine.Transform:IsChildOf(other) end

---@overload fun(self: Transform, point: Vector3, up: Vector3)
---@param point Vector3
function EbonEngine.Transform:LookAt(point) end

---@overload fun(self: Transform, axis: Vector3, degrees: number, space?: Space)
---@param degrees Vector3 Euler angles: about z, then x, then y.
---@param space? Space
function EbonEngine.Transform:Rotate(degrees, space) end

---@param parent Transform?
---@param keepWorld? boolean Keeps the world position, rotation and scale; otherwise keeps the local ones.
function EbonEngine.Transform:SetParent(parent, keepWorld) end

---@param world Vector3
---@return Vector3
function EbonEngine.Transform:ToLocalDirection(world) end

---@param world Vector3
---@return Vector3
function EbonEngine.Transform:ToLocalPoint(world) end

---@param world Vector3
---@return Vector3
function EbonEngine.Transform:ToLocalVector(world) end

---Applies the rotation but not the scale.
---@param local_ Vector3
---@return Vector3
function EbonEngine.Transform:ToWorldDirection(local_) end

---@param local_ Vector3
---@return Vector3
function EbonEngine.Transform:ToWorldPoint(local_) end

---Applies the rotation and the scale.
---@param local_ Vector3
---@return Vector3
function EbonEngine.Transform:ToWorldVector(local_) end

---@param distance Vector3
---@param space? Space
function EbonEngine.Transform:Translate(distance, space) end

---A second type name for the button, used by scripts and layouts.
---@class ExUIButton : UIButton
ExUIButton = {}

---One leg of a route.
---@class FWMovement : Object
---@field end_point Vector2
---@field start_point Vector2
---@field type FWMoveType
---@field way_config integer The jump's number, or the value from the scene's tables; 0 for a walk.
FWMovement = {}

---@return FWMovement
function FWMovement.New() end

---Full-screen transitions. At the end of the frame the screen is captured and shown on a quad by a camera that draws after all others. Scripts then call Fadewick.SetProgress in each frame and Fadewick.cleanup at the end.
---@class Fadewick : ScriptBehaviour
---@field Instance Fadewick Read-only.
Fadewick = {}

---Creates a hidden scene effect for transitions to show. A name that is already registered is ignored.
---@param effect_name string
function Fadewick:AddEffect(effect_name) end

---Shows a registered effect off screen and returns it; null for an unknown name.
---@param effect_name string?
---@return any
function Fadewick:GetEffect(effect_name) end

---@return Fadewick
function Fadewick.GetInstance() end

---@param progress number
function Fadewick:SetProgress(progress) end

---@param shader string
---@param mask_path string
---@param fx_path string
function Fadewick:TransitionMaskFX(shader, mask_path, fx_path) end

---@param shader string
---@param mask_path string
function Fadewick:TransitionMaskFXNotEffect(shader, mask_path) end

---@param shader string
---@param mask_path string
---@param fx_path string
---@param brightness number
---@param transparent_start_point number
function Fadewick:TransitionRimMaskFX(shader, mask_path, fx_path, brightness, transparent_start_point) end

---@param shader string
---@param speed number
---@param amplitude number
function Fadewick:TransitionRippleFX(shader, speed, amplitude) end

---@param shader string
---@param _distanceFactor number
---@param _timeFactor number
---@param _totalFactor number
---@param _waveWidth number
function Fadewick:TransitionWaterWave(shader, _distanceFactor, _timeFactor, _totalFactor, _waveWidth) end

---@param shader string
---@param size number
---@param height number
---@param verticalOrHorizontal integer
---@param fx_path string?
---@param begin number
---@param end_ number
function Fadewick:TransitionWindFX(shader, size, height, verticalOrHorizontal, fx_path, begin, end_) end

---Ends the transition. If there has never been one, the object is destroyed.
function Fadewick:cleanup() end

---Starts a transition, replacing one that is running.
---@param transition any
function Fadewick:transitionWithDelegate(transition) end

---Creates effect instances and takes them back. An instance gets a pooled object or a clone of its effect's template; it gets a placeholder while the template loads, and permanently when the particle budget is used up. Main thread only.
---@class FxManager : Singleton_FxManager
---@field FakeGameObjectName string
---@field HighLevelEffectPoolName string The suffixes of pool keys.
---@field HighLevelEffectPostFixName string The name suffixes of the children that hide strategies leave out.
---@field MidLevelEffectPoolName string
---@field MidLevelEffectPostFixName string
---@field mIsOnlyChangeSceneRelease boolean Templates never expire; only a scene change releases them.
FxManager = {}

function FxManager:ClearMainRoleGameObjectsPool() end

---@param key string An effect's name followed by "_prefab".
---@return Array<string>
function FxManager:GetAllDepenciesByPrefabName(key) end

---@return Transform
function FxManager:GetFxInstanceRoot() end

---True when a load has begun; the callback runs when it ends, even if it fails. False, and no callback, when the template exists or is being preloaded.
---@param name string
---@param sucCallBack function?
---@param createWeight FxWeight
---@return boolean
function FxManager:PreLoadCommonFxTemplate(name, sucCallBack, createWeight) end

---Loads the template and keeps one clone ready for effects that are created with that strategy.
---@overload fun(self: FxManager, name: string, sucCallBack: function?, createWeight: FxWeight): boolean
---@param name string
---@param sucCallBack function?
---@param createWeight FxWeight
---@param strategy FxHideStrategy
---@return boolean
function FxManager:PreLoadMainRoleFxTemplate(name, sucCallBack, createWeight, strategy) end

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

function FxStickMode:Reset() end

---@param mode FxStickMode.TStickMode
---@param boneName string
---@param offset Vector3
function FxStickMode:Set(mode, boneName, offset) end

---Opens and closes windows for scripts, which name a layout and choose an index to identify the window. A window stays hidden until it is fully loaded, and appears together with those requested at nearly the same time. The manager is a component of the UI root and drives all panels and tweens.
---@class GameUIManager : Behaviour
---@field PreloadCachTime integer
---@field ShowWindowSameTimeLimit number A window that is requested within this many seconds of a group's newest window joins that group.
---@field UIPoolSize integer The number of prewarmed widgets of each kind.
---@field activeHeight integer Read-only. A reference height for scripts. Phones and screens of unknown DPI are treated as having the design size.
---@field asserUrl string
---@field autoGC boolean
---@field camera Camera?
---@field height integer Read-only.
---@field instance GameUIManager? Read-only.
---@field uiCamera GameObject? The objects of the UI root and of its camera.
---@field uiRoot GameObject? The objects of the UI root and of its camera.
---@field uiRoot3D GameObject?
---@field uiTemplate Transform? The parent of the cached layouts.
---@field width integer Read-only.
GameUIManager = {}

---A window that is still loading never appears. OnWindowClose is called only if the window's load callback was.
---@param panelIndex integer
function GameUIManager:CloseWindow(panelIndex) end

---@param layout string
---@param panelIndex integer
---@param timeOut number Seconds for which the layout is cached.
---@param dependAtlas string[]? Atlases to load before the window opens, as with the icon bundles.
---@param dependIcon string[]?
function GameUIManager:OpenWindow(layout, panelIndex, timeOut, dependAtlas, dependIcon) end

---The component on each window's root that calls the scripts' display and update callbacks.
---@class GameUIPanelBase : ScriptBehaviour
---@field updateCall function? Called in each frame while the window is open. The window owns the reference.
GameUIPanelBase = {}

---The gears that scripts create themselves.
---@class GearsManager : Singleton_GearsManager
GearsManager = {}

---Turns an object into a TreadAboveGear. A second call replaces the flag and both callbacks.
---@param go GameObject
---@param is_repetion boolean
---@param start_callback function?
---@param end_callback function?
function GearsManager:CreateTreadAboveGear(go, is_repetion, start_callback, end_callback) end

---Flowers that scripts place one by one and push by map cell. They outlive a scene until GrassManager.ChangeNewScene.
---@class GrassManager : Singleton_GrassManager
GrassManager = {}

---The flowers of a cell bend as far as the force and straighten again.
---@param x integer
---@param y integer
---@param force number
function GrassManager:AddForce(x, y, force) end

---Removes all flowers.
function GrassManager:ChangeNewScene() end

---Puts a flower of random size near a world position. It belongs to the cell (x, -z), rounded half to even.
---@param pos Vector3
function GrassManager:CreateGrass(pos) end

function GrassManager:OnDestroy() end

function GrassManager:Update() end

---Post-processing in one final draw: bloom, colour lookup, vignette, chromatic aberration, exposure and gamma correction. On the main camera it then draws the scene HUD, which stays untouched by all of these.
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
---@field ca_intensity number
---@field ca_spectralLut Texture?
---@field defaultLutTex Texture? For scripts to keep a lookup texture in; the component does not read it.
---@field diffusion number
---@field fullscreenTriangle Mesh Read-only.
---@field intensity number
---@field lutMat Material? The materials of the final draw and of the bloom pyramid; null when their shaders are missing.
---@field lutTexBytesPath string
---@field lutTexPngPath string
---@field lutTexture Texture? The lookup table of all instances, loaded when the first one needs it.
---@field openNanCheck boolean Replaces NaN values of the camera's image, which the bloom would spread.
---@field postExposure number In stops.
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

---Does not switch the vignette on.
---@param center Vector2
---@param color Color
---@param mode integer
---@param intensity number
---@param smoothness number
---@param roundness number
---@param opacity number
---@param rounded boolean
---@param mask Texture?
function HDRHelper:SetVignetteParam(center, color, mode, intensity, smoothness, roundness, opacity, rounded, mask) end

---Animates a UI object's position, rotation, scale and alpha along curves, and then calls a script function once. Used for rising damage numbers, shaking names and camera zooms. The panel update advances all instances before it processes widgets.
---@class HUDText : ScriptBehaviour
---@field animationName string
---@field animationStartTime number
HUDText = {}

---Captures the start time and start values. Without force, only the first call does.
---@param force boolean
function HUDText:CacheAttr(force) end

---@return number
function HUDText:GetTime() end

function HUDText:ResetToBegin() end

---Plays again from the captured start values, including the callback.
function HUDText:Restart() end

---Mirrors the X offset from the next update on.
---@param isSymmetricalPlay boolean
function HUDText:ReverseX(isSymmetricalPlay) end

function HUDText.UpdateHudText() end

---@overload fun(obj: GameObject, duration: number, xOffsetCur: Curve?, yOffsetCur: Curve?, zOffsetCur: Curve?, scaleCur: Curve?, xRotationCur: Curve?, yRotationCur: Curve?, zRotationCur: Curve?, alphaCur: Curve?, cal: function?): HUDText
---@overload fun(obj: GameObject, duration: number, xOffsetCur: Curve?, yOffsetCur: Curve?, zOffsetCur: Curve?, scaleCur: Curve?, xRotationCur: Curve?, yRotationCur: Curve?, zRotationCur: Curve?, alphaCur: Curve?, camScale: Curve?, cal: function?): HUDText
---@overload fun(obj: GameObject, duration: number, xCur: Curve?, yCur: Curve?, scaleCur: Curve?, alphaCur: Curve?, cal: function?): HUDText
---@overload fun(obj: GameObject, duration: number, xCur: Curve?, yCur: Curve?, camScale: Curve?, cal: function?): HUDText
---@param obj GameObject
---@param duration number
---@param xOffsetCur Curve?
---@param yOffsetCur Curve?
---@param zOffsetCur Curve?
---@param xScaleCur Curve?
---@param yScaleCur Curve?
---@param zScaleCur Curve?
---@param xRotationCur Curve?
---@param yRotationCur Curve?
---@param zRotationCur Curve?
---@param alphaCur Curve?
---@param camScale Curve?
---@param cal function?
---@return HUDText
function HUDText.begin(obj, duration, xOffsetCur, yOffsetCur, zOffsetCur, xScaleCur, yScaleCur, zScaleCur, xRotationCur, yRotationCur, zRotationCur, alphaCur, camScale, cal) end

---Stops where it is, without the callback.
function HUDText:stop() end

---Graphics quality levels and device capabilities. Scripts choose the level and supply a QualityInfo for each; this class applies them.
---@class HardWareQuality : Object
---@field cpuCores integer
---@field deviceModel string
---@field graphicsDeviceName string
---@field graphicsDeviceVersion string
---@field graphicsMemorySize integer
---@field graphicsPixelFillrate integer
---@field mHighQuality HardWareQuality.QualityInfo
---@field mLowQuality HardWareQuality.QualityInfo
---@field mMediumQuality HardWareQuality.QualityInfo
---@field processorCount integer
---@field processorFreq number
---@field processorType string
---@field supportImageEffects boolean The engine requires these three, so they are always supported.
---@field supportRenderTexture boolean The engine requires these three, so they are always supported.
---@field supportRenderTextureARGBHalf boolean
---@field supportRenderTextureDefaultHDR boolean
---@field supportRenderTextureRGB111110Float boolean
---@field supportStencilBuffer integer
---@field supportTextureRGBAHalf boolean
---@field systemMemorySize integer
HardWareQuality = {}

---@return string
function HardWareQuality.GetDeviceHareWareInfo() end

---@return integer
function HardWareQuality.GetFirstQualityLevel() end

---@return integer
function HardWareQuality.GetGCWeightThreshold() end

---Scene materials prepared per frame.
---@return integer
function HardWareQuality.GetParseSceneMatCntPerFrame() end

---@return integer
function HardWareQuality.GetParticleBalanceCount() end

---@return integer
function HardWareQuality.GetPlayerQualityLevel() end

---The settings of the current level.
---@return HardWareQuality.QualityInfo
function HardWareQuality.GetQualityInfo() end

---@return integer
function HardWareQuality.GetTargetFrameRate() end

function HardWareQuality.Init() end

---@return HardWareQuality
function HardWareQuality.New() end

function HardWareQuality.PrintDeviceInfo() end

---Sets the main camera's far plane and per-layer cull distances.
function HardWareQuality.SetCameraQuality() end

---The level first chosen for the device.
---@param level integer
function HardWareQuality.SetFirstQualityLevel(level) end

---@param info HardWareQuality.QualityInfo
function HardWareQuality.SetHighQualityInfo(info) end

---@param info HardWareQuality.QualityInfo
function HardWareQuality.SetLowQualityInfo(info) end

---@param info HardWareQuality.QualityInfo
function HardWareQuality.SetMediumQualityInfo(info) end

---@param count integer
function HardWareQuality.SetPixelLightCount(count) end

---Applies a level to the engine and the main camera.
---@param level integer
function HardWareQuality.SetPlayerQualityLevel(level) end

---@param level integer
function HardWareQuality.SetQualitySetting(level) end

---@param count integer
function HardWareQuality.SetvSyncCount(count) end

---Whether GPU animation instancing can be used. The first result is cached, even if it was asked for before initialisation.
---@return boolean
function HardWareQuality.SupportAnimationInstance() end

---@return boolean
function HardWareQuality.SupportImageEffects() end

---@return boolean
function HardWareQuality.SupportStencilBuffer() end

---The settings of one quality level. Distances are in world units, times in seconds.
---@class HardWareQuality.QualityInfo : Object
---@field mCameraClipFar number
---@field mFxTemplateLiveTime number The interval between sweeps of the effect templates, and the lifetime of an unused one.
---@field mFxUpdateFrequency number The interval between sweeps of the effect templates, and the lifetime of an unused one.
---@field mGCWeightThreshold integer
---@field mMemoryBaselineRatio number
---@field mMemoryVailRatio number
---@field mMonsterLayerCullDistance number
---@field mNPCLayerCullDistance number
---@field mObjectLayerClipDistance number
---@field mParticleBalanceCount integer
---@field mPlayerCount integer
---@field mPlayerWingCount integer
---@field mSceneEffectAoiRadis Array<number>|number[]
---@field mSceneEffectCount integer
---@field mStaticEffectLayerCullDistance number
---@field mTargetFrameRate integer
---@field mTerrainLayerCullDistance number
---@field mUpdateFrequency number The same for the pool of inactive scene objects.
---@field mWornTime number The same for the pool of inactive scene objects.
HardWareQuality.QualityInfo = {}

---@return HardWareQuality.QualityInfo
function HardWareQuality.QualityInfo.New() end

---Sends the game server a keep-alive message at a fixed rate, even while the main thread is busy. Scripts start and stop it; after its lifetime it stops by itself.
---@class HeartbeatThread : Singleton_HeartbeatThread
---@field heartbeat_lifetime integer In seconds, for the next start.
HeartbeatThread = {}

---@return boolean
function HeartbeatThread:GetHBThreadState() end

---The lifetime is HeartbeatThread.heartbeat_lifetime here too.
---@overload fun(self: HeartbeatThread, msg_type: integer, net_id: integer, lifetime: integer)
---@param msg_type integer
---@param net_id integer
function HeartbeatThread:Run(msg_type, net_id) end

function HeartbeatThread:Stop() end

---A reusable HTTP request that a script configures and sends. Each reply goes to the callback that was set when its request was sent: a code (1, or -1 for a failure), a text, its length, and a flag that is false when a file could not be fetched.
---@class HttpManager : Object
HttpManager = {}

---Makes the host send the request; the reply reaches the callback as a host message.
function HttpManager:AsyncHttpGetRequest() end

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

---@param callBack function?
function HttpManager:SetCallBackFunc(callBack) end

---Per attempt; 0 means the default of 15 seconds.
---@param seconds integer
function HttpManager:SetConnectTimeOut(seconds) end

---@param type string?
function HttpManager:SetContentType(type) end

---Below the writable folder.
---@param path string?
function HttpManager:SetDownloadPath(path) end

---@param isPost boolean
function HttpManager:SetIsPost(isPost) end

---Has no effect: all requests share one queue.
---@param priority integer
function HttpManager:SetLoadPriority(priority) end

---Setting a parameter again keeps its position.
---@param key string?
---@param value string?
function HttpManager:SetParams(key, value) end

---The number of attempts.
---@param count integer
function HttpManager:SetRetryCount(count) end

---@param name string?
---@param path string?
function HttpManager:SetUpLoadPath(name, path) end

---@param key string
---@param path string
function HttpManager:SetUploadFilePath(key, path) end

---@param url string?
function HttpManager:SetUrl(url) end

---The reply is saved under the last segment of the URL, in the folder of HttpManager.SetDownloadPath.
---@param writeFile boolean
function HttpManager:SetWriteFileMode(writeFile) end

function HttpManager:StartToUploadFile() end

---Base of the full-screen effects on a camera: one shader, a material that lives from its first use until the component is disabled, and a start check that disables an effect which the device cannot run.
---@class ImageEffectBase : ScriptBehaviour
---@field shader Shader?
ImageEffectBase = {}

---Opens and closes the screen effects of the main camera. An effect is a component that is added when it is first opened and stays on the camera, disabled, after it is closed. Without a main camera every operation does nothing.
---@class ImageEffectManager : Object
ImageEffectManager = {}

---@param open boolean
---@param _resolution integer
---@param _blurType integer
---@param _threshold number
---@param _intensity number
---@param _blurSize number
---@param _iterations integer
function ImageEffectManager.BloomEffect(open, _resolution, _blurType, _threshold, _intensity, _blurSize, _iterations) end

---@param open boolean
function ImageEffectManager.BlurScreenEffect(open) end

---@param deltaTime number
---@param intensity number
---@param flashTwice boolean
function ImageEffectManager.FadeInGrayScreenEffect(deltaTime, intensity, flashTwice) end

---The main camera, cached until it is destroyed: it is also returned while it is disabled.
---@return Camera?
function ImageEffectManager.GetMainCamera() end

---@return GameObject?
function ImageEffectManager.GetMainCameraGameObject() end

---@param open boolean
function ImageEffectManager.GrayScreenEffect(open) end

---@return boolean
function ImageEffectManager.IsCameraMainValid() end

---@param open boolean
---@param distortTimeFactor number
---@param distortStrength number
---@param delayTime number
---@param duration number
---@param useAlphaMask boolean
---@param noiseTexture string?
---@param maskDownSample number
---@param mainDownSample number
function ImageEffectManager.MaskScreenDistortionEffect(open, distortTimeFactor, distortStrength, delayTime, duration, useAlphaMask, noiseTexture, maskDownSample, mainDownSample) end

---The blur starts after the delay, so with a delay of 0 it never starts.
---@param open boolean
---@param downSampleCount integer
---@param SampleDist number
---@param SampleStrength number
---@param lastTime number
---@param delayTime number
---@param callBack function?
---@return MotionBlurScreenEffect?
function ImageEffectManager.MotionBlurScreenEffect(open, downSampleCount, SampleDist, SampleStrength, lastTime, delayTime, callBack) end

---@return ImageEffectManager
function ImageEffectManager.New() end

---@param open boolean
function ImageEffectManager.OpenMipMapVisual(open) end

---@param open boolean
function ImageEffectManager.OpenOverDrawMode(open) end

---The wave starts after the delay, so with a delay of 0.01 seconds or less it never starts.
---@param open boolean
---@param center Vector2
---@param deltaValue number
---@param maxValue number
---@param waveSize number
---@param delayTime number
---@param endCallBack function?
function ImageEffectManager.ScreenDistortionEffect(open, center, deltaValue, maxValue, waveSize, delayTime, endCallBack) end

---The wave starts after the delay, so with a delay of 0 it never starts.
---@overload fun(open: boolean, center: Vector2, deltaValue: number, maxValue: number, waveSize: number, delayTime: number, endCallBack: function?)
---@param open boolean
---@param center Vector2
---@param curValue number
---@param deltaValue number
---@param maxValue number
---@param waveSize number
---@param delayTime number
---@param sampleCnt number
---@param endCallBack function?
function ImageEffectManager.ScreenDistortionEffect2(open, center, curValue, deltaValue, maxValue, waveSize, delayTime, sampleCnt, endCallBack) end

---@param open boolean
---@param sampleCnt number
---@param center Vector2
---@param distanceFactor number
---@param timeFactor number
---@param totalFactor number
---@param waveWidth number
function ImageEffectManager.ScreenWaveEffect(open, sampleCnt, center, distanceFactor, timeFactor, totalFactor, waveWidth) end

---Counts the start delays down. The main component calls this once per frame.
function ImageEffectManager.Update() end

---Destroys the main camera's effects that derive from ImageEffectBase, at once, so that one can be opened again in the same frame.
function ImageEffectManager.clearEffect() end

---Lets the player pick or take a photo through the host, resizes it, and shows it in the game.
---@class ImagePicker : Singleton_ImagePicker
ImagePicker = {}

---@param file_name string?
function ImagePicker:OnPickFinish(file_name) end

---@param callback function?
---@return boolean
function ImagePicker:OpenCamera(callback) end

---@param callback function?
---@return boolean
function ImagePicker:OpenPhotoLibrary(callback) end

---The caller owns the texture. It is blank if the file cannot be decoded.
---@param fileName string
---@return Texture?
function ImagePicker:ReadFileByPath(fileName) end

---@param fileName string An HTTP or file URL.
---@param tx UITexture?
function ImagePicker:ReadFileByWWW(fileName, tx) end

---The callback runs once the widget shows the image, and not at all on failure or if the widget has got another picture meanwhile.
---@param fileName string
---@param tx UITexture?
---@param callback function?
function ImagePicker:ReadFileByWWWCallback(fileName, tx, callback) end

---Both names are appended to the cache folder's path as they are, so they must begin with "/".
---@param src_file string
---@param dest_file string
---@param width integer
---@param height integer
---@param quality integer
---@return boolean
function ImagePicker:ResizeJpegImage(src_file, dest_file, width, height, quality) end

---@return string
function ImagePicker:getTempPath() end

---Passes touches on the scene to scripts and tells them where a screen point lands on the terrain. The touches are caught by an invisible widget below all others, so it gets whatever no window takes. Positions are screen pixels.
---@class InputEventManager : Singleton_InputEventManager
---@field onClick function?
---@field onDrag function? Gets the position and the distance since the last call.
---@field onDragEnd function?
---@field onDragStart function?
---@field onPress function?
---@field onRelease function?
---@field onScroll function? Gets the turn of the wheel or the change of a pinch.
---@field onSlide function? Never called.
InputEventManager = {}

---@return Vector3
function InputEventManager:GetAcceleration() end

---The terrain's point under a screen point; zero when there is none.
---@param screenPoint Vector3
---@return Vector3
function InputEventManager:GetHitTerrianPos(screenPoint) end

---Also creates the catching widget when there is none.
---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): InputEventManager?
---@return InputEventManager
function InputEventManager.GetInstance() end

---The first walkable terrain point on the line from a screen point back to a world position and beyond it; zero when there is none. The screen point itself is not tried.
---@param source Vector3
---@param target Vector3
---@return Vector3
function InputEventManager:GetNearnestAvailablePos(source, target) end

---Whether the last InputEventManager.GetHitTerrianPos hit the terrain.
---@return boolean
function InputEventManager:IsCanReach() end

---The back key asks the host for its exit dialog, unless a text field or an open list had the key when it went down.
---@param deltaTime number
function InputEventManager:OnUpdate(deltaTime) end

---@param key KeyCode
---@param function_ function?
function InputEventManager:RegisterKeyDownBind(key, function_) end

---@param key KeyCode
---@param function_ function?
function InputEventManager:RegisterKeyPressBind(key, function_) end

---@param key KeyCode
---@param function_ function?
function InputEventManager:RegisterKeyUpBind(key, function_) end

---@return Vector2
function InputEventManager:getTouchPos() end

---The client's log, for scripts and native code, on any thread. Each line goes to the engine's console and, depending on the switches, to the daily log file. Errors also go to the alert callback. Logging never throws. A warning or error that comes in every frame is written once, and then counted.
---@class JLog : Object
---@field m_log_by_agent boolean Lines go to the companion library's log manager.
---@field m_log_by_stream_write boolean Writes timestamped lines directly to the daily file.
---@field m_out_to_console boolean Only stored for scripts: the console gets every line regardless.
---@field m_out_to_file boolean The master switch for file output.
---@field m_up_bug_log_level boolean Makes JLog.LogWarningOrError log errors instead of warnings.
JLog = {}

---Logs to files only. A message containing "LuaLog" is not a format string: its arguments are appended.
---@param level LogManagerInterface.LogLevel
---@param content string?
---@param ... any
function JLog.DebugLog(level, content, ...) end

---@param level LogManagerInterface.LogLevel
---@param content string?
---@param ... any
function JLog.EngineLog(level, content, ...) end

---@param content string?
---@param ... any
function JLog.Log(content, ...) end

---@param content string?
---@param ... any
function JLog.LogDebug(content, ...) end

---@param content string?
---@param ... any
function JLog.LogEditor(content, ...) end

---@param content string?
---@param ... any
function JLog.LogError(content, ...) end

---@param content string?
---@param ... any
function JLog.LogTest(content, ...) end

---@param content string?
---@param ... any
function JLog.LogWarning(content, ...) end

---@param content string?
---@param ... any
function JLog.LogWarningEditor(content, ...) end

---@param content string?
---@param ... any
function JLog.LogWarningOrError(content, ...) end

---@param level LogManagerInterface.LogLevel
---@param content string?
function JLog.LuaLog(level, content) end

---@return JLog
function JLog.New() end

---Saves the previous run's log file and opens this run's. Later calls do nothing, except after JLog.QuitGame, when they continue this run's file.
---@param record_level integer
function JLog.OpenLog(record_level) end

---Logs to the daily file only, and only if JLog.m_log_by_stream_write is set.
---@overload fun(loginfo: string?, ...: any)
---@overload fun(level: LogManagerInterface.LogLevel, content: string?, ...: any)
---@param loginfo string?
function JLog.PerformanceLog(loginfo) end

---Shuts down the log manager. Later lines still reach the console, and the daily file if it is written directly.
function JLog.QuitGame() end

---Makes its object a horizontal mirror. Just before the main camera draws the object, the objects whose shaders have the tag "Mirror" are rendered mirrored into a small texture, which the object's materials get as "_ReflectionTex".
---@class JReflection : ScriptBehaviour
---@field m_ClipPlaneOffset number How far the mirror plane lies above the object, in world units.
---@field m_DisablePixelLights boolean
---@field m_ReflectLayers integer The mask of the layers that are reflected; "Terrain" never is.
---@field m_TextureSize integer Width and height of the reflection in pixels.
---@field openReflection boolean While it is false, components that start disable themselves; they stay so when it turns true.
JReflection = {}

---Destroys the texture and the cameras; the next reflection makes new ones.
function JReflection:DestroyMirrorObjects() end

---Does nothing unless the main camera is rendering.
function JReflection:RenderReflection() end

---The sections of one key in one frame.
---@class KeyData : Object
---@field count integer
---@field profilerList List<UIProfiler.ProfilerInfo>|UIProfiler.ProfilerInfo[]
---@field total number
KeyData = {}

---@return KeyData
function KeyData.New() end

---Resource packs per player level, which the scripts download while the game runs. The scripts decide which and when; this class downloads, verifies and extracts them. Each request calls its callback once.
---@class LevelZipManager : Singleton_LevelZipManager
LevelZipManager = {}

---The callback gets the request id, the name, the bytes written and a success flag. Requests for the same pack share one download.
---@param name string
---@param md5 string
---@param callback function?
---@return integer
function LevelZipManager:DownloadLevelZip(name, md5, callback) end

---The callback gets a success flag. Only files that the remote list shows to be outdated are written.
---@param list string[]
---@param callback function?
---@return integer
function LevelZipManager:ExtractZip(list, callback) end

---The cached list of packs, or else the server's. The callback gets the text and a success flag.
---@param callback function?
function LevelZipManager:GetAvailableZip(callback) end

---@param id integer
---@return integer
function LevelZipManager:GetByteDownloaded(id) end

---The scripts' own record of installed packs; empty until one is saved.
---@return string
function LevelZipManager:GetLocalPackInfo() end

---@param id integer
---@return integer
function LevelZipManager:GetUnzipBytes(id) end

---@overload fun(self: LevelZipManager, text: string)
---@param json string?
function LevelZipManager:SaveAvailableJson(json) end

---@param text string
function LevelZipManager:SaveLocalPackInfo(text) end

---@param level integer
function LevelZipManager:SetLocalLevel(level) end

---@param flag boolean
function LevelZipManager:StopZipFile(flag) end

---The device's position from the host, as latitude and longitude in degrees.
---@class LocationService : Singleton_LocationService
LocationService = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): LocationService?
---@return LocationService
function LocationService.GetInstance() end

---@param callback function?
function LocationService:SetCallBack(callback) end

---Clears the current callback; the argument is ignored.
---@param callback function?
function LocationService:UnsetCallBack(callback) end

function LocationService:_update() end

---In the host's unit.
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

---@return boolean
function LocationService:isLocatingDenied() end

---@return boolean
function LocationService:isLocatingPermitted() end

function LocationService:startUpdatingLocation() end

function LocationService:stopUpdatingLocation() end

---Polled by scripts. Reports each new position once.
function LocationService:update() end

---Anti-aliasing, bloom and colour grading of a camera's image. Bloom and grading are switched by global shader keywords.
---@class LutMapping : PostProcessBase
---@field anamorphicRatio number
---@field bloomColor Color
---@field bloomMat Material? Each is null when its shader is missing, and its step is left out.
---@field colorGradingmat Material? Each is null when its shader is missing, and its step is left out.
---@field diffusion number
---@field doHdr boolean The bloom holds light above 1 where the device allows it.
---@field fullscreenTriangle Mesh Read-only.
---@field fxaaHigh boolean Setting it always makes a new LutMapping.fxaaMat.
---@field fxaaMat Material? Each is null when its shader is missing, and its step is left out.
---@field fxaaRuduce number
---@field intensity number
---@field mat_copy Material? Each is null when its shader is missing, and its step is left out.
---@field mat_uber Material?
---@field mfxaaHigh boolean
---@field openBloom boolean
---@field openFXAA boolean
---@field openLut boolean
---@field openNanCheck boolean Without FXAA, replaces NaN values of the camera's image, which the bloom would spread.
---@field softKnee number
---@field threshold number
LutMapping = {}

---Records the bloom pyramid and the grading draw. A null destination is the camera's image.
---@param source Texture
---@param destination RenderTexture?
function LutMapping:Bloom(source, destination) end

---@param open boolean
function LutMapping:OpenBloom(open) end

---@param open boolean
function LutMapping:OpenLut(open) end

---@param texture Texture?
function LutMapping:SetLut(texture) end

---The pathfinding API for scripts and the scene: the current map's grids, dynamic blocks, path searches and straight-line tests. Positions are grid coordinates, truncated to get the cell.
---@class MapInstance : Singleton_MapInstance
---@field m_area_no_info Array<Array<integer>>?|string[]? The area number of each cell, 0 for none; null until the first map is installed.
---@field resultPathList List<AStarPoint>|AStarPoint[] The corners of the last path that a script requested, from the end to the start.
MapInstance = {}

---Allocates the area numbers for maps up to this size.
---@param maxWidth integer
---@param maxHeight integer
function MapInstance:AllocNewArray(maxWidth, maxHeight) end

---@param player_pos Vector2
---@param dir Vector2
---@param max_distance number
---@param use_orignal boolean
---@return Vector2
function MapInstance:CorvidFindStraightEnd(player_pos, dir, max_distance, use_orignal) end

---Allows diagonal steps between two blocked cells.
---With cells, the corners go in a table, from the end to the start.
---@overload fun(self: MapInstance, start: AStarPoint, end_: AStarPoint, inflex_vec: table, range: number, use_orignal: boolean): boolean
---@overload fun(self: MapInstance, start: AStarPoint, end_: AStarPoint, inflex_vec: AStarPoint[], range: number, use_orignal: boolean): boolean
---@param start Vector2
---@param end_ Vector2
---@param range number
---@param use_orignal boolean
---@return boolean
function MapInstance:CorvidFindWay(start, end_, range, use_orignal) end

---@param start_point Vector2
---@param dir Vector2
---@param max_distance number
---@param use_orignal boolean
---@param last_valid_point any A placeholder for a further result.
---@return boolean
---@return Vector2 last_valid_point
function MapInstance:CorvidHandleStraightLine(start_point, dir, max_distance, use_orignal, last_valid_point) end

---@param start_point Vector2
---@param end_point Vector2
---@param use_orignal boolean
---@return boolean
function MapInstance:CorvidIsStraightLine(start_point, end_point, use_orignal) end

---@param mem_mask string[]?
---@param mask_width integer
---@param mask_height integer
function MapInstance:CreateAreaNoInfo(mem_mask, mask_width, mask_height) end

---Installs the map's grid, indexed [x][y]. Clears dynamic blocks and area numbers, and makes obstruction areas passable.
---@param mem_mask string[]
---@param mask_width integer
---@param mask_height integer
function MapInstance:CreateZoneInfo(mem_mask, mask_width, mask_height) end

---@param start Vector2
---@param end_ Vector2
---@param range number
---@param callback function?
function MapInstance:FindPathListAsync(start, end_, range, callback) end

---The farthest reachable point in a direction.
---@param player_pos Vector2
---@param dir Vector2
---@param max_distance number
---@param filterJump boolean
---@return Vector2
function MapInstance:FindStraightEnd(player_pos, dir, max_distance, filterJump) end

---The form for scripts, which read the corners with MapInstance.getPath.
---With cells, the corners go in a table, from the end to the start.
---@overload fun(self: MapInstance, start: AStarPoint, end_: AStarPoint, inflex_vec: table, range: number, use_orignal: boolean): boolean
---@overload fun(self: MapInstance, start: AStarPoint, end_: AStarPoint, inflex_vec: AStarPoint[], range: number, use_orignal: boolean): boolean
---@param start Vector2
---@param end_ Vector2
---@param range number
---@param use_orignal boolean
---@return boolean
function MapInstance:FindWay(start, end_, range, use_orignal) end

---@param x integer
---@param y integer
---@return integer
function MapInstance:GetAreaNoOfPosition(x, y) end

---@overload fun(self: MapInstance, pos: Vector2, use_original: boolean): integer
---@param x integer
---@param y integer
---@param use_original boolean
---@return integer
function MapInstance:GetZoneInfo(x, y, use_original) end

---@param start_point Vector2
---@param dir Vector2
---@param max_distance number
---@param filterJump boolean
---@param last_valid_point any A placeholder for a further result.
---@return boolean
---@return Vector2 last_valid_point
function MapInstance:HandleStraightLine(start_point, dir, max_distance, filterJump, last_valid_point) end

---@param sceneJumps table?
---@param jumpWeights table?
---@param areaList table?
function MapInstance:InitSceneJumps(sceneJumps, jumpWeights, areaList) end

---@overload fun(self: MapInstance, pos: Vector2, use_original: boolean): boolean
---@param x integer
---@param y integer
---@param use_original boolean
---@return boolean
function MapInstance:IsBlock(x, y, use_original) end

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
---@param special_type integer
---@return boolean
function MapInstance:IsSpecialArea(pos, special_type) end

---@param start_point Vector2
---@param end_point Vector2
---@param filterJump boolean
---@return boolean
function MapInstance:IsStraightLine(start_point, end_point, filterJump) end

function MapInstance:OnDestroy() end

---Sets the cells along a line, excluding the end point b.
---The cells of a four-sided area whose corners are given in order.
---@overload fun(self: MapInstance, a: Vector2, b: Vector2, flag: boolean)
---@overload fun(self: MapInstance, a: Vector2, b: Vector2, c: Vector2, d: Vector2, flag: boolean)
---@param pos Vector2
---@param flag boolean
---@return boolean
function MapInstance:SetBlock(pos, flag) end

---@param maxWidth integer
---@param maxHeight integer
function MapInstance:SetMaxMapSize(maxWidth, maxHeight) end

---@param maxCount integer
function MapInstance:SetMaxPointInfoCache(maxCount) end

---@param is_open boolean
function MapInstance:SetObstructionAreaBlock(is_open) end

---Once per frame: delivers at most one finished route.
function MapInstance:Update() end

---Whether a vertical ray hits terrain at a cell. The terrain's axes are swapped relative to the grid's.
---@param x number
---@param y number
---@return boolean
function MapInstance:canHitTerrain(x, y) end

---@return Array<AStarPoint>
function MapInstance:getPath() end

---@return integer
function MapInstance:getPathLength() end

---@param path AStarPoint[]
function MapInstance:printPath(path) end

---@param start Vector2
---@param end_ Vector2
---@param searchCount integer
---@param mapId integer
function MapInstance:setOutPutPathName(start, end_, searchCount, mapId) end

---Makes the next MapInstance.getPath dump its path.
---@param is_print_map boolean
function MapInstance:setPrintMap(is_print_map) end

---The model of one entity, as scripts drive it. This file holds its identity and life cycle: the build of its look, the arrival of scene objects (a stand-in, the real one, one with changed parts) and its destruction. Everything else belongs to the parts that it owns, and the other files of the class only forward to them.
---@class ModelData : Object
---@field AdjustAngleFor2D number Degrees about the world's x axis by which models lean in the tilted 2D view.
ModelData = {}

---Null when the model has no scene object yet, or when there is no such component class.
---@param name string
---@param removeOld boolean
---@return Component?
function ModelData:AddComponent(name, removeOld) end

---Null for an effect without a name, and for one whose StickMode has not been set.
---@param buildInfo AttachFxBuildInfo?
---@return AttachedFX?
function ModelData:AttachFx(buildInfo) end

---@param mode FxStickMode?
---@param go GameObject?
---@return boolean
function ModelData:AttachObject(mode, go) end

---@param mode FxStickMode?
---@param model ModelData?
---@return boolean
function ModelData:BindModel(mode, model) end

---@overload fun(self: ModelData, mount: ModelData?, offset: Vector3, boneName: string): boolean
---@param mount ModelData?
---@param offset Vector3
---@return boolean
function ModelData:BindMount(mount, offset) end

---Changes the parts that the description names, and calls back when the model wears them. Changes without a callback may follow one another at once, and take effect in turn.
---@param vpi VisualPropertyInfo?
---@param callBack function?
function ModelData:ChangeElement(vpi, callBack) end

---@param materialAsset string
function ModelData:ChangeMaterial(materialAsset) end

---@param value number
function ModelData:ChangeMaterialAlpha(value) end

---@overload fun(self: ModelData, name: string, color: Color)
---@param id integer
---@param color Color
function ModelData:ChangeMaterialColor(id, color) end

---@overload fun(self: ModelData, name: string, value: number)
---@param id integer
---@param value number
function ModelData:ChangeMaterialFloat(id, value) end

---@param shader Shader?
function ModelData:ChangeMaterialShader(shader) end

---@overload fun(self: ModelData, name: string, texture: Texture?)
---@param id integer
---@param texture Texture?
function ModelData:ChangeMaterialTexture(id, texture) end

---@param propertyName string
---@param scale Vector2
---@param offset Vector2
function ModelData:ChangeMaterialTextureArg(propertyName, scale, offset) end

---@overload fun(self: ModelData, name: string, value: Vector4)
---@param id integer
---@param value Vector4
function ModelData:ChangeMaterialVector(id, value) end

function ModelData:ChangeToNormalWorld() end

function ModelData:ChangeToPhysicWorld() end

function ModelData:CloseFlashEffect() end

function ModelData:CloseGenGuSystem() end

function ModelData:CloseHeadLight() end

function ModelData:CloseMotionGhost() end

function ModelData:CloseWeaponTrail() end

function ModelData:ConstantHighLightOff() end

---@param clr Color
function ModelData:ConstantHighLightOn(clr) end

---Destroys the model; the script's reference to it is invalid afterwards.
---@overload fun(self: ModelData, cacheInstance: boolean)
function ModelData:Destroy() end

function ModelData:FlashHighLightOff() end

---@param clr1 Color
---@param clr2 Color
---@param freq number
function ModelData:FlashHighLightOn(clr1, clr2, freq) end

---@return boolean
function ModelData:GetAllAnimationLoadCompleted() end

---@return Array<Material>?
function ModelData:GetAllElementMat() end

---@param anim_name string?
---@return number
function ModelData:GetAnimateLength(anim_name) end

---@param boneName string?
---@return Transform?
function ModelData:GetBoneByName(boneName) end

---@return Array<Material>
function ModelData:GetCopyMaterials() end

---@return string?
function ModelData:GetCurrentAnimationName() end

---@return number
function ModelData:GetCurrentAnimationNormalizedTime() end

---@return string
function ModelData:GetCurrentShaderName() end

---@return EntityType
function ModelData:GetEntityType() end

---@return Vector3
function ModelData:GetForwardDir() end

---@return integer
function ModelData:GetId() end

---@return ModelInstance
function ModelData:GetInstance() end

---The real object; null while there is none or only the stand-in.
---@return GameObject?
function ModelData:GetInstanceObj() end

---@return Array<Material>
function ModelData:GetMaterials() end

---@return Array<Renderer>?
function ModelData:GetMeshRenders() end

---@return number
function ModelData:GetModelHeight() end

---@param keyName string
---@return Material?
function ModelData:GetPartElementMat(keyName) end

---@return Vector3
function ModelData:GetPosition() end

---@return Vector3
function ModelData:GetRightDir() end

---@return integer
function ModelData:GetSceneKey() end

---@return Renderer?
function ModelData:GetSingleRender() end

---The transform of the real object or of the stand-in.
---@return Transform?
function ModelData:GetTransform() end

---@return Vector3
function ModelData:GetUpDir() end

---@return Vector3
function ModelData:GetWantedEulerAngle() end

---@return Vector3
function ModelData:GetWantedEulerAngleWithoutAdjustAngle() end

---@return boolean
function ModelData:HaveChangedFashion() end

---@param hide boolean
function ModelData:HideAllAttachedFx(hide) end

---@param destDir Vector3
function ModelData:ImmediateDir(destDir) end

---@param animName string?
---@return boolean
function ModelData:IsInAnimationPlayingState(animName) end

---@return boolean
function ModelData:IsUsingDummy() end

---@param level integer
function ModelData:LightenByLevel(level) end

---@overload fun(self: ModelData, propertyName: string): boolean
---@param propertyId integer
---@return boolean
function ModelData:MaterialHasProperty(propertyId) end

---@param flag boolean
---@return boolean
function ModelData:OpenCircleShadow(flag) end

---@param srcClr Color
---@param dstClr Color
---@param frequency number
function ModelData:OpenFlashEffect(srcClr, dstClr, frequency) end

---@param boneNameStr string Bone names joined by "#". Those that the model lacks are left out.
---@param unactiveFx string
---@param activeFx string
---@param prepareFx string
---@param lightFx string
---@param lineFx string
---@param lineWidth number
---@param level integer
---@param maxLevel integer
function ModelData:OpenGenGuSystem(boneNameStr, unactiveFx, activeFx, prepareFx, lightFx, lineFx, lineWidth, level, maxLevel) end

---@param size number
---@param intensity number
---@param farClip number
---@param ignoreLayers integer
---@param color Color
---@param aspect number
---@param offset Vector3
function ModelData:OpenHeadLight(size, intensity, farClip, ignoreLayers, color, aspect, offset) end

---@param useSoulModel boolean
---@param color Color
---@param sampleTime number
---@param maxCount number
---@param closeDelay number
function ModelData:OpenMotionGhost(useSoulModel, color, sampleTime, maxCount, closeDelay) end

---@param alpha number
---@param maxCount integer
---@param lifeTime number
---@param fadeOutTime number
---@param intervalTime number
---@param intervalDis number
function ModelData:OpenSkillGhost(alpha, maxCount, lifeTime, fadeOutTime, intervalTime, intervalDis) end

function ModelData:OpenWeaponTrail() end

function ModelData:PauseAnimation() end

---@param animName string?
function ModelData:PlayAnimation(animName) end

function ModelData:RefreshDir() end

---If the animation is interrupted before, the callback waits for its next play.
---@param anim_name string?
---@param callback function?
---@param mode AnimCBMode
---@param time number Normalized: 0 is the clip's start and 1 its end.
---@param removeOldEvent? boolean
---@return string?
function ModelData:RegisterAnimCallback(anim_name, callback, mode, time, removeOldEvent) end

function ModelData:RemoveAllAttachedFX() end

function ModelData:RemoveAnimFx() end

---Removes an effect of any type.
---@param fx AttachedFX?
---@return boolean
function ModelData:RemoveStaticFx(fx) end

function ModelData:ResetGPUSkinModelMaterial() end

function ModelData:ResumeAnimation() end

---@param anim_name string?
---@param length number
function ModelData:SetAnimateCrossFade(anim_name, length) end

---@param animName string?
---@param wrapMode PlayMode
---@param type EAnimCrossFadeType
---@param startTime number
---@param layer? integer
---@return boolean
function ModelData:SetAnimation(animName, wrapMode, type, startTime, layer) end

---Does nothing before an object has arrived. One that is asked of a stand-in is played by the real object.
---@param animName string?
---@param wrapMode PlayMode
---@param type EAnimCrossFadeType
---@param startTime number
---@param fadeTime number
---@param layer? integer
---@return boolean
function ModelData:SetAnimation2(animName, wrapMode, type, startTime, fadeTime, layer) end

---@param speed number
function ModelData:SetAnimationSpeed(speed) end

---@param duration number
---@param toIntensity number
function ModelData:SetBlinkEffect(duration, toIntensity) end

---@param duration number
---@param rimPower number
---@param srcColor Color
---@param dstColor Color
function ModelData:SetBlinkEffectRimLight(duration, rimPower, srcColor, dstColor) end

function ModelData:SetBlinkEffectUseCustomFrame() end

---@param name string?
function ModelData:SetBornAnimName(name) end

---@param center Vector3
function ModelData:SetBoundsCenter(center) end

---@param size Vector3
function ModelData:SetBoundsSize(size) end

---@param receiveShaodw boolean
---@param castShadow integer
function ModelData:SetCastRecevieShadow(receiveShaodw, castShadow) end

---@param offsetPosition Vector3
function ModelData:SetCircleShadowOffsetPosition(offsetPosition) end

---@param speed number The change per frame.
---@param startValue number
---@param endValue number
---@param zeroPos Vector4
---@param matBundlePath string
---@param callBack function?
function ModelData:SetDynamicDissloveEffect(speed, startValue, endValue, zeroPos, matBundlePath, callBack) end

---@param beginAlpha number
---@param endAlpha number
---@param duration number
---@param callBack function?
function ModelData:SetFadeOutEffect(beginAlpha, endAlpha, duration, callBack) end

---@param flyModel boolean
function ModelData:SetFlyMountModel(flyModel) end

---@param hide boolean
function ModelData:SetHideObject(hide) end

---Sets the layer of the root object only.
---@param layer integer
function ModelData:SetLayer(layer) end

---@param x number
---@param y number
---@param z number
function ModelData:SetLocalPosition(x, y, z) end

---@param euler Vector3
function ModelData:SetLocalRotate(euler) end

function ModelData:SetNormalEffect() end

function ModelData:SetOriginMat() end

---The scripts' z axis points the other way. Only this operation flips it.
---@param x number
---@param y number
---@param z number
function ModelData:SetPosition(x, y, z) end

---@param distance Vector3
function ModelData:SetPositionByDistance(distance) end

---@param axis Vector3
---@param angle number
---@param space Space
function ModelData:SetRotate(axis, angle, space) end

---@param euler Vector3
function ModelData:SetRotateByEuler(euler) end

---Rotates about the world's vertical axis.
---@param angle number
function ModelData:SetRotateZ(angle) end

---@param scale number
function ModelData:SetScale(scale) end

---@param flag boolean
function ModelData:SetSkinMeshRenderAlwaysUpdate(flag) end

---@param center Vector3
---@param size Vector3
function ModelData:SetSkinMeshRenderBounds(center, size) end

---@param quality integer
function ModelData:SetSkinMeshRenderQuality(quality) end

---@param speed number Degrees per frame.
function ModelData:SetSmoothRotateSpeed(speed) end

---@param wavePower number
---@param waveFreq number
---@param duration number
---@param callBack function?
function ModelData:SetWaveFadeEffect(wavePower, waveFreq, duration, callBack) end

---@overload fun(self: ModelData, wantOrg: number)
---@param destDir Vector3
function ModelData:SmoothDir(destDir) end

function ModelData:UnBindModel() end

function ModelData:UnBindMount() end

---@param key string?
---@return boolean
function ModelData:UnRegisterAnimCallback(key) end

---Replaces the stand-in with the real look, and calls back when that has arrived. Nothing happens without a stand-in.
---@param callback function?
function ModelData:UseBackNormalRes(callback) end

---The registry of all models: hands out ids, pools the model objects, steps them once per frame and delivers their success callbacks after the frame's updates. Models created or removed during the step join or leave after it.
---@class ModelDataManager : Singleton_ModelDataManager
---@field PrintCreateDeleteStack boolean Logs the script's stack for every model that is created or destroyed.
ModelDataManager = {}

---@param id integer
function ModelDataManager:AddDelayCallBackModel(id) end

---Forgets the ids only. The models themselves stay as they are.
function ModelDataManager:Clear() end

---Registers a model and starts building it. Null without a description.
---@overload fun(self: ModelDataManager, sceneKey: integer, eType: EntityType, sucCallBack: function?, vpi: VisualPropertyInfo?, useDummyRes: boolean): ModelData?
---@overload fun(self: ModelDataManager, sceneKey: integer, eType: EntityType, sucCallBack: function?, vpi: VisualPropertyInfo?, useDummyRes: boolean, dummyResSucCallBack: function?): ModelData?
---@param sceneKey integer
---@param eType EntityType
---@param sucCallBack function?
---@param vpi VisualPropertyInfo?
---@return ModelData?
function ModelDataManager:CreateModelData(sceneKey, eType, sucCallBack, vpi) end

---The scene keys of the visible models under a screen point, the nearest first, once for each collider hit.
---@param x number
---@param y number
---@param z number
---@param layers integer[]? Layers whose objects are left out.
---@return Array<integer>
function ModelDataManager:GetHitEntitysByScreenPos(x, y, z, layers) end

---@param id integer
---@return ModelData?
function ModelDataManager:GetModelData(id) end

---@param go GameObject?
---@return ModelData?
function ModelDataManager:GetModelDataByObject(go) end

---@return integer
function ModelDataManager:GetModelDataCount() end

---@param go GameObject?
---@param sceneKey any A placeholder for a further result.
---@return boolean
---@return integer sceneKey
function ModelDataManager:GetSceneKeyByObject(go, sceneKey) end

---Replaces all tables and the pool by empty ones.
function ModelDataManager:Init() end

---An object that is already linked keeps its first model.
---@param go GameObject?
---@param id integer
function ModelDataManager:LinkGameObject2Model(go, id) end

---Delivers the success callbacks queued so far. What they queue waits for the next frame.
function ModelDataManager:OnLateUpdate() end

function ModelDataManager:OnUpdate() end

---False for an unknown id, and during the frame's step, after which the model is removed.
---@param id integer
---@return boolean
function ModelDataManager:RemoveModelData(id) end

---@param etype integer
---@param path string
function ModelDataManager:SetModelDefaultResPath(etype, path) end

---@param etype integer
---@param path string
function ModelDataManager:SetModelResPath(etype, path) end

---@param go GameObject?
function ModelDataManager:UnLinkGameObject2Model(go) end

---The directional light of the models that the UI shows, with a shadow map of the listed objects. It only publishes shader globals, which "J/Character/UILit" reads.
---@class ModelLight : ScriptBehaviour
---@field Intensity number
---@field color Color
---@field instance ModelLight Read-only.
---@field m_cacheTramsform Transform?
---@field mainRoleTrans Transform? The model that the light follows.
---@field mapLevel integer The shadow map's width and height in pixels. Setting it creates the map.
---@field objList List<GameObject>?|GameObject[]? The objects whose skinned renderers cast the shadow.
---@field offset Vector3 From the followed model's position to the point that the light aims at.
---@field renderTexture RenderTexture? The shadow map.
---@field shadow boolean A change takes effect in the next update.
---@field shadowHeight number The light's distance from that point.
ModelLight = {}

---Records the skinned renderers that the listed objects have now. Add an object again when they have changed.
---@param obj GameObject?
function ModelLight:AddGameObject(obj) end

function ModelLight:Clear() end

---Creates the shadow map unless there is one, and publishes it.
---@param level integer
function ModelLight:CreateRenderTexture(level) end

function ModelLight:Disable() end

---After ModelLight.Disable, the shadow stays off until ModelLight.shadow is set.
function ModelLight:Enable() end

---Gives the light its initial transform and projection, and publishes an empty shadow.
function ModelLight:Init() end

---@param obj GameObject?
function ModelLight:RemoveGameObjectFromShadow(obj) end

---@param size number
function ModelLight:SetCameraOrthographicSize(size) end

---@param x number
---@param y number
---@param z number
function ModelLight:SetForward(x, y, z) end

---Follows the model, which then also casts the shadow.
---@param tsf Transform?
function ModelLight:SetMainRoleTsf(tsf) end

function ModelLight:TryDestroyRenderTexture() end

---Turns its object about the world's vertical axis while it is switched on. Scripts add it to a model by name.
---@class ModelRotateHelp : ScriptBehaviour
---@field mRotateSpeed number Degrees per frame.
---@field mSwitch boolean
ModelRotateHelp = {}

---@param flag boolean
function ModelRotateHelp:EnableRotate(flag) end

---@param speed number
function ModelRotateHelp:SetRotateSpeed(speed) end

---A radial blur that holds for a while, fades out, disables itself and calls the script's callback.
---@class MotionBlurScreenEffect : ImageEffectBase
MotionBlurScreenEffect = {}

---@param sampleDist number
---@param sampleStrength number
function MotionBlurScreenEffect:SetArg(sampleDist, sampleStrength) end

---Shows a model inside the UI. The model stands in a slot of AvatarManager on the layer "Avatar", cameras render it into a texture, and a sprite shows that texture. This class binds the model and forwards the rest to its parts. The model stays with its owner, who may destroy it at any time.
---@class MyAvatar : Object
---@field ShowSingleColor boolean Write-only. A silhouette in the sprite's colour.
---@field isReaponseClose boolean Pressing and releasing the sprite both call the scripts' "OverallOnClickCall".
MyAvatar = {}

---The previous model stays in the slot until its owner moves, hides or destroys it.
---@param newEntity ModelData?
function MyAvatar:ChangeModel(newEntity) end

---@param uiSprite UISprite?
function MyAvatar:CreateAvatarPreview(uiSprite) end

---@param needRemoveFromList? boolean Also frees the slot.
function MyAvatar:Destroy(needRemoveFromList) end

---@return Camera?
function MyAvatar:GetAvatarCamera() end

---@return UIEventListener?
function MyAvatar:GetEventListener() end

---@return LutMapping?
function MyAvatar:GetImageEffect() end

---@return boolean
function MyAvatar:IsUseHDR() end

---One degree for each unit dragged sideways.
---@param go GameObject?
---@param delta Vector2
function MyAvatar:OnDrag(go, delta) end

---@param go GameObject?
---@param pressed boolean
function MyAvatar:OnPress(go, pressed) end

---A bloom on the model's bright parts. It stays until the avatar is destroyed.
---@param resolution integer
---@param blurType integer
---@param threshold number
---@param intensity number
---@param blurSize number
---@param iterations integer
function MyAvatar:OpenBloomEffect(resolution, blurType, threshold, intensity, blurSize, iterations) end

---Fades the image out towards its edges, each over a fraction of its size.
---@param open boolean
---@param top number
---@param down number
---@param left number
---@param right number
function MyAvatar:OpenBorderTransparent(open, top, down, left, right) end

---@param open boolean
---@param outLineColor Color
---@param outLineScale Vector2 The outline's width and height in pixels of the render texture.
---@param outlineThreshold number The alpha above which a pixel belongs to the outlined shape.
function MyAvatar:OpenModelOutLine(open, outLineColor, outLineScale, outlineThreshold) end

---Switches to a half-float render texture, if the device has them.
function MyAvatar:ReCreateHDRFullTexture() end

---Binds the model's present object, for instance after a change of clothes. False when the model is gone.
---@return boolean
function MyAvatar:RefreshAvatar() end

---While it is inactive no camera renders, and the sprite keeps the last image.
---@param flag boolean
function MyAvatar:SetActive(flag) end

---False unless the object has an Animation component. A model that only has an animator is played through ModelData.SetAnimation.
---@param aniName string
---@param mode PlayMode
---@return boolean
function MyAvatar:SetAvatarAnimation(aniName, mode) end

---@param center Vector3
---@param size Vector3
function MyAvatar:SetBoxColliderInfo(center, size) end

---@param offset Vector3
---@param eulerAngle Vector3
---@param farclip number
function MyAvatar:SetCameraArg(offset, eulerAngle, farclip) end

---@param offset Vector3 From the camera's first position: 1 above the model's feet and 10 in front of it.
function MyAvatar:SetCameraPosition(offset) end

---@param open boolean
---@param mirrorPlaneOffset number
---@param openClip boolean Leaves out what lies below the mirror.
---@param fadeout boolean
---@param useWorldPosForFade boolean Has no effect.
---@param fadeLength number
---@param mirrorAlpha number
---@param alwaysUpdate? boolean Rebuilds an open mirror with these values.
function MyAvatar:SetOpenMirror(open, mirrorPlaneOffset, openClip, fadeout, useWorldPosForFade, fadeLength, mirrorAlpha, alwaysUpdate) end

---@param open boolean
---@param textureSize number Has no effect.
---@param cameraRotate Vector3
---@param cameraPos Vector3 The light's world position. It has the projection of the main camera.
function MyAvatar:SetOpenSelfShadow(open, textureSize, cameraRotate, cameraPos) end

---@param open boolean
---@param shadowColor Color
---@param lightDir Vector4
---@param shadowFallOff number The fraction of its opacity that the shadow loses per world unit.
---@param useWorldPosForFallOff? boolean Measures that distance from the slot, instead of along the shadow.
function MyAvatar:SetOpenShadow(open, shadowColor, lightDir, shadowFallOff, useWorldPosForFallOff) end

---@param open boolean
---@param color Color
---@param blurIter integer
---@param blurMinSpread number
---@param blurSpread number
---@param intensity number
function MyAvatar:SetOpenSoftOutline(open, color, blurIter, blurMinSpread, blurSpread, intensity) end

---Sizes the sprite and makes it touchable. It shows the avatar after MyAvatar.CreateAvatarPreview.
---@param uiSprite UISprite?
---@param isDrag boolean Dragging turns the model. This replaces the listener's native press and drag handlers.
---@return UIAtlas?
function MyAvatar:SetUiSprite(uiSprite, isDrag) end

---The game's connections, which scripts open, pump and close. Network events reach the scripts during NetManager.Update. A connection is an id; -1 means none.
---@class NetManager : Singleton_NetManager
---@field login_async_handle integer
---@field net_id integer The game's connection, which is closed when the manager is destroyed.
NetManager = {}

---Blocks until it has connected or timed out.
---@param ip integer
---@param port integer
---@param time_out integer
---@return integer
function NetManager:Connect(ip, port, time_out) end

---Starts to connect to an address or a host. -1 when the host does not exist; otherwise the result is reported later.
---@param ip string
---@param port integer
---@param time_out integer
---@return integer
function NetManager:ConnectAsyn(ip, port, time_out) end

---@param ip string
---@param port integer
---@param time_out integer
---@return integer
function NetManager:ConnectAsynByDotted(ip, port, time_out) end

---@param ip string
---@param port integer
---@param time_out integer
---@return integer
function NetManager:ConnectAsynByWithDns(ip, port, time_out) end

---@param ip string
---@param port integer
---@param time_out integer
---@return integer
function NetManager:ConnectAsynByWithDnsOld(ip, port, time_out) end

---As NetManager.ConnectAsyn, but an IPv6 address must come from a host's name.
---@param ip string
---@param port integer
---@param time_out integer
---@return integer
function NetManager:ConnectAsynOld(ip, port, time_out) end

---@param net_id integer
function NetManager:Disconnect(net_id) end

---The message of the last error.
---@return string
function NetManager:GetErrorCode() end

---@param net_id integer
---@return string
function NetManager:GetPeerName(net_id) end

---@param port integer
---@param backlog integer
---@param bind_ip string
---@return integer
function NetManager:Listen(port, backlog, bind_ip) end

function NetManager:OnDestroy() end

function NetManager:OnInit() end

---For any thread. The bytes are copied.
---@param net_id integer
---@param msg string
---@param length integer
---@return boolean
function NetManager:Send(net_id, msg, length) end

---@param count integer
function NetManager:SetFrameDealCount(count) end

function NetManager:Start() end

function NetManager:Stop() end

---Once per frame.
function NetManager:Update() end

---Local notifications, scheduled and shown by the host.
---@class NoticePush : Object
NoticePush = {}

---@return NoticePush
function NoticePush.New() end

function NoticePush:readyForNotificationService() end

---Shows it after the delay, and again after each period.
---@param id integer
---@param delayMinutes integer
---@param title string
---@param content string
---@param periodMinutes integer
function NoticePush:scheduleNotification(id, delayMinutes, title, content, periodMinutes) end

function NoticePush:unscheduleAllNotifications() end

---@param idx integer
function NoticePush:unscheduleNotification(idx) end

---Plays a story: loads its bundle, lets a script bind actors, cameras and sounds, runs its cutscenes one after the other, and destroys it. Paths are relative to the story's root; a binding whose paths do not exist is skipped.
---@class OlvistaMgr : Object
---@field onComplete function? Called once when the story has ended or is stopped. The root still exists, and the manager is free for the next story.
OlvistaMgr = {}

---For cameras that the script has put below the root since the story was loaded.
function OlvistaMgr:InitCamsEffectDelegateAfterLoaded() end

---@param name string?
---@param model ModelData?
function OlvistaMgr:InitModelDataDelegate(name, model) end

---The callback gets the story's root. It is not called when the story cannot be loaded, nor after OlvistaMgr.Stop or another request. A story that is still there when the next one arrives gives way to it.
---@param name string?
---@param callback function?
function OlvistaMgr:LoadCinema(name, callback) end

---Gives the audio source at a path the clip that is named like the last piece of its bundle's name.
---@param source string?
---@param clipName string?
function OlvistaMgr:LoadCinemaAudio(source, clipName) end

---@return OlvistaMgr
function OlvistaMgr.New() end

function OlvistaMgr:Pause() end

function OlvistaMgr:Play() end

function OlvistaMgr:Resume() end

---@param track string?
---@param actor string?
function OlvistaMgr:SetCinemaActor(track, actor) end

---@param shotName string?
---@param camName string?
function OlvistaMgr:SetCinemaShot(shotName, camName) end

---@param callback function?
function OlvistaMgr:SetGuiEventCallback(callback) end

---@param callback function?
function OlvistaMgr:SetModelEffectCallback(callback) end

---@param setParentNode string?
---@param parentPath string?
function OlvistaMgr:SetParentActor(setParentNode, parentPath) end

---Ends the story inside this call, whether it is loading, waiting or playing. Events that are still to come are dropped.
function OlvistaMgr:Stop() end

---Sits on a soft-clipped panel and makes the particles and meshes below it respect the panel's clip rectangle.
---@class ParticleClipHelper : ScriptBehaviour
---@field m_clipInterval number Seconds between two updates. It is read once, in the first frame.
ParticleClipHelper = {}

---Offset in x and y, scale in z and w: they map world x and y to -1..1 across the panel.
---@return Vector4
function ParticleClipHelper:CalcClipArea() end

function ParticleClipHelper:Clip() end

---Numbers, angles, colours and springs for widgets and scripts.
---@class PentoMath : Object
PentoMath = {}

---Scales a UI height so that it looks as large as at 96 DPI. The result is even.
---@param height number
---@return integer
function PentoMath.AdjustByDPI(height) end

---Moves each side of a widget by this many pixels, within the size limits.
---@overload fun(w: UIWidget, left: number, bottom: number, right: number, top: number, minWidth: integer, minHeight: integer)
---@overload fun(w: UIWidget, left: number, bottom: number, right: number, top: number, minWidth: integer, minHeight: integer, maxWidth: integer, maxHeight: integer)
---@param w UIWidget
---@param left number
---@param bottom number
---@param right number
---@param top number
function PentoMath.AdjustWidget(w, left, bottom, right, top) end

---@param trans Transform?
---@return Bounds
function PentoMath.CalculateAbsoluteWidgetBounds(trans) end

---The bounds of the widgets on the transform and its descendants, in its local space.
---The bounds of the widgets on content and its descendants, in another transform's space.
---@overload fun(trans: Transform?, considerInactive: boolean): Bounds
---@overload fun(relativeTo: Transform?, content: Transform?, considerInactive?: boolean): Bounds
---@param trans Transform?
---@return Bounds
function PentoMath.CalculateRelativeWidgetBounds(trans) end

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

---@param num integer
---@return string
function PentoMath.DecimalToHex24(num) end

---@param num integer
---@return string
function PentoMath.DecimalToHex32(num) end

---@param num integer
---@return string
function PentoMath.DecimalToHex8(num) end

---The distance in pixels from a screen point to the rectangle's nearest edge; 0 inside.
---@overload fun(screenPoints: Vector2[], mousePos: Vector2): number
---@param worldPoints Vector3[] The rectangle's corners in order.
---@param mousePos Vector2
---@param cam Camera
---@return number
function PentoMath.DistanceToRectangle(worldPoints, mousePos, cam) end

---The nearest pivot.
---@param offset Vector2
---@return UIWidget.Pivot
function PentoMath.GetPivot(offset) end

---The pivot's normalised position: (0, 0) is the lower left, (1, 1) the upper right.
---@param pv UIWidget.Pivot
---@return Vector2
function PentoMath.GetPivotOffset(pv) end

---@param val integer
---@return Color
function PentoMath.HexToColor(val) end

---0 for a character that is not a hex digit.
---@param ch integer
---@return integer
function PentoMath.HexToDecimal(ch) end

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
---Snaps a UV rectangle to texel boundaries.
---@overload fun(rect: Rect, width: integer, height: integer): Rect
---@param rect Rect
---@return Rect
function PentoMath.MakePixelPerfect(rect) end

---Moves a rect by whole pixels and adjusts its anchor offsets to match.
---@param rect UIRect
---@param x number
---@param y number
function PentoMath.MoveRect(rect, x, y) end

---@param w UIRect
---@param x number
---@param y number
function PentoMath.MoveWidget(w, x, y) end

---Moves a UI transform over a world position.
---@overload fun(trans: Transform, worldPos: Vector3, worldCam: Camera)
---@overload fun(trans: Transform, target: Transform)
---@param trans Transform
---@param worldPos Vector3
---@param worldCam Camera
---@param myCam Camera
function PentoMath.OverlayPosition(trans, worldPos, worldCam, myCam) end

---Wraps the index into the range.
---@param val integer
---@param max integer
---@return integer
function PentoMath.RepeatIndex(val, max) end

---Resizes by dragging the side or corner that the pivot names; the opposite sides stay. With the centre it grows in all directions.
---@overload fun(w: UIWidget, pivot: UIWidget.Pivot, x: number, y: number, minWidth: integer, minHeight: integer, maxWidth: integer, maxHeight: integer)
---@param w UIWidget
---@param pivot UIWidget.Pivot
---@param x number
---@param y number
---@param minWidth integer
---@param minHeight integer
function PentoMath.ResizeWidget(w, pivot, x, y, minWidth, minHeight) end

---Rotates the shorter way, in radians, by at most maxAngle.
---@param from number
---@param to number
---@param maxAngle number
---@return number
function PentoMath.RotateTowards(from, to, maxAngle) end

---@param pos Vector2
---@param relativeTo Transform
---@return Vector2
function PentoMath.ScreenToParentPixels(pos, relativeTo) end

---Converts a screen position to the transform's local space.
---@param pos Vector2
---@param relativeTo Transform
---@return Vector2
function PentoMath.ScreenToPixels(pos, relativeTo) end

---Damps a velocity and returns the distance travelled. The velocity is in units per 1/60 second, and loses strength thousandths per millisecond, independent of the frame rate.
---@overload fun(velocity: Vector2, strength: number, deltaTime: number): Vector2, Vector2
---@param velocity Vector3
---@param strength number
---@param deltaTime number
---@return Vector3
---@return Vector3 velocity
function PentoMath.SpringDampen(velocity, strength, deltaTime) end

---The interpolation factor of a spring that covers strength thousandths of the remaining distance per millisecond.
---@overload fun(from: number, to: number, strength: number, deltaTime: number): number
---@overload fun(from: Vector2, to: Vector2, strength: number, deltaTime: number): Vector2
---@overload fun(from: Vector3, to: Vector3, strength: number, deltaTime: number): Vector3
---@overload fun(from: Quaternion, to: Quaternion, strength: number, deltaTime: number): Quaternion
---@param strength number
---@param deltaTime number
---@return number
function PentoMath.SpringLerp(strength, deltaTime) end

---Converts a world position to the position with the same screen location for the UI camera, in the space of the transform's parent.
---@param worldPos Vector3
---@param worldCam Camera
---@param uiCam Camera
---@param relativeTo Transform?
---@return Vector3
function PentoMath.WorldToLocalPoint(worldPos, worldCam, uiCam, relativeTo) end

---@param val number
---@return number
function PentoMath.Wrap01(val) end

---Wraps to -180..180 degrees.
---@param angle number
---@return number
function PentoMath.WrapAngle(angle) end

---Utilities for scripts and widgets: sounds, files, the clipboard, key names and colour markup.
---@class PentoTools : Object
---@field SpriteStripTexture Texture Read-only. Diagonal stripes, white and light gray.
---@field SpriteTexture Texture Read-only. A white square with rounded, anti-aliased corners.
---@field clipboard string
---@field keys Array<KeyCode> Read-only.
---@field screenSize Vector2 Read-only. In pixels.
---@field soundVolume number Scales the volume of later PentoTools.PlaySound calls.
PentoTools = {}

---Creates a child at the parent's origin and on its layer.
---Instantiates a template as a child in the same way.
---@overload fun(parent: GameObject?, prefab: GameObject): GameObject
---@param parent GameObject?
---@return GameObject
function PentoTools.AddChild(parent) end

---Creates a child with the named component class, and names it after that. Null when there is no such class.
---@overload fun(className: string): Component?
---@overload fun(className: string, parent: GameObject?, prefab: GameObject): Component?
---@param className string
---@param parent GameObject?
---@return Component?
function PentoTools.AddChildComp(className, parent) end

---@param go GameObject?
---@return UIPanel
function PentoTools.AddPanel(go) end

---@param go GameObject?
---@param atlas UIAtlas?
---@param spriteName string
---@return UISprite
function PentoTools.AddSprite(go, atlas, spriteName) end

---Adds or resizes a box collider to fit the object's widgets. A collider of another shape is left alone.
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

---Above the other panels, or above the other widgets of its panel.
---@param go GameObject?
function PentoTools.BringForward(go) end

---Sends the message to everything below every UI root.
---@overload fun(funcName: string, param: any)
---@param funcName string
function PentoTools.Broadcast(funcName) end

---One more than the highest depth of the widgets on the object and its descendants, including inactive ones.
---@param go GameObject?
---@return integer
function PentoTools.CalculateNextDepth(go) end

---@param caption string
---@return KeyCode
function PentoTools.CaptionToKey(caption) end

---Returns the UI panel on this layer, creating root, camera and panel where they are missing.
---@overload fun(advanced3D: boolean, layer: integer): UIPanel
---@param advanced3D boolean
---@return UIPanel
function PentoTools.CreateUI(advanced3D) end

---Detaches the object immediately, so that it no longer counts as a child, and destroys it at the end of the frame.
---@param obj EngineObject?
function PentoTools.Destroy(obj) end

---@param t Transform
function PentoTools.DestroyChildren(t) end

---@param obj EngineObject?
function PentoTools.DestroyImmediate(obj) end

---@param c Color
---@return string
function PentoTools.EncodeColor(c) end

---The event camera that renders this layer, else the first camera that does.
---@param layer integer
---@return Camera?
function PentoTools.FindCameraForLayer(layer) end

---@overload fun(go: GameObject?): boolean
---@param mb Behaviour?
---@return boolean
function PentoTools.GetActive(mb) end

---The object's path from the root, separated by backslashes.
---@param obj GameObject?
---@return string
function PentoTools.GetHierarchy(obj) end

---@param go GameObject
---@return GameObject
function PentoTools.GetRoot(go) end

---The midpoints of the view's left, top, right and bottom edge, halfway between the clip planes.
---@overload fun(cam: Camera, depth: number, relativeTo?: Transform?): Array<Vector3>
---@param cam Camera
---@param relativeTo? Transform?
---@return Array<Vector3>
function PentoTools.GetSides(cam, relativeTo) end

---@param obj any
---@return string
function PentoTools.GetTypeName(obj) end

---Lower left, upper left, upper right and lower right.
---@overload fun(cam: Camera, depth: number, relativeTo?: Transform?): Array<Vector3>
---@param cam Camera
---@param relativeTo? Transform?
---@return Array<Vector3>
function PentoTools.GetWorldCorners(cam, relativeTo) end

---True for the parent itself as well.
---@param parent Transform?
---@param child Transform?
---@return boolean
function PentoTools.IsChild(parent, child) end

---The key's display name.
---@param key KeyCode
---@return string
function PentoTools.KeyToCaption(key) end

---Null when there is no such file in the writable folder.
---@param fileName string
---@return Array<integer>?
function PentoTools.Load(fileName) end

---Snaps the transform and all its descendants to whole pixels.
---@param t Transform
function PentoTools.MakePixelPerfect(t) end

function PentoTools.NormalizeDepths() end

function PentoTools.NormalizePanelDepths() end

---Renumbers each panel's widget depths from 0 without gaps; equal depths stay equal.
function PentoTools.NormalizeWidgetDepths() end

---@param text string
---@param offset integer
---@return Color
function PentoTools.ParseColor(text, offset) end

---Null when the volume is 0, or when the same clip has only just started.
---@param clip AudioClip?
---@param volume? number
---@param pitch? number
---@return AudioSource?
function PentoTools.PlaySound(clip, volume, pitch) end

---@param go GameObject?
function PentoTools.PushBack(go) end

---@param v Vector3
---@return Vector3
function PentoTools.Round(v) end

---Writes a file in the writable folder; paths that leave it are rejected.
---@param fileName string
---@param bytes string? Null deletes the file.
---@return boolean
function PentoTools.Save(fileName, bytes) end

---@param go GameObject?
---@param state boolean
function PentoTools.SetActive(go, state) end

---@param go GameObject
---@param state boolean
function PentoTools.SetActiveChildren(go, state) end

---@param t Transform
---@param layer integer
function PentoTools.SetChildLayer(t, layer) end

---Does nothing at run time; editors use it to mark changes.
---@param obj EngineObject?
function PentoTools.SetDirty(obj) end

---Includes all descendants.
---@param go GameObject
---@param layer integer
function PentoTools.SetLayer(go, layer) end

---@param text string
---@return string
function PentoTools.StripSymbols(text) end

---Fits the box collider to the object's widget if that has auto-resize on, or without a widget to all widgets below it.
---@param go GameObject?
---@param considerInactive? boolean
function PentoTools.UpdateWidgetCollider(go, considerInactive) end

---The distribution platform's services for scripts: login, payment, statistics and channel functions by key. Results come back through PlatformMsgHandler. Player data is never logged, only its length.
---@class PlatformSDK : Singleton_PlatformSDK
PlatformSDK = {}

---@param key string
---@param data string
---@param lua_callback string The name of the Lua function that receives the host's asynchronous result.
---@return string?
function PlatformSDK:CallPlatformFunc(key, data, lua_callback) end

---Call after login: prompts the player if there is a new client, and returns true if the update is mandatory.
---@return boolean
function PlatformSDK:CheckClientUpdate() end

function PlatformSDK:Free() end

---@return boolean
function PlatformSDK:GetPlatForm() end

---The last IPv4 address of this device's network interfaces.
---@return string
function PlatformSDK:GetUserIPAddress() end

---@param username string
function PlatformSDK:Logout(username) end

---The callback receives the login result; immediately if one has already arrived.
---@param callback function?
function PlatformSDK:OpenLogin(callback) end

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

---@param type integer
---@param callback function?
function PlatformSDK:OpenStoreLogin(type, callback) end

function PlatformSDK:OpenUserPanel() end

---Looks for an update while the game runs. The game pauses, and goes on if there is none. Otherwise the program starts again, unless the game has a script "reload".
function PlatformSDK:ReStartResourceUpdate() end

---@param type string
---@param msg string
function PlatformSDK:SendStatistic(type, msg) end

---@param callback function?
function PlatformSDK:SetPauseCallback(callback) end

---@param callback function?
function PlatformSDK:SetRebackCallback(callback) end

---@param show boolean
function PlatformSDK:ShowLoadCircle(show) end

---@param message string?
function PlatformSDK:nativeLoginCallback(message) end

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
---@field instance PoolManager Read-only.
PoolManager = {}

---@param clearHighWeightResource boolean
function PoolManager:ClearAllCache(clearHighWeightResource) end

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
---@param to Type
---@return boolean
---@return any value
function PropertyReference.Convert(value, to) end

---@return any
function PropertyReference:Get() end

---Null when the component has no such member.
---@return Type?
function PropertyReference:GetPropertyType() end

---@overload fun(target: Component?, fieldName: string?): PropertyReference
---@return PropertyReference
function PropertyReference.New() end

---False when there is no such member or the value does not fit it.
---@overload fun(self: PropertyReference, value: any): boolean
---@param target Component?
---@param methodName string?
function PropertyReference:Set(target, methodName) end

---The messages between the game's scripts and its server: a type, then fields whose layout only the scripts know. There is one message being written and one being read, each in a reused buffer. A format names the fields, one letter each: c h i l for integers of 1, 2, 4 and 8 bytes, C H I L for unsigned ones, f and d for float and double, s and a length for text, F for a file. Main thread only.
---@class Protocal : Object
---@field g_cur_read_length integer
---@field g_cur_savefile_format string
---@field g_cur_savefile_path string Where files from the server go.
---@field g_cur_write_length integer Where the next field goes: the length of the message so far.
---@field g_gs_id integer
---@field g_read_msg Array<integer>|string
---@field g_read_msg_length integer Where the next field is read.
---@field g_read_msg_type integer Of the message that came in or was begun last.
---@field g_write_msg Array<integer>|string
---@field g_write_msg_length integer
---@field g_write_msg_type integer
---@field m_reader_Int16 integer
---@field m_reader_SByte integer
---@field m_reader_UInt16 integer
---@field m_reader_byte integer
Protocal = {}

---The number of letters in a text.
---@param text string
---@return integer
function Protocal.CharaterCount(text) end

---@return Protocal
function Protocal.New() end

---@param ... any
---@return any
function Protocal.ReadChar(...) end

---@param ... any
---@return any
function Protocal.ReadDouble(...) end

---Returns one value for each field of the format, up to the first unknown letter. Fields past the end of the message read as zero.
---@param ... any
---@return any
function Protocal.ReadFMT(...) end

---Saves a file that the server sent, and returns its name within the folder for such files.
---@param ... any
---@return any
function Protocal.ReadFileHelp(...) end

---@param ... any
---@return any
function Protocal.ReadFloat(...) end

---@param ... any
---@return any
function Protocal.ReadInt(...) end

---@param ... any
---@return any
function Protocal.ReadLong(...) end

---@param ... any
---@return any
function Protocal.ReadShort(...) end

---The argument is the field's length.
---@param ... any
---@return any
function Protocal.ReadString(...) end

---@param ... any
---@return any
function Protocal.ReadUchar(...) end

---@param ... any
---@return any
function Protocal.ReadUint(...) end

---@param ... any
---@return any
function Protocal.ReadUlong(...) end

---@param ... any
---@return any
function Protocal.ReadUshort(...) end

---Hands the message to the transport. Sending again without Protocal.WriteBegin sends as many zero bytes.
---@param net_id integer
---@return integer
function Protocal.Send(net_id) end

---The extension of saved files. Any folder in it is dropped.
---@param extension string
function Protocal.SetFileSaveFormate(extension) end

---A folder below the writable one, or a full path.
---@param path string
function Protocal.SetFileSavePath(path) end

---Discards a message that was begun and never sent.
---@param msg_type integer
---@return integer
function Protocal.WriteBegin(msg_type) end

---@param ... any
---@return any
function Protocal.WriteChar(...) end

---@param ... any
---@return any
function Protocal.WriteDouble(...) end

---Appends the values as the format's fields, and returns the position reached in the format. Integer fields truncate the fraction; a non-number is written as 0. Text that is longer than its field leaves the field empty.
---@param ... any
---@return any
function Protocal.WriteFMT(...) end

---@param ... any
---@return any
function Protocal.WriteFileHelp(...) end

---@param ... any
---@return any
function Protocal.WriteFloat(...) end

---As Protocal.WriteFMT, but strict: numbers are rounded, and one that doesn't fit its field is an error.
---@param ... any
---@return any
function Protocal.WriteFmt(...) end

---@param ... any
---@return any
function Protocal.WriteInt(...) end

---@param ... any
---@return any
function Protocal.WriteLong(...) end

---@param ... any
---@return any
function Protocal.WriteShort(...) end

---The first argument is the field's length.
---@param ... any
---@return any
function Protocal.WriteString(...) end

---@param ... any
---@return any
function Protocal.WriteUchar(...) end

---@param ... any
---@return any
function Protocal.WriteUint(...) end

---@param ... any
---@return any
function Protocal.WriteUlong(...) end

---@param ... any
---@return any
function Protocal.WriteUshort(...) end

---@param ... any
---@return integer
function Protocal:pcur_msg_to_hex_string(...) end

---@param ... any
---@return integer
function Protocal:pset_gs_id(...) end

---Loads 2D skeletons for scripts by name, and caches recently used ones. The folder "puppet" holds their bundles, a dependency manifest, and shared shader bundles that are opened once.
---@class PuppetLoader : Object
PuppetLoader = {}

function PuppetLoader.LoadManifest() end

---Passes a new instance to the callback, which is not called when loading fails. The request waits for the manifest; if that is missing or damaged, the skeleton is loaded without dependencies.
---@param puppetName string
---@param callback function?
function PuppetLoader.LoadPuppet(puppetName, callback) end

---Rain over the scene, with splashes, gusts of wind, lightning and a wet floor on 2D maps.
---@class RainManager : WeatherManager
RainManager = {}

---The drops in the air finish their fall.
function RainManager:CloseRain() end

---Replaces the default camera for the next rain. Ignored while there is a rain camera.
---@param fieldOfView number
---@param nearClipPlane number
---@param farClipPlane number
---@param height number
---@param rotationX number
---@param rotationY number
---@param rotationZ number
function RainManager:CreateRainCamera(fieldOfView, nearClipPlane, farClipPlane, height, rotationX, rotationY, rotationZ) end

function RainManager.ForceCloseRain() end

---@return RainManager
function RainManager.GetInstance() end

---Loads the bundle and begins to rain. Ignored while it rains or the rain is ending.
---@param bundlePath string
function RainManager:OpenRain(bundlePath) end

---Called at each strike, until this rain ends.
---@param lightfunc function?
function RainManager:RegisterLightSoundFunc(lightfunc) end

---@param open boolean
---@param maxWaterStrength number
---@param colorIntensity number
function RainManager:SetFloorWaterStrengthArg(open, maxWaterStrength, colorIntensity) end

---@param open boolean
---@param intervalTime number
---@param intensity number
---@param existTotalTime number
function RainManager:SetLightScreenArg(open, intervalTime, intensity, existTotalTime) end

---@param groupChildCount integer
---@param speed number
function RainManager:SetRainArg(groupChildCount, speed) end

---@param open boolean
---@param splash_count integer
function RainManager:SetSplashArg(open, splash_count) end

---@param open boolean
---@param begin_speed number
---@param max_speed number
---@param intervalTime number
---@param totalExistTime number
function RainManager:SetWindArg(open, begin_speed, max_speed, intervalTime, totalExistTime) end

---Measures marked sections of one kind, frame by frame. Sections nest; an outer one includes the time of those in it.
---@class RealMarker : Object
---@field markerDataQueue List<RealMarkerData>|RealMarkerData[] Finished frames, oldest first.
---@field maxFrameCount integer
---@field recording boolean
---@field recordingDetail boolean Also collects the nested samples of UIProfiler.
---@field watchType RealType
RealMarker = {}

function RealMarker.Clear() end

---@return Array<RealMarkerData>
function RealMarker.GetData() end

---@return RealMarker
function RealMarker.New() end

---Writes the finished frames to "RealTimeReporter.json" and forgets the open sections.
function RealMarker.Report() end

---One frame.
---@class RealMarkerData : Object
---@field frameCount integer
---@field frameData Dictionary<string, RealSingleData> By the number of the RealType.
RealMarkerData = {}

---@param type RealType
---@param key string
---@param details UIProfiler.ProfilerInfo[]?
---@param time number
function RealMarkerData:Add(type, key, details, time) end

---@param type integer
---@return RealSingleData?
function RealMarkerData:GetData(type) end

---@return RealMarkerData
function RealMarkerData.New() end

---The sections of one kind in one frame.
---@class RealSingleData : Object
---@field profilerList Dictionary<string, KeyData> By key, in the order of first use.
---@field timeUse number
RealSingleData = {}

---@return RealSingleData
function RealSingleData.New() end

---@return Array<SingleDataPair>
function RealSingleData:ToData() end

---Changes the look of the current 2D map for scripts. The battle tile is the single image of a map that is not cut into tiles; without one the battle calls do nothing, and their callbacks are not called.
---@class Scene2DEffectManager : Singleton_Scene2DEffectManager
---@field battleShader Shader? Null until a change has needed it.
Scene2DEffectManager = {}

---@param dstAlpha number
---@param duration number
---@param callBack function?
function Scene2DEffectManager:BeginScene2DChangeAlpha(dstAlpha, duration, callBack) end

---@param dstColor_r number
---@param dstColor_g number
---@param dstColor_b number
---@param dstColor_a number
---@param duration number
---@param callBack function?
function Scene2DEffectManager:BeginScene2DChangeColor(dstColor_r, dstColor_g, dstColor_b, dstColor_a, duration, callBack) end

---@param dstIntensity number
---@param duration number
---@param callBack function?
function Scene2DEffectManager:BeginScene2DChangeIntensity(dstIntensity, duration, callBack) end

---@return GameObject?
function Scene2DEffectManager:GetBattleSceneTileObject() end

---@return Material?
function Scene2DEffectManager:GetBattleSceneTileObjectMaterial() end

---@return GameObject?
function Scene2DEffectManager:GetSceneComponentGameObject() end

---@return Material?
function Scene2DEffectManager:GetSceneComponentMaterial() end

---@return Shader?
function Scene2DEffectManager.GetbattleShader() end

---@param centerX number
---@param centerY number
---@param waveIntensity number
---@param ringWidth number
---@param radius number
---@param maxWaveSpeed number
---@param minWaveSpeed number
---@param dampSpeed number
function Scene2DEffectManager:OpenScene2DRippleEffect(centerX, centerY, waveIntensity, ringWidth, radius, maxWaveSpeed, minWaveSpeed, dampSpeed) end

---Turns a background into flowing water.
---@param name string?
---@param tilingX number
---@param tilingY number
---@param a number How far the water displaces the image.
---@param b number The brightness.
function Scene2DEffectManager:OpenScene2DWaveEffect(name, tilingX, tilingY, a, b) end

function Scene2DEffectManager:ResetBattleSceneNormalEffect() end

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

---@param _resolution integer
---@param _blurType integer
---@param _threshold number
---@param _intensity number
---@param _blurSize number
---@param _iterations integer
function SceneBloomOptimized:SetArg(_resolution, _blurType, _threshold, _intensity, _blurSize, _iterations) end

---An effect that stands in the world on its own. FxManager steps it from its creation to its end.
---@class SceneFx : EffectHandle
---@field mSceneBuildInfo SceneFxBuildInfo The record that scripts fill before they create an effect.
---@field mSuccCallBack nil|fun(fx: SceneFx) Called once, after the script's success callback. The effect then starts a frame later.
SceneFx = {}

---@param call fun(fx: SceneFx)
---@return function
function SceneFx.mSuccessCallBack(call) end

function SceneFx:CalcTimeOut() end

---Releases the instance and calls the destroy callback.
function SceneFx:Clear() end

---@param buildInfo SceneFxBuildInfo
function SceneFx:Create(buildInfo) end

---Does nothing for SceneFxType.PlayOnceDestroy, which ends by itself.
function SceneFx:Destroy() end

function SceneFx:DestroyPlayOnceFx() end

function SceneFx:Dispose() end

---@return string
function SceneFx:GetEffectName() end

---@return SceneFxType
function SceneFx:GetFxType() end

---In the engine's coordinates.
---@return Vector3
function SceneFx:GetPosition() end

---@return boolean
function SceneFx:IsTimeOut() end

---Shows it too.
function SceneFx:Play() end

function SceneFx:Restart() end

---@param name string
function SceneFx:SetEffectName(name) end

---@overload fun(self: SceneFx, x: number, y: number, z: number)
---@param pos Vector3
function SceneFx:SetLocalPosition(pos) end

---In the scripts' coordinates, whose z is the engine's -z.
---@overload fun(self: SceneFx, x: number, y: number, z: number)
---@param pos Vector3
function SceneFx:SetPosition(pos) end

---Describes an effect to place in the world. The effect takes the two script callbacks out of this record.
---@class SceneFxBuildInfo : Object
---@field destroyCallBack function? Called once, when the effect is cleared.
---@field forceCreate boolean Ignores the particle budget.
---@field fxName string
---@field fxType SceneFxType
---@field fxWeight FxWeight
---@field hideFxStrategy FxHideStrategy
---@field isFitScale boolean
---@field mSuccessCallBack nil|fun(fx: SceneFx) Called with the effect, after SceneFxBuildInfo.sucCallBack.
---@field repeatTimes integer
---@field spawnPos Vector3 In the engine's coordinates: z is not negated.
---@field sucCallBack function? Called once, when the effect has its object.
SceneFxBuildInfo = {}

---@return SceneFxBuildInfo
function SceneFxBuildInfo.New() end

function SceneFxBuildInfo:Reset() end

---Switches the scene by running the tasks that a script names. Every unfinished task gets one turn per frame. The script's callback runs in the frame after the last task has ended, whether they succeeded or not; the step states show which. A switch that another change replaces never calls back.
---@class SceneLoadHelper : Object
---@field CurrentScene string? Read-only.
---@field CurrentSceneComponent string? The name of the component list that the next switch loads.
---@field CurrentSceneData string? The name of the map file that the next switch loads. It is not derived from the scene's name.
---@field Instance SceneLoadHelper Read-only.
---@field IsSceneSwitching boolean Read-only.
SceneLoadHelper = {}

---Steps hand no results to scripts: always 0.
---@param index integer
---@param format string?
---@return integer
function SceneLoadHelper:GetTaskResult(index, format) end

--- -200 for an id that no switch has used yet.
---@param index integer
---@return integer
function SceneLoadHelper:GetTaskStateByIndex(index) end

---For scripts, helper:GetTaskStateByMask(mask): the number of set bits, then a state for each. A bit's value is the step id, not its position, so only the steps 1, 2, 4 and 8 can be reached.
---@param ... any
---@return any
function SceneLoadHelper.GetTaskStateByMask(...) end

---@return SceneLoadHelper
function SceneLoadHelper.New() end

---Applies to the next 3D scene only.
---@param flag boolean
function SceneLoadHelper:SetSkipStaticBatchCombine(flag) end

---The first pass over the tasks runs inside this call.
---@param sceneName string?
---@param taskIds table? A sequence of step ids, as numbers or number texts.
---@param callback function?
function SceneLoadHelper:SwitchScene(sceneName, taskIds, callback) end

---A scene's light rig whose back light keeps an angle to its main light.
---@class SceneModelLight : SceneLightRig
---@field backLightOffsetByMainLight Vector3
---@field lastEulerAngles Vector3
SceneModelLight = {}

---Writes all lights from the fields. The back light follows the main light again.
function SceneModelLight:Reset() end

---@param eulerAngles Vector3
---@param color Color
---@param intensity number
function SceneModelLight:SetMainLight(eulerAngles, color, intensity) end

---A custom light, a plane that shadows are projected on and the colour grading of scene models, as global shader values.
---@class SceneModelLightExt : ScriptBehaviour
---@field lightCol Color
---@field lightDir Vector3 Read-only. Away from the light, unlike the directions of a SceneLightRig.
---@field lightIntensity number
---@field projCol Color
---@field projDir Vector3 Read-only.
---@field projRotation Quaternion
---@field projectionPlane SceneModelLightExt.ProjectionPlane? Without one, a level plane through the object is used.
---@field sceneModelContrast number
---@field sceneModelSaturation number
SceneModelLightExt = {}

function SceneModelLightExt:ApplyUniform() end

---Repeats the component's initialisation, for scripts.
function SceneModelLightExt:Init() end

function SceneModelLightExt:OnEnable() end

function SceneModelLightExt:OnRenderObject() end

function SceneModelLightExt:Update() end

---A scene's light rig with a point light at its object, whose brightness follows a curve.
---@class SceneModelPointLight : SceneLightRig
---@field lastLocalEulerAngles Vector3
---@field lastTime number When the curve began, in seconds since start-up.
---@field pointLightColor Color
---@field pointLightIntensity Curve? Brightness over the seconds since SceneModelPointLight.lastTime.
---@field pointLightRange number
---@field pointShadowLightHeightOffset number How far above the light its shadows are cast from.
SceneModelPointLight = {}

---Writes all lights from the fields and restarts the curve.
function SceneModelPointLight:AllReset() end

---@param eulerAngles Vector3
---@param color Color
---@param intensity number
function SceneModelPointLight:SetMainLight(eulerAngles, color, intensity) end

---A screen effect written in Lua: a full-screen quad in front of the UI camera, and that camera's frame events forwarded to Lua functions. Each function receives the script's table.
---@class ScreenEffectBase : ScriptBehaviour
---@field mesh Mesh?
---@field render Renderer? The quad's renderer. It has no material until a script gives it one.
ScreenEffectBase = {}

---Releases the table and every function.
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

---Scrolls the UVs of a child texture widget, and copies the fill amount of this object's sprite to it.
---@class ScrollUVHelper : ScriptBehaviour
---@field offset_x number
---@field offset_y number
---@field speedX number UV units per second.
---@field speedY number UV units per second.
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

---The shader for drawing a model as transparent. It is the same for every input shader.
---@param rawShader Shader?
---@return Shader?
function ShaderManager:GetTransparentVersion(rawShader) end

---@param level integer
function ShaderManager:SetGlobalShaderLOD(level) end

---@param name string
---@param level integer
function ShaderManager:SetSingleShaderLOD(name, level) end

---Lays a translucent tile over each cell of the current map, coloured by the cell's zone.
---@class ShowMapInfoHelper : ScriptBehaviour
ShowMapInfoHelper = {}

function ShowMapInfoHelper.HideInfo() end

function ShowMapInfoHelper.RefreshMap() end

---@param i integer
---@param j integer
function ShowMapInfoHelper.RefreshMapPos(i, j) end

---The spacing of tiles built later. Their size is fixed when the overlay is first shown.
---@param width number
---@param height number
function ShowMapInfoHelper.SetMeshSize(width, height) end

---The tiles appear in the next frame.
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
---@field Instance Aoi Read-only.
Singleton_Aoi = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): Aoi?
---@return Aoi
function Singleton_Aoi.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_AvatarManager : Object
---@field Instance AvatarManager Read-only.
Singleton_AvatarManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): AvatarManager?
---@return AvatarManager
function Singleton_AvatarManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_CSceneFxManager : Object
---@field Instance CSceneFxManager Read-only.
Singleton_CSceneFxManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): CSceneFxManager?
---@return CSceneFxManager
function Singleton_CSceneFxManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_ChatVoiceHelper : Object
---@field Instance ChatVoiceHelper Read-only.
Singleton_ChatVoiceHelper = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): ChatVoiceHelper?
---@return ChatVoiceHelper
function Singleton_ChatVoiceHelper.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_CookieManager : Object
---@field Instance CookieManager Read-only.
Singleton_CookieManagerSpace_CookieManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): CookieManager?
---@return CookieManager
function Singleton_CookieManagerSpace_CookieManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_FxManager : Object
---@field Instance FxManager Read-only.
Singleton_FxManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): FxManager?
---@return FxManager
function Singleton_FxManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_GearsManager : Object
---@field Instance GearsManager Read-only.
Singleton_GearsManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): GearsManager?
---@return GearsManager
function Singleton_GearsManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_GrassManager : Object
---@field Instance GrassManager Read-only.
Singleton_GrassManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): GrassManager?
---@return GrassManager
function Singleton_GrassManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_HeartbeatThread : Object
---@field Instance HeartbeatThread Read-only.
Singleton_HeartbeatThread = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): HeartbeatThread?
---@return HeartbeatThread
function Singleton_HeartbeatThread.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_ImagePicker : Object
---@field Instance ImagePicker Read-only.
Singleton_ImagePicker = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): ImagePicker?
---@return ImagePicker
function Singleton_ImagePicker.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_InputEventManager : Object
---@field Instance InputEventManager Read-only.
Singleton_InputEventManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): InputEventManager?
---@return InputEventManager
function Singleton_InputEventManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_LevelZipManager : Object
---@field Instance LevelZipManager Read-only.
Singleton_LevelZipManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): LevelZipManager?
---@return LevelZipManager
function Singleton_LevelZipManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_LocationService : Object
---@field Instance LocationService Read-only.
Singleton_LocationService = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): LocationService?
---@return LocationService
function Singleton_LocationService.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_MapInstance : Object
---@field Instance MapInstance Read-only.
Singleton_MapInstance = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): MapInstance?
---@return MapInstance
function Singleton_MapInstance.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_ModelDataManager : Object
---@field Instance ModelDataManager Read-only.
Singleton_ModelDataManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): ModelDataManager?
---@return ModelDataManager
function Singleton_ModelDataManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_NetManager : Object
---@field Instance NetManager Read-only.
Singleton_NetManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): NetManager?
---@return NetManager
function Singleton_NetManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_PlatformSDK : Object
---@field Instance PlatformSDK Read-only.
Singleton_PlatformSDK = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): PlatformSDK?
---@return PlatformSDK
function Singleton_PlatformSDK.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_PoolManager : Object
---@field Instance PoolManager Read-only.
Singleton_PoolManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): PoolManager?
---@return PoolManager
function Singleton_PoolManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_Scene2DEffectManager : Object
---@field Instance Scene2DEffectManager Read-only.
Singleton_Scene2DEffectManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): Scene2DEffectManager?
---@return Scene2DEffectManager
function Singleton_Scene2DEffectManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_ShaderManager : Object
---@field Instance ShaderManager Read-only.
Singleton_ShaderManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): ShaderManager?
---@return ShaderManager
function Singleton_ShaderManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_SmoothModule : Object
---@field Instance SmoothModule Read-only.
Singleton_SmoothModule = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): SmoothModule?
---@return SmoothModule
function Singleton_SmoothModule.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_SoundRecorder : Object
---@field Instance SoundRecorder Read-only.
Singleton_SoundRecorder = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): SoundRecorder?
---@return SoundRecorder
function Singleton_SoundRecorder.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_SpeechVoiceHelper : Object
---@field Instance SpeechVoiceHelper Read-only.
Singleton_SpeechVoiceHelper = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): SpeechVoiceHelper?
---@return SpeechVoiceHelper
function Singleton_SpeechVoiceHelper.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_VideoManager : Object
---@field Instance VideoManager Read-only.
Singleton_VideoManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): VideoManager?
---@return VideoManager
function Singleton_VideoManager.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_YDevice : Object
---@field Instance YDevice Read-only.
Singleton_YDevice = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): YDevice?
---@return YDevice
function Singleton_YDevice.GetInstance() end

---The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on the main thread.
---@class Singleton_soundManager : Object
---@field Instance soundManager Read-only.
Singleton_soundManager = {}

---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): soundManager?
---@return soundManager
function Singleton_soundManager.GetInstance() end

---Rates the frame rate as high, medium or low, so that scripts and components can reduce their load. The rating uses the average of the last 15 seconds without the worst one, and is updated only when that average drops. Nothing in the client measures the frame rate for it, so scripts always read the level as high.
---@class SmoothModule : Singleton_SmoothModule
SmoothModule = {}

---@return integer
function SmoothModule:GetSmoothLevel() end

---Sets the frame rate thresholds for the high and the medium level.
---@param h_m_divide integer
---@param m_l_divide integer
function SmoothModule:SetSmoothFpsConfig(h_m_divide, m_l_divide) end

---Falling and lying snow, with gusts of wind. It has no default camera: each snowfall needs SnowManager.CreateSnowCamera.
---@class SnowManager : WeatherManager
SnowManager = {}

---The flakes in the air finish their fall.
function SnowManager:CloseSnow() end

---Ignored while there is a snow camera.
---@param fieldOfView number
---@param nearClipPlane number
---@param farClipPlane number
---@param height number
---@param rotationX number
---@param rotationY number
---@param rotationZ number
function SnowManager:CreateSnowCamera(fieldOfView, nearClipPlane, farClipPlane, height, rotationX, rotationY, rotationZ) end

function SnowManager.ForceCloseSnow() end

---@return SnowManager
function SnowManager.GetInstance() end

---Loads the bundle and begins to snow. Ignored while it snows or the snow is ending.
---@param bundlePath string
function SnowManager:OpenSnow(bundlePath) end

---@param open boolean
---@param groundSnow_count integer
function SnowManager:SetGroundSnowArg(open, groundSnow_count) end

---@param groupChildCount integer
---@param speed number
function SnowManager:SetSnowArg(groupChildCount, speed) end

---After each gust the wind falls back to 0.
---@param open boolean
---@param max_speed number
---@param intervalTime number
---@param totalExistTime number
function SnowManager:SetWindArg(open, max_speed, intervalTime, totalExistTime) end

---Voice messages. The host records and plays them; this class moves and deletes the files. Paths are relative to the record folder and may not escape it.
---@class SoundRecorder : Singleton_SoundRecorder
---@field m_record_finish_handler function?
---@field m_volume_change_handler function?
SoundRecorder = {}

function SoundRecorder:EndRecord() end

---Overwrites an existing target. Throws if the source is missing.
---@param src_record string
---@param dst_record string
function SoundRecorder:MoveRecord(src_record, dst_record) end

---@param recordPath string
function SoundRecorder:PlayRecord(recordPath) end

---@param record string
function SoundRecorder:RemoveRecord(record) end

---The callbacks receive the result of the recording, and the input level while it runs.
---@param record_finish_handler function?
---@param volume_change_handler function?
---@return boolean
function SoundRecorder:StartRecord(record_finish_handler, volume_change_handler) end

---@return boolean
function SoundRecorder:StopRecord() end

---@param s_result string The recording's path and a number, joined by "@". Anything else is a failure.
function SoundRecorder:nativeOnRecordFinish(s_result) end

---@param s_volume string
function SoundRecorder:nativeOnVolumeChanged(s_volume) end

---The host's second speech service, which also saves the audio to a file.
---@class SpeechVoiceHelper : VoiceHelper_SpeechVoiceHelper
SpeechVoiceHelper = {}

---@param isSet boolean
function SpeechVoiceHelper:SetVoiceUseCompactCodec(isSet) end

function SpeechVoiceHelper:VoiceSetPath() end

---Springs an object to a position, easing out.
---@class SpringPosition : ScriptBehaviour
---@field callWhenFinished string?
---@field current SpringPosition? The spring whose listeners are running.
---@field eventReceiver GameObject?
---@field ignoreTimeScale boolean
---@field onFinished nil|fun()
---@field strength number
---@field target Vector3
---@field updateScrollView boolean Updates the scroll bars of the parent scroll view while moving.
---@field worldSpace boolean
SpringPosition = {}

---@param call fun()
---@return function
function SpringPosition.OnFinished(call) end

---@param target GameObject
---@param pos Vector3
---@param strength number
---@return SpringPosition
function SpringPosition.Begin(target, pos, strength) end

function SpringPosition:NotifyListeners() end

---The scripts' entry to diagnostics: debug switches, named timers, memory figures, and error reporting.
---@class StatHelper : ScriptBehaviour
---@field Instance StatHelper Read-only.
---@field mErrorPrint boolean Script errors are queued for the error box. Setting this does not create the box.
---@field m_upload_lua_error boolean Errors are uploaded, native ones too.
---@field showDebugUI boolean Only scripts read and write it.
StatHelper = {}

---For any thread. Alerts of other threads are handled in the next frame.
---@param type string? The source. One that contains "c#" never reaches the error box.
---@param content string?
---@param isUpload boolean
function StatHelper:AlertWindow(type, content, isUpload) end

---@param name string?
function StatHelper:BeginSample(name) end

---@param name string
function StatHelper:BeginTimer(name) end

function StatHelper:EndSample() end

---Logs and returns the seconds since StatHelper.BeginTimer; 0 for a timer that never began. The timer keeps running.
---@param name string
---@return number
function StatHelper:EndTimer(name) end

---@return boolean
function StatHelper:GetHideAllEffect() end

function StatHelper:GetModelRootNodeAllInfo() end

function StatHelper:GetModelTemplatePoolNodeAllInfo() end

---@return boolean
function StatHelper:GetOpenLogDebug() end

---@return boolean
function StatHelper:GetOpenLogEffectDebug() end

---@return boolean
function StatHelper:GetOpenLogModelDebug() end

function StatHelper:OpenBusinessReport() end

---@param testType string?
---@param profiler_config string?
---@param realtime_ip string?
---@param realtime_ip_port integer
function StatHelper:OpenGraphTool(testType, profiler_config, realtime_ip, realtime_ip_port) end

function StatHelper:PrintMemoryDetail() end

---@param hide boolean
function StatHelper:SetHideAllEffect(hide) end

---@param open boolean
function StatHelper:SetOpenLogDebug(open) end

---@param open boolean
function StatHelper:SetOpenLogEffectDebug(open) end

---@param open boolean
function StatHelper:SetOpenLogModelDebug(open) end

---@param str string?
---@return string
function StatHelper:StrToMD5(str) end

---Uploads each text once per run.
---@param type string?
---@param content string?
function StatHelper:upLoadError(type, content) end

---Lua's memory figure and the object leak check, whose report goes to the performance log.
---@class StatManager.PerformanceModule : Object
---@field Instance StatManager.PerformanceModule Read-only.
StatManager.PerformanceModule = {}

---Records all objects. Ignored while a check runs.
function StatManager.PerformanceModule:BeginObjectLeakChecks() end

---Reports the objects that were not there at the beginning. Ignored while no check runs.
function StatManager.PerformanceModule:EndObjectLeakChecks() end

---Kilobytes in use by the Lua state.
---@return integer
function StatManager.PerformanceModule:GetLuaCount() end

---Loads single assets synchronously, and never downloads. Textures and materials are cached under the requested name. A failed load is logged and returns null.
---@class SyncResLoader : Object
SyncResLoader = {}

---@param resName string
---@param resFile string
---@return AnimationClip?
function SyncResLoader.LoadAnimationClipFromBundle(resName, resFile) end

---@param resName string
---@param resFile string
---@param resNeedDownLoad any A placeholder for a further result.
---@return AnimationClip?
---@return boolean resNeedDownLoad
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

---Opens a bundle. The caller must close it.
---@param resName string Relative to the platform's bundle folder, like all bundle names in this class.
---@param resNeedDownLoad any A placeholder for a further result.
---@return AssetBundle?
---@return boolean resNeedDownLoad
function SyncResLoader.LoadBundle(resName, resNeedDownLoad) end

---The bundle's main scene object, as a template.
---@param resName string
---@return GameObject?
function SyncResLoader.LoadGameObjectFromBundle(resName) end

---@param resFile string
---@param getCopy boolean
---@return Material?
function SyncResLoader.LoadMaterialFromBundle(resFile, getCopy) end

---Loads an image file from the folder "misc".
---@param resName string
---@return Texture?
function SyncResLoader.LoadTexture(resName) end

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

---Loads an image file from the package, without caching.
---@param resName string
---@return Texture?
function SyncResLoader.LoadTextureFromPng(resName) end

---The scene facade that scripts hold: the script-driven scene change, the downloads during loading, the map's grids, and every operation of 2D maps. It mostly forwards to the classes that own the state.
---@class TerrainHelper : ScriptBehaviour
---@field Instance TerrainHelper Read-only.
---@field NotifyProgressStage function?
---@field NotifyTipsStage function?
---@field SceneEffectRoot GameObject?
---@field SceneEffectRootTransform Transform?
---@field SceneLoadCompleteTimeTag integer When the last switch ended, in whole seconds since the start.
---@field SceneRoot GameObject?
---@field SceneRootTransform Transform?
---@field TmpResEnsureList List<string> Read-only.
---@field checkType TerrainHelper.ResCheckType
---@field current_load_tips string?
---@field isCorvidProject boolean Read-only.
---@field mLoadEbonSceneComplete boolean Read-only.
---@field mLoadSceneComponentConfigComplete boolean Read-only.
---@field mLoadSceneConfigComplete boolean Read-only.
---@field mLoadSceneModelComplete boolean Read-only.
---@field mLoadSceneObstacleComplete boolean Read-only.
TerrainHelper = {}

---@param res_name string?
function TerrainHelper:AddPriorResInfo(res_name) end

---@param res_name string?
function TerrainHelper:AddSceneResInfo(res_name) end

---@overload fun(self: TerrainHelper, mapName: string?, dataName: string?, noNeedHeightInfo: boolean, progressCallback: function?, configCallback: function?, notifyProgress: function?, notifyTips: function?)
---@param mapName string?
---@param dataName string?
---@param noNeedHeightInfo boolean
---@param configCallback function?
function TerrainHelper:ChangeScene(mapName, dataName, noNeedHeightInfo, configCallback) end

function TerrainHelper:ChangeSceneSuccess() end

---@param name string
---@param isDynamicScene boolean
---@return GameObject
function TerrainHelper:CreateBackgroundObj(name, isDynamicScene) end

---@param name string
---@return GameObject
function TerrainHelper:CreateDynamicBackgroundObj(name) end

---@param name string
---@return GameObject
function TerrainHelper:CreateMapMask(name) end

---@param width number
---@param height number
---@param assetsPath string?
---@param mapName string?
---@param completeCallback function?
---@return GameObject
function TerrainHelper:CreateMinimapGround(width, height, assetsPath, mapName, completeCallback) end

---@param callback function?
function TerrainHelper:DownloadSceneRes(callback) end

---@param callback function?
---@param isDownloadRes boolean
function TerrainHelper:DownloadSceneResEx(callback, isDownloadRes) end

---@param flag boolean
function TerrainHelper:EnableMeshRenderer(flag) end

---True during a switch of the pipeline and for ten seconds after it.
---@return boolean
function TerrainHelper:GetChangingScenetimeDelayFlag() end

---@param componentsType string?
---@return string
function TerrainHelper:GetComponentsMatFileBundle(componentsType) end

---@param componentsType string?
---@return string
function TerrainHelper:GetComponentsMeshFileBundle(componentsType) end

---@return string?
function TerrainHelper:GetCurrentSceneId() end

---@param scene_id string?
---@return string
function TerrainHelper:GetEbonScenePrefabPath(scene_id) end

---@return TerrainHelper
function TerrainHelper.GetInstance() end

---@param scene_id string?
---@return string
function TerrainHelper:GetLightMapFileBundle(scene_id) end

---The terrain's height at the scripts' coordinates, whose z is the world's -z; -1 where there is no terrain.
---@param x number
---@param z number
---@return number
function TerrainHelper:GetNowPosHeight(x, z) end

---@param scene_id string?
---@return string
function TerrainHelper:GetSceneComponentConfigPath(scene_id) end

---@param scene_id string?
---@return string
function TerrainHelper:GetSceneDataFileBundle(scene_id) end

---@param scene_id string?
---@return string
function TerrainHelper:GetSceneFileBundle(scene_id) end

---@param scene_id string
---@return Array<string>
function TerrainHelper:GetSceneGearFileBundle(scene_id) end

---@param scene_id string?
---@return string
function TerrainHelper:GetSceneObstacleConfigPath(scene_id) end

---@return number
function TerrainHelper:GetSceneResDownloadSpeed() end

---@return number
function TerrainHelper:GetSceneResDownloadedSize() end

---@return number
function TerrainHelper:GetSceneResTotalSize() end

---True from TerrainHelper.UnLoadResourceInPool or a change until TerrainHelper.loadingEnd. The pipeline has a flag of its own.
---@return boolean
function TerrainHelper:IsLoadingScene() end

function TerrainHelper:LoadComponentAsync() end

function TerrainHelper:LoadLoadingScene() end

---Installs the grids of the map file that the last ChangeScene has loaded. A damaged one fails the change.
function TerrainHelper:LoadSceneObstacleInfo() end

---@overload fun(self: TerrainHelper, iUpperLeft: integer, jUpperLeft: integer, iLowerRight: integer, jLowerRight: integer, callback: function?)
---@param i integer
---@param j integer
function TerrainHelper:LoadTerrainTile(i, j) end

---@param obj GameObject?
---@param seconds number
function TerrainHelper:ObjShowForSeconds(obj, seconds) end

---@param callback function?
function TerrainHelper:RegisterUnLoadResCompleteCallBack(callback) end

---@param go GameObject?
function TerrainHelper:RemoveBackgroundObj(go) end

---@param go GameObject?
function TerrainHelper:RemoveDynamicBackgroundObj(go) end

---@param name string?
---@param value number
function TerrainHelper:SetBackgroundAlpha(name, value) end

---@param go GameObject?
---@param backgroundID string?
function TerrainHelper:SetBackgroundImage(go, backgroundID) end

---@param name string?
---@param xSpeed number
---@param ySpeed number
function TerrainHelper:SetBackgroundSpeed(name, xSpeed, ySpeed) end

---@param flag boolean
function TerrainHelper:SetCorvidProject(flag) end

---@param name string?
---@param value number
function TerrainHelper:SetDynamicBackgroundAlpha(name, value) end

---@param go GameObject?
---@param backgroundID string?
function TerrainHelper:SetDynamicBackgroundImage(go, backgroundID) end

---@param name string?
---@param xSpeed number
---@param ySpeed number
function TerrainHelper:SetDynamicBackgroundSpeed(name, xSpeed, ySpeed) end

---For the pipeline's next map file; TerrainHelper.ParseObstacleInfo always uses cells of 32 by 32.
---@param x integer
---@param y integer
function TerrainHelper:SetGridSize(x, y) end

---@param flag boolean
function TerrainHelper:SetISplitImage(flag) end

---@param flag boolean
function TerrainHelper:SetIs2DMap(flag) end

---@param size integer
function TerrainHelper:SetTileSize(size) end

---@param threadNum integer
function TerrainHelper:StartDownloadResSilence(threadNum) end

function TerrainHelper:UnLoadResourceInPool() end

function TerrainHelper:UnloadPreScene() end

---@param i integer
---@param j integer
function TerrainHelper:UnloadTerrainTile(i, j) end

function TerrainHelper:loadingEnd() end

---Tweens the alpha of the object's widget or panel, else of its renderer's material, else of its first child widget.
---@class TweenAlpha : ValueTween_Single
---@field value number
TweenAlpha = {}

---@param target GameObject?
---@param duration number
---@param alpha number
---@return TweenAlpha?
function TweenAlpha.Begin(target, duration, alpha) end

---Blinks the object's sprite and label between two additive colours, and restores their colour afterwards.
---@class TweenBlink : ValueTween_Color
---@field backColor Color
---@field value Color
TweenBlink = {}

---@param target GameObject?
---@param duration number
---@param color Color
---@return TweenBlink?
function TweenBlink.Begin(target, duration, color) end

---Tweens the colour of the object's widget, else of its renderer's material, else of its light, else of its first child widget.
---@class TweenColor : ValueTween_Color
---@field value Color
TweenColor = {}

---@param target GameObject?
---@param duration number
---@param color Color
---@return TweenColor?
function TweenColor.Begin(target, duration, color) end

---Cycles each letter of a label through a list of colours, with a delay from one letter to the next.
---@class TweenColorLetters : ScriptBehaviour
---@field animationOrder AnimationLetterOrder
---@field color List<Color>|Color[]
---@field duration number Seconds for one cycle.
TweenColorLetters = {}

---@param target GameObject
---@param duration number
---@param order AnimationLetterOrder
---@param colors Color[]
---@return TweenColorLetters
function TweenColorLetters.BeginColorTween(target, duration, order, colors) end

---Tweens a camera's field of view, in degrees.
---@class TweenFOV : ValueTween_Single
---@field cachedCamera Camera Read-only.
---@field value number
TweenFOV = {}

---@param target GameObject?
---@param duration number
---@param to number
---@return TweenFOV?
function TweenFOV.Begin(target, duration, to) end

---@class TweenHeight : TweenSize
---@field value integer
TweenHeight = {}

---@param widget UIWidget?
---@param duration number
---@param height integer
---@return TweenHeight?
function TweenHeight.Begin(widget, duration, height) end

---Animates the position, rotation, scale and alpha of a label's letters towards their final values, in order or at random.
---@class TweenLetters : UITweener
---@field PingPong boolean Each letter reverses in the second half of its duration.
---@field animationProp TweenLetters.AnimationProperties
TweenLetters = {}

---@param target GameObject
---@param duration number
---@param type TweenType
---@param style UITweener.Style
---@param order AnimationLetterOrder
---@param overlap number
---@param randomDurations boolean
---@param randomness Vector2
---@param offsetRange Vector2
---@param pos Vector3
---@param rot Vector3
---@param scale Vector3
---@param alpha number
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

---Tweens a camera's orthographic size.
---@class TweenOrthoSize : ValueTween_Single
---@field UpdateEvent function? Called with each new size before it is applied. The tweener owns the reference.
---@field cachedCamera Camera Read-only.
---@field value number
TweenOrthoSize = {}

---@param target GameObject?
---@param duration number
---@param to number
---@return TweenOrthoSize?
function TweenOrthoSize.Begin(target, duration, to) end

---@param function_ function?
function TweenOrthoSize:UpdateCB(function_) end

---Tweens the position. For an anchored widget it adjusts the anchor offsets, so that the widget stays where it was moved.
---@class TweenPosition : ValueTween_Vector3
---@field value Vector3
---@field worldSpace boolean
TweenPosition = {}

---@overload fun(target: GameObject?, duration: number, pos: Vector3, worldSpace: boolean): TweenPosition?
---@param target GameObject?
---@param duration number
---@param pos Vector3
---@return TweenPosition?
function TweenPosition.Begin(target, duration, pos) end

---Tweens the rotation by interpolating Euler angles, which allows full turns.
---@class TweenRotation : UITweener
---@field from Vector3
---@field quaternionLerp boolean Interpolates quaternions instead, which takes the shortest path.
---@field to Vector3
---@field value Quaternion
TweenRotation = {}

---@param target GameObject?
---@param duration number
---@param rotation Quaternion
---@return TweenRotation?
function TweenRotation.Begin(target, duration, rotation) end

function TweenRotation:SetCurrentValueToEnd() end

function TweenRotation:SetCurrentValueToStart() end

function TweenRotation:SetEndToCurrentValue() end

function TweenRotation:SetStartToCurrentValue() end

---@class TweenScale : ValueTween_Vector3
---@field updateTable boolean Repositions the nearest parent table as the scale changes.
---@field value Vector3
TweenScale = {}

---@param target GameObject?
---@param duration number
---@param scale Vector3
---@return TweenScale?
function TweenScale.Begin(target, duration, scale) end

---Tweens position, rotation and scale between two transforms, both of which may move meanwhile.
---@class TweenTransform : UITweener
---@field from Transform? Defaults to the pose at the start of the tween.
---@field parentWhenFinished boolean
---@field to Transform?
TweenTransform = {}

---@overload fun(target: GameObject?, duration: number, from: Transform?, to: Transform?): TweenTransform?
---@param target GameObject?
---@param duration number
---@param to Transform?
---@return TweenTransform?
function TweenTransform.Begin(target, duration, to) end

---Tweens the volume of an audio source, which is disabled while it is inaudible.
---@class TweenVolume : ValueTween_Single
---@field audioSource AudioSource? Read-only.
---@field value number
TweenVolume = {}

---@param target GameObject?
---@param duration number
---@param targetVolume number
---@return TweenVolume?
function TweenVolume.Begin(target, duration, targetVolume) end

---@class TweenWidth : TweenSize
---@field value integer
TweenWidth = {}

---@param widget UIWidget?
---@param duration number
---@param width integer
---@return TweenWidth?
function TweenWidth.Begin(widget, duration, width) end

---Reveals a label's text character by character, laid out as the whole text will be.
---@class TypewriterEffect : ScriptBehaviour
---@field charsPerSecond integer
---@field current TypewriterEffect? The one whose callbacks are running.
---@field delayOnNewLine number Seconds of pause after a sentence and after a line.
---@field delayOnPeriod number Seconds of pause after a sentence and after a line.
---@field fadeInTime number Seconds over which each character fades in.
---@field isActive boolean Read-only.
---@field keepFullDimensions boolean The label has its full size from the beginning.
---@field onFinished List<EventDelegate>|EventDelegate[]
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

function UI2DSprite:MakePixelPerfect() end

---Keeps an object at a side or a corner of a widget, a panel or the screen.
---@class UIAnchor : ScriptBehaviour
---@field container GameObject? Defaults to the screen.
---@field pixelOffset Vector2
---@field relativeOffset Vector2 As a fraction of the container's size.
---@field runOnlyOnce boolean Positions the object only at the start and when the screen is resized, not in every frame.
---@field side UIAnchor.Side
---@field uiCamera Camera? Defaults to the camera that renders the object's layer.
UIAnchor = {}

---Named sprites in one texture. An atlas may redirect to a replacement, which reskins all its sprites at once.
---@class UIAtlas : ScriptBehaviour
---@field CacheTime integer Seconds for which it stays loaded when it is unreferenced.
---@field DelGetSpriteAtlasMap nil|fun(): Dictionary<GameObject, string> A hook that returns which object references which resource.
---@field alphaZipLevel integer
---@field beWithPng boolean
---@field decodeAsync boolean
---@field filterMode FilterMode
---@field grayMaterial Material? Null until a gray sprite has needed it, or when the shader has no gray variant.
---@field losslessWebp boolean
---@field pixelSize number
---@field pngZipLevel integer
---@field premultipliedAlpha boolean Read-only.
---@field refreshRelated boolean
---@field replacement UIAtlas? The atlas that this one redirects to. A value that would form a cycle is replaced by null.
---@field spriteList List<UISpriteData>|UISpriteData[]
---@field spriteMaterial Material?
---@field texture Texture? Read-only.
UIAtlas = {}

---@param a UIAtlas?
---@param b UIAtlas?
---@return boolean
function UIAtlas.CheckIfRelated(a, b) end

---@return List<string>
function UIAtlas:GetListOfSprites() end

---A random sprite name with this prefix; null when there is none.
---@param startsWith string
---@return string?
function UIAtlas:GetRandomSprite(startsWith) end

---@param name string?
---@return UISpriteData?
function UIAtlas:GetSprite(name) end

---Refreshes every sprite that uses this atlas.
function UIAtlas:MarkAsChanged() end

function UIAtlas:MarkSpriteListAsChanged() end

---True when the other atlas is this one or in its chain of replacements.
---@param atlas UIAtlas?
---@return boolean
function UIAtlas:References(atlas) end

function UIAtlas:SortAlphabetically() end

---Makes every sprite name resolve to this one sprite, for a placeholder atlas.
---@param spriteName string
function UIAtlas:UseAsDefaultAtlas(spriteName) end

---A widget that shows a region of a texture: simple, nine-sliced, tiled or partly filled.
---@class UIBasicSprite : UIWidget
---@field bottomType UIBasicSprite.AdvancedType
---@field centerType UIBasicSprite.AdvancedType
---@field fillAmount number 0 to 1.
---@field fillDirection UIBasicSprite.FillDirection
---@field flip UIBasicSprite.Flip
---@field hasBorder boolean Read-only.
---@field invert boolean Fills in the opposite direction.
---@field leftType UIBasicSprite.AdvancedType
---@field minHeight integer Read-only.
---@field minWidth integer Read-only.
---@field pixelSize number Read-only. UI units per texel.
---@field premultipliedAlpha boolean Read-only.
---@field rightType UIBasicSprite.AdvancedType
---@field topType UIBasicSprite.AdvancedType
---@field type UIBasicSprite.Type
UIBasicSprite = {}

---A button that calls script functions. It shrinks when pressed and springs back on release, and the click fires when that animation ends. A quick second tap fires the pending click at once; a drag cancels it.
---@class UIButton : UIWidgetContainer
---@field ClickEvent function?
---@field LogicTag integer
---@field atlasName string?
---@field current UIButton? The button whose UIButton.onClick list is running.
---@field depth integer The sprite's depth; the label is one above it.
---@field isEnabled boolean Whether it can be touched.
---@field isReaponseClose boolean The global script function "OverallOnClickCall" is called before each click.
---@field label UILabel? The child label, created on demand.
---@field normalSprite string?
---@field onClick List<EventDelegate>?|EventDelegate[]?
---@field onPlayDefaultSound function? The script function for buttons that have no sound of their own.
---@field pixelSnap boolean Resizes to the native size whenever the sprite changes.
---@field sprite UISprite?
---@field tweenScale TweenScale? Read-only.
UIButton = {}

---@param func function?
function UIButton:BindClickEvent(func) end

---@param func function?
function UIButton:BindPlaySoundEvent(func) end

---@param func function?
function UIButton:BindPressEvent(func) end

---@param func function?
function UIButton:BindReleaseEvent(func) end

function UIButton:ClearAllEvent() end

---With a size of 0 the button takes its sprite's native size when the atlas has loaded.
---@overload fun(name: string, parent: GameObject, atlas: string, spriteName: string, labelString: string, width: integer, height: integer, enableScale: boolean): UIButton?
---@param parent GameObject?
---@return UIButton?
function UIButton.Create(parent) end

function UIButton:DisableScale() end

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

---Legacy key navigation of older layouts, with explicit neighbours only.
---@class UIButtonKeys : UIKeyNavigation
---@field selectOnClick UIButtonKeys?
---@field selectOnDown UIButtonKeys?
---@field selectOnLeft UIButtonKeys?
---@field selectOnRight UIButtonKeys?
---@field selectOnUp UIButtonKeys?
UIButtonKeys = {}

function UIButtonKeys:Upgrade() end

---Sends a message on a UI event, with this object as its argument.
---@class UIButtonMessage : ScriptBehaviour
---@field functionName string
---@field includeChildren boolean Also sends it to the target's descendants.
---@field target GameObject? Defaults to this object.
---@field trigger UIButtonMessage.Trigger
UIButtonMessage = {}

---Offsets the object on hover and on press.
---@class UIButtonOffset : ButtonMotion
UIButtonOffset = {}

---Rotates the object on hover and on press, by Euler angles in degrees.
---@class UIButtonRotation : ButtonMotion
UIButtonRotation = {}

---Scales the object on hover and on press.
---@class UIButtonScale : ButtonMotion
UIButtonScale = {}

---The event system: a component of every camera whose objects take input. Each frame, the frontmost one reads touches, mouse and keys, raycasts for each pointer, and sends events as named messages to the target and through static delegates to global listeners.
---@class UICamera : ScriptBehaviour
---@field GetAnyKeyDown fun(): boolean
---@field GetAxis fun(arg: string): number
---@field GetInputTouch nil|fun(arg: integer): UICamera.Touch
---@field GetInputTouchCount nil|fun(): integer When both are set, they replace the engine's touch input.
---@field GetKey fun(arg: KeyCode): boolean
---@field GetKeyDown fun(arg: KeyCode): boolean
---@field GetKeyUp fun(arg: KeyCode): boolean
---@field TouchCallback function? Called with the position of each pressed pointer before its raycast.
---@field activeTouches List<UICamera.MouseOrTouch> Read-only. The fingers on the screen, and their IDs at the same indices.
---@field allowMultiTouch boolean
---@field cachedCamera Camera? Read-only.
---@field cancelKey0 KeyCode
---@field cancelKey1 KeyCode
---@field commandClick boolean For desktops with a one-button mouse.
---@field controller UICamera.MouseOrTouch Read-only.
---@field controllerNavigationObject GameObject? The object that the controller is on.
---@field current UICamera? The event camera that is processing input; below, the camera whose ray hit the current pointer's object.
---@field currentCamera Camera?
---@field currentKey KeyCode The last key or button used; None for a touch.
---@field currentRay Ray Read-only.
---@field currentScheme UICamera.ControlScheme The kind of device that was used last.
---@field currentTouch UICamera.MouseOrTouch? The pointer whose events are being sent.
---@field currentTouchID integer The finger ID; -1 to -3 for the left, right and middle mouse button; -100 while no pointer is being processed.
---@field debug boolean Logs what each pointer presses.
---@field disableController boolean Turns off keyboard and controller handling, except while a popup list is open.
---@field dragCount integer Read-only. The number of pointers that are dragging.
---@field eventHandler UICamera? Read-only. The event camera that processes input for all.
---@field eventReceiverMask integer
---@field eventType UICamera.EventType
---@field eventsGoToColliders boolean World events go to the collider's object even if it belongs to a rigid body.
---@field fallThrough GameObject? The target when the ray hits nothing. It takes precedence over the generic handler.
---@field filter function? Write-only. Called with the object under each pointer; returning false blocks the press. It is removed after three seconds.
---@field genericEventHandler GameObject? Receives every message too, and is the target when the ray hits nothing.
---@field handlesEvents boolean Read-only.
---@field horizontalAxisName string
---@field horizontalPanAxisName string?
---@field hoveredObject GameObject?
---@field inputCamera Camera? Casts the rays instead of this object's own camera.
---@field inputHasFocus boolean Read-only. A text field is selected.
---@field isDragging boolean A pointer is dragging.
---@field isOverUI boolean Read-only. Whether a UI object is under the pointer.
---@field lastEventPosition Vector2 Read-only. The screen position of the last pointer, or with a controller that of the hovered object.
---@field lastTouchPosition Vector2
---@field lastWorldPosition Vector3
---@field list BetterList_UICamera Read-only. The enabled event cameras, from the highest depth to the lowest.
---@field longPressTooltip boolean
---@field mainCamera Camera? Read-only.
---@field mouseClickThreshold number
---@field mouseDragThreshold number
---@field onClick nil|fun(obj: GameObject)
---@field onCustomInput nil|fun()
---@field onDoubleClick nil|fun(obj: GameObject)
---@field onDrag nil|fun(arg1: GameObject, arg2: Vector2)
---@field onDragEnd nil|fun(obj: GameObject)
---@field onDragOut nil|fun(arg1: GameObject, arg2: GameObject?)
---@field onDragOver nil|fun(arg1: GameObject, arg2: GameObject?)
---@field onDragStart nil|fun(obj: GameObject)
---@field onDrop nil|fun(arg1: GameObject, arg2: GameObject?)
---@field onHover nil|fun(arg1: GameObject, arg2: boolean)
---@field onKey nil|fun(arg1: GameObject, arg2: KeyCode)
---@field onMouseMove nil|fun(obj: Vector2)
---@field onNavigate nil|fun(arg1: GameObject, arg2: KeyCode)
---@field onPan nil|fun(arg1: GameObject, arg2: Vector2)
---@field onPress nil|fun(arg1: GameObject, arg2: boolean)
---@field onSchemeChange nil|fun()
---@field onScreenResize nil|fun()
---@field onScroll nil|fun(arg1: GameObject, arg2: number)
---@field onSelect nil|fun(arg1: GameObject, arg2: boolean)
---@field onTooltip nil|fun(arg1: GameObject, arg2: boolean)
---@field rangeDistance number The ray length; 0 or less uses the distance between the camera's clip planes.
---@field raycastRect Vector4 The screen area in which this camera raycasts: left, bottom, right and top, in pixels.
---@field scrollAxisName string
---@field selectedObject GameObject? Set by the last press or by a script. A text field receives typed text while it is selected.
---@field showDrawCall boolean
---@field showTooltips boolean
---@field stickyPress boolean Read-only. Always true: events keep going to the pressed object.
---@field stickyTooltip boolean A tooltip stays while the mouse moves over its object.
---@field submitKey0 KeyCode
---@field submitKey1 KeyCode
---@field tooltipDelay number
---@field tooltipObject GameObject? Read-only. The object whose tooltip is shown.
---@field touchClickThreshold number
---@field touchCount integer Read-only. The number of fingers on the screen plus held mouse buttons.
---@field touchDragThreshold number
---@field useController boolean
---@field useKeyboard boolean
---@field useMouse boolean
---@field useTouch boolean
---@field verticalAxisName string
---@field verticalPanAxisName string?
UICamera = {}

---@return integer
function UICamera.CountInputSources() end

---The first event camera that renders this layer.
---@param layer integer
---@return UICamera?
function UICamera.FindCameraForLayer(layer) end

---@return GameObject?
function UICamera.FirstUICameraObject() end

---@param button integer
---@return UICamera.MouseOrTouch
function UICamera.GetMouse(button) end

---@overload fun(id: integer, createIfMissing: boolean): UICamera.MouseOrTouch?
---@param id integer
---@return UICamera.MouseOrTouch?
function UICamera.GetTouch(id) end

---Whether the object has an enabled collider.
---@param go GameObject?
---@return boolean
function UICamera.HasCollider(go) end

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

---Neither transparent nor clipped by a panel at this point.
---@param go GameObject
---@param point Vector3
---@return boolean
function UICamera.IsVisible(go, point) end

---@param go GameObject?
---@param funcName string
---@param obj any
function UICamera.Notify(go, funcName, obj) end

---Processes UICamera.currentTouch for one frame, in which it may have been pressed, released, both or neither.
---@param pressed boolean
---@param released boolean
function UICamera:ProcessTouch(pressed, released) end

---Finds the object under a pressed pointer.
---Tries the cameras from front to back; the first hit wins.
---@overload fun(screenPos: Vector2): boolean
---@param touch UICamera.MouseOrTouch
function UICamera.Raycast(touch) end

---@param id integer
function UICamera.RemoveTouch(id) end

---Replaces the current tooltip with this object's. False when nothing changes.
---@param go GameObject?
---@return boolean
function UICamera.ShowTooltip(go) end

---Snaps a scroll view so that one of this object's children is centred whenever scrolling ends.
---@class UICenterOnChild : ScriptBehaviour
---@field centeredObject GameObject? Read-only.
---@field nextPageThreshold number A drag of more pixels than this advances to the next child. 0 centres the child nearest to where the momentum would end.
---@field onCenter nil|fun(centeredObject: GameObject)
---@field onFinished nil|fun()
---@field springStrength number
UICenterOnChild = {}

---@param call fun(centeredObject: GameObject)
---@return function
function UICenterOnChild.OnCenterCallback(call) end

---@param child Transform?
function UICenterOnChild:CenterOn(child) end

function UICenterOnChild:Recenter() end

---Centres an item in its scroll view when it is clicked.
---@class UICenterOnClick : ScriptBehaviour
UICenterOnClick = {}

---Sorts models, effects and skeletal animations between the widgets of a panel. Its own quads are invisible: they only get it a draw call at its depth, whose render queue it passes to the content's materials. A skeletal animation is also clipped by the panel.
---@class UIDepthHelper : UIWidget
---@field isRefreshDrawCall boolean Scripts may set it; it has no effect.
---@field material Material? Read-only.
UIDepthHelper = {}

---@param obj GameObject
---@param isShareMaterial boolean
---@return UIDepthHelper
function UIDepthHelper.Begin(obj, isShareMaterial) end

---@param obj GameObject
function UIDepthHelper.End(obj) end

---Activates or deactivates all direct children.
---@param isEnable boolean
function UIDepthHelper:SetEnable(isEnable) end

---@param isRefresh boolean
function UIDepthHelper:SetRefreshDrawCall(isRefresh) end

---Forwards presses, drags and scrolling on this object to a UIDraggableCamera.
---@class UIDragCamera : ScriptBehaviour
---@field draggableCamera UIDraggableCamera? Defaults to the nearest one among the parents.
UIDragCamera = {}

---A drop target for items that are released over it or over its children.
---@class UIDragDropContainer : ScriptBehaviour
---@field reparentTarget Transform? The new parent of dropped items; defaults to this object.
UIDragDropContainer = {}

---An item that can be dragged into a UIDragDropContainer. Dropped anywhere else, it returns to its parent.
---@class UIDragDropItem : ScriptBehaviour
---@field cloneOnDrag boolean Drags a clone, which is destroyed on the drop.
---@field interactable boolean
---@field pressAndHoldDelay number
---@field restriction UIDragDropItem.Restriction
UIDragDropItem = {}

function UIDragDropItem:StartDragging() end

---@param target GameObject? The object under the pointer.
function UIDragDropItem:StopDragging(target) end

---The parent of items while they are dragged, in front of everything else. Without one, the outermost panel is used.
---@class UIDragDropRoot : ScriptBehaviour
UIDragDropRoot = {}

---Drags an object, such as a window by its title bar, and can keep it within a panel.
---@class UIDragObject : ScriptBehaviour
---@field contentRect UIRect? The rectangle that must stay inside the panel; defaults to the bounds of the target's widgets.
---@field dragEffect UIDragObject.DragEffect
---@field dragMovement Vector3
---@field momentumAmount number
---@field panelRegion UIPanel? The panel that constrains the target; defaults to the target's own.
---@field restrictWithinPanel boolean
---@field scale Vector3 Scales the drag movement per axis.
---@field scrollMomentum Vector3 The movement per unit of the mouse wheel.
---@field scrollWheelFactor number
---@field target Transform?
UIDragObject = {}

---Stops the momentum and snaps to a whole pixel.
function UIDragObject:CancelMovement() end

function UIDragObject:CancelSpring() end

---@return boolean
function UIDragObject:FindPanel() end

---@param worldDelta Vector3
function UIDragObject:Move(worldDelta) end

function UIDragObject:UpdateBounds() end

---A handle that resizes a widget when it is dragged.
---@class UIDragResize : ScriptBehaviour
---@field maxHeight integer
---@field maxWidth integer
---@field minHeight integer
---@field minWidth integer
---@field pivot UIWidget.Pivot The side or corner that moves.
---@field target UIWidget?
---@field updateAnchors boolean Updates the anchors of the target's children immediately.
UIDragResize = {}

---Forwards an item's press, drag and scroll events to its scroll view.
---@class UIDragScrollView : ScriptBehaviour
---@field scrollView UIScrollView? Found among the parents unless it is set.
UIDragScrollView = {}

---An orthographic camera that the player drags over content larger than its view.
---@class UIDraggableCamera : ScriptBehaviour
---@field currentMomentum Vector2
---@field dragEffect UIDragObject.DragEffect
---@field momentumAmount number
---@field rootForBounds Transform? The content whose bounds limit the camera.
---@field scale Vector2 Scales the drag movement per axis.
---@field scrollWheelFactor number
---@field smoothDragStart boolean
UIDraggableCamera = {}

---How far the view extends beyond the content, in world units.
---@return Vector3
function UIDraggableCamera:CalculateConstrainOffset() end

---Moves the camera back over the content. True when it was outside.
---@param immediate boolean
---@return boolean
function UIDraggableCamera:ConstrainToBounds(immediate) end

---@param delta Vector2
function UIDraggableCamera:Drag(delta) end

---@param isPressed boolean
function UIDraggableCamera:Press(isPressed) end

---@param delta number
function UIDraggableCamera:Scroll(delta) end

---A batch of a panel's widgets: one mesh with one material, on its own scene object. The panel fills it when it is dirty and assigns its render queue; it updates its material itself just before it is rendered. Instances are pooled.
---@class UIDrawCall : ScriptBehaviour
---@field HidePuppetExtraQuad boolean Only scripts use it.
---@field alwaysOnScreen boolean Disables frustum culling.
---@field baseMaterial Material? The widgets' material.
---@field cachedTransform Transform Read-only.
---@field clipTexture Texture? The panel's clip mask.
---@field dynamicMaterial Material? Read-only. The material copy that is rendered.
---@field finalRenderQueue integer Read-only.
---@field isActive boolean
---@field isClipped boolean Read-only.
---@field mainTexture Texture?
---@field manager UIPanel? The panel that created it, and the one that draws it.
---@field panel UIPanel? The panel that created it, and the one that draws it.
---@field renderQueue integer
---@field shader Shader?
---@field sortingOrder integer
---@field triangles integer Read-only.
---@field useConstBounds boolean Gives all meshes the same constant bounds.
UIDrawCall = {}

---@param call fun(material: Material)
---@return function
function UIDrawCall.OnRenderCallback(call) end

function UIDrawCall:DisableMeshRenderer() end

function UIDrawCall:EnableMeshRenderer() end

---@return boolean
function UIDrawCall:RendererEnable() end

---Forwards the events of one UI object to a native delegate and then to a script function, while the object has an enabled collider.
---@class UIEventListener : ScriptBehaviour
---@field RealSize Vector2 Read-only. The window size in screen pixels; UIEventListener.WindowSize is the same in UI units.
---@field WindowSize Vector2 Read-only.
---@field on_click function?
---@field on_doubleClick function?
---@field on_drag function?
---@field on_dragEnd function?
---@field on_dragOut function?
---@field on_dragOver function?
---@field on_dragStart function?
---@field on_drop function?
---@field on_hideDebug function? Called after ten clicks with three fingers down.
---@field on_hover function?
---@field on_key function?
---@field on_press function?
---@field on_scroll function?
---@field on_select function?
---@field on_submit function?
---@field on_tooltip function?
UIEventListener = {}

---Removes all listeners, for pooled objects.
function UIEventListener:Clear() end

---@param screenPos Vector2
---@return Vector2
function UIEventListener.ConvertPosition(screenPos) end

---@param go GameObject
---@return UIEventListener
function UIEventListener.Get(go) end

---Runs a list of callbacks for each UI event of the object.
---@class UIEventTrigger : ScriptBehaviour
---@field current UIEventTrigger? The one whose callbacks are running.
---@field isColliderEnabled boolean Read-only.
---@field onClick List<EventDelegate>|EventDelegate[]
---@field onDeselect List<EventDelegate>|EventDelegate[]
---@field onDoubleClick List<EventDelegate>|EventDelegate[]
---@field onDrag List<EventDelegate>|EventDelegate[]
---@field onDragEnd List<EventDelegate>|EventDelegate[]
---@field onDragOut List<EventDelegate>|EventDelegate[]
---@field onDragOver List<EventDelegate>|EventDelegate[]
---@field onDragStart List<EventDelegate>|EventDelegate[]
---@field onHoverOut List<EventDelegate>|EventDelegate[]
---@field onHoverOver List<EventDelegate>|EventDelegate[]
---@field onPress List<EventDelegate>|EventDelegate[]
---@field onRelease List<EventDelegate>|EventDelegate[]
---@field onSelect List<EventDelegate>|EventDelegate[]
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

---On the first call, a sprite that is already shown becomes the first frame.
---@param name string
function UIExFrameASprite:AddSprite(name) end

---@param index integer
---@param name string
function UIExFrameASprite:ChangeSprite(index, name) end

function UIExFrameASprite:Clear() end

---@overload fun(parent: GameObject?): UISprite
---@overload fun(name: string, parent: GameObject?): UISprite
---@param name string
---@param parent GameObject?
---@param atlas string
---@param sprite string
---@return UIExFrameASprite?
function UIExFrameASprite.Create(name, parent, atlas, sprite) end

---Plays the frames "001", "002" and so on of a frame-effect atlas.
---@param name string
---@param parent GameObject?
---@param atlas string
---@param spriteLength integer
---@return UIExFrameASprite?
function UIExFrameASprite.CreateFrameEffect(name, parent, atlas, spriteLength) end

function UIExFrameASprite:Play() end

---@param name string
function UIExFrameASprite:RemoveSprite(name) end

---Shows the first frame.
function UIExFrameASprite:ResetToBegin() end

---@param seconds number
function UIExFrameASprite:SetIntervalSec(seconds) end

function UIExFrameASprite:Stop() end

---Fades the screen to a colour, from it, or both. It blocks touches meanwhile, survives scene changes and destroys itself at the end.
---@class UIFadeInOutPanel : ScriptBehaviour
UIFadeInOutPanel = {}

---Call Init on the result in the same frame.
---@return UIFadeInOutPanel
function UIFadeInOutPanel.BeginFade() end

---Runs no callback.
---Destroys the object after this frame's late updates. Until then it is alive and can still be reparented.
---@overload fun(target: EngineObject?)
function UIFadeInOutPanel:Destroy() end

---@overload fun(self: UIFadeInOutPanel, duration: number, color: Color, fadeMode: UIFadeInOutPanel.FADEMODE, callBack: function?)
---@overload fun(self: UIFadeInOutPanel, stayTime: number, duration: number, color: Color, fadeMode: UIFadeInOutPanel.FADEMODE, callBack: function?)
---@overload fun(self: UIFadeInOutPanel, duration: number, color: Color, callBack: function?, halfTimeCallback: function?)
---@param duration number
---@param color Color
---@param callBack function?
function UIFadeInOutPanel:Init(duration, color, callBack) end

---Darkens the screen except for a circle, which first changes its radius and then sharpens its edge. It does not block touches. Positions and lengths are in screen pixels from the lower left corner.
---@class UIFocusToCirclePanel : ScriptBehaviour
UIFocusToCirclePanel = {}

---Call UIFocusToCirclePanel.Init on the result in the same frame.
---@return UIFocusToCirclePanel
function UIFocusToCirclePanel.BeginFocus() end

function UIFocusToCirclePanel:Close() end

---Destroys the object after this frame's late updates. Until then it is alive and can still be reparented.
---@overload fun(target: EngineObject?)
function UIFocusToCirclePanel:Destroy() end

---@param duration number
---@param startRadius number
---@param endRadius number
---@param center Vector2
---@param alpha number
---@param color Color
---@param delayCloseTime number Seconds for which it stays after the animation; 0 keeps it until it is closed.
---@param callBack function?
function UIFocusToCirclePanel:Init(duration, startRadius, endRadius, center, alpha, color, delayCloseTime, callBack) end

---Keeps a UI object at the screen position of a world object, and destroys it after that object is gone.
---@class UIFollowTarget : ScriptBehaviour
---@field delayTime number For how many seconds it outlives its target.
---@field disableIfInvisible boolean
---@field gameCamera Camera? Defaults to the scene's main camera.
---@field hudResname string
---@field target Transform?
---@field uiCamera Camera? Defaults to the window manager's camera.
UIFollowTarget = {}

---A widget uses its built-in following; any other object gets this component.
---@overload fun(src: Transform?, tar: Transform?, threeDMode: boolean)
---@param src Transform?
---@param tar Transform?
function UIFollowTarget.Create(src, tar) end

---@param camera Camera?
function UIFollowTarget:SetGameCamera(camera) end

function UIFollowTarget:clearTarget() end

---A font for labels: a bitmap font in an atlas or in its own texture, a dynamic font, or an SDF font. It may redirect to a replacement.
---@class UIFont : ScriptBehaviour
---@field atlas UIAtlas?
---@field bmFont BMFont
---@field currentLabelLossyScale number The world Y scale of the label that is being laid out.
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

---@param sequence string
---@param spriteName string
function UIFont:AddSymbol(sequence, spriteName) end

---@param a UIFont?
---@param b UIFont?
---@return boolean
function UIFont.CheckIfRelated(a, b) end

---@param sequence string
---@param createIfMissing boolean
---@return BMSymbol?
function UIFont:GetSymbol(sequence, createIfMissing) end

---Refreshes every label that uses this font.
function UIFont:MarkAsChanged() end

---The first symbol in list order that matches the text at this offset.
---@param text string
---@param offset integer
---@param textLength integer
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

---@param name string
---@return boolean
function UIFont:UsesSprite(name) end

---Forwards selected events to another object.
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
---@field hideInactive boolean
---@field keepWithinPanel boolean
---@field maxPerLine integer 0 keeps all in one line.
---@field onCustomSort nil|fun(x: Transform, y: Transform): integer
---@field onReposition nil|fun()
---@field pivot UIWidget.Pivot
---@field repositionNow boolean Write-only. Schedules one UIGrid.Reposition for the next update.
---@field sorted boolean A legacy field of older layouts.
---@field sorting UIGrid.Sorting
UIGrid = {}

---@param call fun()
---@return function
function UIGrid.OnReposition(call) end

---@param child Transform?
function UIGrid:AddChild(child) end

function UIGrid:ConstrainWithinPanel() end

---@param index integer
---@return Transform?
function UIGrid:GetChild(index) end

---@return List<Transform>
function UIGrid:GetChildList() end

---@param child Transform
---@return integer
function UIGrid:GetIndex(child) end

function UIGrid:Init() end

---Closes the gap of a child that is about to be removed. False when it is not in the grid.
---@param child Transform
---@return boolean
function UIGrid:RemoveChild(child) end

function UIGrid:Reposition() end

---@param children Transform[]
function UIGrid:ResetPosition(children) end

---@param a Transform
---@param b Transform
---@return integer
function UIGrid.SortByName(a, b) end

---@param a Transform
---@param b Transform
---@return integer
function UIGrid.SortHorizontal(a, b) end

---@param a Transform
---@param b Transform
---@return integer
function UIGrid.SortVertical(a, b) end

---Switches and hooks through which the game and its scripts configure the toolkit. The UI resource manager binds the hooks once. Scripts may create an instance, which has no state.
---@class UIHelper : Object
---@field ForceOpenFrameCount integer Only scripts use it, like the profiler switches below.
---@field UIUseAsynDecode boolean Images of atlases and icons are decoded on worker threads.
---@field debugCamera boolean Whether the event camera of the main UI logs what is pressed.
---@field openDetailProfiler boolean
---@field openInterceptChar boolean Rich text logs each fallback to the dynamic font.
---@field openPanelProfiler boolean
---@field openUIProfiler boolean
---@field openUIRectProfiler boolean
---@field openUIRichLabelProfiler boolean
---@field openWindowSyn boolean Windows open in groups, and only when fully loaded.
UIHelper = {}

---@param content string?
---@param name string?
function UIHelper.BeginSample(content, name) end

function UIHelper.EndSample() end

---@return Vector2
function UIHelper.GetLastTouchPosition() end

---The native call stack, for logging what requested a resource.
---@return string
function UIHelper.GetStackTraceModelName() end

---@return UIHelper
function UIHelper.New() end

function UIHelper.PrintLuaStack() end

---Swaps the sprite for the normal, hovered, pressed and disabled states.
---@class UIImageButton : ScriptBehaviour
---@field disabledSprite string
---@field hoverSprite string
---@field isEnabled boolean Whether the collider is enabled.
---@field normalSprite string
---@field pixelSnap boolean Resizes to each sprite's native size.
---@field pressedSprite string
---@field target UISprite? Defaults to the first sprite on the object or its children.
UIImageButton = {}

---A state without a sprite name keeps the current sprite.
---@param sprite string
function UIImageButton:SetSprite(sprite) end

function UIImageButton:UpdateImage() end

---Makes a label an editable text field. While selected it takes keyboard and IME input, validates each character and reports every change. With an on-screen keyboard it moves the content out of the way.
---@class UIInput : ScriptBehaviour
---@field activeTextColor Color
---@field akeyboardtype integer With 1, the keyboard is assumed to cover half the screen until it reports its height.
---@field caret UITexture? Read-only.
---@field caretColor Color
---@field characterLimit integer 0 for no limit.
---@field current UIInput? The input whose callbacks are running.
---@field cursorPosition integer The caret position, which is also the end of the selection.
---@field defaultText string The placeholder shown while the field is empty.
---@field editBoxAlign UIInput.EditboxAlign
---@field hideInput boolean Hides the on-screen keyboard's own text box.
---@field inputList List<UIInput> Read-only. Every input that has started.
---@field inputShouldBeHidden boolean Read-only. Multi-line texts and passwords are always edited in the keyboard's own text box.
---@field inputType UIInput.InputType
---@field isSelected boolean
---@field keyboardType UIInput.KeyboardType
---@field label UILabel?
---@field lastSelected UIInput? The focused input, and the previous one.
---@field onChange List<EventDelegate>|EventDelegate[]
---@field onChangeCallBack function? Called without arguments after every change.
---@field onReturnKey UIInput.OnReturnKey
---@field onSubmit List<EventDelegate>|EventDelegate[]
---@field onValidate nil|fun(text: string, charIndex: integer, addedChar: integer): integer?
---@field savedAs string? The preference key under which the text is saved. Passwords are never saved.
---@field selectAllTextOnFocus boolean
---@field selectOnTab GameObject? Selected by the tab key.
---@field selected boolean
---@field selection UIInput? The focused input, and the previous one.
---@field selectionColor Color
---@field selectionEnd integer
---@field selectionStart integer
---@field startingText string
---@field text string
---@field validation UIInput.Validation
---@field value string
UIInput = {}

---@param call fun(text: string, charIndex: integer, addedChar: integer): integer?
---@return function
function UIInput.OnValidate(call) end

---The object that moves when the keyboard would cover the field.
---@param obj GameObject?
function UIInput:BindInputMoveObj(obj) end

---Deletes the selection, or else the character before the caret.
function UIInput:DoBackspace() end

---The label's lower left corner in screen pixels.
---@return Vector2
function UIInput:GetInputPos() end

---@return string
function UIInput:GetLeftText() end

---@return string
function UIInput:GetRightText() end

---@return string
function UIInput:GetSelection() end

---Replaces the selection, subject to the character limit and validation.
---@param text string
function UIInput:Insert(text) end

function UIInput:LoadValue() end

---@param height string In screen pixels.
function UIInput:OnKeyboardChangeHeight(height) end

---Moves the content back and deselects the field.
function UIInput:OnKeyboardHide() end

function UIInput:RemoveFocus() end

function UIInput:SaveValue() end

---@param holder string
function UIInput:SetHolderString(holder) end

---As if the return key had been pressed.
function UIInput:Submit() end

---Refreshes the label of every input, for example after fonts have changed.
function UIInput.UpdateAllInput() end

function UIInput:UpdateLabel() end

---Applies the limit and validation to a whole text.
---@param text string
---@return string
function UIInput:Validate(text) end

---Binds a key to pressing, clicking or selecting the object. It is ignored while a text field or an open list has the keys.
---@class UIKeyBinding : ScriptBehaviour
---@field action UIKeyBinding.Action
---@field keyCode KeyCode
---@field modifier UIKeyBinding.Modifier
UIKeyBinding = {}

---@param key KeyCode
---@return boolean
function UIKeyBinding.IsBound(key) end

---Moves the selection between controls with keys or a controller.
---@class UIKeyNavigation : ScriptBehaviour
---@field constraint UIKeyNavigation.Constraint
---@field current UIKeyNavigation? Read-only. The hovered control.
---@field isColliderEnabled boolean Read-only.
---@field list BetterList_UIKeyNavigation Read-only. The enabled instances.
---@field onClick GameObject? Selected after a click.
---@field onDown GameObject?
---@field onLeft GameObject?
---@field onRight GameObject?
---@field onTab GameObject?
---@field onUp GameObject?
---@field startsSelected boolean
UIKeyNavigation = {}

---The nearest control within 45 degrees of this local direction. The factors x and y weight the distance per axis.
---@overload fun(self: UIKeyNavigation, myDir: Vector3, x: number, y: number): GameObject?
---@param myDir Vector3
---@return GameObject?
function UIKeyNavigation:Get(myDir) end

---@return GameObject?
function UIKeyNavigation:GetDown() end

---@return GameObject?
function UIKeyNavigation:GetLeft() end

---@return GameObject?
function UIKeyNavigation:GetRight() end

---@return GameObject?
function UIKeyNavigation:GetUp() end

---Draws text. A setting that changes here wraps the text again into the label's rectangle (UILabel.ProcessText); PentoText prints the result when the panel asks for the label's geometry.
---@class UILabel : UIWidget
---@field Blink boolean The label's colour is added to that of colour codes and bitmap glyphs instead of multiplying it.
---@field FontName string
---@field ForceDefaultFontName string A non-empty name permanently replaces the default font's name.
---@field alignment PentoText.Alignment Automatic follows the pivot.
---@field ambigiousFont EngineObject? Either kind of font.
---@field applyGradient boolean
---@field bitmapFont UIFont? The SDF or art font in use; null while the label uses a dynamic font.
---@field defaultFontPrefix string Read-only.
---@field defaultFontSize integer Read-only.
---@field dirty boolean The label has not started since it was last enabled.
---@field drawingDimensions Vector4 Read-only.
---@field effectColor Color
---@field effectDistance Vector2 The shadow's offset to the right and down, and the offset of the copies that form an outline.
---@field effectOutlineDilate number
---@field effectStyle UILabel.Effect
---@field effectUnderlayDilate number
---@field effectiveSpacingX number Read-only.
---@field effectiveSpacingY number Read-only.
---@field floatSpacingX number
---@field floatSpacingY number
---@field fontSize integer
---@field fontStyle FontStyle
---@field gradientBottom Color
---@field gradientTop Color
---@field isAnchoredHorizontally boolean Read-only.
---@field isAnchoredVertically boolean Read-only.
---@field keepCharactorLine boolean Wrapping may insert line feeds. Otherwise they only replace spaces, and indices into the text stay valid.
---@field keepCrispWhenShrunk UILabel.Crispness
---@field localCorners Array<Vector3> Read-only.
---@field localSize Vector2 Read-only.
---@field mEffectDistance Vector2
---@field mEffectOutlineDilate number
---@field mEffectUnderlayDilate number
---@field mFontName string
---@field material Material?
---@field maxLineCount integer 0 for no limit.
---@field multiLine boolean
---@field overflowMethod UILabel.Overflow
---@field printedSize Vector2 Read-only. The width and height of the printed text.
---@field processedText string Read-only. The text as it is printed, broken into lines.
---@field quadsPerCharacter integer Read-only. An estimate of the quads per character; UILabel.Copies has the actual number.
---@field sStaticFont Font?
---@field spacingX integer
---@field spacingY integer
---@field supportEncoding boolean Enables markup in square brackets.
---@field symbolStyle PentoText.SymbolStyle
---@field text string
---@field trueTypeFont Font?
---@field useArtFont boolean Takes the art font of the label's name, if there is one. A font that a script has given the label stays.
---@field useBitmapFont boolean
---@field useFloatSpacing boolean
---@field worldCorners Array<Vector3> Read-only.
UILabel = {}

---Appends a copy of a vertex range, and turns the original range into its offset shadow.
---@overload fun(self: UILabel, verts: Vector3[], uvs: Vector2[], cols: Color32[], uv2s: Vector2[]?, uv3s: Vector4[]?, normals: Vector3[]?, start: integer, end_: integer, x: number, y: number)
---@param verts Vector3[]
---@param uvs Vector2[]
---@param cols Color32[]
---@param start integer
---@param end_ integer
---@param x number
---@param y number
function UILabel:ApplyShadow(verts, uvs, cols, start, end_, x, y) end

function UILabel:AssumeNaturalSize() end

---The start index of the longest suffix that fits on one line of this label. Markup counts as text.
---@param text string
---@return integer
function UILabel:CalculateOffsetToFit(text) end

---Moves the loaded font objects under the active UI root.
function UILabel.ChangeFontParent() end

---Takes a pooled label if there is one, and gives it a depth above the parent's other widgets.
---@overload fun(parent: GameObject, text: string, size: integer): UILabel
---@overload fun(parent: GameObject, text: string, size: integer, fontName: string?): UILabel
---@param parent GameObject
---@return UILabel
function UILabel.Create(parent) end

---Where an arrow key, Home or End takes the caret.
---@overload fun(self: UILabel, localPos: Vector2): integer
---@overload fun(self: UILabel, currentIndex: integer, key: KeyCode): integer
---@param worldPos Vector3
---@return integer
function UILabel:GetCharacterIndex(worldPos) end

---@overload fun(self: UILabel, localPos: Vector2, precise: boolean): integer
---@param worldPos Vector3
---@param precise boolean Only the character that contains the point, and -1 outside the text; otherwise the nearest one.
---@return integer
function UILabel:GetCharacterIndexAtPosition(worldPos, precise) end

---@param relativeTo Transform?
---@return Array<Vector3>
function UILabel:GetSides(relativeTo) end

---The URL of the link that contains this character.
---@param characterIndex integer
---@return string?
function UILabel:GetUrlAtCharacterIndex(characterIndex) end

---@overload fun(self: UILabel, localPos: Vector2): string?
---@param worldPos Vector3
---@return string?
function UILabel:GetUrlAtPosition(worldPos) end

---@param characterIndex integer
---@return string?
function UILabel:GetWordAtCharacterIndex(characterIndex) end

---@overload fun(self: UILabel, localPos: Vector2): string?
---@param worldPos Vector3
---@return string?
function UILabel:GetWordAtPosition(worldPos) end

---Makes the label as large as its text and puts it on whole pixels.
function UILabel:MakePixelPerfect() end

function UILabel:MarkAsChanged() end

function UILabel:MarkMatDirty() end

function UILabel:SetCurrentPercent() end

---Shows the value of the progress bar whose change callback is running.
function UILabel:SetCurrentProgress() end

function UILabel:SetCurrentSelection() end

---Gives all text of a dynamic font a shadow, offset by this many units to the right and down.
---@param fontName string
---@param offset number
function UILabel.SetFontShadow(fontName, offset) end

---Has a dynamic font rasterise the label's text. Older scripts call it before they wrap or measure, which needs no preparation.
function UILabel:UpdatePentoText() end

---Wraps a text as this label would. False when it does not fit.
---@overload fun(self: UILabel, text: string, final: any, height: integer): boolean, string
---@param text string
---@param final any A placeholder for a further result.
---@return boolean
---@return string final
function UILabel:Wrap(text, final) end

---Layout corrections and shader settings for SDF text. The configuration may override the corrections; fonts are built for the defaults here.
---@class UILabelSDFExt : Object
---@field Default_ColorMask integer Constant.
---@field Default_FaceColor Color32 Read-only.
---@field Default_FaceDilate integer Constant.
---@field Default_GradientScale integer Constant.
---@field Default_OutlineColor Color Read-only.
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
---@field Default_UnderlayColor Color Read-only.
---@field Default_UnderlayDilate integer Constant.
---@field Default_UnderlayOffsetX integer Constant.
---@field Default_UnderlayOffsetY integer Constant.
---@field Default_UnderlaySoftness integer Constant.
---@field Default_WeightBold integer Constant.
---@field Default_WeightNormal integer Constant.
---@field ID_ColorMask string
---@field ID_FaceColor string
---@field ID_GradientScale string
---@field ID_MainTex string
---@field ID_OutlineColor string
---@field ID_OutlineSoftness string
---@field ID_OutlineWidth string
---@field ID_PerspectiveScaleCorrection string
---@field ID_Stencil string
---@field ID_StencilComp string
---@field ID_StencilOp string
---@field ID_StencilReadMask string
---@field ID_StencilWriteMask string
---@field ID_TextureHeight string
---@field ID_TextureWidth string
---@field ID_UnderlayColor string
---@field ID_UnderlayDilate string
---@field ID_UnderlayOffsetX string
---@field ID_UnderlayOffsetY string
---@field ID_UnderlaySoftness string
---@field ID_WeightBold string
---@field ID_WeightNormal string
---@field advanceCorrection number
---@field baselineCorrection number Scales the distance from the top of the line to the baseline.
---@field defaultFontShaderName string Read-only.
---@field defaultFontSize integer
---@field effect_advance number Scales the advance of letters that have an effect.
---@field enableSDFExtGlobally boolean
---@field enableShaderFontStyleGlobally boolean
---@field isInitialized boolean
---@field m_clamp integer
---@field padding integer
---@field runtimeWeightBold number
---@field runtimeWeightNormal number
---@field sdfFontAssetSuffix string Read-only.
---@field sdfFontSuffix string Read-only.
---@field sdfMatSuffix string Read-only.
---@field sdfOutlinePrefix string Read-only.
---@field sdfShaderEtyma string Read-only.
---@field sdfSpaceMultiplier number
---@field sdfTexSuffix string Read-only.
---@field sdfUnderlayPrefix string Read-only.
---@field uv2ScaleCorrection number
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

---Makes every label look up its font again, after the default font was replaced.
function UILabelSDFExt.SwitchFont() end

---A polyline whose segments are each textured with the same atlas sprite.
---@class UILine : UISprite
---@field lineWidth integer
---@field posList List<Vector3>|Vector3[] In the widget's local space.
UILine = {}

---@param pos Vector3
function UILine:Add(pos) end

function UILine:ClearPos() end

---Takes a pooled sprite if there is one, and gives it a depth above the parent's other widgets.
---@overload fun(name: string, parent: GameObject?): UISprite
---@overload fun(name: string, parent: GameObject?, atlas: string, sprite: string): UISprite?
---@param parent GameObject?
---@return UILine
function UILine.Create(parent) end

---Takes effect the next time the line is rebuilt.
---@param index integer
function UILine:Remove(index) end

---What the player sees while the client loads. A script of the package draws it: this calls the script's functions by name, animates the progress bar, looks up localized texts, and closes the view when the game appears.
---@class UILoadPanel : ScriptBehaviour
---@field Instance UILoadPanel Read-only.
---@field IsProcessEnd boolean The bar has stopped.
---@field IsShowComplete boolean The view is open.
UILoadPanel = {}

function UILoadPanel:CloseSimpletipsPanel() end

---Destroys the object after this frame's late updates. Until then it is alive and can still be reparented.
---@overload fun(target: EngineObject?)
function UILoadPanel:Destroy() end

---Shows the host's busy indicator.
function UILoadPanel:Init() end

function UILoadPanel:InitProcessBarStep() end

function UILoadPanel:OpenView() end

---Replaces the text by the one of that key in the player's language, if there is one.
---@param key string
---@param text string
---@return string text
function UILoadPanel:ReadLoadingModuleString(key, text) end

function UILoadPanel:ResetProcessbar() end

---Restarts the update. Does nothing unless it has failed.
function UILoadPanel:RestartResUpdate() end

function UILoadPanel:SetDownLoadFinishProcessBarStep() end

---The bar's target, from 0 to 1. The bar approaches it in steps and never moves back.
---@param value number
function UILoadPanel:SetProcess(value) end

---The script answers with UpdateRes.Confirm.
---@param isShow boolean
---@param size integer Bytes to download.
---@param callback nil|fun(obj: boolean)
function UILoadPanel:ShowConfirmUpdateButton(isShow, size, callback) end

---@param text string
function UILoadPanel:ShowErrTips(text) end

---@param isShow boolean
---@param isForce boolean
function UILoadPanel:ShowForceUpdateButton(isShow, isForce) end

---@param show boolean
function UILoadPanel:ShowLoadCircle(show) end

---@param text string
function UILoadPanel:ShowSimpleTipsPanel(text) end

---The status text. It shares one line with the top tips.
---@param text string
function UILoadPanel:ShowTips(text) end

---@param text string
function UILoadPanel:ShowTopTips(text) end

---@param text string
function UILoadPanel:ShowUpdateTips(text) end

function UILoadPanel:UnshowViewBg() end

---@param isForce boolean
function UILoadPanel:popUpdateAlertView(isForce) end

---Sizes an orthographic camera to one unit per screen pixel, for a UI without a scaling root.
---@class UIOrthoCamera : ScriptBehaviour
UIOrthoCamera = {}

---Batches and draws the widgets below it in depth order, with as few draw calls as that order allows, and optionally clips them. Widget changes reach the screen only through UIPanel.UpdatePanel.
---@class UIPanel : UIRect
---@field IsRemoveWidgetHitRebuild boolean Removing a widget rebuilds all batches.
---@field alpha number
---@field alwaysOnScreen boolean
---@field anchorOffset boolean Without a clip region, anchors to this panel include its position.
---@field bFoundDCDirtyInPanelUpdate boolean Read-only. The last update changed what is drawn.
---@field bMustTrimBuffer boolean Scripts may set it; it has no effect, since meshes never hold unused vertices.
---@field baseClipRegion Vector4 Centre and size, in the panel's space.
---@field calculateAlphaType UIPanel.CalculateAlphaType
---@field canBeAnchored boolean Read-only. A panel's anchors position its clip region, not its object.
---@field clipCount integer Read-only. The number of regions that clip the widgets: the panel's own and those of its parents.
---@field clipOffset Vector2
---@field clipSoftness Vector2
---@field clipTexture Texture? The mask for Clipping.TextureMask.
---@field clipping UIDrawCall.Clipping
---@field cullWhileDragging boolean When false, widgets outside the clip region are not culled while the content is dragged.
---@field depth integer
---@field drawBB boolean For debugging: logs the result of each UIPanel.GetBoundingBox call.
---@field drawCallCount integer Read-only.
---@field drawCallOffset Vector3 Read-only. At an odd screen size the centre falls inside a pixel; this half-pixel offset keeps edges sharp.
---@field finalClipRegion Vector4 Read-only. Centre and size including the scroll offset; the whole view if the panel does not clip.
---@field generateNormals boolean For lit shaders.
---@field halfPixelOffset boolean Read-only. Whether the graphics API needs a half-pixel offset; ours does not.
---@field hasClipping boolean Read-only.
---@field hasCumulativeClipping boolean Read-only.
---@field height number Read-only.
---@field localCorners Array<Vector3> Read-only.
---@field nextUnusedDepth integer Read-only. The highest widget depth plus one.
---@field onClipMove nil|fun(panel: UIPanel)
---@field onGeometryUpdated nil|fun() Raised after an update in which a widget's geometry changed.
---@field parentPanel UIPanel? Read-only. The nearest parent panel, whose clip region also clips this panel's widgets.
---@field rebuildBoundingBox boolean
---@field renderQueue UIPanel.RenderQueue
---@field showInPanelTool boolean Only for editor tools.
---@field softBorderPadding boolean Constrained content is kept out of the soft border.
---@field sortingOrder integer
---@field startingRenderQueue integer
---@field usedForUI boolean Read-only. A UI camera renders it; otherwise it is placed in the world.
---@field widgetListChanged boolean Widgets were added or removed since the last update.
---@field widgetsAreStatic boolean Widget movement is not tracked.
---@field width number Read-only.
UIPanel = {}

---@param call fun(panel: UIPanel)
---@return function
function UIPanel.OnClippingMoved(call) end

---@param call fun()
---@return function
function UIPanel.OnGeometryUpdated(call) end

---@param w UIWidget
function UIPanel:AddWidget(w) end

---Whether this panel's clip region applies to the widget.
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
---@overload fun(self: UIPanel, target: Transform, immediate: boolean): boolean
---@param target Transform
---@param targetBounds Bounds
---@param immediate boolean
---@return boolean
---@return Bounds targetBounds
function UIPanel:ConstrainTargetToBounds(target, targetBounds, immediate) end

---Creates a panel on a new child of the parent.
---@param parent GameObject?
---@return UIPanel
function UIPanel.Create(parent) end

---The nearest panel on the object or its parents. Optionally adds one to the root object if there is none.
---@param trans Transform
---@param createIfMissing? boolean
---@return UIPanel?
function UIPanel.Find(trans, createIfMissing) end

---Includes this panel and all its descendants.
---@return integer
function UIPanel:GetAllChildrenDrawCallCount() end

---The world bounds of all drawn geometry, excluding models and effects under a UIDepthHelper.
---@return Bounds
function UIPanel:GetBoundingBox() end

---@param relativeTo Transform?
---@return Array<Vector3>
function UIPanel:GetSides(relativeTo) end

---In the panel's units.
---@return Vector2
function UIPanel:GetViewSize() end

---@return Vector2
function UIPanel:GetWindowSize() end

---Whether the rectangle with these world corners overlaps the clip region.
---Whether the widget overlaps the clip regions of this panel and of all its parents.
---@overload fun(self: UIPanel, w: UIWidget): boolean
---@param a Vector3
---@param b Vector3
---@param c Vector3
---@param d Vector3
---@return boolean
function UIPanel:IsVisible(a, b, c, d) end

function UIPanel:ParentHasChanged() end

---Does nothing: batches are kept up to date automatically. Older scripts call it.
function UIPanel:RebuildAllDrawCalls() end

---Has all draw calls refilled.
function UIPanel:SetDirty() end

---Moves the panel's object and resizes the clip region to this rectangle.
---@param x number
---@param y number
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
---@field current UIPlayAnimation? The one whose callbacks are running.
---@field dragHighlight boolean Also plays while something else is dragged over the object.
---@field dualState boolean Read-only. Whether the trigger is two-way: the end of the event plays in reverse.
---@field target Animation? If neither this nor an animator is set, the first one on the object or its children is used.
UIPlayAnimation = {}

---@overload fun(self: UIPlayAnimation)
---@param forward boolean
function UIPlayAnimation:Play(forward) end

function UIPlayAnimation:PlayForward() end

function UIPlayAnimation:PlayReverse() end

---Plays a sound on a UI event.
---@class UIPlaySound : ScriptBehaviour
---@field audioClip AudioClip?
---@field canPlay boolean Read-only. A disabled button is silent.
---@field pitch number
---@field trigger UIPlaySound.Trigger
---@field volume number
UIPlaySound = {}

function UIPlaySound:Play() end

---Plays an object's tweens, forward or in reverse, on a UI event.
---@class UIPlayTween : EventPlayer
---@field current UIPlayTween? The one whose callbacks are running.
---@field includeChildren boolean
---@field resetIfDisabled boolean Restarts only the tweens that are not running.
---@field tweenGroup integer Only the tweeners of this group play.
---@field tweenTarget GameObject? Defaults to this object.
UIPlayTween = {}

---@overload fun(self: UIPlayTween)
---@param forward boolean
function UIPlayTween:Play(forward) end

---Flat-coloured triangles with their own renderer. The widget's quad is not drawn; it only reserves their place in the draw order.
---@class UIPolygon : UIWidget
---@field ResLoadCallback function?
UIPolygon = {}

---Every three points make a triangle; leftover points are ignored. Logs an error and returns null for fewer than three.
---@overload fun(parent: GameObject?, points: Vector2[]): UIPolygon?
---@overload fun(parent: GameObject?): UIWidget
---@param parent GameObject?
---@param points Vector2[]
---@return UIPolygon?
function UIPolygon.Create(parent, points) end

function UIPolygon:EnableCollider() end

---An arbitrary quad, textured with an atlas sprite or filled with the widget's colour.
---@class UIPolygon2 : UIWidget
---@field ResLoadCallback function?
UIPolygon2 = {}

---Null for fewer than three points. Only a shape of exactly four is drawn.
---@overload fun(name: string, parent: GameObject?, points: Vector2[]): UIPolygon2?
---@overload fun(parent: GameObject?): UIWidget
---@param name string
---@param parent GameObject?
---@param points Vector2[]
---@return UIPolygon2?
function UIPolygon2.Create(name, parent, points) end

---The shape is hidden until its atlas has loaded.
---@param atlasName string
---@param spriteName string
function UIPolygon2:SetRes(atlasName, spriteName) end

---A drop-down list: it opens its items next to the control and keeps the selected one.
---@class UIPopupList : UIWidgetContainer
---@field activeFontScale number Read-only. The font size relative to the bitmap font's native size.
---@field activeFontSize integer Read-only.
---@field alignment PentoText.Alignment
---@field ambigiousFont EngineObject? The dynamic or bitmap font.
---@field atlas UIAtlas?
---@field backgroundColor Color
---@field backgroundSprite string
---@field bitmapFont UIFont?
---@field current UIPopupList? The open one, or the one whose callbacks are running.
---@field data any Read-only. The UIPopupList.itemData of the selected item.
---@field eventReceiver GameObject?
---@field font UIFont?
---@field fontSize integer
---@field fontStyle FontStyle
---@field functionName string
---@field highlightColor Color
---@field highlightSprite string
---@field isAnimated boolean
---@field isColliderEnabled boolean Read-only.
---@field isLocalized boolean The items are localisation keys.
---@field isOpen boolean Read-only.
---@field isValid boolean Read-only. A font is set; otherwise the items use the default font.
---@field itemData List<any>|any[] A script value for each item.
---@field items List<string>|string[]
---@field onChange List<EventDelegate>|EventDelegate[]
---@field onSelectionChange nil|fun(value: string?) Called with the selected item.
---@field openOn UIPopupList.OpenOn
---@field padding Vector2 The padding around each item.
---@field position UIPopupList.Position
---@field selection string?
---@field source GameObject? The object that opened the list. The list closes when the selection leaves it.
---@field textColor Color
---@field textLabel UILabel? Shows the selected item.
---@field textScale number
---@field trueTypeFont Font?
---@field value string? The selected item, not localised.
UIPopupList = {}

---@param call fun(value: string?)
---@return function
function UIPopupList.LegacyEvent(call) end

---@overload fun(self: UIPopupList, text: string, data: any)
---@param text string
function UIPopupList:AddItem(text) end

function UIPopupList:Clear() end

function UIPopupList.Close() end

function UIPopupList:CloseSelf() end

---@param text string
function UIPopupList:RemoveItem(text) end

---@param data any
function UIPopupList:RemoveItemByData(data) end

function UIPopupList:Show() end

---Nested time samples, summed by title.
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
---@field alpha number The alpha of all parts. Their colliders are disabled while they are transparent.
---@field backgroundWidget UIWidget?
---@field cachedCamera Camera? Read-only.
---@field cachedTransform Transform Read-only.
---@field current UIProgressBar? The bar whose callbacks are running.
---@field fillDirection UIProgressBar.FillDirection
---@field foregroundWidget UIWidget?
---@field numberOfSteps integer Above 1, the value snaps to this many evenly spaced steps.
---@field onChange List<EventDelegate>|EventDelegate[]
---@field onDragFinished nil|fun() Called when the player releases the bar.
---@field thumb Transform?
---@field value number
UIProgressBar = {}

---@param call fun()
---@return function
function UIProgressBar.OnDragFinished(call) end

---Updates the widgets from the value.
function UIProgressBar:ForceUpdate() end

---Controller input along the fill axis.
---@param delta Vector2
function UIProgressBar:OnPan(delta) end

---@param func function?
function UIProgressBar:OnValueChange(func) end

---The base of widgets and panels: a rectangle that inherits its parent rect's alpha and may be anchored to other objects.
---@class UIRect : ScriptBehaviour
---@field OnDestroyCallback nil|fun()
---@field alpha number The rect's own alpha.
---@field anchorCamera Camera? Read-only. The camera that renders the rect.
---@field anchorType UIRect.AnchorType With None, anchors are applied only by UIRect.UpdateAnchors. Unified anchors every side without a target to the parent rect.
---@field autoClearAnchor boolean Only scripts use it.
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
---@field worldCorners Array<Vector3> Read-only.
UIRect = {}

---Adds a child rect; each has one parent.
---@param child UIRect
function UIRect:AddChild(child) end

---The midpoints of the left, top, right and bottom side, in world space or in the given transform's.
---@param relativeTo Transform?
---@return Array<Vector3>
function UIRect:GetSides(relativeTo) end

---@param includeChildren boolean
function UIRect:Invalidate(includeChildren) end

---Call it after reparenting the object.
function UIRect:ParentHasChanged() end

---Looks up the targets' rects and cameras and the rect's own camera again.
function UIRect:ResetAnchors() end

function UIRect:ResetAndUpdateAnchors() end

---@overload fun(self: UIRect, target: GameObject?)
---@overload fun(self: UIRect, target: GameObject?, left: integer, bottom: integer, right: integer, top: integer)
---@param target Transform?
function UIRect:SetAnchor(target) end

---@param x number
---@param y number
---@param width number
---@param height number
function UIRect:SetRect(x, y, width, height) end

---Applies the anchors now.
function UIRect:UpdateAnchors() end

---The anchor of one side of a rect.
---@class UIRect.AnchorPoint : Object
---@field absolute integer The offset from that point, in pixels.
---@field rect UIRect? The target's own rect, when it has one.
---@field relative number 0 to 1, along the target's width or height.
---@field target Transform?
---@field targetCam Camera? The camera that renders a target without a rect.
UIRect.AnchorPoint = {}

---The midpoints of the target's left, top, right and bottom side; null for a target that is neither a rect nor a camera.
---@param relativeTo Transform?
---@return Array<Vector3>?
function UIRect.AnchorPoint:GetSides(relativeTo) end

---@overload fun(relative: number): UIRect.AnchorPoint
---@return UIRect.AnchorPoint
function UIRect.AnchorPoint.New() end

---Loads layouts, atlases and icons by name, and unloads them when they have been unreferenced for their cache time. It forwards to one cache for each kind of resource and runs the unload pass over all of them.
---@class UIResourceManager : Behaviour
---@field AtlasRemoveRepeatrate number Seconds between two unforced unload passes.
---@field DynamicCacheTime number
---@field ForceUnloadCnt integer Only scripts read it.
---@field IconCacheTime number Seconds for which an icon bundle is kept. Its decoded icons stay as long as they are referenced.
---@field MaxResCacheTime number
---@field MinResCacheTime number
---@field ResCacheTime number Seconds for which an unreferenced atlas or icon is kept, clamped to the two limits.
---@field betterListTimeout number Seconds for which idle pooled vertex buffers are kept.
---@field instance UIResourceManager Read-only.
UIResourceManager = {}

---Puts a dynamic icon on the widget, loading its bundle if necessary. The callback runs once, also after a failure.
---@param uiTexture UITexture?
---@param iconName string
---@param dynamicPath string Its last segment names the bundle.
---@param fun nil|fun()
---@param lossless boolean
function UIResourceManager:GetDynamic(uiTexture, iconName, dynamicPath, fun, lossless) end

---Calls the script with the atlas's sprite names, or without arguments when the load fails.
---@param name string
---@param callback function
function UIResourceManager:GetSpritesInAtlas(name, callback) end

---Instantiates any layout for a script, which owns the instance.
---@param name string
---@param callback function? Gets nil when the bundle has no such layout, and is not called when the bundle fails.
---@param dependAtlas string[]? Atlases to load meanwhile. The callback does not wait for them.
function UIResourceManager:LoadPrefab(name, callback, dependAtlas) end

---The atlas stays loaded until the next reload.
---@param atlasname string
function UIResourceManager:PreLoadAtlas(atlasname) end

---Names the sprite that replaces every sprite of a missing atlas.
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

---Shows markup with styled text, inline sprites and links. It draws nothing itself: each piece of a line is a child label or sprite. A new text is parsed in the next frame and replaces the old one when all its atlases are loaded.
---@class UIRichlabel : UIWidget
---@field align UIHAlign
---@field depth integer
---@field layoutCallback function? Called after each layout with the label, the width of the widest line, the height of all lines and their number.
---@field lineInterval integer
---@field text string
UIRichlabel = {}

---Called with the clicked object and the text of "param" when a piece with that event is clicked.
---@param id integer
---@param func function?
function UIRichlabel:AddCallback(id, func) end

---The label gets a depth above all other widgets of the parent.
---@overload fun(parent: GameObject?): UIWidget
---@param parent GameObject?
---@param text string
---@param width integer
---@param height integer
---@return UIRichlabel
function UIRichlabel.Create(parent, text, width, height) end

---@param id integer
function UIRichlabel:RemoveCallback(id) end

---The root of a UI hierarchy. It scales its children so that one unit is one virtual pixel and the screen is UIRoot.activeHeight of them high, whatever its resolution.
---@class UIRoot : ScriptBehaviour
---@field ActiveMainRoot UIRoot? Read-only. The first active root.
---@field activeHeight integer Read-only. The height of the screen in virtual pixels.
---@field activeScaling UIRoot.Scaling Read-only.
---@field adjustByDPI boolean
---@field camera Camera? Read-only.
---@field constraint UIRoot.Constraint Read-only.
---@field fitHeight boolean
---@field fitWidth boolean
---@field list List<UIRoot> Read-only. The enabled roots, in the order in which they were enabled.
---@field manualHeight integer
---@field manualWidth integer
---@field maximumHeight integer
---@field minimumHeight integer
---@field pixelSizeAdjustment number Read-only. Virtual pixels per screen pixel.
---@field scalingStyle UIRoot.Scaling
---@field shrinkPortraitUI boolean
UIRoot = {}

---Sends the message to everything below every root.
---@overload fun(funcName: string, param: any)
---@param funcName string
function UIRoot.Broadcast(funcName) end

---1 for an object that is not under a root.
---@overload fun(go: GameObject?): number
---@param height integer
---@return number
function UIRoot:GetPixelSizeAdjustment(height) end

---@param updateAnchors? boolean
function UIRoot:UpdateScale(updateAnchors) end

---Saves the value of a popup list, toggle or slider on this object, or the active toggle among its children, in the preferences.
---@class UISavedOption : ScriptBehaviour
---@field key string Read-only.
---@field keyName string The preference key; if empty, it is derived from the object's name.
UISavedOption = {}

function UISavedOption:SaveProgress() end

function UISavedOption:SaveSelection() end

function UISavedOption:SaveState() end

---A slider whose bar has a size: it shows how much of a longer content is visible, and which part.
---@class UIScrollBar : UISlider
---@field barSize number
UIScrollBar = {}

---Makes the content of the panel on the same object scrollable. Scrolling moves the object and shifts the panel's clip offset the opposite way, so the viewport stays in place. A flick gives the content momentum, and overscrolled content springs back.
---@class UIScrollView : ScriptBehaviour
---@field bounds Bounds Read-only. The bounds of all content widgets, in the scroll view's local space.
---@field canMoveHorizontally boolean Read-only.
---@field canMoveVertically boolean Read-only.
---@field centerOnChild UICenterOnChild? Snaps to a child after each flick.
---@field contentPivot UIWidget.Pivot The corner of the content that a reset shows.
---@field contentSize integer
---@field currentMomentum Vector3 In world units per frame at 60 frames per second.
---@field customMovement Vector2 Scales the drag movement per axis, for Movement.Custom.
---@field dampenStrength number
---@field disableDragIfFits boolean
---@field dragEffect UIScrollView.DragEffect
---@field horizontalScrollBar UIProgressBar?
---@field iOSDragEmulation boolean Beyond an end the content follows the finger at half its speed.
---@field isDragging boolean Read-only.
---@field list BetterList_UIScrollView Read-only. The enabled scroll views.
---@field mContentAlgin UIScrollView.contentAlign
---@field momentumAmount number
---@field movement UIScrollView.Movement
---@field onDragCallback nil|fun(delta: Vector2) Called for each drag, whether the content moves or not.
---@field onDragFinished nil|fun()
---@field onDragStarted nil|fun()
---@field onMomentumMove nil|fun()
---@field onPressCallback nil|fun(press: boolean) Called after each press and release that the scroll view handles.
---@field onStoppedMoving nil|fun()
---@field panel UIPanel? Read-only.
---@field restrictWithinPanel boolean
---@field scrollWheelFactor number
---@field shouldMoveHorizontally boolean Read-only.
---@field shouldMoveVertically boolean Read-only.
---@field showScrollBars UIScrollView.ShowCondition
---@field smoothDragStart boolean The content starts to move where the press becomes a drag, so it does not jump by the drag threshold.
---@field verticalScrollBar UIProgressBar?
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

function UIScrollView:DisableSpring() end

---@param delta Vector2
function UIScrollView:Drag(delta) end

function UIScrollView:InvalidateBounds() end

---@param absolute Vector3
function UIScrollView:MoveAbsolute(absolute) end

---@param relative Vector3
function UIScrollView:MoveRelative(relative) end

---Controller stick input.
---@param delta Vector2
function UIScrollView:OnPan(delta) end

---The player has moved a bar.
function UIScrollView:OnScrollBar() end

---@param pressed boolean
function UIScrollView:Press(pressed) end

---Scrolls to the corner that UIScrollView.contentPivot names.
function UIScrollView:ResetPosition() end

---Moves overscrolled content back, with a spring or immediately. True when it was out of bounds.
---@overload fun(self: UIScrollView, instant: boolean, horizontal: boolean, vertical: boolean): boolean
---@param instant boolean
---@return boolean
function UIScrollView:RestrictWithinBounds(instant) end

---Mouse wheel input. Reversing the direction cancels the remaining scroll.
---@param delta number
function UIScrollView:Scroll(delta) end

---Scrolls to a normalised position, from 0 at the left or top to 1. NaN leaves its axis unchanged.
---@param x number
---@param y number
---@param updateScrollbars boolean
function UIScrollView:SetDragAmount(x, y, updateScrollbars) end

---Scrolls to the position of the bars, after the viewport has changed.
function UIScrollView:UpdatePosition() end

---@overload fun(self: UIScrollView, recalculateBounds: boolean)
function UIScrollView:UpdateScrollbars() end

---A virtualised list in a scroll view. Only the cells near the viewport have an item, an instance of the template, which a script fills whenever it is assigned to another cell.
---@class UIScrollViewContent : ScriptBehaviour
---@field autoDock boolean
---@field cacheTrans Transform Read-only.
---@field isGiveBack boolean When false, items are never recycled.
---@field mAutoDock boolean After a release, snaps the nearest cell to the start of the viewport.
---@field speed number Scripts may set it; it has no effect.
---@field useCreateIndex boolean Callbacks also get the item's creation index.
UIScrollViewContent = {}

---@param parent GameObject?
---@param v_size Vector2
---@param c_size Vector2
---@param c_num integer
---@param s_type UIScrollView.Movement
---@param templateObj GameObject?
---@param updateFunc function?
---@param dic string? The components of each item that callbacks get: "name|type:name|type".
---@param isCycle boolean Accepted for older scripts; it has no effect.
---@param useCIndex boolean
---@return UIScrollViewContent?
function UIScrollViewContent.CreateScrollView(parent, v_size, c_size, c_num, s_type, templateObj, updateFunc, dic, isCycle, useCIndex) end

---@param index integer
function UIScrollViewContent:DeleteCell(index) end

--- -1 when there is none.
---@return integer
function UIScrollViewContent:GetFirstCellIndex() end

---@param index integer
---@param isSlip boolean Scrolls smoothly instead of jumping.
function UIScrollViewContent:MoveTo(index, isSlip) end

---@param force boolean
function UIScrollViewContent:MoveToMax(force) end

---@param force boolean
function UIScrollViewContent:MoveToMin(force) end

---@param count integer
function UIScrollViewContent:ResetCellNum(count) end

function UIScrollViewContent:ScrollNext() end

function UIScrollViewContent:ScrollPrevious() end

---@param index integer
---@param height integer
function UIScrollViewContent:SetCellHeight(index, height) end

---Called with the item that a cell releases.
---@param function_ function?
function UIScrollViewContent:SetCellInvisibleCallBack(function_) end

---@param index integer
---@param width integer
function UIScrollViewContent:SetCellWidth(index, width) end

---Called when items may have moved to other cells.
---@param function_ function?
function UIScrollViewContent:SetClipMoveCallBack(function_) end

---@param function_ function?
function UIScrollViewContent:SetMoveStopCallBack(function_) end

---Shifts the whole list along its axis and scrolls it to its start.
---@param offset number
function UIScrollViewContent:SetOffset(offset) end

function UIScrollViewContent:UpdateAll() end

---@param index integer
function UIScrollViewContent:UpdateCellIndex(index) end

---A virtualised list that is cached in a render texture. Its items lie far off screen, a camera renders the visible part, and a texture widget shows the result. The camera runs only when something changes, so an idle list costs one quad.
---@class UIScrollViewSystem : ScriptBehaviour
---@field CellCount integer A new count takes effect in the next frame or with the next scroll call.
---@field ClipRange Rect Read-only. The viewport's rectangle in world space.
---@field NowPage number The scroll offset in pages (viewport lengths).
---@field ReduceAcce number Scales the duration of the inertial movement.
---@field autoDock boolean The list snaps to the start of a cell.
---@field cellDefaultSize Vector2
---@field checkType UIScrollViewSystem.CheckType
---@field depth integer
---@field justFrameCount integer For this many frames after creation, the list scrolls without animation and creates only visible items.
---@field maxMoveDistance number
---@field maxScrollTime number
---@field minScrollTime number
---@field movement UIScrollViewSystem.Movement
---@field movementType UIScrollViewSystem.MovemenType Whether the content can be dragged beyond its ends.
---@field pageInRange integer Cells get an item within this many pages of the viewport, and release it beyond UIScrollViewSystem.pageOutRange.
---@field pageOutRange integer
---@field refPanel UIPanel? The panel whose changes invalidate the render texture.
---@field rtCacheBackoffSectionNum integer
---@field rtCacheBackoffTime number
---@field rtCacheEnabled boolean When false, the list neither enables nor disables its camera.
---@field rtCacheFirstDelay number
---@field scrollTweenType TweenType
---@field targetTexture UITexture? The widget that shows the list. Another widget of the same size may replace it.
---@field templateObj GameObject? The item template. An object without a widget is ignored.
UIScrollViewSystem = {}

---@param parent GameObject?
---@param v_size Vector2
---@param c_size Vector2
---@param c_num integer
---@param moveMent UIScrollViewSystem.Movement
---@param templateObj GameObject?
---@param updateFunc function?
---@param dic string? The components of each item that callbacks get: "name|type:name|type".
---@param cameraOrthographicSize number The orthographic size of the UI camera.
---@return UIScrollViewSystem
function UIScrollViewSystem.Create(parent, v_size, c_size, c_num, moveMent, templateObj, updateFunc, dic, cameraOrthographicSize) end

---Afterwards the list scrolls to its nearer end.
---@param index integer
function UIScrollViewSystem:DeleteCell(index) end

---@param stillCallBack boolean Runs the move-stop callback.
function UIScrollViewSystem:ForceToStop(stillCallBack) end

---@return integer
function UIScrollViewSystem:GetFirstCellIndex() end

---@overload fun(self: UIScrollViewSystem, index: integer, force: boolean)
---@param index integer
function UIScrollViewSystem:MoveTo(index) end

---@overload fun(self: UIScrollViewSystem, force: boolean)
function UIScrollViewSystem:MoveToMax() end

---@overload fun(self: UIScrollViewSystem, force: boolean)
function UIScrollViewSystem:MoveToMin() end

---Fades the list out towards its edges, over these fractions of its height and width.
---@param top number
---@param down number
---@param left number
---@param right number
function UIScrollViewSystem:OpenBorderTransparent(top, down, left, right) end

function UIScrollViewSystem:Refresh() end

---@param count integer
function UIScrollViewSystem:ResetCellNum(count) end

function UIScrollViewSystem:ScrollNext() end

function UIScrollViewSystem:ScrollPrevious() end

---@param index integer
---@param height integer
function UIScrollViewSystem:SetCellHeight(index, height) end

---Called with the item that a cell releases.
---@param function_ function?
function UIScrollViewSystem:SetCellInvisibleCallBack(function_) end

---@param index integer
---@param width integer
function UIScrollViewSystem:SetCellWidth(index, width) end

---Called when items may have moved to other cells.
---@param function_ function?
function UIScrollViewSystem:SetClipMoveCallBack(function_) end

---Adds to the components of each item that callbacks get.
---@param dic string?
function UIScrollViewSystem:SetDictionary(dic) end

---@param function_ function?
function UIScrollViewSystem:SetMoveStopCallBack(function_) end

---Called with the offset at which the viewport will stop; positive is up or right.
---@param function_ function?
function UIScrollViewSystem:SetOnReleaseCallBack(function_) end

---Called in each frame of an animated move.
---@param function_ function?
function UIScrollViewSystem:SetOnScrollCallBack(function_) end

function UIScrollViewSystem:UpdateAll() end

---Called once per frame, after the scripts' update.
function UIScrollViewSystem.UpdateAllScrollView() end

---@param index integer
function UIScrollViewSystem:UpdateCellIndex(index) end

---A progress bar that the player sets by pressing its track, dragging its thumb or using the arrow keys.
---@class UISlider : UIProgressBar
---@field isColliderEnabled boolean Read-only.
UISlider = {}

---@param delta Vector2
function UISlider:OnPan(delta) end

---Makes a slider control the volume of UI sounds.
---@class UISoundVolume : ScriptBehaviour
UISoundVolume = {}

---Shows one sprite of an atlas. Both are given by name, and the game loads the atlas.
---@class UISprite : UIBasicSprite
---@field AtlasName string
---@field Gray boolean
---@field PerfectAfterLoad boolean Resizes to the sprite's native size when the atlas has loaded.
---@field atlas UIAtlas?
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
---@field resLoadCallback function? Called when the atlas has loaded.
---@field spriteName string
UISprite = {}

---Releases the atlas.
function UISprite:Clear() end

---Takes a pooled sprite if there is one, and gives it a depth above the parent's other widgets.
---@overload fun(name: string, parent: GameObject?): UISprite
---@overload fun(name: string, parent: GameObject?, atlas: string, sprite: string): UISprite?
---@param parent GameObject?
---@return UISprite
function UISprite.Create(parent) end

---Without a name, the atlas's first sprite is used.
---@return UISpriteData?
function UISprite:GetAtlasSprite() end

function UISprite:MakePixelPerfect() end

---A frame animation of the atlas's sprites whose names have a common prefix.
---@class UISpriteAnimation : ScriptBehaviour
---@field frames integer Read-only.
---@field framesPerSecond integer
---@field isPlaying boolean Read-only.
---@field loop boolean
---@field namePrefix string
UISpriteAnimation = {}

function UISpriteAnimation:Pause() end

function UISpriteAnimation:Play() end

---Sorted by name.
function UISpriteAnimation:RebuildSpriteList() end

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
---@field offsetX integer
---@field offsetY integer
---@field originHeight integer
---@field originWidth integer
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
---@field relativeSize Vector2
---@field runOnlyOnce boolean Stretches only at the start and when the screen is resized, not in every frame.
---@field style UIStretch.Style
---@field uiCamera Camera? Defaults to the camera that renders the object's layer.
---@field widgetContainer UIWidget? A legacy field of older layouts.
UIStretch = {}

---Arranges its children in rows and columns that are sized to their contents.
---@class UITable : UIWidgetContainer
---@field cellAlignment UIWidget.Pivot The alignment of each child in its cell.
---@field columns integer 0 keeps all in one row.
---@field direction UITable.Direction
---@field hideInactive boolean
---@field keepWithinPanel boolean
---@field onCustomSort nil|fun(x: Transform, y: Transform): integer
---@field onReposition nil|fun()
---@field padding Vector2 On each side of a child.
---@field pivot UIWidget.Pivot The point of the table that lies at the object's origin.
---@field repositionNow boolean Write-only. Schedules one UITable.Reposition for the late update, after the children's sizes have changed.
---@field sorting UITable.Sorting
UITable = {}

---@param call fun()
---@return function
function UITable.OnReposition(call) end

---@return List<Transform>
function UITable:GetChildList() end

function UITable:Init() end

function UITable:Reposition() end

---@param children Transform[]
function UITable:RepositionVariableSize(children) end

---A scrollable list of paragraphs in one label, for a chat or a log.
---@class UITextList : ScriptBehaviour
---@field isValid boolean Read-only.
---@field lineHeight number Read-only.
---@field paragraphHistory integer The number of paragraphs kept; older ones are dropped.
---@field paragraphs List<UITextList.Paragraph> Read-only.
---@field scrollBar UIProgressBar?
---@field scrollHeight integer Read-only. The number of lines that do not fit.
---@field scrollValue number 0 shows the oldest line, 1 the newest.
---@field style UITextList.Style
---@field textLabel UILabel?
UITextList = {}

---@param text string
function UITextList:Add(text) end

function UITextList:Clear() end

---Wraps all paragraphs again, after a change of the label's size or font.
function UITextList:Rebuild() end

function UITextList:UpdateVisibleText() end

---Shows a texture or a region of it. The texture is set directly, or loaded by the game from a name and path. Everything else is a setting that applies to each picture in turn.
---@class UITexture : UIBasicSprite
---@field Blur boolean
---@field Gray boolean Without a gray shader variant the texture keeps its colours.
---@field ResLoadCallback function? Called when the icon has arrived.
---@field ShaderName string An unknown name is ignored.
---@field TextureName string
---@field TexturePath string
---@field border Vector4 The nine-slice border in pixels: left, bottom, right and top.
---@field dirty boolean The icon must be requested.
---@field drawingDimensions Vector4 Read-only.
---@field dynamicAtlas DynamicAtlas? The atlas of the widget's icon. Clearing it has the effect of clearing UITexture.useDynamicAtlas.
---@field fixedAspect boolean Keeps the picture's aspect ratio by letterboxing.
---@field isDynamic boolean Read-only. The icon is packed into the dynamic atlas at run time.
---@field iterations integer
---@field lossless boolean Decodes the icon with full colour depth.
---@field mShaderName string The name by which the shader was chosen.
---@field mainTexture Texture?
---@field power integer The blurred picture is downsampled by 2 to this power.
---@field premultipliedAlpha boolean Read-only.
---@field radius number
---@field useDynamicAtlas boolean The texture is a dynamic atlas, and the icon a region of it. Clearing it shows the whole atlas.
---@field uvRect Rect The part of the picture that is shown, 0 to 1. Outside of that it repeats.
UITexture = {}

---Names the icon to show, and empties the widget until it arrives.
---@param name string
---@param path string
function UITexture:ChangeSprite(name, path) end

---Takes a pooled widget or creates one, and gives it a depth above the parent's other widgets.
---The width and height arguments are ignored.
---@overload fun(textureName: string, parent: GameObject?, texturePath: string): UITexture
---@overload fun(name: string, parent: GameObject?, texturePath: string, width: integer, height: integer): UITexture
---@param parent GameObject?
---@return UITexture
function UITexture.Create(parent) end

function UITexture:MakePixelPerfect() end

---@param tex Texture?
function UITexture:SetMainTexAndForceUpdate(tex) end

---@param width integer
---@param height integer
function UITexture:SetSize(width, height) end

---@param tex Texture?
function UITexture:SetTexture(tex) end

---A check box, or a radio button if it has a group.
---@class UIToggle : UIWidgetContainer
---@field activeAnimation Animation? Played forward when the toggle turns on, and in reverse when it turns off.
---@field activeSprite UIWidget? Visible while the toggle is on.
---@field animator Animator? Plays in place of UIToggle.activeAnimation.
---@field checkAnimation Animation?
---@field checkSprite UISprite?
---@field current UIToggle? The one whose callbacks are running.
---@field eventReceiver GameObject?
---@field functionName string
---@field group integer 0 for no group.
---@field instantTween boolean The sprite appears without a fade.
---@field isChecked boolean
---@field isColliderEnabled boolean Read-only.
---@field list BetterList_UIToggle Read-only. The enabled toggles.
---@field onChange List<EventDelegate>|EventDelegate[]
---@field onValueChange function? Called with the new state, before UIToggle.onChange. The toggle owns the reference.
---@field optionCanBeNone boolean Allows all toggles of the group to be off.
---@field startsActive boolean Follows the state, so that a copy starts with it.
---@field startsChecked boolean
---@field validator nil|fun(choice: boolean): boolean?
---@field value boolean
UIToggle = {}

---@param call fun(choice: boolean): boolean?
---@return function
function UIToggle.Validate(call) end

---@param group integer
---@return UIToggle?
function UIToggle.GetActiveToggle(group) end

---@param state boolean
function UIToggle:Set(state) end

---The tooltip next to the pointer, controlled through the static UITooltip.Show and UITooltip.Hide.
---@class UITooltip : ScriptBehaviour
---@field appearSpeed number
---@field background UISprite?
---@field isVisible boolean Read-only.
---@field scalingTransitions boolean Scales down to its size while it fades in.
---@field text UILabel?
---@field uiCamera Camera?
UITooltip = {}

function UITooltip.Hide() end

---@param alpha number
function UITooltip:SetAlpha(alpha) end

---@param words string?
function UITooltip:SetText(words) end

---On the last one that was enabled. While none is, the last one that was disabled shows the text when it is enabled again.
---@param text string? An empty text hides it.
function UITooltip.Show(text) end

---@param text string?
function UITooltip.ShowText(text) end

---Animates one value of a scene object. A factor runs from 0 to 1 in UITweener.duration seconds, or back when played in reverse; an easing function or a curve shapes it, and the subclass applies the result. All enabled tweeners are ticked together, once per frame.
---@class UITweener : ScriptBehaviour
---@field amountPerDelta number Read-only. The signed change of the factor per second.
---@field animationCurve Curve?
---@field callWhenFinished string?
---@field current UITweener? The tweener whose UITweener.onFinished list is running.
---@field delay number
---@field direction AnimationOrTween.Direction Read-only.
---@field duration number
---@field eventReceiver GameObject?
---@field ignoreTimeScale boolean Uses unscaled time, so it runs while the game is slowed down or paused.
---@field method TweenType With None, UITweener.animationCurve is used.
---@field onFinished List<EventDelegate>?|EventDelegate[]?
---@field onFinishedCallBack function? The script's completion callback, called without arguments. The tweener owns the reference.
---@field onfinishedCallBack nil|fun(forward: boolean) Called last, each time the tween finishes.
---@field onfinishedDelegate nil|fun() Called once per play, right after the script function.
---@field style UITweener.Style
---@field tweenFactor number
---@field tweenGroup integer Distinguishes several tweeners of one type on an object.
UITweener = {}

---@param call fun(forward: boolean)
---@return function
function UITweener.OnFinishedCallBack(call) end

---@overload fun(self: UITweener, listener: EventDelegate)
---@param callback fun()
function UITweener:AddOnFinished(callback) end

---@overload fun(self: UITweener, forward: boolean)
function UITweener:Play() end

function UITweener:PlayForward() end

function UITweener:PlayReverse() end

---@param listener EventDelegate
function UITweener:RemoveOnFinished(listener) end

---Rewinds to the start of the play direction.
function UITweener:ResetToBeginning() end

---@param factor number
---@param isFinished boolean
function UITweener:Sample(factor, isFinished) end

function UITweener:SetEndToCurrentValue() end

---@overload fun(self: UITweener, listener: EventDelegate)
---@param callback fun()
function UITweener:SetOnFinished(callback) end

function UITweener:SetStartToCurrentValue() end

---Reverses the direction; at factor 0 it plays forward.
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
---@field LogicTag integer A free tag for scripts.
---@field OnDrawCallback function? Called with the widget whenever it changes its draw call.
---@field alpha number
---@field aspectRatio number Width divided by height.
---@field autoResizeBoxCollider boolean
---@field border Vector4 The nine-slice border: left, bottom, right, top.
---@field color Color
---@field depth integer The draw order within the panel, -999 to 950.
---@field drawCall UIDrawCall? Changing it marks both the old and the new draw call dirty.
---@field drawRegion Vector4 The part of the rectangle that is drawn: left, bottom, right, top, each 0 to 1.
---@field drawingDimensions Vector4 Read-only. Left, bottom, right and top of what is drawn, in local space.
---@field hasBoxCollider boolean Read-only.
---@field height integer
---@field hideIfOffScreen boolean Culled outside the view or clip region of its panels, even where they do not clip.
---@field hitCheck nil|fun(worldPosition: Vector3): boolean?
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
---@field sizeofThreeDElement number The height of a billboard widget, as a fraction of the screen height.
---@field useSpecialMatrix boolean
---@field width integer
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

---@param call fun(widget: UIWidget, bufferOffset: integer, verts: List<Vector3>, uvs: List<Vector2>, cols: List<Color32>)
---@return function
function UIWidget.OnPostFillCallback(call) end

---@param call fun(visible: boolean)
---@return function
function UIWidget.OnVisibleChange(call) end

---Gives it a depth above all other widgets of the panel. If it is already on top it keeps its depth, since the depth range is limited.
function UIWidget:BringtoFront() end

---@param parent GameObject?
---@return UIWidget
function UIWidget.Create(parent) end

---@param relativeTo Transform?
---@return Array<Vector3>
function UIWidget:GetSides(relativeTo) end

---Snaps to whole pixels. Subclasses also take the native size of their texture or text.
function UIWidget:MakePixelPerfect() end

---Schedules a rebuild of the geometry.
function UIWidget:MarkAsChanged() end

function UIWidget:ParentHasChanged() end

---@param t Transform?
---@param threeMode boolean
function UIWidget:SetFollowTarget(t, threeMode) end

---In the parent's space. Anchored sides keep their targets and adjust their offsets.
---@param x number
---@param y number
---@param width number
---@param height number
function UIWidget:SetRect(x, y, width, height) end

---The base class of controls that are composed of several widgets.
---@class UIWidgetContainer : ScriptBehaviour
UIWidgetContainer = {}

---An endless list from a few items: an item that leaves the viewport on one side is moved to the other and refilled. There must be more items than the viewport shows, all of the same size.
---@class UIWrapContent : ScriptBehaviour
---@field cullContent boolean Deactivates items outside the viewport.
---@field itemSize integer
---@field maxIndex integer The index range of the list. It is endless while both are equal.
---@field minIndex integer The index range of the list. It is endless while both are equal.
---@field onInitializeItem nil|fun(go: GameObject, wrapIndex: integer, realIndex: integer)
UIWrapContent = {}

---@param call fun(go: GameObject, wrapIndex: integer, realIndex: integer)
---@return function
function UIWrapContent.OnInitializeItem(call) end

---@return boolean
function UIWrapContent:CacheScrollView() end

function UIWrapContent:ResetChildPositions() end

function UIWrapContent:SortAlphabetically() end

---Sorts the children by their position along the scroll axis.
function UIWrapContent:SortBasedOnScrollMovement() end

---@param item Transform
---@param index integer
function UIWrapContent:UpdateItem(item, index) end

function UIWrapContent:WrapContent() end

---The API of the loading view's script: the view's bundle with its objects, textures and shaders, the player's answers, and a few helpers from classes that are not registered with Lua yet.
---@class UpdateRes : Object
---@field confirmCallback nil|fun(obj: boolean) Waits for the player's answer.
---@field root GameObject? Read-only. The first UI root.
UpdateRes = {}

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

---A clone of the template of that name.
---@param name string
---@return GameObject?
function UpdateRes.LoadGameObject(name) end

---Opens the view's bundle. Its shaders are available before the game's are loaded.
function UpdateRes.LoadRes() end

---@param name string
---@return Texture?
function UpdateRes.LoadTexture(name) end

---@param name string
---@return Texture?
function UpdateRes.LoadTextureFromPng(name) end

---@return UpdateRes
function UpdateRes.New() end

---@param name string
---@param loop boolean
---@param volume number
function UpdateRes.PlayBGMusic(name, loop, volume) end

---Reads a bundle that holds a single texture of the same name.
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
---@param r number
---@param g number
---@param b number
function UpdateRes.SetColor(widget, r, g, b) end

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

---Runs the view's self-test.
function UpdateRes.TestLoadingPanel() end

---Unloads the bundle; assets loaded from it stay valid.
function UpdateRes.UnloadRes() end

---The host's native dialog, with a link to the new client.
---@param title string
---@param message string
---@param confirm string
---@param cancel string
function UpdateRes.popUpdateAlertView(title, message, confirm, cancel) end

---Image upload and download for scripts. Each request calls its callback once: with true, or with false and the reason. Transfers and encoding run in the background. Relative paths are below the writable folder.
---@class UploadFile : Object
UploadFile = {}

---@return UploadFile
function UploadFile.New() end

---Setting a parameter again keeps its position.
---@param key string?
---@param value string?
function UploadFile:SetParams(key, value) end

---Saves the image as JPEG, whatever its original format.
---@param url string
---@param callback function?
---@param path string
function UploadFile:StartDownLoadFile(url, callback, path) end

---@param url string
---@param callback function?
---@param path string
function UploadFile:StartDownLoadPngFile(url, callback, path) end

---The callback also gets the server's reply. A missing file is only logged.
---@param url string
---@param path string
---@param callback function?
function UploadFile:StartUploadFile(url, path, callback) end

---General helpers for scripts. This file maps resource names to paths; the rules are in Locations.
---@class Util : Object
---@field DelayUnloadFrameConnt integer Frames that a bundle waits here beyond those of CommonConst.BundleDelayUnLoadFrame.
---@field IsFullPackage boolean Read-only.
---@field debugUILog boolean Verbose logging of the user interface.
---@field lua_key_path string The path of the file with the script archives' key seed.
---@field m_Platform string The platform folder's name as scripts set it; empty means "android".
---@field m_android_loadfromfile_path string
---@field m_data_path string
---@field m_lua_script_path string
---@field m_persistent_data_path string
---@field m_streaming_assets_path string
---@field m_temporary_cache_path string
---@field sound_path string
Util = {}

---Adds a sprite to the child if it has none.
---@param target GameObject?
---@param name string
---@return UISprite?
function Util.AddSlicedSpriteComponent(target, name) end

function Util.ClearLuaPak() end

function Util.ClearUrlCache() end

function Util.DoGCCollect() end

---@param text string
function Util.DoLuaString(text) end

function Util.DoUnloadUnusedAssets() end

function Util.EnableRemoteDebug() end

---The bundle of that name inside the platform's folder.
---@param resName string
---@return string
function Util.GetAssetPath(resName) end

---The battery charge in percent, from the system's last battery broadcast.
---@return number
function Util.GetBatteryLevel() end

---@param url string
---@return string
function Util.GetCachePath(url) end

---The first object of exactly that name, depth first, beginning with the object itself.
---@param target GameObject?
---@param name string?
---@param includeSelf boolean
---@return GameObject?
function Util.GetChild(target, name, includeSelf) end

---@param target GameObject?
---@param name string
---@return UIButton?
function Util.GetChildUIButton(target, name) end

---@param target GameObject?
---@param name string
---@return UILabel?
function Util.GetChildUILabel(target, name) end

---@param target GameObject?
---@param name string
---@return UISprite?
function Util.GetChildUISprite(target, name) end

---Gets components from pairs of a child name and a component type name. Returns an empty array if any is missing.
---@param target GameObject?
---@param pairs any[]
---@return Array<Component>
function Util.GetControl(target, pairs) end

---The diagonal in inches.
---@return number
function Util.GetDeviceScreenSize() end

---@param url string
---@return string
function Util.GetDownReadOnlyPath(url) end

---@param url string
---@return string
function Util.GetDownStreamPath(url) end

---@param url string
---@return string
function Util.GetDownWritablePath(url) end

---Always uses the server's current version; version is ignored.
---@param url string
---@param version integer
---@param useBakUrl boolean
---@return string
function Util.GetHTTPDownloadPath(url, version, useBakUrl) end

---@return Vector2
function Util.GetLastTouchPosition() end

---@return Vector3
function Util.GetLastWorldPosition() end

---@return integer
function Util.GetLuaNullObjectCount() end

---@return integer
function Util.GetLuaObjectCount() end

---The device's available memory, in megabytes.
---@return number
function Util.GetMemoryVail() end

---@return string
function Util.GetOsType() end

---@return string
function Util.GetPlatForm() end

---Loads a texture from a packaged bundle.
---@param path string
---@param key string
---@return Texture?
function Util.GetPlatformBundleTexture(path, key) end

---@param url string
---@return string
function Util.GetReadOnlyPath(url) end

---@param url string
---@return string
function Util.GetReadOnlyPathForLoadFromFile(url) end

---@param url string
---@return string
function Util.GetReadablePath(url) end

---@param url string
---@return string
function Util.GetReadablePathForLoadFromFile(url) end

---@return integer
function Util.GetSDCardAvailaleSize() end

---Pixels.
---@param w any A placeholder for a further result.
---@param h any A placeholder for a further result.
---@return number w
---@return number h
function Util.GetScreenSize(w, h) end

---The call chain, outermost first, as in Outer()->Inner().
---@return string
function Util.GetStackTraceModelName() end

---@param t Transform
---@param x any A placeholder for a further result.
---@param y any A placeholder for a further result.
---@param z any A placeholder for a further result.
---@return number x
---@return number y
---@return number z
function Util.GetTransformEulerAngles(t, x, y, z) end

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

---@param t Transform
---@param x any A placeholder for a further result.
---@param y any A placeholder for a further result.
---@param z any A placeholder for a further result.
---@return number x
---@return number y
---@return number z
function Util.GetTransformPos(t, x, y, z) end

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

---@param url string
---@return string
function Util.GetWritablePath(url) end

---@param flag boolean
---@param content string
---@param ... any
function Util.Iflog(flag, content, ...) end

---@param name string
---@return boolean
function Util.IsFunExist(name) end

---Whether there is a Lua function at a dotted path.
---@param name string
---@return boolean
function Util.IsFunctionExist(name) end

---Whether a class has a public method, field or property of that name. Throws for an overloaded method.
---@param type Type
---@param member string?
---@return boolean
function Util.IsMemExist(type, member) end

---Shows a video on a new widget under the parent. When the player is prepared, the callback receives the widget and the player, and must start playback. The error callback receives the error message.
---@param video string
---@param parent GameObject
---@param callback function?
---@param errorCallback? function?
function Util.LoadVideo(video, parent, callback, errorCallback) end

---The path of a script inside the archives; empty if they do not contain it.
---@param name string
---@return string
function Util.LuaPath(name) end

---@param buffer string
---@return string
function Util.MD5Buffer(buffer) end

---@param stream any
---@return string
function Util.MD5Stream(stream) end

---@param file string
---@return string
function Util.Md5file(file) end

---@return Util
function Util.New() end

---@param path string
---@return string
function Util.NormalizePath(path) end

---Always true: scripts see a destroyed object as nil.
---@param obj any
---@return boolean
function Util.ObjectIsExisted(obj) end

---@overload fun(flag: boolean)
function Util.PauseEditor() end

---Returns 1 and the hit point for a hit on the mask's layers; otherwise 0 and (0, 0, 0).
---@param x1 number
---@param y1 number
---@param z1 number
---@param x2 number
---@param y2 number
---@param z2 number
---@param distance number
---@param layer integer
---@param px any A placeholder for a further result.
---@param py any A placeholder for a further result.
---@param pz any A placeholder for a further result.
---@return integer
---@return number px
---@return number py
---@return number pz
function Util.PhysicRaycast(x1, y1, z1, x2, y2, z2, distance, layer, px, py, pz) end

function Util.PrintLuaObject() end

---@param width integer
---@param height integer
function Util.SetGameScreenSize(width, height) end

---Sets the layer of the object and everything below it, active or not.
---@param target GameObject?
---@param layer integer
function Util.SetObjectAndChildrenLayer(target, layer) end

---@param level integer
function Util.SetPlayerLevel(level) end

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

---@param t Transform
---@param x number
---@param y number
---@param z number
function Util.SetTransformPos(t, x, y, z) end

---@param t Transform
---@param x number
---@param y number
---@param z number
---@param w number
function Util.SetTransformRotation(t, x, y, z, w) end

---Turns logging of pressed widgets on or off.
---@param on boolean
function Util.SetUICameraDebug(on) end

---@return string
function Util.StackTrace() end

---@param path string
---@return string
function Util.StripFirstSplash(path) end

function Util.Upgrade() end

---@return integer
function Util.getEnctyptSeed() end

---Plays a video file into a render texture, and its sound through an audio source. Playback starts with VideoPlayer.Play; to start without a delay, call VideoPlayer.Prepare and wait for VideoPlayer.Prepared.
---@class VideoPlayer : ScriptBehaviour
---@field File string
---@field Height integer Read-only.
---@field IsPrepared boolean Read-only.
---@field Length number Read-only. Seconds, known once the video is prepared.
---@field Playing boolean Read-only.
---@field Position number Read-only.
---@field Sound AudioSource? Without one the video is silent.
---@field Target RenderTexture?
---@field Width integer Read-only.
Video.VideoPlayer = {}

function Video.VideoPlayer:Pause() end

---Starts, or resumes after a pause.
function Video.VideoPlayer:Play() end

---Opens the file in the background.
function Video.VideoPlayer:Prepare() end

---Closes the file. The target keeps the last frame.
function Video.VideoPlayer:Stop() end

---Plays videos from the writable folder full screen, through the host. The package's own video is first copied there.
---@class VideoManager : Singleton_VideoManager
---@field mLoop boolean
---@field mPlayRate number
---@field mVolume integer
VideoManager = {}

function VideoManager:Clear() end

---@param flag boolean
function VideoManager:Pause(flag) end

---Runs the start and end callbacks immediately, then makes the host play the video. The game continues afterwards.
---@param parent GameObject?
---@param videoPath string Relative to the writable folder.
---@param openListen function?
---@param reachedListen function?
---@param encounteredErrorListen function?
function VideoManager:StartPlayVideo(parent, videoPath, openListen, reachedListen, encounteredErrorListen) end

---Does nothing: the host's video ends by itself, or when the player skips it.
function VideoManager:StopPlayVideo() end

---A script's description of one look: parts on a skeleton with an animation bundle, or one whole-object template. It loads nothing. Descriptions with equal template keys share one template.
---@class VisualPropertyInfo : Object
VisualPropertyInfo = {}

---@param anims string[]?
function VisualPropertyInfo.AddMustPreLoadAnims(anims) end

---Only the first list given for an animation bundle is kept.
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
---@param partName string
---@param meshName string?
---@param materialName string?
function VisualPropertyInfo:addPartElement(partName, meshName, materialName) end

---The union of the description's own preloads, its animation bundle's and the global ones. The first call caches the result.
---@return List<string>
function VisualPropertyInfo:getPreloadAnims() end

---@return boolean
function VisualPropertyInfo:getRapidCreate() end

---@return boolean
function VisualPropertyInfo:getUseAbsolutePath() end

---@param boneName string?
---@param animName string?
function VisualPropertyInfo:setBoneAndAnim(boneName, animName) end

---@param boneName string?
function VisualPropertyInfo:setBoneName(boneName) end

---Split clips that must be loaded before the model is shown.
---@param anims string[]?
function VisualPropertyInfo:setPreLoadAnims(anims) end

---@param prefabName string?
function VisualPropertyInfo:setPrefabName(prefabName) end

---The model loads at a higher priority and is assembled in one frame.
---@param flag boolean
function VisualPropertyInfo:setRapidCreate(flag) end

---Asset names are paths below the bundle folder, not names in the folder of the entity type.
---@param flag boolean
function VisualPropertyInfo:setUseAbsolutePath(flag) end

---The times of the last opening of one window layout, stage by stage, in seconds.
---@class WindowMarker : Object
---@field recording boolean
---@field recordingDetail boolean
WindowMarker = {}

---@param layoutName string
function WindowMarker.AddWhiteList(layoutName) end

---Writes all markers to "ProfilerReporter.json".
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

---Makes the folder that will hold a file of the writable folder, and every missing one above it.
---@param file string
---@return boolean
function YDevice:CreateDictionary(file) end

---@return integer
function YDevice:GetBatteryLevel() end

---Redeclared for scripts: the loading view runs before the base class is registered.
---The existing instance for index 0; null if there is none yet, and for any other index.
---@overload fun(i: integer): YDevice?
---@return YDevice
function YDevice.GetInstance() end

---@return integer
function YDevice:GetLocalResVersion() end

---@return string?
function YDevice:GetManufacturer() end

---@return string?
function YDevice:GetPackageName() end

---@return string
function YDevice:GetPlatForm() end

---@return integer
function YDevice:GetResLevel() end

---@return string?
function YDevice:GetTextFormClipBoard() end

---@return integer
function YDevice:GetUsedMemory() end

---@param fileName string
---@return boolean
function YDevice:IsFileExist(fileName) end

---Whether this is an iOS device with at most 512 MB of memory. The result is cached.
---@return boolean
function YDevice:IsIos512M() end

---@param url string
function YDevice:OpenBowser(url) end

---Plays a video full screen; the game continues afterwards. The path is absolute or relative to the package.
---@param path string
---@param bgColor Color
---@param controlMode integer
---@param scalingMode integer
function YDevice:PlayMovie(path, bgColor, controlMode, scalingMode) end

function YDevice:PostNetProfilerData() end

---@param url string
function YDevice:PostProfilerData(url) end

---@param platUserName string
function YDevice:PostUploadLog(platUserName) end

---@param fileName string
function YDevice:UpdateLibrary(fileName) end

function YDevice:Vibrate() end

---Does nothing: this platform has no vibration types.
---@param type integer
function YDevice:VibrateV(type) end

---@return string
function YDevice:getCachePath() end

---@return integer
function YDevice:getDPI() end

---@return string?
function YDevice:getDeviceId() end

---@return string
function YDevice:getDeviceModel() end

---@return string
function YDevice:getDeviceSystemInfo() end

---The saved language, or else the device's; mapped to the game's code if the map has one.
---@return string
function YDevice:getLocalLanguage() end

---@return string?
function YDevice:getMacAddress() end

---@return number
function YDevice:getNativeHeapAllocateSize() end

---@return number
function YDevice:getNativeHeapFreeSize() end

---@return number
function YDevice:getNativeHeapSize() end

---@return number
function YDevice:getScreenInches() end

---@return Vector2
function YDevice:getScreenPhysicsSize() end

---@return Vector2
function YDevice:getScreenSize() end

---@return string?
function YDevice:getSdkVersion() end

---@return string?
function YDevice:getStaticDeviceid() end

---The device's language, as a one-word English name.
---@return string
function YDevice:getSystemLanguage() end

---@return YDevice.Platform
function YDevice:getTargetPlatform() end

---@param url string
---@return string
function YDevice:getWriteablePath(url) end

---@return boolean
function YDevice:is2GConnected() end

---@return boolean
function YDevice:is3GConnected() end

---@return boolean
function YDevice:is4GConnected() end

---@return boolean
function YDevice:isWifiConnected() end

---@param url string
function YDevice:jumpToLink(url) end

function YDevice:restartApp() end

---@param lang string
function YDevice:saveLanguage(lang) end

---The scripts' access to music and sounds, which are played by name, each from its own bundle. A name is a path relative to the sound folder.
---@class soundManager : Singleton_soundManager
soundManager = {}

---The clips of this folder stay in memory.
---@param folder string
function soundManager:AddCacheType(folder) end

function soundManager:CleanAll3DSound() end

---@param folder string
function soundManager:DeleteCache(folder) end

function soundManager:PauseAllSound() end

function soundManager:PauseBGMusic() end

---@param index integer
function soundManager:PauseSound(index) end

---The sound lasts until soundManager.CleanAll3DSound or a scene change.
---@param clipName string
---@param x number
---@param y number
---@param z number
---@param maxDistance number The distance beyond which the sound is inaudible.
---@param minDistance number The distance within which it has full volume.
---@param interval? number Seconds of silence between repeats; 0 loops the sound.
function soundManager:Play3DSound(clipName, x, y, z, maxDistance, minDistance, interval) end

---@param name string?
---@param loop boolean
---@param volume number
function soundManager:PlayBGMusic(name, loop, volume) end

---@param audioname string?
---@param loop boolean
---@param volume number
---@param index integer The channel to use, even if it is busy: 0 to 9. Any other index picks a free one.
---@param speed? number The playback speed, which also changes the pitch.
function soundManager:PlaySound(audioname, loop, volume, index, speed) end

---Resumes paused sounds. Stopped effects stay stopped, but stopped music restarts.
function soundManager:ResumeAllSound() end

---Restarts the music if it was not paused.
function soundManager:ResumeBGMusic() end

---Also applies to the music that is playing or loading.
---@param volume number
function soundManager:SetBGMusicVolume(volume) end

---Also applies to sounds that are already playing or loading.
---@param volume number
function soundManager:SetSoundVolume(volume) end

function soundManager:StopAllSound() end

---Paused music can still be resumed, unlike after soundManager.StopBgMusic.
function soundManager:StopBGMusic() end

function soundManager:StopBgMusic() end

---@param index integer
function soundManager:StopSound(index) end

---Switching music back on restarts the track.
---@param on boolean
function soundManager:SwitchMusic(on) end

---@param on boolean
function soundManager:SwitchSound(on) end

function soundManager:UnLoadMusic() end

function soundManager:UnLoadSoundCache() end

---A clip with a reference count, for scripts that manage their own cache.
---@class soundManager.ClipData : Object
---@field mClip AudioClip?
---@field mLastTime number
---@field mRefCount integer
soundManager.ClipData = {}

function soundManager.ClipData:Destroy() end

---@param clip AudioClip?
---@param refCount integer
---@param lastTime number
---@return soundManager.ClipData
function soundManager.ClipData.New(clip, refCount, lastTime) end

EbonEngine.Texture2D = EbonEngine.Texture

-- Classes without a name in Lua: scripts only meet their objects.

do
---A snapshot of an Animator state. The normalized time is 1 at the end of the clip and keeps growing in a loop.
---@class AnimatorStateInfo : Object
---@field Length number Read-only.
---@field Loops boolean Read-only.
---@field Name string Read-only.
---@field NormalizedTime number Read-only.
local class = {}
end

do
---An open .ebon3d file. It references its assets weakly: an asset in use outlives the bundle, and an unused one is freed, with its GPU resources, by the next AssetBundle.CollectUnused. One file may be open several times.
---@class AssetBundle : EngineObject
---@field Dependencies Array<string> Read-only. The names of the bundles that this one references directly.
---@field Entries List<AssetEntry> Read-only.
---@field Main EngineObject? Read-only. The bundle's first asset; null for an empty bundle.
---@field ScenePaths Array<string> Read-only. Empty for a bundle without scenes.
local class = {}

---Closes the file, and destroys the loaded assets unless they are to be kept.
---@param keepLoaded boolean
function class:Close(keepLoaded) end

---Starts freeing unreferenced assets, without blocking. EngineObject.DestroyNow frees a single asset immediately; its bundle loads it again on the next request.
function class.CollectUnused() end

---@param name string
---@return boolean
function class:Contains(name) end

---The first asset of that name and type, or null. It is loaded by the first call and then shared.
---@overload fun(self: AssetBundle, name: string): EngineObject?
---@param name string
---@param type Type
---@return EngineObject?
function class:Load(name, type) end

---@return Array<EngineObject>
function class:LoadAll() end

---@return Request_
function class:LoadAllInBackground() end

---@param name string
---@param type Type
---@return Request_EngineObject
function class:LoadInBackground(name, type) end

---Throws InvalidDataException, naming file and cause, when the contents are damaged.
---@overload fun(file: string, source: string): AssetBundle
---@param path string
---@return AssetBundle
function class.Open(path) end

---@overload fun(file: string, source: string): Request_AssetBundle
---@overload fun(path: string, decipher: fun(): string?): Request_AssetBundle
---@param path string
---@return Request_AssetBundle
function class.OpenInBackground(path) end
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

function class:Clear() end

---The thin space is derived from the space.
---@param ch integer
---@return boolean
function class:ExistChar(ch) end

---@overload fun(self: BMFont, index: integer, createIfMissing: boolean): BMGlyph?
---@param index integer
---@return BMGlyph?
function class:GetGlyph(index) end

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
---@field channel integer
---@field fontChannel integer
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

---@param previousChar integer
---@param amount integer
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

function class:MarkAsChanged() end

---Looks up the sprite. False when the atlas does not have it.
---@param atlas UIAtlas?
---@return boolean
function class:Validate(atlas) end
end

do
---A growable list that exposes its buffer, of which the first BetterList.size elements are valid. It grows in fixed steps, so that the buffers of all widgets have a few recurring lengths and can be pooled.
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

---@return any
function class:GetEnumerator() end

---@param item UICamera
---@return integer
function class:IndexOf(item) end

---@param index integer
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
---A growable list that exposes its buffer, of which the first BetterList.size elements are valid. It grows in fixed steps, so that the buffers of all widgets have a few recurring lengths and can be pooled.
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

---@return any
function class:GetEnumerator() end

---@param item UIKeyNavigation
---@return integer
function class:IndexOf(item) end

---@param index integer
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
---A growable list that exposes its buffer, of which the first BetterList.size elements are valid. It grows in fixed steps, so that the buffers of all widgets have a few recurring lengths and can be pooled.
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

---@return any
function class:GetEnumerator() end

---@param item UIScrollView
---@return integer
function class:IndexOf(item) end

---@param index integer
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
---A growable list that exposes its buffer, of which the first BetterList.size elements are valid. It grows in fixed steps, so that the buffers of all widgets have a few recurring lengths and can be pooled.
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

---@return any
function class:GetEnumerator() end

---@param item UIToggle
---@return integer
function class:IndexOf(item) end

---@param index integer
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
---The base of components that move, rotate or scale an object on hover and press.
---@class ButtonMotion : ScriptBehaviour
---@field duration number
---@field hover Vector3
---@field pressed Vector3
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

---@param flag boolean
function class:EnableEmission(flag) end

---The placeholder, until the success callback has run.
---@return GameObject?
function class:GetGameobject() end

---@return FxHideStrategy
function class:GetHideAdvanceEffect() end

---True when the effect has only a placeholder.
---@return boolean
function class:IsFxHideByPerformance() end

---@param worldPosTarget Vector3
---@param onlyParent boolean
function class:LookAtTarget(worldPosTarget, onlyParent) end

function class:Pause() end

function class:Resume() end

---Sets its heading in the world.
---@param angle number
function class:SetAbsoluteZ(angle) end

---@param hide boolean
function class:SetHideObject(hide) end

---@param layer integer
function class:SetLayer(layer) end

---@overload fun(self: EffectHandle, dstPos: Vector3, clr: Color, width: number, segmentFac: number, noiseFac: number)
---@overload fun(self: EffectHandle, dstPos: Vector3, clr: Color, startWidth: number, endWidth: number, segmentFac: number, noiseFac: number)
---@overload fun(self: EffectHandle, targetTra: Transform?, offset: Vector3)
---@overload fun(self: EffectHandle, targetTra: Transform?, offset: Vector3, clr: Color, width: number, segmentFac: number, noiseFac: number)
---@overload fun(self: EffectHandle, targetTra: Transform?, offset: Vector3, clr: Color, startWidth: number, endWidth: number, segmentFac: number, noiseFac: number)
---@param dstPos Vector3
function class:SetLightningEffect(dstPos) end

---@param scale Vector3
function class:SetLocalScaleForAllChild(scale) end

---@param nodeName string
---@param timeFactor number
---@param strength number
---@param delayTime number
---@param duration number
---@param useAlphaMask boolean
---@param noiseTexture string?
---@param maskDownSample number
---@param mainDownSample number
function class:SetMaskDistortionEffect(nodeName, timeFactor, strength, delayTime, duration, useAlphaMask, noiseTexture, maskDownSample, mainDownSample) end

---@param flag boolean
function class:SetOptimizeAnimationActive(flag) end

---@param speed number
function class:SetPlaySpeed(speed) end

---Scripts turn an effect as if the root of its source were not rotated.
---@param axis Vector3
---@param angle number
---@param relativeTo Space
function class:SetRotate(axis, angle, relativeTo) end

---Turns it about its own up axis.
---@param angle number
function class:SetRotateZ(angle) end

---Scales the object and the size of its particles.
---@param scale number
function class:SetScale(scale) end
end

do
---A serialisable callback: a component's method by name, with parameter values. At run time it may also wrap a plain delegate or a script function. Controls keep lists of these for their events.
---@class EventDelegate : Object
---@field isEnabled boolean Read-only.
---@field isValid boolean Read-only.
---@field methodName string?
---@field oneShot boolean Removed from its list after it has run.
---@field parameters Array<EventDelegate.Parameter>?|EventDelegate.Parameter[]?
---@field target Component? A delegate that is bound to a component becomes invalid when the component is destroyed.
local class = {}

---@param call fun()
---@return function
function class.Callback(call) end

---A callback that is in the list already is not added again.
---@overload fun(list: EventDelegate[]?, callback: fun(), oneShot: boolean): EventDelegate?
---@overload fun(list: EventDelegate[]?, ev: EventDelegate)
---@overload fun(list: EventDelegate[]?, ev: EventDelegate, oneShot: boolean): EventDelegate?
---@param list EventDelegate[]?
---@param callback fun()
---@return EventDelegate?
function class.Add(list, callback) end

function class:Clear() end

---False when nothing ran: the target is destroyed or has no such method.
---Runs all delegates, which may change the list. An exception is logged and does not stop the others.
---@overload fun(list: EventDelegate[]?)
---@return boolean
function class:Execute() end

---@param lf function
---@return fun()
function class.FromLuaFunction(lf) end

---@param list EventDelegate[]?
---@return boolean
function class.IsValid(list) end

---@overload fun(list: EventDelegate[]?, ev: EventDelegate): boolean
---@param list EventDelegate[]?
---@param callback fun()
---@return boolean
function class.Remove(list, callback) end

---@overload fun(self: EventDelegate, target: Component?, methodName: string?)
---@overload fun(list: EventDelegate[]?, callback: fun()): EventDelegate?
---@overload fun(list: EventDelegate[]?, del: EventDelegate)
---@param call nil|fun()
function class:Set(call) end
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
---@field callWhenFinished string?
---@field disableWhenFinished AnimationOrTween.DisableCondition
---@field eventReceiver GameObject?
---@field ifDisabledOnPlay AnimationOrTween.EnableCondition
---@field onFinished List<EventDelegate>|EventDelegate[] Run when all that was started has finished.
---@field playDirection AnimationOrTween.Direction
---@field resetOnPlay boolean Restarts on each play instead of continuing from the current time.
---@field trigger AnimationOrTween.Trigger
local class = {}

---@overload fun(self: EventPlayer, forward: boolean)
function class:Play() end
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

---Binds an object.
---@param go GameObject?
---@param destroyOldObject boolean
function class:Cast(go, destroyOldObject) end

function class:Dispose() end

---@return boolean
function class:Empty() end

---@param id integer
---@return Transform?
function class:GetBoneByID(id) end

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

---@return integer
function class:GetLayer() end

---@return Transform?
function class:GetTransform() end

---@return boolean
function class:IsActive() end

---Keeps the world scale.
---@overload fun(self: Instance, transform: Transform?, offset: Vector3)
---@param transform Transform?
function class:Parent(transform) end

---Takes on the parent's rotation and scale.
---@param transform Transform?
---@param offset Vector3
function class:ParentFixedScale(transform, offset) end

---Keeps the world rotation and the world scale.
---@param transform Transform?
---@param offset Vector3
function class:ParentReserveRotation(transform, offset) end

---Puts an object in the place of the bound one and returns the old one, undestroyed. A replacement that has a rotation of its own keeps it.
---@param go GameObject?
---@return GameObject?
function class:ReplaceInstanceObject(go) end

function class:Reset() end

---@param active boolean
function class:SetActive(active) end

---Sets the layer of the hierarchy. An object that is on the layer already is not descended into.
---@param layer integer
function class:SetLayer(layer) end

---Unbinds the object without destroying it, and returns it.
---@return GameObject?
function class:UnCast() end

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

---Records a temporary texture of the camera's size, or of the overrides where they are above 0.
---@param cmd any
---@param nameID string
---@param depthBufferBits? integer
---@param colorFormat? TextureFormat
---@param readWrite? integer Ignored: the engine has no sRGB textures, so shaders convert colours themselves.
---@param filter? FilterMode
---@param widthOverride? integer
---@param heightOverride? integer
function class:GetScreenSpaceTemporaryRT(cmd, nameID, depthBufferBits, colorFormat, readWrite, filter, widthOverride, heightOverride) end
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
---A main light, a back light and the light of the planar shadows, as the global shader values that model shaders read. The rig that wrote last wins. Directions point towards the light; an intensity scales all four channels.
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

---@param eulerAngles Vector3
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
---@field Characters List<SdfCharacter> Read-only.
---@field Face SdfFace Read-only.
---@field Kerning List<SdfKerning> Read-only.
---@field Material Material?
local class = {}

---0 for a pair without kerning.
---@param left integer
---@param right integer
---@return number
function class:GetKerning(left, right) end

---The glyph's quad including the padding, in which outlines are drawn.
---@overload fun(self: SdfFont, codePoint: integer, info: any): boolean, CharacterInfo
---@param codePoint integer
---@param character any A placeholder for a further result.
---@return boolean
---@return SdfCharacter character
function class:TryGetCharacter(codePoint, character) end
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
---A standalone sprite asset: a region of a texture.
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
---@field clickTime number
---@field current GameObject? The object under the pointer in the previous frame and now.
---@field delta Vector2 The movement in this frame and since the press, in screen pixels.
---@field dragStarted boolean
---@field dragged GameObject?
---@field ignoreDelta integer The number of frames for which movement is ignored.
---@field key KeyCode
---@field last GameObject? The object under the pointer in the previous frame and now.
---@field lastPos Vector2
---@field pos Vector2
---@field pressStarted boolean
---@field pressTime number
---@field pressed GameObject?
---@field pressedCam Camera? The camera whose ray hit the pressed object.
---@field totalDelta Vector2 The movement in this frame and since the press, in screen pixels.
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
---A tween of one value between two end points. Subclasses define where the value is stored and how it is interpolated.
---@class ValueTween_Color : UITweener
---@field from Color
---@field to Color
---@field value Color
local class = {}

function class:SetCurrentValueToEnd() end

function class:SetCurrentValueToStart() end

function class:SetEndToCurrentValue() end

function class:SetStartToCurrentValue() end
end

do
---A tween of one value between two end points. Subclasses define where the value is stored and how it is interpolated.
---@class ValueTween_Int32 : UITweener
---@field from integer
---@field to integer
---@field value integer
local class = {}

function class:SetCurrentValueToEnd() end

function class:SetCurrentValueToStart() end

function class:SetEndToCurrentValue() end

function class:SetStartToCurrentValue() end
end

do
---A tween of one value between two end points. Subclasses define where the value is stored and how it is interpolated.
---@class ValueTween_Single : UITweener
---@field from number
---@field to number
---@field value number
local class = {}

function class:SetCurrentValueToEnd() end

function class:SetCurrentValueToStart() end

function class:SetEndToCurrentValue() end

function class:SetStartToCurrentValue() end
end

do
---A tween of one value between two end points. Subclasses define where the value is stored and how it is interpolated.
---@class ValueTween_Vector3 : UITweener
---@field from Vector3
---@field to Vector3
---@field value Vector3
local class = {}

function class:SetCurrentValueToEnd() end

function class:SetCurrentValueToStart() end

function class:SetEndToCurrentValue() end

function class:SetStartToCurrentValue() end
end

do
---Speech recognition through one of the host's services. The results arrive as host messages and go to the callbacks of the latest start, which each service has for itself.
---@class VoiceHelper_ChatVoiceHelper : Singleton_ChatVoiceHelper
---@field m_voice_finish_handler function?
---@field m_volume_change_handler function?
local class = {}

---@param volume integer
function class:OnVolumeChange(volume) end

---@return boolean
function class:VoiceCancel() end

---@param voice_finish_handler function?
---@param volume_change_handler function?
---@return boolean
function class:VoiceStart(voice_finish_handler, volume_change_handler) end

---@return boolean
function class:VoiceStop() end
end

do
---Speech recognition through one of the host's services. The results arrive as host messages and go to the callbacks of the latest start, which each service has for itself.
---@class VoiceHelper_SpeechVoiceHelper : Singleton_SpeechVoiceHelper
---@field m_voice_finish_handler function?
---@field m_volume_change_handler function?
local class = {}

---@param volume integer
function class:OnVolumeChange(volume) end

---@return boolean
function class:VoiceCancel() end

---@param voice_finish_handler function?
---@param volume_change_handler function?
---@return boolean
function class:VoiceStart(voice_finish_handler, volume_change_handler) end

---@return boolean
function class:VoiceStop() end
end

do
---A condition that a routine can yield, polled once per frame. Yielding null waits for the next frame. Routines, bundle requests and web requests are waits too.
---@class Wait : Object
---@field Done boolean Read-only.
---@field EndOfFrame Wait Read-only. Resumes after all cameras have rendered, when the finished frame can be read back.
local class = {}

---@param seconds number
---@return Wait
function class.Seconds(seconds) end
end

do
---What rain and snow share. The falling meshes are far from the scene, where a camera of their own draws them over the main camera's image; that camera copies the main camera's horizontal movement. Settings last for the whole run. The camera and the sound callbacks end with the weather.
---@class WeatherManager : ScriptBehaviour
local class = {}

---Called at each gust, until this rain or snowfall ends.
---@param windfunc function?
function class:RegisterWindSoundFunc(windfunc) end
end

-- Enumerations: scripts give and get their numbers.

---Loop callbacks stay registered and fire once in each play of their animation; the others fire once.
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

---How long the effect lasts: until the model's animation changes, until it is removed, or until it has played once.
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

---The kind of entity that a model stands for. It chooses the model's bundle folder, layer and cache times.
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

---Which children of an effect are left out: those ending in "_gj", those ending in "_gj" or "_zj", or none.
---@alias FxHideStrategy integer
---| 0 # HideHighLevel
---| 1 # HideMiddleLevel
---| 2 # NotHide
---| 3 # NotPlay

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

---What a scene effect does when it has played once. SceneFxType.None stays as it is, without being forced to loop.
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

---How an advanced sprite draws one of its nine slices.
---@alias UIBasicSprite.AdvancedType integer
---| 0 # Invisible
---| 1 # Sliced
---| 2 # Tiled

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

---MirroredSimple shows the sprite on the left half and its mirror image on the right.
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

---@alias UIDrawCall.Clipping integer
---| 0 # None
---| 1 # TextureMask
---| 3 # SoftClip
---| 4 # ConstrainButDontClip

---@alias UIExFrameASprite.PlayStyle integer
---| 0 # Once
---| 1 # Loop
---| 2 # None

---@alias UIFadeInOutPanel.FADEMODE integer
---| 0 # FADE_IN
---| 1 # FADE_OUT
---| 2 # FADE_INOUT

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

---@alias UIInput.OnReturnKey integer
---| 0 # Default
---| 1 # Submit
---| 2 # NewLine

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

---@alias UILabel.Crispness integer
---| 0 # Never
---| 1 # OnDesktop
---| 2 # Always

---@alias UILabel.Effect integer
---| 0 # None
---| 1 # Shadow
---| 2 # Outline
---| 3 # Outline8
---| 4 # Outline16
---| 5 # Outline32
---| 6 # OutlineAndShadow

---@alias UILabel.Overflow integer
---| 0 # ShrinkContent
---| 1 # ClampContent
---| 2 # ResizeFreely
---| 3 # ResizeHeight

---With AllIsVisible no widget is culled, whether for its alpha or by a clip region.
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

---When the anchors are applied.
---@alias UIRect.AnchorUpdate integer
---| 0 # OnEnable
---| 1 # OnUpdate
---| 2 # OnStart

---@alias UIRoot.Constraint integer
---| 0 # Fit
---| 1 # Fill
---| 2 # FitWidth
---| 3 # FitHeight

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

---@alias UIScrollViewSystem.CheckType integer
---| 0 # ByVisible
---| 1 # ByPage

---@alias UIScrollViewSystem.MovemenType integer
---| 0 # Elastic
---| 1 # Clamped

---@alias UIScrollViewSystem.Movement integer
---| 0 # Horizontal
---| 1 # Vertical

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

---@alias WrapMode integer
---| 0 # Repeat
---| 1 # Clamp

---The values of YDevice.getTargetPlatform.
---@alias YDevice.Platform integer
---| 0 # WINDOWS
---| 3 # ANDROID
---| 4 # IPHONE
---| 5 # IPAD
---| 6 # UNKNOW
