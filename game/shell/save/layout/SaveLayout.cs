namespace Streethaul.Shell;

/// <summary>
/// The format of the save file: for every saved type, its fields with their names, in the order in which they are written.
/// Names must never change, not even misspelt ones, because existing files contain them.
/// </summary>
static class SaveLayout
{
    static readonly ValueForm<int> Int = new ScalarForm<int>(i => i, d => d.AsInt);
    static readonly ValueForm<ulong> UInt64 = new ScalarForm<ulong>(u => u, d => d.AsUInt64);
    internal static readonly ValueForm<float> Float = new ScalarForm<float>(f => f, d => d.AsFloat32);
    static readonly ValueForm<double> Double = new ScalarForm<double>(f => f, d => d.AsFloat64);
    static readonly ValueForm<bool> Bool = new ScalarForm<bool>(b => b, d => (bool)d);
    static readonly ValueForm<string> Text = new ScalarForm<string>(t => t, d => d.AsString);

    static ValueForm<T> Number<T>() where T : struct, Enum =>
        new ScalarForm<T>(e => Convert.ToInt32(e), d => (T)Enum.ToObject(typeof(T), d.AsInt));

    static ValueForm<List<T>> ListOf<T>(ValueForm<T> element) => new ListForm<T>(element, () => default!);

    // ---- small values ----

    static readonly ValueForm<GameTileID> TileId = new RecordForm<GameTileID>
    {
        { "z", Int, (ref t) => ref t.z }, { "x", Int, (ref t) => ref t.x }, { "y", Int, (ref t) => ref t.y },
    };

    static readonly ValueForm<Vector2d> Coordinate = new RecordForm<Vector2d>
    {
        { "x", Double, (ref v) => ref v.x }, { "y", Double, (ref v) => ref v.y },
    };

    static readonly ValueForm<Color> Colour = new ColorForm();

    static readonly ValueForm<Timer> Countdown = new RecordForm<Timer>(() => new Timer())
    {
        { "StartingValue", Float, (ref t) => ref t.StartingValue },
        { "Value", Float, (ref t) => ref t.Value },
        { "State", Number<eTimerState>(), (ref t) => ref t.State },
    };

    // ---- trucks ----

    static readonly ValueForm<TruckPart> Part = new RecordForm<TruckPart>(() => new TruckPart())
    {
        { "id", Int, (ref p) => ref p.id },
        { "truckPartVariables", ListOf(Float), (ref p) => ref p.truckPartVariables },
    };

    /// <summary>Saved without entries: no screen changes parts yet, and existing files have none.</summary>
    static readonly ValueForm<Dictionary<eTruckPart, int>> EquippedParts = new RecordForm<Dictionary<eTruckPart, int>>(() => []);

    static readonly ValueForm<Vaduv> Truck = new RecordForm<Vaduv>(() => new Vaduv())
    {
        { "id", Int, (ref t) => ref t.id },
        { "wear", Float, (ref t) => ref t.wear },
        { "currentEquippedPaint", Number<eTruckPaint>(), (ref t) => ref t.currentEquippedPaint },
        { "color", Colour, (ref t) => ref t.color },
        { "metallic", Float, (ref t) => ref t.metallic },
        { "smoothness", Float, (ref t) => ref t.smoothness },
        { "truckVariables", ListOf(Float), (ref t) => ref t.truckVariables },
        { "equippedParts", EquippedParts, (ref t) => ref t.equippedParts },
    };

    // ---- jobs ----

    static readonly ValueForm<Vector2d[]> Route = new ArrayForm<Vector2d>(Coordinate);
    static readonly ValueForm<GameTileID[]> TileIds = new ArrayForm<GameTileID>(TileId);

