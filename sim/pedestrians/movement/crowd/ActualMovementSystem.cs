namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Enabled while a pedestrian moves otherwise than his state says: he stands and is pushed aside, or he walks and is held up. The animation
/// then shows what he really does.
/// </summary>
public struct MovesOtherwiseTag;

/// <summary>Where a pedestrian was at the last check.</summary>
public struct RecentPlace
{
    /// <summary>Far away from a pedestrian who has just set out.</summary>
    public Vector3 Value;

    /// <summary>Whether he stood then, according to his state.</summary>
    public bool Stands;
}

/// <summary>
/// Lets the legs of people follow their real movement. Otherwise those who stand would slide when a car or somebody else pushes them, and
/// those who walk would tread on the spot while something holds them up.
/// </summary>
[RunsIn<PedestrianFixedSimulationGroup>]
[RunsAfter<PedestrianAvoidanceMovementSystem>]
public sealed class ActualMovementSystem : EntitySystem, IChunkJob
{
    /// <summary>Legs start at once, but stop only at a check. PERF: most people walk, and are looked at only then.</summary>
    const int StepsBetweenChecks = 10;

    /// <summary>
    /// Metres since the last check at which legs start and stop. People who stand close together make room more slowly than the first, and
    /// take no steps for it.
    /// </summary>
    const float Starts = 0.08f, Stops = 0.03f;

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
        var movers = new Movers(chunk);
        var movesOtherwise = chunk.Enabled<MovesOtherwiseTag>();
        var hasChanged = chunk.Enabled<MovementStateChangedEventTag>();
        var isCheck = step % StepsBetweenChecks == 0;
        foreach (var i in chunk)
        {
            var stands = states[i].IsMovementState(MovementState.Idle);
            var differs = false;
            if (!movers.Walks(i) || stands != places[i].Stands)
                places[i] = new RecentPlace { Value = stands ? transforms[i].Position : farAway, Stands = stands };
            else
            {
                var movesLegs = stands == movesOtherwise[i];
                if (movesLegs && stands)
                    Turn(ref chunk.Write<LocalTransform>()[i], places[i].Value, chunk.Read<PedestrianMovementSettings>()[i].RotationSpeed);
                if (movesLegs && !isCheck)
                    continue;
                var metres = Vector3.Distance(places[i].Value, transforms[i].Position);
                differs = stands == metres > (movesLegs ? Stops : Starts);
                if (isCheck)
                    places[i].Value = transforms[i].Position;
            }
            if (differs == movesOtherwise[i])
                continue;
            movesOtherwise[i] = differs;
            hasChanged[i] = true;
        }
    }

    /// <summary>Turns somebody who is pushed into the direction in which he moves.</summary>
    void Turn(ref LocalTransform transform, Vector3 from, float speed) =>
        transform.Rotation = Rotations.Look(
            Vector3.Lerp(transform.Forward, (transform.Position - from).Flat().Normalized(), speed * World.Time.DeltaTime).Flat());
}
