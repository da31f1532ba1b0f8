using EbonEngine;

namespace Client.Toolkit;

/// <summary>Cycles each letter of a label through a list of colours, with a delay from one letter to the next.</summary>
public sealed partial class TweenColorLetters : ScriptBehaviour
{
    [Stored] public AnimationLetterOrder animationOrder = AnimationLetterOrder.Random;
    /// <summary>Seconds for one cycle.</summary>
    [Stored] public float duration = 1;
    [Stored] public List<Color> color = [];
    UILabel? mLabel;
    /// <summary>The vertex count for which the tables below were built.</summary>
    int mVertexCount = -1;
    int[] mLetterOrder = [];
    /// <summary>The start time of each letter's cycle.</summary>
    float[] mLetter = [];

    /// <summary>Goes on until the component is disabled.</summary>
    /// <param name="target">The object of a label.</param>
    /// <param name="duration">Seconds for one cycle.</param>
    /// <param name="colors">At least two.</param>
    public static TweenColorLetters BeginColorTween(GameObject target, float duration, AnimationLetterOrder order, List<Color> colors)
    {
        var tween = target.Get<TweenColorLetters>() ?? target.Add<TweenColorLetters>();
        tween.Enabled = true;
        tween.animationOrder = order;
        tween.duration = duration;
        tween.color = [.. colors];
        tween.mVertexCount = -1;
        return tween;
    }

    protected override void OnCreated() => mLabel = Get<UILabel>();

    protected override void OnEnabled()
    {
        mVertexCount = -1;
        if (mLabel != null) mLabel.onPostFill += OnPostFill;
    }

    protected override void OnDisabled()
    {
        if (mLabel is null) return;
        mLabel.onPostFill -= OnPostFill;
        mLabel.Invalidate(UILabel.Stale.Print);   // the letters return to rest
    }

    protected override void OnUpdate() => mLabel.OrNull()?.Invalidate(UILabel.Stale.Print);

    internal void OnPostFill(UIWidget widget, int bufferOffset, BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols)
    {
        if (verts is null || color.Count < 2 || mLabel == null) return;
        var quads = new LetterQuads(mLabel, verts);
        if (verts.size != mVertexCount)
        {
            mVertexCount = verts.size;
            mLetterOrder = LetterQuads.Order(quads.Letters, animationOrder);
            mLetter = new float[quads.Letters];
            for (int i = 0; i < quads.Letters; i++) mLetter[mLetterOrder[i]] = RealTime.time + i * duration / quads.Letters;
        }
        for (int letter = 0; letter < quads.Letters; letter++)
        {
            var now = ColorOf(letter);
            for (int copy = 0; copy < quads.Copies; copy++)
            {
                int first = quads.FirstCorner(copy, letter);
                for (int i = first; i < first + 4; i++) cols.buffer![i] = (Color32)now with { A = cols.buffer[i].A };
            }
        }
    }

    Color ColorOf(int letter)
    {
        if (duration <= 0) return color[^1];
        float passed = RealTime.time - mLetter[letter];
        // Wrap into one cycle, also for a letter whose start time is still in the future.
        float rounds = MathF.Floor(passed / duration);
        mLetter[letter] += rounds * duration;
        float part = Math.Clamp(passed / duration - rounds, 0, 1);
        // The blend runs over the whole cycle, not over each pair's share of it, so more than two colours change in jumps.
        int next = Math.Clamp((int)MathF.Round(color.Count * part + 0.5f), 1, color.Count - 1);
        return color[next - 1] + (color[next] - color[next - 1]) * part;
    }
}
