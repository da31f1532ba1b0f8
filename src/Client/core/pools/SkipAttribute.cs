namespace Client.Core;

/// <summary>Marks what tools over the code may pass over. Nothing reads it at run time.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class SkipAttribute : Attribute;
