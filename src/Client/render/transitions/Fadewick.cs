using System.Numerics;
using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Full-screen transitions. At the end of the frame the screen is captured and shown on a quad by a camera that draws after all others. From
/// the next frame on, scripts change the scene behind it and call <see cref="SetProgress"/> in each frame, and <see cref="cleanup"/> at the
/// end.
/// </summary>
public sealed partial class Fadewick : ScriptBehaviour
{
    const int _fadewickLayer = 31;
    const float HalfHeight = 5;
    internal static readonly PropertyId ProgressId = "_Progress";

    static Fadewick? mInstance;

    // Nothing in the client listens to these two.
    /// <summary>Raised when the capture is on screen.</summary>
    internal static event Action? onScreenObscured;
    internal static event Action? onTransitionComplete;
    /// <summary>Creates the scene effect of that name; bound at start-up.</summary>
    internal static Func<string, ITransitionEffect?>? createEffect { get; set; }

    readonly Dictionary<string, ITransitionEffect> TransitionEffectList = [];
    FadewickDelegate? _fadewickDelegate;
    Camera? fadewickCamera;
    Routine? capturing;
    Texture? capture;
    Mesh? quad;
    bool lacksShader;
    /// <summary>Width by height of the window when the transition began. Later the capture and its effects stretch with the window.</summary>
    float aspect;

    /// <summary>The latest transition's material, which the quad gets with the capture; null before the first transition.</summary>
    internal Material material { get; private set; } = null!;

    public static Fadewick Instance => GetInstance();

    public static Fadewick GetInstance()
    {
        if (mInstance != null) return mInstance;
        if (GameObject.FindAll<Fadewick>() is [var placed, ..]) return mInstance = placed;
        var root = new GameObject("Fadewick") { Layer = _fadewickLayer, KeptAcrossScenes = true };
        root.Transform.Position = new(99999);
        return mInstance = root.Add<Fadewick>();
    }

    /// <summary>Dissolves the screen by an image.</summary>
    /// <param name="shader">"J/Transition/Mask".</param>
    /// <param name="mask_path">
    /// An image in "files/misc", such as "textures/clouds.png". It dissolves first where that is dark. The edges of a gradient blend into each
    /// other: set <c>SyncResLoader.LoadTexture(mask_path).Wrap = 1</c> before.
    /// </param>
    /// <param name="fx_path">
    /// An effect that <see cref="AddEffect"/> has registered, whose Animation component follows the progress. Its clip must move the effect's own
    /// object ("self"), which is off the screen otherwise: 0, 0, 0 is the middle, and the screen is 10 units high.
    /// </param>
    public void TransitionMaskFX(string shader, string mask_path, string fx_path) => transitionWithDelegate(new MaskTransition(shader, mask_path, fx_path));
    /// <summary>Dissolves the screen by an image.</summary>
    /// <param name="shader">"J/Transition/Mask".</param>
    /// <param name="mask_path">As in <see cref="TransitionMaskFX"/>.</param>
    public void TransitionMaskFXNotEffect(string shader, string mask_path) => transitionWithDelegate(new MaskTransition(shader, mask_path, null));

    /// <summary>Dissolves the screen by an image, with a glowing edge.</summary>
    /// <param name="shader">"J/Transition/RimMask".</param>
    /// <param name="mask_path">As in <see cref="TransitionMaskFX"/>.</param>
    /// <param name="fx_path">As in <see cref="TransitionMaskFX"/>, or "".</param>
    /// <param name="brightness">That of the edge, such as 0.5.</param>
    /// <param name="transparent_start_point">The progress from which the rest fades as a whole, such as 0.5.</param>
    public void TransitionRimMaskFX(string shader, string mask_path, string fx_path, float brightness, float transparent_start_point) =>
        transitionWithDelegate(new MaskTransition(shader, mask_path, fx_path)
        {
            colorA = new Color32(255, 36, 0, 255),
            colorB = new Color32(255, 243, 146, 0),
            brightness = brightness,
            transparentStartPoint = transparent_start_point,
        });

