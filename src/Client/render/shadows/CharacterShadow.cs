using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Projected character shadows, for an orthographic camera that looks steeply down. A camera looks straight down from the main camera's
/// position and renders the casting layers into a small shadow map, which a projector in the same place multiplies onto the scene. So the
/// shadows reach as far around the camera as its <c>OrthographicSize</c>. There is one per process.
/// </summary>
public sealed partial class CharacterShadow : ScriptBehaviour
{
    const string FadeoutPath = "textures/fadeout.png";

    static readonly PropertyId offsetXId = "_OffsetX", offsetYId = "_OffsetY", falloffId = "_FalloffTex", shadowMapId = "_ShadowTex";

    static GameObject? ProjectorShadowObject;

    /// <summary>Has no effect.</summary>
    public Vector3 m_targetOffset = new(5, -10, -2);
    /// <summary>Has no effect.</summary>
    public float m_targetForward;
    /// <summary>Has no effect.</summary>
    internal float m_orthoSize = 8, m_castingDistance = 6;

    float m_lightness = 0.5f;
    int m_textureSize = 512, m_cameraCullingLayer, m_projectIgnoreLayers;
    Vector2 m_UVOffset = new(-0.01f, 0.005f);
    IShadowCaster? m_targetModel;
    GameObject? m_child;
    Camera? childCamera;
    Projector? m_projectCom;
    Texture? m_fadeoutTexture;
    RenderTexture? m_shadowmap;
    Material? m_ProjectorMaterial;

    /// <summary>
    /// Makes it, or gives the one that exists. It shows nothing before <see cref="ShadowCullingMask"/> and <see cref="SetTarget"/>.
    /// </summary>
    public static CharacterShadow CreateProjectShadow()
    {
        if (ProjectorShadowObject == null) ProjectorShadowObject = new("ProjectShadowObj") { KeptAcrossScenes = true };
        return ProjectorShadowObject.GetOrAdd<CharacterShadow>();
    }

    /// <summary>
    /// The mask of the layers that cast shadows, such as 2 ^ 16 for NPCs; at first none do. It reads as -1 until the component has started.
    /// </summary>
    public int ShadowCullingMask
    {
        get => childCamera.OrNull()?.LayerMask ?? -1;
        set
        {
            m_cameraCullingLayer = value;
            childCamera.OrNull()?.LayerMask = value;
        }
    }

    /// <summary>
    /// The mask of the layers that receive no shadows: those that cast them belong to it. It reads as -1 until the component has started.
    /// </summary>
    public int ProjectIgnoreLayer
    {
        get => m_projectCom.OrNull()?.IgnoredLayers ?? -1;
        set
        {
            m_projectIgnoreLayers = value;
            m_projectCom.OrNull()?.IgnoredLayers = value;
        }
    }

    /// <summary>Null when the shader is missing or unsupported: the plain shader would paint every receiver grey.</summary>
    Material? projectorMaterial
    {
        get
        {
            if (m_ProjectorMaterial != null) return m_ProjectorMaterial;
            if (ShaderManager.Instance.FindShader("J/ModelEffect/ProjectorMultiply").OrNull() is not { Supported: true } shader) return null;
            m_ProjectorMaterial = new(shader);
            ApplyOffset(m_ProjectorMaterial);
            return m_ProjectorMaterial;
        }
    }

    /// <summary>Switching off forgets the target: call <see cref="SetTarget"/> again afterwards.</summary>
    public void SetActive(bool flag)
    {
        Enabled = flag;
        m_child.OrNull()?.Active = flag;
        if (flag && m_projectCom != null) ApplyFalloff();
    }

    /// <summary>The shadow follows the main camera only while it has a target.</summary>
    /// <param name="target">A <c>ModelData</c>, such as the player's.</param>
    /// <param name="targetOffset">Has no effect.</param>
    /// <param name="forward">Has no effect.</param>
    public void SetTarget(IShadowCaster? target, Vector3 targetOffset, float forward)
    {
        m_targetModel = target;
        m_targetOffset = targetOffset;
        m_targetForward = forward;
    }

