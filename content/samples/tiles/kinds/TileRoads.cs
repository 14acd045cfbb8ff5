using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Lays the roads of tiles. They end in the middle of a tile's edge, so that the roads of neighbouring tiles meet there.</summary>
static class TileRoads
{
    /// <param name="set">Changes the settings of the road before its paths are created.</param>
    /// <param name="complete">Adds something to the road after its paths were created.</param>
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

            // Two neighbouring tiles share the nodes at which people wait, so these must have the same position for both.
            road.Crosswalks.customCrossWalkOffset = road.Crosswalks.customCrossWalkOffset with { Z = 0 };
            set?.Invoke(road);
            road.Create();
            if (!road.IsCrossRoad)
                road.trafficLightCrossroad!.HasLights = false;
            complete?.Invoke(road);
        };

    public static void WithoutLights(RoadSegmentCreator road) => road.Lights.addTrafficLights = road.Lights.addPedestrianLights = false;

    /// <summary>Adds a crosswalk in the middle of a straight road.</summary>
    public static void AddCrosswalk(RoadSegmentCreator road)
    {
        var node = road.Object.Scene.Create(TrafficNodeTemplate.Default, road.TrafficNodeParent.Object).Get<TrafficNode>()!;

        // No lane leads to this node. It only belongs to the crosswalk, whose two ends it connects.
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
