/*
 * Packs an effect of seven layers, each with a texture and a material of its own, has a script
 * preload it, and samples at each polled step how many of both exist until the manager no longer
 * awaits the template.
 */
using EbonEngine;

namespace Fx.Tests;

/// <summary>How the work of building a template is spread over frames.</summary>
public sealed class TemplateBuildTests
{
    [Fact]
    public void A_template_is_built_three_materials_and_then_three_textures_a_frame()
    {
        int[] layers = [.. Enumerable.Range(0, 7)];
        string source = string.Concat(layers.Select(static i => $"webp t{i}\n  size 4 4\nmaterial m{i} J/Particles/Additive\n  texture _MainTex t{i}\n"))
            + "object many\n" + string.Concat(layers.Select(static i => $"  object o{i}\n    ParticleSystem\n      materials m{i}\n"));
        // Packed first: the packer runs an engine of its own.
        var package = FxGame.Pack(("bundles/effect/many.effect", source));
        using var game = new FxGame();
        foreach (var (path, content) in package) game.Put(path, content);
        // Assets alive before the preload are remembered, so that only materials made by it are
        // counted.
        var before = LiveObjects.All().ToHashSet();
        var progress = new List<(int Materials, int Textures)>();

        game.Run("effects:PreLoadCommonFxTemplate('many', nil, DestroyOnLoad)");
        game.StepUntil(() =>
        {
            int materials = LiveObjects.All().Count(asset => asset is Material && asset.Name.Contains("__t") && !before.Contains(asset));
            if (materials > 0) progress.Add((materials, layers.Count(i => game.Manager.TryGetCacheTexture("t" + i) is not null)));
            return !game.Manager.Loads.IsAwaited("many");
        });
        // A frame does three pieces of work: the seventh material leaves room for two textures,
        // then three and two follow.
        Assert.Equal([(3, 0), (6, 0), (7, 2), (7, 5), (7, 7)], progress.Distinct());
    }
}
