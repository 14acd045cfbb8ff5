/*
 * Hands new test cars to TrafficRoadSpawnDebuggerSystem, which looks up the debugger by the hash
 * that the car carries.
 */
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples.Debug;

/// <summary>Passes every new test car to the debugger that requested it.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class TestCarSystem : BeginSimulationSystemBase
{
    TrafficRoadSpawnDebuggerSystem debuggers = null!;
    Query newCars = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        debuggers = World.GetOrCreate<TrafficRoadSpawnDebuggerSystem>();
        RunsOnlyWith(newCars = Entities.Query().All<TrafficRoadSegmentInitComponent>());
    }

    protected override void OnUpdate()
    {
        var commands = GetCommandBuffer();
        foreach (var car in newCars.ToArray())
        {
            debuggers.AddCar(commands, car, Entities.Read<TrafficRoadSegmentInitComponent>(car).HashID);
            // Without the removal, newCars would match the car again, and AddCar would list it
            // twice and take another car's entry from the lane queue.
            commands.Remove<TrafficRoadSegmentInitComponent>(car);
        }
    }
}
