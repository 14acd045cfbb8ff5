/*
 * Builds a NeighborSnapshot from a small block of streets and checks which features count as
 * neighbours, by index, by object and by slot, and when the snapshot is out of date.
 */
using System.Numerics;
using Streethaul.Features;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests;

public class NeighborSnapshotTest
{
    static readonly TileConfiguration configuration = new();

    static Line Street(Vector3 shift, float x1, float z1, float x2, float z2) =>
        new([shift + new Vector3(x1, 0, z1), shift + new Vector3(x2, 0, z2)], null, Vector3.Zero);

    /// <summary>Two short streets in one cell, one across the tile, and one alone in a corner.</summary>
    static TileFeaturesBlock Town(Vector3 shift)
    {
        var block = new TileFeaturesBlock("Town");
        // These get the indices 0, 1 and 2 in the snapshot. The last passes through the cell of
        // the other two, though its ends are far away.
        block.Add(Line.RawSlot, [Street(shift, 10, 10, 20, 10), Street(shift, 100, 50, 120, 60), Street(shift, -1200, 0, 1200, 0)]);
        block.Add(Line.FinalizedSlot, [Street(shift, -1200, -1200, -1190, -1200)]);
        return block;
    }

    [Theory]
    [InlineData(0)]
    [InlineData(24460)]
    public void Features_that_share_a_cell_are_neighbours_wherever_the_tile_lies(float east)
    {
        // Streets and centre are shifted alike, so both cases must give the same neighbours.
        var center = new Vector3(east, 0, -east);
        var block = Town(center);
        // The block holds nothing for Road.Slot, which must give an empty result and no error.
        var snapshot = NeighborSnapshot.Build(block, [Line.RawSlot, Line.FinalizedSlot, Road.Slot], configuration, center);

        Assert.Equal([1, 2], snapshot.NeighborsOf(0).ToArray());
        Assert.Equal([0, 1], snapshot.NeighborsOf(2).ToArray().Order());
        Assert.Equal([snapshot[1], snapshot[2]], snapshot.GetAllNeighbors(0));
        Assert.Equal([snapshot[1], snapshot[2]], snapshot.GetNeighborsOfSlot<Line>(Line.RawSlot, 0, out var withinSlot));
        Assert.Equal([1, 2], withinSlot);
        Assert.Empty(snapshot.NeighborsOf(snapshot.IndexOf(Line.FinalizedSlot, 0)).ToArray());
        Assert.Empty(snapshot.GetNeighborsOfSlot<Road>(Road.Slot, 0));
        // HighlightSlot wasn't among the slots given to Build, hence -1.
        Assert.Equal(-1, snapshot.IndexOf(Line.HighlightSlot, 0));
        Assert.True(snapshot.AnyNeighborInSlotsMatches([Line.RawSlot], 0, f => f == snapshot[2]));

        Assert.False(snapshot.IsStale(block));
        // Even adding an empty list makes the snapshot stale.
        block.Add(Line.FinalizedSlot, []);
        Assert.True(snapshot.IsStale(block));
    }
}
