using System.Collections;
using System.Text.Json.Nodes;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// The least and the greatest value of each number in the road editor. Beyond them, a setting makes no road, or one that takes minutes to
/// build. The keys are the names from the code.
/// </summary>
static class SettingLimits
{
    /// <summary>Every lane of a crossroad is connected to all others, so one with more lanes would take long to build.</summary>
    public const int MostLanes = 12;

    static readonly Dictionary<string, (float Least, float Most)> all = new()
    {
        ["Place"] = (-6000, 6000), // metres; the lawn ends there

        // Lanes, in metres and degrees
        ["laneCount"] = (1, MostLanes),
        ["backwardLaneCount"] = (1, MostLanes),
        ["externalLaneCount"] = (0, MostLanes),
        ["subLaneCount"] = (1, MostLanes),
        ["InnerLaneCount"] = (1, MostLanes),
        ["CustomLaneCount"] = (0, MostLanes),
        ["customLaneWidth"] = (1, 10),
        ["LaneCount"] = (1, MostLanes),
        ["LaneWidth"] = (1, 10),
        ["subLaneWidth"] = (1, 10),
        ["InnerLaneWidth"] = (1, 10),
        ["dividerWidth"] = (0, 50),
        ["directionCount"] = (3, 4),
        ["crossroadWidth"] = (1, 250),
        ["subTrafficNodeDistanceFromCenter"] = (5, 250),
        ["trafficNodeOffset1"] = (-100, 100),
        ["trafficNodeOffset2"] = (-100, 100),
        ["trafficNodeHeight1"] = (-20, 20),
        ["trafficNodeHeight2"] = (-20, 20),
        ["additionalLocalAngle1"] = (-80, 80),
        ["additionalLocalAngle2"] = (-80, 80),
        ["copySelectedIndex"] = (0, 100),
        ["roundYValue"] = (0.05f, 10),
        ["angleThreshold"] = (0.5f, 90),
        ["minWaypointOffset"] = (0.5f, 100),

        // Paths
        ["wayPointStraightRoadCount"] = (2, 50),
        ["wayPointTurnCurveCount"] = (2, 50),
        ["WayPointsCountPerCurve"] = (2, 50),
        ["straightRoadPathSpeedLimit"] = (5, 200),
        ["turnRoadPathSpeedLimit"] = (5, 200),
        ["PathSpeedLimit"] = (0, 200),
        ["InitialPathSpeedLimit"] = (0, 200),
        ["straightRoadPriority"] = (-100, 100),
        ["turnRoadPriority"] = (-100, 100),
        ["Priority"] = (-100, 100),
        ["pathCorner1Offset"] = (-50, 50),
        ["stretchFactor"] = (0.1f, 10),
        ["stretchAngle"] = (-90, 90),
        ["LeftTurnCount"] = (0, MostLanes),
        ["RightTurnCount"] = (0, MostLanes),
        ["LaneLeftTurnConnectionCount"] = (0, MostLanes),
        ["LaneRightTurnConnectionCount"] = (0, MostLanes),
        ["First"] = (0, 100),
        ["Second"] = (0, 100),
        ["GroupIndex"] = (0, 100),

        // Crosswalks and walkways
        ["pedestrianRouteWidth"] = (0.1f, 20),
        ["maxPathWidth"] = (0.1f, 20),
        ["MaxPathWidth"] = (0.1f, 20),
        ["crosswalkNodeWidth"] = (0.1f, 20),
        ["crosswalkNodeHeight"] = (0.1f, 20),
        ["height"] = (0.1f, 20),
        ["customCrossWalkOffset"] = (-20, 20),
        ["lineInterval"] = (0.5f, 250),
        ["nodeSpacing"] = (1, 250),
        ["lineNodeOffset"] = (-20, 20),
        ["lineNodeChanceSpawn"] = (0, 1),
        ["ChanceToSpawn"] = (0, 1),
        ["Weight"] = (0, 1000),
        ["PriorityWeight"] = (0, 1000),
        ["CustomAchieveDistance"] = (0, 50),
        ["capacity"] = (-1, 1000),
        ["areaSize"] = (0.5f, 50),
        ["minSpawnCount"] = (0, 50),
        ["maxSpawnCount"] = (0, 50),
        ["minTalkTime"] = (0, 1000),
        ["maxTalkTime"] = (0, 1000),
        ["snapValue"] = (0.1f, 50),
        ["customSplitAngle"] = (0, 90),

        // Lights
        ["minTrafficNodesCountForAddLight"] = (0, 100),
        ["TrafficLightOffset"] = (-50, 50),
        ["PedestrianLightOffset"] = (-50, 50),
        ["AngleOffsets"] = (-360, 360),
        ["PedestrianAngleOffset"] = (-360, 360),
        ["lightSnapCustomSize"] = (0.1f, 50),
        ["lightRoundAngle"] = (1, 180),
        ["Seconds"] = (0, 600),
        ["startTimeOffset"] = (0, 600),
        ["enabledDuration"] = (0, 600),

        // Roundabouts
        ["EntranceNodeCount"] = (2, 8),
        ["OuterRadius"] = (8, 100),
        ["InnerRadius"] = (5, 95),
        ["InnerBaseOffset"] = (0.01f, 0.12f),
        ["EntranceSpeedLimit"] = (5, 200),
        ["InnerSpeedLimit"] = (5, 200),
        ["EntrancePathPriority"] = (-100, 100),
        ["InnerPathPriority"] = (-100, 100),
        ["InnerWaypointOffset"] = (0.5f, 100),
        ["MinArcLength"] = (0, 100),
        ["CustomLaneWidth"] = (0, 10),
        ["DividerWidth"] = (0, 50),
        ["BaseCircularOffset"] = (-360, 360),
        ["PedestrianNodeSpacing"] = (0.5f, 100),
        ["PedestrianRadiusOffset"] = (-10, 50),
        ["InitialCircuralPosition"] = (0, 1),
        ["AdditiveCircuralPosition"] = (-1, 1),
        ["AdditiveOffset"] = (-50, 100),
        ["AdditiveRotation"] = (-180, 180),

        // Parking places
        ["PlaceCount"] = (1, 50),
        ["PlaceSize"] = (0.5f, 30),
        ["ParkingPlaceStartOffset"] = (-100, 100),
        ["ParkingPlaceSpacingOffset"] = (-5, 50),
        ["ParkingTrafficNodeWeight"] = (0, 1000),
        ["ParkingPedestrianNodeWeight"] = (0, 1000),
        ["NodeCustomAchieveDistance"] = (0, 50),
        ["ParkingNodeOffset"] = (-50, 50),
        ["ParkingEnterNodeOffset"] = (-50, 50),
        ["LineDirection"] = (-1.001f, 1.001f), // by rounding, a part of a direction may exceed 1 a little
        ["NodeDirection"] = (-1.001f, 1.001f),
        ["NodeCloneCount"] = (0, 20),
        ["NodeSkipLastCount"] = (0, 20),
        ["PositionSnap"] = (0.1f, 50),
        ["SnapOffset"] = (-50, 50),
        ["LineStartPointLocal"] = (-500, 500),
        ["RotationSnapAngle"] = (1, 180),

        // Routes and areas
        ["sourceOffset"] = (0, 500),
        ["targetOffset"] = (0, 500),
        ["distanceBeetweenParallelNodes"] = (0, 50),
        ["maxVehicleCount"] = (0, 20),
        ["preferedIntervalDistance"] = (1, 1000),
        ["MaxQueueCount"] = (0, 100),
        ["MaxSkipEnterOrderCount"] = (0, 100),

        // The editor itself
        ["AutoSnapCustomSize"] = (0.1f, 50),
        ["RoundAngle"] = (1, 180),
        ["MinStripAngle"] = (0, 90),
        ["MinStripDistance"] = (0, 1000),
        ["MinSpawnNodeOffset"] = (1, 1000),
    };

