using System.Collections;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Gives the player a car of the traffic, which drives by itself. He chooses its way at each
/// node, and its lane where there are several, by buttons that stand on the road.
/// </summary>
public sealed class PlayerSpawnTrafficControlService : SceneComponent, IPlayerSpawnerService
{
    Entity currentCarEntity;
    Query graphQuery = null!;
    NextNodeButtons nextNodes = null!;
    LaneButtons lanes = null!;

    public VehicleDataHolder vehicleDataHolder = null!;
    public TrackingCameraService trackingCameraService = null!;

    /// <summary>Null takes the scene's own.</summary>
    public EntityBindingService? entityBindingService;
    public PlayerActorTracker playerActorTracker = null!;
    public TrafficNodeEntitySelectorService trafficNodeEntitySelectorService = null!;

    /// <summary>Of the car that the player gets.</summary>
    public int carModel;

    /// <summary>The node at which it starts.</summary>
    public EntityWeakRef spawnPoint = new();

    /// <summary>The car has been asked for. Gets what stands for the player.</summary>
    public event Action<SceneObject?> OnPlayerSpawned = static _ => { };

    public VehicleDataCollection? VehicleDataCollection => vehicleDataHolder.VehicleDataCollection;

    EntityWorld World => DefaultWorldHolder.Of(Host);
    EntityManager Entities => World.Entities;
    PathGraphSystem.Singleton Graph => Entities.Read<PathGraphSystem.Singleton>(graphQuery.Single());

    protected override void Wake()
    {
        graphQuery = Entities.Query().All<PathGraphSystem.Singleton>();
        Enabled = false;
    }

    public void Initialize()
    {
        entityBindingService ??= EntityBindingService.Instance!;
        entityBindingService.Subscribe(spawnPoint);
        trafficNodeEntitySelectorService.Initialize();
        World.CreateAndAddSystemManaged<PlayerTrafficControlInitSystem>().Initialize(this);
        World.CreateAndAddSystemManaged<PlayerTrafficNextSwitchTargetNodeSystem>().Initialize(this);
        World.CreateAndAddSystemUnmanaged<PlayerTrafficSwitchTargetNodeSystem>();
        nextNodes = new NextNodeButtons(trafficNodeEntitySelectorService, Entities);
        lanes = new LaneButtons(trafficNodeEntitySelectorService, Entities, changed: SetNextEntities);
        Enabled = true;
    }

    protected override void Removed() => entityBindingService?.Unsubscribe(spawnPoint);

    public IEnumerator Spawn()
    {
        if (spawnPoint.Id == 0)
            Log.Info("PlayerSpawnTrafficControlService. SpawnPoint not assigned.");
        while (!spawnPoint.IsInitialized)
            yield return null;
        trackingCameraService.SetPoint(spawnPoint.GetPosition());
        playerActorTracker.Actor = trackingCameraService.TrackingPoint.Object;
        StartRoutine(PlayerTrafficSpawn());
    }

    /// <summary>The player is there before the traffic is.</summary>
    IEnumerator PlayerTrafficSpawn()
    {
        var spawner = World.GetOrCreate<TrafficSpawnerSystem>();
        while (!TrafficSpawnerSystem.IsInitialized)
            yield return null;
        spawner.Spawn(
            TrafficSpawnUtils.GetSpawnParams(Graph, Entities, spawnPoint.Entity, carModel, TrafficCustomInitType.PlayerControlled),
            initialSpawn: true);
        OnPlayerSpawned(playerActorTracker.Actor);
    }

    /// <summary>The player steers this car from now on.</summary>
    public void BindCar(EntityCommandBuffer commandBuffer, Entity car)
    {
        currentCarEntity = car;
        trackingCameraService.SetEntity(commandBuffer, car);
        trafficNodeEntitySelectorService.ClearAll();
        SetNextEntities();
    }

    /// <summary>The car has taken the way that was chosen.</summary>
    public void UpdateNext() => SetNextEntities();

    protected override void EachFrame()
    {
        if (Entities.Has<TrafficPathComponent>(currentCarEntity))
            lanes.Update(Graph, currentCarEntity);
    }

    void SetNextEntities()
    {
        lanes.Release();
        nextNodes.Show(Graph, currentCarEntity);
    }
}
