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
                var direction = (transforms[i].Position - collisions[i].CollidablePosition).Flat().Normalized();
                // There is no direction out of the exact middle of a car, and a pedestrian about to change his state doesn't escape either.
                if (direction == Vector3.Zero
                    || requests[i].HasNextState
                    || states[i].ActionState is ActionState.Default or ActionState.Idle)
                {
                    isOver[i] = true;
                    continue;
                }
                direction = ClearOf(direction, transforms[i].Position, destinations[i].Value, offset);
                escapes[i] = new AntistuckDestinationComponent
                {
                    ActivateTimestamp = (float)World.Time.ElapsedTime,
                    Destination = (transforms[i].Position + direction * offset).Flat(),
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
    /// Returns the direction straight away from the car. If another car is there, or a car stands before the target, it leads round them
    /// instead. Otherwise the pedestrian would step back from the same car again and again.
    /// </summary>
    Vector3 ClearOf(Vector3 direction, Vector3 place, Vector3 target, float offset)
    {
        if (!Entities.TryGetSingleton(out CarHashMapSystem.Singleton cars) || cars.CarHashMap is null)
            return direction;
        var isInTheWay = PathBetweenCars.IsBlocked(cars.CarHashMap, place, place + direction * offset, margin: 0)
            || PathBetweenCars.IsBlocked(cars.CarHashMap, place, target, margin: 0);
        if (!isInTheWay || !pathSearch.TryFind(cars.CarHashMap, place, target, out var next))
            return direction;
        var between = (next - place).Flat().Normalized();
        return between == Vector3.Zero ? direction : between;
    }
}
