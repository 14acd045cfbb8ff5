using NetTopologySuite.Geometries;

namespace Streethaul.Tools;

/// <summary>One side of a straight segment of a street.</summary>
readonly record struct StreetFront(int Street, int Segment, bool IsLeft, Coordinate A, Coordinate B)
{
    public double Length => Math.Sqrt((B.X - A.X) * (B.X - A.X) + (B.Y - A.Y) * (B.Y - A.Y));

    (double X, double Y) Direction => Length is var length and > 0 ? ((B.X - A.X) / length, (B.Y - A.Y) / length) : (0, 0);

    /// <summary>Returns the distance of a position along the street, and its distance to the left of the street.</summary>
    public (double Along, double Left) Locate(Coordinate position)
    {
        var (ux, uy) = Direction;
        double dx = position.X - A.X, dy = position.Y - A.Y;
        return (ux * dx + uy * dy, -uy * dx + ux * dy);
    }

    public Coordinate At(double along, double offset)
    {
        var (ux, uy) = Direction;
        var (nx, ny) = IsLeft ? (-uy, ux) : (uy, -ux);
        return new(A.X + ux * along + nx * offset, A.Y + uy * along + ny * offset);
    }
}
