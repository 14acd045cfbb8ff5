using System.Runtime;

namespace Streethaul.App;

/// <summary>
/// Chooses when the garbage collector goes through all memory. That belongs behind the loading screen, where nobody sees a pause of a
/// tenth of a second. On the road the runtime does it in the background, but now and then it holds up all threads for it nevertheless.
/// </summary>
sealed class MemoryCleaner
{
    /// <summary>Bytes. Ten minutes on the road leave a fifth of it. After a very long drive the runtime chooses by itself again.</summary>
    const long MuchGarbage = 384 << 20;

    bool wasCovered;
    long kept;
    int collections;

    /// <summary>To be called in every frame. Tells whether it took the time of several.</summary>
    public bool Clean(bool isCovered)
    {
        var (uncovers, covers) = (wasCovered && !isCovered, isCovered && !wasCovered);
        wasCovered = isCovered;
        if (uncovers) CleanAll();
        else if (covers || HasMuchGarbage()) GCSettings.LatencyMode = GCLatencyMode.Interactive;
        return uncovers;
    }

    /// <summary>What the last scene has left goes at once: otherwise the process would grow from job to job.</summary>
    void CleanAll()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        kept = GC.GetTotalMemory(forceFullCollection: false);
        GCSettings.LatencyMode = GCLatencyMode.LowLatency;
    }

    /// <summary>Memory is added up only after a collection: nothing else can have moved garbage to where it stays.</summary>
    bool HasMuchGarbage()
    {
        if (GCSettings.LatencyMode != GCLatencyMode.LowLatency || collections == GC.CollectionCount(1)) return false;
        collections = GC.CollectionCount(1);
        return GC.GetTotalMemory(forceFullCollection: false) > kept + MuchGarbage;
    }
}
