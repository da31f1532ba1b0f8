namespace Scripting;

/// <summary>
/// Marks a partial array property as a table of classes for scripts. The generator writes the wraps and the property, with one
/// element per name, in order: the module name or null, the class name and the registration function.
/// </summary>
/// <param name="names">Whitespace-separated Lua names, such as "JLog", "EbonEngine.Time" or "UIRect.AnchorPoint".</param>
[AttributeUsage(AttributeTargets.Property)]
public sealed class LuaClassesAttribute(string names) : Attribute
{
    /// <summary>
    /// Marks the table of unlisted types: the base classes and return types that the class's other tables reach. Each element is
    /// a type and its registration function.
    /// </summary>
    public LuaClassesAttribute() : this("") { }

    public string Names => names;

    /// <summary>The class of the table that gets only its own members, without "GetClassType" and "__tostring".</summary>
    public string? Bare { get; set; }
}
