/*
 * Tests a list whose rows stay in place while a clip widget with its own camera moves past them
 * and draws them into a render texture. MakeList creates the list and waits for its first rows;
 * the tests then move it by touch or by call, let frames pass with window.Step, and read the
 * offset from the clip widget's position. Beyond scrolling and recycling they check what the
 * separate camera brings with it: when it runs, how large its texture is, how touches map to rows,
 * and how far it can see along Z.
 */
using System.Numerics;
using Client.GameUI;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

/// <summary>The render-texture list, with rows of 300 x 40 and a viewport 200 high in the middle of the screen.</summary>
public sealed class RenderTextureListTests : IDisposable
{
    readonly ListWindow window = new();

    public void Dispose() => window.Dispose();

    /// <summary>
    /// The two frames let the list make its visible rows. The sizes are nullable because a Vector2
    /// other than its default value cannot be a default argument.
    /// </summary>
    UIScrollViewSystem MakeList(int rows, UIScrollViewSystem.Movement movement = UIScrollViewSystem.Movement.Vertical, Vector2? size = null,
        Vector2? cell = null)
    {
        var list = UIScrollViewSystem.Create(window.Place, size ?? new(300, 200), cell ?? new(300, 40), rows, movement, window.Template,
            window.Recorder("fill"), "", 1);
        window.Step(2);
        return list;
    }

    /// <summary>The scroll offset.</summary>
    static float Scrolled(UIScrollViewSystem list)
    {
        // The clip widget moves over the rows, so it goes down, to negative Y, as a vertical list
        // scrolls on. An offset below 0 or beyond rows * 40 - 200 means that the list is pulled
        // past its end.
        var place = list.Transform.Find("clipWidget")!.LocalPosition;
        return list.movement == UIScrollViewSystem.Movement.Vertical ? -place.Y : place.X;
    }

    /// <summary>
    /// The camera is a child of the clip widget and so moves along with the scroll offset.
    /// </summary>
    static Camera ListCamera(UIScrollViewSystem list) => list.Transform.Find("clipWidget/renderUICamera")!.Get<Camera>()!;

    /// <summary>
    /// Ten even moves, 18 units each for a flick of 180, and a lift straight after the last one, so
    /// the list still has speed when the finger leaves.
    /// </summary>
    void Flick(float from, float to)
    {
        window.Land(0, from);
        for (int i = 1; i <= 10; i++) window.Move(0, float.Lerp(from, to, i / 10f));
        window.Lift();
    }

    [Fact]
    public void A_flick_snaps_the_list_to_the_start_of_a_row()
    {
        var list = MakeList(10000);
        Assert.Equal("0 1 2 3 4", ListWindow.Rows(list.GameObject));
        list.SetMoveStopCallBack(window.Recorder("stopped"));
        Flick(-90, 90);
        window.Step(100);
        // The finger itself moves only 180 units, so an offset of at least 300 shows that the list
        // coasted on before it docked.
        Assert.InRange(Scrolled(list), 300, 1000);
        Assert.Equal(0, Scrolled(list) % 40);
        Assert.Equal(Scrolled(list) / 40, list.GetFirstCellIndex());
        // The fill notes in the same record do not count here: exactly one entry may equal
        // "stopped".
        Assert.Single(window.Scripts.Heard, "stopped");
    }

    [Fact]
    public void An_overscrolled_list_returns_to_its_end()
    {
        var list = MakeList(20);
        Flick(90, -90);
        // Read before any further frames pass, while the list is still pulled out; it needs them
        // to spring back.
        Assert.True(Scrolled(list) < -100);
        window.Step(50);
        Assert.Equal(0, Scrolled(list));

        list.MoveToMax(true);
        window.Step(2);
        Flick(-90, 90);
        window.Step(50);
        Assert.Equal(600, Scrolled(list));

        // With Clamped the offset is compared right after the flick, without a step, because the
        // list must not leave its end in the first place.
        list.movementType = UIScrollViewSystem.MovemenType.Clamped;
        Flick(-90, 90);
        Assert.Equal(600, Scrolled(list));
    }

