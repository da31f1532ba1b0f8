namespace Scripting.Markers;

/// <summary>
/// The promise of a function that is written against the Lua state: unless it throws, it gives exactly one result. It then
/// gets the cheaper check for errors that generated wraps with one result have.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class OneResultAttribute : Attribute;
