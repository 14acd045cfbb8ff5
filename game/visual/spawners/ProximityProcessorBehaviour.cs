using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Something that isn't from the map and that is there only while the driver is near.</summary>
public interface IProximityObject
{
    Vector3 GetCurrentPosition { get; }
    bool IsInProximity { get; set; }
    void OffsetPosition(Vector3 offset);
}

/// <summary>Switches its objects on and off by their distance from the cockpit's camera, some of them every frame.</summary>
public abstract class ProximityProcessorBehaviour<T> : SceneComponent, IOffsetPosition where T : IProximityObject
{
    const string EyeName = "Cockpit Camera";

    protected readonly List<T> _objects = [];
    protected Transform cameraTransform = null!;
    int objectCount;

    protected abstract int ProcessDistanceSquared { get; }
    protected abstract int ObjectsProcessedPerFrame { get; }

    /// <summary>Called at every look that finds the object near.</summary>
    protected abstract void ProcessObject(T o, float sqrMagnitude);
    protected abstract void ProcessObjectEnter(T o);
    protected abstract void ProcessObjectExit(T o);

    protected override void Wake() =>
        cameraTransform = Host.Find(EyeName, includeInactive: true)?.Transform
            ?? throw new InvalidOperationException($"The scene has no '{EyeName}'.");

    protected override void EachFrame()
    {
        for (var looked = 0; looked < ObjectsProcessedPerFrame && _objects.Count > 0; looked++)
        {
            Look(_objects[objectCount]);
            objectCount = (objectCount + 1) % _objects.Count;
        }
    }

    void Look(T o)
    {
        var squared = Vector3.DistanceSquared(cameraTransform.Position, o.GetCurrentPosition);
        var isNear = squared < ProcessDistanceSquared;
        if (isNear != o.IsInProximity)
        {
            o.IsInProximity = isNear;
            if (isNear)
                ProcessObjectEnter(o);
            else
                ProcessObjectExit(o);
        }
        if (isNear)
            ProcessObject(o, squared);
    }

    protected override void TurnedOff() => UnloadAll();

    protected void UnloadAll()
    {
        foreach (var o in _objects)
            ProcessObjectExit(o);
    }

    /// <summary>Takes ascending positions in the list.</summary>
    public void RemoveSpawnPoints(IReadOnlyList<int> indexes)
    {
        for (var i = indexes.Count - 1; i >= 0; i--)
            _objects.RemoveAt(indexes[i]);
        objectCount = 0;
    }

    public void Offset(Vector3 offset)
    {
        foreach (var o in _objects)
            o.OffsetPosition(offset);
    }
}
