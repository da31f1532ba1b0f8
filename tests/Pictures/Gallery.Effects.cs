/*
 * Plays named effects from templates that the scene builds in code. Effects resets the effect
 * managers, registers templates with AddEffectTemplate, and then starts copies with PlayEffect,
 * which finds a template by its name. AddSparks supplies the common particle settings that the
 * template callbacks adjust. EffectDriver advances the effect manager once per frame and also
 * carries the timer that repeats the burst.
 */
using System.Numerics;
using Client.Core;
using Client.Fx;
using EbonEngine;
using static Pictures.Props;

namespace Pictures;

partial class Gallery
{
    /// <summary>Scene effects through the effect manager: a bolt between two orbs, a fan of jets, and a burst that is pooled and played again.</summary>
    static void Effects()
    {
        GameLayers.SetNames();
        CommonConst.initLayers();
        ClientShaders.Offer();
        // Drops both managers' state from an earlier scene. This must come before the templates
        // are registered, or they would be lost with the old instance.
        FxManager.DestroyInstance();
        CSceneFxManager.DestroyInstance();
        AddCamera(new(0, 3, -7.5f), new(14, 0, 0), night).FieldOfView = 45;
        AddSun(new(50, -30, 0), new(0.45f, 0.55f, 0.9f), 0.3f);
        RenderSettings.FogColor = night;
        RenderSettings.FogStart = 6;
        RenderSettings.FogEnd = 18;
        Add(Mesh.CreatePlane(), Paint("Lit", new(0.22f, 0.23f, 0.26f)), Vector3.Zero, new(5, 1, 5));

        var glow = Paint("J/Particles/Additive", Color.White, SoftSpot());
        AddEffectTemplate("orb", orb =>
        {
            var light = AddSparks(orb, glow, new(0.3f, 0.55f, 1, 0.14f), rate: 30);
            light.Speeds = 0.1f;
            light.Sizes = new(0.6f, 1.1f);
        });
        AddEffectTemplate("burst", burst =>
        {
            // With a rate of 0, the particles come just from the burst list: 140 at time 0, and no
            // second round because looping is off.
            var sparks = AddSparks(burst, glow, new(1, 0.6f, 0.2f), rate: 0);
            sparks.Loop = false;
            sparks.Bursts = [new(0, 140)];
            sparks.Speeds = new(0.6f, 2.2f);
            sparks.Gravity = 1.5f;
        });
        AddEffectTemplate("fan", fan =>
        {
            // The jet sits on a child object because the motion component on the root is given
            // that child's transform to work with.
            var jet = AddSparks(new GameObject("jet", fan.Transform), glow, new(0.15f, 1, 0.45f, 0.3f), rate: 60);
            jet.Shape = EmitterShape.Cone;
            jet.ConeAngle = 3;
            jet.Speeds = 1.5f;
            jet.Sizes = 0.25f;
            fan.Add<EffectNWayMotion>().WayChild = jet.Transform;
        });
        // Opacity across the line's width: 1 in the middle (y = 0.5), about 0.35 at y = 0.25, and
        // 0 at both edges.
        var soft = Draw(32, static (_, y) => new(1, 1, 1, MathF.Pow(1 - Math.Abs(y * 2 - 1), 1.5f)));
        var line = Paint("J/Particles/Additive", Color.White, soft);
        // Adds two line renderers to the same object, both with the same material.
        AddEffectTemplate("bolt", bolt => bolt.Add<LineRenderer>().SharedMaterial = bolt.Add<LineRenderer>().SharedMaterial = line);

        Vector3 left = new(-3, 2.8f, 0), right = new(3, 2.8f, 0);
        PlayEffect("orb", left, SceneFxType.PlayLoop);
        PlayEffect("orb", right, SceneFxType.PlayLoop);
        // The bolt is spawned at the left orb, and the right orb's position is passed as its other
        // end.
        PlayEffect("bolt", left, SceneFxType.PlayLoop).SetLightningEffect(right, new(0.55f, 0.75f, 1), 0.16f, 5, 0.16f);
        PlayEffect("fan", new(-2, 0.2f, 0), SceneFxType.PlayLoop);
        var driver = new GameObject("Effects").Add<EffectDriver>();
        // The burst template must be registered by now, since the timer refers to it by name.
        driver.Repeat(1.5f, static () => PlayEffect("burst", new(2, 1, 0), SceneFxType.PlayOnceDestroy));
    }

    /// <summary>
    /// The object is inactive before it is filled, so the template itself doesn't play in the
    /// scene. Its name is the key that PlayEffect uses.
    /// </summary>
    static void AddEffectTemplate(string name, Action<GameObject> fill)
    {
        var template = new GameObject(name) { Active = false };
        fill(template);
        FxManager.Instance.Templates.Add(template, EffectDecodeLevel.end, "");
    }

    /// <summary>
    /// Returns the system so that callers can override these defaults, as the orb does with its
    /// sizes and the jet with its shape.
    /// </summary>
    static ParticleSystem AddSparks(GameObject owner, Material material, Color color, float rate)
    {
        var system = owner.Add<ParticleSystem>();
        system.SharedMaterial = material;
        system.StartColor = color;
        system.EmissionRate = rate;
        system.Shape = EmitterShape.Sphere;
        system.Lifetimes = new(0.7f, 1.1f);
        system.Sizes = new(0.1f, 0.22f);
        // Particles stay opaque for the first 60% of their life and then fade to nothing, so they
        // don't pop out of view.
        system.ColorOverLife = [new(0, Color.White), new(0.6f, Color.White), new(1, new(1, 1, 1, 0))];
        return system;
    }

    /// <summary>
    /// The name must match a registered template. A null from CreateSceneFx isn't handled and would
    /// throw at the next line.
    /// </summary>
    static SceneFx PlayEffect(string name, Vector3 position, SceneFxType type)
    {
        var fx = CSceneFxManager.Instance.CreateSceneFx()!;
        fx.Create(new() { fxName = name, spawnPos = position, fxType = type });
        return fx;
    }
}

/// <summary>Steps the effect manager, as the client's main component does.</summary>
public sealed partial class EffectDriver : ScriptBehaviour
{
    /// <summary>
    /// Passes on the frame's time step. The effects advance by it, so a scene without this driver
    /// would not step the manager.
    /// </summary>
    protected override void OnUpdate() => FxManager.Instance.OnUpdate(Time.Delta);
}
