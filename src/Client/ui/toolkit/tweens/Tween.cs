/*
 * Turns linear progress into eased progress with pure functions that share no state. A caller
 * either names a curve through tweenTo or calls its function directly. Ease-out curves are mostly
 * the ease-in shifted or mirrored, and ease-in-out curves join two half-size pieces at time 0.5.
 * Time is not clamped here, so the caller has to keep it between 0 and 1.
 */
namespace Client.Toolkit;

/// <summary>
/// Easing functions. Each maps normalised time, 0 to 1, to an interpolation factor; the back and elastic ones overshoot that range.
/// </summary>
public static class Tween
{
    const float Pi = 3.1415927f, TwoPi = Pi * 2, HalfPi = 1.5707964f;
    /// <summary>
    /// One full swing takes 0.3 of the tween. Only tweenTo applies this; direct callers of the
    /// elastic functions pass their own period, which must not be 0 because Wave divides by it.
    /// </summary>
    const float ElasticPeriod = 0.3f;

    /// <summary>
    /// A type without an arm of its own gets sineEaseInOut instead of an exception.
    /// </summary>
    public static float tweenTo(float time, TweenType type) => type switch
    {
        TweenType.Linear => time,
        TweenType.Sine_EaseIn => sineEaseIn(time),
        TweenType.Sine_EaseOut => sineEaseOut(time),
        TweenType.Quad_EaseIn => quadEaseIn(time),
        TweenType.Quad_EaseOut => quadEaseOut(time),
        TweenType.Quad_EaseInOut => quadEaseInOut(time),
        TweenType.Cubic_EaseIn => cubicEaseIn(time),
        TweenType.Cubic_EaseOut => cubicEaseOut(time),
        TweenType.Cubic_EaseInOut => cubicEaseInOut(time),
        TweenType.Quart_EaseIn => quartEaseIn(time),
        TweenType.Quart_EaseOut => quartEaseOut(time),
        TweenType.Quart_EaseInOut => quartEaseInOut(time),
        TweenType.Quint_EaseIn => quintEaseIn(time),
        TweenType.Quint_EaseOut => quintEaseOut(time),
        TweenType.Quint_EaseInOut => quintEaseInOut(time),
        TweenType.Expo_EaseIn => expoEaseIn(time),
        TweenType.Expo_EaseOut => expoEaseOut(time),
        TweenType.Expo_EaseInOut => expoEaseInOut(time),
        TweenType.Circ_EaseIn => circEaseIn(time),
        TweenType.Circ_EaseOut => circEaseOut(time),
        TweenType.Circ_EaseInOut => circEaseInOut(time),
        TweenType.Elastic_EaseIn => elasticEaseIn(time, ElasticPeriod),
        TweenType.Elastic_EaseOut => elasticEaseOut(time, ElasticPeriod),
        TweenType.Elastic_EaseInOut => elasticEaseInOut(time, ElasticPeriod),
        TweenType.Back_EaseIn => backEaseIn(time),
        TweenType.Back_EaseOut => backEaseOut(time),
        TweenType.Back_EaseInOut => backEaseInOut(time),
        TweenType.Bounce_EaseIn => bounceEaseIn(time),
        TweenType.Bounce_EaseOut => bounceEaseOut(time),
        TweenType.Bounce_EaseInOut => bounceEaseInOut(time),
        _ => sineEaseInOut(time),
    };

    public static float sineEaseIn(float time) => 1 - MathF.Cos(time * HalfPi);
    public static float sineEaseOut(float time) => MathF.Sin(time * HalfPi);
    public static float sineEaseInOut(float time) => -0.5f * (MathF.Cos(Pi * time) - 1);

    public static float quadEaseIn(float time) => time * time;
    public static float quadEaseOut(float time) => -time * (time - 2);
    public static float quadEaseInOut(float time)
    {
        float u = time * 2;
        // Both pieces give 0.5 at u = 1, so the curve has no jump. At time 0.75, u is 1.5 and the
        // result -0.5 * (0.5 * -1.5 - 1) = 0.875.
        return u < 1 ? 0.5f * u * u : -0.5f * ((u - 1) * (u - 3) - 1);
    }

    public static float cubicEaseIn(float time) => time * time * time;
    /// <summary>
    /// The shifted time runs from -1 to 0, and an odd power keeps the minus sign, so adding 1 is
    /// enough: 0.5 gives -0.125 + 1 = 0.875.
    /// </summary>
    public static float cubicEaseOut(float time) => cubicEaseIn(time - 1) + 1;
    public static float cubicEaseInOut(float time)
    {
        float u = time * 2;
        return u < 1 ? 0.5f * cubicEaseIn(u) : 0.5f * (cubicEaseIn(u - 2) + 2);
    }

    public static float quartEaseIn(float time) => time * time * time * time;
    /// <summary>
    /// An even power loses the sign of the shifted time, hence the negation that the cubic and
    /// quintic versions do without: 0.5 gives -(0.0625 - 1) = 0.9375.
    /// </summary>
    public static float quartEaseOut(float time) => -(quartEaseIn(time - 1) - 1);
    public static float quartEaseInOut(float time)
    {
        float u = time * 2;
        return u < 1 ? 0.5f * quartEaseIn(u) : -0.5f * (quartEaseIn(u - 2) - 2);
    }

