using System.Numerics;
using EbonEngine;

namespace Client.Render;

/// <summary>A ring that spreads from a point of the screen, faster in every frame. Both radial distortions draw one.</summary>
struct RadialWave(Vector2 center, float startRadius, float startGrowth, float maxRadius, float waveSize)
{
    const float Acceleration = 0.005f, MaxGrowth = 0.51f;
    static readonly PropertyId RadiusId = "_Radius", CenterXId = "_CenterX", CenterYId = "_CenterY", WaveSizeId = "_WaveSize";

    readonly float mOrgRadius = startRadius, mBeginDelataRadius = startGrowth;
    float mCurRadius = startRadius, mDeltaRadius = startGrowth;

    public static RadialWave Default => new(Vector2.Zero, startRadius: 0, startGrowth: 0.01f, maxRadius: 1.34f, waveSize: 0);

    /// <summary>Advances one frame. True when the ring had reached its maximum; it then starts over.</summary>
    public bool Advance()
    {
        bool ended = mCurRadius >= maxRadius;
        if (ended)
        {
            mCurRadius = mOrgRadius;
            mDeltaRadius = mBeginDelataRadius;
        }
        mCurRadius += mDeltaRadius;
        mDeltaRadius = Math.Min(mDeltaRadius + Acceleration, MaxGrowth);
        return ended;
    }

    public readonly void WriteTo(Material material)
    {
        material.Set(CenterXId, center.X);
        material.Set(CenterYId, center.Y);
        material.Set(WaveSizeId, waveSize);
        material.Set(RadiusId, mCurRadius);
    }
}