    [Fact]
    public void A_list_disabled_during_a_drag_is_at_rest_when_it_is_enabled_again()
    {
        var list = MakeList(20);
        window.Land(0, 90);
        for (int y = 80; y >= -90; y -= 10) window.Move(0, y);
        Assert.True(Scrolled(list) < -100);
        // The lift happens while the list is inactive, so the list cannot count on being told of
        // it. Once active again it must have neither a drag nor a pull left over, and its camera
        // must be off.
        list.GameObject.Active = false;
        window.Lift();
        list.GameObject.Active = true;
        window.Step(50);
        Assert.Equal((0, false), (Scrolled(list), ListCamera(list).Enabled));
    }

    [Fact]
    public void The_finger_touches_the_row_that_is_shown_under_it()
    {
        var heard = new List<string>();
        UIEventListener.Get(window.Template).onClick = _ => { };
        // A large widget behind the list catches the touches that miss it, so a tap outside the
        // viewport is heard as "behind" instead of not at all.
        var behind = PentoTools.AddChild<UIWidget>(window.Place);
        (behind.width, behind.height) = (1000, 700);
        PentoTools.AddWidgetCollider(behind.GameObject);
        UICamera.onClick = clicked => heard.Add(clicked == behind.GameObject ? "behind" : clicked.Name);
        var place = PentoTools.AddChild(window.Place);
        var list = UIScrollViewSystem.Create(place, new(300, 200), new(300, 40), 20, UIScrollViewSystem.Movement.Vertical, window.Template, null, "", 1);
        window.Step(2);

        Tap(0, 90);
        Tap(100, -50);
        Tap(0, 110);
        // The viewport now covers X from 50 to 350 and Y from 0 to 200: a tap at 190 hits row 0,
        // and one at X 0 misses the list.
        place.Transform.LocalPosition = new(200, 100, 0);
        window.Step(2);
        Tap(200, 190);
        Tap(0, 90);
        // Doubled in size, the viewport reaches from Y 300 to -100 with rows 80 high. A tap at -90
        // is 390 below its top, and 390 / 80 = 4.9 makes it the fifth row from 10 on, which is 14.
        place.Transform.LocalScale = new(2);
        list.MoveTo(10, true);
        window.Step(list.justFrameCount);   // then there are rows beyond the edges
        Tap(200, 290);
        Tap(200, -90);
        Tap(200, 310);
        // The hook is static and is cleared before the assertion, so a failing comparison does not
        // leave it to later tests.
        UICamera.onClick = null;
        Assert.Equal(["0", "3", "behind", "0", "behind", "10", "14", "behind"], heard);

        void Tap(float x, float y)
        {
            window.Land(x, y);
            window.Lift();
        }
    }

    [Fact]
    public void A_slider_in_a_row_follows_the_finger()
    {
        // The template is turned into a slider before the list is made, so that the rows get it
        // too. The bar reaches from X -150 to 150: a touch at -50 is 100 / 300 = 0.333 along it,
        // one at 50 is 200 / 300 = 0.667.
        var bar = window.Template.Get<UIWidget>()!;
        (bar.width, bar.height) = (300, 40);
        PentoTools.AddWidgetCollider(window.Template);
        window.Template.Add<UISlider>().foregroundWidget = bar;
        var list = MakeList(20);
        var slider = ListWindow.Items(list.GameObject).First().Get<UISlider>()!;
        window.Land(-50, 80);
        Assert.Equal(0.333, slider.value, 2);
        window.Move(50, 80);
        Assert.Equal(0.667, slider.value, 2);
    }

