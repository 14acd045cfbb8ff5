namespace Streethaul.Content;

/// <summary>
/// Describes a posture by the positions of the feet, the directions of hips, chest and head, and the arms. Lengths are metres for the slim
/// man of 1.8 m, and <see cref="PostureSolver"/> scales them to a build. Turns are degrees: x leans forward, y turns to the right, and z
/// lifts the right side. They are relative to the ground, not to the parent bone.
/// </summary>
struct Posture
{
    public const float HandsHang = 0.6f;

    /// <summary>Offset of the hips from their position at rest.</summary>
    public Vector3 Hips;
    public Vector3 HipsTurn, ChestTurn, HeadTurn;
    public Foot LeftFoot, RightFoot;
    public Arm LeftArm, RightArm;

    public static Posture Standing => new()
    {
        Hips = new(0, -0.006f, 0),
        LeftFoot = new Foot(new(-0.095f, Sole.AnkleHeight, 0.01f), new(0, -8, 0)),
        RightFoot = new Foot(new(0.095f, Sole.AnkleHeight, -0.01f), new(0, 9, 0)),
        LeftArm = new Arm(Forward: 1, Out: 7, Inward: 12, Bend: 14, Hang: HandsHang),
        RightArm = new Arm(Forward: -1, Out: 7, Inward: 12, Bend: 12, Hang: HandsHang),
    };
}

/// <param name="Ankle">Position relative to the person.</param>
record struct Foot(Vector3 Ankle, Vector3 Turn);

/// <summary>An arm. Its angles are degrees relative to an arm that hangs from the chest.</summary>
/// <param name="Inward">Turns the bent forearm towards the body's middle.</param>
/// <param name="Hold">0 for a hand where the angles put it, and 1 for a hand at <paramref name="Held"/>.</param>
/// <param name="Held">Position of the wrist relative to the person when the hand holds something.</param>
/// <param name="Hang">0 for a hand in line with the forearm, and 1 for a hand that hangs straight down, as when it carries a bag.</param>
record struct Arm(float Forward, float Out, float Inward, float Bend, float Hold = 0, Vector3 Held = default, float Hang = 0)
{
    /// <summary>0 for a hand that lies flat on what it holds, and 1 for one that is closed round it.</summary>
    public float Fist;

    /// <summary>Direction in which a fist with the thumb on top points, in degrees from straight ahead.</summary>
    public Vector3 Points;
}
