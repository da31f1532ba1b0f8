namespace EbonEngine;

/// <summary>
/// Where pictures go and input comes from. Two kinds: <see cref="SdlWindow"/>, and <see cref="HiddenWindow"/>, whose
/// input a test writes. Screen and Application are doors to it that hold nothing themselves.
/// </summary>
public abstract class Window : IDisposable
{
    /// <summary>Pixels, not points: on a dense screen a window has more of them than its size on the desktop says.</summary>
    public int Width { get; protected set; }
    public int Height { get; protected set; }
    /// <summary>0 where the screen does not tell.</summary>
    public float Dpi { get; protected set; }
    public bool Closed { get; set; }
    public virtual string Clipboard { get; set; } = "";
    /// <summary>How many refreshes of the screen each picture waits for; 0 waits for none.</summary>
    public virtual int VsyncCount { get; set; }

    internal abstract void ReadEvents(InputState input);

    /// <summary>Shows what has been drawn.</summary>
    public virtual void Present() { }
    public virtual void Dispose() { }
}
