using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// Every shader that the client asks for, by its exact name. They come in one bundle with a table of names; once that is
/// open each is there when it is first asked for, and the rest follows in the background.
/// </summary>
public sealed partial class ShaderManager : Singleton<ShaderManager>
{
    /// <summary>Their clipped forms come again with other bundles, and the newest counts.</summary>
    static readonly string[] replaceable =
        ["Hidden/Unlit/Text", "Hidden/Unlit/Transparent", "Unlit/Text", "Unlit/BMFont", "Unlit/Transparent", "Hidden/Unlit/BMFont"];

    readonly Dictionary<string, Shader> mShaderDic = [];
    /// <summary>Where the open bundle has the shader of a name.</summary>
    readonly Dictionary<string, string> shaderNamePath = [];
    AssetBundle? _shaderBundle;

    /// <summary>Raised when the shader bundle has loaded, before the loader's own callback.</summary>
    internal static Action? bundleLoaded;

    /// <summary>Until the game's shaders have been loaded, those that come with the program serve.</summary>
    internal Shader? FindLoadedOrBuiltIn(string name) => mAllShaderLoadComplete || mShaderDic.ContainsKey(name) ? FindShader(name) : Shader.Find(name);

    /// <summary>None, and a warning, for a name that nothing offers.</summary>
    public Shader? FindShader(string? shaderName)
    {
        if (!string.IsNullOrEmpty(shaderName))
        {
            if (mShaderDic.TryGetValue(shaderName, out var known)) return known;
            if (_shaderBundle != null && shaderNamePath.TryGetValue(shaderName, out string? path)
                && EbonInterfaceAdapter.Load(_shaderBundle, path, typeof(Shader)) is Shader loaded)
            {
                AddShader(loaded);
                return loaded;
            }
        }
        JLog.LogWarningOrError("cann't find {0} ! use defaultshader !", shaderName);
        return GetDefaultShader();
    }

    /// <summary>Only among the shaders that have been asked for or added.</summary>
    public Shader? FindShaderWithoutDefault(string? shaderName)
    {
        if (!string.IsNullOrEmpty(shaderName) && mShaderDic.TryGetValue(shaderName, out var known)) return known;
        JLog.LogWarningOrError("FindShaderWithoutDefault cann't find shader = {0} !", shaderName);
        return null;
    }

    /// <summary>What stands in for a shader that is missing: nothing does.</summary>
    public Shader? GetDefaultShader() => null;

    /// <summary>The shader that a model is drawn with while it can be seen through, whatever it has now.</summary>
    public Shader? GetTransparentVersion(Shader? rawShader) => rawShader == null ? null : FindShader("J/Model/Scene/ToonTransparent");

    public void SetGlobalShaderLOD(int level)
    {
        Shader.MaxDetailOfAll = level;
        JLog.Log("SetGlobalShaderLOD {0}", level);
    }

    public void SetSingleShaderLOD(string name, int level)
    {
        if (FindShaderWithoutDefault(name) is { } shader) shader.MaxDetail = level;
        else JLog.LogError("SetSingleShaderLOD {0} failed, shader not found.", name);
    }

    /// <summary>Takes in a shader that came another way.</summary>
    internal void AddShader(Shader? shader)
    {
        if (shader == null) return;
        if (Array.Exists(replaceable, start => shader.Name.StartsWith(start, StringComparison.Ordinal))) mShaderDic[shader.Name] = shader;
        else if (!mShaderDic.TryAdd(shader.Name, shader))
            JLog.LogWarningOrError("Shader have been contained in more than one dependency shader bundle! name = {0}", shader.Name);
        else if (!shader.Supported) JLog.LogWarningOrError("Shader is not supported on this graphic card !!! shader = {0}", shader.Name);
    }
}
