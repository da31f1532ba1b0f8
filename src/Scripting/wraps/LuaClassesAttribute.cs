namespace Scripting;

/// <summary>
/// Marks a table of classes that scripts may use: a partial property that gives an array, one element for each name
/// and in their order, made of the module's name or null, the class's name there, and what registers the class.
/// The generator writes the property and the wraps.
/// </summary>
/// <param name="names">As scripts write them, such as "JLog", "EbonEngine.Time" or "UIRect.AnchorPoint", with white space between.</param>
[AttributeUsage(AttributeTargets.Property)]
public sealed class LuaClassesAttribute(string names) : Attribute
{
    /// <summary>
    /// Marks the table of the types that the other tables of the same class bring along: their base classes and result
    /// types. Its elements are made of the type and what registers it.
    /// </summary>
    public LuaClassesAttribute() : this("") { }

    public string Names => names;
}
