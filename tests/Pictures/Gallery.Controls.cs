/*
 * Lays out the interactive widgets of the UI toolkit with sample values. Plate draws the rectangle
 * that Button, Bar and Field are built on; each adds a collider and its component to it. The
 * callbacks write to one shared label, news, which is therefore created before them.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Pictures;

partial class Gallery
{
    /// <summary>
    /// These are shared by the partial class; water also colours the tear in MakeFaces.
    /// </summary>
    static readonly Color water = new(0.36f, 0.55f, 0.68f), shade = new(0.80f, 0.77f, 0.70f);

    /// <summary>Buttons, sliders and input fields. The label at the bottom shows the last event.</summary>
    static void Controls()
    {
        // These are the Chinese characters of the captions and messages below; new ones used there
        // belong here too.
        OfferFonts("灯渡船名字你的密码留言按钮滑块进度已禁用点了拖到写下");
        var panel = PentoTools.CreateUI(false).GameObject;
        panel.Get<UIRoot>()!.manualHeight = 720;
        var camera = panel.Transform.Find("Camera")!.Get<Camera>()!;
        camera.Clear = ClearMode.Color;
        camera.Background = paper;
        var news = Put(panel, "", 22, new(-560, -300), false);

        Button(panel, "按钮 Press", new(-460, 260), clay, () => news.text = "点了 pressed");
        Button(panel, "滑块 Quick", new(-220, 260), pine, () => news.text = "点了 quick");
        Button(panel, "已禁用 Off", new(20, 260), shade, null);

        // The first value is set before the callback is added, so there is no listener yet to
        // report it as a drag.
        var slider = Bar<UISlider>(panel, new(-400, 150), 320, 16, water, withThumb: true);
        slider.value = 0.4f;
        EventDelegate.Add(slider.onChange, () => news.text = $"拖到 {slider.value:0.00}");
        Bar<UIProgressBar>(panel, new(0, 150), 320, 16, clay, withThumb: false).value = 0.7f;
        var scroll = Bar<UIScrollBar>(panel, new(560, 60), 16, 420, ink, withThumb: false);
        scroll.fillDirection = UIProgressBar.FillDirection.TopToBottom;
        scroll.barSize = 0.3f;
        scroll.value = 0.25f;

        Field(panel, "你的名字 Your name", new(-360, 50), 400, 48, news);
        Field(panel, "密码 Password", new(100, 50), 400, 48, news).inputType = UIInput.InputType.Password;
        var filled = Field(panel, "", new(-360, -30), 400, 48, news);
        filled.value = "渡船 The ferry under lanterns, a text longer than its field";
        filled.isSelected = true;
        // Turns the one-line field into a text area: the limit of one line from Field is replaced,
        // the text starts at the top left and the return key inserts a line.
        var lines = Field(panel, "留言 Message", new(100, -100), 400, 188, news);
        lines.label!.maxLineCount = 0;
        lines.label.pivot = UIWidget.Pivot.TopLeft;
        lines.onReturnKey = UIInput.OnReturnKey.NewLine;
    }

    /// <summary>
    /// The border of 8 on each side is kept unstretched by slicing, so one small texture suits all
    /// sizes. Widgets with a higher depth are drawn on top: plates use 1, and the parts on them 2
    /// and 3.
    /// </summary>
    static UITexture Plate(GameObject parent, Vector2 position, int width, int height, Color color, int depth)
    {
        var plate = PentoTools.AddWidget<UITexture>(parent, depth);
        plate.mainTexture = PentoTools.SpriteTexture;
        plate.type = UIBasicSprite.Type.Sliced;
        plate.border = new(8, 8, 8, 8);
        plate.width = width;
        plate.height = height;
        plate.color = color;
        plate.Transform.LocalPosition = new(position, 0);
        return plate;
    }

    /// <summary>
    /// A null action makes a disabled button without a listener.
    /// </summary>
    static void Button(GameObject panel, string text, Vector2 position, Color color, Action? pressed)
    {
        var plate = Plate(panel, position, 210, 64, color, 1);
        PentoTools.AddWidgetCollider(plate.GameObject);
        // Added switched off, so that the tween does not start by itself.
        plate.GameObject.Add<TweenScale>().Enabled = false;
        var button = plate.GameObject.Add<UIButton>();
        button.isEnabled = pressed is not null;
        if (pressed is not null) EventDelegate.Add(button.onClick, () => pressed());
        Centre(Put(plate.GameObject, text, 24, Vector2.Zero, false)).color = paper;
    }

    static UILabel Centre(UILabel label)
    {
        label.pivot = UIWidget.Pivot.Center;
        label.Transform.LocalPosition = Vector3.Zero;
        return label;
    }

    /// <summary>
    /// The fill is a child of the track with the same full size; the bar component, which sits on
    /// the track together with the collider, gets both and shows its value through the fill. The
    /// thumb is optional, and its depth of 3 puts it above the fill.
    /// </summary>
    static T Bar<T>(GameObject panel, Vector2 position, int width, int height, Color color, bool withThumb) where T : UIProgressBar, new()
    {
        var track = Plate(panel, position, width, height, shade, 1);
        var fill = Plate(track.GameObject, Vector2.Zero, width, height, color, 2);
        PentoTools.AddWidgetCollider(track.GameObject);
        var bar = track.GameObject.Add<T>();
        bar.backgroundWidget = track;
        bar.foregroundWidget = fill;
        if (withThumb) bar.thumb = Plate(track.GameObject, Vector2.Zero, 32, 32, ink, 3).Transform;
        return bar;
    }

    static UIInput Field(GameObject panel, string hint, Vector2 position, int width, int height, UILabel news)
    {
        var plate = Plate(panel, position, width, height, Color.White, 1);
        PentoTools.AddWidgetCollider(plate.GameObject);
        // The label keeps a margin of 12 at both ends: in a field 400 wide it starts at -188 and,
        // being 376 wide, ends at 188.
        var label = Put(plate.GameObject, hint, 24, new(-width / 2 + 12, 0), false);
        label.overflowMethod = UILabel.Overflow.ClampContent;
        label.maxLineCount = 1;
        label.width = width - 24;
        label.height = height - 12;
        // Grey is for the hint; the field switches to activeTextColor for text that is typed.
        label.color = new(0.55f, 0.55f, 0.55f);
        label.depth = 2;
        var field = plate.GameObject.Add<UIInput>();
        field.label = label;
        field.activeTextColor = ink;
        field.caretColor = clay;
        field.selectionColor = new(0.36f, 0.55f, 0.68f, 0.4f);
        EventDelegate.Add(field.onChange, () => news.text = $"写下 {field.value}");
        return field;
    }
}
