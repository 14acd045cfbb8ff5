namespace Streethaul.Content;

/// <summary>Tells which places a bus touches in bends: its front swings out over the kerb, and its rear cuts the corner.</summary>
sealed class BusSwing
{
    const float HalfLength = 6.6f, HalfWidth = 1.9f; // of a bus, in metres, with some room round it

    /// <summary>The driver steers for the point of his lane this many metres ahead.</summary>
    const float Lead = 3;

    /// <summary>Metres from the middle of a bus back to the axle round which it turns.</summary>
    const float RearAxle = 2.8f;

    /// <summary>No bus gets farther off its lane than this, in metres.</summary>
    const float FarthestOff = 2.5f;

    /// <summary>The tightest bends in metres that buses drive. It depends on their speed how late they have turned.</summary>
    static readonly float[] tightestBends = [8, 12, 16];

    /// <summary>Metres of the next lane on which a bus that has turned still swings out.</summary>
    const float Beyond = 16;

    /// <summary>Metres between two of the poses that are checked.</summary>
    const float Step = 1;

    readonly List<(Vector3 Middle, Vector3 Forward)> poses = [];

    public BusSwing(IEnumerable<IReadOnlyList<Vector3>> lanes)
    {
        IReadOnlyList<Vector3>[] all = [.. lanes];
        foreach (var lane in all)
            foreach (var next in all.Where(next => Vector3.DistanceSquared(next[0], lane[^1]) < 1).DefaultIfEmpty([lane[^1]]))
                foreach (var bend in tightestBends)
                    Drive(lane, next, bend);
    }

    void Drive(IReadOnlyList<Vector3> lane, IReadOnlyList<Vector3> next, float tightestBend)
    {
        var line = new DrawnRoadLine([.. lane, .. next.Skip(1)]);
        var end = new DrawnRoadLine(lane).Length;
        var start = lane.Count > 2 ? 0 : end - Step; // a straight lane has only its two ends
        var middle = line.At(start);
        var forward = (line.At(start + Step) - middle).Normalized();
        for (var distance = start; distance < MathF.Min(end + Beyond, line.Length); distance += Step)
        {
            var right = forward.RightOnGround();
            var aside = Vector3.Dot((line.At(distance + Lead) - middle).Normalized(), right);
            var turned = (forward + right * Math.Clamp(aside, -Step / tightestBend, Step / tightestBend)).Normalized();
            middle += turned * Step + (turned - forward) * RearAxle;
            forward = turned;
            var off = middle - line.At(distance + Step);
            middle -= off * MathF.Max(0, 1 - FarthestOff / MathF.Max(off.Length(), FarthestOff));
            poses.Add((middle, forward));
        }
    }

    public bool Reaches(Vector3 place) => poses.Exists(pose =>
    {
        var offset = place - pose.Middle;
        return MathF.Abs(Vector3.Dot(offset, pose.Forward)) < HalfLength
            && MathF.Abs(Vector3.Dot(offset, pose.Forward.RightOnGround())) < HalfWidth;
    });
}
