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

    /// <summary>Loads the bundle and begins to snow. Ignored while it snows or the snow is ending.</summary>
    public void OpenSnow(string bundlePath)
    {
        JLog.Log("OpenSnow");
        Open(bundlePath, "snowObject");
    }

    /// <summary>The flakes in the air finish their fall.</summary>
    public void CloseSnow()
    {
        JLog.Log("ColseSnow");
        Close();
    }

    public static void ForceCloseSnow() => GlobaSnowManagerObject.OrNull()?.Get<SnowManager>()?.DestroyAllObject();

    /// <summary>Ignored while there is a snow camera.</summary>
    public void CreateSnowCamera(float fieldOfView, float nearClipPlane, float farClipPlane, float height, float rotationX, float rotationY, float rotationZ) =>
        CreateCamera("SnowCamera", fieldOfView, nearClipPlane, farClipPlane, SNOW_CAMERA_POS + Vector3.UnitY * height, new(rotationX, rotationY, rotationZ));

    public void SetSnowArg(int groupChildCount, float speed) => Falling.Set(groupChildCount, speed);
    public void SetGroundSnowArg(bool open, int groundSnow_count) => Ground.Set(open, groundSnow_count);

    /// <summary>After each gust the wind falls back to 0.</summary>
    public void SetWindArg(bool open, float max_speed, float intervalTime, float totalExistTime) =>
        Wind.Set(open, beginSpeed: 0, max_speed, intervalTime, totalExistTime);

    private protected override void InitInfo(WWWLoader loader, Transform mainCamera)
    {
        Falling.SetPieces(new(loader, "snow", "J/Scene/Rain"));
        Ground.SetPieces(new(loader, "snowlie", "J/Scene/SnowLie"));
    }
}
