using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>
/// A change to another scene, by the tasks of a switch or by a script. It owns what loads for it. Only one change is current: the next
/// one cancels it, and from then on nothing arrives for it and nothing it holds stays open.
/// </summary>
sealed class SceneChange
{
    readonly List<BundleRequest> requests = [];
    /// <summary>Those of the requests whose bundles stay open after their callbacks.</summary>
    readonly List<BundleRequest> batchDustbin = [];
    readonly Action? cancelled;
    SceneRequest? reading;

    SceneChange(string? scene, Action? cancelled)
    {
        Scene = scene;
        this.cancelled = cancelled;
    }

    /// <summary>The latest change, also after its end.</summary>
    public static SceneChange Current { get; private set; } = new("", null);

    public string? Scene { get; }
    /// <summary>Another change has begun. Check it after every call that may have run a script.</summary>
    public bool IsCancelled { get; private set; }

    /// <param name="cancelled">Called when another change begins, also when this one has ended.</param>
    public static SceneChange Begin(string? scene, Action? cancelled = null)
    {
        Current.Cancel();
        Scene2DLoadManager.Instance.Configs.ForgetOutdated();
        TerrainHelper.SetApplicationBackgroundLoadingPriority(LoadingPriority.High);
        return Current = new(scene, cancelled);
    }

    void Cancel()
    {
        IsCancelled = true;
        reading?.Cancel();
        foreach (var request in requests) request.Dispose();
        cancelled?.Invoke();
    }

    /// <summary>Loads a bundle. The callback gets null when that fails, and never runs once the change is cancelled.</summary>
    /// <param name="path">Below the platform's bundle folder.</param>
    /// <param name="keep">The bundle stays open until <see cref="ReleaseBundles"/>, and not only for the callback.</param>
    public void Load(string name, string path, Action<WWWLoader?> use, bool immediate = false, bool keep = false)
    {
        if (IsCancelled) return;
        if (!SceneBundles.IsAllowed(path))
        {
            use(null);
            return;
        }
        var request = new BundleRequest(name, AssetPRI.DownloadPRI_Superlative, immediate);
        request.Add(Locations.Bundle(path));
        requests.Add(request);
        request.Start(() =>
        {
            bool isOpen = request.IsValid();
            if (isOpen && keep) batchDustbin.Add(request.Keep());
            use(isOpen ? request.Loaders[0] : null);
        });
    }

    public void ReleaseBundles()
    {
        reading = null;   // it holds the scene that was read
        foreach (var request in batchDustbin) request.Dispose();
        batchDustbin.Clear();
    }

    /// <summary>Reads a 3D scene, which then replaces the present one. Null, with an error in the log, when the bundle lacks it.</summary>
    public SceneRequest? Read(AssetBundle bundle, string name)
    {
        if (bundle.ScenePaths.Contains(name)) return reading = EbonInterfaceAdapter.LoadLevelAsync(name);
        JLog.LogError("The bundle {0} has no scene {1}.", bundle.Name, name);
        return null;
    }

    /// <summary>The name of the object template that belongs to a 3D scene, and of its bundle.</summary>
    public static string ExtraNameOf(string scene) => $"{scene}_prefab";

    /// <summary>
    /// Loads a 3D scene's object template and places it. A missing or damaged one is logged. One that could not be downloaded comes later,
    /// while the player is in the scene.
    /// </summary>
    /// <param name="placed">Gets the template's copy when that is there.</param>
    /// <param name="ended">
    /// Told once whether the template has come. It waits until rays hit the whole scene without delay, because scripts ask for the ground's
    /// height as soon as they arrive.
    /// </param>
    public void LoadExtra(string requestName, string scene, Action<GameObject> placed, Action<bool>? ended = null)
    {
        string name = ExtraNameOf(scene), path = SceneBundles.Scene(name);
        Load(requestName + path, path, loader =>
        {
            var instance = loader.Load<GameObject>(name)?.Clone();   // null without a loader too
            if (instance is null) JLog.LogError("The object template {0} of a scene cannot be loaded.", name);
            if (loader is null) SceneBundles.TryRequestLater(this, path, () => LoadExtra(requestName, scene, placed), () => !IsCancelled);
            Routines.Start(Arrive(instance, placed, ended));
        });
    }

    IEnumerator<Wait?> Arrive(GameObject? instance, Action<GameObject> placed, Action<bool>? ended)
    {
        var grounds = Physics.Preparation;
        if (!grounds.Done) yield return grounds;
        if (IsCancelled) yield break;
        if (instance is not null) placed(instance);
        ended?.Invoke(instance is not null);
    }
}
