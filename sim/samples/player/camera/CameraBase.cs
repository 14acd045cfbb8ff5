namespace Streethaul.Sim.Samples;

public enum CameraType
{
    TopDownPersonCar = 0,
    FirstPersonCar = 1,
    TopDownPersonPlayer = 2,
    FirstPersonPlayer = 3,
    FreeFly = 4,
    TrackingCamera = 5,
}

/// <summary>A camera that follows the object which the player controls.</summary>
public abstract class CameraBase : SceneComponent
{
    public PlayerActorTracker? PlayerActorTracker { get; set; }
    public Transform? CurrentActor { get; set; }

    public virtual void Construct(PlayerActorTracker playerActorTracker) => PlayerActorTracker = playerActorTracker;

    protected override void TurnedOn()
    {
        if (PlayerActorTracker is not null)
            PlayerActorTracker.OnSwitchActor += PlayerActorTracker_OnSwitchActor;
    }

    protected override void TurnedOff()
    {
        if (PlayerActorTracker is not null)
            PlayerActorTracker.OnSwitchActor -= PlayerActorTracker_OnSwitchActor;
    }

    /// <summary>Returns false for null, and keeps the last target then.</summary>
    public virtual bool SetTarget(Transform? target)
    {
        if (target is null)
            return false;
        CurrentActor = target;
        return true;
    }

    /// <param name="newActor">Null if the player no longer controls any object.</param>
    protected abstract void PlayerActorTracker_OnSwitchActor(SceneObject? newActor);
}

/// <summary>Shows the picture of one of several camera rigs.</summary>
public abstract class CameraVirtualBase : CameraBase
{
    public CameraRig? ActiveCamera { get; private set; }

    public event Action<CameraRig> OnCameraChanged = static _ => { };

    public override bool SetTarget(Transform? target)
    {
        if (!base.SetTarget(target))
            return false;
        Aim(ActiveCamera, CurrentActor, CurrentActor);
        return true;
    }

    /// <summary>Changes to another rig. It follows the target of the last one.</summary>
    public virtual void ChangeCamera(CameraRig camera)
    {
        if (ActiveCamera is { } last && last != camera)
        {
            Aim(camera, last.Follow, last.LookAt);
            last.Enabled = false;
        }
        if (ActiveCamera != camera)
            // The rig keeps the camera's present pose until it follows its target for the first time, in the next frame.
            camera.Transform.Place(Transform.Position, Transform.Rotation);
        ActiveCamera = camera;
        camera.Enabled = true;
        OnCameraChanged(camera);
    }

    protected static void Aim(CameraRig? camera, Transform? follow, Transform? lookAt)
    {
        if (camera is null)
            return;
        camera.Follow = follow;
        camera.LookAt = lookAt;
    }
}
