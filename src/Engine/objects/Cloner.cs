namespace EbonEngine;

/// <summary>
/// Copies hierarchies in two passes. The first creates every object and component and links each original to its copy; the second
/// copies the stored fields and remaps references through those links, without a dictionary.
/// </summary>
public static class Cloner
{
    static bool cloning;

    /// <summary>Returns templates with the same names. References between the sources are remapped to the copies.</summary>
    internal static GameObject[] Copy(ReadOnlySpan<GameObject> sources)
    {
        var copies = new GameObject[sources.Length];
        cloning = true;
        try
        {
            for (int i = 0; i < copies.Length; i++) copies[i] = Build(sources[i], GameObject.NewTemplate(sources[i].Name));
            foreach (var source in sources) CopyFields(source);
            return copies;
        }
        finally
        {
            cloning = false;
            foreach (var source in sources) Forget(source);
        }
    }

    static GameObject Build(GameObject source, GameObject copy)
    {
        copy.Layer = source.Layer;
        copy.Tag = source.Tag;
        copy.Active = source.Active;
        source.CloneOfThis = copy;
        source.Transform.CloneOfThis = copy.Transform;
        foreach (var component in source.Components[1..])
        {
            var made = ObjectTypes.Create(component.GetType());
            component.CloneOfThis = made;
            copy.Attach(made);
        }
        foreach (var child in source.Transform.Children) Build(child.GameObject, new GameObject(child.GameObject.Name, copy.Transform));
        return copy;
    }

    static void CopyFields(GameObject source)
    {
        foreach (var component in source.Components) ((Component)component.CloneOfThis!).CopyFields(component);
        foreach (var child in source.Transform.Children) CopyFields(child.GameObject);
    }

    static void Forget(GameObject source)
    {
        source.CloneOfThis = null;
        foreach (var component in source.Components) component.CloneOfThis = null;
        foreach (var child in source.Transform.Children) Forget(child.GameObject);
    }

    // For generated code: copying a stored field of each kind.

    /// <summary>The corresponding object in the copy, or the same object if it is outside the cloned hierarchy.</summary>
    public static T? Reference<T>(T? source) where T : EngineObject => source?.CloneOfThis as T ?? source;
    public static T? Record<T>(T? source) where T : IStored, new() => Record(source, default);

    /// <summary>
    /// A new clone's <paramref name="present"/> record comes from its field initializer and is filled in place, as when a bundle is
    /// read. Outside a clone it may be shared with other objects, and is replaced.
    /// </summary>
    public static T? Record<T>(T? source, T? present) where T : IStored, new()
    {
        if (source is null) return default;
        IStored copy = cloning && present is not null ? present : new T();
        copy.CopyFields(source);
        return (T)copy;
    }

    public static T[]? Values<T>(T[]? source) => (T[]?)source?.Clone();
    public static List<T>? Values<T>(List<T>? source) => source is null ? null : [.. source];
    public static string?[]? Texts(string?[]? source) => Values(source);
    public static List<string?>? Texts(List<string?>? source) => Values(source);
    public static T?[]? References<T>(T?[]? source) where T : EngineObject => source is null ? null : Array.ConvertAll(source, Reference);
    public static List<T?>? References<T>(List<T?>? source) where T : EngineObject => source?.ConvertAll(Reference);
    public static T?[]? Records<T>(T?[]? source) where T : IStored, new() => source is null ? null : Array.ConvertAll(source, Record);
    public static List<T?>? Records<T>(List<T?>? source) where T : IStored, new() => source?.ConvertAll(Record);
}
