using System.Numerics;

namespace Streethaul.Visual;

/// <summary>A place at which something stands while the driver is near.</summary>
public sealed class SpawnObject(Vector3 position, Vector3 lookDirection, SpawnClass spawnClass, Vector3 scale = default) : IProximityObject
{
    public Vector3 position = position;
    public readonly Quaternion spawnedRotation = Rotations.Look(lookDirection);
    public readonly SpawnClass spawnClass = spawnClass;

    /// <summary>Added to the template's own.</summary>
    public readonly Vector3 scale = scale;
    public SceneObject? spawnedObject;

    public Vector3 GetCurrentPosition => position;
    public bool IsInProximity { get; set; }
    public void OffsetPosition(Vector3 offset) => position += offset;
}

/// <summary>Base of the spawners: takes objects from the scene's pools and gives them back.</summary>
public abstract class ObjectSpawner : ProximityProcessorBehaviour<SpawnObject>
{
    public VisualizationPools pools = null!;
    public Transform spawnParent = null!;

    protected int Add(SpawnObject point)
    {
        _objects.Add(point);
        return _objects.Count - 1;
    }

    protected override void ProcessObjectEnter(SpawnObject point) { }

    protected override void ProcessObject(SpawnObject point, float sqrMagnitude)
    {
        if (point.spawnedObject is not null || pools.SpawnClassToPoolLookup[point.spawnClass].Get() is not { } o) return;
        o.Transform.SetParent(spawnParent);
        o.Transform.Place(point.position, point.spawnedRotation);
        o.Transform.LocalScale += point.scale;
        point.spawnedObject = o;
    }

    protected override void ProcessObjectExit(SpawnObject point)
    {
        if (point.spawnedObject is not { } o) return;
        o.Transform.LocalScale = Vector3.One;
        pools.SpawnClassToPoolLookup[point.spawnClass].Release(o);
        point.spawnedObject = null;
    }
}

/// <summary>Trees, each turned and sized a little differently.</summary>
public sealed class LandcoverObjectSpawner : ObjectSpawner
{
    /// <summary>Degrees to either side, and what is added to the size or taken off it.</summary>
    public float randomYAngle = 45, randomAdditiveScale = 0.15f;

    protected override int ProcessDistanceSquared => 500 * 500;
    protected override int ObjectsProcessedPerFrame => 80;

    /// <summary>Returns the point's position in the list.</summary>
    public int AddSpawnPoint(Vector3 position, SpawnClass spawnClass)
    {
        var yaw = Helpers.ThreadSafeRandom(-randomYAngle, randomYAngle);
        var size = Helpers.ThreadSafeRandom(-randomAdditiveScale, randomAdditiveScale);
        return Add(new SpawnObject(position, Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(yaw)), spawnClass, new Vector3(size)));
    }
}

/// <summary>Lamps and signs along a road.</summary>
public sealed class RoadSideObjectSpawner : ObjectSpawner
{
    static readonly SpawnClass[] roadObjectClasses = [SpawnClass.Sidelamp, SpawnClass.RoadSign];

    /// <summary>For each class an ascending threshold and its yaw against the road in degrees.</summary>
    public float[] spawnChances = [0.8f, 1], spawnRotations = [0, -90];

    protected override int ProcessDistanceSquared => 300 * 300;
    protected override int ObjectsProcessedPerFrame => 90;

    /// <summary>Returns the point's position in the list.</summary>
    public int AddSpawnPoint(Vector3 position, Vector3 roadDirection)
    {
        var kind = Helpers.GetRandomIndex(spawnChances);
        return Add(new SpawnObject(position, Vector3.Transform(roadDirection, Rotations.Yaw(spawnRotations[kind])), roadObjectClasses[kind]));
    }
}
