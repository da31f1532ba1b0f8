using EbonEngine;

namespace Client.Actor;

/// <summary>What a player still does while no camera sees it: everything, all but showing new poses, or nothing.</summary>
public enum SkelvoCullingMode { AlwaysAnimate, CullUpdateTransforms, CullCompletely }

/// <summary>Makes its object a GPU-skinned model: it holds the baked assets and steps their <see cref="SkelvoPlayer"/>.</summary>
public sealed partial class SkelvoPlayerBehaviour : ScriptBehaviour
{
    static readonly SkelvoPlayerBehaviourManager playerManager = new();

    [Stored] public SkelvoAnimation? anim;
    [Stored] public Mesh? mesh;
    [Stored] public Material? mtrl;
    [Stored] public TextAsset? textureRawData;
    [Stored] public int defaultPlayingClipIndex;
    [Stored] public bool rootMotionEnabled, lodEnabled;
    [Stored] public SkelvoCullingMode cullingMode = SkelvoCullingMode.CullUpdateTransforms;

    public SkelvoPlayer? Player { get; private set; }

    bool HasAssets => anim != null && mesh != null && mtrl != null && textureRawData != null;

    public bool IsVailid() => Player is not null && HasAssets;

    /// <summary>Creates the player, once, and starts the default clip.</summary>
    public void Init()
    {
        if (Player is not null || !HasAssets) return;
        if (playerManager.Register(anim!, mesh!, mtrl!, textureRawData!, this) is not { } resources) return;
        Player = new SkelvoPlayer(GameObject, resources, defaultPlayingClipIndex)
        {
            rootMotionEnabled = rootMotionEnabled, lodEnabled = lodEnabled, cullingMode = cullingMode,
        };
    }

    protected override void OnStart() => Init();

    protected override void OnUpdate()
    {
        if (Player is not { } player) return;
        player.cullingMode = cullingMode;
        player.Update(Time.Delta);
    }

    protected override void OnDestroyed()
    {
        if (Player?.Detach() is { } resources) playerManager.Unregister(resources, this);
        Player = null;
    }
}
