namespace Streethaul.Sim.Samples;

/// <summary>Where a character who isn't the player's own walks and shoots.</summary>
public struct NpcTargetComponent
{
    public bool HasMovementTarget;
    public Vector3 MovementTargetPosition;
    public float MovementTargetDistance;
    public Vector3 ShootingTargetPosition;
    public float ShootingTargetDistance;
    public bool HasShootingTarget;
}

/// <summary>An enemy of the player.</summary>
public struct EnemyNpcTag;

/// <summary>Present while an enemy fights.</summary>
public struct EnemyNpcCombatStateTag;

public struct EnemyNpcTargetComponent
{
    /// <summary>The null entity until he has chosen somebody.</summary>
    public Entity Target;
}

/// <summary>Somebody has sent the character there.</summary>
public struct NpcCustomDestinationComponent
{
    public Vector3 Destination;

    /// <summary>How he stands there. The identity leaves him as he came.</summary>
    public Quaternion DstRotation;
}

/// <summary>The way to his destination has yet to be planned.</summary>
public struct NpcInitializeCustomDestinationTag;

/// <summary>He has arrived.</summary>
public struct NpcCustomReachComponent;

/// <summary>He is to forget where he was sent.</summary>
public struct ResetNpcCustomDestinationTag;
