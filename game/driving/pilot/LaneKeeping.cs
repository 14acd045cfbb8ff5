using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Moves the line ahead of the truck onto the lanes as they are built. Where the map draws the two directions of a street as two lines, they
/// are built as one street, and a line that keeps to the right of its own would lead through oncoming traffic.
/// </summary>
sealed class LaneKeeping(Body truck)
{
    const float LookSeconds = 0.5f;

    /// <summary>Points of the line that are moved ahead of the truck, and over which a shift is spread to each side.</summary>
    const int Ahead = 30, Spread = 5;

    /// <summary>Points over which a junction, or a bend that the map draws otherwise, can reach.</summary>
    const int WidestGap = 25;

    /// <summary>Metres to the side at which a lane can still be the one that is meant.</summary>
    const float Farthest = 6;

    /// <summary>Cosine between line and lane.</summary>
    const float Parallel = 0.8f;

    readonly List<LanePiece> pieces = [];
    DrivingLine? line;
    float?[] found = [];
    float[] moved = [];
    double looked;

    public void Update(DrivingLine way, int front)
    {
        if (way != line)
        {
            line = way;
            found = new float?[way.Count];
            moved = new float[way.Count];
            looked = double.NegativeInfinity;
        }
        if (truck.Host.Time.Now - looked < LookSeconds || truck.Host.Service<ICityTraffic>() is not { } traffic) return;
        looked = truck.Host.Time.Now;
        traffic.FindLanes(truck.Position, (Ahead + 2 * Spread) * DrivingLine.Spacing, pieces);
        var last = Math.Min(front + Ahead + Spread, way.Count - 1);
        for (var i = Math.Max(0, front - Spread); i <= last; i++) found[i] ??= ToLane(way.Lane(i), way.LaneDirection(i));
        for (var i = Math.Max(0, front + 2); i <= last - Spread; i++) Move(way, i);
    }

    /// <summary>Metres to the right.</summary>
    float? ToLane(Vector3 point, Vector3 direction)
    {
        float? nearest = null;
        foreach (var piece in pieces)
        {
            var (way, to) = ((piece.To - piece.From).OnGround(), (point - piece.From).OnGround());
            var along = Vector3.Dot(way, to) / way.LengthSquared();
            if (along is < 0 or > 1 || Vector3.Dot(way.Normalized(), direction) < Parallel) continue;
            var aside = Vector3.Dot(way * along - to, direction.RightOnGround());
            if (MathF.Abs(aside) < MathF.Abs(nearest ?? Farthest)) nearest = aside;
        }
        return nearest;
    }

    /// <summary>By the mean of what holds round the point, for lanes don't go on without a jump.</summary>
    void Move(DrivingLine way, int i)
    {
        var (sum, count) = (0f, 0);
        for (var k = Math.Max(0, i - Spread); k <= Math.Min(i + Spread, found.Length - 1); k++)
            if (ShiftAt(k) is { } shift) (sum, count) = (sum + shift, count + 1);
        if (count == 0) return;
        way.Shift(i, sum / count - moved[i]);
        moved[i] = sum / count;
    }

    /// <summary>Where there is no lane, as in junctions, the line is led from the last one to the next.</summary>
    float? ShiftAt(int i)
    {
        var (before, after) = (Nearest(i, -1), Nearest(i, 1));
        if (before == i || after < 0) return before < 0 ? null : found[before];
        return before < 0 ? found[after] : float.Lerp(found[before]!.Value, found[after]!.Value, (i - before) / (float)(after - before));
    }

    /// <summary>The nearest point for which there is a lane; -1 for none.</summary>
    int Nearest(int i, int step)
    {
        for (var k = i; k >= 0 && k < found.Length && Math.Abs(k - i) <= WidestGap; k += step)
            if (found[k] is not null) return k;
        return -1;
    }
}
