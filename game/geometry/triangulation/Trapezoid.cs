namespace Streethaul.Geometry;

/// <summary>
/// An area between two edges. Its upper and lower borders are horizontal and each run through a point. In all fields, -1 means that there
/// is none.
/// </summary>
struct Trapezoid(int node, int top, int bottom)
{
    public int top = top; // the point through which the upper border runs
    public int bottom = bottom; // the point through which the lower border runs

    // The neighbouring trapezoids beyond these borders.
    public (int left, int right) above = (-1, -1);
    public (int left, int right) below = (-1, -1);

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

/// <summary>
/// A node of the search tree that finds the trapezoid of a point. At an X node the point is left or right of an edge, at a Y node it is
/// above or below another point, and a SINK is the trapezoid itself.
/// </summary>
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
