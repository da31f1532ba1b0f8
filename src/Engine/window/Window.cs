using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Where pictures go and input comes from. Two kinds: <see cref="SdlWindow"/>, and <see cref="HiddenWindow"/>, whose
/// input a test writes. The static classes Screen, Input and Application are doors to it that hold nothing themselves.
/// </summary>
public abstract class Window : IDisposable
{
    volatile bool closed;

    /// <summary>Pixels, not points: on a dense screen a window has more of them than its size on the desktop says.</summary>
    public int Width { get; private set; }
    public int Height { get; private set; }
    /// <summary>0 where the screen does not tell.</summary>
    public float Dpi { get; protected set; }

    /// <summary>The engine ends with the frame in which this becomes true. Any thread may set it.</summary>
    public bool Closed { get => closed; set => closed = value; }
    public bool Focused { get; protected set; } = true;
    /// <summary>False while minimised, or behind another application on a phone.</summary>
    public bool Visible { get; protected set; } = true;
    /// <summary>The system has asked for memory since this was last read.</summary>
    internal bool MemoryLow;

    /// <summary>How many refreshes of the screen each picture waits for; 0 waits for none.</summary>
    public virtual int VsyncCount { get; set; }
    public virtual bool FullScreen { get; set; }
    public virtual bool ScreenSleeps { get; set; }
    /// <summary>Language and country, as "zh-CN". Empty when unknown.</summary>
    public virtual string Language { get; set; } = "";
    public virtual string Clipboard { get; set; } = "";
    public virtual bool ImeEnabled { get; set; }
    public virtual Vector2 ImeCursor { get; set; }
    public virtual bool HasSoftKeyboard { get; set; }
    public virtual bool SoftKeyboardShown { get; set; }
    public virtual Vector3 Acceleration { get; set; }

    /// <summary>One short vibration, where there is a motor.</summary>
    public virtual void Vibrate() { }

    internal abstract void ReadEvents(InputState input);

    /// <summary>A window that is folded up to nothing keeps the size that it had: much is divided by it.</summary>
    protected void SetSize(int width, int height)
    {
        if (width > 0 && height > 0) (Width, Height) = (width, height);
    }

    internal virtual void BeginText(bool secure) => ImeEnabled = true;

    /// <summary>The new size may come a few frames later, and differ where the system decides it.</summary>
    public abstract void Resize(int width, int height);
    /// <summary>Shows what has been drawn.</summary>
    public virtual void Present() { }
    public virtual void Dispose() { }
}
