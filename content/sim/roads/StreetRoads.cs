using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Builds lanes, walkways and junctions that match the streets as <see cref="StreetPieces"/> and <see cref="JunctionPieces"/> draw them.
/// </summary>
public static class StreetRoads
{
    // A street has a sharp turn if it turns by more than this angle within this length. Cars drive slowly there.
    const float SharpTurnAngle = 60; // degrees
    const float SharpTurnLength = 15; // metres
    const float SharpTurnSpeed = 14; // km/h

    // A corner is a kink in the street, where fast cars would slide over the kerb, or onto the oncoming lane.
    const float CornerAngle = 25; // degrees
    const float CornerLength = 6; // metres
    const float CornerSpeed = 22; // km/h

    /// <summary>Metres from the ends of a street within which corners don't count, because cars are slow there anyway.</summary>
    const float NearEnd = 15;

    /// <summary>
    /// Distances in metres behind a junction or a corner at which a waypoint leads cars back to the middle of their lane. Without the
    /// nearest one, cars that have turned would brush along the kerb. The farthest is for cars that were pushed far off their lane.
    /// </summary>
    static readonly float[] returnDistances = [30, 12, 3];

    /// <summary>Angle in degrees up to which cars stay on their lane when it turns.</summary>
    const float SlightTurn = 5;

    /// <summary>
    /// Smallest distance in metres between two points at the start of a lane. A nearer point could lie behind the first one, and a car that
    /// spawned there would face backwards.
    /// </summary>
    const float LeastPointDistance = 1;

    /// <summary>
    /// Length in metres of a lane that gets the most cars. Of a longer one, hardly more than this lies in the streets out of view, where
    /// cars appear.
    /// </summary>
    const float LongLane = 300;

    /// <summary>Distance in metres within which a junction of the map and one of the road builder are the same.</summary>
    const float MatchDistance = 2;

    public static readonly RawRoadSettings Settings = new()
    {
        LightStateContainer = Lights(),
        LaneWidth = 3.5f,

        // Just inside the area of the junction, where all streets are straight. At its edge, nodes would be turned along the bend behind
        // it.
        IntersectionOffset = 2.4f,
        CrosswalkOffset = new Vector3(1.25f, 0, 1), // the middle of the pavement, at the painted crosswalk
        WalkwayWidth = 0.4f,
        StraightNodeSpacing = 10,

        // Turns are cut short, so that oncoming cars that both turn left have room to pass each other.
        PathCornerOffset = new Vector3(1.3f, 0, 1.3f),

        // The lines are already split at their intersections, and have points only where they bend.
        FindIntersectionPoints = false,
        StripPoints = false,
        CheckOverlap = true,
        OverlapRate = 1,
        WidestOverlapAngle = 40,
        LongestOverlapCut = 12,
        MostOverlapShare = 0.25f,
        IntersectionPointMergeDistance = 0.1f,
        MinRoadLength = 3,

        StraightRoadSpeedLimit = 50,
        StraightSpeedLimit = 40,
        TurnSpeedLimit = 20,
        DeadEndType = DeadEndType.Default,
        ObjectPoolSize = 0,
    };

