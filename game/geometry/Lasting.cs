namespace Streethaul.Geometry;

static class Lasting
{
    /// <summary>
    /// An array that lives as long as its map tile. PERF: an ordinary one is copied twice on its way to the old generation, while
    /// all threads stand still; that was two thirds of what a tile's buildings cost. A pinned one stays where it is.
    /// </summary>
    public static T[] Array<T>(int length) where T : unmanaged => GC.AllocateArray<T>(length, pinned: true);
}
