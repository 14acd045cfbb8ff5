namespace Streethaul.Sim;

/// <summary>Draws arrows. Lengths in metres, angles in degrees.</summary>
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

    /// <summary>The head lies flat between two lines that lead back from the tip.</summary>
    public static void DrawSlimArrow(
        Vector3 start,
        Quaternion rotation,
        Color color,
        float length = 1,
        float headWidth = 0.25f,
        float headAngle = 20)
    {
        Vector3 tip = start + Vector3.Transform(Vector3.UnitZ * length, rotation);
        DebugDraw.Line(start, tip, color);
        foreach (float side in (ReadOnlySpan<float>)[headAngle, -headAngle])
        {
            Vector3 back = Vector3.Transform(-Vector3.UnitZ * headWidth, rotation * Rotations.Yaw(side));
            DebugDraw.Line(tip, tip + back, color);
        }
    }
}
