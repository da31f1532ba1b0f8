using System.Numerics;
using Client.Core;
using Client.Render;
using EbonEngine;
using Scripting;

namespace Client.Fx;

/// <summary>
/// An effect that stands in the world on its own: <c>CSceneFxManager.GetInstance():CreateSceneFx():Create(SceneFx.mSceneBuildInfo)</c>.
/// <see cref="FxManager"/> steps it from its creation to its end. A change of scene does not end it.
/// </summary>
public sealed class SceneFx : EffectHandle, ITransitionEffect, IDisposable, IPooledObjSupporter
{
    public delegate void mSuccessCallBack(SceneFx fx);

    /// <summary>The record that scripts fill before they create an effect.</summary>
    public static SceneFxBuildInfo mSceneBuildInfo = new();

    /// <summary>Everything that belongs to one effect. A handle that is created again or returned to its pool gets a new one.</summary>
    sealed class Use
    {
        public string m_effectName = "";
        public SceneFxType FxType = SceneFxType.None;
        public LuaFunction? mDestroyLuaCB;
        public mSuccessCallBack? mSuccCallBack;
        public Action<SceneFx>? OnLost;
        public float TimeOutDate;
        public bool mHasCalledLuaCB, mIsPlaying;
    }

    Use use = new();

    [HideFromLua]
    public SceneFx() { }

    /// <summary>Called once, after the script's success callback. The effect then starts a frame later.</summary>
    public mSuccessCallBack? mSuccCallBack { get => use.mSuccCallBack; set => use.mSuccCallBack = value; }
    /// <summary>Called once, when the effect did not load or its object was destroyed from outside.</summary>
    internal Action<SceneFx>? OnLost { set => use.OnLost = value; }

    /// <summary>Its index in the <see cref="SceneFxList"/>.</summary>
    internal int ListIndex = -1;
    internal bool IsRegistered => ListIndex >= 0;

    public SceneFxType GetFxType() => use.FxType;
    public string GetEffectName() => use.m_effectName;
    /// <summary>Changes only what <see cref="GetEffectName"/> gives.</summary>
    public void SetEffectName(string name) => use.m_effectName = name;

    /// <summary>Begins to load an effect and plays it when it is there. What the handle showed before ends without its callback.</summary>
    public void Create(SceneFxBuildInfo buildInfo)
    {
        Forget();
        // Without a name it is never registered, so nothing would ever give it back: the pool forgets it now.
        // Do not return here: the lines below also take the callbacks out of the record, or the next effect could get them.
        if (string.IsNullOrEmpty(buildInfo.fxName)) CSceneFxManager.Instance.DestroySceneFx(this, giveBack: false);
        use.m_effectName = buildInfo.fxName;
        use.FxType = buildInfo.fxType;
        use.mDestroyLuaCB = buildInfo.destroyCallBack;
        use.mSuccCallBack = buildInfo.mSuccessCallBack;
        var success = buildInfo.sucCallBack;
        buildInfo.sucCallBack = buildInfo.destroyCallBack = null;
        FX = FxManager.Instance.CreateParticleInstance(buildInfo.fxName, buildInfo.spawnPos, buildInfo.fxWeight, success,
            buildInfo.forceCreate, buildInfo.hideFxStrategy, buildInfo.isFitScale);
        if (FX is null) return;
        FX.SetLayer(CommonConst.SceneEffectLayer);
        FX.SetForceLoop(use.FxType == SceneFxType.PlayLoop);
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
        if (!instance.IsCreateComplete || !use.mHasCalledLuaCB && !CallBack()) return;
        if (!use.mIsPlaying)
        {
            if (!instance.MayBegin) return;
            Begin(instance);
        }
        if (!PlaysOnce || !IsTimeOut()) return;
        if (use.FxType == SceneFxType.PlayOnceDestroy) DestroyPlayOnceFx();
        else
        {
            instance.SetHideObject(true);
            use.mIsPlaying = false;
        }
    }

    bool PlaysOnce => use.FxType is SceneFxType.PlayOnceDestroy or SceneFxType.PlayOnceHide;

    /// <summary>False when the step ends here.</summary>
    bool CallBack()
    {
        use.mHasCalledLuaCB = true;
        if (!CallLuaSucCallBack()) return false;
        if (use.mSuccCallBack is not { } ready) return true;
        ready(this);
        return false;
    }

