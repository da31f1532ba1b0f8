using System.Numerics;
using EbonEngine;
using MaterialState = Client.Actor.SkelvoPlayerResources.MaterialState;

namespace Client.Actor;

/// <summary>
/// Plays baked clips on one object. The shader reads the bone matrices from a texture, so all that a player hands to the
/// GPU is its frame index, in its property block.
/// </summary>
public sealed class SkelvoPlayer
{
    static readonly PropertyId FrameId = "_Skelvo_FrameIndex_PixelSegmentation", RootMotionId = "_Skelvo_RootMotion";
    static readonly PropertyId CrossFadeId = "_Skelvo_FrameIndex_PixelSegmentation_Blend_CrossFade", CrossFadeRootMotionId = "_Skelvo_RootMotion_CrossFade";

    readonly MeshFilter filter;
    readonly MeshRenderer renderer;
    readonly PropertySet mpb = new();
    readonly SkelvoClip? defaultClip;
    readonly (int Bone, Transform Joint)[] joints;
    /// <summary>For each material state, the list that the renderer gets.</summary>
    readonly Material?[][] materialLists = [[null], [null], [null]];

    SkelvoClip? playingClip, lastPlayedClip;
    /// <summary>Seconds into the playing clip and into the one that it fades from.</summary>
    double time, lastPlayedTime;
    /// <summary>Seconds by which this player's loops are ahead of the shared clock.</summary>
    float timeDiff;
    float crossFadeTime, crossFadeProgress;

    /// <summary>The frame of the playing clip that the property block holds.</summary>
    int lastPlayingFrameIndex = -1;
    /// <summary>The last of the <see cref="ElapsedFrames"/> whose events and root motion have been applied.</summary>
    long passedFrame;
    /// <summary>Incremented whenever a clip starts.</summary>
    int playNumber;

    /// <summary>Gets the id of each event whose frame is reached, also when that frame is never drawn.</summary>
    public event Action<SkelvoPlayer, int>? onAnimEvent;

    /// <summary>Draw with the extended material.</summary>
    public bool isUseExtend;
    public bool rootMotionEnabled, lodEnabled;
    public SkelvoCullingMode cullingMode;

    /// <summary>Null once the component has gone.</summary>
    public SkelvoPlayerResources? res { get; private set; }
    public bool isPlaying { get; private set; }
    public string? PlayingClipName => playingClip?.name;

    internal SkelvoPlayer(GameObject owner, SkelvoPlayerResources resources, int defaultClipIndex)
    {
        res = resources;
        filter = owner.GetOrAdd<MeshFilter>();
        filter.Mesh = resources.mesh;
        renderer = owner.GetOrAdd<MeshRenderer>();
        ShowMaterial();
        joints = [.. resources.anim.bones.Index().Where(static bone => bone.Item.isExposed).Select(bone =>
            (bone.Index, owner.Transform.Find(bone.Item.name) ?? new GameObject(bone.Item.name, owner.Transform).Transform))];
        var clips = resources.anim.clips;
        defaultClip = clips.Length > 0 ? clips[Math.Clamp(defaultClipIndex, 0, clips.Length - 1)] : null;
        if (defaultClip is not null) Start(defaultClip);
    }

    /// <summary>0 on the first frame of the clip and 1 on the last, also in a loop.</summary>
    public float NormalizedTime => playingClip switch
    {
        null => 0,
        { FrameCount: 1 } => 1,
        _ => FrameIndex / (playingClip.FrameCount - 1f),
    };

    /// <summary>The clip has reached its end since it started, although a loop's last frame may never have been drawn.</summary>
    internal bool HasPlayedThrough { get; private set; }

    /// <summary>A paused loop keeps its own time: other players keep the shared clock running.</summary>
    double CurrentTime => playingClip!.wrapMode == SkelvoWrapMode.Loop && isPlaying
        ? res!.time + (playingClip.individualDifferenceEnabled ? timeDiff : 0)
        : time;

    int FrameIndex => playingClip!.FrameAt(CurrentTime);
    /// <summary>The frame index, which does not wrap around in a loop.</summary>
    long ElapsedFrames => playingClip!.wrapMode == SkelvoWrapMode.Loop ? (long)(CurrentTime * playingClip.fps) : FrameIndex;
    bool IsCrossFading => playingClip is not null && lastPlayedClip is not null && crossFadeTime > 0 && crossFadeProgress <= crossFadeTime;

