using Streethaul.Sim.Culling;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Hybrid;

/// <summary>An object in the street that traffic avoids as if it were a car.</summary>
public sealed class ObstacleAuthoring : SceneComponent
{
    /// <summary>If set, the obstacle has the size of this box, and the fields below are ignored.</summary>
    public BoxCollider? physicsShape;

    /// <summary>
    /// If set, and there is no physics shape, the obstacle has the size of the box that this cuts out of the navigation mesh.
    /// </summary>
    public NavigationObstacle? navMeshObstacle;

    // The obstacle's box in the object's own space, in metres. If both are zero, the box encloses the object's meshes.
    public Vector3 center;
    public Vector3 size;

    /// <summary>Whether cars also look for the obstacle with raycasts when it is near and ahead.</summary>
    public bool trafficObstacle;
    public TrafficObstacleType trafficObstacleType = TrafficObstacleType.Static;

    public bool AnySource => physicsShape is not null || navMeshObstacle is not null;

    internal Bounds Box => physicsShape is { } shape ? new Bounds(shape.Center, shape.Size)
        : navMeshObstacle is { } hole ? new Bounds(hole.Center, hole.Size * ScaleOf(hole.Transform.World))
        : center == Vector3.Zero && size == Vector3.Zero ? ShownBox()
        : new Bounds(center, size);

    /// <summary>Draws the box for debugging, unless it comes from a shape that is drawn anyway.</summary>
    protected override void EachFrame()
    {
        if (!AnySource && DebugDraw.IsOn)
            BoxCastExtension.DrawBox(Transform.ToWorld(Box.Center), Box.Extents, Transform.Rotation, Color.White);
    }

    static Vector3 ScaleOf(in Matrix4x4 world) =>
        new(world.X.AsVector3().Length(), world.Y.AsVector3().Length(), world.Z.AsVector3().Length());

    Bounds ShownBox()
    {
        Bounds? all = null;
        foreach (var shown in Object.GetInChildren<MeshRenderer>())
        {
            if (shown.Mesh is not { } mesh)
                continue;
            var box = mesh.Bounds.Transformed(shown.Transform.World);
            box.Center = Transform.ToLocal(box.Center);
            if (all is { } sum)
                sum.Include(box);
            else
                sum = box;
            all = sum;
        }
        return all ?? default;
    }
}

sealed class ObstacleBaker : Baker<ObstacleAuthoring>
{
    protected override void Bake(ObstacleAuthoring obstacle)
    {
        if (!obstacle.Enabled)
            return;
        var entity = GetEntity();
        Entities.Add(entity,
        [
            ComponentType.Of<ObstacleTag>(),
            ComponentType.Of<FactionTypeComponent>(),
            ComponentType.Of<HealthComponent>(),
            ComponentType.Of<VelocityComponent>(),
            ComponentType.Of<CarTag>(),
            ComponentType.Of<CarModelComponent>(),
            ComponentType.Of<AliveTag>(),
            ComponentType.Of<InViewOfCameraTag>(),
        ]);
        if (obstacle.trafficObstacle)
        {
            AddComponent<TrafficCustomRaycastTargetTag>(entity);
            AddComponent(entity, new TrafficObstacleTag { ObstacleType = obstacle.trafficObstacleType });
        }
        AddComponent(entity, new BoundsComponent { Center = obstacle.Box.Center, Extents = obstacle.Box.Extents });
    }
}
