using EbonEngine;

namespace Client.Toolkit;

/// <summary>Shows another picture while the mouse is over the object, while it is pressed and while it is switched off.</summary>
public sealed partial class UIImageButton : ScriptBehaviour
{
    /// <summary>Without it, the first sprite of the object.</summary>
    [Stored] public UISprite? target;
    [Stored] public string normalSprite = "", hoverSprite = "", pressedSprite = "", disabledSprite = "";
    /// <summary>The sprite takes each picture's own size.</summary>
    [Stored] public bool pixelSnap = true;

    /// <summary>Whether the object can be touched.</summary>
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
        if (target == null) target = GameObject.GetInChildren<UISprite>();
        UpdateImage();
    }

    public void UpdateImage() => SetSprite(!isEnabled ? disabledSprite : UICamera.IsHighlighted(GameObject) ? hoverSprite : normalSprite);

    void OnHover(bool isOver) { if (isEnabled) SetSprite(isOver ? hoverSprite : normalSprite); }
    void OnPress(bool pressed) { if (pressed) SetSprite(pressedSprite); else UpdateImage(); }

    /// <summary>A state without a picture of its own keeps the last one.</summary>
    public void SetSprite(string sprite)
    {
        if (target == null || string.IsNullOrEmpty(sprite)) return;
        target.spriteName = sprite;
        if (pixelSnap) target.MakePixelPerfect();
    }
}
