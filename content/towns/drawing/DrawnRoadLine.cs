namespace Streethaul.Content;

/// <summary>A line on the ground. <see cref="At"/> finds its points by their distance from the start.</summary>
readonly struct DrawnRoadLine
{
    readonly Vector3[] points;
    readonly float[] distances;

    /// <param name="offset">Metres by which the line is moved to the right.</param>
    public DrawnRoadLine(IReadOnlyList<Vector3> line, float offset = 0)
    {
        points = new Vector3[line.Count];
        distances = new float[line.Count];
        for (var i = 0; i < points.Length; i++)
        {
            var along = (line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)]).Normalized();
            points[i] = line[i] + along.RightOnGround() * offset;
            if (i > 0)
                distances[i] = distances[i - 1] + Vector3.Distance(points[i - 1], points[i]);
        }
    }

    public float Length => distances.Length == 0 ? 0 : distances[^1];

    public Vector3 At(float distance)
    {
        var found = Array.BinarySearch(distances, distance);
        var i = Math.Clamp(found < 0 ? ~found : found, 1, points.Length - 1);
        var part = (distance - distances[i - 1]) / MathF.Max(distances[i] - distances[i - 1], 0.001f);
        return Vector3.Lerp(points[i - 1], points[i], Math.Clamp(part, 0, 1));
    }
}
