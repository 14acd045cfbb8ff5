using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Runs the tasks one after another on the calling thread. An exception isn't caught, so that it reaches the caller.</summary>
sealed class ImmediateTasks : ITileTasks
{
    public IEnumerator Run(NamedWork[] tasks, List<Exception> errors)
    {
        foreach (var (_, work) in tasks)
            work();
        yield break;
    }

    /// <summary>Runs a routine that consists of such tasks, without waiting for a frame.</summary>
    public static void RunToEnd(IEnumerator steps)
    {
        while (steps.MoveNext())
            RunToEnd((IEnumerator)steps.Current!);
    }
}
