using System.Diagnostics.CodeAnalysis;
using Scripting;

namespace Client.Fx;

/// <summary>Describes an effect to attach to a model. It needs a name and a stick mode.</summary>
public sealed class AttachFxBuildInfo
{
    /// <summary>The effect's folder below "effect", if any, and its name: "hero/hit".</summary>
    public string PSName = "";
    /// <summary>
    /// <c>StickMode:Set(mode, bone, offset)</c>: 0 stays where the model is now, 1 is on the bone, 4 follows the model, 5 follows it
    /// without turning, 7 is above it.
    /// </summary>
    [AllowNull]
    public FxStickMode StickMode = new();
    /// <summary>
    /// 0 ends when the animation changes, 2 when it has played once, 3 (at first) when it is removed. 1 is as 3, but repeats particles that do
    /// not loop in its source.
    /// </summary>
    public AttachedFX.TAttachedFxType FxType;
    /// <summary>Seconds from the arrival of its object until it plays.</summary>
    public float PlayDelay;
    /// <summary>Seconds until an effect of stick mode 6 stops following the model.</summary>
    public float BreakTime;
    public FxWeight FxWeight;
    /// <summary>Called once, when the effect has its object. The effect takes it out of this record.</summary>
    public LuaFunction? SucCallBack;
    /// <summary>Ignores the particle budget.</summary>
    public bool ForceCreate;
    /// <summary>At first 1, which leaves out the parts whose names end in "_gj" or "_zj". 2 shows all.</summary>
    public FxHideStrategy HideFxStrategy;

    /// <summary>Has no effect.</summary>
    public float PlayForwardTime;
    /// <summary>Has no effect.</summary>
    public int RepeatTimes;

    public AttachFxBuildInfo() => Reset();

    /// <summary>Returns to the first values. Call it before using a record again.</summary>
    public void Reset()
    {
        PSName = "";
        (StickMode ??= new()).Reset();
        FxType = AttachedFX.TAttachedFxType.None;
        PlayDelay = BreakTime = PlayForwardTime = 0;
        FxWeight = FxWeight.DestroyOnLoad;
        SucCallBack?.Dispose();
        SucCallBack = null;
        ForceCreate = false;
        HideFxStrategy = FxHideStrategy.HideMiddleLevel;
        RepeatTimes = 0;
    }
}
