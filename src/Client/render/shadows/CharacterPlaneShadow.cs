using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Flat character shadows. A second camera follows the scene camera and redraws the characters' layers right after it,
/// with a shader that flattens them onto the plane that the target model stands on. There is one per process.
/// </summary>
public sealed partial class CharacterPlaneShadow : ScriptBehaviour
{
    const string ShaderName = "J/ModelEffect/ScenePlaneShadow";

    static readonly PropertyId World2ReceiverId = "_World2Receiver", shadowColorId = "_ShadowColor", lightDirectionId = "_LightDirection";

    static GameObject? planeShadowObject;
    static bool EnabledShadow;

    /// <summary>The camera that draws the shadows.</summary>
    public static Camera? PlaneShadowCam { get => field.OrNull(); set; }
    /// <summary>Whether screen effects may render the shadow into their own texture.</summary>
    public static bool OpenHandlePostEffect = true;

    /// <summary>The normalised direction from the last <c>OpenPlaneShadow</c> call. Writing it does not move the shadows.</summary>
    public Vector4 mLightDir;
    internal Color mShadowColor;
    IShadowCaster? mTargetModeldata;
    /// <summary>The target's id when the shadows were opened. A pooled model may since have become another entity.</summary>
    int targetId;
    Camera? mFollowCam;

    Camera? FollowCamera => mFollowCam.OrNull() ?? ImageEffectManager.GetMainCamera();

    /// <summary>Makes it, or gives the one that exists. It shows nothing before <c>OpenPlaneShadow</c>.</summary>
    public static CharacterPlaneShadow CreatePlaneShadow()
    {
        if (planeShadowObject == null) planeShadowObject = new("planeShadowCamera") { KeptAcrossScenes = true };
        return planeShadowObject.GetOrAdd<CharacterPlaneShadow>();
    }

    /// <summary>The camera while it renders by itself; null while it is inactive or disabled.</summary>
    public static Camera? GetPlaneShadowCamera() => PlaneShadowCam is { Running: true } camera ? camera : null;

    public static bool GetOpenPlaneShadow() => EnabledShadow;

    /// <summary>
    /// Adds the shadows to a texture that the main camera has just rendered into. The shadow camera stays disabled
    /// afterwards: the effect enables it again when it ends.
    /// </summary>
    public static void HandlePlaneShadowCamForPostEffect(RenderTexture? tex)
    {
        if (!OpenHandlePostEffect || PlaneShadowCam is not { } camera) return;
        camera.Enabled = false;
        if (!camera.GameObject.ActiveInHierarchy) return;   // the shadow is switched off
        camera.Target = tex;
        try { camera.Render(); }
        finally { camera.Target = null; }
    }

    /// <summary>Adds the shadows to a picture that a camera has just rendered, if they follow that camera.</summary>
    internal static void DrawInto(RenderTexture picture, Camera scene)
    {
        if (GetPlaneShadowCamera() is not { } camera || planeShadowObject.OrNull()?.Get<CharacterPlaneShadow>()?.FollowCamera != scene) return;
        var target = camera.Target;
        camera.Target = picture;
        try { camera.Render(); }
        finally { camera.Target = target; }
    }

    /// <summary>
    /// False, and nothing changes, on a device without a stencil buffer. The shadows stay with their followCamera while that is on, and else
    /// return to the main camera.
    /// </summary>
    /// <param name="lightDir">Where the light shines to, such as 1, -2, 1, 0.</param>
    /// <param name="layer">The mask of the layers that cast shadows, such as 2 ^ 16 for NPCs.</param>
    /// <param name="model">The <c>ModelData</c> on whose ground all shadows lie.</param>
    public bool OpenPlaneShadow(bool enable, Color shadowColor, Vector4 lightDir, int layer, IShadowCaster? model) =>
        OpenPlaneShadow(enable, shadowColor, lightDir, layer, model, !enable || mFollowCam is { Running: true } ? mFollowCam : null);