    MaterialState State => isUseExtend ? MaterialState.Extend
        : IsCrossFading ? MaterialState.RootOff_BlendOn_CrossFadeRootOff
        : MaterialState.RootOff_BlendOff;

    /// <summary>The clip that is playing restarts only when it has ended or is paused.</summary>
    public void Play(string? clipName)
    {
        if (Find(clipName) is { } clip && (clip != playingClip || MayRestart)) Start(clip);
    }

    /// <summary>Starts a clip at a normalized time. A loop joins the shared clock instead.</summary>
    internal void Continue(string clipName, float normalizedTime)
    {
        if (Find(clipName) is { } clip) Start(clip, normalizedTime * clip.length);
    }

    public void CrossFade(string? clipName, float fadeLength)
    {
        if (playingClip is not null && Find(clipName) is { } clip && clip != playingClip)
        {
            crossFadeProgress = 0;
            crossFadeTime = fadeLength;
        }
        Play(clipName);
    }

    /// <summary>Pauses.</summary>
    public void Stop()
    {
        if (playingClip is not null) time = CurrentTime;
        isPlaying = false;
    }

    public void Resume()
    {
        if (isPlaying || playingClip is null) return;
        isPlaying = true;
        // A loop joins the shared clock again, without playing the frames that it has missed.
        if (playingClip.wrapMode == SkelvoWrapMode.Loop) passedFrame = ElapsedFrames;
    }

    public SkelvoMaterial? GetCurrentMaterial() => res?.GetMaterial(State);

    /// <summary>The material itself, not a copy, becomes the extended material of all players of this animation.</summary>
    public void ReplaceExtendMat(Material? material) => res?.ReplaceExtendMat(material);

    public PropertySet GetPropertyBlock() => mpb;
    public void SetMaterialPropertBlock() => renderer.Overrides = mpb;

    /// <summary>Replaces the values that the model has set, and keeps the pose.</summary>
    public void SetValues(PropertySet values)
    {
        mpb.Clear();
        mpb.CopyFrom(values);
        if (res is null || playingClip is null) return;
        ShowMaterial();
        ShowFrame();
    }

    bool MayRestart => !isPlaying || playingClip!.wrapMode == SkelvoWrapMode.Once && FrameIndex == playingClip.FrameCount - 1;

    SkelvoClip? Find(string? clipName)
    {
        foreach (var clip in res?.anim.clips ?? [])
            if (clip.name == clipName) return clip;
        return null;
    }

    void Start(SkelvoClip clip, float from = 0)
    {
        if (!Enum.IsDefined(clip.wrapMode)) throw new NotSupportedException($"The clip {clip.name} has the unknown wrap mode {clip.wrapMode}.");
        lastPlayedClip = playingClip;
        lastPlayedTime = playingClip is null ? 0 : CurrentTime;
        playingClip = clip;
        time = from;
        timeDiff = GameRandom.Between(0, clip.length);
        isPlaying = true;
        passedFrame = ElapsedFrames - 1;
        HasPlayedThrough = false;
        playNumber++;
        // Update now, since this frame's update may be over: a model that arrives in the late update is drawn in the same frame.
        ShowMaterial();
        ShowFrame();
    }

    /// <summary>Hot: runs for every player in every frame.</summary>
    internal void Update(float seconds)
    {
        if (res is null || playingClip is null) return;
        bool isSeen = cullingMode == SkelvoCullingMode.AlwaysAnimate || renderer.Visible;
        bool isCulled = !isSeen && cullingMode == SkelvoCullingMode.CullCompletely;
        if (isPlaying && !isCulled) Advance(seconds);
        ShowLevelOfDetail();
        // A paused model may still be dissolved, or have its property block taken off.
        ShowMaterial();
        SetMaterialPropertBlock();
        if (isSeen && FrameIndex != lastPlayingFrameIndex) ShowFrame();
        if (isCulled) passedFrame = ElapsedFrames;
        else PassFrames(playingClip);
    }