    /// <summary>Fades the screen out under ripples.</summary>
    /// <param name="shader">"J/Transition/Ripple".</param>
    /// <param name="speed">Such as 50.</param>
    /// <param name="amplitude">How close the ripples are, such as 100.</param>
    public void TransitionRippleFX(string shader, float speed, float amplitude) => transitionWithDelegate(new RippleTransition(shader, speed, amplitude));

    /// <summary>Wipes the screen away in ragged strips.</summary>
    /// <param name="shader">"J/Transition/Wind".</param>
    /// <param name="size">The length of the ragged edge as a part of the screen, such as 0.3.</param>
    /// <param name="height">The number of strips, such as 100.</param>
    /// <param name="verticalOrHorizontal">1 wipes upwards, 0 to the right.</param>
    /// <param name="fx_path">An effect that <see cref="AddEffect"/> has registered, and that moves along; nil for none.</param>
    /// <param name="begin">Where it begins, in tenths of the screen's height from its middle.</param>
    /// <param name="end">Where it ends.</param>
    public void TransitionWindFX(string shader, float size, float height, int verticalOrHorizontal, string? fx_path, float begin, float end) =>
        transitionWithDelegate(new WindTransition(shader, size, height, verticalOrHorizontal, fx_path, begin, end));

    /// <summary>Washes the screen away with a wave from its middle.</summary>
    /// <param name="shader">"J/Transition/WaterWave".</param>
    /// <param name="_distanceFactor">Such as 60.</param>
    /// <param name="_timeFactor">Such as -30.</param>
    /// <param name="_totalFactor">The strength, such as 1.</param>
    /// <param name="_waveWidth">In screen heights, such as 0.3.</param>
    public void TransitionWaterWave(string shader, float _distanceFactor, float _timeFactor, float _totalFactor, float _waveWidth) =>
        transitionWithDelegate(new WaterWaveTransition(shader, _distanceFactor, _timeFactor, _totalFactor, _waveWidth));

    /// <summary>Starts a transition, replacing one that is running. Scripts use the functions for each kind.</summary>
    public void transitionWithDelegate(FadewickDelegate transition)
    {
        GameObject.Active = true;
        _fadewickDelegate?.End(this);
        _fadewickDelegate = transition;
        aspect = (float)Screen.Width / Math.Max(Screen.Height, 1);
        fadewickCamera.OrNull()?.Aspect = aspect;
        GameObject.GetOrAdd<MeshFilter>().Mesh = transition.meshForDisplay() ?? ScreenQuad();

        // A fresh material has none of the last transition's progress. The old one stays while it is on screen: ShowMaterial destroys it.
        if (material != GameObject.GetOrAdd<MeshRenderer>().SharedMaterial) DestroyNow(material);
        material = new Material(shader: null);
        lacksShader = false;
        transition.Init(this);

        capturing?.Stop();
        capturing = StartRoutine(Capture(transition));
    }

    /// <summary>Ends nothing by itself, also at 1.</summary>
    /// <param name="progress">From 0, where the captured screen covers everything, to 1, where it is gone.</param>
    public void SetProgress(float progress) => _fadewickDelegate?.onScreenObscured(this, progress);

    /// <summary>For when the scripts that would end a transition no longer run.</summary>
    internal static void CleanUpIfRunning()
    {
        if (mInstance.OrNull() is { _fadewickDelegate: not null } running) running.cleanup();
    }

    /// <summary>Ends the transition: the game is seen again. If there has never been one, the object is destroyed.</summary>
    public void cleanup()
    {
        onTransitionComplete?.Invoke();
        _fadewickDelegate?.End(this);
        _fadewickDelegate = null;
        capturing?.Stop();
        if (material is null)
        {
            Destroy(GameObject);
            GameObject.Active = false;   // GetInstance must not find it again in this frame
            mInstance = null;
            return;
        }
        DestroyNow(capture);
        material.MainTexture = capture = null;
        Get<MeshFilter>()?.Mesh = null;
        GameObject.Active = false;
        fadewickCamera.OrNull()?.Enabled = false;
    }

