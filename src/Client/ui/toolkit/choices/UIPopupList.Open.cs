/*
 * Builds, drives and removes the drop-down of a popup list. Show creates the panel, then fills,
 * places, highlights and animates it in that order, since each step uses what the one before has
 * set. A non-null mChild means that the list is open; the sprites, labels and highlighted row
 * belong to it and are reset together in CloseSelf. Hovering or the arrow keys move the highlight,
 * a press or the control's click selects, and a routine closes the list once the selection has
 * left it.
 */
using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

// The open list. It has its own panel in front of everything, so that no window clips it.
partial class UIPopupList
{
    const int RightButton = -2, FrontDepth = 1000000;
    const float OpeningTime = 0.15f;

    /// <summary>
    /// The rows in the order of the items at opening. OnNavigate steps through them by index.
    /// </summary>
    readonly List<UILabel> mLabels = [];
    UIPanel? mChild;
    UISprite? mBackground, mHighlight;
    UILabel? mHighlighted;

    /// <summary>Opens the list. Does nothing without <see cref="items"/> or without an <see cref="atlas"/>.</summary>
    public void Show()
    {
        if (!Running || mChild != null || atlas == null || items.Count == 0) return;
        if (UIPanel.Find(Transform) is not { } panel) return;
        if (isOpen) Close();   // the list of another control
        // OwnsSelection compares the selection with the source, so both must agree before the
        // routine starts, or it would close the list again a frame later.
        UICamera.selectedObject = UICamera.hoveredObject ?? GameObject;
        source = UICamera.selectedObject;   // null if a selection listener has deactivated it
        if (source == null)
        {
            JLog.LogMistake("Popup list needs a source object...");
            return;
        }

        mChild = UIPanel.Create(panel.Outermost().GameObject);
        mChild.Name = "Drop-down List";
        mChild.depth = FrontDepth;
        mChild.sortingOrder = panel.sortingOrder;
        current = this;

        // The depths stack the parts: background 0, highlight 1, labels 2.
        mBackground = AddSprite("Background", backgroundSprite, backgroundColor, 0);
        mHighlight = AddSprite("Highlight", highlightSprite, highlightColor, 1);
        Place(Fill());
        // An item that is not in the list gives index -1, which Max turns into the first row. That
        // row exists because Show returns early without items.
        Highlight(mLabels[Math.Max(0, items.IndexOf(mSelectedItem))], instant: true);
        if (isAnimated) Animate();
        StartRoutine(CloseIfUnselected());
    }

    UISprite AddSprite(string name, string sprite, Color color, int depth)
    {
        var made = PentoTools.AddChild<UISprite>(mChild!.GameObject);
        made.Name = name;
        made.pivot = UIWidget.Pivot.TopLeft;
        made.Transform.LocalPosition = Vector3.Zero;
        made.atlas = atlas;
        made.spriteName = sprite;
        made.type = made.border == Vector4.Zero ? UIBasicSprite.Type.Simple : UIBasicSprite.Type.Sliced;
        made.color = color;
        made.depth = depth;
        return made;
    }

    /// <summary>Adds the rows from top to bottom and returns the list's size.</summary>
    Vector2 Fill()
    {
        var frame = mBackground!.border;   // left, bottom, right, top
        // Y falls from the panel's top edge. With a top border of 6, padding 4 and a label height
        // of 20, the first label lies at -10 and y ends at -34; a bottom border of 6 makes the
        // list 40 high.
        float width = 0, y = -frame.W;
        foreach (string item in items)
        {
            y -= padding.Y;
            var label = AddLabel(item, new(frame.X + padding.X, y));
            width = MathF.Max(width, label.width);
            y -= label.height + padding.Y;
        }
        var control = SourceBounds(mChild!.Transform);
        // Without borders, the rows are at least as wide as the control's inside. A widest label
        // of 80 with padding 4 needs 88, but a control of 120 with borders of 6 raises it to 108.
        // The rows need this final width, hence the second loop.
        width = MathF.Max(width + padding.X * 2, control.Size.X - frame.X - frame.Z);
        foreach (var label in mLabels) AddRow(label, width);
        var size = new Vector2(width + frame.X + frame.Z, -y + frame.Y);
        mBackground.SetDimensions((int)MathF.Round(size.X), (int)MathF.Round(size.Y));
        return size;
    }

