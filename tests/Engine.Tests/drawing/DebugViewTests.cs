using System.Numerics;
using EbonEngine;
using Pictures;

namespace Engine.Tests;

/// <summary>Lines and screenshots, on the real device.</summary>
public partial class DebugViewTests
{
    public partial class Outline : ScriptBehaviour
    {
        readonly LineBatch lines = new();

        protected override void OnAfterRender()
        {
            lines.Clear();
            lines.AddBox(new(0, 0, 5), new Vector3(33, 33, 2), Color.Red);
            lines.Draw();
        }
    }

    [Fact]
    public void A_screenshot_shows_the_lines_of_its_frame_and_stays_in_the_writable_folder()
    {
        var folder = Directory.CreateTempSubdirectory();
        string writable = Path.Combine(folder.FullName, "writable");
        using (var view = new Viewer(Build, 64, 64))
        {
            Application.Folders = Application.Folders with { Writable = writable };
            ScreenCapture.CaptureScreenshot("shots/box.png");
            ScreenCapture.CaptureScreenshot("../outside.png");
            view.Step();
        }
        string file = Assert.Single(Directory.GetFiles(folder.FullName, "*.png", SearchOption.AllDirectories));
        var image = Image.Decode(File.ReadAllBytes(file), file);
        folder.Delete(recursive: true);
        Assert.Equal(Path.Combine(writable, "shots", "box.png"), file);
        Assert.Equal([15, 48], Enumerable.Range(0, 64).Where(x => TextureFormat.Rgba32.Read(image.Pixels, 32 * 64 + x) == new Color32(255, 0, 0)));

        static void Build()
        {
            var camera = new GameObject("Camera").Add<Camera>();
            camera.Orthographic = true;
            camera.OrthographicSize = 32;
            camera.GameObject.Add<Outline>();
        }
    }
}
