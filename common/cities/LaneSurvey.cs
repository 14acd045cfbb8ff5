using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Geometry;
using Streethaul.Tiles;
using Streethaul.VectorTiles;

namespace Streethaul.Common;

/// <summary>
/// Builds neighbouring tiles column by column and searches for what would stop a truck: walls and colliders of the city's templates
/// within a truck's width of a lane, as it is drawn or as routes follow it, and streets that end at the border of a tile.
/// </summary>
sealed class LaneSurvey : IDisposable
{
    const float TruckWidth = 2.6f, BesideLane = RoadConstants.roadWidth / 4 + TruckWidth;

    /// <summary>Metres. Streets have round ends, so with this gap they still share more asphalt than the width of a truck.</summary>
    const float WidestGap = 5.5f;

    static readonly string[] driven = ["primary", "secondary", "tertiary", "minor", "residential", "service"];

    sealed record Built(Tile Tile, MeasuredLines Asphalt, MeasuredLines Map);

    readonly Host host = new();
    readonly CityTile[] tiles;
    readonly Dictionary<(int Column, int Row), Built> built = [];
    readonly Dictionary<SpawnClass, Vector3[][]> colliders;

    /// <summary>Further lines that must be clear to a truck's width on both sides.</summary>
    public readonly MeasuredLines Drives = new();
    public readonly List<string> ObstaclesInLanes = [], BrokenOff = [];
    public int Houses, HousesLeftOut, Things, Crossings;

    public LaneSurvey(IEnumerable<CityTile> tiles)
    {
        this.tiles = [.. tiles];
        TileData.SetReferencePoint(SceneOrigin.TileCenter(this.tiles[0].Column, this.tiles[0].Row), "");
        var scene = host.Load("Samples", static _ => { });
        colliders = CityRecords.Look.spawnTemplates.Keys.ToDictionary(
            kind => kind,
            kind => CollidersOf(CityRecords.Look.LooksOf(kind), scene));
    }

    /// <summary>The colliders of all variants of the templates, as rings around the object's position.</summary>
    static Vector3[][] CollidersOf(Template[] looks, Scene scene) =>
    [
        .. looks.SelectMany(look => scene.Create(look).GetInChildren<BoxCollider>())
            .Select(box => (Center: box.Transform.Position + box.Center, box.Size)).Distinct()
            .Select(box => Footprints.Place(Footprints.Rectangle(box.Size.X / 2, box.Size.Z / 2), box.Center, Quaternion.Identity)),
    ];

    public void Run()
    {
        for (var column = tiles.Min(t => t.Column); column <= tiles.Max(t => t.Column) + 1; column++)
        {
            foreach (var tile in tiles.Where(t => t.Column == column))
                built[(column, tile.Row)] = Build(tile);
            foreach (var tile in tiles.Where(t => t.Column == column - 1))
                Inspect(tile.Column, tile.Row);
            foreach (var tile in tiles.Where(t => t.Column == column - 2))
                if (built.Remove((tile.Column, tile.Row), out var gone))
                    TileData.Instance.RemoveTileData(gone.Tile.TileID);
        }
    }

    static Built Build(CityTile source)
    {
        using var building = new TileAtOnce(source.Column, source.Row, source.Packed, CityRecords.Tiles);
        var result = new Built(building.Build(), new(), new());
        foreach (var road in result.Tile.GetFeatures<Road>(Road.Slot)!)
            result.Asphalt.AddLine(Curve(road));
        // Streets that reach less than a metre into the tile aren't built there.
        foreach (var line in MapLines(source).Where(l => l.Length > 2 || Vector3.Distance(l[0], l[^1]) > 1))
            result.Map.AddLine(line);
        return result;
    }

    /// <summary>The road's middle line as it is drawn, extended into its junctions.</summary>
    static List<Vector3> Curve(Road road)
    {
        const int steps = 16;
        var points = new List<Vector3> { road.startPoint };
        for (var curve = 0; curve < LineMath.GetSplineCurveCount(road.splinePoints); curve++)
        {
            LineMath.GetCurvePoints(road.splinePoints, curve, out var a, out var b, out var c, out var d);
            for (var i = 0f; i <= steps; i++)
                points.Add(LineMath.CubicBezier(a, b, c, d, i / steps));
        }
        return [.. points, road.endPoint];
    }

