namespace Streethaul.Ui;

/// <summary>Reports whether its element is visible, so that a camera only draws a picture that is shown.</summary>
public sealed class ShownSwitch : SceneComponent
{
    public Action<bool> Changed = static _ => { };

    protected override void TurnedOn() => Changed(true);
    protected override void TurnedOff() => Changed(false);
}
