/*
 * Composes scenes from simple solids, glass panes, a line and extra cameras. Lit is the base:
 * AddFloor sets sun, fog and ground, and AddBodies places the solids through AddBody, which also
 * lays a soft shadow under each. Cameras and ScreenInScene call Lit first and then add a second
 * camera, while Glass reuses the floor and a single body. The shadow texture is made once and kept
 * in a static field.
 */
using System.Numerics;
using EbonEngine;
using static Pictures.Props;

namespace Pictures;

partial class Gallery
{
    static readonly Color sky = new(0.66f, 0.80f, 0.90f);

    /// <summary>Opaque objects on a floor: directional light, the depth test and distance fog.</summary>
    static void Lit()
    {
        AddCamera(new(0, 3.1f, -8.2f), new(16, 0, 0), sky).FieldOfView = 45;
        AddFloor();
        AddBodies();
    }

    static void AddFloor()
    {
        AddSun(new(42, 35, 0), new(1, 0.94f, 0.82f), 0.85f);
        RenderSettings.FogColor = sky;
        RenderSettings.FogStart = 12;
        RenderSettings.FogEnd = 60;
        // Comparing the two halves gives a two by two checkerboard: equal answers are light,
        // unequal ones dark. It repeats without a seam, and the mipmaps calm the many small
        // repeats in the distance.
        var tiles = Draw(64, (x, y) => (x < 0.5f) == (y < 0.5f) ? new(0.80f, 0.76f, 0.70f) : new(0.66f, 0.63f, 0.60f), mipmaps: true);
        var floor = Paint("Lit", Color.White, tiles);
        floor.MainTextureScale = new(60, 60);
        floor.Set("_Gloss", 0);
        Add(Mesh.CreatePlane(), floor, Vector3.Zero, new(12, 1, 12));
    }

    static void AddBodies()
    {
        var cube = Mesh.CreateCube();
        var sphere = Mesh.CreateSphere();
        AddBody(sphere, new(0.86f, 0.30f, 0.24f), new(-2.1f, 0.9f, 0.2f), 1.8f, 0);
        AddBody(cube, new(0.20f, 0.52f, 0.62f), new(0.5f, 0.65f, 0.9f), 1.3f, 28);
        AddBody(sphere, new(0.95f, 0.75f, 0.30f), new(2.2f, 0.55f, -0.6f), 1.1f, 0);
        AddBody(cube, new(0.93f, 0.90f, 0.84f), new(-0.4f, 0.35f, -1.4f), 0.7f, -17);
        AddBody(cube, new(0.45f, 0.62f, 0.38f), new(3.6f, 1.1f, 3.2f), 2.2f, 40);
    }

    /// <summary>
    /// Bodies rest on the floor because callers pass half the size as the height, such as 0.9 for a
    /// size of 1.8.
    /// </summary>
    static void AddBody(Mesh mesh, Color color, Vector3 position, float size, float turn)
    {
        Add(mesh, Paint("Lit", color), position, new(size), new(0, turn, 0));
        var shade = Paint("Sprite", new(0.12f, 0.10f, 0.16f, 0.55f), spot ??= SoftSpot());
        // The shadow is a quad just above the floor, shifted by an amount that grows with the
        // body. The shift of 0.22 to 0.3 roughly follows the sun's heading of 35 degrees in
        // AddFloor, so change them together.
        Add(Mesh.CreateQuad(), shade, position with { Y = 0.01f } + new Vector3(0.22f, 0, 0.3f) * size, new(size * 1.9f), new(90, 0, 0));
    }

    /// <summary>
    /// Filled by the first AddBody and shared by the later ones.
    /// </summary>
    static Texture? spot;

