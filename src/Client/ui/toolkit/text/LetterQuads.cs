namespace Client.Toolkit;

public enum AnimationLetterOrder { Forward, Reverse, Random }

/// <summary>
/// A filled label as letters: four corners each, and all of them once more for every copy that its effect draws.
/// </summary>
readonly ref struct LetterQuads(UILabel label, BetterListVector3 verts)
{
    public readonly int Copies = label.Copies, Letters = verts.size / label.Copies / 4;

    public int FirstCorner(int copy, int letter) => (copy * Letters + letter) * 4;

    /// <summary>Which letter moves first, second and so on.</summary>
    public static int[] Order(int letters, AnimationLetterOrder order)
    {
        int[] numbers = new int[letters];
        for (int i = 0; i < letters; i++) numbers[i] = order == AnimationLetterOrder.Reverse ? letters - 1 - i : i;
        if (order == AnimationLetterOrder.Random) Random.Shared.Shuffle(numbers);
        return numbers;
    }
}
