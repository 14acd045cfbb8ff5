using System.Runtime.InteropServices;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Takes cars that have left an area, or have been removed, out of its queues.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class TrafficAreaCleanSystem : CleanupSystem<TrafficAreaLinked>
{
    /// <summary>Metres from the box round all nodes of the area within which a car may still be inside.</summary>
    const float Reach = 60;

    readonly List<Vector3> places = [];
    Query nodes = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        nodes = Entities.Query().All<TrafficAreaNode, LocalToWorld>();
    }

    protected override Query Choose(Query holders) => holders;

    /// <summary>Only a car that is in the area or waits before it may keep its place in the queues.</summary>
    protected override bool IsEntitled(Entity holder, TrafficAreaLinked link) =>
        Entities.Has<TrafficAreaAlignedTag>(holder)
        && (!Entities.TryRead(holder, out LocalTransform car) || IsNear(link.AreaEntity, car.Position));

    bool IsNear(Entity area, Vector3 position)
    {
        places.Clear();
        foreach (var chunk in nodes)
        {
            var roles = chunk.Read<TrafficAreaNode>();
            var transforms = chunk.Read<LocalToWorld>();
            foreach (var i in chunk)
                if (roles[i].AreaEntity == area)
                    places.Add(transforms[i].Position);
        }
        return places.Count > 0
            && Bounds.Around(CollectionsMarshal.AsSpan(places)).SquaredDistanceTo(position) < Reach * Reach;
    }

    protected override void Release(Entity holder, TrafficAreaLinked link)
    {
        if (Entities.Has<TrafficAreaAlignedTag>(holder))
            RemoveFromArea(holder);
        var area = link.AreaEntity;
        if (!Entities.Exists(area))
            return;
        var waiting = Entities.Buffer<TrafficAreaEnterCarQueueElement>(area);
        if (waiting.Remove(new(holder)))
            GetCommandBuffer().SetEnabled<TrafficAreaUpdateLockStateTag>(area, true);
        if (!Entities.Buffer<TrafficAreaExitCarQueueElement>(area).Remove(new(holder)) || waiting.Length == 0 || link.HasOnlyPassed)
            return;
        ref var state = ref Entities.Write<TrafficAreaComponent>(area);
        if (state.SkipOrderSupported)
            state.SkippedOrderCount++;
    }

    /// <summary>Ends the car's waiting. An area lets only the cars in its queues drive on, and this one is in none any more.</summary>
    void RemoveFromArea(Entity car)
    {
        TrafficAreaProcessNodeSystem.RemoveAreaComponents(GetCommandBuffer(), car);
        Entities.RemoveIdleState(car, TrafficIdleState.WaitForEnterArea | TrafficIdleState.WaitForExitArea);
    }
}
