using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// The path to or from the places of a planned row. The path of the first place is the pattern for all others: it is moved along the row,
/// except for the points on the road, which all places share. Single points of the other paths may be moved by the user.
/// </summary>
sealed class PlannedParkingPath(ParkingLineSettings settings, List<TempParkingPathNodeData> points, ParkingOffsets offsets, bool leadsOut)
{
    /// <summary>
    /// Distance in metres within which two points are the same. Where cars back out on the path on which they came, the paths to and from a
    /// place share their points, and these are moved together.
    /// </summary>
    public const float SamePoint = 0.05f;

    public IReadOnlyList<TempParkingPathNodeData> Points => points;
    public ParkingOffsets Offsets => offsets;

    int PlaceEnd => leadsOut ? 0 : points.Count - 1;
    int RoadEnd => leadsOut ? points.Count - 1 : 0;

    public Vector3[] Of(int place) => [.. points.Select((point, i) => point.LocalPosition + offsets[place, i] + ShiftOf(place, i))];

    Vector3 ShiftOf(int place, int point) => IsShared(point) ? Vector3.Zero : settings.GetLocalLineOffset(place);

    bool IsShared(int point) => leadsOut
        ? point >= points.Count - settings.NodeSkipLastCount
        : point < Math.Max(settings.NodeCloneCount, 1);

    /// <summary>
    /// Returns the points that can be dragged. Points on the road can't, and the place itself can only be dragged for the first one.
    /// </summary>
    public IEnumerable<Vector3> HandlesOf(int place) =>
        Of(place).Where((_, i) => !IsShared(i) && i != RoadEnd && (place == 0 || i != PlaceEnd));

    /// <summary>Returns whether both paths have the same points, and no point of a single place was moved.</summary>
    public bool IsSame(PlannedParkingPath other) =>
        points.Count == other.Points.Count && !offsets.All.Any()
        && points.Zip(other.Points).All(static pair => Vector3.Distance(pair.First.LocalPosition, pair.Second.LocalPosition) < SamePoint);

    // ---- changing ----

    public void Move(int place, Vector3 from, Vector3 to)
    {
        foreach (var point in PointsAt(place, from))
        {
            if (place == 0)
                points[point] = points[point] with { LocalPosition = points[point].LocalPosition + to - from };
            else
                offsets[place, point] += to - from;
        }
    }

    int[] PointsAt(int place, Vector3 at)
    {
        var path = Of(place);
        return [.. Enumerable.Range(0, path.Length)
            .Where(i => !IsShared(i) && i != RoadEnd && i != PlaceEnd && Vector3.Distance(path[i], at) < SamePoint)];
    }

    /// <summary>Moves all points except those on the road.</summary>
    public void MoveAll(Vector3 by)
    {
        for (var i = 0; i < points.Count; i++)
        {
            if (!IsShared(i) && i != RoadEnd)
                points[i] = points[i] with { LocalPosition = points[i].LocalPosition + by };
        }
    }

    /// <summary>Has to be called when the user has changed the settings.</summary>
    public void Refit()
    {
        points[PlaceEnd] = points[PlaceEnd] with { LocalPosition = settings.LineStartPointLocal };
        for (var i = 0; i < points.Count; i++)
        {
            points[i] = points[i] with
            {
                SpeedLimit = settings.InitialPathSpeedLimit,
                TrafficGroupMask = settings.TrafficGroupMask.GetClone(),
            };
        }
    }

    /// <summary>Adds a point if the path leads past the position. Otherwise it returns false.</summary>
    public bool TryAddPoint(int place, Vector3 at, float reach)
    {
        var path = Of(place);
        for (var i = 1; i < path.Length; i++)
        {
            if (IsShared(i) && IsShared(i - 1) || Vector3.Distance(Math3d.ProjectPointOnLineSegment(path[i - 1], path[i], at), at) > reach)
                continue;
            points.Insert(i, points[i] with { LocalPosition = at });
            offsets.AddNode(i);
            points[i] = points[i] with { LocalPosition = at - ShiftOf(place, i) };
            return true;
        }
        return false;
    }

    public void RemovePoint(int place, Vector3 at)
    {
        foreach (var point in PointsAt(place, at).Reverse())
        {
            points.RemoveAt(point);
            offsets.RemoveNode(point);
        }
    }
}
