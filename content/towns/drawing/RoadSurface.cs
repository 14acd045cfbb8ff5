using Clipper2Lib;
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>
/// Where the asphalt of a town lies: on all its lanes together. So merges, islands and parking bays need no rules of their own.
/// </summary>
sealed class RoadSurface
{
    /// <summary>Metres. Narrower gaps between lanes are closed, and inner corners are rounded by it.</summary>
    const double Closing = 1;
    const double Smoothing = 0.02;

    /// <summary>Metres. The kerb runs straight behind places that stand at an angle.</summary>
    const double BehindPlaces = 8;

    /// <summary>Square metres. Cars pass round smaller gaps, but no island stands there.</summary>
    const double SmallestIsland = 60;

    readonly PathsD asphalt;

    /// <param name="beyondEnds">Metres by which lanes are led on at the ends of the piece.</param>
    public RoadSurface(IEnumerable<Path> paths, IEnumerable<Transform> parkingPlaces, float beyondEnds = 0)
        : this(paths.Select(path => (MiddleOf(path, beyondEnds), path.SourceTrafficNode!.LaneWidth)), parkingPlaces) { }

    /// <summary>Streets that are given by nothing but their middles.</summary>
    public RoadSurface(IEnumerable<IEnumerable<Vector3>> streets, float width)
        : this(streets.Select(middle => (new PathD(middle.Select(PointAt)), width)), []) { }

    RoadSurface(IEnumerable<(PathD Middle, float Width)> lanes, IEnumerable<Transform> parkingPlaces)
    {
        PathsD places = [.. parkingPlaces.GroupBy(place => TownParking.SizeOf(place).X, MiddleOf)
            .SelectMany(row => Clipper.InflatePaths([.. row], row.Key / 2, JoinType.Miter, EndType.Butt))];
        var driven = Grow(Grow(places, BehindPlaces), -BehindPlaces);
        foreach (var width in lanes.GroupBy(lane => lane.Width, lane => lane.Middle))
            driven.AddRange(Clipper.InflatePaths([.. width], width.Key / 2, JoinType.Round, EndType.Butt));
        var joined = Clipper.Union(driven, FillRule.NonZero);
        asphalt = [.. Grow(Grow(joined, Closing), -Closing).Where(ring => Clipper.Area(ring) is > 0 or < -SmallestIsland)];
    }

    RoadSurface(PathsD asphalt) => this.asphalt = asphalt;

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

    /// <summary>The same with all edges moved outwards by so many metres.</summary>
    public RoadSurface Widen(float by) => new(Grow(asphalt, by));

    /// <summary>A place on an island lies within two edges, and isn't on the asphalt.</summary>
    public bool Contains(Vector3 place) =>
        asphalt.Count(ring => Clipper.PointInPolygon(PointAt(place), ring) != PointInPolygonResult.IsOutside) % 2 == 1;

    /// <summary>The asphalt's edges, moved outwards by so many metres. Each runs so that the asphalt lies on its left.</summary>
    public List<Vector2[]> Outlines(float offset = 0) => ToRings(Grow(asphalt, offset));

    /// <summary>What lies between two distances from the edges.</summary>
    public List<Vector2[]> Band(float from, float to) =>
        ToRings(Clipper.Difference(Grow(asphalt, to), Grow(asphalt, from), FillRule.NonZero));

    static List<Vector2[]> ToRings(PathsD figure) =>
        [.. figure
            .Where(ring => ring.Count > 2)
            .Select(ring => ring.Select(point => new Vector2((float)point.x, (float)point.y)).ToArray())];
}
