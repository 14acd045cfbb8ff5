namespace Streethaul.Sim.CrowdAnim;

/// <summary>Identifies a clip of a skin.</summary>
public readonly record struct SkinAnimationHash(int SkinIndex, int AnimationHash)
{
    public override int GetHashCode() => SkinIndex * 397 ^ AnimationHash;
}

/// <summary>Index of a clip among those of its skin, and among those of all skins.</summary>
public readonly record struct HashToIndexData(int LocalAnimationIndex, int CrowdAnimationIndex);
