/*
 * Turns the layers of a decoded vector tile into GeoJSON feature collections, written straight
 * into byte buffers. The public and internal entry points all end in the calling thread's
 * TileText, which goes through layers and features, clips each geometry if asked, and appends
 * first its coordinates and then its properties. Tile units become degrees through two
 * DegreeTexts, which must be prepared for a layer before any of its points are written. The
 * finished buffers belong to the caller.
 */
using System.Buffers;
using System.Globalization;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>
/// Writes a decoded vector tile as GeoJSON in degrees, which the mappings read. All property values are written as strings, except for
/// the number "id".
/// </summary>
public static class MapboxToGeoJsonOptimized
{
    /// <summary>
    /// The characters from 0 to 31, the quotation mark and the backslash: JSON forbids these
    /// unescaped inside a string.
    /// </summary>
    static readonly SearchValues<char> escaped = SearchValues.Create([.. Enumerable.Range(0, ' ').Select(c => (char)c), '"', '\\']);

    /// <summary>
    /// One writer for each thread, created at its first use, so workers can convert tiles at the
    /// same time without sharing buffers or a lock.
    /// </summary>
    [ThreadStatic] static TileText? writer;

    public static string ToGeoJson(VectorTile tile, ulong zoomLevel, ulong tileColumn, ulong tileRow, uint? clipBuffer = null)
    {
        using var text = Write(tile, zoomLevel, tileColumn, tileRow, clipBuffer);
        return text.ToString();
    }

    /// <summary>
    /// No text reaches this length, so a new part is never begun and the first is the whole result.
    /// The caller must dispose it, as ToGeoJson does.
    /// </summary>
    internal static TextBytes Write(VectorTile tile, ulong zoomLevel, ulong tileColumn, ulong tileRow, uint? clipBuffer) =>
        WriteParts(tile, zoomLevel, tileColumn, tileRow, clipBuffer, partLength: int.MaxValue)[0];

    /// <summary>
    /// Writes several complete GeoJSON texts. A new one begins with the first feature after a text has reached <paramref
    /// name="partLength"/> bytes.
    /// </summary>
    internal static List<TextBytes> WriteParts(
        VectorTile tile,
        ulong zoomLevel,
        ulong tileColumn,
        ulong tileRow,
        uint? clipBuffer,
        int partLength) =>
        (writer ??= new TileText()).Write(tile, (int)zoomLevel, tileColumn, tileRow, clipBuffer, partLength);

    /// <summary>Escapes what JSON doesn't allow inside a text.</summary>
    internal static void AppendEscaped(TextBytes text, ReadOnlySpan<char> value)
    {
        for (var i = value.IndexOfAny(escaped); i >= 0; i = value.IndexOfAny(escaped))
        {
            text.Append(value[..i]);
            var c = value[i];
            if (c is '"' or '\\')
                text.Append((byte)'\\').Append((byte)c);
            else if (c == '\t')
                text.Append("\\t"u8);
            else if (c == '\n')
                text.Append("\\n"u8);
            else if (c == '\r')
                text.Append("\\r"u8);
            else
                text.Append("\\u"u8).Append(((int)c).ToString("x4"));
            value = value[(i + 1)..];
        }
        text.Append(value);
    }

    /// <summary>Writes tiles on one thread. Reuses its buffers, and coordinates that were already written as text.</summary>
    sealed class TileText
    {
        TextBytes text = null!;
        readonly TileClip clip = new();
        /// <summary>
        /// The world is the number of units along all tiles of the zoom level. At zoom 1 with
        /// extent 4096 it is 8192, so the left edge of column 1 is 4096 * 360 / 8192 - 180 = 0
        /// degrees.
        /// </summary>
        readonly DegreeTexts longitudes = new(static (x, world) => x * 360 / world - 180);
        /// <summary>
        /// The inverse of the Web Mercator projection, with y counted from the north. The middle of
        /// the world gives exp(0) = 1, an arctangent of 45 degrees and so latitude 0; y = 0 gives
        /// about 85.05.
        /// </summary>
        readonly DegreeTexts latitudes =
            new(static (y, world) => 360 / Math.PI * Math.Atan(Math.Exp((180 - y * 360 / world) * Math.PI / 180)) - 90);

