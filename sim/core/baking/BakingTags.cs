namespace Streethaul.Sim;

/// <summary>Keeps an entity that would be dropped after baking.</summary>
[BakingOnly]
public struct PreventBakingOnly;

/// <summary>Takes an entity's body away again that another baker gave it.</summary>
[BakingOnly]
public struct RemovePhysicsTag;

/// <summary>After all bakers, and before what only baking needs is dropped.</summary>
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
        foreach (Entity entity in kept.ToArray())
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
        foreach (Entity entity in marked.ToArray())
        {
            Entities.Remove<PhysicsVelocity>(entity);
            Entities.Remove<PhysicsMass>(entity);
            Entities.Remove<PhysicsCollider>(entity);
            Entities.Remove<PhysicsDamping>(entity);
            Entities.Remove<PhysicsWorldIndex>(entity);
        }
    }
}
