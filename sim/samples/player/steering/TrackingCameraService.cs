using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Creates the object that the camera follows while the player controls a car of the traffic.</summary>
public sealed class TrackingPointFactory : SceneComponent
{
    /// <summary>Makes an object with a <see cref="PlayerActor"/>.</summary>
    public Template trackingPointTemplate = null!;

    public Transform Spawn(Vector3 position, Quaternion rotation)
    {
        var point = Object.Scene.Create(trackingPointTemplate);
        point.Transform.Place(position, rotation);
        return point.Transform;
    }
}

/// <summary>Keeps the object that the camera follows at the position of a car.</summary>
public sealed class TrackingCameraService : SceneComponent
{
    Transform? trackingPoint;
    Entity targetEntity;

    public TrackingPointFactory trackingPointFactory = null!;

    public Transform TrackingPoint
    {
        get
        {
            Initialize();
            return trackingPoint!;
        }
    }

    /// <summary>
    /// This component is only enabled while the camera follows a car that has a scene object of its own. The entity of any other car moves
    /// the object that the camera follows.
    /// </summary>
    protected override void Wake() => Enabled = false;

    public void Initialize() => trackingPoint ??= trackingPointFactory.Spawn(Vector3.Zero, Quaternion.Identity);

    public void SetPoint(Vector3 position) => TrackingPoint.Position = position;

    /// <summary>The object follows this car from now on, instead of the previous one.</summary>
    public void SetEntity(EntityCommandBuffer commands, Entity car)
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        if (!Enabled && entities.Exists(targetEntity))
        {
            commands.Remove<TransformRef>(targetEntity);
            commands.Remove<CopyTransformToSceneObject>(targetEntity);
        }
        targetEntity = car;
        Enabled = HasOwnSceneObject(entities, car);
        if (Enabled)
            return;
        commands.Add<CopyTransformToSceneObject>(car);
        commands.Add(car, new TransformRef(TrackingPoint));
    }

    /// <summary>
    /// Whether the car has a scene object of its own. Its entity moves that one, and can't move a second object for the camera.
    /// </summary>
    static bool HasOwnSceneObject(EntityManager entities, Entity car) => entities.Has<SceneObjectRef>(car);

    protected override void EachFrame()
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        if (entities.TryRead(targetEntity, out TransformRef body) && body.GetValue() is { } bodyTransform)
            TrackingPoint.Place(bodyTransform.Position, bodyTransform.Rotation);
        else if (entities.TryRead(targetEntity, out LocalToWorld pose))
            TrackingPoint.Place(pose.Position, pose.Rotation);
    }
}
