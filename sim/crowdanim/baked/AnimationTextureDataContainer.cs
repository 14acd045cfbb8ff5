namespace Streethaul.Sim.CrowdAnim;

/// <summary>The range of clips that belong to one skin.</summary>
public readonly record struct AnimSkinData(int StartAnimIndex, int AnimCount);

/// <summary>An animation texture with the clips of all its skins.</summary>
public sealed class AnimationTextureDataContainer : AssetRecord
{
    public Texture? texture;
    public AnimationTextureData[] textureDatas = [];
    public List<AnimSkinData> skins = [];

    /// <summary>Material for all skins.</summary>
    public Material? animationMaterial;

    /// <summary>Returns the clips of a skin, or none if its range is outside the container.</summary>
    public ReadOnlySpan<AnimationTextureData> ClipsOf(int dataIndex)
    {
        var (start, count) = skins[dataIndex];
        return start + count <= textureDatas.Length ? textureDatas.AsSpan(start, count) : [];
    }
}
