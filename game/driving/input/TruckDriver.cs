namespace Streethaul.Driving;

/// <summary>Passes the player's driving input on to the truck.</summary>
public sealed class TruckDriver : SceneComponent
{
    readonly List<(string Action, Action<float> Do)> bindings = [];

    public PalloweCarController truck = null!;

    protected override void Wake()
    {
        Bind(DriveAction.Accelerate, truck.OnAccelerate);
        Bind(DriveAction.Brake, Brake);
        Bind(DriveAction.Steer, truck.OnSteer);
        Bind(DriveAction.Handbrake, truck.OnHandbrake);
        BindPress(DriveAction.UpShift, truck.OnUpShift);
        BindPress(DriveAction.DownShift, truck.OnDownShift);
        BindPress(DriveAction.StartCar, truck.OnStartCar);
        if (truck.palloweLightController is not { } lights)
            return;
        BindPress(DriveAction.LowBeam, lights.OnLowBeamLight);
        BindPress(DriveAction.HighBeam, lights.OnHighBeamLight);
        BindPress(DriveAction.LeftTurnSignal, lights.OnLeftTurnSignal);
        BindPress(DriveAction.RightTurnSignal, lights.OnRightTurnSignal);
        BindPress(DriveAction.HazardLights, lights.OnHazardLights);
    }

    /// <summary>
    /// With the simple controls, pressing the brake at a standstill only selects reverse. A key that is held down sends no second event, so
    /// the brake is applied once more here.
    /// </summary>
    void Brake(float value)
    {
        // While the game is paused, the arrow key that brakes moves down through the menu. It must not select reverse.
        if (value > 0 && Host.Time.Scale == 0 && truck is { UseSimpleControlls: true, stationary: true })
            return;
        var gear = truck.currentGear;
        truck.OnBrake(value);
        if (truck.currentGear != gear)
            truck.OnBrake(value);
    }

    void Bind(string action, Action<float> changed) => bindings.Add((action, changed));

    /// <summary>Ignores the button while the game is paused, because the same buttons then move through the menu.</summary>
    void BindPress(string action, Action pressed) => Bind(action, value =>
    {
        if (value > 0 && Host.Time.Scale > 0)
            pressed();
    });

    protected override void TurnedOn()
    {
        foreach (var (action, changed) in bindings)
            DriveControls.Of(Host).Actions.Listen(action, changed);
    }

    protected override void TurnedOff()
    {
        foreach (var (action, changed) in bindings)
            DriveControls.Of(Host).Actions.Forget(action, changed);
        truck.OnAccelerate(0);
        truck.OnBrake(0);
        truck.OnSteer(0);
        truck.OnHandbrake(0);
    }

    /// <summary>Keeps the steering informed of the speed: at high speed a steering key turns the wheels less.</summary>
    protected override void EachFrame()
    {
        var steering = DriveControls.Of(Host).Steering;
        steering.SpeedKmh = truck.currentSpeed;
        steering.TopSpeedKmh = truck.maxForwardSpeed;
    }
}
