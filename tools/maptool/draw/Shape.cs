namespace Streethaul.Tools;

/// <summary>
/// An area made of rings, in pixels. Rings in the same direction are united; a ring in the opposite direction is a hole. To find how much
/// of each pixel is covered, each edge first stores in every row how much of its pixel lies to the right of it. Then the stored values are
/// summed up from left to right.
/// </summary>
sealed class Shape
{
    readonly List<(float X, float Y)[]> rings = [];

    public void AddRing((float X, float Y)[] ring) => rings.Add(ring);

    public void AddLine(ReadOnlySpan<(float X, float Y)> line, float width)
    {
        for (var i = 0; i < line.Length; i++)
        {
            AddJoint(line[i], width / 2);
            if (i > 0)
                AddStretch(line[i - 1], line[i], width / 2);
        }
    }

    void AddJoint((float X, float Y) center, float radius)
    {
        const int corners = 12;
        var ring = new (float, float)[corners];
        for (var i = 0; i < corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / corners);
            ring[i] = (center.X + cos * radius, center.Y + sin * radius);
        }
        rings.Add(ring);
    }

    void AddStretch((float X, float Y) a, (float X, float Y) b, float half)
    {
        var (dx, dy) = (b.X - a.X, b.Y - a.Y);
        var scale = half / Math.Max(MathF.Sqrt(dx * dx + dy * dy), 1e-6f);
        (dx, dy) = (dx * scale, dy * scale);
        rings.Add([(a.X + dy, a.Y - dx), (b.X + dy, b.Y - dx), (b.X - dy, b.Y + dx), (a.X - dy, a.Y + dx)]);
    }

    public IEnumerable<(int X, int Y, float Coverage)> Pixels()
    {
        if (rings.Count == 0)
            yield break;
        var points = rings.SelectMany(r => r);
        var left = (int)MathF.Floor(points.Min(p => p.X));
        var top = (int)MathF.Floor(points.Min(p => p.Y));
        var width = (int)MathF.Ceiling(points.Max(p => p.X)) - left + 2;
        var height = (int)MathF.Ceiling(points.Max(p => p.Y)) - top + 1;
        var changes = new float[width * height];
        foreach (var ring in rings)
            for (var i = 0; i < ring.Length; i++)
            {
                var a = ring[i];
                var b = ring[(i + 1) % ring.Length];
                AddEdge(changes, width, a.X - left, a.Y - top, b.X - left, b.Y - top);
            }
        for (var y = 0; y < height; y++)
        {
            var sum = 0f;
            for (var x = 0; x < width; x++)
            {
                sum += changes[y * width + x];
                var coverage = Math.Min(Math.Abs(sum), 1);
                if (coverage > 0.002f)
                    yield return (left + x, top + y, coverage);
            }
        }
    }

    static void AddEdge(float[] changes, int width, float x0, float y0, float x1, float y1)
    {
        if (y0 == y1)
            return;
        var direction = y0 < y1 ? 1 : -1;
        if (direction < 0)
            (x0, y0, x1, y1) = (x1, y1, x0, y0);
        var slope = (x1 - x0) / (y1 - y0);
        for (var y = (int)y0; y < y1; y++)
        {
            var from = Math.Max(y, y0);
            var to = Math.Min(y + 1, y1);
            AddInRow(changes.AsSpan(y * width, width), x0 + (from - y0) * slope, x0 + (to - y0) * slope, (to - from) * direction);
        }
    }

    /// <summary>Distributes the height that an edge has within one row among the pixels that it crosses.</summary>
    static void AddInRow(Span<float> row, float a, float b, float height)
    {
        if (a > b)
            (a, b) = (b, a);
        var pixels = (int)b - (int)a + 1;
        for (var x = (int)a; x <= (int)b; x++)
        {
            var from = Math.Max(a, x);
            var to = Math.Min(b, x + 1);
            var part = pixels == 1 ? height : height * (to - from) / (b - a);
            var right = x + 1 - (from + to) / 2;
            row[x] += part * right;
            row[x + 1] += part * (1 - right);
        }
    }
}
