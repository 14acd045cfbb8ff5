namespace Streethaul.Splines.Examples;

/// <summary>The player's input in this frame, for the examples.</summary>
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

    /// <summary>The position in pixels from the lower left corner of the window.</summary>
    public static Vector2 GetMousePosition => Input?.Mouse.Position ?? default;

    /// <param name="camera">
    /// The camera of a canvas that stands in the world. It isn't used, because all canvases of the examples cover the window.
    /// </param>
    public static bool IsMouseOverRect(RectTransform rectTransform, Camera? camera = null) => rectTransform.Contains(GetMousePosition);
}
