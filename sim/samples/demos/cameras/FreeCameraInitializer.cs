namespace Streethaul.Sim.Samples.Demos;

/// <summary>Gives a scene without a player a camera that flies.</summary>
public class FreeCameraInitializer : SceneComponent
{
    public InputManager? inputManager;
    public Camera mainCamera = null!;
    public SimpleFollowCamera followCamera = null!;
    public Template basicFlightTemplate = null!;

    /// <summary>Where the flight begins; at the camera's place if there is none.</summary>
    public Transform? spawnPoint;

    /// <summary>Takes the sticks on the glass on any machine.</summary>
    public bool forceMobile;

    protected override void Wake()
    {
        BasicFlight flight = Object.Scene.Create(basicFlightTemplate).Get<BasicFlight>()!;
        Transform start = spawnPoint ?? mainCamera.Transform;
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
