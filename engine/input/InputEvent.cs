using System.Numerics;

namespace Streethaul.Engine;

public enum InputKind
{
    KeyDown, KeyUp, Typed,
    PointerMoved, PointerDown, PointerUp, PointerGone, Scrolled,
    GamepadAdded, GamepadRemoved, GamepadAxis, GamepadButtonDown, GamepadButtonUp,
    FocusLost,
}

/// <summary>
/// One input of the player. The native window and tests report the same events, so a list of them can play a whole game. Positions are
/// pixels, counted from the window's lower left corner.
/// </summary>
/// <param name="Device">For a gamepad its number. For a pointer 0 for the mouse, 1 and up for fingers.</param>
/// <param name="Code">The key, letter, button or axis.</param>
/// <param name="Value">Position, scrolled steps, or an axis value in X.</param>
/// <param name="Movement">The pointer's movement. While the mouse is kept inside the window, only this changes, not the position.</param>
public readonly record struct InputEvent(InputKind Kind, int Device = 0, int Code = 0, Vector2 Value = default, Vector2 Movement = default)
{
    public const int Mouse = 0;

    public static InputEvent KeyDown(Key key) => new(InputKind.KeyDown, Code: (int)key);
    public static InputEvent KeyUp(Key key) => new(InputKind.KeyUp, Code: (int)key);

    /// <summary>
    /// A typed letter, by the player's keyboard layout. Reported only while <see cref="IInputDevices.TakesText"/> is set.
    /// </summary>
    public static InputEvent Typed(char letter) => new(InputKind.Typed, Code: letter);

    public static InputEvent PointerMoved(Vector2 position, Vector2 movement, int pointer = Mouse) =>
        new(InputKind.PointerMoved, pointer, 0, position, movement);

    public static InputEvent PointerDown(Vector2 position, PointerButton button = PointerButton.Left, int pointer = Mouse) =>
        new(InputKind.PointerDown, pointer, (int)button, position);

    public static InputEvent PointerUp(Vector2 position, PointerButton button = PointerButton.Left, int pointer = Mouse) =>
        new(InputKind.PointerUp, pointer, (int)button, position);

    /// <summary>The mouse has left the window, or the system has cancelled a touch.</summary>
    public static InputEvent PointerGone(int pointer = Mouse) => new(InputKind.PointerGone, pointer);

    /// <summary>Steps of the mouse wheel; up and right are positive.</summary>
    public static InputEvent Scrolled(Vector2 steps) => new(InputKind.Scrolled, Value: steps);

    public static InputEvent GamepadAdded(int gamepad) => new(InputKind.GamepadAdded, gamepad);
    public static InputEvent GamepadRemoved(int gamepad) => new(InputKind.GamepadRemoved, gamepad);

    public static InputEvent Axis(int gamepad, GamepadAxis axis, float value) =>
        new(InputKind.GamepadAxis, gamepad, (int)axis, new Vector2(value, 0));

    public static InputEvent ButtonDown(int gamepad, GamepadButton button) => new(InputKind.GamepadButtonDown, gamepad, (int)button);
    public static InputEvent ButtonUp(int gamepad, GamepadButton button) => new(InputKind.GamepadButtonUp, gamepad, (int)button);

    /// <summary>The window has lost the focus, so everything that was held down counts as released.</summary>
    public static InputEvent FocusLost() => new(InputKind.FocusLost);
}
