using System.Collections;

namespace Streethaul.Shell;

/// <summary>
/// Completes a job so that it can be driven: finds a street for its start, pickup and delivery, and a route from each to the next.
/// If a step fails, the job stays on the list as not validated, and the next validation tries again.
/// </summary>
sealed class MissionValidation(Player player, Mission mission)
{
    /// <summary>
    /// How often the services may be asked about one job, for a tile or for a route. While they have sent only useless answers, fewer
    /// requests are allowed, because a service may not allow many requests, or take long for each answer.
    /// </summary>
    const int MaxRequests = 60, MaxUselessRequests = 6;

    /// <summary>How often other points are chosen. That needs no request as long as they lie on known tiles.</summary>
    const int MaxDraws = 1000;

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
    int requests;

    static TileDataRequester Requester => TileDataRequester.Instance;
    PlayerMissionOperations Operations => player.Missions;

    /// <summary>Whether a service didn't answer a request. Further requests would only wait in vain as well.</summary>
    static bool HasNoAnswer => ServiceAnswers.Current.IsOneMissing;

    bool MayAsk => !HasNoAnswer && requests < (ServiceAnswers.Current.AreUseless ? MaxUselessRequests : MaxRequests);

    /// <summary>Whether the points can be reached before the deadline in a straight line. No route is shorter than that.</summary>
    bool MayFitDeadline => FitsDeadlineWith(RouteTiles.Length(
        [
            mission.pointOfInteresetCoordinate_spawnPoint,
            mission.pointOfInteresetCoordinate_pickupPoint,
            mission.pointOfInteresetCoordinate_destinationPoint
        ]));

    bool FitsDeadlineWith(float metres) => metres <= MinSpeed * (mission.Data?.secondsToComplete - Reserve);

    /// <summary>
    /// Chooses other points until the job can be driven, because the first ones may have no route that is short enough, or no room for a
    /// truck.
    /// </summary>
    public IEnumerator Run()
    {
        for (var draws = 0; draws < MaxDraws && MayAsk; draws++)
        {
            yield return FindPoints();
            if (mission.IsPOIsValidated && MayFitDeadline)
                yield return FindRoutes();
            // If a service doesn't answer, the next validation goes on with the same points.
            if (mission.IsValidated || HasNoAnswer || HasNoStreetAtStart)
                yield break;
            ForgetPoints();
        }
    }

    void ForgetPoints()
    {
        mission.pointOfInterest_spawnTileValidated =
            mission.pointOfInterest_pickupTileValidated = mission.pointOfInterest_destinationTileValidated = false;
        mission.spawnToPickupRouteValidated = mission.pickupToDestinationRouteValidated = false;
    }

    IEnumerator FindRoutes()
    {
        yield return Route(
            mission.pointOfInteresetCoordinate_spawnPoint,
            mission.pointOfInteresetCoordinate_pickupPoint,
            metresBefore: 0,
            Operations.Mission_ValidateSpawnToPickupRoute);
        if (!mission.spawnToPickupRouteValidated)
            yield break;

        yield return Route(
            mission.pointOfInteresetCoordinate_pickupPoint,
            mission.pointOfInteresetCoordinate_destinationPoint,
            RouteTiles.Length(mission.spawnToPickupRoute!),
            Operations.Mission_ValidatePickupToDestinationRoute);
        if (mission.pickupToDestinationRouteValidated)
            Operations.Mission_PostProcessMissionValidation(mission);

        // This check comes last, as it takes longest and most routes are too long for the deadline anyway.
        if (mission.IsValidated)
            yield return CheckGroundAtStart();
    }

    IEnumerator FindPoints()
    {
        if (!mission.pointOfInterest_spawnTileValidated)
            yield return FindPoint(mission.spawnTile, ePointOfInterest.SpawnTile);
        if (!mission.warehouse_pickupTileValidated)
            yield return FindPoint(mission.pickupTile, ePointOfInterest.PickupTile);
        if (HasNoStreet(mission.destinationTile) && mission.Data is { } definition)
            Operations.Mission_Initialize(mission, definition); // chooses another tile, as this one may lie outside the map
        if (!mission.pointOfInterest_destinationTileValidated)
            yield return FindPoint(mission.destinationTile, ePointOfInterest.DestinationTile);
    }

    bool HasNoStreetAtStart => HasNoStreet(mission.spawnTile) || HasNoStreet(mission.pickupTile);
    bool HasNoStreet(GameTileID tile) => placesOnTiles.TryGetValue(tile, out var places) && places.Count == 0;

    IEnumerator FindPoint(GameTileID tile, ePointOfInterest role)
    {
        if (!placesOnTiles.TryGetValue(tile, out var places))
        {
            yield return WithTile(tile, () =>
            {
                Operations.Mission_ValidatePointOfInterestOnTile(mission, tile, role);
                placesOnTiles[tile] = MissionRoutes.PlacesOnTile(tile);
                ServiceAnswers.Current.NoteStreets(placesOnTiles[tile].Count > 0);
            });
            placesOnTiles.TryAdd(tile, []); // A tile that can't be loaded has no streets either.
        }
        else if (places.Count > 0)
            mission.SetPoint(role, ZVUtils.RandomElement(places));
    }

    /// <summary>
    /// Checks that there is ground under the truck at the start of the route, and not water. The start may lie beside the street.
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
    }

    /// <summary>Loads a tile, runs the action, and removes the tile again. If the tile can't be loaded, the action isn't run.</summary>
    IEnumerator WithTile(GameTileID tile, Action look)
    {
        // A drive needs the same tiles with all their objects. It still uses them while
        // the screen fades at its end, when its scene isn't the current one any more.
        while (Helpers.IsCurrentScene(GameScene.Vaduv) || MissionVisualizationManager.instance is not null)
            yield return null;
        if (HasNoAnswer)
            yield break;
        var isOver = false;
        requests++;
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

    /// <summary>
    /// Requests a route. A route that is too long for the deadline counts as none,
    /// because listing the tiles along a route round the world would take minutes.
    /// </summary>
    /// <param name="metresBefore">Length of the route to the start of this one.</param>
    IEnumerator Route(Vector2d from, Vector2d to, float metresBefore, Action<Mission, bool, Vector2d[]> validate)
    {
        requests++;
        return ServerCalls.FetchRouteRoutine(
            from,
            to,
            (success, route) => validate(mission, success && FitsDeadlineWith(metresBefore + RouteTiles.Length(route)), route));
    }
}
