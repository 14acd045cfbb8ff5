using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Moves the carriages of trains along the rails. Derived systems apply the result to entities or to physics bodies.</summary>
public abstract class CarriageMovementSystem : EntitySystem
{
    PathGraphSystem.Singleton graph = null!;
    TrafficRailConfig config = null!;

    /// <summary>The part of <see cref="AllCarriages"/> that this system moves.</summary>
    protected Query Carriages { get; set; } = null!;

    protected abstract void Move(Chunk chunk);

    protected Query AllCarriages() => Entities.Query()
        .All<TrainTag, TrafficCustomMovementTag, AliveTag, LocalTransform>()
        .All<TrafficDestinationComponent, TrafficPathComponent, TrafficSettingsComponent, SpeedComponent>()
        .None<TrafficAccurateAligmentCustomMovementTag>();

    protected override void OnCreate()
    {
        RunsOnlyWith<PathGraphSystem.Singleton>();
        RunsOnlyWith<TrafficRailConfigReference>();
    }

    protected override void OnUpdate()
    {
        graph = Entities.Singleton<PathGraphSystem.Singleton>();
        config = Entities.Singleton<TrafficRailConfigReference>().Config;
        foreach (var chunk in Carriages)
            Move(chunk);
    }

    /// <summary>Returns where a carriage will be after this step.</summary>
    protected (Vector3 Position, Quaternion Rotation) Step(Chunk chunk, int i, in LocalTransform now)
    {
        TrainMovementUtils.Calculate(graph, chunk.Read<TrafficPathComponent>()[i], chunk.Read<TrafficDestinationComponent>()[i],
            chunk.Read<TrafficSettingsComponent>()[i], chunk.Read<SpeedComponent>()[i], now, config, World.Time.DeltaTime,
            out var position, out var rotation);
        return (position, rotation);
    }
}
