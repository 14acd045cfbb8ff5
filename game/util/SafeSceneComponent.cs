using System.Collections;

namespace Streethaul.Util;

/// <summary>Runs routines whose exceptions are passed to a handler instead of the log.</summary>
public abstract class SafeSceneComponent : SceneComponent
{
    public Routine StartSafeRoutine(IEnumerator routine, Action<Exception>? onError) => StartRoutine(RunSafeRoutine(routine, onError));

    /// <summary>Catches only exceptions of the routine's own steps, not those of routines that it starts.</summary>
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

    /// <summary>Waits until the routine has ended. <paramref name="onComplete"/> is called only if there was no exception.</summary>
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
