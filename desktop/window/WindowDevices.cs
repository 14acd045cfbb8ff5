/*
 * Collects what the player does in a window as a list of input events. Read empties SDL's queue
 * and offers each event to ReadWindow, then ReadPointer, then the gamepads, until one of them
 * takes it. Positions leave here in pixels counted from the bottom left, whereas SDL counts from
 * the top. Closing and focus are also kept as state, and the time of last use is updated along the
 * way.
 */
using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Streethaul.Desktop;

/// <summary>Reads keyboard, mouse, fingers and gamepads of a window, and whether the window has the focus or was closed.</summary>
public sealed unsafe class WindowDevices : IInputDevices, IDisposable
{
    readonly GameWindow window;
    readonly GamepadDevices gamepads = new();
    /// <summary>
    /// A finger's index plus 1 is its number. A default entry is a free place, since SDL gives no
    /// finger the id 0.
    /// </summary>
    readonly List<SDL_FingerID> fingers = [];
    /// <summary>
    /// In SDL's window coordinates, not in pixels, so it can go back to SDL unchanged.
    /// </summary>
    Vector2 heldAt;
    ulong lastUsed = SDL_GetTicks(); // milliseconds

    public WindowDevices(GameWindow window) => this.window = window;

    /// <summary>Whether the player has closed the window.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Whether the window has the focus and isn't minimised.</summary>
    public bool IsInFront { get; private set; } = true;

    /// <summary>Time since the player last used a key, the mouse, a finger or a gamepad. A held key counts as used.</summary>
    public float SecondsUnused => (SDL_GetTicks() - lastUsed) / 1000f;

    public bool HoldsMouse
    {
        get => SDL_GetWindowRelativeMouseMode(window.Native);
        set
        {
            // Setting true twice would otherwise overwrite heldAt with a position read while the
            // mouse is already held.
            if (value == HoldsMouse)
                return;
            float x, y;
            SDL_GetMouseState(&x, &y);
            // When the mouse is shown again, it returns to the place where it was hidden, on the widget that it pressed.
            if (value)
                heldAt = new Vector2(x, y);
            else
                SDL_WarpMouseInWindow(window.Native, heldAt.X, heldAt.Y);
            SDL_SetWindowRelativeMouseMode(window.Native, value);
        }
    }

    /// <summary>
    /// SDL sends text events only while this is on, so no Typed events arrive without it.
    /// </summary>
    public bool TakesText
    {
        get => SDL_TextInputActive(window.Native);
        set
        {
            if (value == TakesText)
                return;
            if (value)
                SDL_StartTextInput(window.Native);
            else
                SDL_StopTextInput(window.Native);
        }
    }

    /// <summary>
    /// Adds to the list without clearing it, which is up to the caller.
    /// </summary>
    public void Read(List<InputEvent> events)
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            var known = events.Count;
            if (!ReadWindow(e, events) && !ReadPointer(e, events))
                gamepads.Read(e, events);
            // Repeats of a held key add no event, so key presses are checked separately. Any added
            // event counts as use, even a lost focus.
            if (events.Count > known || e.Type == SDL_EventType.SDL_EVENT_KEY_DOWN)
                lastUsed = SDL_GetTicks();
        }
    }

    bool ReadWindow(in SDL_Event e, List<InputEvent> events)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                IsClosed = true;
                return true;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST or SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                IsInFront = false;
                events.Add(InputEvent.FocusLost());
                return true;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                IsInFront = true;
                return true;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                // Repeats and unknown keys are dropped here, but the event still counts as
                // handled.
                if (!e.key.repeat && Keys.Of(e.key.scancode) is not Key.None and var key)
                    events.Add(e.key.down ? InputEvent.KeyDown(key) : InputEvent.KeyUp(key));
                return true;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                // Letters are UTF-16 units, so an emoji outside the basic plane arrives as two
                // Typed events.
                foreach (var letter in e.text.GetText() ?? "")
                    events.Add(InputEvent.Typed(letter));
                return true;
            default:
                return false;
        }
    }

    bool ReadPointer(in SDL_Event e, List<InputEvent> events)
    {
        var density = window.PixelDensity;
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                // SDL's movement is positive downwards, so y changes its sign.
                events.Add(InputEvent.PointerMoved(FromTop(e.motion.x, e.motion.y), new Vector2(e.motion.xrel, -e.motion.yrel) * density));
                return true;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                var at = FromTop(e.button.x, e.button.y);
                // Further mouse buttons have no counterpart in the game and are ignored.
                if (ButtonOf(e.button.button) is { } button)
                    events.Add(e.button.down ? InputEvent.PointerDown(at, button) : InputEvent.PointerUp(at, button));
                return true;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                events.Add(InputEvent.Scrolled(new Vector2(e.wheel.x, e.wheel.y)));
                return true;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                events.Add(InputEvent.PointerGone());
                return true;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION
                or SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                ReadFinger(e, events);
                return true;
            default:
                return false;
        }
    }

    void ReadFinger(in SDL_Event e, List<InputEvent> events)
    {
        var size = window.Size;
        // SDL gives fingers as shares of the window from 0 to 1. In 800 x 600 pixels, (0.25, 0.25)
        // becomes (200, 450).
        var at = new Vector2(e.tfinger.x, 1 - e.tfinger.y) * size;
        var number = FingerNumber(e.tfinger.fingerID);
        if (e.Type == SDL_EventType.SDL_EVENT_FINGER_DOWN)
            events.Add(InputEvent.PointerDown(at, pointer: number));
        else if (e.Type == SDL_EventType.SDL_EVENT_FINGER_MOTION)
            events.Add(InputEvent.PointerMoved(at, new Vector2(e.tfinger.dx, -e.tfinger.dy) * size, number));
        else
        {
            events.Add(
                e.Type == SDL_EventType.SDL_EVENT_FINGER_UP ? InputEvent.PointerUp(at, pointer: number) : InputEvent.PointerGone(number));
            // Frees the place only now, after the last event has used the number.
            fingers[number - 1] = default;
        }
    }

    /// <summary>The number of a finger: 1 for the first on the screen, 2 for the next. Numbers of lifted fingers are used again.</summary>
    int FingerNumber(SDL_FingerID id)
    {
        // Looking for the id first lets a finger keep its number while an earlier place is free.
        // If finger 1 lifts, finger 2 stays 2, and the next one down becomes 1.
        var index = fingers.IndexOf(id);
        if (index < 0)
            index = fingers.IndexOf(default);
        if (index < 0)
        {
            index = fingers.Count;
            fingers.Add(id);
        }
        fingers[index] = id;
        return index + 1;
    }

    /// <summary>
    /// Scales to pixels, then flips y. With a density of 2 and a height of 1200 pixels, (100, 50)
    /// becomes (200, 1100).
    /// </summary>
    Vector2 FromTop(float x, float y)
    {
        var density = window.PixelDensity;
        return new Vector2(x * density, window.Size.Y - y * density);
    }

    static PointerButton? ButtonOf(byte number) => number switch
    {
        1 => PointerButton.Left,
        2 => PointerButton.Middle,
        3 => PointerButton.Right,
        _ => null,
    };

    /// <summary>
    /// The window isn't disposed here, as it belongs to whoever passed it in.
    /// </summary>
    public void Dispose() => gamepads.Dispose();
}
