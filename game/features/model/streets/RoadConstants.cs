using System.Numerics;

namespace Streethaul.Features;

/// <summary>Sizes of streets and of what stands beside them, in metres.</summary>
public static class RoadConstants
{
    public const float roadWidth = 7;

    /// <summary>The minimap draws every road this much to each side, whatever its width.</summary>
    public const float minimapHalfWidth = 7;
    public const float maxMiterScale = 1.3f;
    public const float roadFootprintBuffer = 1;
    public const float roadPavementLength = 4, edgeMinimumRequiredDistanceForPavements = 18;

    // ---- centre line ----

    public const float road_spline_min_tangent_length = 8;
    public const float road_waypoint_spacing = 2;

    /// <summary>A street has at most this many waypoints per point of its line.</summary>
    public const int road_waypoint_max_multiplier = 5;
    public const int splineSamples = 16;

    // ---- cutting and joining ----

    /// <summary>Pieces up to this length are dropped when a line is cut.</summary>
    public const float minimumRequiredRoadDistance = 5;

    /// <summary>Lines up to this length between two junctions are collapsed into one junction.</summary>
    public const float roadLengthJunctionThreshold = 15;

    // ---- objects beside the road ----

    public const float roadSpawningPositionsInterval = 30, roadSpawningEndsBuffer = 20, roadSpawningRandomDistance = 0.3f;

    /// <summary>From the road's edge, and from it along the curved centre line.</summary>
    public const float spawnPointsPerpendicularOffset = 2, splineSpawnPointsPerpendicularOffset = 3;

    public const float extended_positionsInterval = 100, extended_endsBuffer = 15, extended_spawningRandomDistance = 3;
    public const float extended_perpendicularOffset = 7, extended_perpendicularRandomOffset = 3.5f;

    public const float busStop_Extends_X = 2.5f, busStop_Extends_Z = 1, roadSideObject_Extends = 0.5f;

    /// <summary>The ground under a small object, in the object's own frame.</summary>
    public static readonly Vector3[] roadSideObject_Points = Footprints.Rectangle(roadSideObject_Extends, roadSideObject_Extends);

    /// <summary>The ground under the large ones; a class without an entry is no such object.</summary>
    public static readonly IReadOnlyDictionary<SpawnClass, Vector3[]> spawnSizeLookup = new Dictionary<SpawnClass, Vector3[]>
    {
        [SpawnClass.BusStop] = Footprints.Rectangle(busStop_Extends_X, busStop_Extends_Z),
    };
}

public static class MotorwayConstants
{
    public const float motorwayWidth = 10;
    public const float motorwayLaneSeparatorLength = 4;

    /// <summary>Outwards from the edge of the carriageway.</summary>
    public const float barrierPerpendicularOffset = -0.3f, motorwayPavementPerpendicularOffset = 0.9f;
    public const float barrierPieceWidth = 4, barrierStartEndWidth = 2;
    public const float motorwayPavementLength = 8, motorwayPavementStartEndLength = 1;
}
