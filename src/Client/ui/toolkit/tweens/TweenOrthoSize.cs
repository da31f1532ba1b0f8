using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>Tweens a camera's orthographic size.</summary>
[Requires<Camera>]
public sealed partial class TweenOrthoSize() : ValueTween<float>(1)
{
    /// <summary>Called with each new size before it is applied. The tweener owns the reference.</summary>
    public LuaFunction? UpdateEvent;

    Camera? mCam;

    public Camera cachedCamera => mCam ??= GameObject.Get<Camera>()!;
    public override float value { get => cachedCamera.OrthographicSize; set => cachedCamera.OrthographicSize = value; }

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

    public static TweenOrthoSize? Begin(GameObject? target, float duration, float to) =>
        RunTo(Begin<TweenOrthoSize>(target, duration), to);
}
