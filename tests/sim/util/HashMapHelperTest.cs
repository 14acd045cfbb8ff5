/*
 * Pins down how positions become cells and keys, and which cells a search around a position finds.
 */
using System.Numerics;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests.Sim;

public class HashMapHelperTest
{
    /// <summary>The same cell always has the same key.</summary>
    [Theory]
    [InlineData(0, 0, 0, -769849019)]
    [InlineData(15, 0, -5, 1943581881)]
    public void Positions_have_fixed_keys(float x, float y, float z, int key)
    {
        Assert.Equal(key, HashMapHelper.GetHashMapPosition(new Vector3(x, y, z)));
        Assert.Equal(key, HashMapHelper.GetHashMapRoundPosition(new Vector3(x, y, z)));
    }

    [Fact]
    public void Cells_begin_at_their_lower_border_and_halves_are_rounded_to_even_numbers()
    {
        Assert.Equal(new HashCell(-1, 0, 1), HashMapHelper.GetHashPosition(new Vector3(-0.5f, 0, 10)));
        Assert.Equal(new HashCell(0, 2, 2), HashMapHelper.GetHashRoundPosition(new Vector3(0.5f, 1.5f, 2.5f), 1));
        // With a cell size of 0, 1 and -1 become infinite and both end at int.MinValue, while 0 /
        // 0 is not a number and gives 0.
        Assert.Equal(new HashCell(int.MinValue, int.MinValue, 0), HashMapHelper.GetHashPosition(new Vector3(1, -1, 0), 0));
    }

    [Theory]
    [InlineData(10, 9)]
    [InlineData(2, 1)]
    [InlineData(6, 9)]
    public void A_search_around_a_position_returns_each_neighbouring_cell_once(float offset, int count)
    {
        // X and Z lie 5 m from the borders of their cell. An offset of 6 reaches X 19 and 31, thus
        // cells 1 to 3, but 2 stays inside cell 2.
        var middle = new Vector3(25, 3, -35);
        var keys = HashMapHelper.GetHashMapPosition9Cells(middle, 10, offset);
        // The overload appends: it keeps this first key and adds the middle cell again.
        var list = new List<int> { HashMapHelper.GetHashMapPosition(middle) };
        HashMapHelper.GetHashMapPosition9Cells(list, middle, 10, offset);
        Assert.Equal(count, keys.Count);
        Assert.Equal(keys.AsSpan().ToArray(), list[1..]);
    }
}
