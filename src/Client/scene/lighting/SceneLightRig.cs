using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>
/// A main light, a back light and the light of the planar shadows, as global values for a game's own shaders, such as the one of
/// tests/Pictures/meadow: "_JSceneLightDir", "_JSceneLightColor", "_JSceneBackLightDir", "_JSceneBackLightColor", "_JSceneShadowLightDir",
/// "_JShadowHeight", "_JShadowColor", "_JShadowFalloff". The rig that wrote last wins. It writes when it is first shown: call its Reset or AllReset
/// when a field has changed, or when it is shown again. Directions point towards the light; an intensity scales all four channels. The fields
/// that begin with "last" only tell what was set.
/// </summary>
public abstract partial class SceneLightRig : ScriptBehaviour
{
    static readonly PropertyId mainDirId = "_JSceneLightDir", mainColorId = "_JSceneLightColor";
    static readonly PropertyId backDirId = "_JSceneBackLightDir", backColorId = "_JSceneBackLightColor";
    static readonly PropertyId shadowDirId = "_JSceneShadowLightDir", shadowHeightId = "_JShadowHeight";
    static readonly PropertyId shadowColorId = "_JShadowColor", shadowFalloffId = "_JShadowFalloff";

    [Stored] public Color color = Color.White;
    [Stored] public float Intensity = 1;

    [Stored] public Vector3 shadowLightEulerAngles = new(30, 50, 0);
    [Stored] public Color shadowColor = new(0.1f, 0.1f, 0.1f, 0.5f);
    [Stored] public float shadowHeight, shadowFalloff = 0.12f;

    [Stored] public Vector3 backLightEulerAngles = new(30, 50, 0);
    [Stored] public Color backLightColor = Color.White;
    [Stored] public float backLightIntensity = 1;

    /// <summary>The rotations that were applied last.</summary>
    public Quaternion qShadowLight = Quaternion.Identity, qBackLight = Quaternion.Identity;

    // What scripts have set last. Only they read it.
    public Color lastColor, lastBackLightColor = Color.White, lastShadowColor;
    public Vector3 lastBackLightEulerAngles, lastShadowLightEulerAngles;
    public float lastIntensity, lastBackLightIntensity, lastShadowHeight, lastShadowFalloff;

    /// <param name="eulerAngles">Degrees, in the world. The light shines along their z axis.</param>
    public void SetBackLight(Vector3 eulerAngles, Color color, float intensity)
    {
        backLightEulerAngles = lastBackLightEulerAngles = eulerAngles;
        backLightColor = lastBackLightColor = color;
        backLightIntensity = lastBackLightIntensity = intensity;
        ApplyBackLight(eulerAngles);
    }

    private protected void ChangeMainLight(Vector3 eulerAngles, Color color, float intensity)
    {
        this.color = lastColor = color;
        Intensity = lastIntensity = intensity;
        ApplyMainLight(Angles.FromEuler(eulerAngles));
    }

    /// <summary>Writes all three lights. The main light shines along the object's forward axis.</summary>
    /// <param name="backLightAngles"><see cref="backLightEulerAngles"/>, unless the back light follows the main light.</param>
    private protected void ApplyLights(Vector3 backLightAngles)
    {
        ApplyMainLight(Transform.Rotation);
        qShadowLight = Angles.FromEuler(shadowLightEulerAngles);
        Shader.Globals.Set(shadowDirId, TowardsLight(qShadowLight));
        Shader.Globals.Set(shadowHeightId, shadowHeight);
        Shader.Globals.Set(shadowColorId, shadowColor);
        Shader.Globals.Set(shadowFalloffId, shadowFalloff);
        ApplyBackLight(backLightAngles);
    }

    void ApplyMainLight(Quaternion rotation)
    {
        Shader.Globals.Set(mainDirId, TowardsLight(rotation));
        Shader.Globals.Set(mainColorId, color * Intensity);
    }

    void ApplyBackLight(Vector3 eulerAngles)
    {
        qBackLight = Angles.FromEuler(eulerAngles);
        Shader.Globals.Set(backDirId, TowardsLight(qBackLight));
        Shader.Globals.Set(backColorId, backLightColor * backLightIntensity);
    }

    static Vector4 TowardsLight(Quaternion rotation) => new(-Vector3.Transform(Vector3.UnitZ, rotation), 0);
}
