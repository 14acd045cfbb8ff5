using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

// These are for scene objects whose entity is created while the game runs, such as the player's truck.

/// <summary>Gives the entity its bounding box. If no size is set, the box encloses the object's meshes.</summary>
public sealed class BoundsRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    // Metres, in the object's own axes.
    public Vector3 boundsSize;
    public Vector3 boundsCenter;

    /// <summary>Whether the entity gets the <see cref="ObstacleTag"/>.</summary>
    public bool addObstacleComponent = true;

    /// <summary>Whether the box is drawn for debugging.</summary>
    public bool drawBounds;

    public ComponentType[] GetComponentSet() => addObstacleComponent
        ? [ComponentType.Of<BoundsComponent>(), ComponentType.Of<ObstacleTag>()]
        : [ComponentType.Of<BoundsComponent>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        if (boundsSize == Vector3.Zero)
            FitToShown();
        entityManager.Write<BoundsComponent>(entity) = new BoundsComponent { Extents = boundsSize * 0.5f, Center = boundsCenter };
    }

    void FitToShown()
    {
        if (ShownBox.WithoutRotation(Object) is not { } box)
            return;
        boundsSize = box.Size;
        boundsCenter = box.Center;
    }

    protected override void EachFrame()
    {
        if (drawBounds)
            BoxCastExtension.DrawBox(
                Transform.Position + Vector3.Transform(boundsCenter, Transform.Rotation),
                boundsSize / 2,
                Transform.Rotation,
                Color.White);
    }
}

/// <summary>Gives the entity the velocity of a physics body: by default the first one on the object or below it.</summary>
public sealed class VelocityRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public Body? rb;

    public ComponentType[] GetComponentSet() =>
        [ComponentType.Of<VelocityComponent>(), ComponentType.Of<SpeedComponent>(), ComponentType.Of<RigidBodyRef>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        rb ??= Object.GetInChildren<Body>().FirstOrDefault();
        if (rb is null)
            Log.Error($"VelocityRuntimeAuthoring. {root.Name} rigidbody not found.");
        else
            entityManager.Write<RigidBodyRef>(entity) = new RigidBodyRef { Value = rb };
    }
}

/// <summary>Makes nearby cars look for the entity with raycasts.</summary>
public sealed class CustomRaycastTargetHybridComponent : Hybrid.HybridComponentBase, IRuntimeEntityComponentSetProvider
{
    public ComponentType[] GetComponentSet() => [ComponentType.Of<TrafficCustomRaycastTargetTag>()];
}
