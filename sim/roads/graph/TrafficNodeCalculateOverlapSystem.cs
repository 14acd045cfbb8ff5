/*
 * Decides for each node whether a car is too near, and stores the answer in
 * TrafficNodeAvailableComponent, from which TrafficNodeAvailableSystem sets the tag. OnUpdate
 * passes the car hash map and the config to a job that handles the chunks in parallel. For each
 * node, IsBlocked goes through the cars in the ground cells around it, and Reach says how near
 * each of them may come. The system runs after CarHashMapSystem because it reads that system's
 * map.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Roads;

/// <summary>Finds out which nodes are blocked by a car. Culled nodes keep their last state.</summary>
[RunsIn<HashMapGroup>]
[RunsAfter<CarHashMapSystem>]
public sealed class TrafficNodeCalculateOverlapSystem : EntitySystem
{
    public enum CalculateMethod
    {
        /// <summary>The car's length counts in all directions.</summary>
        LowAccuracy = 0,

        /// <summary>The car's width counts beside the node, and its length ahead of the node and behind it.</summary>
        HighAccuracy = 1,
    }

    Query updateQuery = null!;

    protected override void OnCreate()
    {
        updateQuery = Entities.Query().All<TrafficNodeAvailableComponent, LocalToWorld>().None<CulledEventTag>();
        RunsOnlyWith(updateQuery);
        RunsOnlyWith<CarHashMapSystem.Singleton>();
        RunsOnlyWith<CullSystemSingleton>();
        RunsOnlyWith<TrafficRoadOverlapConfigReference>();
    }

    protected override void OnUpdate() => updateQuery.RunParallel(new OverlapNodeJob
    {
        CarHashMapSingleton = Entities.Singleton<CarHashMapSystem.Singleton>(),
        Config = Entities.Singleton<TrafficRoadOverlapConfigReference>().Config,
    });

    struct OverlapNodeJob : IChunkJob
    {
        internal CarHashMapSystem.Singleton CarHashMapSingleton;
        internal TrafficRoadOverlapConfig Config;

        public readonly void Execute(Chunk chunk)
        {
            var places = chunk.Read<LocalToWorld>();
            var nodes = chunk.Read<TrafficNodeAvailableComponent>();
            foreach (var i in chunk)
            {
                var isAvailable = !IsBlocked(places[i].Position, places[i].Forward);
                // Written only if it changes, because other systems react to each write.
                if (nodes[i].IsAvailable != isAvailable)
                    chunk.Write<TrafficNodeAvailableComponent>()[i].IsAvailable = isAvailable;
            }
        }

        readonly bool IsBlocked(Vector3 position, Vector3 forward)
        {
            // Cars outside these cells are not looked at, so a larger multiplier has no effect
            // beyond them.
            foreach (var key in GroundCells.Around(position))
                foreach (ref readonly var car in CarHashMapSingleton.CarHashMap![key])
                    if (Vector3.Distance(position, car.Position) is var distance
                        && distance < Reach(car, position, forward, distance) * Config.SizeMultiplier)
                        return true;
            return false;
        }

        readonly float Reach(in CarHashEntityComponent car, Vector3 position, Vector3 forward, float distance)
        {
            var size = car.BoundsSize;
            // At distance 0 there is no direction to the car, and the division below would give
            // NaN, which never counts as blocked.
            if (Config.CalculateMethod == CalculateMethod.LowAccuracy || distance == 0)
                return size.Z;
            var toCar = (car.Position - position) / distance;
            // 1 if the car is straight ahead or behind, 0 if it is beside the node. The car's own
            // heading isn't considered.
            var along = Math.Abs(toCar.X * forward.X + toCar.Z * forward.Z);
            // For a car 2 wide and 5 long, this gives 5 ahead, 2 beside, and about 4.1 at 45
            // degrees on level ground.
            return size.X + (size.Z - size.X) * along;
        }
    }
}