    /// <summary>Moves the object and raises the events of each frame since the last step, for at most one cycle of a loop.</summary>
    void PassFrames(SkelvoClip clip)
    {
        long now = ElapsedFrames;
        passedFrame = Math.Max(passedFrame, now - clip.FrameCount);
        // A listener may pause the player, start a clip or destroy the object.
        int play = playNumber;
        while (passedFrame < now && isPlaying && play == playNumber)
        {
            int frame = (int)(++passedFrame % clip.FrameCount);
            HasPlayedThrough |= frame == clip.FrameCount - 1;
            if (HasRootMotion(clip, frame)) MoveRoot(clip.frames[frame]);
            foreach (var mark in clip.events)
                if (mark.frameIndex == frame) onAnimEvent?.Invoke(this, mark.eventId);
        }
    }

    bool HasRootMotion(SkelvoClip clip, int frame) => rootMotionEnabled && clip.rootMotionEnabled && frame < clip.frames.Length;

    void MoveRoot(SkelvoFrame frame)
    {
        var root = renderer.Transform;
        root.LocalPosition += Vector3.Transform(frame.RootMotionStep * root.LocalScale, root.LocalRotation);
        root.LocalRotation = Quaternion.Normalize(root.LocalRotation * frame.rootMotionDeltaRotation);
    }

    void ShowLevelOfDetail()
    {
        if (res!.anim.lodMeshes.Length == 0) return;
        var camera = lodEnabled ? Camera.Main?.Viewpoint : null;
        var simpler = camera is null ? null : res.anim.LodMeshAt(Vector3.Distance(camera.Transform.Position, renderer.Transform.Position));
        filter.Mesh = simpler ?? res.mesh;
    }

    void Advance(float seconds)
    {
        res!.AdvanceClock(seconds);   // moves once per frame, for whichever player comes first
        time = Math.Min(time + seconds, playingClip!.length);
        if (!IsCrossFading) return;
        crossFadeProgress += seconds;
        lastPlayedTime += seconds;
    }

    void ShowMaterial()
    {
        var record = res!.GetMaterial(State);
        res.Refresh(record);
        // The extended material may serve other animations at the same time, whose bones are in other textures.
        if (isUseExtend) res.SetTexture(mpb);
        if (ReferenceEquals(renderer.SharedMaterial, record.material)) return;
        var list = materialLists[(int)State];
        list[0] = record.material;
        renderer.SharedMaterials = list;
    }

    void ShowFrame()
    {
        var clip = playingClip!;
        int frame = FrameIndex;
        lastPlayingFrameIndex = frame;
        mpb.Set(FrameId, new Vector4(frame, clip.pixelSegmentation, 0, 0));
        SetRootMotion(RootMotionId, clip, frame);
        if (IsCrossFading)
        {
            int before = lastPlayedClip!.FrameAt(lastPlayedTime);
            mpb.Set(CrossFadeId, new Vector4(before, lastPlayedClip.pixelSegmentation, Math.Clamp(crossFadeProgress / crossFadeTime, 0, 1), 0));
            SetRootMotion(CrossFadeRootMotionId, lastPlayedClip, before);
        }
        SetMaterialPropertBlock();
        if (frame < clip.frames.Length) MoveJoints(clip.frames[frame]);
    }

    void SetRootMotion(PropertyId id, SkelvoClip clip, int frame)
    {
        if (HasRootMotion(clip, frame)) mpb.Set(id, clip.frames[frame].RootMotionInv(res!.anim.rootBoneIndex));
    }

    void MoveJoints(SkelvoFrame frame)
    {
        foreach (var (bone, joint) in joints)
        {
            if (joint == null
                || !Matrix4x4.Decompose(res!.anim.bones[bone].BindposeInv * frame.matrices[bone], out _, out var rotation, out var position)) continue;
            joint.LocalPosition = position;
            joint.LocalRotation = rotation;
        }
    }

    /// <summary>Resets what the last model changed, before the object is reused.</summary>
    internal void ResetForReuse()
    {
        isUseExtend = false;
        onAnimEvent = null;
        crossFadeTime = 0;
        mpb.Clear();
        if (res is not null && defaultClip is not null) Start(defaultClip);
    }

    /// <summary>Ends the player and returns its resources, which the caller must unregister.</summary>
    internal SkelvoPlayerResources? Detach()
    {
        var resources = res;
        res = null;
        playingClip = null;
        isPlaying = false;
        HasPlayedThrough = false;
        return resources;
    }
}
