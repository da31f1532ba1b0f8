/*
 * Runs the small components of the toolkit along their usual path and compares what they show,
 * play or select with fixed values. The constructor puts a button in the middle and parks the
 * mouse away from it, so that a test begins without hover. Many tests add a component to the
 * button and call DuringClick, which takes the mouse through hover, press, release and leaving and
 * reads one value after each. The others step the stage themselves, since much of the work is done
 * as frames pass. Names and events collect in the heard list and are compared together.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>The main path of each small component, on a button of 100 x 100 in the middle of the screen.</summary>
public sealed class StockComponentTests : IDisposable
{
    readonly SpriteWall wall = new();
    readonly GameObject button;
    readonly List<string> heard = [];

    public StockComponentTests()
    {
        button = Screen.Area("button", 0, 0).GameObject;
        Screen.MouseTo(300, 300);
    }

    public void Dispose()
    {
        // The volume is static and outlives the test, so without this the slider test would make
        // later sounds quieter.
        PentoTools.soundVolume = 1;
        wall.Dispose();
    }

    TouchScreen Screen => wall.Screen;

    /// <summary>
    /// Sprites lie side by side, 8 x 8 each, in the order of the names: the third begins at x = 16.
    /// </summary>
    UIAtlas Atlas(params string[] names) => wall.Atlas([.. names.Select(static (name, i) => SpriteWall.SpriteData(name, i * 8, 0, 8, 8))]);

    /// <summary>The values read after hover, press, release and leaving.</summary>
    T[] DuringClick<T>(Func<T> read)
    {
        // Four actions give four results. Index 2 is the release, at which a click happens while
        // the mouse is still over the button.
        Action[] steps = [() => Screen.MouseTo(0, 0), () => Screen.Window.MouseDown(), () => Screen.Window.MouseUp(), () => Screen.MouseTo(300, 300)];
        // Two frames let newly added components start before the mouse comes. The twenty after
        // each action let short tweens end.
        wall.Stage.Step(2);
        return Array.ConvertAll(steps, step =>
        {
            step();
            wall.Stage.Step(20);
            return read();
        });
    }

    /// <summary>
    /// Motions build on the state that the button has before it is touched: 7 + 5 = 12 for the
    /// offset, 30 + 10 = 40 and 30 + 20 = 50 for the rotation, while the scale multiplies, 2 x 1.1
    /// = 2.2 and 2 x 1.05 = 2.1. Values that the test does not set, such as the pressed offset, are
    /// the defaults of the component.
    /// </summary>
    [Theory]
    [InlineData("offset", 12, 9, 7)]
    [InlineData("rotation", 40, 50, 30)]
    [InlineData("scale", 2.2f, 2.1f, 2)]
    public void A_button_moves_under_the_mouse_and_returns(string motion, float hovered, float pressed, float atRest)
    {
        button.Transform.LocalPosition = new(7, 0, 0);
        button.Transform.LocalRotation = Angles.FromEuler(new(0, 0, 30));
        button.Transform.LocalScale = new(2);
        if (motion == "offset") button.Add<UIButtonOffset>().hover = new(5, 0, 0);
        else if (motion == "scale") button.Add<UIButtonScale>();
        else
        {
            var rotation = button.Add<UIButtonRotation>();
            rotation.hover = new(0, 0, 10);
            rotation.pressed = new(0, 0, 20);
        }
        float[] seen = DuringClick(() => motion switch
        {
            "offset" => button.Transform.LocalPosition.X,
            "scale" => button.Transform.LocalScale.X,
            _ => button.Transform.LocalEulerAngles.Z,
        });
        // The third value is the hovered one again, because the mouse is still over the button
        // after the release.
        Assert.Equal([hovered, pressed, hovered, atRest], seen, static (a, b) => Math.Abs(a - b) < 0.01f);
    }

    [Fact]
    public void A_copied_image_button_changes_its_first_sprite_that_is_not_hidden()
    {
        var atlas = Atlas("normal", "off");
        var image = button.Add<UIImageButton>();
        for (int i = 0; i < 2; i++) wall.Sprite(atlas, "normal").Transform.SetParent(button.Transform);
        button.Transform.Children[0].GameObject.Active = false;
        image.disabledSprite = "off";
        // No target is set, so the copy has to find a sprite among its own children, and the
        // hidden first one does not count.
        var copy = button.Clone(button.Transform.Parent);
        copy.Get<UIImageButton>()!.isEnabled = false;
        Assert.Equal(["normal", "off"], copy.Transform.Children.ToArray().Select(static child => child.Get<UISprite>()!.spriteName));
    }

    [Fact]
    public void An_image_button_shows_the_sprite_of_each_state()
    {
        var sprite = wall.Sprite(Atlas("normal", "hover", "pressed", "off"), "normal");
        var image = button.Add<UIImageButton>();
        image.target = sprite;
        image.normalSprite = "normal";
        image.hoverSprite = "hover";
        image.pressedSprite = "pressed";
        image.disabledSprite = "off";
        Assert.Equal(["hover", "pressed", "hover", "normal"], DuringClick(() => sprite.spriteName));
        Screen.Tap(0, 0);
        Assert.Equal("normal", sprite.spriteName);
        image.isEnabled = false;
        // 8 is the width of the sprite in the atlas, so the widget has also taken the size of the
        // picture it shows.
        Assert.Equal(("off", 8), (sprite.spriteName, sprite.width));
    }

    [Fact]
    public void A_click_hides_the_target_of_an_activating_button()
    {
        var activate = button.Add<UIButtonActivate>();
        activate.target = new GameObject("window");
        activate.state = false;
        Assert.Equal([true, true, false, false], DuringClick(() => activate.target.Active));
    }

    /// <summary>
    /// The numbers are the steps of DuringClick after which a message has arrived: 0 hover, 1
    /// press, 2 release, 3 leaving.
    /// </summary>
    [Theory]
    [InlineData(UIButtonMessage.Trigger.OnMouseOver, 0, 2)]   // after the release, the mouse is over it again
    [InlineData(UIButtonMessage.Trigger.OnPress, 1)]
    [InlineData(UIButtonMessage.Trigger.OnRelease, 2)]
    [InlineData(UIButtonMessage.Trigger.OnClick, 2)]
    [InlineData(UIButtonMessage.Trigger.OnMouseOut, 3)]
    public void A_message_is_sent_at_its_trigger(UIButtonMessage.Trigger trigger, params int[] steps)
    {
        var message = button.Add<UIButtonMessage>();
        message.target = new GameObject("window");
        message.functionName = "OnMessage";
        message.trigger = trigger;
        // The inbox sits on a child of the target, so the message reaches it only when children
        // are included.
        message.includeChildren = true;
        var inbox = new GameObject("part", message.target.Transform).Add<Inbox>();
        var senders = DuringClick(() =>
        {
            // Reading empties the inbox, so a sender seen at one step is not counted again at the
            // next.
            var sender = inbox.Sender;
            inbox.Sender = null;
            return sender;
        });
        Assert.Equal(Enumerable.Range(0, 4).Select(i => steps.Contains(i) ? button : null), senders);

        message.trigger = UIButtonMessage.Trigger.OnDoubleClick;
        UICamera.Notify(button, "OnDoubleClick", null);
        Assert.Same(button, inbox.Sender);
    }

    /// <summary>
    /// The handlers that Note adds write "not current" when UIEventTrigger.current is another
    /// trigger or null, so the compared names also prove that it is set during the call. It must be
    /// null again once the lists have run.
    /// </summary>
    [Fact]
    public void An_event_trigger_runs_the_list_of_each_event_as_the_current_one()
    {
        var trigger = button.Add<UIEventTrigger>();
        Note(trigger.onHoverOver, "over");
        Note(trigger.onPress, "press");
        Note(trigger.onSelect, "select");
        Note(trigger.onRelease, "release");
        Note(trigger.onClick, "click");
        Note(trigger.onHoverOut, "out");
        DuringClick(static () => 0);
        // Distinct drops repeats, such as a second hover after the release, and keeps the order of
        // first occurrence.
        Assert.Equal(["over", "press", "select", "release", "click", "out"], heard.Distinct());
        Assert.Null(UIEventTrigger.current);

        heard.Clear();
        // OnSelect with false has to run onDeselect and not onSelect, whose handler from above
        // would add "select".
        Notify(trigger.onDeselect, "OnSelect", false);
        Notify(trigger.onDoubleClick, "OnDoubleClick");
        Notify(trigger.onDragStart, "OnDragStart");
        Notify(trigger.onDrag, "OnDrag", Vector2.One);
        Notify(trigger.onDragOver, "OnDragOver");
        Notify(trigger.onDragOut, "OnDragOut");
        Notify(trigger.onDragEnd, "OnDragEnd");
        Assert.Equal(["OnSelect", "OnDoubleClick", "OnDragStart", "OnDrag", "OnDragOver", "OnDragOut", "OnDragEnd"], heard);

        void Notify(List<EventDelegate> list, string message, object? value = null)
        {
            Note(list, message);
            UICamera.Notify(button, message, value);
        }

        void Note(List<EventDelegate> list, string name) => EventDelegate.Add(list, () => heard.Add(UIEventTrigger.current == trigger ? name : "not current"));
    }

    [Fact]
    public void A_click_plays_its_sound_as_loud_as_the_volume_slider_says()
    {
        var slider = PentoTools.AddChild<UISlider>(wall.Panel);
        slider.GameObject.Add<UISoundVolume>();
        wall.Stage.Step();
        slider.value = 0.5f;
        var sound = button.Add<UIPlaySound>();
        sound.audioClip = new AudioClip("click", Silence());
        sound.volume = 0.5f;
        // The reader gives 0 while there is no source. From the click at the third reading it is
        // the 0.5 of the sound times the 0.5 of the slider, 0.25.
        Assert.Equal([0, 0, 0.25f, 0.25f], DuringClick(static () => GameObject.Find("UI Sounds")?.Get<AudioSource>()!.Volume ?? 0));
        // The clip lasts 800 / 8000 = 0.1 s, so whether it plays is read straight after a second
        // click and not twenty frames later.
        Screen.MouseTo(0, 0);
        Screen.Click();
        var speaker = GameObject.Find("UI Sounds")!.Get<AudioSource>()!;
        Assert.Equal((sound.audioClip, true), (speaker.Clip, speaker.Playing));
    }

    /// <summary>A WAV file of 800 samples: mono, 8 kHz, 16 bits.</summary>
    static byte[] Silence() => [.. "RIFF"u8, .. Ints(1636), .. "WAVEfmt "u8, .. Ints(16, 0x10001, 8000, 16000, 0x100002), .. "data"u8,
        .. Ints(1600), .. new byte[1600]];

    /// <summary>
    /// Bytes come in the order of the machine, and WAV wants the low byte first, which
    /// little-endian machines give. Two 16-bit fields can then share an int: 0x10001 is format 1
    /// with 1 channel, 0x100002 is 2 bytes per sample with 16 bits. The sizes belong together: 800
    /// samples are 1600 bytes, and 36 bytes of header after the first size make 1636.
    /// </summary>
    static IEnumerable<byte> Ints(params int[] values) => values.SelectMany(BitConverter.GetBytes);

    [Fact]
    public void Old_key_links_lead_to_the_named_neighbour_and_not_to_the_nearest()
    {
        // Four neighbours at 150 units, one in each direction, would win a search by distance. The
        // linked ones lie farther away.
        foreach (var (x, y) in ((int, int)[])[(0, 150), (0, -150), (-150, 0), (150, 0)]) Add("near", x, y);
        // The button is off while it gets its links, so that the component is enabled with them
        // already set.
        button.Active = false;
        var links = button.Add<UIButtonKeys>();
        links.selectOnUp = Add("up", 400, 300);
        links.selectOnDown = Add("down", 400, 100);
        links.selectOnLeft = Add("left", 400, -100);
        links.selectOnRight = Add("right", 400, -300);
        links.selectOnClick = Add("click", -400, 300);
        button.Active = true;
        wall.Stage.Step(2);
        foreach (var key in (KeyCode[])[KeyCode.UpArrow, KeyCode.DownArrow, KeyCode.LeftArrow, KeyCode.RightArrow])
        {
            UICamera.selectedObject = button;
            Screen.Window.Press(key);
            wall.Stage.Step(2);
            heard.Add(UICamera.selectedObject!.Name);
        }
        Screen.Tap(0, 0);
        heard.Add(UICamera.selectedObject!.Name);
        Assert.Equal(["up", "down", "left", "right", "click"], heard);

        UIButtonKeys Add(string name, int x, int y) => Screen.Area(name, x, y).GameObject.Add<UIButtonKeys>();
    }

    /// <summary>
    /// The atlas lists the frames out of order and with a foreign name, which tests both filter and
    /// sorting. A step of 0.25 s at 4 frames a second is one sprite: from run1 the loop gives run2,
    /// run3, run1, run2, while without it run3 stays and isPlaying becomes false.
    /// </summary>
    [Theory]
    [InlineData(true, "run2 run3 run1 run2")]
    [InlineData(false, "run2 run3 run3 run3")]
    public void A_sprite_animation_shows_the_sprites_with_its_prefix_in_order(bool loop, string frames)
    {
        var sprite = wall.Sprite(Atlas("run3", "idle", "run1", "run2"), "run1");
        var animation = sprite.GameObject.Add<UISpriteAnimation>();
        animation.namePrefix = "run";
        animation.framesPerSecond = 4;
        animation.loop = loop;
        for (int i = 0; i < 4; i++)
        {
            wall.Stage.Step(1, 0.25);
            heard.Add(sprite.spriteName);
        }
        Assert.Equal((frames, loop), (string.Join(' ', heard), animation.isPlaying));
    }

    /// <summary>
    /// Two steps bring the animation from run1 to run3 before the change. New names start at their
    /// first sprite, even in a pause. An atlas with the same names leaves run3, and a sprite that a
    /// script chose during the pause, "stands", stays.
    /// </summary>
    [Theory]
    [InlineData("prefix", "", "jump1 jump2 jump3")]
    [InlineData("prefix", "paused", "jump1 jump1 jump1")]
    [InlineData("prefix", "paused stands", "stands stands stands")]
    [InlineData("atlas", "", "run7 run8 run9")]
    [InlineData("atlas", "paused", "run7 run7 run7")]
    [InlineData("same names", "paused", "run3 run3 run3")]
    public void A_sprite_animation_begins_with_the_first_of_its_new_sprites_and_keeps_a_pause(string change, string state, string frames)
    {
        var sprite = wall.Sprite(Atlas("run1", "run2", "run3", "run4", "jump1", "jump2", "jump3", "stands"), "run1");
        var animation = sprite.GameObject.Add<UISpriteAnimation>();
        animation.namePrefix = "run";
        animation.framesPerSecond = 4;
        wall.Stage.Step(2, 0.25);
        if (state.StartsWith("paused")) animation.Pause();
        if (state.EndsWith("stands")) sprite.spriteName = "stands";
        if (change == "prefix") animation.namePrefix = "jump";
        else sprite.atlas = change == "atlas" ? Atlas("run9", "run7", "run8") : Atlas("run1", "run2", "run3");
        // A step of no time lets the animation notice the change without moving on, so the first
        // name heard is the one it begins with.
        wall.Stage.Step(1, 0);
        for (int i = 0; i < 3; i++)
        {
            heard.Add(sprite.spriteName);
            wall.Stage.Step(1, 0.25);
        }
        Assert.Equal(frames, string.Join(' ', heard));
    }

    [Fact]
    public void A_copy_of_an_ended_sprite_animation_can_begin_with_the_first_sprite()
    {
        var explosion = wall.Sprite(Atlas("bang1", "bang2"), "bang2");
        explosion.GameObject.Add<UISpriteAnimation>();
        var copy = explosion.GameObject.Clone();
        // The reset comes before the first update of the copy, and still has to be in force after
        // it.
        copy.Get<UISpriteAnimation>()!.ResetToBeginning();
        wall.Stage.Step(1, 0);
        Assert.Equal("bang1", copy.Get<UISprite>()!.spriteName);
    }

    [Fact]
    public void A_tooltip_fades_in_at_the_pointer_stays_on_the_screen_and_fades_out()
    {
        var tooltip = PentoTools.AddChild<UITooltip>(wall.Panel);
        var label = tooltip.text = PentoTools.AddChild<UILabel>(tooltip.GameObject);
        label.SetDimensions(200, 40);
        Screen.MouseTo(600, 100);
        UITooltip.Show("A sword");
        wall.Stage.Step(3);
        Assert.InRange(label.alpha, 0.1f, 0.9f);
        wall.Stage.Step(60);
        Assert.Equal(("A sword", true), (label.text, UITooltip.isVisible));
        Assert.Equal(1, label.alpha, 0.002f);
        // The position is the upper left corner. The screen ends at x = 640 and the label is 200
        // wide, so x stops at 440 although the pointer is at 600, while the height of 100 fits and
        // stays.
        Assert.Equal(new Vector3(640 - 200, 100, 0), tooltip.Transform.LocalPosition);
        UITooltip.Hide();
        wall.Stage.Step(3);
        Assert.InRange(label.alpha, 0.1f, 0.9f);
        wall.Stage.Step(60);
        Assert.False(label.isVisible);

        Screen.MouseTo(-100, -350);
        UITooltip.Show("A shield");
        wall.Stage.Step(60);
        // The screen ends at -360, so a label 40 high begins at -320, above the pointer.
        Assert.Equal(new Vector3(-100, -360 + 40, 0), tooltip.Transform.LocalPosition);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]   // a message, which the script hides itself
    public void A_tooltip_disappears_with_the_item_that_it_explains(bool isAboutItem)
    {
        PentoTools.AddChild<UITooltip>(wall.Panel).text = PentoTools.AddChild<UILabel>(wall.Panel);
        var item = Screen.Area("item", 400, 0).GameObject;
        if (isAboutItem) UIEventListener.Get(item).onTooltip = static (_, show) => UITooltip.Show(show ? "A sword" : "");
        Screen.MouseTo(400, 0);
        wall.Stage.Step(2, 0.6);
        if (!isAboutItem) UITooltip.Show("You have bought a sword");
        Assert.True(UITooltip.isVisible);
        EngineObject.DestroyNow(item);
        // A destroyed item cannot report that the mouse has left it, so the tooltip has to go
        // without such a message, while a text shown by a script must stay.
        wall.Stage.Step(2);
        Assert.Equal(!isAboutItem, UITooltip.isVisible);
    }

    [Fact]
    public void When_a_window_closes_the_tooltip_of_the_one_below_is_used_again_also_if_that_is_hidden()
    {
        UITooltip below = Tooltip(), above = Tooltip();
        UITooltip.Show("A sword");
        wall.Stage.Step(60);
        above.GameObject.Active = false;
        UITooltip.Show("A shield");
        wall.Stage.Step(60);
        Assert.Equal(("A shield", 1f, 0f), (below.text!.text, MathF.Round(below.text.alpha, 2), above.text!.alpha));

        // With no tooltip active the text is kept: nothing is visible now, but "A helmet" appears
        // once the tooltip below is switched on.
        below.GameObject.Active = false;
        UITooltip.Show("A helmet");
        wall.Stage.Step(60);
        Assert.False(UITooltip.isVisible);
        below.GameObject.Active = true;
        wall.Stage.Step(60);
        Assert.Equal(("A helmet", 1f), (below.text.text, MathF.Round(below.text.alpha, 2)));

        UITooltip Tooltip()
        {
            var tooltip = PentoTools.AddChild<UITooltip>(wall.Panel);
            tooltip.text = PentoTools.AddChild<UILabel>(tooltip.GameObject);
            return tooltip;
        }
    }

    [Fact]
    public void Two_sounds_play_together()
    {
        // The second clip begins while the first plays, so it needs a source of its own. After
        // Stop, the first source is taken again.
        AudioSource? click = PentoTools.PlaySound(new AudioClip("click", Silence())), coins = PentoTools.PlaySound(new AudioClip("coins", Silence()));
        Assert.Equal((true, true), (click!.Playing, coins!.Playing));
        Assert.NotSame(click, coins);
        click.Stop();
        var steps = new AudioClip("steps", Silence());
        Assert.Same(click, PentoTools.PlaySound(steps));
        Assert.Same(steps, click.Clip);
    }

    /// <summary>
    /// Except in the paused row the first sound is stopped, so its source could be taken for the
    /// click. The click must be heard all the same, and without the loop. A paused sound must stay
    /// paused and not pass for a free source.
    /// </summary>
    [Theory, InlineData("looped"), InlineData("disabled"), InlineData("paused"), InlineData("hidden")]
    public void A_sound_that_a_script_has_changed_leaves_the_next_one_as_it_is(string change)
    {
        var hum = PentoTools.PlaySound(new AudioClip("hum", Silence()))!;
        if (change == "looped") hum.Loop = true;
        if (change == "paused") hum.Pause();
        else hum.Stop();
        if (change == "disabled") hum.Enabled = false;
        if (change == "hidden") hum.GameObject.Active = false;
        var click = PentoTools.PlaySound(new AudioClip("click", Silence()))!;
        Assert.Equal((true, false, change == "paused"), (click.Playing, click.Loop, hum.Paused));
    }

    [Fact]
    public void A_click_brings_an_item_into_the_middle_of_its_list()
    {
        var panel = PentoTools.AddChild<UIPanel>(wall.Panel);
        panel.baseClipRegion = new(0, 0, 800, 200);
        panel.GameObject.Add<UIScrollView>();
        foreach (int x in (int[])[0, 250, 500]) Screen.Area("item", x, 30, parent: panel.GameObject).GameObject.Add<UICenterOnClick>();
        wall.Stage.Step(2);
        Screen.Tap(250, 30);
        wall.Stage.Step(200);
        // The item at 250 comes to the middle when the panel goes to -250. Its height of 30 has no
        // effect, since the list moves only sideways here.
        Assert.Equal(0, Vector3.Distance(new(-250, 0, 0), panel.Transform.LocalPosition), 0.1f);
    }

    [Fact]
    public void An_ortho_camera_sees_one_unit_per_pixel()
    {
        var camera = new GameObject("camera").Add<Camera>();
        camera.Viewport = new(0, 0, 1, 0.5f);
        camera.GameObject.Add<UIOrthoCamera>();
        wall.Stage.Step(2);
        // The screen is 720 units high and the viewport covers half of it, 360 pixels. The
        // orthographic size is half of that again, 180.
        Assert.Equal((true, 180), (camera.Orthographic, camera.OrthographicSize));
    }

    [Fact]
    public void A_viewport_lies_between_its_corners_and_is_off_while_they_are_hidden()
    {
        var camera = new GameObject("camera").Add<Camera>();
        var viewport = camera.GameObject.Add<UIViewport>();
        viewport.sourceCamera = Screen.Camera.cachedCamera;
        viewport.topLeft = button.Transform;
        viewport.bottomRight = Screen.Area("corner", 128, -180).Transform;
        wall.Stage.Step(2);
        // On a screen of 1280 x 720 the button lies at (0.5, 0.5) and the corner at (0.6, 0.25),
        // so the rectangle has the origin (0.5, 0.25) and the size 0.1 x 0.25.
        Assert.Equal(0, Vector4.Distance(new(0.5f, 0.25f, 0.1f, 0.25f), camera.Viewport), 0.001f);
        button.Active = false;
        wall.Stage.Step();
        Assert.False(camera.Enabled);
        button.Active = true;
        wall.Stage.Step();
        Assert.True(camera.Enabled);
        // Losing a corner for good switches the camera off once. Later frames must leave it alone
        // when a script has switched it on.
        EngineObject.DestroyNow(button);
        wall.Stage.Step();
        Assert.False(camera.Enabled);
        camera.Enabled = true;   // a script shows something else with it
        wall.Stage.Step();
        Assert.True(camera.Enabled);
    }

    [Fact]
    public void A_behaviour_helper_reports_the_life_of_its_object()
    {
        var helper = button.Add<UIBehaviourHelper>();
        helper.onStart = () => heard.Add("start");
        helper.onUpdate = () => heard.Add("update");
        helper.onDestroy = () => heard.Add("destroy");
        // The first frame brings start and then update, the second only update. DestroyNow reports
        // at once, with no further step.
        wall.Stage.Step(2);
        EngineObject.DestroyNow(button);
        Assert.Equal(["start", "update", "update", "destroy"], heard);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_child_texture_scrolls_and_copies_the_fill_amount_of_its_sprite(bool isCopy)
    {
        var sprite = wall.Sprite(Atlas("bar"), "bar");
        sprite.fillAmount = 0.5f;
        var texture = PentoTools.AddChild<UITexture>(sprite.GameObject);
        sprite.GameObject.Add<ScrollUVHelper>().speedY = -0.2f;
        if (isCopy) texture = sprite.GameObject.Clone(sprite.Transform.Parent).GetInChildren<UITexture>(includeInactive: true)!;
        // Four steps of 0.25 s are one second, so the offset equals the speed: -0.2 in y as set
        // here, and 0.1 in x, the default of the helper.
        wall.Stage.Step(4, 0.25);
        Assert.Equal(0, Vector2.Distance(new(0.1f, -0.2f), new(texture.uvRect.X, texture.uvRect.Y)), 0.001f);
        Assert.Equal((1, 0.5f), (texture.uvRect.Width, texture.fillAmount));
    }

    /// <summary>
    /// A tween starts from what the object has when Begin is called, and the middle value is the
    /// mean of both ends: the field of view goes from 60 to 20 by way of 40, the width from 100 to
    /// 200 by way of 150.
    /// </summary>
    [Theory]
    [InlineData("colour", 0.4f, 0)]
    [InlineData("field of view", 40, 20)]
    [InlineData("height", 160, 200)]
    [InlineData("ortho size", 6, 8)]
    [InlineData("rotation", 40, 60)]
    [InlineData("scale", 3, 4)]
    [InlineData("width", 150, 200)]
    [InlineData("position of a transform", 120, 200)]
    [InlineData("rotation of a transform", 40, 60)]
    [InlineData("scale of a transform", 3, 4)]
    [InlineData("volume", 0.3f, 0)]
    public void A_tween_takes_its_value_from_where_it_is_to_its_end(string kind, float halfway, float end)
    {
        var widget = button.Get<UIWidget>()!;
        widget.color = new(0.8f, 1, 1);
        widget.height = 120;
        button.Transform.LocalPosition = new(40, 0, 0);
        button.Transform.LocalRotation = Angles.FromEuler(new(0, 0, 20));
        button.Transform.LocalScale = new(2);
        var camera = new GameObject("camera").Add<Camera>();
        camera.FieldOfView = 60;
        camera.OrthographicSize = 4;
        var sound = button.Add<AudioSource>();
        sound.Volume = 0.6f;
        var goal = Screen.Area("goal", 200, 0).Transform;
        goal.LocalRotation = Angles.FromEuler(new(0, 0, 60));
        goal.LocalScale = new(4);
        (UITweener? Tween, Func<float> Read) started = kind switch
        {
            "colour" => (TweenColor.Begin(button, 1, Color.Black), () => widget.color.R),
            "field of view" => (TweenFOV.Begin(camera.GameObject, 1, 20), () => camera.FieldOfView),
            "height" => (TweenHeight.Begin(widget, 1, 200), () => widget.height),
            "ortho size" => (TweenOrthoSize.Begin(camera.GameObject, 1, 8), () => camera.OrthographicSize),
            "rotation" => (TweenRotation.Begin(button, 1, Angles.FromEuler(new Vector3(0, 0, 60))), () => button.Transform.LocalEulerAngles.Z),
            "scale" => (TweenScale.Begin(button, 1, new(4)), () => button.Transform.LocalScale.X),
            "width" => (TweenWidth.Begin(widget, 1, 200), () => widget.width),
            "position of a transform" => (TweenTransform.Begin(button, 1, goal), () => button.Transform.LocalPosition.X),
            "rotation of a transform" => (TweenTransform.Begin(button, 1, goal), () => button.Transform.LocalEulerAngles.Z),
            "scale of a transform" => (TweenTransform.Begin(button, 1, goal), () => button.Transform.LocalScale.X),
            _ => (TweenVolume.Begin(button, 1, 0), () => sound.Volume),
        };
        // Linear, so that half the time gives half the way.
        started.Tween!.method = TweenType.Linear;
        wall.Stage.Step(2, 0.25);
        Assert.Equal(halfway, started.Read(), 0.01f);
        // Five steps make 1.25 s, past the duration of 1 s, so the value is held at the end and
        // the tween has switched itself off.
        wall.Stage.Step(3, 0.25);
        Assert.Equal(end, started.Read(), 0.01f);
        Assert.False(started.Tween.Enabled);
    }

    [Fact]
    public void A_copied_tween_keeps_its_ends()
    {
        var tween = button.Add<TweenWidth>();
        (tween.from, tween.to) = (50, 30);
        var copy = button.Clone().Get<TweenWidth>()!;
        Assert.Equal((50, 30), (copy.from, copy.to));
    }
}

sealed partial class Inbox : ScriptBehaviour
{
    public GameObject? Sender;
    /// <summary>
    /// Called by name: the test gives "OnMessage" to UIButtonMessage as its functionName, and the
    /// argument is the button.
    /// </summary>
    void OnMessage(GameObject sender) => Sender = sender;
}
