using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>Gives a road network its streets, pavements and houses, and the ground below.</summary>
sealed class TownDrawing(SceneObject root, RoadParent roads, IReadOnlyList<(Vector2 Least, Vector2 Most)> squares)
{
    /// <summary>Metres of lawn round the town.</summary>
    const float Outskirts = 400;

    readonly TrafficNode[] nodes = [.. roads.Object.GetInChildren<TrafficNode>()];

    public TownHouses Draw(bool hasHouses)
    {
        var surface = new RoadSurface(Paths, Places);
        var streets = new MeshBuilder();
        RoadShape.Add(streets, surface);
        AddPaint(streets);
        Show("Streets", streets, CityMaterials.Street);
        AddGround(surface);

        var houses = new TownHouses(root, surface, squares);
        if (hasHouses) houses.Add(surface);
        TownFurniture.Add(root, surface, [.. nodes.Select(node => node.Transform.Position), .. BusBays]);
        return houses;
    }

    IEnumerable<Path> Paths => nodes.SelectMany(node => node.Lanes.Concat(node.ExternalLanes)).SelectMany(lane => lane.paths);
    /// <summary>Where buses leave the lane and come back to it, they swing out over the kerb.</summary>
    IEnumerable<Vector3> BusBays =>
        from stop in nodes
        where stop.TrafficNodeType == TrafficNodeType.TrafficPublicStop
        from along in (float[])[-TownBusStop.Taper, TownBusStop.Taper]
        select stop.Transform.Position + stop.Transform.Forward * along;

    IEnumerable<Transform> Places => nodes.Where(node => node.TrafficNodeType == TrafficNodeType.Parking).Select(node => node.Transform);

    void AddPaint(MeshBuilder m)
    {
        RoadPaint.AddDashes(m, Paths);
        foreach (var node in nodes)
        {
            RoadPaint.AddCrossing(m, node);
            RoadPaint.AddStopLine(m, node);
        }
        foreach (var place in Places) RoadPaint.AddParkingPlace(m, place, TownParking.PlaceSize);
    }

    void AddGround(RoadSurface surface)
    {
        var forecourts = new MeshBuilder();
        RoadShape.Fill(forecourts, surface.Band(RoadShape.PavementWidth - 0.1f, TownHouses.FrontGarden), StreetPieces.PavementHeight / 2, StreetPieces.Slabs);
        foreach (var (least, most) in squares)
            StreetPieces.Flat(forecourts, least.X, most.X, least.Y, most.Y, StreetPieces.PavementHeight / 2, StreetPieces.Slabs);
        Show("Forecourts", forecourts, CityMaterials.Forecourt);

        var middle = nodes.Aggregate(Vector3.Zero, (sum, node) => sum + node.Transform.Position) / nodes.Length;
        var lawn = new MeshBuilder();
        StreetPieces.Flat(lawn, middle.X - Outskirts, middle.X + Outskirts, middle.Z - Outskirts, middle.Z + Outskirts, 0, Color.White);
        var ground = Show("Ground", lawn, CityMaterials.Ground);
        ground.Add<BoxCollider>(c => (c.Center, c.Size) = (middle with { Y = -5 }, new(2 * Outskirts, 10, 2 * Outskirts)));
    }

    SceneObject Show(string name, MeshBuilder shape, Material material)
    {
        var o = root.Scene.Create(name, root);
        o.Layer = Layers.Ground;
        o.Add<MeshRenderer>(r => (r.Mesh, r.Material, r.CastsShadow) = (shape.ToMesh(name), material, false));
        return o;
    }
}
