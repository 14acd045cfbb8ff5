namespace Streethaul.Sim.CrowdAnim;

/// <summary>Names a clip of a skin.</summary>
public readonly record struct SkinAnimationHash(int SkinIndex, int AnimationHash)
{
    public override int GetHashCode() => SkinIndex * 397 ^ AnimationHash;
}

/// <summary>Where a clip is in the list of its skin, and in the lists of all skins one after the other.</summary>
public readonly record struct HashToIndexData(int LocalAnimationIndex, int CrowdAnimationIndex);
