using System.Collections;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples.Debug;

public enum CarModelType
{
    /// <summary>All lanes use the debugger's model.</summary>
    Shared = 0,
    LaneUnique = 1,
}

/// <summary>
/// Puts test cars on chosen lanes, again and again, so that one situation can be watched. It is baked together with the roads; until that
/// has become an entity and traffic runs, requests do nothing. Each debugger needs a place of its own, a metre from the others.
/// </summary>
public class TrafficRoadDebugger : SceneComponent
{
    /// <summary>Seconds in which more changes of the list may come.</summary>
    const float RefreshDelay = 0.1f;

    /// <summary>Names the models.</summary>
    public VehicleDataCollection? vehicleDataCollection;

    /// <summary>Sends the first cars as soon as traffic runs.</summary>
    public bool spawnOnPlay;

    /// <summary>Takes the last cars away before new ones come.</summary>
    public bool autoClearOnSpawn;
    public CarModelType carModelType;

    /// <summary>For all lanes, unless each has its own.</summary>
    public int spawnCarModel;

    /// <summary>Keeps test cars on their lanes.</summary>
    public bool disableLaneChanging = true;

    /// <summary>For lanes that are chosen from now on.</summary>
    public bool highlightPathAfterAdd = true;

    /// <summary>What there is to see.</summary>
    public string description = "";

    TrafficRoadSpawnDebuggerSystem trafficRoadSpawnDebuggerSystem = null!;
    Entity debuggerEntity;

    /// <summary>As the entity knows the lanes.</summary>
    readonly List<DebugRoadLaneElement> laneArray = [];
    bool spawned, updating;

    public List<TrafficSpawnTestInfo> TrafficSpawnTestInfos { get; } = [];

    /// <summary>In place of <see cref="spawnCarModel"/> while the game runs.</summary>
    public int RuntimeCarModel { get; set; }

    /// <summary>Requests are heard.</summary>
    public bool IsInitialized => EntityManager.Has<TrafficRoadDebuggerInfo>(debuggerEntity);

    EntityManager EntityManager => trafficRoadSpawnDebuggerSystem.Entities;

    /// <summary>Sends cars for the debugger at a place that has this hash.</summary>
    public static void Spawn(int hash) => SystemOf(DefaultWorldUtils.DefaultWorld).Spawn(hash);

    protected override void Wake() => trafficRoadSpawnDebuggerSystem = SystemOf(DefaultWorldHolder.Of(Host));

    static TrafficRoadSpawnDebuggerSystem SystemOf(EntityWorld world)
    {
        world.CreateAndAddSystemManaged<TrafficRoadDebuggerInitSystem>(ignoreDuplicate: true);
        world.CreateAndAddSystemManaged<TestCarSystem>(ignoreDuplicate: true);
        var system = world.GetOrCreate<TrafficRoadSpawnDebuggerSystem>();
        world.GetOrCreate<InitGroup>().Add(system);
        return system;
    }

    /// <summary>The entity comes with its road, and may go and come again.</summary>
    protected override void EachFrame()
    {
        if (IsInitialized || !TrafficSpawnerSystem.IsInitialized)
            return;
        Entity loaded = trafficRoadSpawnDebuggerSystem.GetDebugger(TrafficRoadSpawnDebuggerSystem.GetHash(this));
        if (loaded == Entity.Null)
            return;
        Init(loaded);
        if (spawnOnPlay && !spawned)
            SpawnInternal();
        spawned = true;
    }

    public void Init(Entity debugger)
    {
        debuggerEntity = debugger;
        laneArray.Clear();
        foreach (var lane in Lanes)
            laneArray.Add(lane);
        if (laneArray.Count > 0)
            RuntimeCarModel = laneArray[0].SpawnCarModel;
    }

    public void Spawn()
    {
        if (!IsInitialized)
            return;
        if (autoClearOnSpawn && GetSpawnedCars()!.Length > 0)
            StartRoutine(SpawnClearRoutine());
        else
            SpawnInternal();
    }

    IEnumerator SpawnClearRoutine()
    {
        Clear();
        yield return FrameEnd.Wait;
        SpawnInternal();
    }

    void SpawnInternal() =>
        trafficRoadSpawnDebuggerSystem.Spawn(debuggerEntity, carModelType == CarModelType.LaneUnique ? -1 : RuntimeCarModel);

    /// <summary>Null as long as requests aren't heard.</summary>
    public DynamicBuffer<SpawnedCarDataElement>? GetSpawnedCars() =>
        IsInitialized ? trafficRoadSpawnDebuggerSystem.GetSpawnedCars(debuggerEntity) : null;

    public void Clear()
    {
        if (IsInitialized)
            trafficRoadSpawnDebuggerSystem.Clear(debuggerEntity);
    }

    /// <summary>
    /// Call it when a chosen lane has got other settings. Lanes that are added while the game runs have no entity, and get no cars.
    /// </summary>
    public void OnListChanged()
    {
        if (!IsInitialized || updating)
            return;
        updating = true;
        StartRoutine(UpdateBuffer());
    }

    DynamicBuffer<DebugRoadLaneElement> Lanes => EntityManager.Buffer<DebugRoadLaneElement>(debuggerEntity);

    IEnumerator UpdateBuffer()
    {
        for (int i = 0; i < Lanes.Length; i++)
            laneArray[i] = laneArray[i] with { Spawned = Lanes[i].Spawned };
        yield return new WaitSeconds(RefreshDelay);
        updating = false;
        if (IsInitialized)
            UpdateList();
    }

    void UpdateList()
    {
        Lanes.Clear();
        // Only these have been baked.
        var infos = TrafficSpawnTestInfos.FindAll(info => info.HasLane);
        for (int i = 0; i < Math.Min(infos.Count, laneArray.Count); i++)
        {
            var info = infos[i];
            laneArray[i] = laneArray[i] with
            {
                IdleCar = info.IdleCar,
                SpawnOnce = info.SpawnOnce,
                NormalizedPathPosition = info.NormalizedPathPosition,
                SpawnDelay = info.SpawnDelay,
                SpawnCarModel = info.CarModel,
                Spawned = laneArray[i].Spawned && info.SpawnOnce,
            };
            Lanes.Add(laneArray[i]);
        }
    }
}
