using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Grayscale, blur, and icons that repeat.
partial class UITexture
{
    /// <summary>The blur shader's passes: downsampling, and blurring along a direction.</summary>
    const int ShrinkPass = 0, SpreadPass = 1;

    static readonly PropertyId parameter = "_Parameter";

    [Stored] bool mGray, mBlur;
    Shader? mGrayShader;
    /// <summary>The gray shader variant has been looked up.</summary>
    bool grayShaderLookedUp;
    /// <summary>Drawn in place of the picture: it is blurred, or cut out of its atlas because it repeats.</summary>
    Texture? processed;
    (int Power, float Radius, int Iterations) blurredWith;

    /// <summary>The blurred picture is downsampled by 2 to this power.</summary>
    [Stored] public int power = 2;
    /// <summary>The higher, the more the picture is blurred.</summary>
    [Stored] public float radius = 5;
    /// <summary>How often it is blurred, each time more widely.</summary>
    [Stored] public int iterations = 2;

    /// <summary>Without a gray shader variant the texture keeps its colours.</summary>
    public bool Gray { get => mGray; set { if (Set(ref mGray, value)) RebindPanel(); } }
    /// <summary>
    /// Blurs the picture as it is now. If it changes, as the image of a camera does, the widget shows that only when this is turned off and on
    /// again.
    /// </summary>
    public bool Blur { get => mBlur; set { if (Set(ref mBlur, value)) Redraw(); } }

    /// <summary>Null when the shader has no gray variant.</summary>
    Shader? GrayShader
    {
        get
        {
            if (!grayShaderLookedUp) mGrayShader = ResCommon.FindShader((mShader.OrNull()?.Name ?? DefaultShader) + "_Gray");
            grayShaderLookedUp = true;
            return mGrayShader.OrNull();
        }
    }

    /// <summary>It shows more than the picture. The UV rectangle of a mirrored picture has a negative size.</summary>
    bool Repeats => mRect is not { X: >= 0 and <= 1, Y: >= 0 and <= 1, Right: >= 0 and <= 1, Top: >= 0 and <= 1 };
    bool NeedsProcessing => mBlur || useDynamicAtlas && Repeats;

    /// <summary>Processes the picture again, if need be, and batches the widget by its new texture.</summary>
    internal void Redraw()
    {
        DestroyNow(processed);
        blurredWith = (power, radius, iterations);
        processed = HasPicture && NeedsProcessing ? Process(shown.Picture!.Extract()) : null;
        RebindPanel();
    }

    /// <summary>
    /// Does not destroy the source, which may be the shown texture itself. The result never is that texture: without a blur, only a
    /// packed picture gets here, and then the source is a copy.
    /// </summary>
    Texture? Process(Texture source) =>
        !mBlur ? source : ResCommon.FindShader("Hidden/J/Blur") is { } shader ? Blurred(source, shader) : null;

    RenderTexture Blurred(Texture source, Shader shader)
    {
        var (width, height) = (Math.Max(1, source.Width >> power), Math.Max(1, source.Height >> power));
        var blurred = new RenderTexture(width, height) { Name = "Blurred " + source.Name };
        if (power == 0) Drawing.Copy(source, blurred);
        else
        {
            var blur = new Material(shader);
            float reach = radius / (1 << power);
            blur.Set(parameter, new Vector4(reach, -reach, 0, 0));
            source.Filter = FilterMode.Bilinear;
            Drawing.Copy(source, blurred, blur, ShrinkPass);
            DestroyNow(blur);
        }
        if (iterations > 0 && radius > 0) Spread(blurred, shader);
        return blurred;
    }

    /// <summary>Each iteration blurs along two perpendicular directions; the next one is rotated and three times as wide.</summary>
    void Spread(RenderTexture image, Shader shader)
    {
        using var targets = TemporaryTargets.Begin();
        var blur = new Material(shader);
        var between = targets.Borrow(image.Width, image.Height);
        float upright = (float)image.Height / image.Width;
        for (int step = 0; step < iterations; step++)
        {
            var (sin, cos) = MathF.SinCos(step * MathF.PI / 2 / iterations);
            var line = new Vector2(sin, cos) * radius / MathF.Pow(3, iterations - 1 - step) / 300;
            blur.Set(parameter, new Vector4(line.X * upright, line.Y, 0, 0));
            Drawing.Copy(image, between, blur, SpreadPass);
            blur.Set(parameter, new Vector4(line.Y * upright, -line.X, 0, 0));
            Drawing.Copy(between, image, blur, SpreadPass);
        }
        DestroyNow(blur);
    }
}
