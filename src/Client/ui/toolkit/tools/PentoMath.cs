using System.Globalization;
using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Numbers, angles, colours and springs for widgets and scripts.</summary>
public static partial class PentoMath
{
    /// <summary>Unclamped.</summary>
    public static float Lerp(float from, float to, float factor) => from * (1 - factor) + to * factor;

    /// <summary>From 0 to max - 1.</summary>
    public static int ClampIndex(int val, int max) => val < 0 ? 0 : val < max ? val : Math.Max(max - 1, 0);
    /// <summary>Wraps the index into the range.</summary>
    public static int RepeatIndex(int val, int max) => max < 1 ? 0 : (val % max + max) % max;

    /// <summary>Wraps to -180..180 degrees.</summary>
    public static float WrapAngle(float angle)
    {
        angle %= 360;
        return angle > 180 ? angle - 360 : angle < -180 ? angle + 360 : angle;
    }

    /// <summary>The part after the decimal point; for -0.25 that is 0.75.</summary>
    public static float Wrap01(float val) => val - MathF.Floor(val);

    /// <summary>0 for a character that is not a hex digit.</summary>
    /// <param name="ch">The character's code: string.byte("f") gives 15.</param>
    public static int HexToDecimal(char ch) => char.IsAsciiHexDigit(ch) ? Convert.ToInt32(ch.ToString(), 16) : 0;
    /// <summary>The number's lowest byte as two hex digits.</summary>
    public static string DecimalToHex8(int num) => (num & 0xFF).ToString("X2", CultureInfo.InvariantCulture);
    /// <summary>The number's lowest three bytes as six hex digits.</summary>
    public static string DecimalToHex24(int num) => (num & 0xFFFFFF).ToString("X6", CultureInfo.InvariantCulture);
    /// <summary>The number as eight hex digits.</summary>
    public static string DecimalToHex32(int num) => num.ToString("X8", CultureInfo.InvariantCulture);

    /// <summary>Red in the highest byte, alpha in the lowest.</summary>
    public static int ColorToInt(Color c)
    {
        Color32 bytes = c;
        return bytes.R << 24 | bytes.G << 16 | bytes.B << 8 | bytes.A;
    }
    /// <summary>The inverse of <see cref="ColorToInt"/>.</summary>
    public static Color IntToColor(int val) => new Color32((byte)(val >> 24), (byte)(val >> 16), (byte)(val >> 8), (byte)val);
    /// <param name="val">Such as 0xff0000ff for red.</param>
    public static Color HexToColor(uint val) => IntToColor((int)val);

    /// <summary>Converts from pixels, origin at the top left, to UVs, origin at the bottom left.</summary>
    /// <param name="needWepbScale">The texture may be stored scaled down, while the rectangle refers to its authored size.</param>
    public static Rect ConvertToTexCoords(Rect rect, int width, int height, bool needWepbScale = false)
    {
        if (width == 0 || height == 0) return rect;
        if (needWepbScale && CommonConst.UIWebpScale is var scale and > 0 and < 1) (width, height) = (FullSize(width, scale), FullSize(height, scale));
        // Pixels count from the top, so Top is the lower edge.
        return new(rect.X / width, 1 - rect.Top / height, rect.Width / width, rect.Height / height);

        static int FullSize(int stored, float scale)
        {
            int full = (int)(stored / scale);
            return full + (full & 1);   // authored sides are usually even, and the division may fall short by one
        }
    }

    /// <summary>The inverse of <see cref="ConvertToTexCoords"/>.</summary>
    public static Rect ConvertToPixels(Rect rect, int width, int height, bool round)
    {
        var (left, right) = (rect.X * width, rect.Right * width);
        var (top, bottom) = ((1 - rect.Top) * height, (1 - rect.Y) * height);
        if (round)
        {
            left = MathF.Round(left);
            right = MathF.Round(right);
            top = MathF.Round(top);
            bottom = MathF.Round(bottom);
        }
        return Rect.Between(new(left, top), new(right, bottom));
    }

    /// <summary>Rounds the edges to whole numbers.</summary>
    public static Rect MakePixelPerfect(Rect rect) =>
        Rect.Between(new(MathF.Round(rect.X), MathF.Round(rect.Y)), new(MathF.Round(rect.Right), MathF.Round(rect.Top)));
    /// <summary>Snaps a UV rectangle to texel boundaries.</summary>
    public static Rect MakePixelPerfect(Rect rect, int width, int height) =>
        ConvertToTexCoords(ConvertToPixels(rect, width, height, true), width, height);

