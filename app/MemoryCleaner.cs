using System.Diagnostics;

namespace Streethaul.App;

/// <summary>
/// Makes the garbage collector clean all memory: thoroughly when the loading screen ends, where nobody notices a pause of a tenth of a
/// second, and in the background during the drive.
/// </summary>
sealed class MemoryCleaner
{
    /// <summary>
    /// The time between two collections in the background. It is below 20 seconds, after which the runtime ends the idle thread that does
    /// them. If a new one has to start while all processors are busy, that sometimes fails, and the whole game stops for the collection.
    /// </summary>
    static readonly TimeSpan Interval = TimeSpan.FromSeconds(15);

    readonly Stopwatch sinceLast = Stopwatch.StartNew();
    bool wasCovered;

    /// <summary>Starts a collection if one is due. Call it in every frame. Returns true if it took as long as several frames.</summary>
    public bool Clean(bool isCovered)
    {
        var uncovers = wasCovered && !isCovered;
        wasCovered = isCovered;
        if (!uncovers && sinceLast.Elapsed < Interval)
            return false;
        // Frees the memory of the last scene completely. Otherwise the process would grow from job to job.
        if (uncovers)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        sinceLast.Restart();
        return uncovers;
    }
}
