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

/// <summary>Looks at whoever stands for the player.</summary>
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

    /// <summary>False for nobody.</summary>
    public virtual bool SetTarget(Transform? target)
    {
        if (target is null)
            return false;
        CurrentActor = target;
        return true;
    }

    /// <param name="newActor">Null when nobody stands for the player any more.</param>
    protected abstract void PlayerActorTracker_OnSwitchActor(SceneObject? newActor);
}

/// <summary>Shows what one of several rigs sees.</summary>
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

    /// <summary>The new one looks where the last one looked.</summary>
    public virtual void ChangeCamera(CameraRig camera)
    {
        if (ActiveCamera is { } last && last != camera)
        {
            Aim(camera, last.Follow, last.LookAt);
            last.Enabled = false;
        }
        if (ActiveCamera != camera)
            camera.Transform.Place(Transform.Position, Transform.Rotation); // until it first follows somebody, in the next frame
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
