namespace Streethaul.Driving;

/// <summary>Chooses the controls that a drive begins with.</summary>
public sealed class TruckInputInitialization : PlayerBehavior
{
    public InputActions? playerInput;
    public InputActionSet? actionsSimple, actionsAdvanced;

    public TruckInputInitialization() => playerBehavior = ePlayerBehaviors.TruckInputInitialization;

    public override void Toggle(bool on)
    {
        isOn = on;
        Enabled = on;
        if (on && playerInput is not null)
            playerInput.Set = actionsSimple;
    }
}
