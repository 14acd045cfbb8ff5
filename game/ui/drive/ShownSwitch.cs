namespace Streethaul.Ui;

/// <summary>Tells whether an element can be seen, for whoever draws its picture.</summary>
public sealed class ShownSwitch : SceneComponent
{
    public Action<bool> Changed = static _ => { };

    protected override void TurnedOn() => Changed(true);
    protected override void TurnedOff() => Changed(false);
}
