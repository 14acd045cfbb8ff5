/*
 * Answers the cast requests that TrafficEnableRaycastSystem makes. For each requesting car, the
 * job clears the request and the last result, takes a direction and length from CastAim, and casts
 * a box from the car's edge. A hit is turned into an entity and dropped if the car needn't wait
 * for it. What remains is written to the car's TrafficRaycastObstacleComponent, whose HasObstacle
 * also keeps the car casting later.
 */
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Does the work of <see cref="TrafficSceneRaycastObstacleSystem"/> where entities have their own
/// physics bodies, so that the entity that was hit is known at once.
/// </summary>
[CreatedOnRequest]
[RunsIn<RaycastGroup>]
public sealed class TrafficRaycastObstacleSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = CastShape.CarsThatCast(Entities);
        RunsOnlyWith(cars);
        // The job reads this singleton when it is built, so the system mustn't run before it
        // exists.
        RunsOnlyWith<TrafficEnableRaycastSystem.Singleton>();
    }

    protected override void OnUpdate() => cars.RunParallel(new RaycastObstacleJob(Entities, PhysicsWorld.Of(World.Host!)));

    readonly struct RaycastObstacleJob(EntityManager entities, PhysicsWorld physics) : IChunkJob
    {
        /// <summary>
        /// These fields are filled once per update, when the job is built, and shared by all its
        /// chunks.
        /// </summary>
        readonly RaycastConfig config = entities.Singleton<RaycastConfigReference>().Config;
        readonly PathGraphSystem.Singleton graph = entities.Singleton<PathGraphSystem.Singleton>();
        readonly TrafficEnableRaycastSystem.Singleton targets = entities.Singleton<TrafficEnableRaycastSystem.Singleton>();
        readonly CarHashMap cars = entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap;
        readonly float maxDistanceToObstacle = entities.Singleton<TrafficObstacleConfigReference>().Config.MaxDistanceToObstacle;
        readonly bool always =
            TrafficEnableRaycastSystem.RaycastAlways(entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference);

        public void Execute(Chunk chunk)
        {
            var bounds = chunk.Read<BoundsComponent>();
            var requests = chunk.Enabled<TrafficRaycastTag>();
            var casts = chunk.Write<TrafficRaycastObstacleComponent>();
            foreach (var i in chunk)
            {
                requests[i] = false;
                ref var cast = ref casts[i];
                // Cleared before the cast, because Cast returns early on a miss or a dropped hit
                // and must then leave no obstacle behind.
                cast.HasObstacle = false;
                cast.ObstacleEntity = Entity.Null;
                // Must be set before Cast, which reads it for the start of the box and for the
                // distance limit.
                cast.CastOffset = CastShape.Offset(bounds[i], config);
                Cast(chunk, i, CastAim.Of(chunk, i, graph, config), ref cast);
            }
        }

        void Cast(Chunk chunk, int i, CastAim aim, ref TrafficRaycastObstacleComponent cast)
        {
            var car = chunk.Entities[i];
            var pose = chunk.Read<LocalTransform>()[i];
            var bodies = chunk.Read<PhysicsBody>();
            var own = bodies.IsEmpty ? null : bodies[i].Value?.Get<Body>();
            // The offset follows the aim, so a car that casts backward starts its box behind
            // itself.
            var from = CastShape.Origin(pose, config) + aim.Direction * cast.CastOffset;
            var size = CastShape.Size(config);
            if (!physics.CastBox(from, size, pose.Rotation, aim.Direction, aim.Length, out var hit, (int)config.RaycastFilter, own))
                return;
            var other = ColliderLink.EntityOf(hit.Collider);
            // If all cars cast regularly, the target set isn't filled, so it is asked only in the
            // other modes.
            if (other == Entity.Null || other == car || !always && !targets.HasEntity(other))
                return;
            if (IsChangingLane(other) && IsChangingLane(car)
                || BackingOut.WaitsInPlace(entities, graph, other)
                || GoesBefore(car, other))
                return;
            cast.ObstacleEntity = other;
            cast.Distance = hit.Distance;
            // The limit counts from the car's pivot, not from the start of the box: an offset of
            // 2.5 m and a hit at 10 m give 12.5 m. Beyond the limit, the entity and distance are
            // still stored, but HasObstacle stays false.
            cast.HasObstacle = cast.CastOffset + hit.Distance <= maxDistanceToObstacle;
        }

        /// <summary>
        /// Whether the car goes first, and needn't wait for the other one. That one may stand halfway out of its parking place until this
        /// car has passed.
        /// </summary>
        bool GoesBefore(Entity car, Entity other) =>
            entities.TryRead(car, out RightToGoComponent right) && cars.TryGetValue(other, out var hit) && right.IsBefore(hit);

        /// <summary>
        /// Has is asked first, since the entity that was hit may lack the tag altogether.
        /// </summary>
        bool IsChangingLane(Entity car) =>
            entities.Has<TrafficChangingLaneEventTag>(car) && entities.IsEnabled<TrafficChangingLaneEventTag>(car);
    }
}
