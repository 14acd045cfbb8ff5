namespace Streethaul.Sim.Traffic;

/// <summary>The distances that a driver keeps from the cars ahead, in metres.</summary>
readonly struct Headway
{
    readonly float stop, approach, approachSoftly;

    internal Headway(
        TrafficObstacleConfig config,
        float tailgateRate,
        float approachRate = 1,
        float softApproachRate = 1,
        float customStop = -1)
    {
        stop = (customStop == -1 ? config.MaxDistanceToObstacle : customStop) * tailgateRate;
        approach = config.MinDistanceToStartApproach * approachRate;
        approachSoftly = config.MinDistanceToStartApproachSoft * softApproachRate;
    }

    /// <summary>
    /// Returns whether a car ahead is an obstacle. Of all cars that are noted, the nearest one decides how fast to drive on.
    /// </summary>
    internal bool NoteCarAhead(float distance, float speed, ref ApproachData approachData)
    {
        var type = distance < approach ? ApproachType.Default
            : distance < approachSoftly ? ApproachType.Soft
            : ApproachType.None;
        if (type != ApproachType.None && distance < approachData.Distance)
            approachData = new ApproachData { Speed = MathF.Max(speed, 0), ApproachType = type, Distance = distance };
        return distance < stop;
    }
}
