/*
 * Begin hangs a hidden bolt sprite under the main camera, and TryLightScreen then counts frame
 * time towards the next strike. A strike places the sprite, calls the script's sound function and
 * starts the screen flash, which finds the sprite by name and switches its renderer. End destroys
 * the sprite, mesh and material and releases the sound function, while the public settings carry
 * over to the next rain.
 */
using Client.Render;
using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>
/// The lightning of a rain: at intervals it puts the bolt's sprite somewhere at the top of the main camera's view and starts
/// a <see cref="RainLightScreenEffect"/>, which shows it.
/// </summary>
sealed class LightInfo
{
    public const string SpriteName = "light";
    /// <summary>Frames side by side in the bolt's texture.</summary>
    const int lightSpriteFrame = 4;
    const float Distance = 1.28f;

    Transform? lightTsf;
    Mesh? quad;
    Material? material;
    float passTime;

    public bool open = true;
    /// <summary>Seconds between two strikes, and of one flash.</summary>
    public float intervalTime = 20, existTotalTime = 1;
    public float intensity = 2;
    public LuaFunction? playSound;

    public void Begin(Transform mainCamera, Texture? bolts)
    {
        passTime = 0;
        quad = Mesh.CreateQuad();
        material = new Material(ShaderManager.Instance.FindShader("J/Particles/Additive"))
        {
            MainTexture = bolts,
            MainTextureScale = new(1f / lightSpriteFrame, 1),
            MainTextureOffset = new(1f / lightSpriteFrame, 0),
        };

        var sprite = new GameObject(SpriteName, mainCamera);
        sprite.Add<MeshFilter>().Mesh = quad;
        var renderer = sprite.Add<MeshRenderer>();
        renderer.SharedMaterial = material;
        // Stays off between strikes; RainLightScreenEffect turns it on while the brightness falls.
        renderer.Enabled = false;
        lightTsf = sprite.Transform;
        lightTsf.LocalPosition = new(5.02f, 4.97f, Distance);
        lightTsf.LocalEulerAngles = new(0, 0, -29.6f);
        lightTsf.LocalScale = new(6.25f, 13.2f, 11.2f);
    }

    public void End()
    {
        EngineObject.DestroyNow(lightTsf.OrNull()?.GameObject);
        EngineObject.DestroyNow(quad);
        EngineObject.DestroyNow(material);
        lightTsf = null;
        quad = null;
        material = null;
        LuaScriptMgr.SafeRelease(ref playSound);
    }

    public void TryLightScreen(float deltaTime)
    {
        if (!open || ImageEffectManager.GetMainCamera() == null) return;
        passTime += deltaTime;
        if (passTime < intervalTime) return;
        // The overshoot is dropped: with an interval of 20, a strike at 20.3 puts the next one 20
        // seconds later, not 19.7.
        passTime = 0;
        if (lightTsf != null)
        {
            // Placed before the callback, so that a script can still move the bolt for this
            // strike.
            lightTsf.LocalPosition = new(GameRandom.Between(-10, 10), 6.5f, Distance);
            lightTsf.LocalEulerAngles = new(0, 0, GameRandom.Between(-30, -20));
            lightTsf.LocalScale = new(GameRandom.Between(5, 6), GameRandom.Between(9, 13), GameRandom.Between(8, 11));
        }
        playSound?.Call();
        // The callback may force the rain to close, which runs End and nulls the material; no
        // flash must start after that.
        bool endedByCallback = material is null;
        if (!endedByCallback) ImageEffectManager.RainLightEffect(existTotalTime, intensity, lightSpriteFrame);
    }
}
