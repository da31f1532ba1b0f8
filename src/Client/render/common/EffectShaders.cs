using System.Diagnostics.CodeAnalysis;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// A material whose shader is missing or failed to compile draws with the engine's plain shader, which has none of an effect's passes
/// and would leave the screen black. Effects check here first.
/// </summary>
static class EffectShaders
{
    public const string NotSupported = "Shader is not supported !!! shader = {0}";

    public static bool IsUsable([NotNullWhen(true)] this Shader? shader) => shader != null && shader.Supported;

    /// <summary>Null when the shader is missing or unsupported.</summary>
    public static Material? NewMaterial(Shader? shader) => shader.IsUsable() ? new Material(shader) : null;
}
