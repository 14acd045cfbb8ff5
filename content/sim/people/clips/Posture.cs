namespace Streethaul.Content;

/// <summary>
/// How a person holds itself, said by what matters: where the feet stand, how hips, chest and head face, what the arms do.
/// Metres are those of the slim man of 1.8 m; <see cref="PostureSolver"/> fits them to a build. Turns are degrees about x
/// (forward), y (to the right) and z (right side up), all seen from the ground and not from the next bone.
/// </summary>
struct Posture
{
    public const float HandsHang = 0.6f;

    /// <summary>From where they are at rest.</summary>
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

/// <param name="Ankle">In the person's space.</param>
record struct Foot(Vector3 Ankle, Vector3 Turn);

/// <summary>Degrees from a hanging arm, relative to the chest.</summary>
/// <param name="Inward">Turns the bent forearm to the body's middle.</param>
/// <param name="Hold">How far the hand has gone from there to the place it holds, from 0 to 1.</param>
/// <param name="Held">That place for the wrist, in the person's space.</param>
/// <param name="Hang">How far the hand, and a bag in it, hangs straight down instead of going on from the forearm; from 0 to 1.</param>
record struct Arm(float Forward, float Out, float Inward, float Bend, float Hold = 0, Vector3 Held = default, float Hang = 0)
{
    /// <summary>How far the hand closes round what it holds instead of lying on it, from 0 to 1.</summary>
    public float Fist;

    /// <summary>Where a fist points, the thumb on top: degrees from straight ahead.</summary>
    public Vector3 Points;
}
