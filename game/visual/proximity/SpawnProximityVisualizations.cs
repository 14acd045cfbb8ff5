using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Shows what stands beside the streets, such as lamps, signs, trees and bus stops.</summary>
public sealed class RoadSideProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame,
    IReadOnlyDictionary<SpawnClass, MyObjectPool> spawnClassToPoolLookup, Transform parent)
    : MemoryVisualizingProximityProcessor<SpawnPositionFeature>(processDistanceSquared, objectsProcessedPerFrame)
{
    readonly List<Transform> spawned = [];

    /// <summary>Copies from a pool cost little, and hundreds are shown and hidden in a second when the truck turns a corner.</summary>
    internal const int CopiesPerFrame = 16;

    protected override int DefaultMaxVisualChangesPerFrame => CopiesPerFrame;

    /// <summary>The objects that are shown now. The list changes when objects are shown or hidden.</summary>
    public IReadOnlyList<Transform> GetSpawnedTransforms() => spawned;

    protected override bool Show(SpawnPositionFeature feature)
    {
        if (spawnClassToPoolLookup.GetValueOrDefault(feature.spawnClass)?.Get(feature.Look) is not { } o)
            return false;
        o.Transform.SetParent(parent);
        o.Transform.Place(feature.position, feature.lookRotation);
        feature.spawnedObject = o;
        spawned.Add(o.Transform);
        foreach (var part in BreakablesIn(o))
            part.Bind(feature);
        return true;
    }

    /// <summary>Usually the whole object can break. In a group, such as a lamp among trees, only some of its children can.</summary>
    public static IEnumerable<IBreakable> BreakablesIn(SceneObject o)
    {
        if (o.Get<IBreakable>() is { } whole)
            yield return whole;
        foreach (var child in o.Transform.Children)
            if (child.Object.Get<IBreakable>() is { } part)
                yield return part;
    }

    protected override bool Hide(SpawnPositionFeature feature)
    {
        var o = feature.spawnedObject!;
        if (!spawnClassToPoolLookup.TryGetValue(feature.spawnClass, out var pool))
        {
            Log.Error($"Pool not found. Can't release object: {o.Name}");
            return false;
        }
        spawned[spawned.IndexOf(o.Transform)] = spawned[^1];
        spawned.RemoveAt(spawned.Count - 1);
        feature.spawnedObject = null;
        foreach (var part in BreakablesIn(o))
            part.ResetForPool();
        pool.Release(o, feature.Look);
        return true;
    }
}

/// <summary>Shows balconies and ready-made buildings.</summary>
public sealed class BuildingDecorationsProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame,
    IReadOnlyDictionary<SpawnClass, MyObjectPool> spawnClassToPoolLookup, Transform parent)
    : MemoryVisualizingProximityProcessor<PolygonalSpawnPositionFeature>(processDistanceSquared, objectsProcessedPerFrame)
{
    protected override int DefaultMaxVisualChangesPerFrame => RoadSideProximityVisualization.CopiesPerFrame;

    protected override bool Show(PolygonalSpawnPositionFeature feature)
    {
        if (spawnClassToPoolLookup.GetValueOrDefault(feature.spawnClass)?.Get(feature.Look) is not { } o)
            return false;
        o.Transform.SetParent(parent);
        o.Transform.Place(feature.spawnPosition, feature.lookRotation);
        feature.spawnedObject = o;
        return true;
    }

    protected override bool Hide(PolygonalSpawnPositionFeature feature)
    {
        spawnClassToPoolLookup[feature.spawnClass].Release(feature.spawnedObject!, feature.Look);
        feature.spawnedObject = null;
        return true;
    }
}

/// <summary>Shows trees on grass and in forests, and the fences of gardens. The class of each feature must have a pool.</summary>
public sealed class LandcoverSpawnsProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame,
    IReadOnlyDictionary<SpawnClass, MyObjectPool> poolLookup, Transform parent)
    : MemoryVisualizingProximityProcessor<SpawnPositionFeature>(processDistanceSquared, objectsProcessedPerFrame)
{
    protected override int DefaultMaxVisualChangesPerFrame => RoadSideProximityVisualization.CopiesPerFrame;

    protected override bool Show(SpawnPositionFeature feature)
    {
        if (poolLookup[feature.spawnClass].Get(feature.Look) is not { } o)
            return false;
        var place = o.Transform;
        place.SetParent(parent);
        place.Place(feature.position, feature.lookRotation);
        place.LocalScale += feature.scale;
        feature.spawnedObject = o;
        return true;
    }

    protected override bool Hide(SpawnPositionFeature feature)
    {
        var o = feature.spawnedObject!;
        o.Transform.LocalScale = Vector3.One;
        o.Transform.Rotation = Quaternion.Identity;
        poolLookup[feature.spawnClass].Release(o, feature.Look);
        feature.spawnedObject = null;
        return true;
    }
}
