namespace Streethaul.Content;

/// <summary>
/// Where the front of a bus comes in bends: it follows its lane with its middle, and swings out over the kerb before it has turned.
/// </summary>
sealed class BusSwing
{
    // Metres: from the middle to the front, from there to either side, and between two places that are looked at.
    const float Front = 7.5f, HalfWidth = 2, Step = 2;

    /// <summary>So far behind its lane's direction a bus is.</summary>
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
                poses.Add((line.At(way), (line.At(way) - line.At(way - Lag)).Normalized()));
        }
    }

    public bool Reaches(Vector3 place) => poses.Exists(pose =>
    {
        var way = place - pose.Middle;
        return Vector3.Dot(way, pose.Forward) is > 0 and < Front && MathF.Abs(Vector3.Dot(way, pose.Forward.RightOnGround())) < HalfWidth;
    });
}
