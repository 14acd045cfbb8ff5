using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds people whom a car that turns would touch before it stands. In a turn, it cuts the corner, and its ends swing past its lane.
/// </summary>
readonly struct PeopleInTurn(
    MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people,
    PathGraphSystem.Singleton graph,
    TrafficNpcObstacleConfig config)
{
    /// <summary>
    /// Half the length in metres above which a vehicle turns in wider bends than <see cref="LineAhead"/> reckons with. It would brake for
    /// people whom it doesn't touch. <see cref="AreaAhead"/> looks out for its ends.
    /// </summary>
    internal const float LongExtent = 3.2f;

    /// <param name="nextPath">The path that follows the car's own one, or -1.</param>
    internal bool HasAny(in LocalTransform transform, Vector3 extents, float speed, in TrafficPathComponent path, int nextPath)
    {
        var distance = AreaAhead.StoppingDistance(speed);
        Vector3 position = transform.Position.Flat(), forward = transform.Forward.Flat().Normalized();
        if (extents.Z > LongExtent || !SteeredLine.Turns(path, position, forward, distance))
            return false;
        var stride = AreaAhead.StrideUntilStop(speed);
        var reach = extents.Length() + distance + stride;
        LineAhead line = default;
        var hasLine = false;
        foreach (var key in GroundCells.Between(position - new Vector3(reach), position + new Vector3(reach)))
            foreach (ref readonly var person in people[key])
            {
                if (Vector3.DistanceSquared(person.Position, transform.Position) > reach * reach
                    || Vector3.Dot(person.Position - transform.Position, forward) < -extents.Z
                    || person.Fall != NpcHashMapSystem.FallStage.IsUp
                    || MathF.Abs(person.Position.Y - transform.Position.Y) > config.MaxYDiff)
                    continue;
                // PERF: the line is calculated only if somebody is near.
                if (!hasLine)
                    line = new LineAhead(
                        SteeredLine.Now(graph, new BodyOnGround(position, forward, extents, Vector3.Zero), path, nextPath),
                        distance);
                hasLine = true;
                var place = person.Position.Flat();
                if (line.Covers(place, extents.Z, distance, config.TouchDistance)
                    || person.Walks && line.Covers(place + person.Forward * stride, extents.Z, distance, config.TouchDistance))
                    return true;
            }
        return false;
    }
}
