/*
 * Switching on makes the simple action set the current one of playerInput, if there is one;
 * switching off only clears the flags and leaves the chosen set in place.
 */
namespace Streethaul.Driving;

/// <summary>Selects the controls with which a drive begins.</summary>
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
