using Client.Actor;
using Client.Fx;
using Client.GameUI;
using Client.Render;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Cutscenes;

/// <summary>
/// Installs the receivers of timeline events on a story's cameras, its UI trigger and the game's models, and turns what
/// they receive into image effects, screen fades and calls of the script.
/// </summary>
sealed class CinemaEffectsControl
{
    public const string GuiTriggerName = "GuiTrigger";

    /// <summary>What was added to cameras and models, which may outlive the story.</summary>
    readonly List<Component> added = [];
    /// <summary>The blooms that the game has put on a camera which it lends, each with a detached copy of its fields.</summary>
    readonly Dictionary<BloomOptimized, Component> lentBlooms = [];
    /// <summary>The screen fades of the current story. Until it plays, they are those of the story that it has cut short.</summary>
    readonly List<UIFadeInOutPanel> fades = [];

    GameObject? storyPrefab;
    LuaFunction? onGuiEventCallback, onModelEffectCallback;

    public void SetGuiEventCallback(LuaFunction? callback) => LuaScriptMgr.Replace(ref onGuiEventCallback, callback);
    public void SetModelEffectCallback(LuaFunction? callback) => LuaScriptMgr.Replace(ref onModelEffectCallback, callback);

    // Binding

    public void Init(GameObject root)
    {
        storyPrefab = root;
        InitCameraDelegate();
        InitGuiBehavior();
    }

    public void InitCameraDelegate()
    {
        if (storyPrefab == null) return;
        foreach (var camera in storyPrefab.GetAllInChildren<Camera>(includeInactive: true))
            // SetDelegate adds a handler: with a second one, each event would take effect twice.
            if (camera.Get<ImageEffectDelegate>() is null) GetOrAdd<ImageEffectDelegate>(camera.GameObject).SetDelegate(ImageEffectTriggerDelegate);
    }

    public void InitGuiBehavior()
    {
        if (storyPrefab.OrNull()?.Transform.Find(GuiTriggerName) is not { } child) return;
        var guiTrigger = child.GameObject.GetOrAdd<CinemaGUIBehavior>();
        guiTrigger.onUIOpen += OnGuiShowPanelEvent;
        guiTrigger.onUIClose += OnGuiClosePanelEvent;
        guiTrigger.onUIEffect += OnGuiScreenEffectEvent;
        guiTrigger.onCommonEvent += OnCinemaCommonEvent;
    }

    /// <summary>Nothing happens for a model whose real object has not arrived.</summary>
    public void InitModelDataDelegate(string? name, ModelData? model)
    {
        if (model?.GetInstanceObj() is { } go) GetOrAdd<ModelEffectDelegate>(go).ModelEffectTrigger = ModelEffectTriggerDelegate;
    }

    /// <summary>Call when a story has been cut short.</summary>
    public void RemoveFades()
    {
        fades.ForEach(static fade => fade.OrNull()?.End());
        fades.Clear();
    }

    /// <summary>Call when a story has ended: its fades go on, so that the scene does not flash up behind them.</summary>
    public void LeaveFades() => fades.Clear();

    /// <summary>
    /// Removes the receivers and image effects, except from a model that another story has bound since, and restores the game's own
    /// bloom.
    /// </summary>
    public void RemoveFromGuests()
    {
        foreach (var component in added)
        {
            bool takenOver = component is ModelEffectDelegate receiver && receiver.ModelEffectTrigger?.Target != this;
            if (!takenOver) EngineObject.DestroyNow(component);
        }
        added.Clear();
        foreach (var (bloom, saved) in lentBlooms)
        {
            if (bloom == null) continue;
            bloom.CopyFields(saved);
            bloom.FieldsChanged();
        }
        lentBlooms.Clear();
    }

    void RememberLentBloom(GameObject cam)
    {
        if (!StoryGuests.IsGameCamera(cam) || cam.Get<BloomOptimized>() is not { } bloom) return;
        if (!added.Contains(bloom)) lentBlooms.TryAdd(bloom, PartSnapshot.SaveFields(bloom));
    }

    void CloseBloom(BloomOptimized bloom)
    {
        if (lentBlooms.ContainsKey(bloom)) bloom.Enabled = false;
        // Immediately, because an event in the same frame may open it again.
        else EngineObject.DestroyNow(bloom);
    }

    T GetOrAdd<T>(GameObject target) where T : Component, new()
    {
        if (target.Get<T>() is { } present) return present;
        var component = target.Add<T>();
        added.Add(component);
        return component;
    }

    // Handlers

    void OnGuiShowPanelEvent(string name) => onGuiEventCallback?.Call("open", name);
    void OnGuiClosePanelEvent(string name) => onGuiEventCallback?.Call("close", name);
    void OnCinemaCommonEvent(string? name, string? paramsStr) => onGuiEventCallback?.Call("common_event", name, paramsStr);

    void OnGuiScreenEffectEvent(string name, object?[] param)
    {
        switch (name, param)
        {
            case (FadeInEvent.Effect or FadeOutEvent.Effect, [float stayTime, float duration, Color color]):
                var mode = name == FadeInEvent.Effect ? UIFadeInOutPanel.FADEMODE.FADE_IN : UIFadeInOutPanel.FADEMODE.FADE_OUT;
                fades.Add(UIFadeInOutPanel.BeginFade());
                fades[^1].Init(stayTime, duration, color, mode, null);
                break;
            case (UIEffectEvent.Effect, [var effectName, float duration]):
                onGuiEventCallback?.Call("screen_effect", effectName as string, duration);
                break;
        }
    }

    void ImageEffectTriggerDelegate(string name, GameObject cam, object?[] param)
    {
        if (name == ScreenBloomEvent.Effect) RememberLentBloom(cam);
        switch (name, param)
        {
            case (MotionScreenBlurEvent.Effect, [int count, float distance, float strength, float lastTime, float delayTime]):
                var blur = GetOrAdd<MotionBlurScreenEffect>(cam);
                blur.Enabled = true;
                blur.init(count, distance, strength, lastTime, delayTime, null);
                break;
            case (ScreenBloomEvent.Effect, [true, int resolution, int blurType, float threshold, float intensity, float blurSize, int iterations]):
                var bloom = GetOrAdd<BloomOptimized>(cam);
                bloom.Enabled = true;
                bloom.SetArg(resolution, blurType, threshold, intensity, blurSize, iterations);
                break;
            case (ScreenBloomEvent.Effect, [false, ..]) when cam.Get<BloomOptimized>() is { } open:
                CloseBloom(open);
                break;
        }
    }

    void ModelEffectTriggerDelegate(string name, GameObject actor, object?[] param)
    {
        bool known = (name, param.Length) is (BlinkEffectEvent.Effect or ModelCommonEffect.Effect, 2) or (ModelDissolveEvent.Effect,
            1 or 7) or (ModelFadeOutEvent.Effect, 3);
        if (known) onModelEffectCallback?.LazyCall([name, GetObjPath(actor, storyPrefab), .. param]);
    }

    /// <summary>Without the root's name; for an object outside the root, from the top of its hierarchy.</summary>
    public static string GetObjPath(GameObject obj, GameObject? root) =>
        obj.Transform.Parent?.GameObject is { } parent && parent != root ? $"{GetObjPath(parent, root)}/{obj.Name}" : obj.Name;
}
