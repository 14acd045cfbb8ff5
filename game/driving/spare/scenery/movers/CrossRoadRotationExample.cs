using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Turns a junction by the angle between its right side and a road that leads from p3 to p4.</summary>
public sealed class CrossRoadRotationExample : SceneComponent
{
    const float ShownLength = 15;

    public Transform crossRoad = null!;

    /// <summary>Debug lines show the direction from p1 to p2 and that of the road.</summary>
    public Vector3 p1 = new(-5, 0, 5), p2 = new(10, 0, -7);
    public Vector3 p3 = new(-10, 0, 0), p4 = new(10, 0, 1);

    protected override void EachFrame()
    {
        DebugDraw.Line(Vector3.Zero, (p2 - p1).Normalized() * ShownLength, Color.White);
        DebugDraw.Line(Vector3.Zero, (p4 - p3).Normalized() * ShownLength, Color.White);
    }

    public void Rotate()
    {
        var road = (p4 - p3).Normalized();
        if (road == Vector3.Zero)
            return;
        var degrees = Rotations.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(road, crossRoad.Right), -1, 1)));
        crossRoad.Rotation = Rotations.Yaw(degrees) * crossRoad.Rotation;
    }
}
