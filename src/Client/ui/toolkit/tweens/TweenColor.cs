using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Tweens the colour of the object's widget, else of its renderer's material, else of its light, else of its first child widget. The alpha is
/// part of it: to tint and fade at once, end in a colour with the final alpha, without a <see cref="TweenAlpha"/>. Of a figure it colours only
/// the first material: use <c>ModelData:ChangeMaterialColor("_Color", …)</c> and SetNormalEffect there.
/// </summary>
public sealed partial class TweenColor() : ValueTween<Color>(Color.White)
{
    UIWidget? mWidget;
    Material? mMat;
    Light? mLight;
    bool mCached;

    public override Color value
    {
        get
        {
            Cache();
            return mWidget != null ? mWidget.color : mMat != null ? mMat.Color : mLight != null ? mLight.Color : Color.Black;
        }
        set
        {
            Cache();
            if (mWidget != null) mWidget.color = value;
            else if (mMat != null) mMat.Color = value;
            else if (mLight != null) mLight.Color = value;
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
        mWidget = GameObject.Get<UIWidget>();
        if (mWidget != null) return;
        mMat = GameObject.Get<Renderer>()?.Material;
        if (mMat != null) return;
        mLight = GameObject.Get<Light>();
        if (mLight == null) mWidget = GameObject.GetInChildren<UIWidget>();
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = Color.Lerp(from, to, factor);

    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="duration">Seconds.</param>
    public static TweenColor? Begin(GameObject? target, float duration, Color color) =>
        RunTo(Begin<TweenColor>(target, duration), color);
}
