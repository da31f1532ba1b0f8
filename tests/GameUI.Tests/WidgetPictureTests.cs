/*
 * Compares texture widgets that went through pictures, settings and events with fresh ones.
 * PlaySequence draws random steps from three tables of named actions, passes one widget through
 * them and lets Compare build a fresh widget from the last picture and the applied settings.
 * LookOf turns a widget into text, so equal looks are equal strings. The remaining tests cover
 * cases that need a fixed order: photos, failing loads, scrolled bags, lists and the dynamic
 * atlas. Loading takes frames, so the tests step the shared game until a picture is there before
 * they judge it.
 */
using Client.GameUI;
using Client.Platform;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

/// <summary>After any sequence of calls, a texture widget looks like a new one that got only the last picture and the same settings.</summary>
public sealed class WidgetPictureTests : IDisposable
{
    /// <summary>
    /// Both the "shader" setting and the "shader and back" event use this shader, so after the
    /// setting the event assigns the name that the widget already has.
    /// </summary>
    const string Shader = "Unlit/CameraRender";

    readonly UiGame game = new();
    readonly string photos = Directory.CreateTempSubdirectory("photos").FullName;
    /// <summary>
    /// Its width of 21 tells this texture from the icons (31 and 32), the skills (40 to 59) and the
    /// photos (51 and 52).
    /// </summary>
    readonly Texture given = new(21, 12) { Name = "given" };
    /// <summary>
    /// Widgets made by the "pack" event. PlaySequence destroys them and empties the list at its
    /// end, so that one seed does not hand its widgets to the next.
    /// </summary>
    readonly List<UITexture> others = [];

