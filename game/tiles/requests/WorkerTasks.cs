/*
 * Starts every task at once, then waits until the completion callbacks have counted them all down.
 * Exceptions don't stop the other tasks; they are handed to the caller's list at the end.
 */
using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Runs all tasks at once on worker tasks.</summary>
sealed class WorkerTasks(string identifier) : ITileTasks
{
    public IEnumerator Run(NamedWork[] tasks, List<Exception> errors)
    {
        // One place for each task, so the errors are reported in the order of the tasks, not in
        // the order they finished.
        var errorOfTask = new Exception?[tasks.Length];
        var running = tasks.Length;
        for (var i = 0; i < tasks.Length; i++)
        {
            // The lambda needs its own copy: a for loop has a single i, which may have moved on by
            // the time the task runs.
            var index = i;
            TileDataThreading.RunTaskAsync(
                () => errorOfTask[index] = Try(tasks[index].Work),
                identifier,
                _ => running--,
                tasks[i].Title,
                groupLabel: "");
        }
        // An empty array ends here without waiting.
        while (running > 0)
            yield return null;
        errors.AddRange(errorOfTask.OfType<Exception>());
    }

    static Exception? Try(Action work)
    {
        try
        {
            work();
            return null;
        }
        catch (Exception e)
        {
            return e;
        }
    }
}
