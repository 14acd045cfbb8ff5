namespace Streethaul.Sim.Pedestrians;

/// <summary>Where somebody in a crowd last got on, or got another target.</summary>
public struct CrowdProgress
{
    public Vector3 Place;
    public Vector3 Target;

    /// <summary>Seconds on the world's clock.</summary>
    public float Time;
}

/// <summary>
/// Lets people turn back who don't get on, in the corner between two cars for example. Else they would stand there for as long as the cars wait for them.
/// </summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class TurnBackSystem : EntitySystem, IChunkJob
{
    const float Patience = 5; // seconds
    const float LeastWay = 2; // metres

    Query walkers = null!;
    float now;

    protected override void OnCreate()
    {
        walkers = Entities.Query().All<CrowdProgress, LocalTransform, StateComponent, DestinationComponent>();
        RunsOnlyWith(walkers);
    }

    protected override void OnUpdate()
    {
        now = (float)World.Time.ElapsedTime;
        walkers.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var progress = chunk.Write<CrowdProgress>();
        var destinations = chunk.Write<DestinationComponent>();
        var transforms = chunk.Read<LocalTransform>();
        var states = chunk.Read<StateComponent>();
        var lies = chunk.Enabled<TemporaryRagdollTag>();
        foreach (int i in chunk)
        {
            bool walks = states[i].MovementState is MovementState.Walking or MovementState.Running && !lies[i];
            bool getsOn = !walks || destinations[i].Value != progress[i].Target || Vector3.DistanceSquared(transforms[i].Position, progress[i].Place) > LeastWay * LeastWay;
            if (getsOn) progress[i] = new CrowdProgress { Place = transforms[i].Position, Target = destinations[i].Value, Time = now };
            else if (now - progress[i].Time > Patience) destinations[i] = destinations[i].SwapBack();
        }
    }
}
