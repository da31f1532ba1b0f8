/*
 * Tests a list that scrolls by moving its own transform and passes a small set of row items from
 * cell to cell. A test builds the list through MakeList or directly through CreateScrollView,
 * drives it with touches, the wheel, keys or script calls, and lets frames pass with window.Step
 * before it reads the scroll offset and the indices of the rows that have items. The test class is
 * created anew for each test, and its window with it, but hooks such as UICamera.onCustomInput are
 * static, so a test that sets one clears it itself.
 */
using Client.GameUI;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

/// <summary>Rows of 300 x 40 in a viewport 200 high, in the middle of the screen.</summary>
public sealed class RecyclingListTests : IDisposable
{
    readonly ListWindow window = new();

    public void Dispose() => window.Dispose();

    /// <summary>
    /// CreateScrollView returns null under an inactive parent; window.Place is active here, hence
    /// the "!". The two frames give the list time to make and fill its first items, so callers can
    /// read rows at once.
    /// </summary>
    UIScrollViewContent MakeList(int rows, UIScrollView.Movement movement = UIScrollView.Movement.Vertical, float width = 300, float height = 40,
        string map = "")
    {
        var list = UIScrollViewContent.CreateScrollView(window.Place, new(300, 200), new(width, height), rows, movement, window.Template,
            window.Recorder("fill"), map, false, false)!;
        window.Step(2);
        return list;
    }

    /// <summary>
    /// Scrolling towards the end moves the content up or to the left, so Y grows while X falls; the
    /// changed sign makes the offset grow from 0 in both directions. With n rows of 40 the largest
    /// offset is n * 40 - 200, which is 600 for 20 rows.
    /// </summary>
    static float Scrolled(UIScrollViewContent list) =>
        list.Get<UIScrollView>()!.movement == UIScrollView.Movement.Vertical ? list.Transform.LocalPosition.Y : -list.Transform.LocalPosition.X;

    [Fact]
    public void Only_cells_near_the_viewport_have_items_and_these_are_recycled()
    {
        var list = MakeList(10000);
        list.Get<UIPanel>()!.onClipMove = static _ => { };   // a script may listen too
        Assert.Equal("0 1 2 3 4", ListWindow.Rows(list.GameObject));
        Assert.Equal(["fill,0", "fill,1", "fill,2", "fill,3", "fill,4"], window.Scripts.Heard);
        Transform[] first = [.. ListWindow.Items(list.GameObject)];
        // A row's local Y is its middle: the viewport reaches from 100 down to -100, so the first
        // row covers 100 to 60 and is centred on 80.
        Assert.Equal([80, 40, 0, -40, -80], first.Select(static row => row.LocalPosition.Y));

        // 50 moves of 1000 lead to an offset of 50000, and 50000 / 40 = 1250 is the first visible
        // row. With five rows to a page, the items then span 1245 to 1259. The step after each
        // move lets the list recycle on the way.
        for (int step = 0; step < 50; step++)
        {
            list.Get<UIScrollView>()!.MoveRelative(new(0, 1000, 0));
            window.Step();
        }
        // The page before, the visible one and the page after.
        Assert.Equal(string.Join(' ', Enumerable.Range(1245, 15)), ListWindow.Rows(list.GameObject));
        Assert.InRange(list.Transform.Children.Count, 15, 17);
        // A destroyed engine object compares equal to null, so this shows that the first five
        // items outlived the long scroll.
        Assert.All(first, static row => Assert.True(row != null));
    }

    /// <summary>
    /// The change runs as script text inside the fill callback, while the list is still handing out
    /// items; the number is how many rows must be left afterwards.
    /// </summary>
    [Theory]
    [InlineData("list:ResetCellNum(2)", 2)]
    [InlineData("list:SetCellInvisibleCallBack(nil) list:SetClipMoveCallBack(nil) list:UpdateAll()", 9)]
    [InlineData("EbonEngine.EngineObject.DestroyNow(list.GameObject)", 0)]
    [InlineData("EbonEngine.EngineObject.DestroyNow(row)", 4)]
    public void A_script_that_fills_a_row_may_change_the_list(string change, int rows) =>
        window.ChangeWhileFilling("UIScrollViewContent.CreateScrollView(place, Vector2.New(300, 200), Vector2.New(300, 40), 9, 1, template, "
            + "fill, '', false, false)", change, rows);

