namespace Streethaul.Content.Samples;

/// <summary>Moves the arms of a posture so that they hold a gun at a given position.</summary>
static class GunArms
{
    /// <summary>Metres from the wrist to the middle of the fist.</summary>
    public const float FistReach = 0.07f;

    /// <param name="grip">Position of the gun's grip relative to the person.</param>
    /// <param name="points">Direction of the gun in degrees from straight ahead. Negative x points up.</param>
    public static Posture InOneHand(this Posture posture, Vector3 grip, Vector3 points) =>
        posture with { RightArm = Holding(grip, points, 1) };

    public static Posture InBothHands(this Posture posture, Vector3 grip, Vector3 points)
    {
        var other = grip + Vector3.Transform(new Vector3(0, 0, GunModels.Foregrip), Rotations.Euler(points));
        return posture with { RightArm = Holding(grip, points, 1), LeftArm = Holding(other, points, -1) };
    }

    public static Arm Holding(Vector3 grip, Vector3 points, int side)
    {
        var wrist = grip - Vector3.Transform(new Vector3(0, 0, FistReach), Rotations.Euler(points));
        return new Arm(Forward: 25, Out: 22, Inward: side > 0 ? 5 : 25, Bend: 75, Hold: 1, Held: wrist) { Fist = 1, Points = points };
    }
}
