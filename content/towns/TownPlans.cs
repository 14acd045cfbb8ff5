using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>The streets of a town that is being built, and what <see cref="Town.Finish"/> puts beside them.</summary>
sealed class TownPlans(RoadSegmentPlacer placer)
{
    public RoadSegmentPlacer Placer => placer;

    public readonly List<(Vector3 Place, float Yaw)> Benches = [];
    public readonly List<(Vector3 Place, PedestrianNodeType Type, Action<PedestrianNode>? Set)> Spots = [];
    public readonly List<Vector3[]> Footpaths = [];
    public readonly List<(Vector2 Least, Vector2 Most)> Squares = [];
    public readonly List<TownPiece> Barred = [], CarParks = [];

    /// <summary>Lines on which no house may stand: footpaths, and the ways from the pavement to where people sit and stand.</summary>
    public IEnumerable<Vector3[]> WaysBetweenHouses(TownWalkways walkways) =>
        [
            .. Footpaths,
            .. walkways.Laid,
            .. Benches
                .Select(bench => bench.Place)
                .Concat(Spots.Select(spot => spot.Place))
                .Select(place => (Vector3[])[walkways.NearestPoint(place), place])
        ];
}
