using System.Numerics;
using Client.Core;
using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>Falling and lying snow, with gusts of wind. It has no default camera: each snowfall needs <see cref="CreateSnowCamera"/>.</summary>
public sealed partial class SnowManager : WeatherManager
{
    const float SNOW_OFFSET = 35;
    static readonly Vector3 SNOW_CAMERA_POS = new(-4000, 0, 0);
    static GameObject? GlobaSnowManagerObject;

    private protected override FallingGroups Falling { get; } = new()
    {
        GroupName = "SnowGroup", PieceName = "snow", Offset = SNOW_OFFSET, speed = 10, startHeight = 15, hideHeight = -20,
    };
    private protected override GroundPieces Ground { get; } = new() { PieceName = "groundSnow", Stagger = 1, intervalChangeMesh = 10 };
    private protected override WindInfo Wind { get; } = new(weakenRate: 0.1f);

    public static SnowManager GetInstance() => FindOrCreate<SnowManager>(ref GlobaSnowManagerObject, "GlobaSnowManagerObject");

    /// <summary>
    /// Loads the bundle and begins to snow, over the main camera's image, until <see cref="CloseSnow"/> or the next change of scene. It needs
    /// <see cref="CreateSnowCamera"/> each time. Ignored while it snows or the snow is ending. As with
    /// <see cref="RainManager.OpenRain"/>, the object "SnowCamera" has a camera of its own.
    /// </summary>
    /// <param name="bundlePath">Below the bundle folder, such as "weather/snow.ebon3d".</param>
    public void OpenSnow(string bundlePath)
    {
        JLog.Log("OpenSnow");
        Open(bundlePath, "snowObject");
    }

    /// <summary>
    /// The flakes in the air finish their fall, and <see cref="OpenSnow"/> is ignored until the last one has landed. Even without snow, that takes
    /// a frame. After <see cref="ForceCloseSnow"/> it can snow again at once.
    /// </summary>
    public void CloseSnow()
    {
        JLog.Log("ColseSnow");
        Close();
    }

    /// <summary>Ends the snow at once, with its camera and its sound functions.</summary>
    public static void ForceCloseSnow() => GlobaSnowManagerObject.OrNull()?.Get<SnowManager>()?.DestroyAllObject();

    /// <summary>For the next snow, such as with 30, 5, 60, 0, 0, 0, 0. Ignored while there is a snow camera.</summary>
    /// <param name="fieldOfView">Degrees.</param>
    /// <param name="height">Above its usual place.</param>
    /// <param name="rotationX">Degrees; more looks further down.</param>
    public void CreateSnowCamera(float fieldOfView, float nearClipPlane, float farClipPlane, float height, float rotationX, float rotationY, float rotationZ) =>
        CreateCamera("SnowCamera", fieldOfView, nearClipPlane, farClipPlane, SNOW_CAMERA_POS + Vector3.UnitY * height, new(rotationX, rotationY, rotationZ));

    /// <param name="groupChildCount">How dense the next snow is; 2 at first.</param>
    /// <param name="speed">Units per second; 10 at first.</param>
    public void SetSnowArg(int groupChildCount, float speed) => Falling.Set(groupChildCount, speed);
    /// <param name="open">Whether the next snow also lies on the ground, as it does at first.</param>
    /// <param name="groundSnow_count">How many patches of it there are; 4 at first.</param>
    public void SetGroundSnowArg(bool open, int groundSnow_count) => Ground.Set(open, groundSnow_count);

    /// <summary>Gusts that tilt the snow, on at first. After each the wind falls back to 0.</summary>
    /// <param name="open">With false, the snow keeps its present tilt.</param>
    /// <param name="max_speed">Units per second in a gust; 6 at first. Keep it below the speed of the fall.</param>
    /// <param name="intervalTime">Seconds between two gusts; 15 at first.</param>
    /// <param name="totalExistTime">Seconds for which a gust holds; 5 at first.</param>
    public void SetWindArg(bool open, float max_speed, float intervalTime, float totalExistTime) =>
        Wind.Set(open, beginSpeed: 0, max_speed, intervalTime, totalExistTime);

    private protected override void InitInfo(WWWLoader loader, Transform mainCamera)
    {
        Falling.SetPieces(new(loader, "snow", "J/Scene/Rain"));   // it draws flakes as well as drops
        Ground.SetPieces(new(loader, "snowlie", "J/Scene/SnowLie"));
    }
}
