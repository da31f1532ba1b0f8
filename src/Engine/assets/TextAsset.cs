using System.Text;

namespace EbonEngine;

/// <summary>Raw bytes as an asset: text, tables, or files for other decoders.</summary>
public sealed class TextAsset(string name, ReadOnlyMemory<byte> bytes) : EngineObject
{
    public override string Name { get; set; } = name;
    public ReadOnlyMemory<byte> Bytes => bytes;
    /// <summary>The bytes as UTF-8.</summary>
    public string Text => Encoding.UTF8.GetString(bytes.Span);
}
