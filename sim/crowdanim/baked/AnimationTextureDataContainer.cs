namespace Streethaul.Sim.CrowdAnim;

/// <summary>A skin's part of a container's clips.</summary>
public readonly record struct AnimSkinData(int StartAnimIndex, int AnimCount);

/// <summary>All that was baked into one animation texture, skin after skin.</summary>
public sealed class AnimationTextureDataContainer : AssetRecord
{
    public Texture? texture;
    public AnimationTextureData[] textureDatas = [];
    public List<AnimSkinData> skins = [];

    /// <summary>Shows any of the skins.</summary>
    public Material? animationMaterial;

    /// <summary>None for a part that the container doesn't have.</summary>
    public ReadOnlySpan<AnimationTextureData> ClipsOf(int dataIndex)
    {
        var (start, count) = skins[dataIndex];
        return start + count <= textureDatas.Length ? textureDatas.AsSpan(start, count) : [];
    }
}
