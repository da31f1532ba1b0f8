/*
 * Finds built-in resources by path and shares one instance of each for as long as it stays alive.
 * Load tries that instance first, then a file below the package's resources folder, then the
 * factory registered for the path. Whatever it makes takes its name from the last part of the
 * path.
 */
namespace EbonEngine;

/// <summary>The state behind <see cref="BuiltinResources"/>.</summary>
sealed class ResourceLibrary
{
    static readonly string[] imageExtensions = [".png", ".jpg"], textExtensions = [".txt", ".bytes"];

    readonly Dictionary<string, Func<EngineObject>> registered = [];
    /// <summary>
    /// Weak references, so that this table alone does not keep a resource in memory; a collected
    /// one is made again by the next load.
    /// </summary>
    readonly Dictionary<string, WeakReference<EngineObject>> loaded = [];

    public void Add(string path, Func<EngineObject> make) => registered[path] = make;

    public EngineObject? Load(string path)
    {
        if (loaded.TryGetValue(path, out var reference) && reference.TryGetTarget(out var known) && known != null) return known;
        // A file wins over a factory of the same path. A file that cannot be read counts as
        // missing, so the factory still gets its turn.
        if ((ReadFile(path) ?? registered.GetValueOrDefault(path)?.Invoke()) is not { } asset) return null;
        asset.Name = Path.GetFileName(path);
        loaded[path] = new(asset);
        return asset;
    }

    static EngineObject? ReadFile(string path)
    {
        if (Paths.Below(Path.Combine(Application.Folders.Package, "resources"), path) is not { } stem) return null;
        try
        {
            // Images come before texts: with both logo.png and logo.txt, the path "logo" gives the
            // texture.
            if (FindFile(stem, imageExtensions) is { } image) return ReadTexture(image);
            return FindFile(stem, textExtensions) is { } text ? new TextAsset(path, File.ReadAllBytes(text)) : null;
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"The built-in resource {path} cannot be read: {e.Message}");
            return null;
        }
    }

    static string? FindFile(string stem, string[] extensions) => extensions.Select(extension => stem + extension).FirstOrDefault(File.Exists);

    static Texture ReadTexture(string file)
    {
        var image = Image.Decode(File.ReadAllBytes(file), file);
        var texture = new Texture(image.Width, image.Height, mipmaps: true);
        texture.SetPixels(image.Pixels);
        return texture;
    }
}
