using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Remembers what was added to a town until <see cref="Town.Finish"/> builds it beside the streets.</summary>
sealed class TownPlans(RoadSegmentPlacer placer)
{
    /// <summary>The <see cref="PedestrianNode.MaxPathWidth"/> of nodes away from the streets.</summary>
    const float FootpathWidth = 1;

    public RoadSegmentPlacer Placer => placer;

    public readonly List<(Vector3 Place, float Yaw)> Benches = [];
    public readonly List<(Vector3 Place, PedestrianNodeType Type, Action<PedestrianNode>? Set)> ActivityNodes = [];
    public readonly List<Vector3[]> Footpaths = [];
    public readonly List<(Vector2 Least, Vector2 Most)> Squares = [];
    public readonly List<TownPiece> RoadsWithBarriers = [], CarParks = [];

    /// <summary>All ends at which there will be a barrier. A car park has one only at its entrance.</summary>
    public IEnumerable<TrafficNode> EndsWithBarriers =>
    [
        .. RoadsWithBarriers.SelectMany(static road => road.Creator.createdTrafficNodes),
        .. CarParks.Select(static park => park.Creator.createdTrafficNodes[0]),
    ];

    /// <summary>
    /// Returns the walkways on which no house may be built: footpaths, those to benches and other places for people, and those of the
    /// streets. The latter leave the pavement where a junction joins distant roads, since they lead straight from one road to the next.
    /// </summary>
    /// <returns>Lines, some of them in both directions, and how far to either side people walk, in metres.</returns>
    public IEnumerable<(Vector3[] Line, float HalfWidth)> WalkwaysWithoutHouses(TownWalkways walkways) =>
        [
            .. from node in placer.roadNodeParent!.Object.GetInChildren<PedestrianNode>()
               from other in node.DefaultConnectedPedestrianNodes
               select ((Vector3[])[node.Transform.Position, other.Transform.Position], MathF.Max(node.MaxPathWidth, other.MaxPathWidth)),
            .. from place in Benches.Select(static bench => bench.Place).Concat(ActivityNodes.Select(static spot => spot.Place))
               select ((Vector3[])[walkways.NearestPoint(place), place], FootpathWidth),
        ];
}
