namespace Streethaul.Sim.CrowdAnim;

/// <summary>Enabled while a crowd skin shows the entity, animated on the graphics card.</summary>
public struct GPUSkinTag;

/// <summary>Enabled while the entity shows any skin. The loaders enable it, the unloaders disable it.</summary>
public struct HasSkinTag;

/// <summary>The skin stays loaded wherever the player looks. Present or absent.</summary>
public struct DisableUnloadSkinTag;

/// <summary>Enabled while another body shows the entity, a ragdoll for example.</summary>
public struct CustomSkinTag;

/// <summary>What a crowd skin plays.</summary>
public struct SkinAnimatorData
{
    /// <summary>Into the skins of the crowd's skin factory.</summary>
    public int SkinIndex;

    /// <summary>World time at which the clip was applied.</summary>
    public float StartAnimationTime;

    /// <summary>0 before the first clip.</summary>
    public int CurrentAnimationHash;

    /// <summary>World time at which the skin was last loaded.</summary>
    public float LoadSkinTimestamp;
}
