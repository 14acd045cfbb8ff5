namespace Streethaul.Sim.CrowdAnim;

/// <summary>Binds an object to a bone of a pedestrian. The binding is an entity of its own.</summary>
public struct GPUAttachmentData
{
    /// <summary>The pedestrian who carries the object.</summary>
    public Entity ParentEntity;

    /// <summary>Index among the bones that can carry objects; see <see cref="GPUAnimAttachmentData"/>.</summary>
    public int LocalBoneIndex;
}

public struct GPUAttachmentLinkRef
{
    public GPUAttachmentLink Value;
}

/// <summary>
/// Lets a pedestrian of the crowd carry this object until <see cref="Dispose"/> is called or the object is removed. It turns with the hand,
/// and stays where it is when the pedestrian disappears: whoever attached it removes it then.
/// </summary>
public sealed class GPUAttachmentLink : SceneComponent
{
    Entity bindEntity;

    /// <summary>If false, the object stays where it is.</summary>
    public bool IsActive { get; set; } = true;

    EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;

    /// <summary>Binds the object. A further call moves it to another pedestrian or bone.</summary>
    public void Attach(Entity parentEntity, int localBoneIndex) => Attach(EntityManager, parentEntity, localBoneIndex);

    public void Attach(EntityManager entityManager, Entity parentEntity, int localBoneIndex)
    {
        if (bindEntity == Entity.Null)
        {
            bindEntity = entityManager.Create();
            entityManager.Add(bindEntity, new GPUAttachmentLinkRef { Value = this });
        }
        entityManager.Add(bindEntity, new GPUAttachmentData { ParentEntity = parentEntity, LocalBoneIndex = localBoneIndex });
    }

    public void Dispose()
    {
        if (Host.EntityWorld?.Entities is { } entities && entities.Exists(bindEntity))
            entities.Destroy(bindEntity);
        bindEntity = Entity.Null;
    }

    protected override void Removed() => Dispose();
}
