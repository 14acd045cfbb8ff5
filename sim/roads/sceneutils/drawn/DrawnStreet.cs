using Streethaul.Splines;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>The middle line of a drawn street: a smooth curve through points. The object's name decides the type of the street.</summary>
public sealed class DrawnStreet : SceneComponent, ISplineRoad
{
    const float Handle = 1 / 3f; // of the distance to the next point; in a bend, it is longer

    /// <summary>
    /// A street with two points leaves another road in an arc, unless the angle from the road's direction to the street's end is larger
    /// than this. A cosine.
    /// </summary>
    const float SharpestArc = 0.1f;

    const float Spacing = 3; // metres between the points of its course

    /// <summary>A street is a ring if its ends are closer than this, in metres.</summary>
    const float RingGap = 5;

    Spline? spline;
    Vector3? first, last;

    public List<Vector3> Points { get; } = [];

    /// <summary>The number of lanes in each direction, and the width in metres, when roads were built last.</summary>
    public int LaneCount { get; internal set; } = 1;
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
            var back = GetHandle(Math.Max(i - 1, 0));
            var ahead = GetHandle(Math.Min(i, Points.Count - 2));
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
            var handle = GetHandle(i);
            line.Add(Points[i] + GetDirection(i) * handle);
            line.Add(Points[i + 1] - GetDirection(i + 1) * handle);
            line.Add(Points[i + 1]);
        }
        return line;
    }

    /// <summary>Returns the length of the handles between a point and the next one. With it, a bend becomes an arc.</summary>
    float GetHandle(int point)
    {
        if (!IsAvailable)
            return 0;
        var halfTurnCosine = MathF.Sqrt(MathF.Max((1 + Vector3.Dot(GetDirection(point), GetDirection(point + 1))) / 2, 0));
        return Vector3.Distance(Points[point], Points[point + 1]) * Handle * 2 / (1 + halfTurnCosine);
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
