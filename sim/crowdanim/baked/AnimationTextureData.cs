namespace Streethaul.Sim.CrowdAnim;

/// <summary>A clip whose poses are baked into an animation texture.</summary>
public sealed class AnimationTextureData
{
    /// <summary>An event at a moment of the clip, for example a footstep.</summary>
    public sealed class AnimationEventData
    {
        public string FunctionName = "NewEvent";
        public float FloatParam;
        public int IntParam;
        public string StringParam = "";

        /// <summary>Seconds from the start of the clip.</summary>
        public float Time;
    }

    public string AnimationGUID = "";
    public string AnimationName = "";
    public int AnimationHash;
    public float ClipLength; // seconds
    public float OriginalFrameRate;
    public float FrameRate;

    /// <summary>Where the clip begins in the animation texture: the column, and the number of texels below the texture's top.</summary>
    public (int X, int Y) TextureOffset;
    public int BoneCount;

    /// <summary>Number of frames, including the first and the last.</summary>
    public int FrameCount;

    /// <summary>
    /// Whether an object that a <see cref="GPUAnimationModel"/> carries moves smoothly between two frames. Figures always do.
    /// </summary>
    public bool Interpolate;
    public List<AnimationEventData> Events = [];

    public Vector2 FrameOffset => new(TextureOffset.X, TextureOffset.Y);

    /// <summary>Frames a second; 0 for a clip with a single frame.</summary>
    public float FrameStepInverted => FrameCount > 1 ? (FrameCount - 1) / ClipLength : 0;
}
