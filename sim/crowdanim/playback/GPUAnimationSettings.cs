namespace Streethaul.Sim.CrowdAnim;

public enum AnimationSwitchType
{
    Blend = 0,
    Immediate = 1,
}

/// <summary>Features of crowd skins, and how they change their clips.</summary>
public sealed record GPUAnimationSettings
{
    public bool AnimationEvents { get; init; }

    /// <summary>Whether scene objects can follow a bone of a crowd skin.</summary>
    public bool RuntimeAttachments { get; init; }
    public AnimationSwitchType AnimationSwitchType { get; init; } = AnimationSwitchType.Blend;
    public float BlendDuration { get; init; } = 0.2f; // seconds
}

public struct GPUAnimationSettingsReference
{
    public GPUAnimationSettings Config;
}
