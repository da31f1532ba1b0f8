using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// The registry of shaders by exact name. They come from one indexed bundle: once it is open, each shader loads on first request,
/// and the rest are preloaded over the following frames.
/// </summary>
public sealed partial class ShaderManager : Singleton<ShaderManager>
{
    /// <summary>Name prefixes of shaders whose clipped variants also come in other bundles. The newest copy wins.</summary>
    static readonly string[] replaceable =
        ["Hidden/Unlit/Text", "Hidden/Unlit/Transparent", "Unlit/Text", "Unlit/BMFont", "Unlit/Transparent", "Hidden/Unlit/BMFont"];

    readonly Dictionary<string, Shader> mShaderDic = [];
    /// <summary>Maps shader names to asset paths in the open bundle.</summary>
    readonly Dictionary<string, string> shaderNamePath = [];
    AssetBundle? _shaderBundle;

    /// <summary>Raised when the shader bundle has loaded, before the loader's own callback.</summary>
    internal static Action? bundleLoaded;

    /// <summary>Falls back to the built-in shaders until the game's shaders have loaded.</summary>
    internal Shader? FindLoadedOrBuiltIn(string name) => mAllShaderLoadComplete || mShaderDic.ContainsKey(name) ? FindShader(name) : Shader.Find(name);

    /// <summary>Logs a warning and returns null for an unknown name.</summary>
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

    /// <summary>Searches only the shaders that are already loaded.</summary>
    public Shader? FindShaderWithoutDefault(string? shaderName)
    {
        if (!string.IsNullOrEmpty(shaderName) && mShaderDic.TryGetValue(shaderName, out var known)) return known;
        JLog.LogWarningOrError("FindShaderWithoutDefault cann't find shader = {0} !", shaderName);
        return null;
    }

    /// <summary>Always null: there is no fallback shader.</summary>
    public Shader? GetDefaultShader() => null;

    /// <summary>The shader for drawing a model as transparent. It is the same for every input shader, and null for null.</summary>
    public Shader? GetTransparentVersion(Shader? rawShader) => rawShader == null ? null : FindShader("J/Model/Scene/ToonTransparent");

    /// <summary>Shaders whose source says "detail N" with a higher N are replaced by their fallback.</summary>
    public void SetGlobalShaderLOD(int level)
    {
        Shader.MaxDetailOfAll = level;
        JLog.Log("SetGlobalShaderLOD {0}", level);
    }

    /// <summary>As <see cref="SetGlobalShaderLOD"/>, for one shader, which must have been loaded.</summary>
    public void SetSingleShaderLOD(string name, int level)
    {
        if (FindShaderWithoutDefault(name) is { } shader) shader.MaxDetail = level;
        else JLog.LogError("SetSingleShaderLOD {0} failed, shader not found.", name);
    }

    /// <summary>Registers a shader that was loaded elsewhere.</summary>
    internal void AddShader(Shader? shader)
    {
        if (shader == null) return;
        if (Array.Exists(replaceable, start => shader.Name.StartsWith(start, StringComparison.Ordinal))) mShaderDic[shader.Name] = shader;
        else if (!mShaderDic.TryAdd(shader.Name, shader))
            JLog.LogWarningOrError("Shader have been contained in more than one dependency shader bundle! name = {0}", shader.Name);
        else if (!shader.Supported) JLog.LogWarningOrError("Shader is not supported on this graphic card !!! shader = {0}", shader.Name);
    }
}
