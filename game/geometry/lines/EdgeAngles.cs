namespace Streethaul.Geometry;

/// <summary>Computes angles between edges as seen from above, in degrees.</summary>
static class EdgeAngles
{
    const int BinDegrees = 10, Bins = 180 / BinDegrees;

    /// <summary>The angle is positive if the other edge is turned counter-clockwise from the main one.</summary>
    public static float Between(in Edge main, in Edge other)
    {
        var m = main.directionNormalized;
        var o = other.directionNormalized;
        return Rotations.Degrees(MathF.Atan2(GeneralGeometry.flatCross(m, o), m.X * o.X + m.Z * o.Z));
    }

    /// <summary>The angle from east in which most edges run, in steps of 10 degrees. Opposite directions count as the same.</summary>
    public static float Dominant(ReadOnlySpan<Edge> edges)
    {
        Span<int> counts = stackalloc int[Bins];
        foreach (ref readonly var edge in edges)
        {
            var direction = (edge.end - edge.start).Normalized();
            var angle = Rotations.Degrees(MathF.Atan2(direction.Z, direction.X));
            counts[(int)((angle + 180) % 180 / BinDegrees)]++;
        }
        var fullest = 0;
        for (var i = 1; i < Bins; i++)
            if (counts[i] > counts[fullest])
                fullest = i;
        return fullest * BinDegrees;
    }
}
