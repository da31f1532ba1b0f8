namespace EbonEngine;

partial class GameObject
{
    /// <summary><c>OnCreated</c> and <c>OnEnabled</c> run inside this call, unless the object is inactive.</summary>
    public T Add<T>() where T : Component, new() => (T)Add(new T());
    /// <summary>Logs an error and returns null if the type is not a component that can be added.</summary>
    public Component? Add(Type type)
    {
        if (type.IsAssignableTo(typeof(Component)) && !type.IsAbstract && type != typeof(Transform)) return Add(ObjectTypes.Create(type));
        Log.Error($"{Name} cannot be given a {type.Name}.");
        return null;
    }
    /// <summary>Null, with a warning in the log, if there is no component class of that name.</summary>
    /// <param name="typeName">Without the namespace: "VideoPlayer" for Video.VideoPlayer.</param>
    public Component? Add(string typeName)
    {
        if (ObjectTypes.Create<Component>(typeName) is { } made) return Add(made);
        Log.Warning($"{Name} gets no {typeName}: there is no such component.");
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    Component Add(Component component)
    {
        component.GameObject = this;
        component.AddRequired();
        Attach(component);
        (component as Behaviour)?.Refresh();
        return component;
    }

    /// <summary>Adds a component without callbacks or required components, for cloning and loading.</summary>
    internal void Attach(Component component)
    {
        component.GameObject = this;
        components = [.. components, component];
        HandledCalls |= component.EngineCalls;
    }

    internal void Detach(Component component) => components = Array.FindAll(components, c => !ReferenceEquals(c, component));

    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found) return found;
        return null;
    }
    /// <summary>The first component of that class or of one that derives from it; null if there is none.</summary>
    public Component? Get(Type type) => Array.Find(components, type.IsInstanceOfType);
    /// <summary>The first component of the class of that name or of one that derives from it; null if there is none.</summary>
    /// <param name="typeName">Without the namespace: "VideoPlayer" for Video.VideoPlayer.</param>
    public Component? Get(string typeName) => Array.Find(components, component =>
    {
        for (var type = component.GetType(); type != null; type = type.BaseType)
            if (type.Name == typeName) return true;
        return false;
    });

    /// <summary>Every component of that type on this object alone.</summary>
    public List<T> GetAll<T>() where T : class
    {
        var found = new List<T>();
        foreach (var component in components)
            if (component is T match) found.Add(match);
        return found;
    }

    /// <summary>The first in the order of <see cref="GetAllInChildren{T}(List{T}, bool)"/>.</summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy) return null;
        if (Get<T>() is { } own) return own;
        var children = Transform.Children;
        for (int i = 0; i < children.Count; i++)
            if (children[i].GameObject.GetInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    /// <summary>Appends the matching components of the object and its descendants, depth first, starting with the object itself.</summary>
    public void GetAllInChildren<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy) return;
        foreach (var component in components)
            if (component is T match) found.Add(match);
        var children = Transform.Children;
        for (int i = 0; i < children.Count; i++) children[i].GameObject.GetAllInChildren(found, includeInactive);
    }
    public List<T> GetAllInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        GetAllInChildren(found, includeInactive);
        return found;
    }

    /// <summary>Those of the object itself come first.</summary>
    /// <param name="includeInactive">Also looks at inactive objects; by default it does not.</param>
    public List<Component> GetAllInChildren(Type type, bool includeInactive = false)
    {
        var found = GetAllInChildren<Component>(includeInactive);
        found.RemoveAll(component => !type.IsInstanceOfType(component));
        return found;
    }

    /// <summary>The nearest match on the object or its ancestors, active or not.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var at = Transform; at is not null; at = at.Parent)
            if (at.GameObject.Get<T>() is { } found) return found;
        return null;
    }
}
