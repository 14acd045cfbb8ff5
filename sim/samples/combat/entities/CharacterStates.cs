namespace Streethaul.Sim.Samples;

// What the entity of an armed character knows of itself.

/// <summary>Which template a character's entity is made from.</summary>
public enum NpcEntityShapeType
{
    Player = 0,

    /// <summary>Goes with the player.</summary>
    Mob = 1,
    Police = 2,
}

/// <summary>Copied from the animator in every frame in which the character doesn't fall.</summary>
public struct NpcCombatStateComponent
{
    public bool IsShooting;

    /// <summary>The share of his speed that his weapon leaves him; 0 for all of it.</summary>
    public float ReducationFactor;
}

/// <summary>Written by the systems that look for ground.</summary>
public struct NpcStateComponent
{
    public bool IsGrounded;
    public bool IsLanded;
    public bool IsFalling;
}

/// <summary>How far the movements of falling are.</summary>
public struct AnimatorStateComponent
{
    public bool IsFalling;

    /// <summary>The fall began near the ground.</summary>
    public bool ShortFalling;
    public bool StartedLanding;

    /// <summary>His feet have touched the ground.</summary>
    public bool IsLanded;
}

/// <summary>Enabled while the character falls.</summary>
public struct AnimatorFallingState;

/// <summary>How he walks, from -1 to 1: his left and ahead are positive.</summary>
public struct AnimatorMovementComponent
{
    public float CurrentSideLerp;
    public float CurrentForwardLerp;
    public float TargetForwardLerp;
}