    UILabel AddLabel(string item, Vector2 place)
    {
        var label = UILabel.Create(mChild!.GameObject);
        label.Name = item;
        label.pivot = UIWidget.Pivot.TopLeft;
        label.depth = 2;
        if (isValid) label.ambigiousFont = ambigiousFont;
        label.fontSize = fontSize;
        label.fontStyle = fontStyle;
        label.color = textColor;
        label.alignment = alignment;
        label.overflowMethod = UILabel.Overflow.ResizeFreely;
        label.text = TextOf(item);
        label.Transform.LocalPosition = new(MathF.Round(place.X), MathF.Round(place.Y), 0);
        mLabels.Add(label);
        return label;
    }

    /// <summary>The row's collider spans the whole width of the list.</summary>
    void AddRow(UILabel label, float width)
    {
        int height = label.height;
        // A label that is only as wide as its text has no room to align in, so it is widened to
        // the row less its padding.
        if (alignment is PentoText.Alignment.Center or PentoText.Alignment.Right)
        {
            label.overflowMethod = UILabel.Overflow.ClampContent;
            label.SetDimensions((int)(width - padding.X * 2), height);
        }
        var row = label.GameObject.Add<BoxCollider>();
        row.IsTrigger = true;
        // The label's origin is its top left corner, inset by the padding. For width 108, height
        // 20 and padding 4, the collider reaches from -4 to 104 and from 4 down to -24, so
        // neighbouring rows touch without a gap.
        row.Center = new(width / 2 - padding.X, -height / 2f, 0);
        row.Size = new(width, height + padding.Y * 2, 1);
        var listener = UIEventListener.Get(label.GameObject);
        listener.onHover = OnItemHover;
        listener.onPress = OnItemPress;
        // Keeps the raw item, because the label may show its localised text and Select must hand
        // the raw one to value.
        listener.parameter = items[mLabels.IndexOf(label)];
    }

    Bounds SourceBounds(Transform relativeTo)
    {
        using var fullSize = ButtonPress.Unshrink(GameObject);
        return PentoMath.CalculateRelativeWidgetBounds(relativeTo, Transform);
    }

    /// <summary>Below the control, or above it where there is more room.</summary>
    void Place(Vector2 size)
    {
        var parent = mChild!.Transform.Parent!;
        var control = SourceBounds(parent);
        bool above = position == Position.Above;
        if (position == Position.Auto && UICamera.FindCameraForLayer(GameObject.Layer)?.cachedCamera is { } camera)
        {
            // Both are the share of the screen left over beyond the list, negative if it does not
            // fit. Below wins whenever it fits: -0.1 below and 0.3 over opens above, but -0.1 and
            // -0.2 stays below.
            float below = HeightOnScreen(control.Min.Y - size.Y), over = 1 - HeightOnScreen(control.Max.Y + size.Y);
            above = below < 0 && over > below;

            float HeightOnScreen(float y) => camera.WorldToViewport(parent.ToWorldPoint(new(control.Min.X, y, 0))).Y;
        }
        // The list hangs from its top edge. For a control from -20 to 20 and a height of 68, the
        // top is 88 above or -20 below, so the list touches the control either way.
        float top = above ? control.Max.Y + size.Y : control.Min.Y;
        mChild.Transform.LocalPosition = new(MathF.Round(control.Min.X), MathF.Round(top), 0);
    }

