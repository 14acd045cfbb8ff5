namespace Streethaul.Engine;

/// <summary>What one frame took, in milliseconds of the main thread, and what it drew.</summary>
public record struct FrameFigures
{
    /// <summary>From this frame's start to the next one's.</summary>
    public float Whole;

    /// <summary>Fixed steps with the physics, and everything else that the scenes do.</summary>
    public float Physics, Game;

    /// <summary>Finding out what can be seen, handing it to the graphics driver, and waiting for the screen.</summary>
    public float Picture, Drawing, Waiting;

    public long AllocatedBytes;
    public int DrawCalls, Triangles, Objects;
}
