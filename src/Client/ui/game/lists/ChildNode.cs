using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>A list item: a pooled instance of the list's template, reused for one cell after another.</summary>
sealed class ChildNode
{
    const string Free = "FreeCell";
    static readonly List<ButtonPress> presses = [];

    public readonly GameObject obj;
    public readonly Transform trans;
    /// <summary>The widget that is resized to the cell.</summary>
    public readonly UIWidget widget;
    /// <summary>The components passed to script callbacks with the item.</summary>
    readonly Component?[] table;
    readonly int createIndex;

    public ChildNode(GameObject template, Transform list, List<kvPaire> components, int createIndex)
    {
        obj = template.Clone(list);
        trans = obj.Transform;
        this.createIndex = createIndex;
        obj.GetOrAdd<UIDragScrollView>();
        obj.Active = true;
        obj.Name = Free;
        widget = obj.GetOrAdd<UIWidget>();
        PentoTools.AddWidgetCollider(obj);
        table = kvPaire.Find(obj, components);
    }

    public void Place(int index, Vector2 centre, float width, float height)
    {
        trans.LocalPosition = new(centre, 0);
        obj.Name = CellNames.Get(index);
        widget.SetDimensions((int)width, (int)height);
    }

    /// <summary>Makes the panel cull the item as a whole: all its child widgets take the visibility of its root widget.</summary>
    public void CullAsOne()
    {
        var parts = obj.GetAllInChildren<UIWidget>(includeInactive: true);
        parts.Remove(widget);
        foreach (var part in parts)
        {
            part.ignorCaculateVisible = true;
            part.visibleByPanel = true;
        }
        widget.onVisibleChange = visible =>
        {
            foreach (var part in parts)
                if (part != null && part.visibleByPanel != visible) part.SetVisibleByPanel(visible);
        };
    }

    /// <summary>The item leaves its cell: what was pressed on it must not click when it shows another one.</summary>
    public void EndPresses()
    {
        UICamera.CancelClicksOn(trans);
        obj.GetAllInChildren(presses);
        foreach (var press in presses) press.Stop();
        presses.Clear();
    }

    public void MarkFree() => obj.Name = Free;

    /// <summary>Calls a script function with the item, the cell index and the item's components.</summary>
    public void CallScript(LuaFunction? function, int index, bool withCreateIndex = false)
    {
        if (function == null) return;
        function.BeginPCall(table.Length + 3);
        function.Push(obj);
        if (withCreateIndex) function.Push(createIndex);
        function.Push(index);
        foreach (var component in table) function.Push(component);
        function.PCall();
        function.EndPCall();
    }
}
