/*
 * Gives a vehicle seats and doors in the scene and turns both into entity data. The authoring
 * component keeps a list of door objects, which VehicleEntries creates as children of the vehicle.
 * Baking then takes two steps: CarCapacityBaker writes the seat counts, a buffer of doors and a
 * list of door entities, and VehicleLinkBakingSystem later reads that list to give the doors their
 * link back to the vehicle. The door's own baker makes its entity a pedestrian node.
 * CarCapacityRuntimeAuthoring also uses VehicleEntries, so changes there affect both kinds of
 * vehicle.
 */
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Vehicles;

/// <summary>Gives a vehicle seats and doors.</summary>
public sealed class CarCapacityAuthoring : SceneComponent
{
    public int maxCapacity = 1;

    /// <summary>Whether a box is drawn above each door while debug lines are on.</summary>
    public bool showEntryPoint;
    public Vector3 EntryPointCubeSize = Vector3.One;
    /// <summary>
    /// Other code can change this list through EntryPoints, so an element may be null or destroyed.
    /// Drawing and baking both test for that.
    /// </summary>
    readonly List<VehicleEntryAuthoring?> entryPoints = [];

    public int MaxCapacity { get => maxCapacity; set => maxCapacity = value; }
    public List<VehicleEntryAuthoring?> EntryPoints => entryPoints;

    protected override void EachFrame()
    {
        if (showEntryPoint)
            VehicleEntries.Draw(entryPoints, EntryPointCubeSize);
    }

    public void CreateEntry() => CreateEntries(1);

    /// <summary>Creates doors at the vehicle's right side. Move them to their places afterwards.</summary>
    public void CreateEntries(int placeCount, PedestrianNodeType entryType = PedestrianNodeType.TrafficPublicEntry) =>
        VehicleEntries.Create(this, entryPoints, placeCount, entry => entry.EntryType = entryType);
}

/// <summary>A pedestrian node in front of a vehicle's door.</summary>
public sealed class VehicleEntryAuthoring : SceneComponent
{
    public PedestrianNodeType EntryType = PedestrianNodeType.TrafficPublicEntry;
}

static class VehicleEntries
{
    /// <summary>
    /// Relative to the vehicle. The positive X makes IsOnRight true for a new door until it is
    /// moved.
    /// </summary>
    static readonly Vector3 beside = new(2, 0, 0);

    internal static void Create<T>(SceneComponent vehicle, List<T?> entries, int count, Action<T> setUp) where T : SceneComponent, new()
    {
        for (var i = 0; i < count; i++)
        {
            // Numbering continues from the list's length: with two doors listed, the next one is
            // Entry3.
            var door = vehicle.Object.Scene.Create($"Entry{entries.Count + 1}", vehicle.Object);
            door.Transform.LocalPosition = beside;
            entries.Add(door.Add(setUp));
        }
    }

    /// <summary>
    /// The box's centre is raised by half its height, so its bottom face lies at the door's
    /// position.
    /// </summary>
    internal static void Draw(IEnumerable<SceneComponent?> entries, Vector3 size)
    {
        foreach (var entry in entries)
            if (entry is { IsDestroyed: false })
                DebugDraw.Box(new Bounds(entry.Transform.Position + new Vector3(0, size.Y / 2, 0), size), Color.White);
    }

    /// <summary>
    /// The position is relative to the door's parent, so the door must be a direct child of the
    /// vehicle, as Create makes it. An X of exactly 0 counts as left.
    /// </summary>
    internal static bool IsOnRight(SceneComponent entry) => entry.Transform.LocalPosition.X > 0;
}

/// <summary>Lists a vehicle's doors, so that baking can link them to the vehicle.</summary>
[BakingOnly]
public struct VehicleLinkBakingComponent
{
    public Entity[] LinkedEntities;
}

sealed class CarCapacityBaker : Baker<CarCapacityAuthoring>
{
    protected override void Bake(CarCapacityAuthoring authored)
    {
        var vehicle = GetEntity();
        var doors = AddBuffer<VehicleEntryElement>(vehicle);
        // Has a slot for each list element, whereas the buffer gets only usable doors. For the
        // list A, null, C the slots are A, Entity.Null, C and the buffer is A, C, so indexes in
        // the two can differ.
        var entities = new Entity[authored.EntryPoints.Count];
        for (var i = 0; i < entities.Length; i++)
        {
            if (authored.EntryPoints[i] is not { IsDestroyed: false } entry)
            {
                Log.Error(authored.Object.Name + " has null entry!");
                continue;
            }
            entities[i] = GetEntity(entry);
            doors.Add(new VehicleEntryElement { EntryPointEntity = entities[i], RightSide = VehicleEntries.IsOnRight(entry) });
        }
        if (entities.Length == 0)
            Log.Error(authored.Object.Name + " Entry points not assigned!");
        AddComponent(vehicle, new VehicleLinkBakingComponent { LinkedEntities = entities });
        // All seats are free at the start.
        AddComponent(vehicle, new CarCapacityComponent { MaxCapacity = authored.maxCapacity, AvailableCapacity = authored.maxCapacity });
    }
}

sealed class VehicleEntryBaker : Baker<VehicleEntryAuthoring>
{
    protected override void Bake(VehicleEntryAuthoring authored) => AddComponent(GetEntity(), new NodeSettingsComponent
    {
        NodeType = authored.EntryType,
        AllowedGroups = PedestrianGroupComponent.All,
    });
}

/// <summary>Gives each door a reference to its vehicle.</summary>
public sealed class VehicleLinkBakingSystem : BakingSystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query().All<VehicleLinkBakingComponent>().WithTemplates();
        RunsOnlyWith(vehicles);
    }

    protected override void OnUpdate()
    {
        foreach (var vehicle in vehicles.ToArray())
            foreach (var entry in Entities.Read<VehicleLinkBakingComponent>(vehicle).LinkedEntities)
                if (entry != Entity.Null)
                    Entities.Add(entry, new VehicleLinkComponent { LinkedVehicle = vehicle });
    }
}
