/*
 * Keeps lists of points for trees and for lamps and signs, and lends each near point an object
 * from a pool. AddSpawnPoint puts a point in the list, the base class checks some points per
 * frame, ProcessObject takes an object for a near point and ProcessObjectExit gives it back.
 * Initialize has to come before AddSpawnPoint, which reads the configuration. Dispose returns the
 * objects and, with the last spawner of a kind, disposes the pools.
 */
using System.Numerics;

namespace Streethaul.Visual;

/// <summary>A place where an object is shown while the truck is near.</summary>
public class SpawnObject(Vector3 position, SpawnClass spawnClass) : IProximityObject
{
    public Vector3 position = position;
    public Quaternion spawnedRotation = Quaternion.Identity;
    public readonly SpawnClass spawnClass = spawnClass;
    public SceneObject? spawnedObject;

    public bool isOccupied => spawnedObject is not null;
    public Vector3 GetCurrentPosition => position;
    public bool IsInProximity { get; set; }
    public void OffsetPosition(Vector3 offset) => position += offset;
}

public sealed class LandcoverSpawnPoint : SpawnObject
{
    /// <summary>Added to the scale of the template.</summary>
    public readonly Vector3 scale;

    public LandcoverSpawnPoint(Vector3 position, Vector3 lookDirection, Vector3 scale, SpawnClass spawnClass) : base(position, spawnClass)
    {
        spawnedRotation = Rotations.Look(lookDirection);
        this.scale = scale;
    }
}

public sealed class RoadSpawnPoint : SpawnObject
{
    public RoadSpawnPoint(Vector3 position, Vector3 roadDirection, SpawnClass spawnClass) : base(position, spawnClass) =>
        spawnedRotation = Rotations.Look(roadDirection);
}

/// <summary>Base of the spawners. All spawners of one kind share their pools, which are removed with the last spawner.</summary>
public abstract class ObjectSpawner<T>(params SpawnClass[] classes) : ProximityProcessorBehaviour<T>, IDisposable where T : SpawnObject
{
    /// <summary>
    /// Nested in a generic class, so it is a different type for each T, and trees and roadside
    /// objects have separate counts and pools.
    /// </summary>
    sealed class Shared
    {
        public readonly Dictionary<SpawnClass, MyObjectPool> poolLookup = [];
        public int spawnerInstances;
    }

    protected VisualizationConfiguration configuration = null!;
    Transform spawnParent = null!;
    Shared? shared;

    protected SpawnClass[] Classes => classes;

    /// <summary>Objects that are shown become children of the first parent, objects in the pools of the second.</summary>
    public void Initialize(VisualizationConfiguration configuration, Transform tileSpawnParent, Transform defaultSpawnParent)
    {
        this.configuration = configuration;
        spawnParent = tileSpawnParent;
        shared = Host.ServiceOrNew<Shared>();
        // Only the first spawner sees 0 and makes pools, so its configuration and pool parent hold
        // for those that follow.
        if (shared.spawnerInstances++ > 0)
            return;
        foreach (var spawnClass in classes)
            shared.poolLookup[spawnClass] = new(configuration.spawnTemplates.GetValueOrDefault(spawnClass), defaultSpawnParent, 150, 550);
    }

    protected override void Removed() => Dispose();

    public void Dispose()
    {
        if (shared is not { } pools)
            return;
        // ProcessObjectExit returns objects through shared, so this must run before shared is
        // cleared and the pools are disposed. A second Dispose stops at the null check above.
        UnloadAll();
        shared = null;
        if (--pools.spawnerInstances > 0)
            return;
        foreach (var pool in pools.poolLookup.Values)
            pool.Dispose();
        Log.Info($"Last instance of {GetType().Name} disposed. Setting initialized to false.");
    }

    /// <summary>
    /// The index is good until an earlier point is removed: without the point at 3, the one at 5
    /// moves to 4.
    /// </summary>
    protected int Add(T point)
    {
        _objects.Add(point);
        return _objects.Count - 1;
    }

    /// <summary>
    /// Showing is left to ProcessObject, which runs at each check of a near point. So a point is
    /// tried again when its pool gave nothing, or after TurnedOff released its object without
    /// resetting IsInProximity.
    /// </summary>
    protected override void ProcessObjectEnter(T point) { }

    protected override void ProcessObject(T point, float sqrMagnitude)
    {
        if (point.isOccupied || shared?.poolLookup[point.spawnClass].Get() is not { } o)
            return;
        o.Transform.SetParent(spawnParent);
        o.Transform.Place(point.position, point.spawnedRotation);
        if (point is LandcoverSpawnPoint tree)
            o.Transform.LocalScale += tree.scale;
        point.spawnedObject = o;
    }

    protected override void ProcessObjectExit(T point)
    {
        if (point.spawnedObject is { IsDestroyed: false } o)
        {
            if (point is LandcoverSpawnPoint)
                o.Transform.LocalScale = Vector3.One; // the size that was added to it differs from tree to tree
            shared!.poolLookup[point.spawnClass].Release(o);
        }
        point.spawnedObject = null;
    }
}

/// <summary>Shows trees, each with a slightly different rotation and size.</summary>
public sealed class LandcoverObjectSpawner()
    : ObjectSpawner<LandcoverSpawnPoint>(SpawnClass.BirchTree, SpawnClass.BirchTreeBunch, SpawnClass.PineTree, SpawnClass.PineTreeBunch)
{
    /// <summary>
    /// The limit is a square, 250000. With 80 checks per frame, a list of 4000 points takes 50
    /// frames to go round.
    /// </summary>
    protected override int ProcessDistanceSquared => 500 * 500;
    protected override int ObjectsProcessedPerFrame => 80;

    /// <summary>Returns the point's index in the list.</summary>
    public int AddSpawnPoint(Vector3 position, SpawnClass spawnClass)
    {
        var yaw = Helpers.ThreadSafeRandom(-configuration.randomAngle, configuration.randomAngle);
        // One number serves all three axes, so the same amount is added to each: with a range of
        // 0.2, a template of size 1 ends between 0.8 and 1.2.
        var size = Helpers.ThreadSafeRandom(-configuration.randomAdditiveScale, configuration.randomAdditiveScale);
        return Add(new(position, Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(yaw)), new Vector3(size), spawnClass));
    }
}

/// <summary>Shows lamps and signs along a road.</summary>
public sealed class RoadSideObjectSpawner() : ObjectSpawner<RoadSpawnPoint>(SpawnClass.Sidelamp, SpawnClass.RoadSign)
{
    protected override int ProcessDistanceSquared => 300 * 300;
    protected override int ObjectsProcessedPerFrame => 90;

    /// <summary>Returns the point's index in the list.</summary>
    public int AddSpawnPoint(Vector3 position, Vector3 roadDirection)
    {
        // The drawn index also picks the rotation and the class, so both lists in the
        // configuration must follow the order of Classes: 0 is Sidelamp, 1 is RoadSign.
        var kind = Helpers.GetRandomIndex(configuration.road_spawnChances);
        return Add(new(position, Vector3.Transform(roadDirection, Rotations.Yaw(configuration.road_spawnRotations[kind])), Classes[kind]));
    }
}
