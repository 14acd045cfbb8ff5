using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Casts the way that each bullet flies in a step. What has no health neither
/// stops bullets nor hides anybody behind it for longer than that.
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
        bool isHurt = Entities.Has<HealthComponent>(target)
            && (!Entities.TryRead(target, out FactionTypeComponent faction) || CanHit(shooter, faction.Value));
        return isHurt ? target : Entity.Null;
    }
}
