using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

public sealed partial class TweenScale : UITweener
{
    [Stored] public Vector3 from = Vector3.One, to = Vector3.One;
    /// <summary>The nearest table above makes room while the object grows.</summary>
    [Stored] public bool updateTable;

    UITable? mTable;

    public Vector3 value { get => Transform.LocalScale; set => Transform.LocalScale = value; }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        value = from * (1 - factor) + to * factor;
        if (updateTable) updateTable = UITable.TellAbove(GameObject, ref mTable);
    }

    public static TweenScale? Begin(GameObject? target, float duration, Vector3 scale)
    {
        if (Begin<TweenScale>(target, duration) is not { } tween) return null;
        (tween.from, tween.to) = (tween.value, scale);
        tween.FinishIfInstant();
        return tween;
    }

    public override void SetStartToCurrentValue() => from = value;
    public override void SetEndToCurrentValue() => to = value;
    public void SetCurrentValueToStart() => value = from;
    public void SetCurrentValueToEnd() => value = to;
}
