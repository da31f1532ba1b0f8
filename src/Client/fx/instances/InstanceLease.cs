namespace Client.Fx;

/// <summary>One use of a pooled instance. It tells whether the instance has been released, and perhaps rented again, since.</summary>
readonly struct InstanceLease(ParticleInstance instance)
{
    readonly int psKey = instance.PSKey;

    /// <summary>Null once that use is over.</summary>
    public ParticleInstance? Instance => instance?.PSKey == psKey ? instance : null;
}
