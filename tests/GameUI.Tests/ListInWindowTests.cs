/*
 * Checks scroll lists that a window's script creates in whenLoaded. Each test packs a layout with
 * a row template, opens the window and steps until it is visible; then one inspects the order of
 * fills and the row under a point, the other the camera and render texture after the screen
 * changes size.
 */
using Client.Toolbox;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

public sealed class ListInWindowTests : IDisposable
{
    readonly WindowGame game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("UIScrollViewSystem.Create(window, Vector2.New(300, 200), Vector2.New(300, 40), 100, 1, row, fill, '', 1)")]
    [InlineData("UIScrollViewContent.CreateScrollView(window, Vector2.New(300, 200), Vector2.New(300, 40), 100, 1, row, fill, '', false, false)")]
    public void A_list_that_a_script_makes_for_its_window_is_complete_when_that_is_shown(string make)
    {
        var layout = WindowGame.Layout("bag", []);
        // The template must be a child of the layout, because the script looks it up by name and
        // passes it to the list.
        new GameObject("row", layout.Transform).Add<UIWidget>();
        game.Ui.Game.PackAssets("gui/UI/bag", layout);
        // The Lua call from the theory row is inserted into the script, so both ways to make a
        // list run under the same checks.
        WindowGame.Run($"""
            function fill(item, index) heard[#heard + 1] = 'row ' .. index end
            function whenLoaded(index, window)
                local row = Util.GetChild(window, 'row', true)
                list = {make}
            end
            """);
        game.Open("bag", 1);
        game.StepUntil(() => game.IsVisible(1));
        game.Step(3);
        // A view 200 high holds five rows of 40, so rows 0 to 4 are filled, all of them before the
        // window is displayed.
        Assert.Equal("load 1, row 0, row 1, row 2, row 3, row 4, display 1", WindowGame.Heard);

        Assert.True(UICamera.Raycast(new System.Numerics.Vector2(640, 360)));
        // The point hits the middle one of the five rows, which shows that they are laid out in
        // place and can be clicked.
        Assert.Equal("2", UICamera.lastHit.GameObject.Name);
    }

    [Fact]
    public void A_list_fills_its_place_in_the_frame_in_which_the_screen_changes()
    {
        var layout = WindowGame.Layout("bag", []);
        new GameObject("row", layout.Transform).Add<UIWidget>();
        game.Ui.Game.PackAssets("gui/UI/bag", layout);
        WindowGame.Run("""
            function whenLoaded(index, window)
                local row = Util.GetChild(window, 'row', true)
                UIScrollViewSystem.Create(window, Vector2.New(300, 200), Vector2.New(300, 40), 100, 1, row, nil, '', 1)
            end
            """);
        game.Open("bag", 1);
        game.StepUntil(() => game.IsVisible(1));
        game.Step(3);
        var list = GameObject.Find("UIScrollView")!.Transform;
        var camera = list.Find("clipWidget/renderUICamera")!.Get<Camera>()!;
        var shown = list.Find("renderTexture")!.Get<UITexture>()!;
        foreach (var (width, height) in ((int, int)[])[(1440, 720), (720, 720)])
        {
            game.Ui.Stage.Window.Resize(width, height);
            // A single step, because the list must follow the new size in that same frame.
            game.Step();
            var corners = shown.worldCorners;
            // An orthographic camera sees twice its size in height. Multiplied by the part of the
            // texture that the widget shows, this must equal the widget's height in the world, or
            // the rows would look stretched.
            Assert.Equal(corners[2].Y - corners[0].Y, camera.OrthographicSize * 2 * shown.uvRect.Height, tolerance: 0.001f);
            // The target shrinks with the screen width: 1440 gives 200 pixels and 720 gives 100.
            // Multiplying first keeps the integer division exact.
            Assert.Equal(width * 200 / 1440, camera.Target!.Height);
        }
    }
}
