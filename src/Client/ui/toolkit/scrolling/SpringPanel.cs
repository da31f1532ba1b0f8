using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Springs a panel's content to a position, easing out, while the clip region stays in place on the screen.</summary>
[Requires<UIPanel>]
public partial class SpringPanel : ScriptBehaviour
{
    public delegate void OnFinished();

    /// <summary>The spring whose listener is running.</summary>
    public static SpringPanel? current;

    [Stored] public float strength = 10;
    /// <summary>Added to every target that is set.</summary>
    [Stored] public Vector3 offset;
    public OnFinished? onFinished;

    [Stored] Vector3 mTarget;
    /// <summary>Looked up on demand: a list may end a jump before the spring's start.</summary>
    UIPanel? mPanel => field == null ? field = GameObject.Get<UIPanel>() : field;
    UIScrollView? mDrag => field == null ? field = GameObject.Get<UIScrollView>() : field;

    /// <summary>A target that is not finite stops the spring where it is.</summary>
    public Vector3 target { get => mTarget; set => mTarget = float.IsFinite(value.LengthSquared()) ? value + offset : Transform.LocalPosition; }

    /// <summary>The content still has a visible way to go.</summary>
    internal bool IsMoving => Running && Vector3.Distance(Transform.LocalPosition, mTarget) > 10;

    protected override void OnUpdate() => AdvanceTowardsPosition();

    protected internal virtual void AdvanceTowardsPosition()
    {
        var before = Transform.LocalPosition;
        var after = PentoMath.SpringLerp(before, mTarget, strength, Time.UnscaledDelta);
        bool arrived = PentoMath.IsStuck(before, after, strength, Time.UnscaledDelta) || (after - mTarget).LengthSquared() < 0.01f;
        if (arrived)
        {
            after = mTarget;
            Enabled = false;
        }
        Transform.LocalPosition = after;
        if (mPanel != null) mPanel.clipOffset -= (after - before).AsVector2();
        if (mDrag != null) mDrag.UpdateScrollbars(false);
        if (arrived) NotifyFinished();
    }

    void NotifyFinished()
    {
        if (onFinished == null) return;
        using (CurrentScope.Enter(ref current, this)) onFinished();
    }

    public static SpringPanel Begin(GameObject target, Vector3 pos, float strength)
    {
        var spring = target.GetOrAdd<SpringPanel>();
        spring.target = pos;
        spring.strength = strength;
        spring.Enabled = true;
        return spring;
    }
}
