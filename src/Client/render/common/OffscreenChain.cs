using System.Numerics;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Runs the effects that redirect a camera into a texture and then draw that texture on a mesh. A camera has only one
/// target, so such effects do not set it themselves: they enlist here for one render, and each draws into the texture
/// of the next. Afterwards the camera has its own target back and no texture stays borrowed.
/// </summary>
sealed partial class OffscreenChain : ScriptBehaviour
{
    readonly record struct Stage(RenderTexture Source, Material Material, Mesh Mesh, bool WithPlaneShadows);

    readonly List<Stage> stages = [];
    Camera? camera;
    RenderTexture? finalTarget;

    /// <summary>Enlists an effect for the render that is about to begin. Call it from <c>OnBeforeRender</c>.</summary>
    /// <param name="material">Its pass 0 draws the mesh, with the camera's image as its main texture.</param>
    /// <param name="divider">How many times smaller than the screen the texture is. At full size it is point-filtered.</param>
    /// <param name="withPlaneShadows">
    /// The plane shadows are rendered into the texture, which disables their camera until <see cref="ResumePlaneShadows"/>.
    /// </param>
    public static void Add(Camera camera, Material material, Mesh mesh, float divider, int depthBits, bool withPlaneShadows = false)
    {
        var chain = camera.GameObject.GetOrAdd<OffscreenChain>();
        if (chain.stages.Count == 0)
        {
            chain.camera = camera;
            chain.finalTarget = camera.Target.OrNull();
        }
        var stage = new Stage(chain.BorrowSource(divider, depthBits), material, mesh, withPlaneShadows);
        // Only the first texture holds the scene's depth, which the shadows need.
        chain.stages.Insert(withPlaneShadows ? 0 : chain.stages.Count, stage);
        camera.Target = chain.stages[0].Source;
    }

    /// <summary>Lets the plane-shadow camera render by itself again.</summary>
    public static void ResumePlaneShadows()
    {
        if (CharacterPlaneShadow.PlaneShadowCam.OrNull() is { } shadowCamera) shadowCamera.Enabled = true;
    }

    RenderTexture BorrowSource(float divider, int depthBits)
    {
        if (!(divider > 0)) divider = 1;
        int width = (int)((finalTarget?.Width ?? Screen.Width) / divider);
        int height = (int)((finalTarget?.Height ?? Screen.Height) / divider);
        var texture = RenderTexture.Borrow(Math.Clamp(width, 1, Image.MaxSide), Math.Clamp(height, 1, Image.MaxSide), depthBits: depthBits);
        if (divider <= 1.01f) texture.Filter = FilterMode.Point;

        bool cameraCoversIt = camera!.Clear == ClearMode.Color && camera.Viewport == new Vector4(0, 0, 1, 1);
        if (cameraCoversIt) return texture;
        Drawing.Target = texture;
        Drawing.Clear(ClearMode.Color, Color.Black);
        return texture;
    }

    /// <summary>Cleans up after a render that did not reach its end.</summary>
    protected override void OnBeforeCulling() => Release();
    protected override void OnDisabled() => Release();

    protected override void OnAfterRender()
    {
        if (stages.Count == 0) return;
        try { DrawStages(); }
        finally { Release(); }
    }

    void DrawStages()
    {
        if (stages[0].WithPlaneShadows) CharacterPlaneShadow.HandlePlaneShadowCamForPostEffect(stages[0].Source);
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
