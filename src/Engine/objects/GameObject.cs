namespace EbonEngine;

/// <summary>
/// A named node of the scene that carries components. A template is a hierarchy that is never active, whatever its parent: its
/// components do not run and searches do not find it. Its clones are ordinary objects.
/// </summary>
public sealed partial class GameObject : EngineObject
{
    /// <summary>Copy-on-write, so that an iteration in progress is not affected by changes.</summary>
    Component[] components;
    bool template, active = true, kept;

    public GameObject(string name = "", Transform? parent = null) : this(name, template: false) => Transform.Enter(parent.OrNull());

    GameObject(string name, bool template)
    {
        this.template = template;
        Name = name;
        Transform = new Transform { GameObject = this };
        components = [Transform];
        if (template) LiveObjects.Track(this);   // others are found by walking the scene
    }

    /// <summary>
    /// The constructor, for scripts. A change of scene destroys the object, unless <see cref="KeptAcrossScenes"/> is set.
    /// </summary>
    /// <param name="parent">Null puts it at the top of the scene.</param>
    public static GameObject Create(string name = "", Transform? parent = null) => new(name, parent);

    /// <summary>Creates the root of a template; objects placed below it are inactive too.</summary>
    public static GameObject NewTemplate(string name = "") => new(name, template: true);

    public Transform Transform { get; }
    /// <summary>0 to 31; cameras and raycasts filter by it. "Layers" in "packages.md" lists them.</summary>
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

    /// <summary>Whether the object's whole hierarchy survives a scene change.</summary>
    public bool KeptAcrossScenes { get => Transform.Root.GameObject.kept; set => Transform.Root.GameObject.kept = value; }

    /// <summary>The object's own flag; <see cref="ActiveInHierarchy"/> also depends on its ancestors.</summary>
    public bool Active { get => active; set { active = value; RefreshActive(); } }
    public bool ActiveInHierarchy { get; private set; }
}
