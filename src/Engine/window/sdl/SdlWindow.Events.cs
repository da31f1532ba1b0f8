using System.Numerics;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace EbonEngine;

public sealed unsafe partial class SdlWindow
{
    enum InputStep { None, Click, Key, Text }

    /// <summary>Points by which a quick click may move the mouse.</summary>
    const float ClickShake = 4;
    Vector2 clickedAt;
    /// <summary>By scan code. A key is released as what it was pressed, even if Num Lock or the layout has changed since.</summary>
    readonly KeyCode[] heldKeys = new KeyCode[(int)SDL_Scancode.SDL_SCANCODE_COUNT];
    bool hasDroppedInput;

    /// <summary>
    /// Call after a dialog that has blocked the game: clicks and keys of the meantime were not meant for it. All that was held counts as
    /// released.
    /// </summary>
    public void DropInput()
    {
        SDL_PumpEvents();
        SDL_FlushEvents((uint)SDL_EventType.SDL_EVENT_KEY_DOWN, (uint)SDL_EventType.SDL_EVENT_TEXT_INPUT);
        SDL_FlushEvents((uint)SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, (uint)SDL_EventType.SDL_EVENT_FINGER_CANCELED);
        hasDroppedInput = true;
    }

    /// <summary>
    /// A frame reads one step of the player's input: a click, a key press or a run of typed text. The next step waits for the next
    /// frame, so that it finds the effect of this one, however slow the frames are.
    /// </summary>
    internal override void ReadEvents(InputState input)
    {
        if (hasDroppedInput) input.ReleaseAll();
        hasDroppedInput = false;
        SDL_Event e;
        var step = InputStep.None;
        SDL_PumpEvents();
        while (NextEvent(&e, SDL_EventAction.SDL_PEEKEVENT) && Continues(ref step, e))
        {
            NextEvent(&e, SDL_EventAction.SDL_GETEVENT);
            switch ((SDL_EventType)e.type)
            {
                case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_TERMINATING or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    Closed = true;
                    break;
                case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                    MemoryLow = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                    ReadSize();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                    Focused = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    Focused = false;
                    input.ReleaseAll();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_DID_ENTER_BACKGROUND:
                    Visible = false;
                    input.ReleaseAll();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_SHOWN or SDL_EventType.SDL_EVENT_DID_ENTER_FOREGROUND:
                    Visible = true;
                    break;

                case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                    input.TouchDown((long)e.tfinger.fingerID, FingerPosition(e.tfinger));
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                    input.TouchMove((long)e.tfinger.fingerID, FingerPosition(e.tfinger));
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_UP:
                    input.TouchUp((long)e.tfinger.fingerID);
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                    input.TouchUp((long)e.tfinger.fingerID, TouchPhase.Cancelled);
                    break;

                case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                    input.MouseMove(ToPixels(e.motion.x, e.motion.y));
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
                    input.MouseMove(ToPixels(e.button.x, e.button.y));
                    input.MouseDown(ButtonNumber(e.button.button));
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                    input.MouseMove(ToPixels(e.button.x, e.button.y));
                    input.MouseUp(ButtonNumber(e.button.button));
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                    input.Scroll(new(e.wheel.x, e.wheel.y));
                    break;

                case SDL_EventType.SDL_EVENT_KEY_DOWN:
                    if (!e.key.repeat) input.KeyDown((int)(heldKeys[(int)e.key.scancode] = ToKeyCode(e.key)));
                    TypeKey(input, e.key);
                    break;
                case SDL_EventType.SDL_EVENT_KEY_UP:
                    input.KeyUp((int)heldKeys[(int)e.key.scancode]);
                    break;
                case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                    input.Type(PtrToText(e.text.text) ?? "");
                    break;
                case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                    input.Compose(PtrToText(e.edit.text) ?? "");
                    break;
            }
        }
    }

    static bool NextEvent(SDL_Event* e, SDL_EventAction action) =>
        SDL_PeepEvents(e, 1, action, (uint)SDL_EventType.SDL_EVENT_FIRST, (uint)SDL_EventType.SDL_EVENT_LAST) > 0;

