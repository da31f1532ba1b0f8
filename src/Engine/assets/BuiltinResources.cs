namespace EbonEngine;

/// <summary>
/// Assets shipped with the application outside bundles, addressed by a path without extension such as "Textures/DissolveMap1".
/// They are the images (.png, .jpg) and texts (.txt, .bytes) in the package's "resources" folder, plus those that the program
/// registers; a file takes precedence. Updates do not change them. An asset is cached as long as it is referenced.
/// </summary>
public static class BuiltinResources
{
    /// <summary>Null when there is no such asset, or its file is damaged.</summary>
    public static EngineObject? Load(string path) => Engine.Current.Resources.Load(path);

    /// <summary>Null also when the asset is of another type.</summary>
    public static T? Load<T>(string path) where T : EngineObject => Load(path) as T;

    /// <param name="make">Called when the asset is first needed, and again after it was released.</param>
    [System.ComponentModel.EditorBrowsable(System.ComponentModel.EditorBrowsableState.Never)]
    public static void Add(string path, Func<EngineObject> make) => Engine.Current.Resources.Add(path, make);
}
