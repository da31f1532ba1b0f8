using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace EbonEngine;

/// <summary>
/// A shader with values for its properties, which go by their names in the shader, such as "_MainTex". Values survive a change of
/// shader, even those that the current one does not declare. Reading a property without a value gives the shader's default; one
/// that the shader lacks is 0, null or the identity matrix.
/// </summary>
public sealed class Material : EngineObject
{
    static readonly PropertyId MainTextureId = "_MainTex", ColorId = "_Color";

    Shader shader;

    /// <summary>A null shader selects the unlit one.</summary>
    public Material(Shader? shader)
    {
        this.shader = shader.OrNull() ?? Shader.Plain;
        Name = this.shader.Name;
    }

    public Material(Material source)
    {
        shader = source.shader;
        Name = source.Name;
        RenderQueue = source.RenderQueue;
        CopyFrom(source);
    }

    /// <summary>The constructor, for scripts.</summary>
    /// <param name="shader">Null selects the unlit one.</param>
    public static Material Create(Shader? shader) => new(shader);

    [AllowNull]
    public Shader Shader { get => shader; set => shader = value.OrNull() ?? Shader.Plain; }
    /// <summary>Only the values that have been set, without the shader's defaults.</summary>
    public PropertySet Properties { get; } = new();
    public KeywordSet Keywords { get; } = new();

    /// <summary>The renderer that made this material as its private copy.</summary>
    internal Renderer? Owner;

    /// <summary>The copy that clones of the owner share.</summary>
    Material? snapshot;

    /// <summary>Clones of the owner get what it looks like now. While that stays the same they share one copy, and are batched.</summary>
    internal override EngineObject? CloneOfThis => Owner?.CloneOfThis is null ? null : snapshot = LooksLike(snapshot) ? snapshot : new(this);

    bool LooksLike([NotNullWhen(true)] Material? other) => other != null && other.shader == shader && other.RenderQueue == RenderQueue
        && other.Keywords.SequenceEqual(Keywords) && other.Properties.HasSameValues(Properties);

    /// <summary>Null uses the shader's queue.</summary>
    public int? RenderQueue { get; set; }
    /// <summary>Lower numbers draw first.</summary>
    public int Queue => RenderQueue ?? shader.Queue;
    /// <summary>Drawn after everything opaque, from back to front.</summary>
    public bool IsTransparent => Queue > DrawList.LastOpaqueQueue;

    /// <summary>The shader's value of a tag. Every material has the tag "Queue": the name of its render queue.</summary>
    internal string? TagValue(string tag) => shader.Tags.GetValueOrDefault(tag) ?? (tag == "Queue" ? QueueName : null);

    string QueueName => Queue switch
    {
        < 2000 => "background",
        < 2450 => "solid",
        <= DrawList.LastOpaqueQueue => "cutout",
        < 4000 => "transparent",
        _ => "overlay",
    };

    /// <summary>True when the shader declares the property.</summary>
    public bool Has(PropertyId id) => shader.Defaults.Has(id);

    public void Set(PropertyId id, float value) => Properties.Set(id, value);
    public void Set(PropertyId id, Vector4 value) => Properties.Set(id, value);
    public void Set(PropertyId id, Color value) => Properties.Set(id, value);
    public void Set(PropertyId id, Texture? value)
    {
        if (value is { Wrap: WrapMode.ClampUntilRepeated }) value.Wrap = WrapMode.Repeat;   // the material may repeat it
        Properties.Set(id, value);
    }
    public void Set(PropertyId id, in Matrix4x4 value) => Properties.Set(id, value);

    public float GetFloat(PropertyId id) => Holder(id).GetFloat(id);
    public Vector4 GetVector(PropertyId id) => Holder(id).GetVector(id);
    public Color GetColor(PropertyId id) => Holder(id).GetColor(id);
    public Texture? GetTexture(PropertyId id) => Holder(id).GetTexture(id);
    public Matrix4x4 GetMatrix(PropertyId id) => Holder(id).GetMatrix(id);

    /// <summary>The property "_MainTex".</summary>
    public Texture? MainTexture { get => GetTexture(MainTextureId); set => Set(MainTextureId, value); }
    /// <summary>The property "_Color".</summary>
    public Color Color { get => GetColor(ColorId); set => Set(ColorId, value); }
    /// <summary>As <see cref="SetTextureScale"/>, for "_MainTex".</summary>
    public Vector2 MainTextureScale { get => GetTextureScale(MainTextureId); set => SetTextureScale(MainTextureId, value); }
    /// <summary>As <see cref="SetTextureOffset"/>, for "_MainTex".</summary>
    public Vector2 MainTextureOffset { get => GetTextureOffset(MainTextureId); set => SetTextureOffset(MainTextureId, value); }

    public Vector2 GetTextureScale(PropertyId texture) { var p = Placement(texture); return new(p.X, p.Y); }
    public Vector2 GetTextureOffset(PropertyId texture) { var p = Placement(texture); return new(p.Z, p.W); }
    /// <param name="texture">The property that holds the texture.</param>
    /// <param name="scale">How many times the texture fits into the surface's UVs from 0 to 1; at first (1, 1).</param>
    public void SetTextureScale(PropertyId texture, Vector2 scale) =>
        Set(texture.Placement, Placement(texture) with { X = scale.X, Y = scale.Y });
    /// <param name="texture">The property that holds the texture.</param>
    /// <param name="offset">Shifts the picture against the UVs; 1 is the whole texture.</param>
    public void SetTextureOffset(PropertyId texture, Vector2 offset) =>
        Set(texture.Placement, Placement(texture) with { Z = offset.X, W = offset.Y });

    /// <summary>Copies the other material's values and keywords, but not its shader or render queue.</summary>
    public void CopyFrom(Material source)
    {
        Properties.CopyFrom(source.Properties);
        Keywords.CopyFrom(source.Keywords);
    }

    Vector4 Placement(PropertyId texture) =>
        Properties.Has(texture.Placement) ? Properties.GetVector(texture.Placement) : new(1, 1, 0, 0);

    PropertySet Holder(PropertyId id) => Properties.Has(id) ? Properties : shader.Defaults;
}
