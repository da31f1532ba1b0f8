using Client.Actor;
using Client.Core;
using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Cutscenes;

/// <summary>
/// Plays a story: loads its bundle, lets a script bind actors, cameras and sounds, runs its cutscenes one after the other,
/// and destroys it. Paths are relative to the story's root; a binding whose paths do not exist is skipped.
/// </summary>
public sealed class OlvistaMgr
{
    const string CutsceneName = "Cutscene", BundleExtension = ".ebon3d";

    readonly List<Cutscene> mCutscenes = [];
    readonly CinemaEffectsControl mEffectControl = new();
    /// <summary>Shared by the cutscenes, so that each continues from the state that the previous one left.</summary>
    readonly StoryStage stage = new();

    GameObject? storyPrefab;
    int mCurIndex;
    /// <summary>The current cutscene has been started, and <see cref="CutsceneFinished"/> waits for its end.</summary>
    bool isSetFinishEvent;
    LuaFunction? completeCallback, loadedCallback;
    /// <summary>The story that is on its way.</summary>
    BundleRequest? loading;

    /// <summary>
    /// Called once when the story has ended or is stopped, and then cleared: set it for each story. The root still exists, and the manager is
    /// free for the next story.
    /// </summary>
    public LuaFunction? onComplete { get => completeCallback; set => LuaScriptMgr.Replace(ref completeCallback, value); }

    Cutscene? Current => mCutscenes.Count > 0 ? mCutscenes[mCurIndex] : null;

    // Loading

    /// <summary>
    /// The callback gets the story's root, a GameObject. It is not called when the story cannot be loaded, nor after <see cref="Stop"/> or
    /// another request. A story that is still there when the next one arrives gives way to it. <see cref="onComplete"/> is then
    /// called only at the end of the new one.
    /// </summary>
    /// <param name="name">NAME in "bundles/story/NAME.bundle".</param>
    /// <param name="callback">Binds the actors and calls <see cref="Play"/>.</param>
    public void LoadCinema(string? name, LuaFunction? callback)
    {
        CancelLoading();
        loadedCallback = callback;
        loading = LoadBundle("CinemaLoader", $"story/{name}", bundle =>
        {
            loading = null;
            using var loaded = loadedCallback;
            loadedCallback = null;
            if (bundle is not null && Open(bundle, name)) loaded?.Call(storyPrefab);
        });
    }

    bool Open(AssetBundle bundle, string? name)
    {
        if (EbonInterfaceAdapter.Load(bundle, name, typeof(GameObject)) is not GameObject template)
        {
            JLog.LogError("The bundle of the story {0} has no object of that name", name);
            return false;
        }
        DestroyCinema(Close());
        storyPrefab = template.Clone();
        storyPrefab.KeptAcrossScenes = true;
        GetCinemaCutscenes(storyPrefab.Transform);
        mEffectControl.Init(storyPrefab);
        return true;
    }

    /// <summary>False when nothing was loading.</summary>
    bool CancelLoading()
    {
        bool wasLoading = loading is not null;
        loading?.Dispose();
        loading = null;
        LuaScriptMgr.Replace(ref loadedCallback, null);
        return wasLoading;
    }

    /// <summary>
    /// Gives the audio source at a path the clip that is named like the last piece of its bundle's name. <see cref="Play"/> need not wait for
    /// it: a sound that is due before it has loaded starts late, where it would be by then.
    /// </summary>
    /// <param name="source">The object with the AudioSource.</param>
    /// <param name="clipName">A bundle, such as "sound/horn".</param>
    public void LoadCinemaAudio(string? source, string? clipName)
    {
        if (string.IsNullOrEmpty(clipName) || Find(source)?.Get<AudioSource>() is not { } speaker) return;
        string assetName = clipName[(clipName.LastIndexOf('/') + 1)..];
        LoadBundle("LoadCinemaAudio", clipName, bundle =>
        {
            if (bundle is null || speaker == null) return;
            if (EbonInterfaceAdapter.Load(bundle, assetName, typeof(AudioClip)) is not AudioClip clip) return;
            if (clip.LoadState != AudioLoadState.Loaded) clip.Load();
            stage.SetClip(speaker, clip);
        });
    }

    /// <param name="use">Called once, with null when the load has failed.</param>
    static BundleRequest LoadBundle(string batchName, string bundleName, Action<AssetBundle?> use) =>
        BundleRequest.Load(batchName, Locations.Bundle(bundleName + BundleExtension), AssetPRI.DownloadPRI_Common, loader => use(loader?.assetBundle));

    /// <summary>The children "Cutscene", "Cutscene2" and so on, up to the first gap.</summary>
    void GetCinemaCutscenes(Transform root)
    {
        for (int number = 1; root.Find(NameOfCutscene(number)) is { } child; number++)
        {
            if (child.Get<Cutscene>() is not { } cutscene)
            {
                JLog.LogError("Cutscene do not have cutscene component, {0}", child.Name);
                return;
            }
            cutscene.Optimize();
            mCutscenes.Add(cutscene);
        }
    }

    /// <param name="number">From 1.</param>
    internal static string NameOfCutscene(int number) => number == 1 ? CutsceneName : CutsceneName + number;

    // Binding

