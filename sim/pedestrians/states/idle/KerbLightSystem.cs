using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Stops pedestrians who set out at green but are still on the pavement when the light turns red.</summary>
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
            .None<IdleTag, CustomMovementTag>();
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
            if (!Entities.TryRead(destinations[i].DestinationLightEntity, out LightHandlerComponent light)
                || light.State == LightState.Green)
                continue;
            var direction = (destinations[i].Value - destinations[i].PreviousDestination).Flat().Normalized();
            if (Vector3.Dot(transforms[i].Position - destinations[i].PreviousDestination, direction) < Pavement)
                requests[i].TryToSetNextState(ActionState.WaitForGreenLight);
        }
    }
}
