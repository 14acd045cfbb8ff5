namespace Streethaul.Sim.Npc;

/// <summary>Accepts new destinations, at a limited rate for each agent. A destination that comes too soon waits.</summary>
[CreatedOnRequest]
[RunsIn<FixedStepGroup>]
public sealed class PathDestinationSystem : EntitySystem
{
    Query agents = null!;

    protected override void OnCreate()
    {
        agents = Entities.Query().All<PathAgent, PathDestination>().Present<PathPlanning>();
        RunsOnlyWith<PathSettings>();
    }

    protected override void OnUpdate()
    {
        SupportAgents(NavigationMesh.Of(World.Host!));
        agents.RunParallel(new PathDestinationJob(Entities.Singleton<PathSettings>(), (float)World.Time.ElapsedTime));
    }

    /// <summary>
    /// Requests the mesh of an agent type when one of its agents first has a destination. The mesh is ready by the time the path is
    /// planned.
    /// </summary>
    void SupportAgents(NavigationMesh mesh)
    {
        foreach (var chunk in agents)
        {
            var types = chunk.Read<PathAgent>();
            foreach (var i in chunk)
                mesh.Support(types[i].TypeID);
        }
    }

    readonly struct PathDestinationJob(PathSettings settings, float elapsedSeconds) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var agents = chunk.Write<PathAgent>();
            var destinations = chunk.Read<PathDestination>();
            var isPlanning = chunk.Enabled<PathPlanning>();
            foreach (var i in chunk)
            {
                if (elapsedSeconds - agents[i].DestinationSeconds < settings.DestinationRateLimitSeconds)
                    continue;
                agents[i].WorldDestination = destinations[i].WorldPoint + agents[i].Offset;
                agents[i].DestinationSeconds = elapsedSeconds;
                isPlanning[i] = true;
            }
        }
    }
}
