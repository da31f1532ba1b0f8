using EbonEngine;

namespace Client.Toolkit;

/// <summary>What moves, turns or scales an object while a finger or the mouse is on it.</summary>
public abstract partial class ButtonMotion : ScriptBehaviour
{
    bool started, pressed;

    /// <summary>Keeps the object's pose of rest.</summary>
    protected abstract void Begin();
    protected abstract void Show(bool pressed, bool hovered);
    /// <summary>Returns to it at once.</summary>
    protected abstract void Rest();

    protected override void OnStart()
    {
        started = true;
        Begin();
    }

    protected override void OnEnabled() { if (started && UICamera.IsHighlighted(GameObject)) OnHover(true); }

    protected override void OnDisabled()
    {
        pressed = false;
        if (started) Rest();
    }

    void OnPress(bool isPressed)
    {
        pressed = isPressed;
        Refresh(pressed, UICamera.IsHighlighted(GameObject));
    }

    void OnHover(bool isOver) => Refresh(pressed, isOver);

    /// <summary>A controller shows by it where it is.</summary>
    void OnSelect(bool isSelected)
    {
        if (!isSelected || UICamera.currentScheme == UICamera.ControlScheme.Controller) OnHover(isSelected);
    }

    private protected void Refresh(bool pressed, bool hovered)
    {
        if (!Running) return;
        if (!started) OnStart();
        Show(pressed, hovered);
    }
}
