using System.Numerics;
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.Toolbox;

// Finds a window's widgets by name, and reports the last touch position.
public partial class Util
{
    public static UILabel? GetChildUILabel(GameObject? target, string name) => GetChild(target, name, false)?.Get<UILabel>();
    public static UIButton? GetChildUIButton(GameObject? target, string name) => GetChild(target, name, false)?.Get<UIButton>();
    public static UISprite? GetChildUISprite(GameObject? target, string name) => GetChild(target, name, false)?.Get<UISprite>();
    /// <summary>Adds a sprite to the child if it has none.</summary>
    public static UISprite? AddSlicedSpriteComponent(GameObject? target, string name) => GetChild(target, name, false)?.GetOrAdd<UISprite>();

    public static Vector3 GetLastWorldPosition() => UICamera.lastWorldPosition;
    public static Vector2 GetLastTouchPosition() => UICamera.lastEventPosition;
    /// <summary>Turns logging of pressed widgets on or off.</summary>
    public static void SetUICameraDebug(bool on) => UIHelper.debugCamera = on;
}
