using EbonEngine;

namespace Client.Res;

/// <summary>The shader bundle's own table: which asset of the bundle holds the shader of a name. Both lists go side by side.</summary>
public sealed partial class ShaderEXConfig : DataAsset
{
    [Stored] public string[] shaderNames = [];
    [Stored] public string[] shaderPaths = [];
}
