using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

public enum AnimationLetterOrder { Forward, Reverse, Random }

/// <summary>Moves, turns, scales and fades the letters of a label into their places, one after the other or at random.</summary>
public partial class TweenLetters : UITweener
{
    /// <summary>Where the letters come from, and in which order.</summary>
    public partial class AnimationProperties
    {
        [Stored] public AnimationLetterOrder animationOrder = AnimationLetterOrder.Random;
        /// <summary>How much of a letter's time the next one shares.</summary>
        [Stored] public float overlap = 0.5f;
        [Stored] public bool randomDurations;
        [Stored] public Vector2 randomness = new(0.25f, 0.75f), offsetRange;
        [Stored] public Vector3 pos, rot, scale = Vector3.One;
        [Stored] public float alpha = 1;
    }

    [Stored] public bool PingPong;
    [Stored] public AnimationProperties animationProp = new();
}
