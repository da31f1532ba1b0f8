using System.Reflection;

namespace EbonEngine;

/// <summary>The shaders of one engine by name. Built-in shaders are compiled on first use.</summary>
public sealed class ShaderLibrary
{
    readonly Dictionary<string, Shader> loaded = [];
    readonly Dictionary<string, (string Text, string File)> sources = [];
    readonly Dictionary<string, string> includes = [];

    internal readonly PropertySet Globals = new();
    internal readonly KeywordSet GlobalKeywords = new();
    internal int MaxDetail = int.MaxValue;
    Shader? plain;

    internal ShaderLibrary()
    {
        AddFrom(typeof(ShaderLibrary).Assembly);
        RenderSettings.Reset(Globals);
    }

    internal Shader Plain => plain ??= Find("Unlit")!;

    /// <summary>Registers the shaders (.shader) and GLSL includes (.glsl) embedded in an assembly.</summary>
    public void AddFrom(Assembly assembly)
    {
        foreach (string resource in assembly.GetManifestResourceNames())
        {
            bool isShader = resource.EndsWith(".shader", StringComparison.Ordinal);
            if (!isShader && !resource.EndsWith(".glsl", StringComparison.Ordinal)) continue;
            using var reader = new StreamReader(assembly.GetManifestResourceStream(resource)!);
            if (isShader) Add(reader.ReadToEnd(), resource);
            else includes[resource] = reader.ReadToEnd();
        }
    }

    /// <summary>Registers every shader that a source text defines.</summary>
    public void Add(string text, string file)
    {
        foreach (string name in ShaderText.NamesIn(text)) sources[name] = (text, file);
    }

    internal Shader? Find(string? name)
    {
        if (name is null) return null;
        if (loaded.TryGetValue(name, out var shader) && shader != null) return shader;
        return FindBuiltIn(name);
    }

    /// <summary>
    /// For the packer: ignores the shaders that bundles have loaded under that name. From then on <see cref="Shader.Find"/> gives the built-in one.
    /// </summary>
    public Shader? FindBuiltIn(string name) => sources.TryGetValue(name, out var source) ? Load(source.Text, source.File, name) : null;

    internal Shader Load(string text, string file, string? name)
    {
        var parsed = ShaderText.Parse(text, file, includes);
        var shader = new Shader(parsed, text, name ?? parsed.Names[0]);
        try { Engine.Current.Device.Compile(shader); }
        catch (ShaderException e)
        {
            shader.Supported = false;
            Log.Error(e.Message);
        }
        return loaded[shader.Name] = shader;
    }
}

/// <summary>A GLSL compile or link error; the message names file and line.</summary>
public sealed class ShaderException(string message) : Exception(message);
