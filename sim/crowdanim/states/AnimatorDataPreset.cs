using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Type of a parameter of a scene object's animator.</summary>
public enum AnimParamType : byte
{
    None = 0,

    /// <summary>True if the value is exactly 1.</summary>
    Bool = 1,
    Float = 2,

    /// <summary>The fraction is dropped.</summary>
    Int = 3,
}

/// <summary>The animation for each movement, and how crowd skins and scene objects play each animation.</summary>
public sealed class AnimatorDataPreset : AssetRecord
{
    public SerializableDictionary<AnimationState, LegacyAnimationData> legacyAnimationData = new();
    public SerializableDictionary<AnimationState, GPUAnimationData> pureAnimationData = new();
    public SerializableDictionary<MovementState, AnimationState> movementAnimationBinding = new();
}

/// <summary>How a scene object's animator plays an animation: a state, two parameters that start it, and one that ends it.</summary>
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

/// <summary>How crowd skins play an animation: a clip of the <see cref="AnimationCollectionContainer"/>.</summary>
public sealed record GPUAnimationData(string AnimationGUID);
