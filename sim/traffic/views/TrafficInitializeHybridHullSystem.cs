using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Gives new cars their hull from the pool if they need one, and decides whether the hull or the entity moves the car.</summary>
[CreatedOnRequest]
[RunsIn<EarlySceneSyncGroup>(OrderFirst = true)]
public sealed class TrafficInitializeHybridHullSystem : EntitySystem
{
    /// <summary>These cars get their hull after the loop, because a hull that starts may add or remove entities.</summary>
    readonly List<Entity> waiting = [];
    Query cars = null!;
    EntityCommandBuffer commands = null!;
    Func<EntityType, int, SceneObject?>? getHull;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<CarModelComponent, LocalTransform, CarLoadHullTag>().None<TrailerEntityTag>();
        commands = new EntityCommandBuffer(Entities);
        Enabled = false;
    }

    public void Initialize(TrafficCarPoolGlobal trafficPoolGlobal) => Initialize(trafficPoolGlobal.GetCarGo);

    /// <param name="getCarGo">Takes an active hull out of the pool by the car's type and model, or returns null.</param>
    public void Initialize(Func<EntityType, int, SceneObject?> getCarGo)
    {
        getHull = getCarGo;
        Enabled = true;
    }

    protected override void OnUpdate()
    {
        cars.CopyTo(waiting);
        if (waiting.Count == 0)
            return;
        foreach (var car in waiting)
            GiveHull(car);
        commands.Playback();
    }

    void GiveHull(Entity car)
    {
        var type = Entities.Read<CarLoadHullTag>(car).TrafficEntityType;
        var model = Entities.Read<CarModelComponent>(car).Value;
        commands.SetEnabled<CarLoadHullTag>(car, false);
        if (getHull!(type, model) is not { } hull)
        {
            Log.Info($"TrafficInitializeHybridHullSystem. Hybrid hull type '{type}' Model '{model}' not found.");
            return;
        }
        var isScene = type == EntityType.HybridEntityScenePhysics;
        var cullsPhysics = Entities.Has<CullPhysicsTag>(car);
        var body = hull.Get<IVehicleEntityRef>();
        var pose = Entities.Read<LocalTransform>(car);

        // Also sets the matrix by which the hull is placed in the next frame. Otherwise only its wheels would be visible in that frame.
        hull.Transform.Place(pose.Position, pose.Rotation);
        Entities.Write<LocalToWorld>(car).Value = pose.ToMatrix();
        body?.Initialize(
            car,
            pose.Position,
            pose.Rotation,
            cullsPhysics ? CullState.CloseToCamera : CullState.InViewOfCamera,
            cullsPhysics);

        // If the entity has the physics, its hull follows it from the start. A hull that drives by itself waits until it is in view.
        HybridEntityUtils.SetEntity(commands, hull, car, enableTransform: !isScene || body is null || !cullsPhysics);
        if (!isScene)
            commands.SetEnabled<CopyTransformToSceneObject>(car, true);
        else if (body is not null)
            body.InitializeEntity(car, commands);
        else
            Log.Info($"TrafficInitializeHybridHullSystem. Model '{model}' 'IVehicleRef' component not found.");
    }
}
