namespace EbonEngine;

/// <summary>
/// Beside <see cref="StoredAttribute"/> on a field whose type is a struct with stored fields: those are stored under their own
/// names, as if the owner declared them. Classes with different bases can share a group of fields this way.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class InlineAttribute : Attribute;
