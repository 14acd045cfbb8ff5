/*
 * Cuts each shape into pieces, one set for each tile it reaches, and later writes the tiles to
 * disk. Add finds the tiles under the shape's bounds, lets Pieces clip the shape to each of them,
 * and puts the result in the layer that Layer finds or creates for that tile. The layers
 * dictionary holds everything between these steps, so Write and Counts see just what was added
 * before they are called.
 */
using NetTopologySuite.Geometries;
using NetTopologySuite.Precision;
using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>Cuts shapes at the borders of tiles, and collects the pieces in the layers of their tiles.</summary>
sealed class MapTileCutter(TileWindow window, GeometryFactory factory)
{
    const int Extent = TileWindow.Extent;

    /// <summary>
    /// Write and Counts go through this list, so features in a layer that isn't named here are
    /// neither written nor counted.
    /// </summary>
    static readonly string[] LayerOrder =
    [
        "water", "landcover", "landuse", "boundary", "transportation", "building", "transportation_name", "housenumber"
    ];

    static readonly PrecisionModel WholeNumbers = new(1);

    readonly Dictionary<(int X, int Y, string Layer), LayerWriter> layers = [];
    uint nextId = 1;   // Ids of the source aren't used, because the game reads ids as signed 32-bit numbers.

    public void Add(MapEntry entry, MapShape shape)
    {
        // The id is taken once per shape, so its pieces in neighbouring tiles share it.
        var id = nextId++;
        var around = shape.EnvelopeInternal;
        // The range is clamped to the window. A shape spanning columns -1 to 2 in a window of two
        // columns is cut for columns 0 and 1.
        for (var x = Math.Max(0, Tile(around.MinX)); x <= Math.Min(window.Columns - 1, Tile(around.MaxX)); x++)
            for (var y = Math.Max(0, Tile(around.MinY)); y <= Math.Min(window.Rows - 1, Tile(around.MaxY)); y++)
                if (Pieces(shape, x, y) is { Count: > 0 } pieces)
                    Layer(x, y, entry.Layer).Add(id, TypeOf(shape), entry.Tags, pieces);
    }

    /// <summary>
    /// Floor matters left of and above the window: half a tile before it gives -1, where a plain
    /// cast would give 0.
    /// </summary>
    static int Tile(double position) => (int)Math.Floor(position / Extent);

    static GeometryType TypeOf(MapShape shape) => shape.Dimension switch
    {
        Dimension.Point => GeometryType.Point,
        Dimension.Curve => GeometryType.LineString,
        _ => GeometryType.Polygon,
    };

    LayerWriter Layer(int x, int y, string name)
    {
        if (!layers.TryGetValue((x, y, name), out var layer))
            layers[(x, y, name)] = layer = new(name);
        return layer;
    }

    List<TilePoint[]> Pieces(MapShape shape, int x, int y)
    {
        var pieces = new TilePieces(x * Extent, y * Extent);
        var box = TileWindow.TileEnvelope(x, y);
        // Lines are cut by LineCut. A point or area wholly inside the tile skips the intersection
        // and is used as it is.
        if (shape.Dimension == Dimension.Curve)
            foreach (var line in LineCut.Cut(shape, box))
                pieces.AddLine(line);
        else
            AddPointsAndAreas(
                box.Contains(shape.EnvelopeInternal) ? shape : shape.Intersection(factory.ToGeometry(box)),
                shape.Dimension,
                pieces);
        return pieces.Parts;
    }

    static void AddPointsAndAreas(MapShape cut, Dimension wanted, TilePieces pieces)
    {
        // Rounding to whole numbers can make an area invalid. This method rounds it so that it stays valid.
        if (cut.Dimension == Dimension.Surface)
            cut = GeometryPrecisionReducer.Reduce(cut, WholeNumbers);
        for (var i = 0; i < cut.NumGeometries; i++)
        {
            // An area that only touches the tile's border is cut to a line or a point. Comparing
            // with the wanted dimension drops such leftovers.
            if (cut.GetGeometryN(i) is Point point && wanted == Dimension.Point && !point.IsEmpty)
                pieces.AddPoint(point.Coordinate);
            if (cut.GetGeometryN(i) is Polygon area && wanted == Dimension.Surface)
                pieces.AddArea(area);
        }
    }

    /// <summary>Writes each tile of the window to FOLDER/14/COLUMN/ROW.pbf, even if it is empty.</summary>
    /// <returns>The number of bytes written.</returns>
    public long Write(string folder)
    {
        long bytes = 0;
        for (var x = 0; x < window.Columns; x++)
            for (var y = 0; y < window.Rows; y++)
            {
                // A tile has only the layers that received a feature, so each key is checked
                // before it is read.
                var tile = Gzip.Pack(TileWriter.Write(LayerOrder.Where(l => layers.ContainsKey((x, y, l))).Select(l => layers[(x, y, l)])));
                var column = Directory.CreateDirectory(Path.Combine(folder, $"{WebMercator.Zoom}", $"{window.FirstColumn + x}"));
                File.WriteAllBytes(Path.Combine(column.FullName, $"{window.FirstRow + y}.pbf"), tile);
                bytes += tile.Length;
            }
        return bytes;
    }

    /// <summary>
    /// A shape cut into three tiles was added to three layers, and so adds three to the sum.
    /// </summary>
    public IEnumerable<(string Layer, int Features)> Counts() =>
        LayerOrder.Select(name => (name, layers.Where(l => l.Key.Layer == name).Sum(l => l.Value.FeatureCount)));
}
