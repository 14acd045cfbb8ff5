namespace Streethaul.Geometry;

/// <summary>A piece of the plane between two edges, cut off above and below at the height of a point. -1 stands for none.</summary>
struct Trapezoid(int node, int top, int bottom)
{
    /// <summary>The points that bound it.</summary>
    public int top = top, bottom = bottom;

    /// <summary>The trapezoids that touch it across its upper and lower border.</summary>
    public (int left, int right) above = (-1, -1), below = (-1, -1);

    public int node = node;
    public bool interior;
    public int leftEdge = -1, rightEdge = -1;
}

enum TriangulateNodeType
{
    SINK = 0,
    X = 1,
    Y = 2,
}

/// <summary>A step of the search for the trapezoid of a point: past an edge (X), past a point's height (Y), or at the end (SINK).</summary>
readonly struct TriangulateNode
{
    public readonly TriangulateNodeType type;
    public readonly int face = -1, left = -1, right = -1, xEdge = -1, yPoint = -1;

    public TriangulateNode(int face) => this.face = face;

    public TriangulateNode(TriangulateNodeType type, int left, int right, int key)
    {
        if (type == TriangulateNodeType.SINK)
            throw new ArgumentException("Invalid construction of a SINK TriangulateNode");
        this.type = type;
        this.left = left;
        this.right = right;
        (xEdge, yPoint) = type == TriangulateNodeType.X ? (key, -1) : (-1, key);
    }
}