    /// <summary>Begins to load an effect, which stays hidden until a transition shows it. A name that is already registered is ignored.</summary>
    /// <param name="effect_name">Its folder below "effect", if any, and its name.</param>
    public void AddEffect(string effect_name)
    {
        if (ObjectOf(effect_name) is not null || createEffect?.Invoke(effect_name) is not { } effect) return;
        TransitionEffectList[effect_name] = effect;
        effect.GetGameobject().OrNull()?.Transform.SetParent(Transform);
        effect.SetLocalPosition(Vector3.Zero);
        effect.SetHideObject(true);
    }

    /// <summary>Shows a registered effect off screen and returns it; null for an unknown name.</summary>
    /// <returns>A SceneFx, which may still be loading.</returns>
    public ITransitionEffect? GetEffect(string? effect_name)
    {
        if (ObjectOf(effect_name) is null) return null;
        var effect = TransitionEffectList[effect_name!];
        effect.SetLocalPosition(new(10, -10, 0));
        effect.SetHideObject(false);
        return effect;
    }

    internal void HideEffect(string? effect_name)
    {
        if (ObjectOf(effect_name) is not null) TransitionEffectList[effect_name!].SetHideObject(true);
    }

    /// <summary>
    /// The object of a registered effect. Do not keep it: it is a placeholder until the effect has loaded. Null also for
    /// an effect that has been destroyed, whose pooled handle may serve another effect by now.
    /// </summary>
    internal GameObject? ObjectOf(string? effectName) =>
        effectName is not null && TransitionEffectList.GetValueOrDefault(effectName)?.GetGameobject().OrNull() is { } effect
        && effect.Transform.Parent == Transform ? effect : null;

    internal void UseShader(string name)
    {
        var shader = ShaderManager.Instance.FindShader(name);
        if (shader.IsUsable()) material.Shader = shader;
        else lacksShader = true;
    }

    protected override void OnDestroyed()
    {
        DestroyNow(capture);
        DestroyNow(quad);
    }

    Mesh ScreenQuad()
    {
        float halfWidth = HalfHeight * aspect;
        quad ??= new Mesh { Name = "Transition quad" };
        quad.Vertices = [new(-halfWidth, -HalfHeight, 0), new(-halfWidth, HalfHeight, 0), new(halfWidth, -HalfHeight, 0), new(halfWidth, HalfHeight, 0)];
        quad.SetStream<Vector2>(VertexStream.Uv0, [new(0, 0), new(0, 1), new(1, 0), new(1, 1)]);
        quad.SetTriangles([0, 1, 2, 2, 1, 3]);
        quad.RecalculateBounds();
        return quad;
    }

    IEnumerator<Wait?> Capture(FadewickDelegate transition)
    {
        yield return Wait.EndOfFrame;
        DestroyNow(capture);
        material.MainTexture = transition.textureForDisplay() ?? (capture = CaptureScreen());
        ShowMaterial();
        if (fadewickCamera == null) fadewickCamera = CreateCamera();
        fadewickCamera.Enabled = true;
        onScreenObscured?.Invoke();
    }

    /// <summary>Without its shader a transition draws nothing, instead of freezing the screen until it ends.</summary>
    void ShowMaterial()
    {
        var renderer = GameObject.GetOrAdd<MeshRenderer>();
        DestroyNow(renderer.SharedMaterial);
        renderer.SharedMaterial = material;
        renderer.Enabled = !lacksShader;
    }

    static Texture CaptureScreen()
    {
        var screen = ScreenCapture.CaptureScreenshotAsTexture();
        screen.Apply(dropPixels: true);
        return screen;
    }

    Camera CreateCamera()
    {
        var camera = new GameObject("fadewickCamera", Transform).Add<Camera>();
        camera.Transform.LocalPosition = new(0, 0, -5);
        camera.Orthographic = true;
        camera.OrthographicSize = HalfHeight;
        camera.Aspect = aspect;
        camera.Near = -0.1f;
        camera.Far = 10;
        camera.Depth = float.MaxValue;
        camera.Clear = ClearMode.Nothing;
        return camera;
    }
}
