namespace Streethaul.Sim.CrowdAnim;

/// <summary>A baked clip of a skin.</summary>
public sealed class AnimationData
{
    public string Guid = "";
    public string ClipName = "";
    public int AnimationHash;
    public float ClipLength; // seconds
    public float OriginalFrameRate;

    /// <summary>Bones in a frame.</summary>
    public int VertexCount;
    public float FrameRate;

    /// <summary>Where the clip begins in the animation texture: the column, and texels down from its top.</summary>
    public int FrameOffsetX;
    public int FrameOffsetY;

    /// <summary>The first and the last one included.</summary>
    public int FrameCount;
    public bool Interpolate;

    public Vector2 FrameOffset => new(FrameOffsetX, FrameOffsetY);

    /// <summary>Frames a second; 0 for a clip of a single frame.</summary>
    public float FrameStepInv => FrameCount > 1 ? (FrameCount - 1) / ClipLength : 0;
}
