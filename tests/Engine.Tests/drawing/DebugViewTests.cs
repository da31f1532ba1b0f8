/*
 * Draws debug lines and takes screenshots with a real window, then checks single pixels. The
 * Viewer builds a scene and renders a frame with each Step, while the nested behaviours act within
 * that frame: Outline draws its lines after rendering, and Resizer changes the window during the
 * update. In the first test one world unit is one pixel, because an orthographic size of 32 fills
 * half of the 64 pixels, so positions can be worked out by hand.
 */
using System.Numerics;
using EbonEngine;
using Pictures;
using static SDL.SDL3;

namespace Engine.Tests;

/// <summary>Lines and screenshots, on the real device.</summary>
public partial class DebugViewTests
{
    public partial class Outline : ScriptBehaviour
    {
        readonly LineBatch lines = new();

        protected override void OnAfterRender()
        {
            // The batch keeps its lines, so without this they would add up with each frame.
            lines.Clear();
            // The sides are at -16.5 and 16.5. With the middle of the window at 32 that is 15.5
            // and 48.5, hence columns 15 and 48 in the test.
            lines.AddBox(new(0, 0, 5), new Vector3(33, 33, 2), Color.Red);
            // The centre falls on 36.5 and 24.5, so the test measures pixels from 36, 24.
            lines.AddSphere(new(4.5f, -7.5f, 20), 6, Color.Green);
            lines.Draw();
        }
    }

    [Fact]
    public void A_screenshot_shows_the_lines_of_its_frame_and_stays_in_the_writable_folder()
    {
        var folder = Directory.CreateTempSubdirectory();
        string writable = Path.Combine(folder.FullName, "writable");
        Outline outline = null!;
        using (var view = new Viewer(Build, 64, 64))
        {
            // The writable folder lies one level inside the temporary one. A screenshot that
            // leaves it by either of the two paths below would still be found by the search of the
            // whole folder.
            Application.Folders = Application.Folders with { Writable = writable };
            ScreenCapture.CaptureScreenshot("shots/box.png");
            ScreenCapture.CaptureScreenshot("../outside.png");
            ScreenCapture.CaptureScreenshot(Path.Combine(folder.FullName, "elsewhere.png"));
            outline.Enabled = true;   // no earlier frame has its lines, and no later one
            view.Step();
            outline.Enabled = false;
            view.Step();
        }
        // The viewer is disposed by now, and one file out of three requests may exist.
        string file = Assert.Single(Directory.GetFiles(folder.FullName, "*.png", SearchOption.AllDirectories));
        var image = Image.Decode(File.ReadAllBytes(file), file);
        folder.Delete(recursive: true);
        Assert.Equal(Path.Combine(writable, "shots", "box.png"), file);
        // Row 32 runs through the middle of the box, so it crosses only the left and right sides.
        Assert.Equal([15, 48], Enumerable.Range(0, 64).Where(x => TextureFormat.Rgba32.Read(image.Pixels, 32 * 64 + x) == new Color32(255, 0, 0)));
        // Seen along z, the sphere is a ring with a cross: its other two circles are seen edge on.
        Vector2[] sphere = [.. Enumerable.Range(0, 64 * 64).Where(i => TextureFormat.Rgba32.Read(image.Pixels, i) == new Color32(0, 255, 0))
            .Select(static i => new Vector2(i % 64 - 36, i / 64 - 24))];
        // Pixels on an axis belong to the cross and may lie anywhere up to the radius of 6. The
        // others belong to the ring and must be within one pixel of it.
        Assert.All(sphere, static pixel => Assert.True(pixel.X * pixel.Y == 0 ? pixel.Length() <= 6 : Math.Abs(pixel.Length() - 6) < 1, $"{pixel}"));
        // Guards against an empty or partial drawing, which the check above would let pass. 4, 4
        // is 5.7 from the centre and so on the ring.
        Assert.All((Vector2[])[new(3, 0), new(0, -3), new(4, 4), new(-4, 4), new(4, -4), new(-4, -4)], pixel => Assert.Contains(pixel, sphere));

        void Build()
        {
            var camera = new GameObject("Camera").Add<Camera>();
            camera.Orthographic = true;
            camera.OrthographicSize = 32;
            outline = camera.GameObject.Add<Outline>();
            outline.Enabled = false;
        }
    }

    /// <summary>Changes the window's size after the engine has read it for this frame, and takes a screenshot.</summary>
    public partial class Resizer : ScriptBehaviour
    {
        public int Width, Height;

        protected override unsafe void OnUpdate()
        {
            var window = SDL_GL_GetCurrentWindow();
            SDL_SetWindowSize(window, Width, Height);
            // Waits until the new size is in effect, so that the capture below meets it in this
            // same frame.
            SDL_SyncWindow(window);
            EngineObject.DestroyNow(ScreenCapture.CaptureScreenshotAsTexture());
        }
    }

    [Fact]
    public void The_window_may_change_its_size_while_it_is_read()
    {
        using var view = new Viewer(static () => new GameObject("Camera").Add<Camera>().Background = Color.Red, 400, 300);
        var resizer = new GameObject("Resizer").Add<Resizer>();
        // The sizes shrink and grow in turn, one of them wide but very low, so the capture meets a
        // window both smaller and larger than the frame was prepared for.
        foreach (var (width, height) in new[] { (90, 70), (500, 20), (700, 500), (100, 100) })
        {
            (resizer.Width, resizer.Height) = (width, height);
            view.Step();
            Assert.Equal(new(255, 0, 0), view[0.01, 0.99]);
        }
        Assert.Equal(new(0, 0, 0), view[0.5, 0.5]);
    }
}
