using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Draws the panels, borders and rings of the interface. Horizontal and vertical edges lie on whole pixels; slanted and round edges fade
/// out over one pixel, so that they look smooth.
/// </summary>
readonly ref struct UiShapes(UiMesh mesh, Matrix3x2 matrix, Vector2 white, uint color)
{
    const int ArcSteps = 48;

    /// <summary>
    /// The inner edge of a border has smaller cut-off corners than the outer one: smaller by this factor times the border's width. Then the
    /// border is equally wide on all sides.
    /// </summary>
    public const float SlantLoss = 0.5857864f; // 2 - √2

    readonly uint clear = color & 0xFFFFFF;

    Vector2 ToPixels(Vector2 local)
    {
        var p = Vector2.Transform(local, matrix);
        return matrix.M12 == 0 ? new(MathF.Round(p.X), MathF.Round(p.Y)) : p;
    }

    int Corner(Vector2 pixels) => mesh.Add(pixels, white, color);

    /// <summary>Draws a filled rectangle whose upper left and lower right corner are cut off.</summary>
    public void Panel(Vector2 min, Vector2 max, float cut)
    {
        Span<Vector2> corners = stackalloc Vector2[6];
        var n = Outline(min, max, cut, corners);
        var first = Corner(corners[0]);
        for (var i = 1; i < n; i++)
            Corner(corners[i]);
        for (var i = 2; i < n; i++)
            mesh.Triangle(first, first + i - 1, first + i);
        if (n == 4)
            return;
        SoftEdge(corners[1], corners[2]);
        SoftEdge(corners[4], corners[5]);
    }

    /// <summary>Draws only the border of a <see cref="Panel"/>, inside its outline.</summary>
    public void Frame(Vector2 min, Vector2 max, float cut, float width)
    {
        Span<Vector2> outer = stackalloc Vector2[6], inner = stackalloc Vector2[6];
        var n = Outline(min, max, cut, outer);
        Outline(min + new Vector2(width), max - new Vector2(width), cut == 0 ? 0 : cut - width * SlantLoss, inner);
        for (var i = 0; i < n; i++)
        {
            var next = (i + 1) % n;
            mesh.Quad(Corner(outer[i]), Corner(outer[next]), Corner(inner[next]), Corner(inner[i]));
        }
        if (n == 4)
            return;
        SoftEdge(outer[1], outer[2]);
        SoftEdge(outer[4], outer[5]);
    }

    /// <summary>Writes the corners clockwise from the lower left, and returns their number.</summary>
    int Outline(Vector2 min, Vector2 max, float cut, Span<Vector2> corners)
    {
        cut = MathF.Min(cut, MathF.Min(max.X - min.X, max.Y - min.Y));
        if (cut <= 0)
        {
            corners[0] = ToPixels(min);
            corners[1] = ToPixels(new(min.X, max.Y));
            corners[2] = ToPixels(max);
            corners[3] = ToPixels(new(max.X, min.Y));
            return 4;
        }
        corners[0] = ToPixels(min);
        corners[1] = ToPixels(new(min.X, max.Y - cut));
        corners[2] = ToPixels(new(min.X + cut, max.Y));
        corners[3] = ToPixels(max);
        corners[4] = ToPixels(new(max.X, min.Y + cut));
        corners[5] = ToPixels(new(max.X - cut, min.Y));
        return 6;
    }

    /// <summary>Adds a strip of one pixel that fades out, on the left side of the line from a to b.</summary>
    void SoftEdge(Vector2 a, Vector2 b)
    {
        var along = (b - a).Normalized();
        var outwards = new Vector2(-along.Y, along.X);
        mesh.Quad(Corner(a), mesh.Add(a + outwards, white, clear), mesh.Add(b + outwards, white, clear), Corner(b));
    }

    /// <summary>
    /// Draws a ring, or a disc if the width reaches the middle. Start and end are shares of the circle, clockwise from below.
    /// </summary>
    public void Ring(Vector2 middle, float radius, float width, float from, float to)
    {
        var steps = Math.Max(1, (int)MathF.Ceiling(ArcSteps * (to - from)));
        var pixel = 1 / new Vector2(matrix.M11, matrix.M12).Length();
        var inner = MathF.Max(0, radius - width);
        Span<float> radii = [inner > 0 ? inner - pixel / 2 : 0, inner > 0 ? inner + pixel / 2 : 0, radius - pixel / 2, radius + pixel / 2];
        var before = 0;
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos((from + (to - from) * i / steps) * MathF.Tau);
            var direction = new Vector2(-sin, -cos);
            var now = -1;
            for (var r = 0; r < 4; r++)
            {
                var isRim = r == 3 || r == 0 && inner > 0;
                var at = mesh.Add(Vector2.Transform(middle + direction * radii[r], matrix), white, isRim ? clear : color);
                if (now < 0)
                    now = at;
            }
            for (var r = 0; r < 3 && i > 0; r++)
                mesh.Quad(before + r, before + r + 1, now + r + 1, now + r);
            before = now;
        }
    }
}
