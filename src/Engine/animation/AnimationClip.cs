using System.ComponentModel;
using System.Numerics;

namespace EbonEngine;

/// <summary>What a clip does at its end. <see cref="Default"/> uses the clip's own mode.</summary>
public enum PlayMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, Hold = 8 }

/// <summary>The local poses of one object, sampled at equal intervals over the whole clip.</summary>
/// <param name="Path">Relative to the object that plays the clip; empty for that object itself.</param>
public sealed record BoneTrack(string Path, BoneParts Parts, BonePose[] Frames)
{
    /// <param name="at">Returns the pose at a normalized time from 0 to 1.</param>
    public static BoneTrack Of(string path, BoneParts parts, int frames, Func<float, BonePose> at) =>
        new(path, parts, [.. Enumerable.Range(0, frames).Select(frame => at(frames < 2 ? 0 : frame / (frames - 1f)))]);
}

/// <summary>
/// Animates one value. <see cref="Component"/> and <see cref="Field"/> are a component class and one of its stored fields,
/// "GameObject" and "Active", or "Material" and a shader property of the renderer.
/// </summary>
public sealed partial class ValueTrack
{
    [Stored] public string Path = "", Component = "", Field = "";
    /// <summary>The index of the vector component or colour channel, 0 to 3.</summary>
    [Stored] public int Part;
    /// <summary>Keyed in seconds.</summary>
    [Stored] public Curve Curve = new();

    /// <summary>The object, renderer or component that the track animates when <paramref name="root"/> plays it; null if there is none.</summary>
    public EngineObject? FindTarget(Transform root)
    {
        if ((Path.Length == 0 ? root : root.Find(Path))?.GameObject is not { } holder) return null;
        return Component switch { "GameObject" => holder, "Material" => holder.Get<Renderer>(), var name => holder.Get(name) };
    }
}

/// <summary>An animation that any hierarchy with matching names can play.</summary>
/// <remarks>Poses are stored frame by frame, so sampling all bones reads contiguous memory.</remarks>
public sealed class AnimationClip : EngineObject
{
    internal readonly string[] Paths;
    internal readonly BoneParts[] Parts;
    internal readonly BonePose[] Poses;
    internal readonly ValueTrack[] Values;
    internal readonly int FrameCount;

    /// <param name="mode">The wrap mode that applies unless the player overrides it.</param>
    public AnimationClip(string name, float length, PlayMode mode, BoneTrack[] bones, ValueTrack[]? values = null)
    {
        int frames = bones.Length == 0 ? 1 : bones[0].Frames.Length;
        if (length is not (> 0 and < float.PositiveInfinity) || frames == 0 || Array.Exists(bones, bone => bone.Frames.Length != frames))
            throw new ArgumentException($"{name}: a clip takes time, and all its tracks have equally many frames.");
        Name = name;
        Length = length;
        Mode = mode;
        FrameCount = frames;
        Values = values ?? [];
        Paths = Array.ConvertAll(bones, static bone => bone.Path);
        Parts = Array.ConvertAll(bones, static bone => bone.Parts);
        Poses = new BonePose[frames * bones.Length];
        for (int i = 0; i < Poses.Length; i++) Poses[i] = bones[i % bones.Length].Frames[i / bones.Length];
    }

    /// <summary>Seconds.</summary>
    public float Length { get; }
    public PlayMode Mode { get; }
    public bool Loops => Mode is PlayMode.Loop or PlayMode.PingPong;

    [EditorBrowsable(EditorBrowsableState.Never)]
    public IReadOnlyList<string> BonePaths => Paths;
    [EditorBrowsable(EditorBrowsableState.Never)]
    public IReadOnlyList<ValueTrack> ValueTracks => Values;

    /// <summary>Poses the hierarchy at a time in seconds, clamped to the clip's length.</summary>
    public void Sample(GameObject target, float time)
    {
        var rig = new Rig(target.Transform);
        rig.Begin();
        rig.Blend(rig.Bind(this), TimeAfter(time / Length, PlayMode.Hold), 1, 1);
        rig.Write();
    }

    /// <summary>Converts an unwrapped normalized time to seconds within the clip.</summary>
    internal float TimeAfter(double cycles, PlayMode mode)
    {
        if (mode is not (PlayMode.Loop or PlayMode.PingPong)) return (float)Math.Clamp(cycles, 0, 1) * Length;
        double whole = Math.Floor(cycles), part = cycles - whole;
        bool isReversed = mode == PlayMode.PingPong && ((long)whole & 1) != 0;
        return (float)(isReversed ? 1 - part : part) * Length;
    }
}
