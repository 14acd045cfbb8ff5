using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Finds the car that touches each pedestrian, in cities without crowd avoidance. The box of a car that drives forward is extended a little
/// at both ends. Pedestrians with a physics body are skipped: the physics reports their contacts.
/// </summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class CalculateCollisionSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<CollisionComponent, LocalToWorld, PedestrianMovementSettings, CircleColliderComponent>()
            .Present<HasCollisionTag>().Absent<PhysicsVelocity>();
        RunsOnlyWith(people);
        RunsOnlyWith<CarHashMapSystem.Singleton>();
    }

    protected override void OnUpdate() =>
        people.RunParallel(new CollisionJob(Entities.Singleton<CarHashMapSystem.Singleton>().CarHashMap!, (float)World.Time.ElapsedTime));

    readonly struct CollisionJob(MultiMap<int, CarHashEntityComponent> cars, float timestamp) : IChunkJob
    {
        const float PedestrianHeight = 2; // metres
        const float VelocityPredictionFactor = 0.2f; // seconds
        const float MaxZExtension = 1; // metres
        const float BasePushForce = 5;
        const float VelocityImpactFactor = 0.8f;
        const float LeastDistanceSq = 0.001f; // square metres

        public void Execute(Chunk chunk)
        {
            var collisions = chunk.Write<CollisionComponent>();
            var hasCollision = chunk.Enabled<HasCollisionTag>();
            var places = chunk.Read<LocalToWorld>();
            var colliders = chunk.Read<CircleColliderComponent>();
            foreach (var i in chunk)
                hasCollision[i] = Collide(places[i].Position, colliders[i].Radius, ref collisions[i]);
        }

        /// <summary>
        /// Checks the cars in the pedestrian's hash cell and in all cells around it, because a bus reaches far beyond the cell of its
        /// middle. The first car that touches him counts. Returns false if none does.
        /// </summary>
        bool Collide(Vector3 position, float radius, ref CollisionComponent collision)
        {
            foreach (var key in GroundCells.Around(position))
                foreach (ref readonly var car in cars[key])
                {
                    if (MathF.Abs(car.Middle.Y - position.Y) >= PedestrianHeight
                        || !CheckDynamicOBB(position, radius, car, out var isInside, out var force))
                        continue;
                    collision = new CollisionComponent
                    {
                        CollidablePosition = car.Middle,
                        Position = car.Middle,
                        Force = isInside ? force : Vector3.Zero,
                        LastCollisionTimestamp = timestamp,
                        FirstCollisionTime = collision.FirstCollisionTime == 0 ? timestamp : collision.FirstCollisionTime,
                        LastDamageDealerID = (int)car.FactionType,
                    };
                    return true;
                }
            collision = default;
            return false;
        }

        /// <param name="isInsideThreshold">True if the pedestrian stands completely inside the car's box.</param>
        static bool CheckDynamicOBB(
            Vector3 pPos,
            float pRadius,
            in CarHashEntityComponent car,
            out bool isInsideThreshold,
            out Vector3 force)
        {
            isInsideThreshold = false;
            force = default;
            var local = Vector3.Transform(pPos - car.Middle, Quaternion.Conjugate(car.Rotation));
            var speed = Vector3.Dot(Vector3.Transform(Vector3.UnitZ, car.Rotation), car.Velocity);
            var half = new Vector2(
                car.BoundsExtents.X,
                car.BoundsExtents.Z + Math.Clamp(speed * VelocityPredictionFactor, 0, MaxZExtension));
            var place = Vector2.Abs(local.To2DSpace());
            if (place.X > half.X + pRadius || place.Y > half.Y + pRadius)
                return false;
            var within = Vector2.Max(half - new Vector2(pRadius), Vector2.Zero);
            isInsideThreshold = place.X <= within.X && place.Y <= within.Y;
            var away = local.Flat();
            var direction = away.LengthSquared() < LeastDistanceSq ? Vector3.UnitZ : Vector3.Normalize(away);
            force = Vector3.Transform(direction, car.Rotation) * BasePushForce + car.Velocity * VelocityImpactFactor;
            return true;
        }
    }
}
