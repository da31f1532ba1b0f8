using EbonEngine;

namespace Client.Core;

/// <summary>
/// Graphics quality levels and device capabilities. Scripts choose the level and supply a <see cref="QualityInfo"/> for each;
/// this class applies them.
/// </summary>
public partial class HardWareQuality
{
    public enum QualityLevelType { Low, Medium, High, Movie }

    static QualityLevelType mPlayerQualityLevel, mFirstQualityLevel;
    public static QualityInfo mHighQuality = new(), mMediumQuality = new(), mLowQuality = new();

    /// <summary>Returns the client's cached main camera; bound at start-up.</summary>
    internal static Func<Camera?> getMainCamera = static () => Camera.Main;

    /// <summary>The level first chosen for the device.</summary>
    public static void SetFirstQualityLevel(int level)
    {
        mFirstQualityLevel = Limit(level);
        JLog.Log("---------FirstQualityLevel: {0} -level ---------------", mFirstQualityLevel);
    }

    /// <summary>Applies a level to the engine and the main camera.</summary>
    public static void SetPlayerQualityLevel(int level)
    {
        mPlayerQualityLevel = Limit(level);
        JLog.Log("---------PlayerQualityLevel: {0} -level ---------------", mPlayerQualityLevel);
        SetQualitySetting((int)mPlayerQualityLevel);
        SetCameraQuality();
        SetQualityRelateProperty();
        SetPixelLightCount(2);
    }

    public static int GetPlayerQualityLevel() => (int)mPlayerQualityLevel;
    public static int GetFirstQualityLevel() => (int)mFirstQualityLevel;

    public static void SetQualitySetting(int level) => QualitySettings.Level = level;
    public static void SetPixelLightCount(int count) => QualitySettings.PixelLightCount = count;
    public static void SetvSyncCount(int count) => QualitySettings.VsyncCount = count;

    /// <summary>Sets the main camera's far plane and per-layer cull distances.</summary>
    public static void SetCameraQuality()
    {
        if (getMainCamera() is not { } camera) return;
        var quality = GetQualityInfo();
        camera.Far = quality.mCameraClipFar;

        float[] distances = camera.LayerDistances ?? new float[32];
        Set(CommonConst.TerrainLayer, quality.mTerrainLayerCullDistance);
        Set(CommonConst.EffectLayer, quality.mStaticEffectLayerCullDistance);
        Set(CommonConst.MonsterLayer, quality.mMonsterLayerCullDistance);
        Set(CommonConst.NpcLayer, quality.mNPCLayerCullDistance);
        Set(CommonConst.ItemLayer, quality.mObjectLayerClipDistance);
        camera.LayerDistances = distances;

        void Set(int layer, float distance)
        {
            if (layer >= 0) distances[layer] = distance;
        }
    }

    internal static void SetQualityRelateProperty() => UnusedAssets.Threshold = GetGCWeightThreshold();

    /// <summary>The settings of the current level.</summary>
    public static QualityInfo GetQualityInfo() => mPlayerQualityLevel switch
    {
        QualityLevelType.High or QualityLevelType.Movie => mHighQuality,
        QualityLevelType.Medium => mMediumQuality,
        _ => mLowQuality,
    };

    public static void SetHighQualityInfo(QualityInfo info) => mHighQuality = info ?? throw new ArgumentNullException(nameof(info));
    public static void SetMediumQualityInfo(QualityInfo info) => mMediumQuality = info ?? throw new ArgumentNullException(nameof(info));
    public static void SetLowQualityInfo(QualityInfo info) => mLowQuality = info ?? throw new ArgumentNullException(nameof(info));

    public static int GetGCWeightThreshold() => GetQualityInfo().mGCWeightThreshold;
    public static short GetParticleBalanceCount() => GetQualityInfo().mParticleBalanceCount;
    public static int GetTargetFrameRate() => GetQualityInfo().mTargetFrameRate;
    /// <summary>Scene materials prepared per frame.</summary>
    public static int GetParseSceneMatCntPerFrame() => mPlayerQualityLevel == QualityLevelType.Low ? 1 : 2;

    static QualityLevelType Limit(int level) => (QualityLevelType)Math.Clamp(level, 0, 3);
}
