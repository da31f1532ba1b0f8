using EbonEngine;

namespace Client.Render;

/// <summary>
/// Gives a surface a reflection that fades with height. For each camera that draws the surface it renders the mirrored
/// scene, once per frame, into a texture whose alpha is the strength of the reflection. The texture keeps the size that the first
/// of these cameras had. The surface belongs on the layer "Water", which is never reflected.
/// </summary>
public sealed partial class FadeOutPlanarReflection : ScriptBehaviour
{
    static readonly PropertyId fadeHeightId = "_WorldPosMirrorFadeHeight", fadeLengthId = "_WorldPosMirrorFadeLength", alphaId = "_MirrorAlpha";

    /// <summary>The mask of the layers that are reflected.</summary>
    [Stored] public int reflectionMask;
    [Stored] public Color clearColor = new(0, 0, 0, 0);
    /// <summary>The texture property of the surface's material that receives the reflection.</summary>
    [Stored] public string reflectionSampler = "_ReflectionTex";
    /// <summary>How far the mirror plane lies above the surface, in world units.</summary>
    [Stored] public float clipPlaneOffset = 0.07f;
    /// <summary>The height above the surface at which the reflection has faded out.</summary>
    [Stored] public float MirrorFadeLength = 2.5f;

    /// <summary>The cameras whose reflection has been rendered in this frame.</summary>
    readonly HashSet<Camera> m_HelperCameras = [];
    Camera? m_ReflectionCamera;
    Material? m_SharedMaterial;
    bool rendering;

    protected override void OnStart() => m_SharedMaterial = Get<MeshRenderer>()?.SharedMaterial;

    protected override void OnLateUpdate() => m_HelperCameras.Clear();

    /// <summary>At the end of a scene its camera may be destroyed before it; the texture is not.</summary>
    protected override void OnDestroyed()
    {
        DestroyNow(m_ReflectionCamera?.Target);
        DestroyNow(m_ReflectionCamera?.GameObject);
    }

    protected override void OnWillRender()
    {
        // A surface outside "Water" may be seen by its own reflection camera.
        if (!rendering && Camera.Current is { } current) PlanarBeingRendered(current);
    }

    void UpdateGlobalArg()
    {
        Shader.Globals.Set(fadeHeightId, Transform.Position.Y + MirrorFadeLength);
        Shader.Globals.Set(fadeLengthId, MirrorFadeLength);
    }

    void PlanarBeingRendered(Camera current)
    {
        RenderHelpCameras(current);
        if (m_ReflectionCamera != null) m_SharedMaterial.OrNull()?.Set(reflectionSampler, m_ReflectionCamera.Target);
    }

    void RenderHelpCameras(Camera current)
    {
        if (!m_HelperCameras.Add(current)) return;
        m_ReflectionCamera = m_ReflectionCamera.OrNull() ?? CreateReflectionCameraFor(current);
        if (m_ReflectionCamera is not null) RenderReflectionFor(current, m_ReflectionCamera);
    }

    /// <summary>Null when the replacement shader is missing or unsupported, which disables the component.</summary>
    Camera? CreateReflectionCameraFor(Camera cam)
    {
        if (MirrorShaders.FindOrDisable("J/ModelEffect/ReflectionModelWorldPos", this) is not { } shader) return null;
        string name = Name + "Reflection" + cam.Name;
        // A scene may bring the camera. One that has a texture already belongs to another surface with the same name.
        var placed = GameObject.Find(name);
        if (placed?.Get<Camera>()?.Target != null) placed = null;
        var camera = (placed ?? new GameObject(name)).GetOrAdd<Camera>();
        camera.Enabled = false;
        camera.Replacement = shader;
        camera.ReplacementTag = null;
        camera.Target = CreateTextureFor(cam);
        return camera;
    }

    static RenderTexture CreateTextureFor(Camera cam) => new((int)cam.PixelArea.Width, (int)cam.PixelArea.Height, depthBits: 24);

    void RenderReflectionFor(Camera cam, Camera reflectCamera)
    {
        if (m_SharedMaterial != null && !m_SharedMaterial.Has(reflectionSampler)) return;
        reflectCamera.LayerMask = reflectionMask & ~Layers.Mask("Water");
        reflectCamera.Clear = ClearMode.Color;
        reflectCamera.Background = clearColor;
        new PlanarMirror(Transform.Position, Transform.Up, clipPlaneOffset).Aim(reflectCamera, cam);
        // Only for code that reads the transform: the view is set already.
        var angles = cam.Transform.EulerAngles;
        reflectCamera.Transform.EulerAngles = angles with { X = -angles.X };

        // The shader's globals are shared with other surfaces and with the UI avatars, which set them only once.
        var globals = Shader.Globals;
        float otherHeight = globals.GetFloat(fadeHeightId), otherLength = globals.GetFloat(fadeLengthId), otherAlpha = globals.GetFloat(alphaId);
        UpdateGlobalArg();
        globals.Set(alphaId, 1f);
        rendering = true;
        try { reflectCamera.Render(); }
        finally
        {
            rendering = false;
            globals.Set(fadeHeightId, otherHeight);
            globals.Set(fadeLengthId, otherLength);
            globals.Set(alphaId, otherAlpha);
        }
    }
}
