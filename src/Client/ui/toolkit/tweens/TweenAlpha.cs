using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Tweens the alpha of the object's widget or panel, else of its renderer's material, else of its first child widget. It cannot be seen on an
/// opaque material.
/// </summary>
public sealed partial class TweenAlpha() : ValueTween<float>(1)
{
    UIRect? mRect;
    Material? mMat;
    bool mCached;

    public override float value
    {
        get
        {
            Cache();
            return mRect != null ? mRect.alpha : mMat != null ? mMat.Color.A : 1;
        }
        set
        {
            Cache();
            if (mRect != null) mRect.alpha = value;
            else if (mMat != null) mMat.Color = mMat.Color with { A = value };
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (mMat is not null) mCached = false;   // a script may have replaced it since the last run
    }

    void Cache()
    {
        if (mCached) return;
        mCached = true;
        mRect = GameObject.Get<UIRect>();
        if (mRect != null) return;
        mMat = GameObject.Get<Renderer>()?.Material;
        if (mMat == null) mRect = GameObject.GetInChildren<UIRect>();
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = float.Lerp(from, to, Math.Clamp(factor, 0, 1));

    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="duration">Seconds.</param>
    /// <param name="alpha">From 0, which is invisible, to 1.</param>
    public static TweenAlpha? Begin(GameObject? target, float duration, float alpha) =>
        RunTo(Begin<TweenAlpha>(target, duration), alpha);
}
