namespace Streethaul.Sim.CrowdAnim;

/// <summary>What a pedestrian is seen doing, whichever skin shows it.</summary>
public enum AnimationState
{
    /// <summary>None is set.</summary>
    Default = 0,
    Idle = 1,
    Walking = 2,
    Running = 3,
    Talking1 = 4,
    Talking2 = 5,
    Talking3 = 6,
    StandToSit = 7,
    SittingIdle = 8,
    SitToStand = 9,
}

public struct AnimationStateComponent
{
    /// <summary>Asked for, until a system shows it; else <see cref="AnimationState.Default"/>.</summary>
    public AnimationState NewAnimationState;
    public AnimationState AnimationState;
    public AnimationState PreviousAnimationState;
}
