namespace Streethaul.Sim;

/// <summary>Draws arrows. Lengths are in metres, angles in degrees.</summary>
public static class DebugLine
{
    public static void DrawSlimArrow(
        Vector3 start,
        Vector3 direction,
        Color color,
        float length = 1,
        float headWidth = 0.25f,
        float headAngle = 20) =>
        DrawSlimArrow(start, Rotations.Look(direction), color, length, headWidth, headAngle);

    /// <summary>The arrow's head consists of two lines in the horizontal plane of the rotation.</summary>
    public static void DrawSlimArrow(
        Vector3 start,
        Quaternion rotation,
        Color color,
        float length = 1,
        float headWidth = 0.25f,
        float headAngle = 20)
    {
        var tip = start + Vector3.Transform(Vector3.UnitZ * length, rotation);
        DebugDraw.Line(start, tip, color);
        foreach (var side in (ReadOnlySpan<float>)[headAngle, -headAngle])
        {
            var back = Vector3.Transform(-Vector3.UnitZ * headWidth, rotation * Rotations.Yaw(side));
            DebugDraw.Line(tip, tip + back, color);
        }
    }
}
