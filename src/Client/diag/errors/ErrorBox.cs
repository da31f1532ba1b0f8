/*
 * Builds a panel with a scrollable text and an OK button entirely in code, under the UI root it is
 * given. The constructor creates the whole widget tree once; afterwards Open, SetText and Hide
 * only change scale, transparency and text, so the same box serves one error after another. Sizes
 * and positions come from one of two layouts, and the static helpers at the end create the
 * objects, widgets and colliders. The owner supplies the action for OK and has to check Exists
 * before using the box again, because it dies with its root.
 */
using System.Numerics;
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.Diag;

/// <summary>The widgets of the error box. They use built-in textures only, so the box also works when the game's resources don't.</summary>
sealed class ErrorBox
{
    const int Depth = 90000, FontSize = 22;
    const string OkText = "确定";

    /// <summary>
    /// Button and Bar are positions relative to the window, but Text is relative to the scroll
    /// holder, which is itself offset by (-284, 141). In landscape, Text.X of -141 therefore lies
    /// at -425 in the window, 25 inside the left edge at -450.
    /// </summary>
    readonly record struct Layout(int Width, int Height, Vector2 Button, Vector2 Text, Vector2 Bar);

    static readonly Layout portrait = new(500, 900, Button: new(200, -480), Text: new(59, 286), Bar: new(285, -1));
    static readonly Layout landscape = new(900, 500, Button: new(400, -270), Text: new(-141, 90), Bar: new(471, -1));

    /// <summary>
    /// Chosen once per box, before the constructor's body runs, since the Add methods read it. A
    /// box that already exists keeps its layout if IsHorizontal changes.
    /// </summary>
    readonly Layout layout = ClientInfo.IsHorizontal ? landscape : portrait;
    readonly GameObject errorWindow;
    readonly UIPanel errorWindowPanel;
    readonly UIScrollView scroll;
    readonly UILabel errText;

    public ErrorBox(GameObject uiRoot, Action ok)
    {
        errorWindow = Child(uiRoot, "ErrorPanel", Vector2.Zero);
        errorWindowPanel = errorWindow.Add<UIPanel>();
        errorWindowPanel.depth = Depth;
        AddBackground();
        AddButton(ok);
        // Has to precede AddErrorLabel, which parents the label to this field's object.
        scroll = AddScrollView();
        errText = AddErrorLabel();
    }

    /// <summary>False once it has been destroyed with its UI root.</summary>
    public bool Exists => errorWindow != null;

    public void Open()
    {
        // The scale goes back to 0.7 first, because an earlier opening left it at 1 and the tween
        // starts from the current scale.
        errorWindow.Transform.LocalScale = new(0.7f, 0.7f, 1);
        TweenScale.Begin(errorWindow, 0.7f, Vector3.One)!.method = TweenType.Elastic_EaseOut;
        errorWindowPanel.alpha = 1;
    }

    /// <summary>
    /// Only makes the panel transparent; the objects stay, and Open restores the alpha.
    /// </summary>
    public void Hide() => errorWindowPanel.alpha = 0;

    public void SetText(string text)
    {
        errText.text = text;
        // Comes after the new text, whose height differs, so that reading starts at the top again.
        scroll.ResetPosition();
    }

    void AddBackground()
    {
        var background = Sliced(errorWindow, "Background", Vector2.Zero, layout.Width, layout.Height, new(0.7f, 0.7f, 0.7f, 0.5f), depth: 1);
        AddCollider(background);

        var strip = Child(errorWindow, "Strip", new(-1, -1)).Add<UITexture>();
        strip.mainTexture = PentoTools.SpriteStripTexture;
        strip.type = UIBasicSprite.Type.Tiled;
        strip.SetDimensions(layout.Width - 6, layout.Height - 6);
        strip.color = new(0.345f, 0.345f, 0.345f, 0.36f);
        strip.depth = 2;
    }

    void AddButton(Action ok)
    {
        var button = Sliced(errorWindow, "OK", layout.Button, 100, 40, Color.White, depth: 2);
        AddCollider(button);
        UIEventListener.Get(button.GameObject).onClick = _ => ok();

        var caption = Label(button.GameObject, "Caption");
        caption.overflowMethod = UILabel.Overflow.ResizeFreely;
        // Asks the font that Label has just assigned, so this has to follow the creation of the
        // caption.
        caption.text = CanDraw(caption.trueTypeFont, OkText) ? OkText : "OK";
        caption.color = Color.Black;
        caption.depth = 3;
    }

