using Client.Script;
using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// Animates a UI object's position, rotation, scale and alpha along curves, and then calls a script function once. Used for rising damage
/// numbers, shaking names and camera zooms. The panel update advances all instances before it processes widgets.
/// </summary>
public sealed partial class HUDText : ScriptBehaviour
{
    [Stored] Curve? xoffsetCurveList, yoffsetCurveList, zoffsetCurveList, alphaCurveList, xrotCurveList, yrotCurveList, zrotCurveList,
        cameraScaleCurveList, xScaleCurveList, yScaleCurveList, zScaleCurveList;
    [Stored] float duration = 3;
    [Stored] bool isSymmetricalPlay;

    // Only scripts use these.
    /// <summary>Free for scripts; the client does not read it.</summary>
    [Stored] public string animationName = "";
    /// <summary>Free for scripts; the client does not read it.</summary>
    [Stored] public float animationStartTime;

    LuaFunction? luaCallBack;
    /// <summary>The animation is over; the start values have been captured.</summary>
    bool stoped, cached;
    float startTime, lastCurveTime;
    int frame = -1;

    // The values captured at the start.
    Vector3 oriPos, oriScale, oriRot;
    float oriAlpha, oriCamScale;
    UIWidget? widget;
    Camera? sceneCam;

    /// <summary>
    /// Moves the object along curves, beginning with its present position, and then calls back once. It runs in real time, also in a pause.
    /// The curves go over the seconds since the start; what has none stays as it is. Another call for the same object takes the place of
    /// the first, whose callback never comes, and begins where that has brought it: to repeat a shake, call <see cref="Restart"/> on the result.
    /// A widget with <see cref="UIWidget.SetFollowTarget"/> does not move: animate a child of it.
    /// </summary>
    /// <param name="duration">Seconds, by which each curve should end.</param>
    /// <param name="xOffsetCur">Units to add to the position, relative to the parent; the next two likewise.</param>
    /// <param name="xScaleCur">The object's scale, where 1 is normal; the next two likewise.</param>
    /// <param name="xRotationCur">Degrees to add to the rotation; the next two likewise.</param>
    /// <param name="alphaCur">From 0 to 1, for the widget on the object.</param>
    /// <param name="camScale">Units to add to the orthographic size of the camera on the object or below it.</param>
    /// <param name="cal">Called without arguments.</param>
    public static HUDText begin(GameObject obj, float duration, Curve? xOffsetCur, Curve? yOffsetCur, Curve? zOffsetCur,
        Curve? xScaleCur, Curve? yScaleCur, Curve? zScaleCur, Curve? xRotationCur, Curve? yRotationCur, Curve? zRotationCur,
        Curve? alphaCur, Curve? camScale, LuaFunction? cal)
    {
        var text = obj.GetOrAdd<HUDText>();
        text.CacheAttr(true);
        text.stoped = false;
        LuaScriptMgr.Replace(ref text.luaCallBack, cal);
        text.duration = duration;
        text.xoffsetCurveList = xOffsetCur;
        text.yoffsetCurveList = yOffsetCur;
        text.zoffsetCurveList = zOffsetCur;
        text.xScaleCurveList = xScaleCur;
        text.yScaleCurveList = yScaleCur;
        text.zScaleCurveList = zScaleCur;
        text.xrotCurveList = xRotationCur;
        text.yrotCurveList = yRotationCur;
        text.zrotCurveList = zRotationCur;
        text.alphaCurveList = alphaCur;
        text.cameraScaleCurveList = camScale;
        text.DoCurve(0);
        return text;
    }