    [Fact]
    public void The_camera_only_runs_while_the_render_texture_is_out_of_date()
    {
        var list = MakeList(20);
        window.Step(5);
        Assert.False(ListCamera(list).Enabled);
        // A changed colour inside a row makes the texture out of date, so the camera must come on
        // by itself and go off again within a few frames.
        ListWindow.Items(list.GameObject).First().Get<UIWidget>()!.Transform.Find("name")!.Get<UITexture>()!.color = Color.Black;
        window.Step();
        window.Step();
        Assert.True(ListCamera(list).Enabled);
        window.Step(5);
        Assert.False(ListCamera(list).Enabled);

        window.Land(0, 0);
        Assert.True(ListCamera(list).Enabled);
        window.Lift();
        window.Step(40);
        Assert.False(ListCamera(list).Enabled);

        // After a plain change five frames were enough for the camera to go off. With a depth
        // helper begun on the row it must still run after 20.
        UIDepthHelper.Begin(ListWindow.Items(list.GameObject).First().GameObject, false);
        list.UpdateCellIndex(0);
        window.Step(20);
        Assert.True(ListCamera(list).Enabled);
    }

    /// <summary>
    /// In the first case the viewport is taller than wide: the texture is widened from 300 to 600,
    /// and the picture shows its middle half, from 0.25 on. In the last case 720 / 320 = 2.25
    /// pixels per unit are cut to 2, so 160 x 100 units give 320 x 200; pixels no longer match the
    /// screen one to one, and the filter changes to Bilinear.
    /// </summary>
    [Theory]
    [InlineData(720, 300, 600, 600, 600, 0.25f, FilterMode.Point)]
    [InlineData(720, 400, 200, 400, 200, 0, FilterMode.Point)]
    [InlineData(320, 160, 100, 320, 200, 0, FilterMode.Bilinear)]   // capped at two pixels per unit
    public void The_render_texture_matches_the_screen_resolution(int unitsHigh, int width, int height, int textureWidth, int textureHeight,
        float left, FilterMode filter)
    {
        window.Place.Get<UIRoot>()!.manualHeight = unitsHigh;
        window.Step(2);
        var list = MakeList(5, size: new(width, height));
        var texture = ListCamera(list).Target!;
        Assert.Equal((textureWidth, textureHeight, filter), (texture.Width, texture.Height, texture.Filter));
        Assert.Same(texture, list.targetTexture!.mainTexture);
        Assert.Equal(left, list.targetTexture.uvRect.X, 0.001f);
        Assert.Equal(1 - left * 2, list.targetTexture.uvRect.Width, 0.001f);
    }

    [Fact]
    public void A_list_that_is_created_before_it_gets_its_scale_matches_the_screen_in_its_first_frame()
    {
        var place = new GameObject();
        var list = UIScrollViewSystem.Create(place, new(300, 200), new(300, 40), 5, UIScrollViewSystem.Movement.Vertical, window.Template, null, "", 1);
        // With keepWorld false the object takes on the scale of the root only now, after the list
        // was created. One frame later the texture must fit that scale, 300 x 200 at one pixel per
        // unit.
        place.Transform.SetParent(window.Place.Transform, keepWorld: false);
        window.Step();
        Assert.Equal((300, 200), (ListCamera(list).Target!.Width, ListCamera(list).Target!.Height));
    }

    [Fact]
    public void A_screen_resize_refits_the_render_texture_and_keeps_the_scroll_offset()
    {
        var list = MakeList(100);
        list.MoveTo(30, true);
        window.Step(2);
        // Half the window size leaves half a pixel per unit, so the texture shrinks to 150 x 100.
        // The offset is kept in units and stays at 30 * 40 = 1200.
        window.Stage.Window.Resize(640, 360);
        window.Step(5);
        Assert.Equal((150, 100), (ListCamera(list).Target!.Width, ListCamera(list).Target!.Height));
        Assert.Equal((1200, 30), (Scrolled(list), list.GetFirstCellIndex()));
    }

