using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Updates all enabled instances once per frame.
partial class HUDText
{
    static readonly BetterList<HUDText> sHUDTextList = new();
    /// <summary>An instance was removed from the list during the update.</summary>
    static bool hasRemoved;

    protected override void OnEnabled() => sHUDTextList.Add(this);

    protected override void OnDisabled()
    {
        sHUDTextList.Remove(this);
        hasRemoved = true;
    }

    /// <summary>Called by the client in each frame.</summary>
    public static void UpdateHudText()
    {
        for (int i = 0; i < sHUDTextList.size; i++)
        {
            var text = sHUDTextList.buffer![i];
            try { text.Advance(); }
            catch (Exception e) { Log.Exception(e, text); }
            if (!hasRemoved) continue;
            hasRemoved = false;
            i = -1;   // the list has shifted; instances already updated in this frame are skipped
        }
    }

    /// <summary>The curves are last sampled in the first frame past the end; the callback runs one frame later.</summary>
    void Advance()
    {
        if (!cached || stoped || frame == UIPanel.currentFrame) return;
        frame = UIPanel.currentFrame;
        float now = GetTime();
        if (now - startTime <= duration || lastCurveTime - startTime <= duration)
        {
            lastCurveTime = now;
            DoCurve(now - startTime);
            return;
        }
        stoped = true;   // set first, because the callback may restart it
        luaCallBack?.Call();
    }

    void DoCurve(float time)
    {
        if (Sample(xoffsetCurveList, yoffsetCurveList, zoffsetCurveList, 0) is { } offset)
            Transform.LocalPosition = oriPos + offset with { X = isSymmetricalPlay ? -offset.X : offset.X };
        if (Sample(xrotCurveList, yrotCurveList, zrotCurveList, 0) is { } angles) Transform.LocalEulerAngles = oriRot + angles;
        if (widget != null && alphaCurveList != null) widget.alpha = MathF.Max(0, alphaCurveList.Evaluate(time));
        if (sceneCam != null && cameraScaleCurveList != null) sceneCam.OrthographicSize = oriCamScale + cameraScaleCurveList.Evaluate(time);
        if (Sample(xScaleCurveList, yScaleCurveList, zScaleCurveList, 1) is { } scale) Transform.LocalScale = scale;

        // Null when none of the three axes has a curve.
        Vector3? Sample(Curve? x, Curve? y, Curve? z, float withoutCurve) => (x ?? y ?? z) is null ? null
            : new(x?.Evaluate(time) ?? withoutCurve, y?.Evaluate(time) ?? withoutCurve, z?.Evaluate(time) ?? withoutCurve);
    }
}
