using EbonEngine;

namespace Client.Toolkit;

/// <summary>A tween of one value between two ends of the same type. Subclasses say where the value lives and how it is interpolated.</summary>
public abstract partial class ValueTween<T> : UITweener where T : unmanaged
{
    [Stored] public T from, to;

    /// <param name="initial">The default of both ends.</param>
    private protected ValueTween(T initial) => from = to = initial;

    public abstract T value { get; set; }

    public override void SetStartToCurrentValue() => from = value;
    public override void SetEndToCurrentValue() => to = value;
    public void SetCurrentValueToStart() => value = from;
    public void SetCurrentValueToEnd() => value = to;

    /// <summary>Has a tween that <see cref="UITweener.Begin{T}"/> has prepared run from its current value to the end.</summary>
    private protected static TTween? RunTo<TTween>(TTween? tween, T end) where TTween : ValueTween<T>
    {
        if (tween is null) return null;
        tween.from = tween.value;
        tween.to = end;
        tween.FinishIfInstant();
        return tween;
    }
}
