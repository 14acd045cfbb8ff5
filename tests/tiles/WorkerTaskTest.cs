/*
 * Queues more short tasks than may run at once and steps the host until their callbacks have
 * arrived. The tasks count themselves under a lock because they overlap, while the callbacks add
 * to a plain counter that relies on the main thread.
 */
using Streethaul.Engine;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests;

public class WorkerTaskTest
{
    [Fact]
    public void Results_are_returned_on_the_main_thread_and_at_most_five_tasks_run_at_once()
    {
        using var host = new Host();
        host.Load("Drive", s => s.Create("Dispatcher").Add<MainThreadDispatcher>());
        var queue = new TileDataProcessQueue();
        var main = Environment.CurrentManagedThreadId;
        var running = 0;
        var most = 0;
        var done = 0;
        var failed = "";
        var gate = new object();
        for (var i = 0; i < 12; i++)
            queue.EnqueueTask(() =>
            {
                lock (gate)
                    most = Math.Max(most, ++running);
                Thread.Sleep(5);
                lock (gate)
                    running--;
            }, () => done += Environment.CurrentManagedThreadId == main ? 1 : 100, null, "work");
        queue.EnqueueTask(() => throw new InvalidOperationException("no"), () => done += 100, e => failed = e.Message, "fails");
        TileDataThreading.RunTaskAsync(() => { }, "1/2", id => done += id == "1/2" ? 1 : 100, "", "");

        // Twelve tasks and the one from RunTaskAsync give 13. A callback on a wrong thread, with a
        // wrong id or after the failure adds 100, which the equality below exposes.
        host.StepUntil(() => done >= 13 && failed != "");
        Assert.Equal((13, "no"), (done, failed));
        Assert.InRange(most, 1, 5);
    }
}
