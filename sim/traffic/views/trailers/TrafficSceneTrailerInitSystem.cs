/*
 * A car's scene object arrives with its trailer as a child, and both have to end up as separate
 * objects with separate entities. For each car with TrailerInitTag, the object is first put at the
 * entity's pose, which carries the trailer along. Separate then ties the trailer object to the
 * trailer entity, detaches both from the car, and gives them the pose that TrailerPlacing returns.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Does the work of <see cref="TrafficTrailerInitSystem"/> where scene objects have the physics
/// bodies: the trailer is created as part of its car's object, and is separated from it here.
/// </summary>
[CreatedOnRequest]
[RunsIn<EarlySceneSyncGroup>(OrderLast = true)]
public sealed class TrafficSceneTrailerInitSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<SceneObjectRef, TrailerOwnerComponent, TrailerInitTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<PathGraphSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var placing = new TrailerPlacing(Entities);
        // The loop adds and removes components and disables the tag, all of which would disturb a
        // running query, so it goes through a copy.
        foreach (var car in cars.ToArray())
        {
            // Disabled before the checks, so a car whose object has no TrailerParent isn't looked
            // at again in each frame.
            Entities.SetEnabled<TrailerInitTag>(car, false);
            if (Entities.Read<SceneObjectRef>(car).GetValue()?.Get<TrailerParent>() is not { } towing)
                continue;
            var pose = Entities.Read<LocalTransform>(car);
            Put(towing.Transform, towing.rb, pose);
            if (towing.trailer is { } trailer)
                Separate(car, towing, trailer, placing);
        }
    }

    void Separate(Entity car, TrailerParent towing, TrailerChild trailer, in TrailerPlacing placing)
    {
        var entity = Entities.Read<TrailerOwnerComponent>(car).TrailerEntity;
        HybridEntityUtils.SetEntity(Entities, trailer.Object, entity, enableComponent: true);
        if (towing.col is { } collider && trailer.col is { } own)
            collider.Ignore(own);
        // The trailer object must have a CarEntityAdapter, as there is no fallback without one.
        var adapter = trailer.Get<CarEntityAdapter>()!;
        ((IHybridComponent)adapter).Enabled = true;
        adapter.Initialize(entity, CullState.InViewOfCamera);
        adapter.HasCulling = false;
        Entities.Add(entity, new CarEntityAdapterRef { Value = adapter });
        // Without a parent, LocalTransform is a pose in the world, which is what gets written
        // below.
        Entities.Remove<Parent>(entity);

        // The trailer's offset in the car's own space, taken before the trailer is placed anew,
        // since it tells how far behind the car it belongs.
        var offset = towing.Transform.ToLocal(trailer.Transform.Position);
        trailer.Transform.SetParent(towing.Transform.Parent);
        var placed = placing.Place(car, entity, offset);
        Entities.Write<LocalTransform>(entity) = placed;
        Put(trailer.Transform, trailer.rb, placed);
    }

    static void Put(Transform transform, Body? body, in LocalTransform pose)
    {
        if (body is null)
            transform.Place(pose.Position, pose.Rotation);
        else
            body.Place(pose.Position, pose.Rotation);
    }
}
