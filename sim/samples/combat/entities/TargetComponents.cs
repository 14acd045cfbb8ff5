namespace Streethaul.Sim.Samples;

/// <summary>Where a character that the player doesn't control walks and shoots.</summary>
public struct NpcTargetComponent
{
    public bool HasMovementTarget;
    public Vector3 MovementTargetPosition;
    public float MovementTargetDistance;
    public Vector3 ShootingTargetPosition;
    public float ShootingTargetDistance;
    public bool HasShootingTarget;
}

/// <summary>Marks enemies of the player.</summary>
public struct EnemyNpcTag;

/// <summary>Marks an enemy while it fights.</summary>
public struct EnemyNpcCombatStateTag;

public struct EnemyNpcTargetComponent
{
    /// <summary>Entity.Null until the enemy has chosen a target.</summary>
    public Entity Target;
}

/// <summary>The place to which a character was sent.</summary>
public struct NpcCustomDestinationComponent
{
    public Vector3 Destination;

    /// <summary>The rotation of the character after its arrival. With the identity, the character isn't turned when it arrives.</summary>
    public Quaternion DstRotation;
}

/// <summary>Marks a character whose route to its destination has yet to be planned.</summary>
public struct NpcInitializeCustomDestinationTag;

/// <summary>Marks a character that has arrived at its destination.</summary>
public struct NpcCustomReachComponent;

/// <summary>Asks for the character's destination to be removed.</summary>
public struct ResetNpcCustomDestinationTag;
