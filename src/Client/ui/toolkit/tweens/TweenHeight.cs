using EbonEngine;

namespace Client.Toolkit;

[Requires<UIWidget>]
public sealed partial class TweenHeight : UITweener
{
    [Stored] public int from = 100, to = 100;
    /// <summary>The nearest table above makes room while the widget grows.</summary>
    [Stored] public bool updateTable;

    UIWidget? mWidget;
    UITable? mTable;

    public UIWidget cachedWidget => mWidget ??= GameObject.Get<UIWidget>()!;
    public int value { get => cachedWidget.height; set => cachedWidget.height = value; }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        value = (int)MathF.Round(from * (1 - factor) + to * factor);
        if (updateTable) updateTable = UITable.TellAbove(GameObject, ref mTable);
    }

    public static TweenHeight? Begin(UIWidget? widget, float duration, int height)
    {
        if (Begin<TweenHeight>(widget.OrNull()?.GameObject, duration) is not { } tween) return null;
        (tween.from, tween.to) = (widget!.height, height);
        tween.FinishIfInstant();
        return tween;
    }

    public override void SetStartToCurrentValue() => from = value;
    public override void SetEndToCurrentValue() => to = value;
    public void SetCurrentValueToStart() => value = from;
    public void SetCurrentValueToEnd() => value = to;
}