    /// <summary>
    /// The list starts at row 2, offset 80. MoveTo 18 would be 720 and is cut to the end at 600;
    /// index 20 does not exist and changes nothing. Six rows end at 6 * 40 - 200 = 40.
    /// </summary>
    [Theory]
    [InlineData("MoveTo 7", 280)]
    [InlineData("MoveTo 18", 600)]
    [InlineData("MoveTo 20", 80)]
    [InlineData("ScrollNext", 120)]
    [InlineData("ScrollPrevious", 40)]
    [InlineData("MoveToMax", 600)]
    [InlineData("MoveToMin", 0)]
    [InlineData("DeleteCell 12", 0)]    // to the nearer end
    [InlineData("ResetCellNum 6", 40)]
    public void Scripts_move_the_list(string move, float place)
    {
        var list = MakeList(20);
        list.MoveTo(2, true);
        window.Step(40);
        switch (move.Split(' '))
        {
            case ["MoveTo", var index]: list.MoveTo(int.Parse(index)); break;
            case ["DeleteCell", var index]: list.DeleteCell(int.Parse(index)); break;
            case ["ResetCellNum", var count]: list.CellCount = int.Parse(count); break;
            case ["ScrollNext" or "ScrollPrevious"]:
                Action scroll = move == "ScrollNext" ? list.ScrollNext : list.ScrollPrevious;
                scroll();
                window.Step(3);
                // The second call comes three frames into the first movement and must be ignored:
                // from 80 the list goes to 120 or 40, by one row and not by two.
                scroll();   // one at a time
                break;
            case ["MoveToMax"]: list.MoveToMax(); break;
            default: list.MoveToMin(); break;
        }
        window.Step(30);
        Assert.Equal(place, Scrolled(list));
    }

    [Theory]
    [InlineData(6)]
    [InlineData(1)]
    public void A_flick_of_a_tenth_of_a_second_coasts_at_any_frame_rate(int frames)
    {
        var list = MakeList(200);
        list.autoDock = false;
        window.Step(2);
        window.Land(0, -50);
        for (int i = 1; i <= frames; i++)
        {
            // Pixel 310 is 50 below the middle of the window, where the finger landed. The touch
            // is driven directly so that the frame time can be chosen; in the last frame, move and
            // lift arrive together, and with one frame the whole flick does.
            window.Stage.Window.TouchMove(640, 310 + 100f * i / frames);
            if (i == frames) window.Stage.Window.TouchUp();
            window.Step(1, 0.1 / frames);
        }
        window.Step(100);
        // The finger moves 100 units, so the list has to keep the speed of the flick even when it
        // was seen in a single frame.
        Assert.InRange(Scrolled(list), 300, 700);
    }

    /// <summary>
    /// With an early lift the listener hears the click on row 2, but the handler bound with
    /// BindClickEvent must stay silent, because the jump gives the item to another cell before it
    /// is called. With a late lift the finger goes up on a reused item, and neither may hear a
    /// click.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_row_that_is_reused_for_another_cell_does_not_click_there(bool released)
    {
        var list = MakeList(2000);
        ListWindow.BindScripts();
        var clicked = new List<string>();
        foreach (var row in ListWindow.Items(list.GameObject))
        {
            var button = UIButton.Create("buy", row.GameObject, "", "", "", 100, 30, true)!;
            button.sprite!.depth = 5;
            button.BindClickEvent(window.Recorder("bought"));
            UIEventListener.Get(button.GameObject).onClick += _ => clicked.Add(row.Name);
        }
        window.Step(list.justFrameCount);   // a new list keeps its first items
        // Reading Heard empties it, so the notes of the setup are thrown away.
        _ = window.Scripts.Heard;
        window.Land(0, 0);
        if (released) window.Lift();
        list.MoveTo(1000, true);
        window.Step(2);
        if (!released) window.Lift();
        window.Step(20);
        Assert.Equal(released ? ["2"] : [], clicked);
        Assert.DoesNotContain(window.Scripts.Heard, static heard => heard.StartsWith("bought"));
    }

