using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Chooses the place to which pedestrians escape from a car.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class AntistuckTargetSystem : EntitySystem
{
    readonly PathBetweenCars pathSearch = new();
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
        var offset = Entities.Singleton<AntistuckConfigReference>().Config.TargetPointOffset;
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
            foreach (var i in chunk)
            {
                var away = collisions[i].HasCollision
                    ? (transforms[i].Position - collisions[i].CollidablePosition).Flat().Normalized()
                    : Vector3.Zero;
                var step = ClearOf(away * offset, transforms[i].Position, destinations[i].Value);
                var direction = step.Normalized();
                // There is no direction out of the exact middle of a car. Pedestrians who rest or are about to change their state don't
                // escape either.
                if (direction == Vector3.Zero
                    || requests[i].HasNextState
                    || states[i].ActionState is ActionState.Default or ActionState.Idle)
                {
                    isOver[i] = true;
                    continue;
                }
                var now = (float)World.Time.ElapsedTime;
                escapes[i] = new AntistuckDestinationComponent
                {
                    ActivateTimestamp = now,
                    BeginTimestamp = escapes[i].BeginTimestamp > 0 ? escapes[i].BeginTimestamp : now,
                    Destination = (transforms[i].Position + step).Flat(),
                    DstDirection = direction,
                    DstRotation = Rotations.Look(direction),
                    PreviousActionState = states[i].ActionState,
                    PreviousFlags = states[i].AdditiveStateFlags,
                };
                isPlanned[i] = false;
            }
        }
    }

    /// <summary>
    /// Returns the step straight away from the car. If another car is there, or a car stands between the pedestrian and his target, the
    /// step leads round the cars instead. Otherwise the pedestrian would step back from the same car again and again.
    /// </summary>
    Vector3 ClearOf(Vector3 away, Vector3 place, Vector3 target)
    {
        if (!Entities.TryGetSingleton(out CarHashMapSystem.Singleton cars) || cars.CarHashMap is null)
            return away;
        var isInTheWay = away == Vector3.Zero
            || CarsInTheWay.IsBlocked(cars.CarHashMap, place, place + away, margin: 0)
            || CarsInTheWay.IsBlocked(cars.CarHashMap, place, target, margin: 0);
        if (!isInTheWay || !pathSearch.TryFind(cars.CarHashMap, place, target, out var next))
            return away;
        var between = (next - place).Flat();
        return between == Vector3.Zero ? away : between;
    }
}
