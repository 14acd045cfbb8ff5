using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Measures the speed of hulls and writes it to their entities.</summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>(OrderLast = true)]
public sealed class TrafficHybridSceneSyncSystem : EntitySystem
{
    /// <summary>Seconds. In a shorter frame, no speed can be measured.</summary>
    const float ShortestFrame = 0.0001f;

    /// <summary>Square metres. A hull that has moved less counts as standing.</summary>
    const float LeastMoveSq = 2.5e-8f;

    /// <summary>Metres per second. A slower hull counts as standing.</summary>
    const float LeastSpeed = 0.01f;
    Query cars = null!;

    /// <summary>
    /// Length of the last frame. Hulls move later in a frame than this system runs, so it measures how far they moved in the last one.
    /// </summary>
    float seconds;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<LocalTransform, SpeedComponent, VelocityComponent>().All<SceneAdapterComponent>()
            .None<TrafficSceneMovementDisabled, TrainTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        var lastFrame = seconds;
        seconds = World.Time.DeltaTime;
        if (lastFrame <= ShortestFrame)
            return;
        foreach (var chunk in cars)
        {
            var poses = chunk.Read<LocalTransform>();
            var adapters = chunk.Write<SceneAdapterComponent>();
            var speeds = chunk.Write<SpeedComponent>();
            var velocities = chunk.Write<VelocityComponent>();
            foreach (var i in chunk)
            {
                var offset = poses[i].Position - adapters[i].PreviousPosition;
                adapters[i].PreviousPosition = poses[i].Position;
                if (adapters[i].HullPositions < 2 && ++adapters[i].HullPositions < 2)
                    continue;
                var speed = offset.Length() / lastFrame;
                var moves = offset.LengthSquared() > LeastMoveSq && speed >= LeastSpeed;
                velocities[i].Value = moves ? offset / lastFrame : Vector3.Zero;
                speeds[i].Value = moves ? speed : 0;
            }
        }
    }
}
