namespace Streethaul.Sim;

/// <summary>Draws simple shapes for one frame.</summary>
public static class GizmosDrawer
{
    public static void DrawLine(Vector3 start, Vector3 end, Color color) => DebugDraw.Line(start, end, color);
    public static void DrawSphere(Vector3 center, float radius, Color color) => DebugDraw.SolidSphere(center, radius, color);
    public static void DrawWireSphere(Vector3 center, float radius, Color color) => DebugDraw.Sphere(center, radius, color);

    /// <param name="points">The two ends of each line.</param>
    public static void DrawLineList(ReadOnlySpan<Vector3> points, Color color)
    {
        for (var i = 0; i + 1 < points.Length; i += 2)
            DebugDraw.Line(points[i], points[i + 1], color);
    }

    /// <param name="direction">From the start to the tip.</param>
    public static void DrawArrow(Vector3 start, Vector3 direction, Color color, float headLength = 0.25f, float headAngle = 20) =>
        DebugLine.DrawSlimArrow(start, direction, color, direction.Length(), headLength, headAngle);
}
