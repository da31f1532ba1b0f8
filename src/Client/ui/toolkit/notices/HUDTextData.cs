using EbonEngine;

namespace Client.Toolkit;

/// <summary>A preset of the curves of <see cref="HUDText"/>, kept in a bundle for scripts.</summary>
public sealed partial class HUDTextData : DataAsset
{
    [Stored] public string animationName = "";
    [Stored] public Curve? xoffsetCurveList, yoffsetCurveList, zoffsetCurveList, alphaCurveList, xrotCurveList, yrotCurveList, zrotCurveList,
        xScaleCurveList, yScaleCurveList, zScaleCurveList, cameraScaleCurveList;
    [Stored] public int type = 1;
    [Stored] public float rotateYAngle, animationStartTime, duration;
}
