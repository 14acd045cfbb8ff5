using System.Numerics;

namespace Streethaul.Tiles;

/// <summary>Base of data that the game provides to a routine before it requests the routine's tiles.</summary>
public abstract class RoutineData;

/// <summary>The route of a mission, as pairs of latitude and longitude.</summary>
public sealed class RouteCoordinateData : RoutineData
{
    /// <summary>The floating origin of the drive, in world metres. Mostly it is the centre of the tile on which the truck starts.</summary>
    public Vector3 referencePoint;
    public Vector2d[]? spawnToPickupRoute, pickupToDestinationRoute;

    /// <summary>The polygon around the whole route.</summary>
    public Vector2d[]? routeBoundary;
}

/// <summary>The planned start position of the truck, for the check whether there is ground under it.</summary>
public sealed class SpawnGroundCheckData : RoutineData
{
    public bool hasCoordinate;
    public Vector2d coordinate;
}

/// <summary>Holds the data of the routines for the running game.</summary>
public sealed class TileRoutineData
{
    readonly RouteCoordinateData route = new();
    readonly SpawnGroundCheckData spawnGround = new();

    static TileRoutineData Current =>
        (Host.Current ?? throw new InvalidOperationException("The data of tile routines belong to a running game."))
        .ServiceOrNew<TileRoutineData>();

    public static RouteCoordinateData RouteCoordinateData => Current.route;
    public static SpawnGroundCheckData SpawnGroundCheckData => Current.spawnGround;

    /// <summary>Null when the routine has no data of that type.</summary>
    public static T? GetTileRoutineData<T>(eTileRoutine routine) where T : RoutineData => routine switch
    {
        eTileRoutine.HighlightedFeaturesVisualization => RouteCoordinateData as T,
        eTileRoutine.PointOfInterestEstimation => SpawnGroundCheckData as T,
        _ => null,
    };
}
