namespace Streethaul.Content;

/// <summary>A line over the ground that is asked for places by their distance from its start.</summary>
readonly struct RoadLine
{
    readonly Vector3[] points;
    readonly float[] ways;

    /// <summary>Moved to the right by an offset.</summary>
    public RoadLine(IReadOnlyList<Vector3> line, float offset = 0)
    {
        points = new Vector3[line.Count];
        ways = new float[line.Count];
        for (var i = 0; i < points.Length; i++)
        {
            var along = (line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)]).Normalized();
            points[i] = line[i] + along.RightOnGround() * offset;
            if (i > 0)
                ways[i] = ways[i - 1] + Vector3.Distance(points[i - 1], points[i]);
        }
    }

    public float Length => ways.Length == 0 ? 0 : ways[^1];

    public Vector3 At(float way)
    {
        var i = Math.Clamp(Array.FindIndex(ways, reached => reached >= way), 1, points.Length - 1);
        var part = (way - ways[i - 1]) / MathF.Max(ways[i] - ways[i - 1], 0.001f);
        return Vector3.Lerp(points[i - 1], points[i], Math.Clamp(part, 0, 1));
    }
}
