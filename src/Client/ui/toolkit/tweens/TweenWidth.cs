using EbonEngine;

namespace Client.Toolkit;

[Requires<UIWidget>]
public sealed partial class TweenWidth() : ValueTween<int>(100)
{
    /// <summary>Repositions the nearest parent table as the size changes.</summary>
    [Stored] public bool updateTable;

    UIWidget? mWidget;
    UITable? mTable;

    public UIWidget cachedWidget => mWidget ??= GameObject.Get<UIWidget>()!;
    public override int value { get => cachedWidget.width; set => cachedWidget.width = value; }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        value = (int)MathF.Round(from * (1 - factor) + to * factor);
        if (updateTable) updateTable = UITable.RepositionParentTable(GameObject, ref mTable);
    }

    public static TweenWidth? Begin(UIWidget? widget, float duration, int width) =>
        RunTo(Begin<TweenWidth>(widget.OrNull()?.GameObject, duration), width);
}
