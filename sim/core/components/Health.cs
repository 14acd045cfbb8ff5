namespace Streethaul.Sim;

/// <summary>Health, and the data of the last hit.</summary>
public struct HealthComponent
{
    public int MaxValue;
    public int Value;
    public Vector3 HitDirection;
    public Vector3 HitPosition;
    public float ForceMultiplier;
    public int DamageDealerID;
    public int DamageType;
    public bool TemporalRagdoll;

    public HealthComponent(int value)
    {
        MaxValue = value;
        Value = Math.Max(value, 0);
    }

    public readonly bool IsAlive => Value > 0;

    /// <summary>Changes this component and returns a copy of it.</summary>
    public HealthComponent Hit(int count, Vector3 hitDirection, Vector3 hitPosition)
    {
        Value = Math.Max(Value - count, 0);
        HitDirection = hitDirection;
        HitPosition = hitPosition;
        DamageDealerID = 0;
        DamageType = 0;
        return this;
    }
}

[Flags]
public enum FactionType
{
    Undefined = 0,
    Player = 1,
    City = 2,
    Mafia = 4,
    All = Player | City | Mafia,
}

/// <summary>One hit that the system for damage events has yet to apply.</summary>
public struct DamageHitData
{
    public Entity DamagedEntity;
    public int Damage;
    public Vector3 HitDirection;
    public Vector3 HitPosition;
    public float ForceMultiplier;
    public int DamageDealerID;
    public int DamageType;
}

/// <summary>Gives an authored object health.</summary>
public class HealthAuthoring : SceneComponent
{
    public int maxHp = 4;
}

sealed class HealthAuthoringBaker : Baker<HealthAuthoring>
{
    protected override void Bake(HealthAuthoring authored) => AddComponent(GetEntity(), new HealthComponent(authored.maxHp));
}
