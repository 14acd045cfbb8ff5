using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Makes lanes, walkways and crossroads that fit the streets as <see cref="StreetPieces"/> and <see cref="JunctionPieces"/> draw them.
/// </summary>
public static class StreetRoads
{
    /// <summary>A street that turns this far, in degrees, within so many metres is driven slowly.</summary>
    const float SharpTurn = 60;
    const float SharpTurnLength = 15;
    const float SharpTurnSpeed = 25; // km/h

    /// <summary>
    /// In a corner of the street, which is no bend but a kink, fast cars would slide over the kerb. Near the street's ends nobody is fast.
    /// </summary>
    const float Corner = 25;
    const float CornerLength = 6;
    const float CornerSpeed = 40; // km/h
    const float NearEnd = 15; // metres

    /// <summary>
    /// Metres behind a crossing or a corner at which cars are led to the middle of their lane. The first place keeps
    /// those who have turned from brushing along the kerb, the last is for those who were pushed far off it.
    /// </summary>
    static readonly float[] backOnLane = [30, 12, 3];

    /// <summary>Degrees up to which cars stay on their lane when it turns.</summary>
    const float SlightTurn = 5;

    /// <summary>
    /// Metres between two points of a lane. At its start a nearer one may lie behind the first, and whoever appears there would look back.
    /// </summary>
    const float LeastPiece = 1;

    /// <summary>The game and the road builder agree about the middle of a cross to within a lane.</summary>
    const float SameCross = 2;

    public static readonly RawRoadSettings Settings = new()
    {
        LightStateContainer = Lights(),
        LaneWidth = 3.5f,

        // Just inside the junction's patch, where all streets are straight. At its very edge nodes would look along the bend behind it.
        IntersectionOffset = 2.4f,
        CrosswalkOffset = new Vector3(1.25f, 0, 1), // middle of the pavement, on the painted crossing
        LineWidth = 0.4f,
        StraightNodeSpacing = 10,

        // Left turns are cut short, so that cars that come towards each other and
        // both turn left have room to pass. So have those that turn right.
        PathCornerOffset = new Vector3(1.3f, 0, 1.3f),

        // The lines are cut at their crossings already, run to one point, and have points only where they bend.
        FindIntersectionPoints = false,
        StripPoints = false,
        CheckOverlap = true,
        OverlapRate = 1,
        WidestOverlap = 40,
        LongestOverlap = 12,
        MostOverlap = 0.25f,
        IntersectionPointMergeDistance = 0.1f,
        MinPathLength = 3,

        StraightRoadSpeedLimit = 50,
        StraightSpeedLimit = 40,
        TurnSpeedLimit = 20,
        DeadEndType = DeadEndType.Default,
        ObjectPoolSize = 0,
    };

    /// <summary>
    /// The first street and its continuation have green, then the streets across them, then people on all
    /// sides. Those who crossed beside moving cars held up whoever turned, and all behind him, for most of
    /// the green. As soon as the last of them is half-way over, the cycle begins anew.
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
                // Who set out at the last moment of the green is still on the pavement for a while.
                States = [new(LightState.Red, 37), new(LightState.Green, 4), new(LightState.Yellow, 2), new(LightState.Red, 1)],
            },
        ],
    };

    /// <summary>On any thread. The roads aren't part of the world yet.</summary>
    public static List<RuntimeSegmentCustom> Build(TrafficStreets streets) =>
        Build(streets, streets.Square is null ? DeadEndType.DestroyVehicle : Settings.DeadEndType);

    public static List<RuntimeSegmentCustom> Build(TrafficStreets streets, DeadEndType deadEnds)
    {
        Predicate<Vector3>? goesOn = streets.Square is { } square ? square.HasAtBorder : null;
        var roads = RawRoadBuild.Run(Settings with { DeadEndType = deadEnds, GoesOnAt = goesOn }, [.. streets.Lines.Select(PathOf)]);
        SharedAsphalt.Close(roads);
        ShortStreets.Close(roads);
        Walkways.KeepOffLanes(roads, streets.Lines);
        foreach (var road in roads)
        {
            road.ForceDisableLight = road.LightCrossroad && !streets.SignalCrosses.Any(cross => IsAt(road, cross));
            if (road.LightCrossroad)
            {
                RightTurns.Widen(road);
                LeftTurns.MakeRoom(road);
            }
            if (road.StraightRoad)
                foreach (var lane in road.AllPaths)
                    LeadBack(lane.Waypoints);
        }
        return roads;
    }

    /// <summary>Cars come out of a turn beside their lane. Towards a far waypoint they would stay there all the way.</summary>
    static void LeadBack(List<Vector3> lane)
    {
        while (lane.Count > 2 && Vector3.Distance(lane[0], lane[1]) < LeastPiece)
            lane.RemoveAt(1);
        for (var corner = lane.Count - 2; corner > 0; corner--)
            if (Sim.Angles.Between(lane[corner] - lane[corner - 1], lane[corner + 1] - lane[corner]) > SlightTurn)
                LeadBack(lane, corner);
        LeadBack(lane, 0);
    }

    static void LeadBack(List<Vector3> lane, int corner)
    {
        var way = lane[corner + 1] - lane[corner];
        foreach (var place in backOnLane)
            if (way.Length() > 2 * place)
                lane.Insert(corner + 1, lane[corner] + Vector3.Normalize(way) * place);
    }

    internal static List<(SignalCross Cross, RuntimeSegmentCustom Road)> FindLitCrosses(
        List<RuntimeSegmentCustom> roads,
        IReadOnlyList<SignalCross> crosses)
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

    static bool IsAt(RuntimeSegmentCustom road, SignalCross cross) => Vector3.Distance(cross.Center, road.Position) < SameCross;

    static RoadSceneUtils.RawPathData PathOf(List<Vector3> line)
    {
        var path = new RoadSceneUtils.RawPathData(line);
        if (Turns(line, SharpTurn, SharpTurnLength))
            path.SetSpeedLimitByKmh(SharpTurnSpeed);
        else if (Turns(line, Corner, CornerLength, NearEnd))
            path.SetSpeedLimitByKmh(CornerSpeed);
        return path;
    }

    /// <param name="within">Metres.</param>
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
