using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Lets the first car of an area's queue in when no car inside has a driver, or when it is the queue's turn.</summary>
[RunsIn<TrafficAreaSimulationGroup>]
[RunsAfter<TrafficAreaExitWaitSystem>]
public sealed class TrafficAreaEnterQueueSystem : BeginSimulationSystemBase
{
    const int MaxSearchAttemptCount = 15;

    readonly List<PathGraphExtension.TempPathData> availablePaths = new(30);
    Query areas = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        areas = Entities.Query()
            .All<TrafficAreaProcessingEnterQueueTag, TrafficAreaComponent>()
            .All<DynamicBuffer<TrafficAreaEnterCarQueueElement>, DynamicBuffer<TrafficAreaExitCarQueueElement>>();
        RunsOnlyWith(areas);
        RunsOnlyWith(Entities.Query().All<PathGraphSystem.Singleton>());
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in areas)
        {
            var states = chunk.Write<TrafficAreaComponent>();
            foreach (var i in chunk)
            {
                var waiting = chunk.Read<DynamicBuffer<TrafficAreaEnterCarQueueElement>>()[i];
                if (waiting.Length == 0)
                    GetCommandBuffer().SetEnabled<TrafficAreaProcessingEnterQueueTag>(chunk.Entities[i], false);
                else if (CheckFirst(ref states[i], waiting))
                    LetIn(chunk.Entities[i], ref states[i], waiting, chunk.Read<DynamicBuffer<TrafficAreaExitCarQueueElement>>()[i]);
            }
        }
    }

    /// <summary>Returns whether the first car in the queue may enter. If that car was removed, removes it from the queue.</summary>
    bool CheckFirst(ref TrafficAreaComponent area, DynamicBuffer<TrafficAreaEnterCarQueueElement> waiting)
    {
        var hasPriority = area is { IsEntryNext: true, ActiveCurrentCarCount: 0 };
        if (area.ExitCarCount != 0 && !hasPriority)
            return false;
        var car = waiting[0].TrafficEntity;
        if (!Entities.Has<TrafficDestinationComponent>(car))
        {
            waiting.RemoveAt(0);
            return false;
        }
        if (!hasPriority || HasPlace(car))
            return true;
        // The car has no free place to go to, so cars inside may go on leaving.
        area.SkippedOrderCount = 0;
        return false;
    }

    void LetIn(
        Entity area,
        ref TrafficAreaComponent state,
        DynamicBuffer<TrafficAreaEnterCarQueueElement> waiting,
        DynamicBuffer<TrafficAreaExitCarQueueElement> inside)
    {
        var car = waiting[0].TrafficEntity;
        // The car may still be driving to the place where it has to wait.
        if (!Entities.IsEnabled<TrafficWaitForEnterAreaTag>(car))
            return;
        var commands = GetCommandBuffer();
        waiting.RemoveAt(0);
        inside.Add(new(car));
        state.SkippedOrderCount = 0;
        commands.SetEnabled<TrafficAreaProcessingExitQueueTag>(area, true);
        commands.SetEnabled<TrafficAreaUpdateLockStateTag>(area, true);
        if (!HasPlace(car))
            ChooseOtherPath(car);
        if (Entities.Write<TrafficStateComponent>(car).RemoveIdleState(commands, car, TrafficIdleState.WaitForEnterArea))
            commands.Remove<TrafficWaitForEnterAreaTag>(car);
    }

    /// <summary>
    /// Whether the place to which the car wants to go is available, or reserved for it. A place beside a parked car doesn't count as
    /// available, although there is room.
    /// </summary>
    bool HasPlace(Entity car)
    {
        var place = Entities.Read<TrafficDestinationComponent>(car).DestinationNode;
        return Entities.TryRead(place, out TrafficNodeAvailableComponent state) && state.IsAvailable
            || Entities.TryRead(place, out TrafficNodeCapacityComponent capacity) && capacity.AlreadyLinked(car);
    }

    /// <summary>Called if the car's destination has been taken. If all others are taken too, the car keeps its path.</summary>
    void ChooseOtherPath(Entity car)
    {
        ref var destination = ref Entities.Write<TrafficDestinationComponent>(car);
        var taken = destination.DestinationNode;
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        availablePaths.Clear();
        var sum = PathGraphExtension.GetAvailablePathsNonAlloc(
            availablePaths,
            Entities.Read<TrafficTypeComponent>(car),
            destination.CurrentNode,
            Entities,
            graph,
            out _);
        if (!PathGraphExtension.GetAvailablePath(
                availablePaths,
                sum,
                (float)World.Time.ElapsedTime,
                car,
                out var choice,
                MaxSearchAttemptCount))
            return;
        ref var path = ref Entities.Write<TrafficPathComponent>(car);
        Course.Take(Entities, graph, car, choice.GlobalPathIndex, choice.ConnectedNode, ref path, ref destination);
        path.DestinationWayPoint = graph.GetPathNodeData(choice.GlobalPathIndex, 1).Position;
        if (!Entities.IsEnabled<TrafficDefaultTag>(car))
            TakenPlaces.LookForOther(Entities, car, taken); // Its old route doesn't lead on from there.
    }
}
