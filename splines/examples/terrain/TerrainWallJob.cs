/*
 * Splits each quad number into a side and a position along it, gets the ends from CornersOf, and
 * writes vertices and indices to places that depend on the number alone. Ranges that don't overlap
 * therefore never write to the same elements. The public inputs must be set before Execute, and
 * the arrays are complete only when all QuadCount quads are done.
 */
namespace Streethaul.Splines.Examples;

/// <summary>Computes the quads of a terrain's wall. Each side has a quarter of them. They can be computed in any order.</summary>
sealed class TerrainWallJob(int resolution)
{
    const float textureSize = 10; // metres

    readonly int perSide = resolution - 1;

    /// <summary>
    /// World heights from west to east or from south to north. Each array needs one more entry than
    /// its side has quads.
    /// </summary>
    public float[] edgeRight = [], edgeLeft = [], edgeTop = [], edgeBottom = [];
    public readonly int[] triangles = new int[24 * (resolution - 1)];
    public readonly Vector3[] vertices = new Vector3[16 * (resolution - 1)], normals = new Vector3[16 * (resolution - 1)];
    public readonly Vector2[] uv = new Vector2[16 * (resolution - 1)];
    public Vector3 terrainPosition;

    /// <summary>Size of the terrain in x and z.</summary>
    public Vector2 terrainSize;
    public float endYPoint;
    public Matrix4x4 worldToLocalMatrix;

    public int QuadCount => 4 * perSide;

    /// <summary>
    /// A quad's ends on the ground, the terrain's heights along its side, the texture coordinates at both ends, and whether the order of
    /// its vertices is reversed.
    /// </summary>
    readonly record struct Corners(Vector2 From, Vector2 To, float[] Edge, float U0, float U1, bool IsFlipped);

    /// <summary>
    /// Sides 0 to 3 are south, east, north and west. U runs once round the terrain in that order,
    /// hence 1 - t on the last two: at 100 by 100 metres the north side ends at 300 in the west,
    /// where the west side begins.
    /// </summary>
    Corners CornersOf(int side, float t0, float t1)
    {
        var x = terrainPosition.X;
        var z = terrainPosition.Z;
        var width = terrainSize.X;
        var length = terrainSize.Y;
        return side switch
        {
            1 => new(
                new(x + width, z + t0 * length),
                new(x + width, z + t1 * length),
                edgeRight,
                width + t0 * length,
                width + t1 * length,
                false),
            2 => new(new(x + t0 * width, z + length), new(x + t1 * width, z + length), edgeTop,
                width + length + (1 - t0) * width, width + length + (1 - t1) * width, true),
            3 => new(new(x, z + t0 * length), new(x, z + t1 * length), edgeLeft,
                2 * width + length + (1 - t0) * length, 2 * width + length + (1 - t1) * length, true),
            _ => new(new(x + t0 * width, z), new(x + t1 * width, z), edgeBottom, t0 * width, t1 * width, false),
        };
    }

    public void Execute(int first, int last)
    {
        for (var i = first; i < last; i++)
            Execute(i);
    }

    void Execute(int i)
    {
        // With a resolution of 5, quad 6 is on side 1 with k = 2: it spans 0.5 to 0.75 of the
        // side, and its vertices begin at 24.
        var side = i / perSide;
        var k = i % perSide;
        var at = CornersOf(side, (float)k / perSide, (k + 1f) / perSide);
        var h0 = at.Edge[k];
        var h1 = at.Edge[k + 1];
        var v = 4 * i;
        vertices[v] = ToLocal(at.From, h0);
        vertices[v + 1] = ToLocal(at.To, h1);
        vertices[v + 2] = ToLocal(at.From, endYPoint);
        vertices[v + 3] = ToLocal(at.To, endYPoint);
        uv[v] = new Vector2(at.U0, h0 - endYPoint) / textureSize;
        uv[v + 1] = new Vector2(at.U1, h1 - endYPoint) / textureSize;
        uv[v + 2] = new Vector2(at.U0 / textureSize, 0);
        uv[v + 3] = new Vector2(at.U1 / textureSize, 0);

        // North and west quads run in the same direction as their opposites but face the other
        // way, so both winding and normal are reversed to point outwards.
        ReadOnlySpan<int> order = at.IsFlipped ? [v, v + 2, v + 1, v + 1, v + 2, v + 3] : [v, v + 1, v + 2, v + 1, v + 3, v + 2];
        order.CopyTo(triangles.AsSpan(6 * i));
        var along = vertices[v + 1] - vertices[v];
        var down = vertices[v + 2] - vertices[v];
        normals.AsSpan(v, 4).Fill((at.IsFlipped ? Vector3.Cross(down, along) : Vector3.Cross(along, down)).Normalized());
    }

    /// <summary>
    /// The Y of a ground position is the world's z.
    /// </summary>
    Vector3 ToLocal(Vector2 position, float height) => Vector3.Transform(new Vector3(position.X, height, position.Y), worldToLocalMatrix);
}
