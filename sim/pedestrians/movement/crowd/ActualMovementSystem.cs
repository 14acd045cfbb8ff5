namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Enabled while a pedestrian moves otherwise than his state says: he stands and is pushed aside, or he walks and is held up. The animation
/// then shows what he really does.
/// </summary>
public struct MovesOtherwiseTag;

/// <summary>Where a pedestrian who walks was at the last check. Far away from him if he stood then, or was moved by a leader.</summary>
public struct RecentPlace
{
    public Vector3 Value;
}

/// <summary>
/// Lets people who stand take steps when a car or somebody else pushes them; otherwise they would slide. Lets people who walk stand still
/// while something holds them up; otherwise they would tread on the spot.
/// </summary>
[RunsIn<PedestrianFixedSimulationGroup>]
[RunsAfter<PedestrianAvoidanceMovementSystem>]
public sealed class ActualMovementSystem : EntitySystem, IChunkJob
{
    /// <summary>
    /// Squared push forces at which a standing pedestrian starts and stops taking steps. A weaker push than the first moves him only a few
    /// centimetres, and he would tread on the spot. The second is much lower, because a slow car pushes at irregular intervals.
    /// </summary>
    const float Starts = 1, Stops = 0.03f;

    /// <summary>PERF: people who walk are checked only once in this many fixed steps.</summary>
    const int StepsBetweenChecks = 10;

    /// <summary>
    /// A pedestrian who moves fewer metres than the first value between two checks is held up. When he moves farther than the second, he
    /// gets on again.
    /// </summary>
    const float HeldUp = 0.03f, GetsOn = 0.06f;

    static readonly Vector3 farAway = new(float.MaxValue);

    Query people = null!;
    int step;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<StateComponent, PedestrianMovementSettings, LocalTransform>()
            .Present<MovesOtherwiseTag, MovementStateChangedEventTag>().Present<RecentPlace>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        step++;
        people.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var states = chunk.Read<StateComponent>();
        var places = chunk.Write<RecentPlace>();
        var transforms = chunk.Read<LocalTransform>();
        var isMoved = chunk.Enabled<CustomMovementTag>();
        var movesOtherwise = chunk.Enabled<MovesOtherwiseTag>();
        var hasChanged = chunk.Enabled<MovementStateChangedEventTag>();
        // Those who escape from a car walk, although a leader moves them.
        var escapes = chunk.Has<AntistuckDestinationComponent>();
        var checksWalkers = step % StepsBetweenChecks == 0;
        foreach (var i in chunk)
        {
            bool differs;
            var isLed = isMoved[i] && !escapes;
            if (isLed || states[i].IsMovementState(MovementState.Idle))
            {
                differs = !isLed && StepsAside(chunk, i, movesOtherwise[i]);
                places[i].Value = farAway;
            }
            else if (checksWalkers || places[i].Value == farAway)
            {
                differs = Vector3.Distance(places[i].Value, transforms[i].Position) < (movesOtherwise[i] ? GetsOn : HeldUp);
                if (checksWalkers)
                    places[i].Value = transforms[i].Position;
            }
            else
                continue;
            if (differs == movesOtherwise[i])
                continue;
            movesOtherwise[i] = differs;
            hasChanged[i] = true;
        }
    }

    /// <summary>
    /// Returns whether a standing pedestrian is pushed so hard that he takes steps. A strong push also turns him into its direction.
    /// </summary>
    bool StepsAside(Chunk chunk, int i, bool didBefore)
    {
        var forces = chunk.Read<AvoidanceSteeringData>();
        if (forces.IsEmpty)
            return false; // nobody is pushed in cities without crowd avoidance
        var force = forces[i].PushForce;
        var strength = force.LengthSquared();
        // A car that rolls up to him touches him again and again. He goes on taking steps then.
        if (strength <= (didBefore ? Stops : Starts) || !didBefore && chunk.Enabled<HasCollisionTag>()[i])
            return false;
        if (strength > Starts)
            Turn(ref chunk.Write<LocalTransform>()[i], force, chunk.Read<PedestrianMovementSettings>()[i].RotationSpeed);
        return true;
    }

    void Turn(ref LocalTransform transform, Vector3 push, float speed) =>
        transform.Rotation = Rotations.Look(Vector3.Lerp(transform.Forward, push.Flat().Normalized(), speed * World.Time.DeltaTime).Flat());
}
