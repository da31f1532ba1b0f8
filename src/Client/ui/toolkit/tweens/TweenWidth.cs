/*
 * Tweens a widget's width from its size at the call to a given one; Begin returns null without a
 * widget.
 */
using EbonEngine;

namespace Client.Toolkit;

public sealed partial class TweenWidth : TweenSize
{
    /// <summary>
    /// RunTo reads this once to set the tween's start.
    /// </summary>
    public override int value { get => cachedWidget.width; set => cachedWidget.width = value; }

    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="duration">Seconds.</param>
    public static TweenWidth? Begin(UIWidget? widget, float duration, int width) =>
        RunTo(Begin<TweenWidth>(widget.OrNull()?.GameObject, duration), width);
}
