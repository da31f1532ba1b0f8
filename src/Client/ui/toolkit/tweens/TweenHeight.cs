/*
 * Tweens a widget's height, using the rounding update inherited from TweenSize; Begin passes a
 * null widget on as a null target.
 */
using EbonEngine;

namespace Client.Toolkit;

public sealed partial class TweenHeight : TweenSize
{
    public override int value { get => cachedWidget.height; set => cachedWidget.height = value; }

    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="duration">Seconds.</param>
    public static TweenHeight? Begin(UIWidget? widget, float duration, int height) =>
        RunTo(Begin<TweenHeight>(widget.OrNull()?.GameObject, duration), height);
}
