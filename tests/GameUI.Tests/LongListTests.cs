using Client.GameUI;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

/// <summary>Lists of 10,000 rows, of which five are visible.</summary>
public sealed class LongListTests : IDisposable
{
    const int Rows = 10000, Items = 46;

    readonly ListWindow window = new();

    public void Dispose() => window.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Scrolling_allocates_nothing_and_creates_only_the_items_near_the_viewport(bool cached)
    {
        window.Scripts.Run("filled = 0 function fill(row, index) filled = filled + 1 end");
        var fill = Client.Script.LuaScriptMgr.Instance.GetLuaFunction("fill");
        fill.Retain();
        GameObject list;
        Action<int> scroll;
        if (cached)
        {
            var made = UIScrollViewSystem.Create(window.Place, new(300, 200), new(300, 40), Rows, UIScrollViewSystem.Movement.Vertical,
                window.Template, fill, "", 1);
            list = made.GameObject;
            scroll = row => made.MoveTo(row, true);
            made.justFrameCount = 0;
        }
        else
        {
            var made = UIScrollViewContent.CreateScrollView(window.Place, new(300, 200), new(300, 40), Rows, UIScrollView.Movement.Vertical,
                window.Template, fill, "", false, false)!;
            list = made.GameObject;
            scroll = row => made.MoveTo(row, false);
        }

        int row = 0;
        for (; row < 1000; row++) Frame();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (; row < Rows - 10; row++) Frame();
        long bytes = GC.GetAllocatedBytesForCurrentThread() - before;

        Assert.InRange(Convert.ToInt32(Client.Script.LuaScriptMgr.Instance.DoString("return filled")![0]), Rows - 20, Rows + 100);
        Assert.InRange(list.Transform.Children.Count, 5, Items);
        Assert.InRange(bytes, 0, 2000);

        void Frame()
        {
            scroll(row);
            window.Step();
        }
    }
}
