using System.Numerics;
using Scripting;

namespace Client.Fx;

/// <summary>What a scene effect does when it has played once. <see cref="None"/> stays as it is, without being forced to loop.</summary>
public enum SceneFxType { PlayOnceDestroy, PlayOnceHide, PlayLoop, None }

/// <summary>Describes an effect to place in the world. The effect takes the two script callbacks out of this record.</summary>
public sealed class SceneFxBuildInfo
{
    public string fxName = "";
    /// <summary>In the engine's coordinates: z is not negated.</summary>
    public Vector3 spawnPos;
    public SceneFxType fxType;
    public FxWeight fxWeight;
    /// <summary>Called once, when the effect has its object.</summary>
    public LuaFunction? sucCallBack;
    /// <summary>Called once, when the effect is cleared.</summary>
    public LuaFunction? destroyCallBack;
    /// <summary>Called with the effect, after <see cref="sucCallBack"/>.</summary>
    public SceneFx.mSuccessCallBack? mSuccessCallBack;
    /// <summary>Ignores the particle budget.</summary>
    public bool forceCreate;
    public FxHideStrategy hideFxStrategy;

    // Scripts set these; they have no effect.
    public int repeatTimes;
    public bool isFitScale;

    public SceneFxBuildInfo() => Reset();

    public void Reset()
    {
        fxName = "";
        spawnPos = Vector3.Zero;
        fxType = SceneFxType.None;
        fxWeight = FxWeight.DestroyOnLoad;
        sucCallBack?.Dispose();
        destroyCallBack?.Dispose();
        sucCallBack = destroyCallBack = null;
        mSuccessCallBack = null;
        forceCreate = isFitScale = false;
        hideFxStrategy = FxHideStrategy.HideMiddleLevel;
        repeatTimes = 0;
    }
}
