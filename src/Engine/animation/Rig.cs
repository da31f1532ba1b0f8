using System.Numerics;

namespace EbonEngine;

/// <summary>A clip's tracks resolved against one <see cref="Rig"/>.</summary>
sealed class BoundClip(Rig rig, AnimationClip clip, int[] bones, BoundValue[] values)
{
    public readonly Rig Rig = rig;
    public readonly AnimationClip Clip = clip;
    /// <summary>The rig's bone index for each track; -1 where the hierarchy lacks the bone.</summary>
    public readonly int[] Bones = bones;
    public readonly BoundValue[] Values = values;
}

/// <summary>
/// The animated transforms of a hierarchy and the buffers in which their pose is built: start from the rest pose, blend each clip
/// over it, then write the result to the transforms. Hot: bench/FigureBenchmark watches it with 3,000 bones.
/// </summary>
sealed class Rig(Transform root)
{
    readonly List<BoundClip> clips = [];
    Transform[] bones = [];
    BoneParts[] animatedParts = [];
    BonePose[] rest = [], pose = [], basePose = [], stash = [];
    int count;

    public BoundClip Bind(AnimationClip clip)
    {
        foreach (var known in clips)
            if (ReferenceEquals(known.Clip, clip)) return known;
        int[] indices = new int[clip.Paths.Length];
        for (int i = 0; i < indices.Length; i++)
        {
            indices[i] = clip.Paths[i].Length == 0 ? IndexOf(root) : root.Find(clip.Paths[i]) is { } bone ? IndexOf(bone) : -1;
            if (indices[i] >= 0) animatedParts[indices[i]] |= clip.Parts[i];
        }
        var bound = new BoundClip(this, clip, indices, BoundValue.Find(clip.Values, root));
        clips.Add(bound);
        return bound;
    }

    int IndexOf(Transform bone)
    {
        int known = Array.IndexOf(bones, bone, 0, count);
        if (known >= 0) return known;
        if (count == bones.Length)
        {
            int size = Math.Max(8, count * 2);
            Array.Resize(ref bones, size);
            Array.Resize(ref animatedParts, size);
            Array.Resize(ref rest, size);
            Array.Resize(ref pose, size);
            Array.Resize(ref basePose, size);
            Array.Resize(ref stash, size);
        }
        bones[count] = bone;
        rest[count] = pose[count] = basePose[count] = stash[count] = new(bone.LocalPosition, bone.LocalRotation, bone.LocalScale);
        return count++;
    }

    /// <summary>Resets the working pose to the rest pose.</summary>
    public void Begin() => rest.AsSpan(0, count).CopyTo(pose);

    /// <summary>Samples a clip and blends it over the working pose.</summary>
    /// <param name="weight">The blend weight of the bone tracks.</param>
    /// <param name="valueWeight">The blend weight of the value tracks. It includes the fade, because values are written directly.</param>
    public void Blend(BoundClip bound, float time, float weight, float valueWeight)
    {
        var clip = bound.Clip;
        foreach (var value in bound.Values) value.Set(time, valueWeight);
        int tracks = bound.Bones.Length;
        float at = time / clip.Length * (clip.FrameCount - 1);
        int frame = Math.Clamp((int)at, 0, Math.Max(0, clip.FrameCount - 2)), next = Math.Min(frame + 1, clip.FrameCount - 1);
        float fraction = at - frame;
        var from = clip.Poses.AsSpan(frame * tracks, tracks);
        var to = clip.Poses.AsSpan(next * tracks, tracks);
        var indices = bound.Bones.AsSpan(0, tracks);
        var parts = clip.Parts.AsSpan(0, tracks);
        for (int i = 0; i < from.Length; i++)
        {
            if (indices[i] < 0) continue;
            ref var bone = ref pose[indices[i]];
            BonePose.Lerp(from[i], to[i], fraction, out var sampled);
            if (weight < 1) BonePose.Lerp(bone, sampled, weight, out sampled);
            if (parts[i] == BoneParts.All) bone = sampled;
            else bone.CopyFrom(sampled, parts[i]);
        }
    }

    /// <summary>Saves the working pose as the base that each clip of a cross-fade starts from.</summary>
    public void SaveBase() => pose.AsSpan(0, count).CopyTo(basePose);

    /// <summary>Keeps the working pose for <see cref="BlendWithStash"/> and starts a new one from the base.</summary>
    public void Stash()
    {
        (pose, stash) = (stash, pose);
        basePose.AsSpan(0, count).CopyTo(pose);
    }

    /// <param name="weight">0 gives the stashed pose, 1 the working pose.</param>
    public void BlendWithStash(float weight)
    {
        var from = stash.AsSpan(0, count);
        var to = pose.AsSpan(0, count);
        for (int i = 0; i < to.Length; i++)
        {
            BonePose.Lerp(from[i], to[i], weight, out var mixed);
            to[i] = mixed;
        }
    }

    public void Write()
    {
        for (int i = 0; i < count; i++) bones[i].ApplyPose(pose[i], animatedParts[i]);
    }
}
