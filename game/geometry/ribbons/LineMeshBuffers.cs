using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>The lists that are needed to build a ribbon. Keep the object if a ribbon is rebuilt often, to save memory.</summary>
public sealed class LineMeshBuffers
{
    /// <summary>The points of the line without repetitions.</summary>
    public readonly List<Vector3> points = [];

    // ---- for each segment of the line ----

    public readonly List<Vector3> directions = [];
    public readonly List<float> segmentLengths = [];

    // ---- for each point of the line ----

    public readonly List<float> cumulativeDistances = [], cornerStepBacks = [];

    // ---- the ribbon ----

    public readonly List<FadePoint> fadePoints = [];
    public readonly List<float> breakpoints = [];

    public readonly List<Vector3> vertices = [], normals = [];
    public readonly List<Color> colors = [];
    public readonly List<Vector2> uvs = [];
    public readonly List<int> triangles = [];

    public void Clear()
    {
        points.Clear();
        directions.Clear();
        segmentLengths.Clear();
        cumulativeDistances.Clear();
        cornerStepBacks.Clear();
        fadePoints.Clear();
        breakpoints.Clear();
        vertices.Clear();
        normals.Clear();
        colors.Clear();
        uvs.Clear();
        triangles.Clear();
    }
}

/// <summary>
/// A position on the ribbon at which its opacity falls to <c>minAlpha</c>. On both sides it rises to 1 over the length <c>range</c>.
/// </summary>
public readonly record struct FadePoint(float distance, float range, float minAlpha)
{
    public float AlphaAt(float at) => minAlpha + (1 - minAlpha) * Math.Clamp(MathF.Abs(at - distance) / range, 0, 1);

    /// <summary>
    /// The distance along the line at which the rising opacity after this position equals the falling one before the next.
    /// </summary>
    public float Meeting(in FadePoint next)
    {
        var rise = (1 - minAlpha) / range;
        var fall = (1 - next.minAlpha) / next.range;
        return rise + fall > 0 ? (distance * rise + (next.minAlpha - minAlpha) + next.distance * fall) / (rise + fall) : float.NaN;
    }
}
