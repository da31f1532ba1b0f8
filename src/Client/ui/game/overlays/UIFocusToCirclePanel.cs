using System.Numerics;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>
/// Darkens the screen except for a circle, which first changes its radius and then sharpens its edge. It does not block touches. Positions
/// and lengths are in screen pixels from the lower left corner. A window with window:Get("UIPanel").depth = 600001 lies in front of it.
/// </summary>
public partial class UIFocusToCirclePanel : ScriptBehaviour
{
    const float mStartBlurRadius = 100;

    static readonly PropertyId color = "_Color", centre = "_Center", opacity = "_Alpha", radius = "_Radius", blurRadius = "_BlurRadius";

    UITexture? mTexture;
    /// <summary>Seconds of the whole animation, and of its first phase, in which the radius changes.</summary>
    float mDuration, mDuration1;
    float mPastTime, mPastDelayTime, mDelayCloseTime;
    float mStartRadius, mEndRadius, mEndBlurRadius, mAlpha;
    Vector2 mCenter;
    Color mColor;
    LuaFunction? mEndCallBack;

    /// <summary>Call <see cref="Init"/> on the result in the same frame.</summary>
    public static UIFocusToCirclePanel BeginFocus() => new GameObject("UIFocusToCirclePanel").Add<UIFocusToCirclePanel>();

    /// <summary>Shows the mask. It takes no touches: the player can still use what is dark.</summary>
    /// <param name="duration">Seconds.</param>
    /// <param name="startRadius">In screen pixels: UI units divided by <see cref="UIRoot.pixelSizeAdjustment"/>.</param>
    /// <param name="center">In screen pixels from the lower left corner.</param>
    /// <param name="alpha">How dark the rest of the screen is, from 0 to 1.</param>
    /// <param name="delayCloseTime">Seconds for which it stays after the animation; 0 keeps it until it is closed.</param>
    /// <param name="callBack">Called without arguments after the animation or, with a delayCloseTime, when the mask closes.</param>
    public void Init(float duration, float startRadius, float endRadius, Vector2 center, float alpha, Color color, float delayCloseTime, LuaFunction? callBack)
    {
        RemoveCover();
        Enabled = true;
        mPastTime = 0;
        mPastDelayTime = 0;
        mStartRadius = startRadius;
        mEndRadius = endRadius;
        mEndBlurRadius = Math.Clamp(endRadius, 0.1f, 5);
        mCenter = center;
        mAlpha = alpha;
        mColor = color;
        mDuration = duration;
        mDelayCloseTime = delayCloseTime;
        mEndCallBack = callBack;
        // The duration is split between the two phases in proportion to their distances.
        float sizeChange = Math.Abs(endRadius - startRadius), edgeChange = mStartBlurRadius - mEndBlurRadius;
        mDuration1 = duration * sizeChange / (sizeChange + edgeChange);

        mTexture = ScreenCover.Create("FocusToCirclePanel");
        mTexture.mainTexture = Texture.Black;
        mTexture.shader = ShaderManager.Instance.FindShader("J/ScreenEffect/ScreenCircleEffect");
        mTexture.onRender = ShowCircle;
    }

    protected override void OnUpdate()
    {
        if (mTexture == null) Destroy();
        else if (mPastTime <= mDuration) mPastTime += Time.Delta;
        else if (mDelayCloseTime <= 0) RunEndCallback();
        else if ((mPastDelayTime += Time.Delta) >= mDelayCloseTime)
        {
            var ended = mTexture;
            RunEndCallback();
            if (ReferenceEquals(ended, mTexture)) Destroy();   // the callback may have begun anew with Init
        }
    }

    void ShowCircle(Material material)
    {
        material.Set(color, mColor);
        material.Set(centre, new Vector4(mCenter, 0, 0));
        material.Set(opacity, mAlpha);
        material.Set(radius, float.Lerp(mStartRadius, mEndRadius, Part(mPastTime, mDuration1)));
        material.Set(blurRadius, float.Lerp(mStartBlurRadius, mEndBlurRadius, Part(mPastTime - mDuration1, mDuration - mDuration1)));
    }

    static float Part(float passed, float whole) => whole > 0 ? Math.Clamp(passed / whole, 0, 1) : 1;

    void RunEndCallback()
    {
        using var function = mEndCallBack;
        mEndCallBack = null;
        function?.Call();
    }

    /// <summary>A paused mask is invisible, and its time stands still.</summary>
    internal void Pause(bool isPaused)
    {
        Enabled = !isPaused;
        if (mTexture != null) mTexture.Transform.Parent!.GameObject.Active = !isPaused;
    }

    /// <summary>Removes the mask, without the callback.</summary>
    public void Close() => Destroy();
    /// <summary>Removes the mask, without the callback.</summary>
    public void Destroy() => PentoTools.Destroy(GameObject);

    /// <summary>A scene change destroys this object but not the panel, so the panel is removed here.</summary>
    protected override void OnDestroyed() => RemoveCover();

    void RemoveCover()
    {
        if (mTexture != null) DestroyNow(mTexture.Transform.Parent!.GameObject);
        mEndCallBack?.Dispose();
        mEndCallBack = null;
    }
}