    [Fact]
    public void Cells_keep_their_items_for_some_pages_beyond_the_viewport()
    {
        var list = MakeList(200);
        // Ends the phase in which a new list makes only its visible rows.
        list.justFrameCount = 0;
        list.SetCellInvisibleCallBack(window.Recorder("gone"));
        list.MoveTo(5, true);
        window.Step(2);
        // The visible rows are 5 to 9. Items are made for two more pages ahead, up to 19, and back
        // to the start of the list.
        Assert.Equal(string.Join(' ', Enumerable.Range(0, 20)), ListWindow.Rows(list.GameObject));
        list.MoveTo(20, true);
        window.Step(2);
        // Row 0 is now 20 rows, or four pages, before the first visible one and is still kept. At
        // row 25 the limit lies at 25 - 20 = 5, so rows 0 to 4 lose their items and are reported
        // as invisible.
        Assert.StartsWith("0 1", ListWindow.Rows(list.GameObject));
        Assert.DoesNotContain("gone,0", window.Scripts.Heard);
        list.MoveTo(25, true);
        window.Step(2);
        Assert.StartsWith("5 6", ListWindow.Rows(list.GameObject));
        Assert.Contains("gone,0", window.Scripts.Heard);
    }

    [Fact]
    public void A_new_list_creates_only_visible_rows_also_where_a_script_moves_it()
    {
        var list = MakeList(200);
        list.MoveTo(50);
        window.Step(list.justFrameCount + 10);
        // No row between 4 and 50 has an item, although the list was sent past them; the first
        // five keep theirs.
        Assert.Equal("0 1 2 3 4 50 51 52 53 54", ListWindow.Rows(list.GameObject));
    }

    [Fact]
    public void Scripts_make_and_change_lists()
    {
        ListWindow.BindScripts();
        window.Template.Name = "template";
        // A cell size of 0 gives rows 100 high, so two of the three cells fill the viewport. The
        // clip range is in world units, of which one is 360 units of this root, so its height
        // times 360 is 200.
        window.Scripts.Run("""
            local place, template = EbonEngine.GameObject.Find('UI Root'), EbonEngine.GameObject.Find('template')
            local list = UIScrollViewSystem.Create(place, Vector2.New(300, 200), Vector2.New(0, 0), 3, 1, template,
                function(row, index, picture) hear(index, picture.Name) end, 'name|UITexture', 1)
            list.movementType, list.pageInRange, list.autoDock, list.depth = 1, 1, false, 7
            list:OpenBorderTransparent(0.1, 0.1, 0, 0)
            list:SetOnScrollCallBack(function() end)
            hear(math.floor(list.ClipRange.Height * 360 + 0.5), list.cellDefaultSize.y, list.targetTexture.ShaderName)
            hear(list.pageInRange, list.autoDock, list.depth)
            """);
        window.Step(2);
        // The notes on the list come first because the rows are filled only in the frames after
        // the script.
        Assert.Equal(["200,100,Unlit/CameraRenderAlphaBlend", "1,false,7", "0,name", "1,name"], window.Scripts.Heard);
    }

    /// <summary>
    /// As for the other list, the change runs inside the fill callback and the number is how many
    /// rows must be left.
    /// </summary>
    [Theory]
    [InlineData("UIScrollViewSystem.UpdateAllScrollView()", 5)]
    [InlineData("list:ResetCellNum(2)", 2)]
    [InlineData("list:SetCellInvisibleCallBack(nil) list:SetClipMoveCallBack(nil) list:UpdateAll()", 5)]
    [InlineData("EbonEngine.EngineObject.DestroyNow(list.GameObject)", 0)]
    [InlineData("EbonEngine.EngineObject.DestroyNow(row)", 4)]
    public void A_script_that_fills_a_row_may_change_the_list(string change, int rows) =>
        window.ChangeWhileFilling("UIScrollViewSystem.Create(place, Vector2.New(300, 200), Vector2.New(300, 40), 9, 1, template, fill, '', 1)", change, rows);

