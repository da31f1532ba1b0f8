/*
 * Tests the matrices of Camera and the conversions between world, screen and ray that rest on
 * them, along with CopyFrom. A screen point has its origin at the bottom left of the target, x and
 * y in pixels, and in z the depth along the camera's view in world units. Most results are checked
 * by going there and back, or at the middle of the picture, where the expected value is plain.
 * Close does the comparing and allows for rounding.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public class CameraTests
{
    /// <summary>
    /// The middle of a screen of 1280 x 720 pixels, at a depth of 10.
    /// </summary>
    static readonly Vector3 middle = new(640, 360, 10);

    [Theory]
    [InlineData(false, 0.3f)]
    [InlineData(true, 0.3f)]
    [InlineData(true, -5)]
    public void Points_go_to_the_screen_and_back(bool orthographic, float near)
    {
        using var stage = new Stage();
        // The object is inactive, so the conversions must work for a camera that renders nothing.
        var camera = new GameObject { Active = false }.Add<Camera>();
        camera.Orthographic = orthographic;
        camera.Near = near;
        camera.Far = 100;
        camera.Transform.Position = new(3, 2, 1);
        camera.Transform.EulerAngles = new(20, 90, 0);

        // A camera rotated by 90 degrees looks along +x.
        var ahead = camera.Transform.Position + camera.Transform.Forward * 10;
        // Tilted by 20 degrees, 10 units ahead still add 10 * cos 20 = 9.4 to the x of 3.
        Assert.True(ahead.X > 10);
        Close(middle, camera.WorldToScreen(ahead));
        Close(ahead, camera.ScreenToWorld(middle));
        foreach (var point in new Vector3[] { new(100, 700, 4), new(1279, 1, 60) })
            Close(point, camera.WorldToScreen(camera.ScreenToWorld(point)));
        // Depth is signed: 4 units behind the camera give -4.
        Assert.Equal(-4, camera.WorldToScreen(camera.Transform.Position - camera.Transform.Forward * 4).Z, 0.001f);

        // A point anywhere along the ray falls on the pixel the ray was made for. Its depth
        // differs, so z is set to 0 before comparing.
        var ray = camera.ScreenToRay(new(100, 700, 0));
        Close(new(100, 700, 0), camera.WorldToScreen(ray.Origin + ray.Direction * 20) with { Z = 0 });
    }

    [Fact]
    public void The_near_plane_becomes_minus_w_and_the_far_plane_plus_w()
    {
        using var stage = new Stage();
        var camera = new GameObject().Add<Camera>();
        camera.Near = 2;
        camera.Far = 50;
        foreach (bool flat in new[] { false, true })
        {
            camera.Orthographic = flat;
            // The points are in view space, where +z lies ahead. Dividing by w gives the depth
            // range from -1 to 1, which perspective and orthographic projection must share.
            var (near, far) = (Vector4.Transform(new Vector3(0, 0, 2), camera.Projection), Vector4.Transform(new Vector3(0, 0, 50), camera.Projection));
            Assert.Equal((-1f, 1f), (MathF.Round(near.Z / near.W, 4), MathF.Round(far.Z / far.W, 4)));
        }
    }

    [Fact]
    public void Viewports_and_render_textures_have_their_own_pixel_areas()
    {
        using var stage = new Stage();
        var camera = new GameObject().Add<Camera>();
        camera.Viewport = new(0.5f, 0.25f, 0.5f, 0.5f);
        // The viewport is in fractions of the screen: 0.5 * 1280 = 640 and 0.25 * 720 = 180. The
        // aspect is that of the area, not of the screen.
        Assert.Equal((new Rect(640, 180, 640, 360), 640f / 360), (camera.PixelArea, camera.Aspect));
        // A point straight ahead falls in the middle of the area: 640 + 320 and 180 + 180.
        Close(new(960, 360, 5), camera.WorldToScreen(new(0, 0, 5)));
        camera.Viewport = new(0, 0, 1, 1);
        // With a target, the pixels are those of the texture, so the middle is at 50, 100.
        camera.Target = new RenderTexture(100, 200);
        Close(new(50, 100, 5), camera.WorldToScreen(new(0, 0, 5)));
    }

    [Fact]
    public void A_camera_copies_the_settings_and_pose_of_another_and_stays_disabled()
    {
        using var stage = new Stage();
        var (eye, copy) = (new GameObject("Eye").Add<Camera>(), new GameObject("Copy").Add<Camera>());
        eye.Transform.Position = new(1, 2, 3);
        eye.Transform.EulerAngles = new(10, 20, 0);
        eye.FieldOfView = 30;
        eye.Aspect = 2;
        eye.Target = new RenderTexture(8, 8);
        eye.Background = Color.Red;
        eye.Clear = ClearMode.Depth;
        eye.LayerMask = 6;
        eye.LayerDistances = [9];
        eye.Replacement = Shader.Find("Unlit");
        eye.ReplacementTag = "Kind";
        eye.DistancesFrom = eye;
        // Disabled before the copy, so that the check below shows that CopyFrom leaves Enabled
        // alone.
        copy.Enabled = false;
        copy.CopyFrom(eye);
        Assert.Equal((eye.View, eye.Projection, eye.Target, false), (copy.View, copy.Projection, copy.Target, copy.Enabled));
        Assert.Equal((Color.Red, ClearMode.Depth, 6, eye.Replacement), (copy.Background, copy.Clear, copy.LayerMask, copy.Replacement));
        Assert.Equal([9], copy.LayerDistances!);
        Assert.Equal((eye, "Kind"), (copy.DistancesFrom, copy.ReplacementTag));
        Assert.Equal(new(1, 2, 3), copy.Transform.Position);

        // Matrices of the camera's own come last, so that the checks above compare those that
        // follow from the pose and the other settings.
        eye.OwnView = Matrix4x4.CreateScale(2);
        eye.OwnProjection = Matrix4x4.CreateScale(3);
        copy.CopyFrom(eye);
        Assert.Equal((eye.OwnView, eye.OwnProjection), (copy.OwnView, copy.OwnProjection));
    }

    /// <summary>
    /// The tolerance is 0.02 in pixels or world units, whichever the points are in.
    /// </summary>
    static void Close(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.02f, $"{actual}, not {expected}");
}
