using EbonEngine;

namespace Client.Toolkit;

/// <summary>Lets each letter of a label run through a list of colours, one a little behind the other.</summary>
public partial class TweenColorLetters : ScriptBehaviour
{
    [Stored] public AnimationLetterOrder animationOrder = AnimationLetterOrder.Random;
    /// <summary>How long a letter takes for all colours, in seconds.</summary>
    [Stored] public float duration = 1;
    [Stored] public List<Color> color = [];

    public static TweenColorLetters BeginColorTween(GameObject target, float duration, AnimationLetterOrder order, List<Color> colors) => target.Get<TweenColorLetters>() ?? target.Add<TweenColorLetters>();
}
