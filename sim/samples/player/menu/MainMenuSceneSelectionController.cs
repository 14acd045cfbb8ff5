namespace Streethaul.Sim.Samples;

/// <summary>The menu: a list of scenes, and the settings of the selected scene. The selection and all changes are saved.</summary>
public sealed class MainMenuSceneSelectionController : SceneComponent
{
    const string PrefsKey = "PlayerMenuSettingsKey";

    /// <summary>A service of the host, so that it survives the menu's scene.</summary>
    sealed class MenuHistory
    {
        /// <summary>Whether a menu was shown since the program started.</summary>
        internal bool WasShown;
    }

    PlayerMenuSettings playerMenuSettings = new();
    AssetRecord? lastSelectedConfig;

    public MainMenuSceneSelectionView mainMenuSceneSelectionView = null!;
    public MainMenuConfigView mainMenuConfigView = null!;
    public MainMenuBottomView mainMenuBottomView = null!;
    public MainMenuToolbarView mainMenuToolbarView = null!;

    /// <summary>
    /// The scene that is selected at first, for example because the player returns from it. With null, it is the one that was selected
    /// last.
    /// </summary>
    public string? firstScene;

    /// <summary>Whether the scenes are played with sticks.</summary>
    public bool forceMobileConfigs;

    // The scenes in the menu. Entries that are null are only allowed at the end.
    public List<LoadSceneDataConfig?> loadSceneDataConfigs = [];
    public List<LoadSceneDataConfig?> loadSceneDataConfigsMobile = []; // with sticks

    public event Action<LoadSceneDataConfig> OnSceneLoad = static _ => { };

    /// <summary>Whether a menu was shown since the program started.</summary>
    public static bool StartFromMenu => Host.Current?.Service<MenuHistory>() is { WasShown: true };

    public bool IsMobile => forceMobileConfigs;
    public List<LoadSceneDataConfig?> LoadSceneDataConfigs => IsMobile ? loadSceneDataConfigsMobile : loadSceneDataConfigs;
    public LoadSceneDataConfig? SelectedScene => LoadSceneDataConfigs.ElementAtOrDefault(playerMenuSettings.SelectedSceneIndex);

    protected override void Wake()
    {
        LoadData();
        ShowScenes();
        mainMenuSceneSelectionView.OnSelectedSceneChanged += index => LoadConfig(index, initial: false);
        mainMenuBottomView.OnResetClicked += MainMenuBottomView_OnResetClicked;
        mainMenuBottomView.OnLoadSceneButtonClicked += () => OnSceneLoad(SelectedScene!);
        mainMenuToolbarView.OnToolbarButtonClicked += MainMenuToolbarView_OnToolbarButtonClicked;
        mainMenuConfigView.OnConfigChanged += MainMenuConfigView_OnConfigChanged;
        Host.ServiceOrNew<MenuHistory>().WasShown = true;
    }

    protected override void FirstFrame() => LoadAll();
    protected override void Removed() => SaveData();

    /// <summary>Changes to the scenes and settings for the other kind of device.</summary>
    public void SwitchMobileConfigs(bool isMobile)
    {
        if (forceMobileConfigs == isMobile)
            return;
        forceMobileConfigs = isMobile;
        ShowScenes();
        LoadConfig(playerMenuSettings.SelectedSceneIndex, initial: false);
    }

    // ---- saved data ----

    void LoadData()
    {
        if (Preferences.Of(Host)[PrefsKey] is { Length: > 0 } saved)
            playerMenuSettings = MenuSettingsText.Read(saved);
        if (LoadSceneDataConfigs.FindIndex(scene => scene is not null && scene.SceneName == firstScene) is >= 0 and var played)
            playerMenuSettings.SelectedSceneIndex = played;
        mainMenuToolbarView.SelectedTabIndex = playerMenuSettings.SelectedToolbarIndex;
        mainMenuConfigView.Init(playerMenuSettings);
    }

    void SaveData() => Preferences.Of(Host)[PrefsKey] = MenuSettingsText.Write(playerMenuSettings);

    /// <summary>Applies the saved changes to the settings of all scenes, even if their tabs are never opened.</summary>
    void LoadAll()
    {
        foreach (var scene in loadSceneDataConfigs.Concat(loadSceneDataConfigsMobile).OfType<LoadSceneDataConfig>().Distinct())
            foreach (var record in scene.ConfigData.AllRecords())
                mainMenuConfigView.ApplySaved(record);
        LoadConfig(playerMenuSettings.SelectedSceneIndex, initial: false);
    }

    // ---- display ----

    void ShowScenes()
    {
        string[] names = [.. LoadSceneDataConfigs.OfType<LoadSceneDataConfig>()
            .Where(static scene => scene.SceneName != "")
            .Select(static scene => scene.SceneName)];
        if (playerMenuSettings.SelectedSceneIndex < 0 || playerMenuSettings.SelectedSceneIndex >= names.Length)
            playerMenuSettings.SelectedSceneIndex = 0;
        mainMenuSceneSelectionView.Initialize(names, playerMenuSettings.SelectedSceneIndex);
    }

    void LoadConfig(int index, bool initial)
    {
        playerMenuSettings.SelectedSceneIndex = index;
        if (SelectedScene is not { } scene)
            return;
        var record = TryToGetConfig(mainMenuToolbarView.SelectedTabIndex, scene);
        if (record is null)
        {
            record = TryToGetConfig(0, scene);
            mainMenuToolbarView.SelectedTabIndex = playerMenuSettings.SelectedToolbarIndex = 0;
        }
        lastSelectedConfig = record;
        SaveData();
        mainMenuConfigView.DrawConfig(record, initial);
        mainMenuToolbarView.InitNewSceneConfig(scene, playerMenuSettings, IsMobile);
        mainMenuBottomView.SwitchResetState(mainMenuConfigView.HasCustomParam);
    }

    /// <summary>Returns null if the scene has no tab with this index.</summary>
    AssetRecord? TryToGetConfig(int index, LoadSceneDataConfig? configData) =>
        configData?.ConfigData.Keys.ElementAtOrDefault(index) is { } key ? configData.ConfigData.GetConfig(key, IsMobile) : null;

    // ---- events of the widgets ----

    void MainMenuToolbarView_OnToolbarButtonClicked(int index)
    {
        playerMenuSettings.SelectedToolbarIndex = index;
        SaveData();
        mainMenuConfigView.DrawConfig(TryToGetConfig(index, SelectedScene), initial: false);
        mainMenuBottomView.SwitchResetState(mainMenuConfigView.HasCustomParam);
    }

    void MainMenuConfigView_OnConfigChanged(ParamData paramData)
    {
        playerMenuSettings.SaveData(paramData);
        mainMenuBottomView.SwitchResetState(isActive: true);
        mainMenuToolbarView.SwitchEditState(edited: true);
        SaveData();
    }

    void MainMenuBottomView_OnResetClicked()
    {
        LoadConfig(playerMenuSettings.SelectedSceneIndex, initial: true);
        foreach (var name in mainMenuConfigView.InitialValues.Keys)
            playerMenuSettings.RemoveKey(lastSelectedConfig!.Name, name, fullRemove: true);
        mainMenuToolbarView.SwitchEditState(edited: false);
        SaveData();
    }
}