    [Fact]
    public void A_drag_scrolls_the_list_within_its_ends()
    {
        var list = MakeList(20);
        window.Land(0, -50);
        // The finger travels 110 units, but the list need only have followed by 50 to 80 of them.
        // After the lift the lower bound is 80, the former upper bound, because the list has to
        // coast on.
        for (int y = -50; y <= 60; y += 10) window.Move(0, y);
        Assert.InRange(Scrolled(list), 50, 80);
        window.Lift();
        window.Step(200);
        Assert.InRange(Scrolled(list), 80, 600);

        list.MoveToMax(true);
        window.Step(2);
        Assert.Equal(600, Scrolled(list), 0.01f);
        Assert.EndsWith("18 19", ListWindow.Rows(list.GameObject));
        // Pulls beyond the end, where the list must settle back on 600; the later call does the
        // same beyond the start.
        Drag(-50, 60);
        Assert.Equal(600, Scrolled(list), 0.6f);

        list.MoveToMin(true);
        window.Step(2);
        Drag(60, -50);
        Assert.Equal(0, Scrolled(list), 0.6f);

        void Drag(int from, int to)
        {
            window.Land(0, from);
            // The loop ends only when y meets the target exactly, so the distance must be a
            // multiple of 10. The target itself is not sent: from -50 to 60 the last move is to
            // 50.
            for (int y = from; y != to; y += Math.Sign(to - from) * 10) window.Move(0, y);
            window.Lift();
            window.Step(200);
        }
    }

    [Theory]
    [InlineData(10, false)]
    [InlineData(60, false)]
    [InlineData(60, true)]
    [InlineData(200, false)]
    public void A_notch_of_the_mouse_wheel_moves_the_list_by_a_row(int framesPerSecond, bool isOverButton)
    {
        // 810 units on a window 720 pixels high make a unit about 0.89 pixels, so a wheel step
        // that mixed up pixels and units would miss the 40 expected below.
        window.Place.Get<UIRoot>()!.manualHeight = 810;
        // The button goes into the template before the list exists, since the rows are made from
        // it. The pointer then rests on a collider inside a row, and the wheel has to reach the
        // list through UIDragScrollView.
        if (isOverButton)
        {
            var button = PentoTools.AddWidget<UIWidget>(window.Template).GameObject;
            PentoTools.AddWidgetCollider(button);
            button.Add<UIDragScrollView>();
        }
        var list = MakeList(20);
        window.Stage.Window.MouseMove(640, 360);
        window.Step();
        window.Stage.Window.Scroll(-1);
        // Two seconds pass at either rate: 20 frames of 0.1 s at 10 frames per second, 120 at 60.
        window.Step(2 * framesPerSecond, 1.0 / framesPerSecond);
        Assert.Equal(40, Scrolled(list), 1f);
        window.Stage.Window.Scroll(-3);
        window.Step(2 * framesPerSecond, 1.0 / framesPerSecond);
        // Three more notches add 3 * 40 = 120 to the first 40.
        Assert.Equal(160, Scrolled(list), 2f);
    }

    [Theory]
    [InlineData(10, false)]
    [InlineData(60, false)]
    [InlineData(60, true)]
    public void A_script_that_moves_the_list_ends_what_the_mouse_wheel_has_begun(int framesPerSecond, bool isSlip)
    {
        var list = MakeList(50);
        window.Stage.Window.MouseMove(640, 360);
        window.Step();
        window.Stage.Window.Scroll(-3);
        // One frame lets the wheel's movement of 3 * 40 = 120 begin before MoveTo sets its own
        // goal of 20 * 40 = 800. If any rest of the wheel movement were still added, the result
        // would miss the tolerance of 0.01.
        window.Step(1, 1.0 / framesPerSecond);
        list.MoveTo(20, isSlip);
        window.Step(2 * framesPerSecond, 1.0 / framesPerSecond);
        Assert.Equal(800, Scrolled(list), 0.01f);
    }

