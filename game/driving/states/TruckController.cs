namespace Streethaul.Driving;

/// <summary>Starts the city's simulation when the truck enters the scene, and hands the truck over when the city stands.</summary>
public sealed class TruckController : SceneComponent
{
    const string SimulationLock = "Simulation";

    public SimulationManager simulationManager = null!;

    TruckStateManager? states;
    Routine? start;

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
        start = Game.Instance.helperOperations.RunLocked(SimulationLock, simulationManager.CurrentSimulation.StartSimulation(), BeginDrive);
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

    /// <summary>The start runs on the hub: one that still waits for the map must not wait on in the garage.</summary>
    protected override void Removed() => start?.Stop();
}
