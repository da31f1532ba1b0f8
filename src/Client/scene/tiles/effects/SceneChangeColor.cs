/*
 * Lerps the tile's colour, alpha included, from what RecordStart reads during Begin to the target
 * Init stored before.
 */
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>Tints the battle tile.</summary>
sealed partial class SceneChangeColor : SceneMaterialChange
{
    Color mSrcColor, mDstColor;

    public void Init(float dstColor_r, float dstColor_g, float dstColor_b, float dstColor_a, float duration, LuaFunction? callBack)
    {
        mDstColor = new(dstColor_r, dstColor_g, dstColor_b, dstColor_a);
        Begin(duration, callBack);
    }

    protected override void RecordStart(Material material) => mSrcColor = material.Color;
    /// <summary>
    /// The last call, with progress 1, assigns the target itself, so the end colour does not depend
    /// on Lerp's arithmetic.
    /// </summary>
    protected override void Apply(Material material, float progress) => material.Color = progress < 1 ? Color.Lerp(mSrcColor, mDstColor, progress) : mDstColor;
}
