using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Makes a parked car stay in its place until it is its turn to leave, even if its driver is back.</summary>
[RunsIn<TrafficAreaSimulationGroup>]
public sealed class TrafficAreaExitIdleSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate() => RunsOnlyWith(cars = Entities.Query()
        .All<HasDriverTag, TrafficWaitForExitTag, TrafficStateComponent>()
        .Off<TrafficIdleTag, TrafficMovingToExitTag>());

    protected override void OnUpdate()
    {
        foreach (var car in cars.ToArray())
            Entities.AddIdleState(car, TrafficIdleState.WaitForExitArea);
    }
}

/// <summary>Lets parked cars leave an area one at a time: of those with a driver, the one that arrived first.</summary>
[RunsIn<TrafficAreaSimulationGroup>]
[RunsAfter<TrafficAreaObserveSystem>]
public sealed class TrafficAreaExitWaitSystem : BeginSimulationSystemBase
{
    Query areas = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        areas = Entities.Query()
            .All<TrafficAreaHasExitParkingOrderTag, TrafficAreaProcessingExitQueueTag, TrafficAreaComponent>()
            .All<DynamicBuffer<TrafficAreaEnterCarQueueElement>, DynamicBuffer<TrafficAreaExitCarQueueElement>>();
        RunsOnlyWith(areas);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in areas)
            foreach (var i in chunk)
            {
                ref readonly var area = ref chunk.Read<TrafficAreaComponent>()[i];
                var inside = chunk.Read<DynamicBuffer<TrafficAreaExitCarQueueElement>>()[i];
                var othersGoFirst = area.IsEntryNext && chunk.Read<DynamicBuffer<TrafficAreaEnterCarQueueElement>>()[i].Length > 0;
                if (inside.Length == 0)
                    GetCommandBuffer().SetEnabled<TrafficAreaProcessingExitQueueTag>(chunk.Entities[i], false);
                else if (area.ActiveCurrentCarCount == 0 && !othersGoFirst)
                    ReleaseFirst(inside);
                else
                    ReleaseThoseInTheWay(inside);
            }
    }

    void ReleaseFirst(DynamicBuffer<TrafficAreaExitCarQueueElement> inside)
    {
        foreach (ref var element in inside)
            if (WaitsForItsTurn(element.TrafficEntity))
            {
                Release(element.TrafficEntity);
                return;
            }
    }

    /// <summary>
    /// Releases cars for which one that drives has to wait, for example because their trailers reach into its lane. Otherwise each would
    /// wait for the other, and soon the whole street before the area.
    /// </summary>
    void ReleaseThoseInTheWay(DynamicBuffer<TrafficAreaExitCarQueueElement> inside)
    {
        foreach (ref var element in inside)
        {
            if (!Entities.TryRead(element.TrafficEntity, out SpeedComponent speed) || !speed.Stands)
                continue;
            var inTheWay = TrailerDataComponent.VehicleOf(Entities, ReasonToStand.Of(Entities, element.TrafficEntity).Who);
            if (WaitsForItsTurn(inTheWay))
                Release(inTheWay);
        }
    }

    bool WaitsForItsTurn(Entity car) =>
        Entities.IsEnabled<HasDriverTag>(car)
        && Entities.TryRead(car, out TrafficStateComponent state)
        && state.TrafficIdleState == TrafficIdleState.WaitForExitArea;

    void Release(Entity car)
    {
        var commands = GetCommandBuffer();
        Entities.Write<TrafficStateComponent>(car).RemoveIdleState(commands, car, TrafficIdleState.WaitForExitArea);
        commands.SetEnabled<TrafficMovingToExitTag>(car, true);
        commands.SetEnabled<TrafficWaitForExitTag>(car, false);
    }
}
