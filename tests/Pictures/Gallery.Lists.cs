/*
 * Fills very long lists from Lua while creating few cells by hand. Lists prepares fonts, clock and
 * panel, binds the Lua classes, defines the two fill functions, and then builds three lists, each
 * from a prototype cell, a function from Script and a string that names the cell's parts.
 * ListClock takes over the update of tweens, scroll views and panels for as long as it lives.
 */
using System.Numerics;
using Client.GameUI;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Pictures;

partial class Gallery
{
    /// <summary>
    /// Recycling lists of 10,000 cells, filled by a script. The left one scrolls inside a clipping panel. The middle and right ones are
    /// render-texture lists, whose content is off screen.
    /// </summary>
    static void Lists()
    {
        OfferFonts("渡灯山水河雨雪风月第");
        new GameObject("Clock").Add<ListClock>();
        var panel = AddUI();
        panel.Transform.LocalPosition = new(-2000, -2000, 0);   // far from the world's origin, like the client's UI
        var shapes = MakeShapes();
        // The classes are bound before any cell is filled, because the script functions use
        // labels, sprites and Color.
        LuaBinder.BindFirst(LuaScriptMgr.Instance.GetL());
        LuaBinder.Bind(LuaScriptMgr.Instance.GetL());
        LuaBinder.RegisterAll();
        // The index starts at 0 but Lua tables start at 1, hence the + 1. Index 0 shows number 1
        // with names[1] and names[4]. The functions are global so that Script can find them by
        // name.
        LuaScriptMgr.Instance.DoString("""
            local names = { "渡", "灯", "山", "水", "河", "雨", "雪", "风", "月" }
            function fill(row, index, label, lamp)
                label.text = "第 " .. (index + 1) .. "  " .. names[index % 9 + 1] .. names[(index * 5 + 3) % 9 + 1] .. " Landing"
                lamp.color = Color.New(0.8 - index % 7 * 0.1, 0.36 + index % 7 * 0.02, 0.24 + index % 7 * 0.03, 1)
            end
            function number(card, index, label) label.text = tostring(index + 1) end
            """);

        // Pairs of child name and component type. Their order gives the arguments that follow row
        // and index in the Lua function, and the names must match those set in MakeRow.
        const string parts = "label|UILabel:lamp|UISprite";
        Frame(panel, shapes, new(-420, 0), new(400, 640));
        var left = AddContainer(panel, new(-420, 0));
        // Cells are 66 high but a row's box is 62, which leaves a gap of 4. The view is 20 smaller
        // than its frame each way, so a border of 10 shows.
        UIScrollViewContent.CreateScrollView(left, new(380, 620), new(370, 66), 10000, UIScrollView.Movement.Vertical,
            MakeRow(left, shapes), Script("fill"), parts, false, false);

        Frame(panel, shapes, new(0, 0), new(400, 640));
        var middle = AddContainer(panel, new(0, 0));
        UIScrollViewSystem.Create(middle, new(380, 620), new(370, 66), 10000, UIScrollViewSystem.Movement.Vertical,
            MakeRow(middle, shapes), Script("fill"), parts, 1);

        Frame(panel, shapes, new(420, -150), new(400, 340));
        var right = AddContainer(panel, new(420, -150));
        var card = AddBox(right, shapes, Vector2.Zero, new(170, 300), pine);
        var number = Put(card.GameObject, "", 60, Vector2.Zero, isDynamic: false);
        // This name is what the "label|UILabel" string below refers to.
        number.Name = "label";
        number.pivot = UIWidget.Pivot.Center;
        number.depth = 2;
        number.color = paper;
        number.Transform.LocalPosition = Vector3.Zero;
        var cards = UIScrollViewSystem.Create(right, new(380, 320), new(180, 300), 10000, UIScrollViewSystem.Movement.Horizontal,
            card.GameObject, Script("number"), "label|UILabel", 1);
        cards.OpenBorderTransparent(0, 0, 0.1f, 0.1f);
    }

    /// <summary>
    /// Retains the function, because the list goes on calling it long after this method returns.
    /// </summary>
    static Scripting.LuaFunction Script(string name)
    {
        var function = LuaScriptMgr.Instance.GetLuaFunction(name);
        function.Retain();
        return function;
    }

    static GameObject AddContainer(GameObject panel, Vector2 position)
    {
        var made = PentoTools.AddChild(panel);
        made.Transform.LocalPosition = new(position, 0);
        return made;
    }

    /// <summary>
    /// Builds the prototype cell. The label and lamp get depth 2 to lie above the box, which AddBox
    /// puts at 1.
    /// </summary>
    static GameObject MakeRow(GameObject parent, UIAtlas shapes)
    {
        var row = AddBox(parent, shapes, Vector2.Zero, new(370, 62), paper);
        var label = Put(row.GameObject, "", 24, new(-165, 0), isDynamic: false);
        label.Name = "label";
        label.depth = 2;
        var lamp = AddBox(row.GameObject, shapes, new(150, 0), new(28, 28), clay);
        lamp.Name = "lamp";
        lamp.depth = 2;
        return row.GameObject;
    }
}

/// <summary>Stands in for the window manager's per-frame calls. It is created before everything that it updates.</summary>
public sealed partial class ListClock : ScriptBehaviour
{
    /// <summary>
    /// A static flag, so it affects panels everywhere: they stop updating themselves and wait for
    /// the call in OnLateUpdate.
    /// </summary>
    protected override void OnCreated() => UIPanel.selfLateUpdate = false;

    protected override void OnUpdate()
    {
        // Tweens and scroll views move things first. The panels follow in the late update and so
        // draw this frame's positions.
        UITweener.UpdateTweener();
        UIScrollViewSystem.UpdateAllScrollView();
    }

    protected override void OnLateUpdate() => UIPanel.UpdatePanel();

    /// <summary>
    /// Restored because the flag outlives this object, and panels in a later scene would otherwise
    /// not update.
    /// </summary>
    protected override void OnDestroyed() => UIPanel.selfLateUpdate = true;
}