    [Fact]
    public void The_mouse_wheel_also_moves_a_list_whose_rows_are_measured_later()
    {
        var list = MakeList(20, height: 0);
        // The rows get their height only after the list has been created with a height of 0. The
        // bounds below are therefore wide: the notch has to move the list, by about a row at most.
        for (int i = 0; i < 20; i++) list.SetCellHeight(i, 40);
        window.Stage.Window.MouseMove(640, 360);
        window.Step(2);
        window.Stage.Window.Scroll(-1);
        window.Step(60);
        Assert.InRange(Scrolled(list), 5, 50);
    }

    /// <summary>
    /// The last case asks for a glide to the end: after its first frame the list must still show
    /// its start, not an empty viewport.
    /// </summary>
    [Theory]
    [InlineData(true, true, 600, "15 16 17 18 19")]
    [InlineData(false, true, 0, "0 1 2 3 4")]
    [InlineData(true, false, 0, "0 1 2 3 4")]
    public void A_list_that_is_moved_when_it_is_created_shows_its_rows_from_the_first_frame_on(bool toEnd, bool jumps, float place, string rows)
    {
        // Creates and moves the list from inside a frame, during input handling, so that the very
        // next drawing already includes it. The hook clears itself first and thus runs once.
        UICamera.onCustomInput = () =>
        {
            UICamera.onCustomInput = null;
            var list = UIScrollViewContent.CreateScrollView(window.Place, new(300, 200), new(300, 40), 20, UIScrollView.Movement.Vertical,
                window.Template, null, "", false, false)!;
            if (toEnd) list.MoveToMax(jumps);
            else list.MoveToMin(jumps);
        };
        // A jump must hold its place for three frames; a glide is looked at only in its first
        // frame, before it gets under way.
        for (int frame = 0; frame < (jumps ? 3 : 1); frame++)
        {
            window.Step();
            var list = window.Place.GetInChildren<UIScrollView>()!;
            Assert.Equal((place, rows), (list.Transform.LocalPosition.Y, ListWindow.Rows(list.GameObject)));
            Assert.NotEmpty(window.Stage.Draws);
        }
    }

    [Fact]
    public void A_list_that_jumps_shows_the_rows_of_its_new_place_in_the_same_frame()
    {
        var list = MakeList(1000);
        // Covers a far jump forwards, one back, and one to the very end: 995 * 40 = 39800 is also
        // 1000 * 40 - 200. The second argument false makes MoveTo jump, whereas for MoveToMax and
        // MoveToMin it is true that jumps.
        foreach (int row in (int[])[500, 20, 995])
        {
            list.MoveTo(row, false);
            window.Step();
            Assert.Equal(row * 40, Scrolled(list));
            Assert.Contains($"{row} {row + 1} {row + 2} {row + 3} {row + 4}", ListWindow.Rows(list.GameObject));
        }
    }

    [Theory]
    [InlineData(10)]
    [InlineData(60)]
    public void A_list_that_glides_far_shows_the_rows_that_it_passes(int framesPerSecond)
    {
        var list = MakeList(1000);
        list.MoveTo(500, true);
        for (int i = 0; i < 2 * framesPerSecond; i++)
        {
            window.Step(1, 1.0 / framesPerSecond);
            // The offset divided by 40 and cut off gives the topmost row, still partly visible:
            // 130 gives 3, so rows 3 to 7 need items. The space in front makes the first index
            // match as a whole number.
            int first = (int)(Scrolled(list) / 40);
            Assert.Contains($" {first} {first + 1} {first + 2} {first + 3} {first + 4}", " " + ListWindow.Rows(list.GameObject));
        }
        Assert.Equal(20000, Scrolled(list));
    }

