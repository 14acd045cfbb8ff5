using System.Text;

namespace Streethaul.Shell;

public enum eMissionTerminationTrigger
{
    PlayerManualTrigger,
    KillzoneTrigger,
    TimerEnd,
    Unknown,
}

/// <summary>The three places of a job: where the truck starts, the pickup point and the delivery point.</summary>
public enum ePointOfInterest
{
    SpawnTile,
    PickupTile,
    DestinationTile,
}

/// <summary>Figures of the current drive. Only the penalty is saved.</summary>
public sealed class MissionStats
{
    public int secondsLeft, collisionCount;

    /// <summary>Amount subtracted from the cash reward for all collisions together.</summary>
    public int cashRewardPenalty;
}

/// <summary>A delivery job: its definition and its tiles. The validation adds the exact points and the routes.</summary>
public sealed class Mission
{
    public bool warehouse_pickupTileValidated, warehouse_destinationTileValidated;
    public bool pointOfInterest_spawnTileValidated, pointOfInterest_pickupTileValidated, pointOfInterest_destinationTileValidated;
    public bool spawnToPickupRouteValidated, pickupToDestinationRouteValidated;

    /// <summary>In degrees. The names are misspelt as in the save file, where they must never change.</summary>
    public Vector2d pointOfInteresetCoordinate_spawnPoint,
        pointOfInteresetCoordinate_pickupPoint,
        pointOfInteresetCoordinate_destinationPoint;

    public Vector2d[]? spawnToPickupRoute, pickupToDestinationRoute;

    /// <summary>A convex outline round both routes.</summary>
    public Vector2d[]? missionRouteBoundary;
    public GameTileID[]? spawnToPickupRouteTileIDs, pickupToDestinationRouteTileIDs, routeBoundaryTileIDs;

    /// <summary>All tiles that the drive needs, without duplicates.</summary>
    public GameTileID[]? allRouteTileIDs;

    /// <summary>Id of the mission's definition.</summary>
    public int Id;

    /// <summary>Length of both routes, in web-mercator metres.</summary>
    public float totalDistance;
    public float estimatedDuration;
    public GameTileID spawnTile, pickupTile, destinationTile;
    public List<string> tilesTraversed = [];
    public bool isCompleted;
    public eMissionTerminationTrigger lastTerminationTrigger;

    public MissionStats stats = new();
    public MissionDefinition? CachedData;

    public Mission() { }

    public Mission(int id) => Id = id;

    public MissionDefinition? Data => CachedData ??= MissionData.Mission_GetDefinition(Id);

    public bool IsPOIsValidated =>
        pointOfInterest_spawnTileValidated && pointOfInterest_pickupTileValidated && pointOfInterest_destinationTileValidated;

    public bool IsRoutesValidated => spawnToPickupRouteValidated && pickupToDestinationRouteValidated;
    public bool IsValidated => IsPOIsValidated && IsRoutesValidated;

    public void SetPoint(ePointOfInterest role, Vector2d coordinate)
    {
        switch (role)
        {
            case ePointOfInterest.SpawnTile:
                pointOfInteresetCoordinate_spawnPoint = coordinate;
                pointOfInterest_spawnTileValidated = true;
                break;
            case ePointOfInterest.PickupTile:
                pointOfInteresetCoordinate_pickupPoint = coordinate;
                pointOfInterest_pickupTileValidated = true;
                break;
            case ePointOfInterest.DestinationTile:
                pointOfInteresetCoordinate_destinationPoint = coordinate;
                pointOfInterest_destinationTileValidated = true;
                break;
        }
    }

    public override string ToString()
    {
        var text = new StringBuilder()
            .Append("Mission ID:")
            .Append(Id)
            .Append("\nMission Name: ")
            .Append(Data?.nameIdentifier)
            .Append("\nMission Difficulty: ")
            .Append(Data?.difficulty)
            .Append("\nMission Distance: ")
            .Append(totalDistance)
            .Append("\nTiles: Start: ")
            .Append(spawnTile)
            .Append(" Pickup: ")
            .Append(pickupTile)
            .Append(" Destination: ")
            .Append(destinationTile)
            .Append("\nValidation status: \n-Spawn tile: ")
            .Append(pointOfInterest_spawnTileValidated)
            .Append("\n-Pickup tile: ")
            .Append(pointOfInterest_pickupTileValidated)
            .Append("\n-DestinationTile: ")
            .Append(pointOfInterest_destinationTileValidated)
            .Append("\n-Route from spawn to pickup set: ")
            .Append(spawnToPickupRouteValidated)
            .Append("\n-Route from pickup to destination set: ")
            .Append(pickupToDestinationRouteValidated)
            .Append("\n-Rewards: \n");
        foreach (var reward in Data?.Rewards ?? [])
            text.Append("  -").Append(reward.type).Append(' ').Append(reward.value).Append('\n');
        return text.ToString();
    }
}
