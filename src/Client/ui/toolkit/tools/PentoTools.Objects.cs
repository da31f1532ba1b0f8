using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

// Creating, finding, activating and destroying scene objects.
public static partial class PentoTools
{
    /// <summary>Creates a child at the parent's origin and on its layer.</summary>
    public static GameObject AddChild(GameObject? parent) => Adopt(new GameObject(), parent);
    /// <summary>Instantiates a template as a child in the same way.</summary>
    public static GameObject AddChild(GameObject? parent, GameObject prefab) => Adopt(prefab.Clone(), parent);

    /// <summary>Creates a child with this component, named after the type without its "UI" prefix.</summary>
    public static T AddChild<T>(GameObject? parent) where T : Component, new()
    {
        var child = AddChild(parent);
        child.Name = GetTypeName<T>();
        return child.Add<T>();
    }

    /// <summary>Creates a child with the named component class, and names it after that. Null when there is no such class.</summary>
    /// <param name="className">Such as "UISprite".</param>
    public static Component? AddChildComp(string className, GameObject? parent) => Equip(AddChild(parent), className);
    /// <summary>Creates an object at the top of the scene with the named component class. Null when there is no such class.</summary>
    /// <param name="className">Such as "UISprite".</param>
    public static Component? AddChildComp(string className) => AddChildComp(className, null);
    /// <summary>
    /// Copies a template as a child, which gets the name of a component class and that component. Null when there is no such class.
    /// </summary>
    /// <param name="className">Such as "UISprite".</param>
    public static Component? AddChildComp(string className, GameObject? parent, GameObject prefab) => Equip(AddChild(parent, prefab), className);

    static Component? Equip(GameObject child, string className)
    {
        child.Name = className;
        return EbonInterfaceNew.AddChildComp(className, child);
    }

    /// <summary>Reparents an object, resets its local transform and gives it the parent's layer.</summary>
    internal static GameObject Adopt(GameObject child, GameObject? parent)
    {
        if (parent == null) return child;
        var place = child.Transform;
        place.SetParent(parent.Transform, keepWorld: false);
        place.LocalPosition = Vector3.Zero;
        place.LocalRotation = Quaternion.Identity;
        place.LocalScale = Vector3.One;
        child.Layer = parent.Layer;
        return child;
    }

    /// <summary>
    /// The first component on the object and those of its descendants that are to be seen, also while the object is being activated and they
    /// are not active yet.
    /// </summary>
    internal static T? FindShown<T>(GameObject go) where T : Component
    {
        var found = go.Get<T>();
        foreach (var child in go.Transform.Children)
            if (found is null && child.GameObject.Active) found = FindShown<T>(child.GameObject);
        return found;
    }

    public static string GetTypeName<T>() => WithoutPrefix(typeof(T).Name);
    /// <summary>The name of an object's class, without "UI" at its start.</summary>
    public static string GetTypeName(object? obj) => obj is null ? "Null" : WithoutPrefix(obj.GetType().Name);
    static string WithoutPrefix(string name) => name.StartsWith("UI", StringComparison.Ordinal) ? name[2..] : name;

    /// <summary>The object's path from the root, separated by backslashes.</summary>
    public static string GetHierarchy(GameObject? obj)
    {
        if (obj == null) return "";
        string path = obj.Name;
        for (var above = obj.Transform.Parent; above is not null; above = above.Parent) path = above.Name + "\\" + path;
        return path;
    }

    /// <summary>The topmost object above this one, or itself.</summary>
    public static GameObject GetRoot(GameObject go) => go.Transform.Root.GameObject;
    public static T? FindInParents<T>(GameObject? go) where T : Component => go.OrNull()?.GetInParents<T>();
    public static T? FindInParents<T>(Transform? trans) where T : Component => trans.OrNull()?.GameObject.GetInParents<T>();
    /// <summary>True for the parent itself as well.</summary>
    public static bool IsChild(Transform? parent, Transform? child) => parent != null && child != null && child.IsChildOf(parent);

    /// <summary>Includes all descendants.</summary>
    /// <param name="layer">The layer's number: see "Layers" in "packages.md".</param>
    public static void SetLayer(GameObject go, int layer)
    {
        go.Layer = layer;
        SetChildLayer(go.Transform, layer);
    }
    /// <summary>Only the descendants.</summary>
    public static void SetChildLayer(Transform t, int layer)
    {
        foreach (var child in t.Children) SetLayer(child.GameObject, layer);
    }

    /// <summary>Whether a component is enabled, or an object active, and all objects above it are too.</summary>
    public static bool GetActive(Behaviour? mb) => mb is { Running: true };
    /// <inheritdoc cref="GetActive(Behaviour)"/>
    public static bool GetActive(GameObject? go) => go != null && go.ActiveInHierarchy;
    public static void SetActive(GameObject? go, bool state) { if (go != null) go.Active = state; }
    /// <summary>Only the direct children.</summary>
    public static void SetActiveChildren(GameObject go, bool state)
    {
        foreach (var child in go.Transform.Children.ToArray()) SetActive(child.GameObject, state);
    }

    /// <summary>Detaches the object immediately, so that it no longer counts as a child, and destroys it at the end of the frame.</summary>
    public static void Destroy(EngineObject? obj)
    {
        if (obj == null) return;
        if (obj is Transform place) obj = place.GameObject;
        if (obj is GameObject go)
        {
            go.Active = false;
            go.Transform.SetParent(null);
        }
        EngineObject.Destroy(obj);
    }
    /// <summary>At once, not at the end of the frame.</summary>
    public static void DestroyImmediate(EngineObject? obj) => EngineObject.DestroyNow(obj);
    /// <summary>As <see cref="Destroy"/>, for each child.</summary>
    public static void DestroyChildren(Transform t)
    {
        foreach (var child in t.Children.ToArray()) Destroy(child);
    }

    /// <inheritdoc cref="UIRoot.Broadcast(string)"/>
    public static void Broadcast(string funcName) => UIRoot.Broadcast(funcName);
    /// <inheritdoc cref="Broadcast(string)"/>
    public static void Broadcast(string funcName, object? param) => UIRoot.Broadcast(funcName, param);

    /// <summary>Rounds each component to a whole number.</summary>
    public static Vector3 Round(Vector3 v) => new(MathF.Round(v.X), MathF.Round(v.Y), MathF.Round(v.Z));
}
