using Client.Core;
using Client.Fx;
using EbonEngine;
using FxType = Client.Fx.AttachedFX.TAttachedFxType;

namespace Client.Actor;

/// <summary>The effects attached to a model, in three lists by what ends them.</summary>
sealed class ModelAttachedFx(ModelData model)
{
    readonly List<AttachedFX> mAttachedFXListForCurrentAnim = new(2), mPlayOnceFx = new(2), mStaticFx = new(2);

    public IReadOnlyList<AttachedFX> CurrentAnim => mAttachedFXListForCurrentAnim;
    public IReadOnlyList<AttachedFX> PlayOnce => mPlayOnceFx;
    public IReadOnlyList<AttachedFX> Static => mStaticFx;

    public AttachedFX? Attach(AttachFxBuildInfo? buildInfo)
    {
        if (string.IsNullOrEmpty(buildInfo?.PSName) || DebugSwitches.HideAllEffects) return null;
        if (CAttachedFxManager.Instance.CreateAttachedFx() is not { } fx) return null;
        if (!fx.Create(model, buildInfo))
        {
            Release(fx);
            return null;
        }
        switch (buildInfo.FxType)
        {
            case FxType.AnimFx: mAttachedFXListForCurrentAnim.Add(fx); break;
            case FxType.PlayOnceFx: mPlayOnceFx.Add(fx); break;
            case FxType.StaticFx or FxType.None: mStaticFx.Add(fx); break;
            // The caller gets it nevertheless. The model neither steps nor removes it.
            default: JLog.LogWarning("Unknown FxType to Attach, fxName={0}", buildInfo.PSName); break;
        }
        return fx;
    }

    public void Update()
    {
        Step(mAttachedFXListForCurrentAnim, timesOut: false);
        Step(mStaticFx, timesOut: false);
        Step(mPlayOnceFx, timesOut: true);
    }

    /// <summary>Iterates backwards. An effect's step may call a script, which may add and remove any effects.</summary>
    static void Step(List<AttachedFX> effects, bool timesOut)
    {
        for (int i = effects.Count - 1; i >= 0; i--)
        {
            var fx = effects[i];
            fx.Update();
            int place = i < effects.Count && effects[i] == fx ? i : effects.IndexOf(fx);
            if (place < 0 || place > i)
            {
                // It was removed. The pool may have given it out again for a new effect.
                i = Math.Min(i, effects.Count);
                continue;
            }
            i = place;
            if (!timesOut || !fx.IsTimeOut()) continue;
            effects.RemoveAt(i);
            Release(fx, giveBack: false);   // a script may still hold it
        }
    }

    /// <summary>Removes the effect from whichever list holds it.</summary>
    public bool Remove(AttachedFX? fx)
    {
        if (fx is null || !(mStaticFx.Remove(fx) || mPlayOnceFx.Remove(fx) || mAttachedFXListForCurrentAnim.Remove(fx))) return false;
        Release(fx);
        return true;
    }

    public void RemoveAnimFx() => ReleaseAll(mAttachedFXListForCurrentAnim);

    public void RemoveAll()
    {
        ReleaseAll(mAttachedFXListForCurrentAnim);
        ReleaseAll(mPlayOnceFx);
        ReleaseAll(mStaticFx);
    }

    /// <summary>Call when the model has got another object. An effect on a socket that a script has added moves with the socket.</summary>
    public void FollowObject(ObjectSnapshot? old)
    {
        foreach (var fx in All)
            if (old?.Contains(fx.Anchor) == true) fx.FollowObject();
    }

    public void Hide(bool hide)
    {
        foreach (var fx in All) fx.SetHideObject(hide);
    }

    /// <summary>Call when the model has been shown or hidden.</summary>
    public void UpdateVisibility()
    {
        foreach (var fx in All) fx.UpdateVisibility();
    }

    /// <summary>A copy, because effects may be removed meanwhile.</summary>
    AttachedFX[] All => [.. mAttachedFXListForCurrentAnim, .. mPlayOnceFx, .. mStaticFx];

    static void ReleaseAll(List<AttachedFX> effects)
    {
        while (effects is [.., var last])
        {
            effects.RemoveAt(effects.Count - 1);
            Release(last);
        }
    }

    static void Release(AttachedFX fx, bool giveBack = true)
    {
        fx.Clear();
        CAttachedFxManager.Instance.DestroyAttachedFx(fx, giveBack);
    }
}
