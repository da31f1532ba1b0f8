using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>
/// A scene's light rig whose back light keeps an angle to its main light. It only sets the global shader values of
/// <see cref="SceneLightRig"/>.
/// </summary>
public sealed partial class SceneModelLight : SceneLightRig
{
    [Stored] public Vector3 backLightOffsetByMainLight = new(0, 90, 0);
    public Vector3 lastEulerAngles;

    protected override void OnCreated() => Reset();

    /// <summary>Writes all lights from the fields. The back light follows the main light again.</summary>
    public void Reset() => ApplyLights(Transform.EulerAngles + backLightOffsetByMainLight);

    /// <summary>The back light stays until <see cref="Reset"/>.</summary>
    /// <param name="eulerAngles">Degrees, in the world. The light shines along their z axis.</param>
    public void SetMainLight(Vector3 eulerAngles, Color color, float intensity)
    {
        ChangeMainLight(eulerAngles, color, intensity);
        Transform.EulerAngles = eulerAngles;
        lastEulerAngles = Transform.EulerAngles;
    }
}
