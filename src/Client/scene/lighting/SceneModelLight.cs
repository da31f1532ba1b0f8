using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>A scene's light rig whose back light keeps an angle to its main light.</summary>
public sealed partial class SceneModelLight : SceneLightRig
{
    [Stored] public Vector3 backLightOffsetByMainLight = new(0, 90, 0);
    public Vector3 lastEulerAngles;

    protected override void OnCreated() => Reset();

    /// <summary>Writes all lights from the fields. The back light follows the main light again.</summary>
    public void Reset() => ApplyLights(Transform.EulerAngles + backLightOffsetByMainLight);

    public void SetMainLight(Vector3 eulerAngles, Color color, float intensity)
    {
        ChangeMainLight(eulerAngles, color, intensity);
        Transform.EulerAngles = eulerAngles;
        lastEulerAngles = Transform.EulerAngles;
    }
}
