using Client.Render;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>
/// The flash of a lightning strike on a camera: its image brightens twice or three times, and the bolt's sprite, the
/// camera's child "light", shows while the brightness falls. The effect disables itself when the flash is over.
/// </summary>
public sealed partial class RainLightScreenEffect : ImageEffectBase
{
    /// <summary>Times are fractions of the flash. Intensities are scaled and added to 1.</summary>
    sealed record FlashCurve(float[] Times, float[] Intensities);

    static readonly FlashCurve twice = new([0, 0.2f, 0.45f, 0.65f, 1], [0, 0.8f, 0.3f, 1, 0]);
    static readonly FlashCurve thrice = new([0, 0.1f, 0.2f, 0.5f, 0.6f, 0.75f, 1], [0, 0.7f, 0.3f, 1, 0.5f, 0.75f, 0]);
    /// <summary>The fraction of the flash after which the bolt has been shown at least once.</summary>
    const float light_begin = 0.2f;

    FlashCurve curve = twice;
    /// <summary>The present segment of the curve.</summary>
    int cur_state;
    float mPastTime, mTotalTime = 1, max_intensity = 1;
    bool is_show_light;
    int lightSpriteFrame = 4;
    MeshRenderer? light_renderer;

    /// <summary>The image's brightness; 1 leaves it as it is.</summary>
    public float intensity { get; private set; } = 1;

    /// <summary>Starts a flash, replacing one that is running. A double flash takes two thirds of the time.</summary>
    public void LightScreen(float totalTime, float intensity, int lightSpriteFrame)
    {
        curve = GameRandom.Source.NextSingle() > 0.5f ? thrice : twice;
        mTotalTime = curve == thrice ? totalTime : 2 * totalTime / 3;
        mPastTime = 0;
        cur_state = 0;
        max_intensity = intensity;
        is_show_light = false;
        this.lightSpriteFrame = Math.Max(lightSpriteFrame, 1);
        // Each rain makes a new sprite.
        light_renderer = Transform.Find(LightInfo.SpriteName)?.Get<MeshRenderer>();
        Enabled = true;
    }

    /// <summary>The flash runs on every device: the base's support checks are left out.</summary>
    protected override void OnStart() => shader = ShaderManager.Instance.FindShader("J/ScreenEffect/FlashScreen_Effect_Shader");

    protected override void OnUpdate()
    {
        mPastTime += Time.Delta;
        if (!(mPastTime < mTotalTime)) // negated so that NaN ends the flash too
        {
            Enabled = false;
            return;
        }
        var (times, intensities) = curve;
        float progress = mPastTime / mTotalTime;
        if (times[cur_state + 1] <= progress && cur_state + 2 < times.Length) cur_state++;

        float from = intensities[cur_state], to = intensities[cur_state + 1];
        float share = (progress - times[cur_state]) / (times[cur_state + 1] - times[cur_state]);
        intensity = 1 + float.Lerp(from, to, Math.Clamp(share, 0, 1)) * max_intensity;
        if (light_renderer != null) UpdateBolt(light_renderer, falling: from > to, progress);
    }

    void UpdateBolt(MeshRenderer bolt, bool falling, float progress)
    {
        // The texture's last frame is only shown if there is no other.
        if (falling && !bolt.Enabled)
            bolt.SharedMaterial?.MainTextureOffset = new((float)GameRandom.Source.Next(lightSpriteFrame - 1) / lightSpriteFrame, 0);
        bool due = progress > light_begin && !is_show_light;
        is_show_light |= due;
        bolt.Enabled = falling || due;
    }

    protected override void OnBeforeRender()
    {
        if (shader == null || Get<Camera>() is not { } camera) return;
        material.Set(ShaderManager.IntensityId, intensity);
        OffscreenChain.Add(camera, material, ImageEffectManager.SquareMesh, divider: 1);
    }

    protected override void OnDisabled()
    {
        light_renderer.OrNull()?.Enabled = false;
        intensity = 1;
        Clear();
        base.OnDisabled();
    }

    /// <summary>The off-screen texture is borrowed for one render at a time, so only the plane shadows are left to restore.</summary>
    public void Clear() => OffscreenChain.ResumePlaneShadows();
}
