namespace Streethaul.Engine;

/// <summary>
/// Keys by their position on the keyboard, with the names of a US keyboard. So W, A, S and D always lie together, whatever the layout.
/// </summary>
public enum Key
{
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    Up, Down, Left, Right,
    Enter, Escape, Tab, CapsLock, Space, Backspace, Delete, Home, End, PageUp, PageDown,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt, LeftCommand, RightCommand,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
}

/// <summary>Gamepad buttons by their position. South is the lowest of the four on the right.</summary>
public enum GamepadButton
{
    South, East, West, North,
    LeftShoulder, RightShoulder,
    LeftStick, RightStick,
    DpadUp, DpadDown, DpadLeft, DpadRight,
    View, Menu,
}

/// <summary>Sticks go from -1 to 1, where right and up are positive; triggers go from 0 to 1.</summary>
public enum GamepadAxis
{
    LeftX, LeftY, RightX, RightY,
    LeftTrigger, RightTrigger,
}

public enum PointerButton
{
    Left, Right, Middle,
}
