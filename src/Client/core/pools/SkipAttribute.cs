namespace Client.Core;

/// <summary>Marks code that analysis tools may skip. Not used at run time.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class SkipAttribute : Attribute;
