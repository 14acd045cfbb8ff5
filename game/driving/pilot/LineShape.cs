using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Computes the line that a careful driver takes from the centre lines of streets: it keeps to the lane, and rounds corners so that a
/// trailer clears the kerb.
/// </summary>
/// <param name="lane">Metres from the centre line to the middle of the lane, to the right.</param>
sealed class LineShape(float lane, bool hasTrailer)
{
    /// <summary>Number of points on each side that influence the line's shape at a point.</summary>
    public const int Reach = 40;

    const int BendWithTrailer = 4; // number of points on each side over which a bend is smoothed
    const int BendWithoutTrailer = 3;

    /// <summary>Metres beyond the centre line to which a truck with a trailer swings out before a right turn.</summary>
    const float BeyondMiddle = 0.9f;

    /// <summary>
    /// Share of the distance to the centre line by which a truck without a trailer swings out before a right turn. So it stays in its lane.
    /// </summary>
    const float RoomWithoutTrailer = 0.4f;

    /// <summary>
    /// Metres by which the truck moves towards the kerb after a right turn. Otherwise its front would reach cars that wait in the oncoming
    /// lane. A truck with a trailer doesn't move there, because the trailer needs that ground.
    /// </summary>
    const float ToKerb = 0.35f;

    /// <summary>Number of points before a right turn at which the truck begins to swing out.</summary>
    const int SwingOut = 16;

    /// <summary>Number of points on each side of a corner within which its sharpness is measured.</summary>
    const int Corner = 8;

    /// <summary>Metres by which a trailer cuts a corner for each radian of its sharpness.</summary>
    const float CutByTrailer = 1.9f;

    /// <summary>A right turn of at least this many radians needs the whole swing.</summary>
    const float WholeTurn = 0.6f;

    /// <summary>Turns of fewer radians need no room: there the truck keeps to its lane, because of oncoming cars.</summary>
    const float SlightBend = 0.25f;

    /// <summary>
    /// Share of the distance to the centre line by which the truck moves left before a sharp left turn. Without this, the wide bend would
    /// lead over the outer kerb. In gentler turns the truck moves less, because its trailer would reach cars that wait beside it.
    /// </summary>
    const float LeftTurnInward = 0.2f;
    const float SharpTurn = 1.3f; // radians

    // ---- smoothing cuts corners, and the trailer cuts them once more; so the line is moved outwards by the cut times a factor ----

    const float WideningToRight = 1.6f, WideningToLeft = 1.1f, WideningWithoutTrailer = 0.6f;
    const float MaxWidening = 3; // metres

    readonly int bend = hasTrailer ? BendWithTrailer : BendWithoutTrailer;
    readonly float wideningToRight = hasTrailer ? WideningToRight : WideningWithoutTrailer;
    readonly float wideningToLeft = hasTrailer ? WideningToLeft : WideningWithoutTrailer;

    /// <param name="middle">The streets' centre line, with points two metres apart.</param>
    public Vector3[] Of(Vector3[] middle, bool isLoop) => Widen(Smooth(Smooth(MoveToLane(middle, isLoop), isLoop), isLoop), isLoop);

    /// <summary>Room for a right turn is made only before it, because cars may wait in the oncoming lane after it.</summary>
    Vector3[] MoveToLane(Vector3[] middle, bool isLoop)
    {
        var moved = new Vector3[middle.Length];
        var room = hasTrailer ? lane + BeyondMiddle : lane * RoomWithoutTrailer;
        var behind = hasTrailer ? 0 : -ToKerb;
        for (var i = 0; i < moved.Length; i++)
        {
            Vector3 At(int offset) => middle[DrivingLine.Wrap(i + offset, middle.Length, isLoop)];
            var right = (At(1) - At(-1)).Normalized().RightOnGround();
            var turn = DrivingLine.Turn(At(0) - At(-SwingOut), At(SwingOut) - At(0));
            var share = Math.Clamp((turn - SlightBend) / (WholeTurn - SlightBend), 0, 1);
            var isBefore = MathF.Abs(DrivingLine.Turn(
                At(0) - At(-1),
                At(SwingOut) - At(0))) >= MathF.Abs(DrivingLine.Turn(At(0) - At(-SwingOut), At(1) - At(0)));
            var inward = Math.Clamp((-turn - WholeTurn) / (SharpTurn - WholeTurn), 0, 1) * LeftTurnInward * lane;
            var needed = hasTrailer && share > 0 ? MathF.Min(room, CutByTrailer * SharpestTurn(At)) : room;
            moved[i] = middle[i] + right * (lane - share * (isBefore ? needed : behind) - inward);
        }
        return moved;
    }

    /// <summary>
    /// The radians of the sharpest right turn for which the truck may already swing out. In a long bend the trailer cuts in only a little,
    /// however far the bend leads round.
    /// </summary>
    static float SharpestTurn(Func<int, Vector3> at)
    {
        var sharpest = 0f;
        for (var i = -SwingOut; i <= SwingOut; i++)
            sharpest = MathF.Max(sharpest, DrivingLine.Turn(at(i) - at(i - Corner), at(i + Corner) - at(i)));
        return sharpest;
    }

    /// <summary>
    /// Smoothing has cut the corners, and the trailer cuts them once more. So the line is moved outwards by the distance that smoothing it
    /// again would cut, times a factor.
    /// </summary>
    Vector3[] Widen(Vector3[] line, bool isLoop)
    {
        var cut = Smooth(Smooth(line, isLoop), isLoop);
        for (var i = 0; i < cut.Length; i++)
        {
            var direction = line[DrivingLine.Wrap(i + 1, line.Length, isLoop)] - line[DrivingLine.Wrap(i - 1, line.Length, isLoop)];
            var push = line[i] - cut[i];
            push *= Vector3.Dot(push, direction.RightOnGround()) < 0 ? wideningToRight : wideningToLeft;
            cut[i] = line[i] + push * MathF.Min(1, MaxWidening / MathF.Max(push.Length(), 0.01f));
        }
        return cut;
    }

    Vector3[] Smooth(Vector3[] line, bool isLoop)
    {
        var smooth = new Vector3[line.Length];
        for (var i = 0; i < smooth.Length; i++)
        {
            var reach = isLoop ? bend : Math.Min(bend, Math.Min(i, line.Length - 1 - i));
            var sum = Vector3.Zero;
            for (var k = -reach; k <= reach; k++)
                sum += line[DrivingLine.Wrap(i + k, line.Length, isLoop)];
            smooth[i] = sum / (2 * reach + 1);
        }
        return smooth;
    }
}
