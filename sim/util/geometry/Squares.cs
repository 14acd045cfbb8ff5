namespace Streethaul.Sim;

public static partial class VectorExtensions
{
    /// <summary>A line between two points. The constructor sets their height to 0.</summary>
    public struct Line(Vector3 a1, Vector3 a2)
    {
        public Vector3 A1 { get; set; } = a1.Flat();
        public Vector3 A2 { get; set; } = a2.Flat();
    }

    /// <summary>A quadrilateral, such as the outline of a car, given by two opposite sides with the same direction.</summary>
    public struct Square(Line line1, Line line2)
    {
        public Line Line1 { get; set; } = line1;
        public Line Line2 { get; set; } = line2;

        internal readonly Line StartSide => new() { A1 = Line1.A1, A2 = Line2.A1 };
        internal readonly Line EndSide => new() { A1 = Line1.A2, A2 = Line2.A2 };
    }

    /// <summary>Draws the outline for `duration` seconds, or for one frame if that is 0.</summary>
    public static void DebugDrawSquare(Square square, Color color, float duration = 0)
    {
        foreach (var side in (ReadOnlySpan<Line>)[square.Line1, square.Line2, square.StartSide, square.EndSide])
            DebugDraw.Line(side.A1, side.A2, color, duration);
    }

    static Vector3 Crossing(Line a, Line b) =>
        GetIntersectionPointCoordinates3DSpaceWithCheckIntersection(a.A1, a.A2, b.A1, b.A2);

    /// <summary>A full check tests all four sides, otherwise only Line1 and Line2 are tested.</summary>
    public static Vector3 LineWithSquareIntersect(Line line, Square square, bool isFullCheck)
    {
        var crossing = FirstCrossing(line, square);
        if (!crossing.IsNone() || !isFullCheck)
            return crossing;
        crossing = Crossing(line, square.StartSide);
        return crossing.IsNone() ? Crossing(line, square.EndSide) : crossing;
    }

    static Vector3 FirstCrossing(Line line, Square square)
    {
        var crossing = Crossing(line, square.Line1);
        return crossing.IsNone() ? Crossing(line, square.Line2) : crossing;
    }

    /// <summary>Projects the line's start onto the first side that the line crosses.</summary>
    public static Vector3 LineWithSquareClosestPointIntersect(Line line, Square square)
    {
        foreach (var side in (ReadOnlySpan<Line>)[square.Line1, square.Line2, square.StartSide, square.EndSide])
            if (!Crossing(line, side).IsNone())
                return NearestPointOnLine(side, line.A1);
        return Vector3.Zero;
    }

    public static Vector3 SquareWithSquareIntersect(Square square1, Square square2) =>
        SquareWithSquareIntersect(square1, square2, isFullCheck: false);

    /// <summary>A full check tests all four sides of the first square, otherwise two. Of the second it always tests two.</summary>
    public static Vector3 SquareWithSquareIntersect(Square square1, Square square2, bool isFullCheck)
    {
        ReadOnlySpan<Line> sides = [square1.Line1, square1.Line2, square1.StartSide, square1.EndSide];
        foreach (var side in isFullCheck ? sides : sides[..2])
        {
            var crossing = FirstCrossing(side, square2);
            if (!crossing.IsNone())
                return crossing;
        }
        return Vector3.Zero;
    }

    /// <summary>The corners must be in counter-clockwise order, seen from above.</summary>
    public static bool PointInRectangle3D(Vector3 x, Vector3 y, Vector3 z, Vector3 w, Vector3 p) =>
        PointInRectangle2D(
            x.ToVector2_2DSpace(),
            y.ToVector2_2DSpace(),
            z.ToVector2_2DSpace(),
            w.ToVector2_2DSpace(),
            p.ToVector2_2DSpace());

    public static bool PointInRectangle3D(Square square, Vector3 p) =>
        PointInRectangle3D(square.Line1.A1, square.Line2.A1, square.Line2.A2, square.Line1.A2, p);

    public static bool PointInRectangle2D(Vector2 x, Vector2 y, Vector2 z, Vector2 w, Vector2 p) =>
        isLeft(x, y, p) > 0 && isLeft(y, z, p) > 0 && isLeft(z, w, p) > 0 && isLeft(w, x, p) > 0;

    /// <summary>Positive if p2 is to the left of the line from p0 to p1.</summary>
    public static float isLeft(Vector2 p0, Vector2 p1, Vector2 p2) =>
        (p1.X - p0.X) * (p2.Y - p0.Y) - (p1.Y - p0.Y) * (p2.X - p0.X);
}
