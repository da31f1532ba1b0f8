using Client.Render;
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>An image effect that is stored on a story's camera. Its shader comes from the engine, not from the shader registry.</summary>
abstract partial class CinemaImageEffect : ImageEffectBase
{
    protected abstract string ShaderName { get; }

    protected override void OnCreated() => shader = Shader.Find(ShaderName);
}
