namespace Scripting.Markers;

/// <summary>
/// The promise of a function that is written against the Lua state: called with this many arguments, it lets no exception
/// out. Its results then reach the script without a look for an error, which is dear when there are many of them.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class NeverFailsAttribute(int arguments) : Attribute
{
    public int Arguments => arguments;
}
