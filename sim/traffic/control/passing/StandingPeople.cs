using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Finds the person in the street for whom a car waits.</summary>
readonly struct StandingPeople(PathGraphSystem.Singleton graph, MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>? people)
{
    /// <summary>Metres ahead of a car within which it stops for people.</summary>
    const float StopsForPeople = 5;

    internal bool HoldUp(Chunk chunk, int i)
    {
        var obstacles = chunk.Read<TrafficNpcObstacleComponent>();
        return people is not null && !obstacles.IsEmpty && obstacles[i].HasObstacle;
    }

    /// <summary>Returns the person who is nearest to the front of the car.</summary>
    internal StandingObstacle? FindAhead(Chunk chunk, int i)
    {
        ref readonly var car = ref chunk.Read<LocalTransform>()[i];
        var front = chunk.Read<BoundsComponent>()[i].ForwardPoint(car.Position, car.Forward);
        StandingObstacle? nearest = null;
        var distance = StopsForPeople;
        foreach (var key in GroundCells.Around(front))
            foreach (ref readonly var person in people![key])
            {
                var offset = (person.Position - front).Flat();
                if (!person.IsObstacle || offset.Length() >= distance || Vector3.Dot(offset, car.Forward) < 0)
                    continue;
                distance = offset.Length();
                var end = graph.GetEndPosition(chunk.Read<TrafficPathComponent>()[i].CurrentGlobalPathIndex);
                var toEnd = Vector3.Distance(person.Position, end);
                nearest = new StandingObstacle(person.Entity, person.Position, person.Position, toEnd) { IsPerson = true };
            }
        return nearest;
    }
}
