/*
 * Moves the material's intensity linearly from what it holds when Begin calls RecordStart to the
 * target that Init stored.
 */
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>Brightens or darkens the battle tile.</summary>
sealed partial class SceneChangeIntensity : SceneMaterialChange
{
    float mSrcIntensity, mDstIntensity;

    public void Init(float dstIntensity, float duration, LuaFunction? callBack)
    {
        mDstIntensity = dstIntensity;
        Begin(duration, callBack);
    }

    /// <summary>
    /// A restart midway continues from the value reached: going from 1 to 0.4, that is 0.7 at
    /// progress 0.5.
    /// </summary>
    protected override void RecordStart(Material material) => mSrcIntensity = material.GetFloat(ShaderManager.IntensityId);
    protected override void Apply(Material material, float progress) =>
        material.Set(ShaderManager.IntensityId, float.Lerp(mSrcIntensity, mDstIntensity, progress));
}
