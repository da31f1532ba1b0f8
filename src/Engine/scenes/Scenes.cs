namespace EbonEngine;

/// <summary>
/// Loads scenes by name, from those that the application registers or from open bundles. A new scene destroys all objects except
/// those with <see cref="GameObject.KeptAcrossScenes"/>, and starts without light maps.
/// </summary>
public static class Scenes
{
    /// <summary>The built-in empty scene; loading it releases the previous one.</summary>
    public const string Loading = "Loading";

    static SceneLoader Loader => Engine.Current.SceneLoader;

    /// <param name="build">Creates the scene's objects.</param>
    public static void Add(string name, Action build) => Loader.Add(name, build);

    /// <summary>Switches the scene immediately. False if there is no such scene, in which case the current one stays.</summary>
    public static bool Load(string name) => Loader.Load(name);

    /// <summary>Loads the scene on a worker thread and switches to it at the start of a later frame.</summary>
    public static SceneRequest LoadInBackground(string name) => Loader.LoadInBackground(name);
}
