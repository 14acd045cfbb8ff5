using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>One triangle of a <see cref="CollisionMesh"/>; its corners run clockwise seen from its front.</summary>
readonly struct MeshTriangle(Vector3 a, Vector3 b, Vector3 c, Vector3 normal) : ISupportMappable
{
    /// <summary>What stands steeper than this is a wall.</summary>
    const float GroundSlope = 0.5f;

    /// <summary>Ground is solid for 2 m below its face, so that nothing fast ends up on the wrong side of it.</summary>
    const float GroundDepth = 2;

    /// <summary>Thin, or the wall would reach out of the back of a fence.</summary>
    const float WallDepth = 0.25f;

    public readonly Vector3 A = a, B = b, C = c, Normal = normal;

    public Vector3 Center => (A + B + C) * (1 / 3f);
    public float Depth => Normal.Y > GroundSlope ? GroundDepth : WallDepth;

    /// <summary>Whether the point lies over the triangle, seen along its normal.</summary>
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

/// <summary>A triangle with the ground or wall behind its face.</summary>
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
