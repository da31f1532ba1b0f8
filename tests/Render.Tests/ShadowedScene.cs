using Client.Core;
using Client.Render;
using EbonEngine;
using Pictures;

namespace Render.Tests;

/// <summary>A bright figure on a floor, in front of its own plane shadow, and a new main camera that looks at it.</summary>
sealed class ShadowedScene : IShadowCaster, IDisposable
{
    readonly EffectStage stage;
    readonly GameObject floor = Props.Add(Mesh.CreatePlane(), Props.Paint("Unlit", new(0.3f, 0.45f, 0.4f)), default);

    public ShadowedScene(EffectStage stage)
    {
        this.stage = stage;
        Props.Add(Mesh.CreateCube(), Props.Paint("Unlit", new(1, 0.9f, 0.6f)), new(0, 1, -2), new(1, 2, 1)).Layer = CommonConst.PlayerLayer;
        NewCamera();
        SetShadows(true);
    }

    public GameObject GetRootObj() => floor;

    /// <summary>Destroys the main camera with all its effects, and the shadow camera that copied it.</summary>
    public void NewCamera()
    {
        Dispose();
        EngineObject.DestroyNow(stage.Host);
        stage.Camera = Props.AddCamera(new(0, 4, -6), new(35, 0, 0), new(0.1f, 0.2f, 0.4f));
        stage.Camera.Samples = 1;
        stage.Camera.Near = 1;
        stage.Camera.Far = 20;
    }

    public void SetShadows(bool on) =>
        CharacterPlaneShadow.CreatePlaneShadow().OpenPlaneShadow(on, new(0, 0, 0, 0.7f), new(0.4f, -1, 0.8f, 0), 1 << CommonConst.PlayerLayer, this);

    public void Dispose() => EngineObject.DestroyNow(CharacterPlaneShadow.CreatePlaneShadow().GameObject);
}
