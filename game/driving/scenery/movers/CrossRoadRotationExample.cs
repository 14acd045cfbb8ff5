using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Turns a crossing by the angle between its own right and a road from one point to another.</summary>
public sealed class CrossRoadRotationExample : SceneComponent
{
    public Transform crossRoad = null!;
    public Vector3 p3 = new(-10, 0, 0), p4 = new(10, 0, 1);

    public void Rotate()
    {
        var road = (p4 - p3).Normalized();
        if (road == Vector3.Zero)
            return;
        var degrees = Rotations.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(road, crossRoad.Right), -1, 1)));
        crossRoad.Rotation = Rotations.Yaw(degrees) * crossRoad.Rotation;
    }
}
