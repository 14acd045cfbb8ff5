using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Stops pedestrians who set out at green but are still on the pavement when the light turns red, or when a car gets in their way.
/// </summary>
[RunsIn<PreEarlyJobGroup>]
[RunsAfter<IdleSystem>]
public sealed class KerbLightSystem : EntitySystem, IChunkJob
{
    /// <summary>Distance in metres from the crosswalk's node within which a pedestrian is still on the pavement.</summary>
    const float Pavement = 0.8f;

    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<StateComponent, DestinationComponent, NextStateComponent, LocalTransform>()
            .None<IdleTag, CustomMovementTag>()
            .Off<CrosswalkIdleTag>(); // they have seen the car, and room to walk round it
        RunsOnlyWith(people);
    }

    protected override void OnUpdate() => people.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var states = chunk.Read<StateComponent>();
        var destinations = chunk.Read<DestinationComponent>();
        var requests = chunk.Write<NextStateComponent>();
        var transforms = chunk.Read<LocalTransform>();
        foreach (var i in chunk)
        {
            if (!states[i].IsActionState(ActionState.CrossingTheRoad) || states[i].HasAnyAdditiveStateFlags() || requests[i].HasNextState)
                continue;
            var direction = (destinations[i].Value - destinations[i].PreviousDestination).Flat().Normalized();
            var fromKerb = transforms[i].Position - destinations[i].PreviousDestination;
            if (Vector3.Dot(fromKerb, direction) >= Pavement)
                continue;
            // Somebody who is farther away, but not on the road yet, is on his way round the car.
            if (Entities.TryRead(destinations[i].DestinationLightEntity, out LightHandlerComponent light) && light.State != LightState.Green
                || fromKerb.LengthSquared() < Pavement * Pavement
                    && CarsInTheWay.IsCrossingBlocked(Entities, transforms[i].Position, destinations[i].Value))
                requests[i].TryToSetNextState(ActionState.WaitForGreenLight);
        }
    }
}