    static readonly ValueForm<Mission> Job = new RecordForm<Mission>(() => new Mission())
    {
        { "warehouse_pickupTileValidated", Bool, (ref m) => ref m.warehouse_pickupTileValidated },
        { "warehouse_destinationTileValidated", Bool, (ref m) => ref m.warehouse_destinationTileValidated },
        { "pointOfInterest_spawnTileValidated", Bool, (ref m) => ref m.pointOfInterest_spawnTileValidated },
        { "pointOfInterest_pickupTileValidated", Bool, (ref m) => ref m.pointOfInterest_pickupTileValidated },
        { "pointOfInterest_destinationTileValidated", Bool, (ref m) => ref m.pointOfInterest_destinationTileValidated },
        { "spawnToPickupRouteValidated", Bool, (ref m) => ref m.spawnToPickupRouteValidated },
        { "pickupToDestinationRouteValidated", Bool, (ref m) => ref m.pickupToDestinationRouteValidated },
        { "pointOfInteresetCoordinate_spawnPoint", Coordinate, (ref m) => ref m.pointOfInteresetCoordinate_spawnPoint },
        { "pointOfInteresetCoordinate_pickupPoint", Coordinate, (ref m) => ref m.pointOfInteresetCoordinate_pickupPoint },
        { "pointOfInteresetCoordinate_destinationPoint", Coordinate, (ref m) => ref m.pointOfInteresetCoordinate_destinationPoint },
        { "spawnToPickupRoute", Route, (ref m) => ref m.spawnToPickupRoute! },
        { "pickupToDestinationRoute", Route, (ref m) => ref m.pickupToDestinationRoute! },
        { "missionRouteBoundary", Route, (ref m) => ref m.missionRouteBoundary! },
        { "spawnToPickupRouteTileIDs", TileIds, (ref m) => ref m.spawnToPickupRouteTileIDs! },
        { "pickupToDestinationRouteTileIDs", TileIds, (ref m) => ref m.pickupToDestinationRouteTileIDs! },
        { "routeBoundaryTileIDs", TileIds, (ref m) => ref m.routeBoundaryTileIDs! },
        { "allRouteTileIDs", TileIds, (ref m) => ref m.allRouteTileIDs! },
        { "Id", Int, (ref m) => ref m.Id },
        { "totalDistance", Float, (ref m) => ref m.totalDistance },
        { "estimatedDuration", Float, (ref m) => ref m.estimatedDuration },
        { "spawnTile", TileId, (ref m) => ref m.spawnTile },
        { "pickupTile", TileId, (ref m) => ref m.pickupTile },
        { "destinationTile", TileId, (ref m) => ref m.destinationTile },
        { "tilesTraversed", ListOf(Text), (ref m) => ref m.tilesTraversed },
        { "isCompleted", Bool, (ref m) => ref m.isCompleted },
        { "lastTerminationTrigger", Number<eMissionTerminationTrigger>(), (ref m) => ref m.lastTerminationTrigger },
        // Needed after a restart: a job that was delivered but not paid when the game ended is paid then.
        { "cashRewardPenalty", Int, (ref m) => ref (m.stats ??= new MissionStats()).cashRewardPenalty },
    };

    // ---- the player ----

    static readonly ValueForm<PlayerCoreData> Core = new RecordForm<PlayerCoreData>(() => new PlayerCoreData())
    {
        { "isInitialized", Bool, (ref d) => ref d.isInitialized },
        { "careerStarted", Bool, (ref d) => ref d.careerStarted },
        { "qualityMessageSeen", Bool, (ref d) => ref d.qualityMessageSeen },
        { "testingIntroSeen", Bool, (ref d) => ref d.testingIntroSeen },
        { "lastSuspensionTime", Text, (ref d) => ref d.lastSuspensionTime! },
        { "qualityLevel", Int, (ref d) => ref d.qualityLevel },
    };

    static readonly ValueForm<PlayerResourceData> Resources = new RecordForm<PlayerResourceData>(() => new PlayerResourceData())
    {
        { "resources", ListOf(Int), (ref d) => ref d.resources },
    };

    static readonly ValueForm<PlayerTruckData> Trucks = new RecordForm<PlayerTruckData>(() => new PlayerTruckData())
    {
        { "currentTruckIndex", Int, (ref d) => ref d.currentTruckIndex },
        { "ownedTrucks", ListOf(Truck), (ref d) => ref d.ownedTrucks },
        { "unlockedTruckPaints", ListOf(Number<eTruckPaint>()), (ref d) => ref d.unlockedTruckPaints },
    };

    static readonly ValueForm<PlayerTruckPartData> Parts = new RecordForm<PlayerTruckPartData>(() => new PlayerTruckPartData())
    {
        { "ownedTruckParts", ListOf(Part), (ref d) => ref d.ownedTruckParts },
    };

    static readonly ValueForm<PlayerLevelData> Level = new RecordForm<PlayerLevelData>(() => new PlayerLevelData())
    {
        { "Level", Int, (ref d) => ref d.Level },
        { "XPAmount", Int, (ref d) => ref d.XPAmount },
        { "LevelBeforeRise", Int, (ref d) => ref d.LevelBeforeRise, true },
    };

    static readonly ValueForm<PlayerConditionData> Condition = new RecordForm<PlayerConditionData>(() => new PlayerConditionData())
    {
        { "fatigue", Float, (ref d) => ref d.fatigue },
        { "currentCondition", Number<ePlayerCondition>(), (ref d) => ref d.currentCondition },
    };

