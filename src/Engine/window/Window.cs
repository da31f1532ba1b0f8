using System.Numerics;

namespace EbonEngine;

/// <summary>
/// The output surface and the source of input: an <see cref="SdlWindow"/>, or a <see cref="HiddenWindow"/> in tests. The static
/// classes Screen, Input and Application forward to it.
/// </summary>
public abstract class Window : IDisposable
{
    volatile bool closed;

    /// <summary>In physical pixels, which on a high-DPI screen are more than the window's size in points.</summary>
    public int Width { get; private set; }
    public int Height { get; private set; }
    /// <summary>0 if unknown.</summary>
    public float Dpi { get; protected set; }

    /// <summary>The engine stops after the frame in which this becomes true. Thread-safe.</summary>
    public bool Closed { get => closed; set => closed = value; }
    public bool Focused { get; protected set; } = true;
    /// <summary>False while minimised, or in the background on a phone.</summary>
    public bool Visible { get; protected set; } = true;
    /// <summary>Set by a low-memory warning and cleared by the reader.</summary>
    internal bool MemoryLow;

    /// <summary>Screen refreshes per presented frame; 0 turns vsync off.</summary>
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

    /// <summary>One short vibration, if the device supports it.</summary>
    public virtual void Vibrate() { }

    internal abstract void ReadEvents(InputState input);

    /// <summary>Ignores a zero size, since many callers divide by the width or height.</summary>
    protected void SetSize(int width, int height)
    {
        if (width > 0 && height > 0) (Width, Height) = (width, height);
    }

    internal virtual void BeginText(bool secure) => ImeEnabled = true;

    /// <summary>The new size may take effect a few frames later, and the system may choose another.</summary>
    public abstract void Resize(int width, int height);
    /// <summary>Swaps the buffers.</summary>
    public virtual void Present() { }
    public virtual void Dispose() { }
}
