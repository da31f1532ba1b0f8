using System.Numerics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>
/// The state behind <see cref="Input"/>. Both real and hidden windows report events through it, so touches, keys and text follow
/// the same rules in tests as in the game.
/// </summary>
public sealed class InputState
{
    /// <summary>The finger key used for the mouse; the system's keys are never negative.</summary>
    internal const long MouseFinger = -1;
    const int MaxTouches = 16, KeyCount = 512;
    const float TapSeconds = 0.35f, TapPixels = 40;

    readonly Finger[] fingers = new Finger[MaxTouches];
    readonly Touch[] touches = new Touch[MaxTouches];
    readonly List<PointerEvent> pointerEvents = [];
    readonly bool[] held = new bool[KeyCount], pressed = new bool[KeyCount], released = new bool[KeyCount];
    /// <summary>The keys that were held in the last frame of the game.</summary>
    readonly bool[] heldBefore = new bool[KeyCount];
    int touchCount;
    /// <summary>One bit per button. The first finger also holds the left button's key, but not this.</summary>
    int heldButtons;
    double now, lastTapTime = double.NegativeInfinity;
    Vector2 lastTapPosition;
    int lastTapCount;

    struct Finger
    {
        public long Key;
        public Vector2 Latest;
        /// <summary>Set for a touch that ended in the frame in which it began; the next frame reports that phase.</summary>
        public TouchPhase? Due;
    }

    internal ReadOnlySpan<Touch> Touches => touches.AsSpan(0, touchCount);
    internal ReadOnlySpan<PointerEvent> PointerEvents => CollectionsMarshal.AsSpan(pointerEvents);
    internal bool WasCutOff { get; private set; }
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

    /// <summary>Clears the per-frame state and applies the deferred touch changes.</summary>
    internal void BeginFrame(double seconds)
    {
        now = seconds;
        int kept = 0;
        for (int i = 0; i < touchCount; i++)
        {
            var touch = touches[i];
            var finger = fingers[i];
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled) continue;
            var phase = finger.Due ?? (finger.Latest == touch.Position ? TouchPhase.Stationary : TouchPhase.Moved);
            touches[kept] = touch with { Phase = phase, Position = finger.Latest };
            fingers[kept++] = finger;
        }
        touchCount = kept;
        pointerEvents.Clear();
        WasCutOff = false;
        Array.Clear(pressed);
        Array.Clear(released);
        AnyKeyDown = false;
        Wheel = default;
        Typed = "";
    }

    /// <summary>
    /// Call in each frame of the game, after the window's events. Keys that went up while the game stood still go up now, as cut off.
    /// </summary>
    internal void ReleaseMissed()
    {
        if (held.AsSpan().SequenceEqual(heldBefore)) return;
        for (int key = 0; key < KeyCount; key++)
            if (heldBefore[key] && !held[key] && !released[key]) released[key] = WasCutOff = true;
        held.CopyTo(heldBefore, 0);
    }

    internal void TouchDown(long finger, Vector2 position)
    {
        if (touchCount == MaxTouches || Find(finger) >= 0) return;
        bool again = now - lastTapTime < TapSeconds && Vector2.Distance(position, lastTapPosition) < TapPixels;
        lastTapCount = again ? lastTapCount + 1 : 1;
        lastTapTime = now;
        lastTapPosition = position;

        int id = 0;
        while (HasId(id)) id++;
        fingers[touchCount] = new() { Key = finger, Latest = position };
        touches[touchCount++] = new(id, TouchPhase.Began, position, lastTapCount, finger == MouseFinger);
        if (finger != MouseFinger) pointerEvents.Add(new(id, IsDown: true, position, lastTapCount));
        if (id != 0) return;
        MoveMouseWithFinger(position);
        KeyDown((int)KeyCode.Mouse0);
    }

    /// <summary>In its first frame a touch reports the position where it began, even if it has moved since.</summary>
    internal void TouchMove(long finger, Vector2 position)
    {
        int i = Find(finger);
        if (i < 0) return;
        fingers[i].Latest = position;
        // Some systems report the position without a movement, such as with each mouse button.
        bool hasMoved = position != touches[i].Position;
        if (hasMoved && touches[i].Phase != TouchPhase.Began) touches[i] = touches[i] with { Phase = TouchPhase.Moved, Position = position };
        if (touches[i].FingerId == 0) MoveMouseWithFinger(position);
    }

    void MoveMouseWithFinger(Vector2 position) { if (heldButtons == 0) MousePosition = position; }

    internal void TouchUp(long finger, TouchPhase end = TouchPhase.Ended)
    {
        int i = Find(finger);
        if (i < 0) return;
        bool isLifted = finger != MouseFinger && end == TouchPhase.Ended;
        if (isLifted) pointerEvents.Add(new(touches[i].FingerId, IsDown: false, fingers[i].Latest, touches[i].TapCount));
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
        ChangeButton(button, isDown: true);
        if (button == 0) TouchDown(MouseFinger, MousePosition);
        KeyDown((int)KeyCode.Mouse0 + button);
    }

    internal void MouseUp(int button)
    {
        ChangeButton(button, isDown: false);
        if (button == 0) TouchUp(MouseFinger);
        KeyUp((int)KeyCode.Mouse0 + button);
    }

    /// <summary>Further mouse buttons are only keys.</summary>
    void ChangeButton(int button, bool isDown)
    {
        bool wasDown = (heldButtons & 1 << button) != 0;
        if (button > 2 || isDown == wasDown) return;
        heldButtons ^= 1 << button;
        pointerEvents.Add(new(-1 - button, isDown, MousePosition));
    }

    internal Vector2? FindPointer(int pointer)
    {
        if (pointer < 0) return (heldButtons & 1 << -1 - pointer) != 0 ? MousePosition : null;
        foreach (var touch in Touches)
            if (touch.FingerId == pointer && !touch.IsMouse && touch.Phase < TouchPhase.Ended) return touch.Position;
        return null;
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

    /// <summary>Cancels all touches and releases all keys on focus loss, since their release events will never arrive.</summary>
    internal void ReleaseAll()
    {
        for (int i = 0; i < touchCount; i++) TouchUp(fingers[i].Key, TouchPhase.Cancelled);
        for (int key = 0; key < KeyCount; key++) KeyUp(key);
        heldButtons = 0;
        Composition = "";
        WasCutOff = true;
    }

    /// <summary>Discards input meant for something else, such as a video: the next frame sees neither the touches nor their end.</summary>
    internal void ForgetAll()
    {
        ReleaseAll();
        touchCount = 0;
    }

    /// <summary>Skips touches that have ended, so that the same finger can touch again within a frame.</summary>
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
