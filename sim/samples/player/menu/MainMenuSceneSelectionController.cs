namespace Streethaul.Sim.Samples;

/// <summary>The menu: a list of scenes, and the settings of the chosen one. It remembers what was chosen and changed.</summary>
public sealed class MainMenuSceneSelectionController : SceneComponent
{
    const string PrefsKey = "PlayerMenuSettingsKey";

    /// <summary>Belongs to the host.</summary>
    sealed class MenuStart
    {
        internal bool IsOver;
    }

    PlayerMenuSettings playerMenuSettings = new();
    AssetRecord? lastSelectedConfig;

    public MainMenuSceneSelectionView mainMenuSceneSelectionView = null!;
    public MainMenuConfigView mainMenuConfigView = null!;
    public MainMenuBottomView mainMenuBottomView = null!;
    public MainMenuToolbarView mainMenuToolbarView = null!;

    /// <summary>To be chosen at first, for example because it has just been played; null for the one that was chosen last.</summary>
    public string? firstScene;

    /// <summary>The scenes are played with sticks.</summary>
    public bool forceMobileConfigs;

    /// <summary>Entries without a scene may only stand at the end.</summary>
    public List<LoadSceneDataConfig?> loadSceneDataConfigs = [], loadSceneDataConfigsMobile = [];

    public event Action<LoadSceneDataConfig> OnSceneLoad = static _ => { };

    /// <summary>A menu has been there in this run.</summary>
    public static bool StartFromMenu => Host.Current?.Service<MenuStart>() is { IsOver: true };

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
        Host.ServiceOrNew<MenuStart>().IsOver = true;
    }

    protected override void FirstFrame() => LoadAll();
    protected override void Removed() => SaveData();

    /// <summary>Offers the scenes and records for the other device.</summary>
    public void SwitchMobileConfigs(bool isMobile)
    {
        if (forceMobileConfigs == isMobile)
            return;
        forceMobileConfigs = isMobile;
        ShowScenes();
        LoadConfig(playerMenuSettings.SelectedSceneIndex, initial: false);
    }

    // ---- what is remembered ----

    void LoadData()
    {
        if (Preferences.Of(Host)[PrefsKey] is { Length: > 0 } saved)
            playerMenuSettings = MenuSettingsText.Read(saved);
        if (LoadSceneDataConfigs.FindIndex(scene => scene?.SceneName == firstScene) is >= 0 and var played)
            playerMenuSettings.SelectedSceneIndex = played;
        mainMenuToolbarView.SelectedTabIndex = playerMenuSettings.SelectedToolbarIndex;
        mainMenuConfigView.Init(playerMenuSettings);
    }

    void SaveData() => Preferences.Of(Host)[PrefsKey] = MenuSettingsText.Write(playerMenuSettings);

    /// <summary>What was changed holds in all scenes, whether or not their tabs are opened.</summary>
    void LoadAll()
    {
        foreach (var scene in loadSceneDataConfigs.Concat(loadSceneDataConfigsMobile).OfType<LoadSceneDataConfig>().Distinct())
            foreach (var record in scene.ConfigData.AllRecords())
                mainMenuConfigView.ApplySaved(record);
        LoadConfig(playerMenuSettings.SelectedSceneIndex, initial: false);
    }

    // ---- showing ----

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

    /// <summary>Null for a scene with fewer records.</summary>
    AssetRecord? TryToGetConfig(int index, LoadSceneDataConfig? configData) =>
        configData?.ConfigData.Keys.ElementAtOrDefault(index) is { } key ? configData.ConfigData.GetConfig(key, IsMobile) : null;

    // ---- what the player does ----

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
        foreach (string name in mainMenuConfigView.InitialValues.Keys)
            playerMenuSettings.RemoveKey(lastSelectedConfig!.Name, name, fullRemove: true);
        mainMenuToolbarView.SwitchEditState(edited: false);
        SaveData();
    }
}
