using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>Changes how much of the world a flat camera sees.</summary>
[Requires<Camera>]
public sealed partial class TweenOrthoSize : UITweener
{
    [Stored] public float from = 1, to = 1;

    /// <summary>Hears each new size before the camera takes it. It belongs to the tweener.</summary>
    public LuaFunction? UpdateEvent;

    Camera? mCam;

    public Camera cachedCamera => mCam ??= GameObject.Get<Camera>()!;
    public float value { get => cachedCamera.OrthographicSize; set => cachedCamera.OrthographicSize = value; }

    public void UpdateCB(LuaFunction? function) => LuaScriptMgr.Replace(ref UpdateEvent, function);

    protected override void OnUpdate(float factor, bool isFinished)
    {
        float size = from * (1 - factor) + to * factor;
        UpdateEvent?.Call(size);
        value = size;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        UpdateCB(null);
    }

    public static TweenOrthoSize? Begin(GameObject? target, float duration, float to)
    {
        if (Begin<TweenOrthoSize>(target, duration) is not { } tween) return null;
        (tween.from, tween.to) = (tween.value, to);
        tween.FinishIfInstant();
        return tween;
    }

    public override void SetStartToCurrentValue() => from = value;
    public override void SetEndToCurrentValue() => to = value;
    public void SetCurrentValueToStart() => value = from;
    public void SetCurrentValueToEnd() => value = to;
}
