using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>The base of components that move, rotate or scale an object on hover and press, and restore it afterwards.</summary>
public abstract partial class ButtonMotion(Vector3 hover, Vector3 pressed) : ScriptBehaviour
{
    /// <summary>Defaults to this object.</summary>
    [Stored] public Transform? tweenTarget;
    /// <summary>Units, degrees or factors, as the component moves, rotates or scales.</summary>
    [Stored] public Vector3 hover = hover, pressed = pressed;
    /// <summary>Seconds.</summary>
    [Stored] public float duration = 0.2f;

    bool started, isPressed;
    /// <summary>The target is shown as hovered or pressed.</summary>
    [Stored] bool isMoved;

    /// <summary>Captures the rest pose.</summary>
    private protected abstract void TakeRest(Transform target);
    /// <summary>Starts a tween from the current pose to the rest pose, changed by <see cref="hover"/>, <see cref="pressed"/> or nothing.</summary>
    private protected abstract UITweener? Begin(GameObject target, float seconds, Vector3? change);

    /// <summary>A copy of a hovered button is at rest.</summary>
    protected override void OnCreated() => ReturnNow();

    protected override void OnStart()
    {
        started = true;
        if (tweenTarget == null) tweenTarget = Transform;
        TakeRest(tweenTarget);
    }

    protected override void OnEnabled() { if (started && UICamera.IsHighlighted(GameObject)) OnHover(true); }

    protected override void OnDisabled()
    {
        isPressed = false;
        ReturnNow();
    }

    void ReturnNow()
    {
        if (isMoved && tweenTarget != null) Begin(tweenTarget.GameObject, 0, null);
        isMoved = false;
    }

    void OnPress(bool pressed)
    {
        isPressed = pressed;
        Refresh(isPressed, UICamera.IsHighlighted(GameObject));
    }

    void OnHover(bool isOver) => Refresh(isPressed, isOver);

    /// <summary>With a controller, selection is shown as hover.</summary>
    void OnSelect(bool isSelected)
    {
        if (!isSelected || UICamera.currentScheme == UICamera.ControlScheme.Controller) OnHover(isSelected);
    }

    private protected void Refresh(bool isPressed, bool isHovered)
    {
        if (!Running) return;
        if (!started) OnStart();
        if (tweenTarget == null) return;
        // The layout may have moved the button since its last motion.
        if (!isMoved && !tweenTarget.GameObject.GetAll<UITweener>().Exists(static tween => tween.Enabled)) TakeRest(tweenTarget);
        isMoved = isPressed || isHovered;
        Begin(tweenTarget.GameObject, duration, isPressed ? pressed : isHovered ? hover : null)?.method = TweenType.Sine_EaseInOut;
    }
}
