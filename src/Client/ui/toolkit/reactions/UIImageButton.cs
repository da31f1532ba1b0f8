using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Swaps the sprite for the normal, hovered, pressed and disabled states. To empty the button, disable <see cref="target"/>: a cleared sprite
/// gets its picture back with the next state.
/// </summary>
public sealed partial class UIImageButton : ScriptBehaviour
{
    /// <summary>Defaults to the first sprite on the object or its children.</summary>
    [Stored] public UISprite? target;
    /// <summary>After a change call <see cref="UpdateImage"/>, also in OnWindowLoadCallback.</summary>
    [Stored] public string normalSprite = "", hoverSprite = "", pressedSprite = "", disabledSprite = "";
    /// <summary>Resizes to the native size of each sprite that follows the first, unless the layout says "pixelSnap no".</summary>
    [Stored] public bool pixelSnap = true;

    /// <summary>Whether the collider is enabled.</summary>
    public bool isEnabled
    {
        get => GameObject.Get<Collider>() is { Enabled: true };
        set
        {
            if (GameObject.Get<Collider>() is not { } collider || collider.Enabled == value) return;
            collider.Enabled = value;
            UpdateImage();
        }
    }

    protected override void OnEnabled()
    {
        if (target == null) target = PentoTools.FindShown<UISprite>(GameObject);
        UpdateImage();
    }

    /// <summary>Shows the sprite of the present state.</summary>
    public void UpdateImage() => SetSprite(!isEnabled ? disabledSprite : UICamera.IsHighlighted(GameObject) ? hoverSprite : normalSprite);

    void OnHover(bool isOver) { if (isEnabled) SetSprite(isOver ? hoverSprite : normalSprite); }
    void OnPress(bool pressed) { if (pressed) SetSprite(pressedSprite); else UpdateImage(); }

    /// <summary>A state without a sprite name keeps the current sprite.</summary>
    public void SetSprite(string sprite)
    {
        if (target == null || string.IsNullOrEmpty(sprite)) return;
        target.spriteName = sprite;
        if (pixelSnap) target.MakePixelPerfect();
    }
}
