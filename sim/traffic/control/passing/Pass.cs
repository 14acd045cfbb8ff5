using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>One car on its way past a vehicle that has been left in the street.</summary>
/// <param name="claim">The stretch of the oncoming lane that it needs, or none.</param>
sealed class Pass(Entity car, Entity claim, LinePast line, double begun)
{
    /// <summary>Metres ahead to which the car steers.</summary>
    const float LookAhead = 3;

    /// <summary>Metres a second.</summary>
    const float WalkingPace = 1.5f;

    /// <summary>Seconds until the car has its new destination, and after which something must have come in between.</summary>
    const double ToSetOut = 0.5, Longest = 60;

    int next;

    public Entity Claim => claim;

    /// <returns>Whether the car is still on its way.</returns>
    public bool GoOn(EntityManager entities, double now)
    {
        if (!entities.Has<TrafficTag>(car))
            return false;
        if (!entities.TryRead(car, out TrafficCustomDestinationComponent destination))
            return now - begun < ToSetOut;
        if (destination.Passed || destination.Destination != line.End)
            return false;
        if (now - begun > Longest)
        {
            entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>().RemoveEventTag(car);
            return false;
        }
        Lead(entities, (float)now);
        return true;
    }

    void Lead(EntityManager entities, float now)
    {
        const float oneFrame = 0.2f; // seconds, also where pictures come slowly
        Vector3 position = entities.Read<LocalTransform>(car).Position.Flat();
        while (next < line.Places.Count - 1 && Vector3.Distance(line.Places[next].Position.Flat(), position) < LookAhead)
            next++;
        ref TrafficPathComponent path = ref entities.Write<TrafficPathComponent>(car);
        if (line.Places[next].Path != path.CurrentGlobalPathIndex)
            Take(entities, line.Places[next].Path, ref path);
        path.DestinationWayPoint = line.Places[next].Position;
        if (line.IsNarrow)
            entities.Write<SpeedComponent>(car).LaneLimit = WalkingPace;
        // The vehicle in its lane is no obstacle any more, as long as the ground before the car is free.
        entities.Write<TrafficAvoidanceComponent>(car).ClosesUpUntil = now + oneFrame;
    }

    void Take(EntityManager entities, int taken, ref TrafficPathComponent path)
    {
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        if (!graph.Exist(taken))
            return;
        ref TrafficDestinationComponent destination = ref entities.Write<TrafficDestinationComponent>(car);
        var nodes = entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        nodes.TryGetValue(taken, out destination.PreviousNode, out Entity node);
        Course.Take(entities, graph, car, taken, node, ref path, ref destination);
    }
}
