namespace Streethaul.VectorTiles;

/// <summary>
/// Cuts off the parts of a geometry that lie outside the square of its tile. The result of <see cref="Clip"/> is valid only until the next
/// call, because the object reuses its memory. Each thread needs its own object.
/// </summary>
public sealed class TileClip
{
    TileDataBuffer<TilePoint> points = new(256);
    TileDataBuffer<int> partEnds = new(16);
    TileDataBuffer<TilePoint> ring = new(256);
    TileDataBuffer<TilePoint> cutRing = new(256);

    /// <param name="buffer">Width of a border around the square that is kept too, in tile units.</param>
    public TileGeometry Clip(in TileFeature feature, uint buffer = 0)
    {
        var geometry = feature.Geometry;
        var low = -(long)buffer;
        var high = feature.Layer.Extent + (long)buffer;
        if (IsInside(geometry.Points, low, high))
            return geometry;

        points.Clear();
        partEnds.Clear();
        for (var i = 0; i < geometry.PartCount; i++)
        {
            var part = geometry[i];
            if (IsInside(part, low, high))
                AddPart(part);
            else if (feature.Type == GeometryType.LineString)
                ClipLine(part, low, high);
            else if (feature.Type == GeometryType.Polygon)
                ClipRing(part, low, high);
        }
        return new(points.Items, partEnds.Span);
    }

    static bool IsInside(ReadOnlySpan<TilePoint> part, long low, long high)
    {
        foreach (var p in part)
            if (p.X < low || p.X > high || p.Y < low || p.Y > high)
                return false;
        return true;
    }

    void AddPart(ReadOnlySpan<TilePoint> part)
    {
        foreach (var p in part)
            points.Add(p);
        partEnds.Add(points.Count);
    }

    void ClipLine(ReadOnlySpan<TilePoint> line, long low, long high)
    {
        var start = points.Count;
        for (var i = 1; i < line.Length; i++)
        {
            var a = line[i - 1];
            var b = line[i];
            double from = 0, to = 1;
            var visible = Narrow(a.X, b.X, low, high, ref from, ref to) && Narrow(a.Y, b.Y, low, high, ref from, ref to);
            if (!visible || from > 0)
                EndLine(ref start);
            if (!visible)
                continue;
            if (points.Count == start)
                points.Add(Between(a, b, from));
            points.Add(Between(a, b, to));
            if (to < 1)
                EndLine(ref start);
        }
        EndLine(ref start);
    }

    void EndLine(ref int start)
    {
        var hasLength = false;
        for (var i = start + 1; i < points.Count; i++)
            hasLength |= points.Items[i] != points.Items[start];
        if (hasLength)
            partEnds.Add(points.Count);
        else
            points.Truncate(start);
        start = points.Count;
    }

    /// <summary>
    /// Shortens the visible part of a segment to where one of its coordinates lies between low and high. That coordinate changes from a to
    /// b along the segment, and from and to are shares of the segment.
    /// </summary>
    static bool Narrow(double a, double b, double low, double high, ref double from, ref double to)
    {
        if (a == b)
            return a >= low && a <= high;
        var enter = (low - a) / (b - a);
        var leave = (high - a) / (b - a);
        if (enter > leave)
            (enter, leave) = (leave, enter);
        from = Math.Max(from, enter);
        to = Math.Min(to, leave);
        return from <= to;
    }

    static TilePoint Between(TilePoint a, TilePoint b, double t) =>
        t == 0 ? a : t == 1 ? b : new((int)Math.Round(a.X + t * ((double)b.X - a.X)), (int)Math.Round(a.Y + t * ((double)b.Y - a.Y)));

    void ClipRing(ReadOnlySpan<TilePoint> closed, long low, long high)
    {
        ring.Clear();
        foreach (var p in closed[..^1])
            ring.Add(p);
        for (var side = 0; side < 4 && ring.Count > 0; side++)
        {
            CutOffSide(side, low, high);
            (ring, cutRing) = (cutRing, ring);
        }
        if (DoubleArea(ring.Span) == 0)
            return;
        ring.Add(ring.Items[0]);
        AddPart(ring.Span);
    }

    void CutOffSide(int side, long low, long high)
    {
        cutRing.Clear();
        var previous = ring.Items[ring.Count - 1];
        var previousDepth = Depth(previous, side, low, high);
        foreach (var p in ring.Span)
        {
            var depth = Depth(p, side, low, high);
            if (depth < 0 != previousDepth < 0)
                AddToRing(Between(previous, p, previousDepth / (double)(previousDepth - depth)));
            if (depth >= 0)
                AddToRing(p);
            previous = p;
            previousDepth = depth;
        }
    }

    void AddToRing(TilePoint p)
    {
        if (cutRing.Count == 0 || cutRing.Items[cutRing.Count - 1] != p)
            cutRing.Add(p);
    }

    /// <summary>Distance of a point from one side of the square. It is positive inside.</summary>
    static long Depth(TilePoint p, int side, long low, long high) => side switch
    {
        0 => p.X - low,
        1 => high - p.X,
        2 => p.Y - low,
        _ => high - p.Y,
    };

    static Int128 DoubleArea(ReadOnlySpan<TilePoint> ring)
    {
        Int128 area = 0;
        for (int i = 0, before = ring.Length - 1; i < ring.Length; before = i++)
            area += (Int128)ring[before].X * ring[i].Y - (Int128)ring[i].X * ring[before].Y;
        return area;
    }
}
