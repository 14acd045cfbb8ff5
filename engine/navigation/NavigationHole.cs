using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A box that blocks the navigation mesh.</summary>
public readonly record struct NavigationHole(Vector3 Center, Quaternion Rotation, Vector3 HalfSize)
{
    const float Headroom = 2; // metres

    /// <summary>
    /// Whether the box blocks ground at this height: it reaches above the ground, and leaves too little room to walk below it.
    /// </summary>
    internal bool Blocks(float height)
    {
        var halfHeight = Vector3.Dot(HalfSize, Vector3.Abs(Vector3.Transform(Vector3.UnitY, Quaternion.Conjugate(Rotation))));
        return Center.Y - halfHeight < height + Headroom && Center.Y + halfHeight > height;
    }

    /// <summary>
    /// One of the box's four corners as seen from above. The box is first enlarged by the margin on every side. The indices 0 to 3 go round
    /// the box.
    /// </summary>
    internal Vector3 Corner(int index, float margin)
    {
        float x = index is 0 or 3 ? -1 : 1;
        float z = index is 0 or 1 ? -1 : 1;
        return Center + Vector3.Transform(new Vector3(x * (HalfSize.X + margin), 0, z * (HalfSize.Z + margin)), Rotation);
    }

    internal Bounds Around(float margin)
    {
        var bounds = new Bounds(Corner(0, margin), Vector3.Zero);
        for (var i = 1; i < 4; i++)
            bounds.Include(Corner(i, margin));
        return bounds;
    }
}
