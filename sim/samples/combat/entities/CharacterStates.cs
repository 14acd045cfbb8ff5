namespace Streethaul.Sim.Samples;

// The state of an armed character that is an entity.

/// <summary>The template from which a character's entity is made.</summary>
public enum NpcEntityShapeType
{
    Player = 0,

    /// <summary>A member of the player's squad.</summary>
    Mob = 1,
    Police = 2,
}

public struct NpcCombatStateComponent
{
    /// <summary>Copied from the animator in every frame, except while the character falls.</summary>
    public bool IsShooting;

    /// <summary>
    /// The weapon slows the character down to this share of its speed. As long as this is 0, the character keeps its full speed.
    /// </summary>
    public float ReducationFactor;
}

/// <summary>Whether the character stands on the ground. <see cref="NpcGroundStateSystem"/> writes it.</summary>
public struct NpcStateComponent
{
    public bool IsGrounded;
    public bool IsLanded;
    public bool IsFalling;
}

/// <summary>How far the animation of a fall has got.</summary>
public struct AnimatorStateComponent
{
    public bool IsFalling;

    /// <summary>Whether the fall began close to the ground.</summary>
    public bool ShortFalling;
    public bool StartedLanding;

    /// <summary>Whether the character's feet have touched the ground.</summary>
    public bool IsLanded;
}

/// <summary>Enabled while the character falls.</summary>
public struct AnimatorFallingState;

/// <summary>The animator's blend values for walking, from -1 to 1. Positive values mean left and forwards.</summary>
public struct AnimatorMovementComponent
{
    public float CurrentSideLerp;
    public float CurrentForwardLerp;
    public float TargetForwardLerp;
}
