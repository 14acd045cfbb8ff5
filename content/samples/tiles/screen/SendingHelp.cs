using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Tells how cars and people are sent somewhere, and leads back to building with Escape.</summary>
sealed class SendingHelp : SceneComponent
{
    const string Cars = "Click a car, then the place on a road to which it shall go",
        People = "Click somebody on foot, then one of the signs that appear";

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
