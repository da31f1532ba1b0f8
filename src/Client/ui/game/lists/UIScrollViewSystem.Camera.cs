using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// The camera only runs while there is something new to film.
partial class UIScrollViewSystem
{
    /// <summary>The camera films one more frame.</summary>
    bool bDelayOneFrame2TurnOff;

    /// <summary>Off, the list leaves the camera as it is.</summary>
    public bool rtCacheEnabled { get; set; } = true;
    /// <summary>The panel whose changes are filmed.</summary>
    public UIPanel? refPanel { get; set; }

    // For scripts to set; the list does not read them.
    public int rtCacheBackoffSectionNum { get; set => field = value < 2 ? 1 : value; } = 60;
    public float rtCacheBackoffTime { get; set => field = value <= 0 ? 0.033f : value; } = 0.033f;
    public float rtCacheFirstDelay { get; set => field = Math.Max(0, value); }

    /// <summary>By now the panels have drawn what this frame has brought.</summary>
    protected override void OnLateUpdate()
    {
        if (!mBInit || !rtCacheEnabled) return;
        bool hasNews = refPanel.OrNull()?.bFoundDCDirtyInPanelUpdate == true || dirty || mShouldMove || mDragging;
        if (hasNews) WakeCamera();
        else LetCameraSleep();
    }

    void WakeCamera()
    {
        if (!mBInit || !rtCacheEnabled) return;
        if (mCamera.Enabled) return;
        mCamera.Enabled = true;
        bDelayOneFrame2TurnOff = true;
    }

    void LetCameraSleep()
    {
        // Effects and models play without any change of a widget.
        if (!mCamera.Enabled || GameObject.GetInChildren<UIDepthHelper>() is not null) return;
        if (bDelayOneFrame2TurnOff) bDelayOneFrame2TurnOff = false;
        else mCamera.Enabled = false;
    }
}
