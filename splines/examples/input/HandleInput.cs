namespace Streethaul.Splines.Examples;

/// <summary>What the player does in this frame, as all examples ask for it.</summary>
public static class HandleInput
{
    static InputSystem? Input => Host.Current?.Input;

    public static bool IsMouseLeftDown => Input?.WentDown(PointerButton.Left) ?? false;
    public static bool IsMouseLeftUp => Input?.WentUp(PointerButton.Left) ?? false;
    public static bool IsEscapeKeyDown => Input?.WentDown(Key.Escape) ?? false;
    public static bool IsPageDownKeyDown => Input?.WentDown(Key.PageDown) ?? false;
    public static bool IsPageUpKeyDown => Input?.WentDown(Key.PageUp) ?? false;
    public static bool IsHomeKeyDown => Input?.WentDown(Key.Home) ?? false;
    public static bool IsAnyCtrlKeyPressed => Input is { } input && (input.IsDown(Key.LeftControl) || input.IsDown(Key.RightControl));
    public static bool IsAnyCommandKeyPressed => Input is { } input && (input.IsDown(Key.LeftCommand) || input.IsDown(Key.RightCommand));

    /// <summary>Pixels from the window's lower left.</summary>
    public static Vector2 GetMousePosition => Input?.Mouse.Position ?? default;

    /// <param name="camera">Sees the canvas, where that stands in the world; ours all lie over the window.</param>
    public static bool IsMouseOverRect(RectTransform rectTransform, Camera? camera = null) => rectTransform.Contains(GetMousePosition);
}
