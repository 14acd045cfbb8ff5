using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

public sealed partial class TrafficSpawnerSystem
{
    /// <summary>
    /// Finds the lanes that lead into the simulated area from outside, or right through it. Cars may begin on the part that lies inside.
    /// PERF: to look at all lanes of the map would take longer than the rest of a run. So the long ones are listed now and then.
    /// </summary>
    sealed class LanesFromOutside(EntityWorld world)
    {
        /// <summary>A shorter lane, in metres, has hardly any room for a car inside the area.</summary>
        const float LeastLength = 30;

        /// <summary>Seconds after which the lanes are listed again, because streets may have been added or removed.</summary>
        const double KeptSeconds = 5;

        readonly record struct LongLane(int Path, Vector3 Start, Vector3 End, float Length);

        readonly EntityManager entities = world.Entities;
        readonly Query players = world.Entities.Query().All<CullPointTag, LocalTransform>();
        readonly List<LongLane> lanes = [];
        IntervalTimer expiry = new(KeptSeconds);

        /// <summary>Adds the nodes outside the area at which such lanes begin.</summary>
        public void AddNodes(List<Entity> nodes)
        {
            if (expiry.TryRestart(world.Time.ElapsedTime))
                ListLanes();
            var paths = entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
            var farthest = MathF.Sqrt(entities.Singleton<CullSystemConfigReference>().Config.MaxDistanceSQ);
            foreach (var chunk in players)
                foreach (var i in chunk)
                    AddNodes(nodes, paths, chunk.Read<LocalTransform>()[i].Position.Flat(), farthest);
        }

        void AddNodes(List<Entity> nodes, TrafficNodeResolverSystem.RuntimePathDataRef paths, Vector3 player, float farthest)
        {
            foreach (var lane in lanes)
                if (MayLeadIn(lane, player, farthest)
                    && paths.TryToGetSourceNode(lane.Path) is var node
                    && node != Entity.Null
                    && !nodes.Contains(node))
                    nodes.Add(node);
        }

        void ListLanes()
        {
            lanes.Clear();
            var graph = entities.Singleton<PathGraphSystem.Singleton>();
            foreach (var path in graph.allPaths)
                if (path.PathIndex != -1 && path.PathLength >= LeastLength)
                    lanes.Add(new(path.PathIndex, graph.GetStartPosition(path).Flat(), graph.GetEndPosition(path).Flat(), path.PathLength));
        }

        /// <summary>
        /// Tells quickly whether a lane begins outside the area, and may come near enough. Somebody who leaves it for the player, and comes
        /// back, drives farther than the lane is long by twice the distance. So the direct way from end to end past him can't be longer.
        /// </summary>
        static bool MayLeadIn(in LongLane lane, Vector3 player, float farthest)
        {
            var fromStart = Vector3.Distance(lane.Start, player);
            return fromStart >= farthest && fromStart + Vector3.Distance(player, lane.End) <= lane.Length + 2 * farthest;
        }
    }
}
