using Streethaul.Sim.Npc;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Explains how to send cars and people somewhere. Escape leads back to building.</summary>
sealed class SendingHelp : SceneComponent
{
    const string Cars = "Click a car, then the place on a road to which it shall go",
        People = "Click a person, then one of the signs that appear. The mouse wheel brings you nearer",
        NoWayForCar = "This car can't get there. Click the other side of the road",
        NoWayForPerson = "No pavement or crossing leads there. Click another sign";

    public TileGameManager Game = null!;
    public GameModePanel Modes = null!;
    public Label Text = null!;

    protected override void EachFrame()
    {
        if (Game.Mode == GameModeType.TileMode)
            return;
        Text.Text = Game.Mode == GameModeType.TrafficPathMode
            ? HasNoWay(Game.trafficPathSelector) ? NoWayForCar : Cars
            : HasNoWay(Game.pedestrianPathSelector) ? NoWayForPerson : People;
        if (Host.Input.WentDown(Key.Escape))
            Modes.tileModeButton!.button.Press();
    }

    /// <summary>Whether the player has sent somebody to a place that can't be reached. Otherwise only a red outline tells this.</summary>
    static bool HasNoWay(PathSelectorBase? selector) =>
        selector is { HasSelectedEntity: true }
        && selector.entityCustomPathService.GetStatus(selector.SelectedEntity) == PathStatus.NotFound;
}
