namespace Streethaul.Engine;

public static class Listeners
{
    /// <summary>Calls all listeners. If one fails, its error is logged, and the others are told all the same.</summary>
    /// <param name="listeners">Null if nobody listens.</param>
    /// <param name="awaited">What they wait for, as the end of a sentence.</param>
    public static void Tell<T>(T? listeners, string awaited, Action<T> call) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try
            {
                call(listener);
            }
            catch (Exception e)
            {
                Log.Error($"Somebody who waits for {awaited} failed: {e}");
            }
    }
}
