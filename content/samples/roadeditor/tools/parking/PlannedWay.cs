using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// The way into the places of a planned line, or out of them. The first place has the pattern for all others. They get it moved along
/// the line, except where all share the road, and single points of it may be moved by hand.
/// </summary>
sealed class PlannedWay(ParkingLineSettings settings, List<TempParkingPathNodeData> points, ParkingOffsets offsets, bool leadsOut)
{
    /// <summary>Metres within which two points are one: cars leave a place on the way on which they came.</summary>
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

    /// <summary>Points that can be dragged: not those on the road. Only the first place can be moved.</summary>
    public IEnumerable<Vector3> HandlesOf(int place) =>
        Of(place).Where((_, i) => !IsShared(i) && i != RoadEnd && (place == 0 || i != PlaceEnd));

    /// <summary>And nobody has changed the way of a single place.</summary>
    public bool IsSame(PlannedWay other) =>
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
        var way = Of(place);
        return [.. Enumerable.Range(0, way.Length)
            .Where(i => !IsShared(i) && i != RoadEnd && i != PlaceEnd && Vector3.Distance(way[i], at) < SamePoint)];
    }

    /// <summary>With the line, as far as it doesn't lie on the road.</summary>
    public void MoveAll(Vector3 by)
    {
        for (var i = 0; i < points.Count; i++)
        {
            if (!IsShared(i) && i != RoadEnd)
                points[i] = points[i] with { LocalPosition = points[i].LocalPosition + by };
        }
    }

    /// <summary>After somebody has changed the settings.</summary>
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

    /// <summary>Lets the way bend at a place that lies on it. False if it leads elsewhere.</summary>
    public bool TryAddPoint(int place, Vector3 at, float reach)
    {
        var way = Of(place);
        for (var i = 1; i < way.Length; i++)
        {
            if (IsShared(i) && IsShared(i - 1) || Vector3.Distance(Math3d.ProjectPointOnLineSegment(way[i - 1], way[i], at), at) > reach)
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
