using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>How a parameter of a scene object's animator is written.</summary>
public enum AnimParamType : byte
{
    None = 0,

    /// <summary>True for exactly 1.</summary>
    Bool = 1,
    Float = 2,

    /// <summary>Without its fraction.</summary>
    Int = 3,
}

/// <summary>Which animation shows a movement, and how each animation is played on either kind of skin.</summary>
public sealed class AnimatorDataPreset : AssetRecord
{
    public SerializableDictionary<AnimationState, LegacyAnimationData> legacyAnimationData = new();
    public SerializableDictionary<AnimationState, GPUAnimationData> pureAnimationData = new();
    public SerializableDictionary<MovementState, AnimationState> movementAnimationBinding = new();
}

/// <summary>On a scene object's animator: a state, two parameters that are set with it, and one that ends it.</summary>
public sealed record LegacyAnimationData
{
    public string StateName { get; init; } = "";
    public int StateLayer { get; init; }
    public AnimParamType ParamType1 { get; init; }
    public AnimParamType ParamType2 { get; init; }
    public string ParamName1 { get; init; } = "";
    public string ParamName2 { get; init; } = "";
    public float Value1 { get; init; }
    public float Value2 { get; init; }
    public AnimParamType ExitParamType { get; init; }
    public string ExitParamName { get; init; } = "";
    public float ExitValue { get; init; }
}

/// <summary>On a crowd skin: a clip of the <see cref="AnimationCollectionContainer"/>.</summary>
public sealed record GPUAnimationData(string AnimationGUID);
