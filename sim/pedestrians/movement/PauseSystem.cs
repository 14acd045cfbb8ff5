using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>How a pedestrian who walks gets on. Times are world times, in seconds.</summary>
public struct WalkProgress
{
    /// <summary>Since the time that belongs to it, the pedestrian hasn't gone farther than two metres from this place.</summary>
    public Vector3 Place;
    public float Time;

    /// <summary>Since the pedestrian was at this place, he has walked some metres, but has stayed within three metres of it.</summary>
    public Vector3 Area;
    public float Wandered;

    /// <summary>The same for one metre. It also begins anew when the pedestrian reaches a node, where he may turn round.</summary>
    public Vector3 Spot;
    public float SpotTime;

    /// <summary>Whether it has begun anew at a node. That happens only once on the same spot.</summary>
    public bool HasTurned;
    public Vector3 Target;

    /// <summary>False for a pedestrian who stands, or whom a leader moves.</summary>
    public bool Walks;

    /// <summary>Whether the pedestrian stands for a moment, because he doesn't get on.</summary>
    public bool Pauses;
}

/// <summary>
/// Lets everybody who gets nowhere stop for a moment and try again, and turn back if that doesn't help. Otherwise people would tread on the
/// spot or walk to and fro before whatever bars their way.
/// </summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class PauseSystem : EntitySystem, IChunkJob
{
    /// <summary>
    /// Seconds until a pedestrian who stays on the same spot stops, and until one who doesn't get away from there gives up.
    /// </summary>
    const float Hesitation = 2.8f, Patience = 6;
    const float Pause = 1.2f; // seconds
    const float Nearby = 2, SameSpot = 1, SameArea = 3; // metres

    /// <summary>
    /// Metres that a pedestrian walks to and fro or in a circle until he gives up. Somebody who only turns round at a node walks less.
    /// </summary>
    const float LongestWander = 11;

    Query walkers = null!;

    protected override void OnCreate()
    {
        walkers = Entities.Query()
            .All<WalkProgress, LocalTransform, StateComponent, DestinationComponent>()
            .All<NavAgentSteeringComponent, PedestrianMovementSettings>();
        RunsOnlyWith(walkers);
    }

    protected override void OnUpdate() => walkers.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var now = (float)World.Time.ElapsedTime;
        var progress = chunk.Write<WalkProgress>();
        var transforms = chunk.Read<LocalTransform>();
        var states = chunk.Read<StateComponent>();
        var targets = chunk.Read<DestinationComponent>();
        var settings = chunk.Read<PedestrianMovementSettings>();
        var movers = new Movers(chunk);
        foreach (var i in chunk)
        {
            var walks = states[i].MovementState is MovementState.Walking or MovementState.Running && movers.Walks(i);
            var place = transforms[i].Position;
            ref var own = ref progress[i];
            own.Walks = walks;
            if (!walks || Vector3.Distance(place, own.Place) > Nearby)
                (own.Place, own.Time) = (place, now);
            if (!walks || Vector3.Distance(place, own.Area) > SameArea)
                (own.Area, own.Wandered) = (place, 0);
            var isElsewhere = !walks
                || Vector3.Distance(place, own.Spot) > SameSpot
                || now - own.SpotTime > Hesitation + Pause;
            var isAtNode = own.Target != targets[i].Value && Vector3.Distance(place, own.Target) < Nearby;
            if (isElsewhere || isAtNode && !own.HasTurned)
                (own.Spot, own.SpotTime, own.HasTurned) = (place, now, !isElsewhere);
            own.Target = targets[i].Value;
            var speed = MathF.Max(settings[i].CurrentMovementSpeed, 1);
            own.Wandered += speed * World.Time.DeltaTime;
            var late = MathF.Max(now - own.Time - Patience, (own.Wandered - LongestWander) / speed);
            own.Pauses = late > 0 || now - own.SpotTime > Hesitation;
            if (late <= Pause)
                continue;
            (own.Time, own.Wandered) = (now, 0);
            PlannedPath.TurnBack(chunk, i);
        }
    }
}
