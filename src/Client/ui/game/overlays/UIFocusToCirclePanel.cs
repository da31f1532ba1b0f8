using System.Numerics;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>
/// Covers the screen but for a circle, which first changes its size and then gets a sharper edge. Touches go through it.
/// Places and lengths are in pixels of the screen, from its lower left.
/// </summary>
public partial class UIFocusToCirclePanel : ScriptBehaviour
{
    const float mStartBlurRadius = 100;

    static readonly PropertyId color = "_Color", centre = "_Center", opacity = "_Alpha", radius = "_Radius", blurRadius = "_BlurRadius";

    UITexture? mTexture;
    /// <summary>That of the draw call. It is another one when the panel has been drawn anew.</summary>
    Material? mMat;
    /// <summary>Seconds of the whole change, and of its first part, in which the circle changes its size.</summary>
    float mDuration, mDuration1;
    float mPastTime, mPastDelayTime, mDelayCloseTime;
    float mStartRadius, mEndRadius, mEndBlurRadius, mAlpha;
    Vector2 mCenter;
    Color mColor;
    LuaFunction? mEndCallBack;

    /// <summary>The caller goes on with <see cref="Init"/>, in the same frame.</summary>
    public static UIFocusToCirclePanel BeginFocus() => new GameObject("UIFocusToCirclePanel").Add<UIFocusToCirclePanel>();

    /// <param name="delayCloseTime">Seconds for which it stays afterwards; with 0 it stays until it is closed.</param>
    public void Init(float duration, float startRadius, float endRadius, Vector2 center, float alpha, Color color, float delayCloseTime, LuaFunction? callBack)
    {
        RemoveCover();
        (mPastTime, mPastDelayTime) = (0, 0);
        (mStartRadius, mEndRadius, mEndBlurRadius) = (startRadius, endRadius, Math.Clamp(endRadius, 0.1f, 5));
        (mCenter, mAlpha, mColor) = (center, alpha, color);
        (mDuration, mDelayCloseTime, mEndCallBack) = (duration, delayCloseTime, callBack);
        // Both parts together take the whole time, each as much as it has to change.
        float sizeWay = Math.Abs(endRadius - startRadius), edgeWay = mStartBlurRadius - mEndBlurRadius;
        mDuration1 = duration * sizeWay / (sizeWay + edgeWay);

        mTexture = ScreenCover.Create("FocusToCirclePanel");
        mTexture.mainTexture = Texture.Black;
        mTexture.shader = ShaderManager.Instance.FindShader("J/ScreenEffect/ScreenCircleEffect");
    }

    protected override void OnUpdate()
    {
        if (mTexture == null) Destroy();
        else if (mTexture.drawCall?.dynamicMaterial is not { } material) return;
        else if (material != mMat) Describe(material);
        else if (mPastTime <= mDuration)
        {
            mPastTime += Time.Delta;
            ShowCircle();
        }
        else if (mDelayCloseTime <= 0) TellEnd();
        else if ((mPastDelayTime += Time.Delta) >= mDelayCloseTime)
        {
            TellEnd();
            Destroy();
        }
    }

    void Describe(Material material)
    {
        mMat = material;
        mMat.Set(color, mColor);
        mMat.Set(centre, new Vector4(mCenter, 0, 0));
        mMat.Set(opacity, mAlpha);
        ShowCircle();
    }

    void ShowCircle()
    {
        mMat!.Set(radius, float.Lerp(mStartRadius, mEndRadius, Part(mPastTime, mDuration1)));
        mMat.Set(blurRadius, float.Lerp(mStartBlurRadius, mEndBlurRadius, Part(mPastTime - mDuration1, mDuration - mDuration1)));
    }

    static float Part(float passed, float whole) => whole > 0 ? Math.Clamp(passed / whole, 0, 1) : 1;

    void TellEnd()
    {
        using var function = mEndCallBack;
        mEndCallBack = null;
        function?.Call();
    }

    public void Close() => Destroy();
    public void Destroy() => PentoTools.Destroy(GameObject);

    /// <summary>Also when the scene has changed, which this object does not outlive and the panel would.</summary>
    protected override void OnDestroyed() => RemoveCover();

    void RemoveCover()
    {
        if (mTexture != null) DestroyNow(mTexture.Transform.Parent!.GameObject);
        mEndCallBack?.Dispose();
        mEndCallBack = null;
    }
}
