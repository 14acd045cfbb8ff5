/*
 * Gives every car that is no longer alive, except the player's, one of two ends. A car with
 * CarStartExplodeComponent gets CarExplodeRequestedTag through the command buffer, and any other
 * has its PooledEventTag switched on directly. Cars in view of the camera also create a shake
 * event.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Makes cars explode when their health runs out, or removes them if they can't explode.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class CarHealthSystem : BeginSimulationSystemBase
{
    Query destroyed = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Both ends take a car out of this query, so its death isn't handled again once the tag is
        // set.
        destroyed = Entities.Query()
            .All<CarTag, HealthComponent, LocalTransform>()
            .None<AliveTag, CarExplodeRequestedTag, PlayerTag>()
            .Off<PooledEventTag>();
        RunsOnlyWith(destroyed);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in destroyed)
        {
            // Entities in a chunk share one set of components, so a single test holds for all its
            // cars.
            var explodes = chunk.Has<CarStartExplodeComponent>();
            var isInView = chunk.Enabled<InViewOfCameraTag>();
            var isPooled = chunk.Enabled<PooledEventTag>();
            foreach (var i in chunk)
            {
                if (isInView[i])
                    ShakeCamera(chunk.Read<LocalTransform>()[i].Position);
                if (explodes)
                    GetCommandBuffer().Add<CarExplodeRequestedTag>(chunk.Entities[i]);
                else
                    isPooled[i] = true;
            }
        }
    }

    void ShakeCamera(Vector3 position)
    {
        var shake = GetCommandBuffer().Create(ComponentType.Of<CameraShakeEventData>());
        GetCommandBuffer().Set(shake, new CameraShakeEventData { Position = position });
    }
}
