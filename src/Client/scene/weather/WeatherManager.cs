using System.Numerics;
using Client.Core;
using Client.Render;
using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>
/// What rain and snow share. The falling meshes are far from the scene, where a camera of their own draws them over the
/// main camera's image; that camera copies the main camera's horizontal movement. Settings last for the whole run. The
/// camera and the sound callbacks end with the weather.
/// </summary>
public abstract partial class WeatherManager : ScriptBehaviour
{
    /// <summary>Right above the game's camera and its plane shadows, which still need the depth buffer that this camera clears.</summary>
    const float CameraDepth = 1.001f;

    internal enum RunState { None = 0, Load = 2, Update = 3, Release = 4 }

    /// <summary>The bundle that is loading, or that could not be downloaded and will be loaded again. The state is None meanwhile.</summary>
    BundleRequest? pendingLoad;
    Camera? m_mainCam;
    Camera? weatherCamera;
    Vector3 m_lastMainCamPos;
    /// <summary>From where the player saw in the last frame: the main camera, or that of a story's shot.</summary>
    Camera? lastViewpoint;

    internal RunState m_state { get; private set; }

    private protected abstract FallingGroups Falling { get; }
    private protected abstract GroundPieces Ground { get; }
    private protected abstract WindInfo Wind { get; }

    /// <summary>Called without arguments at each gust, until the weather ends. It can be registered before the weather begins.</summary>
    public void RegisterWindSoundFunc(LuaFunction? windfunc) => LuaScriptMgr.Replace(ref Wind.playSound, windfunc);

    /// <summary>Takes the meshes and textures out of the bundle.</summary>
    private protected abstract void InitInfo(WWWLoader loader, Transform mainCamera);

    private protected static T FindOrCreate<T>(ref GameObject? host, string name) where T : WeatherManager, new()
    {
        if (host == null) host = new GameObject(name) { KeptAcrossScenes = true };
        return host.GetOrAdd<T>();
    }

    /// <summary>Does nothing while the weather is running or ending. If two bundles are requested, the later one wins.</summary>
    private protected void Open(string bundlePath, string batchName)
    {
        if (m_state != RunState.None) return;
        CancelLoad();
        string path = Locations.WithoutSlash(bundlePath);
        pendingLoad = SceneBundles.Request(batchName, path, AssetPRI.DownloadPRI_Common, loader =>
        {
            var load = pendingLoad;
            bool comesLater = loader is null && SceneBundles.TryRequestLater(this, path, () => Open(path, batchName), () => pendingLoad == load);
            if (!comesLater) Begin(loader);
        });
    }

    /// <summary>Drops or flakes in the air finish their fall.</summary>
    private protected void Close()
    {
        CancelLoad();   // whatever the state, which is None while the bundle loads
        m_state = RunState.Release;
    }

    /// <summary>Ends the weather at once.</summary>
    private protected virtual void DestroyAllObject()
    {
        CancelLoad();
        Falling.Destroy();
        Ground.Destroy();
        DestroyNow(weatherCamera.OrNull()?.GameObject);
        weatherCamera = null;
        m_mainCam = null;
        LuaScriptMgr.SafeRelease(ref Wind.playSound);
        m_state = RunState.None;
    }

    /// <summary>A camera that exists already stays as it is.</summary>
    private protected void CreateCamera(string name, float fieldOfView, float near, float far, Vector3 position, Vector3 eulerAngles)
    {
        if (weatherCamera != null) return;
        var camera = new GameObject(name).Add<Camera>();
        camera.Clear = ClearMode.Depth;
        camera.FieldOfView = fieldOfView;
        camera.Near = near;
        camera.Far = far;
        camera.Depth = CameraDepth;
        camera.LayerMask = Layers.Mask(PieceSet.LayerName);
        camera.Transform.Position = position;
        camera.Transform.EulerAngles = eulerAngles;
        weatherCamera = camera;
    }

    void CancelLoad()
    {
        pendingLoad?.Dispose();
        pendingLoad = null;
    }

    void Begin(WWWLoader? loader)
    {
        pendingLoad = null;
        if (loader is null) return;
        if (ImageEffectManager.GetMainCamera().OrNull() is not { } mainCamera)
        {
            DestroyAllObject();
            return;
        }
        m_mainCam = mainCamera;
        lastViewpoint = mainCamera.Viewpoint;
        m_lastMainCamPos = lastViewpoint.Transform.Position;
        Wind.Reset();
        InitInfo(loader, mainCamera.Transform);
        m_state = RunState.Load;
    }

    protected override void OnUpdate()
    {
        if (m_state == RunState.None) return;
        if (m_state == RunState.Release) Release(Time.Delta);
        else if (m_mainCam == null || weatherCamera == null) DestroyAllObject();
        else if (m_state == RunState.Load) Load();
        else ForUpdate(Time.Delta);
    }

    /// <summary>The weather stays inside the scene's picture. All cuts of this frame have been made by now.</summary>
    protected override void OnLateUpdate()
    {
        if (m_mainCam != null) weatherCamera.OrNull()?.Viewport = m_mainCam.Viewpoint.Viewport;
    }

    protected override void OnDestroyed() => DestroyAllObject();

    void Load()
    {
        Falling.Create(Transform, weatherCamera!.Transform.Position);
        Ground.Create(Transform, m_mainCam!.Viewpoint.Transform.Position);
        m_state = RunState.Update;
    }

    /// <summary>The wind comes last: its sound callback may end the weather.</summary>
    private protected virtual void ForUpdate(float deltaTime)
    {
        var viewpoint = m_mainCam!.Viewpoint;
        var mainCamera = viewpoint.Transform.Position;
        var eye = weatherCamera!.Transform;
        // After a cut the rain goes on where it was: the camera would leave the drops in the air behind.
        bool isCut = !ReferenceEquals(viewpoint, lastViewpoint);
        if (!isCut) eye.Position += (mainCamera - m_lastMainCamPos) with { Y = 0 };
        m_lastMainCamPos = mainCamera;
        lastViewpoint = viewpoint;

        Falling.Update(eye.Position, Wind.curSpeed, deltaTime);
        if (Falling.HasLanded) Ground.Show();
        Ground.Update(mainCamera, deltaTime);
        Wind.TryChangeWindSpeed(deltaTime);
    }

    private protected virtual void Release(float deltaTime)
    {
        if (Falling.IsEmpty)
        {
            DestroyAllObject();
            return;
        }
        Falling.Release(Wind.curSpeed, deltaTime);
        Ground.Release(deltaTime);
    }
}
