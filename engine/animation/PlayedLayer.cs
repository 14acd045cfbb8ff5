using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Where an animator is in one of its layers.</summary>
sealed class PlayedLayer
{
    /// <summary>What counts less isn't seen, but would cost as much as all else.</summary>
    const float LeastShare = 0.002f;

    readonly AnimatorLayer layer;
    readonly Figure figure;
    readonly AnimatorParameters parameters;
    readonly bool[]? bones;

    /// <summary>What the layer showed last, and when it changed its state.</summary>
    readonly SkeletonPose shown, left;

    /// <summary>How much each part of the state's motion counts.</summary>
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
        left = new SkeletonPose(figure.Skeleton);
        shares = new float[layer.States.Max(static state => state.Motion?.Parts.Count ?? 0)];
        Weight = layer.Weight;
        State = layer.States[0];
    }

    public float Weight { get; set; }

    /// <summary>While it fades in, this is the new one already.</summary>
    public AnimatorState State { get; private set; }

    /// <summary>How often the state has played; the fraction is the place in it.</summary>
    public float Time { get; private set; }

    /// <summary>Seconds.</summary>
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

    /// <summary>Back to the first state, as if it had never played.</summary>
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
        left.Take(shown);
        Play(Find(NameHash.Of(next.To))!, 0);
        fade = fadeLength = isNew ? 0 : next.Fade;
        // What happens at the very start can't wait for the next frame.
        if (happened is not null)
            RaiseEvents(-float.Epsilon, happened);
    }

    AnimatorTransition? FirstOpen(IReadOnlyList<AnimatorTransition> transitions)
    {
        // PERF: foreach over such a list allocates, for each animator in each frame.
        for (var i = 0; i < transitions.Count; i++)
        {
            var transition = transitions[i];
            if ((transition.ExitTime == 0 || Time >= transition.ExitTime) && transition.To != State.Name && parameters.Allow(transition))
                return transition;
        }
        return null;
    }

    /// <summary>Lays the layer over what is below it.</summary>
    public void Show(SkeletonPose pose)
    {
        if (State.Motion is { } motion)
            Sample(motion);
        else
            shown.Take(pose);
        if (fade > 0)
            shown.MoveTowards(left, fade / fadeLength);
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
        var place = motion.Loops ? Time - MathF.Floor(Time) : MathF.Min(Time, 1);
        var before = 0f;
        for (var i = 0; i < motion.Parts.Count; i++)
        {
            if (shares[i] <= 0)
                continue;
            ClipOf(motion, i).Mix(shown, place, shares[i], before);
            before += shares[i];
        }
    }

    /// <summary>Finds out how much each part counts now, and how long the mixture is.</summary>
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
            var place = clip.Events[i].Time / clip.Length;
            var next = motion.Loops ? MathF.Floor(before - place) + 1 + place : place;
            if (next > before && next <= Time)
                happened(clip.Events[i].Name);
        }
    }
}
