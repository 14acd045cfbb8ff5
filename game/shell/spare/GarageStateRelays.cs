namespace Streethaul.Shell;

/// <summary>Changes the garage's state, for example when a button is pressed.</summary>
public sealed class GarageStateSwitch : SceneComponent
{
    public GarageState state;

    public void SetGarageState() => GarageStateManager.instance?.StartGarageStateTransition(state);
}

public sealed class OnGarageStateChanged : StateRelay<GarageState>
{
    protected override StateManager<GarageState>? FindStates() => GarageStateManager.instance;
}
