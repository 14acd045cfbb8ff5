using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Sweeps a thin box from the front of each car that asks for it towards where it is going. Here cars see what isn't on the road graph:
/// the player's truck and trailer above all. Whatever the layers of the mask hold counts, so none may hold the ground.
/// </summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class TrafficSceneRaycastObstacleSystem : EntitySystem
{
    /// <summary>Half the thickness of the box, in metres.</summary>
    const float HalfDepth = 0.01f;

    /// <summary>Metres by which a look along the car's side lies beyond its usual width.</summary>
    const float LateralOffset = 1.5f;

    PhysicsWorld physics = null!;
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficRaycastTag, TrafficRaycastObstacleComponent>()
            .All<TrafficPathComponent, TrafficDestinationComponent, TrafficSettingsComponent, SpeedComponent>()
            .All<BoundsComponent, LocalTransform>();
        RunsOnlyWith(cars);
    }

    protected override void OnStartRunning() => physics = PhysicsWorld.Of(Host.Current!);

    protected override void OnUpdate()
    {
        RaycastConfig config = Entities.Singleton<RaycastConfigReference>().Config;
        PathGraphSystem.Singleton graph = Entities.Singleton<PathGraphSystem.Singleton>();
        float maxDistanceToObstacle = Entities.Singleton<TrafficObstacleConfigReference>().Config.MaxDistanceToObstacle;
        foreach (Chunk chunk in cars)
        {
            var transforms = chunk.Read<LocalTransform>();
            var bounds = chunk.Read<BoundsComponent>();
            var bodies = chunk.Read<TransformRef>();
            var requests = chunk.Enabled<TrafficRaycastTag>();
            var casts = chunk.Write<TrafficRaycastObstacleComponent>();
            foreach (int i in chunk)
            {
                requests[i] = false;
                ref TrafficRaycastObstacleComponent cast = ref casts[i];
                cast.HasObstacle = false;
                cast.ObstacleEntity = Entity.Null;
                cast.ColliderInstanceID = 0;
                cast.CastOffset = bounds[i].Center.Z + bounds[i].Extents.Z + config.CastOffset;

                // Else the box would start inside the car in a bend, and block it for ever.
                Body? ownBody = bodies.IsEmpty ? null : bodies[i].Value?.Object.Get<Body>();
                Look(transforms[i], CastAim.Of(chunk, i, graph, config), bounds[i], config, ownBody, maxDistanceToObstacle, ref cast);
            }
        }
    }

    void Look(
        in LocalTransform transform,
        CastAim aim,
        in BoundsComponent bounds,
        RaycastConfig config,
        Body? ownBody,
        float maxDistanceToObstacle,
        ref TrafficRaycastObstacleComponent cast)
    {
        Vector3 eyes = transform.Position + Vector3.UnitY * config.RayYaxisOffset;
        Cast(
            eyes + aim.Direction * cast.CastOffset,
            aim.Direction,
            aim.Length,
            transform.Rotation,
            config,
            ownBody,
            maxDistanceToObstacle,
            ref cast);
        if (cast.RaycastDirFlags == RaycastDirFlags.Default)
            return;

        // Also along the car's side, from a length behind it. What stands there counts for more than what is ahead.
        float side = config.SideOffset + LateralOffset;
        if (cast.RaycastDirFlags == RaycastDirFlags.LateralLeft)
            side = -side;
        Cast(
            eyes - transform.Forward * bounds.Size.Z + transform.Right * side,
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
        var size = new Vector3(config.SideOffset, config.BoxCastHeight, HalfDepth) * 2;
        if (!physics.CastBox(from, size, rotation, direction, length, out RayHit hit, (int)config.RaycastFilter, ownBody))
            return;
        cast.Distance = hit.Distance;
        cast.ColliderInstanceID = hit.Collider.InstanceId;
        cast.HasObstacle = cast.CastOffset + hit.Distance <= maxDistanceToObstacle;
    }
}
