namespace EbonEngine;

/// <summary>
/// Copies a hierarchy in two walks: first every object and component, each original remembering its copy, then the
/// stored fields, whose references follow that memory. No map is built.
/// </summary>
public static class Cloner
{
    internal static GameObject Copy(GameObject source)
    {
        var copy = Build(source, null);
        CopyFields(source);
        return copy;
    }

    /// <summary>For generated code: the counterpart inside the copy, or the same object when it lies outside.</summary>
    public static T? Follow<T>(T? reference) where T : EngineObject => reference?.CloneOfThis as T ?? reference;

    static GameObject Build(GameObject source, Transform? parent)
    {
        var copy = new GameObject(source.Name, template: true) { Layer = source.Layer, Tag = source.Tag, Active = source.Active };
        if (parent is not null) copy.Transform.SetParent(parent, keepWorld: false);
        source.CloneOfThis = copy;
        source.Transform.CloneOfThis = copy.Transform;
        for (int i = 1; i < source.Components.Count; i++)
            source.Components[i].CloneOfThis = copy.Add(ComponentTypes.Create(source.Components[i].GetType()));
        foreach (var child in source.Transform.Children) Build(child.GameObject, copy.Transform);
        return copy;
    }

    static void CopyFields(GameObject source)
    {
        foreach (var component in source.Components) ((Component)component.CloneOfThis!).CopyFields(component);
        foreach (var child in source.Transform.Children) CopyFields(child.GameObject);
        foreach (var component in source.Components) component.CloneOfThis = null;
        source.CloneOfThis = null;
    }
}
