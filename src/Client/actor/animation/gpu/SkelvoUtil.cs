using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Actor;

/// <summary>Makes the texture of bone matrices from which the GPU poses a baked model.</summary>
static class SkelvoUtil
{
    /// <summary>Null when an asset is missing, or when the data is too short for the description.</summary>
    public static Texture? CreateTexture2D(TextAsset? textureRawData, SkelvoAnimation? anim)
    {
        if (textureRawData == null || anim == null) return null;
        long needed = (long)anim.textureWidth * anim.textureHeight * TextureFormat.RgbaHalf.BytesPerPixel();
        if (anim.textureWidth < 1 || anim.textureHeight < 1 || textureRawData.Bytes.Length < needed)
        {
            JLog.LogWarningOrError("The bone matrices of {0} do not fill a texture of {1} x {2}.", anim.Name, anim.textureWidth, anim.textureHeight);
            return null;
        }
        var texture = new Texture(anim.textureWidth, anim.textureHeight, TextureFormat.RgbaHalf) { Name = "SkelvoTextureMatrix", Filter = FilterMode.Point };
        texture.SetPixels(textureRawData.Bytes.Span);
        texture.Apply(dropPixels: true);
        return texture;
    }

    /// <summary>The identity for a matrix that has no inverse.</summary>
    public static Matrix4x4 Inverse(in Matrix4x4 matrix) => Matrix4x4.Invert(matrix, out var inverse) ? inverse : Matrix4x4.Identity;
}
