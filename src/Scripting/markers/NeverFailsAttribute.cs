namespace Scripting.Markers;

/// <summary>
/// Marks a raw Lua function that never throws when called with this many arguments. Its results then skip the error check, which
/// is expensive for many results.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class NeverFailsAttribute(int arguments) : Attribute
{
    public int Arguments => arguments;
}
