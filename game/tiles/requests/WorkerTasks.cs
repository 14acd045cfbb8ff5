using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Runs pieces of a tile's work side by side on worker tasks. One that fails doesn't stop the others.</summary>
sealed class WorkerTasks(string identifier, string groupLabel)
{
    int running;

    /// <summary>Title and error of what failed, in the order in which it was started. Complete when <see cref="Run"/> has ended.</summary>
    public readonly List<(string Title, Exception Error)> Errors = [];

    public IEnumerator Run(params (string Title, Action Work)[] tasks)
    {
        var errors = new Exception?[tasks.Length];
        running = tasks.Length;
        for (var i = 0; i < tasks.Length; i++)
        {
            var index = i;
            TileDataThreading.RunTaskAsync(
                () => errors[index] = Try(tasks[index].Work),
                identifier,
                _ => running--,
                tasks[i].Title,
                groupLabel);
        }
        while (running > 0)
        {
            yield return null;
            if (running > 0)
                yield return null;
        }
        for (var i = 0; i < tasks.Length; i++)
            if (errors[i] is { } error)
                Errors.Add((tasks[i].Title, error));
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
