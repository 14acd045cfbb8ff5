namespace Streethaul.Sim.CrowdAnim;

/// <summary>On the entity that binds an object to a bone.</summary>
public struct GPUAttachmentData
{
    /// <summary>Who carries it.</summary>
    public Entity ParentEntity;

    /// <summary>Among the bones on which things can be carried: see <see cref="GPUAnimAttachmentData"/>.</summary>
    public int LocalBoneIndex;
}

public struct GPUAttachmentLinkRef
{
    public GPUAttachmentLink Value;
}

/// <summary>Lets somebody of the crowd carry this object. It ends with <see cref="Dispose"/>, which its removal calls too.</summary>
public sealed class GPUAttachmentLink : SceneComponent
{
    Entity bindEntity;

    /// <summary>Off, the object stays where it is.</summary>
    public bool IsActive { get; set; } = true;

    EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;

    /// <summary>Called again, somebody else carries it, or on another bone.</summary>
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
