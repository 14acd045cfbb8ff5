/*
 * Checks that vector tiles survive writing and reading, are clipped at their edges, and are
 * rejected when damaged. Tile makes small tiles with LayerWriter and TileWriter, VectorTile reads
 * them, and Text turns geometry into a string that is easy to compare. Other tests read the tiles
 * in the cities folder, which has to lie next to the test program.
 */
using System.IO.Compression;
using Streethaul.VectorTiles;
using Xunit;

namespace Streethaul.Tests.Maps;

public class VectorTileTest
{
    static readonly string Cities = Path.Combine(AppContext.BaseDirectory, "cities");

    static TilePoint[] Part(params int[] xy) => [.. xy.Chunk(2).Select(p => new TilePoint(p[0], p[1]))];

    static byte[] Tile(GeometryType type, params TilePoint[][] parts)
    {
        var layer = new LayerWriter("layer");
        layer.Add(ulong.MaxValue, type, [], parts);
        return TileWriter.Write([layer]);
    }

    static string Text(TileGeometry geometry)
    {
        var parts = new List<string>();
        for (var i = 0; i < geometry.PartCount; i++)
            parts.Add(string.Join(' ', geometry[i].ToArray().Select(p => $"{p.X},{p.Y}")));
        return string.Join(" | ", parts);
    }

    static byte[] Bomb()
    {
        using var packed = new MemoryStream();
        // The inner block has to end before ToArray, since GZipStream writes its last bytes when
        // it is disposed. The 66 megabytes of zeros shrink to a small fraction.
        using (var zip = new GZipStream(packed, CompressionLevel.Fastest, leaveOpen: true))
            for (var megabyte = 0; megabyte < 66; megabyte++)
                zip.Write(new byte[1 << 20]);
        return packed.ToArray();
    }

    [Fact]
    public void Written_features_are_read_back_with_their_properties_and_parts()
    {
        var layer = new LayerWriter("things", 512);
        layer.Add(7, GeometryType.Point, new Dictionary<string, TileValue>
        {
            ["a"] = "ä", ["b"] = 1.5f, ["c"] = 0.1, ["d"] = -3,
            ["e"] = ulong.MaxValue, ["f"] = true
        }, [Part(1, 2), Part(3, 4)]);
        layer.Add(ulong.MaxValue, GeometryType.Polygon, new Dictionary<string, TileValue> { ["d"] = -3 },
            [Part(0, 0, 9, 0, 9, 9, 0, 0), Part(-5, 5, 6, 6, 5, 7, -5, 5)]);
        // The empty layer isn't found again, as the tile then has a single layer.
        var tile = VectorTile.Read(Gzip.Pack(TileWriter.Write([layer, new LayerWriter("empty")])));

        var read = Assert.Single(tile.Layers);
        Assert.Equal(("things", 512u, 2), (read.Name, read.Extent, read.FeatureCount));
        // There is no property g. Its value gives an empty text, hence the space at the end.
        Assert.Equal("ä 1.5 0.1 -3 18446744073709551615 True ", string.Join(' ', "abcdefg".Select(k => read[0][k.ToString()].ToString())));
        Assert.Equal("1,2 | 3,4", Text(read[0].Geometry));
        Assert.Equal((ulong.MaxValue, GeometryType.Polygon, -3L), (read[1].Id, read[1].Type, read[1]["d"].AsSigned));
        Assert.Equal("0,0 9,0 9,9 0,0 | -5,5 6,6 5,7 -5,5", Text(read[1].Geometry));
    }

