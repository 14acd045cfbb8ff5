namespace Streethaul.Engine;

/// <summary>Finds room for small rectangles in a large square. It puts rectangles of about the same height into one row.</summary>
sealed class ShelfPacker(int gap)
{
    readonly List<(int Y, int Height, int UsedWidth)> shelves = [];
    int side, usedHeight;

    public void Restart(int newSide)
    {
        shelves.Clear();
        side = newSide;
        usedHeight = 0;
    }

    /// <summary>Returns the position for a new rectangle, or null if there is no room for it.</summary>
    public (int X, int Y)? Place(int width, int height)
    {
        for (var i = 0; i < shelves.Count; i++)
        {
            var (y, shelfHeight, used) = shelves[i];
            if (height > shelfHeight || shelfHeight > height * 3 / 2 + 2 || used + width > side)
                continue;
            shelves[i] = (y, shelfHeight, used + width + gap);
            return (used, y);
        }
        if (usedHeight + height > side || width > side)
            return null;
        shelves.Add((usedHeight, height, width + gap));
        usedHeight += height + gap;
        return (0, shelves[^1].Y);
    }
}
