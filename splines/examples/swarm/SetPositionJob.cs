using System.Collections.Concurrent;

namespace Streethaul.Splines.Examples;

public enum EventType { CROSSING, RACHED_END }

/// <param name="instance">The state of the instance at the time of the event.</param>
public readonly record struct InstanceEvent(EventType type, NativeSplineInstance instance);

/// <summary>Moves the instances of one batch, and records which ones have passed a segment or reached the end of the spline.</summary>
sealed class SetPositionJob(InstanceBatch batch, float deltaTime, float speed, float splineLength)
{
    public readonly ConcurrentQueue<InstanceEvent> events = [];

    public void Execute(int first, int last)
    {
        foreach (ref var record in batch.NativeSplineInstances[first..last])
            Move(ref record);
    }

    void Move(ref NativeSplineInstance record)
    {
        var previous = record.SplinePosition;
        record.SplinePosition = previous with { Z = previous.Z + deltaTime * speed };
        if (record.SplinePosition.Z > splineLength)
            events.Enqueue(new(EventType.RACHED_END, record));
        else if (record.DidCrossSegment(previous, record.SplinePosition))
            events.Enqueue(new(EventType.CROSSING, record));
    }
}
