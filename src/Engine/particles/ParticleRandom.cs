namespace EbonEngine;

/// <summary>
/// Random numbers seeded by the system's seed and the particle's index. A particle gets the same values whether time advances in
/// many steps or one jump.
/// </summary>
struct ParticleRandom(int seed, int particle)
{
    uint state = Mix((uint)seed * 0x9E3779B9 + (uint)particle);

    /// <summary>Uniform in [0, 1).</summary>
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