    /// <summary>Reads settings from a file, which may have been written by hand, and keeps their numbers within the limits.</summary>
    /// <exception cref="FormatException">The text contains an unknown setting, or a value that doesn't fit its type.</exception>
    public static void Read(object settings, JsonObject? changes)
    {
        SettingsText.Read(settings, changes);
        Apply(settings);
    }

    /// <summary>Changes every number that lies outside its limits to the nearest limit, also in nested settings.</summary>
    public static void Apply(object settings)
    {
        foreach (var field in PublicSettings.Of(settings.GetType()))
        {
            if (field.Read(settings) is { } value && Limit(field.Name, value) is { } limited && !limited.Equals(value))
                field.Write(settings, limited);
        }
    }

    static object Limit(string setting, object value)
    {
        switch (value)
        {
            case int count:
                return (int)Limit(setting, (float)count);
            case float number:
                return Limit(setting, number);
            case Vector3 vector:
                return new Vector3(Limit(setting, vector.X), Limit(setting, vector.Y), Limit(setting, vector.Z));
            case IList values:
                for (var i = 0; i < values.Count; i++)
                    values[i] = Limit(setting, values[i]!);
                return values;
            case not (bool or Enum or Vector2):
                Apply(value);
                return value;
            default:
                return value;
        }
    }

    static float Limit(string setting, float value) =>
        all.TryGetValue(setting, out var limits) ? Math.Clamp(value, limits.Least, limits.Most) : value;
}
