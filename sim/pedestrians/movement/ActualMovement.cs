namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Enabled while a pedestrian moves otherwise than his state says: he stands and is pushed aside, or he walks and is held up. The animation
/// then shows what he really does.
/// </summary>
public struct MovesOtherwiseTag;

/// <summary>
/// How a pedestrian really moves. His legs follow it. Otherwise those who stand would slide when a car or somebody else pushes them, and
/// those who walk would tread on the spot while something holds them up.
/// </summary>
public struct ActualMovement
{
    /// <summary>
    /// Metres a second from which legs start to move. People who stand close together make room more slowly, and take no steps for it.
    /// </summary>
    const float Starts = 0.38f;

    /// <summary>Share of his own speed from which the legs of a walker start to move. He may be one who walks very slowly.</summary>
    const float ShareOfWalk = 1 / 3f;

    /// <summary>Share of these speeds below which legs stop again, so that they don't start and stop in turn.</summary>
    const float Stops = 0.7f;

    /// <summary>Seconds over which the movement is averaged, so that legs don't stop for a short halt.</summary>
    const float Moment = 0.15f;

    /// <summary>Metres a second.</summary>
    public Vector3 Velocity;

    /// <summary>Whether the pedestrian stands, according to his state.</summary>
    public bool Stands;

    /// <summary>Whether the legs move now, if they did so or not until now.</summary>
    /// <param name="ownSpeed">Metres a second at which the pedestrian walks if nothing holds him up.</param>
    internal readonly bool MovesLegs(bool untilNow, float ownSpeed)
    {
        var least = Stands ? Starts : MathF.Min(Starts, ShareOfWalk * ownSpeed);
        if (untilNow)
            least *= Stops;
        return Velocity.LengthSquared() > least * least;
    }

    internal void Add(Vector3 velocity, float seconds) => Velocity += (velocity - Velocity) * MathF.Min(1, seconds / Moment);
}
