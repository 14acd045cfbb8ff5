using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>The lists that a ribbon is built in. Whoever rebuilds ribbons keeps one, so that the lists grow only once.</summary>
public sealed class LineMeshBuffers
{
    /// <summary>The line without repeated points, as the last build saw it.</summary>
    public readonly List<Vector3> points = [];

    /// <summary>Per segment.</summary>
    public readonly List<Vector3> directions = [];
    public readonly List<float> segmentLengths = [];

    /// <summary>Per point.</summary>
    public readonly List<float> cumulativeDistances = [], cornerStepBacks = [];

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

/// <summary>A place on the line at which it fades to an alpha, and the way over which it does.</summary>
public readonly record struct FadePoint(float distance, float range, float minAlpha)
{
    public float AlphaAt(float at) => minAlpha + (1 - minAlpha) * Math.Clamp(MathF.Abs(at - distance) / range, 0, 1);

    /// <summary>Where the alpha rising behind this place meets the one falling to the next.</summary>
    public float Meeting(in FadePoint next)
    {
        var rise = (1 - minAlpha) / range;
        var fall = (1 - next.minAlpha) / next.range;
        return rise + fall > 0 ? (distance * rise + (next.minAlpha - minAlpha) + next.distance * fall) / (rise + fall) : float.NaN;
    }
}
