/*
 * These tests cover the helpers around the widgets: PentoTools for the hierarchy, depths,
 * colliders and files, PentoMath for geometry, springs and camera conversions, and Localization
 * for texts. Most build a few objects, call one helper and compare the result with numbers worked
 * out by hand, without running frames. The stage belongs to one test, whereas the localization's
 * load function is static and is cleared at the end of each.
 */
using System.Numerics;
using System.Text;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class ToolTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose()
    {
        // This function is static and would go on serving one test's tables to the next.
        Localization.loadFunction = null;
        stage.Dispose();
    }

    [Fact]
    public void Children_take_position_and_layer_from_their_parent_and_report_their_path()
    {
        var root = new GameObject("UI Root") { Layer = 5 };
        root.Transform.Position = new(1, 2, 3);
        var panel = PentoTools.AddChild<UIPanel>(root);
        var label = PentoTools.AddChildComp("UILabel", panel.GameObject)!;
        // The generic call names the child "Panel", without the prefix, whereas the call by class
        // name uses that name as it stands.
        Assert.Equal("UI Root\\Panel\\UILabel", PentoTools.GetHierarchy(label.GameObject));
        Assert.Equal((new Vector3(1, 2, 3), 5), (label.Transform.Position, label.GameObject.Layer));
        Assert.Equal("", PentoTools.GetHierarchy(null));
        PentoTools.SetLayer(root, 8);
        // The label is a grandchild of the root, so the layer has to be passed on through the
        // whole tree.
        Assert.Equal(8, label.GameObject.Layer);
    }

    [Fact]
    public void The_next_depth_lies_above_everything_hidden_widgets_included()
    {
        var root = new GameObject();
        Assert.Equal(0, PentoTools.CalculateNextDepth(root));
        // The hidden widget lies two levels down and is inactive, yet its depth of 7 counts and
        // gives 7 + 1 = 8. The visible one at 3 would give only 4.
        var hidden = PentoTools.AddChild<UIWidget>(PentoTools.AddChild(root));
        hidden.depth = 7;
        hidden.GameObject.Active = false;
        PentoTools.AddChild<UIWidget>(root).depth = 3;
        Assert.Equal(8, PentoTools.CalculateNextDepth(root));
        Assert.Equal(0, PentoTools.CalculateNextDepth(null));
    }

    [Fact]
    public void A_window_comes_to_the_front_with_its_own_order_kept()
    {
        var root = new GameObject();
        var panels = Enumerable.Range(0, 4).Select(i => PentoTools.AddChild<UIPanel>(root)).ToArray();
        for (int i = 0; i < 4; i++) panels[i].depth = i * 10;
        // Panel 1 becomes part of the window of panel 0, so the two have to rise together.
        panels[1].Transform.SetParent(panels[0].Transform);
        PentoTools.BringForward(panels[0].GameObject);
        // The depths were 0, 10, 20 and 30. Panels 0 and 1 go above the others in their old order,
        // and then the depths are numbered without gaps: 2 and 3 become 0 and 1, 0 and 1 become 2
        // and 3.
        Assert.Equal([2, 3, 0, 1], panels.Select(panel => panel.depth));
    }

    [Fact]
    public void A_window_that_comes_to_the_front_stays_behind_fades_and_masks()
    {
        var root = new GameObject();
        UIPanel window = PentoTools.AddChild<UIPanel>(root), other = PentoTools.AddChild<UIPanel>(root), fade = PentoTools.AddChild<UIPanel>(root);
        other.depth = 30;
        // So high a depth is left out of the renumbering: the window passes the other panel but
        // does not reach the fade.
        fade.depth = 600000;
        PentoTools.BringForward(window.GameObject);
        Assert.Equal((1, 0, 600000), (window.depth, other.depth, fade.depth));
        // Numbering again changes nothing, because the depths have no gaps left.
        PentoTools.NormalizePanelDepths();
        Assert.Equal((1, 0, 600000), (window.depth, other.depth, fade.depth));
    }

    [Fact]
    public void A_collider_fits_its_widget_or_all_widgets_below()
    {
        var window = new GameObject("window");
        // The offset shows that the collider is measured in the window's own space; otherwise 500
        // would turn up in its centre.
        window.Transform.LocalPosition = new(500, 0, 0);
        foreach (int x in (int[])[-100, 200])
        {
            var widget = PentoTools.AddChild<UIWidget>(window);
            (widget.width, widget.height) = (50, 20);
            widget.Transform.LocalPosition = new(x, 30, 0);
        }
        PentoTools.AddWidgetCollider(window);
        var whole = window.Get<BoxCollider>()!;
        // The widgets are 50 wide around -100 and 200, so together they span -125 to 225: a width
        // of 350 around 50.
        Assert.Equal((new Vector3(50, 30, 0), new Vector3(350, 20, 0)), (whole.Center, whole.Size));

        var first = window.Transform.Children[0].Get<UIWidget>()!;
        first.pivot = UIWidget.Pivot.Left;
        PentoTools.AddWidgetCollider(first.GameObject);
        var box = first.Get<BoxCollider>()!;
        Assert.True(first.autoResizeBoxCollider && box.IsTrigger);
        // For a widget the box follows its pivot. From the left edge, the centre of a width of 50
        // lies at 25, wherever the widget stands.
        Assert.Equal((new Vector3(25, 0, 0), new Vector3(50, 20, 0)), (box.Center, box.Size));
    }

    /// <summary>
    /// The widget covers 0 to 100 both ways and is pulled by (pull, 2 * pull), with a minimum of 50
    /// x 60. Pulling the left side by 90 would leave 10, so the width stops at 50 and the left edge
    /// at 50, while the right edge stays at 100. The centre grows both ways: 10 gives 100 + 2 * 10
    /// = 120.
    /// </summary>
    [Theory]
    [InlineData(UIWidget.Pivot.Right, 30, 0, 0, 130, 100)]
    [InlineData(UIWidget.Pivot.Left, -30, -30, 0, 130, 100)]
    [InlineData(UIWidget.Pivot.Left, 90, 50, 0, 50, 100)]
    [InlineData(UIWidget.Pivot.Top, 30, 0, 0, 100, 160)]
    [InlineData(UIWidget.Pivot.Bottom, 45, 0, 40, 100, 60)]
    [InlineData(UIWidget.Pivot.BottomLeft, -30, -30, -60, 130, 160)]
    [InlineData(UIWidget.Pivot.Center, 10, -10, -20, 120, 140)]
    public void A_widget_that_is_pulled_at_one_side_keeps_the_other(UIWidget.Pivot side, float pull, float left, float bottom, int width, int height)
    {
        var widget = PentoTools.AddChild<UIWidget>(null);
        // With the pivot in a corner, most of these changes also have to move the transform to
        // keep the opposite side in place.
        widget.rawPivot = UIWidget.Pivot.TopLeft;
        widget.Transform.LocalPosition = new(0, 100, 0);
        PentoMath.ResizeWidget(widget, side, pull, 2 * pull, 50, 60);
        Assert.Equal((new Vector3(left, bottom, 0), width, height), (widget.worldCorners[0], widget.width, widget.height));
    }

    [Fact]
    public void A_mark_follows_its_target_again_after_that_has_crossed_the_plane_of_the_camera()
    {
        Camera world = new GameObject().Add<Camera>(), ui = new GameObject().Add<Camera>();
        ui.Orthographic = true;
        var mark = new GameObject().Transform;
        mark.Position = new(0, 0, 1);
        // The second target has no distance from the camera's plane, so it has no usable place on
        // the screen. The third must not suffer from what that step left in the mark.
        foreach (float ahead in (float[])[10, 0, 20]) PentoMath.OverlayPosition(mark, new(0, 2, ahead), world, ui);
        // The mark keeps its own Z of 1 and takes just X and Y from the target.
        Assert.Equal(ui.ViewportToWorld(world.WorldToViewport(new(0, 2, 20)) with { Z = 1 }), mark.Position);
    }

    /// <summary>The second is an empty object, such as one that holds a name and a health bar.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_new_mark_is_placed_by_the_camera_of_its_window(bool isWidget)
    {
        Camera world = new GameObject().Add<Camera>(), ui = new GameObject().Add<Camera>();
        // The two cameras draw different layers, and only the window is given layer 5. The UI
        // camera stands at x = 100, so a mark that ends there was placed by that camera and not by
        // the other.
        world.LayerMask = 1;
        ui.LayerMask = 1 << 5;
        ui.Orthographic = true;
        ui.Transform.Position = new(100, 0, 0);
        var window = new GameObject { Layer = 5 };
        window.Add<UIPanel>();
        var mark = new GameObject("mark", window.Transform);
        if (isWidget) mark.Add<UILabel>();
        PentoMath.OverlayPosition(mark.Transform, new(0, 0, 10), world);
        Assert.Equal(100, mark.Transform.Position.X, 3);
        // The result is relative to the mark, which stands at x = 100 by now, so adding 100 leads
        // back to the world position.
        Assert.Equal(ui.ScreenToWorld(default).X, PentoMath.ScreenToPixels(default, mark.Transform).X + 100, 3);
        var cursor = new GameObject("cursor", window.Transform).Transform;
        PentoMath.OverlayPosition(cursor, mark.Transform);
        Assert.Equal(100, cursor.Position.X, 3);
    }

    [Fact]
    public void Pixel_rectangles_convert_to_texture_coordinates()
    {
        // Pixels count from the top and texture coordinates from the bottom: y = 1 - (20 + 30) /
        // 200 = 0.75.
        Assert.Equal(new Rect(0.1f, 0.75f, 0.2f, 0.15f), Round(PentoMath.ConvertToTexCoords(new(10, 20, 20, 30), 100, 200)));
        Assert.Equal(new Rect(10, 20, 20, 30), Round(PentoMath.ConvertToPixels(new(0.1f, 0.75f, 0.2f, 0.15f), 100, 200, true)));
        // A width of zero cannot be divided by, so the rectangle comes back unchanged.
        Assert.Equal(new Rect(1, 2, 3, 4), PentoMath.ConvertToTexCoords(new(1, 2, 3, 4), 0, 100));
        static Rect Round(Rect rect) => new(MathF.Round(rect.X, 4), MathF.Round(rect.Y, 4), MathF.Round(rect.Width, 4), MathF.Round(rect.Height, 4));
    }

    /// <summary>A coasting list stops at the same position at 20 and at 100 frames per second.</summary>
    [Fact]
    public void Springs_are_independent_of_the_frame_rate()
    {
        Assert.Equal(Glide(0.05f), Glide(0.01f), 0.01);
        // One step of 0.1 seconds must lead as far as two of 0.05.
        Assert.Equal(PentoMath.SpringLerp(0, 100, 9, 0.1f), PentoMath.SpringLerp(PentoMath.SpringLerp(0, 100, 9, 0.05f), 100, 9, 0.05f), 0.01);

        static float Glide(float frame)
        {
            var speed = new Vector3(10, 0, 0);
            float way = 0;
            // SpringDampen returns the way for one frame and lowers the speed through the
            // reference, so the sum is the distance coasted in two seconds.
            for (float time = 0; time < 2; time += frame) way += PentoMath.SpringDampen(ref speed, 9, frame).X;
            return way;
        }
    }

    /// <summary>
    /// Whole turns are taken off or added: 550 - 720 = -170 and -190 + 360 = 170. The limit itself,
    /// 180, stays positive.
    /// </summary>
    [Theory]
    [InlineData(550, -170)]
    [InlineData(-190, 170)]
    [InlineData(180, 180)]
    public void Angles_turn_the_shorter_way(float angle, float wrapped) => Assert.Equal(wrapped, PentoMath.WrapAngle(angle));

    [Fact]
    public void Every_pivot_is_found_from_its_offset()
    {
        Assert.Equal(new Vector2(0, 1), PentoMath.GetPivotOffset(UIWidget.Pivot.TopLeft));
        Assert.Equal(new Vector2(1, 0.5f), PentoMath.GetPivotOffset(UIWidget.Pivot.Right));
        // Converting to an offset and back has to give the same pivot for each value of the enum.
        foreach (var pivot in Enum.GetValues<UIWidget.Pivot>()) Assert.Equal(pivot, PentoMath.GetPivot(PentoMath.GetPivotOffset(pivot)));
    }

    [Fact]
    public void Scripts_save_files_only_in_the_writable_folder()
    {
        Assert.True(PentoTools.Save("notes/one.txt", [1, 2]));
        Assert.Equal([1, 2], PentoTools.Load("notes/one.txt"));
        Assert.False(PentoTools.Save("../one.txt", [1]));
        Assert.False(PentoTools.Save(Path.GetFullPath("one.txt"), [1]));
        // The file really exists outside the folder, so the null below comes from the refused path
        // and not from a missing file.
        File.WriteAllBytes(Path.Combine(Application.Folders.Writable, "..", "one.txt"), [1]);
        Assert.Null(PentoTools.Load("notes/../../one.txt"));
        // Null instead of bytes deletes the file. Deleting something whose folder does not exist
        // counts as success too.
        Assert.True(PentoTools.Save("notes/one.txt", null));
        Assert.True(PentoTools.Save("no folder/one.txt", null));
        Assert.Null(PentoTools.Load("notes/one.txt"));
    }

    [Fact]
    public void Strings_are_looked_up_in_the_CSV_table_and_then_in_the_language_file()
    {
        var files = new Dictionary<string, string>
        {
            ["Localization"] = "KEY,English,Deutsch\nSize,5\" wide,\nHello, \"Hello, \"\"you\"\"\",Hallo\nBye,Goodbye,\n",
            ["Deutsch"] = "Hello = Moin",
        };
        // A name without an entry gives null, which tells the localization that there is no such
        // file.
        Localization.loadFunction = name => files.TryGetValue(name, out string? text) ? Encoding.UTF8.GetBytes(text) : null;
        Localization.language = "Deutsch";
        // The table wins over the language file, so "Hallo" and not "Moin". The empty German cell
        // of "Bye" falls back to English, and an unknown key is returned as it is.
        Assert.Equal(["Hallo", "Goodbye", "Nothing"], Texts("Hello", "Bye", "Nothing"));
        Localization.language = "English";
        // A quote inside an unquoted cell is kept. In the other cell the space before the opening
        // quote stays, the quotes around the text go, and the doubled ones become single.
        Assert.Equal(["5\" wide", " Hello, \"you\""], Texts("Size", "Hello"));
        Localization.ReplaceKey("Hello", "Ahoy");
        Assert.Equal(["Ahoy"], Texts("Hello"));
        Localization.ClearReplacements();

        // Without the table the language comes from its own file alone: the line with slashes is
        // skipped, the written \n becomes a line break, and "Bye" is now just its key.
        files.Clear();
        files["Klingon"] = "// greetings\nHello = nuqneH\\nyou";
        Localization.language = "Klingon";
        Assert.Equal(["nuqneH\nyou", "Bye"], Texts("Hello", "Bye"));
        Assert.Equal("Klingon", Preferences.GetText("Language"));

        static string?[] Texts(params string[] keys) => [.. keys.Select(Localization.Get)];
    }
}
