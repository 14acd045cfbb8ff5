using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// The line that a careful driver takes with a long vehicle: in its lane, round corners in wide bends, and towards the middle of the
/// street before a right turn, so that the trailer clears the kerb. Its points lie two metres apart.
/// </summary>
public sealed class DrivingLine
{
    public const float Spacing = 2; // metres between two points

    /// <summary>Metres that the truck may drive left of its lane's middle without getting into the lane of oncoming cars.</summary>
    const float MaxOffsetInLane = 0.9f;

    /// <summary>Two stretches outside the lane count as one if they are at most this many points apart.</summary>
    const int SwingGap = 10;

    readonly LineShape shape;
    readonly Vector3[] middle, points;
    readonly List<(int First, int Last)> swings = [];

    /// <param name="streets">The streets' centre lines, in driving order.</param>
    /// <param name="lane">Metres from the centre line to the middle of the lane, to the right.</param>
    /// <param name="hasTrailer">Without a trailer the truck turns within its lane, as cars do.</param>
    public DrivingLine(ReadOnlySpan<Vector3> streets, float lane, bool isLoop = false, bool hasTrailer = true)
    {
        ToLane = lane;
        IsLoop = isLoop;
        shape = new LineShape(lane, hasTrailer);
        middle = Sample(streets);
        points = shape.Of(middle, isLoop);
        FindSwings();
    }

    public bool IsLoop { get; }

    /// <summary>Metres from a street's centre line to the middle of its lane.</summary>
    public float ToLane { get; }
    public int Count => points.Length;
    public float Length => points.Length * Spacing;

    /// <summary>The stretches on which the truck needs more than its own lane, each by its first and last point.</summary>
    public IReadOnlyList<(int First, int Last)> Swings => swings;

    public Vector3 this[int index] => points[Wrap(index, points.Length, IsLoop)];

    /// <param name="sideOffset">Metres to the right of the line.</param>
    public Vector3 Beside(int index, float sideOffset) =>
        sideOffset == 0 ? this[index] : this[index] + Direction(index).RightOnGround() * sideOffset;

    /// <summary>The middle of the lane next to a point of the line, where a short vehicle would drive.</summary>
    public Vector3 Lane(int index) => Street(index) + LaneDirection(index).RightOnGround() * ToLane;

    public Vector3 LaneDirection(int index) => (Street(index + 1) - Street(index - 1)).OnGround().Normalized();

    public Vector3 Direction(int index) => (this[index + 1] - this[index - 1]).OnGround().Normalized();

    /// <summary>Curvature in 1/m, over a few metres around the point.</summary>
    public float Curvature(int index)
    {
        var before = this[index] - this[index - 2];
        var after = this[index + 2] - this[index];
        return MathF.Abs(Turn(before, after)) / (2 * Spacing);
    }

    /// <summary>
    /// Returns the point nearest to a position. It is searched for near the point <paramref name="from"/>, or on the whole line if that
    /// is negative.
    /// </summary>
    public int Nearest(Vector3 position, int from = -1)
    {
        var (first, last) = from < 0 ? (0, points.Length - 1) : (from - 5, from + 25);
        var best = 0;
        var nearest = float.MaxValue;
        for (var i = first; i <= last; i++)
        {
            var distance = (this[i] - position).OnGround().LengthSquared();
            if (distance < nearest)
            {
                best = i;
                nearest = distance;
            }
        }
        return Wrap(best, points.Length, IsLoop);
    }

    /// <summary>Changes the line where streets are built differently from how the map draws them.</summary>
    /// <param name="first">The first point of the line that may change.</param>
    /// <param name="streets">The streets' centre line at that point and at those that follow.</param>
    internal void Adapt(int first, ReadOnlySpan<Vector3> streets)
    {
        for (var i = 0; i < streets.Length; i++)
            middle[first + i] = streets[i];
        var from = Math.Max(0, first - LineShape.Reach);
        var to = Math.Min(middle.Length, first + streets.Length + LineShape.Reach);
        var changed = shape.Of(middle[from..to], isLoop: false);
        var end = to == middle.Length ? to : to - LineShape.Reach / 2;
        for (var i = first; i < end; i++)
            points[i] = changed[i - from];
        FindSwings();
    }

    /// <summary>The street's centre line next to a point of the line.</summary>
    public Vector3 Street(int index) => middle[Wrap(index, middle.Length, IsLoop)];

    Vector3[] Sample(ReadOnlySpan<Vector3> streets)
    {
        var samples = new List<Vector3>();
        var left = 0f;
        for (var i = 0; i + 1 < streets.Length + (IsLoop ? 1 : 0); i++)
        {
            var a = streets[i];
            var b = streets[(i + 1) % streets.Length];
            var length = Vector3.Distance(a, b);
            for (; left < length; left += Spacing)
                samples.Add(Vector3.Lerp(a, b, left / length));
            left -= length;
        }
        if (!IsLoop && streets.Length > 0)
            samples.Add(streets[^1]);
        return [.. samples];
    }

    void FindSwings()
    {
        swings.Clear();
        for (var i = 0; i < middle.Length; i++)
        {
            var right = (Street(i + 1) - Street(i - 1)).Normalized().RightOnGround();
            if (Vector3.Dot(points[i] - middle[i], right) > ToLane - MaxOffsetInLane)
                continue;
            if (swings.Count > 0 && i - swings[^1].Last <= SwingGap)
                swings[^1] = swings[^1] with { Last = i };
            else
                swings.Add((i, i));
        }
    }

    internal static int Wrap(int index, int count, bool isLoop) =>
        isLoop ? (index % count + count) % count : Math.Clamp(index, 0, count - 1);

    /// <summary>The angle in radians from one direction to another; positive to the right.</summary>
    internal static float Turn(Vector3 from, Vector3 to) =>
        MathF.Atan2(from.Z * to.X - from.X * to.Z, from.X * to.X + from.Z * to.Z);
}
