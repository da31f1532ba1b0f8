using System.Numerics;
using EbonEngine;

namespace Packer;

/// <summary>
/// Builds an animation clip: one line per animated bone or object, with its curves below it. Key times are normalized (0 to 1). Keys
/// are interpolated smoothly, in a looping clip also from the last to the first.
/// </summary>
sealed class ClipRecipe(Palette palette, Func<string, SkeletonRecipe> findSkeleton, ClipTargets targets)
{
    const int FramesPerSecond = 30, MaxSeconds = 600;

    PlayMode mode = PlayMode.Once;
    SkeletonRecipe? skeleton;
    /// <summary>The pose of each animated bone as a function of normalized time.</summary>
    readonly Dictionary<int, Func<float, BonePose>> poses = [];
    readonly List<Limb> limbs = [];

    public AnimationClip Build(string name, SourceLine recipe, ArgumentReader words)
    {
        float length = words.Number("its length in seconds");
        if (length is <= 0 or > MaxSeconds) throw recipe.Error($"a clip takes up to {MaxSeconds} seconds, not {length}");
        while (words.More)
            if (words.Option("loop")) mode = PlayMode.Loop;
            else if (words.Option("pingpong")) mode = PlayMode.PingPong;
            else if (words.Option("hold")) mode = PlayMode.Hold;
            else if (words.Option("on")) skeleton = findSkeleton(words.Text("the skeleton"));
            else words.End();

        // Interpolation between frames pulls a fast foot below its path, so a gait is sampled at twice the rate.
        bool isGait = recipe.Children.SelectMany(static part => part.Children).Any(static line => line.Key == "steps");
        int frames = Math.Max(2, (int)MathF.Round(length * FramesPerSecond * (isGait ? 2 : 1)) + 1);
        var bones = new List<BoneTrack>();
        var values = new List<ValueTrack>();
        foreach (var part in recipe.Children)
        {
            new ArgumentReader(part, palette).End();
            Read(part, length, frames, bones, values);
        }
        foreach (var limb in limbs) bones.AddRange(limb.Tracks(frames, poses));
        var clip = new AnimationClip(name, length, mode, [.. bones], [.. values]);
        foreach (var part in recipe.Children) targets.AddTarget(clip, PathOf(part), part);
        return clip;
    }

    string PathOf(SourceLine part) => skeleton?.Find(part.Key) is >= 0 and int bone ? skeleton.PathOf(bone) : part.Key == "self" ? "" : part.Key;

    void Read(SourceLine part, float length, int frames, List<BoneTrack> bones, List<ValueTrack> values)
    {
        int bone = skeleton?.Find(part.Key) ?? -1;
        string path = PathOf(part);
        // A target that is not a bone is given as a path or has only value curves, such as a held lantern. ClipTargets checks those.
        bool isOtherObject = path.Length == 0 || path.Contains('/') || part.Children.All(static line => line.Key == "value");
        if (skeleton is not null && bone < 0 && !isOtherObject) throw part.Error($"the skeleton has no bone '{part.Key}'");
        var rest = bone >= 0 ? skeleton!.LocalPositionOf(bone) : Vector3.Zero;
        var restRotation = bone >= 0 ? skeleton!.RotationOf(bone) : Quaternion.Identity;
        Curve[]? positions = null, angles = null, scales = null, goals = null;
        Stride? stride = null;
        foreach (var line in part.Children)
        {
            var words = new ArgumentReader(line, palette);
            if (line.Key == "move") positions = Curves(words, 3, length: 1);
            else if (line.Key == "turn") angles = Curves(words, 3, length: 1);
            else if (line.Key == "scale") scales = Curves(words, 3, length: 1);
            else if (line.Key == "value") values.Add(Value(path, words, length));
            else if (line.Key == "reach") goals = Curves(words, 3, length: 1);
            else if (line.Key == "steps") stride = new Stride(words);
            else throw line.Error($"nothing can '{line.Key}' in a clip: move, turn, scale, value, reach, steps");
            words.End();
        }
        if (goals is not null || stride is not null)
        {
            if (bone < 0 || positions is not null || scales is not null) throw part.Error("only a bone can reach or step, and then it can only 'turn' besides");
            limbs.Add(new Limb(skeleton!, bone, part, at => new(
                At(goals, at, Vector3.Zero) + (stride?.OffsetAt(at) ?? default),
                Angles.FromEuler(At(angles, at, Vector3.Zero) + new Vector3(stride?.PitchAt(at) ?? 0, 0, 0)), Vector3.One)));
            return;
        }
        var parts = (positions is null ? 0 : BoneParts.Position) | (angles is null ? 0 : BoneParts.Rotation) | (scales is null ? 0 : BoneParts.Scale);
        if (parts == 0) return;
        bones.Add(BoneTrack.Of(path, parts, frames, Pose));
        if (bone >= 0) poses[bone] = Pose;

        BonePose Pose(float at) =>
            new(rest + At(positions, at, Vector3.Zero), Angles.FromEuler(At(angles, at, Vector3.Zero)) * restRotation, At(scales, at, Vector3.One));

        static Vector3 At(Curve[]? curves, float at, Vector3 otherwise) =>
            curves is null ? otherwise : new(curves[0].Evaluate(at), curves[1].Evaluate(at), curves[2].Evaluate(at));
    }

