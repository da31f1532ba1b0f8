using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.Render;

/// <summary>Finds the replacement shaders of the mirror cameras.</summary>
static class MirrorShaders
{
    /// <summary>A missing or unsupported shader switches the mirror off, with one line in the log.</summary>
    public static Shader? FindOrDisable(string name, Behaviour mirror)
    {
        if (ResCommon.FindShader(name) is { Supported: true } shader) return shader;
        JLog.LogWarning("{0} reflects nothing: the shader {1} is missing or not supported.", mirror.Name, name);
        mirror.Enabled = false;
        return null;
    }
}
