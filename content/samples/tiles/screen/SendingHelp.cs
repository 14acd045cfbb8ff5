/*
 * Keeps two texts in step with the game's mode. The line of keys changes only when a mode is
 * selected, through an event that is subscribed in the first frame, while the help for the current
 * step is worked out again in each frame from what the selector reports. In tile mode the frame
 * ends early, so neither the step's text nor Escape is handled here then. Game must be set before
 * the first frame, which already reads it.
 */
using Streethaul.Sim.Npc;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Explains each step of sending a car or a person somewhere. Escape leads back to building.</summary>
sealed class SendingHelp : SceneComponent
{
    public static readonly (string Keys, string Buttons)
        BuildingKeys = (
            "Click  put down or choose     R  turn     Esc  back     Wheel  nearer     Edge of the window  move on",
            "Stick and A  put down or choose     X  turn     B  let go     Right stick  nearer     Edge of the window  move on"),
        SendingKeys = (
            "Click  choose     Wheel  nearer     Edge of the window  move on     Esc  build again",
            "Stick and A  choose     Right stick  nearer     Edge of the window  move on     B  build again");

    /// <summary>The texts for each step, and for a destination that can't be reached.</summary>
    sealed record Steps(string Choose, string Point, string Start, string Watch, string NoWay);

    static readonly Steps
        cars = new(
            "Click a car",
            "Now click the place on a road to which it shall go",
            "Press \"Set off\", or click another place",
            "It is on its way. Click another car to send that one too",
            "This car can't get there. Click the other side of the road"),
        people = new(
            "Click a person. The mouse wheel or the right stick brings you nearer",
            "Move the pointer to the place to which this person shall go, and click a sign there",
            "Press \"Set off\", or click another sign",
            "This person is on the way. Click another one to send that one too",
            "No pavement or crossing leads there. Click another sign");

    public TileGameManager Game = null!;
    public GameModePanel Modes = null!;
    public Label Text = null!;

    /// <summary>The line that explains the keys.</summary>
    public KeyHint Keys = null!;

    protected override void FirstFrame() => Game.tileGameUI.OnGameModeSelected += mode =>
    {
        var (keys, buttons) = mode == GameModeType.TileMode ? BuildingKeys : SendingKeys;
        Keys.Change(HintPanel.HighlightKeys(keys), HintPanel.HighlightKeys(buttons));
    };

    protected override void EachFrame()
    {
        if (Game.Mode == GameModeType.TileMode)
            return;
        // Any mode other than building and sending cars counts as sending people.
        Text.Text = Game.Mode == GameModeType.TrafficPathMode
            ? TextFor(Game.trafficPathSelector!, cars)
            : TextFor(Game.pedestrianPathSelector!, people);
        // Escape presses the "Build" button itself, so that it takes the same way as a click on
        // it.
        if (Host.Input.WentDown(Key.Escape))
            Modes.tileModeButton!.button.Press();
    }

    /// <summary>
    /// Without a selection there is no entity whose status could be asked for, so that case comes
    /// first. A status that isn't named below means that the destination is still missing: a car
    /// that was just chosen gives "Now click the place on a road to which it shall go".
    /// </summary>
    static string TextFor(PathSelectorBase selector, Steps steps) =>
        !selector.HasSelectedEntity
            ? steps.Choose
            : selector.entityCustomPathService.GetStatus(selector.SelectedEntity) switch
            {
                PathStatus.Found => steps.Start,
                PathStatus.OnTheWay => steps.Watch,
                PathStatus.NotFound => steps.NoWay,
                _ => steps.Point,
            };
}