    static List<Vector3[]> MapLines(CityTile source)
    {
        var lines = new List<Vector3[]>();
        if (VectorTile.Read(source.Packed)["transportation"] is not { } layer)
            return lines;
        foreach (var feature in layer)
            if (feature.Type == GeometryType.LineString && driven.Contains(feature["class"].AsText))
                for (var part = 0; part < feature.Geometry.PartCount; part++)
                    lines.Add(Array.ConvertAll(feature.Geometry[part].ToArray(), Place));
        return lines;

        Vector3 Place(TilePoint point)
        {
            var (latitude, longitude) = WebMercator.TileToDegrees(source.Column, source.Row, point.X, point.Y);
            return TileData.Origin.ToScene(latitude, longitude);
        }
    }

    void Inspect(int column, int row)
    {
        var own = built[(column, row)];
        Built[] around = [.. built.Where(b => Math.Abs(b.Key.Column - column) <= 1 && Math.Abs(b.Key.Row - row) <= 1).Select(b => b.Value)];
        foreach (var (name, ring) in Obstacles(own.Tile))
        {
            var distance = around.Min(b => MathF.Min(b.Asphalt.DistanceTo(ring, BesideLane), b.Map.DistanceTo(ring, BesideLane)));
            if (distance < BesideLane)
                ObstaclesInLanes.Add($"{name} {distance:F1} m from a street's middle at {Where(ring[0])}");
            else if (Drives.DistanceTo(ring, TruckWidth) is < TruckWidth and var room)
                ObstaclesInLanes.Add($"{name} {room:F1} m from a drive at {Where(ring[0])}");
        }
        foreach (var road in own.Tile.GetFeatures<Road>(Road.Slot)!)
            foreach (var end in (Vector3[])[road.startPoint, road.endPoint])
                InspectEnd(MeasuredLines.Flat(end), around.Where(b => b != own));
    }

    /// <summary>
    /// Checks the end of a street at a border. Where the map continues it in the next tile, the asphalt has to continue too.
    /// </summary>
    void InspectEnd(Vector2 end, IEnumerable<Built> others)
    {
        if (!others.Any(b => b.Map.DistanceTo([end], 1) < 0.1f))
            return;
        Crossings++;
        var gap = others.Min(b => b.Asphalt.DistanceTo([end], 100));
        if (gap > WidestGap)
            BrokenOff.Add($"{gap:F1} m to the next tile's street at {Where(end)}");
    }

    IEnumerable<(string Name, Vector2[] Ring)> Obstacles(Tile tile)
    {
        foreach (var house in tile.GetFeatures<BuildingPolygon>(BuildingPolygon.Slot) ?? [])
        {
            Houses++;
            if (house.ExitMarked)
                HousesLeftOut++;
            else
                yield return ("House", Array.ConvertAll(house.featureWorldPoints, MeasuredLines.Flat));
        }
        foreach (var thing in tile.GetFeatures<SpawnPositionFeature>(
            [SpawnPositionFeature.LandcoverSlot, PolygonalSpawnPositionFeature.ResolvedRoadSideSlot]))
        {
            if (thing.IsSkipped)
                continue;
            Things++;
            foreach (var box in colliders[thing.spawnClass])
            {
                var corners = Array.ConvertAll(
                    box,
                    corner => thing.position + Vector3.Transform(corner * (Vector3.One + thing.scale), thing.lookRotation));
                yield return ($"{thing.spawnClass}", Array.ConvertAll(corners, MeasuredLines.Flat));
            }
        }
    }

    /// <summary>Returns "longitude,latitude", as the map tool takes them.</summary>
    static string Where(Vector2 point)
    {
        var at = TileData.Origin.ToCoordinate(new(point.X, 0, point.Y));
        return $"{at.y:F5},{at.x:F5}";
    }

    public void Dispose() => host.Dispose();
}