    [Fact]
    public void Geometry_is_clipped_at_the_edge_of_the_tile()
    {
        // One TileClip makes all the cuts, so remains of an earlier call would show in a later
        // one.
        var clip = new TileClip();
        void Cut(GeometryType type, TilePoint[][] parts, string expected, uint buffer = 0) =>
            Assert.Equal(expected, Text(clip.Clip(VectorTile.Read(Tile(type, parts)).Layers[0][0], buffer)));

        Cut(GeometryType.LineString, [Part(0, 0, 4096, 4096)], "0,0 4096,4096");
        // The line leaves the tile at x = 4096 and comes back, so it falls into two parts.
        Cut(GeometryType.LineString, [Part(-100, 50, 100, 50, 5000, 50, 5000, 70, 4000, 70)], "0,50 100,50 4096,50 | 4096,70 4000,70");
        // The buffer of 64 moves the left border from 0 to -64.
        Cut(GeometryType.LineString, [Part(-100, 50, 100, 50)], "-64,50 100,50", 64);
        // The first line is at y = -0.5 where x is 0, and so misses the corner. The second only
        // touches the border with its end.
        Cut(GeometryType.LineString, [Part(-100, 100, 100, -101), Part(-5, 0, 0, 0)], "");
        // A point on the border still belongs to the tile.
        Cut(GeometryType.Point, [Part(-1, 0), Part(4096, 4096), Part(4097, 0)], "4096,4096");
        Cut(GeometryType.Polygon, [Part(-10, 10, 10, 10, 10, 30, -10, 30, -10, 10)], "0,10 10,10 10,30 0,30 0,10");
        // The first ring surrounds the tile and becomes its outline, while the second lies wholly
        // outside and vanishes.
        Cut(GeometryType.Polygon, [Part(-9, -9, 5000, -9, 5000, 5000, -9, 5000, -9, -9), Part(-9, -9, -9, -5, -5, -5, -9, -9)],
            "0,4096 0,0 4096,0 4096,4096 0,4096");
    }

    [Fact]
    public void Every_tile_of_both_cities_is_readable()
    {
        var files = Directory.GetFiles(Cities, "*.pbf", SearchOption.AllDirectories);
        Assert.Equal(384, files.Length);
        var features = 0;
        Parallel.ForEach(files, file =>
        {
            var tile = VectorTile.Read(File.ReadAllBytes(file), file);
            // Several threads add to the sum at once, and a plain addition could lose counts.
            Interlocked.Add(ref features, tile.Layers.Sum(l => l.FeatureCount));
        });
        Assert.InRange(features, 200_000, 2_000_000);
    }

    [Fact]
    public void Damaged_tiles_are_rejected_with_their_name()
    {
        var good = Tile(GeometryType.LineString, Part(1, 1, 2, 2));
        // A gzip file ends with 8 bytes of checksum and length, so the case that removes 9 also
        // cuts into the compressed data.
        var packed = Gzip.Pack(good);
        // The key is also the name given to Read, with which the message has to begin.
        var cases = new Dictionary<string, byte[]>
        {
            ["cut off"] = good[..^3],
            ["cut off while packed"] = packed[..^9],
            ["web page"] = "<!DOCTYPE html><html></html>"u8.ToArray(),
            ["picture"] = [0x89, (byte)'P', (byte)'N', (byte)'G', 13, 10, 26, 10],
            ["endless number"] = [.. Enumerable.Repeat((byte)0xFF, 50)],
            ["length beyond the end"] = [0x1A, 0xFF, 0xFF, 0xFF, 0xFF, 0x0F, 1],
            // A layer "x" with one feature, whose geometry claims to have half a billion points.
            ["points that are not there"] = [0x1A, 13, 0x0A, 1, (byte)'x', 0x12, 8, 0x18, 2, 0x22, 4, 0xF9, 0xFF, 0xFF, 0x7F],
            ["property that is not there"] = [0x1A, 9, 0x0A, 1, (byte)'x', 0x12, 4, 0x12, 2, 5, 5],
            ["property without value"] = [0x1A, 8, 0x0A, 1, (byte)'x', 0x12, 3, 0x12, 1, 0],
            ["unpacks to far too much"] = Bomb(),
        };
        foreach (var (name, bytes) in cases)
            Assert.StartsWith(
                name + " is not a readable map tile",
                Assert.Throws<InvalidDataException>(() => VectorTile.Read(bytes, name)).Message);
    }

    [Fact]
    public void Real_tiles_with_random_changes_never_crash_the_reader()
    {
        var packed = File.ReadAllBytes(Path.Combine(Cities, "astana/14/11440/5470.pbf"));
        // The seeds are fixed, so that damage which crashes the reader can be repeated.
        var read = Enumerable.Range(0, 300).Count(i => DamagedTile.Read(packed, new Random(i)));
        // If all tiles were rejected at their first bytes, the rest of the reader would be untested.
        Assert.InRange(read, 10, 290);
    }
}
