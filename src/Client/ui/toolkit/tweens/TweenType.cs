namespace Client.Toolkit;

/// <summary>How a tween moves from its beginning to its end; also stored by texts and lists.</summary>
public enum TweenType
{
    None = -1,
    Linear,
    Sine_EaseIn, Sine_EaseOut, Sine_EaseInOut,
    Quad_EaseIn, Quad_EaseOut, Quad_EaseInOut,
    Cubic_EaseIn, Cubic_EaseOut, Cubic_EaseInOut,
    Quart_EaseIn, Quart_EaseOut, Quart_EaseInOut,
    Quint_EaseIn, Quint_EaseOut, Quint_EaseInOut,
    Expo_EaseIn, Expo_EaseOut, Expo_EaseInOut,
    Circ_EaseIn, Circ_EaseOut, Circ_EaseInOut,
    Elastic_EaseIn, Elastic_EaseOut, Elastic_EaseInOut,
    Back_EaseIn, Back_EaseOut, Back_EaseInOut,
    Bounce_EaseIn, Bounce_EaseOut, Bounce_EaseInOut,
    TWEEN_EASING_MAX = 10000,
}
