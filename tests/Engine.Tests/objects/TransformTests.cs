/*
 * Tests rotations, conversions between local and world space, change of parent, order of children
 * and the limit on depth. New makes an object and returns its transform, and Near compares vectors
 * within a tolerance, as the results are rounded. The cases use quarter and half turns and small
 * scales where possible, so that expected values can be worked out by hand. Two later tests use
 * long random or deep hierarchies instead, to check bookkeeping rather than arithmetic.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public sealed class TransformTests : IDisposable
{
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    static Transform New(Transform? parent = null, string name = "") => new GameObject(name, parent).Transform;

    /// <summary>
    /// A NaN in either vector fails too, as no comparison with NaN is true.
    /// </summary>
    static void Near(Vector3 expected, Vector3 actual, float distance = 1e-4f) =>
        Assert.True(Vector3.Distance(expected, actual) < distance, $"expected {expected}, got {actual}");

    /// <summary>
    /// Without rotation, forward is +Z. The last case looks straight up, where the yaw of 37 makes
    /// no difference.
    /// </summary>
    [Theory]
    [InlineData(0, 90, 0, 1, 0, 0)]
    [InlineData(90, 0, 0, 0, -1, 0)]
    [InlineData(0, 180, 0, 0, 0, -1)]
    [InlineData(-90, 37, 0, 0, 1, 0)]
    public void Yaw_turns_forward_to_the_right_and_pitch_turns_it_down(float x, float y, float z, float forwardX, float forwardY, float forwardZ)
    {
        var transform = New();
        transform.EulerAngles = new(x, y, z);
        Near(new(forwardX, forwardY, forwardZ), transform.Forward);
    }

    [Fact]
    public void Euler_angles_read_back_from_0_to_360_as_the_same_rotation()
    {
        var transform = New();
        for (int x = -90; x <= 90; x += 15)
            for (int y = -180; y <= 180; y += 20)
                for (int z = -180; z <= 180; z += 36)
                {
                    transform.EulerAngles = new(x, y, z);
                    var rotation = transform.Rotation;
                    var read = transform.EulerAngles;
                    Assert.True(read is { X: >= 0 and < 360, Y: >= 0 and < 360, Z: >= 0 and < 360 }, read.ToString());
                    transform.EulerAngles = read;
                    // At a pitch of 90 or -90, different angles give the same rotation, so
                    // rotations are compared and not angles. A quaternion and its negative also
                    // mean the same rotation, hence the absolute value.
                    Assert.InRange(MathF.Abs(Quaternion.Dot(rotation, transform.Rotation)), 0.99999f, 1.00001f);
                }
        transform.EulerAngles = new(30, 350, 10);
        // Away from those pitches the angles themselves come back, with 350 and not -10.
        Near(new(30, 350, 10), transform.EulerAngles, 1e-3f);
    }

    [Fact]
    public void World_transforms_follow_parents_and_points_convert_both_ways()
    {
        var parent = New();
        parent.EulerAngles = new(0, 90, 0);
        parent.LocalScale = new(2, 2, 2);
        var child = New(parent);
        child.LocalPosition = new(0, 0, 5);
        // The distance of 5 is doubled by the parent's scale, and the yaw of 90 turns +Z to +X.
        Near(new(10, 0, 0), child.Position);
        parent.Position = new(10, 0, 0);
        Near(new(20, 0, 0), child.Position);
        child.Position = new(10, 4, 0);
        // The offset from the parent is (0, 4, 0). The yaw leaves it as it is and the scale halves
        // it.
        Near(new(0, 2, 0), child.LocalPosition);
        child.Rotation = Quaternion.Identity;
        Near(Vector3.UnitZ, child.Forward);
        Near(new(10, 4, 0), child.ToWorldPoint(Vector3.Zero));
        Near(new(1, 2, 3), child.ToLocalPoint(child.ToWorldPoint(new(1, 2, 3))));
        // The parent's right axis points to world -Z, so world +Z is -X to the parent. A direction
        // ignores the scale of 2, while a vector is divided by it.
        Near(new(-1, 0, 0), parent.ToLocalDirection(Vector3.UnitZ));
        Near(new(-0.5f, 0, 0), parent.ToLocalVector(Vector3.UnitZ));
        Near(new(2, 2, 2), child.LossyScale);
    }

    [Fact]
    public void Reparenting_keeps_the_world_or_the_local_transform()
    {
        var parent = New();
        parent.Position = new(1, 2, 3);
        parent.EulerAngles = new(0, 0, 90);
        parent.LocalScale = new(2, 4, 1);
        foreach (bool keepWorld in (bool[])[true, false])
        {
            var child = New();
            child.Position = new(5, 5, 5);
            child.EulerAngles = new(0, 0, 180);
            child.LocalScale = new(3, 8, 1);
            child.SetParent(parent, keepWorld);
            if (keepWorld) Near(new(5, 5, 5), child.Position);
            else Near(new(5, 5, 5), child.LocalPosition);
            // If the local values are kept, the parent's are applied on top: 2 * 3 = 6, 4 * 8 = 32
            // and 90 + 180 = 270 degrees.
            Near(keepWorld ? new(3, 8, 1) : new(6, 32, 1), child.LossyScale, 1e-3f);
            Near(keepWorld ? new(0, 0, 180) : new(0, 0, 270), child.EulerAngles, 1e-2f);
            // Leaving in the same mode has to undo the joining, so both modes end with the values
            // from the start.
            child.SetParent(null, keepWorld);
            Near(new(5, 5, 5), child.Position);
            Near(new(3, 8, 1), child.LossyScale, 1e-3f);
            Near(new(0, 0, 180), child.EulerAngles, 1e-2f);
        }
    }

    [Theory]
    [InlineData(4, 1, 0), InlineData(4, 1, 45), InlineData(4, 1, 90), InlineData(-1, 1, 0), InlineData(-1, 1, 30), InlineData(-1, 1, 45), InlineData(-2, -3, 60)]
    public void A_stretched_or_mirrored_parent_never_changes_the_size_of_those_who_come_and_go(float scaleX, float scaleZ, float heading)
    {
        Transform platform = New(), hero = New();
        platform.LocalScale = new(scaleX, 1, scaleZ);
        hero.EulerAngles = new(0, heading, 0);
        // Repeated, because small errors in the scale would add up from one visit to the next.
        for (int i = 0; i < 3; i++)
        {
            hero.SetParent(platform);
            foreach (var axis in (Vector3[])[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ]) Assert.Equal(1, hero.ToWorldVector(axis).Length(), 1e-4f);
            hero.SetParent(null);
            Near(Vector3.One, hero.LocalScale);
        }
    }

    [Fact]
    public void A_parent_with_zero_scale_gives_no_NaN()
    {
        var parent = New();
        parent.LocalScale = new(0, 1, 1);
        var child = New();
        child.Position = new(3, 4, 5);
        child.SetParent(parent);
        // No local x can give a world x of 3 when it is multiplied by 0, so 0 is taken. The other
        // axes are kept.
        Near(new(0, 4, 5), child.LocalPosition);
        parent.LocalScale = Vector3.One;
        Near(new(0, 4, 5), child.Position);
        // The scale, too, was left at 1 and did not become infinite or 0.
        Near(Vector3.One, child.LossyScale);

        parent.LocalScale = new(1e-7f);   // a small window of a UI that is small already
        child.SetParent(null);
        child.SetParent(parent);
        // Leaving turns the child's local scale into 1e-7 and coming back must restore 1, so a
        // scale this small must not be treated as zero.
        Near(Vector3.One, child.LocalScale);
    }

    [Fact]
    public void A_move_marks_only_the_object_and_its_descendants_as_changed()
    {
        var above = New();
        var (parent, other) = (New(above), New(above));
        // A grandchild of parent, so that the change has to pass through a level in between.
        var child = New(New(parent));
        int before = child.Version, aboveBefore = above.Version, otherBefore = other.Version;
        parent.HasChanged = child.HasChanged = other.HasChanged = false;
        // Assigning the value it already has does not count as a move.
        parent.LocalPosition = parent.LocalPosition;
        Assert.Equal(before, child.Version);
        parent.LocalPosition = Vector3.UnitX;
        Assert.True(parent.HasChanged && child.HasChanged && child.Version != before);
        Assert.True(!other.HasChanged && other.Version == otherBefore);
        Assert.Equal(aboveBefore, above.Version);
        child.HasChanged = false;
        Assert.False(child.HasChanged);
    }

    [Fact]
    public void Rotating_and_translating_use_local_or_world_axes()
    {
        var transform = New();
        transform.EulerAngles = new(0, 90, 0);
        transform.Translate(new(0, 0, 2));
        Near(new(2, 0, 0), transform.Position);
        // Local +Z pointed to world +X in the first move; here the same vector goes along world Z.
        transform.Translate(new(0, 0, 2), Space.World);
        Near(new(2, 0, 2), transform.Position);
        transform.Rotate(Vector3.UnitX, 90, Space.Own);
        Near(-Vector3.UnitY, transform.Forward);
        transform.EulerAngles = new(0, 90, 0);
        transform.Rotate(Vector3.UnitZ, 90, Space.World);
        // Forward was +X after the yaw, and a quarter turn about world Z takes it to +Y.
        Near(Vector3.UnitY, transform.Forward);

        // The target is straight above, so the direction is parallel to the up axis, which then
        // cannot settle the roll.
        transform.LookAt(new(2, 10, 2));
        Near(Vector3.UnitY, transform.Forward);
        transform.LookAt(new(7, 0, 2));
        Near(Vector3.UnitX, transform.Forward);
        Near(Vector3.UnitY, transform.Up);
        // The length of 3 must not matter, only the direction.
        transform.Forward = new(0, 0, -3);
        Near(-Vector3.UnitZ, transform.Forward);
        Near(-Vector3.UnitX, transform.Right);
        // A half turn from upright, for which the two directions alone give no axis.
        transform.Up = -Vector3.UnitY;
        Near(-Vector3.UnitY, transform.Up);
    }

    [Fact]
    public void Children_keep_their_order_and_can_be_reordered()
    {
        var parent = New();
        var (a, b, c) = (New(parent, "a"), New(parent, "b"), New(parent, "c"));
        string Order() => string.Concat(parent.Children.Select(child => child.Name));
        c.SiblingIndex = 0;
        Assert.Equal("cab", Order());
        b.SetParent(null);
        b.SetParent(parent);
        // An index past the end means the last place: "cab" becomes "cba".
        a.SiblingIndex = 99;
        Assert.Equal("cba", Order());
        Assert.Equal((0, 1, 2), (c.SiblingIndex, b.SiblingIndex, a.SiblingIndex));
        // A parent cannot become the child of its own child.
        Assert.Throws<ArgumentException>(() => parent.SetParent(a));
    }

    [Fact]
    public void Children_keep_their_order_through_random_insertions_removals_and_moves()
    {
        var random = new Random(3);
        var parent = new GameObject("Parent").Transform;
        // A plain list that gets the same changes and serves as the model.
        var expected = new List<Transform>();
        for (int i = 0; i < 20_000; i++)
        {
            int act = random.Next(10);
            // The first and last places are picked more often than chance would, as these are the
            // edge cases.
            int at = expected.Count == 0 ? 0 : random.Next(3) switch { 0 => 0, 1 => expected.Count - 1, _ => random.Next(expected.Count) };
            // Half of the acts add, four in ten remove and one in ten moves, so the list slowly
            // grows, to about 2000 children.
            if (expected.Count == 0 || act < 5) expected.Add(new GameObject("Child", parent).Transform);
            else if (act < 9)
            {
                EngineObject.DestroyNow(expected[at].GameObject);
                expected.RemoveAt(at);
            }
            else
            {
                // The target index counts after the removal, as for the list: the child ends up at
                // exactly that place.
                var (moved, to) = (expected[at], random.Next(expected.Count));
                expected.RemoveAt(at);
                expected.Insert(to, moved);
                moved.SiblingIndex = to;
                Assert.Equal(to, moved.SiblingIndex);
            }
            // Comparing the whole list each time would take too long.
            if (i % 500 == 0) Assert.Equal(expected, parent.Children);
        }
        Assert.Equal(expected, parent.Children);
    }

    [Fact]
    public void Hierarchy_depth_is_limited_before_the_stack_overflows()
    {
        var deepest = New();
        var root = deepest;
        // When New throws, the assignment is skipped, so deepest remains the last object that was
        // allowed.
        var error = Assert.Throws<ArgumentException>(() => { for (int i = 0; i < 5000; i++) deepest = New(deepest, "level"); });
        Assert.Contains("999 others", error.Message);
        Assert.Throws<ArgumentException>(() => New().SetParent(deepest));
        // The deepest tree allowed must still be cloned and destroyed without a stack overflow.
        EngineObject.DestroyNow(root.GameObject.Clone());
    }

    [Fact]
    public void The_subtree_of_a_moved_or_cloned_object_counts_towards_the_depth_limit()
    {
        var (place, top) = (New(), New());
        var bottom = top;
        // Two separate chains of 600 objects each, with place at the lower end of one and top at
        // the upper end of the other.
        for (int i = 1; i < 600; i++) (place, bottom) = (New(place), New(bottom));
        Assert.Throws<ArgumentException>(() => top.SetParent(place));
        Assert.Throws<ArgumentException>(() => top.GameObject.Clone(place));
        // The refused calls must leave nothing behind, not even part of a clone.
        Assert.Equal((null, 0), (top.Parent, place.Children.Count));

        // Place moves up to level 401, and 401 + 600 = 1001 is one too many. Its parent at level
        // 400 makes exactly 1000, so the last object is below 999 others, which is allowed.
        for (int i = 0; i < 199; i++) place = place.Parent!;
        Assert.Throws<ArgumentException>(() => top.SetParent(place));
        top.SetParent(place.Parent);
    }
}