    [Fact]
    public void A_list_that_jumps_and_loses_rows_shows_its_new_end_in_the_same_frame()
    {
        var list = MakeList(1000);
        list.SetMoveStopCallBack(window.Recorder("stopped"));
        window.Stage.Window.MouseMove(640, 360);
        window.Stage.Window.Scroll(-3);
        window.Step();
        // Jump and loss of rows fall into the same frame, while the wheel's movement is still
        // under way. The jump aims at 500 * 40 = 20000, but 20 rows end at 600, so the list has to
        // correct its place before that frame is shown.
        UICamera.onCustomInput = () =>
        {
            UICamera.onCustomInput = null;
            list.MoveTo(500, false);
            list.ResetCellNum(20);
        };
        window.Step();
        Assert.Equal(600, Scrolled(list));
        // The last 14 characters are five two-digit indices and four spaces; rows before them may
        // have items as well.
        Assert.Equal("15 16 17 18 19", ListWindow.Rows(list.GameObject)[^14..]);
        Assert.Contains(window.Scripts.Heard, static note => note.StartsWith("stopped"));
    }

    [Fact]
    public void Cells_added_by_the_stop_callback_of_a_jump_get_no_items_before_they_are_near()
    {
        ListWindow.BindScripts();
        var list = MakeList(20);
        // The jump to the start triggers the stop callback, which raises the count from 20 to 3000
        // while the list is finishing its move. Items must still be made only for the cells near
        // the viewport.
        window.Scripts.Run("""
            local list = EbonEngine.GameObject.Find('UIScrollView'):Get('UIScrollViewContent')
            list:SetMoveStopCallBack(function() list:ResetCellNum(3000) end)
            list:MoveToMin(true)
            """);
        window.Step(3);
        Assert.InRange(list.Transform.Children.Count, 5, 20);
        list.MoveToMax(true);
        window.Step(2);
        // 3000 cells with five in view leave 3000 - 5 = 2995 as the first one.
        Assert.Equal(2995, list.GetFirstCellIndex());
    }

    [Fact]
    public void With_docking_a_cell_snaps_to_the_start_of_the_viewport()
    {
        var list = MakeList(20);
        list.autoDock = true;
        window.Land(0, -50);
        for (int y = -50; y <= 50; y += 10) window.Move(0, y);
        window.Lift();
        window.Step(100);
        // At least one row must have been passed, as 0 would also be a multiple of 40.
        Assert.True(Scrolled(list) > 0 && Scrolled(list) % 40 == 0, $"{Scrolled(list)}");
        Assert.Equal((int)Scrolled(list) / 40, list.GetFirstCellIndex());
    }

    /// <summary>
    /// From 50 or 70 the first cell is found by rounding: 70 / 40 = 1.75 counts as cell 2, so next
    /// is 3 * 40 = 120 and previous is 1 * 40 = 40. 50 / 40 = 1.25 counts as cell 1, and previous
    /// is 0. Index 20 does not exist among 20 rows, so the list stays at 50.
    /// </summary>
    [Theory]
    [InlineData("MoveTo 7", 280)]
    [InlineData("MoveTo 18", 600)]      // clamped to the end
    [InlineData("MoveTo 20", 50)]
    [InlineData("ScrollNext", 120, 70)]     // the first cell is more than half scrolled out
    [InlineData("ScrollPrevious", 40, 70)]
    [InlineData("ScrollPrevious", 0)]
    [InlineData("MoveToMax", 600)]
    [InlineData("MoveToMin", 0)]
    public void Scripts_move_the_list(string move, float place, float from = 50)
    {
        var list = MakeList(20);
        list.Get<UIScrollView>()!.MoveRelative(new(0, from, 0));
        window.Step(2);
        list.SetMoveStopCallBack(window.Recorder("stopped"));
        // Drops what was heard during the setup, so that only calls caused by the move are
        // counted.
        window.Scripts.Run("heard = {}");
        switch (move.Split(' '))
        {
            case ["MoveTo", var index]: list.MoveTo(int.Parse(index), true); break;
            case ["ScrollNext"]: list.ScrollNext(); break;
            case ["ScrollPrevious"]: list.ScrollPrevious(); break;
            case ["MoveToMax"]: list.MoveToMax(false); break;
            default: list.MoveToMin(false); break;
        }
        window.Step(100);
        Assert.Equal(place, Scrolled(list), 0.01f);
        // Only the refused MoveTo 20 leaves the list at 50, and then the stop callback must not
        // run; a real move reports its stop once.
        Assert.Equal(place == 50 ? 0 : 1, window.Scripts.Heard.Count(static note => note.StartsWith("stopped")));
    }

