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
    /// <param name="nextPath">The path that follows the car's own one, or -1.</param>
    internal bool HasAny(in LocalTransform transform, Vector3 extents, float speed, in TrafficPathComponent path, int nextPath)
    {
        var distance = AreaAhead.StoppingDistance(speed);
        Vector3 position = transform.Position.Flat(), forward = transform.Forward.Flat().Normalized();
        if (!LineAhead.Turns(path, position, forward, distance))
            return false;
        var car = new BodyOnGround(position, forward, extents, forward * speed);
        var stride = AreaAhead.StrideUntilStop(speed);
        var reach = extents.Length() + distance + stride;
        LineAhead line = default;
        var hasLine = false;
        foreach (var key in GroundCells.Between(position - new Vector3(reach), position + new Vector3(reach)))
            foreach (ref readonly var person in people[key])
            {
                if (person.Fall != NpcHashMapSystem.FallStage.IsUp
                    || Vector3.DistanceSquared(person.Position, transform.Position) > reach * reach
                    || MathF.Abs(person.Position.Y - transform.Position.Y) > config.MaxYDiff)
                    continue;
                // PERF: the line is calculated only if somebody is near.
                if (!hasLine)
                    line = new LineAhead(graph, path, nextPath, car, distance);
                hasLine = true;
                if (IsTouched(person, stride, car, line, distance / speed))
                    return true;
            }
        return false;
    }

    /// <summary>Whether the car would touch somebody who stays where he is, or walks on.</summary>
    /// <param name="stride">Metres that he walks until the car stands.</param>
    bool IsTouched(
        in NpcHashMapSystem.NpcHashEntityComponent person,
        float stride,
        in BodyOnGround car,
        in LineAhead line,
        float time)
    {
        var body = new BodyOnGround(person.Position.Flat(), person.Forward, new Vector3(config.TouchDistance), Vector3.Zero);
        return line.Touches(car, body, time)
            || person.Walks && line.Touches(car, body with { Velocity = person.Forward * (stride / time) }, time);
    }
}
