namespace Streethaul.Features;

/// <summary>Sizes of streets and of what stands beside them, in metres.</summary>
public static class RoadConstants
{
    public const float roadWidth = 7;
    public const float road_spline_min_tangent_length = 8;
    public const float road_waypoint_spacing = 2;

    /// <summary>A street has at most this many waypoints per point of its line.</summary>
    public const int road_waypoint_max_multiplier = 5;
    public const float roadFootprintBuffer = 1;
    public const float spawnPointsPerpendicularOffset = 2;

    /// <summary>Lines up to this length between two junctions are collapsed into one junction.</summary>
    public const float roadLengthJunctionThreshold = 15;
}

public static class MotorwayConstants
{
    public const float motorwayWidth = 10;
}
