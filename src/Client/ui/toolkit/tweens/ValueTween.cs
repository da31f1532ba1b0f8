using System.Runtime.InteropServices;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A tween of one value between two end points. Subclasses define where the value is stored and how it is interpolated. One that a script
/// adds plays at once: set its ends in the same frame.
/// </summary>
public abstract partial class ValueTween<T> : UITweener where T : unmanaged
{
    [Stored] public T from, to;

    /// <param name="initial">The default of both ends.</param>
    private protected ValueTween(T initial) => from = to = initial;

    public abstract T value { get; set; }

    /// <summary>Sets <see cref="from"/> to the present value.</summary>
    public override void SetStartToCurrentValue() => from = value;
    /// <summary>Sets <see cref="to"/> to the present value.</summary>
    public override void SetEndToCurrentValue() => to = value;
    /// <summary>Sets the value to <see cref="from"/>, and leaves the tween running.</summary>
    public void SetCurrentValueToStart() => value = from;
    /// <summary>Sets the value to <see cref="to"/>, and leaves the tween running.</summary>
    public void SetCurrentValueToEnd() => value = to;

    /// <summary>
    /// Runs a tween that <see cref="UITweener.Begin{T}"/> has prepared from its current value to the given end. An end that is no number
    /// changes nothing, since every later tween would begin there.
    /// </summary>
    private protected static TTween? RunTo<TTween>(TTween? tween, T end) where TTween : ValueTween<T>
    {
        if (tween is null) return null;
        tween.from = tween.value;
        tween.to = IsNumber(end) ? end : tween.from;
        tween.FinishIfInstant();
        return tween;
    }

    static bool IsNumber(T value)
    {
        if (value is int) return true;
        foreach (float part in MemoryMarshal.Cast<T, float>(new ReadOnlySpan<T>(in value)))
            if (float.IsNaN(part)) return false;
        return true;
    }
}
