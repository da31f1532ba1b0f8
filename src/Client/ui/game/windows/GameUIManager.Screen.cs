using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Scales the design resolution to the screen.
public sealed partial class GameUIManager
{
    /// <summary>Screens with a shorter diagonal, in inches, are phones.</summary>
    const float MinTabletDiagonal = 7.275f;

    internal int mWidth = DefaultWidth, mHeight = DefaultHeight;
    /// <summary>The aspect ratio of the design resolution.</summary>
    internal float rate = 2;
    (int Width, int Height) fitted;

    /// <summary>The design width in units, of which the whole is on the screen.</summary>
    public int width => mWidth;
    /// <summary>The design height in units, of which the whole is on the screen.</summary>
    public int height => mHeight;

    void ReadDesignResolution()
    {
        ClientInfo.ReadConfigNumber("GameView.width", ref mWidth);
        ClientInfo.ReadConfigNumber("GameView.height", ref mHeight);
        rate = (float)mWidth / mHeight;
        FitToScreen();
    }

    void FitToScreen()
    {
        if (fitted == (Screen.Width, Screen.Height) || Screen.Height == 0) return;
        fitted = (Screen.Width, Screen.Height);
        AdptScreen();
    }

    /// <summary>Fits the whole design area on the screen; a wider or higher screen shows more around it.</summary>
    void AdptScreen()
    {
        var root = uiRootComponent;
        bool screenIsWider = rate < (float)Screen.Width / Screen.Height;
        root.scalingStyle = UIRoot.Scaling.Constrained;
        (root.manualWidth, root.manualHeight) = (mWidth, mHeight);
        (root.fitWidth, root.fitHeight) = (!screenIsWider, screenIsWider);
        // The lists are fitted next, before the root's own update.
        root.UpdateScale();
        JLog.Log("Key Path:uiroot.scalingStyle={0} \t fitWidth={1} \t fitHeight:{2}\t", root.scalingStyle, root.fitWidth, root.fitHeight);
        JLog.Log("Key Path:uiroot width={0}\tHeight ={1}", root.manualWidth, root.manualHeight);
    }

    /// <summary>
    /// A reference height for scripts. Phones and screens of unknown DPI get the design height if they are wider than the design area.
    /// The screen's real height in units is <see cref="UIRoot.activeHeight"/>.
    /// </summary>
    public int activeHeight
    {
        get
        {
            int width = Screen.Width, height = Screen.Height;
            if (width == 0 || height == 0) return mHeight;
            bool isSmall = Screen.Dpi == 0 || HardWareQuality.ScreenDiagonal < MinTabletDiagonal;
            float aspect = (float)width / height;
            if (aspect > rate) return isSmall ? mHeight : Math.Max(Math.Min(height, mWidth), mHeight);
            float widest = rate * mWidth;   // of the width, not the height: scripts may rely on the result
            return (int)((width < mWidth ? mWidth : isSmall ? widest : Math.Min(width, widest)) / aspect);
        }
    }
}