    /// <summary>
    /// Green is given to the first street and its continuation, then to the streets across them, and then to pedestrians on all sides.
    /// Pedestrians have a phase of their own: while they crossed beside moving cars, they held up turning cars, and all cars behind those,
    /// for most of the green. The cycle starts again as soon as the last pedestrian is half-way over.
    /// </summary>
    static SharedLightStateContainer Lights() => new()
    {
        LightCount = 3,
        stateArray =
        [
            new()
            {
                States = [new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 25), new(LightState.RedYellow, 1)],
            },
            new()
            {
                States =
                [
                    new(LightState.Red, 18), new(LightState.RedYellow, 1), new(LightState.Green, 15), new(LightState.Yellow, 3),
                    new(LightState.Red, 7),
                ],
            },
            new()
            {
                // Pedestrians who start at the last moment need some time to reach the road.
                States = [new(LightState.Red, 37), new(LightState.Green, 4), new(LightState.Yellow, 2), new(LightState.Red, 1)],
            },
        ],
    };

    /// <summary>Builds the roads. It can be called on any thread, because they aren't part of the running city yet.</summary>
    public static List<RuntimeSegmentCustom> Build(TrafficStreets streets) =>
        Build(streets, streets.Square is null ? DeadEndType.DestroyVehicle : Settings.DeadEndType);

    public static List<RuntimeSegmentCustom> Build(TrafficStreets streets, DeadEndType deadEnds)
    {
        Predicate<Vector3>? continuesAt = streets.Square is { } square ? square.HasAtBorder : null;
        var roads = RawRoadBuild.Run(Settings with { DeadEndType = deadEnds, GoesOnAt = continuesAt }, [.. streets.Lines.Select(PathOf)]);
        ClosedLanes.Close(roads);
        Walkways.KeepOffLanes(roads, streets.Lines);
        foreach (var road in roads)
        {
            road.ForceDisableLight = road.LightCrossroad && !streets.SignalJunctions.Any(cross => IsAt(road, cross));
            if (road.LightCrossroad)
            {
                MapRightTurns.Widen(road);
                MapLeftTurns.MakeRoom(road);
            }
            if (road.StraightRoad)
                foreach (var lane in road.AllPaths)
                    LeadBack(lane.Waypoints);
            ShareCars(road);
        }
        return roads;
    }

    /// <summary>
    /// Lets more cars appear on longer lanes. The spawner chooses a node first, and then a lane. So a street of 200 m would otherwise get
    /// as many cars as one of 20 m.
    /// </summary>
    static void ShareCars(RuntimeSegmentCustom road)
    {
        foreach (var node in road.Nodes)
            if (LaneLinks.PathsFrom(node).ToList() is { Count: > 0 } lanes)
                node.ChanceToSpawn *= Math.Min(1, lanes.Average(static lane => RoadUtils.GetLineLength(lane.Waypoints)) / LongLane);
    }

    /// <summary>
    /// Adds waypoints that lead cars back to the middle of their lane. Cars come out of a turn beside it. If the next waypoint were far
    /// away, they would stay beside it.
    /// </summary>
    static void LeadBack(List<Vector3> lane)
    {
        while (lane.Count > 2 && Vector3.Distance(lane[0], lane[1]) < LeastPointDistance)
            lane.RemoveAt(1);
        for (var corner = lane.Count - 2; corner > 0; corner--)
            if (Sim.Angles.Between(lane[corner] - lane[corner - 1], lane[corner + 1] - lane[corner]) > SlightTurn)
                LeadBack(lane, corner);
        LeadBack(lane, 0);
    }

    static void LeadBack(List<Vector3> lane, int corner)
    {
        var piece = lane[corner + 1] - lane[corner];
        foreach (var place in returnDistances)
            if (piece.Length() > 2 * place)
                lane.Insert(corner + 1, lane[corner] + Vector3.Normalize(piece) * place);
    }

    internal static List<(SignalJunction Cross, RuntimeSegmentCustom Road)> FindLitCrosses(
        List<RuntimeSegmentCustom> roads,
        IReadOnlyList<SignalJunction> crosses)
    {
        var lit = roads.FindAll(static road => road.TrafficLightEnabled);
        return
        [
            .. from cross in crosses
               let road = lit.Find(road => IsAt(road, cross))
               where road is not null
               select (cross, road),
        ];
    }

    static bool IsAt(RuntimeSegmentCustom road, SignalJunction cross) => Vector3.Distance(cross.Center, road.Position) < MatchDistance;

    static RoadSceneUtils.RawPathData PathOf(List<Vector3> line)
    {
        var path = new RoadSceneUtils.RawPathData(line);
        if (Turns(line, SharpTurnAngle, SharpTurnLength))
            path.SetSpeedLimitByKmh(SharpTurnSpeed);
        else if (Turns(line, CornerAngle, CornerLength, NearEnd))
            path.SetSpeedLimitByKmh(CornerSpeed);
        return path;
    }

    /// <param name="within">Length in metres within which the line has to turn by the angle.</param>
    /// <param name="fromEnds">Metres at both ends of the line in which turns don't count.</param>
    static bool Turns(List<Vector3> line, float degrees, float within, float fromEnds = 0)
    {
        var toEnd = RoadUtils.GetLineLength(line);
        var fromStart = 0f;
        for (var start = 1; start < line.Count - 1; start++)
        {
            var piece = Vector3.Distance(line[start - 1], line[start]);
            fromStart += piece;
            toEnd -= piece;
            if (fromStart < fromEnds || toEnd < fromEnds)
                continue;
            var length = 0f;
            var turn = 0f;
            for (var i = start; i < line.Count - 1 && length < within; i++)
            {
                turn += Sim.Angles.Turn(line[i] - line[i - 1], line[i + 1] - line[i]);
                if (MathF.Abs(turn) > degrees)
                    return true;
                length += Vector3.Distance(line[i], line[i + 1]);
            }
        }
        return false;
    }
}
