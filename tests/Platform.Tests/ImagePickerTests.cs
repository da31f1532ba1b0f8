/*
 * Checks how ImagePicker hands picked image paths to scripts, loads image files as textures,
 * writes resized copies and fills widgets from addresses. Pictures are made on the spot by Picture
 * and read back through the picker, with the results seen in the textures, the script log and the
 * callbacks that Scripts records. The client proxy has to exist before a picker call that loads in
 * the background, so the constructor adds it. Background loads finish in later frames, so those
 * tests step the stage until a visible effect appears.
 */
using Client.Core;
using Client.Platform;
using Client.Start;
using Client.Toolkit;
using EbonEngine;

namespace Platform.Tests;

public sealed class ImagePickerTests : IDisposable
{
    readonly Scripts scripts = new();
    readonly ImagePicker picker = new();

    public ImagePickerTests()
    {
        // Disabled, so the client does not start. It still hosts coroutines.
        new GameObject("main").Add<yClientProxy>().Enabled = false;
    }

    public void Dispose() => scripts.Dispose();

    static string Picture(int width, int height)
    {
        // The name holds the width alone, so two pictures of equal width in one test would
        // overwrite each other. The resize test relies on the name too: width 40 becomes "40.png".
        string file = Path.Combine(Application.Folders.Cache, $"{width}.png");
        var image = new Image(width, height);
        Array.Fill(image.Pixels, (byte)200);
        // One differing value in the first place shows whether the data keeps its order and its
        // row direction through encoding and loading: the tests expect 0 and then 200s at the
        // start of the texture.
        image.Pixels[0] = 0;   // at the lower left
        File.WriteAllBytes(file, image.EncodePng());
        return file;
    }

    [Fact]
    public void The_picked_image_path_reaches_the_script_callback()
    {
        // No callback is registered yet, so this pick can only be logged. The callback given to
        // OpenPhotoLibrary then serves both later picks, and an empty path reaches it as false.
        picker.OnPickFinish("early.png");
        Assert.Contains(">>>>on pickfinish failed...", scripts.Log);
        picker.OpenPhotoLibrary(scripts.Hearing("picked"));
        picker.OnPickFinish("/a.png");
        picker.OnPickFinish("");
        Assert.Equal(["picked,true,/a.png", "picked,false,"], scripts.Heard);
    }

    [Fact]
    public void An_image_file_loads_as_a_texture_or_is_reported_missing()
    {
        var texture = picker.ReadFileByPath(Picture(5, 3))!;
        Assert.Equal((5, 3), (texture.Width, texture.Height));
        Assert.Equal([0, 200, 200, 200, 200], texture.GetPixels()[..5].ToArray());
        string broken = Installation.Put(Application.Folders.Cache, "broken.png", "text");
        // A file that exists but holds no image still yields a texture, 2 wide, whereas a missing
        // file yields null and a log line.
        Assert.Equal(2, picker.ReadFileByPath(broken)!.Width);
        Assert.Null(picker.ReadFileByPath("/none.png"));
        Assert.Contains("[Key path]ImagePicker::ReadFileByPath err File Not Exist /none.png", scripts.Log);
    }

    [Fact]
    public void A_resized_copy_is_written_to_the_cache_folder()
    {
        Picture(40, 20);
        // Both names are taken relative to the cache folder. The copy keeps its proportions within
        // 10 x 10: the scale is the smaller of 10/40 and 10/20, so 40 x 20 becomes 10 x 5.
        Assert.True(picker.ResizeJpegImage("/40.png", "/small.jpg", 10, 10, 80));
        var copy = Image.Decode(File.ReadAllBytes(Application.Folders.Cache + "/small.jpg"), "small");
        Assert.Equal((10, 5), (copy.Width, copy.Height));
    }

    [Fact]
    public void A_photo_that_arrives_late_does_not_replace_a_newer_picture()
    {
        var (widget, watched) = (UITexture.Create(new GameObject("panel")), UITexture.Create(new GameObject("panel")));
        var newer = new Texture(2, 2);
        picker.ReadFileByWWWCallback("file://" + Picture(6, 4), widget, scripts.Hearing("late"));
        widget.SetTexture(newer);
        // This later load serves as a clock. Once it has arrived, and 50 more frames have passed,
        // the earlier one has had its chance to overwrite the newer texture or call back.
        picker.ReadFileByWWW("file://" + Picture(7, 4), watched);
        scripts.StepUntil(() => watched.mainTexture?.Width == 7);
        scripts.Host.Stage.Step(50);
        Assert.Same(newer, widget.mainTexture);
        Assert.Empty(scripts.Heard);
    }

    [Fact]
    public void A_widget_shows_a_downloaded_image_and_keeps_its_texture_on_failure()
    {
        var (widget, other) = (UITexture.Create(new GameObject("panel")), UITexture.Create(new GameObject("panel")));
        var old = new Texture(2, 2);
        widget.SetTexture(old);
        other.SetTexture(old);
        string broken = Installation.Put(Application.Folders.Cache, "broken.png", "text");
        foreach (string address in (string[])[broken, "file:///none.png"]) picker.ReadFileByWWWCallback(address, widget, scripts.Hearing("never"));
        // Waits for both failures, the undecodable file and the missing one, since checking the
        // texture earlier would prove nothing.
        scripts.StepUntil(() => scripts.Log.Count(static line => line.StartsWith("DownLoadFile error : ")) == 2);
        Assert.Same(old, widget.mainTexture);

        picker.ReadFileByWWWCallback("file://" + Picture(6, 4), widget, scripts.Hearing("shown"));
        scripts.StepUntil(() => widget.mainTexture?.Width == 6);
        Assert.Equal([0, 200, 200, 200, 200], widget.mainTexture!.GetPixels()[..5].ToArray());
        scripts.Host.Stage.Step();
        Assert.Same(old, other.mainTexture);
        Assert.Equal(["shown"], scripts.Heard);

        // The widget is destroyed while its picture loads. Its callback must then stay silent, and
        // the load into the other widget shows when enough time has passed. The last check also
        // relies on the earlier reading of Heard having taken "shown" out.
        picker.ReadFileByWWWCallback("file://" + Picture(7, 4), widget, scripts.Hearing("late"));
        EngineObject.DestroyNow(widget.GameObject);
        picker.ReadFileByWWW("file://" + Picture(8, 4), other);
        scripts.StepUntil(() => other.mainTexture?.Width == 8);
        scripts.Host.Stage.Step(50);
        Assert.Empty(scripts.Heard);
    }
}
