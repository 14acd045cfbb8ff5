namespace Streethaul.Engine;

/// <summary>The cost of one frame: milliseconds on the main thread, memory, and the amount of drawing.</summary>
public record struct FrameFigures
{
    /// <summary>The time from the start of this frame to the start of the next.</summary>
    public float Whole;

    /// <summary>The time for the fixed steps with the physics.</summary>
    public float Physics;

    /// <summary>The time for all other work of the scenes.</summary>
    public float Game;

    /// <summary>The time for collecting what is visible.</summary>
    public float Picture;

    /// <summary>The time for passing the picture to the graphics driver.</summary>
    public float Drawing;

    /// <summary>The time for waiting for the screen.</summary>
    public float Waiting;

    public long AllocatedBytes;
    public int DrawCalls, Triangles, Objects;
}
