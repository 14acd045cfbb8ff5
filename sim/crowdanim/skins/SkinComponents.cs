namespace Streethaul.Sim.CrowdAnim;

/// <summary>Enabled while the entity is shown by a crowd skin, which the graphics card animates.</summary>
public struct GPUSkinTag;

/// <summary>Enabled while any skin shows the entity. The skin loaders enable it, the unloaders disable it.</summary>
public struct HasSkinTag;

/// <summary>The skin stays loaded even out of view.</summary>
public struct DisableUnloadSkinTag;

/// <summary>Enabled while something else shows the entity, for example a ragdoll.</summary>
public struct CustomSkinTag;

/// <summary>The present clip of a crowd skin.</summary>
public struct SkinAnimatorData
{
    /// <summary>Index among the skins of the <see cref="CrowdSkinFactory"/>.</summary>
    public int SkinIndex;

    /// <summary>World time at which the clip was started.</summary>
    public float StartAnimationTime;

    /// <summary>0 before the first clip.</summary>
    public int CurrentAnimationHash;

    /// <summary>World time at which the skin was last loaded.</summary>
    public float LoadSkinTimestamp;
}