    UIScrollView AddScrollView()
    {
        var holder = Child(errorWindow, "Scroll", new(-284, 141));
        var panel = holder.Add<UIPanel>();
        panel.depth = Depth + 1;
        panel.clipping = UIDrawCall.Clipping.SoftClip;
        // The centre cancels the holder's offset: 284 - 284 = 0 and 141 - 138 = 3, so the clipped
        // area is centred on the window horizontally and 3 above its middle. Moving the holder
        // means changing this and Layout.Text too.
        panel.baseClipRegion = new(284, -138, layout.Width - 20, layout.Height - 20);

        var view = holder.Add<UIScrollView>();
        view.movement = UIScrollView.Movement.Vertical;
        view.showScrollBars = UIScrollView.ShowCondition.Always;
        view.verticalScrollBar = AddScrollBar();
        return view;
    }

    UIScrollBar AddScrollBar()
    {
        int height = layout.Height - 6;
        // A child of the window rather than of the scroll holder, so it neither scrolls nor is
        // clipped with the text.
        var track = Sliced(errorWindow, "ScrollBar", layout.Bar, 20, height, new(0.8f, 0.985f, 0.776f), depth: 2);
        AddCollider(track);
        var bar = track.GameObject.Add<UIScrollBar>();
        bar.backgroundWidget = track;
        bar.foregroundWidget = Sliced(track.GameObject, "Thumb", Vector2.Zero, 36, height, Color.White, depth: 3);
        bar.fillDirection = UIProgressBar.FillDirection.TopToBottom;
        bar.barSize = 0.1f;
        bar.value = 0;
        return bar;
    }

    UILabel AddErrorLabel()
    {
        var label = Label(scroll.GameObject, "ErrorText");
        label.pivot = UIWidget.Pivot.TopLeft;
        label.Transform.LocalPosition = new(layout.Text, 0);
        // The width stays fixed and the height grows with the text, which gives the scroll view
        // its length. Width - 50 leaves 25 on either side.
        label.overflowMethod = UILabel.Overflow.ResizeHeight;
        label.width = layout.Width - 50;
        // The game shows through the box.
        label.effectStyle = UILabel.Effect.Shadow;
        // The drag component receives input only through a collider, and this one follows the
        // label's height as the text changes.
        AddCollider(label);
        label.GameObject.Add<UIDragScrollView>().scrollView = scroll;
        return label;
    }

    static UILabel Label(GameObject parent, string name)
    {
        var label = Child(parent, name, Vector2.Zero).Add<UILabel>();
        label.trueTypeFont = UILabel.defaultFont.OrNull() ?? Overlay.Font;
        label.fontSize = FontSize;
        // Stack traces are full of square brackets, which are not markup.
        label.supportEncoding = false;
        return label;
    }

    /// <summary>The system font that stands in for the game's may have no Chinese characters.</summary>
    static bool CanDraw(Font? font, string text)
    {
        // A dynamic font reports only characters already requested at that size, so the request
        // comes first and both calls use FontSize.
        font?.RequestCharacters(text, FontSize);
        return font is not null && text.All(letter => font.TryGetCharacter(letter, FontSize, FontStyle.Normal, out _));
    }

    static UITexture Sliced(GameObject parent, string name, Vector2 position, int width, int height, Color color, int depth)
    {
        var widget = Child(parent, name, position).Add<UITexture>();
        widget.mainTexture = PentoTools.SpriteTexture;
        widget.type = UIBasicSprite.Type.Sliced;
        widget.border = new(10);
        widget.SetDimensions(width, height);
        widget.color = color;
        widget.depth = depth;
        return widget;
    }

    static void AddCollider(UIWidget widget)
    {
        widget.autoResizeBoxCollider = true;
        PentoTools.AddWidgetCollider(widget.GameObject);
    }

    static GameObject Child(GameObject parent, string name, Vector2 position)
    {
        var child = new GameObject(name, parent.Transform) { Layer = CommonConst.UILayer };
        child.Transform.LocalPosition = new(position, 0);
        return child;
    }
}
