namespace EbonEngine;

/// <summary>
/// A shader asset: passes with render state and GLSL, compiled on load. Its fallback is used instead if the GPU cannot run it or
/// its level of detail exceeds the limit.
/// </summary>
public sealed class Shader : EngineObject
{
    internal Shader(ShaderText text, string source, string name)
    {
        Name = name;
        Source = source;
        Queue = text.Queue;
        Detail = text.Detail;
        Fallback = text.Fallback;
        Tags = text.Tags;
        Defaults = text.Defaults;
        InstanceProperties = [.. text.InstanceProperties];
        Keywords = text.Keywords;
        Files = text.Files;
        Passes = text.PassesFor(name);
    }

    /// <summary>Finds a loaded or built-in shader; null if there is no such name.</summary>
    /// <param name="name">Such as "Lit", "Unlit" or "Additive".</param>
    public static Shader? Find(string? name) => Engine.Current.Shaders.Find(name);

    /// <summary>Values for every shader that does not declare the property itself.</summary>
    public static PropertySet Globals => Engine.Current.Shaders.Globals;
    /// <summary>Enabled for all materials.</summary>
    public static KeywordSet GlobalKeywords => Engine.Current.Shaders.GlobalKeywords;

    /// <summary>The global limit on the level of detail; see also <see cref="MaxDetail"/>.</summary>
    public static int MaxDetailOfAll { get => Engine.Current.Shaders.MaxDetail; set => Engine.Current.Shaders.MaxDetail = value; }

    /// <summary>The unlit shader, used when no other is available.</summary>
    internal static Shader Plain => Engine.Current.Shaders.Plain;

    /// <summary>
    /// Parses and compiles a shader. A file may define several names; null selects the first. A syntax error throws
    /// <see cref="FormatException"/> with file and line. A GLSL error is logged with file and line and leaves the shader
    /// unsupported.
    /// </summary>
    /// <param name="file">A name for messages in the log.</param>
    public static Shader Parse(string text, string file, string? name = null) => Engine.Current.Shaders.Load(text, file, name);

    /// <summary>The names of all shaders that a source text defines.</summary>
    public static IReadOnlyList<string> NamesIn(string text) => ShaderText.NamesIn(text);

    public string Source { get; }
    /// <summary>The order of its materials, unless <see cref="Material.RenderQueue"/> is set.</summary>
    public int Queue { get; }
    /// <summary>Its own level, which <see cref="MaxDetail"/> is compared with.</summary>
    public int Detail { get; }
    /// <summary>The limit on the level of detail for this shader alone.</summary>
    public int MaxDetail { get; set; } = int.MaxValue;
    public string? Fallback { get; }
    public IReadOnlyDictionary<string, string> Tags { get; }
    public IReadOnlyList<string> Keywords { get; }
    public IReadOnlyList<ShaderPass> Passes { get; }
    /// <summary>False when it could not be compiled.</summary>
    public bool Supported { get; internal set; } = true;

    /// <summary>The declared properties with their default values.</summary>
    internal PropertySet Defaults { get; }
    internal InstanceProperty[] InstanceProperties { get; }
    /// <summary>Whether the overrides contain only per-instance properties, so that they do not break a batch.</summary>
    internal bool IsPerInstance(PropertySet? overrides)
    {
        if (InstanceProperties.Length == 0) return false;
        for (int i = 0; i < overrides?.Count; i++)
            if (!IsPerInstance(overrides.IdAt(i))) return false;
        return true;
    }

    bool IsPerInstance(PropertyId id)
    {
        foreach (var value in InstanceProperties)
            if (value.Id == id) return true;
        return false;
    }

    /// <summary>The source files, indexed by their number in the #line directives.</summary>
    internal IReadOnlyList<string> Files { get; }

    /// <summary>
    /// The shader that is actually drawn with: this one, or its first allowed fallback. If none is allowed, it is the last of them whatever its
    /// detail, or the plain shader if that one is not supported.
    /// </summary>
    internal Shader Usable
    {
        get
        {
            const int MaxFallbacks = 8;
            var shader = this;
            for (int steps = 0; !shader.Allowed; steps++)
            {
                if (steps == MaxFallbacks || Find(shader.Fallback) is not { } next) return shader.Supported ? shader : Plain;
                shader = next;
            }
            return shader;
        }
    }

    bool Allowed => Supported && Detail <= MaxDetail && Detail <= MaxDetailOfAll;

    /// <summary>A bit mask of the declared keywords that are enabled.</summary>
    internal uint VariantOf(KeywordSet material)
    {
        uint variant = 0;
        for (int i = 0; i < Keywords.Count; i++)
            if (material.Contains(Keywords[i]) || GlobalKeywords.Contains(Keywords[i])) variant |= 1u << i;
        return variant;
    }
}
