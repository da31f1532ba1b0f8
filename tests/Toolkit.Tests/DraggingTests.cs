/*
 * Tests dragging from the finger to the result: TouchScreen puts touches into the window, a step
 * of the stage lets UICamera turn them into events, and the component on the handle moves its
 * target, a camera or itself. Most tests call Pull, which leaves the finger down, look at the
 * position, and then call Lift to see what the release does. Positions count from the middle of
 * the screen with y upwards, and the handle has a local scale at which one unit is one pixel.
 * Nothing moves without a step, so each input needs one before a check.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>The components that drag objects and cameras, on a handle of 200 x 200 in the middle of the screen.</summary>
public sealed class DraggingTests : IDisposable
{
    readonly TouchScreen screen = new();
    readonly UIWidget handle;

    public DraggingTests()
    {
        // Makes the small first move in Pull enough to start a drag.
        screen.Camera.touchDragThreshold = 1;
        handle = screen.Area("handle", 0, 0, 200, 200);
    }

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// Presses, starts the drag with a move of 2 pixels, and then goes to the right in steps of 10, and half as far down. The finger stays down.
    /// </summary>
    void Pull(int pixels)
    {
        screen.Stage.Step(2);
        screen.TouchDown(0, 0);
        screen.Stage.Step();
        // The move is about 2.2 pixels long, above the threshold of 1. Components differ in where
        // they start to count: a resize starts here, so 50 pixels give 48, while the camera starts
        // at the first step of the loop, so 500 give 490.
        screen.TouchMove(2, -1);
        screen.Stage.Step();
        for (int x = 10; x <= pixels; x += 10)
        {
            screen.TouchMove(x, x * -0.5f);
            screen.Stage.Step();
        }
    }

    /// <summary>
    /// Runs at least one frame, because the release reaches the components in a step.
    /// </summary>
    void Lift(int frames = 1)
    {
        screen.Window.TouchUp();
        screen.Stage.Step(frames);
    }

    UIDragObject DragWithinPanel()
    {
        // The panel constrains without clipping. Its edges lie at 200 on each side, so the middle
        // of the 200 wide handle may rest between -100 and 100.
        screen.Panel.clipping = UIDrawCall.Clipping.ConstrainButDontClip;
        screen.Panel.baseClipRegion = new(0, 0, 400, 400);
        var drag = handle.GameObject.Add<UIDragObject>();
        drag.target = handle.Transform;
        drag.restrictWithinPanel = true;
        return drag;
    }

    /// <summary>A camera that sees 1280 x 720 of content that is 2000 x 2000.</summary>
    Transform DraggableCamera()
    {
        var content = PentoTools.AddChild(screen.Panel.GameObject);
        PentoTools.AddChild<UIWidget>(content).SetDimensions(2000, 2000);
        var camera = PentoTools.AddChild<Camera>(screen.Panel.GameObject);
        camera.Orthographic = true;
        camera.OrthographicSize = 1;
        // This camera draws no layer. The tests need just its position and the area it would see.
        camera.LayerMask = 0;
        var draggable = camera.GameObject.Add<UIDraggableCamera>();
        draggable.rootForBounds = content.Transform;
        handle.GameObject.Add<UIDragCamera>().draggableCamera = draggable;
        return camera.Transform;
    }

    /// <summary>
    /// A finger that rests outside for 100 frames must not set off the return. If the handle is
    /// hidden at the release, it still has to return once it is shown again.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(100, false)]
    [InlineData(0, true)]
    public void An_object_follows_the_finger_and_springs_back_into_its_panel(int restingFrames, bool hiddenMeanwhile)
    {
        DragWithinPanel();
        Pull(250);
        screen.Stage.Step(restingFrames);
        // While the finger is down, the object follows beyond the limit: Pull(250) ends at 250 and
        // -125, and both are out of range.
        Assert.Equal(new Vector3(250, -125, 0), Vector3.Round(handle.Transform.LocalPosition));
        handle.GameObject.Active = !hiddenMeanwhile;
        Lift();
        handle.GameObject.Active = true;
        screen.Stage.Step(100);
        Assert.Equal(new Vector3(100, -100, 0), Vector3.Round(handle.Transform.LocalPosition));
    }

    [Fact]
    public void An_object_goes_on_after_a_flick()
    {
        handle.GameObject.Add<UIDragObject>().target = handle.Transform;
        Pull(250);
        Lift(100);
        // No panel limits this object, so the momentum carries it on from 250. The upper bound
        // shows that it slows down.
        Assert.InRange(handle.Transform.LocalPosition.X, 260, 1000);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(100, false)]
    [InlineData(100, true)]
    public void A_camera_moves_against_the_finger_and_springs_back_to_its_content(int restingFrames, bool hiddenMeanwhile)
    {
        var camera = DraggableCamera();
        Pull(500);
        screen.Stage.Step(restingFrames);
        // The camera goes the opposite way, and from the first step at 10 pixels: 10 - 500 = -490,
        // and half of that upwards.
        Assert.Equal(new Vector3(-490, 245, 0), Vector3.Round(camera.LocalPosition));
        // Here the handle stays hidden during the whole return. The camera's own component sits on
        // another object, so it has to finish alone.
        handle.GameObject.Active = !hiddenMeanwhile;
        Lift(200);
        // The content begins at -1000 and the camera sees 640 to each side, so it can't rest
        // further left than -360.
        Assert.Equal(-1000 + 640, camera.LocalPosition.X, 0.5f);
    }

    [Fact]
    public void A_camera_without_limits_rests_with_the_finger()
    {
        var camera = DraggableCamera();
        camera.Get<UIDraggableCamera>()!.rootForBounds = null;
        Pull(500);
        // The pause uses up the momentum of the drag, so the release must not let the camera
        // slide, unlike after a flick.
        screen.Stage.Step(100);
        Assert.Equal(-490, camera.LocalPosition.X, 0.1f);
        Lift(100);
        Assert.Equal(-490, camera.LocalPosition.X, 0.1f);
    }

    [Fact]
    public void A_camera_stays_with_the_finger_while_a_second_one_taps()
    {
        var camera = DraggableCamera();
        Pull(500);   // beyond the content
        // The second finger touches the same handle, so its release also reaches the camera. That
        // must not start the return while the first finger still drags, which would show as a
        // place other than 10 - 600 = -590.
        screen.TouchDown(0, 50, finger: 1);
        screen.Stage.Step();
        screen.Window.TouchUp(finger: 1);
        screen.Stage.Step();
        for (int x = 510; x <= 600; x += 10)
        {
            screen.TouchMove(x, 0);
            screen.Stage.Step();
        }
        Assert.Equal(-590, camera.LocalPosition.X, 0.1f);
    }

    [Theory]
    [InlineData(10)]
    [InlineData(60)]
    [InlineData(200)]
    public void The_mouse_wheel_moves_an_object_and_a_camera_equally_far_at_any_frame_rate(int framesPerSecond)
    {
        var drag = handle.GameObject.Add<UIDragObject>();
        drag.target = handle.Transform;
        drag.scrollMomentum = new(0.1f, 0, 0);
        var camera = DraggableCamera();
        drag.scrollWheelFactor = camera.Get<UIDraggableCamera>()!.scrollWheelFactor = 1;
        screen.MouseTo(0, 0);
        screen.Window.Scroll(1);
        // Runs two seconds in 20, 120 or 400 frames. Damping per frame instead of per time would
        // give different distances.
        screen.Stage.Step(2 * framesPerSecond, 1.0 / framesPerSecond);
        Assert.Equal(83, handle.Transform.LocalPosition.X, 1f);
        Assert.Equal(46, camera.LocalPosition.X, 1f);
    }

    [Theory]
    [InlineData(50, 248, 224)]
    [InlineData(200, 300, 299)]
    public void A_handle_resizes_its_widget_up_to_the_limit_and_the_other_side_stays(int pixels, int width, int height)
    {
        var resize = handle.GameObject.Add<UIDragResize>();
        resize.target = handle;
        resize.maxWidth = 300;
        Pull(pixels);
        // The drag counts from (2, -1): 50 pixels to the right and 25 down add 48 and 24. With 200
        // the width would be 398 and stops at 300, while the height has no such limit and grows by
        // 99.
        Assert.Equal((width, height), (handle.width, handle.height));
        // The left and the upper edge stay at -100 and 100, so the middle moves by half of the
        // growth. The tolerance allows for a middle that is rounded to whole pixels.
        Assert.Equal(-100, handle.Transform.LocalPosition.X - width / 2f, 0.5f);
        Assert.Equal(100, handle.Transform.LocalPosition.Y + height / 2f, 0.5f);
    }

    /// <summary>
    /// Grabbed 30 pixels right of its middle, in a window that the player has scaled, a list that moves under the finger, and with a script that
    /// gives it another parent meanwhile.
    /// </summary>
    [Theory]
    [InlineData(300, 0)]
    [InlineData(10, 0)]
    [InlineData(300, 50)]
    [InlineData(300, 0, true)]
    [InlineData(300, 0, false, 1.2f)]
    public void A_dragged_item_is_above_all_windows_and_under_the_finger_where_it_was_grabbed(int pixelsPerFrame, int scrolled, bool moved = false,
        float holdSeconds = 0)
    {
        var window = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject);
        // The depth is far above that of an ordinary panel, so the dragged item needs a panel that
        // goes even higher.
        window.depth = 10_000;
        window.Transform.LocalScale = new(0.5f);
        var item = screen.Area("item", 0, 0, 200, 200, depth: 1, parent: window.GameObject).GameObject.Add<UIDragDropItem>();
        if (holdSeconds > 0) item.restriction = UIDragDropItem.Restriction.PressAndHold;
        item.pressAndHoldDelay = holdSeconds;
        screen.Camera.longPressTooltip = true;
        screen.Stage.Step(2);
        screen.TouchDown(30, 0);
        screen.Stage.Step(100);
        // Moves the item away under the resting finger before the drag starts. The place where it
        // was grabbed counts from the press and not from the start of the drag.
        window.Transform.LocalPosition += new Vector3(scrolled, 0, 0);
        if (moved) item.Transform.SetParent(screen.Panel.Transform);
        for (int x = 30 + pixelsPerFrame; x <= 330; x += pixelsPerFrame)
        {
            screen.TouchMove(x, x - 30);
            screen.Stage.Step();
        }
        // The finger ends at (330, 300). Less the 30 pixels of the grab this leaves (300, 300),
        // whether it came in one leap or in 30 steps.
        Assert.Equal(new Vector3(300, 300, 0), Vector3.Round(screen.Panel.Transform.ToLocalPoint(item.Transform.Position)));
        Assert.InRange(item.Get<UIWidget>()!.panel!.depth, 10_001, int.MaxValue);
        screen.Stage.Step(100);
        Assert.Equal(["item explained", "item explained no more"], screen.Take("explained"));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(50, false)]
    public void Holding_an_item_picks_it_up_instead_of_clicking_it_unless_its_list_scrolls(int scrolled, bool pickedUp)
    {
        var list = PentoTools.AddChild<UIPanel>(screen.Panel.GameObject).Transform;
        handle.Transform.SetParent(list);
        var item = handle.GameObject.Add<UIDragDropItem>();
        item.restriction = UIDragDropItem.Restriction.PressAndHold;
        item.pressAndHoldDelay = 0.3f;
        screen.Stage.Step(2);
        screen.TouchDown(0, 0);
        screen.Stage.Step(2);
        list.LocalPosition += new Vector3(0, scrolled, 0);
        handle.Transform.LocalPosition += new Vector3(50, 0, 0);   // its grid closes a gap
        screen.Stage.Step(15);
        // The item changes its parent when it is picked up. A move of the list cancels that, while
        // a move of the item inside its list does not.
        Assert.Equal(pickedUp, handle.Transform.Parent != list);
        Lift();
        Assert.Equal(pickedUp ? [] : ["handle clicked"], screen.Take("clicked"));
        Assert.Same(list, handle.Transform.Parent);
    }

    [Fact]
    public void An_item_that_a_script_picks_up_at_the_press_can_be_clicked()
    {
        var item = handle.GameObject.Add<UIDragDropItem>();
        screen.Stage.Step(2);
        screen.TouchDown(0, 0);
        screen.Stage.Step();
        // The finger hasn't moved, so the release still counts as a click even though the item is
        // being dragged.
        item.StartDragging();
        Lift();
        Assert.Equal(["handle clicked"], screen.Take("clicked"));
    }

    [Theory]
    [InlineData(UIDragDropItem.Restriction.Horizontal, false, true)]
    [InlineData(UIDragDropItem.Restriction.None, true, true)]
    [InlineData(UIDragDropItem.Restriction.Vertical, false, false)]
    [InlineData(UIDragDropItem.Restriction.PressAndHold, true, false)]
    public void An_item_is_dropped_only_if_it_was_carried(UIDragDropItem.Restriction restriction, bool cloned, bool dropped)
    {
        var item = handle.GameObject.Add<UIDragDropItem>();
        item.restriction = restriction;
        item.cloneOnDrag = cloned;
        // Pull(200) ends at (200, -100), on this neighbour. The pull goes mainly to the right, so
        // an item restricted to vertical drags isn't carried, and neither is one that first has to
        // be held.
        screen.Area("neighbour", 200, -100);
        Pull(200);
        Lift();
        Assert.Equal(dropped ? ["neighbour gets handle"] : [], screen.Take("gets"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_item_is_a_child_of_the_drag_root_until_the_drag_ends(bool hiddenMeanwhile)
    {
        var root = PentoTools.AddChild<UIDragDropRoot>(screen.Panel.GameObject);
        handle.GameObject.Add<UIDragDropItem>();
        Pull(50);
        Assert.Same(root.Transform, handle.Transform.Parent);
        handle.GameObject.Active = !hiddenMeanwhile;
        Lift();
        handle.GameObject.Active = true;
        screen.Stage.Step();
        Assert.Same(screen.Panel.Transform, handle.Transform.Parent);
        // Touches find objects by their colliders, so an item left without one could not be picked
        // up again.
        Assert.True(handle.Get<Collider>()!.Enabled);
    }
}
