/*
 * Objects beside roads and motorways are drawn at random from tables, while traffic lights follow
 * only from the shape of each junction. Roads come first, then motorways, and both draw from the
 * same random sequence, so their order decides the result. Motorway crossings must be marked
 * before any motorway object is placed. The objects all go to the unresolved road side slot, where
 * a later step drops those that clip.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>Places lamps, signs and trees beside the roads, and traffic lights at junctions.</summary>
public sealed class TileRoadSpawnPoints : TileStep
{
    /// <summary>
    /// Added to the junction's extents both along the road and sideways. If both extents were 5,
    /// the light would stand 7 into the road and 7 to its side.
    /// </summary>
    const float TrafficLightMargin = 2;

    readonly List<PolygonalSpawnPositionFeature> allSpawns = [];
    MapRandom random;

    public override string StepTitle => "Road spawns";

    public override void ProcessTile(Tile tile, TileConfiguration c)
    {
        allSpawns.Clear();
        random = MapRandom.Of(tile, 1);
        var beside = new SpawnTable(c.roadSpawnClasses, c.roadSideSpawnChances, c.roadSideSpawnRotations);
        foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
        {
            AddRoadSideSpawnFeature(road.spline_leftSpawns, road.leftEdgeOverlapsLookup, beside);
            AddRoadSideSpawnFeature(road.spline_rightSpawns, road.rightEdgeOverlapsLookup, beside);
        }
        AddMotorways(tile.GetFeatures<Motorway>(Motorway.Slot) ?? [], c);
        foreach (var junction in tile.GetFeatures<EasyJunction>(EasyJunction.Slot) ?? [])
            AddTrafficLights(junction);
    }

    void AddRoadSideSpawnFeature(RoadSpawns spawns, bool[] overlaps, in SpawnTable table)
    {
        // The overlaps are stored per edge, so each point is first mapped to its edge. With edges
        // [0, 0, 1] and overlaps [false, true], the first two points draw and the third is
        // skipped. The overlap is tested first, so a skipped point uses no random number.
        for (var i = 0; i < spawns.spawnPoints.Count; i++)
            if (!overlaps[spawns.spawnToEdge[i]] && table.Draw(ref random, spawns.spawnDirections[i]) is var (spawnClass, look))
                allSpawns.Add(CreateRoadSideSpawn(spawns.spawnPoints[i], look, spawnClass));
    }

    static PolygonalSpawnPositionFeature CreateRoadSideSpawn(Vector3 position, Quaternion look, SpawnClass spawnClass) =>
        new(position, look, spawnClass, Footprints.Place(RoadConstants.roadSideObject_Points, position, look), Vector3.Zero, 0);

    // ---- motorways ----

    void AddMotorways(List<Motorway> motorways, TileConfiguration c)
    {
        // Each pair is visited in both orders, because MarkCrossings marks only its first
        // motorway. Three motorways give six calls.
        foreach (var motorway in motorways)
            foreach (var other in motorways)
                if (other != motorway)
                    MarkCrossings(motorway, other);
        var beside = new SpawnTable(c.motorwaySpawnClass, c.motorwaySpawnChances, c.motorwaySpawnRotations);
        foreach (var motorway in motorways)
        {
            // One draw decides for the whole motorway, so both of its sides get objects or neither
            // does.
            if (random.NextIndex(c.motorwayBarrierSpawnChances) < 0)
                continue;
            AddRoadSideSpawnFeature(motorway.leftSpawns, motorway.leftEdgeOverlapsLookup, beside);
            AddRoadSideSpawnFeature(motorway.rightSpawns, motorway.rightEdgeOverlapsLookup, beside);
        }
    }

    static void MarkCrossings(Motorway motorway, Motorway other)
    {
        // The cross check must write into these arrays. A new array assigned through the ref would
        // stay in the local variable, and the motorway would not see the marks.
        var right = motorway.rightEdgeOverlapsLookup;
        var left = motorway.leftEdgeOverlapsLookup;
        foreach (var edges in new[]
        {
            other.rightLimitEdges, other.leftLimitEdges, other.rightEdges, other.leftEdges, other.limitEdges_Perpendiculars
        })
        {
            PolygonExtensions.EdgeListCrossCheck(motorway.rightLimitEdges, edges, ref right);
            PolygonExtensions.EdgeListCrossCheck(motorway.leftLimitEdges, edges, ref left);
        }
    }

    // ---- junctions ----

    /// <summary>In a cross, each road gets a traffic light. In a T, only the road that ends there gets one.</summary>
    void AddTrafficLights(EasyJunction junction)
    {
        // In a T, the left direction is the one that leads into the road that ends there. A
        // junction that is neither a T nor a cross gets no light.
        if (junction.IsTJunction)
            AddTrafficLight(junction, junction.GetLeftDirection());
        if (!junction.IsXJunction)
            return;
        AddTrafficLight(junction, junction.GetLeftDirection());
        AddTrafficLight(junction, junction.GetRightDirection());
        AddTrafficLight(junction, junction.GetBottomDirection());
        AddTrafficLight(junction, junction.GetTipDirection());
    }

    /// <summary>
    /// The light looks along the direction into the road, so it faces the drivers who approach.
    /// </summary>
    void AddTrafficLight(EasyJunction junction, Vector3 direction) =>
        allSpawns.Add(CreateRoadSideSpawn(TrafficLightPosition(junction, direction), Rotations.Look(direction), SpawnClass.TrafficLight));

    /// <summary>
    /// The position before the junction, on the right of drivers who approach it. <paramref name="direction"/> leads from the junction into
    /// the road.
    /// </summary>
    internal static Vector3 TrafficLightPosition(EasyJunction junction, Vector3 direction) =>
        junction.intersectionPoint + direction * (EasyJunction.X_T_Extends_Z + TrafficLightMargin)
        + direction.RotateCounterClockwise() * (EasyJunction.X_T_Extends_X + TrafficLightMargin);

    /// <summary>
    /// Building entrances and the larger road side objects go to the same slot, so the resolution
    /// step must run after all of these steps.
    /// </summary>
    public override void FinalizeProcessing(Tile tile) =>
        tile.AddFinalFeatures(PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot, allSpawns);

    public override object Clone() => new TileRoadSpawnPoints();
}
