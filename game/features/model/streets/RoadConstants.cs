using System.Numerics;

namespace Streethaul.Features;

/// <summary>Sizes of streets and of the objects beside them, in metres.</summary>
public static class RoadConstants
{
    public const float roadWidth = 7;

    /// <summary>Half the width of roads in the minimap's merged meshes, whatever their real width is.</summary>
    public const float minimapHalfWidth = 7;
    public const float maxMiterScale = 1.3f;
    public const float roadFootprintBuffer = 1;
    public const float roadPavementLength = 4, edgeMinimumRequiredDistanceForPavements = 18;

    // ---- centre line ----

    /// <summary>The highest length of a spline's handles, despite the name.</summary>
    public const float road_spline_min_tangent_length = 8;
    public const float road_waypoint_spacing = 2;

    /// <summary>The highest number of waypoints of a street for each point of its line.</summary>
    public const int road_waypoint_max_multiplier = 5;
    public const int splineSamples = 16;

    // ---- cutting and joining ----

    /// <summary>When a line is cut, pieces up to this length are dropped, except those that connect the streets of other tiles.</summary>
    public const float minimumRequiredRoadDistance = 5;

    /// <summary>
    /// A line between two junctions that is no longer than this is removed, and the two become one junction, unless it would have too many
    /// roads.
    /// </summary>
    public const float roadLengthJunctionThreshold = 15;

    // ---- objects beside the road ----

    public const float roadSpawningPositionsInterval = 30, roadSpawningEndsBuffer = 20, roadSpawningRandomDistance = 0.3f;

    /// <summary>Distance from the road's edge to objects that stand along the straight side lines.</summary>
    public const float spawnPointsPerpendicularOffset = 2;

    /// <summary>Distance from the road's edge to objects that stand along the curved centre line.</summary>
    public const float splineSpawnPointsPerpendicularOffset = 3;

    public const float extended_positionsInterval = 100, extended_endsBuffer = 15, extended_spawningRandomDistance = 3;
    public const float extended_perpendicularOffset = 7, extended_perpendicularRandomOffset = 3.5f;

    public const float busStop_Extends_X = 2.5f, busStop_Extends_Z = 1, roadSideObject_Extends = 0.5f;

    /// <summary>The ground that a small object covers, relative to the object.</summary>
    public static readonly Vector3[] roadSideObject_Points = Footprints.Rectangle(roadSideObject_Extends, roadSideObject_Extends);

    /// <summary>The ground that large objects cover. Classes without an entry are small.</summary>
    public static readonly IReadOnlyDictionary<SpawnClass, Vector3[]> spawnSizeLookup = new Dictionary<SpawnClass, Vector3[]>
    {
        [SpawnClass.BusStop] = Footprints.Rectangle(busStop_Extends_X, busStop_Extends_Z),
    };
}

public static class MotorwayConstants
{
    public const float motorwayWidth = 10;
    public const float motorwayLaneSeparatorLength = 4;

    public const float barrierPerpendicularOffset = -0.3f; // from the carriageway's edge, so barriers stand on the carriageway
    public const float motorwayPavementPerpendicularOffset = 0.9f; // from that edge outwards
    public const float barrierPieceWidth = 4, barrierStartEndWidth = 2;
    public const float motorwayPavementLength = 8, motorwayPavementStartEndLength = 1;
}
