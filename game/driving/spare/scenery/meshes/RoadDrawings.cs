using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Draws debug lines that show the angle at which a path crosses a road.</summary>
public sealed class CrossRoadsData : SceneComponent
{
    const float ShownLength = 15;

    public Vector3 pathCrossDirection, roadCrossDirection, roadCrossPoint;
    public float angle, signedAngle;

    protected override void EachFrame()
    {
        DebugDraw.Line(roadCrossPoint, roadCrossPoint + roadCrossDirection * ShownLength, new Color(1, 0, 0));
        DebugDraw.Line(roadCrossPoint, roadCrossPoint + pathCrossDirection * ShownLength, new Color(0, 1, 0));
    }
}

/// <summary>Draws a road through three objects, and a debug line that shows how far the road's sides reach out at the corner.</summary>
public sealed class VectorDirectionExample : SceneComponent
{
    public Transform g_dir1 = null!, g_dir2 = null!, g_dir3 = null!;
    public float roadWidth = 10, miterScaleMax = 3, directionMultiplier = 10;

    /// <summary>Degrees; positive for a turn to the right.</summary>
    public float NDSignedAngle { get; private set; }

    protected override void EachFrame()
    {
        var corner = g_dir2.Position;
        var into = (corner - g_dir1.Position).OnGround().Normalized();
        var outOf = (g_dir3.Position - corner).OnGround().Normalized();
        var turn = MathF.Atan2(Vector3.Cross(into, outOf).Y, Vector3.Dot(into, outOf));
        NDSignedAngle = Rotations.Degrees(turn);
        var reach = MathF.Min(directionMultiplier * MathF.Min(1 / MathF.Abs(MathF.Cos(turn / 2)), miterScaleMax), 2 * roadWidth);
        var mitre = (into + outOf).Normalized().RightOnGround() * reach;
        DebugDraw.Line(corner - mitre, corner + mitre, Color.White);
        if (Get<LineRenderer>() is not { } line)
            return;
        line.Points = [Transform.ToLocal(g_dir1.Position), Transform.ToLocal(corner), Transform.ToLocal(g_dir3.Position)];
        line.Width = roadWidth;
        line.Rebuild();
    }
}
