using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// The way a careful driver takes a long vehicle along streets: in his lane, round corners in wide bends, and out to the
/// middle before a right turn so that the trailer clears the kerb. Points lie two metres apart.
/// </summary>
public sealed class DrivingLine
{
    public const float Spacing = 2;

    /// <summary>How far round a corner its bend is spread, to each side, with a trailer and without.</summary>
    const int Bend = 4, TightBend = 3;

    /// <summary>Metres beyond the middle of the street to which a trailer is swung out before a right turn.</summary>
    const float BeyondMiddle = 0.9f;

    /// <summary>Share of the way to the middle that a truck without a trailer takes. It stays in its lane.</summary>
    const float RoomWithoutTrailer = 0.4f;

    /// <summary>Where the driver begins to make room for a right turn, and the turn in radians that takes all of it.</summary>
    const int SwingOut = 16;
    const float WholeTurn = 0.6f;

    /// <summary>Radians of a bend that needs no room: there the driver keeps to his lane, for others meet him.</summary>
    const float SlightBend = 0.25f;

    /// <summary>Share of the way to the middle before a left turn, which would else be widened onto the outer kerb.</summary>
    const float LeftTurnInward = 0.2f;

    /// <summary>Of what a rounding cuts off to the right and to the left, and metres at most: so the cab reaches as far out as the trailer reaches in.</summary>
    const float Widening = 1.6f, WideningToLeft = 1.1f, Widest = 3;

    /// <summary>The same without a trailer.</summary>
    const float TightWidening = 0.6f;

    /// <summary>Metres towards the middle of the street at which the truck still leaves oncoming cars their lane.</summary>
    const float OwnLane = 0.9f;

    /// <summary>Points between two stretches outside the lane that count as one.</summary>
    const int SameSwing = 10;

    readonly int bend;
    readonly float widening, wideningToLeft;
    readonly Vector3[] points, lanes;
    readonly List<(int First, int Last)> swings = [];

    /// <param name="streets">The middle of the streets, driven in this order.</param>
    /// <param name="lane">Metres from there to the middle of the lane, to the right.</param>
    /// <param name="hasTrailer">Without one the truck turns within its lane, as cars do.</param>
    public DrivingLine(ReadOnlySpan<Vector3> streets, float lane, bool isLoop = false, bool hasTrailer = true)
    {
        IsLoop = isLoop;
        bend = hasTrailer ? Bend : TightBend;
        widening = hasTrailer ? Widening : TightWidening;
        wideningToLeft = hasTrailer ? WideningToLeft : TightWidening;
        var middle = Sample(streets);
        points = Widen(Smooth(Smooth(MoveToLane(middle, lane, hasTrailer))));
        lanes = new Vector3[middle.Length];
        FindSwings(middle, lane);
    }

    public bool IsLoop { get; }
    public int Count => points.Length;
    public float Length => points.Length * Spacing;

    /// <summary>Where the truck needs more than its own lane, from the first point to the last.</summary>
    public IReadOnlyList<(int First, int Last)> Swings => swings;

    public Vector3 this[int index] => points[Wrap(index, points.Length)];

    /// <summary>The middle of the lane beside a point: where a short vehicle would drive.</summary>
    public Vector3 Lane(int index) => lanes[Wrap(index, points.Length)];

    public Vector3 LaneDirection(int index) => (Lane(index + 1) - Lane(index - 1)).OnGround().Normalized();

    public Vector3 Direction(int index) => (this[index + 1] - this[index - 1]).OnGround().Normalized();

    /// <summary>Moves a point to the side, to the right positive.</summary>
    internal void Shift(int index, float metres) => points[Wrap(index, points.Length)] += LaneDirection(index).RightOnGround() * metres;

    /// <summary>Radians a metre over a few metres round the point.</summary>
    public float Curvature(int index)
    {
        var (before, after) = (this[index] - this[index - 2], this[index + 2] - this[index]);
        return MathF.Abs(Turn(before, after)) / (2 * Spacing);
    }

    /// <summary>The nearest point, looked for from the last one known; a negative one searches the whole line.</summary>
    public int Nearest(Vector3 position, int from = -1)
    {
        var (first, last) = from < 0 ? (0, points.Length - 1) : (from - 5, from + 25);
        var (best, nearest) = (0, float.MaxValue);
        for (var i = first; i <= last; i++)
        {
            var distance = (this[i] - position).OnGround().LengthSquared();
            if (distance < nearest) (best, nearest) = (i, distance);
        }
        return Wrap(best, points.Length);
    }