    static readonly ValueForm<PlayerStatsData> Stats = new RecordForm<PlayerStatsData>(() => new PlayerStatsData());

    static readonly ValueForm<PlayerMissionData> Missions = new RecordForm<PlayerMissionData>(() => new PlayerMissionData())
    {
        { "activeMissionIndex", Int, (ref d) => ref d.activeMissionIndex },
        { "missionUnderway", Bool, (ref d) => ref d.missionUnderway },
        { "missionUpdatePending", Bool, (ref d) => ref d.missionUpdatePending },
        { "totalNumberOfCompletedMissions", Int, (ref d) => ref d.totalNumberOfCompletedMissions },
        { "totalNumberOfFailedMissions", Int, (ref d) => ref d.totalNumberOfFailedMissions },
        { "totalNumberOfStartedMissions", Int, (ref d) => ref d.totalNumberOfStartedMissions },
        { "refreshTimer", Countdown, (ref d) => ref d.refreshTimer },
        { "locationChangeTimer", Countdown, (ref d) => ref d.locationChangeTimer },
        { "availableMissions", ListOf(Job), (ref d) => ref d.availableMissions },
        { "completedMissions", ListOf(Job), (ref d) => ref d.completedMissions },
        { "unlockedLocations", ListOf(Number<eLocation>()), (ref d) => ref d.unlockedLocations },
        { "currentLocation", Number<eLocation>(), (ref d) => ref d.currentLocation },
        { "startingLatitude", Double, (ref d) => ref d.startingLatitude },
        { "startingLongitude", Double, (ref d) => ref d.startingLongitude },
        { "missionStartingTile", TileId, (ref d) => ref d.missionStartingTile },
    };

    static readonly ValueForm<PlayerTutorialData> Tutorial = new RecordForm<PlayerTutorialData>(() => new PlayerTutorialData())
    {
        { "currentTutorialStep", Number<eTutorialStep>(), (ref d) => ref d.currentTutorialStep },
    };

    static readonly ValueForm<GarageOperation> Operation = new RecordForm<GarageOperation>(() => new GarageOperation())
    {
        { "unlockedState", Bool, (ref o) => ref o.unlockedState },
    };

    static readonly ValueForm<PlayerGarageActionsData> GarageActions =
        new RecordForm<PlayerGarageActionsData>(() => new PlayerGarageActionsData())
        {
            { "garageOperations", ListOf(Operation), (ref d) => ref d.garageOperations },
        };

    static readonly ValueForm<Player> WholePlayer = new RecordForm<Player>(() => new Player())
    {
        { "playerCoreData", Core, (ref p) => ref p.playerCoreData },
        { "resourceData", Resources, (ref p) => ref p.resourceData },
        { "truckData", Trucks, (ref p) => ref p.truckData },
        { "truckPartData", Parts, (ref p) => ref p.truckPartData },
        { "levelData", Level, (ref p) => ref p.levelData },
        { "conditionData", Condition, (ref p) => ref p.conditionData },
        { "statsData", Stats, (ref p) => ref p.statsData! },
        { "missionData", Missions, (ref p) => ref p.missionData },
        { "tutorialData", Tutorial, (ref p) => ref p.tutorialData },
        { "garageActionsData", GarageActions, (ref p) => ref p.garageActionsData },
    };

    static readonly Dictionary<Type, object> forms = new object[]
    {
        Int, UInt64, Float, Double, Bool, Text, TileId, Coordinate, Colour, Countdown, Part, EquippedParts, Truck, Route, TileIds, Job,
        Core, Resources, Trucks, Parts, Level, Condition, Stats, Missions, Tutorial, Operation, GarageActions, WholePlayer,
        Number<eTruckPaint>(), Number<ePlayerCondition>(), Number<eTimerState>(), Number<eLocation>(), Number<eMissionTerminationTrigger>(),
        Number<eTutorialStep>(), ListOf(Int), ListOf(Float), ListOf(Text), ListOf(Number<eTruckPaint>()), ListOf(Number<eLocation>()),
        ListOf(Truck), ListOf(Part), ListOf(Job), ListOf(Operation),
    }.ToDictionary(form => form.GetType().BaseType!.GetGenericArguments()[0]);

    public static ValueForm<T> Of<T>() => forms.TryGetValue(typeof(T), out var form)
        ? (ValueForm<T>)form
        : throw new NotSupportedException($"The save file has no form for {typeof(T).Name}.");
}
