/*
 * Here the trailer is an entity that starts as a child of its car. The first system reads its
 * offset from the car, lets TrailerPlacing turn that into a pose, and then cuts the tie. The
 * second runs in a later phase of each frame and keeps the speed of dependent bodies equal to that
 * of their owner.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Separates the trailers of new cars from them, and places them on the road behind.</summary>
[CreatedOnRequest]
[RunsIn<EarlySceneSyncGroup>(OrderLast = true)]
public sealed class TrafficTrailerInitSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<TrailerOwnerComponent, TrailerInitTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<PathGraphSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var placing = new TrailerPlacing(Entities);
        foreach (var car in cars.ToArray())
        {
            Entities.SetEnabled<TrailerInitTag>(car, false);
            var trailer = Entities.Read<TrailerOwnerComponent>(car).TrailerEntity;
            // A trailer without a pose or without a buffer of bodies stays attached to its car,
            // and isn't tried again unless the tag is enabled anew.
            if (!Entities.TryRead(trailer, out LocalTransform local) || !Entities.Has<DynamicBuffer<TrafficTrailerElement>>(trailer))
                continue;
            // While the trailer has a parent, its position is relative to the car and serves as
            // the offset. Once Parent is removed, the same component holds a pose in the world, so
            // the offset has to be read before the new pose is written.
            var placed = placing.Place(car, trailer, local.Position);
            Entities.Remove<Parent>(trailer);
            Entities.Write<LocalTransform>(trailer) = placed;
        }
    }
}

/// <summary>Copies a vehicle's speed to the additional bodies of its trailer, or to its own.</summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>(OrderLast = true)]
public sealed class TrafficTrailerCopySystem : EntitySystem
{
    Query bodies = null!;

    protected override void OnCreate()
    {
        bodies = Entities.Query().All<TrailerSubEntity, TrailerDataComponent, SpeedComponent>();
        RunsOnlyWith(bodies);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in bodies)
        {
            var data = chunk.Read<TrailerDataComponent>();
            var speeds = chunk.Write<SpeedComponent>();
            // If the owner is gone or has no speed, the body keeps the value it had.
            foreach (var i in chunk)
                if (Entities.TryRead(data[i].Owner, out SpeedComponent speed))
                    speeds[i] = speed;
        }
    }
}
