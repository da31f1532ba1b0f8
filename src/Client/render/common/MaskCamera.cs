using EbonEngine;

namespace Client.Render;

static class MaskCamera
{
    /// <summary>Sets <paramref name="mask"/> up to render the view of another camera straight into a texture, and returns it.</summary>
    public static Camera SetUp(Camera mask, Camera original, RenderTexture target, Color background)
    {
        mask.CopyFrom(original);
        mask.Target = target;
        mask.Aspect = original.Aspect;
        mask.Clear = ClearMode.Color;
        mask.Background = background;
        mask.Samples = 1;
        mask.Hdr = false;
        mask.UsesIntermediateTexture = false;
        mask.Replacement = null;
        mask.ReplacementTag = null;
        return mask;
    }
}
