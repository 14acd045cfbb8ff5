namespace Streethaul.Driving;

/// <summary>Starts the city's simulation when the truck enters the scene, and begins the drive when the city is ready.</summary>
public sealed class TruckController : SceneComponent
{
    const string SimulationLock = "Simulation";

    public SimulationManager simulationManager = null!;

    TruckStateManager? states;
    Routine? startRoutine;

    protected override void FirstFrame()
    {
        states = TruckStateManager.instance;
        if (states is not null)
            states.onTruckStateChanged += NewTruckState;
    }

    void NewTruckState(TruckState fromState, TruckState newState)
    {
        if (newState != TruckState.Entry)
            return;
        startRoutine = Game.Instance.helperOperations.RunLocked(
            SimulationLock,
            simulationManager.CurrentSimulation.StartSimulation(),
            BeginDrive);
    }

    static void BeginDrive()
    {
        Game.Instance.uiOperations.UI_ShowElement(eUIType.DriveHud, false);
        TruckStateManager.instance?.StartTruckStateTransition(TruckState.SpawnToPickup);
    }

    protected override void TurnedOff()
    {
        if (states is not null)
            states.onTruckStateChanged -= NewTruckState;
    }

    /// <summary>
    /// The start routine runs on the hub, which outlives this scene. Unless it is stopped, it would go on waiting for the map while the
    /// player is in the garage.
    /// </summary>
    protected override void Removed() => startRoutine?.Stop();
}
