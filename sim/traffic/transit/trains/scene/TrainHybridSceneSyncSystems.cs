using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Keeps carriages and their scene objects together. The entity follows an object with active physics, and leads others.</summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>]
public abstract class CarriageSceneSyncSystemBase : EntitySystem
{
    /// <summary>How fast an object approaches its entity, per second.</summary>
    const float InterpolateSpeed = 10;

    Query carriages = null!;

    protected override void OnCreate() =>
        RunsOnlyWith(carriages = Choose(Entities.Query().All<PhysicsHybridEntityAdapterRef, LocalTransform, SceneAdapterComponent>()));

    protected abstract Query Choose(Query carriages);

    /// <summary>Works on a copy of the list, because listeners to a hull's state may add or remove entities.</summary>
    protected override void OnUpdate()
    {
        foreach (var carriage in carriages.ToArray())
            if (Entities.Exists(carriage) && Entities.Read<PhysicsHybridEntityAdapterRef>(carriage).Value is { IsDestroyed: false } hull)
                Sync(carriage, hull);
    }

    protected virtual void Sync(Entity carriage, PhysicsHybridEntityAdapter hull)
    {
        ref var pose = ref Entities.Write<LocalTransform>(carriage);
        if (hull.CurrentPhysicsState == PhysicsHybridEntityAdapter.PhysicsState.FullEnabled)
        {
            pose.Position = hull.Transform.Position;
            pose.Rotation = hull.Transform.Rotation;
        }
        else if (hull.CurrentPhysicsState == PhysicsHybridEntityAdapter.PhysicsState.Disabled)
        {
            ref var shown = ref Entities.Write<SceneAdapterComponent>(carriage);
            shown.Follow(pose, Vector3.Zero, World.Time.DeltaTime * InterpolateSpeed);
            hull.Transform.Place(shown.Position, shown.Rotation);
        }
    }
}

/// <summary>
/// Keeps the first carriages of trains and their scene objects together, and passes the cull state on to these objects. The wagons copy it
/// from there.
/// </summary>
public sealed class TrainHybridSceneSyncSystem : CarriageSceneSyncSystemBase
{
    protected override Query Choose(Query carriages) => carriages.All<CullStateComponent>();

    protected override void Sync(Entity carriage, PhysicsHybridEntityAdapter hull)
    {
        base.Sync(carriage, hull);
        var isAccepted = hull.CheckCullState(Entities.Read<CullStateComponent>(carriage).State);
        if (isAccepted && Entities.Exists(carriage))
            Entities.Write<SceneAdapterComponent>(carriage).Synced = false;
    }
}

[RunsAfter<TrainHybridSceneSyncSystem>]
public sealed class TrainWagonHybridSceneSyncSystem : CarriageSceneSyncSystemBase
{
    protected override Query Choose(Query carriages) => carriages.None<CullStateComponent>();
}
