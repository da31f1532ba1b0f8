namespace EbonEngine;

/// <summary>Screenshots of the window.</summary>
public static class ScreenCapture
{
    /// <summary>
    /// Saves the current frame once it is complete: as JPEG if the name ends in ".jpg", otherwise as PNG. The path is relative
    /// to the writable folder or lies below it; any other is refused with an error in the log.
    /// </summary>
    public static void CaptureScreenshot(string path)
    {
        string folder = Application.Folders.Writable;
        string? file = !Path.IsPathRooted(path) ? Paths.Below(folder, path) : Paths.IsBelow(folder, path) ? path : null;
        if (file is null) Log.Error($"No screenshot is taken: {path} lies outside the writable folder.");
        else Engine.Current.ScreenshotFiles.Add(file);
    }

    /// <summary>
    /// Reads back the window now: in a script's update that is an earlier frame. Native code calls it in a routine after
    /// <see cref="Wait.EndOfFrame"/>. The caller destroys the texture.
    /// </summary>
    public static Texture CaptureScreenshotAsTexture()
    {
        var texture = new Texture(Math.Max(Screen.Width, 1), Math.Max(Screen.Height, 1), TextureFormat.Rgb24) { Name = "Screenshot", Wrap = WrapMode.Clamp };
        texture.ReadFrom(null);
        return texture;
    }

    /// <summary>Writes the finished frame into the files that were asked for.</summary>
    internal static void Save(List<string> files)
    {
        if (files.Count == 0) return;
        var image = new Image(Screen.Width, Screen.Height);
        Engine.Current.Device.ReadPixels(null, 0, 0, image.Width, image.Height, TextureFormat.Rgba32, image.Pixels);
        // The window's alpha is a leftover of blending.
        for (int alpha = 3; alpha < image.Pixels.Length; alpha += 4) image.Pixels[alpha] = byte.MaxValue;
        foreach (string file in files) Write(file, file.EndsWith(".jpg", StringComparison.OrdinalIgnoreCase) ? image.EncodeJpeg() : image.EncodePng());
        files.Clear();
    }

    static void Write(string file, byte[] content)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, content);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The screenshot {file} cannot be written: {e.Message}");
        }
    }
}
