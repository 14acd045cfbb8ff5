/*
 * Turns clicks on the mode buttons into events that carry a PlacingType or a GameModeType. A click
 * alone doesn't move the mark in GameModePanel: it raises OnModeSelected, and the mark moves when
 * SelectMode is called, as TileGameUI.SetMode does.
 */
namespace Streethaul.Sim.Samples.Demos;

/// <summary>The button for removing tiles.</summary>
public sealed class ModePanel : SceneComponent
{
    public Button removeButton = null!;

    public event Action<PlacingType> OnModeClicked = delegate { };

    protected override void Wake()
    {
        removeButton.ClearListeners();
        removeButton.Clicked += () => OnModeClicked(PlacingType.Remove);
    }
}

/// <summary>Buttons that select the <see cref="GameModeType"/>. The button of the present mode is marked.</summary>
public sealed class GameModePanel : SceneComponent
{
    public PageButtonView? tileModeButton, trafficModeButton, pedestrianModeButton;
    PageButtonView? selected;

    public event Action<GameModeType> OnModeSelected = delegate { };

    protected override void FirstFrame()
    {
        foreach (var mode in Enum.GetValues<GameModeType>())
        {
            // The foreach variable is new in each pass, so each handler keeps the mode of its own
            // button.
            if (GetView(mode) is { } view)
                view.OnClicked += _ => OnModeSelected(mode);
            else
                Log.Error($"GameModePanel. View for '{mode}' mode doesn't exist");
        }
        SelectMode(GameModeType.TileMode);
    }

    public void SelectMode(GameModeType mode)
    {
        // The old button is unmarked first. If the same mode is selected again, the reverse order
        // would leave its button unmarked.
        selected?.SwitchSelectionState(false);
        selected = GetView(mode);
        selected?.SwitchSelectionState(true);
    }

    public PageButtonView? GetView(GameModeType mode) => mode switch
    {
        GameModeType.PedestrianPathMode => pedestrianModeButton,
        GameModeType.TrafficPathMode => trafficModeButton,
        _ => tileModeButton,
    };
}
