namespace Streethaul.Sim.Traffic;

/// <summary>Requests casts. Each car has a random interval of its own, so that not all cars cast in the same frame.</summary>
readonly struct EnableRaycastJob(
    MultiMap<int, TrafficEnableRaycastSystem.CustomTargetHash> targets,
    RaycastConfig config,
    float now,
    bool always)
    : IChunkJob
{
    public void Execute(Chunk chunk)
    {
        var casts = chunk.Write<TrafficRaycastObstacleComponent>();
        var transforms = chunk.Read<LocalToWorld>();
        var paths = chunk.Read<TrafficPathComponent>();
        var requests = chunk.Enabled<TrafficRaycastTag>();
        foreach (var i in chunk)
        {
            if (casts[i].NextCastTime > now)
                continue;
            var car = chunk.Entities[i];
            casts[i].NextCastTime = now + VantrelMathematicsExtension.GetRandomValue(config.CastFrequency, now, car.Index);
            // A car that has found an obstacle goes on casting until the obstacle is gone.
            if (always || casts[i].HasObstacle || SeesTarget(car, transforms[i], paths[i].PathDirection))
                requests[i] = true;
        }
    }

    bool SeesTarget(Entity car, in LocalToWorld transform, Roads.PathForwardType direction)
    {
        if (targets.Count == 0)
            return false;
        var ahead = direction == Roads.PathForwardType.Forward ? transform.Forward : -transform.Forward;
        foreach (var key in GroundCells.Around(transform.Position, config.CellHashSize))
            foreach (ref readonly var target in targets[key])
            {
                var offset = target.Position - transform.Position;
                if (target.Entity != car
                    && offset.LengthSquared() < config.MaxRayLengthSQ
                    && Vector3.Dot(ahead, offset) > config.DotDirection)
                    return true;
            }
        return false;
    }
}
