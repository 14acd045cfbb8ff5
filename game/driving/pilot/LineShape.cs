using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// What a careful driver makes of the middle of his streets: he keeps to his lane, and takes corners so that a trailer clears the kerb.
/// </summary>
/// <param name="lane">Metres from the middle of the street to the middle of the lane, to the right.</param>
sealed class LineShape(float lane, bool hasTrailer)
{
    /// <summary>Points to either side on which the shape of a stretch depends.</summary>
    public const int Reach = 40;

    /// <summary>How far round a corner its bend is spread, to each side, with a trailer and without.</summary>
    const int Bend = 4, TightBend = 3;

    /// <summary>Metres beyond the middle of the street to which a trailer is swung out before a right turn.</summary>
    const float BeyondMiddle = 0.9f;

    /// <summary>Share of the way to the middle that a truck without a trailer takes. It stays in its lane.</summary>
    const float RoomWithoutTrailer = 0.4f;

    /// <summary>
    /// Metres towards the kerb behind a right turn, where its front would else reach
    /// those who wait in the oncoming lane. A trailer needs that ground.
    /// </summary>
    const float ToKerb = 0.35f;

    /// <summary>Where the driver begins to make room for a right turn, and the turn in radians that takes all of it.</summary>
    const int SwingOut = 16;
    const float WholeTurn = 0.6f;

    /// <summary>Radians of a bend that needs no room: there the driver keeps to his lane, for others meet him.</summary>
    const float SlightBend = 0.25f;

    /// <summary>
    /// Share of the way to the middle before a sharp left turn, which would else be widened onto the outer kerb, and
    /// the radians from which it is one. In others the trailer would reach those who wait beside it.
    /// </summary>
    const float LeftTurnInward = 0.2f, SharpTurn = 1.3f;

    /// <summary>
    /// Of what a rounding cuts off to the right and to the left, and metres at
    /// most: so the cab reaches as far out as the trailer reaches in.
    /// </summary>
    const float Widening = 1.6f, WideningToLeft = 1.1f, Widest = 3;

    /// <summary>The same without a trailer.</summary>
    const float TightWidening = 0.6f;

    readonly int bend = hasTrailer ? Bend : TightBend;
    readonly float widening = hasTrailer ? Widening : TightWidening, wideningToLeft = hasTrailer ? WideningToLeft : TightWidening;

    /// <param name="middle">Points two metres apart.</param>
    public Vector3[] Of(Vector3[] middle, bool isLoop) => Widen(Smooth(Smooth(MoveToLane(middle, isLoop), isLoop), isLoop), isLoop);

    /// <summary>Room for a right turn is made only before it: behind the corner others wait in the oncoming lane.</summary>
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
            moved[i] = middle[i] + right * (lane - share * (isBefore ? room : behind) - inward);
        }
        return moved;
    }

    /// <summary>
    /// Rounding cuts a corner, and the trailer cuts it once more. What a further rounding would cut is added to the outside instead.
    /// </summary>
    Vector3[] Widen(Vector3[] line, bool isLoop)
    {
        var cut = Smooth(Smooth(line, isLoop), isLoop);
        for (var i = 0; i < cut.Length; i++)
        {
            var way = line[DrivingLine.Wrap(i + 1, line.Length, isLoop)] - line[DrivingLine.Wrap(i - 1, line.Length, isLoop)];
            var push = line[i] - cut[i];
            push *= Vector3.Dot(push, way.RightOnGround()) < 0 ? widening : wideningToLeft;
            cut[i] = line[i] + push * MathF.Min(1, Widest / MathF.Max(push.Length(), 0.01f));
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
