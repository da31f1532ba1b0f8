/*
 * Builds interactive UI scenes: scrolling lists, easing curves, and choice, drag and text widgets.
 * Each scene offers its fonts, then adds the UI, then makes the shape atlas, and composes the rest
 * from small builders. AddBox is the base of these: AddButton, Frame and AddScrollBar call it, and
 * it picks the sprite by size. Widgets overlap by depth, from frames at 0 through boxes at 1 to
 * marks and text at 2 or 3. FloatingNumbers runs on its own timer.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Pictures;

partial class Gallery
{
    /// <summary>A list of 200 rows that scrolls by drag, wheel and scroll bar, and a row of cards that snaps one to the centre.</summary>
    static void List()
    {
        OfferFonts("渡口灯笼山水长河雨雪风月第");
        var panel = AddUI();
        var shapes = MakeShapes();

        var rows = AddScrollView(panel, UIScrollView.Movement.Vertical, new(-300, 0), new(480, 600));
        // The frame is 20 larger than the view in both directions, so a border of 10 stays visible
        // around the rows.
        Frame(panel, shapes, new(-300, 0), new(500, 620));
        const string names = "渡灯山水河雨雪风月";
        for (int i = 0; i < 200; i++)
        {
            // Rows are 70 apart and 62 high, which leaves a gap of 8. The first one's top is at
            // 262 + 31 = 293, just under the view's upper edge at 300.
            var row = AddBox(rows.GameObject, shapes, new(0, 262 - i * 70), new(460, 62), i % 2 == 0 ? paper : new(0.90f, 0.86f, 0.77f));
            row.GameObject.Add<UIDragScrollView>();
            // A row needs both the drag component and a collider: the collider receives the
            // pointer, and the component passes the drag to the scroll view.
            PentoTools.AddWidgetCollider(row.GameObject);
            Put(row.GameObject, $"第 {i + 1}  {names[i % 9]}{names[(i * 5 + 3) % 9]} Landing", 26, new(-200, 0), isDynamic: false).depth = 2;
            // i % 7 / 6f runs from 0 to 1 in seven steps, so row 3 gets the halfway colour and row
            // 7 starts over.
            var lamp = AddBox(row.GameObject, shapes, new(190, 0), new(30, 30), Color.Lerp(clay, pine, i % 7 / 6f));
            lamp.depth = 2;
        }
        rows.verticalScrollBar = AddScrollBar(panel, shapes, new(-30, 0), 600);
        // One wheel notch scrolls 70 units, exactly one row. Keep it equal to the row spacing
        // above.
        rows.scrollWheelFactor = 70 / UIScrollView.UnitsPerNotch;
        // Called once the rows exist and the bar is connected, since the start position depends on
        // the extent of the content.
        rows.ResetPosition();

        var cards = AddScrollView(panel, UIScrollView.Movement.Horizontal, new(320, 60), new(520, 360));
        // Cards are 260 apart and 240 wide, and the view of 520 is as wide as two steps.
        for (int i = 0; i < 12; i++)
        {
            var card = AddBox(cards.GameObject, shapes, new(i * 260, 0), new(240, 320), Color.Lerp(pine, clay, i / 11f));
            card.GameObject.Add<UIDragScrollView>();
            PentoTools.AddWidgetCollider(card.GameObject);
            var number = Put(card.GameObject, $"{i + 1}", 120, Vector2.Zero, isDynamic: false);
            number.pivot = UIWidget.Pivot.Center;
            number.depth = 2;
            number.color = paper;
            // Put placed the label for a left pivot, so it is centred on the card again after the
            // pivot changes.
            number.Transform.LocalPosition = Vector3.Zero;
        }
        // Added after the cards, so that there are children to choose from when it first centres
        // one.
        cards.GameObject.Add<UICenterOnChild>();
    }

    /// <summary>The same ping-pong tween with every easing function, and floating numbers beside them.</summary>
    static void Tweens()
    {
        // No extra characters are needed, since the labels are enum names and digits within ASCII.
        OfferFonts("");
        var panel = AddUI();
        var shapes = MakeShapes();
        float y = 345;
        foreach (var type in Enum.GetValues<TweenType>())
        {
            // These two values mark the ends of the enum and are no easing functions. They are
            // skipped before y moves, so they leave no empty row.
            if (type is TweenType.None or TweenType.TWEEN_EASING_MAX) continue;
            y -= 22;
            Put(panel, $"{type}".Replace('_', ' '), 15, new(-620, y), isDynamic: false);
            AddBox(panel, shapes, new(-140, y), new(420, 2), new(0.80f, 0.76f, 0.68f));
            // The ball starts at the track's left end: the track is 420 wide around -140 and so
            // runs from -350 to 70, the tween's target. Functions that overshoot carry the ball
            // past these ends.
            var ball = AddBox(panel, shapes, new(-350, y), new(18, 18), Color.Lerp(clay, pine, (int)type / 30f));
            ball.depth = 2;
            var tween = TweenPosition.Begin(ball.GameObject, 2, new(70, y, 0))!;
            // Begin returns a tween that already has its start and target, so the easing and the
            // endless back and forth are set on it afterwards.
            tween.method = type;
            tween.style = UITweener.Style.PingPong;
        }
        panel.Add<FloatingNumbers>();
    }

    /// <summary>A popup list, toggles, drag and drop between two bags, a text list, and a typewriter effect.</summary>
    static void Choices()
    {
        OfferFonts("南岸北渡口东山音量全部静音灯渡河上有人吗我在这里等你船来了一封信今夜雾重请把灯挂高些");
        var panel = AddUI();
        var shapes = MakeShapes();

        var control = AddButton(panel, shapes, new(-480, 290), new(220, 48));
        // Starts empty, because the popup list writes the chosen item into it through textLabel.
        var chosen = Put(control.GameObject, "", 24, new(-95, 0), isDynamic: false);
        chosen.depth = 2;
        var list = control.GameObject.Add<UIPopupList>();
        list.atlas = shapes;
        list.fontSize = 24;
        list.textLabel = chosen;
        // The sprite names must exist in the atlas from MakeShapes.
        list.backgroundSprite = "box";
        list.highlightSprite = "box";
        list.padding = new(14, 8);
        list.textColor = ink;
        list.backgroundColor = paper;
        list.highlightColor = new(0.90f, 0.78f, 0.62f);
        list.items = ["南岸 South", "北岸 North", "东山 East"];

        string[] words = ["灯 Lantern", "渡 Ferry", "山 Mountain"];
        for (int i = 0; i < words.Length; i++)
        {
            var box = AddButton(panel, shapes, new(-200, 290 - i * 60), new(44, 44));
            var mark = AddBox(box.GameObject, shapes, Vector2.Zero, new(24, 24), pine);
            mark.depth = 3;
            var toggle = box.GameObject.Add<UIToggle>();
            // Toggles that share a non-zero group exclude each other, so choosing one clears the
            // others. Just the first starts active, in keeping with that.
            toggle.group = 1;
            toggle.activeSprite = mark;
            toggle.startsActive = i == 0;
            box.GameObject.Add<UIButtonScale>();
            Put(panel, words[i], 24, new(-160, 290 - i * 60), isDynamic: false);
        }

        for (int bag = 0; bag < 2; bag++)
        {
            var ground = AddButton(panel, shapes, new(160 + bag * 330, 230), new(300, 200));
            ground.GameObject.Add<UIDragDropContainer>();
            // The grid is a child of the bag, so its offset below counts from the bag's centre.
            // Three columns of 90 starting at -90 give x = -90, 0 and 90, which centres them.
            var grid = PentoTools.AddChild(ground.GameObject).Add<UIGrid>();
            grid.cellWidth = 90;
            grid.cellHeight = 90;
            grid.maxPerLine = 3;
            grid.animateSmoothly = true;
            grid.Transform.LocalPosition = new(-90, 45, 0);
            // Dropped items become children of the grid and not of the bag itself, so that the
            // grid can arrange them.
            ground.GameObject.Get<UIDragDropContainer>()!.reparentTarget = grid.Transform;
            // Only the first bag is filled. The second starts empty, as a place to drop things.
            for (int i = 0; bag == 0 && i < 5; i++)
            {
                // The position doesn't matter here, because the grid places its children.
                var item = AddBox(grid.GameObject, shapes, Vector2.Zero, new(74, 74), Color.Lerp(clay, pine, i / 4f));
                item.depth = 3;
                PentoTools.AddWidgetCollider(item.GameObject);
                item.GameObject.Add<UIDragDropItem>();
            }
        }

        AddBox(panel, shapes, new(-330, -190), new(560, 290), paper);
        var chat = Put(panel, "", 22, new(-590, -190), isDynamic: false);
        // The text is held to the fixed size of 520 by 264, which leaves a margin of 20 to the
        // sides of the box and 13 above and below.
        chat.overflowMethod = UILabel.Overflow.ClampContent;
        chat.width = 520;
        chat.height = 264;
        chat.depth = 2;
        PentoTools.AddWidgetCollider(chat.GameObject);
        var lines = chat.GameObject.Add<UITextList>();
        lines.style = UITextList.Style.Chat;
        string[] calls = ["河上有人吗 Is anybody on the river?", "我在这里等你 I am waiting here", "船来了 The ferry is coming, it only takes its time tonight"];
        for (int i = 1; i <= 40; i++) lines.Add($"{i} {calls[i % 3]}");

        AddBox(panel, shapes, new(320, -190), new(560, 290), paper);
        var letter = Put(panel, "一封信 A letter.\n今夜雾重，请把灯挂高些。\nThe fog is thick tonight: please hang the lanterns [b]higher[/b].",
            26, Vector2.Zero, isDynamic: false);
        letter.depth = 2;
        letter.pivot = UIWidget.Pivot.TopLeft;
        // Set after the pivot, so it is the text's top left corner. The box behind starts at x =
        // 40, y = -45, which puts the letter 20 inside it on both axes.
        letter.Transform.LocalPosition = new(60, -65, 0);
        letter.overflowMethod = UILabel.Overflow.ResizeHeight;
        letter.width = 520;
        // Added after the text and its width are set, because it reveals the text that the label
        // already holds.
        var writer = letter.GameObject.Add<TypewriterEffect>();
        writer.fadeInTime = 0.3f;
        writer.delayOnPeriod = 0.4f;
        writer.keepFullDimensions = true;
    }

    /// <summary>
    /// A box with a collider, so that it can receive clicks and drops. The behaviour comes from the
    /// components that the caller adds.
    /// </summary>
    static UISprite AddButton(GameObject parent, UIAtlas shapes, Vector2 position, Vector2 size)
    {
        var button = AddBox(parent, shapes, position, size, new(0.80f, 0.74f, 0.64f));
        PentoTools.AddWidgetCollider(button.GameObject);
        return button;
    }

    /// <summary>An atlas with one white rounded box, which all widgets of these scenes use.</summary>
    static UIAtlas MakeShapes()
    {
        var atlas = new GameObject("Shapes").Add<UIAtlas>();
        var texture = Props.Draw(64, static (x, y) =>
        {
            // Measures in pixels how far a point lies outside an inner square of half-width 15.
            // The alpha is 1 up to 15.5 beyond it and 0 from 16.5, a soft edge one pixel wide. At
            // the picture's corner the distance is about 24, so it is clear.
            var beyond = Vector2.Max(Vector2.Abs(new Vector2(x, y) * 64 - new Vector2(32)) - new Vector2(15), Vector2.Zero);
            return new(1, 1, 1, Math.Clamp(16.5f - beyond.Length(), 0, 1));
        });
        // Needs the findShader hook to be set already. The scenes call AddUI before this method.
        atlas.spriteMaterial = new Material(ResCommon.instance.findShader!("Unlit/Transparent Colored")) { MainTexture = texture };
        var box = new UISpriteData { name = "box" };
        box.SetRect(0, 0, 64, 64);
        // The border of 18 encloses the rounded corners, so slicing stretches just the straight
        // parts.
        box.SetBorder(18, 18, 18, 18);
        var dot = new UISpriteData { name = "dot" };
        dot.SetRect(0, 0, 64, 64);
        var bar = new UISpriteData { name = "bar" };
        // The middle 24 by 24 pixels are fully opaque, so this sprite can be stretched to any
        // shape without rounded or blurred ends.
        bar.SetRect(20, 20, 24, 24);
        atlas.spriteList = [box, dot, bar];
        return atlas;
    }

    /// <summary>
    /// Callers raise the depth of the returned sprite when it has to lie above another box.
    /// </summary>
    static UISprite AddBox(GameObject parent, UIAtlas shapes, Vector2 position, Vector2 size, Color color)
    {
        var box = PentoTools.AddChild<UISprite>(parent);
        // Two borders of 18 need 36 units, so a smaller box can't be sliced. A 460 by 62 row uses
        // "box", a 28 by 28 lamp the whole picture as "dot", and a 420 by 2 line the solid "bar".
        // Change the limit together with the border in MakeShapes.
        bool isSmall = size.X < 36 || size.Y < 36;
        box.atlas = shapes;
        box.spriteName = !isSmall ? "box" : size.X == size.Y ? "dot" : "bar";
        box.type = isSmall ? UIBasicSprite.Type.Simple : UIBasicSprite.Type.Sliced;
        box.width = (int)size.X;
        box.height = (int)size.Y;
        box.color = color;
        box.depth = 1;
        box.Transform.LocalPosition = new(position, 0);
        return box;
    }

    /// <summary>
    /// Depth 0 puts it behind the boxes of the same panel.
    /// </summary>
    static void Frame(GameObject parent, UIAtlas shapes, Vector2 position, Vector2 size) =>
        AddBox(parent, shapes, position, size, new(0.72f, 0.66f, 0.56f)).depth = 0;

    /// <summary>
    /// Creates a separate panel, since clipping works per panel. The clip region is centred on the
    /// panel's own origin, so content is placed relative to the view's middle.
    /// </summary>
    static UIScrollView AddScrollView(GameObject parent, UIScrollView.Movement movement, Vector2 position, Vector2 size)
    {
        var panel = UIPanel.Create(parent);
        panel.Transform.LocalPosition = new(position, 0);
        panel.depth = 1;
        panel.clipping = UIDrawCall.Clipping.SoftClip;
        panel.baseClipRegion = new(0, 0, size.X, size.Y);
        panel.clipSoftness = new(1, 1);
        var view = panel.GameObject.Add<UIScrollView>();
        view.movement = movement;
        return view;
    }

    static UIScrollBar AddScrollBar(GameObject parent, UIAtlas shapes, Vector2 position, int length)
    {
        var groove = AddBox(parent, shapes, position, new(12, length), new(0.80f, 0.76f, 0.68f));
        // The thumb is a child of the groove and starts at its full length. The bar then sizes it
        // to the visible share of the content.
        var thumb = AddBox(groove.GameObject, shapes, Vector2.Zero, new(12, length), pine);
        thumb.depth = 2;
        var bar = groove.GameObject.Add<UIScrollBar>();
        bar.backgroundWidget = groove;
        bar.foregroundWidget = thumb;
        bar.fillDirection = UIProgressBar.FillDirection.TopToBottom;
        // The collider is on the groove, the object that carries the scroll bar component.
        PentoTools.AddWidgetCollider(groove.GameObject);
        return bar;
    }
}

/// <summary>Spawns a floating damage number every third of a second.</summary>
public sealed partial class FloatingNumbers : ScriptBehaviour
{
    /// <summary>
    /// The fixed seed repeats the same series of numbers and places on each run.
    /// </summary>
    readonly Random random = new(3);

    protected override void OnStart() => Repeat(0.33f, Throw);

    void Throw()
    {
        // The upper bound is exclusive, so the values run from 10 to 998.
        var number = UILabel.Create(GameObject, $"{random.Next(10, 999)}", 44);
        number.color = new(1, 0.78f, 0.25f);
        number.effectStyle = UILabel.Effect.Outline;
        number.effectColor = new(0.45f, 0.12f, 0.08f);
        number.Transform.LocalPosition = new(random.Next(250, 520), -120, 0);
        // The four curves share one clock of 1.2 seconds. The number shoots up fast and slows
        // towards 260, while it drifts to one side and back to its own column. It swells past full
        // size by 0.18 seconds, settles at 0.32, and stays opaque until 0.7 before it fades.
        var rise = new Curve(new CurveKey(0, 0, 500, 500), new CurveKey(1.2f, 260));
        var drift = new Curve(new CurveKey(0, 0, 0, random.Next(-80, 80)), new CurveKey(1.2f, 0));
        var swell = new Curve(new CurveKey(0, 0.4f, 0, 9), new CurveKey(0.18f, 1.25f), new CurveKey(0.32f, 1));
        var fade = new Curve(new CurveKey(0, 1), new CurveKey(0.7f, 1), new CurveKey(1.2f, 0, -3));
        // The duration equals the time of the last keys. Change them together, or the motion is
        // cut short or stands still at the end.
        HUDText.begin(number.GameObject, 1.2f, drift, rise, swell, fade, null);
        StartRoutine(Vanish(number.GameObject));
    }

    /// <summary>
    /// Waits 0.2 seconds longer than the animation, so the label is already invisible when it goes.
    /// Without this, a new label would remain in the scene every third of a second.
    /// </summary>
    static IEnumerator<Wait?> Vanish(GameObject number)
    {
        yield return Wait.Seconds(1.4f);
        EngineObject.Destroy(number);
    }
}
