using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Writes the clip regions to the material: the panel's own first, then those of its parent panels, each in the panel's space. A texture mask
/// and a legacy "(SoftClip)" shader get the panel's own alone. Unchanged values are not written, so an idle frame uploads nothing to the GPU.
/// </summary>
partial class UIDrawCall
{
    /// <summary>The sharpness of a hard edge.</summary>
    const float Sharp = 1000;

    internal static readonly PropertyId[]
        ClipRange = ["_ClipRange0", "_ClipRange1", "_ClipRange2", "_ClipRange3"],
        ClipArgs = ["_ClipArgs0", "_ClipArgs1", "_ClipArgs2", "_ClipArgs3"];
    static readonly PropertyId clipTextureId = "_ClipTex", clipSharpnessId = "_ClipSharpness";

    readonly Vector4[] ranges = new Vector4[MaxClipRegions], arguments = new Vector4[MaxClipRegions];

    /// <summary>Invalidates the cached values, for a new material.</summary>
    void ForgetClipping()
    {
        Array.Fill(ranges, new(float.NaN));
        Array.Fill(arguments, new(float.NaN));
    }

    void WriteClipping(Material material)
    {
        if (panel is not { } own || mClipCount == 0 && !mTextureClip) return;
        var region = own.drawCallClipRange;
        if (mTextureClip)
        {
            Write(material, ClipRange[0], ref ranges[0], UnitSpace(region));
            if (!ReferenceEquals(material.GetTexture(clipTextureId), clipTexture)) material.Set(clipTextureId, clipTexture);
            onClipChanged?.Invoke();
        }
        else if (mLegacyShader)
        {
            var toUnit = UnitSpace(region);
            Vector2 scale = new(toUnit.Z, toUnit.W), offset = new(toUnit.X, toUnit.Y);
            if (material.MainTextureScale != scale) material.MainTextureScale = scale;
            if (material.MainTextureOffset != offset) material.MainTextureOffset = offset;
            Write(material, clipSharpnessId, ref arguments[0], new(Sharpness(region, own.clipSoftness), 0, 0));
            onClipChanged?.Invoke();
        }
        else
        {
            int level = 0;
            for (var clipping = own; clipping is not null && level < mClipCount; clipping = clipping.parentPanel)
                if (clipping.hasClipping) SetClipping(level++, clipping);
        }
    }

    void SetClipping(int level, UIPanel clipping)
    {
        var region = clipping.drawCallClipRange;
        var softness = clipping.clipSoftness;
        float angle = 0;
        if (!ReferenceEquals(clipping, panel))
        {
            Transform own = panel!.cachedTransform, other = clipping.cachedTransform;
            var place = other.ToLocalPoint(own.Position);
            region.X -= place.X;
            region.Y -= place.Y;
            // Convert to the units of the clipped panel.
            float scale = other.LossyScale.X / own.LossyScale.X;
            if (Math.Abs(scale - 1) > 0.0001f && float.IsFinite(scale))
            {
                region *= scale;
                softness *= scale;
            }
            var turn = other.EulerAngles - own.EulerAngles;
            if (Math.Abs(PentoMath.WrapAngle(turn.X)) > 0.001f || Math.Abs(PentoMath.WrapAngle(turn.Y)) > 0.001f)
                JLog.LogMistake("Panel can only be clipped properly if X and Y rotation is left at 0");
            angle = turn.Z;
        }
        SetClipping(level, region, softness, angle);
    }

    /// <param name="range">Centre and half size.</param>
    /// <param name="angle">The region's rotation relative to the panel, in degrees.</param>
    internal void SetClipping(int index, Vector4 range, Vector2 softness, float angle)
    {
        if (dynamicMaterial is not { } material) return;
        var (sin, cos) = MathF.SinCos(angle * (-MathF.PI / 180));
        Write(material, ClipRange[index], ref ranges[index], UnitSpace(range));
        Write(material, ClipArgs[index], ref arguments[index], new(Sharpness(range, softness), sin, cos));
        onClipChanged?.Invoke();
    }

    static void Write(Material material, PropertyId id, ref Vector4 written, Vector4 value)
    {
        if (written == value) return;
        written = value;
        material.Set(id, value);
    }

    /// <summary>The offset and scale that map the region to -1..1.</summary>
    static Vector4 UnitSpace(Vector4 region) => new(-region.X / region.Z, -region.Y / region.W, 1 / region.Z, 1 / region.W);

    static Vector2 Sharpness(Vector4 region, Vector2 softness) =>
        new(softness.X > 0 ? region.Z / softness.X : Sharp, softness.Y > 0 ? region.W / softness.Y : Sharp);
}
