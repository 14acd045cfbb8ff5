/*
 * Turns SDL's gamepad events into the game's input events. WindowDevices passes Read the events
 * that it has no use for itself, and Read translates buttons and axes, dropping those without a
 * counterpart in the game. SDL reports the input of opened gamepads only, so the added event has
 * to open the device first. Its handle then stays in a dictionary until the gamepad is removed or
 * this object disposed.
 */
using SDL;
using static SDL.SDL3;
using static SDL.SDL_GamepadButton;

namespace Streethaul.Desktop;

/// <summary>Reads all connected gamepads. Having none, or no driver for them, is no error.</summary>
sealed unsafe class GamepadDevices : IDisposable
{
    static readonly Dictionary<SDL_GamepadButton, GamepadButton> buttons = new()
    {
        [SDL_GAMEPAD_BUTTON_SOUTH] = GamepadButton.South, [SDL_GAMEPAD_BUTTON_EAST] = GamepadButton.East,
        [SDL_GAMEPAD_BUTTON_WEST] = GamepadButton.West, [SDL_GAMEPAD_BUTTON_NORTH] = GamepadButton.North,
        [SDL_GAMEPAD_BUTTON_LEFT_SHOULDER] = GamepadButton.LeftShoulder, [SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER] = GamepadButton.RightShoulder,
        [SDL_GAMEPAD_BUTTON_LEFT_STICK] = GamepadButton.LeftStick, [SDL_GAMEPAD_BUTTON_RIGHT_STICK] = GamepadButton.RightStick,
        [SDL_GAMEPAD_BUTTON_DPAD_UP] = GamepadButton.DpadUp, [SDL_GAMEPAD_BUTTON_DPAD_DOWN] = GamepadButton.DpadDown,
        [SDL_GAMEPAD_BUTTON_DPAD_LEFT] = GamepadButton.DpadLeft, [SDL_GAMEPAD_BUTTON_DPAD_RIGHT] = GamepadButton.DpadRight,
        [SDL_GAMEPAD_BUTTON_BACK] = GamepadButton.View, [SDL_GAMEPAD_BUTTON_START] = GamepadButton.Menu,
    };

    /// <summary>
    /// Pointers can't be type arguments, so the handles are kept as nint and cast back when they
    /// are closed.
    /// </summary>
    readonly Dictionary<SDL_JoystickID, nint> open = [];

    public GamepadDevices()
    {
        // A failure is only logged, so keyboard, mouse and fingers still work.
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD))
            Log.Warning($"Gamepads can't be used: {SDL_GetError()}.");
    }

    public void Read(in SDL_Event e, List<InputEvent> events)
    {
        switch (e.Type)
        {
            // SDL also sends this for gamepads that were connected before the start, so nothing
            // else needs to look for them.
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                Open(e.gdevice.which, events);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                // A gamepad that couldn't be opened was never announced to the game, so its
                // removal isn't either.
                if (!open.Remove(e.gdevice.which, out var lost))
                    break;
                SDL_CloseGamepad((SDL_Gamepad*)lost);
                events.Add(InputEvent.GamepadRemoved(Number(e.gdevice.which)));
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                if (AxisOf((SDL_GamepadAxis)e.gaxis.axis) is { } axis)
                    events.Add(InputEvent.Axis(Number(e.gaxis.which), axis, Share(axis, e.gaxis.value)));
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                if (!buttons.TryGetValue((SDL_GamepadButton)e.gbutton.button, out var button))
                    break;
                var number = Number(e.gbutton.which);
                events.Add(e.gbutton.down ? InputEvent.ButtonDown(number, button) : InputEvent.ButtonUp(number, button));
                break;
        }
    }

    void Open(SDL_JoystickID id, List<InputEvent> events)
    {
        // A second added event for the same device would otherwise announce it twice and replace
        // its handle.
        if (open.ContainsKey(id))
            return;
        var gamepad = SDL_OpenGamepad(id);
        if (gamepad == null)
        {
            Log.Warning($"A gamepad couldn't be opened: {SDL_GetError()}.");
            return;
        }
        open[id] = (nint)gamepad;
        events.Add(InputEvent.GamepadAdded(Number(id)));
    }

    /// <summary>
    /// SDL gives a gamepad a new id when it is connected again, so the game then sees a new number.
    /// </summary>
    static int Number(SDL_JoystickID id) => (int)(uint)id;

    static GamepadAxis? AxisOf(SDL_GamepadAxis axis) => axis switch
    {
        SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX => GamepadAxis.LeftX,
        SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY => GamepadAxis.LeftY,
        SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX => GamepadAxis.RightX,
        SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY => GamepadAxis.RightY,
        SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER => GamepadAxis.LeftTrigger,
        SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER => GamepadAxis.RightTrigger,
        _ => null,
    };

    /// <summary>
    /// Converts the driver's value to a share. The driver counts down as positive, whereas the game counts up as positive.
    /// </summary>
    static float Share(GamepadAxis axis, short value)
    {
        // A short reaches down to -32768, which would give slightly less than -1. A value of 16384
        // becomes about 0.5, or -0.5 on a vertical stick axis.
        var share = MathF.Max(-1, value / 32767f);
        return axis is GamepadAxis.LeftY or GamepadAxis.RightY ? -share : share;
    }

    /// <summary>
    /// Belongs before GameWindow.Dispose, whose SDL_Quit also ends the gamepad subsystem that these
    /// handles come from.
    /// </summary>
    public void Dispose()
    {
        foreach (var gamepad in open.Values)
            SDL_CloseGamepad((SDL_Gamepad*)gamepad);
        open.Clear();
    }
}
