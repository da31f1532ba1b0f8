using System.Numerics;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// The directional light of the models that the UI shows, with a shadow map of the listed objects. It only publishes shader globals, which
/// "J/Character/UILit" reads: give the models that shader with <see cref="ModelData.ChangeMaterialShader"/>. Use <see cref="instance"/>: a
/// light that is added to a hidden object cannot be used before that is shown.
/// </summary>
public sealed partial class ModelLight : ScriptBehaviour
{
    const int MaxMapSize = 8192;
    const string ShadowOn = "_JMODELSHADOW", ShadowOff = "_JMODELSHADOW_OFF";
    static readonly PropertyId directionId = "_JLightDir", colorId = "_JLightColor";
    static readonly PropertyId shadowMapId = "_GlobalUIModelDepthTex", shadowMatrixId = "_GlobalUIModelLightTrans";
    /// <summary>Maps x and y from clip space to texture coordinates.</summary>
    static readonly Matrix4x4 m_matrixPosToUV = Matrix4x4.CreateScale(0.5f, 0.5f, 1) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0);

    static ModelLight? s_instance;

    public Color color = Color.White;
    public float Intensity = 1;
    /// <summary>A change takes effect in the next update.</summary>
    public bool shadow = true;
    /// <summary>The shadow map.</summary>
    public RenderTexture? renderTexture;
    /// <summary>The model that the light follows.</summary>
    public Transform? mainRoleTrans;
    /// <summary>The light's own transform, unless a script sets another.</summary>
    public Transform? m_cacheTramsform;
    /// <summary>From the followed model's position to the point that the light aims at.</summary>
    public Vector3 offset = new(0, 2, 0);
    /// <summary>The light's distance from that point.</summary>
    public float shadowHeight = 3;
    /// <summary>The objects whose skinned renderers cast the shadow.</summary>
    public List<GameObject?>? objList = [];

    readonly CommandBuffer m_commandBuffer = new();
    /// <summary>The material copies that the command buffer draws with.</summary>
    readonly List<Material> depthMaterials = [];
    Camera m_shadowMapCamera = null!;
    Shader? m_ShadowShader;
    int m_mapLevel = 1024;
    bool cameraWanted = true;

    // What was published last.
    Vector3? lastLocalEulerAngles;
    Color? lastLight;
    bool lastShadow = true;

    /// <summary>The first use creates it. It stays when the scene changes.</summary>
    public static ModelLight instance => s_instance = s_instance.OrNull() ?? new GameObject("ModelLight") { KeptAcrossScenes = true }.Add<ModelLight>();

    /// <summary>The shadow map's width and height in pixels. Setting it creates the map.</summary>
    public int mapLevel
    {
        get => m_mapLevel;
        set
        {
            m_mapLevel = value;
            ChangeShadowMapQuality(value);
        }
    }

    Shader? shadowShader => m_ShadowShader = m_ShadowShader.OrNull() ?? ShaderManager.Instance.FindShader("Hidden/J/DepthCapture");
    Transform LightTransform => m_cacheTramsform.OrNull() ?? Transform;

    protected override void OnCreated() => Init();

    /// <summary>Gives the light its initial transform and projection, and publishes an empty shadow.</summary>
    public void Init()
    {
        Shader.Globals.Set(shadowMapId, Texture.Clear);
        Shader.Globals.Set(shadowMatrixId, default(Matrix4x4));
        if (lastShadow) Shader.GlobalKeywords.Add(ShadowOn);

        m_cacheTramsform = Transform;
        Transform.Position = new(0, -800, 100);
        Transform.LocalEulerAngles = new(0, -180, 0);

        var camera = m_shadowMapCamera = GameObject.GetOrAdd<Camera>();
        camera.Clear = ClearMode.Color;
        camera.Background = Color.Black;
        camera.Orthographic = true;
        camera.OrthographicSize = 2;
        camera.Far = 8;
        camera.LayerMask = 0;
        camera.Depth = -8;
        camera.Hdr = false;
        camera.Samples = 1;
        camera.Replacement = shadowShader;
        RunCamera(cameraWanted);
    }

    /// <summary>Begins to draw the shadow. After <see cref="Disable"/>, it stays off until <see cref="shadow"/> is set.</summary>
    public void Enable()
    {
        Enabled = true;
        CreateRenderTexture(m_mapLevel);
        RunCamera(true);
        m_shadowMapCamera.OrthographicSize = 4;
        m_shadowMapCamera.Far = 10;
    }

    /// <summary>Ends the shadow. The light stays as it is, and changes of its colour or direction wait for <see cref="Enable"/>.</summary>
    public void Disable()
    {
        Shader.GlobalKeywords.Remove(ShadowOn);
        shadow = lastShadow = false;
        RunCamera(false);
        Enabled = false;
    }

    /// <param name="size">Half the height of the area that gets shadows, in units. <see cref="Enable"/> sets 4.</param>
    public void SetCameraOrthographicSize(float size) => m_shadowMapCamera.OrthographicSize = size;
    /// <summary>The direction in which the light shines.</summary>
    public void SetForward(float x, float y, float z) => LightTransform.Forward = new(x, y, z);

    /// <summary>Follows the model, which then also casts the shadow.</summary>
    /// <param name="tsf">From <see cref="ModelData.GetTransform"/>.</param>
    public void SetMainRoleTsf(Transform? tsf)
    {
        mainRoleTrans = tsf;
        FollowMainRole();
        if (tsf != null) AddGameObject(tsf.GameObject);
    }

    // The shadow map

    /// <summary>Creates the shadow map unless there is one, and publishes it.</summary>
    /// <param name="level">Its width and height in pixels.</param>
    public void CreateRenderTexture(int level)
    {
        if (renderTexture == null)
        {
            int size = Math.Clamp(level, 1, MaxMapSize);
            m_shadowMapCamera.Target = renderTexture = new RenderTexture(size, size, depthBits: 16) { Name = "UIShadowMap" };
            RunCamera(cameraWanted);
        }
        Shader.Globals.Set(shadowMapId, renderTexture);
    }

    /// <summary>Frees the shadow map, until <see cref="Enable"/> or <see cref="mapLevel"/> creates another.</summary>
    public void TryDestroyRenderTexture()
    {
        if (renderTexture == null) return;
        m_shadowMapCamera.Target = null;
        RunCamera(cameraWanted);
        DestroyNow(renderTexture);
        renderTexture = null;
    }

    void ChangeShadowMapQuality(int level)
    {
        if (renderTexture != null && renderTexture.Width == level) return;
        TryDestroyRenderTexture();
        CreateRenderTexture(level);
    }

    /// <summary>Without a shadow map the camera stays off: it would draw into the window.</summary>
    void RunCamera(bool wanted)
    {
        cameraWanted = wanted;
        m_shadowMapCamera.Enabled = wanted && m_shadowMapCamera.Target != null;
    }

    // The casters

    /// <summary>
    /// Records the skinned renderers that the listed objects have now. Add an object again when they have changed. One that is hidden or whose
    /// model is destroyed still casts its shadow: remove it.
    /// </summary>
    public void AddGameObject(GameObject? obj)
    {
        objList ??= [];
        if (!objList.Contains(obj)) objList.Add(obj);
        ResetCommandBuffer();
    }

    public void RemoveGameObjectFromShadow(GameObject? obj)
    {
        objList?.Remove(obj);
        ResetCommandBuffer();
    }

    /// <summary>Nothing casts a shadow any more.</summary>
    public void Clear()
    {
        ClearCommands();
        objList?.Clear();
    }

    void ResetCommandBuffer()
    {
        ClearCommands();
        m_commandBuffer.ClearTarget(ClearMode.Depth, Color.Black);
        foreach (var obj in objList ?? [])
        {
            if (obj == null) continue;
            foreach (var skin in obj.GetAllInChildren<SkinnedMeshRenderer>()) RecordDraws(skin);
        }
        m_shadowMapCamera.AddCommands(CameraEvent.BeforeImageEffects, m_commandBuffer);
    }

    void RecordDraws(SkinnedMeshRenderer skin)
    {
        var materials = skin.SharedMaterials;
        for (int subMesh = 0; subMesh < materials.Length; subMesh++)
        {
            if (materials[subMesh].OrNull() is not { } material) continue;
            var copy = new Material(material) { Shader = shadowShader! };
            depthMaterials.Add(copy);
            m_commandBuffer.DrawRenderer(skin, copy, subMesh);
        }
    }

    void ClearCommands()
    {
        m_commandBuffer.Clear();
        m_shadowMapCamera.RemoveAllCommands();
        foreach (var material in depthMaterials) DestroyNow(material);
        depthMaterials.Clear();
    }

    // Each frame

    protected override void OnUpdate()
    {
        PublishLight();
        if (shadow != lastShadow) ApplyShadowSwitch();
        if (!shadow || !HasActiveCaster()) return;
        FollowMainRole();
        Shader.Globals.Set(shadowMatrixId, m_shadowMapCamera.View * m_shadowMapCamera.Projection * m_matrixPosToUV);
    }

    void PublishLight()
    {
        var angles = LightTransform.LocalEulerAngles;
        if (angles != lastLocalEulerAngles) Shader.Globals.Set(directionId, new Vector4(-LightTransform.Forward, 0));
        lastLocalEulerAngles = angles;

        var light = color * Intensity;
        if (light != lastLight) Shader.Globals.Set(colorId, light);
        lastLight = light;
    }

    void ApplyShadowSwitch()
    {
        lastShadow = shadow;
        Shader.GlobalKeywords.Add(shadow ? ShadowOn : ShadowOff);
        Shader.GlobalKeywords.Remove(shadow ? ShadowOff : ShadowOn);
        RunCamera(shadow);
    }

    bool HasActiveCaster() => objList is not null && objList.Exists(static obj => obj != null && obj.ActiveInHierarchy);

    void FollowMainRole()
    {
        if (mainRoleTrans != null) LightTransform.Position = mainRoleTrans.Position + offset - LightTransform.Forward * shadowHeight;
    }

    protected override void OnDestroyed()
    {
        ClearCommands();
        TryDestroyRenderTexture();
    }
}
