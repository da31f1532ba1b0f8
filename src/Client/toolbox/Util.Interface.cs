using System.Numerics;
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.Toolbox;

// Finds a window's widgets by name, and reports the last touch position.
public partial class Util
{
    /// <summary>As <see cref="GetChild"/>, but returns the object's label.</summary>
    public static UILabel? GetChildUILabel(GameObject? target, string name) => GetChild(target, name, false)?.Get<UILabel>();
    /// <summary>As <see cref="GetChild"/>, but returns the object's button.</summary>
    public static UIButton? GetChildUIButton(GameObject? target, string name) => GetChild(target, name, false)?.Get<UIButton>();
    /// <summary>As <see cref="GetChild"/>, but returns the object's sprite.</summary>
    public static UISprite? GetChildUISprite(GameObject? target, string name) => GetChild(target, name, false)?.Get<UISprite>();
    /// <summary>Adds a sprite to the child if it has none.</summary>
    public static UISprite? AddSlicedSpriteComponent(GameObject? target, string name) => GetChild(target, name, false)?.GetOrAdd<UISprite>();

    /// <summary>Where the last touch of the interface hit a widget, in the interface's world.</summary>
    public static Vector3 GetLastWorldPosition() => UICamera.lastWorldPosition;
    /// <summary>In pixels from the window's lower left corner, as <see cref="Input.MousePosition"/>.</summary>
    public static Vector2 GetLastTouchPosition() => UICamera.lastEventPosition;
    /// <summary>Turns logging of pressed widgets on or off.</summary>
    public static void SetUICameraDebug(bool on) => UIHelper.debugCamera = on;
}
