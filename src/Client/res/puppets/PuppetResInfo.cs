using EbonEngine;

namespace Client.Res;

/// <summary>A skeleton that has been shown lately.</summary>
sealed class PuppetResInfo(GameObject puppet)
{
    /// <summary>The template of all its instances.</summary>
    public readonly GameObject puppet = puppet;
    /// <summary>When it was last asked for, in seconds since the start.</summary>
    public float time = Time.RealNow;
}
