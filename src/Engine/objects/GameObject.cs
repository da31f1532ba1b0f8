namespace EbonEngine;

/// <summary>
/// A named place in the scene that carries components. A template is a hierarchy that is never active: no component of
/// it runs and no search by name finds it, wherever it is parked. Its clones live.
/// </summary>
public sealed partial class GameObject : EngineObject
{
    /// <summary>Replaced by every change, so that a walk under way sees the components that it began with.</summary>
    Component[] components;
    bool template, active = true, kept;

    public GameObject(string name = "", Transform? parent = null) : this(name, template: false) => Transform.Enter(parent.OrNull());

    GameObject(string name, bool template)
    {
        this.template = template;
        Name = name;
        Transform = new Transform { GameObject = this };
        components = [Transform];
        if (template) LiveObjects.Track(this);
    }

    /// <summary>For game scripts, which call no constructors of engine objects.</summary>
    public static GameObject Create(string name = "", Transform? parent = null) => new(name, parent);

    /// <summary>An inert hierarchy begins here; what is put below it is inert as well.</summary>
    public static GameObject NewTemplate(string name = "") => new(name, template: true);

    public Transform Transform { get; }
    /// <summary>0 to 31; cameras and rays choose by it.</summary>
    public int Layer
    {
        get;
        set
        {
            if (value is >= 0 and < 32) field = value;
            else Log.Error($"{Name} stays on layer {field}: there is no layer {value}.");
        }
    }
    public string Tag { get; set; } = "";
    public ReadOnlySpan<Component> Components => components;

    public bool IsTemplate => template || Transform.Parent?.GameObject.IsTemplate == true;

    /// <summary>Whether the hierarchy that the object belongs to outlives a change of scene.</summary>
    public bool KeptAcrossScenes { get => Transform.Root.GameObject.kept; set => Transform.Root.GameObject.kept = value; }

    /// <summary>The object's own switch; <see cref="ActiveInHierarchy"/> also asks its ancestors.</summary>
    public bool Active { get => active; set { active = value; RefreshActive(); } }
    public bool ActiveInHierarchy { get; private set; }
}