    public WidgetPictureTests()
    {
        // Each picture has a size of its own.
        game.Game.PackAssets("gui/Icon/items", UiGame.EncodedImage("sword", 31, 10), UiGame.EncodedImage("bow", 32, 10));
        // The three bytes of "damaged" are no image, so the asset is found but cannot be decoded.
        // Skill s0 is 40 pixels wide and s19 is 59. Skill s11 is 51 wide like a photo, but 9 high
        // and not 11.
        game.Game.PackAssets("gui/Dynamic/skills/skills",
            [new TextAsset("damaged", new byte[] { 1, 2, 3 }), .. Enumerable.Range(0, 20).Select(static i => UiGame.EncodedImage($"s{i}", 40 + i, 9))]);
        foreach (int width in (int[])[51, 52]) File.WriteAllBytes($"{photos}/{width}.png", new Image(width, 11).EncodePng());
    }

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(photos, recursive: true);
    }

    UITexture NewWidget() => UITexture.Create(game.Panel);
    /// <summary>
    /// The picture arrives some frames after this call, so callers step the game until the widget
    /// has it.
    /// </summary>
    void Photo(UITexture widget, int width) => ImagePicker.Instance.ReadFileByWWW($"file://{photos}/{width}.png", widget);
    void Dynamic(UITexture widget, string name) => game.Service.GetDynamic(widget, name, "Dynamic/skills", null, lossless: false);

    /// <summary>Calls that give a picture.</summary>
    Dictionary<string, Action<UITexture>> Pictures => new()
    {
        ["sword"] = static widget => widget.ChangeSprite("sword", "items"),
        ["bow"] = static widget => widget.ChangeSprite("bow", "items"),
        ["skill"] = static widget => widget.ChangeSprite("s0", "Dynamic/skills"),
        ["no icon"] = static widget => widget.ChangeSprite("", ""),
        ["dynamic"] = widget => Dynamic(widget, "s1"),
        ["other dynamic"] = widget => Dynamic(widget, "s2"),
        ["photo"] = widget => Photo(widget, 51),
        ["other photo"] = widget => Photo(widget, 52),
        ["texture"] = widget => widget.mainTexture = given,
        ["set texture"] = widget => widget.SetTexture(given),
        ["forced texture"] = widget => widget.SetMainTexAndForceUpdate(given),
        ["name and path"] = static widget =>
        {
            // Between these two assignments the widget has the new path together with the name it
            // had before.
            widget.TexturePath = "items";
            widget.TextureName = "bow";
        },
        ["no texture"] = static widget => widget.mainTexture = null,
    };

    static readonly Dictionary<string, Action<UITexture>> settings = new()
    {
        ["gray"] = static widget => widget.Gray = true,
        ["blur"] = static widget => widget.Blur = true,
        ["fixed"] = static widget => widget.fixedAspect = true,
        ["uv"] = static widget => widget.uvRect = new(0.25f, 0, 0.5f, 1),
        ["repeated"] = static widget => widget.uvRect = new(0.5f, 0, 2, 1),
        ["border"] = static widget => widget.border = new(3, 2, 1, 4),
        ["sliced"] = static widget => widget.type = UIBasicSprite.Type.Sliced,
        ["tiled"] = static widget => widget.type = UIBasicSprite.Type.Tiled,
        ["shader"] = static widget => widget.ShaderName = Shader,
    };

    /// <summary>The size that the widget takes from its picture.</summary>
    static (int, int) SizeOf(UITexture widget)
    {
        // MakePixelPerfect overwrites the widget's size, so the size is kept here and put back
        // after the measurement. Without that, LookOf would change the widget it describes.
        var (width, height) = (widget.width, widget.height);
        widget.MakePixelPerfect();
        var size = (widget.width, widget.height);
        widget.SetSize(width, height);
        return size;
    }

    /// <summary>Things that happen to a widget without changing what it should show.</summary>
    Dictionary<string, Func<UITexture, UITexture>> Events => new()
    {
        ["frame"] = widget => { game.Step(); return widget; },
        ["frames"] = widget => { game.Step(8); return widget; },
        ["hide and show"] = widget =>
        {
            // One whole frame passes while the widget is inactive, so the game gets to see it
            // hidden.
            widget.GameObject.Active = false;
            game.Step();
            widget.GameObject.Active = true;
            return widget;
        },
        ["low memory"] = widget =>
        {
            game.Service.TryUnloadUIResouce(force: true);
            return widget;
        },
        ["a later request"] = static widget =>
        {
            widget.dirty = true;
            return widget;
        },
        ["seven seconds"] = widget => { game.Step(32 * 7); return widget; },
        ["blur and back"] = static widget =>
        {
            bool was = widget.Blur;
            // Starts from the current value, so a widget that has the "blur" setting goes from
            // true to false and back to true.
            widget.Blur = !was;
            widget.Blur = was;
            return widget;
        },
        ["shader and back"] = static widget =>
        {
            string was = widget.ShaderName;
            widget.ShaderName = Shader;
            widget.ShaderName = was;
            return widget;
        },
        ["copy"] = widget => widget.GameObject.Clone(game.Panel.Transform).Get<UITexture>()!,
        ["copy of a hidden one"] = widget =>
        {
            // The original is destroyed while the copy is still hidden, and two frames pass before
            // the copy is shown. The copy must therefore get or keep its picture without help from
            // the original.
            widget.GameObject.Active = false;
            var copy = widget.GameObject.Clone(game.Panel.Transform);
            EngineObject.DestroyNow(widget.GameObject);
            game.Step(2);
            copy.Active = true;
            return copy.Get<UITexture>()!;
        },
        ["pack"] = widget =>
        {
            // Requests nine further skills, s3 to s11, on widgets of their own. Tests that need
            // the dynamic atlas call this and then wait until useDynamicAtlas is true.
            for (int i = 3; i < 12; i++)
            {
                others.Add(NewWidget());
                Dynamic(others[^1], $"s{i}");
            }
            return widget;
        },
    };

    static string LookOf(UITexture widget)
    {
        // Joins what the widget holds (texture, size, vertices, uvs) with what its draw call uses
        // (texture, shader). A widget whose draw call still has an older texture shows up as
        // "False" after the colon.
        var g = widget.geometry;
        var texture = widget.mainTexture;
        bool isDrawn = widget.drawCall is not null;
        return $"texture {texture?.Width} x {texture?.Height}, drawn {isDrawn}: {widget.drawCall?.mainTexture == texture}, "
            + $"shader {widget.drawCall?.dynamicMaterial?.Shader.Name}, "
            + $"size {SizeOf(widget)}, places {string.Join(' ', g.verts.Used.ToArray())}, uvs {string.Join(' ', g.uvs.Used.ToArray())}";
    }

    /// <summary>
    /// Runs 200 sequences. A seed fixes the steps, and the failure message lists the seed and the
    /// steps, so a failing sequence can be played again alone.
    /// </summary>
    [Fact]
    public void A_widget_looks_like_a_new_one_that_got_only_the_last_picture()
    {
        for (int seed = 0; seed < 200; seed++) PlaySequence(new Random(seed), $"seed {seed}");
    }

    /// <summary>
    /// Two widgets share a picture and one of them then gets two photos in turn. The second photo
    /// replaces the first, so whatever the widget gives back on a change must not be taken from the
    /// other widget or from the dynamic atlas.
    /// </summary>
    [Theory]
    [InlineData("sword")]
    [InlineData("texture")]
    [InlineData("dynamic")]
    public void A_photo_leaves_other_widgets_their_picture(string picture)
    {
        var (widget, other) = (NewWidget(), NewWidget());
        foreach (var one in (UITexture[])[widget, other]) Pictures[picture](one);
        Events["pack"](widget);
        // The photos come after the icons have moved into the dynamic atlas, so that the atlas is
        // in use when the widget changes its picture.
        game.StepUntil(() => other.mainTexture is not null && others.TrueForAll(static one => one.useDynamicAtlas));
        Photo(widget, 51);
        game.StepUntil(() => widget.mainTexture?.Width == 51);
        Photo(widget, 52);
        game.StepUntil(() => widget.mainTexture?.Width == 52);
        game.Step(3);
        Assert.All([other, .. others], static one => Assert.NotNull(one.mainTexture));
        // A widget that asks afterwards must end up with the same texture object as the other one,
        // which shows that the shared picture is still being handed out.
        var late = NewWidget();
        Pictures[picture](late);
        game.StepUntil(() => late.mainTexture == other.mainTexture);
    }

    /// <summary>
    /// One widget is still loading its icon and one already shows a texture when three requests
    /// fail: an unknown name, an undecodable image and a file that does not exist.
    /// </summary>
    [Fact]
    public void A_load_that_fails_takes_nothing_away()
    {
        var (loading, shown) = (NewWidget(), NewWidget());
        loading.ChangeSprite("sword", "items");
        shown.mainTexture = given;
        game.Stage.ErrorsOf(() =>
        {
            foreach (var widget in (UITexture[])[loading, shown])
            {
                Dynamic(widget, "none");
                Dynamic(widget, "damaged");
                ImagePicker.Instance.ReadFileByWWW("file:///none.png", widget);
            }
            // The twenty frames after the icon has arrived give late failures time to do harm
            // before the check.
            game.StepUntil(() => loading.mainTexture is not null);
            game.Step(20);
        });
        // 31 is the width of the sword and 21 that of the given texture.
        Assert.Equal((31, 21), (loading.mainTexture!.Width, shown.mainTexture!.Width));
    }

    /// <summary>
    /// A scroll view reuses its slots for other rows, so a slot that asked for the sword can become
    /// an empty one before the sword arrives. The two cases scroll while the bundle is loading, or
    /// after it has loaded but before the icon is decoded.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Empty_slots_of_a_bag_that_is_scrolled_while_its_icons_load_stay_empty(bool isDecoding)
    {
        UiGame.BindScripts();
        game.Panel.Name = "panel";
        LuaScriptMgr.Instance.DoString("""
            local panel = EbonEngine.GameObject.Find('panel')
            local function fill(row, index)
                local icon = row:Get('UITexture')
                if index < 10 then icon:ChangeSprite('sword', 'items') else icon.mainTexture = nil end
            end
            bag = UIScrollViewContent.CreateScrollView(
                panel, Vector2.New(100, 300), Vector2.New(100, 100), 20, 1, UITexture.Create(panel).GameObject, fill, '', false, false)
            """);
        game.Step();
        if (isDecoding)
        {
            // Frames in which no decoded icon is taken from the threads.
            game.Game.StepUntil(() => game.Game.Batches.Loaders.Any(static loader => loader.isDone));
            game.Game.Step(3);
        }
        var slots = GameObject.FindAll<UITexture>().ToList();
        // Makes sure that some slot has asked for the sword and does not have it yet. Otherwise
        // the scrolling below would come too late to test anything.
        Assert.Contains(slots, static slot => slot is { TextureName: "sword", mainTexture: null });
        LuaScriptMgr.Instance.DoString("bag:MoveTo(15, false)");
        // These frames skip the updates of TexDecoder and the resource manager, so the slots are
        // filled anew before an icon can be delivered.
        game.Game.Step(2);
        // Serves as a signal: once this widget has the sword, the icon is decoded, and three more
        // frames let it reach the slots. It is made after the slots were listed, so it is not
        // checked itself.
        var loaded = NewWidget();
        loaded.ChangeSprite("sword", "items");
        game.StepUntil(() => loaded.mainTexture is not null);
        game.Step(3);
        // Slots are named after their row. Slot "9" must have a picture, while slot "12" or one
        // whose name is no number must have none.
        Assert.All(slots, static slot => Assert.Equal(int.TryParse(slot.Name, out int index) && index < 10, slot.mainTexture is not null));
    }

    /// <summary>
    /// The list is given three target widgets in turn. The first and third get a picture of their
    /// own afterwards, the second keeps what the list gave it and must lose that when the list is
    /// destroyed.
    /// </summary>
    [Theory]
    [InlineData("sword")]
    [InlineData("texture")]
    public void A_list_that_leaves_a_widget_takes_only_its_own_picture_with_it(string picture)
    {
        var list = UIScrollViewSystem.Create(game.Panel, new(300, 200), new(300, 40), 5, UIScrollViewSystem.Movement.Vertical, null, null, "", 1);
        UITexture[] widgets = [NewWidget(), NewWidget(), NewWidget()];
        widgets[1].Blur = true;
        foreach (var widget in widgets)
        {
            list.targetTexture = widget;
            game.Step();
            Assert.NotNull(widget.mainTexture);
            if (widget != widgets[1]) Pictures[picture](widget);
        }
        EngineObject.DestroyNow(list.GameObject);
        game.StepUntil(() => widgets[0].mainTexture is not null && widgets[2].mainTexture is not null);
        Assert.Null(widgets[1].mainTexture);
    }

    /// <summary>
    /// Gives the same icon to one widget for each setting and describes them before and after the
    /// icon moves into the dynamic atlas.
    /// </summary>
    [Fact]
    public void The_ninth_icon_changes_no_widget()
    {
        UITexture[] widgets = [.. settings.Values.Select(set =>
        {
            var widget = NewWidget();
            Dynamic(widget, "s0");
            set(widget);
            return widget;
        })];
        // The descriptions must be taken with the icons loaded, and the extra frame brings the
        // geometry up to date.
        game.StepUntil(() => Array.TrueForAll(widgets, static widget => widget.mainTexture is not null));
        game.Step();
        string[] before = [.. widgets.Select(Describe)];
        Events["pack"](widgets[0]);
        game.StepUntil(() => widgets[0].useDynamicAtlas);
        game.Step();
        Assert.Equal(before, widgets.Select(Describe));
        // In the atlas there are other icons beside it, so one that is repeated has a texture of its own.
        Assert.Equal(40, widgets[settings.Keys.ToList().IndexOf("repeated")].mainTexture!.Width);

        // Texels are counted from the first vertex, because an atlas has the icon elsewhere.
        static string Describe(UITexture widget)
        {
            // Uvs become distances in texels from the first vertex. Across an icon 40 wide, a
            // texture of its own gives 1 * 40 = 40, and an atlas 400 wide gives 0.1 * 400 = 40.
            // Two decimals hide rounding errors.
            var (g, texture) = (widget.geometry, widget.mainTexture!);
            var texels = g.uvs.Used.ToArray().Select(uv => (uv - g.uvs[0]) * new System.Numerics.Vector2(texture.Width, texture.Height));
            return $"{SizeOf(widget)} {string.Join(' ', g.verts.Used.ToArray())} {string.Join(' ', texels.Select(static at => $"{at.X:0.##} {at.Y:0.##}"))}";
        }
    }

    /// <summary>
    /// Plays two to eight random steps on one widget, noting the last picture and the settings, and
    /// compares at the end.
    /// </summary>
    void PlaySequence(Random random, string sequence)
    {
        List<string> applied = [];
        // A widget that gets no picture at all must look like one whose icon was cleared.
        string last = "no icon";
        var widget = NewWidget();
        for (int i = random.Next(2, 9); i > 0; i--)
        {
            // Of the five numbers, 0 and 1 choose a picture, 2 a setting, and 3 and 4 an event.
            string step = Any(random.Next(5) switch { < 2 => Pictures.Keys, 2 => settings.Keys, _ => Events.Keys });
            sequence += ", " + step;
            if (Pictures.TryGetValue(step, out var give))
            {
                give(widget);
                last = step;
            }
            else if (settings.TryGetValue(step, out var set))
            {
                set(widget);
                applied.Add(step);
            }
            else
            {
                // A picture that is still loading reaches only the original.
                if (step.StartsWith("copy")) Compare();
                // An event may return another widget, such as a copy, and the sequence goes on
                // with that one.
                widget = Events[step](widget);
            }
        }
        Compare();
        foreach (var one in (UITexture[])[.. others, widget]) EngineObject.DestroyNow(one.GameObject);
        others.Clear();

        string Any(ICollection<string> names) => names.ElementAt(random.Next(names.Count));

        void Compare()
        {
            // The fresh widget gets its settings before its picture, whatever the order was in the
            // sequence, so the look must not depend on that order.
            var fresh = NewWidget();
            foreach (string step in applied) settings[step](fresh);
            Pictures[last](fresh);
            // "no icon" and "no texture" must leave the texture null, and after other steps the
            // wait lasts until there is one.
            game.StepUntil(() => fresh.mainTexture is null == last.StartsWith("no "));
            // Late pictures arrive meanwhile, and must not change anything.
            for (int i = 0; i < 3; i++)
            {
                game.Step(2);
                // Steps a frame per try, for up to 20 seconds, because the widget may still be
                // loading. The assertion then compares again, so it also catches a look that does
                // not last.
                SpinWait.SpinUntil(() => { game.Step(); return LookOf(widget) == LookOf(fresh); }, 20_000);
                Assert.True(LookOf(widget) == LookOf(fresh), $"{sequence}\nis    {LookOf(widget)}\nfresh {LookOf(fresh)}");
            }
            EngineObject.DestroyNow(fresh.GameObject);
        }
    }
}
