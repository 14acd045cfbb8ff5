using Streethaul.Splines;

namespace Streethaul.Content.Samples;

/// <summary>Draws the old town: streets along the file's lines, houses, trees, lamps, and a market place.</summary>
sealed class OldTown
{
    const float StreetWidth = 2 * StreetPieces.HalfAsphalt;

    public const int Places = 12;
    const float PlaceWidth = 3.4f;

    /// <summary>The area of the market place, where cars are parked.</summary>
    public static readonly (Vector2 Least, Vector2 Most) Market = (new(604, 444), new(656, 486));

    readonly SceneObject root;
    readonly RoadSurface surface;
    readonly TownHouses houses;
    readonly Vector3[] junctions;

    public OldTown(Scene scene, AllRoads roads)
    {
        root = scene.Create("Old town");
        Vector3[][] lines = [.. roads.allRoads.Select(road => road.roadX.Zip(road.roadZ, static (x, z) => new Vector3(x, 0, z)).ToArray())];
        surface = new RoadSurface(lines, StreetWidth);
        junctions = [.. JunctionsOf(lines)];
        var streets = new MeshBuilder();
        RoadShape.Add(streets, surface);
        TownGround.Show(root, "Streets", streets, CityMaterials.Street);
        TownGround.Add(root, surface, [Market]);
        houses = new TownHouses(root, surface, [Market], walkways: []);
        houses.Add(surface);
        AddMarket(root);
        var edge = Bounds.Around([.. lines.SelectMany(static line => line)]);
        edge.Extents += new Vector3(60, 0, 60);
        TownFence.Add(root, edge);
    }

    /// <summary>Adds lamps and trees, which needs the lanes: long vehicles cut the corners, and would get stuck at a lamp.</summary>
    public void AddFurniture(IEnumerable<IReadOnlyList<Vector3>> lanes) =>
        TownFurniture.Add(root, surface, junctions, houses.Doors, lanes);

    /// <summary>Returns the position of a parked car. Its front faces south.</summary>
    public static Vector3 Place(int number) => new(Market.Least.X + 5 + number * PlaceWidth, 0, Market.Most.Y - 6);

    /// <summary>Returns the points at which roads meet.</summary>
    static IEnumerable<Vector3> JunctionsOf(IEnumerable<Vector3[]> lines) =>
        from point in lines.SelectMany(static line => line.Distinct()).CountBy(static point => point)
        where point.Value > 1
        select point.Key;

    static void AddMarket(SceneObject root)
    {
        var lines = new MeshBuilder();
        for (var i = 0; i <= Places; i++)
        {
            var line = Place(i) - new Vector3(PlaceWidth / 2, 0, 0);
            StreetPieces.Flat(
                lines,
                line.X - 0.07f,
                line.X + 0.07f,
                line.Z - 2.6f,
                line.Z + 2.6f,
                StreetPieces.CrossingHeight,
                Palette.White);
        }
        TownGround.Show(root, "Parking places", lines, CityMaterials.Street);
        var (least, most) = Market;
        // The middle stays free, because cars leave the place there.
        foreach (var x in (ReadOnlySpan<float>)[least.X + 3, least.X + 12, most.X - 12, most.X - 3])
            Props.Trees[(int)x % Props.Trees.Length].Place(root.Scene, new(x, 0, least.Y + 2), x * 50).Transform.SetParent(root.Transform);
    }
}
