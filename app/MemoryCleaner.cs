using System.Diagnostics;

namespace Streethaul.App;

/// <summary>
/// Chooses when the garbage collector goes through all memory: thoroughly behind the loading screen, where nobody sees a pause of a tenth
/// of a second, and on the road in the background.
/// </summary>
sealed class MemoryCleaner
{
    /// <summary>
    /// The runtime ends its background thread after 20 seconds without work. Where it has to start a new one while all processors are busy,
    /// it now and then gives up and holds up the whole game for the same work. So the thread gets work in time.
    /// </summary>
    static readonly TimeSpan Rest = TimeSpan.FromSeconds(15);

    readonly Stopwatch sinceLast = Stopwatch.StartNew();
    bool wasCovered;

    /// <summary>To be called in every frame. Tells whether it took the time of several.</summary>
    public bool Clean(bool isCovered)
    {
        var uncovers = wasCovered && !isCovered;
        wasCovered = isCovered;
        if (!uncovers && sinceLast.Elapsed < Rest)
            return false;
        // What the last scene has left goes at once: otherwise the process would grow from job to job.
        if (uncovers)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        sinceLast.Restart();
        return uncovers;
    }
}
