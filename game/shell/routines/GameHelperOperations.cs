using System.Collections;
using System.Numerics;

namespace Streethaul.Shell;

/// <summary>Runs routines on the hub, so that they go on when the screen or scene that started them is removed.</summary>
public sealed class GameHelperOperations(Game game)
{
    public const float TIMEOUT_DEFAULT_TIME = 5;

    readonly HashSet<string> locked = [];

    public Routine Run(IEnumerator routine) => game.StartRoutine(routine);

    // ---- routines of which only one may run for each key ----

    /// <summary>
    /// Runs the routine. If another one with the same key is running already, the new one ends at once and doesn't call back.
    /// </summary>
    public Routine RunLocked(string key, IEnumerator routine, Action? onEndCallback = null) => Run(LockedCR(key, routine, onEndCallback));

    /// <summary>The key is released however the routine ends, but the callback is only called after a normal end.</summary>
    public IEnumerator LockedCR(string key, IEnumerator routine, Action? onEndCallback)
    {
        if (!locked.Add(key))
            yield break;
        try
        {
            yield return routine;
        }
        finally
        {
            locked.Remove(key);
        }
        onEndCallback?.Invoke();
    }

    public bool Game_IsCRLocked(string key) => locked.Contains(key);

    // ---- waiting ----

    /// <summary>Waits in real time, also while the game is paused.</summary>
    public IWait Wait(float seconds) => new WaitRealSeconds(seconds);

    public void RunDelayed(float delayInSeconds, Action function) => Run(RunDelayedCR(delayInSeconds, function));

    public IEnumerator RunDelayedCR(float delayInSeconds, Action function)
    {
        yield return Wait(delayInSeconds);
        function();
    }

    /// <summary>
    /// Waits for a condition, but no longer than the timeout. The timeout counts game time, so it stops while the game is paused.
    /// </summary>
    public IEnumerator WaitUntilWithTimeout(Func<bool> predicate, Action<Exception>? onTimeout, float timeout = TIMEOUT_DEFAULT_TIME)
    {
        for (var elapsed = 0f; !predicate(); elapsed += game.Host.Time.Delta)
        {
            if (timeout <= elapsed)
            {
                onTimeout?.Invoke(new TimeoutException($"WaitUntilWithTimeout timed out after {timeout} seconds."));
                yield break;
            }
            yield return null;
        }
    }

    // ---- templates ----

    /// <summary>Creates a copy exactly at its parent, wherever the template places itself.</summary>
    public SceneObject Instantiate(Template template, Transform parent)
    {
        void Fill(SceneObject copy)
        {
            template.Fill(copy);
            ZVUtils.Reset(copy.Transform);
        }
        return parent.Object.Scene.Create(new Template(template.Name, Fill), parent.Object);
    }

    public T? Instantiate<T>(Template template, Transform parent) where T : class => Instantiate(template, parent).Get<T>();

    // ---- simple animations ----

    public IEnumerator ScaleItTo(
        Transform target,
        float value,
        float duration,
        float delay = 0,
        Curve? curve = null,
        Action? onFinished = null) =>
        ScaleItFromTo(target, target.LocalScale, new Vector3(value), duration, delay, curve, onFinished);

    public IEnumerator ScaleItBy(
        Transform target,
        float amount,
        float duration,
        float delay = 0,
        Curve? curve = null,
        Action? onFinished = null) =>
        ScaleItFromTo(target, target.LocalScale, target.LocalScale + new Vector3(amount), duration, delay, curve, onFinished);

    public IEnumerator ScaleItFromTo(
        Transform target,
        float from,
        float to,
        float duration,
        float delay = 0,
        Curve? curve = null,
        Action? onFinished = null) =>
        ScaleItFromTo(target, new Vector3(from), new Vector3(to), duration, delay, curve, onFinished);

    public IEnumerator ScaleItFromTo(
        Transform target,
        Vector3 from,
        Vector3 to,
        float duration,
        float delay = 0,
        Curve? curve = null,
        Action? onFinished = null)
    {
        if (!target.Object.Exists())
            yield break;
        if (delay > 0)
            yield return Wait(delay);
        if (!target.Object.Exists())
            yield break;
        target.LocalScale = from;
        for (var t = 0f; t < 1 && target.Object.Exists();)
        {
            t += game.Host.Time.UnscaledDelta / duration;
            target.LocalScale = Vector3.Lerp(from, to, Math.Clamp(curve?.Evaluate(t) ?? t, 0, 1));
            yield return null;
        }
        if (target.Object.Exists())
            target.LocalScale = to;
        onFinished?.Invoke();
    }

    /// <summary>Fades anything that has an alpha value. The action sets that value.</summary>
    public IEnumerator AlphaIt(
        Action<float> setAlpha,
        float fromAlpha,
        float targetAlpha,
        float duration,
        Curve? curve = null,
        Action? onFinished = null)
    {
        setAlpha(fromAlpha);
        for (var t = 0f; t < 1;)
        {
            t += game.Host.Time.UnscaledDelta / duration;
            setAlpha(float.Lerp(fromAlpha, targetAlpha, Math.Clamp(curve?.Evaluate(t) ?? t, 0, 1)));
            yield return null;
        }
        setAlpha(targetAlpha);
        onFinished?.Invoke();
    }

    public IEnumerator AlphaItIn(Action<float> setAlpha, float duration, Curve? curve = null, Action? onFinished = null) =>
        AlphaIt(setAlpha, 0, 1, duration, curve, onFinished);

    public IEnumerator AlphaItOut(Action<float> setAlpha, float duration, Curve? curve = null, Action? onFinished = null) =>
        AlphaIt(setAlpha, 1, 0, duration, curve, onFinished);
}