    /// <summary>
    /// Lets the bloom and blur events on a camera's track reach cameras that the script has put below the root since the story was loaded.
    /// </summary>
    public void InitCamsEffectDelegateAfterLoaded() => mEffectControl.InitCameraDelegate();
    /// <summary>
    /// Passes the events on a model's track to the function of <see cref="SetModelEffectCallback"/>. The model needs its real object.
    /// </summary>
    /// <param name="name">Has no effect.</param>
    public void InitModelDataDelegate(string? name, ModelData? model) => mEffectControl.InitModelDataDelegate(name, model);
    /// <summary>Call it before <see cref="Play"/>. It stays for later stories.</summary>
    /// <param name="callback">
    /// Gets "open" or "close" and the name of a window, "screen_effect" with a name and seconds, or "common_event" with a name and a text.
    /// </param>
    public void SetGuiEventCallback(LuaFunction? callback) => mEffectControl.SetGuiEventCallback(callback);
    /// <summary>Call it before <see cref="Play"/>. It stays for later stories.</summary>
    /// <param name="callback">
    /// Gets "Blink", "FadeOut", "Dissolve" or "Common", the path of the model, and the fields of the event. The script carries it out.
    /// </param>
    public void SetModelEffectCallback(LuaFunction? callback) => mEffectControl.SetModelEffectCallback(callback);

    /// <summary>Gives a track its actor, such as a model that the script has put below the root before.</summary>
    /// <param name="track">Such as "Cutscene/Hero".</param>
    /// <param name="actor">The path of the actor, such as "Actors/Hero".</param>
    public void SetCinemaActor(string? track, string? actor)
    {
        if (Find(actor) is { } found) Find(track)?.Get<ActorTrackGroup>()?.SetActor(found);
    }

    /// <summary>Gives a shot another camera.</summary>
    /// <param name="shotName">Such as "Cutscene/shot1".</param>
    /// <param name="camName">The path of the camera.</param>
    public void SetCinemaShot(string? shotName, string? camName)
    {
        if (Find(camName) is { } found) Find(shotName)?.Get<Shot>()?.shotCamera = found.Get<Camera>();
    }

    /// <summary>Names the object to which an item "parent" moves its actor.</summary>
    /// <param name="setParentNode">Such as "Cutscene/Hero/parent1".</param>
    /// <param name="parentPath">The path of that object.</param>
    public void SetParentActor(string? setParentNode, string? parentPath)
    {
        if (Find(parentPath) is { } found) Find(setParentNode)?.Get<SetParentEvent>()?.parent = found.GameObject;
    }

    Transform? Find(string? path)
    {
        if (string.IsNullOrEmpty(path) || storyPrefab == null) return null;
        var found = storyPrefab.Transform.Find(path);
        if (found is null) JLog.LogWarning("The story {0} has no object {1}", storyPrefab.Name, path);
        return found;
    }

    // Playback

    /// <summary>Begins the story that has loaded, or goes on after <see cref="Pause"/>.</summary>
    public void Play()
    {
        if (Current is not { } cutscene) return;
        if (cutscene == null)
        {
            EndStory(); // the script has destroyed it
            return;
        }
        // The fades of a story that this one has cut short have hidden the scene while its actors were loading.
        bool begins = !isSetFinishEvent && mCurIndex == 0;
        if (begins) mEffectControl.RemoveFades();
        // Set this before playing: a cutscene may end inside that call.
        if (!isSetFinishEvent) cutscene.Finished += CutsceneFinished;
        isSetFinishEvent = true;
        cutscene.Play(stage);
    }

    public void Pause() => Current?.Pause();
    /// <summary>The same as <see cref="Play"/>.</summary>
    public void Resume() => Play();

    /// <summary>Ends the story inside this call, whether it is loading, waiting or playing. Events that are still to come are dropped.</summary>
    public void Stop()
    {
        bool wasLoading = CancelLoading();
        // A story that one of its own events ends may have darkened the screen for what the script does next.
        if (Current?.IsFiring != true) mEffectControl.RemoveFades();
        if (isSetFinishEvent) Current!.Stop();
        else if (wasLoading || Current is not null) EndStory();
    }

    void CutsceneFinished(Cutscene cutscene)
    {
        cutscene.Finished -= CutsceneFinished;
        isSetFinishEvent = false;
        bool goesOn = cutscene.ReachedEnd && mCurIndex + 1 < mCutscenes.Count;
        if (!goesOn)
        {
            mEffectControl.LeaveFades();
            if (loading is null) EndStory();
            else DestroyCinema(Close()); // the next story has been requested: "onComplete" is for its end
            return;
        }
        mCurIndex++;
        Play();
    }

    /// <summary>The manager is empty before the script is called, which may load the next story and set the next callback.</summary>
    void EndStory()
    {
        using var callback = completeCallback;
        completeCallback = null;
        var root = Close();
        callback?.Call();
        DestroyCinema(root);
    }

    /// <summary>Undoes what the story has changed and leaves the manager empty. Returns the story's root.</summary>
    GameObject? Close()
    {
        var root = storyPrefab;
        if (isSetFinishEvent) Current!.Finished -= CutsceneFinished;
        isSetFinishEvent = false;
        storyPrefab = null;
        mCutscenes.Clear();
        mCurIndex = 0;
        stage.Restore();
        mEffectControl.RemoveFromGuests();
        return root;
    }

    /// <summary>At once: until the end of the frame, a rider who dismounts could still return to his old place in the story.</summary>
    static void DestroyCinema(GameObject? root)
    {
        if (root == null) return;
        StoryGuests.Release(root.Transform);
        EngineObject.DestroyNow(root);
    }
}
