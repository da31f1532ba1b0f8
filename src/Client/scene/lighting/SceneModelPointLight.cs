using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>
/// A scene's light rig with a point light at its object, whose brightness follows a curve. It only sets global shader values: those of
/// <see cref="SceneLightRig"/>, "_JPointLightDir" (its position, and its range as the fourth number), "_JPointShadowLightDir" and
/// "_JPointLightColor". The light stays when its object is hidden or destroyed, unless its curve has come down to 0.
/// </summary>
public sealed partial class SceneModelPointLight : SceneLightRig
{
    static readonly PropertyId placeId = "_JPointLightDir", shadowPlaceId = "_JPointShadowLightDir", colorId = "_JPointLightColor";

    [Stored] public float pointLightRange = 5;
    [Stored] public Color pointLightColor = new(1, 0, 0);
    /// <summary>Brightness over the seconds since <see cref="lastTime"/>. At first it has no keys, and the light is black.</summary>
    [Stored] public Curve? pointLightIntensity = new();
    /// <summary>How far above the light its shadows are cast from.</summary>
    [Stored] public float pointShadowLightHeightOffset = 2;

    /// <summary>When the curve began, in seconds since start-up: at first 0, so call <see cref="AllReset"/> when the light appears.</summary>
    public float lastTime;
    /// <summary>The angles of the last <see cref="SetMainLight"/>, for scripts.</summary>
    public Vector3 lastLocalEulerAngles;

    // Not AllReset: until a script calls that or sets lastTime, the curve runs from the start of the client.
    protected override void OnCreated() => ApplyAll();

    protected override void OnUpdate()
    {
        ApplyPointLight();
        Shader.Globals.Set(shadowPlaceId, new Vector4(Transform.Position + Vector3.UnitY * pointShadowLightHeightOffset, pointLightRange));
    }

    /// <summary>Writes all lights from the fields and restarts the curve.</summary>
    public void AllReset()
    {
        lastTime = Time.RealNow;
        ApplyAll();
    }

    /// <param name="eulerAngles">Degrees, relative to the object's parent. The light shines along their z axis.</param>
    public void SetMainLight(Vector3 eulerAngles, Color color, float intensity)
    {
        ChangeMainLight(eulerAngles, color, intensity);
        Transform.LocalEulerAngles = eulerAngles;
        lastLocalEulerAngles = Transform.LocalEulerAngles;
    }

    void ApplyAll()
    {
        ApplyLights(backLightEulerAngles);
        ApplyPointLight();
    }

    void ApplyPointLight()
    {
        Shader.Globals.Set(placeId, new Vector4(Transform.Position, pointLightRange));
        Shader.Globals.Set(colorId, pointLightColor * (pointLightIntensity?.Evaluate(Time.RealNow - lastTime) ?? 0));
    }
}
