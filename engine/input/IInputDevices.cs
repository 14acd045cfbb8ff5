namespace Streethaul.Engine;

/// <summary>The input devices of the native window.</summary>
public interface IInputDevices
{
    /// <summary>Adds the events since the last call, the oldest first. Called once at the start of every frame.</summary>
    void Read(List<InputEvent> events);

    /// <summary>
    /// Whether the mouse is hidden and kept inside the window, and only its movement is reported. Used while dragging, so that the
    /// screen's edge doesn't stop the movement.
    /// </summary>
    bool HoldsMouse { get; set; }

    /// <summary>Whether the player types a text. Only then typed letters are reported as events.</summary>
    bool TakesText { get; set; }
}
