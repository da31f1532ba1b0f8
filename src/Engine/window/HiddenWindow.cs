namespace EbonEngine;

/// <summary>A window that nobody sees.</summary>
public sealed class HiddenWindow : Window
{
    readonly Queue<Action<InputState>> events = new();
    public HiddenWindow(int width, int height) => Resize(width, height);
    public void Resize(int width, int height) => (Width, Height) = (width, height);
    internal void Send(Action<InputState> change) => events.Enqueue(change);
    internal override void ReadEvents(InputState input) { while (events.TryDequeue(out var change)) change(input); }
}
