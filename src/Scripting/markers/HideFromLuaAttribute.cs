namespace Scripting.Markers;

/// <summary>
/// Hides a public member or nested type from scripts. It has its own namespace because <c>[HideFromLua]</c> would be ambiguous
/// where both attributes of that name are in scope.
/// </summary>
public class HideFromLuaAttribute : Attribute;
