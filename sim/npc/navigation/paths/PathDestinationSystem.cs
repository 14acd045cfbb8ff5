namespace Streethaul.Sim.Npc;

/// <summary>Takes new destinations, from each agent only now and then. One that comes too soon waits.</summary>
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

    protected override void OnUpdate() =>
        agents.RunParallel(new PathDestinationJob(Entities.Singleton<PathSettings>(), (float)World.Time.ElapsedTime));

    readonly struct PathDestinationJob(PathSettings settings, float elapsedSeconds) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var agents = chunk.Write<PathAgent>();
            var destinations = chunk.Read<PathDestination>();
            var isPlanning = chunk.Enabled<PathPlanning>();
            foreach (int i in chunk)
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
