using System.Numerics;
using Client.Core;
using Client.Render;
using EbonEngine;
using Scripting;

namespace Client.Fx;

/// <summary>An effect that stands in the world on its own. <see cref="FxManager"/> steps it from its creation to its end.</summary>
public sealed class SceneFx : EffectHandle, ITransitionEffect, IDisposable, IPooledObjSupporter
{
    public delegate void mSuccessCallBack(SceneFx fx);

    /// <summary>The record that scripts fill before they create an effect.</summary>
    public static SceneFxBuildInfo mSceneBuildInfo = new();

    LuaFunction? mDestroyLuaCB;
    SceneFxType FxType = SceneFxType.None;
    string m_effectName = "";
    float TimeOutDate;
    bool mHasCalledLuaCB, mIsPlaying;
    /// <summary>Incremented whenever the effect is created or returned to its pool.</summary>
    int use;

    [HideFromLua]
    public SceneFx() { }

    /// <summary>Called once, after the script's success callback. The effect then starts a frame later.</summary>
    public mSuccessCallBack? mSuccCallBack { get; set; }
    /// <summary>Called once, when the effect did not load or its object was destroyed from outside.</summary>
    internal Action<SceneFx>? OnLost { get; set; }

    /// <summary>Its index in the <see cref="SceneFxList"/>.</summary>
    internal int ListIndex = -1;
    internal bool IsRegistered => ListIndex >= 0;

    public SceneFxType GetFxType() => FxType;
    public string GetEffectName() => m_effectName;
    public void SetEffectName(string name) => m_effectName = name;

    public void Create(SceneFxBuildInfo buildInfo)
    {
        Forget();
        // Without a name it is never registered, so nothing would ever give it back to the pool.
        if (string.IsNullOrEmpty(buildInfo.fxName)) CSceneFxManager.Instance.DestroySceneFx(this, giveBack: false);
        var success = buildInfo.sucCallBack;
        mDestroyLuaCB = buildInfo.destroyCallBack;
        buildInfo.sucCallBack = buildInfo.destroyCallBack = null;
        FxType = buildInfo.fxType;
        mSuccCallBack = buildInfo.mSuccessCallBack;
        FX = FxManager.Instance.CreateParticleInstance(buildInfo.fxName, buildInfo.spawnPos, buildInfo.fxWeight, success,
            buildInfo.forceCreate, buildInfo.hideFxStrategy, buildInfo.isFitScale);
        if (FX is null) return;
        FX.SetLayer(CommonConst.SceneEffectLayer);
        FX.SetForceLoop(FxType == SceneFxType.PlayLoop);
        FxManager.Instance.AddSceneFx(this);
    }

    /// <summary>Hot: bench/EffectBenchmark watches it.</summary>
    internal void Update()
    {
        if (FX is not { IsLost: false } instance)
        {
            EndLost();
            return;
        }
        if (!instance.IsCreateComplete || !mHasCalledLuaCB && !CallBack() || instance.IsHide()) return;
        if (!mIsPlaying) Play();
        if (!PlaysOnce || !IsTimeOut()) return;
        if (FxType == SceneFxType.PlayOnceDestroy) DestroyPlayOnceFx();
        else
        {
            instance.SetHideObject(true);
            mIsPlaying = false;
        }
    }

    bool PlaysOnce => FxType is SceneFxType.PlayOnceDestroy or SceneFxType.PlayOnceHide;

    /// <summary>False when the step ends here.</summary>
    bool CallBack()
    {
        mHasCalledLuaCB = true;
        if (!CallLuaSucCallBack()) return false;
        if (mSuccCallBack is not { } ready) return true;
        ready(this);
        return false;
    }

    /// <summary>A play-once effect ends itself here, since its owner cannot end it; the other types wait for their owner.</summary>
    void EndLost()
    {
        var lost = OnLost;
        OnLost = null;
        if (lost is not null) lost(this);
        else if (FxType == SceneFxType.PlayOnceDestroy) DestroyPlayOnceFx();
    }

    public void Play()
    {
        if (FX is not { IsCreateComplete: true }) return;
        mIsPlaying = true;
        FX.Play(restart: FxType == SceneFxType.PlayOnceHide);
        CalcTimeOut();
    }

    public void Restart()
    {
        if (FX is { IsCreateComplete: true }) FX.Play(restart: true);
    }

    public void CalcTimeOut()
    {
        if (PlaysOnce && FX is not null) TimeOutDate = Time.Now + FX.LifeTime;
    }

    public bool IsTimeOut() => HasTimedOut(TimeOutDate, mIsPlaying);

    /// <summary>In the scripts' coordinates, whose z is the engine's -z.</summary>
    public void SetPosition(Vector3 pos) => SetPosition(pos.X, pos.Y, pos.Z);
    public void SetPosition(float x, float y, float z) => FX?.Pos = new(x, y, -z);
    public void SetLocalPosition(Vector3 pos) => FX?.LocalPos = pos;
    public void SetLocalPosition(float x, float y, float z) => SetLocalPosition(new Vector3(x, y, z));
    /// <summary>In the engine's coordinates.</summary>
    public Vector3 GetPosition() => FX?.Pos ?? Vector3.Zero;

    /// <summary>Releases the instance and calls the destroy callback.</summary>
    public void Clear()
    {
        ReleaseInstance();
        using var callback = mDestroyLuaCB;
        mDestroyLuaCB = null;
        callback?.Call();
    }

    public void Dispose() => Clear();

    /// <summary>Does nothing for <see cref="SceneFxType.PlayOnceDestroy"/>, which ends by itself.</summary>
    public void Destroy()
    {
        if (FxType != SceneFxType.PlayOnceDestroy) End(giveBack: true);
    }

    public void DestroyPlayOnceFx() => End(giveBack: false);

    /// <summary>The destroy callback may destroy this effect or create it again.</summary>
    void End(bool giveBack)
    {
        bool wasRegistered = FxManager.Instance.RemoveSceneFx(this);
        int endingUse = use;
        Clear();
        if (wasRegistered && use == endingUse) CSceneFxManager.Instance.DestroySceneFx(this, giveBack);
    }

    void IPooledObjSupporter.Reset() => Forget();

    /// <summary>Drops whatever is left of an earlier use, without calling back.</summary>
    void Forget()
    {
        use++;
        ReleaseInstance();
        mDestroyLuaCB?.Dispose();
        mDestroyLuaCB = null;
        mSuccCallBack = null;
        OnLost = null;
        TimeOutDate = 0;
        mHasCalledLuaCB = mIsPlaying = false;
    }
}
