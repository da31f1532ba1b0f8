using EbonEngine;

namespace Client.Toolkit;

public enum AnimationLetterOrder { Forward, Reverse, Random }

/// <summary>Indexes a label's vertices by letter: four for each, repeated for every copy that its shadow or outline draws.</summary>
readonly ref struct LetterQuads(UILabel label, BetterListVector3 verts)
{
    public readonly int Copies = label.Copies, Letters = verts.size / label.Copies / 4;

    public int FirstCorner(int copy, int letter) => (copy * Letters + letter) * 4;

    /// <summary>The letter indices in animation order.</summary>
    public static int[] Order(int letters, AnimationLetterOrder order)
    {
        int[] numbers = new int[letters];
        for (int i = 0; i < letters; i++) numbers[i] = order == AnimationLetterOrder.Reverse ? letters - 1 - i : i;
        if (order == AnimationLetterOrder.Random) GameRandom.Source.Shuffle(numbers);
        return numbers;
    }
}
