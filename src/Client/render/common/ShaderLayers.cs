using System.Runtime.CompilerServices;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Composes the shader of a shared material from the material's own one and those of the effects that run over it, such as rain and a
/// ripple on the floor. An effect that ends takes only its own layer away.
/// </summary>
sealed class ShaderLayers
{
    /// <param name="Cover">Returns the effect's version of the shader beneath it; null where the effect does not show.</param>
    readonly record struct Layer(object Effect, Func<Shader, Shader?> Cover);

    /// <summary>The materials with layers.</summary>
    static readonly ConditionalWeakTable<Material, ShaderLayers> covered = [];

    /// <summary>From the bottom to the top.</summary>
    readonly List<Layer> layers = [];
    readonly int? ownQueue;
    Shader own;

    ShaderLayers(Material material)
    {
        own = material.Shader;
        ownQueue = material.RenderQueue;
    }

    public static Shader OwnShaderOf(Material material) => covered.TryGetValue(material, out var found) ? found.own : material.Shader;

    /// <summary>Changes the shader beneath the effects.</summary>
    public static void SetOwnShader(Material material, Shader? shader)
    {
        material.Shader = shader!;
        if (!covered.TryGetValue(material, out var found)) return;
        found.own = material.Shader;   // not the argument: the material replaces null
        found.Compose(material);
    }

    /// <summary>Replaces the effect's earlier layer.</summary>
    public static void Add(Material material, object effect, Func<Shader, Shader?> cover, bool belowOthers = false)
    {
        var found = covered.GetValue(material, static material => new(material));
        found.layers.RemoveAll(layer => layer.Effect == effect);
        found.layers.Insert(belowOthers ? 0 : found.layers.Count, new(effect, cover));
        found.Compose(material);
    }

    /// <summary>Does nothing when the effect has no layer on the material.</summary>
    public static void Remove(Material material, object effect)
    {
        if (!covered.TryGetValue(material, out var found)) return;
        found.layers.RemoveAll(layer => layer.Effect == effect);
        found.Compose(material);
        if (found.layers.Count == 0) covered.Remove(material);
    }

    void Compose(Material material)
    {
        var shown = own;
        foreach (var layer in layers) shown = layer.Cover(shown) ?? shown;
        material.Shader = shown;
        material.RenderQueue = shown == own ? ownQueue : ownQueue ?? own.Queue;   // the object keeps its place in the draw order
    }
}
