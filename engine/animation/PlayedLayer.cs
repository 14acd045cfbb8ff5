using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The current state of an animator in one of its layers.</summary>
sealed class PlayedLayer
{
    /// <summary>
    /// A share that is closer than this to its new value is set to it. Otherwise an invisible clip would be played on for long.
    /// </summary>
    const float LeastShare = 0.002f;

    readonly AnimatorLayer layer;
    readonly Figure figure;
    readonly AnimatorParameters parameters;
    readonly bool[]? bones;

    readonly SkeletonPose shown;

    /// <summary>The pose at the last change of state.</summary>
    readonly SkeletonPose poseBefore;

    /// <summary>The share of each clip in the state's movement.</summary>
    readonly float[] shares;
    float fade, fadeLength;
    bool isNew = true, isMixed;

    public PlayedLayer(AnimatorLayer layer, Figure figure, AnimatorParameters parameters)
    {
        this.layer = layer;
        this.figure = figure;
        this.parameters = parameters;
        if (layer.Bones is { } names)
            bones = [.. figure.Skeleton.Bones.Select(bone => names.Contains(bone.Name))];
        shown = new SkeletonPose(figure.Skeleton);
        poseBefore = new SkeletonPose(figure.Skeleton);
        shares = new float[layer.States.Max(static state => state.Motion?.Parts.Count ?? 0)];
        Weight = layer.Weight;
        State = layer.States[0];
    }

    public float Weight { get; set; }

    /// <summary>The current state. During a transition it is already the new one.</summary>
    public AnimatorState State { get; private set; }

    /// <summary>How often the state has been played. The fraction is the position in it.</summary>
    public float Time { get; private set; }

    /// <summary>The length of the state's movement in seconds.</summary>
    public float Length { get; private set; }

    public AnimatorState? Find(int hash) => layer.States.FirstOrDefault(state => state.Hash == hash);

    public void Play(AnimatorState state, float time)
    {
        State = state;
        Time = time;
        fade = 0;
        isMixed = false;
        Mix(0);
    }

    /// <summary>Returns to the first state, as if nothing had been played.</summary>
    public void Restart()
    {
        Play(layer.States[0], 0);
        isNew = true;
    }

    public void Advance(float seconds, Action<string>? happened)
    {
        Mix(seconds);
        var before = Time;
        if (Length > 0)
            Time += seconds / Length * (State.Speed is { } speed ? parameters[speed] : 1);
        fade = MathF.Max(0, fade - seconds);
        if (happened is not null && Time > before)
            RaiseEvents(before, happened);
        if (seconds > 0)
            Change(happened);
    }

    void Change(Action<string>? happened)
    {
        var next = FirstOpen(State.Transitions) ?? FirstOpen(layer.FromAny);
        if (next is null)
            return;
        parameters.TakeTriggers(next);
        poseBefore.Take(shown);
        Play(Find(NameHash.Of(next.To))!, 0);
        fade = fadeLength = isNew ? 0 : next.Fade;
        // Events at the very start are raised at once, since the next frame would miss them.
        if (happened is not null)
            RaiseEvents(-float.Epsilon, happened);
    }

    AnimatorTransition? FirstOpen(IReadOnlyList<AnimatorTransition> transitions)
    {
        // PERF: foreach would allocate memory here, for each animator in each frame.
        for (var i = 0; i < transitions.Count; i++)
        {
            var transition = transitions[i];
            if ((transition.ExitTime == 0 || Time >= transition.ExitTime) && transition.To != State.Name && parameters.Allow(transition))
                return transition;
        }
        return null;
    }

    /// <summary>Applies the layer on top of the pose of the layers below.</summary>
    public void Show(SkeletonPose pose)
    {
        if (State.Motion is { } motion)
            Sample(motion);
        else
            shown.Take(pose);
        if (fade > 0)
            shown.MoveTowards(poseBefore, fade / fadeLength);
        isNew = false;
        if (Weight <= 0)
            return;
        if (layer.KeepsDirection && bones is not null)
            pose.PointTowards(shown, Weight, bones, figure.Skeleton);
        else
            pose.MoveTowards(shown, Weight, bones);
    }

    void Sample(AnimatorMotion motion)
    {
        var position = motion.Loops ? Time - MathF.Floor(Time) : MathF.Min(Time, 1);
        var before = 0f;
        for (var i = 0; i < motion.Parts.Count; i++)
        {
            if (shares[i] <= 0)
                continue;
            ClipOf(motion, i).Mix(shown, position, shares[i], before);
            before += shares[i];
        }
    }

    /// <summary>Updates the share of each clip, and the length of the mixture.</summary>
    void Mix(float seconds)
    {
        Length = 0;
        if (State.Motion is not { } motion)
            return;
        Span<float> wanted = stackalloc float[motion.Parts.Count];
        if (wanted.Length == 1)
            wanted[0] = 1;
        else
            motion.Weigh(new Vector2(parameters[motion.ParameterX], parameters[motion.ParameterY]), wanted);
        var part = isMixed && motion.Ease > 0 ? MathF.Min(1, seconds / motion.Ease) : 1;
        isMixed = true;
        for (var i = 0; i < wanted.Length; i++)
        {
            shares[i] += (wanted[i] - shares[i]) * part;
            if (MathF.Abs(wanted[i] - shares[i]) < LeastShare)
                shares[i] = wanted[i];
            if (shares[i] > 0)
                Length += shares[i] * ClipOf(motion, i).Length;
        }
    }

    AnimationClip ClipOf(AnimatorMotion motion, int part)
    {
        var name = motion.Parts[part].Clip;
        for (var i = 0; i < figure.Clips.Count; i++)
            if (figure.Clips[i].Name == name)
                return figure.Clips[i];
        throw new InvalidOperationException($"{figure.Name} has no clip '{name}'.");
    }

    void RaiseEvents(float before, Action<string> happened)
    {
        if (State.Motion is not { } motion)
            return;
        var clip = ClipOf(motion, 0);
        for (var i = 0; i < clip.Events.Count; i++)
        {
            var position = clip.Events[i].Time / clip.Length;
            var next = motion.Loops ? MathF.Floor(before - position) + 1 + position : position;
            if (next > before && next <= Time)
                happened(clip.Events[i].Name);
        }
    }
}
