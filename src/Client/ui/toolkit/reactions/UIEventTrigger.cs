using EbonEngine;

namespace Client.Toolkit;

/// <summary>Runs a list of callbacks for each UI event of the object.</summary>
public sealed partial class UIEventTrigger : ScriptBehaviour
{
    /// <summary>The one whose callbacks are running.</summary>
    public static UIEventTrigger? current;

    [Stored] public List<EventDelegate> onHoverOver = [], onHoverOut = [], onPress = [], onRelease = [], onSelect = [], onDeselect = [],
        onClick = [], onDoubleClick = [], onDragStart = [], onDragEnd = [], onDragOver = [], onDragOut = [], onDrag = [];

    public bool isColliderEnabled => GameObject.Get<Collider>() is { Enabled: true };

    void OnHover(bool isOver) => Run(isOver ? onHoverOver : onHoverOut);
    void OnPress(bool pressed) => Run(pressed ? onPress : onRelease);
    void OnSelect(bool selected) => Run(selected ? onSelect : onDeselect);
    void OnClick() => Run(onClick);
    void OnDoubleClick() => Run(onDoubleClick);
    void OnDragStart() => Run(onDragStart);
    void OnDragEnd() => Run(onDragEnd);
    void OnDragOver() => Run(onDragOver);
    void OnDragOut() => Run(onDragOut);
    void OnDrag() => Run(onDrag);

    /// <summary>Not re-entrant: events that the callbacks cause run no further triggers.</summary>
    void Run(List<EventDelegate> callbacks)
    {
        if (current != null || !isColliderEnabled) return;
        using (CurrentScope.Enter(ref current, this)) EventDelegate.Execute(callbacks);
    }
}
