namespace Streethaul.Sim.CrowdAnim;

public enum AnimationTransitionType : byte
{
    /// <summary>The first clip plays to its end while the second one comes in.</summary>
    Blend = 0,

    /// <summary>The second clip comes in at once.</summary>
    ImmediateBlend = 1,

    /// <summary>The second clip follows the end of the first.</summary>
    SimpleSwitch = 2,
}

/// <summary>Enabled while a crowd skin blends, or walks through an animator graph.</summary>
public struct BlendAnimatorTag;

/// <summary>A blend from one clip to another. Written by whoever asks for it, then by the blend system.</summary>
public struct BlendAnimatorData
{
    /// <summary>0 for the clip that plays.</summary>
    public int FromAnimationHash;

    /// <summary>0 when no blend is asked for or running.</summary>
    public int ToAnimationHash;
    public float TransitionDuration; // seconds

    /// <summary>The playback time at which an immediate blend ends.</summary>
    public float TransitionOffset;
    public AnimationTransitionType AnimationTransitionType;

    /// <summary>The new clip goes on by the world's time, and the blending is switched off.</summary>
    public bool OneShot;
    public bool IsInitialized;

    public readonly bool Finished => ToAnimationHash == 0;
}
