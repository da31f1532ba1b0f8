using EbonEngine;

namespace Client.Res;

/// <summary>The cache entry of a recently used skeleton.</summary>
sealed class PuppetResInfo(GameObject puppet)
{
    /// <summary>The template of all its instances.</summary>
    public readonly GameObject puppet = puppet;
    /// <summary>The time of the last request, in seconds since start-up.</summary>
    public float time = Time.RealNow;
}