    /// <summary>The offset that moves a rectangle into an area, or makes it cover the area if it is larger.</summary>
    public static Vector2 ConstrainRect(Vector2 minRect, Vector2 maxRect, Vector2 minArea, Vector2 maxArea)
    {
        return new(Along(minRect.X, maxRect.X, minArea.X, maxArea.X), Along(minRect.Y, maxRect.Y, minArea.Y, maxArea.Y));

        static float Along(float min, float max, float from, float to)
        {
            if (max - min > to - from) (from, to) = (to - (max - min), from + (max - min));
            return min < from ? from - min : max > to ? to - max : 0;
        }
    }

    /// <summary>
    /// One frame of a movement that slows down: returns how far it goes in this frame, and the velocity for the next one. The velocity is in
    /// units per 1/60 second.
    /// </summary>
    /// <param name="strength">The loss per millisecond in thousandths: with 9 the velocity halves in 0.08 seconds.</param>
    /// <param name="deltaTime">The length of the frame in seconds.</param>
    public static Vector3 SpringDampen(ref Vector3 velocity, float strength, float deltaTime)
    {
        float seconds = Math.Min(deltaTime, 1), left = FractionLeft(strength, seconds), rate = 1000 * MathF.Log(FractionLeft(strength, 0.001f));
        float effective = rate == 0 ? seconds : (left - 1) / rate;
        var moved = velocity * (60 * effective);
        velocity *= left;
        return moved;
    }
    /// <inheritdoc cref="SpringDampen(ref Vector3, float, float)"/>
    public static Vector2 SpringDampen(ref Vector2 velocity, float strength, float deltaTime)
    {
        var speed = new Vector3(velocity, 0);
        var moved = SpringDampen(ref speed, strength, deltaTime);
        velocity = new(speed.X, speed.Y);
        return new(moved.X, moved.Y);
    }

    /// <summary>The part of its remaining way that a spring covers in one frame, from 0 to 1.</summary>
    /// <param name="strength">It arrives after about 7 / strength seconds.</param>
    /// <param name="deltaTime">The length of the frame in seconds.</param>
    public static float SpringLerp(float strength, float deltaTime) => 1 - FractionLeft(strength, Math.Min(deltaTime, 1));
    /// <summary>One frame of a spring from a value towards another. It arrives after about 7 / strength seconds.</summary>
    /// <param name="deltaTime">The length of the frame in seconds.</param>
    public static float SpringLerp(float from, float to, float strength, float deltaTime) => from + (to - from) * SpringLerp(strength, deltaTime);
    /// <inheritdoc cref="SpringLerp(float, float, float, float)"/>
    public static Vector2 SpringLerp(Vector2 from, Vector2 to, float strength, float deltaTime) => Vector2.Lerp(from, to, SpringLerp(strength, deltaTime));
    /// <inheritdoc cref="SpringLerp(float, float, float, float)"/>
    public static Vector3 SpringLerp(Vector3 from, Vector3 to, float strength, float deltaTime) => Vector3.Lerp(from, to, SpringLerp(strength, deltaTime));
    /// <inheritdoc cref="SpringLerp(float, float, float, float)"/>
    public static Quaternion SpringLerp(Quaternion from, Quaternion to, float strength, float deltaTime) =>
        Quaternion.Slerp(from, to, SpringLerp(strength, deltaTime));

    /// <summary>
    /// The weight of a frame for a push that is repeated in each frame while a spring takes it back: 1 at 60 frames per second. With it, the
    /// sum of the pushes is independent of the frame rate.
    /// </summary>
    internal static float PushWeight(float strength, float deltaTime) => SpringLerp(strength, deltaTime) / SpringLerp(strength, 1 / 60f);

    /// <summary>Far from the origin, a spring's last steps are below float precision, so it would never arrive.</summary>
    internal static bool IsStuck(Vector3 before, Vector3 after, float strength, float deltaTime) => after == before && strength > 0 && deltaTime > 0;

    static float FractionLeft(float strength, float seconds) => MathF.Pow(1 - Math.Clamp(strength * 0.001f, 0, 0.999f), seconds * 1000);

    /// <summary>Rotates the shorter way, in radians, by at most <paramref name="maxAngle"/>.</summary>
    public static float RotateTowards(float from, float to, float maxAngle)
    {
        float way = MathF.IEEERemainder(to - from, MathF.Tau);
        return from + Math.Clamp(way, -maxAngle, maxAngle);
    }

    /// <summary>Adapts the screen's height in UI units, so that widgets look as large as at 96 DPI. The result is even.</summary>
    public static int AdjustByDPI(float height)
    {
        float dpi = Screen.Dpi == 0 ? 96 : Screen.Dpi;
        int adjusted = (int)MathF.Round(height * 96 / dpi);
        return adjusted + (adjusted & 1);
    }
}
