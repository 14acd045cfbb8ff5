/*
 * Holds the animation table as pairs of key and value arrays, with names already hashed.
 * AnimatorDataProviderSystem finds it through AnimationDataBlobReference and builds its
 * dictionaries from it by walking each key array.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>An <see cref="AnimatorDataPreset"/> with hashes instead of names. Each key belongs to the value with the same index.</summary>
public sealed record AnimationDataBlob
{
    /// <summary>
    /// LegacyData needs at least as many entries as there are keys, or building the dictionaries
    /// fails with an index out of range. The same holds for the other two pairs.
    /// </summary>
    public AnimationState[] LegacyKeys { get; init; } = [];
    public LegacyAnimationDataComponent[] LegacyData { get; init; } = [];
    public AnimationState[] GPUKeys { get; init; } = [];
    public GPUAnimationDataComponent[] GPUData { get; init; } = [];
    /// <summary>
    /// A movement leads to a clip in two steps: MovementValues gives the animation, which is then
    /// looked up among the GPUKeys.
    /// </summary>
    public MovementState[] MovementKeys { get; init; } = [];
    public AnimationState[] MovementValues { get; init; } = [];
}

/// <summary>
/// A copy of this struct still refers to the same table.
/// </summary>
public struct AnimationDataBlobReference
{
    public AnimationDataBlob Config;
}

/// <summary>See <see cref="LegacyAnimationData"/>.</summary>
public readonly record struct LegacyAnimationDataComponent
{
    public int StateLayer { get; init; }
    public int StateNameHash { get; init; }
    public AnimParamType ParamType1 { get; init; }
    public AnimParamType ParamType2 { get; init; }
    public int ParamNameHash1 { get; init; }
    public int ParamNameHash2 { get; init; }
    public float Value1 { get; init; }
    public float Value2 { get; init; }
    public AnimParamType ExitParamType { get; init; }
    public int ExitParamNameHash { get; init; }
    public float ExitParamValue { get; init; }

    /// <summary>
    /// The hashes go straight to the animator's Play and Set methods, so hashProvider must hash
    /// names the way the animator does. Names of unused parameters are hashed too, but with type
    /// None their hashes are never passed on.
    /// </summary>
    public LegacyAnimationDataComponent(LegacyAnimationData data, IAnimationHashProvider hashProvider)
    {
        StateLayer = data.StateLayer;
        StateNameHash = hashProvider.GetHash(data.StateName);
        ParamType1 = data.ParamType1;
        ParamType2 = data.ParamType2;
        ParamNameHash1 = hashProvider.GetHash(data.ParamName1);
        ParamNameHash2 = hashProvider.GetHash(data.ParamName2);
        Value1 = data.Value1;
        Value2 = data.Value2;
        ExitParamType = data.ExitParamType;
        ExitParamNameHash = hashProvider.GetHash(data.ExitParamName);
        ExitParamValue = data.ExitValue;
    }
}

/// <summary>The clip of a crowd skin.</summary>
public readonly record struct GPUAnimationDataComponent(int AnimationHash);
