using EbonEngine;

namespace Client.Toolkit;

[Requires<UIWidget>]
public sealed partial class TweenHeight() : ValueTween<int>(100)
{
    /// <summary>Repositions the nearest parent table as the size changes.</summary>
    [Stored] public bool updateTable;

    UIWidget? mWidget;
    UITable? mTable;

    public UIWidget cachedWidget => mWidget ??= GameObject.Get<UIWidget>()!;
    public override int value { get => cachedWidget.height; set => cachedWidget.height = value; }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        value = (int)MathF.Round(from * (1 - factor) + to * factor);
        if (updateTable) updateTable = UITable.RepositionParentTable(GameObject, ref mTable);
    }

    public static TweenHeight? Begin(UIWidget? widget, float duration, int height) =>
        RunTo(Begin<TweenHeight>(widget.OrNull()?.GameObject, duration), height);
}
