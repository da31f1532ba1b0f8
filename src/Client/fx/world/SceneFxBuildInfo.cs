using System.Numerics;
using Scripting;

namespace Client.Fx;

/// <summary>
/// What a scene effect does when it has played once: it ends, hides until <see cref="SceneFx.Play"/>, or begins again. With <see cref="None"/>
/// it stays, and only repeats what loops in its source. PlayLoop repeats its particles; a clip must loop in its source.
/// </summary>
public enum SceneFxType { PlayOnceDestroy, PlayOnceHide, PlayLoop, None }

/// <summary>Describes an effect to place in the world. The effect takes the two script callbacks out of this record.</summary>
public sealed class SceneFxBuildInfo
{
    /// <summary>The effect's folder below "effect", if any, and its name: "hero/hit".</summary>
    public string fxName = "";
    /// <summary>In the world, whose z is the negative of a map's. <see cref="SceneFx.SetPosition(Vector3)"/> takes that of the map.</summary>
    public Vector3 spawnPos;
    /// <summary>
    /// At first 3. 0 is for an effect that ends by itself, with its particles or else its clip. One that has neither is gone after a frame.
    /// </summary>
    public SceneFxType fxType;
    public FxWeight fxWeight;
    /// <summary>Called once, when the effect has its object; never if that does not load.</summary>
    public LuaFunction? sucCallBack;
    /// <summary>Called once, when the effect ends or is destroyed, even if it did not load.</summary>
    public LuaFunction? destroyCallBack;
    /// <summary>Called with the effect, after <see cref="sucCallBack"/>.</summary>
    public SceneFx.mSuccessCallBack? mSuccessCallBack;
    /// <summary>Ignores the particle budget.</summary>
    public bool forceCreate;
    /// <summary>At first 1, which leaves out the parts whose names end in "_gj" or "_zj". 2 shows all.</summary>
    public FxHideStrategy hideFxStrategy;

    /// <summary>Has no effect.</summary>
    public int repeatTimes;
    /// <summary>Has no effect.</summary>
    public bool isFitScale;

    public SceneFxBuildInfo() => Reset();

    /// <summary>Returns to the first values. Call it before using a record again.</summary>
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
