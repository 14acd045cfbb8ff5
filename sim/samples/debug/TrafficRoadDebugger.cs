using System.Collections;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples.Debug;

public enum CarModelType
{
    /// <summary>All lanes use the same car model.</summary>
    Shared = 0,
    LaneUnique = 1,
}

/// <summary>
/// Spawns test cars on chosen lanes whenever it is asked to, so that a situation in the traffic can be watched. The debugger is baked
/// together with the roads. Requests are ignored until its entity is loaded and the traffic runs. Two debuggers must be at least a metre
/// apart, because a debugger is identified by its position.
/// </summary>
public class TrafficRoadDebugger : SceneComponent
{
    /// <summary>Seconds for which changes of the lanes are collected before they are applied.</summary>
    const float RefreshDelay = 0.1f;

    /// <summary>The available car models.</summary>
    public VehicleDataCollection? vehicleDataCollection;

    /// <summary>Whether cars are spawned as soon as the traffic runs.</summary>
    public bool spawnOnPlay;

    /// <summary>Whether the debugger's earlier cars are removed before new ones are spawned.</summary>
    public bool autoClearOnSpawn;
    public CarModelType carModelType;

    /// <summary>Index of the car model for all lanes, unless each lane has its own.</summary>
    public int spawnCarModel;

    /// <summary>Whether test cars stay on their lanes.</summary>
    public bool disableLaneChanging = true;

    /// <summary>Whether lanes that are added from now on are highlighted.</summary>
    public bool highlightPathAfterAdd = true;

    /// <summary>Tells the user what the test cars demonstrate.</summary>
    public string description = "";

    TrafficRoadSpawnDebuggerSystem trafficRoadSpawnDebuggerSystem = null!;
    Entity debuggerEntity;

    /// <summary>A copy of the lanes that the debugger's entity has.</summary>
    readonly List<DebugRoadLaneElement> laneArray = [];
    bool spawned, updating;

    public List<TrafficSpawnTestInfo> TrafficSpawnTestInfos { get; } = [];

    /// <summary>Replaces <see cref="spawnCarModel"/> while the game runs.</summary>
    public int RuntimeCarModel { get; set; }

    /// <summary>Whether the debugger's entity is loaded. Requests are ignored before.</summary>
    public bool IsInitialized => EntityManager.Has<TrafficRoadDebuggerInfo>(debuggerEntity);

    EntityManager EntityManager => trafficRoadSpawnDebuggerSystem.Entities;

    /// <summary>Spawns the cars of the debugger whose position has this hash.</summary>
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

    /// <summary>The debugger's entity is loaded and unloaded together with its road, so it is looked up repeatedly.</summary>
    protected override void EachFrame()
    {
        if (IsInitialized || !TrafficSpawnerSystem.IsInitialized)
            return;
        var loaded = trafficRoadSpawnDebuggerSystem.GetDebugger(TrafficRoadSpawnDebuggerSystem.GetHash(this));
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

    /// <summary>Null while the debugger's entity isn't loaded.</summary>
    public DynamicBuffer<SpawnedCarDataElement>? GetSpawnedCars() =>
        IsInitialized ? trafficRoadSpawnDebuggerSystem.GetSpawnedCars(debuggerEntity) : null;

    public void Clear()
    {
        if (IsInitialized)
            trafficRoadSpawnDebuggerSystem.Clear(debuggerEntity);
    }

    /// <summary>
    /// Has to be called after the settings of a lane were changed. A lane that was added while the game runs wasn't baked, and gets no
    /// cars.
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
        for (var i = 0; i < Lanes.Length; i++)
            laneArray[i] = laneArray[i] with { Spawned = Lanes[i].Spawned };
        yield return new WaitSeconds(RefreshDelay);
        updating = false;
        if (IsInitialized)
            UpdateList();
    }

    void UpdateList()
    {
        Lanes.Clear();
        // Only entries with a lane were baked.
        var infos = TrafficSpawnTestInfos.FindAll(info => info.HasLane);
        for (var i = 0; i < Math.Min(infos.Count, laneArray.Count); i++)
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
