namespace Streethaul.Sim.CrowdAnim;

/// <summary>Plays baked clips on a scene object, without an entity. The object can carry another on one of its bones.</summary>
public sealed class GPUAnimationModel : SceneComponent
{
    public enum TransitionState
    {
        None = 0,

        /// <summary>The first clip plays to its end.</summary>
        PrimaryAnimation = 1,

        /// <summary>The second clip plays.</summary>
        TargetAnimation = 2,
        Complete = 3,
    }

    public GPUAnimationTemplate Template = null!;

    /// <summary>The carried object. <see cref="SetBone"/> chooses its bone.</summary>
    public SceneObject? AttachmentObject;
    public Vector3 AttachmentPosOffset;

    /// <summary>Degrees about x, y and z.</summary>
    public Vector3 AttachmentRotOffset;

    /// <summary>Seconds added to the game time.</summary>
    public float TimeOffset;

    /// <summary>Time to use instead of the game time; -1 for none.</summary>
    public float ManualTime = -1;

    readonly Dictionary<int, CarriedBone> bones = [];
    AnimationTextureData? currentAnimation, targetAnimation;
    CarriedBone? carried;
    MeshRenderer shown = null!;
    TransitionState transitionState;
    float playStartTime, previousTime, transitionDuration, lastLocalTime = -1, timeBeforePause;

    public event Action<TransitionState> OnStateChanged = static _ => { };
    public event Action<AnimationTextureData.AnimationEventData> OnAnimationEvent = static _ => { };

    public bool IsPlaying { get; private set; }
    public bool PreviewIsPaused { get; private set; }
    public float PlaybackTime { get; private set; }

    /// <summary>Playback position in the clip, from 0 to 1.</summary>
    public float PlaybackTimeNormalized =>
        currentAnimation is { } clip ? LoadGPUSkinUtils.GetNormalizedPlaybackTime(PlaybackTime, clip.ClipLength) : 0;

    public bool TransitionIsPlaying => transitionState != TransitionState.None;
    public float CurrentTime => ManualTime != -1 ? ManualTime : (float)Host.Time.Now + TimeOffset;

    public TransitionState CurrentTransitionState
    {
        get => transitionState;
        set
        {
            if (transitionState == value)
                return;
            transitionState = value;
            OnStateChanged(value);
        }
    }

    public AnimationTextureData[] GetAnimations() => Template.GetAnimations();
    public AnimationTextureData? GetAnimationByHash(int hash) => Array.Find(GetAnimations(), clip => clip.AnimationHash == hash);

    public void Play(int hash)
    {
        if (GetAnimationByHash(hash) is { } clip)
            Play(clip);
    }

    /// <summary>Plays one of <see cref="GetAnimations"/>. If it is already playing, it isn't restarted.</summary>
    public void SetClip(int clipIndex)
    {
        var clip = GetAnimations()[clipIndex];
        if (clip != currentAnimation)
            Play(clip);
    }

    public void Play(AnimationTextureData animationTextureData)
    {
        lastLocalTime = -1;
        playStartTime = CurrentTime;
        currentAnimation = animationTextureData;
        transitionState = TransitionState.None;
        IsPlaying = true;
    }

    /// <summary>Plays the first clip to its end, then the second one once. They are blended over the last seconds of the first.</summary>
    public void PlayTransition(AnimationTextureData srcAnimation, AnimationTextureData dstAnimation, float transitionDuration)
    {
        Play(srcAnimation);
        targetAnimation = dstAnimation;
        transitionState = TransitionState.PrimaryAnimation;
        this.transitionDuration = transitionDuration;
        previousTime = CurrentTime;
        PlaybackTime = 0;
    }

    /// <summary>Ends the transition. The clip that is playing goes on alone.</summary>
    public void DisableTransition()
    {
        if (!TransitionIsPlaying)
            return;
        transitionState = TransitionState.None;
        targetAnimation = null;
        playStartTime = CurrentTime - PlaybackTime;
    }

    public void Stop()
    {
        playStartTime = 0;
        IsPlaying = false;
        transitionState = TransitionState.None;
        currentAnimation = targetAnimation = null;
    }

    public void PauseOrPlay()
    {
        PreviewIsPaused = !PreviewIsPaused;
        if (PreviewIsPaused)
            timeBeforePause = PlaybackTime;
        else
            playStartTime = CurrentTime - timeBeforePause;
    }

    /// <summary>Sets the bone that carries the object, by its index in the skeleton; -1 for none.</summary>
    public void SetBone(int index) => carried = index < 0 ? null : BoneOf(index);

