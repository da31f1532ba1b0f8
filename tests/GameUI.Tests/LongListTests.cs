/*
 * Checks two kinds of scrolling list, UIScrollViewContent and UIScrollViewSystem, against shared
 * expectations. Make builds a list directly from C#, while MakeMeasured lets a Lua script build
 * one whose rows get their heights only as they are filled. The tests then move, drag or resize
 * the list and step the window, because the results show only after some frames. The viewport is
 * 200 pixels high and a row starts at 40, which gives five visible rows until heights are changed.
 */
using System.Numerics;
using Client.GameUI;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

/// <summary>What both kinds of list have in common. Five rows are visible.</summary>
public sealed class LongListTests : IDisposable
{
    const int Rows = 10000;

    /// <summary>
    /// xUnit creates the class anew for each test case, so no case sees the list or the recorded
    /// calls of another.
    /// </summary>
    readonly ListWindow window = new();

    public void Dispose() => window.Dispose();

    (GameObject List, Action<int> Scroll, Action<int> Resize) Make(bool cached, int rows, Scripting.LuaFunction fill)
    {
        // Both branches return the same three handles, so a test can scroll and resize a list
        // without knowing its kind.
        if (cached)
        {
            var system = UIScrollViewSystem.Create(window.Place, new(300, 200), new(300, 40), rows, UIScrollViewSystem.Movement.Vertical,
                window.Template, fill, "", 1);
            system.justFrameCount = 0;
            return (system.GameObject, row => system.MoveTo(row, true), system.ResetCellNum);
        }
        var content = UIScrollViewContent.CreateScrollView(window.Place, new(300, 200), new(300, 40), rows, UIScrollView.Movement.Vertical,
            window.Template, fill, "", false, false)!;
        return (content.GameObject, row => content.MoveTo(row, false), content.ResetCellNum);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Scrolling_allocates_nothing_and_creates_only_the_items_near_the_viewport(bool cached)
    {
        window.Scripts.Run("filled = 0 function fill(row, index) filled = filled + 1 end");
        var fill = Client.Script.LuaScriptMgr.Instance.GetLuaFunction("fill");
        fill.Retain();
        var (list, scroll, _) = Make(cached, Rows, fill);

        int row = 0;
        // The first 1000 frames are a warm-up, in which items and buffers may still be created.
        // Only the 8990 frames after them are measured.
        for (; row < 1000; row++) Frame();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (; row < Rows - 10; row++) Frame();
        long bytes = GC.GetAllocatedBytesForCurrentThread() - before;

        // The last row scrolled to is 9989, so about 10000 fills are due. Far fewer would mean
        // skipped rows, far more would mean that visible rows are refilled needlessly.
        Assert.InRange(Convert.ToInt32(Client.Script.LuaScriptMgr.Instance.DoString("return filled")![0]), Rows - 20, Rows + 100);
        Assert.InRange(list.Transform.Children.Count, 5, cached ? 46 : 17);
        // 2000 bytes over 8990 frames are less than one byte a frame, so even one small object per
        // frame would fail.
        Assert.InRange(bytes, 0, 2000);

        void Frame()
        {
            scroll(row);
            window.Step();
        }
    }

    [Fact]
    public void The_last_of_two_moves_within_a_frame_counts()
    {
        // With 50 rows and five visible, the last possible first row is 45. Each pair of moves is
        // made without a step in between, and the second must win.
        var (list, scroll, _) = Make(cached: true, 50, window.Recorder("fill"));
        var system = list.Get<UIScrollViewSystem>()!;
        window.Step(2);
        scroll(30);
        system.MoveToMin(true);
        window.Step(2);
        Assert.Equal(0, system.GetFirstCellIndex());
        system.MoveToMax(true);
        window.Step(2);
        scroll(0);
        system.MoveToMax(true);
        window.Step(2);
        Assert.Equal(45, system.GetFirstCellIndex());
    }

    /// <summary>
    /// Rows measure 50, 90 and 130 pixels in turn, so the last three, 197 to 199, have 130, 50 and
    /// 90. At the end the viewport of 200 shows 140 pixels of the last two and 60 of row 197. The
    /// first kind reports this cut row as its first, the other reports 198.
    /// </summary>
    [Theory]
    [InlineData("UIScrollViewContent.CreateScrollView(place, size, row, 200, 1, template, fill, '', false, false)", 2, 197)]
    [InlineData("UIScrollViewSystem.Create(place, size, row, 200, 1, template, fill, '', 1)", 2, 198)]    // creates only the visible rows at first
    [InlineData("UIScrollViewSystem.Create(place, size, row, 200, 1, template, fill, '', 1)", 40, 198)]
    public void A_list_reaches_a_row_although_others_are_measured_on_the_way(string makeList, int framesBefore, int firstAtEnd)
    {
        MakeMeasured(makeList);
        window.Scripts.Run("list:SetMoveStopCallBack(function() hear('stopped') end)");
        window.Step(framesBefore);
        foreach (var (move, first) in ((string, int)[])[("MoveTo(150, false)", 150), ("MoveToMin(true)", 0), ("MoveTo(150, true)", 150), ("MoveToMax(true)", firstAtEnd)])
        {
            window.Scripts.Run($"list:{move}");
            window.Step(100);
            window.Scripts.Run("list:UpdateCellIndex(0)");
            window.Step(3);
            window.Scripts.Run("hear(list:GetFirstCellIndex())");
            // Heard must hold only what came since it was last read, as each pass expects one stop
            // and one index.
            Assert.Equal(["stopped", $"{first}"], window.Scripts.Heard);
            // The ray hits 5 pixels below the upper edge of the viewport, which lies 100 above the
            // centre.
            Assert.True(UICamera.Raycast(new Vector2(640, 360 + 95)));
            Assert.InRange(int.Parse(UICamera.lastHit.GameObject.Name), first - 1, first);   // the uppermost may be cut off
            // Rows sorted by index must also lie from top to bottom, even after those between them
            // changed their heights.
            float[] places = [.. ListWindow.Items(GameObject.Find("UIScrollView")!).Select(static row => row.LocalPosition.Y)];
            Assert.Equal(places.OrderDescending(), places);
        }
    }

    [Theory]
    [InlineData("UIScrollViewContent.CreateScrollView(place, size, row, 200, 1, template, fill, '', false, false)")]
    [InlineData("UIScrollViewSystem.Create(place, size, row, 200, 1, template, fill, '', 1)")]
    public void A_finger_goes_on_dragging_a_list_that_a_script_moves_meanwhile(string makeList)
    {
        MakeMeasured(makeList);
        window.Step(40);
        window.Land(0, 90);
        window.Move(0, 60);
        window.Scripts.Run("list:MoveToMax(true)");
        // Row 0 is far above the viewport, so each new height, from 50 up to 190, shifts the
        // visible rows while the finger holds them.
        for (int y = 50; y >= -90; y -= 10)
        {
            window.Scripts.Run($"list:SetCellHeight(0, {100 - y})");   // rows are measured meanwhile
            window.Move(0, y);
        }
        window.Scripts.Run("hear(list:GetFirstCellIndex())");
        window.Move(0, -340);
        window.Scripts.Run("hear(list:GetFirstCellIndex())");
        int[] first = [.. window.Scripts.Heard.Select(int.Parse)];
        // The finger has moved 150 pixels since the jump to the end. That passes the 70 hidden
        // pixels of row 197 and 80 of the 90 of row 196, hence at most 196. The last move of 250
        // pixels must then bring earlier rows.
        Assert.InRange(first[0], 150, 196);
        Assert.InRange(first[1], first[0] - 7, first[0] - 1);
    }

    [Fact]
    public void A_list_glides_to_its_end_although_rows_shrink_and_grow_on_the_way()
    {
        MakeMeasured("UIScrollViewContent.CreateScrollView(place, size, row, 20, 1, template, fill, '', false, false)", "20 + index % 4 * 10");
        window.Step(4);
        window.Scripts.Run("list:MoveToMax(false)");
        window.Step(100);
        var list = GameObject.Find("UIScrollView")!;
        var last = ListWindow.Items(list).Last();
        // Row 19 is 20 + 3 * 10 = 50 pixels high and placed by its centre. Its lower edge must
        // meet that of the viewport, at -100.
        Assert.Equal(("19", -100f), (last.Name, list.Transform.LocalPosition.Y + last.LocalPosition.Y - 50 / 2));
    }

    /// <summary>A script creates the list, and measures each row when it fills it.</summary>
    void MakeMeasured(string makeList, string height = "50 + index % 3 * 40")
    {
        ListWindow.BindScripts();
        window.Template.Name = "template";
        // The strings in makeList refer to these locals by name. The variable list is global and
        // gets its value only when the create call returns, so fill relies on being called after
        // that.
        window.Scripts.Run($$"""
            local place, template = EbonEngine.GameObject.Find('UI Root'), EbonEngine.GameObject.Find('template')
            local size, row = Vector2.New(300, 200), Vector2.New(300, 40)
            local function fill(row, index) list:SetCellHeight(index, {{height}}) end
            list = {{makeList}}
            """);
    }

    [Theory]
    [InlineData(false, "drag")]
    [InlineData(true, "drag")]
    [InlineData(false, "refill")]
    [InlineData(true, "refill")]
    public void A_short_list_that_was_dragged_and_a_long_one_that_was_emptied_return_to_their_start(bool cached, string change)
    {
        // Three rows take 120 of the 200 pixels, so a dragged list has nowhere to stay and must
        // spring back when the finger lifts. Fifty rows can be scrolled to row 30, at 30 * 40 =
        // 1200.
        var (list, scroll, resize) = Make(cached, change == "drag" ? 3 : 50, window.Recorder("fill"));
        window.Step(2);
        if (change == "drag")
        {
            window.Land(0, 80);
            for (int y = 80; y >= 0; y -= 10) window.Move(0, y);
            Assert.NotEqual(0, Scrolled());
            window.Lift();
        }
        else
        {
            scroll(30);
            window.Step(2);
            Assert.Equal(1200, Scrolled());
            resize(0);
            window.Step(2);
            resize(50);
        }
        window.Step(100);
        Assert.Equal(0, Scrolled(), 0.01f);

        // One kind moves its clip widget against the scrolling direction, the other moves the list
        // object itself.
        float Scrolled() => cached ? -list.Transform.Find("clipWidget")!.LocalPosition.Y : list.Transform.LocalPosition.Y;
    }
}