    /// <inheritdoc cref="begin(GameObject, float, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, LuaFunction)"/>
    /// <param name="scaleCur">The object's scale, where 1 is normal.</param>
    public static HUDText begin(GameObject obj, float duration, Curve? xOffsetCur, Curve? yOffsetCur, Curve? zOffsetCur, Curve? scaleCur,
        Curve? xRotationCur, Curve? yRotationCur, Curve? zRotationCur, Curve? alphaCur, LuaFunction? cal) =>
        begin(obj, duration, xOffsetCur, yOffsetCur, zOffsetCur, scaleCur, xRotationCur, yRotationCur, zRotationCur, alphaCur, null, cal);

    /// <inheritdoc cref="begin(GameObject, float, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, LuaFunction)"/>
    /// <param name="scaleCur">The object's scale, where 1 is normal.</param>
    public static HUDText begin(GameObject obj, float duration, Curve? xOffsetCur, Curve? yOffsetCur, Curve? zOffsetCur, Curve? scaleCur,
        Curve? xRotationCur, Curve? yRotationCur, Curve? zRotationCur, Curve? alphaCur, Curve? camScale, LuaFunction? cal) =>
        begin(obj, duration, xOffsetCur, yOffsetCur, zOffsetCur, scaleCur, scaleCur, scaleCur,
            xRotationCur, yRotationCur, zRotationCur, alphaCur, camScale, cal);

    /// <inheritdoc cref="begin(GameObject, float, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, LuaFunction)"/>
    /// <param name="xCur">Units to add to the position, relative to the parent; the next one likewise.</param>
    /// <param name="scaleCur">The object's scale, where 1 is normal.</param>
    public static HUDText begin(GameObject obj, float duration, Curve? xCur, Curve? yCur, Curve? scaleCur, Curve? alphaCur, LuaFunction? cal) =>
        begin(obj, duration, xCur, yCur, null, scaleCur, null, null, null, alphaCur, null, cal);

    /// <inheritdoc cref="begin(GameObject, float, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, Curve, LuaFunction)"/>
    /// <param name="xCur">Units to add to the position, relative to the parent; the next one likewise.</param>
    public static HUDText begin(GameObject obj, float duration, Curve? xCur, Curve? yCur, Curve? camScale, LuaFunction? cal) =>
        begin(obj, duration, xCur, yCur, null, null, null, null, null, null, camScale, cal);

    /// <summary>Plays again from the captured start values, including the callback.</summary>
    public void Restart() => ResetToBegin();

    /// <summary>Stops where it is, without the callback.</summary>
    public void stop() => stoped = true;

    /// <summary>Mirrors the X offset from the next update on, also in the object's later animations.</summary>
    public void ReverseX(bool isSymmetricalPlay) => this.isSymmetricalPlay = isSymmetricalPlay;

    /// <inheritdoc cref="Restart"/>
    public void ResetToBegin()
    {
        startTime = GetTime();
        stoped = false;
        if (!cached) return;   // a new copy plays from its start, where the script has put it by then
        Transform.LocalPosition = oriPos;
        Transform.LocalScale = oriScale;   // but not the rotation, which only its curves reset
        if (widget != null) widget.alpha = oriAlpha;
        if (sceneCam != null) sceneCam.OrthographicSize = oriCamScale;
        DoCurve(0);
    }

    /// <summary>Captures the start time and start values. Without force, only the first call does.</summary>
    public void CacheAttr(bool force)
    {
        if (cached && !force) return;
        cached = true;
        startTime = GetTime();
        oriPos = Transform.LocalPosition;
        oriScale = Transform.LocalScale;
        oriRot = Transform.LocalEulerAngles;
        widget = GameObject.Get<UIWidget>();
        if (widget != null) oriAlpha = widget.alpha;
        sceneCam = GameObject.GetInChildren<Camera>();
        if (sceneCam != null) oriCamScale = sceneCam.OrthographicSize;
    }

    /// <summary>The real time in seconds, which goes on in a pause.</summary>
    public float GetTime() => RealTime.time;

    protected override void OnStart() => CacheAttr(false);

    protected override void OnDestroyed()
    {
        luaCallBack?.Dispose();
        luaCallBack = null;
    }
}
