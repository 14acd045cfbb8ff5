namespace Streethaul.Sim.Traffic;

/// <summary>
/// Lets cars that have backed up drive on. It runs before the system that sends cars to new destinations, because it has to notice first
/// that a car has arrived.
/// </summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
[RunsBefore<TrafficCustomDestinationSystem>]
public sealed class TrafficAvoidanceSystem : EntitySystem
{
    EndBackUps ends = null!;

    protected override void OnCreate()
    {
        ends = new EndBackUps(Entities);
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
    }

    protected override void OnUpdate() => ends.Run();
}
