namespace EbonEngine;

/// <summary>
/// Where pictures go and input comes from. Two kinds: <c>SdlWindow</c>, and <c>HiddenWindow</c>, whose input a test writes.
/// Screen and Application are doors to it that hold nothing themselves.
/// </summary>
public abstract class Window : IDisposable
{
    public int Width { get; protected set; }
    public int Height { get; protected set; }
    public float Dpi { get; protected set; }
    public bool Closed { get; set; }
    public virtual string Clipboard { get; set; } = "";
    internal abstract void ReadEvents(InputState input);
    public virtual void Dispose() { }
}

public sealed class HiddenWindow : Window
{
    readonly Queue<Action<InputState>> events = new();
    public HiddenWindow(int width, int height) => Resize(width, height);
    public void Resize(int width, int height) => (Width, Height) = (width, height);
    internal void Send(Action<InputState> change) => events.Enqueue(change);
    internal override void ReadEvents(InputState input) { while (events.TryDequeue(out var change)) change(input); }
}

public static class Screen
{
    public static int Width => Engine.Current.Window.Width;
    public static int Height => Engine.Current.Window.Height;
    public static float Dpi => Engine.Current.Window.Dpi;
}
