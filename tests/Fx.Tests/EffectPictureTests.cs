/*
 * Renders scenes through a viewer and checks single pixels, which shows what the component values
 * alone cannot: that effects are visible and that shaders blend and clip. Pixels are addressed by
 * fractions of the picture's width and height, and colours range from 0 to 255. One test looks at
 * the demo scene, the other builds a small scene for each shader.
 */
using System.Numerics;
using Client.Core;
using Client.Fx;
using EbonEngine;
using Pictures;

namespace Fx.Tests;

/// <summary>Effects and their shaders, seen through a real window.</summary>
public sealed class EffectPictureTests : IDisposable
{
    /// <summary>
    /// Both managers are singletons that would carry their effects into the next test.
    /// </summary>
    public void Dispose()
    {
        FxManager.DestroyInstance();
        CSceneFxManager.DestroyInstance();
    }

    [Fact]
    public void The_orbs_the_bolt_and_the_fan_of_the_demo_scene_are_visible()
    {
        using var view = new Viewer(Gallery.Scenes["effects"]);
        view.Step(20);
        foreach (double x in (double[])[0.22, 0.78]) Assert.True(view[x, 0.235] is { B: > 200 }, $"an orb: {view[x, 0.235]}");
        // Its jets to the left and to the right.
        foreach (double x in (double[])[0.29, 0.4]) Assert.True(view[x, 0.63] is { G: > 100 }, $"the fan: {view[x, 0.63]}");
        // The bolt wavers, so the middle column is searched from 0.16 to about 0.31, and one
        // bright pixel is enough.
        Assert.Contains(Enumerable.Range(0, 60), step => view[0.5, 0.16 + step * 0.0025].B > 150);
    }

    [Theory]
    [InlineData("J/Particles/Additive", 255, false)]
    [InlineData("J/Particles/AdditiveClip 1", 255, true)]
    [InlineData("J/Particles/AlphaBlended", 128, false)]
    [InlineData("J/Particles/AlphaBlendedClip 1", 128, true)]
    public void Particle_shaders_blend_and_their_variants_clip(string shader, int blue, bool clips)
    {
        using var view = new Viewer(() =>
        {
            ClientShaders.Offer();
            var camera = new GameObject("Camera").Add<Camera>();
            camera.Transform.Position = new(0, 0, -2);
            camera.Background = new(0, 0, 1);
            var quad = new GameObject("Quad");
            // Large enough to fill the view, so a pixel without red can only be a clipped one.
            quad.Transform.LocalScale = new(10);
            quad.Add<MeshFilter>().Mesh = Mesh.CreateQuad();
            var material = quad.Add<MeshRenderer>().SharedMaterial = new Material(Shader.Find(shader)) { Color = new(1, 0, 0, 0.5f) };
            // Read as offset and scale, this keeps x from -1.5 to -0.5 and y from -1 to 1. The
            // plain shaders get it too and must ignore it.
            material.Set("_Area", new Vector4(2, 0, 2, 1));
        });
        // Half transparent red gives 128 either way. Adding leaves the blue background at 255,
        // blending halves it.
        Assert.Equal([128, blue], [view[0.25, 0.5].R, view[0.25, 0.5].B], static (a, b) => Math.Abs(a - b) <= 2);
        // Left of the area, right of it, above and below.
        Assert.All(((double, double)[])[(0.05, 0.5), (0.45, 0.5), (0.25, 0.02), (0.25, 0.98)], at => Assert.Equal(clips, view[at.Item1, at.Item2].R == 0));
    }
}
