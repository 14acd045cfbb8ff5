using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>The roads on tiles. Their ends lie in the middle of the tile's edges, so that tiles meet there.</summary>
static class TileRoads
{
    /// <param name="set">Changes the settings of the road before it is laid.</param>
    /// <param name="complete">Adds to the road that has been laid.</param>
    public static Action<RoadSegmentCreator> Lay(
        RoadSegmentType type,
        int lanes = 1,
        Action<RoadSegmentCreator>? set = null,
        Action<RoadSegmentCreator>? complete = null) =>
        road =>
        {
            road.roadSegmentType = type;
            road.laneCount = lanes;
            TownPieces.SetUp(road);
            road.crossroadWidth = road.subTrafficNodeDistanceFromCenter = TileKind.Half;

            // Where two tiles meet they share those who wait there, so both have to mean the same place.
            road.Crosswalks.customCrossWalkOffset = road.Crosswalks.customCrossWalkOffset with { Z = 0 };
            set?.Invoke(road);
            road.Create();
            if (!road.IsCrossRoad)
                road.trafficLightCrossroad!.HasLights = false;
            complete?.Invoke(road);
        };

    public static void WithoutLights(RoadSegmentCreator road) => road.Lights.addTrafficLights = road.Lights.addPedestrianLights = false;

    /// <summary>In the middle of a straight road.</summary>
    public static void AddCrossing(RoadSegmentCreator road)
    {
        var node = road.Object.Scene.Create(TrafficNodeTemplate.Default, road.TrafficNodeParent.Object).Get<TrafficNode>()!;

        // No cars pass it: it only holds both ends of the crossing together.
        node.TrafficNodeType = TrafficNodeType.DestroyVehicle;
        node.ChanceToSpawn = 0;
        node.LaneCount = 1;
        node.LaneWidth = TownPieces.LaneWidth;
        node.LockPathAutoCreation = true;
        node.TrafficLightCrossroad = road.trafficLightCrossroad;
        road.trafficLightCrossroad!.AddNode(node);
        node.TrafficNodeCrosswalk!.CrossWalkOffset = road.Crosswalks.customCrossWalkOffset;
        node.Resize();
        foreach (var kerb in (PedestrianNode[])[node.GetCrosswalkNode(0)!, node.GetCrosswalkNode(1)!])
        {
            var ends = road.createdTrafficNodes.Select(end => Nearest(end, kerb)).ToArray();
            ends[0].RemoveConnection(ends[1]);
            foreach (var end in ends)
                kerb.AddConnection(end);
        }

        static PedestrianNode Nearest(TrafficNode end, PedestrianNode kerb) =>
            new[] { end.GetCrosswalkNode(0)!, end.GetCrosswalkNode(1)! }
                .MinBy(node => Vector3.DistanceSquared(node.Transform.Position, kerb.Transform.Position))!;
    }
}