    int Wrap(int index, int count) => IsLoop ? (index % count + count) % count : Math.Clamp(index, 0, count - 1);

    // ---- making it ----

    Vector3[] Sample(ReadOnlySpan<Vector3> streets)
    {
        var samples = new List<Vector3>();
        var left = 0f;
        for (var i = 0; i + 1 < streets.Length + (IsLoop ? 1 : 0); i++)
        {
            var (a, b) = (streets[i], streets[(i + 1) % streets.Length]);
            var length = Vector3.Distance(a, b);
            for (; left < length; left += Spacing) samples.Add(Vector3.Lerp(a, b, left / length));
            left -= length;
        }
        if (!IsLoop && streets.Length > 0) samples.Add(streets[^1]);
        return [.. samples];
    }

    /// <summary>Room for a right turn is made only before it: behind the corner others wait in the oncoming lane.</summary>
    Vector3[] MoveToLane(Vector3[] middle, float lane, bool hasTrailer)
    {
        var moved = new Vector3[middle.Length];
        var room = hasTrailer ? lane + BeyondMiddle : lane * RoomWithoutTrailer;
        for (var i = 0; i < moved.Length; i++)
        {
            Vector3 At(int offset) => middle[Wrap(i + offset, middle.Length)];
            var right = (At(1) - At(-1)).Normalized().RightOnGround();
            var turn = Turn(At(0) - At(-SwingOut), At(SwingOut) - At(0));
            var share = MathF.CopySign(Math.Clamp((MathF.Abs(turn) - SlightBend) / (WholeTurn - SlightBend), 0, 1), turn);
            var isBefore = MathF.Abs(Turn(At(0) - At(-1), At(SwingOut) - At(0))) >= MathF.Abs(Turn(At(0) - At(-SwingOut), At(1) - At(0)));
            moved[i] = middle[i] + right * (lane - (share > 0 ? isBefore ? share * room : 0 : -share * LeftTurnInward * lane));
        }
        return moved;
    }

    /// <summary>Rounding cuts a corner, and the trailer cuts it once more. What a further rounding would cut is added to the outside instead.</summary>
    Vector3[] Widen(Vector3[] line)
    {
        var cut = Smooth(Smooth(line));
        for (var i = 0; i < cut.Length; i++)
        {
            var way = line[Wrap(i + 1, line.Length)] - line[Wrap(i - 1, line.Length)];
            var push = line[i] - cut[i];
            push *= Vector3.Dot(push, way.RightOnGround()) < 0 ? widening : wideningToLeft;
            cut[i] = line[i] + push * MathF.Min(1, Widest / MathF.Max(push.Length(), 0.01f));
        }
        return cut;
    }

    void FindSwings(Vector3[] middle, float lane)
    {
        for (var i = 0; i < middle.Length; i++)
        {
            var right = (middle[Wrap(i + 1, middle.Length)] - middle[Wrap(i - 1, middle.Length)]).Normalized().RightOnGround();
            lanes[i] = middle[i] + right * lane;
            if (Vector3.Dot(points[i] - middle[i], right) > lane - OwnLane) continue;
            if (swings.Count > 0 && i - swings[^1].Last <= SameSwing) swings[^1] = swings[^1] with { Last = i };
            else swings.Add((i, i));
        }
    }

    Vector3[] Smooth(Vector3[] line)
    {
        var smooth = new Vector3[line.Length];
        for (var i = 0; i < smooth.Length; i++)
        {
            var reach = IsLoop ? bend : Math.Min(bend, Math.Min(i, line.Length - 1 - i));
            var sum = Vector3.Zero;
            for (var k = -reach; k <= reach; k++) sum += line[Wrap(i + k, line.Length)];
            smooth[i] = sum / (2 * reach + 1);
        }
        return smooth;
    }

    /// <summary>Radians from one direction to the next, to the right positive.</summary>
    static float Turn(Vector3 from, Vector3 to) =>
        MathF.Atan2(from.Z * to.X - from.X * to.Z, from.X * to.X + from.Z * to.Z);
}
