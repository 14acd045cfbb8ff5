using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples.Debug;

/// <summary>
/// Spawns test cars on the lanes of debuggers, keeps a list of them, and removes them on request. A debugger is identified by the hash of
/// its position.
/// </summary>
[CreatedOnRequest]
[RunsIn<InitGroup>]
public sealed class TrafficRoadSpawnDebuggerSystem : BeginInitSystemBase
{
    const float HashCellSize = 0.25f; // metres

    readonly Dictionary<int, Entity> hashContainer = [];

    /// <summary>For each debugger, the lanes whose cars were created, but not yet passed to the debugger by <see cref="AddCar"/>.</summary>
    readonly Dictionary<Entity, Queue<int>> currentIndexes = [];
    TrafficSpawnerSystem trafficSpawnerSystem = null!;
    Query waiting = null!, newCars = null!;
    bool registered;

    protected override void OnCreate()
    {
        base.OnCreate();
        trafficSpawnerSystem = World.GetOrCreate<TrafficSpawnerSystem>();
        newCars = Entities.Query().All<TrafficRoadSegmentInitComponent>();
        RunsOnlyWith(waiting = Entities.Query().All<DynamicBuffer<SpawnCarDelayData>, DynamicBuffer<DebugRoadLaneElement>>());
    }

    // ---- debuggers ----

    public static int GetHash(Vector3 position) => HashMapHelper.GetHashMapPosition(position, HashCellSize);
    public static int GetHash(TrafficRoadDebugger debugger) => GetHash(debugger.Transform.Position);
    public int GetHash(Entity debugger) => GetHash(Entities.Read<LocalTransform>(debugger).Position);

    /// <param name="allowOverwrite">
    /// Whether a debugger may be loaded again. If not, a second debugger at the same position is reported and ignored.
    /// </param>
    public void AddDebugger(Entity debugger, bool allowOverwrite)
    {
        if (!registered)
            World.CreateAndAddSystemManaged<TrafficRoadDebuggerCleanupSystem>();
        registered = true;
        var hash = GetHash(debugger);
        var previous = GetDebugger(hash);
        if (previous != Entity.Null && !allowOverwrite)
            Log.Info(
                $"TrafficRoadSpawnDebuggerSystem. Hash {hash} overwrite found. Prev entity {previous.Index} New entity {debugger.Index}. Make sure the debugger has a unique position");
        else
        {
            currentIndexes.Remove(previous);
            hashContainer[hash] = debugger;
        }
        currentIndexes[debugger] = new Queue<int>();
    }

    public void RemoveDebugger(Entity debugger) => currentIndexes.Remove(debugger);

    /// <summary>Returns Entity.Null if there is no debugger at this position, or if it isn't loaded.</summary>
    public Entity GetDebugger(int hash) =>
        hashContainer.TryGetValue(hash, out var debugger) && Entities.Has<TrafficRoadDebuggerInfo>(debugger) ? debugger : Entity.Null;

    // ---- cars ----

    public void Spawn(int hash)
    {
        var debugger = GetDebugger(hash);
        if (debugger != Entity.Null)
            Spawn(debugger, -1);
        else
            Log.Info($"TrafficRoadSpawnDebuggerSystem. Trying to spawn. Hash {hash} not found");
    }

    /// <param name="carModel">With -1, each lane uses its own model.</param>
    public void Spawn(Entity debugger, int carModel)
    {
        var hash = GetHash(debugger);
        var count = Entities.Buffer<DebugRoadLaneElement>(debugger).Length;
        for (var i = 0; i < count; i++)
        {
            ref var lane = ref Entities.Buffer<DebugRoadLaneElement>(debugger)[i];
            if (lane.SpawnOnce && lane.Spawned)
                continue;
            lane.Spawned = lane.SpawnOnce;
            if (lane.SpawnDelay > 0)
                SpawnLater(debugger, i, lane.SpawnDelay);
            else
                Spawn(debugger, i, lane, hash, carModel);
        }
    }

    void SpawnLater(Entity debugger, int lane, float delay)
    {
        if (!Entities.Has<DynamicBuffer<SpawnCarDelayData>>(debugger))
            Entities.Add<DynamicBuffer<SpawnCarDelayData>>(debugger);
        Entities.Buffer<SpawnCarDelayData>(debugger)
            .Add(new SpawnCarDelayData { Index = lane, SpawnTimestamp = (float)World.Time.ElapsedTime + delay });
    }

