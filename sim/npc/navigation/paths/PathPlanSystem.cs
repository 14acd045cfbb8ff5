namespace Streethaul.Sim.Npc;

/// <summary>Plans paths round the obstacles on the navigation mesh.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class PathPlanSystem : EntitySystem
{
    Query agents = null!;

    protected override void OnCreate()
    {
        agents = Entities.Query()
            .All<LocalToWorld, PathAgent, PathDestination, PathPlanning>().All<DynamicBuffer<PathBufferElement>>()
            .Present<PathProblem>();
        RunsOnlyWith<PathSettings>();
        RunsOnlyWith<PathMeshQueryPointers>();
        RunsOnlyWith(agents);
    }

    protected override void OnUpdate() =>
        agents.RunParallel(new PathPlanJob(Entities.Singleton<PathSettings>(), Entities.Singleton<PathMeshQueryPointers>()));

    readonly struct PathPlanJob(PathSettings settings, PathMeshQueryPointers pointers) : IChunkJob
    {
        const float ArrivedSq = 0.1f * 0.1f;

        /// <summary>
        /// Metres above or below the mesh at which somebody doesn't belong to it, because he stands on a bridge, for example. How far the
        /// mesh may be to the side is a matter of <see cref="PathSettings.MapLocationExtents"/>.
        /// </summary>
        const float MostAboveMesh = 3;

        public void Execute(Chunk chunk)
        {
            var places = chunk.Read<LocalToWorld>();
            var agents = chunk.Read<PathAgent>();
            var buffers = chunk.Read<DynamicBuffer<PathBufferElement>>();
            var problems = chunk.Write<PathProblem>();
            var hasProblem = chunk.Enabled<PathProblem>();
            var isPlanning = chunk.Enabled<PathPlanning>();
            var hasDestination = chunk.Enabled<PathDestination>();
            var pointer = pointers.Take();
            foreach (var i in chunk)
            {
                var status = Plan(pointer, places[i].Position, agents[i], buffers[i]);
                hasProblem[i] = status != PathQueryStatus.Success;
                if (hasProblem[i])
                    problems[i].Value = status;
                isPlanning[i] = false;
                hasDestination[i] = false;
            }
            pointer.Release();
        }

        /// <summary>
        /// Replaces the corners if a path is found. An agent that is already there gets none. If no path is found, the old corners stay.
        /// </summary>
        PathQueryStatus Plan(PathMeshQueryPointer pointer, Vector3 position, in PathAgent agent, DynamicBuffer<PathBufferElement> corners)
        {
            if (Vector3.DistanceSquared(agent.WorldDestination, position) < ArrivedSq)
            {
                corners.Clear();
                return PathQueryStatus.Success;
            }
            var query = pointer.QueryValue;
            var start = query.MapLocation(position, settings.MapLocationExtents, agent.TypeID);
            var end = query.MapLocation(agent.WorldDestination, settings.MapLocationExtents, agent.TypeID);
            if (!start.IsValid || !end.IsValid || MathF.Abs(start.Position.Y - position.Y) > MostAboveMesh)
                return PathQueryStatus.Failure;

            var status = pointer.FindPath(start, end, settings.IterationMax, out var path);
            if (status != PathQueryStatus.Success)
                return status;
            corners.Clear();
            for (var i = path.Length - 1; i > 0; i--)
                corners.Add(path[i].Position + agent.Offset);
            // Whoever stands on covered ground first has to get off it.
            if (Vector3.DistanceSquared(start.Position.Flat(), position.Flat()) > ArrivedSq)
                corners.Add(start.Position + agent.Offset);
            return status;
        }
    }
}
