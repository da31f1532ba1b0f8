using System.Numerics;

namespace EbonEngine;

/// <summary>How a clip goes on at its end. With <see cref="Default"/> it does what was made for it.</summary>
public enum PlayMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, Hold = 8 }

/// <summary>The movement of one object: its placements at even steps from the clip's beginning to its end.</summary>
/// <param name="Path">Below the object that plays the clip; empty for that object itself.</param>
public sealed record BoneTrack(string Path, BoneParts Parts, BonePose[] Frames)
{
    /// <param name="at">The placement from 0, the clip's beginning, to 1, its end.</param>
    public static BoneTrack Of(string path, BoneParts parts, int frames, Func<float, BonePose> at) =>
        new(path, parts, [.. Enumerable.Range(0, frames).Select(frame => at(frames < 2 ? 0 : frame / (frames - 1f)))]);
}

/// <summary>
/// A value of a component over the clip's time. <see cref="Component"/> is its class and <see cref="Field"/> one of its
/// stored fields, or "GameObject" and "Active", or "Material" and a property of the renderer's shader.
/// </summary>
public sealed partial class ValueTrack
{
    [Stored] public string Path = "", Component = "", Field = "";
    /// <summary>Which number of a vector or a colour.</summary>
    [Stored] public int Part;
    /// <summary>Over seconds.</summary>
    [Stored] public Curve Curve = new();
}

/// <summary>
/// A movement that any hierarchy with the same names can make. The placements of all objects lie frame after frame, so
/// that a pose is one short walk through memory.
/// </summary>
public sealed class AnimationClip : EngineObject
{
    internal readonly string[] Paths;
    internal readonly BoneParts[] Parts;
    internal readonly BonePose[] Poses;
    internal readonly ValueTrack[] Values;
    internal readonly int FrameCount;

    /// <param name="mode">What the clip does at its end when nobody asks for something else.</param>
    public AnimationClip(string name, float length, PlayMode mode, BoneTrack[] bones, ValueTrack[]? values = null)
    {
        int frames = bones.Length == 0 ? 1 : bones[0].Frames.Length;
        if (length is not (> 0 and < float.PositiveInfinity) || frames == 0 || Array.Exists(bones, bone => bone.Frames.Length != frames))
            throw new ArgumentException($"{name}: a clip takes time, and all its tracks have equally many frames.");
        (Name, Length, Mode, FrameCount, Values) = (name, length, mode, frames, values ?? []);
        Paths = Array.ConvertAll(bones, static bone => bone.Path);
        Parts = Array.ConvertAll(bones, static bone => bone.Parts);
        Poses = new BonePose[frames * bones.Length];
        for (int i = 0; i < Poses.Length; i++) Poses[i] = bones[i % bones.Length].Frames[i / bones.Length];
    }

    /// <summary>Seconds.</summary>
    public float Length { get; }
    public PlayMode Mode { get; }
    public bool Loops => Mode is PlayMode.Loop or PlayMode.PingPong;

    /// <summary>Puts the object and what is below it where the clip has them at this time, in seconds. Beyond its ends the clip holds.</summary>
    public void Sample(GameObject target, float time)
    {
        var rig = new Rig(target.Transform);
        rig.Begin();
        rig.Lay(rig.Bind(this), TimeAfter(time / Length, PlayMode.Hold), 1, 1);
        rig.Write();
    }

    /// <summary>The time within the clip after so many rounds of it.</summary>
    internal float TimeAfter(double rounds, PlayMode mode)
    {
        if (mode is not (PlayMode.Loop or PlayMode.PingPong)) return (float)Math.Clamp(rounds, 0, 1) * Length;
        double whole = Math.Floor(rounds), part = rounds - whole;
        bool isWayBack = mode == PlayMode.PingPong && ((long)whole & 1) != 0;
        return (float)(isWayBack ? 1 - part : part) * Length;
    }
}
