namespace EbonEngine;

/// <summary>A shader value that each renderer may have for itself, in its overrides, and still be drawn together with others.</summary>
readonly record struct OwnValue(PropertyId Id, bool IsMatrix)
{
    /// <summary>Of four numbers each.</summary>
    public int Rows => IsMatrix ? 4 : 1;
}
