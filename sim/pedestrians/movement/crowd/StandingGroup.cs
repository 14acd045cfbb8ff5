namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// The people who stand in front of a walker. If some are in his way, he passes them and all who stand close beside them on the same side.
/// Otherwise he would walk right into the middle of a group that talks.
/// </summary>
/// <param name="places">Receives the metres from the walker's line to each of them, to its left.</param>
/// <param name="reach">Metres that he needs between his line and somebody.</param>
ref struct StandingGroup(Span<float> places, float reach)
{
    /// <summary>The most people who count.</summary>
    public const int Most = 8;

    /// <summary>Metres by which the other side must be nearer before a walker changes his mind.</summary>
    const float Decided = 0.3f;
    const float Least = 0.01f; // metres

    readonly Span<float> places = places;
    int count;

    /// <summary>Nearly 1 if somebody close is in the walker's way, and 0 if nobody is.</summary>
    public float Nearness { get; private set; }

    public void Add(float left, float nearness)
    {
        if (count < places.Length)
            places[count++] = left;
        if (MathF.Abs(left) < reach)
            Nearness = MathF.Max(Nearness, nearness);
    }

    /// <summary>
    /// Returns how strongly the walker has to step to the left, or to the right if the value is negative: 1 for a single person, and more
    /// for a broad group. If both sides are equal, he keeps to the right.
    /// </summary>
    /// <param name="steering">His steering to the left in the last frame.</param>
    public readonly float StepToLeft(float steering)
    {
        float left = MetresTo(1), right = MetresTo(-1);
        return left - right < (steering > 0 ? Decided : -Decided) ? MathF.Max(left / reach, 1) : -MathF.Max(right / reach, 1);
    }

    /// <summary>Returns how far he has to step aside until he can walk on.</summary>
    /// <param name="side">1 for the left, -1 for the right.</param>
    readonly float MetresTo(int side)
    {
        float metres = 0;
        for (var i = 0; i < count; i++)
        {
            var place = places[i] * side;
            if (place - metres >= reach || place + reach < metres + Least)
                continue;
            metres = place + reach;
            i = -1; // the new line may lead into somebody who wasn't in the way of the old one
        }
        return metres;
    }
}
