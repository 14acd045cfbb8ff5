using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Casts a ray along the distance that each bullet flies in a fixed step. A bullet passes through things that have no health, such as
/// walls. Such a thing protects a target only if both lie on the same ray, which then ends at the thing.
/// </summary>
[CreatedOnRequest]
[RunsIn<RaycastGroup>]
public sealed class BulletRaycastSystem : BulletHitSystemBase
{
    PhysicsWorld physics = null!;

    protected override void OnUpdate()
    {
        if (World.Host is not { } host)
            return;
        physics = PhysicsWorld.Of(host);
        base.OnUpdate();
    }

    protected override Entity FindTarget(in LocalTransform bullet, FactionType shooter, float flySpeed)
    {
        if (!physics.Raycast(bullet.Position, bullet.Forward, flySpeed * World.Time.DeltaTime, out var hit))
            return Entity.Null;
        var target = ColliderLink.EntityOf(hit.Collider);
        var isHurt = Entities.Has<HealthComponent>(target)
            && (!Entities.TryRead(target, out FactionTypeComponent faction) || CanHit(shooter, faction.Value));
        return isHurt ? target : Entity.Null;
    }
}
