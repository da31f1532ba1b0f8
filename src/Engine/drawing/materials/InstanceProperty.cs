namespace EbonEngine;

/// <summary>A per-instance shader property (<c>own</c> in a shader file): renderers may override it and still be batched.</summary>
readonly record struct InstanceProperty(PropertyId Id, bool IsMatrix)
{
    /// <summary>Its size in vectors of four floats.</summary>
    public int Rows => IsMatrix ? 4 : 1;
}
