using Streethaul.Splines;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>The middle line of a drawn street: a smooth curve through points. The object's name decides the type of the street.</summary>
public sealed class DrawnStreet : SceneComponent, ISplineRoad
{
    const float Handle = 1 / 3f; // of the distance to the next point; in a bend, it is longer

    /// <summary>
    /// Cosine of the largest angle between a road's direction and the line to the end of a street that leaves it in an arc. At a larger
    /// angle, a street with two points leaves the road straight.
    /// </summary>
    const float SharpestArc = 0.1f;

    const float WideBend = 12; // metres; the radius of a bend in which no car has to slow down much

    const float Spacing = 3; // metres between the points of its course

    /// <summary>A street is a ring if its ends are closer than this, in metres.</summary>
    const float RingGap = 5;

    /// <summary>Lengths of handles that are tried for sharp bends, as shares of the distance to the next point.</summary>
    static readonly float[] longHandles = [0.2f, 1 / 3f, 0.5f, 0.75f, 1, 1.4f];

    Spline? spline;
    Vector3? first, last;

    public List<Vector3> Points { get; } = [];

    /// <summary>Number of lanes in each direction when roads were built last.</summary>
    public int LaneCount { get; internal set; } = 1;

    /// <summary>Width in metres when roads were built last.</summary>
    public float Width { get; internal set; }
    public bool IsAvailable => Points.Count > 1;

    public SceneObject SceneObject => Object;
    public string Name => Object.Name;
    public Vector3 Position => Points.FirstOrDefault();
    public Quaternion Rotation => Transform.Rotation;
    public Component? StartConnectionObject => null;
    public Component? EndConnectionObject => null;

    bool IsRing => Points.Count > 3 && Vector3.Distance(Points[0], Points[^1]) < RingGap;

    /// <summary>Sets the directions of the street at its two ends, where it joins other roads. Null lets its points decide.</summary>
    public void SetDirections(Vector3? atStart, Vector3? atEnd)
    {
        if (first == atStart && last == atEnd)
            return;
        (first, last) = (atStart, atEnd);
        Fit();
    }

    /// <summary>Moves the spline to the current points.</summary>
    public Spline Fit()
    {
        spline ??= Object.Add<Spline>();
        while (spline.SegmentCount > 0)
            spline.RemoveSegmentAt(0);
        for (var i = 0; i < Points.Count; i++)
        {
            var along = GetDirection(i);
            var back = GetHandles(Math.Max(i - 1, 0)).Second;
            var ahead = GetHandles(Math.Min(i, Points.Count - 2)).First;
            spline.AddSegment(new Segment(spline, Points[i], Points[i] + along * ahead, Points[i] - along * back, Space.World));
        }
        spline.RebuildCache();
        return spline;
    }

    /// <summary>Returns the control points of the curve: the street's own points, with two handles between each two of them.</summary>
    public List<Vector3> GetControlPoints()
    {
        List<Vector3> line = [Points[0]];
        for (var i = 0; i + 1 < Points.Count; i++)
        {
            var (first, second) = GetHandles(i);
            line.AddRange([Points[i] + GetDirection(i) * first, Points[i + 1] - GetDirection(i + 1) * second, Points[i + 1]]);
        }
        return line;
    }

    /// <summary>
    /// Returns the lengths of the two handles between a point and the next one. Usually, a bend becomes an arc with them. If that is too
    /// sharp, the street swings out.
    /// </summary>
    (float First, float Second) GetHandles(int point)
    {
        if (!IsAvailable)
            return default;
        var (start, end) = (Points[point], Points[point + 1]);
        var (leaves, arrives) = (GetDirection(point), GetDirection(point + 1));
        var halfTurnCosine = MathF.Sqrt(MathF.Max((1 + Vector3.Dot(leaves, arrives)) / 2, 0));
        var length = Vector3.Distance(start, end);
        var best = (First: length * Handle * 2 / (1 + halfTurnCosine), Second: length * Handle * 2 / (1 + halfTurnCosine));
        var widest = GetRadius(best.First, best.Second);
        if (widest > WideBend)
            return best;
        foreach (var first in longHandles)
        {
            foreach (var second in longHandles)
            {
                if (GetRadius(first * length, second * length) is var radius && radius > widest)
                    (widest, best) = (radius, (first * length, second * length));
            }
        }
        return best;

        float GetRadius(float first, float second) =>
            StreetBends.GetLeastRadius(start, start + leaves * first, end - arrives * second, end);
    }

    Vector3 GetDirection(int point)
    {
        if (point == 0 && (first ?? ArcFrom(last)) is { } start)
            return start;
        if (point == Points.Count - 1 && (last ?? ArcFrom(first)) is { } end)
            return end;
        var before = point > 0 ? Points[point - 1] : IsRing ? Points[^2] : Points[0];
        var after = point < Points.Count - 1 ? Points[point + 1] : IsRing ? Points[1] : Points[^1];
        return (after - before).Normalized();
    }

    /// <summary>Returns the direction at the free end of a street with two points, so that it becomes an arc.</summary>
    Vector3? ArcFrom(Vector3? other)
    {
        if (other is not { } direction || Points.Count != 2)
            return null;
        var along = (Points[1] - Points[0]).Normalized();
        var cosine = Vector3.Dot(along, direction);
        return cosine < SharpestArc ? along : along * (2 * cosine) - direction;
    }

    /// <summary>Many points along the street's line.</summary>
    public List<Vector3> GetCourse() => GetCourse(out _);

    /// <param name="starts">Indexes of the street's own points in that line.</param>
    public List<Vector3> GetCourse(out List<int> starts)
    {
        starts = [0];
        if (!IsAvailable)
            return [.. Points];
        spline ??= Fit();
        List<Vector3> course = [Points[0]];
        for (var i = 0; i + 1 < Points.Count; i++)
        {
            var steps = Math.Max((int)(Vector3.Distance(Points[i], Points[i + 1]) / Spacing), 1);
            for (var step = 1; step <= steps; step++)
                course.Add(spline.GetPositionOnSegment(i, (float)step / steps, Space.World));
            starts.Add(course.Count - 1);
        }
        return course;
    }
}
