using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Animates the position, rotation, scale and alpha of a label's letters towards their final values, in order or at random. Played in reverse,
/// they are back at the end: hide the label in the callback.
/// </summary>
public sealed partial class TweenLetters : UITweener
{
    /// <summary>The letters' start values and their order.</summary>
    public sealed partial class AnimationProperties
    {
        [Stored] public AnimationLetterOrder animationOrder = AnimationLetterOrder.Random;
        /// <summary>The fraction of a letter's duration that overlaps with the next letter's.</summary>
        [Stored] public float overlap = 0.5f;
        [Stored] public bool randomDurations;
        /// <summary>With random durations: the latest start and the earliest end, as fractions of the total duration.</summary>
        [Stored] public Vector2 randomness = new(0.25f, 0.75f);
        /// <summary>The largest random offset from <see cref="pos"/>, in either direction.</summary>
        [Stored] public Vector2 offsetRange;
        [Stored] public Vector3 pos, rot, scale = Vector3.One;
        [Stored] public float alpha = 1;
    }

    record struct LetterProperties(float start, float duration, Vector2 offset);

    /// <summary>Each letter goes from its final values to the start values and back.</summary>
    [Stored] public bool PingPong;
    [Stored] public AnimationProperties animationProp = new();
    UILabel? mLabel;
    /// <summary>The vertex count for which the tables below were built.</summary>
    int mVertexCount = -1;
    int[] mLetterOrder = [];
    LetterProperties[] mLetter = [];

    /// <summary>
    /// Lets the letters of a label arrive one after the other. The last four arguments are where and how each letter begins.
    /// </summary>
    /// <param name="target">The object of a label.</param>
    /// <param name="duration">Seconds for the whole text.</param>
    /// <param name="overlap">From 0, one letter after the other, to 1, all at once.</param>
    /// <param name="randomDurations">Gives each letter its own start and end.</param>
    /// <param name="randomness">Only with random durations: the latest start and the earliest end, as fractions of the duration.</param>
    /// <param name="offsetRange">The largest random offset from the start position, in units.</param>
    /// <param name="pos">Units from the letter's place.</param>
    /// <param name="rot">Degrees.</param>
    /// <param name="scale">1 is the letter's own size.</param>
    /// <param name="alpha">From 0 to 1.</param>
    public static TweenLetters BeginTween(GameObject target, float duration, TweenType type, Style style, AnimationLetterOrder order, float overlap,
        bool randomDurations, Vector2 randomness, Vector2 offsetRange, Vector3 pos, Vector3 rot, Vector3 scale, float alpha)
    {
        var tween = target.Get<TweenLetters>() ?? target.Add<TweenLetters>();
        var from = tween.animationProp;
        from.animationOrder = order;
        from.overlap = overlap;
        from.randomDurations = randomDurations;
        from.randomness = randomness;
        from.offsetRange = offsetRange;
        from.pos = pos;
        from.rot = rot;
        from.scale = scale;
        from.alpha = alpha;
        tween.PlayForward();
        tween.ResetToBeginning();
        tween.method = type;
        tween.style = style;
        tween.duration = duration;
        tween.mVertexCount = -1;
        tween.Enabled = true;
        return tween;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        mLabel = Get<UILabel>();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        mVertexCount = -1;
        if (mLabel != null) mLabel.onPostFill += OnPostFill;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (mLabel is null) return;
        mLabel.onPostFill -= OnPostFill;
        mLabel.Invalidate(UILabel.Stale.Print);   // the letters return to rest
    }

    protected override void OnUpdate(float factor, bool isFinished) => mLabel.OrNull()?.Invalidate(UILabel.Stale.Print);

    internal void OnPostFill(UIWidget widget, int bufferOffset, BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols)
    {
        if (verts is null || mLabel == null) return;
        var quads = new LetterQuads(mLabel, verts);
        if (verts.size != mVertexCount)
        {
            mVertexCount = verts.size;
            mLetterOrder = LetterQuads.Order(quads.Letters, animationProp.animationOrder);
            SetTimes(quads.Letters);
        }
        var turn = Angles.FromEuler(animationProp.rot);
        for (int letter = 0; letter < quads.Letters; letter++)
        {
            float arrived = Arrived(mLetter[letter]);
            var offset = Vector3.Lerp(animationProp.pos + new Vector3(mLetter[letter].offset, 0), Vector3.Zero, arrived);
            var placed = Matrix4x4.CreateScale(Vector3.Lerp(animationProp.scale, Vector3.One, arrived))
                * Matrix4x4.CreateFromQuaternion(Quaternion.Slerp(turn, Quaternion.Identity, arrived)) * Matrix4x4.CreateTranslation(offset);
            float alpha = Math.Clamp(animationProp.alpha + (1 - animationProp.alpha) * arrived, 0, 1);
            for (int copy = 0; copy < quads.Copies; copy++)
            {
                int first = quads.FirstCorner(copy, letter);
                var corners = verts.buffer.AsSpan(first, 4);
                var centre = (corners[0] + corners[1] + corners[2] + corners[3]) / 4;
                foreach (ref var corner in corners) corner = centre + Vector3.Transform(corner - centre, placed);
                foreach (ref var shade in cols.buffer.AsSpan(first, 4)) shade.A = (byte)(shade.A * alpha + 0.5f);
            }
        }
    }

    /// <summary>A letter's eased progress: 1 at its final pose, and more for easings that overshoot.</summary>
    float Arrived(in LetterProperties letter)
    {
        float passed = Math.Clamp(tweenFactor * duration - letter.start, 0, MathF.Max(0, letter.duration));
        float part = letter.duration <= 0 ? 1 : passed / letter.duration;
        if (PingPong) part = part < 0.5f ? part * 2 : 2 - part * 2;
        float shaped = method == TweenType.None && animationCurve is { } curve ? curve.Evaluate(part) : Tween.tweenTo(part, method);
        return PingPong ? 1 - shaped : shaped;
    }

    void SetTimes(int letters)
    {
        mLetter = new LetterProperties[letters];
        if (letters == 0) return;
        float overlap = animationProp.overlap, each = duration / letters;
        // All letters together take the whole duration, however much they overlap.
        float length = duration <= 0 ? 0 : each * duration / (letters * each * (1 - overlap) + each * overlap), start = 0;
        foreach (int letter in mLetterOrder)
        {
            var range = animationProp.offsetRange;
            var offset = new Vector2(GameRandom.Between(-range.X, range.X), GameRandom.Between(-range.Y, range.Y));
            if (animationProp.randomDurations)
            {
                float first = GameRandom.Between(0, animationProp.randomness.X * duration);
                float last = GameRandom.Between(animationProp.randomness.Y * duration, duration);
                mLetter[letter] = new(first, last - first, offset);
            }
            else mLetter[letter] = new(start, length, offset);
            start += length * (1 - overlap);
        }
    }
}