    [Fact]
    public void Rows_that_measure_themselves_while_they_are_filled_end_up_in_place()
    {
        window.Scripts.Run("function measure(row, index) list:SetCellHeight(index, 50 + index % 3 * 10) end");
        ListWindow.BindScripts();
        var function = Client.Script.LuaScriptMgr.Instance.GetLuaFunction("measure");
        function.Retain();
        var list = UIScrollViewContent.CreateScrollView(window.Place, new(300, 200), new(300, 40), 1000, UIScrollView.Movement.Vertical,
            window.Template, function, "", false, false)!;
        // The measure function reads this global when rows are filled, so it is set before the
        // first step.
        window.Scripts.Run("list = EbonEngine.GameObject.Find('UIScrollView'):Get('UIScrollViewContent')");
        window.Step(6);
        var rows = ListWindow.Items(list.GameObject).ToArray();
        Assert.True(rows.Length > 3);
        // Walks down from the upper edge of the viewport. Row 0 is 50 high and centred on 75, row
        // 1 is 60 high, starts at 50 and is centred on 20.
        float top = 100;
        foreach (var row in rows)
        {
            float height = 50 + int.Parse(row.Name) % 3 * 10;
            Assert.Equal((height, top - height / 2), (row.Get<UIWidget>()!.height, row.LocalPosition.Y));
            top -= height;
        }
    }

    [Fact]
    public void Return_does_not_press_the_last_pressed_button_again_when_its_row_shows_another_cell()
    {
        var list = MakeList(20);
        var sold = new List<string>();
        foreach (var row in ListWindow.Items(list.GameObject))
        {
            var button = UIButton.Create("buy", row.GameObject, "", "", "", 100, 30, true)!;
            button.sprite!.depth = 5;
            // The name is read at the time of the click, since an item takes a new name when it
            // shows another cell. The touch at the centre hits row 2; deleting that cell moves
            // others up, and Return must not sell one of them.
            UIEventListener.Get(button.GameObject).onClick += _ =>
            {
                sold.Add(row.Name);
                list.DeleteCell(int.Parse(row.Name));
            };
        }
        window.Step();
        window.Land(0, 0);
        window.Lift();
        window.Step(2);
        window.Stage.Window.KeyDown(KeyCode.Return);
        window.Step();
        window.Stage.Window.KeyUp(KeyCode.Return);
        window.Step();
        Assert.Equal(["2"], sold);
    }

    [Fact]
    public void Removing_the_visible_cells_scrolls_to_the_new_end()
    {
        var list = MakeList(100);
        list.MoveTo(80, false);
        window.Step(3);
        // Ten rows end at 10 * 40 - 200 = 200, far above the old place of 3200. Deleting cell 9
        // then gives 160, and index 50, being out of range, changes nothing.
        list.ResetCellNum(10);
        window.Step(100);
        Assert.Equal(200, Scrolled(list), 0.6f);
        list.DeleteCell(9);
        list.DeleteCell(50);
        window.Step(100);
        Assert.Equal(160, Scrolled(list), 0.6f);
        list.ResetCellNum(0);
        window.Step(2);
        Assert.Equal("", ListWindow.Rows(list.GameObject));
        // Items without a cell are kept under the name FreeCell and parked at X 960, outside the
        // viewport, which reaches 150 to either side.
        Assert.All(list.Transform.Children.Where(static item => item.Name == "FreeCell"), static item => Assert.Equal(960, item.LocalPosition.X));
        Assert.Equal(-1, list.GetFirstCellIndex());
    }

    [Fact]
    public void A_cell_longer_than_three_viewports_keeps_its_item_while_it_is_visible()
    {
        var list = MakeList(5);
        // Items are kept for three viewports, 600 units, but this cell is 1000 long. At an offset
        // of 900 its last 100 units are still in view, so its item must not be taken away.
        list.SetCellHeight(0, 1000);
        window.Step();
        for (int y = 0; y < 900; y += 100)
        {
            list.Get<UIScrollView>()!.MoveRelative(new(0, 100, 0));
            window.Step();
            Assert.StartsWith("0", ListWindow.Rows(list.GameObject));
        }
    }

