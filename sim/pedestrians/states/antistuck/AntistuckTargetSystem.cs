using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Chooses the place to which pedestrians escape from a car.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class AntistuckTargetSystem : EntitySystem
{
    readonly WayBetweenCars ways = new();
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<AntistuckActivateTag, AntistuckDestinationComponent, StateComponent, NextStateComponent>()
            .All<CollisionComponent, LocalTransform, DestinationComponent>()
            .Off<AntistuckDeactivateTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        float offset = Entities.Singleton<AntistuckConfigReference>().Config.TargetPointOffset;
        foreach (var chunk in people)
        {
            var states = chunk.Read<StateComponent>();
            var requests = chunk.Read<NextStateComponent>();
            var collisions = chunk.Read<CollisionComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var destinations = chunk.Read<DestinationComponent>();
            var escapes = chunk.Write<AntistuckDestinationComponent>();
            var isPlanned = chunk.Enabled<AntistuckActivateTag>();
            var isOver = chunk.Enabled<AntistuckDeactivateTag>();
            foreach (int i in chunk)
            {
                var way = (transforms[i].Position - collisions[i].CollidablePosition).Flat().Normalized();
                // There is no direction out of the exact middle of a car, and a pedestrian about to change his state doesn't escape either.
                if (way == Vector3.Zero || requests[i].HasNextState || states[i].ActionState is ActionState.Default or ActionState.Idle)
                {
                    isOver[i] = true;
                    continue;
                }
                way = ClearOf(way, transforms[i].Position, destinations[i].Value, offset);
                escapes[i] = new AntistuckDestinationComponent
                {
                    ActivateTimestamp = (float)World.Time.ElapsedTime,
                    Destination = (transforms[i].Position + way * offset).Flat(),
                    DstDirection = way,
                    DstRotation = Rotations.Look(way),
                    PreviousActionState = states[i].ActionState,
                    PreviousFlags = states[i].AdditiveStateFlags,
                };
                isPlanned[i] = false;
            }
        }
    }

    /// <summary>
    /// Returns the direction straight away from the car. If another car is there, it leads between the cars towards the target instead.
    /// </summary>
    Vector3 ClearOf(Vector3 way, Vector3 place, Vector3 target, float offset)
    {
        if (!Entities.TryGetSingleton(out CarHashMapSystem.Singleton cars) || cars.CarHashMap is null)
            return way;
        if (!WayBetweenCars.IsBarred(cars.CarHashMap, place, place + way * offset, margin: 0)
            || !ways.TryFind(cars.CarHashMap, place, target, out var next))
            return way;
        var between = (next - place).Flat().Normalized();
        return between == Vector3.Zero ? way : between;
    }
}
