using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Lets pedestrians cross when their light turns green, and clears <see cref="IdleTag"/> when they no longer stand. If it ran before the
/// state system, it would take pedestrians who have just spawned at a crosswalk for walkers and send them over at red.
/// </summary>
[RunsIn<PreEarlyJobGroup>]
[RunsAfter<PedestrianStateSystem>]
public sealed class IdleSystem : EntitySystem, IChunkJob
{
    Query people = null!;
    ActionState idleStates;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<IdleTag, StateComponent, DestinationComponent, NextStateComponent>()
            .All<LocalTransform>()
            .Off<CrosswalkIdleTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        idleStates = Entities.Singleton<CommonStateData>().IdleStates;
        people.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var states = chunk.Read<StateComponent>();
        var destinations = chunk.Read<DestinationComponent>();
        var transforms = chunk.Read<LocalTransform>();
        var requests = chunk.Write<NextStateComponent>();
        var isIdle = chunk.Enabled<IdleTag>();
        var looksOut = chunk.Enabled<CrosswalkIdleTag>();
        var rests = chunk.Has<IdleTimeComponent>();
        foreach (var i in chunk)
        {
            if (IsWaiting(states[i], requests[i]))
            {
                var next = AfterWaiting(states[i], destinations[i], transforms[i].Position, out var waitsForCars);
                if (waitsForCars)
                    looksOut[i] = true;
                if (next == ActionState.WaitForGreenLight)
                    continue;
                if (next != ActionState.Default)
                    requests[i].TryToSetNextState(next);
            }
            if (!rests && !StandsIdle(states[i], requests[i]))
                isIdle[i] = false;
        }
    }

    static bool IsWaiting(in StateComponent state, in NextStateComponent next) => state.HasActionState(next, ActionState.WaitForGreenLight);

    /// <summary>
    /// Returns the next state of a pedestrian who waits at a crosswalk: the same as now if he goes on waiting, or the default if he stands
    /// for another reason.
    /// </summary>
    ActionState AfterWaiting(in StateComponent state, in DestinationComponent destination, Vector3 place, out bool waitsForCars)
    {
        waitsForCars = false;
        var stands = state.IsMovementState(MovementState.Idle);
        if (stands && state.HasAnyAdditiveStateFlags())
            return ActionState.Default;
        if (stands)
        {
            var hasLight = Entities.TryRead(destination.DestinationLightEntity, out LightHandlerComponent light);
            if (hasLight && light.State != LightState.Green)
                return ActionState.WaitForGreenLight;
            waitsForCars = !hasLight && Entities.Has<DynamicBuffer<NodeCrosswalkRelatedPathElement>>(destination.DestinationNode)
                || CarsInTheWay.IsCrossingBlocked(Entities, place, destination.Value);
            if (waitsForCars)
                return ActionState.WaitForGreenLight;
            if (hasLight)
                return ActionState.CrossingTheRoad;
        }
        return PedestrianCheckTrafficLightUtils.GetCrossingState(Entities, destination);
    }

    bool StandsIdle(in StateComponent state, in NextStateComponent next) =>
        !state.HasAnyAdditiveStateFlags() && ((state.ActionState | next.NextActionState) & idleStates) != 0;
}
