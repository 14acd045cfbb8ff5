using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

// For scene objects that get their entity while the game runs, such as the player's truck.

/// <summary>Gives the entity its box. Without a size, that is the box round all that the object shows.</summary>
public sealed class BoundsRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    // Metres, in the object's own axes.
    public Vector3 boundsSize;
    public Vector3 boundsCenter;

    /// <summary>Let traffic see it.</summary>
    public bool addObstacleComponent = true;

    /// <summary>For looking into the game.</summary>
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
        if (ShownBox.Unturned(Object) is not { } box)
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

/// <summary>Gives the entity its car model.</summary>
public sealed class CarModelRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    /// <summary>In which the model has its number. The scene's own, unless another one is set.</summary>
    public VehicleDataCollection? vehicleDataCollection;
    public int carModel;

    public int CarModel { get => carModel; set => carModel = value; }

    public ComponentType[] GetComponentSet() => [ComponentType.Of<CarModelComponent>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        vehicleDataCollection ??= ObjectUtils.FindObjectOfType<VehicleDataHolder>()?.VehicleDataCollection;
        entityManager.Write<CarModelComponent>(entity) = new CarModelComponent { Value = carModel };
    }
}

/// <summary>Lets the entity know how fast its body moves: the first one on the object or below it, unless another one is set.</summary>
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

/// <summary>Has cars near the entity look for it with casts.</summary>
public sealed class CustomRaycastTargetHybridComponent : Hybrid.HybridComponentBase, IRuntimeEntityComponentSetProvider
{
    public ComponentType[] GetComponentSet() => [ComponentType.Of<TrafficCustomRaycastTargetTag>()];
}