    /// <summary>Returns the transform of a bone at a time of a clip, or that of the model if the clip is unknown.</summary>
    /// <param name="clipIndex">Index among all clips of the container, which the model shares with others.</param>
    public Matrix4x4 GetBoneWorldMatrix(int clipIndex, int boneIndex, float time, bool interpolate)
    {
        var clips = Template.DataContainer.textureDatas;
        if ((uint)clipIndex >= (uint)clips.Length || Template.DataContainer.texture is null)
            return Transform.World;
        var now = LoadGPUSkinUtils.GetTimeInClip(time, clips[clipIndex].ClipLength);
        return BoneOf(boneIndex).PlaceAt(clips[clipIndex], now, interpolate) * Transform.World;
    }

    CarriedBone BoneOf(int index)
    {
        if (!bones.TryGetValue(index, out var bone))
            bones[index] = bone = new CarriedBone(Template, index);
        return bone;
    }

    protected override void Wake()
    {
        shown = Get<MeshRenderer>() ?? Object.Add<MeshRenderer>();
        shown.Mesh = Template.Mesh;
        shown.Material = Template.Material;
    }

    protected override void FirstFrame()
    {
        if (currentAnimation is null && GetAnimations() is [var first, ..])
            Play(first);
    }

    protected override void LateFrame() => Tick(CurrentTime);

    public void Tick(float time)
    {
        if (currentAnimation is null || !IsPlaying)
            return;
        if (!TransitionIsPlaying)
        {
            if (!PreviewIsPaused)
                PlaybackTime = time - playStartTime;
            ProcessEvents();
        }
        else
            Advance(time);
        Show();
    }

    void Advance(float time)
    {
        PlaybackTime += time - previousTime;
        previousTime = time;
        var isOver = PlaybackTime >= currentAnimation!.ClipLength;
        if (isOver)
            PlaybackTime -= currentAnimation.ClipLength;
        ProcessEvents(); // before the next clip replaces this one, whose last events are still due
        if (!isOver)
            return;
        if (transitionState == TransitionState.PrimaryAnimation)
        {
            currentAnimation = targetAnimation;
            targetAnimation = null;
            CurrentTransitionState = TransitionState.TargetAnimation;
        }
        else if (transitionState == TransitionState.TargetAnimation)
        {
            // Stays at the end of the clip instead of jumping back to its start.
            PlaybackTime = currentAnimation.ClipLength;
            IsPlaying = false;
            CurrentTransitionState = TransitionState.Complete;
        }
    }

    void ProcessEvents()
    {
        var clip = currentAnimation!;
        if (clip.ClipLength <= 0)
            return;
        var now = LoadGPUSkinUtils.GetTimeInClip(PlaybackTime, clip.ClipLength);
        if (lastLocalTime < 0)
            lastLocalTime = now;
        var last = lastLocalTime;
        lastLocalTime = now;
        foreach (var e in clip.Events)
            if (now >= last ? e.Time > last && e.Time <= now : e.Time <= now || e.Time > last && e.Time <= clip.ClipLength)
                OnAnimationEvent(e);
    }

    void Show()
    {
        var clip = currentAnimation!;
        var time = IsPlaying ? LoadGPUSkinUtils.GetTimeInClip(PlaybackTime, clip.ClipLength) : clip.ClipLength;
        var texels = clip.BoneCount * PoseTexture.TexelsPerBone;
        var frame = time * clip.FrameStepInverted;
        var target = transitionState == TransitionState.PrimaryAnimation ? targetAnimation : null;
        var share = target is null ? 0 : Math.Clamp(1 - (clip.ClipLength - time) / transitionDuration, 0, 1);
        var start = ClipPoses.FirstTexel(clip.FrameOffset);
        shown.Pose = share > 0
            ? new FigurePose(ClipPoses.Nearest(start, clip.FrameCount, texels, frame), ClipPoses.FirstTexel(target!.FrameOffset), share)
            : ClipPoses.Between(start, clip.FrameCount, texels, Math.Min(frame, clip.FrameCount - 1));
        if (AttachmentObject is { IsDestroyed: false } thing && carried is not null)
            Carry(thing.Transform, carried.PlaceAt(clip, time, target, share));
    }

    void Carry(Transform attached, in Matrix4x4 bone)
    {
        var turn = Matrix4x4.CreateFromQuaternion(Rotations.Euler(AttachmentRotOffset.X, AttachmentRotOffset.Y, AttachmentRotOffset.Z));
        var place = new LocalToWorld { Value = turn * Matrix4x4.CreateTranslation(AttachmentPosOffset) * bone * Transform.World };
        attached.Place(place.Position, place.Rotation);
    }
}
