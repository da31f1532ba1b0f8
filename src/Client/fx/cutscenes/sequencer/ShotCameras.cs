using EbonEngine;

namespace Client.Cutscenes;

/// <summary>
/// Cuts between the game's view and those of a story's cameras. The player always looks through the game's camera, which shows the
/// view of the present shot.
/// </summary>
sealed class ShotCameras
{
    readonly record struct State(Camera Camera, bool Active, bool Enabled);

    /// <summary>The present shots of all stories; the last one is seen.</summary>
    static readonly List<Camera> shots = [];
    static Camera? gameCamera;

    /// <summary>The shot's camera as it was before the cut.</summary>
    State? shot;

    /// <param name="camera">Null for the game's own.</param>
    public void CutTo(Camera? camera)
    {
        EndShot();
        bool showsShot = gameCamera != null && gameCamera.Shot is not null;
        if (!showsShot) gameCamera = Camera.Main ?? GameObject.FindByTag("MainCamera")?.Get<Camera>(); // also a disabled one
        if (camera is not null && camera != gameCamera) Begin(camera);
        gameCamera.OrNull()?.Shot = shots.FindLast(static camera => camera != null);
    }

    /// <summary>Its object is active, for the effects on it. A camera that films for a texture is not what the player looks through.</summary>
    void Begin(Camera camera)
    {
        shot = new(camera, camera.GameObject.Active, camera.Enabled);
        bool filmsForTexture = camera.Target != null;
        if (!filmsForTexture) shots.Add(camera);
        camera.Enabled = filmsForTexture;   // any other need not render: the game's camera shows its view
        camera.GameObject.Active = true;
    }

    void EndShot()
    {
        if (shot is not { Camera: var camera } before) return;
        shot = null;
        shots.Remove(camera);
        if (camera == null) return;
        camera.Enabled = before.Enabled;
        camera.GameObject.Active = before.Active;
    }
}
