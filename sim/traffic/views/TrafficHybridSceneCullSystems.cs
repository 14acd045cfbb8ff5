using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Marks cars that have come into view or have left it.</summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>]
public sealed class TrafficHybridSceneCullStateSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<CullStateComponent, SceneAdapterCullStateComponent>()
            .Present<UpdateCullStateTag>()
            .None<IgnoreCullPhysicsTag>()
            .Changed<CullStateComponent>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
        {
            var states = chunk.Read<CullStateComponent>();
            var known = chunk.Write<SceneAdapterCullStateComponent>();
            var updates = chunk.Enabled<UpdateCullStateTag>();
            foreach (var i in chunk)
            {
                if (known[i].State == states[i].State)
                    continue;
                known[i].State = states[i].State;
                updates[i] = true;
            }
        }
    }
}

/// <summary>
/// Decides who moves a car: in view, its hull drives by its own physics and the entity follows. Out of view, it is the other way round.
/// </summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>]
[RunsAfter<TrafficHybridSceneCullStateSystem>]
public sealed class TrafficHybridSceneCullUpdateStateSystem : EntitySystem
{
    /// <summary>These cars are switched after the loop, because listeners to a hull may add or remove entities.</summary>
    readonly List<Entity> changed = [];
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<CarEntityAdapterRef, VelocityComponent, CullStateComponent>()
            .All<SceneAdapterComponent, UpdateCullStateTag>()
            .Present<TransformRef, TrafficSceneMovementDisabled>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        cars.CopyTo(changed);
        foreach (var car in changed)
            HandOver(car);
    }

    void HandOver(Entity car)
    {
        if (Entities.Read<CarEntityAdapterRef>(car).GetValue() is not { } hull)
            return;
        var state = Entities.Read<CullStateComponent>(car).State;
        if (!hull.CheckCullState(state) && hull.CullState != state)
            return;
        var hullDrives = state == CullState.InViewOfCamera;
        Entities.SetEnabled<UpdateCullStateTag>(car, false);
        Entities.SetEnabled<TransformRef>(car, hullDrives);
        Entities.SetEnabled<TrafficSceneMovementDisabled>(car, !hullDrives);
        ref var adapter = ref Entities.Write<SceneAdapterComponent>(car);
        adapter.Synced = false;
        adapter.HullPositions = -1; // The position in this frame still comes from the entity.
        if (hullDrives)
            hull.SetVelocity(Entities.Read<VelocityComponent>(car).Value);
    }
}
