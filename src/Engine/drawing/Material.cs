using System.Numerics;

namespace EbonEngine;

/// <summary>A shader property's number. Text converts to it, so each setter serves names and numbers alike.</summary>
public readonly record struct PropertyId(int Number)
{
    public static implicit operator PropertyId(string name) => throw new NotImplementedException();
}

/// <summary>Shader values by property. Materials, renderers' overrides and the global values are all this.</summary>
public sealed class PropertySet
{
    public void Set(PropertyId id, float value) => Set(id, new Vector4(value, 0, 0, 0));
    public void Set(PropertyId id, Vector4 value) => throw new NotImplementedException();
    public void Set(PropertyId id, in Matrix4x4 value) => throw new NotImplementedException();
    public void Set(PropertyId id, Texture? value) => throw new NotImplementedException();
    public bool TryGet<T>(PropertyId id, out T value) => throw new NotImplementedException();
}

public sealed class Material(Shader shader) : EngineObject
{
    public Shader Shader { get; set; } = shader;
    public PropertySet Properties { get; } = new();
    public HashSet<string> Keywords { get; } = [];
    public int? RenderQueue { get; set; }
}

/// <summary>A text asset with passes, states and GLSL bodies, compiled when loaded.</summary>
public sealed class Shader : EngineObject
{
    public static PropertySet Globals => throw new NotImplementedException(); // Engine.Current's
    public static Shader? Find(string name) => throw new NotImplementedException();
    public static Shader Parse(string text, string file) => throw new NotImplementedException();
    public IReadOnlyList<ShaderPass> Passes { get; } = [];
}
