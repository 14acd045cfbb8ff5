namespace Streethaul.Engine;

/// <summary>The border to the native window's devices.</summary>
public interface IInputDevices
{
    /// <summary>Adds what happened since the last call, oldest first. Called once at the start of every frame.</summary>
    void Read(List<InputEvent> events);

    /// <summary>
    /// While true the mouse is hidden and kept in the window, and only its movement is reported: for drags that no edge may end.
    /// </summary>
    bool HoldsMouse { get; set; }

    /// <summary>Set while the player writes: then letters come as events of their own.</summary>
    bool TakesText { get; set; }
}
