/*
 * Adds velocity times step to the position of driven cars, and sets their rotation directly. It
 * needs the results of TrafficProcessMovementDataSystem from the same step. The query is built
 * when the system starts running, and OnUpdate runs a job over it.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Moves the cars that have no active physics body.</summary>
[CreatedOnRequest]
[RunsIn<TrafficFixedUpdateGroup>]
[RunsAfter<TrafficProcessMovementDataSystem>]
public sealed class TrafficSimpleMovementSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate() => RunsOnlyWith<TrafficRuntimeConfig>();

    /// <summary>
    /// The query depends on TrafficRuntimeConfig, which OnCreate requires, so it can be read here.
    /// </summary>
    protected override void OnStartRunning()
    {
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, AliveTag, TrafficMovementComponent>()
            .All<LocalTransform>()
            .None<TrafficCustomMovementTag>();
        if (Entities.Singleton<TrafficRuntimeConfig>().EntityType.IsScene())
            cars.All<TrafficSceneMovementDisabled>();
    }

    protected override void OnUpdate() => cars.RunParallel(new SimpleMovementJob(World.Time.DeltaTime));

    readonly struct SimpleMovementJob(float deltaTime) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var transforms = chunk.Write<LocalTransform>();
            var movements = chunk.Read<TrafficMovementComponent>();
            var bodies = chunk.Read<PhysicsWorldIndex>();
            foreach (var i in chunk)
            {
                // A chunk without PhysicsWorldIndex gives an empty array, and its cars are moved
                // here. Simulated bodies already get their velocity from
                // TrafficPhysicsMovementSystem.
                if (!bodies.IsEmpty && bodies[i] == PhysicsWorldIndex.Simulated)
                    continue;
                // At 10 metres per second, a step of 0.02 seconds adds 0.2 metres.
                transforms[i].Position += movements[i].LinearVelocity * deltaTime;
                transforms[i].Rotation = movements[i].CurrentCalculatedRotation;
            }
        }
    }
}
