using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A box in which nobody can walk.</summary>
public readonly record struct NavigationHole(Vector3 Center, Quaternion Rotation, Vector3 HalfSize)
{
    const float Headroom = 2; // metres

    /// <summary>Whether the box leaves no room to walk below or above it.</summary>
    internal bool Blocks(float height)
    {
        float halfHeight = Vector3.Dot(HalfSize, Vector3.Abs(Vector3.Transform(Vector3.UnitY, Quaternion.Conjugate(Rotation))));
        return Center.Y - halfHeight < height + Headroom && Center.Y + halfHeight > height;
    }

    /// <summary>The corner on the ground, 0 to 3 in order, of a box that is wider by the margin on every side.</summary>
    internal Vector3 Corner(int index, float margin)
    {
        float x = index is 0 or 3 ? -1 : 1;
        float z = index is 0 or 1 ? -1 : 1;
        return Center + Vector3.Transform(new Vector3(x * (HalfSize.X + margin), 0, z * (HalfSize.Z + margin)), Rotation);
    }

    internal Bounds Around(float margin)
    {
        var bounds = new Bounds(Corner(0, margin), Vector3.Zero);
        for (int i = 1; i < 4; i++)
            bounds.Include(Corner(i, margin));
        return bounds;
    }
}
