/*
 * Turns the paths and parking places of one laid road into the meshes, houses and lamps that the
 * tiles of a kind have in common. The constructor does all the drawing, in an order that matters:
 * the streets come first, then houses, then plants in the space that is left, and the preview
 * last, because it merges the other results. Show then only creates child objects that refer to
 * these results, so it can run for many tiles. In ground vectors and Clipper points, Y stands for
 * the world's Z.
 */
using Clipper2Lib;
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>The model that all tiles of a kind share.</summary>
sealed class TileModel
{
    /// <summary>
    /// Metres by which roads are extended before they are cut off at the tile's edge. Without this, a kerb would close the road there.
    /// </summary>
    const float BeyondEnds = 9;

    static readonly Color grass = Color.Hex("8fc05f");
    static readonly Vector3 towardsLight = Vector3.Normalize(new(-0.45f, 1.2f, -0.5f));

    readonly Mesh streets, plants, lawn;
    readonly List<TileHouses.House> houses;
    readonly List<(Vector3 Place, float Yaw)> lamps;

    public TileModel(TileKind kind, RoadSegmentCreator road)
    {
        // Half the extent of the tile, so a kind with 2 by 1 cells gets (24, 12).
        var half = new Vector2(kind.Cells.X, kind.Cells.Y) * TileKind.Half;
        TrafficNode[] nodes = [.. road.Object.GetInChildren<TrafficNode>()];
        Transform[] places = [.. nodes.Where(node => node.TrafficNodeType == TrafficNodeType.Parking).Select(node => node.Transform)];
        Path[] paths = [.. nodes.SelectMany(node => node.Lanes.Concat(node.ExternalLanes)).SelectMany(lane => lane.paths)];
        var surface = new RoadSurface(paths, places, BeyondEnds);

        var paving = new MeshBuilder();
        var things = new MeshBuilder();
        kind.Draw?.Invoke(paving, things);
        // These meshes are made while the builders hold only what Draw has added. DrawStreets and
        // Grow add to the same builders later. Streets needn't be in them, as the outlines in
        // taken already keep plants off the pavements.
        Mesh[] drawn = [paving.ToMesh("Ways"), things.ToMesh("Things")];
        // The overhang moves the cut outwards. Without it, paths that reach into the neighbouring
        // tiles would end at the tile's edge.
        streets = DrawStreets(kind.Name, paving, surface, paths, places, nodes, half + new Vector2(kind.Overhang));
        lawn = DrawLawn(half);

        PathsD paved =
            [.. surface.Outlines(RoadShape.PavementWidth).Select(ring => new PathD(ring.Select(point => new PointD(point.X, point.Y))))];
        // This is a list of its own, so that entries added to it while houses and plants are
        // placed can't cut holes into the preview's meadow.
        PathsD taken = [.. paved];
        houses = TileHouses.Place(surface, half, taken, kind.Houses);
        TilePlants.Grow(things, half, taken, drawn);
        // The builder also holds the objects from Draw, so benches and the like are part of this
        // mesh.
        plants = things.ToMesh("Plants");
        lamps = [.. TileLamps.Place(surface, half, places)];
        Preview = DrawPreview(kind.Name, half, paved);
    }

    /// <summary>The whole tile as one mesh with plain colours. Previews aren't lit, so light and shadow are part of the colours.</summary>
    public Mesh Preview { get; }

    /// <summary>
    /// The builder arrives with the paved ways of the kind in it, so they are cut together with the
    /// roads.
    /// </summary>
    static Mesh DrawStreets(
        string name,
        MeshBuilder m,
        RoadSurface surface,
        Path[] paths,
        Transform[] places,
        TrafficNode[] nodes,
        Vector2 half)
    {
        RoadShape.Add(m, surface);
        RoadPaint.AddDashes(m, paths, free: 0);
        foreach (var place in places)
            RoadPaint.AddParkingPlace(m, place, TownParking.PlaceSize);

        // Crosswalks are added after the cut, because they reach beyond the tile's edge.
        var all = new MeshBuilder();
        all.Add(SquareCut.Cut(m.ToMesh(name), half), Matrix4x4.Identity);
        foreach (var node in nodes)
        {
            RoadPaint.AddCrosswalk(all, node);
            RoadPaint.AddStopLine(all, node);
        }
        return all.ToMesh(name);
    }

    static Mesh DrawLawn(Vector2 half)
    {
        var m = new MeshBuilder();
        StreetPieces.Flat(m, -half.X, half.X, -half.Y, half.Y, 0, Color.White);
        return m.ToMesh("Lawn");
    }

    /// <summary>
    /// Reads the streets, plants, houses and lamps from the fields, so the constructor can call it
    /// only after setting them all.
    /// </summary>
    Mesh DrawPreview(string name, Vector2 half, PathsD paved)
    {
        // A preview is transparent, so a lawn below the streets would be visible.
        PathsD square = [[new(-half.X, -half.Y), new(half.X, -half.Y), new(half.X, half.Y), new(-half.X, half.Y)]];
        // A road can split the meadow into several rings, and holes are rings too, so Fill gets
        // all of them in one call.
        var meadow = Clipper.Difference(square, paved, FillRule.NonZero)
            .Select(ring => ring.Select(point => new Vector2((float)point.x, (float)point.y)).ToArray());

        var m = new MeshBuilder();
        RoadShape.Fill(m, [.. meadow], 0, grass);
        m.Add(streets, Matrix4x4.Identity);
        m.Add(plants, Matrix4x4.Identity);
        foreach (var (model, place, yaw) in houses)
            m.Add(model.Mesh, place, yaw);
        foreach (var (place, yaw) in lamps)
            m.Add(StreetLampModel.Lamp, place, yaw);
        var mesh = m.ToMesh($"{name} preview");
        // With unit normals the factor runs from 0.44, facing away from the light, to 1, facing
        // it. Level ground gets about 0.96. Only the merged mesh is tinted, so the shared models
        // of houses and lamps keep their colours.
        for (var i = 0; i < mesh.Colors.Length; i++)
            mesh.Colors[i] = (mesh.Colors[i] * (0.72f + 0.28f * Vector3.Dot(mesh.Normals[i], towardsLight))).WithAlpha(1);
        return mesh;
    }

    /// <summary>
    /// Houses and lamps become objects of their own here, while the preview has them merged into
    /// its mesh.
    /// </summary>
    public void Show(SceneObject tile)
    {
        Flat("Lawn", lawn, CityMaterials.Grass);
        Flat("Streets", streets, CityMaterials.Street);
        Part("Plants").Add<MeshRenderer>(r =>
        {
            r.Mesh = plants;
            r.Material = CityMaterials.Plain;
        });
        foreach (var (model, place, yaw) in houses)
            Part("House", place, yaw).Add<MeshRenderer>(r =>
            {
                r.Mesh = model.Mesh;
                r.Material = CityMaterials.MediumBuilding;
            });
        foreach (var (place, yaw) in lamps)
            Props.Lamp.Fill(Part("Lamp", place, yaw));

        void Flat(string name, Mesh mesh, Material material)
        {
            var part = Part(name);
            part.Layer = Layers.Ground;
            part.Add<MeshRenderer>(r =>
            {
                r.Mesh = mesh;
                r.Material = material;
                r.CastsShadow = false;
            });
        }

        // Place and yaw are relative to the tile, so the parts follow when it is moved or rotated.
        SceneObject Part(string name, Vector3 place = default, float yaw = 0)
        {
            var part = tile.Scene.Create(name, tile);
            part.Transform.LocalPosition = place;
            part.Transform.LocalRotation = Rotations.Yaw(yaw);
            return part;
        }
    }
}
