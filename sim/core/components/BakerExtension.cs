namespace Streethaul.Sim;

/// <summary>Names the additional entity that holds the data of this entity's scene object.</summary>
public struct BakerEntityRef
{
    public Entity LinkedEntity;
}

/// <summary>For scene objects whose data lies on an entity of its own.</summary>
public static class BakerExtension
{
    /// <summary>
    /// Makes an additional entity, and lets the object's own entity name it. With a transform it stands where the object stands.
    /// </summary>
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

    /// <summary>The entity that carries the data of the scene object for which this entity stands.</summary>
    public static Entity GetEntity(this EntityManager world, Entity entity) =>
        world.TryRead(entity, out BakerEntityRef reference) ? reference.LinkedEntity : entity;
}
