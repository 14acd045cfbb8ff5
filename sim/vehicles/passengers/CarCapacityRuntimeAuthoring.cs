using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Vehicles;

// Seats and doors for vehicles whose entity is created while the game runs. Vehicle and doors need each other's entities, and nobody knows
// which of them registers first. So the first one creates the other's entity, which that one then completes.

public sealed class CarCapacityRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public int maxCapacity = 1;

    /// <summary>Whether a box is drawn above each door while debug lines are on.</summary>
    public bool showEntryPoint;
    public Vector3 EntryPointCubeSize = Vector3.One;
    readonly List<VehicleEntryRuntimeAuthoring?> entryPoints = [];

    public List<VehicleEntryRuntimeAuthoring?> EntryPoints => entryPoints;

    protected override void EachFrame()
    {
        if (showEntryPoint)
            VehicleEntries.Draw(entryPoints, EntryPointCubeSize);
    }

    public void CreateEntry() => CreateEntries(1);

    public void CreateEntries(int placeCount, PedestrianNodeType entryType = PedestrianNodeType.TrafficPublicEntry) =>
        VehicleEntries.Create(this, entryPoints, placeCount, entry =>
        {
            entry.parent = Transform;
            entry.nodeType = entryType;
            entry.Object.Add<HybridEntityRuntimeAuthoring>();
        });

    public ComponentType[] GetComponentSet() =>
        [ComponentType.Of<DynamicBuffer<VehicleEntryElement>>(), ComponentType.Of<CarCapacityComponent>()];

    /// <summary>A random number of seats, at least one, is taken from the start.</summary>
    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        if (entryPoints.Count == 0)
            Log.Error(Object.Name + " Entry points not assigned!");
        var doors = new DynamicBuffer<VehicleEntryElement>();
        foreach (var entry in entryPoints)
            if (entry is { IsDestroyed: false } && entry.Get<HybridEntityRuntimeAuthoring>() is { } door)
                doors.Add(new VehicleEntryElement { EntryPointEntity = door.Entity, RightSide = VehicleEntries.IsOnRight(entry) });
            else
                Log.Error($"{Object.Name} has an entry without an entity!");
        entityManager.Write<DynamicBuffer<VehicleEntryElement>>(entity) = doors;
        entityManager.Write<CarCapacityComponent>(entity) = new CarCapacityComponent
        {
            MaxCapacity = maxCapacity,
            AvailableCapacity = maxCapacity < 1 ? 0 : Host.Random.Next(maxCapacity),
        };
    }
}

public sealed class VehicleEntryRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    /// <summary>The vehicle to which the door belongs.</summary>
    public Transform? parent;
    public PedestrianNodeType nodeType = PedestrianNodeType.TrafficPublicEntry;

    public ComponentType[] GetComponentSet() =>
    [
        ComponentType.Of<VehicleLinkComponent>(), ComponentType.Of<CopyTransformFromSceneObject>(),
        ComponentType.Of<TransformRef>(), ComponentType.Of<NodeSettingsComponent>(),
    ];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        entityManager.Write<VehicleLinkComponent>(entity) = new VehicleLinkComponent
        { LinkedVehicle = parent?.Object.Get<HybridEntityRuntimeAuthoring>()?.Entity ?? Entity.Null };
        entityManager.Write<TransformRef>(entity) = new TransformRef { Value = root.Transform };
        entityManager.Write<NodeSettingsComponent>(entity) = new NodeSettingsComponent
        {
            NodeType = nodeType,
            AllowedGroups = PedestrianGroupComponent.All,
            SumWeight = 1,
        };
    }
}
