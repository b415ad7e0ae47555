/*
 * Turns SDL's events into calls on the game's Input, with positions in pixels and a small number
 * for each finger. Read takes one event at a time and picks the call; the Point methods convert
 * its position, KeyOf its key, and GetFingerNumber or ReleaseFinger its finger. Those two share
 * the list of fingers, so a finger keeps one number from its first event until it is lifted or
 * cancelled. Prepare works apart from this: it compares the focused control's wish for text with
 * the last known state and switches SDL's text input.
 */
using System.Numerics;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Translates SDL events of mouse, touch and keyboard into the game's input.</summary>
internal sealed unsafe class InputReader(SDL_Window* window, Input input)
{
    /// <summary>
    /// Both zeros stand here because SDL's scancodes put 0 after 9, so the arithmetic in KeyOf,
    /// which counts up from 1, can't reach them.
    /// </summary>
    private static readonly Dictionary<SDL_Scancode, Key> KeysByPosition = new()
    {
        [SDL_Scancode.SDL_SCANCODE_UP] = Key.Up,
        [SDL_Scancode.SDL_SCANCODE_DOWN] = Key.Down,
        [SDL_Scancode.SDL_SCANCODE_LEFT] = Key.Left,
        [SDL_Scancode.SDL_SCANCODE_RIGHT] = Key.Right,
        [SDL_Scancode.SDL_SCANCODE_HOME] = Key.Home,
        [SDL_Scancode.SDL_SCANCODE_END] = Key.End,
        [SDL_Scancode.SDL_SCANCODE_PAGEUP] = Key.PageUp,
        [SDL_Scancode.SDL_SCANCODE_PAGEDOWN] = Key.PageDown,
        [SDL_Scancode.SDL_SCANCODE_KP_ENTER] = Key.PadEnter,
        [SDL_Scancode.SDL_SCANCODE_0] = Key.Digit0,
        [SDL_Scancode.SDL_SCANCODE_KP_0] = Key.Digit0,
        [SDL_Scancode.SDL_SCANCODE_LSHIFT] = Key.LeftShift,
        [SDL_Scancode.SDL_SCANCODE_RSHIFT] = Key.RightShift,
        [SDL_Scancode.SDL_SCANCODE_LCTRL] = Key.LeftControl,
        [SDL_Scancode.SDL_SCANCODE_RCTRL] = Key.RightControl,
        [SDL_Scancode.SDL_SCANCODE_LALT] = Key.LeftAlt,
        [SDL_Scancode.SDL_SCANCODE_RALT] = Key.RightAlt,
        [SDL_Scancode.SDL_SCANCODE_LGUI] = Key.LeftCommand,
        [SDL_Scancode.SDL_SCANCODE_RGUI] = Key.RightCommand,
    };

    /// <summary>
    /// The index plus one is the finger's number, and a default value marks a free place. Places
    /// are never removed, as that would shift the numbers of fingers still down.
    /// </summary>
    private readonly List<SDL_FingerID> fingers = [];
    /// <summary>
    /// The state last requested from SDL, so that Prepare calls it only on a change.
    /// </summary>
    private bool isTyping;

    /// <summary>Starts or stops text input, depending on the focused control. On touch devices this shows the on-screen keyboard.</summary>
    public void Prepare()
    {
        if (isTyping == input.Focus.WantsText) return;
        isTyping = !isTyping;
        if (isTyping) SDL3.SDL_StartTextInput(window);
        else SDL3.SDL_StopTextInput(window);
    }

