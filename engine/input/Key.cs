namespace Streethaul.Engine;

/// <summary>Keys by their place on the keyboard, named after what a US keyboard prints there: WASD stays one cross everywhere.</summary>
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

/// <summary>Gamepad buttons by place: South is the lowest of the four on the right.</summary>
public enum GamepadButton
{
    South, East, West, North,
    LeftShoulder, RightShoulder,
    LeftStick, RightStick,
    DpadUp, DpadDown, DpadLeft, DpadRight,
    View, Menu,
}

/// <summary>Sticks run from -1 to 1, right and up positive; triggers from 0 to 1.</summary>
public enum GamepadAxis
{
    LeftX, LeftY, RightX, RightY,
    LeftTrigger, RightTrigger,
}

public enum PointerButton
{
    Left, Right, Middle,
}
