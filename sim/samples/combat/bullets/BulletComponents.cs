namespace Streethaul.Sim.Samples;

public struct BulletComponent
{
    /// <summary>Who has shot. Set when the bullet is fired; it doesn't hurt its own side.</summary>
    public FactionType FactionType;
}

public struct BulletStatsComponent
{
    /// <summary>Metres a second.</summary>
    public float FlySpeed;

    /// <summary>Seconds that are left.</summary>
    public float LifeTime;
    public int Damage;
}

/// <summary>One for each type of bullets.</summary>
public struct BulletEntityTemplate
{
    public Entity TemplateEntity;
    public BulletType BulletType;
}
