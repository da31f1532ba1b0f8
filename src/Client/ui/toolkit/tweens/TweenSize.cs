using EbonEngine;

namespace Client.Toolkit;

/// <summary>The base of the tweens of a widget's width and height.</summary>
[Requires<UIWidget>]
public abstract partial class TweenSize() : ValueTween<int>(100)
{
    /// <summary>Repositions the nearest parent table as the size changes.</summary>
    [Stored] public bool updateTable;

    UITable? mTable;

    public UIWidget cachedWidget => field ??= GameObject.Get<UIWidget>()!;

    protected override void OnUpdate(float factor, bool isFinished)
    {
        value = (int)MathF.Round(from * (1 - factor) + to * factor);
        if (updateTable) updateTable = UITable.RepositionParentTable(GameObject, ref mTable);
    }
}
