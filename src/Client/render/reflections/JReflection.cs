using System.Numerics;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Makes its object a horizontal mirror. Just before the main camera draws the object, the objects whose shaders have the tag "Mirror", such as
/// J/Character/Lit, are rendered mirrored into a small texture, which the object's materials get as "_ReflectionTex": J/Scene/MirrorFloor shows
/// it. Other cameras see no reflection, except from the main camera's place, as for a photo.
/// </summary>
public sealed partial class JReflection : ScriptBehaviour
{
    static readonly PropertyId reflectionId = "_ReflectionTex", projectionId = "_ProjMatrix";
    /// <summary>From clip space to texture coordinates.</summary>
    static readonly Matrix4x4 toTexture = Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(new(0.5f));

    static bool s_InsideRendering;

    /// <summary>While it is false, components that start disable themselves; they stay so when it turns true.</summary>
    public static bool openReflection = true;

    [Stored] public bool m_DisablePixelLights = true;
    /// <summary>Width and height of the reflection in pixels.</summary>
    [Stored] public int m_TextureSize = 256;
    /// <summary>How far the mirror plane lies above the object, in world units.</summary>
    [Stored] public float m_ClipPlaneOffset = 0.07f;
    /// <summary>The mask of the layers that are reflected; "Terrain" never is.</summary>
    [Stored] public int m_ReflectLayers = -1;

    readonly Dictionary<Camera, Camera> m_ReflectionCameras = [];
    /// <summary>Those of the object and its children in the last reflection.</summary>
    readonly List<Renderer> renderers = [];
    /// <summary>What its materials get, for this mirror's renderers only: another mirror may have the same material.</summary>
    readonly PropertySet ownValues = new();
    RenderTexture? m_ReflectionTexture;

    protected override void OnStart()
    {
        if (!openReflection) Enabled = false;
        StartRoutine(ReleaseEachFrame());
    }

    protected override void OnWillRender() => RenderReflection();
    protected override void OnDisabled() => DestroyMirrorObjects();

    /// <summary>Does nothing unless the main camera is rendering.</summary>
    public void RenderReflection()
    {
        if (Camera.Current is not { } current || s_InsideRendering) return;
        if (current != Camera.Main)
        {
            // A camera with a replacement shader may render in the middle of the main one.
            if (current.Replacement == null) Show(SeesLikeMain(current) ? m_ReflectionTexture : null);
            return;
        }
        int pixelLights = QualitySettings.PixelLightCount;
        bool wasInverted = Drawing.InvertCulling;
        s_InsideRendering = true;
        try
        {
            if (CreateMirrorObjects(current) is not { } mirrorCamera) return;
            if (m_DisablePixelLights) QualitySettings.PixelLightCount = 0;
            Drawing.InvertCulling = !wasInverted;
            RenderMirrored(current, mirrorCamera);
            UpdateMaterials(current);
        }
        finally
        {
            Drawing.InvertCulling = wasInverted;
            QualitySettings.PixelLightCount = pixelLights;
            s_InsideRendering = false;
        }
    }

    static bool SeesLikeMain(Camera other) => (Camera.Main ?? ImageEffectManager.GetMainCamera())?.Transform is { } main
        && Vector3.DistanceSquared(main.Position, other.Transform.Position) < 0.0001f && Vector3.Dot(main.Forward, other.Transform.Forward) > 0.9999f;

    /// <summary>Destroys the texture and the cameras; the next reflection makes new ones.</summary>
    public void DestroyMirrorObjects()
    {
        ReleaseRenderers();
        DestroyNow(m_ReflectionTexture);
        m_ReflectionTexture = null;
        foreach (var camera in m_ReflectionCameras.Values) DestroyNow(camera.GameObject);
        m_ReflectionCameras.Clear();
    }

    /// <summary>Null when the replacement shader is missing or unsupported, which disables the component.</summary>
    Camera? CreateMirrorObjects(Camera currentCamera)
    {
        int size = Math.Clamp(m_TextureSize, 1, Image.MaxSide);
        if (m_ReflectionTexture == null || m_ReflectionTexture.Width != size)
        {
            DestroyNow(m_ReflectionTexture);
            m_ReflectionTexture = new(size, size, depthBits: 16) { Name = "__MirrorReflection" + InstanceId };
        }
        if (m_ReflectionCameras.GetValueOrDefault(currentCamera).OrNull() is { } known) return known;
        if (MirrorShaders.FindOrDisable("J/Model/MirrorTexture", this) is not { } shader) return null;

        var camera = new GameObject($"Mirror Refl Camera id{InstanceId} for {currentCamera.InstanceId}").Add<Camera>();
        camera.Enabled = false;
        camera.Transform.Position = Transform.Position;
        camera.Transform.Rotation = Transform.Rotation;
        camera.Replacement = shader;
        camera.ReplacementTag = "Mirror";
        return m_ReflectionCameras[currentCamera] = camera;
    }

    void RenderMirrored(Camera current, Camera mirrorCamera)
    {
        UpdateCameraModes(current, mirrorCamera);
        mirrorCamera.LayerMask = m_ReflectLayers & ~Layers.Mask("Terrain");
        mirrorCamera.Target = m_ReflectionTexture;
        new PlanarMirror(Transform.Position, Vector3.UnitY, m_ClipPlaneOffset).Aim(mirrorCamera, current);
        mirrorCamera.Transform.EulerAngles = current.Transform.EulerAngles with { X = 0 };   // it still renders the view that Aim has set
        if (mirrorCamera.Transform.Position.Y != 0) mirrorCamera.Render();   // at exactly 0 the last reflection stays
        mirrorCamera.Transform.Position = current.Transform.Position;
    }

    /// <summary>The mirror's camera always clears the colour, even if a sky's camera does that for the viewer.</summary>
    static void UpdateCameraModes(Camera from, Camera to)
    {
        to.Background = from.Background;
        to.Orthographic = from.Orthographic;
        to.OrthographicSize = from.OrthographicSize;
        to.FieldOfView = from.FieldOfView;
        to.Near = from.Near;
        to.Far = from.Far;
        to.Aspect = from.Aspect;
    }

    /// <summary>"_ProjMatrix" maps the object's positions, multiplied by its scale, to the texture.</summary>
    void UpdateMaterials(Camera current)
    {
        var unscaled = Matrix4x4.CreateScale(Vector3.One / Transform.LossyScale) * Transform.LocalToWorld;
        var projection = unscaled * current.View * current.Projection * toTexture;
        ownValues.Set(projectionId, projection);
        Show(m_ReflectionTexture);
        foreach (var renderer in renderers)
            foreach (var material in renderer.SharedMaterials)
            {
                if (material == null) continue;
                material.Set(reflectionId, m_ReflectionTexture);
                if (material.Keywords.Contains("_REFLECT")) material.Set(projectionId, projection);
            }
    }

    void Show(Texture? reflection)
    {
        ownValues.Set(reflectionId, reflection);
        ReleaseRenderers();
        GameObject.GetAllInChildren(renderers);
        // Overrides that have this texture are from a mirror further up.
        foreach (var renderer in renderers)
            if (renderer.Overrides?.Has(reflectionId) != false) renderer.Overrides = ownValues;
    }

    /// <summary>A clip or script that changes one renderer between the frames must not find the values that all of them share.</summary>
    IEnumerator<Wait?> ReleaseEachFrame()
    {
        for (; ; ReleaseRenderers()) yield return Wait.EndOfFrame;
    }

    void ReleaseRenderers()
    {
        foreach (var renderer in renderers)
            if (renderer.Overrides == ownValues) renderer.Overrides = null;
        renderers.Clear();
    }
}