    public static float quintEaseIn(float time) => time * time * time * time * time;
    public static float quintEaseOut(float time) => quintEaseIn(time - 1) + 1;
    public static float quintEaseInOut(float time)
    {
        float u = time * 2;
        return u < 1 ? 0.5f * quintEaseIn(u) : 0.5f * (quintEaseIn(u - 2) + 2);
    }

    // Meant to miss the ends a little: expoEaseIn reaches 0.999, and expoEaseInOut runs from 0.0005 to 0.9995.
    public static float expoEaseIn(float time) => time == 0 ? 0 : PowerOf2(10 * (time - 1)) - 0.001f;
    /// <summary>
    /// Without the test for 1 the curve would end at 1 - 1/1024, just short of the target.
    /// </summary>
    public static float expoEaseOut(float time) => time == 1 ? 1 : 1 - PowerOf2(-10 * time);
    public static float expoEaseInOut(float time)
    {
        float u = time * 2;
        return u < 1 ? 0.5f * PowerOf2(10 * (u - 1)) : 0.5f * (2 - PowerOf2(-10 * (u - 1)));
    }

    /// <summary>
    /// Beyond 1 the root's argument turns negative and the result is NaN.
    /// </summary>
    public static float circEaseIn(float time) => 1 - MathF.Sqrt(1 - time * time);
    public static float circEaseOut(float time) => MathF.Sqrt(1 - (time - 1) * (time - 1));
    public static float circEaseInOut(float time)
    {
        float u = time * 2;
        return u < 1 ? -0.5f * (MathF.Sqrt(1 - u * u) - 1) : 0.5f * (MathF.Sqrt(1 - (u - 2) * (u - 2)) + 1);
    }

    public static float elasticEaseIn(float time, float period) =>
        time is 0 or 1 ? time : -PowerOf2(10 * (time - 1)) * Wave(time - 1, period);
    /// <summary>
    /// The exact ends are returned as they are, because the wave has not quite died out at 1. In
    /// between it overshoots: time 0.15 with period 0.3 gives about 0.354 * 1 + 1 = 1.354.
    /// </summary>
    public static float elasticEaseOut(float time, float period) =>
        time is 0 or 1 ? time : PowerOf2(-10 * time) * Wave(time, period) + 1;
    public static float elasticEaseInOut(float time, float period)
    {
        if (time is 0 or 1) return time;
        // Runs from -1 to 1, so the swing grows up to the middle and fades after it; both pieces
        // give 0.5 at 0.
        float v = time * 2 - 1;
        return v < 0 ? -0.5f * PowerOf2(10 * v) * Wave(v, period) : 0.5f * PowerOf2(-10 * v) * Wave(v, period) + 1;
    }

    /// <summary>
    /// The factors differ by 1, so the curve ends at 1. It is negative until about 0.63: time 0.5
    /// gives roughly -0.088.
    /// </summary>
    public static float backEaseIn(float time) => time * time * (2.70158f * time - 1.70158f);
    public static float backEaseOut(float time)
    {
        float v = time - 1;
        return v * v * (2.70158f * v + 1.70158f) + 1;
    }
    public static float backEaseInOut(float time)
    {
        const float overshoot = 2.5949094f;
        float u = time * 2, v = u - 2;
        return u < 1 ? 0.5f * u * u * ((overshoot + 1) * u - overshoot) : 0.5f * v * v * ((overshoot + 1) * v + overshoot) + 1;
    }

    /// <summary>
    /// Plays the bounce backwards and upside down, so the small bounces come first.
    /// </summary>
    public static float bounceEaseIn(float time) => 1 - bounceTime(1 - time);
    public static float bounceEaseOut(float time) => bounceTime(time);
    public static float bounceEaseInOut(float time) =>
        time < 0.5f ? 0.5f * (1 - bounceTime(1 - time * 2)) : 0.5f * bounceTime(time * 2 - 1) + 0.5f;

    /// <summary>Falls from 0 to 1 and bounces three times, each time lower.</summary>
    public static float bounceTime(float time) =>
        time < 1 / 2.75 ? Fall(time, 0, 0)
        : time < 2 / 2.75 ? Fall(time, 0.54545456f, 0.75f)
        : time < 2.5 / 2.75 ? Fall(time, 0.8181818f, 0.9375f)
        : Fall(time, 0.95454544f, 0.984375f);

    /// <summary>
    /// A parabola whose lowest point is height, reached at time top. As 7.5625 is 2.75 squared, the
    /// first fall reaches 1 at 1 / 2.75, where the next piece also starts from 1.
    /// </summary>
    static float Fall(float time, float top, float height) => 7.5625f * (time - top) * (time - top) + height;
    static float PowerOf2(float exponent) => MathF.Pow(2, exponent);
    /// <summary>
    /// The quarter-period shift makes the wave -1 at time 0, which lets elasticEaseOut start from
    /// 0.
    /// </summary>
    static float Wave(float time, float period) => MathF.Sin((time - period / 4) * TwoPi / period);
}