    /// <summary>A property curve such as "SpriteRenderer color.a": the component, its field, an optional channel, then the keys.</summary>
    ValueTrack Value(string path, ArgumentReader words, float length)
    {
        string component = words.Text("the component"), field = words.Text("the field");
        if (component is not ("Material" or "GameObject") && ObjectTypes.Find(component)?.IsAssignableTo(typeof(Component)) != true)
            throw words.Error($"no component is called '{component}'");
        int part = 0, point = field.LastIndexOf('.');
        if (point > 0)
        {
            part = "xyzwrgba".IndexOf(field[(point + 1)..], StringComparison.Ordinal);
            if (part < 0 || point != field.Length - 2) throw words.Error($"'{field[point..]}' is not a component of a value: .x to .w or .r to .a");
            part = part & 3;
            field = field[..point];
        }
        return new() { Path = path, Component = component, Field = field, Part = part, Curve = Curves(words, 1, length)[0] };
    }

    /// <summary>Reads keys, each a time and <paramref name="width"/> numbers, and returns one curve per number.</summary>
    /// <param name="length">The time of a key at 1: the clip's seconds for values; 1 for poses, which are sampled over normalized time.</param>
    Curve[] Curves(ArgumentReader words, int width, float length)
    {
        var keys = new List<float[]>();
        while (words.More)
        {
            float[] key = new float[width + 1];
            for (int i = 0; i < key.Length; i++) key[i] = words.Number(i == 0 ? "the time" : "the value");
            if (key[0] is < 0 or > 1 || keys.Count > 0 && key[0] <= keys[^1][0])
                throw words.Error("times are parts of the clip, from 0 to 1, each later than the one before");
            keys.Add(key);
        }
        if (keys.Count == 0) throw words.Error("it lacks a time and what is then");
        return [.. Enumerable.Range(1, width).Select(number => Smooth([.. keys.Select(key => new Vector2(key[0], key[number]))], length))];
    }

    /// <summary>A Catmull-Rom curve: each key's tangent is the slope between its neighbours.</summary>
    Curve Smooth(Vector2[] keys, float length)
    {
        var points = new List<Vector2>(keys);
        if (mode == PlayMode.Loop)
        {
            // Repeat the keys before and after, so that the loop is seamless. With keys at both 0 and 1, each cycle continues from the
            // end value.
            bool accumulates = keys[^1].X == 1 && keys[0].X == 0;
            var cycle = new Vector2(1, accumulates ? keys[^1].Y - keys[0].Y : 0);
            points.InsertRange(0, keys[..(accumulates ? ^1 : ^0)].Select(key => key - cycle));
            points.AddRange(keys[(accumulates ? 1 : 0)..].Select(key => key + cycle));
        }
        var curve = new CurveKey[points.Count];
        for (int i = 0; i < curve.Length; i++)
        {
            var before = points[Math.Max(i - 1, 0)];
            var after = points[Math.Min(i + 1, points.Count - 1)];
            bool isEnd = i == 0 || i == points.Count - 1;
            float slope = isEnd ? 0 : (after.Y - before.Y) / (after.X - before.X) / length;
            curve[i] = new(points[i].X * length, points[i].Y, slope, slope);
        }
        return new Curve(curve);
    }
}
