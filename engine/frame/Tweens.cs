namespace Streethaul.Engine;

/// <summary>The ways in which a tween can speed up and slow down.</summary>
public enum Ease
{
    Linear,
    QuadIn,
    QuadOut,
    QuintIn,
    QuintOut,
    BackOut,
}

public static class Easing
{
    public static float Apply(Ease ease, float t) => ease switch
    {
        Ease.QuadIn => t * t,
        Ease.QuadOut => 1 - (1 - t) * (1 - t),
        Ease.QuintIn => t * t * t * t * t,
        Ease.QuintOut => 1 - MathF.Pow(1 - t, 5),
        Ease.BackOut => 1 + 2.70158f * MathF.Pow(t - 1, 3) + 1.70158f * MathF.Pow(t - 1, 2),
        _ => t,
    };
}

/// <summary>A value that changes over time. Its options are set by chained calls right after it has been started.</summary>
public sealed class Tween
{
    internal Tween(int id, object? target, float duration, Action<float> step)
    {
        Id = id;
        Target = target;
        this.duration = duration;
        this.step = step;
    }

    readonly float duration;
    readonly Action<float> step;
    Action? completed;
    Ease ease;
    float delay, elapsed;
    int repeats = 1;
    bool turnsBack, usesRealTime;

    public int Id { get; }
    internal object? Target { get; }
    internal bool IsOver { get; set; }

    public Tween SetEase(Ease value)
    {
        ease = value;
        return this;
    }

    public Tween SetDelay(float seconds)
    {
        delay = seconds;
        return this;
    }

    /// <summary>Sets how often the tween runs; -1 repeats it without end.</summary>
    public Tween SetRepeat(int times)
    {
        repeats = times;
        return this;
    }

    /// <summary>Makes every second repetition run backwards.</summary>
    public Tween SetThereAndBack()
    {
        turnsBack = true;
        return this;
    }

    /// <summary>Uses real time, so that the tween also runs while the game is paused.</summary>
    public Tween SetRealTime(bool value = true)
    {
        usesRealTime = value;
        return this;
    }

    public Tween OnComplete(Action action)
    {
        completed += action;
        return this;
    }

    bool goesBack;

    internal void Advance(GameTime time)
    {
        var seconds = usesRealTime ? time.UnscaledDelta : time.Delta;
        if (delay > 0)
        {
            delay -= seconds;
            if (delay > 0)
                return;
            seconds = -delay;
        }
        elapsed += seconds;
        var t = duration > 0 ? Math.Min(elapsed / duration, 1) : 1;
        step(Easing.Apply(ease, goesBack ? 1 - t : t));
        if (t < 1 || IsOver)
            return;
        if (repeats > 0 && --repeats == 0)
        {
            IsOver = true;
            completed?.Invoke();
            return;
        }
        elapsed = 0;
        if (turnsBack)
            goesBack = !goesBack;
    }
}

/// <summary>All running tweens of a host. They also run while their target is inactive.</summary>
public sealed class Tweens
{
    readonly List<Tween> running = [];
    int lastId;

    /// <summary>Calls <paramref name="step"/> in every frame for the given seconds, with a value that goes from 0 to 1.</summary>
    public Tween Start(object? target, float seconds, Action<float> step)
    {
        var tween = new Tween(++lastId, target, seconds, step);
        running.Add(tween);
        return tween;
    }

    public Tween Value(object? target, float from, float to, float seconds, Action<float> set) =>
        Start(target, seconds, t => set(from + (to - from) * t));

    public Tween Call(object? target, float afterSeconds, Action action) =>
        Start(target, afterSeconds, static _ => { }).OnComplete(action);

    /// <summary>Stops a tween without calling its OnComplete action.</summary>
    public void Cancel(int id)
    {
        foreach (var tween in running)
            if (tween.Id == id)
                tween.IsOver = true;
    }

    public void CancelAll(object target)
    {
        foreach (var tween in running)
            if (ReferenceEquals(tween.Target, target))
                tween.IsOver = true;
    }

    internal void Advance(GameTime time)
    {
        for (int i = 0, n = running.Count; i < n; i++)
        {
            var tween = running[i];
            if (tween.IsOver)
                continue;
            if (tween.Target is EngineObject { IsDestroyed: true })
            {
                tween.IsOver = true;
                continue;
            }
            try
            {
                tween.Advance(time);
            }
            catch (Exception e)
            {
                tween.IsOver = true;
                Log.Error($"A tween on {tween.Target ?? "nothing"} failed: {e}");
            }
        }
        running.RemoveAll(static t => t.IsOver);
    }
}
