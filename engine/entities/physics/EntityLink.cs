using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Sits on the scene object that carries an entity's body, and tells to which entity the body belongs.</summary>
public sealed class EntityLink : Component
{
    public Entity Entity { get; internal set; }

    /// <summary>The entity to whose body the collider belongs. For an ordinary scene object it is Entity.Null.</summary>
    public static Entity Of(Collider collider)
    {
        var carrier = collider.Body?.Object ?? collider.Object;
        return carrier.Get<EntityLink>()?.Entity ?? Entity.Null;
    }
}
