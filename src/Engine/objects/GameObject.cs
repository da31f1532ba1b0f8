namespace EbonEngine;

/// <summary>
/// A named place in the scene that carries components. A template is a scene object that is never active:
/// no component of it runs and no search by name finds it, wherever it is parked. Its clones live.
/// </summary>
public sealed class GameObject : EngineObject
{
    readonly List<Component> components = [];
    bool active = true;

    public GameObject(string name = "") : this(name, template: false) { }

    internal GameObject(string name, bool template)
    {
        Name = name;
        IsTemplate = template;
        Transform = new Transform { GameObject = this };
        components.Add(Transform);
        Engine.Current.Roots.Add(Transform);
        RefreshActive();
    }

    public Transform Transform { get; }
    public int Layer { get; set; }
    public string Tag { get; set; } = "";
    public bool KeptAcrossScenes { get; set; }
    public bool IsTemplate { get; private set; }
    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's own switch; <see cref="ActiveInHierarchy"/> also asks its ancestors.</summary>
    public bool Active { get => active; set { active = value; RefreshActive(); } }
    public bool ActiveInHierarchy { get; private set; }

    /// <summary>Creation and enabling steps run inside this call, unless the object is inactive.</summary>
    public T Add<T>() where T : Component, new() => (T)Add(new T());
    /// <summary>None when no component has that type name.</summary>
    public Component? Add(string typeName) => ComponentTypes.Create(typeName) is { } made ? Add(made) : null;

    internal Component Add(Component component)
    {
        component.GameObject = this;
        components.Add(component);
        Heard |= component.Calls;
        (component as Behaviour)?.Refresh();
        return component;
    }

    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found) return found;
        return null;
    }

    /// <summary>Depth first, the object itself first.</summary>
    public void GetInChildren<T>(List<T> found, bool includeInactive = false) where T : class => throw new NotImplementedException();
    public T? GetInParents<T>() where T : class => throw new NotImplementedException();

    /// <summary>An active object by name or by path "a/b".</summary>
    public static GameObject? Find(string path) => throw new NotImplementedException();
    public static GameObject? FindByTag(string tag) => throw new NotImplementedException();

    /// <summary>Calls the method of that name on every component, disabled ones included. False when none has it.</summary>
    public bool Send(string message, object? argument = null)
    {
        bool received = false;
        for (int i = 0; i < components.Count; i++)
            received |= components[i].Receive(message, argument);
        return received;
    }

    /// <summary>A deep copy, named with the suffix "(Clone)", with the same local placement.</summary>
    public GameObject Clone(Transform? parent = null)
    {
        // Assembled as a template, so that nothing runs before every field of the hierarchy is in place.
        var copy = Cloner.Copy(this);
        copy.Name = Name + "(Clone)";
        copy.Transform.SetParent(parent, keepWorld: false);
        copy.BringToLife();
        return copy;
    }

    internal void BringToLife()
    {
        MarkLive(this);
        RefreshActive();

        static void MarkLive(GameObject target)
        {
            target.IsTemplate = false;
            foreach (var child in target.Transform.Children) MarkLive(child.GameObject);
        }
    }

    /// <summary>The one place where activity changes. Callbacks may change it again: each step asks for the present truth.</summary>
    internal void RefreshActive()
    {
        bool now = active && !IsTemplate && Transform.Parent?.GameObject.ActiveInHierarchy != false;
        if (now == ActiveInHierarchy) return;
        ActiveInHierarchy = now;
        for (int i = 0; i < components.Count; i++) (components[i] as Behaviour)?.Refresh();
        for (int i = 0; i < Transform.Children.Count; i++) Transform.Children[i].GameObject.RefreshActive();
    }

    internal void Remove(Component component) => components.Remove(component);

    /// <summary>The engine calls that some component of this object has ever heard: most objects need no look at their scripts.</summary>
    internal Calls Heard { get; private set; }

    /// <summary>Makes one of the drawing calls to the running scripts of this object.</summary>
    internal void Tell(Calls call, bool visible = false)
    {
        if ((Heard & call) == 0) return;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is not ScriptBehaviour { Running: true } script || (script.Calls & call) == 0) continue;
            try
            {
                if (call == Calls.WillRender) script.OnWillRender();
                else if (call == Calls.BeforeCulling) script.OnBeforeCulling();
                else if (call == Calls.BeforeRender) script.OnBeforeRender();
                else if (call == Calls.AfterRender) script.OnAfterRender();
                else if (call == Calls.Visible) script.OnVisible(visible);
            }
            catch (Exception e) { Log.Exception(e, script); }
        }
    }

    internal override void End()
    {
        Active = false;
        foreach (var child in Transform.Children.ToArray()) DestroyNow(child.GameObject);
        foreach (var component in components.ToArray()) DestroyNow(component);
    }
}
