namespace EbonEngine;

/// <summary>Marks a field that clones take over and bundles carry. Everything unmarked starts afresh in a copy.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class StoredAttribute : Attribute;

/// <summary>Component classes by type name. Generated module initialisers fill it, one line per class.</summary>
public static class ComponentTypes
{
    static readonly Dictionary<string, Func<Component>> byName = [];
    static readonly Dictionary<Type, Func<Component>> byType = [];

    public static void Register<T>() where T : Component, new() =>
        byName[typeof(T).Name] = byType[typeof(T)] = static () => new T();

    public static Component? Create(string name) => byName.TryGetValue(name, out var make) ? make() : null;
    internal static Component Create(Type type) => byType[type]();
}

/// <summary>
/// One walk over stored fields serves reading, writing and look-up by name. Lists are a <see cref="Count"/>
/// followed by their elements without a name.
/// </summary>
public abstract class FieldVisitor
{
    public abstract void Value<T>(string? name, ref T value) where T : unmanaged;
    public abstract void Text(string? name, ref string? value);
    public abstract void Reference<T>(string? name, ref T? value) where T : EngineObject;
    public abstract int Count(string name, int count);
}
