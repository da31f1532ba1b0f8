using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// Tweens a camera's orthographic size: half the height of what it sees, in units. The camera must be on the same object, which otherwise
/// gets a new one.
/// </summary>
[Requires<Camera>]
public sealed partial class TweenOrthoSize() : ValueTween<float>(1)
{
    /// <summary>Called with each new size before it is applied. Set it with <see cref="UpdateCB"/>.</summary>
    public LuaFunction? UpdateEvent;

    Camera? mCam;

    public Camera cachedCamera => mCam ??= GameObject.Get<Camera>()!;
    public override float value { get => cachedCamera.OrthographicSize; set => cachedCamera.OrthographicSize = value; }

    /// <summary>Has the function called with each new size before it is applied.</summary>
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

    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="target">The camera's object.</param>
    /// <param name="duration">Seconds.</param>
    public static TweenOrthoSize? Begin(GameObject? target, float duration, float to) =>
        RunTo(Begin<TweenOrthoSize>(target, duration), to);
}
