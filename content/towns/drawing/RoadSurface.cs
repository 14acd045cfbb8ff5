using Clipper2Lib;
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>
/// The asphalt of a town. It is the union of all lanes, so merging lanes, islands and parking bays need no special treatment.
/// </summary>
sealed class RoadSurface
{
    /// <summary>Gaps between lanes up to twice this width, in metres, are closed, and inner corners are rounded with this radius.</summary>
    const double Closing = 1;
    const double Smoothing = 0.02;

    /// <summary>
    /// Gaps between parking places up to twice this size, in metres, are closed, so that the kerb behind slanted places is straight.
    /// </summary>
    const double ClosingAtPlaces = 8;

    /// <summary>Area in square metres. Smaller gaps between lanes become asphalt instead of an island.</summary>
    const double SmallestIsland = 60;

    /// <summary>Number of lanes that are joined in one go. They mostly belong to the same junction.</summary>
    const int LanesAtOnce = 16;

    readonly PathsD asphalt;

    /// <param name="beyondEnds">Metres by which lanes are extended at the ends of a piece.</param>
    public RoadSurface(IEnumerable<Path> paths, IEnumerable<Transform> parkingPlaces, float beyondEnds = 0)
        : this(paths.Select(path => (MiddleOf(path, beyondEnds), path.SourceTrafficNode!.LaneWidth)), parkingPlaces) { }

    /// <param name="streets">The middle line of each street.</param>
    public RoadSurface(IEnumerable<IEnumerable<Vector3>> streets, float width)
        : this(streets.Select(middle => (new PathD(middle.Select(PointAt)), width)), []) { }

    RoadSurface(IEnumerable<(PathD Middle, float Width)> lanes, IEnumerable<Transform> parkingPlaces)
    {
        PathsD places = [.. parkingPlaces.GroupBy(place => TownParking.SizeOf(place).X, MiddleOf)
            .SelectMany(row => Clipper.InflatePaths([.. row], row.Key / 2, JoinType.Miter, EndType.Butt))];
        PathsD[] driven =
        [
            .. lanes.Chunk(LanesAtOnce).ToArray().AsParallel().AsOrdered().Select(Widen),
            Grow(Grow(places, ClosingAtPlaces), -ClosingAtPlaces),
        ];
        var joined = Join(driven);
        asphalt = [.. Grow(Grow(joined, Closing), -Closing).Where(ring => Clipper.Area(ring) is > 0 or < -SmallestIsland)];
    }

    RoadSurface(PathsD asphalt) => this.asphalt = asphalt;

    static PathsD Widen((PathD Middle, float Width)[] lanes) =>
        [.. lanes.GroupBy(lane => lane.Width, lane => lane.Middle)
            .SelectMany(width => Clipper.InflatePaths([.. width], width.Key / 2, JoinType.Round, EndType.Butt))];

    /// <summary>
    /// PERF: joins neighbours first. Lanes that lie on each other soon become a single outline then. Joining thousands of them at once took
    /// seconds.
    /// </summary>
    static PathsD Join(ReadOnlySpan<PathsD> figures) => figures.Length == 1
        ? Clipper.Union(figures[0], FillRule.NonZero)
        : Clipper.Union(Join(figures[..(figures.Length / 2)]), Join(figures[(figures.Length / 2)..]), FillRule.NonZero);

    static PathD MiddleOf(Path path, float beyondEnds)
    {
        PathD line = [.. path.WaypointPositions.Select(PointAt)];
        if (beyondEnds == 0)
            return line;
        if (IsEnd(path.SourceTrafficNode))
            line.Insert(0, PointAt(path.StartPosition + path.SourceTrafficNode!.Transform.Forward * beyondEnds));
        if (IsEnd(path.ConnectedTrafficNode))
            line.Add(PointAt(path.EndPosition + path.ConnectedTrafficNode!.Transform.Forward * beyondEnds));
        return line;

        static bool IsEnd(TrafficNode? node) => node is { TrafficNodeType: TrafficNodeType.Default, LockPathAutoCreation: false };
    }

    static PathD MiddleOf(Transform place)
    {
        var half = place.Forward * (TownParking.SizeOf(place).Z / 2);
        return [PointAt(place.Position - half), PointAt(place.Position + half)];
    }

    static PointD PointAt(Vector3 point) => new(point.X, point.Z);

    static PathsD Grow(PathsD figure, double by) =>
        by == 0 ? figure : Clipper.SimplifyPaths(Clipper.InflatePaths(figure, by, JoinType.Round, EndType.Polygon), Smoothing);

    /// <summary>The smallest box round all asphalt.</summary>
    public Bounds Bounds
    {
        get
        {
            var edge = Clipper.GetBounds(asphalt);
            return Bounds.Around([new((float)edge.left, 0, (float)edge.top), new((float)edge.right, 0, (float)edge.bottom)]);
        }
    }

    /// <summary>Returns a copy whose edges are moved outwards by a distance in metres.</summary>
    public RoadSurface Widen(float by) => new(Grow(asphalt, by));

    /// <summary>Whether a place is on the asphalt. An island is a ring inside another ring, so a place within two rings isn't.</summary>
    public bool Contains(Vector3 place) =>
        asphalt.Count(ring => Clipper.PointInPolygon(PointAt(place), ring) != PointInPolygonResult.IsOutside) % 2 == 1;

    /// <summary>Returns the asphalt's edges, moved outwards by an offset in metres. The asphalt lies on the left of each edge.</summary>
    public List<Vector2[]> Outlines(float offset = 0) => ToRings(Grow(asphalt, offset));

    /// <summary>Returns the area between two distances from the edges, in metres.</summary>
    public List<Vector2[]> Band(float from, float to) =>
        ToRings(Clipper.Difference(Grow(asphalt, to), Grow(asphalt, from), FillRule.NonZero));

    static List<Vector2[]> ToRings(PathsD figure) =>
        [.. figure
            .Where(ring => ring.Count > 2)
            .Select(ring => ring.Select(point => new Vector2((float)point.x, (float)point.y)).ToArray())];
}
