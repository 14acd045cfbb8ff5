using System.Numerics;

namespace Streethaul.Visual;

/// <summary>An object that doesn't come from the map, and is shown only while the truck is near.</summary>
public interface IProximityObject
{
    Vector3 GetCurrentPosition { get; }
    bool IsInProximity { get; set; }
    void OffsetPosition(Vector3 offset);
}

/// <summary>Shows and hides its objects by their distance from the cockpit's camera. Each frame checks some of them.</summary>
public abstract class ProximityProcessorBehaviour<T> : SceneComponent, IOffsetPosition where T : IProximityObject
{
    const string CameraName = "Cockpit Camera";

    protected readonly List<T> _objects = [];
    protected Transform cameraTransform = null!;
    int nextObject;

    protected abstract int ProcessDistanceSquared { get; }
    protected abstract int ObjectsProcessedPerFrame { get; }

    /// <summary>Called for a near object each time it is checked.</summary>
    protected abstract void ProcessObject(T o, float sqrMagnitude);
    protected abstract void ProcessObjectEnter(T o);
    protected abstract void ProcessObjectExit(T o);

    protected override void Wake() =>
        cameraTransform = Host.Find(CameraName, includeInactive: true)?.Transform
            ?? throw new InvalidOperationException($"The scene has no '{CameraName}'.");

    protected override void EachFrame()
    {
        for (var looked = 0; looked < ObjectsProcessedPerFrame && _objects.Count > 0; looked++)
        {
            Check(_objects[nextObject]);
            nextObject = (nextObject + 1) % _objects.Count;
        }
    }

    void Check(T o)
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

    /// <summary>The indexes must be in ascending order.</summary>
    public void RemoveSpawnPoints(IReadOnlyList<int> indexes)
    {
        for (var i = indexes.Count - 1; i >= 0; i--)
            _objects.RemoveAt(indexes[i]);
        nextObject = 0;
    }

    public void Offset(Vector3 offset)
    {
        foreach (var o in _objects)
            o.OffsetPosition(offset);
    }
}
