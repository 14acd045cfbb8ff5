using Clipper2Lib;

namespace Streethaul.Content;

/// <summary>Builds rows of houses along the streets of a town, wherever there is room. Their fronts face the street.</summary>
sealed class TownHouses
{
    /// <summary>Distance in metres from the kerb to the front of a house.</summary>
    public const float KerbToHouse = 6.5f;

    /// <summary>Distance in metres from one house to the next.</summary>
    const float Gap = 1.2f;

    /// <summary>Distance in metres from the middle of a walkway to the nearest wall.</summary>
    const float BesideWalkway = 1.5f;

    public const string Name = "House";

    static readonly HouseModel[] models =
    [
        new(6, 2, Roof.Hip, 0), new(5, 2, Roof.Hip, 1), new(4, 2, Roof.Hip, 2),
        new(5, 2, Roof.Flat, 3), new(4, 2, Roof.Flat, 1), new(6, 2, Roof.Flat, 2),
    ];

    readonly Scene scene;
    readonly SceneObject parent;
    readonly Random random = new(5);

    /// <summary>Area on which no house can be built any more: streets, pavements, walkways and the houses built so far.</summary>
    PathsD taken;

    public TownHouses(
        SceneObject parent,
        RoadSurface surface,
        IEnumerable<(Vector2 Least, Vector2 Most)> squares,
        IEnumerable<Vector3[]> walkways)
    {
        scene = parent.Scene;
        this.parent = parent;
        taken = [.. surface.Outlines(KerbToHouse - 0.5f).Select(ring => new PathD(ring.Select(point => new PointD(point.X, point.Y))))];
        foreach (var (least, most) in squares)
            taken.Add([new(least.X, least.Y), new(most.X, least.Y), new(most.X, most.Y), new(least.X, most.Y)]);
        taken.AddRange(Clipper.InflatePaths(
            [.. walkways.Select(walkway => new PathD(walkway.Select(point => new PointD(point.X, point.Z))))],
            BesideWalkway,
            JoinType.Round,
            EndType.Round));
    }

    /// <summary>The positions in front of the houses' doors.</summary>
    public List<Vector3> Doors { get; } = [];

    public void Add(RoadSurface surface)
    {
        foreach (var ring in surface.Outlines(KerbToHouse))
            for (var i = 0; i < ring.Length; i++)
                AddRow(ring[i], ring[(i + 1) % ring.Length]);
    }

    /// <summary>Adds houses along a line. The street lies on the left of the line.</summary>
    void AddRow(Vector2 from, Vector2 to)
    {
        var length = Vector2.Distance(from, to);
        var along = (to - from) / length;
        for (var distance = 0f; distance < length;)
        {
            var model = models[random.Next(models.Length)];
            if (distance + model.Width > length)
                model = Array.Find(models, m => distance + m.Width <= length);
            if (model is null)
                return;
            var front = from + along * (distance + model.Width / 2);
            if (TryToPlace(model, front, along))
                distance += model.Width + Gap;
            else
                distance += HouseModel.Bay / 2;
        }
    }

    bool TryToPlace(HouseModel model, Vector2 front, Vector2 along)
    {
        var back = new Vector2(along.Y, -along.X);
        Vector2 Corner(float side, float depth) => front + along * (side * model.Width / 2) + back * depth;
        PathsD plot = [[.. new[] { Corner(-1, 0), Corner(1, 0), Corner(1, HouseModel.Depth), Corner(-1, HouseModel.Depth) }
            .Select(p => new PointD(p.X, p.Y))]];
        var plotWithGap = Clipper.InflatePaths(plot, Gap - 0.1, JoinType.Miter, EndType.Polygon);
        // PERF: compares the plot only with what is near it. A comparison with all that is taken would be slow in a large town.
        var near = Clipper.RectClip(Clipper.GetBounds(plotWithGap), taken);
        if (Clipper.Intersect(plot, near, FillRule.NonZero).Count > 0)
            return false;
        taken = Clipper.Union(taken, plotWithGap, FillRule.NonZero);

        var middle = front + back * (HouseModel.Depth / 2);
        var yaw = Rotations.Degrees(MathF.Atan2(-back.X, -back.Y));
        var o = scene.Create(Name, parent);
        o.Transform.Place(new(middle.X, 0, middle.Y), Rotations.Yaw(yaw));
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = model.Mesh;
            r.Material = CityMaterials.ShortBuilding;
            r.Properties = CityMaterials.WallPaints[random.Next(CityMaterials.WallPaints.Length)];
        });
        o.Add<BoxCollider>(c =>
        {
            c.Center = new(0, model.Height / 2, 0);
            c.Size = new(model.Width, model.Height, HouseModel.Depth);
        });
        Doors.Add(new(front.X - back.X, 0, front.Y - back.Y));
        return true;
    }
}
