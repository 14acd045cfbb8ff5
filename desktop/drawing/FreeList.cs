/*
 * Hands out ranges by first fit: Reserve takes the lowest hole that is large enough, or else
 * extends End. Release merges a range with free neighbours, so holes never touch each other or
 * End.
 */
namespace Streethaul.Desktop;

/// <summary>Manages free space in a growing buffer: reserves ranges and takes them back.</summary>
sealed class FreeList
{
    /// <summary>
    /// Start of each hole, mapped to its length.
    /// </summary>
    readonly SortedList<int, int> holes = [];

    /// <summary>The end of the last reserved range.</summary>
    public int End { get; private set; }

    public int Reserve(int length)
    {
        for (var i = 0; i < holes.Count; i++)
        {
            var start = holes.GetKeyAtIndex(i);
            var size = holes.GetValueAtIndex(i);
            if (size < length)
                continue;
            holes.RemoveAt(i);
            // Reserving 4 from a hole of 10 at 20 returns 20 and leaves 6 at 24.
            if (size > length)
                holes.Add(start + length, size - length);
            return start;
        }
        End += length;
        return End - length;
    }

    public void Release(int start, int length)
    {
        if (length == 0)
            return;
        if (holes.Remove(start + length, out var behind))
            length += behind;
        // Only the nearest hole that starts before the range can touch it, so the search stops
        // there.
        for (var i = holes.Count - 1; i >= 0; i--)
        {
            var before = holes.GetKeyAtIndex(i);
            if (before > start)
                continue;
            if (before + holes.GetValueAtIndex(i) != start)
                break;
            start = before;
            length += holes.GetValueAtIndex(i);
            holes.RemoveAt(i);
            break;
        }
        if (start + length == End)
            End = start;
        else
            holes.Add(start, length);
    }
}
