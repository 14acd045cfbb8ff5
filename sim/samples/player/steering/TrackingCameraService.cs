using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Makes the place that the camera follows while a car of the traffic is steered.</summary>
public sealed class TrackingPointFactory : SceneComponent
{
    /// <summary>With a <see cref="PlayerActor"/>.</summary>
    public Template trackingPointTemplate = null!;

    public Transform Spawn(Vector3 position, Quaternion rotation)
    {
        var point = Object.Scene.Create(trackingPointTemplate);
        point.Transform.Place(position, rotation);
        return point.Transform;
    }
}

/// <summary>Lets a place that stands for the player go with a car.</summary>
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

    /// <summary>Only works for a car that <see cref="FollowsBody"/>.</summary>
    protected override void Wake() => Enabled = false;

    public void Initialize() => trackingPoint ??= trackingPointFactory.Spawn(Vector3.Zero, Quaternion.Identity);

    public void SetPoint(Vector3 position) => TrackingPoint.Position = position;

    /// <summary>From now on the place goes with this car, and no longer with the one before.</summary>
    public void SetEntity(EntityCommandBuffer commands, Entity car)
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        if (!Enabled && entities.Exists(targetEntity))
        {
            commands.Remove<TransformRef>(targetEntity);
            commands.Remove<CopyTransformToSceneObject>(targetEntity);
        }
        targetEntity = car;
        Enabled = FollowsBody(entities, car);
        if (Enabled)
            return;
        commands.Add<CopyTransformToSceneObject>(car);
        commands.Add(car, new TransformRef(TrackingPoint));
    }

    /// <summary>The car's only reference to a scene object is taken by its own body there.</summary>
    static bool FollowsBody(EntityManager entities, Entity car) => entities.Has<SceneObjectRef>(car);

    protected override void EachFrame()
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        if (entities.TryRead(targetEntity, out TransformRef body) && body.GetValue() is { } shown)
            TrackingPoint.Place(shown.Position, shown.Rotation);
        else if (entities.TryRead(targetEntity, out LocalToWorld pose))
            TrackingPoint.Place(pose.Position, pose.Rotation);
    }
}