    /// <summary>Whether the event can share a frame with the step that has been read. It may begin that step.</summary>
    bool Continues(ref InputStep step, in SDL_Event e)
    {
        switch ((SDL_EventType)e.type)
        {
            // A frame has one mouse position: a longer way would shift the click, or turn it into a drag.
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                return step != InputStep.Click || Vector2.Distance(clickedAt, new(e.motion.x, e.motion.y)) <= ClickShake;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when step == InputStep.Click:
                return true;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                clickedAt = new(e.button.x, e.button.y);
                return Begins(ref step, InputStep.Click);
            // Ctrl is still held in the frame of Ctrl+V, and not yet in that of the click before it.
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP when IsModifier(e.key.key):
                return step is InputStep.None or InputStep.Text;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when !e.key.repeat:
                bool types = HadIme(e.key) && (e.key.key == SDL_Keycode.SDLK_BACKSPACE || Character(e.key) is not null);
                return types && step == InputStep.Text || Begins(ref step, types ? InputStep.Text : InputStep.Key);
            // It belongs to the key that has been read, unless it comes from the IME alone.
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Begins(ref step, InputStep.Text);
                return true;
            default:
                return true;
        }
    }

    static bool Begins(ref InputStep step, InputStep next)
    {
        if (step != InputStep.None) return false;
        step = next;
        return true;
    }

    static bool IsModifier(SDL_Keycode key) => key is >= SDL_Keycode.SDLK_LCTRL and <= SDL_Keycode.SDLK_RGUI;

    /// <summary>Converts SDL's points from the top left to pixels from the bottom left.</summary>
    Vector2 ToPixels(float x, float y) => new(x * PixelDensity, Height - y * PixelDensity);
    Vector2 FingerPosition(in SDL_TouchFingerEvent finger) => new(finger.x * Width, (1 - finger.y) * Height);

    /// <summary>SDL numbers the buttons left, middle, right from 1.</summary>
    static int ButtonNumber(int button) => button switch { 2 => 2, 3 => 1, _ => button - 1 };

    /// <summary>
    /// SDL sends text events only while the IME is on, and never for the editing keys. With the IME off, the character comes from
    /// the keyboard layout.
    /// </summary>
    void TypeKey(InputState input, in SDL_KeyboardEvent key)
    {
        if (key.key == SDL_Keycode.SDLK_BACKSPACE) input.Type("\b");
        else if (key.key is SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER) input.Type("\n");
        else if (!HadIme(key) && Character(key) is { } character) input.Type(character.ToString());
    }

