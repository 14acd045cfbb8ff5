namespace Streethaul.Sim.CrowdAnim;

/// <summary>A baked clip.</summary>
public sealed class AnimationTextureData
{
    /// <summary>Something that happens at a moment of the clip, a footstep for example.</summary>
    public sealed class AnimationEventData
    {
        public string FunctionName = "NewEvent";
        public float FloatParam;
        public int IntParam;
        public string StringParam = "";

        /// <summary>Seconds from the clip's start.</summary>
        public float Time;
    }

    public string AnimationGUID = "";
    public string AnimationName = "";
    public int AnimationHash;
    public float ClipLength; // seconds
    public float OriginalFrameRate;
    public float FrameRate;

    /// <summary>Where the clip begins in the animation texture: the column, and texels down from its top.</summary>
    public (int X, int Y) TextureOffset;
    public int BoneCount;

    /// <summary>The first and the last one included.</summary>
    public int FrameCount;

    /// <summary>
    /// An object that a single model carries moves smoothly between two frames, not in jumps. The figures themselves always move smoothly.
    /// </summary>
    public bool Interpolate;
    public List<AnimationEventData> Events = [];

    public Vector2 FrameOffset => new(TextureOffset.X, TextureOffset.Y);

    /// <summary>Frames a second; 0 for a clip of a single frame.</summary>
    public float FrameStepInverted => FrameCount > 1 ? (FrameCount - 1) / ClipLength : 0;
}
