using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// For each car that has requested a cast, moves a thin box from the car's front towards its next waypoint. This finds obstacles that
/// aren't on the road graph, above all the player's truck and trailer. All layers of <see cref="RaycastConfig.RaycastFilter"/> count, so
/// the ground must not be on any of them.
/// </summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class TrafficSceneRaycastObstacleSystem : EntitySystem
{
    /// <summary>Metres by which a cast along the car's side lies farther out than the one ahead.</summary>
    const float LateralOffset = 1.5f;

    PhysicsWorld physics = null!;
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = CastShape.CarsThatCast(Entities);
        RunsOnlyWith(cars);
    }

    protected override void OnStartRunning() => physics = PhysicsWorld.Of(Host.Current!);

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<RaycastConfigReference>().Config;
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var maxDistanceToObstacle = Entities.Singleton<TrafficObstacleConfigReference>().Config.MaxDistanceToObstacle;
        foreach (var chunk in cars)
        {
            var transforms = chunk.Read<LocalTransform>();
            var bounds = chunk.Read<BoundsComponent>();
            var bodies = chunk.Read<TransformRef>();
            var requests = chunk.Enabled<TrafficRaycastTag>();
            var casts = chunk.Write<TrafficRaycastObstacleComponent>();
            foreach (var i in chunk)
            {
                requests[i] = false;
                ref var cast = ref casts[i];
                var (lastCollider, lastObstacle) = (cast.ColliderInstanceID, cast.ObstacleEntity);
                cast.HasObstacle = false;
                cast.ObstacleEntity = Entity.Null;
                cast.ColliderInstanceID = 0;
                cast.CastOffset = CastShape.Offset(bounds[i], config);

                // The cast ignores the car's own body. Otherwise the box could start inside this body in a bend, and the car would be
                // blocked forever.
                var ownBody = bodies.IsEmpty ? null : bodies[i].Value?.Object.Get<Body>();
                CastAround(transforms[i], CastAim.Of(chunk, i, graph, config), bounds[i], config, ownBody, maxDistanceToObstacle, ref cast);

                // The entity of a collider is only found in the next frame. At a low frame rate the car casts again in that frame. If it
                // forgot the entity each time, it would never know what it sees, and wouldn't drive round it.
                if (cast.HasObstacle && cast.ColliderInstanceID == lastCollider && Entities.Exists(lastObstacle))
                    cast.ObstacleEntity = lastObstacle;
            }
        }
    }

    void CastAround(
        in LocalTransform transform,
        CastAim aim,
        in BoundsComponent bounds,
        RaycastConfig config,
        Body? ownBody,
        float maxDistanceToObstacle,
        ref TrafficRaycastObstacleComponent cast)
    {
        var origin = CastShape.Origin(transform, config);
        Cast(
            origin + aim.Direction * cast.CastOffset,
            aim.Direction,
            aim.Length,
            transform.Rotation,
            config,
            ownBody,
            maxDistanceToObstacle,
            ref cast);
        if (cast.RaycastDirFlags == RaycastDirFlags.Default)
            return;

        // A second cast goes along the car's side, and starts one car length behind the car's middle. An obstacle there replaces one ahead.
        var side = config.SideOffset + LateralOffset;
        if (cast.RaycastDirFlags == RaycastDirFlags.LateralLeft)
            side = -side;
        Cast(
            origin - transform.Forward * bounds.Size.Z + transform.Right * side,
            transform.Forward,
            aim.Length / 2,
            transform.Rotation,
            config,
            ownBody,
            maxDistanceToObstacle,
            ref cast);
    }

    void Cast(
        Vector3 from,
        Vector3 direction,
        float length,
        Quaternion rotation,
        RaycastConfig config,
        Body? ownBody,
        float maxDistanceToObstacle,
        ref TrafficRaycastObstacleComponent cast)
    {
        var size = CastShape.Size(config);
        if (!physics.CastBox(from, size, rotation, direction, length, out var hit, (int)config.RaycastFilter, ownBody))
            return;
        cast.Distance = hit.Distance;
        cast.ColliderInstanceID = hit.Collider.InstanceId;
        cast.HasObstacle = cast.CastOffset + hit.Distance <= maxDistanceToObstacle;
    }
}
