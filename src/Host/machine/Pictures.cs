using EbonEngine;

namespace Host;

/// <summary>The image file operations that the system provides on a phone.</summary>
static class Pictures
{
    static int picks;

    /// <summary>
    /// Copies a chosen image to where scripts can resize it. Each pick of a run has a file of its own. Returns the path of the copy, or an empty
    /// string on failure.
    /// </summary>
    public static string CopyInto(string cacheFolder, string file)
    {
        string copy = Path.Combine(cacheFolder, "picked" + Interlocked.Increment(ref picks) + Path.GetExtension(file));
        try
        {
            Directory.CreateDirectory(cacheFolder);
            // Not File.Copy: the copy of a write-protected image would be protected too, and the next run could not replace it.
            File.WriteAllBytes(copy, File.ReadAllBytes(file));
            return copy;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"the chosen image cannot be copied: {e.Message}");
            return "";
        }
    }

    /// <summary>Writes a JPEG copy scaled down to fit the size, keeping the aspect ratio. Never scales up.</summary>
    public static bool Shrink(string source, string target, int width, int height, int quality)
    {
        try
        {
            var picture = Image.DecodePhoto(File.ReadAllBytes(source), source);
            float scale = Math.Min(1, Math.Min((float)width / picture.Width, (float)height / picture.Height));
            picture = picture.Scale(Math.Max(1, (int)MathF.Round(picture.Width * scale)), Math.Max(1, (int)MathF.Round(picture.Height * scale)));
            File.WriteAllBytes(target, picture.EncodeJpeg(quality));
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning($"the image could not be scaled down: {e.Message}");
            return false;
        }
    }

    /// <summary>Copies the image to the user's pictures folder, into a subfolder named after the program.</summary>
    public static void AddToLibrary(string file)
    {
        string library = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.Create);
        string folder = Directory.CreateDirectory(Path.Combine(library, Application.ProductName)).FullName;
        File.Copy(file, Path.Combine(folder, Path.GetFileName(file)), overwrite: true);
    }
}
