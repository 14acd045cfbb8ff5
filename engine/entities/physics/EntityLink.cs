using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>On a scene object that an entity has borrowed as its body: leads from whatever was hit to that entity.</summary>
public sealed class EntityLink : Component
{
    public Entity Entity { get; internal set; }

    /// <summary>The entity whose body the collider belongs to; none for scenery.</summary>
    public static Entity Of(Collider collider)
    {
        SceneObject carrier = collider.Body?.Object ?? collider.Object;
        return carrier.Get<EntityLink>()?.Entity ?? Entity.Null;
    }
}
