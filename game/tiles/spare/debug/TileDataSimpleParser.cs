using System.Numerics;
using System.Text.Json;
using Streethaul.Geometry.YelvarGeometry;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>
/// Draws the buildings of one tile directly from the map data, without the mappings. So one sees whether a fault lies in the map itself.
/// </summary>
public sealed class TileDataSimpleParser : SceneComponent
{
    const float UnitsPerDegree = 60000;

    /// <summary>The last tile as text, and the same text parsed.</summary>
    public string geoJson = "";
    public JsonElement jObject;

    Vector2d? origin;

    protected override void FirstFrame()
    {
        TileDataRequester.Instance.TileDataFetched += Draw;
        TileDataRequester.Instance.RequestManualTile(eTileRoutine.StandardVisualization);
    }

    protected override void TurnedOff() => TileDataRequester.Instance.TileDataFetched -= Draw;

    public void Draw(byte[] bytes, int column, int row)
    {
        Geometry.GeometryTest.test();
        Log.Info("Start");
        var tile = VectorTile.Read(Gzip.IsCompressed(bytes) ? Gzip.Unpack(bytes) : bytes, $"{column}/{row}");
        geoJson = MapboxToGeoJson.ToGeoJson(tile, MappingConstants.ZOOM_LEVEL, (ulong)column, (ulong)row, 0);
        jObject = JsonSerializer.Deserialize<JsonElement>(geoJson);
        var buildings = new MapSelection("building", MapSelection.Areas);
        foreach (var token in jObject.GetProperty("features").EnumerateArray())
            if (buildings.Accepts(token))
                Draw(new MapFeature(token, default));
        Log.Info("Done");
    }

    /// <summary>A building with several rings is a multi-polygon with a single part, which contains all of them.</summary>
    void Draw(in MapFeature building)
    {
        var rings = building.RingLists().First().EnumerateArray().Select(Flatten).ToList();
        if (building.GeometryType == "Polygon")
            DrawMesh([rings[0]]);
        else
            foreach (var group in G.collectHoles(rings))
                DrawMesh([.. group]);
    }

    /// <summary>Converts a ring from degrees to flat positions, relative to the first point that was ever drawn.</summary>
    Vector2[] Flatten(JsonElement ring) => [.. ring.EnumerateArray().Select(position =>
    {
        var coordinate = MapFeature.Coordinate(position);
        var offset = coordinate - (origin ??= coordinate);
        return new Vector2((float)offset.y, (float)offset.x) * UnitsPerDegree;
    })];

    void DrawMesh(Vector2[][] rings)
    {
        var (points, edges) = G.toEdgesAndPointsBig(rings);
        var mesh = new Mesh
        {
            Positions = Array.ConvertAll(points, p => new Vector3(p.X, 0, p.Y)),
            Triangles = [.. Triangulate.triangulate(points, edges).SelectMany(t => new[] { t.a, t.b, t.c })],
        };
        mesh.RecalculateNormals();
        mesh.RecalculateBounds();
        Object.Scene.Create("Mesh", Object).Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = new Material(Shaders.Lit);
        });
    }

    /// <summary>Draws the first ring white, and the holes in it red.</summary>
    public void drawPolygons(Vector2[][] rings)
    {
        for (var i = 0; i < rings.Length; i++)
        {
            var line = Object.Scene.Create("Polygon", Object).Add<LineRenderer>();
            line.Points = Array.ConvertAll(rings[i], p => new Vector3(p.X, 0, p.Y));
            line.Material = new Material(Shaders.Unlit);
            line.Color = i == 0 ? Color.White : new Color(1, 0, 0);
            line.Rebuild();
        }
    }
}
