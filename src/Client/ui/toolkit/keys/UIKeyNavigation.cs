using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Moves the selection between controls with keys or a controller. Each of the controls needs one. The keys also lead to controls behind an
/// open window: disable the components there until it closes.
/// </summary>
public partial class UIKeyNavigation : ScriptBehaviour
{
    /// <summary>Limits the automatic search for neighbours by position. Explicit links always take precedence.</summary>
    public enum Constraint { None, Vertical, Horizontal, Explicit }

    /// <summary>The enabled instances.</summary>
    public static readonly BetterList<UIKeyNavigation> list = new();

    [Stored] public Constraint constraint;
    [Stored] public GameObject? onUp, onDown, onLeft, onRight;
    /// <summary>Selected after a click.</summary>
    [Stored] public GameObject? onClick;
    [Stored] public GameObject? onTab;
    /// <summary>
    /// Selects the control each time it appears. If the selected control is hidden, the keys lead nowhere until another one is selected, with
    /// <see cref="UICamera.selectedObject"/>.
    /// </summary>
    [Stored] public bool startsSelected;

    bool mStarted;

    /// <summary>The hovered control.</summary>
    public static UIKeyNavigation? current => UICamera.hoveredObject?.Get<UIKeyNavigation>();

    public bool isColliderEnabled => UICamera.HasCollider(GameObject);

    protected override void OnEnabled()
    {
        list.Add(this);
        if (mStarted) SelectAtStart();
    }

    protected override void OnStart()
    {
        mStarted = true;
        SelectAtStart();
    }

    protected override void OnDisabled() => list.Remove(this);

    /// <summary>A text field keeps the player's keys.</summary>
    void SelectAtStart()
    {
        if (startsSelected && isColliderEnabled && !UICamera.inputHasFocus) UICamera.selectedObject = GameObject;
    }

    static bool IsActive(GameObject? go) => go is { ActiveInHierarchy: true } && UICamera.HasCollider(go);

    /// <summary>The control to which this key leads, or null.</summary>
    public GameObject? GetUp() => Neighbour(onUp, Vector3.UnitY, Constraint.Horizontal, 1, 2);
    /// <inheritdoc cref="GetUp"/>
    public GameObject? GetDown() => Neighbour(onDown, -Vector3.UnitY, Constraint.Horizontal, 1, 2);
    /// <inheritdoc cref="GetUp"/>
    public GameObject? GetLeft() => Neighbour(onLeft, -Vector3.UnitX, Constraint.Vertical, 2, 1);
    /// <inheritdoc cref="GetUp"/>
    public GameObject? GetRight() => Neighbour(onRight, Vector3.UnitX, Constraint.Vertical, 2, 1);

    /// <summary>The distance along the direction counts double: a nearer row or column is preferred to a better aligned control.</summary>
    GameObject? Neighbour(GameObject? named, Vector3 direction, Constraint forbidding, float x, float y) =>
        IsActive(named) ? named : constraint == Constraint.Explicit || constraint == forbidding ? null : Get(direction, x, y);

    /// <summary>The nearest control within 45 degrees of this local direction.</summary>
    public GameObject? Get(Vector3 myDir) => Get(myDir, 1, 1);

    /// <summary>The nearest control within 45 degrees of this local direction. The factors x and y weight the distance per axis.</summary>
    public GameObject? Get(Vector3 myDir, float x, float y)
    {
        const float halfRight = 0.707f;   // cosine of 45 degrees
        var direction = Transform.ToWorldDirection(myDir);
        var center = GetCenter(GameObject);
        GameObject? nearest = null;
        float least = float.MaxValue;
        for (int i = 0; i < list.size; i++)
        {
            var other = list.buffer![i];
            if (other == this || other.constraint == Constraint.Explicit || !other.isColliderEnabled) continue;
            var way = GetCenter(other.GameObject) - center;
            if (way == Vector3.Zero || Vector3.Dot(direction, Vector3.Normalize(way)) < halfRight) continue;
            way = Transform.ToLocalDirection(way) * new Vector3(x, y, 1);
            if (way.LengthSquared() >= least) continue;
            nearest = other.GameObject;
            least = way.LengthSquared();
        }
        return nearest;
    }

    static Vector3 GetCenter(GameObject go)
    {
        if (go.Get<UIWidget>() is not { } widget) return go.Transform.Position;
        var corners = widget.worldCorners;
        return (corners[0] + corners[2]) / 2;
    }

    protected virtual void OnNavigate(KeyCode key)
    {
        if (!Running || UIPopupList.isOpen) return;
        Go(key switch
        {
            KeyCode.LeftArrow => GetLeft(),
            KeyCode.RightArrow => GetRight(),
            KeyCode.UpArrow => GetUp(),
            KeyCode.DownArrow => GetDown(),
            _ => null,
        });
    }

    protected virtual void OnKey(KeyCode key)
    {
        if (!Running || UIPopupList.isOpen || key != KeyCode.Tab) return;
        bool back = UICamera.GetKey(KeyCode.LeftShift) || UICamera.GetKey(KeyCode.RightShift);
        var next = IsActive(onTab) ? onTab
            : back ? GetLeft() ?? GetUp() ?? GetDown() ?? GetRight()
            : GetRight() ?? GetDown() ?? GetUp() ?? GetLeft();
        if (next == null) return;
        Go(next);
        if (next.Get<UIInput>() is { } input) input.isSelected = true;
    }

    protected virtual void OnClick() { if (Running && IsActive(onClick)) Go(onClick); }

    /// <summary>Sets both: keys go to the selected object, and the hovered one is highlighted.</summary>
    static void Go(GameObject? next)
    {
        if (next == null) return;
        if (UICamera.isFromKey) UICamera.currentScheme = UICamera.ControlScheme.Controller;
        UICamera.selectedObject = next;
        UICamera.hoveredObject = next;
    }
}
