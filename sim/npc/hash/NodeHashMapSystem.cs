using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Npc;

/// <summary>Sorts the pedestrian nodes of the scene into ground cells, once, to find the node nearest to a place.</summary>
[CreatedOnRequest]
[RunsIn<HashMapGroup>]
public sealed class NodeHashMapSystem : EntitySystem
{
    const float CellSize = 20; // metres

    public readonly record struct NodeEntityComponent(Entity Entity, Vector3 Position);

    public readonly struct Singleton(MultiMap<int, NodeEntityComponent> nodes, NodeEntityComponent[] all)
    {
        /// <summary>The nodes in each cell, and not, as in <see cref="NpcHashMapSystem"/>, the pedestrians there.</summary>
        public MultiMap<int, NodeEntityComponent> NpcMultiHashMap => nodes;

        /// <summary>Returns the null entity if no node is found.</summary>
        /// <param name="iterateAllOnFail">Whether all nodes are searched if there is none in the neighbouring cells.</param>
        public Entity GetClosestNode(Vector3 position, out Vector3 nodePos, bool iterateAllOnFail)
        {
            var nearest = new Nearest(position);
            foreach (var key in GroundCells.Around(position, CellSize))
                foreach (ref readonly var node in nodes[key])
                    nearest.Offer(node);
            if (nearest.Node.Entity == Entity.Null && iterateAllOnFail)
                foreach (ref readonly var node in all.AsSpan())
                    nearest.Offer(node);
            nodePos = nearest.Node.Position;
            return nearest.Node.Entity;
        }
    }

    struct Nearest(Vector3 position)
    {
        float distanceSq = float.MaxValue;

        public NodeEntityComponent Node { get; private set; }

        public void Offer(in NodeEntityComponent node)
        {
            var distance = Vector3.DistanceSquared(position, node.Position);
            if (distance >= distanceSq)
                return;
            distanceSq = distance;
            Node = node;
        }
    }

    Query nodes = null!;

    public static void Register() => DefaultWorldUtils.DefaultWorld.CreateAndAddSystemUnmanaged<NodeHashMapSystem>();

    /// <summary>Returns the null entity if no node is found, or if the nodes have yet to be sorted.</summary>
    public static Entity GetClosestNode(Vector3 position, out Vector3 nodePos, bool iterateAllOnFail)
    {
        nodePos = default;
        var entities = DefaultWorldUtils.EntityManager;
        return entities.HasSingleton<Singleton>()
            ? entities.Singleton<Singleton>().GetClosestNode(position, out nodePos, iterateAllOnFail)
            : Entity.Null;
    }

    protected override void OnCreate()
    {
        nodes = Entities.Query().Present<NodeSettingsComponent, LocalTransform>();
        RunsOnlyWith(nodes);
    }

    protected override void OnUpdate()
    {
        var map = new MultiMap<int, NodeEntityComponent>();
        var all = new List<NodeEntityComponent>();
        foreach (var chunk in nodes)
            foreach (var i in chunk)
                all.Add(new(chunk.Entities[i], chunk.Read<LocalTransform>()[i].Position));
        foreach (var node in all)
            map.Add(HashMapHelper.GetHashMapPosition(node.Position.Flat(), CellSize), node);
        map.Build();
        Entities.Add(Entities.Create(), new Singleton(map, [.. all]));
        Enabled = false;
    }
}
