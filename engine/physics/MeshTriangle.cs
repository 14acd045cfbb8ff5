using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>One triangle of a <see cref="CollisionMesh"/>. Seen from its front, its corners are in clockwise order.</summary>
readonly struct MeshTriangle(Vector3 a, Vector3 b, Vector3 c, Vector3 normal) : ISupportMappable
{
    /// <summary>A triangle whose normal has a smaller y than this is a wall, not ground.</summary>
    const float GroundSlope = 0.5f;

    /// <summary>Ground is solid down to this depth, in metres, so that nothing fast gets through it.</summary>
    const float GroundDepth = 2;

    /// <summary>Walls are solid to this depth, in metres. It is small, since the back of a fence must stay free.</summary>
    const float WallDepth = 0.25f;

    public readonly Vector3 A = a, B = b, C = c, Normal = normal;

    public Vector3 Center => (A + B + C) * (1 / 3f);
    public float Depth => Normal.Y > GroundSlope ? GroundDepth : WallDepth;

    /// <summary>Whether the point lies above or below the triangle, seen along its normal.</summary>
    public bool Covers(Vector3 p) =>
        Vector3.Dot(Vector3.Cross(B - A, p - A), Normal) >= 0
        && Vector3.Dot(Vector3.Cross(C - B, p - B), Normal) >= 0
        && Vector3.Dot(Vector3.Cross(A - C, p - C), Normal) >= 0;

    public void SupportMap(in JVector direction, out JVector result)
    {
        var d = direction.ToVector();
        var a = Vector3.Dot(d, A);
        var b = Vector3.Dot(d, B);
        var c = Vector3.Dot(d, C);
        result = (a > b ? a > c ? A : C : b > c ? B : C).ToJitter();
    }

    public void GetCenter(out JVector point) => point = Center.ToJitter();
}

/// <summary>A triangle with the solid space behind it.</summary>
readonly struct MeshWedge(MeshTriangle triangle) : ISupportMappable
{
    readonly MeshTriangle triangle = triangle;
    readonly JVector back = (triangle.Normal * -triangle.Depth).ToJitter();

    public void SupportMap(in JVector direction, out JVector result)
    {
        triangle.SupportMap(direction, out result);
        if (JVector.Dot(direction, back) > 0)
            result += back;
    }

    public void GetCenter(out JVector point) => point = triangle.Center.ToJitter() + back * 0.5f;
}
