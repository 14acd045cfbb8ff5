/*
 * Builds each shape from flat four-cornered faces. Lines and arrows are made of strips, and a dot
 * is a ring without a hole. The lift is added where faces are built, in the strip and the ring, so
 * the shapes made from them must not add it again.
 */
namespace Streethaul.Sim.Roads;

/// <summary>
/// Draws flat shapes on the ground with <see cref="DebugDraw"/>: lines, arrows,
/// rings and dots, a little above the given positions.
/// </summary>
public static class GroundGizmos
{
    const float Lift = 0.05f; // metres
    const int Sides = 20;

    public static void Line(IReadOnlyList<Vector3> points, float width, Color color)
    {
        for (var i = 1; i < points.Count; i++)
            Strip(points[i - 1], points[i], width, width, color);
    }

    /// <summary>
    /// Both widths are full widths, because the sideways vector is halved: 0.3 puts the edges 0.15
    /// m to either side. An end width of 0 gives the arrow its tip.
    /// </summary>
    public static void Strip(Vector3 from, Vector3 to, float startWidth, float endWidth, Color color)
    {
        var side = (to - from).Normalized().RightOnGround() / 2;
        var up = Vector3.UnitY * Lift;
        DebugDraw.Face(
            from - side * startWidth + up,
            from + side * startWidth + up,
            to + side * endWidth + up,
            to - side * endWidth + up,
            color);
    }

    /// <summary>A triangle that points in the direction.</summary>
    public static void Arrow(Vector3 tip, Vector3 direction, float length, Color color) =>
        Strip(tip - direction * length, tip, length, 0, color);

    public static void Dot(Vector3 position, float radius, Color color) => Ring(position, 0, radius, color);

    public static void Ring(Vector3 position, float inner, float outer, Color color)
    {
        var middle = position + Vector3.UnitY * Lift;
        for (var i = 0; i < Sides; i++)
        {
            // Each side spans 18 degrees. Step 20 is a full turn, so the last face closes the
            // ring.
            var from = OnCircle(i);
            var to = OnCircle(i + 1);
            DebugDraw.Face(middle + from * inner, middle + from * outer, middle + to * outer, middle + to * inner, color);
        }

        static Vector3 OnCircle(int step)
        {
            var (sin, cos) = MathF.SinCos(step * MathF.Tau / Sides);
            return new Vector3(cos, 0, sin);
        }
    }
}
