using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>An item: one of the few copies of a list's template, which show one cell after the other.</summary>
sealed class ChildNode
{
    const string Free = "FreeCell";

    public readonly GameObject obj;
    public readonly Transform trans;
    /// <summary>The rectangle that gets the cell's size.</summary>
    public readonly UIWidget widget;
    /// <summary>What scripts are handed with the item.</summary>
    readonly Component?[] table;
    readonly int createIndex;

    public ChildNode(GameObject template, Transform list, List<kvPaire> components, int createIndex)
    {
        obj = template.Clone(list);
        (trans, this.createIndex) = (obj.Transform, createIndex);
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

    /// <summary>
    /// The panel only asks whether the item as a whole is in its window; all widgets that the template has brought follow.
    /// </summary>
    public void HideAsOne()
    {
        var parts = obj.GetAllInChildren<UIWidget>(includeInactive: true);
        parts.Remove(widget);
        foreach (var part in parts) (part.ignorCaculateVisible, part.visibleByPanel) = (true, true);
        widget.onVisibleChange = visible =>
        {
            foreach (var part in parts)
                if (part != null && part.visibleByPanel != visible) part.SetVisibleByPanel(visible);
        };
    }

    public void BecomeFree() => obj.Name = Free;

    /// <summary>Hands a script the item, the number of its cell and its components.</summary>
    public void Tell(LuaFunction? function, int index, bool withCreateIndex = false)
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
