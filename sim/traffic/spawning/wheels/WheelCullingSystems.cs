/*
 * Switches the wheels of traffic cars on or off as they enter or leave the view or are wrecked.
 * The three systems differ only in the cars they choose and the value they set; the base class
 * does the switching. Each query also tests TrafficWheelsEnabledTag, which the switch flips, so a
 * car drops out once handled and isn't switched again every frame.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;
using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Sim.Traffic;

/// <summary>Stops the wheels of cars that have left the view.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class TrafficCullWheelSystem() : WheelSwitchSystem(turn: false)
{
    protected override Query Choose(Query cars) =>
        cars.All<CullWheelTag, TrafficWheelsEnabledTag>().None<CulledEventTag, InViewOfCameraTag>();
}

/// <summary>Lets the wheels of cars turn that have come into view.</summary>
[CreatedOnRequest]
[RunsIn<LateSimulationGroup>]
public sealed class TrafficEnableWheelSystem() : WheelSwitchSystem(turn: true)
{
    /// <summary>
    /// Requiring AliveTag keeps a wreck in view from having its wheels started again after
    /// TrafficDisableWheelSystem has stopped them.
    /// </summary>
    protected override Query Choose(Query cars) =>
        cars.All<CullWheelTag, InViewOfCameraTag, AliveTag>().Off<CulledEventTag, TrafficWheelsEnabledTag>();
}

/// <summary>Stops the wheels and the engine of a wrecked car.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class TrafficDisableWheelSystem() : WheelSwitchSystem(turn: false)
{
    protected override Query Choose(Query cars) => cars.All<TrafficWheelsEnabledTag>().None<AliveTag>();

    protected override void Switched(Entity car)
    {
        if (Entities.Has<VehicleOutput>(car))
            Entities.SetEnabled<VehicleOutput>(car, false);
    }
}

public abstract class WheelSwitchSystem(bool turn) : EntitySystem
{
    Query cars = null!;

    protected abstract Query Choose(Query cars);

    protected override void OnCreate()
    {
        // The base limits the query to traffic cars with a wheel buffer, so Choose only adds the
        // conditions for switching.
        cars = Choose(Entities.Query().All<TrafficTag, DynamicBuffer<VehicleWheel>>());
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
        {
            var states = chunk.Enabled<TrafficWheelsEnabledTag>();
            var wheels = chunk.Read<DynamicBuffer<VehicleWheel>>();
            foreach (var i in chunk)
            {
                // The car's tag must change together with its wheels, since the queries take it as
                // the state of them all.
                states[i] = turn;
                foreach (var wheel in wheels[i])
                    Entities.SetEnabled<WheelHandlingTag>(wheel.WheelEntity, turn);
                Switched(chunk.Entities[i]);
            }
        }
    }

    protected virtual void Switched(Entity car) { }
}
