namespace Streethaul.Content;

/// <summary>
/// Positions and sizes on the player's truck, in metres. The origin is on the ground below the
/// middle of the frame; +z is forward, +x right. Physics, cameras and models all use these numbers.
/// </summary>
public static class TruckShape
{
    public const float HalfWidth = 1.24f, Height = 3.85f, Front = 2.97f, Rear = -3.1f;
    public const float WheelRadius = 0.5f, WheelWidth = 0.3f;
    public const float FrontAxle = 1.55f, RearAxle = -2.1f, AxleHalfTrack = 1.05f;

    /// <summary>Centres of the wheels at rest: front left, front right, rear left, rear right.</summary>
    public static readonly Vector3[] Wheels =
    [
        new(-AxleHalfTrack, WheelRadius, FrontAxle), new(AxleHalfTrack, WheelRadius, FrontAxle),
        new(-AxleHalfTrack, WheelRadius, RearAxle), new(AxleHalfTrack, WheelRadius, RearAxle),
    ];

    /// <summary>The place on which the trailer's kingpin rests.</summary>
    public static readonly Vector3 FifthWheel = new(0, TrailerShape.KingpinHeight, -1.9f);
    public static readonly Vector3 DriverEye = new(-0.55f, 2.5f, 1.42f);
    public static readonly Vector3 ExhaustEnd = new(-1, 3.25f, 0.45f);
    public static readonly Vector3 MirrorLeft = new(-1.4f, 2.35f, 2.68f), MirrorRight = new(1.4f, 2.35f, 2.68f);

    // Two boxes represent the truck in physics. Both are as wide as the truck. Otherwise a post could get into the corner between them and
    // hold the truck.
    public static readonly Bounds CabBox = Bounds.FromMinMax(new(-HalfWidth, 0.45f, 0.62f), new(HalfWidth, 3.4f, Front));

    /// <summary>The box of the frame with its tanks and rear wheels.</summary>
    public static readonly Bounds FrameBox = Bounds.FromMinMax(new(-HalfWidth, 0.45f, Rear), new(HalfWidth, 0.95f, 0.62f));
}

/// <summary>Positions and sizes that are the same for every trailer, in metres. The origin is on the ground below the kingpin.</summary>
public static class TrailerShape
{
    public const float KingpinHeight = 1.12f;
    public const float HalfWidth = 1.275f, Height = 3.95f, FloorHeight = 1.28f;
    public const float Front = 1.35f, Length = 13.6f, Rear = Front - Length;
    public const float WheelRadius = 0.5f, AxleHalfTrack = 1.06f;
    public const float LegsZ = -2.2f;

    /// <summary>Centres of the wheels: left and right of each of the three axles, from the front.</summary>
    public static readonly Vector3[] Wheels =
    [
        new(-AxleHalfTrack, WheelRadius, -6.4f), new(AxleHalfTrack, WheelRadius, -6.4f),
        new(-AxleHalfTrack, WheelRadius, -7.75f), new(AxleHalfTrack, WheelRadius, -7.75f),
        new(-AxleHalfTrack, WheelRadius, -9.1f), new(AxleHalfTrack, WheelRadius, -9.1f),
    ];

    public static readonly Vector3 Kingpin = new(0, KingpinHeight, 0);
    public static readonly Bounds LoadBox = Bounds.FromMinMax(new(-HalfWidth, FloorHeight - 0.1f, Rear), new(HalfWidth, Height, Front));

    /// <summary>
    /// A box for side guards and wheels, which keeps cars from getting under the trailer. It starts right
    /// behind the truck's rear wheels, without a gap in which something low could get caught.
    /// </summary>
    public static readonly Bounds UndersideBox = Bounds.FromMinMax(
        new(-HalfWidth, 0.48f, -9.7f),
        new(HalfWidth, FloorHeight - 0.1f, -0.9f));
}
