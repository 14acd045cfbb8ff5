using System.Collections;

namespace Streethaul.Util;

/// <summary>Runs routines whose errors go to a handler instead of ending in the log.</summary>
public abstract class SafeSceneComponent : SceneComponent
{
    public Routine StartSafeRoutine(IEnumerator routine, Action<Exception>? onError) => StartRoutine(RunSafeRoutine(routine, onError));

    /// <summary>Only errors of the routine's own steps are caught, not those of routines that it starts.</summary>
    public static IEnumerator RunSafeRoutine(IEnumerator routine, Action<Exception>? onError, Action? onComplete = null)
    {
        while (true)
        {
            try
            {
                if (!routine.MoveNext())
                    break;
            }
            catch (Exception error)
            {
                onError?.Invoke(error);
                yield break;
            }
            yield return routine.Current;
        }
        onComplete?.Invoke();
    }

    /// <summary>Waits for the guarded routine's outcome; <paramref name="onComplete"/> follows only a normal end.</summary>
    public IEnumerator StartAndRunSafeRoutine(IEnumerator routine, Action<Exception>? onError, Action? onComplete)
    {
        var failed = false;
        var done = false;
        yield return StartRoutine(RunSafeRoutine(routine, error =>
        {
            failed = true;
            onError?.Invoke(error);
        }, () => done = true));
        while (!done && !failed)
            yield return null;
        if (!failed)
            onComplete?.Invoke();
    }

    public static void SafeAction(Action? action, Action<Exception>? onError)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception error)
        {
            onError?.Invoke(error);
        }
    }
}