        public List<TextBytes> Write(VectorTile tile, int zoom, ulong column, ulong row, uint? clipBuffer, int partLength)
        {
            var parts = new List<TextBytes>();
            var isFirst = true;
            Begin(parts);
            foreach (var layer in tile.Layers)
            {
                if (layer.Name == "poi")
                    continue;
                // Layers may differ in extent, and the cached texts hold for one extent and tile
                // only, so this has to come before the layer's first point.
                longitudes.PrepareLayer(layer.Extent, column, zoom);
                latitudes.PrepareLayer(layer.Extent, row, zoom);
                foreach (var feature in layer)
                {
                    // Without a clip buffer the geometry stays whole. Clipping can leave no parts,
                    // and such a feature is skipped below before anything of it is written.
                    var geometry = clipBuffer is { } buffer ? clip.Clip(feature, buffer) : feature.Geometry;
                    if (feature.Type == GeometryType.Unknown || geometry.PartCount == 0)
                        continue;
                    // Checked only once a feature is certain to follow, so no empty part is added
                    // at the end. The length is tested between features, so a part can exceed
                    // partLength by the last feature in it.
                    if (text.Written.Length >= partLength)
                    {
                        text.Append("]}"u8);
                        Begin(parts);
                        isFirst = true;
                    }
                    if (!isFirst)
                        text.Append((byte)',');
                    // Set only after the skips above, so a skipped feature leaves no stray comma.
                    isFirst = false;
                    AppendGeometry(feature.Type, geometry);
                    AppendProperties(layer, feature);
                }
            }
            text.Append("]}"u8);
            return parts;
        }

        void Begin(List<TextBytes> parts)
        {
            // A new buffer for each part: those already in the list stay untouched by later
            // writing, even when this writer is used for the next tile.
            parts.Add(text = new TextBytes());
            text.Append("""{"type":"FeatureCollection","features":["""u8);
        }

        void AppendGeometry(GeometryType type, TileGeometry geometry)
        {
            var isMulti = geometry.PartCount > 1;
            text.Append("{\"type\":\"Feature\",\"geometry\":{\"type\":\""u8);
            if (isMulti)
                text.Append("Multi"u8);
            // The names of the enum members go into the output as GeoJSON types, with "Multi" in
            // front if needed. Renaming a member would change the format.
            text.Append(type.ToString()).Append("\",\"coordinates\":["u8);
            // A single point is a bare pair, so "coordinates" becomes [lon,lat]; several points
            // each get their own brackets, as in [[lon,lat],[lon,lat]].
            if (type == GeometryType.Point)
                AppendPoints(geometry.Points, isMulti);
            else if (type == GeometryType.LineString && !isMulti)
                AppendPoints(geometry[0], inBrackets: true);
            else
                AppendParts(geometry, asOnePolygon: isMulti && type == GeometryType.Polygon);
            text.Append("]}"u8);
        }

        /// <summary>
        /// Several rings are written as a multi-polygon that has a single polygon with all rings, whether they are holes or not.
        /// </summary>
        void AppendParts(TileGeometry geometry, bool asOnePolygon)
        {
            // GeoJSON nests a multi-polygon one level deeper than a polygon. Two rings become
            // [[[ring],[ring]]] with the outer bracket from AppendGeometry, while two lines become
            // [[line],[line]].
            if (asOnePolygon)
                text.Append((byte)'[');
            for (var i = 0; i < geometry.PartCount; i++)
            {
                text.Append(i == 0 ? "["u8 : ",["u8);
                AppendPoints(geometry[i], inBrackets: true);
                text.Append((byte)']');
            }
            if (asOnePolygon)
                text.Append((byte)']');
        }

        void AppendPoints(ReadOnlySpan<TilePoint> points, bool inBrackets)
        {
            for (var i = 0; i < points.Length; i++)
            {
                if (i > 0)
                    text.Append((byte)',');
                if (inBrackets)
                    text.Append((byte)'[');
                // Longitude comes first, as GeoJSON requires.
                longitudes.Append(text, points[i].X);
                text.Append((byte)',');
                latitudes.Append(text, points[i].Y);
                if (inBrackets)
                    text.Append((byte)']');
            }
        }

        void AppendProperties(TileLayer layer, in TileFeature feature)
        {
            // The id is written without quotation marks, as a number, and the layer's name goes in
            // as "lyr", since the output has no other trace of the layer.
            text.Append(",\"properties\":{\"id\":"u8).Append(feature.Id).Append(",\"lyr\":\""u8);
            AppendEscaped(text, layer.Name);
            text.Append((byte)'"');
            var tags = feature.Tags;
            // Tags are pairs of indexes into the layer's tables: 3, 7 means key 3 with value 7.
            // Hence the step of 2.
            for (var k = 0; k < tags.Length; k += 2)
            {
                text.Append(",\""u8);
                AppendEscaped(text, layer.Keys[tags[k]]);
                text.Append("\":\""u8);
                AppendEscaped(text, layer.Values[tags[k + 1]].ToString(CultureInfo.CurrentCulture));
                text.Append((byte)'"');
            }
            // Closes the properties and then the feature, which AppendGeometry left open; the two
            // must be called in this order.
            text.Append("}}"u8);
        }
    }
}
