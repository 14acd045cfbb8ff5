namespace Streethaul.Sim.CrowdAnim;

/// <summary>Something that happened in this frame, at a moment of the entity's clip.</summary>
public record struct AnimationEventBufferElement(int FunctionHash, float FloatParam, int IntParam);

/// <summary>How far the entity's events have been looked at.</summary>
public struct AnimationEventStateComponent
{
    /// <summary>In the list of the skin.</summary>
    public int CurrentClipIndex;

    /// <summary>Seconds into that clip.</summary>
    public float LastCheckTime;

    /// <summary>The clip has just changed: the next check only notes the time.</summary>
    public bool IsFirstFrame;
}
