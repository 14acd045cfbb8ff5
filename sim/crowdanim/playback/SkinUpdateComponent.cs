namespace Streethaul.Sim.CrowdAnim;

/// <summary>Asks for another clip. It counts while <see cref="UpdateSkinTag"/> is enabled.</summary>
public struct SkinUpdateComponent
{
    public int NewAnimationHash;

    /// <summary>Seconds into the new clip; 0 goes on at the phase that the running time gives.</summary>
    public float StartTime;
}

public struct UpdateSkinTag;
