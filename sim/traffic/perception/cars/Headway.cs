namespace Streethaul.Sim.Traffic;

/// <summary>How near a driver lets the cars ahead come, in metres.</summary>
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

    /// <summary>Tells whether a car ahead is an obstacle. The nearest one that is offered decides how fast to drive on.</summary>
    internal bool IsTooClose(float distance, float speed, ref ApproachData approachData)
    {
        ApproachType type = distance < approach ? ApproachType.Default
            : distance < approachSoftly ? ApproachType.Soft
            : ApproachType.None;
        if (type != ApproachType.None && distance < approachData.Distance)
            approachData = new ApproachData { Speed = speed, ApproachType = type, Distance = distance };
        return distance < stop;
    }
}
