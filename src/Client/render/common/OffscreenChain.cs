using System.Numerics;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Runs the effects that redirect a camera into a texture and then draw that texture on a mesh. A camera has only one target, so such
/// effects do not set it themselves: they register here for one render, and each draws into the texture of the next. Afterwards the
/// camera has its own target back and no texture stays borrowed.
/// </summary>
sealed partial class OffscreenChain : ScriptBehaviour
{
    readonly record struct Stage(RenderTexture Source, Material Material, Mesh Mesh);

    readonly List<Stage> stages = [];
    Camera? camera;
    RenderTexture? finalTarget;
    bool suspendedPlaneShadows;

    /// <summary>Registers an effect for the render that is about to begin. Call it from <c>OnBeforeRender</c>.</summary>
    /// <param name="material">Its pass 0 draws the mesh, with the camera's image as its main texture.</param>
    /// <param name="divider">How many times smaller than the screen the texture is. At full size it is point-filtered.</param>
    public static void Add(Camera camera, Material material, Mesh mesh, float divider)
    {
        var chain = camera.GameObject.GetOrAdd<OffscreenChain>();
        if (chain.stages.Count == 0) chain.Redirect(camera, material, mesh, divider);
        else chain.stages.Add(new(chain.Borrow(divider, depthBits: 0), material, mesh));
    }

    /// <summary>Lets the plane-shadow camera, which the chain renders on request, render by itself again.</summary>
    public static void ResumePlaneShadows() => CharacterPlaneShadow.PlaneShadowCam?.Enabled = true;

    /// <summary>Only the scene's texture holds its depth. Drawn later into the window, the shadows would cover the figures.</summary>
    bool DrawsPlaneShadows => CharacterPlaneShadow.GetOpenPlaneShadow() && camera == ImageEffectManager.GetMainCamera();

    void Redirect(Camera sceneCamera, Material material, Mesh mesh, float divider)
    {
        camera = sceneCamera;
        finalTarget = camera.Target.OrNull();
        // Plane shadows need the stencil buffer that comes with 24 bits.
        var scene = Borrow(divider, DrawsPlaneShadows ? 24 : 16);
        stages.Add(new(scene, material, mesh));
        camera.Target = scene;

        bool cameraCoversIt = camera.Clear == ClearMode.Color && camera.Viewport == new Vector4(0, 0, 1, 1);
        if (!cameraCoversIt) Drawing.CopyTarget(finalTarget, scene);
    }

    RenderTexture Borrow(float divider, int depthBits)
    {
        if (!(divider > 0)) divider = 1;
        int width = (int)((finalTarget?.Width ?? Screen.Width) / divider);
        int height = (int)((finalTarget?.Height ?? Screen.Height) / divider);
        var texture = RenderTexture.Borrow(Math.Clamp(width, 1, Image.MaxSide), Math.Clamp(height, 1, Image.MaxSide), depthBits: depthBits);
        if (divider <= 1.01f) texture.Filter = FilterMode.Point;
        return texture;
    }

    /// <summary>The shadow camera is only suspended again if an effect registers in this frame, too.</summary>
    protected override void OnLateUpdate()
    {
        if (suspendedPlaneShadows) ResumePlaneShadows();
        suspendedPlaneShadows = false;
    }

    /// <summary>Cleans up after a render that did not reach its end.</summary>
    protected override void OnBeforeCulling() => Release();

    protected override void OnDisabled()
    {
        Release();
        OnLateUpdate();
    }

    protected override void OnAfterRender()
    {
        if (stages.Count == 0) return;
        try { DrawStages(); }
        finally { Release(); }
    }

    void DrawStages()
    {
        if (DrawsPlaneShadows)
        {
            suspendedPlaneShadows = CharacterPlaneShadow.OpenHandlePostEffect;
            CharacterPlaneShadow.HandlePlaneShadowCamForPostEffect(stages[0].Source);
        }
        for (int i = 0; i < stages.Count; i++)
        {
            var stage = stages[i];
            Drawing.Target = i + 1 < stages.Count ? stages[i + 1].Source : finalTarget;
            stage.Material.MainTexture = stage.Source;
            Drawing.DrawMesh(stage.Mesh, Matrix4x4.Identity, stage.Material, pass: 0);
        }
    }

    void Release()
    {
        if (stages.Count == 0) return;
        camera!.Target = finalTarget;
        finalTarget = null;
        foreach (var stage in stages) stage.Source.Return();
        stages.Clear();
    }
}
