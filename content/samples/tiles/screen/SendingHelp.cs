using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Explains how to send cars and people somewhere. Escape leads back to building.</summary>
sealed class SendingHelp : SceneComponent
{
    const string Cars = "Click a car, then the place on a road to which it shall go",
        People = "Click a person on foot, then one of the signs that appear";

    public TileGameManager Game = null!;
    public GameModePanel Modes = null!;
    public Label Text = null!;

    protected override void EachFrame()
    {
        if (Game.Mode == GameModeType.TileMode)
            return;
        Text.Text = Game.Mode == GameModeType.TrafficPathMode ? Cars : People;
        if (Host.Input.WentDown(Key.Escape))
            Modes.tileModeButton!.button.Press();
    }
}
