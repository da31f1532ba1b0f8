using System.Numerics;

namespace EbonEngine;

/// <summary>What one camera sees, sorted; equal neighbours are one call.</summary>
sealed class DrawList
{
    public ReadOnlySpan<DrawCall> Calls => [];
    public ReadOnlySpan<Matrix4x4> Places => [];
    public void Collect(Camera camera) { }
    public void SortAndMerge() { }
}