    [Fact]
    public void Scripts_are_handed_the_components_that_they_asked_for()
    {
        ListWindow.BindScripts();
        window.Scripts.Run("function fill2(row, made, index, texture, missing) hear(made, index, texture.Name, missing) end");
        var function = Client.Script.LuaScriptMgr.Instance.GetLuaFunction("fill2");
        function.Retain();
        var list = UIScrollViewContent.CreateScrollView(window.Place, new(300, 200), new(300.7f, 80.7f), 2, UIScrollView.Movement.Vertical,
            window.Template, function, "name|UITexture::nobody|UILabel:name|UILabel", true, true)!;
        // The same function is handed to the list a second time, and it is retained once for each
        // time.
        function.Retain();
        list.SetCellInvisibleCallBack(function);
        window.Step(2);
        Assert.Equal(["0,0,name,nil", "1,1,name,nil"], window.Scripts.Heard);
        list.DeleteCell(0);
        window.Step();
        // Reading Heard also empties it, so only the calls caused by the deletion are left. The
        // second item, made as 1, now reports index 0.
        Assert.Equal(["0,0,name,nil", "1,0,name,nil"], window.Scripts.Heard);
        // The fraction of the cell height 80.7 is dropped, not rounded up.
        Assert.Equal(80, ListWindow.Items(list.GameObject).First().Get<UIWidget>()!.height);
    }

    [Fact]
    public void A_list_needs_an_active_parent()
    {
        window.Place.Active = false;
        Assert.Null(UIScrollViewContent.CreateScrollView(window.Place, new(300, 200), new(300, 40), 5, UIScrollView.Movement.Vertical,
            window.Template, null, "", false, false));
        Assert.Contains(window.Scripts.Log, static line => line.Contains("parent is null or parent.active = false, while create ScrollView"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_list_that_becomes_shorter_while_it_moves_comes_to_rest_at_its_new_end(bool losesCells)
    {
        var list = MakeList(100);
        list.MoveToMax(false);
        window.Step(3);
        // Both ways lead to the same end while the glide is running: 10 rows of 40 or 100 rows of
        // 4 are 400 long, less the viewport of 200.
        if (losesCells) list.ResetCellNum(10);
        else
            for (int i = 0; i < 100; i++) list.SetCellHeight(i, 4);
        window.Step(200);
        Assert.Equal(200, Scrolled(list), 0.1f);
    }

    [Theory]
    [InlineData(3)]
    [InlineData(50)]
    public void A_shifted_list_returns_to_its_shifted_start(int rows)
    {
        var list = MakeList(rows);
        // The shift makes -30 the resting place at the start instead of 0. Three rows, 120 units,
        // do not fill the viewport and 50 do, and a downward pull has to return to -30 in both
        // cases.
        list.SetOffset(-30);
        window.Land(0, 80);
        for (int y = 80; y >= 0; y -= 10) window.Move(0, y);
        window.Lift();
        window.Step(100);
        Assert.Equal(-30, Scrolled(list), 0.1f);
        list.MoveToMin(true);
        window.Step(2);
        Assert.Equal(-30, Scrolled(list), 0.1f);
    }

    [Fact]
    public void Cells_added_by_the_fill_callback_get_no_items_before_they_are_near()
    {
        ListWindow.BindScripts();
        window.Template.Name = "template";
        // The callback does nothing until the global "more" is set, so the first fill leaves 9
        // cells. UpdateAll then raises the count from within a fill, and about two or three pages
        // of items may result, not 3000. The list is a global because the callback refers to it.
        window.Scripts.Run("""
            local function fill(row, index) if more then list:ResetCellNum(3000) end end
            local place, template = EbonEngine.GameObject.Find('UI Root'), EbonEngine.GameObject.Find('template')
            list = UIScrollViewContent.CreateScrollView(place, Vector2.New(300, 200), Vector2.New(300, 40), 9, 1, template, fill, '', false, false)
            """);
        window.Step(3);
        window.Scripts.Run("more = true list:UpdateAll()");
        window.Step(3);
        Assert.InRange(GameObject.Find("UIScrollView")!.Transform.Children.Count, 10, 20);
    }
}
