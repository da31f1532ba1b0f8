using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Blinks the object's sprite between two colours that are added to its picture: black is the normal look. The sprite's own colour and
/// transparency are left out meanwhile, and restored when the tween ends or is disabled. A label of a plain font shows the two colours
/// themselves: for that and for a tinted sprite, use <see cref="TweenColor"/>.
/// </summary>
public sealed partial class TweenBlink() : ValueTween<Color>(Color.Black)
{
    /// <summary>The colour to restore.</summary>
    [Stored] public Color backColor = Color.White;

    /// <summary>The colour is to be restored. A copy knows it from its original.</summary>
    [Stored] bool isBlinking;
    bool mCached;
    UISprite? mSprite;
    UILabel? mLabel;

    public override Color value
    {
        get
        {
            Cache();
            return mSprite != null ? mSprite.color : mLabel != null ? mLabel.color : Color.Black;
        }
        set
        {
            Cache();
            if (mSprite != null) mSprite.color = value;
            if (mLabel != null) mLabel.color = value;
        }
    }

    void Cache()
    {
        if (mCached) return;
        mCached = true;
        mSprite = GameObject.Get<UISprite>();
        mLabel = GameObject.Get<UILabel>();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Cache();
        if (!isBlinking) backColor = value;
        isBlinking = true;
        SetBlink(true);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        SetBlink(false);
        isBlinking = false;
        value = backColor;
    }

    void SetBlink(bool on)
    {
        if (mSprite != null) mSprite.Blink = on;
        if (mLabel != null) mLabel.Blink = on;
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = Color.Lerp(from, to, factor);

    /// <summary>
    /// Passes once from the widget's present colour to this one. To go on blinking until the component is disabled, set
    /// <see cref="UITweener.style"/> to PingPong on the result, and its "from" to black.
    /// </summary>
    /// <param name="duration">Seconds.</param>
    public static TweenBlink? Begin(GameObject? target, float duration, Color color) =>
        RunTo(Begin<TweenBlink>(target, duration), color);
}
