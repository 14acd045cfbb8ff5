namespace Streethaul.Sim.CrowdAnim;

public enum AnimationState
{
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

/// <summary>How somebody is shown, and is to be shown.</summary>
public struct AnimationStateComponent
{
    /// <summary>Asked for; Default once it is shown.</summary>
    public AnimationState NewAnimationState;
    public AnimationState AnimationState;
    public AnimationState PreviousAnimationState;
}
