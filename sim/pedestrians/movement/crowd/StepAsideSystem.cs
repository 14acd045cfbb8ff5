namespace Streethaul.Sim.Pedestrians;

/// <summary>Enabled while somebody who stands is pushed aside. He is shown walking meanwhile.</summary>
public struct StepsAsideTag;

/// <summary>Lets people who stand take steps when a car or somebody else pushes them. Otherwise they would slide.</summary>
[RunsIn<PedestrianFixedSimulationGroup>]
[RunsAfter<PedestrianAvoidanceMovementSystem>]
public sealed class StepAsideSystem : EntitySystem, IChunkJob
{
    /// <summary>
    /// Squared forces at which he starts and stops stepping. Below the first, he moves only a few centimetres, and would tread on the spot.
    /// The second is much lower, because a car that rolls pushes by fits and starts.
    /// </summary>
    const float Starts = 1, Stops = 0.03f;

    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<AvoidanceSteeringData, StateComponent, PedestrianMovementSettings, LocalTransform>()
            .Present<StepsAsideTag, MovementStateChangedEventTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate() => people.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var forces = chunk.Read<AvoidanceSteeringData>();
        var states = chunk.Read<StateComponent>();
        var isMoved = chunk.Enabled<CustomMovementTag>();
        var isHit = chunk.Enabled<HasCollisionTag>();
        var stepsAside = chunk.Enabled<StepsAsideTag>();
        var hasChanged = chunk.Enabled<MovementStateChangedEventTag>();
        foreach (var i in chunk)
        {
            var push = forces[i].PushForce.LengthSquared();
            var canStep = states[i].IsMovementState(MovementState.Idle) && !isMoved[i] && !isHit[i];
            var steps = canStep && push > (stepsAside[i] ? Stops : Starts);
            if (steps && push > Starts)
                Turn(ref chunk.Write<LocalTransform>()[i], forces[i].PushForce, chunk.Read<PedestrianMovementSettings>()[i].RotationSpeed);
            if (steps == stepsAside[i])
                continue;
            stepsAside[i] = steps;
            hasChanged[i] = true;
        }
    }

    void Turn(ref LocalTransform transform, Vector3 push, float speed) =>
        transform.Rotation = Rotations.Look(Vector3.Lerp(transform.Forward, push.Flat().Normalized(), speed * World.Time.DeltaTime).Flat());
}
