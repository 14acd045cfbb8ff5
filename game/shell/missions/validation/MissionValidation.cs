using System.Collections;

namespace Streethaul.Shell;

/// <summary>
/// Completes a job so that it can be driven: finds a street for its start, pickup and delivery, and a route from each to the next.
/// If that fails, the job stays on the list as not validated, and the next validation tries again.
/// </summary>
sealed class MissionValidation(Player player, Mission mission)
{
    /// <summary>Why the job can't be driven with its present tiles and points. The reason decides what is changed next.</summary>
    enum Refusal
    {
        None,

        /// <summary>A service doesn't answer.</summary>
        NoAnswer,

        /// <summary>There is no street on the garage's own tile, where each job starts and picks up its load.</summary>
        NoStreetAtStart,

        /// <summary>The delivery tile has no street that the truck could reach before the deadline.</summary>
        NoStreetNearEnough,
        RouteTooLong,
        NoRoute,
    }

    /// <summary>How often something else is tried, each time with a few requests.</summary>
    const int MaxAttempts = 30;

    /// <summary>
    /// How often something else is tried while the services have sent only useless answers. A service may not allow many requests, or take
    /// long for each answer.
    /// </summary>
    const int MaxUselessAttempts = 6;

    /// <summary>
    /// Average speed for which a deadline must be sufficient, in metres a second: 12 km/h. With traffic lights and queues, a calm driver
    /// reaches 11 to 17 km/h, and the more evenly, the longer the route is.
    /// </summary>
    const float MinSpeed = 3.3f;

    /// <summary>Seconds that each deadline leaves for a wrong turn, or for one long queue. On a short route, these count most.</summary>
    const float Reserve = 120;

    /// <summary>
    /// PERF: possible points on the tiles that this job has used. Loading a tile again takes a fifth of a second,
    /// and many points may have to be tried.
    /// </summary>
    readonly Dictionary<GameTileID, List<Vector2d>> placesOnTiles = [];

    Refusal refusal;

    /// <summary>How far the truck can drive before the deadline.</summary>
    readonly float longestRoute = MinSpeed * ((mission.Data?.secondsToComplete ?? 0) - Reserve);

    /// <summary>
    /// A delivery point is only tried if the straight lines from the start over the pickup to it are shorter than this. It begins as the
    /// longest route, since no route is shorter than those lines, and decreases whenever a route was too long.
    /// </summary>
    float reach;

    static TileDataRequester Requester => TileDataRequester.Instance;
    PlayerMissionOperations Operations => player.Missions;

    static int AllowedAttempts => ServiceAnswers.Current.AreUseless ? MaxUselessAttempts : MaxAttempts;

    public IEnumerator Run()
    {
        reach = longestRoute;
        for (var attempt = 0; attempt < AllowedAttempts; attempt++)
        {
            yield return Complete();
            if (!ChangeWhatWasRefused())
                yield break;
        }
    }

    /// <summary>Returns false if the job is complete, or if no change can help.</summary>
    bool ChangeWhatWasRefused()
    {
        switch (refusal)
        {
            case Refusal.None:
            case Refusal.NoAnswer: // Further requests would only wait in vain as well. The next validation goes on with the same points.
            case Refusal.NoStreetAtStart:
                return false;
            case Refusal.NoStreetNearEnough when mission.Data is { } definition:
                Operations.Mission_Initialize(mission, definition); // chooses another delivery tile
                reach = longestRoute;
                break;
            case Refusal.RouteTooLong:
                reach = StraightLength(mission.pointOfInteresetCoordinate_destinationPoint);
                break;
        }
        ForgetPoints();
        return true;
    }

    void ForgetPoints()
    {
        mission.pointOfInterest_spawnTileValidated =
            mission.pointOfInterest_pickupTileValidated = mission.pointOfInterest_destinationTileValidated = false;
        mission.spawnToPickupRouteValidated = mission.pickupToDestinationRouteValidated = false;
    }

    /// <summary>Finds what the job lacks, until something is refused.</summary>
    IEnumerator Complete()
    {
        Func<IEnumerator>[] steps = [FindStart, FindPickup, FindDelivery, FindFirstRoute, FindSecondRoute, CheckGroundAtStart];
        foreach (var step in steps)
        {
            refusal = Refusal.None;
            yield return step();
            if (ServiceAnswers.Current.IsOneMissing)
                refusal = Refusal.NoAnswer;
            if (refusal != Refusal.None)
                yield break;
        }
    }

    // ---- points ----

    IEnumerator FindStart() => mission.pointOfInterest_spawnTileValidated
        ? Nothing()
        : FindPoint(mission.spawnTile, ePointOfInterest.SpawnTile, static _ => true, Refusal.NoStreetAtStart);

    IEnumerator FindPickup() => mission.warehouse_pickupTileValidated
        ? Nothing()
        : FindPoint(mission.pickupTile, ePointOfInterest.PickupTile, static _ => true, Refusal.NoStreetAtStart);

