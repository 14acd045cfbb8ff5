/*
 * While an entity drives, each frame brings its hull a share of the way closer, starting from the
 * pose kept in SceneAdapterComponent, and a handover that clears Synced makes the next step a
 * jump.
 */
namespace Streethaul.Sim.Traffic;

/// <summary>Moves the hulls of cars smoothly after their entities, while the entities drive.</summary>
[CreatedOnRequest]
[RunsIn<BeginPresentationGroup>]
public sealed class TrafficHybridSceneTransformInterpolationSystem : EntitySystem
{
    /// <summary>How fast a hull approaches its entity, per second.</summary>
    const float Smoothing = 25;
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficSceneMovementDisabled, LocalTransform, VelocityComponent>()
            .All<SceneAdapterComponent>()
            .Off<TransformRef>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        // Makes the approach independent of the frame rate: one frame of 0.02 s closes 1 - e^-0.5,
        // about 39 % of the gap, just as two frames of 0.01 s do together.
        float seconds = World.Time.DeltaTime, share = 1 - MathF.Exp(-Smoothing * seconds);
        foreach (var chunk in cars)
        {
            var hulls = chunk.Read<TransformRef>();
            var poses = chunk.Read<LocalTransform>();
            var velocities = chunk.Read<VelocityComponent>();
            var adapters = chunk.Write<SceneAdapterComponent>();
            foreach (var i in chunk)
            {
                if (hulls[i].GetValue() is not { } hull)
                    continue;
                ref var shown = ref adapters[i];
                shown.Follow(poses[i], velocities[i].Value * seconds, share);
                hull.Place(shown.Position, shown.Rotation);
            }
        }
    }
}
