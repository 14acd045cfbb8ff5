using Clipper2Lib;

namespace Streethaul.Content;

/// <summary>Builds rows of houses along the streets of a town, wherever there is room. Their fronts face the street.</summary>
sealed class TownHouses
{
    /// <summary>Distance in metres from the kerb to the front of a house.</summary>
    public const float KerbToHouse = 6.5f;

    /// <summary>Distance in metres from one house to the next.</summary>
    const float Gap = 1.2f;

    /// <summary>
    /// Metres by which a house is moved back from the street where the pavement bends towards it. Where it bends more, no house is built.
    /// </summary>
    const float FarthestBack = 2;

    /// <summary>Metres by which the pavement may reach below a house.</summary>
    const float Overlap = 0.5f;

    /// <summary>A row of houses ends at a corner. That is a bend by an angle with a smaller cosine than this one.</summary>
    const float CornerCosine = 0.9f;

    /// <summary>Distance in metres from the edge of a walkway to the nearest wall.</summary>
    const float BesideWalkway = 0.5f;

    public const string Name = "House";

    static readonly HouseModel[] models =
    [
        New(6, Roof.Hip, 0), New(5, Roof.Hip, 1), New(4, Roof.Hip, 2), New(5, Roof.Flat, 3), New(4, Roof.Flat, 1), New(6, Roof.Flat, 2),
    ];

    static HouseModel New(int bays, Roof roof, int awning) => new(bays, storeys: 2, roof, awning, hasDoor: true);

    readonly Scene scene;
    readonly SceneObject parent;
    readonly Random random = new(5);
    readonly BuildingLand land;

    public TownHouses(
        SceneObject parent,
        RoadSurface surface,
        IEnumerable<(Vector2 Least, Vector2 Most)> squares,
        IEnumerable<(Vector3[] Line, float HalfWidth)> walkways)
    {
        scene = parent.Scene;
        this.parent = parent;
        PathsD taken = [.. surface.Outlines(KerbToHouse - Overlap).Select(ring => new PathD(ring.Select(PointAt)))];
        foreach (var (least, most) in squares)
            taken.Add([new(least.X, least.Y), new(most.X, least.Y), new(most.X, most.Y), new(least.X, most.Y)]);
        foreach (var equal in walkways.GroupBy(static walkway => walkway.HalfWidth, static walkway => walkway.Line))
            taken.AddRange(Clipper.InflatePaths(
                [.. equal.Select(static line => new PathD(line.Select(PointAt)))],
                equal.Key + BesideWalkway,
                JoinType.Square, // PERF: round ones have so many corners that it takes several times as long to join them
                EndType.Square));
        // PERF: walkways overlap the pavements. Without overlaps, it is quick to find out whether a point is taken.
        land = new(Clipper.Union(taken, FillRule.NonZero), Gap - 0.1f);
    }

    /// <summary>The positions in front of the houses' doors.</summary>
    public List<Vector3> Doors { get; } = [];

    public void Add(RoadSurface surface)
    {
        foreach (var ring in surface.Outlines(KerbToHouse))
            foreach (var line in SplitAtCorners(ring))
                AddRow(line);
    }

    static IEnumerable<Vector3[]> SplitAtCorners(Vector2[] ring)
    {
        int[] corners = [.. Enumerable.Range(0, ring.Length).Where(IsCorner)];
        if (corners.Length == 0)
            corners = [0];
        for (var i = 0; i < corners.Length; i++)
        {
            var next = i + 1 < corners.Length ? corners[i + 1] : corners[0] + ring.Length;
            var line = Enumerable.Range(corners[i], next - corners[i] + 1).Select(Point);
            yield return [.. line.Select(point => new Vector3(point.X, 0, point.Y))];
        }

        Vector2 Point(int i) => ring[(i + ring.Length) % ring.Length];

        bool IsCorner(int i) => Vector2.Dot(
            Vector2.Normalize(Point(i) - Point(i - 1)),
            Vector2.Normalize(Point(i + 1) - Point(i))) < CornerCosine;
    }

    /// <summary>Adds houses along a line. The street lies on the left of the line.</summary>
    void AddRow(Vector3[] line)
    {
        var row = new DrawnRoadLine(line);
        for (var distance = 0f; distance < row.Length;)
        {
            var model = models[random.Next(models.Length)];
            if (distance + model.Width > row.Length)
                model = Array.Find(models, m => distance + m.Width <= row.Length);
            if (model is null)
                return;
            var end = EndOfFront(row, distance, model.Width);
            if (TryToPlace(model, row, distance, end))
                distance = end + Gap;
            else
                distance += HouseModel.Bay / 2;
        }
    }

    /// <summary>Returns the distance along a bent line at which a straight front of the given width ends.</summary>
    static float EndOfFront(in DrawnRoadLine row, float start, float width)
    {
        var end = start + width;
        for (var i = 0; i < 2; i++) // each time, the rest is much smaller
            end += width - Vector3.Distance(row.At(start), row.At(end));
        return end;
    }

    bool TryToPlace(HouseModel model, in DrawnRoadLine row, float start, float end)
    {
        var (left, right) = (row.At(start), row.At(end));
        if (Vector3.Distance(left, right) < model.Width - Gap)
            return false; // the line leads round a small island, or ends
        var along = (right - left).Normalized();
        var back = along.RightOnGround();
        var stepBack = 0f;
        for (var distance = start; distance < end; distance++)
            stepBack = MathF.Max(stepBack, Vector3.Dot(row.At(distance) - left, back) - Overlap / 2);
        if (stepBack > FarthestBack)
            return false;
        var front = (left + right) / 2 + back * stepBack;
        var side = along * (model.Width / 2);
        var depth = back * HouseModel.Depth;
        if (!land.TryToTake([PointAt(front - side + depth), PointAt(front + side + depth), PointAt(front + side), PointAt(front - side)]))
            return false;
        Build(model, front + depth / 2, Rotations.Look(-back));
        return true;
    }

    void Build(HouseModel model, Vector3 middle, Quaternion rotation)
    {
        var o = scene.Create(Name, parent);
        o.Transform.Place(middle, rotation);
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = model.Mesh;
            r.Material = CityMaterials.MediumBuilding;
            r.Properties = CityMaterials.WallPaints[random.Next(CityMaterials.WallPaints.Length)];
        });
        o.Add<BoxCollider>(c =>
        {
            c.Center = new(0, model.Height / 2, 0);
            c.Size = new(model.Width, model.Height, HouseModel.Depth);
        });
        Doors.Add(o.Transform.ToWorld(model.Doorstep));
    }

    static PointD PointAt(Vector2 point) => new(point.X, point.Y);
    static PointD PointAt(Vector3 point) => new(point.X, point.Z);
}
