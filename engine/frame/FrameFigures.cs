namespace Streethaul.Engine;

/// <summary>The cost of one frame: milliseconds on the main thread, memory, and the amount of drawing.</summary>
public record struct FrameFigures
{
    /// <summary>The time from the start of this frame to the start of the next.</summary>
    public float Whole;

    /// <summary>The time for the fixed steps with the physics, and for all other work of the scenes.</summary>
    public float Physics, Game;

    /// <summary>The time for collecting what is visible, for passing it to the graphics driver, and for waiting for the screen.</summary>
    public float Picture, Drawing, Waiting;

    public long AllocatedBytes;
    public int DrawCalls, Triangles, Objects;
}
