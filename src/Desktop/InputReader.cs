using System.Numerics;
using Pawnhollow.Engine;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Hands what mouse, fingers and keyboard do in the window to the game.</summary>
internal sealed unsafe class InputReader(SDL_Window* window, Input input)
{
    private static readonly Dictionary<SDL_Scancode, Key> Places = new()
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

    private readonly List<SDL_FingerID> fingers = [];
    private bool isTyping;

    /// <summary>Lets the system compose text, and show a keyboard where there is none, while a control wants it.</summary>
    public void Prepare()
    {
        if (isTyping == input.Focus.WantsText) return;
        isTyping = !isTyping;
        if (isTyping) SDL3.SDL_StartTextInput(window);
        else SDL3.SDL_StopTextInput(window);
    }

    public void Read(SDL_Event happened)
    {
        switch ((SDL_EventType)happened.type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                input.Move(Point(happened.motion.x, happened.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when happened.button.Button == SDLButton.SDL_BUTTON_LEFT:
                input.Press(Point(happened.button.x, happened.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when happened.button.Button == SDLButton.SDL_BUTTON_LEFT:
                input.Release(Point(happened.button.x, happened.button.y));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                input.Move(-Vector2.One);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                input.Scroll(Point(happened.wheel.mouse_x, happened.wheel.mouse_y), new Vector2(happened.wheel.x, happened.wheel.y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                input.Press(Point(happened.tfinger), Finger(happened.tfinger));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                input.Move(Point(happened.tfinger), Finger(happened.tfinger));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                input.Release(Point(happened.tfinger), Lift(happened.tfinger));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                input.Cancel(Lift(happened.tfinger));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when KeyOf(happened.key) is var key and not Key.None:
                input.KeyDown(key);
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP when KeyOf(happened.key) is var key and not Key.None:
                input.KeyUp(key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT when happened.text.GetText() is { Length: > 0 } text:
                input.Type(text);
                break;
        }
    }

    /// <summary>Arrows and digits by their place, whatever the layout prints on them, letters by what is printed.</summary>
    private static Key KeyOf(SDL_KeyboardEvent pressed)
    {
        if (Places.TryGetValue(pressed.scancode, out var key)) return key;
        if (pressed.scancode is >= SDL_Scancode.SDL_SCANCODE_1 and <= SDL_Scancode.SDL_SCANCODE_9)
            return Key.Digit1 + (pressed.scancode - SDL_Scancode.SDL_SCANCODE_1);
        if (pressed.scancode is >= SDL_Scancode.SDL_SCANCODE_KP_1 and <= SDL_Scancode.SDL_SCANCODE_KP_9)
            return Key.Digit1 + (pressed.scancode - SDL_Scancode.SDL_SCANCODE_KP_1);
        if (pressed.scancode is >= SDL_Scancode.SDL_SCANCODE_F1 and <= SDL_Scancode.SDL_SCANCODE_F12)
            return Key.F1 + (pressed.scancode - SDL_Scancode.SDL_SCANCODE_F1);
        return Enum.IsDefined((Key)pressed.key) ? (Key)pressed.key : Key.None;
    }

    /// <summary>From the units of the system to pixels.</summary>
    private Vector2 Point(float x, float y) => new Vector2(x, y) * SDL3.SDL_GetWindowPixelDensity(window);

    private Vector2 Point(SDL_TouchFingerEvent touch)
    {
        int width, height;
        SDL3.SDL_GetWindowSizeInPixels(window, &width, &height);
        return new Vector2(touch.x * width, touch.y * height);
    }

    /// <summary>A small number for a finger, from 1; 0 is the mouse.</summary>
    private int Finger(SDL_TouchFingerEvent touch)
    {
        var place = fingers.IndexOf(touch.fingerID);
        if (place >= 0) return place + 1;
        place = fingers.IndexOf(default);
        if (place < 0)
        {
            place = fingers.Count;
            fingers.Add(default);
        }
        fingers[place] = touch.fingerID;
        return place + 1;
    }

    private int Lift(SDL_TouchFingerEvent touch)
    {
        var finger = Finger(touch);
        fingers[finger - 1] = default;
        return finger;
    }
}
