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
/// One thing a person did. Native code and tests report the same events, so a whole game can be played from a list of
/// them. Positions are pixels from the window's lower left.
/// </summary>
/// <param name="Device">Gamepad: its number. Pointer: 0 for the mouse, 1 and up for fingers.</param>
/// <param name="Code">The key, letter, button or axis.</param>
/// <param name="Value">Position, scrolled steps, or an axis value in X.</param>
/// <param name="Movement">How far the pointer moved; tells more than the position while the mouse is held.</param>
public readonly record struct InputEvent(InputKind Kind, int Device = 0, int Code = 0, Vector2 Value = default, Vector2 Movement = default)
{
    public const int Mouse = 0;

    public static InputEvent KeyDown(Key key) => new(InputKind.KeyDown, Code: (int)key);
    public static InputEvent KeyUp(Key key) => new(InputKind.KeyUp, Code: (int)key);

    /// <summary>What a key writes on the player's own keyboard. Comes only while <see cref="IInputDevices.TakesText"/> is set.</summary>
    public static InputEvent Typed(char letter) => new(InputKind.Typed, Code: letter);

    public static InputEvent PointerMoved(Vector2 position, Vector2 movement, int pointer = Mouse) =>
        new(InputKind.PointerMoved, pointer, 0, position, movement);

    public static InputEvent PointerDown(Vector2 position, PointerButton button = PointerButton.Left, int pointer = Mouse) =>
        new(InputKind.PointerDown, pointer, (int)button, position);

    public static InputEvent PointerUp(Vector2 position, PointerButton button = PointerButton.Left, int pointer = Mouse) =>
        new(InputKind.PointerUp, pointer, (int)button, position);

    /// <summary>The mouse left the window, or a finger was taken away by the system.</summary>
    public static InputEvent PointerGone(int pointer = Mouse) => new(InputKind.PointerGone, pointer);

    /// <summary>Steps of the wheel; up and right are positive.</summary>
    public static InputEvent Scrolled(Vector2 steps) => new(InputKind.Scrolled, Value: steps);

    public static InputEvent GamepadAdded(int gamepad) => new(InputKind.GamepadAdded, gamepad);
    public static InputEvent GamepadRemoved(int gamepad) => new(InputKind.GamepadRemoved, gamepad);

    public static InputEvent Axis(int gamepad, GamepadAxis axis, float value) =>
        new(InputKind.GamepadAxis, gamepad, (int)axis, new Vector2(value, 0));

    public static InputEvent ButtonDown(int gamepad, GamepadButton button) => new(InputKind.GamepadButtonDown, gamepad, (int)button);
    public static InputEvent ButtonUp(int gamepad, GamepadButton button) => new(InputKind.GamepadButtonUp, gamepad, (int)button);

    /// <summary>The window is no longer in front: everything held counts as released.</summary>
    public static InputEvent FocusLost() => new(InputKind.FocusLost);
}
