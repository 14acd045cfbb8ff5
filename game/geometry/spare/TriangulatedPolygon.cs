using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>A flat ring with holes at any angle in space, and the rotation that turns its plane into the xy plane.</summary>
public sealed class TriangulatedPolygon
{
    public List<Vector3> outside = [];
    public List<List<Vector3>> holes = [];
    public Vector3 planeNormal;
    public Quaternion rotation = Quaternion.Identity;

    public void CalcPlaneNormal() => CalcPlaneNormal(-Vector3.UnitZ);

    /// <summary>A plane has two normals; this picks the one that is nearer to the hint.</summary>
    public void CalcPlaneNormal(Vector3 hint)
    {
        planeNormal = Vector3.Cross(outside[1] - outside[0], outside[2] - outside[0]).Normalized();
        if (Vector3.Dot(hint, planeNormal) < 0)
            planeNormal = -planeNormal;
    }

    public void CalcRotation()
    {
        if (planeNormal == Vector3.Zero)
            CalcPlaneNormal();
        rotation = Rotations.Between(planeNormal, Vector3.UnitZ);
    }
}
