namespace Streethaul.Sim.Samples.Demos;

/// <summary>Creates a flying camera for a scene without a player.</summary>
public class FreeCameraInitializer : SceneComponent
{
    public InputManager? inputManager;
    public Camera mainCamera = null!;
    public SimpleFollowCamera followCamera = null!;
    public Template basicFlightTemplate = null!;

    /// <summary>Where the flight begins. Without a spawn point it begins at the camera.</summary>
    public Transform? spawnPoint;

    /// <summary>Whether the on-screen joysticks are used on every machine.</summary>
    public bool forceMobile;

    protected override void Wake()
    {
        var flight = Object.Scene.Create(basicFlightTemplate).Get<BasicFlight>()!;
        var start = spawnPoint ?? mainCamera.Transform;
        flight.Transform.Place(start.Position, start.Rotation);
        flight.Initialize(GetInput());
        followCamera.Follow = flight.Transform;
    }

    public IMotionInput GetInput()
    {
        if (inputManager is null || !forceMobile && !Host.Input.IsOnSticks)
            return new PcMotionInput(mainCamera);
        inputManager.SwitchEnabledState(true);
        return new MobileMotionInput(inputManager);
    }
}