    /// <summary>Transparent panes, created front to back: they must be sorted and drawn back to front.</summary>
    static void Glass()
    {
        AddCamera(new(0, 2.2f, -7), new(10, 0, 0), sky).FieldOfView = 45;
        AddFloor();
        Color[] colors = [new(0.92f, 0.28f, 0.26f, 0.6f), new(0.97f, 0.78f, 0.25f, 0.6f), new(0.18f, 0.55f, 0.80f, 0.6f)];
        // Seen from z = -7 the panes at -1, 0.4 and 1.8 are made nearest first, so drawing them in
        // creation order would blend them wrongly.
        for (int i = 0; i < colors.Length; i++)
            Add(Mesh.CreateQuad(), Paint("Sprite", colors[i]), new(-1.1f + i * 1.1f, 1.25f, -1 + i * 1.4f), new(2.4f), new(0, 12, 0));
        // At z = 1.1 the ball stands between the second and third panes, so it must be tinted by
        // what is before it and hide what is behind it.
        AddBody(Mesh.CreateSphere(), new(0.95f, 0.95f, 0.92f), new(0.4f, 0.6f, 1.1f), 1.2f, 0);
        AddArc(new(-3.4f, 0.1f, -0.5f), new(3.6f, 0.1f, 2.4f), 3);
    }

    /// <summary>A line renderer along a ballistic arc.</summary>
    static void AddArc(Vector3 from, Vector3 to, float height)
    {
        var line = new GameObject("Arc").Add<LineRenderer>();
        line.SharedMaterial = Paint("Sprite", Color.White);
        line.StartWidth = 0.03f;
        line.EndWidth = 0.16f;
        line.StartColor = new(1, 1, 1, 0);
        line.EndColor = new(1, 0.55f, 0.15f);
        line.PointCount = 40;
        for (int i = 0; i < line.PointCount; i++)
        {
            // The 39 is the point count less one, so the last point lands exactly on the target.
            // Keep both in step.
            float part = i / 39f;
            // The factor 4 * part * (1 - part) is 0 at both ends and 1 in the middle, so height is
            // the rise above the straight line: a third of the way along, 3 gives 2.67.
            line.SetPoint(i, Vector3.Lerp(from, to, part) + Vector3.UnitY * height * 4 * part * (1 - part));
        }
    }

    /// <summary>Two cameras: the second looks from above and clears only its own viewport in the corner.</summary>
    static void Cameras()
    {
        Lit();
        var above = new GameObject("Above").Add<Camera>();
        above.Transform.Position = new(0.5f, 12, 0.6f);
        above.Transform.EulerAngles = new(90, 0, 0);
        above.Orthographic = true;
        above.OrthographicSize = 3.4f;
        above.Depth = 1;
        // Ends at 0.98 and 0.96, which leaves a narrow margin to the screen's edges.
        above.Viewport = new(0.70f, 0.66f, 0.28f, 0.30f);
    }

    /// <summary>A camera renders into a texture, which a quad in the scene shows.</summary>
    static void ScreenInScene()
    {
        Lit();
        // The ratio of 16 to 9 matches the quad of 4.98 by 2.8 below, so the picture is not
        // stretched.
        var picture = new RenderTexture(512, 288, depthBits: 24, samples: 4) { Name = "Picture in the picture" };
        var inner = new GameObject("Inner").Add<Camera>();
        inner.Transform.Position = new(5, 2.4f, -4);
        inner.Transform.EulerAngles = new(18, -48, 0);
        inner.Target = picture;
        // The texture has to be filled before the main camera draws the quad that shows it, hence
        // the lower depth.
        inner.Depth = -1;
        inner.Background = new(0.25f, 0.22f, 0.35f);
        inner.FieldOfView = 50;
        Add(Mesh.CreateCube(), Paint("Lit", new(0.16f, 0.15f, 0.18f)), new(-1, 2.3f, 4.1f), new(5.2f, 3.0f, 0.1f));
        // The frame's front face is at z = 4.05, so the screen sits 0.05 before it and the two do
        // not fight in the depth test.
        Add(Mesh.CreateQuad(), Paint("Unlit", Color.White, picture), new(-1, 2.3f, 4), new(4.98f, 2.8f, 1));
    }
}
