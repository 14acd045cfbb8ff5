namespace Streethaul.Sim.CrowdAnim;

/// <summary>The animation of a pedestrian, for both crowd skins and scene objects.</summary>
public enum AnimationState
{
    /// <summary>No animation is set.</summary>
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
    /// <summary>The requested animation; <see cref="AnimationState.Default"/> once it is shown.</summary>
    public AnimationState NewAnimationState;
    public AnimationState AnimationState;
    public AnimationState PreviousAnimationState;

    /// <summary>The requested animation, or else the one that is shown.</summary>
    public readonly AnimationState Latest => NewAnimationState == AnimationState.Default ? AnimationState : NewAnimationState;
}
