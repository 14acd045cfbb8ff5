using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;

namespace Streethaul.Bench;

/// <summary>Counts how often the middle of a car crosses a stop line at red.</summary>
sealed class StopLineWatch(EntityManager entities)
{
    record struct Track(Entity Car, int Path, Entity Line);

    Track[] tracks = [];
    int crossings, atRed;

    public int AtRed => atRed;
    public double AtRedPercent => crossings == 0 ? 0 : 100.0 * atRed / crossings;

    public void Update(List<CarPose> cars)
    {
        Array.Resize(ref tracks, cars.Count);
        for (var i = 0; i < cars.Count; i++)
        {
            ref var track = ref tracks[i];
            var car = cars[i];
            if (track.Car != car.Car)
                track = new Track(car.Car, -1, Entity.Null);
            if (track.Line != Entity.Null && IsBehind(track.Line, car.Position))
            {
                crossings++;
                if (LightAt(track.Line) == LightState.Red)
                    atRed++;
                track.Line = Entity.Null;
            }
            if (track.Path == car.Path)
                continue;
            track.Path = car.Path;
            // A car's path changes shortly before the stop line, so the old line is kept until the car has crossed it.
            var end = entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>().TryToGetConnectedNode(car.Path);
            if (track.Line == Entity.Null && LightAt(end) != LightState.Uninitialized && !IsBehind(end, car.Position))
                track.Line = end;
        }
    }

    bool IsBehind(Entity line, Vector3 place)
    {
        ref readonly var node = ref entities.Read<LocalToWorld>(line);
        return Vector3.Dot(place - node.Position, node.Forward) > 0;
    }

    LightState LightAt(Entity node) =>
        entities.TryRead(node, out TrafficNodeComponent found) && entities.TryRead(found.LightEntity, out LightHandlerComponent light)
            ? light.State : LightState.Uninitialized;
}
