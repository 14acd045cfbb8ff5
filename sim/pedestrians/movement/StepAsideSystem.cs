using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Moves pedestrians whom a car touches off the ground that it covers, in every city. Nothing else moves those who stand while they are
/// touched, and those who walk away from one car might get into another.
/// </summary>
[RunsIn<PedestrianFixedSimulationGroup>]
public sealed class StepAsideSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<AliveTag, LocalTransform, StateComponent>()
            .Any<HasCollisionTag, AntistuckDestinationComponent>()
            .Present<CustomMovementTag>();
        RunsOnlyWith(people);
        RunsOnlyWith<CarHashMapSystem.Singleton>();
    }

    protected override void OnUpdate() =>
        people.RunParallel(new StepJob(Entities.Singleton<CarHashMapSystem.Singleton>().CarHashMap!, World.Time.DeltaTime));

    readonly struct StepJob(MultiMap<int, CarHashEntityComponent> cars, float deltaTime) : IChunkJob
    {
        /// <summary>
        /// Metres that a car has to be away from the middle of a pedestrian who stands, or only passes it.
        /// </summary>
        const float RoomToStand = 0.35f, RoomToPass = 0.1f;

        /// <summary>Metres a second. Those who stand don't move their legs, so they would slide if they were faster.</summary>
        const float Standing = 0.35f, Walking = 3;

        const float MaxHeightDifference = 2; // metres

        public void Execute(Chunk chunk)
        {
            var transforms = chunk.Write<LocalTransform>();
            var states = chunk.Read<StateComponent>();
            var isLed = chunk.Enabled<CustomMovementTag>();
            var escapes = chunk.Has<AntistuckDestinationComponent>();
            foreach (var i in chunk)
            {
                if (isLed[i] && !escapes)
                    continue;
                var (speed, room) = states[i].IsMovementState(MovementState.Idle) ? (Standing, RoomToStand) : (Walking, RoomToPass);
                transforms[i].Position += Out(transforms[i].Position, room) * (speed * deltaTime);
            }
        }

        /// <summary>Returns the direction out of the car that covers most of the pedestrian's ground.</summary>
        Vector3 Out(Vector3 place, float room)
        {
            var direction = Vector3.Zero;
            float deepest = 0;
            foreach (var key in GroundCells.Around(place))
                foreach (ref readonly var car in cars[key])
                {
                    if (MathF.Abs(car.Position.Y - place.Y) > MaxHeightDifference)
                        continue;
                    var box = new CarBox(car.Position.Flat(), car.BoundsExtents.To2DSpace() + new Vector2(room), car.Rotation);
                    var local = box.ToLocal(place);
                    var inside = box.HalfSize - Vector2.Abs(local);
                    var depth = MathF.Min(inside.X, inside.Y);
                    if (depth <= deepest)
                        continue;
                    deepest = depth;
                    direction = box.ToWorld(box.NearestSide(local));
                }
            return direction;
        }
    }
}
