using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Factory methods for scripts.
partial class UIButton
{
    const int DefaultSize = 100;

    /// <summary>
    /// A button without a picture, at depth 0: set <see cref="atlasName"/> and then <see cref="normalSprite"/>, which also makes it
    /// touchable.
    /// </summary>
    public static UIButton? Create(GameObject? parent)
    {
        if (UISprite.Create("button", parent) is not { } background) return null;
        background.pivot = UIWidget.Pivot.Center;
        var button = background.GameObject.Add<UIButton>();
        var tween = background.GameObject.Add<TweenScale>();
        tween.Enabled = false;
        tween.duration = ButtonPress.PressSeconds;
        button.mSprite = background;
        button.mTweenScale = tween;
        return button;
    }

    /// <summary>
    /// A button above the parent's other widgets. A sprite with a border is stretched as a whole, until <c>button.sprite.type = 1</c> makes it
    /// nine-sliced.
    /// </summary>
    /// <param name="name">The object's name.</param>
    /// <param name="atlas">Its name in "gui/Atlas".</param>
    /// <param name="labelString">Empty for a button without text. Its size is <c>button.label.fontSize</c>, at first 16.</param>
    /// <param name="width">Units. With 0 the button takes its sprite's own size when the atlas has loaded.</param>
    /// <param name="height">As the width.</param>
    /// <param name="enableScale">Whether it shrinks when pressed.</param>
    public static UIButton? Create(string name, GameObject parent, string atlas, string spriteName, string labelString, int width, int height, bool enableScale)
    {
        if ((ResCommon.instance.getButtonFromPool?.Invoke() ?? Create(parent)) is not { } button) return null;
        button.Name = name;
        button.atlasName = atlas;
        var place = button.Transform;
        place.SetParent(parent.Transform, keepWorld: false);
        place.LocalPosition = Vector3.Zero;
        place.LocalScale = Vector3.One;

        if (button.sprite is { } background)
        {
            background.RemoveFromPanel();
            bool sized = width > 0 && height > 0;
            (background.width, background.height) = sized ? (width, height) : (DefaultSize, DefaultSize);
            background.PerfectAfterLoad = !sized;
            button.depth = PentoTools.CalculateNextDepth(parent);
            background.CreatePanel();
        }
        if (!string.IsNullOrEmpty(labelString) && button.label is { } text)
        {
            text.text = labelString;
            text.depth = PentoTools.CalculateNextDepth(parent);
        }
        button.normalSprite = spriteName;
        if (enableScale) button.EnableScale();
        else button.DisableScale();
        return button;
    }
}

/// <summary>A second type name for the button, used by scripts and layouts.</summary>
public partial class ExUIButton : UIButton;
