using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>The convex hull of points in space. It is built by adding one point after the other.</summary>
public sealed class ConvexHull
{
    const double PlaneDistanceTolerance = 1e-10;
    readonly List<HullFace> faces;

    ConvexHull(List<HullFace> faces) => this.faces = faces;

    public IReadOnlyList<HullFace> Faces => faces;

    /// <summary>Returns null if all points lie in one plane.</summary>
    public static ConvexHull? Create(IReadOnlyList<MyVertex> vertices)
    {
        if (vertices.Count == 0)
            return null;
        var a = vertices[0];
        var b = vertices.MaxBy(v => v.SquaredDistance(a))!;
        var c = vertices.MaxBy(v => new HullFace(a, b, v).Area)!;
        var first = new HullFace(a, b, c);
        var d = vertices.MaxBy(v => Math.Abs(first.Distance(v)))!;
        if (Math.Abs(first.Distance(d)) <= PlaneDistanceTolerance)
            return null;
        if (first.Distance(d) > 0)
            (b, c) = (c, b);
        var hull = new ConvexHull([new(a, b, c), new(b, a, d), new(c, b, d), new(a, c, d)]);
        foreach (var vertex in vertices)
            hull.Add(vertex);
        return hull;
    }

    /// <summary>Removes all faces that are visible from the point, and adds faces from the border of the gap to the point.</summary>
    void Add(MyVertex vertex)
    {
        var seen = faces.FindAll(face => face.Distance(vertex) > PlaneDistanceTolerance);
        if (seen.Count == 0)
            return;
        var edges = seen.SelectMany(face => face.Edges).ToHashSet();
        faces.RemoveAll(face => face.Distance(vertex) > PlaneDistanceTolerance);
        foreach (var (from, to) in edges)
            if (!edges.Contains((to, from)))
                faces.Add(new HullFace(from, to, vertex));
    }
}

/// <summary>A vertex of a hull. All faces that meet at it use the same object.</summary>
public sealed class MyVertex
{
    public MyVertex(double x, double y, double z) => Position = [x, y, z];
    public MyVertex(double x, double y) => Position = [x, y];
    public MyVertex(Vector3 point) : this(point.X, point.Y, point.Z) { }

    public double[] Position { get; set; }

    /// <summary>Only for vertices with three coordinates.</summary>
    public Vector3 ToVector3() => new((float)Position[0], (float)Position[1], (float)Position[2]);

    public double SquaredDistance(MyVertex other) => Position.Zip(other.Position, (p, q) => (p - q) * (p - q)).Sum();
}

/// <summary>A triangle of a hull. Its corners run counter-clockwise as seen from outside.</summary>
public sealed class HullFace
{
    public readonly MyVertex[] Vertices;
    public readonly double Area;
    readonly double x, y, z, offset;

    public HullFace(MyVertex a, MyVertex b, MyVertex c)
    {
        Vertices = [a, b, c];
        var p = a.Position;
        var q = b.Position;
        var r = c.Position;
        var (ux, uy, uz) = (q[0] - p[0], q[1] - p[1], q[2] - p[2]);
        var (vx, vy, vz) = (r[0] - p[0], r[1] - p[1], r[2] - p[2]);
        (x, y, z) = (uy * vz - uz * vy, uz * vx - ux * vz, ux * vy - uy * vx);
        var length = Math.Sqrt(x * x + y * y + z * z);
        Area = length / 2;
        if (length > 0)
            (x, y, z) = (x / length, y / length, z / length);
        offset = x * p[0] + y * p[1] + z * p[2];
    }

    public IEnumerable<(MyVertex from, MyVertex to)> Edges =>
        [(Vertices[0], Vertices[1]), (Vertices[1], Vertices[2]), (Vertices[2], Vertices[0])];

    /// <summary>The distance from the plane of the face. It is positive outside the hull.</summary>
    public double Distance(MyVertex vertex) => x * vertex.Position[0] + y * vertex.Position[1] + z * vertex.Position[2] - offset;
}
