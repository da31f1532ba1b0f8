/*
 * Turns animation clips into a table of bone matrices from which a shader can skin the mesh. Bake
 * has Sample play each clip on a temporary copy of the skeleton, gives every clip its own stretch
 * of pixels, sizes the texture, and has Texels pack the matrices as half floats. Bones are matched
 * by index throughout, so the mesh needs a bind pose for each bone of the skeleton, in the
 * skeleton's order.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Client.Actor;
using EbonEngine;

namespace Packer;

/// <summary>Bakes clips for GPU skinning: every bone's matrix in every frame, in the layout that "skelvo.glsl" reads.</summary>
/// <param name="rootMotionClips">The clips whose root bone's horizontal travel moves the object instead of the mesh.</param>
sealed class SkelvoSampler(SkeletonRecipe skeleton, Mesh mesh, IReadOnlySet<string> rootMotionClips)
{
    const int FramesPerSecond = 30, LargestSide = 2048;

    public (SkelvoAnimation Animation, TextAsset Matrices) Bake(string name, AnimationClip[] clips)
    {
        var anim = new SkelvoAnimation { Name = name, bones = Bones(), clips = Array.ConvertAll(clips, Sample) };
        int pixels = 0;
        foreach (var clip in anim.clips)
        {
            // The clip's first pixel in the texture. It is right only as long as Texels receives
            // the frames in this same order of clips.
            clip.pixelSegmentation = pixels;
            pixels += clip.frames.Length * anim.PixelsPerFrame;
        }
        if (pixels > LargestSide * LargestSide) throw new InvalidDataException($"its clips do not fit a texture of {LargestSide} x {LargestSide}");
        // The width is the square root rounded up to a power of two, and the height is as many
        // rows as that leaves. For 5000 pixels the root is 70.7, so the width is 128 and the
        // height 5127 / 128 = 40. The check above keeps both within the largest side.
        anim.textureWidth = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Ceiling(Math.Sqrt(pixels)));
        anim.textureHeight = (pixels + anim.textureWidth - 1) / anim.textureWidth;

        SkelvoFrame[] frames = [.. anim.clips.SelectMany(static clip => clip.frames)];
        anim.bounds = frames.Select(BoundsIn).Aggregate(static (all, one) => all.Union(one));
        // Measured from the object's origin and not from the box's centre, hence the sum.
        anim.sphereRadius = anim.bounds.Center.Length() + anim.bounds.Extents.Length();
        return (anim, new TextAsset(name + "_matrices", Texels(frames, anim.textureWidth * anim.textureHeight)));
    }

    SkelvoBone[] Bones()
    {
        var all = Enumerable.Range(0, skeleton.Count);
        return [.. all.Select(bone => new SkelvoBone
        {
            name = skeleton.NameOf(bone),
            guid = skeleton.PathOf(bone),
            bindpose = mesh.BindPoses[bone],
            parentBoneIndex = skeleton.ParentOf(bone),
            childrenBonesIndices = [.. all.Where(other => skeleton.ParentOf(other) == bone)],
        })];
    }

    SkelvoClip Sample(AnimationClip source)
    {
        if (source.Mode == PlayMode.PingPong) throw new InvalidDataException($"the clip '{source.Name}' plays to and fro, which cannot be baked");
        var clip = new SkelvoClip
        {
            name = source.Name,
            length = source.Length,
            fps = FramesPerSecond,
            wrapMode = source.Loops ? SkelvoWrapMode.Loop : SkelvoWrapMode.Once,
            individualDifferenceEnabled = source.Loops,
            rootMotionEnabled = rootMotionClips.Contains(source.Name),
        };
        var root = GameObject.NewTemplate();
        skeleton.Build(root);
        var bones = skeleton.Bones(root);
        int count = clip.FrameCount;
        clip.frames = new SkelvoFrame[count];
        var travel = new Vector3[count];
        for (int frame = 0; frame < count; frame++)
        {
            // A clip that plays once holds its last frame, so that frame is sampled at the very end.
            bool isEnd = !source.Loops && frame == count - 1;
            // With 4 frames in one second, a loop is sampled at 0, 0.25, 0.5 and 0.75, and a clip
            // that plays once at 0, 0.25, 0.5 and 1.
            travel[frame] = Pose(isEnd ? source.Length : source.Length * frame / count);
            var back = Matrix4x4.CreateTranslation(-travel[frame]);
            // Vectors are rows here, so the factors apply from left to right, and the travel is
            // taken out last, in the root's space.
            clip.frames[frame] = new() { matrices = [.. bones.Select((bone, i) => mesh.BindPoses[i] * bone!.LocalToWorld * back)] };
            if (frame > 0) SetStep(clip.frames[frame], travel[frame] - travel[frame - 1]);
        }
        // A loop's first frame gets the motion from its last frame to the end. Sampling at the full length would wrap to the start.
        if (source.Loops) SetStep(clip.frames[0], Pose(MathF.BitDecrement(source.Length)) - travel[^1]);
        return clip;

        // Returns the root motion up to that time.
        Vector3 Pose(float seconds)
        {
            source.Sample(root, seconds);
            // Travel is the root bone's offset from its rest position. Its height is left out and
            // so stays in the matrices.
            return clip.rootMotionEnabled ? (bones[0]!.LocalPosition - skeleton.LocalPositionOf(0)) with { Y = 0 } : Vector3.Zero;
        }
    }

    /// <summary>
    /// Stores a step as its length and its heading, the turn about Y from +Z. The step (1, 0, 0)
    /// has length 1 and a heading of 90 degrees; a zero step has length 0 and no turn.
    /// </summary>
    static void SetStep(SkelvoFrame frame, Vector3 step)
    {
        frame.rootMotionDeltaPositionL = step.Length();
        frame.rootMotionDeltaPositionQ = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(step.X, step.Z));
    }

    /// <summary>
    /// Uses the baked matrices, from which travel is already removed, so root motion does not widen
    /// the box.
    /// </summary>
    Bounds BoundsIn(SkelvoFrame frame)
    {
        var posed = new Mesh();
        posed.TakePose(mesh, frame.matrices);
        return posed.Bounds;
    }

    /// <summary>
    /// Each texel is one matrix column with its four rows as channels, so the translation is in the
    /// fourth. Pixels after the last matrix stay zero.
    /// </summary>
    static byte[] Texels(SkelvoFrame[] frames, int pixels)
    {
        var halves = new Half[pixels * 4];
        int next = 0;
        foreach (var matrix in frames.SelectMany(static frame => frame.matrices))
            for (int column = 0; column < SkelvoAnimation.PixelsPerBone; column++)
                for (int row = 0; row < 4; row++) halves[next++] = (Half)matrix[row, column];
        return MemoryMarshal.AsBytes(halves.AsSpan()).ToArray();
    }
}
