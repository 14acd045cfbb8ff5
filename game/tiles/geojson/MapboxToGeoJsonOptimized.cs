using System.Globalization;
using System.Text;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>
/// Writes a decoded vector tile as one GeoJSON text in degrees, the form in which the mappings read it. All property
/// values become texts; "id" alone is a number.
/// </summary>
public static class MapboxToGeoJsonOptimized
{
    const int FirstCapacity = 65536;

    [ThreadStatic] static TileText? writer;

    public static string ToGeoJson(VectorTile tile, ulong zoomLevel, ulong tileColumn, ulong tileRow, uint? clipBuffer = null) =>
        Write(tile, zoomLevel, tileColumn, tileRow, clipBuffer).ToString();

    /// <summary>This thread's own builder, good until its next tile.</summary>
    internal static StringBuilder Write(VectorTile tile, ulong zoomLevel, ulong tileColumn, ulong tileRow, uint? clipBuffer) =>
        (writer ??= new TileText()).Write(tile, (int)zoomLevel, tileColumn, tileRow, clipBuffer);

    /// <summary>Escapes what JSON doesn't allow inside a text.</summary>
    public static void AppendEscaped(StringBuilder text, string? value)
    {
        if (value is null) return;
        foreach (var c in value)
        {
            if (c is '"' or '\\') text.Append('\\').Append(c);
            else if (c >= ' ') text.Append(c);
            else if (c == '\t') text.Append("\\t");
            else if (c == '\n') text.Append("\\n");
            else if (c == '\r') text.Append("\\r");
            else text.Append("\\u").Append(((int)c).ToString("x4"));
        }
    }

    /// <summary>One thread's builder with the storage it has grown to.</summary>
    sealed class TileText
    {
        readonly StringBuilder text = new(FirstCapacity);
        readonly TileClip clip = new();
        readonly DegreeTexts longitudes = new(static (x, world) => x * 360 / world - 180);
        readonly DegreeTexts latitudes = new(static (y, world) => 360 / Math.PI * Math.Atan(Math.Exp((180 - y * 360 / world) * Math.PI / 180)) - 90);

        public StringBuilder Write(VectorTile tile, int zoom, ulong column, ulong row, uint? clipBuffer)
        {
            text.Clear().Append("""{"type":"FeatureCollection","features":[""");
            var isFirst = true;
            foreach (var layer in tile.Layers)
            {
                if (layer.Name == "poi") continue;
                longitudes.Use(layer.Extent, column, zoom);
                latitudes.Use(layer.Extent, row, zoom);
                foreach (var feature in layer)
                {
                    var geometry = clipBuffer is { } buffer ? clip.Clip(feature, buffer) : feature.Geometry;
                    if (feature.Type == GeometryType.Unknown || geometry.PartCount == 0) continue;
                    if (!isFirst) text.Append(',');
                    isFirst = false;
                    AppendGeometry(feature.Type, geometry);
                    AppendProperties(layer, feature);
                }
            }
            return text.Append("]}");
        }

        void AppendGeometry(GeometryType type, TileGeometry geometry)
        {
            var isMulti = geometry.PartCount > 1;
            text.Append("""{"type":"Feature","geometry":{"type":""").Append('"');
            text.Append(isMulti ? "Multi" : "").Append(type.ToString()).Append("\",\"coordinates\":[");
            if (type == GeometryType.Point) AppendPoints(geometry.Points, isMulti);
            else if (type == GeometryType.LineString && !isMulti) AppendPoints(geometry[0], inBrackets: true);
            else AppendParts(geometry, asOnePolygon: isMulti && type == GeometryType.Polygon);
            text.Append("]}");
        }

        /// <summary>Several rings, holes or not, come out as a multi-polygon with one polygon of all of them.</summary>
        void AppendParts(TileGeometry geometry, bool asOnePolygon)
        {
            if (asOnePolygon) text.Append('[');
            for (var i = 0; i < geometry.PartCount; i++)
            {
                text.Append(i == 0 ? "[" : ",[");
                AppendPoints(geometry[i], inBrackets: true);
                text.Append(']');
            }
            if (asOnePolygon) text.Append(']');
        }

        void AppendPoints(ReadOnlySpan<TilePoint> points, bool inBrackets)
        {
            for (var i = 0; i < points.Length; i++)
            {
                if (i > 0) text.Append(',');
                if (inBrackets) text.Append('[');
                longitudes.Append(text, points[i].X);
                text.Append(',');
                latitudes.Append(text, points[i].Y);
                if (inBrackets) text.Append(']');
            }
        }

        void AppendProperties(TileLayer layer, in TileFeature feature)
        {
            text.Append(""","properties":{"id":""").Append(feature.Id).Append(""","lyr":""").Append('"');
            AppendEscaped(text, layer.Name);
            text.Append('"');
            var tags = feature.Tags;
            for (var k = 0; k < tags.Length; k += 2)
            {
                text.Append(",\"");
                AppendEscaped(text, layer.Keys[tags[k]]);
                text.Append("\":\"");
                AppendEscaped(text, layer.Values[tags[k + 1]].ToString(CultureInfo.CurrentCulture));
                text.Append('"');
            }
            text.Append("}}");
        }
    }
}

/// <summary>The door that the simple requester and the debug tools use; the text is the same.</summary>
public static class MapboxToGeoJson
{
    public static string ToGeoJson(VectorTile tile, ulong zoomLevel, ulong tileColumn, ulong tileRow, uint? clipBuffer = null) =>
        MapboxToGeoJsonOptimized.ToGeoJson(tile, zoomLevel, tileColumn, tileRow, clipBuffer);
}
