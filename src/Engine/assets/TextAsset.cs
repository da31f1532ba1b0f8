using System.Text;

namespace EbonEngine;

/// <summary>Bytes that the engine carries without looking into them: text, lists, pictures for other decoders.</summary>
public sealed class TextAsset(string name, ReadOnlyMemory<byte> bytes) : EngineObject
{
    public override string Name { get; set; } = name;
    public ReadOnlyMemory<byte> Bytes => bytes;
    /// <summary>The bytes as UTF-8.</summary>
    public string Text => Encoding.UTF8.GetString(bytes.Span);
}
