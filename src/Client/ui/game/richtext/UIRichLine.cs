namespace Client.GameUI;

/// <summary>A line of a rich text: its pieces from left to right.</summary>
sealed class UIRichLine(UIRichlabel richLabel)
{
    readonly UIHAlign algin = richLabel.align;
    readonly List<(UIRichlabel.RichWidget Piece, UIRichNode Node)> mLindeNode = [];

    public float Width { get; private set; }
    public int Height { get; private set; }
    /// <summary>How far the space at its end hangs over the label's edge.</summary>
    public float Overhang { get; set; }

    public void AddNode(UIRichlabel.RichWidget piece, UIRichNode node)
    {
        mLindeNode.Add((piece, node));
        Width += WidthOf(piece);
        Height = Math.Max(Height, piece.widget.height);
    }

    /// <summary>Without the padding that makes a label's size even.</summary>
    static float WidthOf(UIRichlabel.RichWidget piece) => piece.widget is Toolkit.UILabel label ? label.printedSize.X : piece.widget.width;

    float GetOffsetX() => algin switch
    {
        UIHAlign.UIAlign_AtRight => richLabel.width - Width + Overhang,
        UIHAlign.UIAlign_AtCenter => (richLabel.width - Width + Overhang) / 2,
        _ => 0,
    };

    /// <summary>Positions the pieces from the line's upper left corner, and adds their backgrounds and click handlers.</summary>
    public void CreateNodeWidget(float offset_x, float offset_y)
    {
        float x = offset_x + GetOffsetX();
        foreach (var (piece, node) in mLindeNode)
        {
            var widget = piece.widget;
            float left = MathF.Round(x);
            x += WidthOf(piece);
            int free = Height - widget.height;
            int down = node.align switch
            {
                UIVAlign.UIAlign_AtCenter => free / 2,
                UIVAlign.UIAlign_AtBottom => free,
                _ => 0,
            };
            widget.Transform.LocalPosition = node.hasPosition ? node.position
                : new(left + widget.width / 2f, offset_y - down - widget.height / 2f, 0);
            if (node is UIRichText { hasBackground: true } words) richLabel.CreateBackground(piece, words, (int)(MathF.Round(x) - left));
            if (node.eventID >= 0) piece.Listen(richLabel, node);
        }
    }
}
