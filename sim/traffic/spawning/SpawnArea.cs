using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

public sealed partial class TrafficSpawnerSystem
{
    /// <summary>
    /// The part of the town in which one run may add cars. The first cars may begin anywhere, because the player doesn't look at the town
    /// yet. Later ones begin out of his view, where he wouldn't notice them: on lanes so far away that cars have no hulls there, or nearer
    /// if all of those are in view. If he sees the whole town, they begin before his eyes. Otherwise its streets would empty themselves.
    /// </summary>
    sealed class SpawnArea
    {
        /// <summary>The ground from one distance to another round a place. Distances in metres.</summary>
        public readonly record struct RingRound(Vector3 Middle, float From, float To);

        /// <summary>Half the size of a car in metres.</summary>
        static readonly Vector3 usualCar = new(1, 0.75f, 2.2f);

        readonly TrafficSpawnerSystem spawner;
        readonly EntityManager entities;
        readonly CullingSystem culling;
        readonly PlayersSight sight;
        readonly Streets streets;
        bool? isWhollyInView;

        public SpawnArea(TrafficSpawnerSystem spawner, bool isInitialSpawn)
        {
            this.spawner = spawner;
            IsInitialSpawn = isInitialSpawn;
            entities = spawner.Entities;
            culling = entities.Singleton<CullSystemSingleton>().CullSystemHandle;
            culling.FindPlayers();
            sight = isInitialSpawn ? default : new PlayersSight(spawner.World.Host);
            var far = spawner.farStreets!;
            streets = isInitialSpawn || spawner.AppearsInView || !spawner.KeepsFar && !HasHiddenLane(far) ? spawner.allStreets : far;
        }

        public bool IsInitialSpawn { get; }

        /// <summary>The free nodes in the area. The more there are, the more cars it may have.</summary>
        public Query Nodes => streets.FreeNodes;

        /// <summary>Limits the area to a ring round a place. Lanes have to begin in it.</summary>
        public RingRound? Ring { get; init; }

        /// <summary>Limits the area to what lies ahead of the player.</summary>
        public bool IsAhead { get; init; }

        /// <summary>Counts the entities of a query that lie in the area.</summary>
        public int Count(Query query)
        {
            if (!IsAhead)
                return query.Count;
            var count = 0;
            foreach (var chunk in query)
                foreach (var i in chunk)
                    if (culling.IsAheadOfPlayer(chunk.Read<LocalTransform>()[i].Position))
                        count++;
            return count;
        }

        public bool HasNode(Entity node) => Ring is not { } ring || DistanceTo(ring.Middle, node) < ring.To;

        /// <summary>Whether the place lies in this part of the town, and nobody else needs it.</summary>
        public bool Contains(Vector3 place) =>
            !(Ring is { } ring && Vector3.Distance(place, ring.Middle) < ring.From)
            && (!IsAhead || culling.IsAheadOfPlayer(place))
            && !spawner.KeptFree.Exists(free => free.Contains(place))
            && culling.StateAt(place) is var state
            && (streets == spawner.allStreets ? state != CullState.Culled : state == CullState.CloseToCamera);

        /// <summary>Whether the player wouldn't notice that a vehicle begins here, or sees the whole area anyway.</summary>
        /// <param name="extents">Half the vehicle's size.</param>
        public bool Hides(Vector3 middle, Vector3 forward, Vector3 extents) =>
            !sight.Notices(middle, forward, extents) || (isWhollyInView ??= !HasHiddenLane(streets));

        /// <summary>
        /// Whether cars may begin on a lane of these streets that is out of view. A lane counts even if it is full of cars.
        /// </summary>
        bool HasHiddenLane(Streets streets)
        {
            foreach (var chunk in streets.Nodes)
                foreach (var i in chunk)
                    if (LetsCarsAppear(chunk.Entities[i], streets.State))
                        return true;
            return false;
        }

        bool LetsCarsAppear(Entity node, CullState state)
        {
            if (!entities.TryRead(node, out TrafficNodeSettingsComponent settings)
                || !settings.IsAvailableForSpawn
                || settings.ChanceToSpawn <= 0
                || !entities.TryRead<DynamicBuffer<PathConnectionElement>>(node, out var connections))
                return false;
            foreach (ref readonly var connection in connections)
                if (LetsCarsAppear(node, connection, state))
                    return true;
            return false;
        }

        /// <summary>
        /// Counts only lanes that lie wholly in streets of this state. Railways and very short lanes don't count.
        /// </summary>
        bool LetsCarsAppear(Entity node, in PathConnectionElement lane, CullState state)
        {
            var start = entities.Read<LocalTransform>(node).Position;
            var end = spawner.Graph.GetEndPosition(lane.GlobalPathIndex);
            return spawner.templateEntities.HasCarFor(spawner.Graph.GetPathData(lane.GlobalPathIndex))
                && Vector3.DistanceSquared(start, end) >= spawner.spawnerConfig.MinSpawnCarDistanceSQ
                && MayBeTarget(lane.ClosestConnectedNode, state)
                && !sight.Notices((start + end) / 2, (end - start).Normalized(), usualCar);
        }

        bool MayBeTarget(Entity node, CullState state) =>
            entities.IsInState(node, state)
            && entities.TryRead(node, out TrafficNodeSettingsComponent settings)
            && settings.IsAvailableForSpawnTarget;

        float DistanceTo(Vector3 place, Entity node) => Vector3.Distance(entities.Read<LocalTransform>(node).Position, place);
    }
}
