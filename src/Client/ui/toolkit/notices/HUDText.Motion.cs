using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// One pass per frame over all running ones.
partial class HUDText
{
    static readonly BetterList<HUDText> sHUDTextList = new();
    /// <summary>One has left the list during the pass.</summary>
    static bool hasRemoved;

    protected override void OnEnabled() => sHUDTextList.Add(this);

    protected override void OnDisabled()
    {
        sHUDTextList.Remove(this);
        hasRemoved = true;
    }

    public static void UpdateHudText()
    {
        for (int i = 0; i < sHUDTextList.size; i++)
        {
            var text = sHUDTextList.buffer![i];
            try { text.Advance(); }
            catch (Exception e) { Log.Exception(e, text); }
            if (!hasRemoved) continue;
            hasRemoved = false;
            i = -1;   // the others have moved up; those already moved in this frame pass
        }
    }

    /// <summary>The last step is taken in the first frame past the end; the frame after that one tells the script.</summary>
    void Advance()
    {
        if (stoped || frame == UIPanel.currentFrame) return;
        frame = UIPanel.currentFrame;
        float now = GetTime();
        if (now - startTime <= duration || lastCurveTime - startTime <= duration)
        {
            lastCurveTime = now;
            DoCurve(now - startTime);
            return;
        }
        stoped = true;   // first: the script may start it again
        if (callBack) return;
        callBack = true;
        luaCallBack?.Call();
    }

    void DoCurve(float time)
    {
        if (Read(xoffsetCurveList, ref xo) | Read(yoffsetCurveList, ref yo) | Read(zoffsetCurveList, ref zo))
            Transform.LocalPosition = oriPos + new Vector3(isSymmetricalPlay ? -xo : xo, yo, zo);
        if (Read(xrotCurveList, ref xr) | Read(yrotCurveList, ref yr) | Read(zrotCurveList, ref zr))
            Transform.LocalEulerAngles = oriRot + new Vector3(xr, yr, zr);
        if (widget != null && Read(alphaCurveList, ref a)) widget.alpha = MathF.Max(0, a);
        if (sceneCam != null && Read(cameraScaleCurveList, ref cs)) sceneCam.OrthographicSize = oriCamScale + cs;
        if (Read(xScaleCurveList, ref sx) | Read(yScaleCurveList, ref sy) | Read(zScaleCurveList, ref sz))
            Transform.LocalScale = new(sx, sy, sz);

        bool Read(Curve? curve, ref float channel)
        {
            if (curve == null) return false;
            channel = curve.Evaluate(time);
            return true;
        }
    }
}
