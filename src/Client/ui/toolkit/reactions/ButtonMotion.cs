using EbonEngine;

namespace Client.Toolkit;

/// <summary>The base of components that move, rotate or scale an object on hover and press.</summary>
public abstract partial class ButtonMotion : ScriptBehaviour
{
    bool started, pressed;
    /// <summary>Shown as hovered or pressed.</summary>
    [Stored] bool isMoved;

    private protected abstract UITweener? Motion { get; }
    /// <summary>Captures the rest pose.</summary>
    protected abstract void Begin();
    protected abstract void Show(bool pressed, bool hovered);
    protected abstract void Rest();

    /// <summary>A copy of a hovered button is at rest.</summary>
    protected override void OnCreated() => ReturnNow();

    protected override void OnStart()
    {
        started = true;
        Begin();
    }

    protected override void OnEnabled() { if (started && UICamera.IsHighlighted(GameObject)) OnHover(true); }

    protected override void OnDisabled()
    {
        pressed = false;
        ReturnNow();
    }

    void ReturnNow()
    {
        if (!isMoved) return;
        isMoved = false;
        Motion?.Enabled = false;
        Rest();
    }

    void OnPress(bool isPressed)
    {
        pressed = isPressed;
        Refresh(pressed, UICamera.IsHighlighted(GameObject));
    }

    void OnHover(bool isOver) => Refresh(pressed, isOver);

    /// <summary>With a controller, selection is shown as hover.</summary>
    void OnSelect(bool isSelected)
    {
        if (!isSelected || UICamera.currentScheme == UICamera.ControlScheme.Controller) OnHover(isSelected);
    }

    private protected void Refresh(bool pressed, bool hovered)
    {
        if (!Running) return;
        if (!started) OnStart();
        else if (!isMoved && Motion is not { Enabled: true }) Begin();   // the layout may have moved the button
        isMoved = pressed || hovered;
        Show(pressed, hovered);
    }
}
