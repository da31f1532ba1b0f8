using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>
/// Fades the screen to a colour, from it, or both. It blocks touches meanwhile, survives scene changes and destroys itself at the end.
/// </summary>
/// <example><code>
/// UIFadeInOutPanel.BeginFade():Init(1, black, function() print("done") end)
/// </code></example>
public partial class UIFadeInOutPanel : ScriptBehaviour
{
    /// <summary>From transparent to the colour, from the colour to transparent, or both one after the other.</summary>
    public enum FADEMODE
    {
        /// <summary>From transparent to the colour.</summary>
        FADE_IN,
        /// <summary>From the colour to transparent.</summary>
        FADE_OUT,
        FADE_INOUT,
    }

    UITexture? mTexture;
    /// <summary>A 1×1 texture of the colour.</summary>
    Texture? pixel;
    /// <summary>Seconds at full opacity, and seconds of the fade that follows.</summary>
    float stayTime, mDuration;
    float mPastTime;
    FADEMODE fadeMode = FADEMODE.FADE_INOUT;
    LuaFunction? mEndCallBack, mHalfTimeCallback;

    /// <summary>Call <c>Init</c> on the result in the same frame.</summary>
    public static UIFadeInOutPanel BeginFade() => new GameObject("UIFadeInOutPanel") { KeptAcrossScenes = true }.Add<UIFadeInOutPanel>();

    /// <summary>Fades to the colour and back.</summary>
    /// <param name="duration">Seconds for both together, which stand still in a pause.</param>
    /// <param name="callBack">Called without arguments at the end.</param>
    public void Init(float duration, Color color, LuaFunction? callBack) => Init(duration, color, callBack, null);
    /// <summary>
    /// Fades once. FADE_IN reaches the full colour after a third of the duration, and keeps it until the cover disappears at the end.
    /// </summary>
    /// <param name="duration">Seconds, which stand still in a pause.</param>
    /// <param name="callBack">Called without arguments at the end.</param>
    public void Init(float duration, Color color, FADEMODE fadeMode, LuaFunction? callBack) => Init(0, duration, color, fadeMode, callBack);

    /// <summary>
    /// Covers the screen with the colour for a time and then fades once. FADE_IN uncovers the scene first, and then fades to the colour again.
    /// </summary>
    /// <param name="stayTime">Seconds for which the colour is shown before the fade.</param>
    /// <param name="duration">Seconds, which stand still in a pause.</param>
    /// <param name="callBack">Called without arguments at the end.</param>
    public void Init(float stayTime, float duration, Color color, FADEMODE fadeMode, LuaFunction? callBack)
    {
        Init(duration, color, callBack, null);
        this.stayTime = stayTime;
        this.fadeMode = fadeMode;
        ShowOpacity();
    }

    /// <summary>Fades to the colour and back.</summary>
    /// <param name="duration">Seconds for both together, which stand still in a pause.</param>
    /// <param name="callBack">Called without arguments at the end.</param>
    /// <param name="halfTimeCallback">Called without arguments in the middle, when nothing but the colour can be seen.</param>
    public void Init(float duration, Color color, LuaFunction? callBack, LuaFunction? halfTimeCallback)
    {
        RemoveCover();
        stayTime = mPastTime = 0;
        fadeMode = FADEMODE.FADE_INOUT;
        mDuration = duration;
        mEndCallBack = callBack;
        mHalfTimeCallback = halfTimeCallback;
        pixel = new Texture(1, 1) { Name = "fade" };
        Color32 shown = color;
        pixel.SetPixels([shown.R, shown.G, shown.B, shown.A]);
        pixel.Apply();
        mTexture = ScreenCover.Create("FadeInOutPanel");
        PentoTools.AddWidgetCollider(mTexture.GameObject);
        mTexture.mainTexture = pixel;
        mTexture.type = UIBasicSprite.Type.Sliced;
        ShowOpacity();
    }

    protected override void OnUpdate()
    {
        bool goesOn = mPastTime <= mDuration + stayTime; // false for NaN, which ends the fade
        if (mTexture == null || !goesOn)
        {
            var ended = mTexture;
            TakeAndCall(ref mEndCallBack);
            if (ReferenceEquals(ended, mTexture)) Destroy();   // the callback may have begun anew with Init
            return;
        }
        mPastTime += Time.Delta;
        ShowOpacity();
        if (mPastTime - stayTime > mDuration / 2) TakeAndCall(ref mHalfTimeCallback);
    }

    void ShowOpacity()
    {
        float passed = mPastTime - stayTime;
        mTexture!.alpha = passed < 0 ? 1 : Math.Clamp(Opacity(mDuration > 0 ? passed / mDuration : 1), 0, 1);
    }

    /// <param name="part">The fade's progress, from 0 to 1.</param>
    float Opacity(float part) => fadeMode switch
    {
        FADEMODE.FADE_OUT => 1 - part,
        FADEMODE.FADE_IN => 3 * part,
        _ => MathF.Sin(MathF.PI * part),
    };

    static void TakeAndCall(ref LuaFunction? callback)
    {
        using var function = callback;
        callback = null; // the callback may start the next fade
        function?.Call();
    }

    /// <summary>Runs no callback.</summary>
    public void Destroy() => PentoTools.Destroy(GameObject);
    /// <summary>Uncovers the scene in the next frame, when a cover that is created now can be seen.</summary>
    internal void End() => mDuration = float.NaN;

    protected override void OnDestroyed() => RemoveCover();

    void RemoveCover()
    {
        if (mTexture != null) DestroyNow(mTexture.Transform.Parent!.GameObject);
        DestroyNow(pixel);
        mEndCallBack?.Dispose();
        mHalfTimeCallback?.Dispose();
        mEndCallBack = mHalfTimeCallback = null;
    }
}
