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

    /// <summary>Only stores the level that was first chosen for the device.</summary>
    /// <param name="level">0 low, 1 medium, 2 high, 3 movie.</param>
    public static void SetFirstQualityLevel(int level)
    {
        mFirstQualityLevel = Limit(level);
        JLog.Log("---------FirstQualityLevel: {0} -level ---------------", mFirstQualityLevel);
    }

    /// <summary>
    /// Applies a level to the engine and the main camera: its <see cref="QualityInfo"/> decides how far the camera sees. The default is for 3D
    /// scenes, and hides a 2D map: there, first set the <see cref="QualityInfo.mCameraClipFar"/> to 300 and the five cull distances to 0.
    /// </summary>
    /// <param name="level">0 low, 1 medium, 2 high, 3 movie, which has the settings of high.</param>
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

    /// <summary>Only stores the engine's level; see <see cref="SetPlayerQualityLevel"/>.</summary>
    public static void SetQualitySetting(int level) => QualitySettings.Level = level;
    /// <summary>Only stores the number: the engine shades with one light.</summary>
    public static void SetPixelLightCount(int count) => QualitySettings.PixelLightCount = count;
    /// <summary>Screen refreshes for each frame; 0 does not wait for the screen.</summary>
    public static void SetvSyncCount(int count) => QualitySettings.VsyncCount = count;

    /// <summary>Sets the main camera's far plane and per-layer cull distances, as <see cref="SetPlayerQualityLevel"/> does.</summary>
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

    /// <summary>Has no effect: nothing reads this threshold.</summary>
    internal static void SetQualityRelateProperty() => UnusedAssets.Threshold = GetGCWeightThreshold();

    /// <summary>The settings of the current level.</summary>
    public static QualityInfo GetQualityInfo() => mPlayerQualityLevel switch
    {
        QualityLevelType.High or QualityLevelType.Movie => mHighQuality,
        QualityLevelType.Medium => mMediumQuality,
        _ => mLowQuality,
    };

    /// <summary>Takes effect with the next <see cref="SetPlayerQualityLevel"/>.</summary>
    public static void SetHighQualityInfo(QualityInfo info) => mHighQuality = info ?? throw new ArgumentNullException(nameof(info));
    /// <inheritdoc cref="SetHighQualityInfo"/>
    public static void SetMediumQualityInfo(QualityInfo info) => mMediumQuality = info ?? throw new ArgumentNullException(nameof(info));
    /// <inheritdoc cref="SetHighQualityInfo"/>
    public static void SetLowQualityInfo(QualityInfo info) => mLowQuality = info ?? throw new ArgumentNullException(nameof(info));

    /// <summary>For scripts: the client does not use it.</summary>
    public static int GetGCWeightThreshold() => GetQualityInfo().mGCWeightThreshold;
    /// <summary>The number of particle systems from which on new effects are left out, unless they must be shown.</summary>
    public static short GetParticleBalanceCount() => GetQualityInfo().mParticleBalanceCount;
    /// <summary>For scripts: nothing applies it. Set EbonEngine.Application.TargetFrameRate.</summary>
    public static int GetTargetFrameRate() => GetQualityInfo().mTargetFrameRate;
    /// <summary>Scene materials prepared per frame.</summary>
    public static int GetParseSceneMatCntPerFrame() => mPlayerQualityLevel == QualityLevelType.Low ? 1 : 2;

    static QualityLevelType Limit(int level) => (QualityLevelType)Math.Clamp(level, 0, 3);
}
