namespace Streethaul.Sim;

/// <summary>Reads the keyboard, mouse and gamepad of the current host.</summary>
public static class InputExtension
{
    static InputSystem? Input => Host.Current?.Input;

    /// <summary>In pixels from the window's lower left corner.</summary>
    public static Vector2 GetMousePosition() => Input?.Mouse.Position ?? default;

    public static bool GetMouseButton(PointerButton button) => Input?.Mouse.IsDown(button) ?? false;
    public static bool GetMouseButtonDown(PointerButton button) => Happened(InputKind.PointerDown, (int)button);
    public static bool GetMouseButtonUp(PointerButton button) => Happened(InputKind.PointerUp, (int)button);

    /// <summary>Reads one of the axes of <see cref="InputAxes"/>.</summary>
    public static float GetAxis(string axis) => Input is { } input ? InputAxes.Read(axis, input) : 0;

    public static bool GetKey(Key key) => Input?.IsDown(key) ?? false;

    /// <summary>True only in the frame in which the key was pressed.</summary>
    public static bool GetKeyDown(Key key) => Happened(InputKind.KeyDown, (int)key);
    public static bool GetKeyUp(Key key) => Happened(InputKind.KeyUp, (int)key);

    static bool Happened(InputKind kind, int code)
    {
        if (Input is not { } input)
            return false;
        foreach (ref readonly var e in input.Events)
            if (e.Kind == kind && e.Code == code && e.Device == InputEvent.Mouse)
                return true;
        return false;
    }
}