    /// <summary>An effect that plays once is over, or hides for its next use. The other types wait for their object or their owner.</summary>
    void EndLost()
    {
        FX?.UpdateBudget();
        var lost = use.OnLost;
        use.OnLost = null;
        if (lost is not null) lost(this);
        else if (use.FxType == SceneFxType.PlayOnceDestroy) DestroyPlayOnceFx();
        else if (use.FxType == SceneFxType.PlayOnceHide) FX?.SetHideObject(true);
    }

    /// <summary>Shows it too. Does nothing before its success callback.</summary>
    public void Play()
    {
        if (FX is not { IsCreateComplete: true } instance) return;
        instance.SetHideObject(false);
        Begin(instance);
    }

    void Begin(ParticleInstance instance)
    {
        use.mIsPlaying = true;
        instance.Play(restart: use.FxType == SceneFxType.PlayOnceHide);
        CalcTimeOut();
    }

    /// <summary>Shows it and plays it from its beginning. Does nothing before its success callback.</summary>
    public void Restart()
    {
        if (FX is not { IsCreateComplete: true } instance) return;
        instance.SetHideObject(false);
        instance.Play(restart: true);
        CalcTimeOut();
    }

    /// <summary>Prolongs an effect that plays once: its life time begins anew, but it is not played again.</summary>
    public void CalcTimeOut()
    {
        if (PlaysOnce && FX is not null) use.TimeOutDate = Time.Now + FX.LifeTime;
    }

    private protected override ref float TimeOutDate => ref use.TimeOutDate;

    /// <summary>
    /// For an effect of type <see cref="SceneFxType.PlayOnceDestroy"/>: whether it is over or did not load. An endless one gives true while it plays.
    /// </summary>
    public bool IsTimeOut() => HasTimedOut(use.TimeOutDate, use.mIsPlaying);

    /// <summary>Where it is on the map: the world's z is the negative of this one.</summary>
    public void SetPosition(Vector3 pos) => SetPosition(pos.X, pos.Y, pos.Z);
    /// <inheritdoc cref="SetPosition(Vector3)"/>
    public void SetPosition(float x, float y, float z) => FX?.Pos = new(x, y, -z);
    /// <summary>In the world, unless a script has made its object a child of another. z is not negated.</summary>
    public void SetLocalPosition(Vector3 pos) => FX?.LocalPos = pos;
    /// <inheritdoc cref="SetLocalPosition(Vector3)"/>
    public void SetLocalPosition(float x, float y, float z) => SetLocalPosition(new Vector3(x, y, z));
    /// <summary>In the world: its z is the negative of that of <c>SetPosition</c>.</summary>
    public Vector3 GetPosition() => FX?.Pos ?? Vector3.Zero;

    /// <summary>
    /// Takes the effect away and calls its destroy callback. The handle can be created again. It stays until <see cref="Destroy"/>, unless its
    /// type is <see cref="SceneFxType.PlayOnceDestroy"/>.
    /// </summary>
    public void Clear()
    {
        ReleaseInstance();
        using var callback = use.mDestroyLuaCB;
        use.mDestroyLuaCB = null;
        callback?.Call();
    }

    /// <inheritdoc cref="Clear"/>
    public void Dispose() => Clear();

    /// <summary>
    /// Ends it for good: the script's reference is invalid afterwards. Does nothing for <see cref="SceneFxType.PlayOnceDestroy"/>, which ends
    /// by itself.
    /// </summary>
    public void Destroy()
    {
        if (use.FxType != SceneFxType.PlayOnceDestroy) End(giveBack: true);
    }

    /// <summary>Ends it at once, whatever its type.</summary>
    public void DestroyPlayOnceFx() => End(giveBack: false);

    /// <summary>The destroy callback may destroy this effect or create it again.</summary>
    /// <param name="giveBack">Also makes the script's reference invalid.</param>
    void End(bool giveBack)
    {
        bool wasRegistered = FxManager.Instance.RemoveSceneFx(this);
        var endingUse = use;
        Clear();
        if (wasRegistered && use == endingUse) CSceneFxManager.Instance.DestroySceneFx(this, giveBack);
    }

    void IPooledObjSupporter.Reset() => Forget();

    /// <summary>Drops whatever is left of an earlier use, without calling back.</summary>
    void Forget()
    {
        ReleaseInstance();
        use.mDestroyLuaCB?.Dispose();
        use = new();
    }
}
