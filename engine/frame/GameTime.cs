namespace Streethaul.Engine;

/// <summary>The clocks of one host. Game time stands still at scale 0; real time goes on.</summary>
public sealed class GameTime
{
    /// <summary>0 pauses the game, 1 lets it run.</summary>
    public float Scale = 1;

    /// <summary>Longest game time that one frame may cover, so that a hitch does not throw the truck through a wall.</summary>
    public float MaxDelta = 0.1f;

    public float FixedDelta { get; init; } = 0.02f;

    public float Delta { get; private set; }
    public float UnscaledDelta { get; private set; }

    /// <summary>Game seconds since the start.</summary>
    public double Now { get; private set; }

    /// <summary>Real seconds since the start.</summary>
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
