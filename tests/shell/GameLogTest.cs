/*
 * Runs GameLog several times on one temporary folder to check that the last words of an ended game
 * outlive later starts.
 */
using Streethaul.App;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Shell;

public sealed class GameLogTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-log").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void The_log_says_why_a_game_ended_even_after_the_next_start()
    {
        const string End = "The game had to stop.";
        using (new GameLog(folder))
            Log.Info(End);
        // The first log is still open here, so the second must choose another file and leave
        // log.last.txt alone.
        using (new GameLog(folder))
        using (var second = new GameLog(folder))
            Assert.Equal(Path.Combine(folder, "log2.txt"), second.Path);
        Assert.Contains(End, File.ReadAllText(Path.Combine(folder, "log.last.txt")));
    }
}