    /// <summary>What the key types in the keyboard's layout; null for an editing key or a shortcut.</summary>
    static Rune? Character(in SDL_KeyboardEvent key)
    {
        if ((key.mod & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_ALT | SDL_Keymod.SDL_KMOD_GUI)) != 0) return null;
        var code = SDL_GetKeyFromScancode(key.scancode, key.mod, false);
        if (KeypadCharacter(code, (key.mod & SDL_Keymod.SDL_KMOD_NUM) != 0) is { } onKeypad) return new(onKeypad);
        return (uint)code is >= 32 and not 127 && Rune.TryCreate((uint)code, out var character) ? character : null;
    }

    /// <summary>Layouts name the keypad's keys instead of their characters.</summary>
    static char? KeypadCharacter(SDL_Keycode key, bool hasNumLock) => key switch
    {
        SDL_Keycode.SDLK_KP_DIVIDE => '/',
        SDL_Keycode.SDLK_KP_MULTIPLY => '*',
        SDL_Keycode.SDLK_KP_MINUS => '-',
        SDL_Keycode.SDLK_KP_PLUS => '+',
        SDL_Keycode.SDLK_KP_EQUALS => '=',
        SDL_Keycode.SDLK_KP_PERIOD when hasNumLock => '.',
        SDL_Keycode.SDLK_KP_0 when hasNumLock => '0',
        >= SDL_Keycode.SDLK_KP_1 and <= SDL_Keycode.SDLK_KP_9 when hasNumLock => (char)('1' + (key - SDL_Keycode.SDLK_KP_1)),
        _ => null,
    };

    /// <summary>What the keypad's keys say below their digits.</summary>
    static readonly KeyCode[] keypadWithoutNumLock = [KeyCode.End, KeyCode.DownArrow, KeyCode.PageDown, KeyCode.LeftArrow, KeyCode.Keypad5,
        KeyCode.RightArrow, KeyCode.Home, KeyCode.UpArrow, KeyCode.PageUp];

    static KeyCode ToKeyCode(in SDL_KeyboardEvent key) => (key.mod & SDL_Keymod.SDL_KMOD_NUM) != 0 ? ToKeyCode(key.key) : key.key switch
    {
        >= SDL_Keycode.SDLK_KP_1 and <= SDL_Keycode.SDLK_KP_9 => keypadWithoutNumLock[(int)(key.key - SDL_Keycode.SDLK_KP_1)],
        SDL_Keycode.SDLK_KP_0 => KeyCode.Insert,
        SDL_Keycode.SDLK_KP_PERIOD => KeyCode.Delete,
        _ => ToKeyCode(key.key),
    };

    static KeyCode ToKeyCode(SDL_Keycode key) => key switch
    {
        < (SDL_Keycode)128 => (KeyCode)key,
        >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => KeyCode.F1 + (int)(key - SDL_Keycode.SDLK_F1),
        >= SDL_Keycode.SDLK_F13 and <= SDL_Keycode.SDLK_F15 => KeyCode.F13 + (int)(key - SDL_Keycode.SDLK_F13),
        >= SDL_Keycode.SDLK_KP_1 and <= SDL_Keycode.SDLK_KP_9 => KeyCode.Keypad1 + (int)(key - SDL_Keycode.SDLK_KP_1),
        SDL_Keycode.SDLK_KP_0 => KeyCode.Keypad0,
        SDL_Keycode.SDLK_KP_PERIOD => KeyCode.KeypadPeriod,
        SDL_Keycode.SDLK_KP_DIVIDE => KeyCode.KeypadDivide,
        SDL_Keycode.SDLK_KP_MULTIPLY => KeyCode.KeypadMultiply,
        SDL_Keycode.SDLK_KP_MINUS => KeyCode.KeypadMinus,
        SDL_Keycode.SDLK_KP_PLUS => KeyCode.KeypadPlus,
        SDL_Keycode.SDLK_KP_ENTER => KeyCode.KeypadEnter,
        SDL_Keycode.SDLK_KP_EQUALS => KeyCode.KeypadEquals,
        SDL_Keycode.SDLK_UP => KeyCode.UpArrow,
        SDL_Keycode.SDLK_DOWN => KeyCode.DownArrow,
        SDL_Keycode.SDLK_RIGHT => KeyCode.RightArrow,
        SDL_Keycode.SDLK_LEFT => KeyCode.LeftArrow,
        SDL_Keycode.SDLK_INSERT => KeyCode.Insert,
        SDL_Keycode.SDLK_HOME => KeyCode.Home,
        SDL_Keycode.SDLK_END => KeyCode.End,
        SDL_Keycode.SDLK_PAGEUP => KeyCode.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => KeyCode.PageDown,
        SDL_Keycode.SDLK_NUMLOCKCLEAR => KeyCode.NumLock,
        SDL_Keycode.SDLK_CAPSLOCK => KeyCode.CapsLock,
        SDL_Keycode.SDLK_SCROLLLOCK => KeyCode.ScrollLock,
        SDL_Keycode.SDLK_LSHIFT => KeyCode.LeftShift,
        SDL_Keycode.SDLK_RSHIFT => KeyCode.RightShift,
        SDL_Keycode.SDLK_LCTRL => KeyCode.LeftControl,
        SDL_Keycode.SDLK_RCTRL => KeyCode.RightControl,
        SDL_Keycode.SDLK_LALT => KeyCode.LeftAlt,
        SDL_Keycode.SDLK_RALT => KeyCode.RightAlt,
        // A phone's back button acts as Escape.
        SDL_Keycode.SDLK_AC_BACK => KeyCode.Escape,
        _ => KeyCode.None,
    };
}
