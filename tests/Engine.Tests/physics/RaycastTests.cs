/*
 * Casts rays at box, flat and mesh colliders and checks what is hit, where, and in which order.
 * New places a collider in the scene, and Nearest returns the name of the first object hit, or
 * null for a miss. No frame is stepped between changing a collider and casting a ray, so a query
 * itself must see the latest transforms, sizes and meshes.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public sealed class RaycastTests : IDisposable
{
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    static T New<T>(string name, Vector3 place, int layer = 0) where T : Collider, new()
    {
        var target = new GameObject(name) { Layer = layer };
        target.Transform.Position = place;
        return target.Add<T>();
    }

    /// <summary>
    /// The direction is seven units long on purpose: hit distances must come out in world units,
    /// not in multiples of it.
    /// </summary>
    static readonly Ray Ahead = new(Vector3.Zero, Vector3.UnitZ * 7);
    static string? Nearest(Ray ray, float distance = float.PositiveInfinity, int layers = Physics.DefaultLayers) =>
        Physics.Raycast(ray, out var hit, distance, layers) ? hit.GameObject.Name : null;

    [Fact]
    public void A_box_fitted_to_its_renderer_has_the_size_of_the_mesh_in_local_space()
    {
        var ground = new GameObject("ground");
        ground.Transform.EulerAngles = new(0, 45, 0);
        ground.Transform.LocalScale = new(3, 3, 3);
        ground.Add<MeshFilter>().Mesh = Mesh.CreatePlane();
        ground.Add<MeshRenderer>();
        var box = ground.Add<BoxCollider>();
        box.FitToRenderer();
        // The plane is turned and enlarged threefold, but the collider shares that transform, so
        // its size must be the mesh's own 10 by 10.
        Assert.Equal(new Vector3(10, 0, 10), box.Size);

        var figure = new GameObject("figure");
        figure.Transform.Position = new(5, 0, 0);
        var skin = figure.Add<SkinnedMeshRenderer>();
        skin.RootBone = new GameObject("hips", figure.Transform).Transform;
        skin.RootBone.LocalPosition = Vector3.UnitY;
        skin.LocalBounds = new(Vector3.Zero, new(1, 2, 1));
        box = figure.Add<BoxCollider>();
        box.FitToRenderer();
        // The skin's bounds are relative to its root bone, which stands one unit above the figure,
        // so the centre moves up by one.
        Assert.Equal((Vector3.UnitY, new Vector3(1, 2, 1)), (box.Center, box.Size));
    }

    [Fact]
    public void The_nearest_hit_has_its_point_and_respects_distance_and_layers()
    {
        New<BoxCollider>("far", new(0, 0, 20));
        New<BoxCollider>("near", new(0, 0, 10), layer: 5).IsTrigger = true;
        New<BoxCollider>("farthest", new(0, 0, 30));
        New<BoxCollider>("exempt", new(0, 0, 5), layer: Physics.RaycastExemptLayer);
        // This box reaches from -2 to 2 and contains the start of the ray. A collider the ray
        // starts in is not hit.
        New<BoxCollider>("around", Vector3.Zero).Size = new(4);
        New<BoxCollider>("behind", new(0, 0, -5));
        Assert.True(Physics.Raycast(Ahead, out var hit));
        // A trigger is hit like other colliders. Its front face lies half a unit before its centre
        // at 10.
        Assert.Equal(("near", new Vector3(0, 0, 9.5f), 9.5f), (hit.GameObject.Name, hit.Point, hit.Distance));
        Assert.False(Physics.Raycast(Ahead, out var none, 9.4f));
        Assert.Equal("no hit", none.ToString());
        // The mask 1 has the bit of layer 0 alone, which leaves out the near box on layer 5.
        Assert.Equal("far", Nearest(Ahead, layers: 1));
        Assert.Equal("exempt", Nearest(Ahead, layers: Physics.AllLayers));

        List<RayHit> hits = [];
        Physics.RaycastAll(Ahead, hits);
        // The far box was created before the near one, so the order is that of distance and not of
        // creation.
        Assert.Equal(["near", "far", "farthest"], hits.Select(h => h.GameObject.Name));
        Assert.True(Physics.Linecast(Vector3.Zero, new(0, 0, 9.6f), out _));
        Assert.False(Physics.Linecast(Vector3.Zero, new(0, 0, 9.4f), out _));

        Vector3 place = new(0, 0, 10);
        Vector3[] sides = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ];
        foreach (var side in sides)
        {
            Assert.Equal("near", Nearest(new(place + side * 8, -side)));
            // An offset of 0.6 passes the half width of 0.5. The ray may go on to hit another box,
            // such as the one around the origin, so only the name is excluded.
            Assert.All(sides.Except([side]), aside => Assert.NotEqual("near", Nearest(new(place + side * 8 + aside * 0.6f, -side))));
        }
    }

    [Fact]
    public void A_raycast_uses_the_current_transform_of_a_collider()
    {
        var box = New<BoxCollider>("box", new(5, 0, 10));
        Assert.Null(Nearest(Ahead));
        box.Transform.Position = new(0, 0, 10);
        Assert.Equal("box", Nearest(Ahead));
        box.Transform.EulerAngles = new(0, 0, 45);
        // Turned by 45 degrees, the corner reaches 0.707 along x, which is more than 0.69.
        Assert.Equal("box", Nearest(new(new(0.69f, 0, 0), Vector3.UnitZ)));
        // This point is 0.636 from the centre, straight towards a side that is only 0.5 away.
        Assert.Null(Nearest(new(new(0.45f, 0.45f, 0), Vector3.UnitZ)));
        box.Center = new(3, 0, 0);
        Assert.Null(Nearest(Ahead));
        // The centre offset turns with the box: 3 units along the diagonal are 2.12 in both x and
        // y.
        Assert.Equal("box", Nearest(new(new(2.1f, 2.1f, 0), Vector3.UnitZ)));
        box.Size = new(8, 1, 1);
        // Along its own x the box now reaches from 3 - 4 = -1 to 7 and covers the origin again.
        Assert.Equal("box", Nearest(Ahead));
        box.Size = Vector3.One;
        Assert.Null(Nearest(Ahead));
        // An animation writes the size by its field name, without the property being set, and the
        // next ray must notice it too.
        Widen(box, 8);
        Assert.Equal("box", Nearest(Ahead));
        box.Enabled = false;
        Assert.Null(Nearest(Ahead));
        box.Enabled = true;
        EngineObject.DestroyNow(box.GameObject);
        Assert.Null(Nearest(Ahead));

        static void Widen(BoxCollider box, float width) => new AnimationClip("widen", 1, PlayMode.Once, [],
            [new() { Component = nameof(BoxCollider), Field = "size", Curve = new(new CurveKey(0, width)) }]).Sample(box.GameObject, 0);
    }

    [Fact]
    public void A_flat_widget_far_below_a_tiny_root_is_hit_to_the_pixel()
    {
        var root = new GameObject("root");
        root.Transform.LocalScale = new(2 / 720f);
        var widget = new GameObject("widget", root.Transform);
        widget.Transform.LocalPosition = new(100, 50, 0);
        widget.Add<BoxCollider>().Size = new(60, 20, 0);
        // Turns pixels into world units with the scale of the root, so the checks below read in
        // the widget's own coordinates.
        Ray At(float x, float y) => new(new(x * 2 / 720f, y * 2 / 720f, -10), Vector3.UnitZ);
        // The widget spans 70 to 130 and 40 to 60 pixels. A tenth of a pixel decides between hit
        // and miss, and a depth of 0 does not prevent a hit.
        Assert.Equal("widget", Nearest(At(129.9f, 59.9f)));
        Assert.Null(Nearest(At(130.1f, 50)));
        Assert.Null(Nearest(At(100, 60.1f)));
        // A scale of 0 leaves no width, and such a transform has no inverse either; the ray must
        // simply miss.
        widget.Transform.LocalScale = new(0, 1, 1);
        Assert.Null(Nearest(At(129, 50)));
    }

    [Fact]
    public void Two_dimensional_boxes_are_hit_only_by_two_dimensional_rays()
    {
        New<BoxCollider2D>("flat", new(0, 0, 10)).Size = new(2, 4);
        Assert.Null(Nearest(Ahead));
        Assert.True(Physics.Raycast2D(Ahead, out var hit));
        // A two-dimensional box has no thickness, so the distance is that of its plane and not
        // half a unit less.
        Assert.Equal(10, hit.Distance);
        Assert.False(Physics.Raycast2D(new(new(1.1f, 0, 0), Vector3.UnitZ), out _));
    }

    [Fact]
    public void A_mesh_is_hit_where_its_triangles_are_from_either_side()
    {
        const int size = 40;
        var mesh = new Mesh { Vertices = [.. from z in Enumerable.Range(0, size + 1) from x in Enumerable.Range(0, size + 1)
            select new Vector3(x, Height(x, z), z)] };
        // Each of the 40 by 40 cells gives two triangles. A row has 41 vertices, so a + 41 is the
        // neighbour of a in the next row.
        mesh.Triangles = [.. from z in Enumerable.Range(0, size) from x in Enumerable.Range(0, size) let a = z * (size + 1) + x
                             from corner in (int[])[a, a + size + 1, a + 1, a + 1, a + size + 1, a + size + 2] select corner];
        var ground = New<MeshCollider>("ground", new(0, 100, 0));
        ground.Mesh = mesh;
        foreach (var (x, z) in ((int, int)[])[(0, 0), (7, 31), (39, 3), (20, 20)])
        {
            // The small offset moves the ray off the vertex into the cell, clear of an edge shared
            // by triangles.
            Assert.True(Physics.Raycast(new(new(x + 0.001f, 500, z + 0.001f), -Vector3.UnitY), out var hit));
            Assert.Equal(100 + Height(x, z), hit.Point.Y, 0.1f);
            // From below, the ray meets the back of the triangles and must hit as well.
            Assert.True(Physics.Raycast(new(new(x + 0.001f, 0, z + 0.001f), Vector3.UnitY), out _));
        }
        Assert.Null(Nearest(new(new(-0.1f, 500, 5), -Vector3.UnitY)));

        mesh.Vertices = [Vector3.Zero, Vector3.UnitZ, Vector3.UnitX];
        mesh.Triangles = [0, 1, 2];
        // The same mesh object has new contents, and assigning it again makes the collider take
        // them up.
        ground.Mesh = mesh;
        Assert.Null(Nearest(new(new(20, 500, 20), -Vector3.UnitY)));
        // This point is within the bounds of the triangle but beyond its slanted side, where x + z
        // = 1.
        Assert.Null(Nearest(new(new(0.9f, 500, 0.9f), -Vector3.UnitY)));
        Assert.Equal("ground", Nearest(new(new(0.1f, 500, 0.1f), -Vector3.UnitY)));

        static float Height(int x, int z) => MathF.Sin(x) * 3 + z;
    }

    [Fact]
    public void The_first_ray_onto_a_large_ground_builds_nothing_on_the_main_thread()
    {
        const int Triangles = 100_000;
        var mesh = new Mesh
        {
            Vertices = [.. Enumerable.Range(0, Triangles * 3).Select(static i => new Vector3(i / 3 % 300 + i % 3 / 2, 0, i / 900 + i % 3 % 2))],
            Triangles = [.. Enumerable.Range(0, Triangles * 3)],
        };
        // The mesh arrives either at an enabled collider or before it is enabled, and both ways
        // must start the preparation.
        foreach (bool enabledLater in (bool[])[false, true])
        {
            var ground = New<MeshCollider>("ground", default);
            ground.Enabled = !enabledLater;
            ground.Mesh = mesh;
            ground.Enabled = true;
            // The preparation runs elsewhere; measuring before it is done would let the ray find
            // unfinished work.
            SpinWait.SpinUntil(static () => Physics.Preparation.Done);
            long before = GC.GetAllocatedBytesForCurrentThread();
            Assert.True(Physics.Raycast(new(new(0.2f, 9, 0.2f), -Vector3.UnitY), out _));
            // Fewer bytes than one per triangle are allowed, far too little for building a search
            // structure over them here.
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, Triangles);
            EngineObject.DestroyNow(ground.GameObject);
            // Sets the indices anew, so that the second round does not merely find what the first
            // had prepared.
            mesh.Triangles = mesh.Triangles;
        }
    }
}
