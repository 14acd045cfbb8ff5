using System.Collections;

namespace Streethaul.Shell;

/// <summary>
/// Makes one job playable: finds a street for its start, pickup and delivery, and a way from each to the next. A step that
/// fails leaves the job on the list without its mark; the next run tries again.
/// </summary>
sealed class MissionValidation(Player player, Mission mission)
{
    const int MostDestinations = 8, MostTries = 20, MostDraws = 1000;

    /// <summary>Tries while a service has sent nothing that can be used. It may want fewer, or take long for each answer.</summary>
    const int MostTriesInVain = 3;

    /// <summary>
    /// World metres a second, 12 km/h: a deadline must leave room for a beginner and
    /// for a wrong turn. With lights and queues a calm driver makes 13 to 17.
    /// </summary>
    const float SlowestPace = 3.4f;

    /// <summary>
    /// PERF: the places on the tiles that this job has looked at. Each new look
    /// would take a fifth of a second, and many draws may be needed.
    /// </summary>
    readonly Dictionary<GameTileID, List<Vector2d>> placesOnTiles = [];

    static TileDataRequester Requester => TileDataRequester.Instance;
    PlayerMissionOperations Operations => player.Missions;

    /// <summary>A question got no answer. Others would wait as long in vain.</summary>
    static bool IsCutOff => ServiceAnswers.Current.IsOneMissing;

    /// <summary>No way is shorter than the straight line.</summary>
    bool MayFitDeadline => FitsDeadlineWith(RouteTiles.Length(
        [
            mission.pointOfInteresetCoordinate_spawnPoint,
            mission.pointOfInteresetCoordinate_pickupPoint,
            mission.pointOfInteresetCoordinate_destinationPoint
        ]));

    bool FitsDeadlineWith(float metres) => metres <= SlowestPace * mission.Data?.secondsToComplete;

    /// <summary>A street that no way leads to in time, or that has no room for a truck, is only bad luck: others are drawn.</summary>
    public IEnumerator Run()
    {
        for (var tries = 1; ; tries++)
        {
            yield return FindEverything();
            if (mission.IsValidated || !mission.IsPOIsValidated || IsCutOff)
                yield break;
            ForgetPoints();
            mission.spawnToPickupRouteValidated = mission.pickupToDestinationRouteValidated = false;
            if (tries == MostTries || tries >= MostTriesInVain && ServiceAnswers.Current.AreUseless)
                yield break;
        }
    }

    void ForgetPoints() =>
        mission.pointOfInterest_spawnTileValidated =
            mission.pointOfInterest_pickupTileValidated = mission.pointOfInterest_destinationTileValidated = false;

    IEnumerator FindEverything()
    {
        yield return FindPoints();
        for (var draws = 1; draws < MostDraws && mission.IsPOIsValidated && !MayFitDeadline; draws++)
        {
            ForgetPoints();
            yield return FindPoints();
        }
        if (!mission.IsPOIsValidated || !MayFitDeadline)
            yield break;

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

        // Comes last because it takes longest: most ways are too long for the deadline.
        if (mission.IsValidated)
            yield return CheckGroundAtStart();
    }

    IEnumerator FindPoints()
    {
        if (!mission.pointOfInterest_spawnTileValidated)
            yield return FindPoint(mission.spawnTile, ePointOfInterest.SpawnTile);
        if (!mission.warehouse_pickupTileValidated)
            yield return FindPoint(mission.pickupTile, ePointOfInterest.PickupTile);
        yield return FindDestination();
    }

    /// <summary>The direction is a draw, and the map has an end: a tile without a street is drawn again.</summary>
    IEnumerator FindDestination()
    {
        for (var i = 0; i < MostDestinations && !mission.pointOfInterest_destinationTileValidated; i++)
        {
            if (i > 0 && mission.Data is { } definition)
                Operations.Mission_Initialize(mission, definition);
            yield return FindPoint(mission.destinationTile, ePointOfInterest.DestinationTile);
        }
    }

    IEnumerator FindPoint(GameTileID tile, ePointOfInterest role)
    {
        if (!placesOnTiles.TryGetValue(tile, out var places))
        {
            yield return WithTile(tile, () =>
            {
                Operations.Mission_ValidatePointOfInterestOnTile(mission, tile, role);
                placesOnTiles[tile] = MissionRoutes.PlacesOnTile(tile);
            });
        }
        else if (places.Count > 0)
            mission.SetPoint(role, ZVUtils.RandomElement(places));
    }

    /// <summary>The route may begin beside the asphalt that the truck needs under its wheels.</summary>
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

    /// <summary>Looks at a tile and puts it away again. One that can't be had now counts as a tile without anything.</summary>
    IEnumerator WithTile(GameTileID tile, Action look)
    {
        // A drive needs the same tiles with everything on them. It keeps them while
        // the screen fades, when its scene is no longer the current one.
        while (Helpers.IsCurrentScene(GameScene.Vaduv) || MissionVisualizationManager.instance is not null)
            yield return null;
        if (IsCutOff)
            yield break;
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

    /// <summary>
    /// One that is too long for the deadline counts as none: listing the tiles along a way round the world would take minutes.
    /// </summary>
    /// <param name="metresBefore">Of the way that leads there.</param>
    IEnumerator Route(Vector2d from, Vector2d to, float metresBefore, Action<Mission, bool, Vector2d[]> validate) =>
        ServerCalls.FetchRouteRoutine(
            from,
            to,
            (success, route) => validate(mission, success && FitsDeadlineWith(metresBefore + RouteTiles.Length(route)), route));
}
