using EbonEngine;

namespace Client.Res;

/// <summary>The shader bundle's index: parallel arrays of shader names and their asset paths.</summary>
public sealed partial class ShaderEXConfig : DataAsset
{
    [Stored] public string[] shaderNames = [];
    [Stored] public string[] shaderPaths = [];
}
