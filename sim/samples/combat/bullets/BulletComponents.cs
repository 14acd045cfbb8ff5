namespace Streethaul.Sim.Samples;

public struct BulletComponent
{
    /// <summary>The side of the shooter. It is set when the bullet is fired, and the bullet doesn't hurt this side.</summary>
    public FactionType FactionType;
}

public struct BulletStatsComponent
{
    /// <summary>Metres per second.</summary>
    public float FlySpeed;

    /// <summary>Seconds until the bullet is removed.</summary>
    public float LifeTime;
    public int Damage;
}

/// <summary>The entity that is copied for each bullet of this type.</summary>
public struct BulletEntityTemplate
{
    public Entity TemplateEntity;
    public BulletType BulletType;
}
