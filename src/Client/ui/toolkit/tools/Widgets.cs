/*
 * Creates widgets as children of an object and turns a pivot into an offset. Both classes are
 * partial; the shorter CreateUI overload passes a layer of -1 to the longer one.
 */
using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Their bodies come with the widgets that they measure.
public static partial class PentoTools
{
    public static void AddWidgetCollider(GameObject? go, bool considerInactive = false) { }
    public static void UpdateWidgetCollider(GameObject? go, bool considerInactive = false) { }
    public static int CalculateNextDepth(GameObject? go) => 0;
    public static T AddWidget<T>(GameObject go) where T : UIWidget, new() => AddChild<T>(go);
    public static T AddWidget<T>(GameObject go, int depth) where T : UIWidget, new() => AddChild<T>(go);
    public static UIPanel CreateUI(bool advanced3D) => CreateUI(advanced3D, -1);
    public static UIPanel CreateUI(bool advanced3D, int layer) => new GameObject().Add<UIPanel>();
}

public static partial class PentoMath
{
    /// <summary>
    /// Reads the enum as a cell of a 3 by 3 grid, row by row from the top left. The remainder gives
    /// the column, and the integer division gives the row, which counts down from 1. For 5, the
    /// column is 2 and the row 1, so the offset is (1, 0.5).
    /// </summary>
    public static Vector2 GetPivotOffset(UIWidget.Pivot pv) => new((int)pv % 3 * 0.5f, 1 - (int)pv / 3 * 0.5f);
    public static Bounds CalculateRelativeWidgetBounds(Transform trans) => default;
    public static Bounds CalculateRelativeWidgetBounds(Transform trans, bool considerInactive) => default;
    public static Bounds CalculateRelativeWidgetBounds(Transform? relativeTo, Transform? content, bool considerInactive = false) => default;
    public static Bounds CalculateAbsoluteWidgetBounds(Transform? trans) => default;
    public static void MoveRect(UIRect rect, float x, float y) { }
    public static void MoveWidget(UIRect w, float x, float y) { }
}
