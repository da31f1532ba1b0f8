using System.Numerics;
using Client.Render;
using EbonEngine;

namespace Client.Actor;

/// <summary>Blurs the texture that its camera has just rendered. On an avatar's shadow camera it softens the planar shadow.</summary>
public sealed partial class AvatarShadowBlur : ScriptBehaviour
{
    const int DownsamplePass = 0, BlurPass = 1;
    static readonly PropertyId parameterId = "_Parameter";

    /// <summary>The blur works on an image this many times smaller in each direction; at least 1.</summary>
    [Stored] public int power = 1;
    [Stored] public int iterations;
    /// <summary>The reach of the last iteration, in 300ths of the image's height. Each earlier one reaches a third as far.</summary>
    [Stored] public float radius;

    Material? material;

    protected override void OnAfterRender()
    {
        if (Camera.Current?.Target.OrNull() is not { } source) return;
        material = material.OrNull() ?? EffectShaders.NewMaterial(Shader.Find("J/ModelEffect/AvatarShadowBlur"));
        if (material is null) return;

        int divider = Math.Max(power, 1);
        using var targets = TemporaryTargets.Begin();
        var dest = targets.Borrow(source.Width / divider, source.Height / divider);
        source.Filter = FilterMode.Bilinear;
        // Not radius / divider: the stored radii are made for this.
        float spread = radius / MathF.Pow(2, divider);
        Copy(source, dest, new(spread, -spread), DownsamplePass);
        if (iterations >= 1 && radius > 0) Blur(dest, targets.Borrow(dest.Width, dest.Height));
        Drawing.Copy(dest, source);
    }

    /// <summary>Each iteration blurs along two perpendicular axes, turned a little against those before.</summary>
    void Blur(RenderTexture image, RenderTexture spare)
    {
        var toUv = new Vector2((float)image.Height / image.Width, 1);
        for (int i = 0; i < iterations; i++)
        {
            float reach = radius * MathF.Pow(3, i - (iterations - 1)) / 300;
            var (sin, cos) = MathF.SinCos(i * (MathF.PI / 2) / iterations);
            Copy(image, spare, new Vector2(sin, cos) * reach * toUv, BlurPass);
            Copy(spare, image, new Vector2(cos, -sin) * reach * toUv, BlurPass);
        }
    }

    void Copy(RenderTexture source, RenderTexture dest, Vector2 parameter, int pass)
    {
        material!.Set(parameterId, new Vector4(parameter, 0, 0));
        Drawing.Copy(source, dest, material, pass);
    }

    protected override void OnDisabled() => DestroyNow(material);
}
