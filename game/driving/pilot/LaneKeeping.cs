using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Driving;

/// <summary>
/// Adapts the line ahead of the truck to the lanes as they are built. Where the map draws the two directions of a
/// street as two lines, they are built as one street, and junctions that lie close together as one junction. A line
/// that follows the map would lead into oncoming traffic, or over the pavement at a corner.
/// </summary>
sealed class LaneKeeping(Body truck)
{
    const float CheckSeconds = 0.5f;

    /// <summary>Number of the line's points ahead of the truck that have to lie on the lane.</summary>
    const int PointsAhead = 30;

    /// <summary>Number of points before and after these for which the lane is searched as well, so that gaps can be bridged.</summary>
    const int PointsBeyond = 10;

    /// <summary>
    /// Largest number of points without a lane that are bridged, as in a junction or in a bend that the map draws differently.
    /// </summary>
    const int WidestGap = 25;

    /// <summary>
    /// Largest distance in metres between the line and the lane that belongs to it. Two junctions at the ends of a short street are built
    /// as one in the middle between them, so the other streets there are moved by up to half that street's length.
    /// </summary>
    public const float MaxDistance = RoadConstants.roadLengthJunctionThreshold / 2;

    /// <summary>Cosine of the largest angle between the line and the lane that belongs to it.</summary>
    public const float Parallel = 0.8f;

    /// <summary>Sine of the smallest angle between two streets that meet at a corner.</summary>
    const float MinCornerSine = 0.35f;

    /// <summary>The farthest that the ends of these streets are from the corner, in metres.</summary>
    const float MaxCornerDistance = 30;

    /// <summary>
    /// A street that belongs to at most this many of the line's points, and from which the next one can't be reached, only begins beside
    /// the line and leads elsewhere.
    /// </summary>
    const int ShortestStreet = 8;

    /// <summary>Cosine of the largest angle between a street and the straight line to the next one.</summary>
    const float MinJoin = 0.5f;

    /// <summary>A point of a lane, or of a street's centre line.</summary>
    readonly record struct Place(Vector3 Point, Vector3 Direction);

    readonly List<LanePiece> lanes = [];
    readonly List<Vector3> streets = [];
    DrivingLine? line;

    /// <summary>For each point of the line, its lane as the map draws it.</summary>
    Place[] drawn = [];

    /// <summary>For each point of the line, the street's centre line as it is built. Null where there is none.</summary>
    Place?[] built = [];

    /// <summary>Whether the street that was found for a point of the line leads elsewhere.</summary>
    bool[] leadsElsewhere = [];
    double lastCheck;

    public void Update(DrivingLine drivingLine, int front)
    {
        if (drivingLine != line)
        {
            line = drivingLine;
            drawn = [.. Enumerable.Range(0, drivingLine.Count).Select(i => new Place(drivingLine.Lane(i), drivingLine.LaneDirection(i)))];
            built = new Place?[drivingLine.Count];
            leadsElsewhere = new bool[drivingLine.Count];
            lastCheck = double.NegativeInfinity;
        }
        if (truck.Host.Time.Now - lastCheck < CheckSeconds || truck.Host.Service<ICityTraffic>() is not { } traffic)
            return;
        lastCheck = truck.Host.Time.Now;
        traffic.FindLanes(truck.Position, (PointsAhead + 2 * PointsBeyond) * DrivingLine.Spacing, lanes);
        var last = Math.Min(front + PointsAhead + PointsBeyond, drivingLine.Count - 1);
        var isNew = false;
        for (var i = Math.Max(0, front - PointsBeyond); i <= last; i++)
            if (built[i] is null && FindStreet(drawn[i], drivingLine.ToLane) is { } street)
            {
                built[i] = street;
                isNew = true;
            }
        if (!isNew)
            return;
        LeaveOutOtherStreets(Math.Max(0, front - PointsBeyond), last);
        AdaptLine(drivingLine, Math.Max(0, front + 2), last);
    }