    /// <summary>
    /// The viewport is 400 high, so all 9 cells have items. In the third case cells 2 to 8 go and
    /// the callback for that asks for 6, which leaves 0 to 5. In the last one cell is deleted by
    /// the script and one by the callback, which leaves 7.
    /// </summary>
    [Theory]
    [InlineData("onFill = function() list:DeleteCell(0) end list:UpdateAll()", "0 1 2 3 4 5 6 7")]
    [InlineData("onFill = function() list:DeleteCell(0) end list:ResetCellNum(2) list:ResetCellNum(9)", "0 1 2 3 4 5 6 7")]
    [InlineData("onInvisible = function() list:ResetCellNum(6) end list:ResetCellNum(2)", "0 1 2 3 4 5")]
    [InlineData("onInvisible = function() list:DeleteCell(0) end list:DeleteCell(8)", "0 1 2 3 4 5 6")]
    public void Cells_added_or_deleted_by_a_callback_leave_every_row_with_its_own_index(string change, string rows)
    {
        ListWindow.BindScripts();
        window.Template.Name = "template";
        // The helper looks up a global function by name, clears it and only then runs it, so a
        // change made in a callback does not start itself again. While the list is being set up
        // the globals are still nil and nothing happens.
        window.Scripts.Run("""
            local function once(name) return function() local f = _G[name] _G[name] = nil if f then f() end end end
            local place, template = EbonEngine.GameObject.Find('UI Root'), EbonEngine.GameObject.Find('template')
            list = UIScrollViewSystem.Create(place, Vector2.New(300, 400), Vector2.New(300, 40), 9, 1, template, once('onFill'), '', 1)
            list:SetCellInvisibleCallBack(once('onInvisible'))
            """);
        window.Step(3);
        window.Scripts.Run(change);
        window.Step(3);
        Assert.Equal(rows, ListWindow.Rows(GameObject.Find("UIScrollView")!));
    }

    [Fact]
    public void A_list_follows_the_scale_animation_of_its_window()
    {
        var place = PentoTools.AddChild(window.Place);
        // The list starts out with a scale of zero, as in a window that grows into view, and has
        // to cope with having no size yet.
        place.Transform.LocalScale = Vector3.Zero;
        var list = UIScrollViewSystem.Create(place, new(300, 200), new(300, 40), 20, UIScrollViewSystem.Movement.Vertical, window.Template, null, "", 1);
        foreach (float size in (float[])[0.2f, 0.7f, 1.2f, 1])
        {
            place.Transform.LocalScale = new(size);
            window.Step();
            // The orthographic size is half the camera's height in world units. Less the unused
            // part of the texture and times 360, it must be half the viewport on the screen, 100
            // units at scale 1 and 20 at 0.2.
            Assert.Equal(100 * size, ListCamera(list).OrthographicSize * list.targetTexture!.uvRect.Height * 360, 0.1f);
        }
        window.Step();
        Assert.Equal((300, 200), (ListCamera(list).Target!.Width, ListCamera(list).Target!.Height));
    }

    [Fact]
    public void No_list_camera_renders_another_list()
    {
        var lists = Enumerable.Range(0, 31).Select(_ => MakeList(1)).ToList();
        // 31 lists share 30 depth slots, so exactly one slot holds two of them.
        var shared = lists.GroupBy(static list => list.Transform.LocalPosition.Z).Where(static slot => slot.Count() > 1).Single().ToArray();
        // One list of the shared slot and one with a slot of its own go, which leaves 29 lists in
        // 29 slots. The next list must find the free slot and not double up on a used one.
        EngineObject.DestroyNow(shared[0].GameObject);
        EngineObject.DestroyNow(lists.First(list => !shared.Contains(list)).GameObject);
        // Destroyed lists compare equal to null and are dropped before their positions are read.
        lists.RemoveAll(static list => list == null);
        lists.Add(MakeList(1));
        Assert.Equal(30, lists.Select(static list => list.Transform.LocalPosition.Z).Distinct().Count());

        // The smallest gap between two neighbouring lists in world space limits how far a list's
        // camera may see forwards and backwards.
        float[] slots = [.. lists.Select(static list => list.Transform.Position.Z).Order()];
        float distance = slots.Zip(slots.Skip(1), static (slot, next) => next - slot).Min();
        Assert.All(lists, list => Assert.True(ListCamera(list).Far < distance && ListCamera(list).Near > -distance));
    }

    [Fact]
    public void Without_a_UI_camera_a_list_defers_its_initialisation()
    {
        var camera = UICamera.list[0];
        // The list is created and given two frames without a usable UI camera. It must not fail
        // but wait without a texture, and complete itself once the camera is back.
        camera.Enabled = false;
        var list = MakeList(3);
        Assert.Null(list.targetTexture);
        camera.Enabled = true;
        window.Step(2);
        Assert.Equal("0 1 2", ListWindow.Rows(list.GameObject));
    }

