namespace Streethaul.Engine;

/// <summary>The clocks of one host. Game time stops while <see cref="Scale"/> is 0; real time always goes on.</summary>
public sealed class GameTime
{
    /// <summary>The speed of game time: 0 pauses the game, 1 is normal.</summary>
    public float Scale = 1;

    /// <summary>
    /// The longest game time of one frame, in seconds. Without it, a long frame would be followed by so many fixed steps that the next
    /// frame took long, too.
    /// </summary>
    public float MaxDelta = 0.1f;

    public float FixedDelta { get; init; } = 0.02f;

    public float Delta { get; private set; }
    public float UnscaledDelta { get; private set; }

    /// <summary>Game time since the start, in seconds.</summary>
    public double Now { get; private set; }

    /// <summary>Real time since the start, in seconds.</summary>
    public double Real { get; private set; }

    public int FrameCount { get; private set; }

    internal void Advance(float seconds)
    {
        UnscaledDelta = seconds;
        Delta = Math.Min(seconds, MaxDelta) * Scale;
        Now += Delta;
        Real += seconds;
        FrameCount++;
    }
}
