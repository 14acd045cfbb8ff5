namespace Streethaul.Features;

/// <summary>
/// Spacing of positions along a road, in metres: equal intervals with a random deviation. <c>Offset</c> is the distance from the road's
/// edge.
/// </summary>
readonly record struct SpawnSpacing(float Ends, float Interval, float Jitter, float Offset, float OffsetJitter, bool IsSparse)
{
    public static readonly SpawnSpacing
        Near = new(
            RoadConstants.roadSpawningEndsBuffer,
            RoadConstants.roadSpawningPositionsInterval,
            RoadConstants.roadSpawningRandomDistance,
            RoadConstants.spawnPointsPerpendicularOffset,
            0,
            false),
        Extended = new(
            RoadConstants.extended_endsBuffer,
            RoadConstants.extended_positionsInterval,
            RoadConstants.extended_spawningRandomDistance,
            RoadConstants.extended_perpendicularOffset,
            RoadConstants.extended_perpendicularRandomOffset,
            true),
        Motorway = new(50, 120, 15, 3, 0, false);

    /// <summary>
    /// How many positions fit on a road of this length, and the distance of the first one from the road's start. With sparse spacing, each
    /// position needs a whole interval of road.
    /// </summary>
    public (int Count, float First) Fit(float length)
    {
        var usable = IsSparse ? length : length - 2 * Ends;
        if (!(usable > 0))
            return (0, 0);
        var steps = (int)(usable / Interval);
        return (IsSparse ? steps : steps + 1, Ends + usable % Interval / 2);
    }

    public float DrawJitter(ref MapRandom random) => random.Next(-Jitter, Jitter);

    public float DrawOffset(ref MapRandom random) => OffsetJitter > 0 ? Offset + random.Next(-OffsetJitter, OffsetJitter) : Offset;
}
