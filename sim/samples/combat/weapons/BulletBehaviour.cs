namespace Streethaul.Sim.Samples;

/// <summary>A bullet that is a scene object. It flies straight on, and casts a ray over the distance of each fixed step.</summary>
public abstract class BulletBehaviourBase : SceneComponent
{
    double disableTime;
    int damage = 1;

    public float speed = 16; // m/s
    public float lifetime = 2; // seconds
    public int castMask = Layers.Everything;

    public SceneObject? Owner { get; private set; }
    public float DamageMultiplier { get; set; } = 1;

    /// <summary>Rounded to a whole number; halves are rounded to the even one.</summary>
    public int Damage { get => (int)MathF.Round(DamageMultiplier * damage); set => damage = value; }

    public virtual void Initialize(SceneObject owner, Vector3 heading, Vector3 spawnPosition, float damageMultiplier)
    {
        Owner = owner;
        DamageMultiplier = damageMultiplier;
        disableTime = Host.Time.Now + lifetime;
        Transform.Place(spawnPosition, Rotations.Look(heading));
    }

    protected override void FixedStep()
    {
        var step = speed * Host.Time.FixedDelta;
        var ahead = Transform.Forward;
        if (PhysicsWorld.Of(Host).Raycast(Transform.Position, ahead, step, out var hit, castMask)
            && ProcessHit(hit.Collider, hit.Point, hit.Normal))
            Destroy();
        Transform.Position += ahead * step;
        if (Host.Time.Now >= disableTime)
            Destroy();
    }

    /// <returns>Whether the hit stops the bullet.</returns>
    protected abstract bool ProcessHit(Collider hitCollider, Vector3 point, Vector3 normal);

    protected new virtual void Destroy() => ObjectPoolHelper.ReturnToPool(Object);
}

/// <summary>
/// A bullet that hurts objects with health, unless they belong to the shooter's faction. It passes through everything that it doesn't hurt.
/// </summary>
public sealed class BulletBehaviour : BulletBehaviourBase
{
    public FactionType faction = FactionType.All;

    public override void Initialize(SceneObject owner, Vector3 heading, Vector3 spawnPosition, float damageMultiplier)
    {
        base.Initialize(owner, heading, spawnPosition, damageMultiplier);
        if (owner.Get<IFactionProvider>() is { } provider)
            faction = provider.FactionType;
    }

    protected override bool ProcessHit(Collider hitCollider, Vector3 point, Vector3 normal)
    {
        var target = hitCollider.Object;
        if (target.Get<IHealth>() is not { } health)
            return false;
        var isOwnSide = faction != FactionType.Undefined
            && target.Get<IFactionProvider>() is { } provider
            && (faction & ~provider.FactionType) == 0;
        if (isOwnSide)
            return false;
        health.TakeDamage(Damage, point, Transform.Forward);
        return true;
    }
}
