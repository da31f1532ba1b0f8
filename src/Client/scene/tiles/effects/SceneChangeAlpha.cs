/*
 * Lerps two alphas from their recorded starts to one shared target: Init stores it, Begin calls
 * RecordStart if the tile has a material, and the base class's OnUpdate then calls Apply in each
 * frame.
 */
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>Fades the battle tile, and with it the water of the map's first component.</summary>
sealed partial class SceneChangeAlpha : SceneMaterialChange
{
    static readonly PropertyId waterColorId = "_WaterColor";

    Color mSrcColor, mWaterSrcColor;
    float mDstAlpha;
    Material? mWaterMaterial;

    public void Init(float dstAlpha, float duration, LuaFunction? callBack)
    {
        mDstAlpha = dstAlpha;
        Begin(duration, callBack);
    }

    protected override void RecordStart(Material material)
    {
        mSrcColor = material.Color;
        mWaterMaterial = Scene2DEffectManager.Instance.GetSceneComponentMaterial();
        if (mWaterMaterial != null) mWaterSrcColor = mWaterMaterial.GetColor(waterColorId);
    }

    protected override void Apply(Material material, float progress)
    {
        material.Color = Faded(mSrcColor, progress);
        mWaterMaterial.OrNull()?.Set(waterColorId, Faded(mWaterSrcColor, progress));
    }

    /// <summary>
    /// Writes back the recorded RGB each time, so a tint applied meanwhile is lost; alpha 1 to 0.2
    /// gives 0.6 at progress 0.5.
    /// </summary>
    Color Faded(Color from, float progress) => new(from.R, from.G, from.B, float.Lerp(from.A, mDstAlpha, progress));
}
