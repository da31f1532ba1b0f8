namespace EbonEngine;

/// <summary>
/// Changes of scene, by name. The application builds some scenes itself; the others come from open bundles. A new scene
/// replaces everything but <see cref="GameObject.KeptAcrossScenes">what is kept</see>, and starts without light maps.
/// </summary>
public static class Scenes
{
    /// <summary>The empty scene that every application has: loading it releases the scene before.</summary>
    public const string Loading = "Loading";

    static SceneLoader Loader => Engine.Current.SceneLoader;

    /// <param name="build">Makes the scene's objects.</param>
    public static void Add(string name, Action build) => Loader.Add(name, build);

    /// <summary>Changes the scene inside this call. False when there is no such scene; the old one stays then.</summary>
    public static bool Load(string name) => Loader.Load(name);

    /// <summary>Reads the scene on another thread and changes to it at the beginning of a later frame.</summary>
    public static SceneRequest LoadInBackground(string name) => Loader.LoadInBackground(name);
}
