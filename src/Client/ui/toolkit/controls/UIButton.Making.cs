/*
 * Builds buttons for scripts: the short overload makes a bare sprite object with a button and an
 * idle press tween, and the long one takes a pooled button, or else a bare one, and gives it
 * parent, size, atlas, sprite, label and press style.
 */
using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Factory methods for scripts.
partial class UIButton
{
    const int DefaultSize = 100;

    public static UIButton? Create(GameObject parent)
    {
        if (UISprite.Create("button", parent) is not { } picture) return null;
        picture.pivot = UIWidget.Pivot.Center;
        var button = picture.GameObject.Add<UIButton>();
        var tween = picture.GameObject.Add<TweenScale>();
        (tween.Enabled, tween.duration) = (false, PressSeconds);
        (button.mSprite, button.mTweenScale) = (picture, tween);
        return button;
    }

    /// <summary>With a size of 0 the button takes its sprite's native size when the atlas has loaded.</summary>
    public static UIButton? Create(string name, GameObject parent, string atlas, string spriteName, string labelString, int width, int height, bool enableScale)
    {
        if ((ResCommon.instance.getButtonFromPool?.Invoke() ?? Create(parent)) is not { } button) return null;
        button.Name = name;
        button.atlasName = atlas;
        var place = button.Transform;
        place.SetParent(parent.Transform, keepWorld: false);
        (place.LocalPosition, place.LocalScale) = (Vector3.Zero, Vector3.One);

        if (button.sprite is { } picture)
        {
            picture.RemoveFromPanel();
            // Both sides must be positive: 120 by 0 gives 100 by 100 until the atlas has loaded.
            bool sized = width > 0 && height > 0;
            (picture.width, picture.height) = sized ? (width, height) : (DefaultSize, DefaultSize);
            picture.PerfectAfterLoad = !sized;
            picture.depth = PentoTools.CalculateNextDepth(parent);
            picture.CreatePanel();
        }
        // The string is tested first because reading the label would create a child on a button
        // without one.
        if (!string.IsNullOrEmpty(labelString) && button.label is { } text)
        {
            text.text = labelString;
            text.depth = PentoTools.CalculateNextDepth(parent);
        }
        // Must follow atlasName, since a new atlas shows its first sprite; the setter also fits
        // the collider that touches need.
        button.normalSprite = spriteName;
        if (enableScale) button.EnableScale();
        else button.DisableScale();
        return button;
    }
}

/// <summary>A second type name for the button, used by scripts and layouts.</summary>
public partial class ExUIButton : UIButton;