    IEnumerator FindDelivery() => mission.pointOfInterest_destinationTileValidated
        ? Nothing()
        : FindPoint(
            mission.destinationTile,
            ePointOfInterest.DestinationTile,
            place => StraightLength(place) < reach,
            Refusal.NoStreetNearEnough);

    static IEnumerator Nothing()
    {
        yield break;
    }

    float StraightLength(Vector2d delivery) => RouteTiles.Length(
        [mission.pointOfInteresetCoordinate_spawnPoint, mission.pointOfInteresetCoordinate_pickupPoint, delivery]);

    IEnumerator FindPoint(GameTileID tile, ePointOfInterest role, Predicate<Vector2d> isSuitable, Refusal refusalIfNone)
    {
        if (!placesOnTiles.ContainsKey(tile))
            yield return LoadPlaces(tile);
        if (placesOnTiles[tile].FindAll(isSuitable) is { Count: > 0 } places)
            mission.SetPoint(role, ZVUtils.RandomElement(places));
        else
            refusal = refusalIfNone;
    }

    IEnumerator LoadPlaces(GameTileID tile)
    {
        placesOnTiles[tile] = []; // A tile that can't be loaded has no streets either.
        yield return WithTile(tile, () =>
        {
            placesOnTiles[tile] = MissionRoutes.PlacesOnTile(tile);
            ServiceAnswers.Current.NoteStreets(placesOnTiles[tile].Count > 0);
        });
    }

    /// <summary>
    /// Checks that there is ground under the truck at the start of the route, and not water. The start may lie beside the street. This
    /// comes last, as it takes longest.
    /// </summary>
    IEnumerator CheckGroundAtStart()
    {
        var start = mission.spawnToPickupRoute![0];
        var tile = RouteTiles.TileAt(start);
        var hasGround = false;
        var check = TileRoutineData.SpawnGroundCheckData;
        check.coordinate = start;
        check.hasCoordinate = true;
        yield return WithTile(
            tile,
            () =>
                hasGround = TileData.Instance.GetTileData(tile.GetIdentifier())!
                    .tileQualityManager.CheckQuality(eTileQuality.HasGroundAtSpawnPoint));
        check.hasCoordinate = false;
        mission.spawnToPickupRouteValidated = hasGround;
        if (!hasGround)
            refusal = Refusal.NoRoute;
    }

    /// <summary>Loads a tile, runs the action, and removes the tile again. If the tile can't be loaded, the action isn't run.</summary>
    IEnumerator WithTile(GameTileID tile, Action look)
    {
        // A drive needs the same tiles with all their objects. It still uses them while
        // the screen fades at its end, when its scene isn't the current one any more.
        while (Helpers.IsCurrentScene(GameScene.Vaduv) || MissionVisualizationManager.instance is not null)
            yield return null;
        var isOver = false;
        if (!Requester.RequestTile(tile, eTileRoutine.PointOfInterestEstimation, _ => isOver = true, _ => isOver = true))
            yield break;
        player.playerCacheData.missionValidationHoldsTile = true;
        try
        {
            while (!isOver)
                yield return null;
            if (!TileData.Instance.HasTile(tile))
                yield break;
            look();
            TileData.Instance.RemoveTileData(tile.GetIdentifier());
        }
        finally
        {
            player.playerCacheData.missionValidationHoldsTile = false;
        }
    }

    // ---- routes ----

    IEnumerator FindFirstRoute() => FindRoute(
        mission.pointOfInteresetCoordinate_spawnPoint,
        mission.pointOfInteresetCoordinate_pickupPoint,
        metresBefore: 0,
        (success, route) =>
        {
            Operations.Mission_ValidateSpawnToPickupRoute(mission, success, route);
            return mission.spawnToPickupRouteValidated;
        });

    IEnumerator FindSecondRoute() => FindRoute(
        mission.pointOfInteresetCoordinate_pickupPoint,
        mission.pointOfInteresetCoordinate_destinationPoint,
        RouteTiles.Length(mission.spawnToPickupRoute!),
        (success, route) =>
        {
            Operations.Mission_ValidatePickupToDestinationRoute(mission, success, route);
            if (mission.pickupToDestinationRouteValidated)
                Operations.Mission_PostProcessMissionValidation(mission);
            return mission.pickupToDestinationRouteValidated;
        });

    /// <summary>
    /// Requests a route. One that is too long for the deadline isn't examined, because listing the tiles along a route round the world
    /// would take minutes.
    /// </summary>
    /// <param name="metresBefore">Length of the route to the start of this one.</param>
    /// <param name="validate">Stores the route in the job, and returns whether it can be driven.</param>
    IEnumerator FindRoute(Vector2d from, Vector2d to, float metresBefore, Func<bool, Vector2d[], bool> validate) =>
        ServerCalls.FetchRouteRoutine(from, to, (success, route) =>
        {
            var isTooLong = metresBefore + RouteTiles.Length(route) > longestRoute;
            if (!validate(success && !isTooLong, route))
                refusal = isTooLong ? Refusal.RouteTooLong : Refusal.NoRoute;
        });
}
