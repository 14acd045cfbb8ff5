namespace Streethaul.Sim.Samples.Demos;

/// <summary>The button for taking tiles away.</summary>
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

/// <summary>A button for any kind of editing.</summary>
public sealed class ModeTypeViewElement : SceneComponent
{
    public PlacingType placingType;
    public Button button = null!;

    public event Action<PlacingType> OnClicked = delegate { };

    protected override void Wake()
    {
        button.ClearListeners();
        button.Clicked += () => OnClicked(placingType);
    }
}

/// <summary>Between building and sending people or cars somewhere. Marks what is on.</summary>
public sealed class GameModePanel : SceneComponent
{
    public PageButtonView? tileModeButton, trafficModeButton, pedestrianModeButton;
    PageButtonView? selected;

    public event Action<GameModeType> OnModeSelected = delegate { };

    protected override void FirstFrame()
    {
        foreach (GameModeType mode in Enum.GetValues<GameModeType>())
        {
            if (GetView(mode) is { } view)
                view.OnClicked += _ => OnModeSelected(mode);
            else
                Log.Error($"GameModePanel. View for '{mode}' mode doesn't exist");
        }
        SelectMode(GameModeType.TileMode);
    }

    public void SelectMode(GameModeType mode)
    {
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
