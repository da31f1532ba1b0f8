namespace EbonEngine;

/// <summary>
/// Numbers that look like chance and are always the same for the same particle. So a jump in time leads to the same
/// picture as the steps between.
/// </summary>
struct Dice(int seed, int particle)
{
    uint state = Mix((uint)seed * 0x9E3779B9 + (uint)particle);

    /// <summary>From 0 up to 1.</summary>
    public float Next()
    {
        state += 0x9E3779B9;
        return (Mix(state) >> 8) * (1f / (1 << 24));
    }

    static uint Mix(uint value)
    {
        value = (value ^ value >> 16) * 0x7FEB352D;
        value = (value ^ value >> 15) * 0x846CA68B;
        return value ^ value >> 16;
    }
}
