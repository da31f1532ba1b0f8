namespace Scripting.Markers;

/// <summary>
/// Keeps a public member or a nested type away from scripts. It has a namespace of its own because C# could not tell
/// which of the two markers <c>[HideFromLua]</c> means where both are in sight.
/// </summary>
public class HideFromLuaAttribute : Attribute;
