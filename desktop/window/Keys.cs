/*
 * Maps SDL scancodes, which stand for a key's place on the keyboard and not for its letter, to the
 * game's keys. Of calculates the keys that form a run, and looks up the others in a table.
 */
using SDL;
using static SDL.SDL_Scancode;

namespace Streethaul.Desktop;

/// <summary>Converts the window library's key positions to the game's keys.</summary>
static class Keys
{
    /// <summary>
    /// The digit 0 is here because SDL places it after 9, outside the run that starts at 1. Both
    /// Enter keys become the same key.
    /// </summary>
    static readonly Dictionary<SDL_Scancode, Key> others = new()
    {
        [SDL_SCANCODE_0] = Key.Digit0,
        [SDL_SCANCODE_UP] = Key.Up, [SDL_SCANCODE_DOWN] = Key.Down, [SDL_SCANCODE_LEFT] = Key.Left, [SDL_SCANCODE_RIGHT] = Key.Right,
        [SDL_SCANCODE_RETURN] = Key.Enter, [SDL_SCANCODE_KP_ENTER] = Key.Enter, [SDL_SCANCODE_ESCAPE] = Key.Escape,
        [SDL_SCANCODE_TAB] = Key.Tab, [SDL_SCANCODE_CAPSLOCK] = Key.CapsLock, [SDL_SCANCODE_SPACE] = Key.Space,
        [SDL_SCANCODE_BACKSPACE] = Key.Backspace, [SDL_SCANCODE_DELETE] = Key.Delete,
        [SDL_SCANCODE_HOME] = Key.Home, [SDL_SCANCODE_END] = Key.End,
        [SDL_SCANCODE_PAGEUP] = Key.PageUp, [SDL_SCANCODE_PAGEDOWN] = Key.PageDown,
        [SDL_SCANCODE_LSHIFT] = Key.LeftShift, [SDL_SCANCODE_RSHIFT] = Key.RightShift,
        [SDL_SCANCODE_LCTRL] = Key.LeftControl, [SDL_SCANCODE_RCTRL] = Key.RightControl,
        [SDL_SCANCODE_LALT] = Key.LeftAlt, [SDL_SCANCODE_RALT] = Key.RightAlt,
        [SDL_SCANCODE_LGUI] = Key.LeftCommand, [SDL_SCANCODE_RGUI] = Key.RightCommand,
    };

    /// <summary>
    /// The runs need Key to list its members in SDL's order without gaps: C is 2 after A, so it
    /// becomes Key.A + 2. An unknown code gives Key's default value.
    /// </summary>
    public static Key Of(SDL_Scancode code) => code switch
    {
        >= SDL_SCANCODE_A and <= SDL_SCANCODE_Z => Key.A + (code - SDL_SCANCODE_A),
        >= SDL_SCANCODE_1 and <= SDL_SCANCODE_9 => Key.Digit1 + (code - SDL_SCANCODE_1),
        >= SDL_SCANCODE_F1 and <= SDL_SCANCODE_F12 => Key.F1 + (code - SDL_SCANCODE_F1),
        _ => others.GetValueOrDefault(code),
    };
}