    /// <param name="lightDir">Where the light shines to, such as 1, -2, 1, 0.</param>
    /// <param name="layer">The mask of the layers that cast shadows, such as 2 ^ 16 for NPCs.</param>
    /// <param name="model">The <c>ModelData</c> on whose ground all shadows lie.</param>
    /// <param name="followCamera">Null follows the main camera. The shadows are shown while it is on.</param>
    public bool OpenPlaneShadow(bool enable, Color shadowColor, Vector4 lightDir, int layer, IShadowCaster? model, Camera? followCamera)
    {
        mFollowCam = followCamera;
        if (!HardWareQuality.SupportStencilBuffer()) return false;
        EnabledShadow = enable;
        GameObject.Active = enable;
        if (!enable) return true;

        Enabled = true;
        mTargetModeldata = model;
        targetId = model?.GetId() ?? 0;
        mShadowColor = shadowColor;
        mLightDir = lightDir == Vector4.Zero ? lightDir : Vector4.Normalize(lightDir);
        Shader.Globals.Set(shadowColorId, mShadowColor);
        Shader.Globals.Set(lightDirectionId, mLightDir);
        CreateShadowCamera(layer);
        return true;
    }

    /// <summary>Destroys the object and its camera; <see cref="CreatePlaneShadow"/> then makes a new one.</summary>
    public void Clear()
    {
        mTargetModeldata = null;
        // A cleared component is destroyed at the end of the frame, when its successor may be open already.
        if (!ReferenceEquals(planeShadowObject, GameObject)) return;
        Destroy(PlaneShadowCam?.GameObject);
        Destroy(planeShadowObject);
        PlaneShadowCam = null;
        planeShadowObject = null;
        EnabledShadow = false;
    }

    protected override void OnDestroyed() => Clear();

    protected override void OnLateUpdate()
    {
        Follow();
        if (FollowCamera is { } follow) PlaneShadowCam?.Target = follow.Target;
    }

    /// <summary>A script may have moved the scene camera later in the frame, and the shadows would trail their figures.</summary>
    protected override void OnBeforeCulling() => Follow();

    void Follow()
    {
        if (!EnabledShadow) return;
        // Another camera may show something else while the scene's is off.
        PlaneShadowCam?.Skipped = FollowCamera is not { Running: true };
        if (FollowCamera is not { } follow) return;
        if (PlaneShadowCam is { } camera)
        {
            // The shadows share the scene's depth buffer, so they must also share its projection.
            camera.OwnProjection = follow.Projection;
            camera.Viewport = follow.Viewport;
            camera.DistancesFrom = follow;
        }
        Transform.Position = follow.Transform.Position;
        Transform.Rotation = follow.Transform.Rotation;
        // Without the target, the others' shadows stay on the plane on which it stood last.
        var target = mTargetModeldata?.GetId() == targetId ? mTargetModeldata.GetRootObj().OrNull() : null;
        if (target is { Transform: var root }) Shader.Globals.Set(World2ReceiverId, root.WorldToLocal);
    }

    void CreateShadowCamera(int layer)
    {
        if (PlaneShadowCam is { } existing)
        {
            existing.LayerMask = layer;
            return;
        }
        if (FollowCamera is not { } follow)
        {
            JLog.LogWarningOrError("Open scene plane shadow failed, main camera is null.");
            return;
        }
        if (ShaderManager.Instance.FindShader(ShaderName).OrNull() is not { Supported: true } shader)
        {
            JLog.LogWarningOrError("Open scene plane shadow failed, plane shadow shader is null !");
            return;
        }

        var camera = GameObject.GetOrAdd<Camera>();
        Transform.SetParent(follow.Transform.Parent);
        camera.CopyFrom(follow);
        camera.Depth = CommonConst.PlaneShadowCameraDepth;
        camera.Clear = ClearMode.Nothing;
        camera.LayerMask = layer;
        camera.Hdr = false;
        camera.Samples = 1;
        camera.Replacement = shader;
        camera.ReplacementTag = null;
        PlaneShadowCam = camera;
    }
}
