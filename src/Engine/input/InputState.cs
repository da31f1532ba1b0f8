using System.Numerics;

namespace EbonEngine;

/// <summary>
/// What the player does, as it stands in this frame. Every window reports through the calls below, so touches, keys
/// and text follow the same rules whether a person or a test makes them.
/// </summary>
public sealed class InputState
{
    /// <summary>The mouse's key among the fingers; the system's own are never negative.</summary>
    internal const long MouseFinger = -1;
    const int MaxTouches = 16, KeyCount = 512;
    const float TapSeconds = 0.35f, TapPixels = 40;

    readonly Finger[] fingers = new Finger[MaxTouches];
    readonly Touch[] touches = new Touch[MaxTouches];
    readonly bool[] held = new bool[KeyCount], pressed = new bool[KeyCount], released = new bool[KeyCount];
    int touchCount;
    double now, lastTapTime = double.NegativeInfinity;
    Vector2 lastTapPlace;
    int lastTapCount;

    struct Finger
    {
        public long Key;
        public Vector2 Latest;
        /// <summary>It has gone in the frame in which it came, and is told so in the next one.</summary>
        public TouchPhase? Due;
    }

    internal ReadOnlySpan<Touch> Touches => touches.AsSpan(0, touchCount);
    internal Vector2 MousePosition { get; private set; }
    internal Vector2 Wheel { get; private set; }
    internal bool AnyKey { get; private set; }
    internal bool AnyKeyDown { get; private set; }
    internal string Typed { get; private set; } = "";
    internal string Composition { get; private set; } = "";
    internal SoftKeyboard? Keyboard;

    internal bool IsHeld(int key) => (uint)key < KeyCount && held[key];
    internal bool IsPressed(int key) => (uint)key < KeyCount && pressed[key];
    internal bool IsReleased(int key) => (uint)key < KeyCount && released[key];

    /// <summary>What lasted one frame is over; what the frame could not tell yet comes now.</summary>
    internal void BeginFrame(double seconds)
    {
        now = seconds;
        int kept = 0;
        for (int i = 0; i < touchCount; i++)
        {
            var (touch, finger) = (touches[i], fingers[i]);
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled) continue;
            var phase = finger.Due ?? (finger.Latest == touch.Position ? TouchPhase.Stationary : TouchPhase.Moved);
            touches[kept] = touch with { Phase = phase, Position = finger.Latest };
            fingers[kept++] = finger;
        }
        touchCount = kept;
        Array.Clear(pressed);
        Array.Clear(released);
        AnyKeyDown = false;
        Wheel = default;
        Typed = "";
    }

    internal void TouchDown(long finger, Vector2 position)
    {
        if (touchCount == MaxTouches || Find(finger) >= 0) return;
        bool again = now - lastTapTime < TapSeconds && Vector2.Distance(position, lastTapPlace) < TapPixels;
        lastTapCount = again ? lastTapCount + 1 : 1;
        (lastTapTime, lastTapPlace) = (now, position);

        int id = 0;
        while (HasId(id)) id++;
        fingers[touchCount] = new() { Key = finger, Latest = position };
        touches[touchCount++] = new(id, TouchPhase.Began, position, lastTapCount, finger == MouseFinger);
        if (id == 0) { MousePosition = position; KeyDown((int)KeyCode.Mouse0); }
    }

    /// <summary>A touch begins where the finger came down, wherever it has got to by the end of that frame.</summary>
    internal void TouchMove(long finger, Vector2 position)
    {
        int i = Find(finger);
        if (i < 0) return;
        fingers[i].Latest = position;
        if (touches[i].Phase != TouchPhase.Began) touches[i] = touches[i] with { Phase = TouchPhase.Moved, Position = position };
        if (touches[i].FingerId == 0) MousePosition = position;
    }

    internal void TouchUp(long finger, TouchPhase end = TouchPhase.Ended)
    {
        int i = Find(finger);
        if (i < 0) return;
        if (touches[i].Phase == TouchPhase.Began) fingers[i].Due = end;
        else touches[i] = touches[i] with { Phase = end };
        if (touches[i].FingerId == 0) KeyUp((int)KeyCode.Mouse0);
    }

    internal void MouseMove(Vector2 position)
    {
        MousePosition = position;
        TouchMove(MouseFinger, position);
    }

    /// <summary>Buttons count from 0: left, right, middle.</summary>
    internal void MouseDown(int button)
    {
        if (button == 0) TouchDown(MouseFinger, MousePosition);
        KeyDown((int)KeyCode.Mouse0 + button);
    }

    internal void MouseUp(int button)
    {
        if (button == 0) TouchUp(MouseFinger);
        KeyUp((int)KeyCode.Mouse0 + button);
    }

    internal void Scroll(Vector2 notches) => Wheel += notches;

    internal void KeyDown(int key)
    {
        if ((uint)key >= KeyCount || held[key]) return;
        held[key] = pressed[key] = AnyKey = AnyKeyDown = true;
        if (key == (int)KeyCode.Escape) Keyboard?.End(cancelled: true);
    }

    internal void KeyUp(int key)
    {
        if ((uint)key >= KeyCount || !held[key]) return;
        held[key] = false;
        released[key] = true;
        AnyKey = held.AsSpan().Contains(true);
    }

    /// <summary>Characters as they are typed; backspace is code 8 and the return key a line feed.</summary>
    internal void Type(string text)
    {
        Typed += text;
        Keyboard?.Type(text);
    }

    internal void Compose(string text) => Composition = text;

    /// <summary>The window has lost the player: nothing that was held down will be heard of again.</summary>
    internal void ReleaseAll()
    {
        for (int i = 0; i < touchCount; i++) TouchUp(fingers[i].Key, TouchPhase.Cancelled);
        for (int key = 0; key < KeyCount; key++) KeyUp(key);
        Composition = "";
    }

    /// <summary>What is under way was meant for somebody else: the next frame hears neither of it nor of its end.</summary>
    internal void ForgetAll()
    {
        ReleaseAll();
        touchCount = 0;
    }

    /// <summary>One that has already gone is not found, so the same finger can come down anew.</summary>
    int Find(long finger)
    {
        for (int i = 0; i < touchCount; i++)
            if (fingers[i].Key == finger && fingers[i].Due is null && touches[i].Phase < TouchPhase.Ended) return i;
        return -1;
    }

    bool HasId(int id)
    {
        foreach (var touch in Touches)
            if (touch.FingerId == id) return true;
        return false;
    }
}
