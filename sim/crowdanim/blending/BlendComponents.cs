namespace Streethaul.Sim.CrowdAnim;

public enum AnimationTransitionType : byte
{
    /// <summary>The first clip plays to its end while the second is blended in.</summary>
    Blend = 0,

    /// <summary>The second clip is blended in at once.</summary>
    ImmediateBlend = 1,

    /// <summary>The second clip starts when the first has ended, without a blend.</summary>
    SimpleSwitch = 2,
}

/// <summary>Enabled while a crowd skin blends two clips, or plays a sequence of an animator graph.</summary>
public struct BlendAnimatorTag;

/// <summary>A blend from one clip to another. Written by the system that requests it, then by the blend system.</summary>
public struct BlendAnimatorData
{
    /// <summary>0 for the clip that is playing.</summary>
    public int FromAnimationHash;

    /// <summary>0 if no blend is requested or running.</summary>
    public int ToAnimationHash;
    public float TransitionDuration; // seconds

    /// <summary>
    /// For an immediate blend, the playback time at which it ends. For a blend at the end of a clip, seconds that are added to the time of
    /// the new clip.
    /// </summary>
    public float TransitionOffset;
    public AnimationTransitionType AnimationTransitionType;

    /// <summary>
    /// If true, this is a single blend: <see cref="BlendAnimatorTag"/> is disabled after it, and the new clip runs by the world's clock. If
    /// false, the tag stays enabled, because the animator's graph goes on with its next clip.
    /// </summary>
    public bool OneShot;
    public bool IsInitialized;

    public readonly bool Finished => ToAnimationHash == 0;
}
