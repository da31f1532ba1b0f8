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
    [Stored] public string animationName = "";
    [Stored] public float animationStartTime;

    LuaFunction? luaCallBack;
    bool callBack, stoped, cached;
    float startTime, lastCurveTime;
    int frame = -1;

    // The values captured at the start.
    Vector3 oriPos, oriScale, oriRot;
    float oriAlpha, oriCamScale;
    UIWidget? widget;
    Camera? sceneCam;

    public static HUDText begin(GameObject obj, float duration, Curve? xOffsetCur, Curve? yOffsetCur, Curve? zOffsetCur,
        Curve? xScaleCur, Curve? yScaleCur, Curve? zScaleCur, Curve? xRotationCur, Curve? yRotationCur, Curve? zRotationCur,
        Curve? alphaCur, Curve? camScale, LuaFunction? cal)
    {
        var text = obj.GetOrAdd<HUDText>();
        text.CacheAttr(true);
        text.callBack = text.stoped = false;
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
        text.Advance();
        return text;
    }

    public static HUDText begin(GameObject obj, float duration, Curve? xOffsetCur, Curve? yOffsetCur, Curve? zOffsetCur, Curve? scaleCur,
        Curve? xRotationCur, Curve? yRotationCur, Curve? zRotationCur, Curve? alphaCur, LuaFunction? cal) =>
        begin(obj, duration, xOffsetCur, yOffsetCur, zOffsetCur, scaleCur, xRotationCur, yRotationCur, zRotationCur, alphaCur, null, cal);

    public static HUDText begin(GameObject obj, float duration, Curve? xOffsetCur, Curve? yOffsetCur, Curve? zOffsetCur, Curve? scaleCur,
        Curve? xRotationCur, Curve? yRotationCur, Curve? zRotationCur, Curve? alphaCur, Curve? camScale, LuaFunction? cal) =>
        begin(obj, duration, xOffsetCur, yOffsetCur, zOffsetCur, scaleCur, scaleCur, scaleCur,
            xRotationCur, yRotationCur, zRotationCur, alphaCur, camScale, cal);

    public static HUDText begin(GameObject obj, float duration, Curve? xCur, Curve? yCur, Curve? scaleCur, Curve? alphaCur, LuaFunction? cal) =>
        begin(obj, duration, xCur, yCur, null, scaleCur, null, null, null, alphaCur, null, cal);

    public static HUDText begin(GameObject obj, float duration, Curve? xCur, Curve? yCur, Curve? camScale, LuaFunction? cal) =>
        begin(obj, duration, xCur, yCur, null, null, null, null, null, null, camScale, cal);

    /// <summary>Plays again from the captured start values, including the callback.</summary>
    public void Restart()
    {
        ResetToBegin();
        callBack = false;
    }

    /// <summary>Stops where it is, without the callback.</summary>
    public void stop() => stoped = true;

    /// <summary>Mirrors the X offset from the next update on.</summary>
    public void ReverseX(bool isSymmetricalPlay) => this.isSymmetricalPlay = isSymmetricalPlay;

    public void ResetToBegin()
    {
        startTime = GetTime();
        stoped = callBack = false;
        Transform.LocalPosition = oriPos;
        Transform.LocalScale = oriScale;
        if (widget != null) widget.alpha = oriAlpha;
        if (sceneCam != null) sceneCam.OrthographicSize = oriCamScale;
        Advance();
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

    public float GetTime() => RealTime.time;

    protected override void OnStart() => CacheAttr(false);

    protected override void OnDestroyed()
    {
        luaCallBack?.Dispose();
        luaCallBack = null;
    }
}
