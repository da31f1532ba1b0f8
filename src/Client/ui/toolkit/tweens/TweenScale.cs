/*
 * Tweens the object's local scale, blending from and to in each update and repositioning a parent
 * table on request.
 */
using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

public sealed partial class TweenScale() : ValueTween<Vector3>(Vector3.One)
{
    /// <summary>Repositions the nearest parent table as the scale changes.</summary>
    [Stored] public bool updateTable;

    UITable? mTable;

    public override Vector3 value { get => Transform.LocalScale; set => Transform.LocalScale = value; }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        value = from * (1 - factor) + to * factor;
        // Runs after the new scale is set. The result overwrites the flag, so one false ends the
        // repositioning for later updates too.
        if (updateTable) updateTable = UITable.RepositionParentTable(GameObject, ref mTable);
    }

    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="duration">Seconds.</param>
    public static TweenScale? Begin(GameObject? target, float duration, Vector3 scale) =>
        RunTo(Begin<TweenScale>(target, duration), scale);
}
