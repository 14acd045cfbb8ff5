/*
 * Turns the collider ID that a cast has stored into the entity that owns the collider. A hit for
 * which TrafficSceneRaycastObstacleSystem has kept the entity of the previous cast is skipped, so
 * the lookup runs only while a hit has no entity. If the collider no longer exists or has no
 * owner, the entity stays null.
 */
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Traffic;

/// <summary>Finds the entities of the colliders that the last frame's casts have hit.</summary>
[CreatedOnRequest]
[RunsIn<BeginSimulationGroup>]
public sealed class TrafficSceneRaycastTargetSetterSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<TrafficRaycastObstacleComponent>().Changed<TrafficRaycastObstacleComponent>();
        RunsOnlyWith(Entities.Query().All<TrafficRaycastObstacleComponent>());
    }

    protected override void OnUpdate()
    {
        var colliderType = Entities.Singleton<RaycastConfigReference>().Config.CheckColliderType;
        foreach (var chunk in cars)
        {
            var casts = chunk.Write<TrafficRaycastObstacleComponent>();
            foreach (var i in chunk)
                if (casts[i].HasObstacle && casts[i].ObstacleEntity == Entity.Null)
                    casts[i].ObstacleEntity = EntityOf(casts[i].ColliderInstanceID, colliderType);
        }
    }

    static Entity EntityOf(int colliderId, ParentColliderType colliderType)
    {
        if (EngineObject.Find<Collider>(colliderId)?.Object is not { } hit)
            return Entity.Null;
        // With Child, a ColliderLink on the hit object leads to the owner. Without a link, or with
        // another type, the hit object itself has to carry the reference.
        var owner = colliderType == ParentColliderType.Child && hit.Get<ColliderLink>() is { } link
            ? link.HybridEntityRef
            : hit.Get<IHybridEntityRef>();
        return owner?.RelatedEntity ?? Entity.Null;
    }
}
