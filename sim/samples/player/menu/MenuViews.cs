/*
 * Shows the menu's scene list, its reset and start buttons and its settings tabs, and turns the
 * player's input into events. MainMenuSceneSelectionController fills these views and handles their
 * events; saving and loading happen there. The tab row keeps state between calls: SelectedTabIndex
 * is a position in toolbarButtons, which follows the order of the scene's ConfigData.
 */
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>The list from which the player selects a scene.</summary>
public sealed class MainMenuSceneSelectionView : SceneComponent
{
    public Dropdown dropdown = null!;

    public event Action<int> OnSelectedSceneChanged = static _ => { };

    /// <summary>The event isn't raised for the initial selection.</summary>
    public void Initialize(IEnumerable<string> options, int value)
    {
        // Listeners go first and the new one is added last, so setting Value can't raise the
        // event, and a repeated call doesn't leave two listeners.
        dropdown.ClearListeners();
        dropdown.SetOptions(options);
        dropdown.Value = value;
        dropdown.Changed += index => OnSelectedSceneChanged(index);
    }
}

/// <summary>The buttons that reset the settings and start the scene.</summary>
public sealed class MainMenuBottomView : SceneComponent
{
    const int DimmedAlpha = 160; // of 255

    public Button resetButton = null!, loadSceneButton = null!;
    public Label resetText = null!;

    public event Action OnResetClicked = static () => { };
    public event Action OnLoadSceneButtonClicked = static () => { };

    protected override void Wake()
    {
        resetButton.ClearListeners();
        // The lambda reads the event at the time of the click, so handlers that subscribe after
        // Wake are called too.
        resetButton.Clicked += () => OnResetClicked();
        loadSceneButton.ClearListeners();
        loadSceneButton.Clicked += () => OnLoadSceneButtonClicked();
    }

    /// <summary>
    /// The label's alpha changes only together with the button's state, to 160 / 255, about 0.63,
    /// when inactive.
    /// </summary>
    public void SwitchResetState(bool isActive)
    {
        if (resetButton.Interactable == isActive)
            return;
        resetButton.Interactable = isActive;
        resetText.Color = resetText.Color.WithAlpha((isActive ? 255 : DimmedAlpha) / 255f);
    }
}

/// <summary>A row of tabs, one for each settings record of a scene.</summary>
public sealed class MainMenuToolbarView : SceneComponent
{
    readonly List<ToolbarButton> toolbarButtons = [];

    /// <summary>Contains the tabs.</summary>
    public SceneObject toolbarPanel = null!;
    public Template toolbarButtonTemplate = null!;

    public int SelectedTabIndex { get; set; }

    public event Action<int> OnToolbarButtonClicked = static _ => { };

    /// <summary>
    /// Set SelectedTabIndex before this call, because the new tabs are highlighted from it.
    /// OnToolbarButtonClicked isn't raised.
    /// </summary>
    public void InitNewSceneConfig(LoadSceneDataConfig loadSceneDataConfig, PlayerMenuSettings playerMenuSettings, bool isMobile)
    {
        InitToolbarButtons(loadSceneDataConfig, playerMenuSettings, isMobile);
        SwitchToolbarButtonState(SelectedTabIndex, isActive: true);
    }

    public void InitToolbarButtons(LoadSceneDataConfig loadSceneDataConfig, PlayerMenuSettings playerMenuSettings, bool isMobile)
    {
        toolbarPanel.Transform.ClearChilds();
        toolbarButtons.Clear();
        foreach (var name in loadSceneDataConfig.ConfigData.Keys)
        {
            // Each tab's handler captures its own copy, 0 for the first tab, 1 for the second.
            // Reading Count in the handler would give the total instead.
            var index = toolbarButtons.Count;
            var tab = toolbarPanel.Scene.Create(toolbarButtonTemplate, toolbarPanel).Get<ToolbarButton>()!;
            tab.Initialize(name, () => SelectTab(index));
            toolbarButtons.Add(tab);
            // The mark depends on the record for the current device, so changes to the other set
            // of a pair don't show here.
            tab.SwitchIndicatorState(
                loadSceneDataConfig.ConfigData.GetConfig(name, isMobile) is { } record && playerMenuSettings.HasConfig(record.Name));
        }
    }

    /// <summary>Ignores an index without a tab.</summary>
    public void SwitchToolbarButtonState(int index, bool isActive)
    {
        if (index < 0 || index >= toolbarButtons.Count)
            return;
        if (isActive)
            toolbarButtons[index].Select();
        else
            toolbarButtons[index].Unselect();
    }

    /// <summary>Marks the selected tab as changed.</summary>
    public void SwitchEditState(bool edited)
    {
        if (SelectedTabIndex < toolbarButtons.Count)
            toolbarButtons[SelectedTabIndex].SwitchIndicatorState(edited);
    }

    void SelectTab(int index)
    {
        // The old tab must be unselected before its index is overwritten. The event comes last, so
        // handlers already see the new SelectedTabIndex.
        SwitchToolbarButtonState(SelectedTabIndex, isActive: false);
        SelectedTabIndex = index;
        SwitchToolbarButtonState(index, isActive: true);
        OnToolbarButtonClicked(index);
    }
}
