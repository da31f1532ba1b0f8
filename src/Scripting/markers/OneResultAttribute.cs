namespace Scripting.Markers;

/// <summary>Marks a raw Lua function that returns exactly one result unless it throws, so it can use the cheaper error check.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class OneResultAttribute : Attribute;