    /// <summary>Fades the list in and slides it out of the control.</summary>
    void Animate()
    {
        mChild!.alpha = 0;
        TweenAlpha.Begin(mChild.GameObject, OpeningTime, 1);
        var tween = TweenPosition.Begin(mChild.GameObject, OpeningTime, mChild.Transform.LocalPosition)!;
        // Place has put the top edge either beyond the control's upper edge or at its lower one,
        // so comparing it with the centre tells the side. The slide starts half a font size nearer
        // to the control, 8 for size 16.
        bool above = mChild.Transform.LocalPosition.Y > SourceBounds(mChild.Transform.Parent!).Center.Y;
        tween.from += new Vector3(0, above ? -fontSize : fontSize, 0) / 2;
        tween.method = TweenType.Quad_EaseOut;
        // Applies the start position now, so that the list is not first drawn at its end position.
        tween.Sample(0, false);
    }

    void Highlight(UILabel label, bool instant)
    {
        mHighlighted = label;
        // Null once the list has closed. The background is set and cleared together with it, so it
        // can be used below.
        if (mHighlight == null) return;
        var place = GetHighlightPosition(label);
        mHighlight.SetDimensions(mBackground!.width - (int)(mBackground.border.X + mBackground.border.Z), label.height + (int)(padding.Y * 2));
        if (instant || !isAnimated) mHighlight.Transform.LocalPosition = place;
        else TweenPosition.Begin(mHighlight.GameObject, 0.1f, place)!.method = TweenType.Quad_EaseOut;
    }

    Vector3 GetHighlightPosition(UILabel label) => label.Transform.LocalPosition + new Vector3(-padding.X, padding.Y, 0);

    void OnItemHover(GameObject go, bool isOver) { if (isOver && go.Get<UILabel>() is { } label) Highlight(label, instant: false); }
    void OnItemPress(GameObject go, bool isPressed) { if (isPressed && go.Get<UILabel>() is { } label) Select(label); }
    void ChooseHighlighted() { if (mHighlighted != null) Select(mHighlighted); }

    /// <summary>
    /// The item is read before closing and assigned after it, so callbacks find the list closed and
    /// may open another. Choosing the item that is already selected only closes the list, as value
    /// ignores an equal text.
    /// </summary>
    void Select(UILabel label)
    {
        Highlight(label, instant: true);
        string? item = UIEventListener.Get(label.GameObject).parameter as string;   // the item list may have changed since it was opened
        CloseSelf();
        value = item;
    }

    /// <summary>
    /// Having no selection at all counts as having lost it.
    /// </summary>
    bool OwnsSelection => UICamera.selectedObject is { } selected
        && (selected == source || selected == GameObject || mChild != null && selected.Transform.IsChildOf(mChild.Transform));

    /// <summary>Closes the list when the selection moves to another object.</summary>
    IEnumerator<Wait?> CloseIfUnselected()
    {
        while (mChild != null)
        {
            yield return null;
            if (!OwnsSelection) CloseSelf();
        }
    }

    /// <summary>Closes the list that is open.</summary>
    public static void Close() => current?.CloseSelf();

    public void CloseSelf()
    {
        if (mChild == null) return;
        var list = mChild;
        // Cleared before anything else, so that a nested call returns at once and the routine
        // ends.
        mChild = null;
        mBackground = mHighlight = null;
        mHighlighted = null;
        mLabels.Clear();
        if (current == this) current = null;
        // The rows stay visible while they fade, but must not take another hover or press.
        foreach (var row in list.GameObject.GetAllInChildren<Collider>()) row.Enabled = false;
        // A control that is not running, as when it is being disabled, destroys the list at once.
        // The callback uses the local variable, because mChild is null by then or already holds a
        // newly opened list.
        if (isAnimated && Running && TweenAlpha.Begin(list.GameObject, OpeningTime, 0) is { } fading)
            fading.onfinishedDelegate = () => EngineObject.Destroy(list.GameObject);
        else EngineObject.Destroy(list.GameObject);
    }
}
