using System.Numerics;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>Makes a model's materials read the depth map of its avatar, through the self-shadow version of each shader.</summary>
sealed class SelfShadow(RenderTexture? depthMap, Matrix4x4 worldToMap) : ModelEffect
{
    const string ShaderSuffix = "SelfShadow";

    public override Action<Material> ChangeMaterial => material =>
    {
        material.Shader = GetSelfShadowShader(material.Shader);
        material.Set("_DepthTexture", depthMap);
        material.Set("_ShadowMatrix", worldToMap);
    };

    public override bool Step() => true;

    static Shader GetSelfShadowShader(Shader rawShader)
    {
        if (rawShader.Name.Contains(ShaderSuffix, StringComparison.Ordinal)) return rawShader;
        var shaders = ShaderManager.Instance;
        return shaders.FindShaderWithoutDefault(rawShader.Name + ShaderSuffix) ?? shaders.FindShader("J/ModelEffect/SelfShadowTexture") ?? rawShader;
    }
}
