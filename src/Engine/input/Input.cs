using System.ComponentModel;
using System.Numerics;

namespace EbonEngine;

/// <summary>The input state of this frame. Positions are in pixels from the window's bottom left.</summary>
public static class Input
{
    static InputState State => Engine.Current.Input;
    static Window Window => Engine.Current.Window;

    public static ReadOnlySpan<Touch> Touches => State.Touches;
    public static int TouchCount => State.Touches.Length;
    /// <param name="index">From 0 to <see cref="TouchCount"/> - 1, which is not the finger's number.</param>
    public static Touch GetTouch(int index) => State.Touches[index];

    /// <summary>
    /// What fingers and mouse buttons did since the last frame, in order. A press that was cut off, as when the window loses the focus, has
    /// no end here, and <see cref="FindPointer"/> no longer finds it.
    /// </summary>
    [EditorBrowsable(EditorBrowsableState.Never)] public static ReadOnlySpan<PointerEvent> PointerEvents => State.PointerEvents;
    /// <summary>Where a pressed finger or mouse button is, by its number in <see cref="PointerEvent"/>; null while it is up.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)] public static Vector2? FindPointer(int pointer) => State.FindPointer(pointer);
    /// <summary>Keys and buttons have gone up in this frame because the window has lost the focus, or went up while the game stood still.</summary>
    public static bool WasCutOff => State.WasCutOff;

    /// <summary>The first touch also moves the mouse position and presses the left button.</summary>
    public static Vector2 MousePosition => State.MousePosition;
    /// <summary>Notches turned in this frame; up and right are positive.</summary>
    public static Vector2 MouseWheel => State.Wheel;
    /// <summary>True while the button is held.</summary>
    /// <param name="button">0 is the left one, 1 the right, 2 the middle one.</param>
    public static bool GetMouseButton(int button) => State.IsHeld((int)KeyCode.Mouse0 + button);
    /// <summary>True only in the frame in which the button goes down.</summary>
    /// <param name="button">0 is the left one, 1 the right, 2 the middle one.</param>
    public static bool GetMouseButtonDown(int button) => State.IsPressed((int)KeyCode.Mouse0 + button);
    /// <summary>True only in the frame in which the button goes up.</summary>
    /// <param name="button">0 is the left one, 1 the right, 2 the middle one.</param>
    public static bool GetMouseButtonUp(int button) => State.IsReleased((int)KeyCode.Mouse0 + button);

    /// <summary>True while the key is held.</summary>
    public static bool GetKey(KeyCode key) => State.IsHeld((int)key);
    /// <summary>True only in the frame in which the key goes down.</summary>
    public static bool GetKeyDown(KeyCode key) => State.IsPressed((int)key);
    /// <summary>True only in the frame in which the key goes up.</summary>
    public static bool GetKeyUp(KeyCode key) => State.IsReleased((int)key);
    /// <summary>Mouse buttons and touches count as keys.</summary>
    public static bool AnyKey => State.AnyKey;
    public static bool AnyKeyDown => State.AnyKeyDown;

    /// <summary>"Horizontal" and "Vertical" are -1, 0 or 1; "Mouse ScrollWheel" is a tenth for each notch. Others are 0.</summary>
    public static float GetAxis(string name) => name switch
    {
        "Horizontal" => Axis(KeyCode.LeftArrow, KeyCode.A, KeyCode.RightArrow, KeyCode.D),
        "Vertical" => Axis(KeyCode.DownArrow, KeyCode.S, KeyCode.UpArrow, KeyCode.W),
        "Mouse ScrollWheel" => State.Wheel.Y * 0.1f,
        _ => 0,
    };

    static int Axis(KeyCode less, KeyCode orLess, KeyCode more, KeyCode orMore) =>
        (GetKey(more) || GetKey(orMore) ? 1 : 0) - (GetKey(less) || GetKey(orLess) ? 1 : 0);

    /// <summary>Characters typed in this frame; backspace is code 8 and the return key a line feed.</summary>
    public static string Typed => State.Typed;

    /// <summary>Enables the system's input method editor, for languages such as Chinese. Disabling it discards the uncommitted text.</summary>
    public static bool ImeEnabled
    {
        get => Window.ImeEnabled;
        set
        {
            Window.ImeEnabled = value;
            if (!value) State.Compose("");   // the system no longer reports it
        }
    }
    /// <summary>The IME's uncommitted text.</summary>
    public static string Composition => State.Composition;
    /// <summary>The caret position, beside which the IME opens its candidate list.</summary>
    public static Vector2 ImeCursor { get => Window.ImeCursor; set => Window.ImeCursor = value; }

    public static string Clipboard { get => Window.Clipboard; set => Window.Clipboard = value; }
    /// <summary>The accelerometer reading in g, along the window's axes; zero without a sensor.</summary>
    public static Vector3 Acceleration => Window.Acceleration;
}
