using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Springs an object to a position, easing out.</summary>
public sealed partial class SpringPosition : ScriptBehaviour
{
    public delegate void OnFinished();

    /// <summary>The spring whose listeners are running.</summary>
    public static SpringPosition? current;

    /// <summary>Relative to the parent, unless <see cref="worldSpace"/> is set.</summary>
    [Stored] public Vector3 target;
    /// <summary>It arrives after about 7 / strength seconds: 10 takes 0.7.</summary>
    [Stored] public float strength = 10;
    /// <summary>The target is in the world. Set it on the result of <see cref="Begin"/>; it stays for the object's next spring.</summary>
    [Stored] public bool worldSpace;
    /// <summary>The spring also runs in a pause. Set it on the result of <see cref="Begin"/>; it stays for the object's next spring.</summary>
    [Stored] public bool ignoreTimeScale;
    /// <summary>Updates the scroll bars of the parent scroll view while moving.</summary>
    [Stored] public bool updateScrollView;
    /// <summary>Called when the object has arrived. <see cref="Begin"/> removes it.</summary>
    public OnFinished? onFinished;
    [Stored] public GameObject? eventReceiver;
    /// <summary>A method of the components on <see cref="eventReceiver"/>, not a Lua function.</summary>
    [Stored] public string? callWhenFinished;

    /// <summary>The arrival threshold: a thousandth of the initial distance.</summary>
    float near;
    UIScrollView? mSv;

    Vector3 Place
    {
        get => worldSpace ? Transform.Position : Transform.LocalPosition;
        set
        {
            if (!float.IsFinite(value.LengthSquared())) return; // from a target or strength that is no number; the object would never come back
            if (worldSpace) Transform.Position = value;
            else Transform.LocalPosition = value;
        }
    }

    protected override void OnStart()
    {
        if (updateScrollView) mSv = GameObject.GetInParents<UIScrollView>();
    }

    protected override void OnUpdate()
    {
        float delta = ignoreTimeScale ? RealTime.deltaTime : Time.Delta;
        if (near == 0) near = Vector3.Distance(target, Place) * 0.001f;
        var before = Place;
        var after = PentoMath.SpringLerp(before, target, strength, delta);
        bool arrived = PentoMath.IsStuck(before, after, strength, delta) || Vector3.Distance(target, after) <= near;
        Place = after;
        if (arrived)
        {
            Place = target;
            near = 0;
            Enabled = false;
        }
        if (mSv != null) mSv.UpdateScrollbars(true);
        if (arrived) NotifyListeners();
    }

    /// <summary>Calls the listeners as if the object had arrived.</summary>
    public void NotifyListeners()
    {
        using (CurrentScope.Enter(ref current, this))
        {
            onFinished?.Invoke();
            if (eventReceiver != null && !string.IsNullOrEmpty(callWhenFinished)) eventReceiver.Send(callWhenFinished, this);
        }
    }

    /// <summary>Moves the object to a position relative to its parent. Set <see cref="onFinished"/> on the result.</summary>
    /// <param name="strength">It arrives after about 7 / strength seconds: 10 takes 0.7.</param>
    public static SpringPosition Begin(GameObject target, Vector3 pos, float strength)
    {
        var spring = target.GetOrAdd<SpringPosition>();
        spring.target = pos;
        spring.strength = strength;
        spring.onFinished = null;
        spring.near = 0;
        spring.Enabled = true;
        return spring;
    }
}
