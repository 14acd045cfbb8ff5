using Streethaul.App;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>A process of its own that plays a saved company by itself until it is killed. <c>./play --drive</c> wouldn't save.</summary>
static class DoomedGame
{
    public const string Word = "--doomed-game";

    public static void Play(string folder)
    {
        using var log = new GameLog(folder);
        using var run = new GameRun(Options.Read(["--drive", "--quality", "0", "--window", "320x180"]), log, new PersistentFolder(folder));
        run.Play();
    }
}
