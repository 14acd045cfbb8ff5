using Streethaul.Splines;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>The middle line of a drawn street: a smooth curve through points. The object's name decides the type of the street.</summary>
public sealed class DrawnStreet : SceneComponent, ISplineRoad
{
    const float Handle = 1 / 3f; // of the distance to the next point
    const float Spacing = 3; // metres between the points of its course

    /// <summary>A street is a ring if its ends are closer than this, in metres.</summary>
    const float RingGap = 5;

    Spline? spline;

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

    /// <summary>Moves the spline to the current points.</summary>
    public Spline Fit()
    {
        spline ??= Object.Add<Spline>();
        while (spline.SegmentCount > 0)
            spline.RemoveSegmentAt(0);
        for (var i = 0; i < Points.Count; i++)
        {
            var along = GetDirection(i);
            var back = Vector3.Distance(Points[i], Points[Math.Max(i - 1, 0)]);
            var ahead = Vector3.Distance(Points[i], Points[Math.Min(i + 1, Points.Count - 1)]);
            spline.AddSegment(new Segment(
                spline,
                Points[i],
                Points[i] + along * (Handle * (ahead > 0 ? ahead : back)),
                Points[i] - along * (Handle * (back > 0 ? back : ahead)),
                Space.World));
        }
        spline.RebuildCache();
        return spline;
    }

    Vector3 GetDirection(int point)
    {
        var before = point > 0 ? Points[point - 1] : IsRing ? Points[^2] : Points[0];
        var after = point < Points.Count - 1 ? Points[point + 1] : IsRing ? Points[1] : Points[^1];
        return (after - before).Normalized();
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
