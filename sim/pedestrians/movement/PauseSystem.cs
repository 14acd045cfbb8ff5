using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Records where a pedestrian who walks last got on.</summary>
public struct WalkProgress
{
    public Vector3 Place;

    /// <summary>World time in seconds at which the pedestrian was there.</summary>
    public float Time;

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
public sealed class PauseSystem : EntitySystem
{
    const float Patience = 2.8f, Pause = 1.2f; // seconds
    const int Attempts = 2;
    const float LeastProgress = 2; // metres

    Query walkers = null!;

    protected override void OnCreate()
    {
        walkers = Entities.Query()
            .All<WalkProgress, LocalTransform, StateComponent, DestinationComponent>()
            .All<NavAgentSteeringComponent>();
        RunsOnlyWith(walkers);
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in walkers)
        {
            var progress = chunk.Write<WalkProgress>();
            var transforms = chunk.Read<LocalTransform>();
            var states = chunk.Read<StateComponent>();
            var isMoved = chunk.Enabled<CustomMovementTag>();
            var isTouched = chunk.Enabled<HasCollisionTag>();
            var escapes = chunk.Has<AntistuckDestinationComponent>();
            foreach (var i in chunk)
            {
                // A pedestrian whom a leader moves may be sitting, even if his state says that he runs, because he is frightened. One who
                // escapes from a car has a leader, too, but does walk.
                var walks = states[i].MovementState is MovementState.Walking or MovementState.Running && (!isMoved[i] || escapes);
                var place = transforms[i].Position;
                if (!walks || Vector3.DistanceSquared(place, progress[i].Place) > LeastProgress * LeastProgress)
                {
                    progress[i] = new WalkProgress { Place = place, Time = now, Walks = walks };
                    continue;
                }
                var lost = now - progress[i].Time;
                // Nobody stays in the way of a car that touches him.
                progress[i].Pauses = !isTouched[i] && lost % (Patience + Pause) > Patience;
                if (lost <= Attempts * (Patience + Pause))
                    continue;
                progress[i].Time = now;
                TurnBack(chunk, i);
            }
        }
    }

    static void TurnBack(Chunk chunk, int i)
    {
        ref var destination = ref chunk.Write<DestinationComponent>()[i];
        destination = destination.SwapBack();
        if (!chunk.Has<EnabledNavigationTag>() || chunk.Has<PersistNavigationTag>())
            return;
        chunk.Write<NavAgentSteeringComponent>()[i] = default;
        chunk.SetEnabled<EnabledNavigationTag>(i, false);
    }
}
