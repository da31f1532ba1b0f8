/*
 * Drives lists, grids, tables, toggles, popups, drag items, saved options and text effects through
 * a simulated screen. TouchScreen supplies the stage, window, camera and script host; tests place
 * areas in coordinates centred on a 1280 by 720 window, queue input and call Stage.Step so that
 * the frame handles it. Results are read from transforms, component values, the event log emptied
 * by screen.Take, or the heard list that callbacks fill. Callbacks on UICamera and Localization
 * are static, so the tests that set them put them back at the end.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>The small components that windows are built from, operated through input and from scripts.</summary>
public sealed class ComponentTests : IDisposable
{
    readonly TouchScreen screen = new();
    readonly List<string> heard = [];

    public void Dispose() => screen.Dispose();

    GameObject AddObject(string name, GameObject? parent = null)
    {
        var made = PentoTools.AddChild(parent ?? screen.Panel.GameObject);
        made.Name = name;
        return made;
    }

    /// <summary>
    /// Lists the children in hierarchy order, not in the order a list sorts them. Adding 0 after
    /// rounding turns a negative zero into zero, which would otherwise print as "-0" and break the
    /// comparison.
    /// </summary>
    static string PlacesOf(Component list) =>
        string.Join(", ", list.Transform.Children.ToArray()
            .Select(child => $"{MathF.Round(child.LocalPosition.X) + 0:0} {MathF.Round(child.LocalPosition.Y) + 0:0}"));

    /// <summary>
    /// Needs a font file installed at this path, or every test with a label or popup font fails on
    /// reading it.
    /// </summary>
    static Font NewFont() => new("test", File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"));

    /// <summary>
    /// ClampContent keeps the given size whatever the text is, so with font size 20 a height of 60
    /// shows three lines. The chat tests count on that.
    /// </summary>
    UILabel AddLabel(int width, int height)
    {
        var label = PentoTools.AddChild<UILabel>(screen.Panel.GameObject);
        label.trueTypeFont = NewFont();
        label.fontSize = 20;
        label.overflowMethod = UILabel.Overflow.ClampContent;
        (label.width, label.height) = (width, height);
        return label;
    }

    /// <summary>
    /// Five children with two per line make three lines. The pivot shifts the whole block: centred,
    /// two columns span 10 and three rows span 40, so everything moves by -5 and 20.
    /// </summary>
    [Theory]
    [InlineData(UIGrid.Arrangement.Horizontal, UIWidget.Pivot.TopLeft, "0 0, 10 0, 0 -20, 10 -20, 0 -40")]
    [InlineData(UIGrid.Arrangement.Vertical, UIWidget.Pivot.TopLeft, "0 0, 0 -20, 10 0, 10 -20, 20 0")]
    [InlineData(UIGrid.Arrangement.Horizontal, UIWidget.Pivot.Center, "-5 20, 5 20, -5 0, 5 0, -5 -20")]
    [InlineData(UIGrid.Arrangement.Vertical, UIWidget.Pivot.BottomRight, "-20 20, -20 0, -10 20, -10 0, 0 20")]
    public void A_grid_places_its_children(UIGrid.Arrangement arrangement, UIWidget.Pivot pivot, string places)
    {
        var grid = AddObject("grid").Add<UIGrid>();
        grid.cellWidth = 10;
        grid.cellHeight = 20;
        grid.maxPerLine = 2;
        grid.arrangement = arrangement;
        grid.pivot = pivot;
        for (int i = 0; i < 5; i++) AddObject($"{i}", grid.GameObject);
        screen.Stage.Step();
        Assert.Equal(places, PlacesOf(grid));
        // The grid switches itself off once it has arranged its children, so later changes need a
        // call to Reposition or the component enabled again.
        Assert.False(grid.Enabled);
    }

    [Fact]
    public void A_grid_sorts_snaps_and_leaves_out_what_is_hidden()
    {
        var grid = AddObject("grid").Add<UIGrid>();
        grid.cellWidth = 10;
        grid.hideInactive = true;
        grid.sorting = UIGrid.Sorting.Alphabetic;
        foreach (string name in (string[])["c", "b", "a"]) AddObject(name, grid.GameObject);
        grid.Transform.Find("b")!.GameObject.Active = false;
        grid.Reposition();
        // In hierarchy order c, b, a: the sorted grid puts a at 0 and c at 10, and the hidden b
        // takes no cell.
        Assert.Equal("10 0, 0 0, 0 0", PlacesOf(grid));
        grid.arrangement = UIGrid.Arrangement.CellSnap;
        grid.Transform.Find("a")!.LocalPosition = new(26, 290, 0);
        grid.Reposition();
        // Snapping rounds each coordinate to the nearest cell: 26 / 10 becomes 3, and 290 over the
        // untouched cell height of 200 becomes 1.
        Assert.Equal("10 0, 0 0, 30 200", PlacesOf(grid));
    }

    [Fact]
    public void A_custom_order_that_contradicts_itself_arranges_a_list()
    {
        var grid = AddObject("grid").Add<UIGrid>();
        grid.sorting = UIGrid.Sorting.Custom;
        // Names such as "0 0", "1 1", "2 2", "0 3" fall into three groups by first character,
        // enough items to make a sort run into the contradictions.
        string[] names = [.. Enumerable.Range(0, 100).Select(static i => $"{i % 3} {i}")];
        foreach (string name in names) AddObject(name, grid.GameObject);
        // Two names of the same group each claim to come before the other. The library's own sort
        // may throw on such a comparer, so the list must cope with it; just the order of the
        // groups is checked.
        grid.onCustomSort = static (a, b) => a.Name[0] > b.Name[0] ? 1 : -1;
        Assert.Equal(names.Select(static name => name[0]).Order(), grid.GetChildList().Select(static child => child.Name[0]));
        // The exception for "1 40" applies when it is the first argument; as the second one it is
        // compared by name. It still has to come first, with the rest in ordinal order.
        grid.onCustomSort = static (a, b) => a.Name == "1 40" ? -1 : UIGrid.SortByName(a, b);
        Assert.Equal(["1 40", .. names.Except(["1 40"]).Order(StringComparer.Ordinal)], grid.GetChildList().Select(static child => child.Name));
        // All others compare as equal, so they must keep the order in which they were added, which
        // a sort that is not stable would lose.
        grid.onCustomSort = static (a, _) => a.Name == "1 40" ? 1 : 0;
        Assert.Equal([.. names.Except(["1 40"]), "1 40"], grid.GetChildList().Select(static child => child.Name));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_table_gives_each_column_the_width_of_its_widest_child(bool isPageHidden)
    {
        var table = AddObject("table").Add<UITable>();
        table.columns = 3;
        table.padding = new(5, 0);
        foreach (int width in (int[])[60, 20, 10, 40, 50, 10])
        {
            var widget = PentoTools.AddChild<UIWidget>(table.GameObject);
            widget.pivot = UIWidget.Pivot.TopLeft;
            widget.width = width;
            widget.height = 10;
        }
        screen.Stage.Step(2);
        // The columns are as wide as 60 and 40, 20 and 50, 10 and 10 demand: 60, 50 and 10. With
        // padding of 5 on both sides the second starts at 5 + 60 + 5 + 5 = 75 and the third at 75
        // + 50 + 10 = 135.
        Assert.Equal("5 0, 75 0, 135 0, 5 -10, 75 -10, 135 -10", PlacesOf(table));
        table.direction = UITable.Direction.Up;
        // A page may be filled before it is shown, so Reposition has to measure children whose
        // parents are inactive. Upwards, a row with a top pivot starts at its upper edge, hence 10
        // and 20.
        screen.Panel.GameObject.Active = !isPageHidden;
        table.Reposition();
        Assert.Equal("5 10, 75 10, 135 10, 5 20, 75 20, 135 20", PlacesOf(table));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_table_makes_room_for_the_table_within_it_whichever_was_added_first(bool isOuterFirst)
    {
        GameObject outer = AddObject("outer"), inner = AddObject("inner", outer);
        foreach (var parent in (GameObject[])[inner, inner, outer]) PentoTools.AddChild<UIWidget>(parent).pivot = UIWidget.Pivot.TopLeft;
        // The order in which the components are added may decide which table runs first. In either
        // order one frame must suffice, although the outer table can place its second child at
        // -200 only once the inner one has its height of two widgets of 100.
        foreach (var table in (GameObject[])(isOuterFirst ? [outer, inner] : [inner, outer])) table.Add<UITable>().columns = 1;
        screen.Stage.Step();
        Assert.Equal("0 0, 0 -100", PlacesOf(inner.Transform));
        Assert.Equal("0 0, 0 -200", PlacesOf(outer.Transform));
    }

    [Fact]
    public void A_table_that_fits_into_its_panel_once_its_contents_have_their_size_stays_in_place()
    {
        var view = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject);
        view.clipping = UIDrawCall.Clipping.SoftClip;
        view.baseClipRegion = new(0, 0, 200, 200);
        var table = AddObject("table", view.GameObject).Add<UITable>();
        table.keepWithinPanel = true;
        table.onReposition = () => heard.Add("arranged");
        var content = PentoTools.AddChild<UIWidget>(table.GameObject);
        (content.width, content.height) = (90, 300);
        // Input is handled within the frame, before the table arranges itself. The content is 300
        // high until then, more than the region's 200; measuring it too early could shift the
        // table, and measuring it twice would raise onReposition twice.
        UICamera.onCustomInput = () => content.height = 50;
        screen.Stage.Step(2);
        UICamera.onCustomInput = null;
        Assert.Equal(Vector3.Zero, table.Transform.LocalPosition);
        Assert.Equal(["arranged"], heard);
    }

    [Fact]
    public void One_toggle_of_a_group_is_on_and_the_script_callback_runs_before_the_delegates()
    {
        screen.Scripts.Run("function changed(on) hear(on) end");
        var toggles = new UIToggle[4];
        for (int i = 0; i < 4; i++)
        {
            toggles[i] = screen.Area($"{i}", i * 100, 0).GameObject.Add<UIToggle>();
            toggles[i].group = i < 3 ? 1 : 2;
            toggles[i].startsActive = i is 0 or 3;
        }
        // The toggles take their starting state in this frame. The callbacks are attached
        // afterwards, so they hear the taps alone.
        screen.Stage.Step();
        toggles[1].onValueChange = screen.Function("changed");
        // The delegate records how many calls the script has heard by then. A count of 1 proves
        // that the script callback ran first.
        EventDelegate.Add(toggles[1].onChange, () => heard.Add($"{UIToggle.current!.Name} {screen.Scripts.Heard.Length}"));
        screen.Tap(100, 0);
        Assert.Same(toggles[1], UIToggle.GetActiveToggle(1));
        Assert.Equal(["1 1"], heard);
        Assert.False(toggles[0].value);
        // Tapping the toggle that is on leaves it on, because its group would otherwise have none.
        screen.Tap(100, 0);
        Assert.True(toggles[1].value);

        // This validator refuses to be switched on, so toggle 1 must stay on. The next one refuses
        // to be switched off, so tapping toggle 0 cannot take over the group either. Toggle 3 is
        // in group 2 and untouched throughout.
        toggles[2].validator = static on => !on;
        screen.Tap(200, 0);
        Assert.Same(toggles[1], UIToggle.GetActiveToggle(1));
        toggles[1].validator = static on => on;
        screen.Tap(0, 0);
        Assert.Equal([false, true, false, true], toggles.Select(static toggle => toggle.value));
    }

    [Fact]
    public void Windows_whose_tabs_share_a_group_number_keep_their_tabs_when_they_are_shown_again()
    {
        GameObject first = AddWindow(), second = AddWindow();
        second.Active = false;
        // Set before the first frame, this choice has to win over startsActive, which names tab 0.
        Tab(first, 1).value = true;
        screen.Stage.Step(2);
        first.Active = false;
        second.Active = true;
        screen.Stage.Step(2);
        first.Active = true;
        screen.Stage.Step(2);
        // Both windows have a tab on in the same group number. Hiding and showing must neither
        // switch off the tab of the other window nor fall back to the starting tab.
        Assert.True(Tab(first, 1).value && Tab(second, 0).value);

        var copy = first.Clone(screen.Panel.Transform);
        screen.Stage.Step(2);
        Assert.True(Tab(copy, 1).value);
        // A real change still reaches across windows that are shown together: the copy's tab has
        // the same group and goes off.
        Tab(second, 1).value = true;
        Assert.False(Tab(copy, 1).value);

        GameObject AddWindow()
        {
            var window = PentoTools.AddChild(screen.Panel.GameObject);
            for (int i = 0; i < 2; i++)
            {
                var tab = PentoTools.AddChild<UIToggle>(window);
                tab.group = 1;
                tab.startsActive = i == 0;
            }
            return window;
        }

        static UIToggle Tab(GameObject window, int index) => window.Transform.Children[index].Get<UIToggle>()!;
    }

    [Fact]
    public void The_player_chooses_from_a_list_that_opens_beside_the_control()
    {
        var control = screen.Area("control", 0, -300, 120, 30);
        control.GameObject.Add<UIButton>();
        control.GameObject.Add<TweenScale>();   // the list opens while the press still shrinks the button
        var list = control.GameObject.Add<UIPopupList>();
        list.atlas = AddObject("atlas").Add<UIAtlas>();
        list.trueTypeFont = NewFont();
        list.items = ["one", "two", "three"];
        list.fontSize = 22;
        list.textColor = Color.Blue;
        EventDelegate.Add(list.onChange, () => heard.Add(list.value!));
        screen.Stage.Step();
        screen.Tap(0, -300);
        Assert.True(UIPopupList.isOpen);
        // Lets the opening animation end, so that the positions read below are final.
        screen.Stage.Step(20);

        var two = GameObject.Find("Drop-down List/two")!.Get<UILabel>()!;
        Assert.Equal(("two", 22, Color.Blue), (two.text, two.fontSize, two.color));
        Assert.True(two.Transform.Position.Y > control.Transform.Position.Y);   // there is no room below
        // The list's left edge lines up with the control's: half of its width of 120.
        Assert.Equal(-60, two.Transform.Parent!.LocalPosition.X);
        // Screen positions count from the corner of the window, taps from its centre, hence minus
        // 640 and 360. The 5 moves the tap from the label's upper left corner into it.
        var place = screen.Camera.cachedCamera!.WorldToScreen(two.Transform.Position);
        list.items.RemoveAt(0);   // a script changes the items while the list is open
        screen.Tap(place.X - 640 + 5, place.Y - 360 - 5);
        // "one" was heard when the list took its first item as the starting value. The tap must
        // give "two" although removing an item has shifted the indices.
        Assert.Equal(["one", "two"], heard);
        Assert.False(UIPopupList.isOpen);
        screen.Stage.Step(20);
        Assert.Null(GameObject.Find("Drop-down List"));

        screen.Tap(0, -300);
        // A tap elsewhere closes the list and leaves the value as it was.
        screen.Tap(0, 300);
        Assert.False(UIPopupList.isOpen);
        Assert.Equal("two", list.value);
    }

    [Fact]
    public void A_hidden_list_follows_a_change_of_the_language()
    {
        // Answers for the one table name and gives null for all others. Each row holds a key and
        // its text in the order of the languages in the header.
        Localization.loadFunction = static name => name == "Localization" ? "KEY,English,Deutsch\nsoft,Soft,Leise\n"u8.ToArray() : null;
        Localization.language = "English";
        var label = PentoTools.AddChild<UILabel>(screen.Panel.GameObject);
        var list = label.GameObject.Add<UIPopupList>();
        list.items = ["soft"];
        list.isLocalized = true;
        list.textLabel = label;
        screen.Stage.Step(2);
        Assert.Equal("Soft", label.text);
        // An inactive object gets no frames, so the new text has to arrive through the change of
        // language itself; no Step follows it.
        label.GameObject.Active = false;
        Localization.language = "Deutsch";
        Assert.Equal("Leise", label.text);
        Localization.language = "English";
        Localization.loadFunction = null;
    }

    [Fact]
    public void Escape_closes_an_open_list_and_nothing_else()
    {
        var list = screen.Area("control", 0, 0).GameObject.Add<UIPopupList>();
        list.atlas = AddObject("atlas").Add<UIAtlas>();
        list.trueTypeFont = NewFont();
        list.items = ["one", "two"];
        // The button is bound to the same key, so it would report events if the list let the key
        // through.
        screen.Area("close", 300, 0).GameObject.Add<UIKeyBinding>().keyCode = KeyCode.Escape;
        screen.Stage.Step();
        screen.Tap(0, 0);
        screen.Stage.Step(20);
        screen.Window.KeyDown(KeyCode.Escape);
        screen.Stage.Step();
        screen.Window.KeyUp(KeyCode.Escape);
        screen.Stage.Step();
        Assert.False(UIPopupList.isOpen);
        // Take filters by the button's name: neither a press nor a click may have reached it.
        Assert.Empty(screen.Take("close "));
    }

    [Fact]
    public void An_item_moves_to_its_drop_target_or_returns()
    {
        var bag = screen.Area("bag", -200, 0);
        var chest = screen.Area("chest", 200, 0);
        chest.GameObject.Add<UIDragDropContainer>();
        var item = screen.Area("item", -200, 0, 50, 50, depth: 1, parent: null);
        item.Transform.SetParent(bag.Transform);
        // The widget was created under another parent and has to be told of the move, as changing
        // the transform's parent does not do that here.
        item.ParentHasChanged();
        item.GameObject.Add<UIDragDropItem>();
        screen.Stage.Step();

        // Released at 100, the item is short of the chest and goes back to its parent. The second
        // drag ends on the chest at 200, whose container accepts it.
        Drag(-200, 100);
        Assert.Same(bag.Transform, item.Transform.Parent);
        // The next drag starts at -200 again, so the item has to lie under the finger there
        // wherever the first drop left it.
        item.Transform.LocalPosition = Vector3.Zero;
        Drag(-200, 200);
        Assert.Same(chest.Transform, item.Transform.Parent);

        // Moves in four equal parts with a frame after each, for example -100, 0, 100 and 200 from
        // -200. The two frames after the release let the drop finish.
        void Drag(float from, float to)
        {
            screen.TouchDown(from, 0);
            screen.Stage.Step();
            for (int i = 1; i <= 4; i++)
            {
                screen.TouchMove(from + (to - from) * i / 4, 0);
                screen.Stage.Step();
            }
            screen.Window.TouchUp();
            screen.Stage.Step(2);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_item_that_was_only_held_returns_unless_its_window_is_destroyed(bool windowGoes)
    {
        var window = AddObject("window");
        var item = screen.Area("item", 0, 0, parent: window);
        var drag = item.GameObject.Add<UIDragDropItem>();
        // Holding alone picks the item up. The finger never moves, so there is no drag whose end
        // could put the item back; the release has to do it.
        drag.restriction = UIDragDropItem.Restriction.PressAndHold;
        drag.pressAndHoldDelay = 0.01f;
        screen.Stage.Step();
        screen.TouchDown(0, 0);
        screen.Stage.Step(5);
        // While it is held the item is no longer a child of the window, so destroying the window
        // does not take it along by itself.
        Assert.NotSame(window.Transform, item.Transform.Parent);

        if (windowGoes) EngineObject.Destroy(window);
        screen.Stage.Step();
        screen.Window.TouchUp();
        screen.Stage.Step(2);
        Assert.Equal(windowGoes, item == null);
        if (windowGoes) return;
        Assert.Same(window.Transform, item!.Transform.Parent);
        // The item must be open to presses again after its return.
        Assert.True(item.Get<Collider>()!.Enabled);
    }

    [Fact]
    public void An_item_whose_window_closes_during_a_drag_keeps_its_size()
    {
        var window = AddObject("window");
        var item = screen.Area("item", 0, 0, parent: window);
        item.GameObject.Add<UIDragDropItem>();
        item.GameObject.Add<UIButtonScale>();
        screen.Stage.Step();
        screen.TouchDown(0, 0);
        // The button scale needs some frames to change the size under the finger; the drag then
        // starts from that changed size.
        screen.Stage.Step(10);
        screen.TouchMove(0, 100);
        screen.Stage.Step(2);
        Assert.NotEqual(Vector3.One, item.Transform.LocalScale);
        // Both are set because a dragged item may have left the window's hierarchy. After
        // reopening, the scale of the press must not be taken for the normal size.
        item.GameObject.Active = window.Active = false;
        screen.Stage.Step(2);
        item.GameObject.Active = window.Active = true;
        screen.Stage.Step(10);
        Assert.Equal(Vector3.One, item.Transform.LocalScale);
    }

    [Fact]
    public void A_dropped_item_returns_to_its_place_in_a_window_that_springs_open()
    {
        var grid = AddObject("grid").Add<UIGrid>();
        grid.Transform.LocalScale = new(0.5f);
        grid.cellWidth = 200;
        for (int i = 0; i < 3; i++) screen.Area($"{i}", 0, 0, parent: grid.GameObject).GameObject.Add<UIDragDropItem>();
        screen.Stage.Step(2);
        // At half scale the cells of 200 are 100 apart on screen, so this touch takes the middle
        // row.
        screen.TouchDown(100, 0);
        screen.Stage.Step();
        screen.TouchMove(100, 100);
        screen.Stage.Step(2);
        Assert.Equal(2, grid.Transform.Children.Count);
        // The window reaches full size while the item is out of the grid. Keeping the size it had
        // on screen would leave the item at half scale, so it has to take scale one under its new
        // parent, and the middle place rather than the end.
        grid.Transform.LocalScale = Vector3.One;
        screen.Window.TouchUp();
        screen.Stage.Step(2);
        Assert.Equal("0 0, 200 0, 400 0", PlacesOf(grid));
        Assert.Equal(["0", "1", "2"], grid.GetChildList().Select(static row => row.Name));
        Assert.All(grid.GetChildList(), static row => Assert.Equal(Vector3.One, row.LocalScale));
    }

    [Fact]
    public void A_row_that_a_script_moves_to_another_list_is_drawn_there_in_its_size()
    {
        UIPanel first = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject), second = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject);
        var row = screen.Area("row", 0, 0, parent: first.GameObject);
        // The second list is half as large. Keeping the row's size on screen would give it a local
        // scale of 2, where one is expected.
        second.Transform.LocalScale = new(0.5f);
        screen.Stage.Step(2);
        first.GameObject.Add<UIScrollView>();
        var scroll = row.GameObject.Add<UIDragScrollView>();
        screen.Stage.Step(2);
        second.GameObject.Add<UIScrollView>();
        second.GameObject.Add<UIGrid>().AddChild(row.Transform);
        screen.Stage.Step(2);
        Assert.Equal((second, Vector3.One), (row.panel, row.Transform.LocalScale));
        // The press makes the row look up its scroll view again; until then it may still hold the
        // one of the first list.
        row.GameObject.Send("OnPress", true);
        Assert.Same(second.Get<UIScrollView>(), scroll.scrollView);
    }

    [Fact]
    public void A_grid_that_is_arranged_at_once_ends_the_springs_of_its_rows()
    {
        var grid = AddObject("grid").Add<UIGrid>();
        grid.cellWidth = 100;
        for (int i = 0; i < 2; i++) AddObject($"{i}", grid.GameObject);
        screen.Stage.Step(2);
        grid.animateSmoothly = true;
        grid.cellWidth = 50;
        grid.Reposition();
        screen.Stage.Step(2);
        // Springs towards 50 are still running here. If placing the rows at once left them alive,
        // they would pull the second row from 10 back to 50 during the hundred frames.
        grid.animateSmoothly = false;
        grid.cellWidth = 10;
        grid.Reposition();
        screen.Stage.Step(100);
        Assert.Equal("0 0, 10 0", PlacesOf(grid));
    }

    [Fact]
    public void An_item_that_is_taken_out_of_a_grid_while_it_glides_stays_where_it_is_put()
    {
        var grid = AddObject("grid").Add<UIGrid>();
        var item = AddObject("item", grid.GameObject).Transform;
        screen.Stage.Step(2);
        // Switched on after the first frames, so the initial arrangement is not a glide. The
        // spring started below pulls the item from 200 towards 0.
        grid.animateSmoothly = true;
        item.LocalPosition = new(200, 0, 0);
        grid.Reposition();
        screen.Stage.Step(2);
        // Removing the item has to end the grid's spring, or it would carry the item away from its
        // new position at 50.
        grid.RemoveChild(item);
        item.SetParent(screen.Panel.Transform, keepWorld: false);
        item.LocalPosition = new(50, 0, 0);
        screen.Stage.Step(100);
        Assert.Equal(new(50, 0, 0), item.LocalPosition);
    }

    [Fact]
    public void An_item_that_a_script_lets_fly_away_arrives_although_its_grid_closes_the_gap()
    {
        var grid = AddObject("grid").Add<UIGrid>();
        grid.animateSmoothly = true;
        var item = AddObject("item", grid.GameObject).Transform;
        screen.Stage.Step(2);
        bool arrived = false;
        // This spring belongs to the script and not to the grid. RemoveChild must leave it
        // running, in contrast to the test above, so that onFinished is still raised.
        SpringPosition.Begin(item.GameObject, new(0, -300, 0), 10).onFinished = () => arrived = true;
        grid.RemoveChild(item);
        screen.Stage.Step(100);
        Assert.True(arrived);
    }

    [Fact]
    public void A_grid_moves_children_whose_springs_are_disabled()
    {
        var grid = AddObject("grid").Add<UIGrid>();
        grid.cellWidth = 10;
        grid.pivot = UIWidget.Pivot.Top;
        // A disabled spring moves nothing, so the grid must not mistake it for a glide under way
        // and leave the child where it is.
        for (int i = 0; i < 3; i++) AddObject($"{i}", grid.GameObject).Add<SpringPosition>().Enabled = false;
        grid.Reposition();
        Assert.Equal("-10 0, 0 0, 10 0", PlacesOf(grid));
    }

    [Fact]
    public void A_long_list_with_more_items_than_entries_comes_to_rest()
    {
        var panel = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject);
        panel.depth = 1;
        panel.clipping = UIDrawCall.Clipping.SoftClip;
        panel.baseClipRegion = new(0, 0, 200, 200);
        panel.GameObject.Add<UIScrollView>().movement = UIScrollView.Movement.Vertical;
        var wrap = AddObject("items", panel.GameObject).Add<UIWrapContent>();
        wrap.itemSize = 50;
        // Indices 7 and 8 give places to two of the six entries. The other four can never get a
        // valid index, so WrapContent has to stop looking for one and hide them.
        wrap.minIndex = 7;
        wrap.maxIndex = 8;
        wrap.Transform.LocalPosition = new(0, -900, 0);
        for (int i = 0; i < 6; i++) AddObject($"{i}", wrap.GameObject);
        screen.Stage.Step();
        var last = wrap.Transform.Children[5];
        last.LocalPosition = new(0, 0.1f, 0);   // at that distance float precision cannot bring it back exactly
        wrap.WrapContent();
        Assert.False(last.GameObject.Active);
    }

    /// <summary>A hundred rows, made of six, of which four are in sight.</summary>
    (UIPanel Panel, UIScrollView View, Func<IEnumerable<int>> InSight) AddLongList()
    {
        var panel = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject);
        panel.depth = 1;
        panel.clipping = UIDrawCall.Clipping.SoftClip;
        panel.baseClipRegion = new(0, 0, 200, 200);
        var view = panel.GameObject.Add<UIScrollView>();
        view.movement = UIScrollView.Movement.Vertical;
        var wrap = AddObject("items", panel.GameObject).Add<UIWrapContent>();
        wrap.itemSize = 50;
        // Indices fall from 0 at the top to -99 at the bottom; the callback below negates them, so
        // that rows count from 0 to 99.
        wrap.minIndex = -99;
        wrap.maxIndex = 0;
        // The region's upper edge is at 100, so the first row of 50 is centred at 75.
        wrap.Transform.LocalPosition = new(0, 75, 0);
        var shown = new Dictionary<string, int>();
        wrap.onInitializeItem = (go, _, index) => shown[go.Name] = -index;
        for (int i = 0; i < 6; i++) screen.Area($"row {i}", 0, 0, 200, 50, parent: wrap.GameObject).GameObject.Add<UIDragScrollView>();
        screen.Stage.Step();
        Assert.Equal([0, 1, 2, 3, 4, 5], shown.Values.Order());
        // Callers get a function, since the rows in sight are read anew after each scroll. It maps
        // the active objects to the row numbers they were last filled with.
        return (panel, view, () => wrap.Transform.Children.ToArray().Where(row => row.GameObject.Active).Select(row => shown[row.Name]).Order());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_few_items_make_a_long_list(bool scriptListensToo)
    {
        var (panel, view, InSight) = AddLongList();
        // Assigning replaces whatever handler was there. The list has to follow the scrolling
        // without depending on this callback.
        if (scriptListensToo) panel.onClipMove = static _ => { };

        // 1000 / 50 puts row 20 at the top, in one jump that skips many rows. The list is still
        // within its bounds, so restricting it changes nothing.
        view.MoveRelative(new(0, 1000, 0));
        Assert.Equal([20, 21, 22, 23], InSight());
        Assert.False(view.RestrictWithinBounds(true));

        // 10000 in total is far beyond the 5000 that a hundred rows fill, so the view goes back
        // until the last four are in sight.
        view.MoveRelative(new(0, 9000, 0));
        Assert.True(view.RestrictWithinBounds(true));
        Assert.Equal([96, 97, 98, 99], InSight());

        // Scrolled to 1000 again while hidden, the list has to catch up once it is shown.
        panel.GameObject.Active = false;
        view.MoveRelative(new(0, 1000 - panel.Transform.LocalPosition.Y, 0));
        panel.GameObject.Active = true;
        screen.Stage.Step();
        Assert.Equal([20, 21, 22, 23], InSight());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_drag_goes_on_when_its_row_of_a_long_list_is_reused_and_a_press_does_not_click_there(bool isOnButton)
    {
        var (panel, view, _) = AddLongList();
        var row = panel.Transform.Find("items/row 0")!.GameObject;
        // With the button, the object under the finger is a child of the row, so the reuse has to
        // be noticed for children too.
        if (isOnButton) screen.Area("button", 0, 0, 40, 40, depth: 1, parent: row).GameObject.Add<UIDragScrollView>();
        screen.TouchDown(0, 75);
        for (int y = 75; y <= 325; y += 50)
        {
            screen.TouchMove(0, y);
            screen.Stage.Step();
        }
        // Rows 3 to 6 are now in sight. Six objects were made for rows 0 to 5, so row 6 is shown
        // by a reused one, and the drag has gone on nevertheless.
        Assert.Equal(150, panel.Transform.LocalPosition.Y, 1f);
        screen.Window.TouchUp();
        screen.Stage.Step(200);

        // Back to the top, where the same object shows row 0 again, and the log is emptied so that
        // clicks from here on count.
        view.SetDragAmount(0, 0, false);
        screen.Take();
        screen.TouchDown(0, 75);
        screen.Stage.Step();
        Assert.True(UICamera.selectedObject!.Transform.IsChildOf(row.Transform));
        var selectedWhenFilled = new List<GameObject?>();
        // Added with += so that the helper's own handler keeps running. It records the selection
        // at the moment the row gets its new content, which must already be null: a selection
        // belongs to the old content.
        row.GetInParents<UIWrapContent>()!.onInitializeItem += (go, _, _) => { if (go == row) selectedWhenFilled.Add(UICamera.selectedObject); };
        view.MoveRelative(new(0, 300, 0));
        screen.Window.TouchUp();
        screen.Stage.Step();
        Assert.Equal([], screen.Take("clicked"));
        Assert.Equal([null], selectedWhenFilled);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_tap_reaches_a_row_while_a_script_refreshes_the_list_and_may_delete_the_row(bool cullContent)
    {
        var (panel, view, _) = AddLongList();
        var wrap = panel.Transform.Find("items")!.Get<UIWrapContent>()!;
        wrap.cullContent = cullContent;
        // Scrolled by six rows, the object at -75 is "row 3" again but shows row 9.
        view.MoveRelative(new(0, 300, 0));
        screen.TouchDown(0, -75);
        // Resetting sends each object to its first place and wrapping brings it back. The press
        // must survive that, because the object ends up with the same row; the second refresh runs
        // the frame that handles the release.
        Refresh();
        screen.Window.TouchUp();
        Refresh();
        Assert.Equal(["row 3 clicked"], screen.Take("clicked"));

        var row = wrap.Transform.Find("row 3")!.GameObject;
        // The row shortens the list from within its own click, as a delete button would. It is the
        // fourth row, so with three left its object is hidden, and with four it returns.
        UIEventListener.Get(row).onClick += _ => SetCount(3);
        view.MoveRelative(new(0, -300, 0));
        screen.Tap(0, -75);
        Assert.False(row.Active);
        SetCount(4);
        Assert.True(row.Active);

        void Refresh()
        {
            screen.Stage.Step();
            wrap.ResetChildPositions();
            wrap.WrapContent();
        }

        void SetCount(int count)
        {
            // Indices run down from 0: a count of 3 gives -2 as the lowest.
            wrap.minIndex = 1 - count;
            wrap.ResetChildPositions();
            wrap.WrapContent();
        }
    }

    [Fact]
    public void Keys_navigate_to_the_next_control_and_press_what_they_are_bound_to()
    {
        var left = screen.Area("left", -200, 0).GameObject.Add<UIKeyNavigation>();
        screen.Area("far", 500, 0).GameObject.Add<UIKeyNavigation>();
        var right = screen.Area("right", 200, 0).GameObject.Add<UIKeyNavigation>();
        screen.Area("farthest", 580, 0, 50).GameObject.Add<UIKeyNavigation>();
        // The nearest control on that side wins, not the first one created, which is "far".
        // Nothing lies above, so that side gives null.
        Assert.Equal(right.GameObject, left.GetRight());
        Assert.Null(left.GetUp());

        screen.Stage.Step();
        screen.Tap(-200, 0);
        screen.Window.Press(KeyCode.RightArrow);
        screen.Stage.Step();
        Assert.Same(right.GameObject, UICamera.selectedObject);
        screen.Window.Press(KeyCode.Tab);
        screen.Stage.Step();
        // Tab goes on to the next control to the right, at 500 rather than 580.
        Assert.Equal("far", UICamera.selectedObject!.Name);
        screen.Take();

        // "far" is selected now, so a click on "right" can only come from its binding.
        right.GameObject.Add<UIKeyBinding>().keyCode = KeyCode.Space;
        screen.Window.KeyDown(KeyCode.W);
        screen.Stage.Step();
        screen.Window.SetVisible(false);
        screen.Stage.Step();
        screen.Window.SetVisible(true);   // W is cut off in the frame in which Space goes down
        screen.Window.KeyDown(KeyCode.Space);
        screen.Stage.Step();
        screen.Window.KeyUp(KeyCode.Space);
        screen.Stage.Step();
        // Exactly one click: the end of W in the same frame must not disturb the press of Space or
        // add an event.
        Assert.Equal(["right clicked"], screen.Take("clicked"));
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 1)]
    [InlineData(true, 0)]
    public void A_saved_option_is_restored_in_the_next_run(bool isNamedLate, int framesUntilChange)
    {
        UISlider Open()
        {
            var window = AddObject("options");
            // Inactive until it is complete, so that the key can be known when the component
            // wakes, unless the case names it late.
            window.Active = false;
            var slider = window.Add<UISlider>();
            var option = window.Add<UISavedOption>();
            if (!isNamedLate) option.keyName = "volume";
            window.Active = true;
            screen.Stage.Step();
            option.keyName = "volume";
            // With 0 frames the caller changes or reads the slider straight after the naming, so a
            // late name has to load at once.
            screen.Stage.Step(framesUntilChange);
            return slider;
        }
        var first = Open();
        first.value = 0.25f;
        // Destroying the window ends the first run; the second Open builds new components that
        // share nothing with it but the stored preference.
        EngineObject.DestroyNow(first.GameObject);
        Assert.Equal(0.25f, Open().value);
    }

    [Fact]
    public void An_option_that_two_windows_show_is_the_same_in_both()
    {
        UISlider[] sliders = [AddObject("options").Add<UISlider>(), AddObject("pause menu").Add<UISlider>()];
        foreach (var slider in sliders) slider.GameObject.Add<UISavedOption>().keyName = "volume";
        screen.Stage.Step(2);
        sliders[1].GameObject.Active = false;
        sliders[0].value = 0.25f;
        // The hidden slider reads the stored value as it is activated; no frame runs before the
        // assertion.
        sliders[1].GameObject.Active = true;
        Assert.Equal(0.25f, sliders[1].value);
    }

    [Theory]
    [InlineData("set while hidden", 0.75f)]
    [InlineData("added by a script", 0.25f)]
    [InlineData("set in the opening frame", 0.75f)]
    public void A_saved_option_loads_once_and_keeps_every_change(string way, float expected)
    {
        Preferences.SetFloat("volume", 0.25f);
        var window = AddObject("options");
        var slider = window.Add<UISlider>();
        // In the script case the window is active already, so the component wakes before it has a
        // key. In the others it wakes below with the key set.
        window.Active = way == "added by a script";
        window.Add<UISavedOption>().keyName = "volume";
        window.Active = true;
        // Set after the activation and before the first frame: loading later in that frame would
        // overwrite the 0.75 with the stored 0.25.
        if (way == "set in the opening frame") slider.value = 0.75f;
        screen.Stage.Step(2);
        if (way == "set while hidden")
        {
            window.Active = false;
            slider.value = 0.75f;
            // Showing the window again must not load the old value over the change made while it
            // was hidden.
            window.Active = true;
        }
        screen.Stage.Step(2);
        Assert.Equal(expected, slider.value);
        EngineObject.DestroyNow(window);
        Assert.Equal(expected, Preferences.GetFloat("volume"));
    }

    [Theory]
    [InlineData(false, 0.75f)]
    [InlineData(true, 0.5f)]
    public void The_next_player_does_not_change_the_saved_option_of_the_last_one(bool scriptSetsValue, float shown)
    {
        Preferences.SetFloat("Bob's volume", 0.75f);
        var window = AddObject("options");
        var slider = window.Add<UISlider>();
        var option = window.Add<UISavedOption>();
        option.keyName = "Ann's volume";
        screen.Stage.Step(2);
        slider.value = 0.25f;
        // From here the slider belongs to Bob. It has to show his 0.75, and Ann's 0.25 must not be
        // written under his name nor his value under hers.
        option.keyName = "Bob's volume";
        if (scriptSetsValue) slider.value = 0.5f;
        screen.Stage.Step();
        // A value set by a script before the next frame is shown, but Bob's stored 0.75 is still
        // untouched at this point.
        Assert.Equal((shown, 0.25f, 0.75f), (slider.value, Preferences.GetFloat("Ann's volume"), Preferences.GetFloat("Bob's volume")));
        // An ordinary change is stored under the current name without waiting for a frame.
        slider.value = 1;
        Assert.Equal((0.25f, 1), (Preferences.GetFloat("Ann's volume"), Preferences.GetFloat("Bob's volume")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_object_stays_in_its_corner_and_another_fills_the_window(bool scriptListensToo)
    {
        var corner = AddObject("corner").Add<UIAnchor>();
        corner.side = UIAnchor.Side.TopRight;
        corner.pixelOffset = new(-10, -20);
        var cover = PentoTools.AddChild<UIWidget>(screen.Panel.GameObject);
        cover.GameObject.Add<UIStretch>().style = UIStretch.Style.Both;
        var bar = PentoTools.AddChild<UIWidget>(screen.Panel.GameObject);
        var wide = bar.GameObject.Add<UIStretch>();
        wide.style = UIStretch.Style.Horizontal;
        wide.borderPadding = new(20);
        screen.Stage.Step(2);
        var inner = PentoTools.AddChild<UIWidget>(screen.Panel.GameObject);
        inner.SetAnchor(cover.GameObject, 10, 10, -10, -10);
        // Half the window is 640 by 360, and the offsets take off 10 and 20.
        Assert.Equal(new Vector2(630, 340), corner.Transform.LocalPosition.AsVector2());
        Assert.Equal(new Vector2(1280, 720), new(cover.width, cover.height));
        // Assigning replaces any handler that was there, so the components must learn of the new
        // size without relying on this callback.
        if (scriptListensToo) UICamera.onScreenResize = static () => { };
        screen.Window.Resize(1000, 720);
        screen.Stage.Step(3);
        UICamera.onScreenResize = null;
        // 1000 / 2 - 10 = 490. The inner widget loses its anchors' 10 on each side and the bar its
        // padding of 20, so both are 980 wide; the bar keeps its height.
        Assert.Equal(490, corner.Transform.LocalPosition.X);
        Assert.Equal((1000, 980), (cover.width, inner.width));
        Assert.Equal(new Vector2(980, 100), new(bar.width, bar.height));
    }

    [Fact]
    public void A_member_is_read_and_written_by_its_name()
    {
        var widget = PentoTools.AddChild<UIWidget>(screen.Panel.GameObject);
        var depth = new PropertyReference(widget, "depth");
        // The text is converted to the member's type. Text that cannot be converted, or a name
        // that does not exist, gives false and no exception.
        Assert.True(depth.Set("7"));
        Assert.Equal(7, depth.Get());
        Assert.False(depth.Set("deep"));
        Assert.False(new PropertyReference(widget, "nothing").Set(1));
    }

    [Fact]
    public void A_chat_shows_its_newest_lines_and_keeps_the_position_when_scrolled_up()
    {
        var label = AddLabel(400, 60);
        var chat = label.GameObject.Add<UITextList>();
        chat.style = UITextList.Style.Chat;
        chat.paragraphHistory = 10;
        screen.Stage.Step();
        for (int i = 1; i <= 12; i++) chat.Add($"line {i}");
        // Of twelve lines the last ten are kept, 3 to 12, and the label has room for three.
        Assert.Equal("line 10\nline 11\nline 12", label.text);
        Assert.Equal(10, chat.paragraphs.Count);

        chat.scrollValue = 3 / 7f;
        Assert.Equal("line 6\nline 7\nline 8", label.text);
        chat.Add("line 13");
        Assert.Equal("line 6\nline 7\nline 8", label.text);
        chat.scrollValue = 1;
        // At the very end the chat follows new lines.
        chat.Add("line 14");
        Assert.EndsWith("line 14", label.text);
    }

    [Theory]
    [InlineData(UITextList.Style.Text)]
    [InlineData(UITextList.Style.Chat)]
    public void The_collider_of_a_chat_stays_on_its_lines(UITextList.Style style)
    {
        var label = AddLabel(400, 60);
        var area = label.GameObject.Add<BoxCollider>();
        area.Size = new(400, 60, 0);
        label.GameObject.Add<UITextList>().style = style;
        screen.Stage.Step();
        // Compared in world space, so it holds wherever the style puts the label's pivot.
        Assert.Equal(label.worldCenter, label.GameObject.Transform.ToWorldPoint(area.Center));
    }

    [Fact]
    public void A_cleared_text_begins_at_its_first_line_whatever_its_scroll_bar_showed()
    {
        var label = AddLabel(400, 60);
        var text = label.GameObject.Add<UITextList>();
        text.style = UITextList.Style.Text;
        text.scrollBar = PentoTools.AddChild(label.GameObject).Add<UIScrollBar>();
        screen.Stage.Step();
        for (int i = 1; i <= 12; i++) text.Add($"line {i}");
        text.scrollValue = 1;
        // The scroll bar follows the text to the end; after clearing, both must go back to the
        // beginning, as this style reads from the top.
        Assert.Equal((1, "line 10\nline 11\nline 12"), (text.scrollBar.value, label.text));
        text.Clear();
        Assert.Equal((0, 0), (text.scrollValue, text.scrollBar.value));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.6f)]
    public void The_typewriter_effect_never_splits_markup(float fadeInTime)
    {
        var label = AddLabel(400, 60);
        label.text = "ab[b][i]cd[/i][/b]e";
        var writer = label.GameObject.Add<TypewriterEffect>();
        // Four characters a second and frames of 0.25 seconds reveal one character per frame.
        writer.charsPerSecond = 4;
        writer.fadeInTime = fadeInTime;
        EventDelegate.Add(writer.onFinished, () => heard.Add("finished"));
        var shown = new List<string>();
        for (int i = 0; i < 9; i++)
        {
            screen.Stage.Step(1, 0.25);
            // Fading inserts tags of two hex digits for the opacity. They are removed, so both
            // cases compare with the same texts.
            shown.Add(System.Text.RegularExpressions.Regex.Replace(label.text, @"\[[0-9A-F]{2}\]", ""));
        }
        // Tags are not counted as characters: they appear complete, together with the character
        // that follows them. The nine frames leave time for the fade of 0.6 seconds, after which
        // onFinished may have run once.
        Assert.Equal(["a", "ab", "ab[b][i]c", "ab[b][i]cd", "ab[b][i]cd[/i][/b]e"], shown.Take(5));
        Assert.Equal(["finished"], heard);
    }

    [Theory]
    [InlineData(false, "pressed, released, clicked")]
    [InlineData(true, "pressed, released")]
    public void A_bound_key_is_released_when_its_modifier_or_its_binding_goes_first(bool disabled, string events)
    {
        var binding = screen.Area("save", 200, 0).GameObject.Add<UIKeyBinding>();
        binding.keyCode = KeyCode.Space;
        binding.modifier = UIKeyBinding.Modifier.Control;
        screen.Stage.Step();
        screen.Window.KeyDown(KeyCode.LeftControl);
        screen.Window.KeyDown(KeyCode.Space);
        screen.Stage.Step();
        // With the binding gone the press is only ended. When the modifier goes first, the press
        // counts as completed and clicks. In both cases the later release of Space must add
        // nothing.
        if (disabled) binding.Enabled = false;
        screen.Window.KeyUp(KeyCode.LeftControl);
        screen.Stage.Step();
        screen.Window.KeyUp(KeyCode.Space);
        screen.Stage.Step();
        Assert.Equal(events, string.Join(", ", screen.Take()).Replace("save ", ""));
    }

    [Theory]
    [InlineData(false, "one")]
    [InlineData(true, "two")]
    public void A_popup_list_takes_its_highlighted_row_by_the_return_key_but_not_by_a_click_on_its_control(bool byKey, string chosen)
    {
        var list = screen.Area("control", 0, 200, 150, 30).GameObject.Add<UIPopupList>();
        list.atlas = AddObject("atlas").Add<UIAtlas>();
        list.trueTypeFont = NewFont();
        list.items = ["one", "two"];
        screen.MouseTo(0, 200);
        screen.Click();
        screen.Stage.Step(20);
        var row = screen.Camera.cachedCamera!.WorldToScreen(GameObject.Find("Drop-down List/two")!.Transform.Position);
        // Moving over the second row highlights it, and going back to the control must not lose
        // that. Return then takes the row, while a click on the control closes the list and keeps
        // "one".
        screen.MouseTo(row.X - 640 + 5, row.Y - 360 - 5);
        screen.MouseTo(0, 200);
        if (byKey) screen.Window.Press(KeyCode.Return);
        else screen.Click();
        screen.Stage.Step(2);
        Assert.Equal((false, chosen), (UIPopupList.isOpen, list.value));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-2000)]
    public void Every_row_of_pixels_of_abutting_colliders_hits_one_of_them(float rootPosition)
    {
        screen.Panel.Transform.LocalPosition = new(rootPosition, rootPosition, 0);
        // 35 areas of 20 cover -350 to 350, which is pixel 10 to 710. The rows tested, 11 to 709,
        // leave out the outer edges.
        for (int y = -340; y <= 340; y += 20) screen.Area($"row {y}", 0, y, 200, 20);
        screen.Stage.Step(2);
        // Far from the origin floats are coarser, so the shared edge of two neighbours may round
        // differently for each. No row of pixels may fall into such a gap.
        Assert.DoesNotContain(Enumerable.Range(11, 699), static y => !UICamera.Raycast(new Vector2(640, y)));
    }
}
