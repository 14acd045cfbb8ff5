namespace Streethaul.Content;

/// <summary>
/// Where a bus comes in bends: its front swings out over the kerb before it has turned, and its rear cuts the corner.
/// </summary>
sealed class BusSwing
{
    // Metres: from the middle to either end and to either side, and between two places that are looked at.
    const float HalfLength = 7.5f, HalfWidth = 2, Step = 2;

    /// <summary>Metres: so far behind its lane's direction a bus is, and so far ahead its driver steers for.</summary>
    const float Lag = 5;

    readonly List<(Vector3 Middle, Vector3 Forward)> poses = [];

    public BusSwing(IEnumerable<IReadOnlyList<Vector3>> lanes)
    {
        foreach (var lane in lanes)
        {
            if (lane.Count < 3)
                continue; // it is straight
            var line = new RoadLine(lane);
            for (var way = Lag; way < line.Length; way += Step)
            {
                var behind = line.At(way - Lag);
                var ahead = line.At(way + Lag);
                poses.Add((line.At(way), (line.At(way) - behind).Normalized()));
                poses.Add(((behind + ahead) / 2, (ahead - behind).Normalized()));
            }
        }
    }

    public bool Reaches(Vector3 place) => poses.Exists(pose =>
    {
        var way = place - pose.Middle;
        return MathF.Abs(Vector3.Dot(way, pose.Forward)) < HalfLength
            && MathF.Abs(Vector3.Dot(way, pose.Forward.RightOnGround())) < HalfWidth;
    });
}
