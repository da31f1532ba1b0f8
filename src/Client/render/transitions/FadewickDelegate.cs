using EbonEngine;

namespace Client.Render;

/// <summary>One kind of screen transition: it sets <see cref="Fadewick"/>'s material up and maps progress to its values.</summary>
public interface FadewickDelegate
{
    void Init(Fadewick fadewick);
    /// <summary>Null for a quad that fills the screen.</summary>
    Mesh? meshForDisplay() => null;
    /// <summary>Null for a capture of the screen.</summary>
    Texture? textureForDisplay() => null;
    /// <param name="progress">From 0, where the capture covers the screen, to 1, where it is gone.</param>
    void onScreenObscured(Fadewick fadewick, float progress);
    /// <summary>The transition is over, or another one replaces it, at any progress.</summary>
    void End(Fadewick fadewick) { }
}
