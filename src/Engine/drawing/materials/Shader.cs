namespace EbonEngine;

/// <summary>
/// A text asset with passes, states and GLSL bodies, compiled when it is loaded. Where the device cannot run it, or
/// its level of detail is above the allowed one, its fallback draws instead.
/// </summary>
public sealed class Shader : EngineObject
{
    internal Shader(ShaderText text, string source, string name)
    {
        (Name, Source) = (name, source);
        Queue = text.Queue;
        Detail = text.Detail;
        Fallback = text.Fallback;
        Tags = text.Tags;
        Defaults = text.Defaults;
        OwnValues = [.. text.OwnValues];
        (Keywords, Files, Passes) = (text.Keywords, text.Files, text.PassesFor(name));
    }

    /// <summary>A shader that has been loaded or that comes with the program. None when there is no such name.</summary>
    public static Shader? Find(string? name) => Engine.Current.Shaders.Find(name);

    /// <summary>Values for every shader that does not declare the property itself.</summary>
    public static PropertySet Globals => Engine.Current.Shaders.Globals;
    public static KeywordSet GlobalKeywords => Engine.Current.Shaders.GlobalKeywords;

    /// <summary>The highest level of detail that any shader may draw with.</summary>
    public static int MaxDetailOfAll { get => Engine.Current.Shaders.MaxDetail; set => Engine.Current.Shaders.MaxDetail = value; }

    /// <summary>Draws a texture times a colour, and stands in where no shader is to be had.</summary>
    internal static Shader Plain => Engine.Current.Shaders.Plain;

    /// <summary>
    /// Reads and compiles a shader. A text may describe several under different names: without a name the first is
    /// taken. Throws <see cref="FormatException"/>, naming file and line, when the text cannot be understood; a body
    /// that the device refuses is logged with file and line and leaves the shader unsupported.
    /// </summary>
    public static Shader Parse(string text, string file, string? name = null) => Engine.Current.Shaders.Load(text, file, name);

    /// <summary>The names of all shaders that a text describes.</summary>
    public static IReadOnlyList<string> NamesIn(string text) => ShaderText.NamesIn(text);

    /// <summary>The text that it was read from.</summary>
    public string Source { get; }
    public int Queue { get; }
    public int Detail { get; }
    public int MaxDetail { get; set; } = int.MaxValue;
    public string? Fallback { get; }
    public IReadOnlyDictionary<string, string> Tags { get; }
    public IReadOnlyList<string> Keywords { get; }
    public IReadOnlyList<ShaderPass> Passes { get; }
    public bool Supported { get; internal set; } = true;

    /// <summary>The declared properties with the values that hold until a material sets its own.</summary>
    internal PropertySet Defaults { get; }
    internal OwnValue[] OwnValues { get; }
    /// <summary>Whether overrides hold nothing but what the shader takes from each copy.</summary>
    internal bool TakesFromCopies(PropertySet? overrides)
    {
        if (OwnValues.Length == 0) return false;
        for (int i = 0; i < overrides?.Count; i++)
            if (!TakesFromCopies(overrides.IdAt(i))) return false;
        return true;
    }

    bool TakesFromCopies(PropertyId id)
    {
        foreach (var value in OwnValues)
            if (value.Id == id) return true;
        return false;
    }

    /// <summary>The files that the bodies come from, numbered as in their line marks.</summary>
    internal IReadOnlyList<string> Files { get; }

    /// <summary>The shader that draws for this one: itself, or the first of its fallbacks that may.</summary>
    internal Shader Usable
    {
        get
        {
            const int LongestChain = 8;
            var shader = this;
            for (int steps = 0; !shader.Allowed; steps++)
            {
                if (steps == LongestChain || Find(shader.Fallback) is not { } next) return shader.Supported ? shader : Plain;
                shader = next;
            }
            return shader;
        }
    }

    bool Allowed => Supported && Detail <= MaxDetail && Detail <= MaxDetailOfAll;

    /// <summary>One bit for each declared keyword that is on.</summary>
    internal uint VariantOf(KeywordSet material)
    {
        uint variant = 0;
        for (int i = 0; i < Keywords.Count; i++)
            if (material.Contains(Keywords[i]) || GlobalKeywords.Contains(Keywords[i])) variant |= 1u << i;
        return variant;
    }
}
