using System.Diagnostics.CodeAnalysis;
using Scripting;

namespace Client.Fx;

/// <summary>Describes an effect to attach to a model.</summary>
public sealed class AttachFxBuildInfo
{
    public string PSName = "";
    [AllowNull]
    public FxStickMode StickMode = new();
    public AttachedFX.TAttachedFxType FxType;
    /// <summary>Seconds from the arrival of its object until it plays.</summary>
    public float PlayDelay;
    /// <summary>Seconds until a <see cref="FxStickMode.TStickMode.PartFollow"/> effect stops following.</summary>
    public float BreakTime;
    public FxWeight FxWeight;
    /// <summary>Called once, when the effect has its object. The effect takes it out of this record.</summary>
    public LuaFunction? SucCallBack;
    /// <summary>Ignores the particle budget.</summary>
    public bool ForceCreate;
    public FxHideStrategy HideFxStrategy;

    // Scripts set these; they have no effect.
    public float PlayForwardTime;
    public int RepeatTimes;

    public AttachFxBuildInfo() => Reset();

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
