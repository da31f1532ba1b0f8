using System.Numerics;
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.Toolbox;

// The parts of a window by name, and where the player has touched.
public partial class Util
{
    public static UILabel? GetChildUILabel(GameObject? target, string name) => GetChild(target, name, false)?.Get<UILabel>();
    public static UIButton? GetChildUIButton(GameObject? target, string name) => GetChild(target, name, false)?.Get<UIButton>();
    public static UISprite? GetChildUISprite(GameObject? target, string name) => GetChild(target, name, false)?.Get<UISprite>();
    /// <summary>The child gets one when it has none.</summary>
    public static UISprite? AddSlicedSpriteComponent(GameObject? target, string name) => GetChild(target, name, false)?.GetOrAdd<UISprite>();

    public static Vector3 GetLastWorldPosition() => UICamera.lastWorldPosition;
    public static Vector2 GetLastTouchPosition() => UICamera.lastEventPosition;
    /// <summary>Logs what is pressed.</summary>
    public static void SetUICameraDebug(bool on) => UIHelper.debugCamera = on;
}
