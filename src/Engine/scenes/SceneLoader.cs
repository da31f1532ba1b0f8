/*
 * Switches scenes at once through Load, or later through a queue of requests that Update works off
 * from the front. Both ways end in Change, which destroys the old roots, clears the light maps and
 * then runs the build action. Requests wait for those ahead of them, so a slow read delays later
 * ones.
 */
namespace EbonEngine;

/// <summary>Finds scenes by name and replaces the current one.</summary>
sealed class SceneLoader
{
    readonly Dictionary<string, Action> builtIn = new() { [Scenes.Loading] = static () => { } };
    readonly List<SceneRequest> requests = [];

    public void Add(string name, Action build) => builtIn[name] = build;

    public bool Load(string name)
    {
        // A registered name wins over a bundled scene, and the last matching bundle in the list
        // wins over earlier ones.
        var build = builtIn.GetValueOrDefault(name) ?? (BundleOf(name)?.Load<Scene>(name) is { } scene ? scene.Build : null);
        if (build is null) Log.Error($"There is no scene called {name}: neither built in nor in an open bundle.");
        else Change(build);
        return build is not null;
    }

    public SceneRequest LoadInBackground(string name)
    {
        // Without a read the request counts as read at once, so the next Update passes its name to
        // Load, which logs unknown names.
        var request = new SceneRequest(name, builtIn.ContainsKey(name) ? null : BundleOf(name)?.LoadInBackground(name, typeof(Scene)));
        requests.Add(request);
        return request;
    }

    /// <summary>Switches to the scenes that have finished loading, in request order.</summary>
    public void Update()
    {
        // A cancelled request must not hold up the queue while its read goes on.
        requests.RemoveAll(static request => request.Done);
        while (requests.Count > 0 && requests[0].Read)
        {
            var request = requests[0];
            requests.RemoveAt(0);
            if (!request.Done) request.End(Apply(request));
        }
    }

    bool Apply(SceneRequest request)
    {
        if (request.ReadError is { } error)
        {
            Log.Error(error);
            return false;
        }
        if (request.Scene is not { } scene) return Load(request.Name);
        Change(() =>
        {
            // The scripts of a destroyed object may have cancelled it.
            if (!request.Done) scene.Build();
        });
        return true;
    }

    static AssetBundle? BundleOf(string scene) => Engine.Current.Bundles.FindLast(bundle => bundle.ScenePaths.Contains(scene));

    static void Change(Action build)
    {
        foreach (var root in Engine.Current.Roots.ToArray())
            if (!root.GameObject.KeptAcrossScenes) EngineObject.DestroyNow(root.GameObject);
        RenderSettings.LightMaps = [];
        // The old scene is already gone here. A failing build is only logged, and the load still
        // counts as successful.
        try { build(); }
        catch (Exception e) { Log.Exception(e); }
    }
}