    [Fact]
    public void A_list_that_is_made_for_a_hidden_page_is_complete_when_the_page_is_shown()
    {
        var page = PentoTools.AddChild(window.Place);
        page.Active = false;
        // Unlike the other list, this one can be created under an inactive parent. Depth and
        // target row are set before it is initialised and must be kept until then; with the
        // default cell size the rows are 100 high, so 10 and 11 fill the viewport.
        var list = UIScrollViewSystem.Create(page, new(300, 200), default, 20, UIScrollViewSystem.Movement.Vertical, window.Template, null, "", 1);
        list.depth = 7;
        list.MoveTo(10);
        window.Step(2);
        page.Active = true;
        window.Step();
        Assert.Equal(("10 11", 7), (ListWindow.Rows(list.GameObject), list.depth));
    }

    [Fact]
    public void Cells_added_by_the_fill_callback_get_no_items_before_they_are_near()
    {
        ListWindow.BindScripts();
        window.Template.Name = "template";
        // The count grows from 9 to 3000 in the middle of a fill; only the cells within a few
        // pages of the viewport may get items.
        window.Scripts.Run("""
            local function fill(row, index) if more then list:ResetCellNum(3000) end end
            local place, template = EbonEngine.GameObject.Find('UI Root'), EbonEngine.GameObject.Find('template')
            list = UIScrollViewSystem.Create(place, Vector2.New(300, 200), Vector2.New(300, 40), 9, 1, template, fill, '', 1)
            """);
        window.Step(40);
        window.Scripts.Run("more = true list:UpdateAll()");
        window.Step(3);
        Assert.InRange(GameObject.Find("UIScrollView")!.Transform.Children.Count, 10, 25);
    }

    [Fact]
    public void A_pulled_list_comes_back_when_the_row_under_the_finger_is_hidden()
    {
        var list = MakeList(20);
        window.Land(0, 80);
        for (int y = 30; y >= -50; y -= 20) window.Move(0, y);
        Assert.True(Scrolled(list) < -50);
        // The finger is still down and is never lifted, but the object that it pressed is gone
        // from view. The list must treat the drag as over and spring back to its start.
        ListWindow.Items(list.GameObject).First().GameObject.Active = false;
        window.Step(60);
        Assert.Equal(0, Scrolled(list));
    }

    [Fact]
    public void A_list_that_shrinks_after_a_second_finger_has_let_go_shows_its_last_rows()
    {
        var list = MakeList(200);
        list.MoveTo(150, true);
        window.Step(2);
        window.Land(0, 80);
        // The second finger lands in the same viewport, 50 units below its middle, and leaves
        // before the first one, which goes on holding the list.
        window.Stage.Window.TouchDown(640, 310, finger: 1);
        window.Step();
        for (int y = 60; y >= 0; y -= 20) window.Move(0, y);
        window.Stage.Window.TouchUp(finger: 1);
        window.Step();
        // The list loses half its rows while the first finger holds it near offset 6000, beyond
        // the new end of 3800. It must come to rest there after the lift.
        list.CellCount = 100;
        window.Step(2);
        window.Lift();
        window.Step(60);
        Assert.Equal(100 * 40 - 200, Scrolled(list));
    }

    [Fact]
    public void Under_a_root_with_small_units_no_camera_reaches_the_next_list()
    {
        // 2133 units on the same screen make each unit small in world space, and the distance
        // between the lists shrinks with it. The camera's range has to shrink as well, so both are
        // compared in world units.
        window.Place.Get<UIRoot>()!.manualHeight = 2133;
        UIScrollViewSystem first = MakeList(5), second = MakeList(5);
        float distance = Math.Abs(first.Transform.Position.Z - second.Transform.Position.Z);
        Assert.True(ListCamera(first).Far < distance && ListCamera(first).Near > -distance);
    }
}
