using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// The label's child widgets. Those that a text does not need are disabled and kept for reuse.
partial class UIRichlabel
{
    /// <summary>Depth offsets: sprites are behind text, and backgrounds behind both.</summary>
    const int SpriteDepth = 1, LabelDepth = 2, BackgroundBelowLabel = 2;

    /// <summary>Stored, so that a cloned label refers to the cloned widgets.</summary>
    [Stored] List<RichWidget> mWidgetList = [];
    /// <summary>For each widget type, the index at which the search for an unused one continues.</summary>
    readonly int[] searched = new int[Enum.GetValues<WidgetType>().Length];

    void CreateLabelNode(UIRichText txtNode, string txt)
    {
        var piece = getEmptyWidget(WidgetType.label);
        var label = (UILabel)piece.widget;
        label.fontSize = txtNode.fontSize;
        label.useBitmapFont = txtNode.useBitmap;
        label.FontName = txtNode.useBitmap ? txtNode.bitmapFontName : txtNode.dynamicFontName;
        label.SilenceSetText(WithMarkup(txtNode, txt));
        label.color = txtNode.color;
        label.effectColor = txtNode.effectColor;
        label.effectStyle = txtNode.effectStyle;
        label.effectDistance = new Vector2(txtNode.effectSize);
        label.alignment = PentoText.Alignment.Left;
        label.applyGradient = txtNode.useGradient;
        if (txtNode.useGradient)
        {
            label.gradientTop = txtNode.topColor;
            label.gradientBottom = txtNode.bottomColor;
        }
        if (txtNode.tweenColor)
            TweenColorLetters.BeginColorTween(label.GameObject, txtNode.tweenColorDuration, (AnimationLetterOrder)txtNode.tweenColorType,
                txtNode.tweenColorList);
        if (txtNode.tweenLetters)
            TweenLetters.BeginTween(label.GameObject, txtNode.tweenLettersDuration, txtNode.tweenLettersType, txtNode.tweenLettersSl,
                txtNode.tweenLettersAlo, txtNode.tweenLettersOverlap, txtNode.tweenLettersRandomDurations, txtNode.tweenLettersRandomness,
                txtNode.tweenLettersOffsetRange, txtNode.tweenLettersPos, txtNode.tweenLettersRot, txtNode.tweenLettersScale, txtNode.tweenLettersAlpha);
        SetPieceDepth(piece, txtNode, LabelDepth);
        label.MakePixelPerfect();
        GetLastRichLine().AddNode(piece, txtNode);
    }

    /// <summary>Wraps the text in the label's own markup for italic, bold, underline and strikethrough.</summary>
    static string WithMarkup(UIRichText look, string text)
    {
        if (look.isItalic) text = $"[i]{text}[/i]";
        if (look.isBold) text = $"[b]{text}[/b]";
        if (look.underLine) text = $"[u]{text}[/u]";
        return look.stroke ? $"[s]{text}[/s]" : text;
    }

    void CreateSpriteNode(UIRichImage imgNode)
    {
        var piece = getEmptyWidget(TypeOf(imgNode));
        var sprite = (UISprite)piece.widget;
        sprite.ignoreBatch = imgNode.ignoreBatch;
        sprite.Gray = imgNode.isgray;
        Show(sprite, imgNode.atlasName, imgNode.spriteList[0]);
        if (sprite is UIExFrameASprite frames)
        {
            frames.mSprites.Clear();
            foreach (string name in imgNode.spriteList[1..]) frames.AddSprite(name);   // the first call also adds the sprite that is shown
            frames.ResetToBegin();
            frames.SetIntervalSec(imgNode.interval);
        }
        sprite.width = imgNode.width;
        sprite.height = imgNode.height;
        sprite.type = imgNode.fillType;
        SetPieceDepth(piece, imgNode, SpriteDepth);
        GetLastRichLine().AddNode(piece, imgNode);
    }

    static WidgetType TypeOf(UIRichImage image) => image.spriteList.Count > 1 ? WidgetType.frameSprite : WidgetType.sprite;

    /// <summary>Adds a background sprite as a child of the text's widget.</summary>
    /// <param name="width">Units from the text's left side to the next piece.</param>
    internal void CreateBackground(RichWidget words, UIRichText node, int width)
    {
        var piece = getEmptyWidget(WidgetType.bgSprite);
        var sprite = (UISprite)piece.widget;
        sprite.Name = "bg";
        Show(sprite, node.bgAtlas, node.bgSprite);
        sprite.type = UIBasicSprite.Type.Sliced;
        sprite.width = node.bgWidth > 0 ? node.bgWidth : width;
        sprite.height = node.bgHeight > 0 ? node.bgHeight : words.widget.height;
        PentoTools.Adopt(sprite.GameObject, words.widget.GameObject);
        if (node.bgWidth <= 0) sprite.Transform.LocalPosition = new((width - words.widget.width) / 2f, 0, 0);
        sprite.ParentHasChanged();
        piece.depth = words.depth - BackgroundBelowLabel;
        sprite.depth = depth + piece.depth;
    }

    /// <summary>The atlases are already loaded, so the sprite appears in the same frame as the text.</summary>
    static void Show(UISprite sprite, string atlas, string spriteName)
    {
        sprite.PerfectAfterLoad = false;
        sprite.AtlasName = atlas;
        sprite.spriteName = spriteName;
        if (!sprite.dirty) return;
        sprite.dirty = false;
        sprite.InitAtlas();
    }

    void SetPieceDepth(RichWidget piece, UIRichNode node, int above)
    {
        piece.depth = node.depth == -1 ? above : above + node.depth;
        piece.widget.depth = depth + piece.depth;
    }

    /// <summary>An unused widget of this label, else one from the shared pool, else a new one.</summary>
    RichWidget getEmptyWidget(WidgetType type)
    {
        var piece = FindUnused(type) ?? AddPiece(type);
        piece.used = true;
        piece.Clear();
        if (!piece.widget.Enabled) piece.widget.Enabled = true;
        return piece;
    }

    RichWidget AddPiece(WidgetType type)
    {
        var piece = RichWidgetPool.Take(type, GameObject) ?? new RichWidget { widgetType = type, widget = MakeWidget(type) };
        mWidgetList.Add(piece);
        return piece;
    }

    RichWidget? FindUnused(WidgetType type)
    {
        for (ref int at = ref searched[(int)type]; at < mWidgetList.Count; at++)
            if (mWidgetList[at] is { used: false } piece && piece.widgetType == type && piece.widget != null) return piece;
        return null;
    }

    UIWidget MakeWidget(WidgetType type)
    {
        if (type == WidgetType.frameSprite) return UIExFrameASprite.Create("frameImg", GameObject, "", "")!;
        if (type != WidgetType.label) return UISprite.Create("img", GameObject, "", "")!;
        var label = UILabel.CreateSilence(GameObject, "", 18, "");
        label.dirty = false;   // it must not wait for the resources of other widgets
        return label;
    }

    void ClearWidget()
    {
        mLineList.Clear();
        ReleaseWidgets();
        RetireUnusedWidgets();
    }

    void ReleaseWidgets()
    {
        Array.Clear(searched);
        foreach (var piece in mWidgetList) piece.used = false;
    }

    /// <summary>Disables the widgets that the current text does not use.</summary>
    void RetireUnusedWidgets()
    {
        foreach (var piece in mWidgetList)
            if (!piece.used) piece.Retire();
    }
}
