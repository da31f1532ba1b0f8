using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Makes the fading mirror shader premultiply its colours by alpha while this camera renders, as an avatar's texture needs. Mirror
/// floors share that shader and read straight colours.
/// </summary>
sealed partial class PremultipliedMirror : ScriptBehaviour
{
    const string Keyword = "_MIRROR_PREMULTIPLIED";

    protected override void OnBeforeRender() => Shader.GlobalKeywords.Add(Keyword);
    protected override void OnAfterRender() => Shader.GlobalKeywords.Remove(Keyword);
}
