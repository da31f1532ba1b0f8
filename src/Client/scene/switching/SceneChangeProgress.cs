namespace Client.World;

/// <summary>Which loads of one script-driven scene change have ended.</summary>
sealed class SceneChangeProgress
{
    /// <summary>The root of the 2D map, or the 3D scene, has loaded.</summary>
    public bool mLoadEbonSceneComplete;
    /// <summary>The bundles of the map file and of the component list have been read.</summary>
    public bool mLoadSceneConfigComplete, mLoadSceneComponentConfigComplete;
    public bool mLoadSceneModelComplete, mLoadSceneObstacleComplete;
}
