using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>
/// Switches between the game's camera and the cameras of shots. The game's camera stays enabled, since scripts and
/// managers look for it, but is not drawn while a shot covers the screen.
/// </summary>
sealed class ShotCameras
{
    const int AllLayers = -1;

    readonly record struct Settings(Camera Camera, bool Active, bool Enabled, int LayerMask, float Depth, Color Background);

    /// <summary>The cameras of the present shots of all stories.</summary>
    static readonly List<Camera> shown = [];

    /// <summary>The shot's camera as it was before the cut.</summary>
    Settings? shot;
    Camera? covered;

    /// <summary>What is drawn over the game must have a greater depth to be seen in the shots as well.</summary>
    public static float TopDepth
    {
        get
        {
            float top = float.MinValue;
            foreach (var camera in shown)
                if (camera != null) top = MathF.Max(top, camera.Depth);
            return top;
        }
    }

    /// <param name="camera">Null for the game's own.</param>
    public void CutTo(Camera? camera)
    {
        EndShot();
        var main = Camera.Main;
        if (camera is null || camera == main) return;
        shot = new(camera, camera.GameObject.Active, camera.Enabled, camera.LayerMask, camera.Depth, camera.Background);
        camera.GameObject.Active = true;
        camera.Enabled = true;
        if (main is not null) InheritSettings(camera, main);
        shown.Add(camera);
    }

    /// <summary>Copies from the game's camera the settings that the shot's camera does not set itself.</summary>
    void InheritSettings(Camera camera, Camera main)
    {
        if (camera.LayerMask == AllLayers) camera.LayerMask = main.LayerMask;
        if (camera.Background == default) camera.Background = main.Background;
        float gameDepth = MathF.Max(main.Depth, CommonConst.PlaneShadowCameraDepth);
        if (camera.Depth <= gameDepth) camera.Depth = gameDepth + 1;

        bool coversScreen = camera.Running && camera.Clear == ClearMode.Color && camera.Target == null && camera.Viewport == new Vector4(0, 0, 1, 1);
        if (!coversScreen) return;
        covered = main;
        main.Covered = true;
    }

    void EndShot()
    {
        covered?.Covered = false;
        covered = null;
        if (shot is not { Camera: var camera } before) return;
        shot = null;
        shown.Remove(camera);
        if (camera == null) return;
        camera.LayerMask = before.LayerMask;
        camera.Depth = before.Depth;
        camera.Background = before.Background;
        camera.Enabled = before.Enabled;
        camera.GameObject.Active = before.Active;
    }
}
