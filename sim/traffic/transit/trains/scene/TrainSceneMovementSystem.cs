using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Leads the scene bodies of carriages along the rails. How high they stand is up to the ground.</summary>
[CreatedOnRequest]
[RunsIn<BeforeRigvoFixedStepGroup>]
public sealed class TrainSceneMovementSystem : EntitySystem
{
    Query carriages = null!;

    protected override void OnCreate()
    {
        carriages = TrainQueries.Carriages(Entities).All<RigidBodyRef>().None<TrafficSceneMovementDisabled, CarLoadHullTag>();
        RunsOnlyWith(carriages);
        RunsOnlyWith<PathGraphSystem.Singleton>();
        RunsOnlyWith<TrafficRailConfigReference>();
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var config = Entities.Singleton<TrafficRailConfigReference>().Config;
        foreach (Chunk chunk in carriages)
        {
            var bodies = chunk.Read<RigidBodyRef>();
            foreach (int i in chunk)
            {
                if (bodies[i].Value is not { IsDestroyed: false } body) continue;
                // In a long frame several steps are led before the bodies take them.
                var (place, rotation) = body.Next;
                TrainQueries.Step(chunk, i, LocalTransform.At(place, rotation), graph, config, World.Time.DeltaTime, out Vector3 next, out rotation);
                body.MoveTo(next with { Y = place.Y }, rotation);
            }
        }
    }
}
