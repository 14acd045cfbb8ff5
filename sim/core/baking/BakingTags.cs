namespace Streethaul.Sim;

/// <summary>Keeps an entity that is otherwise removed after baking.</summary>
[BakingOnly]
public struct PreventBakingOnly;

/// <summary>Marks an entity from which the physics components of another baker are removed.</summary>
[BakingOnly]
public struct RemovePhysicsTag;

/// <summary>Runs after all bakers, and before the entities that only baking needs are removed.</summary>
[RunsIn<BakingSystemGroup>(OrderLast = true)]
public sealed class PreventBakingOnlySystem : BakingSystem
{
    Query kept = null!;

    protected override void OnCreate()
    {
        kept = Entities.Query().All<PreventBakingOnly, BakingOnlyEntity>();
        RunsOnlyWith(kept);
    }

    protected override void OnUpdate()
    {
        foreach (var entity in kept.ToArray())
            Entities.Remove<BakingOnlyEntity>(entity);
    }
}

[RunsIn<PostBakingSystemGroup>]
public sealed class RemovePhysicsBakingSystem : BakingSystem
{
    Query marked = null!;

    protected override void OnCreate()
    {
        marked = Entities.Query().All<RemovePhysicsTag, PhysicsCollider>().WithTemplates();
        RunsOnlyWith(marked);
    }

    protected override void OnUpdate()
    {
        foreach (var entity in marked.ToArray())
        {
            Entities.Remove<PhysicsVelocity>(entity);
            Entities.Remove<PhysicsMass>(entity);
            Entities.Remove<PhysicsCollider>(entity);
            Entities.Remove<PhysicsDamping>(entity);
            Entities.Remove<PhysicsWorldIndex>(entity);
        }
    }
}