    /// <param name="orthoSize">Has no effect: the main camera's size counts.</param>
    /// <param name="castDis">Has no effect.</param>
    /// <param name="lightness">The grey level of the shadow, from 0 to 1. It takes effect only in the frame in which the component is made.</param>
    /// <param name="texSize">The width in pixels of the next shadow map, which is made after switching off and on; 512 at first.</param>
    /// <param name="offsetX">Shifts the shadows at once, in fractions of the map's width.</param>
    public void SetArg(float orthoSize, float castDis, float lightness, int texSize, float offsetX, float offsetY)
    {
        m_orthoSize = orthoSize;
        m_castingDistance = castDis;
        m_lightness = lightness;
        m_textureSize = texSize;
        m_UVOffset = new(offsetX, offsetY);
        if (projectorMaterial is { } material) ApplyOffset(material);
    }

    protected override void OnStart()
    {
        m_child = new("ChildCamProjector", Transform);
        childCamera = AddCamera(m_child);
        m_projectCom = m_child.Add<Projector>();
        m_projectCom.Orthographic = true;
        m_projectCom.IgnoredLayers = m_projectIgnoreLayers;
        m_projectCom.Material = projectorMaterial;
        ApplyFalloff();
        m_ProjectorMaterial?.Set(ShaderManager.ColorId, new Color(m_lightness, m_lightness, m_lightness));

        if (ImageEffectManager.GetMainCamera() is not { } main)
        {
            JLog.LogWarning("Set Shadow camera clip plane failed! main camera is null !!");
            return;
        }
        childCamera.OrthographicSize = m_projectCom.OrthographicSize = main.OrthographicSize;
        childCamera.Near = m_projectCom.Near = main.Near;
        childCamera.Far = m_projectCom.Far = main.Far;
        m_child.Transform.EulerAngles = new(90, 0, 0);
    }

    protected override void OnLateUpdate()
    {
        if (childCamera == null || m_projectCom == null) return;
        float aspect = (float)Screen.Width / Math.Max(Screen.Height, 1);
        if (m_shadowmap == null || m_projectCom.Aspect != aspect)
        {
            m_projectCom.Aspect = aspect;
            CreateShadowMap(childCamera, aspect);
        }
        childCamera.DistancesFrom = ImageEffectManager.GetMainCamera();
        OrientToEncloseTarget(childCamera, m_projectCom);
    }

    protected override void OnDisabled()
    {
        if (childCamera != null)
        {
            childCamera.Enabled = false;
            childCamera.Target = null;
            Drawing.Target = null;
        }
        m_ProjectorMaterial?.Set(shadowMapId, Texture.Black);
        m_shadowmap?.Return();
        m_shadowmap = null;
        m_targetModel = null;
    }

    /// <summary>The camera runs only while it has the shadow map: without a target it would draw into the window.</summary>
    Camera AddCamera(GameObject child)
    {
        var camera = child.Add<Camera>();
        camera.Enabled = false;
        camera.Depth = CommonConst.MainCameraDepth - 1;   // the map shows this frame's poses
        camera.Background = new(0, 0, 0, 0);
        camera.LayerMask = m_cameraCullingLayer;
        camera.Orthographic = true;
        camera.Replacement = Shader.Find("J/ModelEffect/RawModel");
        return camera;
    }

    void CreateShadowMap(Camera camera, float aspect)
    {
        int width = Math.Clamp(m_textureSize, 1, Image.MaxSide);
        int height = Math.Clamp((int)(width / aspect), 1, Image.MaxSide);
        var format = SystemInfo.SupportsRendering(TextureFormat.Rgb565) ? TextureFormat.Rgb565 : TextureFormat.Rgba32;
        m_shadowmap?.Return();
        m_shadowmap = RenderTexture.Borrow(width, height, format, depthBits: 0, samples: 2);
        camera.Target = m_shadowmap;
        camera.Enabled = true;
        m_ProjectorMaterial?.Set(shadowMapId, m_shadowmap);
    }

    void OrientToEncloseTarget(Camera camera, Projector projector)
    {
        if (m_targetModel is null || ImageEffectManager.GetMainCamera()?.Viewpoint is not { } eye) return;
        camera.Transform.Position = eye.Transform.Position;
        camera.OrthographicSize = projector.OrthographicSize = eye.OrthographicSize;
    }

    void ApplyFalloff()
    {
        m_fadeoutTexture = m_fadeoutTexture.OrNull() ?? SyncResLoader.LoadTexture(FadeoutPath);
        m_fadeoutTexture?.Wrap = WrapMode.Clamp;
        m_ProjectorMaterial?.Set(falloffId, m_fadeoutTexture);
    }

    void ApplyOffset(Material material)
    {
        material.Set(offsetXId, m_UVOffset.X);
        material.Set(offsetYId, m_UVOffset.Y);
    }
}
