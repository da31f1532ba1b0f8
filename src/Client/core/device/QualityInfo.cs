namespace Client.Core;

public partial class HardWareQuality
{
    /// <summary>
    /// The settings of one quality level. Times are in seconds, distances in world units from the main camera. A cull distance is that of a layer;
    /// 0 shows the layer up to <see cref="mCameraClipFar"/>.
    /// </summary>
    public class QualityInfo
    {
        public float mCameraClipFar = 120;
        public float mTerrainLayerCullDistance = 45;
        /// <summary>Of the layer "ItemObject".</summary>
        public float mObjectLayerClipDistance = 35;
        public float mMonsterLayerCullDistance = 35;
        public float mNPCLayerCullDistance = 35;
        /// <summary>Of the layer "Effect".</summary>
        public float mStaticEffectLayerCullDistance = 30;
        /// <summary>For scripts only: see <see cref="GetTargetFrameRate"/>.</summary>
        public int mTargetFrameRate = 30;
        /// <summary>As <see cref="GetParticleBalanceCount"/> tells.</summary>
        public short mParticleBalanceCount = 60;
        /// <summary>
        /// Effect templates: "mFxUpdateFrequency" is the interval between two sweeps, "mFxTemplateLiveTime" the lifetime of an unused one.
        /// </summary>
        public float mFxUpdateFrequency = 60, mFxTemplateLiveTime = 120;
        /// <summary>
        /// The pool of inactive scene objects: "mUpdateFrequency" is the interval between two sweeps, "mWornTime" the lifetime of an unused one.
        /// </summary>
        public float mUpdateFrequency = 20, mWornTime = 180;
        /// <summary>For scripts only.</summary>
        public int mGCWeightThreshold = 400;

        // For scripts only
        /// <summary>For scripts only.</summary>
        public float[] mSceneEffectAoiRadis = [70, 80];
        /// <summary>For scripts only.</summary>
        public int mSceneEffectCount = 20;
        /// <summary>For scripts only.</summary>
        public int mPlayerCount = 20;
        /// <summary>For scripts only.</summary>
        public int mPlayerWingCount = 20;
        /// <summary>For scripts only.</summary>
        public float mMemoryVailRatio = 0.2f;
        /// <summary>For scripts only.</summary>
        public float mMemoryBaselineRatio = -1;
    }
}