    public void Spawn(Entity debugger, int laneIndex, DebugRoadLaneElement lane, int hash, int carModel)
    {
        if (lane.TrafficNodeEntity == Entity.Null || !currentIndexes.TryGetValue(debugger, out var indexes))
            return;
        var car = TrafficSpawnUtils.GetSpawnParams(
            Entities.Singleton<PathGraphSystem.Singleton>(),
            Entities,
            lane.TrafficNodeEntity,
            carModel == -1 ? lane.SpawnCarModel : carModel,
            TrafficCustomInitType.RoadSegmentDebug,
            lane.LocalPathIndex,
            lane.NormalizedPathPosition);
        car.customInitIndex = hash;
        var before = newCars.Count;
        trafficSpawnerSystem.Spawn(car, initialSpawn: true);
        // If no car was created, its lane must not stay in the queue. The next car would get the settings of this lane.
        if (newCars.Count > before)
            indexes.Enqueue(laneIndex);
    }

    /// <summary>Creates the cars whose delay has passed.</summary>
    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var debugger in waiting.ToArray())
        {
            var delays = Entities.Buffer<SpawnCarDelayData>(debugger);
            for (var i = 0; i < delays.Length;)
            {
                var due = now >= delays[i].SpawnTimestamp;
                var lane = delays[i].Index;
                if (!due)
                {
                    i++;
                    continue;
                }
                delays.RemoveAt(i);
                if (FindLane(debugger, lane) is { } found)
                    Spawn(debugger, lane, found, GetHash(debugger), -1);
            }
            if (delays.Length == 0)
                GetCommandBuffer().Remove<DynamicBuffer<SpawnCarDelayData>>(debugger);
        }
    }

    public DynamicBuffer<SpawnedCarDataElement> GetSpawnedCars(Entity debugger) => Entities.Buffer<SpawnedCarDataElement>(debugger);

    /// <summary>Adds a new test car to its debugger's list, and applies the settings of its lane.</summary>
    public void AddCar(EntityCommandBuffer commands, Entity car, int hash)
    {
        var debugger = GetDebugger(hash);
        if (debugger == Entity.Null)
        {
            Log.Info($"TrafficRoadSpawnDebuggerSystem. Hash {hash} not found");
            return;
        }
        GetSpawnedCars(debugger).Add(new SpawnedCarDataElement(car));
        if (Entities.Read<TrafficRoadDebuggerInfo>(debugger).DisableLaneChanging && Entities.Has<TrafficChangeLaneComponent>(car))
            commands.Remove<TrafficChangeLaneComponent>(car);
        if (!currentIndexes.TryGetValue(debugger, out var indexes) || !indexes.TryDequeue(out var lane))
        {
            Log.Info($"TrafficRoadSpawnDebuggerSystem. Trying to dequeue debugger entity {debugger.Index} hash {hash}, but its empty.");
            return;
        }
        commands.SetEnabled<TrafficNextTrafficNodeRequestTag>(car, true);
        if (FindLane(debugger, lane) is { IdleCar: true })
            StopCar(commands, car);
    }

    /// <summary>Null if the lane was taken off the debugger's list while its car was waiting.</summary>
    DebugRoadLaneElement? FindLane(Entity debugger, int lane)
    {
        var lanes = Entities.Buffer<DebugRoadLaneElement>(debugger);
        return lane < lanes.Length ? lanes[lane] : null;
    }

    void StopCar(EntityCommandBuffer commands, Entity car)
    {
        var state = Entities.Read<TrafficStateComponent>(car);
        state.TrafficIdleState |= TrafficIdleState.UserCreated;
        commands.SetEnabled<TrafficIdleTag>(car, true);
        commands.Set(car, state);
    }

    /// <summary>Removes the debugger's cars, and cancels those that wait for their delay.</summary>
    public void Clear(Entity debugger)
    {
        var cars = GetSpawnedCars(debugger);
        foreach (var spawned in cars)
            if (Entities.Has<PoolableTag>(spawned.CarEntity))
                Entities.SetEnabled<PooledEventTag>(spawned.CarEntity, true);
        cars.Clear();
        if (Entities.Has<DynamicBuffer<SpawnCarDelayData>>(debugger))
            Entities.Buffer<SpawnCarDelayData>(debugger).Clear();
    }

    protected override void OnDestroy()
    {
        hashContainer.Clear();
        currentIndexes.Clear();
        base.OnDestroy();
    }
}
