using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Calculates the corners of a ribbon.</summary>
static class Mitre
{
    const float lineStraightAngle = 0.5f, ShortestSquared = 0.000001f, SmallestCosine = 0.0001f;

    /// <summary>The direction to the right, as seen when moving in the given direction.</summary>
    public static Vector3 LineRight(Vector3 direction) => direction.RightOnGround();

    /// <summary>
    /// Returns the offset from the corner to the point where the right borders of both segments meet, but not more than <paramref
    /// name="maxMiterScale"/> times half the width. Returns false if the line is straight there or turns back.
    /// </summary>
    public static bool TryGetLineCornerMiter(
        Vector3 directionIn,
        Vector3 directionOut,
        float halfWidth,
        float maxMiterScale,
        out Vector3 miter)
    {
        miter = Vector3.Zero;
        if (TurnAngle(directionIn, directionOut) < lineStraightAngle)
            return false;
        var middle = LineRight(directionIn) + LineRight(directionOut);
        if (middle.LengthSquared() <= ShortestSquared)
            return false;
        middle = middle.Normalized();
        var scale = 1 / MathF.Max(Vector3.Dot(LineRight(directionIn), middle), SmallestCosine);
        miter = middle * (MathF.Min(scale, maxMiterScale) * halfWidth);
        return true;
    }

    /// <summary>The angle in degrees; always positive.</summary>
    public static float TurnAngle(Vector3 directionIn, Vector3 directionOut)
    {
        var lengths = directionIn.Length() * directionOut.Length();
        return lengths < 1e-15f ? 0 : Rotations.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(directionIn, directionOut) / lengths, -1, 1)));
    }
}
