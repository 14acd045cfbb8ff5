namespace Streethaul.Sim;

/// <summary>Refers to the additional entity that holds the data of this entity's scene object.</summary>
public struct BakerEntityRef
{
    public Entity LinkedEntity;
}

/// <summary>For scene objects whose data is on a separate entity.</summary>
public static class BakerExtension
{
    /// <summary>Creates an additional entity to which the object's own entity refers, with the object's transform if asked for.</summary>
    public static Entity CreateAdditionalEntityWithBakerRef(this Baker baker, SceneObject sourceObject, bool addTransform = false)
    {
        var baking = baker.Baking;
        var entity = baking.CreateAdditional(sourceObject);
        baking.Entities.Add(baking.EntityOf(sourceObject, TransformUse.None), new BakerEntityRef { LinkedEntity = entity });
        if (!addTransform)
            return entity;
        var place = LocalTransform.At(sourceObject.Transform.Position, sourceObject.Transform.Rotation);
        baking.Entities.Add(entity, new LocalToWorld { Value = place.ToMatrix() });
        baking.Entities.Add(entity, place);
        return entity;
    }

    /// <summary>The entity with the scene object's data: the linked entity if there is one, else the entity itself.</summary>
    public static Entity GetEntity(this EntityManager entities, Entity entity) =>
        entities.TryRead(entity, out BakerEntityRef reference) ? reference.LinkedEntity : entity;
}
