namespace Streethaul.Content;

/// <summary>Tells which places a bus touches in bends: its front swings out over the kerb, and its rear cuts the corner.</summary>
sealed class BusSwing
{
    // All in metres: half the size of a bus with some room round it, and the distance between two of the poses that are checked.
    const float HalfLength = 7.5f, HalfWidth = 2, Step = 2;

    /// <summary>
    /// Distance in metres by which the direction of a bus lags behind its lane. Its driver steers for a point as far ahead.
    /// </summary>
    const float Lag = 5;

    readonly List<(Vector3 Middle, Vector3 Forward)> poses = [];

    public BusSwing(IEnumerable<IReadOnlyList<Vector3>> lanes)
    {
        foreach (var lane in lanes)
        {
            if (lane.Count < 3)
                continue; // a straight lane
            var line = new DrawnRoadLine(lane);
            for (var distance = Lag; distance < line.Length; distance += Step)
            {
                var behind = line.At(distance - Lag);
                var ahead = line.At(distance + Lag);
                poses.Add((line.At(distance), (line.At(distance) - behind).Normalized()));
                poses.Add(((behind + ahead) / 2, (ahead - behind).Normalized()));
            }
        }
    }

    public bool Reaches(Vector3 place) => poses.Exists(pose =>
    {
        var offset = place - pose.Middle;
        return MathF.Abs(Vector3.Dot(offset, pose.Forward)) < HalfLength
            && MathF.Abs(Vector3.Dot(offset, pose.Forward.RightOnGround())) < HalfWidth;
    });
}
