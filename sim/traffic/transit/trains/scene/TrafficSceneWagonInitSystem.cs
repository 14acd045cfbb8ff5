/*
 * Turns a pooled train object into separate vehicles on the rails, once its entity and scene
 * object are both there. SetUp applies the rail configuration, moves the whole object to the
 * train's pose, and lets WagonPlacing find the wagons' places. Separate then detaches each placed
 * wagon and connects its body and adapter to its entity, after which the movement and sync systems
 * can find it.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Does the work of <see cref="TrafficWagonInitSystem"/> where scene objects have the physics
/// bodies: the wagons are created as part of their train's object, and are separated from it here.
/// </summary>
[CreatedOnRequest]
[RunsIn<StructuralInitGroup>]
public sealed class TrafficSceneWagonInitSystem : EntitySystem
{
    Query trains = null!;

    protected override void OnCreate()
    {
        trains = Entities.Query()
            .All<TrainWagonSceneInitTag, DynamicBuffer<TrafficWagonElement>, SceneObjectRef, RigidBodyRef>()
            .All<TrafficFixedRouteComponent>();
        RunsOnlyWith(trains);
        RunsOnlyWith<PathGraphSystem.Singleton>();
        RunsOnlyWith<TrafficRailConfigReference>();
    }

    protected override void OnUpdate()
    {
        // While the object or its TrainRuntimeAuthoring is missing, the tag stays enabled, so the
        // train is tried again at the next update.
        foreach (var train in trains.ToArray())
            if (Entities.Read<SceneObjectRef>(train).GetValue()?.Get<TrainRuntimeAuthoring>() is { } hull)
            {
                Entities.SetEnabled<TrainWagonSceneInitTag>(train, false);
                SetUp(train, hull);
            }
    }

    void SetUp(Entity train, TrainRuntimeAuthoring hull)
    {
        var rails = Entities.Singleton<TrafficRailConfigReference>().Config;
        ref var settings = ref Entities.Write<TrafficSettingsComponent>(train);
        settings.Acceleration = rails.Acceleration;
        settings.BrakePower = rails.BrakePower;
        Put(hull.Transform, Entities.Read<RigidBodyRef>(train).Value, Entities.Read<LocalTransform>(train));

        // The lists are matched by index. This needs an entity for every wagon of the hull,
        // because LinkWagons leaves out those without one and later wagons would move up.
        var placed = WagonPlacing.Place(Entities, train);
        for (var i = 0; i < hull.Wagons.Count; i++)
        {
            if (i < placed.Count)
                Separate(hull, hull.Wagons[i], placed[i].Wagon, placed[i].Place);
            // The rails behind the train are too short for this wagon.
            else
                hull.Wagons[i].Object.SetActive(false);
        }
    }

    void Separate(TrainRuntimeAuthoring train, TrainWagonRuntimeAuthoring wagon, Entity entity, in RouteBehind.Place place)
    {
        var pose = LocalTransform.At(place.Position, place.Rotation);
        // Detached so that the train's object no longer drags the wagon along.
        // TrainRuntimeAuthoring attaches it again when the link is destroyed.
        wagon.Transform.SetParent(train.Transform.Parent);
        Put(wagon.Transform, wagon.Rb, pose);
        Entities.Write<LocalTransform>(entity) = pose;
        // TrainSceneMovementSystem passes over carriages with this tag, so the wagon would stay
        // where it is.
        if (Entities.Has<CarLoadHullTag>(entity))
            Entities.SetEnabled<CarLoadHullTag>(entity, false);

        // Rb must be set by now, although Put accepts a missing body.
        var body = wagon.Rb!.Object;
        HybridEntityUtils.SetEntity(Entities, body, entity, enableComponent: true);
        Entities.Add(entity, new RigidBodyRef { Value = wagon.Rb });
        if (body.Get<PhysicsHybridEntityAdapter>() is not { } adapter)
            return;
        ((IHybridComponent)adapter).Enabled = true;
        adapter.Initialize(entity, CullState.InViewOfCamera);
        // The wagon takes its cull state from the train's adapter through TrainWagonSceneAdapter.
        // That is initialized after this adapter, so the train's current state replaces the
        // initial one.
        adapter.HasCulling = false;
        body.Get<TrainWagonSceneAdapter>()?.Initialize();
        Entities.Add(entity, new PhysicsHybridEntityAdapterRef { Value = adapter });
    }

    static void Put(Transform transform, Body? body, in LocalTransform pose)
    {
        transform.Place(pose.Position, pose.Rotation);
        // The body may sit on a child object, so its pose is read back after the transform has
        // moved.
        body?.Place(body.Transform.Position, body.Transform.Rotation);
    }
}
