using System.Numerics;
using Client.Core;
using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>Rain over the scene, with splashes, gusts of wind, lightning and a wet floor on 2D maps.</summary>
public sealed partial class RainManager : WeatherManager
{
    const float RAIN_OFFSET = 24;
    static readonly Vector3 RAIN_CAMERA_POS = new(-3000, 0, 0);
    static GameObject? GlobaRainManagerObject;

    readonly LightInfo m_light = new();
    readonly TileMapInfo m_tileMap = new();

    private protected override FallingGroups Falling { get; } = new()
    {
        GroupName = "RainGroup", PieceName = "rain", Offset = RAIN_OFFSET, speed = 40, startHeight = 30, hideHeight = -15,
    };
    private protected override GroundPieces Ground { get; } = new() { PieceName = "splash", Stagger = 0.7f, intervalChangeMesh = 1 };
    private protected override WindInfo Wind { get; } = new(weakenRate: 0.2f);

    public static RainManager GetInstance() => FindOrCreate<RainManager>(ref GlobaRainManagerObject, "GlobaRainManagerObject");

    /// <summary>
    /// Loads the bundle and begins to rain, over the main camera's image, until <see cref="CloseRain"/> or the next change of scene. Ignored
    /// while it rains or the rain is ending. While a script has disabled the main camera, the rain is still seen: disable the camera of the object
    /// "RainCamera" too.
    /// </summary>
    /// <param name="bundlePath">Below the bundle folder, such as "weather/rain.ebon3d".</param>
    public void OpenRain(string bundlePath)
    {
        JLog.Log("OpenRain");
        Open(bundlePath, "rainObject");
    }

    /// <summary>
    /// The drops in the air finish their fall, and <see cref="OpenRain"/> is ignored until the last one has landed. Even without rain, that takes
    /// a frame. After <see cref="ForceCloseRain"/> it can rain again at once.
    /// </summary>
    public void CloseRain()
    {
        JLog.Log("ColseRain");
        Close();
    }

    /// <summary>Ends the rain at once, with its camera and its sound functions.</summary>
    public static void ForceCloseRain() => GlobaRainManagerObject.OrNull()?.Get<RainManager>()?.DestroyAllObject();

    /// <summary>Replaces the default camera for the next rain, which is 30, 5, 50, 0, 30, 0, 0. Ignored while there is a rain camera.</summary>
    /// <param name="fieldOfView">Degrees.</param>
    /// <param name="height">Above its usual place.</param>
    /// <param name="rotationX">Degrees; more looks further down.</param>
    public void CreateRainCamera(float fieldOfView, float nearClipPlane, float farClipPlane, float height, float rotationX, float rotationY, float rotationZ) =>
        CreateCamera("RainCamera", fieldOfView, nearClipPlane, farClipPlane, RAIN_CAMERA_POS + Vector3.UnitY * height, new(rotationX, rotationY, rotationZ));

    /// <param name="groupChildCount">How dense the next rain is; 2 at first.</param>
    /// <param name="speed">Units per second; 40 at first.</param>
    public void SetRainArg(int groupChildCount, float speed) => Falling.Set(groupChildCount, speed);
    /// <param name="open">Whether the next rain splashes on the ground, as it does at first.</param>
    /// <param name="splash_count">How many groups of splashes there are; 4 at first.</param>
    public void SetSplashArg(bool open, int splash_count) => Ground.Set(open, splash_count);

    /// <summary>Gusts that tilt the rain, on at first.</summary>
    /// <param name="open">With false, the rain keeps its present tilt.</param>
    /// <param name="begin_speed">Units per second after a gust; 0 at first.</param>
    /// <param name="max_speed">Units per second in a gust; 6 at first. Keep it well below the speed of the fall.</param>
    /// <param name="intervalTime">Seconds between two gusts; 15 at first.</param>
    /// <param name="totalExistTime">Seconds for which a gust holds; 5 at first.</param>
    public void SetWindArg(bool open, float begin_speed, float max_speed, float intervalTime, float totalExistTime) =>
        Wind.Set(open, begin_speed, max_speed, intervalTime, totalExistTime);

    /// <summary>Lightning, on at first. In a 3D scene the script places the bolt at each strike: it is the child "light" of the main camera.</summary>
    /// <param name="intervalTime">Seconds between two strikes; 20 at first.</param>
    /// <param name="intensity">The brightness of the flash; 2 at first.</param>
    /// <param name="existTotalTime">Seconds of a flash; 1 at first.</param>
    public void SetLightScreenArg(bool open, float intervalTime, float intensity, float existTotalTime)
    {
        m_light.open = open;
        m_light.intervalTime = intervalTime;
        m_light.intensity = intensity;
        m_light.existTotalTime = existTotalTime;
    }

    /// <summary>The floor of a 2D map, which rain wets within 500 frames unless this is switched off.</summary>
    /// <param name="maxWaterStrength">How far the water shifts the image; 0.15 at first.</param>
    /// <param name="colorIntensity">The brightness of the wet floor, for the next rain; 0.9 at first.</param>
    public void SetFloorWaterStrengthArg(bool open, float maxWaterStrength, float colorIntensity)
    {
        m_tileMap.open = open;
        m_tileMap.maxWaterStrength = maxWaterStrength;
        m_tileMap.colorIntensity = colorIntensity;
        if (!open) m_tileMap.RecoverShader();
    }

    /// <summary>Called without arguments at each strike, until the rain ends. It can be registered before the rain begins.</summary>
    public void RegisterLightSoundFunc(LuaFunction? lightfunc) => LuaScriptMgr.Replace(ref m_light.playSound, lightfunc);

    /// <summary>A map tile has become visible, whether it rains or not.</summary>
    internal void AddTileMapMat(string texName, Material mat) => m_tileMap.Add(texName, mat);
    internal void RemoveTileMapMat(string texName) => m_tileMap.Remove(texName);

    /// <summary>Ends the rain and forgets the old scene's tiles.</summary>
    internal void ChangeSceneToClear()
    {
        DestroyAllObject();
        m_tileMap.Clear();
    }

    private protected override void InitInfo(WWWLoader loader, Transform mainCamera)
    {
        Falling.SetPieces(new(loader, "rain", "J/Scene/Rain"));
        Ground.SetPieces(new(loader, "splash", "J/Scene/SceneRainSplash"));
        m_light.Begin(mainCamera, loader.Load("light", typeof(Texture)) as Texture);
        m_tileMap.Begin(loader.Load("water_normal", typeof(Texture)) as Texture);
        CreateRainCamera(fieldOfView: 30, nearClipPlane: 5, farClipPlane: 50, height: 0, rotationX: 30, rotationY: 0, rotationZ: 0);
    }

    private protected override void ForUpdate(float deltaTime)
    {
        m_tileMap.TryChangeTileMap();
        base.ForUpdate(deltaTime);
        if (m_state == RunState.Update) m_light.TryLightScreen(deltaTime);
    }

    private protected override void Release(float deltaTime)
    {
        m_tileMap.Dry();
        base.Release(deltaTime);
    }

    private protected override void DestroyAllObject()
    {
        base.DestroyAllObject();
        m_light.End();
        m_tileMap.End();
    }
}
