using EbonEngine;

namespace Host;

/// <summary>Picture files, as far as a phone's system would see to them.</summary>
static class Pictures
{
    /// <summary>The path of the copy; empty when there is none. Scripts can resize only what lies in the cache folder.</summary>
    public static string CopyInto(string cacheFolder, string file)
    {
        string copy = Path.Combine(cacheFolder, "picked" + Path.GetExtension(file));
        try
        {
            Directory.CreateDirectory(cacheFolder);
            File.WriteAllBytes(copy, File.ReadAllBytes(file));
            return copy;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"the chosen image cannot be copied: {e.Message}");
            return "";
        }
    }

    /// <summary>Writes a JPEG copy that fits into the size, in the proportions of the original and no larger than it.</summary>
    public static bool Shrink(string source, string target, int width, int height, int quality)
    {
        try
        {
            var picture = Image.Decode(File.ReadAllBytes(source), source);
            float scale = Math.Min(1, Math.Min((float)width / picture.Width, (float)height / picture.Height));
            picture = picture.Scale(Math.Max(1, (int)MathF.Round(picture.Width * scale)), Math.Max(1, (int)MathF.Round(picture.Height * scale)));
            File.WriteAllBytes(target, picture.EncodeJpeg(quality));
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning($"the picture was not made smaller: {e.Message}");
            return false;
        }
    }

    /// <summary>Copies the picture to the user's own, into a folder that has the program's name.</summary>
    public static void AddToLibrary(string file)
    {
        string library = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.Create);
        string folder = Directory.CreateDirectory(Path.Combine(library, Application.ProductName)).FullName;
        File.Copy(file, Path.Combine(folder, Path.GetFileName(file)), overwrite: true);
    }
}
