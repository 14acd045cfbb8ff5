using Clipper2Lib;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>What all tiles of a kind look like.</summary>
sealed class TileModel
{
    /// <summary>Metres. So far roads are led on before they are cut off at the tile's edge, and no kerb crosses it.</summary>
    const float BeyondEnds = 9;

    static readonly Color grass = Color.Hex("8fc05f");

    readonly Mesh streets, plants, lawn;
    readonly List<TileGarden.House> houses;
    readonly List<(Vector3 Place, float Yaw)> lamps;

    public TileModel(TileKind kind, RoadSegmentCreator road)
    {
        var half = new Vector2(kind.Cells.X, kind.Cells.Y) * TileKind.Half;
        TrafficNode[] nodes = [.. road.Object.GetInChildren<TrafficNode>()];
        Transform[] places = [.. nodes.Where(node => node.TrafficNodeType == TrafficNodeType.Parking).Select(node => node.Transform)];
        Path[] paths = [.. nodes.SelectMany(node => node.Lanes.Concat(node.ExternalLanes)).SelectMany(lane => lane.paths)];
        var surface = new RoadSurface(paths, places, BeyondEnds);

        var (shape, things) = (new MeshBuilder(), new MeshBuilder());
        kind.Draw?.Invoke(shape, things);
        Mesh[] drawn = [shape.ToMesh("Ways"), things.ToMesh("Things")];
        RoadShape.Add(shape, surface);
        RoadPaint.AddDashes(shape, paths, free: 0);
        foreach (var place in places) RoadPaint.AddParkingPlace(shape, place, TownParking.PlaceSize);
        var cut = SquareCut.Cut(shape.ToMesh(kind.Name), half);

        // Crossings lie across the tile's edge.
        var paint = new MeshBuilder();
        foreach (var node in nodes)
        {
            RoadPaint.AddCrossing(paint, node);
            RoadPaint.AddStopLine(paint, node);
        }
        paint.Add(cut, Matrix4x4.Identity);
        streets = paint.ToMesh(kind.Name);

        var meadow = new MeshBuilder();
        StreetPieces.Flat(meadow, -half.X, half.X, -half.Y, half.Y, 0, Color.White);
        lawn = meadow.ToMesh("Lawn");

        PathsD taken = [.. surface.Outlines(RoadShape.PavementWidth).Select(ring => new PathD(ring.Select(point => new PointD(point.X, point.Y))))];
        houses = kind.Garden.PlaceHouses(surface, half, taken);
        kind.Garden.GrowPlants(things, half, taken, drawn);
        plants = things.ToMesh("Plants");
        lamps = [.. TileGarden.PlaceLamps(surface, half, places)];
        PathsD square = [[new(-half.X, -half.Y), new(half.X, -half.Y), new(half.X, half.Y), new(-half.X, half.Y)]];
        PathsD paved = [.. surface.Outlines(RoadShape.PavementWidth).Select(ring => new PathD(ring.Select(point => new PointD(point.X, point.Y))))];
        Preview = BuildPreview(kind.Name, [.. Clipper.Difference(square, paved, FillRule.NonZero).Select(ring => ring.Select(point => new Vector2((float)point.x, (float)point.y)).ToArray())]);
    }

    /// <summary>All in one, in plain colours: previews have no light, so it is painted on.</summary>
    public Mesh Preview { get; }

    public void Show(SceneObject tile)
    {
        Flat("Lawn", lawn, CityMaterials.Grass);
        Flat("Streets", streets, CityMaterials.Street);
        Part("Plants").Add<MeshRenderer>(r => (r.Mesh, r.Material) = (plants, CityMaterials.Plain));
        foreach (var (model, place, yaw) in houses)
            Part("House", place, yaw).Add<MeshRenderer>(r => (r.Mesh, r.Material) = (model.Mesh, CityMaterials.ShortBuilding));
        foreach (var (place, yaw) in lamps) Props.Lamp.Fill(Part("Lamp", place, yaw));

        void Flat(string name, Mesh mesh, Material material)
        {
            var part = Part(name);
            part.Layer = Layers.Ground;
            part.Add<MeshRenderer>(r => (r.Mesh, r.Material, r.CastsShadow) = (mesh, material, false));
        }

        SceneObject Part(string name, Vector3 place = default, float yaw = 0)
        {
            var part = tile.Scene.Create(name, tile);
            (part.Transform.LocalPosition, part.Transform.LocalRotation) = (place, Rotations.Yaw(yaw));
            return part;
        }
    }

    /// <param name="meadow">The lawn without what lies on it: all layers of a preview can be seen.</param>
    Mesh BuildPreview(string name, List<Vector2[]> meadow)
    {
        var all = new MeshBuilder();
        RoadShape.Fill(all, meadow, 0, grass);
        all.Add(streets, Matrix4x4.Identity);
        all.Add(plants, Matrix4x4.Identity);
        foreach (var (model, place, yaw) in houses) all.Add(model.Mesh, place, yaw);
        foreach (var (place, yaw) in lamps) all.Add(StreetLampModel.Lamp, place, yaw);
        var mesh = all.ToMesh($"{name} preview");
        for (var i = 0; i < mesh.Colors.Length; i++)
            mesh.Colors[i] = (mesh.Colors[i] * (0.72f + 0.28f * Vector3.Dot(mesh.Normals[i], Vector3.Normalize(new(-0.45f, 1.2f, -0.5f))))).WithAlpha(1);
        return mesh;
    }
}
