namespace Streethaul.Sim.CrowdAnim;

/// <summary>Requests another clip. Only valid while <see cref="UpdateSkinTag"/> is enabled.</summary>
public struct SkinUpdateComponent
{
    public int NewAnimationHash;

    /// <summary>Seconds into the new clip; 0 to take the position from the world time.</summary>
    public float StartTime;
}

public struct UpdateSkinTag;