    Place? FindStreet(Place lane, float toLane)
    {
        Place? nearest = null;
        var distance = MaxDistance;
        foreach (var piece in lanes)
        {
            var offset = (piece.To - piece.From).OnGround();
            var to = (lane.Point - piece.From).OnGround();
            var along = Vector3.Dot(offset, to) / offset.LengthSquared();
            var direction = offset.Normalized();
            if (along is < 0 or > 1 || Vector3.Dot(direction, lane.Direction) < Parallel)
                continue;
            var aside = (offset * along - to).Length();
            if (aside >= distance)
                continue;
            distance = aside;
            nearest = new(piece.From.OnGround() + offset * along - direction.RightOnGround() * toLane, direction);
        }
        return nearest;
    }

    /// <summary>Where streets lie close together, the nearest lane may be that of another street, for a few metres.</summary>
    void LeaveOutOtherStreets(int first, int last)
    {
        Array.Clear(leadsElsewhere, first, last + 1 - first);
        var before = Nearest(first - 1, -1) is var known and >= 0 ? built[known] : null;
        for (var i = first; i <= last; i++)
        {
            if (built[i] is not { } start)
                continue;
            var from = i;
            while (i < last && built[i + 1] is { } next && Joins(built[i]!.Value, next))
                i++;
            var end = built[i]!.Value;
            if (i - from < ShortestStreet && before is { } previous && IsDetour(previous, start, end, Nearest(i + 1, 1)))
                Array.Fill(leadsElsewhere, true, from, i + 1 - from);
            else
                before = end;
        }
    }

    /// <summary>Whether one can drive from the previous street to the next one, but not by way of this one.</summary>
    bool IsDetour(Place previous, Place start, Place end, int next) =>
        next >= 0
        && built[next] is { } after
        && Joins(previous, after)
        && !(Joins(previous, start) && Joins(end, after));

    /// <summary>Whether one can drive from one street to the other without turning back.</summary>
    static bool Joins(Place from, Place to)
    {
        var offset = (to.Point - from.Point).OnGround();
        var least = MinJoin * offset.Length();
        return Vector3.Dot(offset, from.Direction) >= least && Vector3.Dot(offset, to.Direction) >= least;
    }

    void AdaptLine(DrivingLine drivingLine, int first, int last)
    {
        streets.Clear();
        for (var i = first; i <= last; i++)
            streets.Add(MiddleAt(drivingLine, i));
        drivingLine.Adapt(first, CollectionsMarshal.AsSpan(streets));
    }

    /// <summary>Where there is no lane, as in a junction, the line leads from the street before to the one after.</summary>
    Vector3 MiddleAt(DrivingLine drivingLine, int i)
    {
        if (built[i] is { } street && !leadsElsewhere[i])
            return street.Point;
        var before = Nearest(i, -1);
        var after = Nearest(i, 1);
        if (before < 0 || after < 0)
            return drivingLine.Street(i);
        return Between(built[before]!.Value, built[after]!.Value, (i - before) / (float)(after - before));
    }

    /// <summary>Returns the nearest point in the step's direction for which the lane is known, or -1.</summary>
    int Nearest(int i, int step)
    {
        for (var k = i; k >= 0 && k < built.Length && Math.Abs(k - i) <= WidestGap; k += step)
            if (built[k] is not null && !leadsElsewhere[k])
                return k;
        return -1;
    }

    /// <summary>If both streets meet at a corner, the result lies on the way round that corner, otherwise on a straight line.</summary>
    static Vector3 Between(Place from, Place to, float share)
    {
        var offset = to.Point - from.Point;
        var sine = Vector3.Dot(from.Direction.RightOnGround(), to.Direction);
        var toCorner = Vector3.Dot(offset, to.Direction.RightOnGround()) / -sine;
        var fromCorner = Vector3.Dot(offset, from.Direction.RightOnGround()) / sine;
        if (MathF.Abs(sine) < MinCornerSine || toCorner is < 0 or > MaxCornerDistance || fromCorner is < 0 or > MaxCornerDistance)
            return from.Point + offset * share;
        var driven = share * (toCorner + fromCorner);
        return driven < toCorner ? from.Point + from.Direction * driven : to.Point - to.Direction * (toCorner + fromCorner - driven);
    }
}