    public void Read(SDL_Event sdlEvent)
    {
        switch ((SDL_EventType)sdlEvent.type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                input.Move(Point(sdlEvent.motion.x, sdlEvent.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when sdlEvent.button.Button == SDLButton.SDL_BUTTON_LEFT:
                input.Press(Point(sdlEvent.button.x, sdlEvent.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when sdlEvent.button.Button == SDLButton.SDL_BUTTON_LEFT:
                input.Release(Point(sdlEvent.button.x, sdlEvent.button.y));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                // A point outside the window, so that the pointer no longer rests on anything in
                // it.
                input.Move(-Vector2.One);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // Only the position is in window units. The scrolled amount is passed on
                // unconverted.
                input.Scroll(Point(sdlEvent.wheel.mouse_x, sdlEvent.wheel.mouse_y), new Vector2(sdlEvent.wheel.x, sdlEvent.wheel.y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                input.Press(Point(sdlEvent.tfinger), GetFingerNumber(sdlEvent.tfinger));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                input.Move(Point(sdlEvent.tfinger), GetFingerNumber(sdlEvent.tfinger));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                // The argument is evaluated first, so the finger's place is already free when
                // Release runs.
                input.Release(Point(sdlEvent.tfinger), ReleaseFinger(sdlEvent.tfinger));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                input.Cancel(ReleaseFinger(sdlEvent.tfinger));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when KeyOf(sdlEvent.key) is var key and not Key.None:
                input.KeyDown(key);
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP when KeyOf(sdlEvent.key) is var key and not Key.None:
                input.KeyUp(key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT when sdlEvent.text.GetText() is { Length: > 0 } text:
                input.Type(text);
                break;
        }
    }

    /// <summary>Identifies arrows and digits by their position on the keyboard, and letters by the keyboard layout.</summary>
    private static Key KeyOf(SDL_KeyboardEvent pressed)
    {
        if (KeysByPosition.TryGetValue(pressed.scancode, out var key)) return key;
        // Relies on Digit1 to Digit9 being consecutive in Key: the 3 key is two after
        // SDL_SCANCODE_1 and gives Digit1 + 2.
        if (pressed.scancode is >= SDL_Scancode.SDL_SCANCODE_1 and <= SDL_Scancode.SDL_SCANCODE_9)
            return Key.Digit1 + (pressed.scancode - SDL_Scancode.SDL_SCANCODE_1);
        if (pressed.scancode is >= SDL_Scancode.SDL_SCANCODE_KP_1 and <= SDL_Scancode.SDL_SCANCODE_KP_9)
            return Key.Digit1 + (pressed.scancode - SDL_Scancode.SDL_SCANCODE_KP_1);
        if (pressed.scancode is >= SDL_Scancode.SDL_SCANCODE_F1 and <= SDL_Scancode.SDL_SCANCODE_F12)
            return Key.F1 + (pressed.scancode - SDL_Scancode.SDL_SCANCODE_F1);
        // The cast works only where a member of Key has the same number as SDL's keycode; other
        // keycodes become None, which Read ignores.
        return Enum.IsDefined((Key)pressed.key) ? (Key)pressed.key : Key.None;
    }

    /// <summary>Converts window units to pixels.</summary>
    private Vector2 Point(float x, float y) => new Vector2(x, y) * SDL3.SDL_GetWindowPixelDensity(window);

    /// <summary>
    /// SDL gives touches as fractions of the window, so they are multiplied by its size in pixels,
    /// without the pixel density: 0.5 in a width of 1920 gives 960.
    /// </summary>
    private Vector2 Point(SDL_TouchFingerEvent touch)
    {
        int width, height;
        SDL3.SDL_GetWindowSizeInPixels(window, &width, &height);
        return new Vector2(touch.x * width, touch.y * height);
    }

    /// <summary>Returns a small number for a finger, from 1; 0 is the mouse.</summary>
    private int GetFingerNumber(SDL_TouchFingerEvent touch)
    {
        var index = fingers.IndexOf(touch.fingerID);
        if (index >= 0) return index + 1;
        // Takes the lowest free place. If fingers 1 and 2 are down and 1 is lifted, the next
        // finger becomes 1, while the other stays 2.
        index = fingers.IndexOf(default);
        if (index < 0)
        {
            index = fingers.Count;
            fingers.Add(default);
        }
        fingers[index] = touch.fingerID;
        return index + 1;
    }

    /// <summary>
    /// Reads the number before clearing the place, since the lookup needs the ID. An unknown finger
    /// gets a number that is freed at once.
    /// </summary>
    private int ReleaseFinger(SDL_TouchFingerEvent touch)
    {
        var finger = GetFingerNumber(touch);
        fingers[finger - 1] = default;
        return finger;
    }
}
