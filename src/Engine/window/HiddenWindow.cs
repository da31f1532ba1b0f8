using System.Numerics;

namespace EbonEngine;

/// <summary>
/// A headless window whose input is simulated by a test. All queued events are delivered in order at the start of the next
/// frame. Positions are in pixels from the bottom left.
/// </summary>
public sealed class HiddenWindow : Window
{
    readonly Queue<Action<InputState>> events = new();

    public HiddenWindow(int width, int height)
    {
        SetSize(width, height);
        Dpi = 96;
    }

    internal override void ReadEvents(InputState input)
    {
        while (events.TryDequeue(out var happen)) happen(input);
    }

    public void TouchDown(float x, float y, int finger = 0) => events.Enqueue(i => i.TouchDown(finger, new(x, y)));
    public void TouchMove(float x, float y, int finger = 0) => events.Enqueue(i => i.TouchMove(finger, new(x, y)));
    public void TouchUp(int finger = 0) => events.Enqueue(i => i.TouchUp(finger));
    /// <summary>Down and up at once: the next frame sees the touch begin, the one after that sees it end.</summary>
    public void Tap(float x, float y) { TouchDown(x, y); TouchUp(); }

    public void MouseMove(float x, float y) => events.Enqueue(i => i.MouseMove(new(x, y)));
    public void MouseDown(int button = 0) => events.Enqueue(i => i.MouseDown(button));
    public void MouseUp(int button = 0) => events.Enqueue(i => i.MouseUp(button));
    public void Scroll(float notches) => events.Enqueue(i => i.Scroll(new(0, notches)));

    public void KeyDown(KeyCode key) => events.Enqueue(i => i.KeyDown((int)key));
    public void KeyUp(KeyCode key) => events.Enqueue(i => i.KeyUp((int)key));
    public void Press(KeyCode key) { KeyDown(key); KeyUp(key); }
    /// <summary>"\b" is the backspace key and "\n" the return key.</summary>
    public void Type(string text) => events.Enqueue(i => i.Type(text));
    public void Compose(string text) => events.Enqueue(i => i.Compose(text));

    public override void Resize(int width, int height) => events.Enqueue(_ => SetSize(width, height));
    public void SetFocus(bool focused) => events.Enqueue(i => { if (!(Focused = focused)) i.ReleaseAll(); });
    /// <summary>0 simulates an unknown DPI.</summary>
    public void SetDpi(float dpi) => events.Enqueue(_ => Dpi = dpi);
    public void SetVisible(bool visible) => events.Enqueue(i => { if (!(Visible = visible)) i.ReleaseAll(); });
    public void RunLowOnMemory() => events.Enqueue(_ => MemoryLow = true);
}
