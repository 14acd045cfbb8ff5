using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>The cars that stand behind one that has to back up.</summary>
readonly struct QueueBehind(EntityManager entities)
{
    const int Longest = 8;

    /// <summary>Returns whether the car can back up. If others queue behind it, the last one of them backs up first.</summary>
    internal bool MakeRoom(Entity car, float metres)
    {
        var ground = new FreeGround(entities);
        var last = car;
        for (var i = 0; i < Longest; i++)
        {
            var rotation = entities.Read<LocalTransform>(last).Rotation;
            var next = ground.FindTouched(last, Behind(last, metres), rotation, entities.Read<BoundsComponent>(last).Extents);
            if (next == Entity.Null)
            {
                if (last != car)
                    BackUp(last, metres);
                return last == car;
            }
            if (!entities.Has<TrafficAvoidanceComponent>(next) || entities.Has<TrafficCustomDestinationComponent>(next))
                return false;
            last = next;
        }
        return false;
    }

    internal void BackUp(Entity car, float metres) =>
        Traffic.BackUp.Begin(entities, AvoidanceEvents.BackUp(car, Behind(car, metres)), BackUpReason.NeedsRoomToTurn);

    /// <summary>Returns where a car is after it has backed up.</summary>
    internal Vector3 Behind(Entity car, float metres)
    {
        var transform = entities.Read<LocalTransform>(car);
        return transform.Position - transform.Forward * metres;
    }
}
