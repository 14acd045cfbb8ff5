namespace Streethaul.Ui;

public sealed class UISettingsRefs : UIReferences
{
    public Button buttonExitGame = null!, buttonBack = null!, buttonLinkToForm = null!, buttonLinkToChat = null!;
    public ToggleGroup toggleGroupQuality = null!;
    public Toggle toggleLowest = null!, toggleLow = null!, toggleMedium = null!, toggleHigh = null!;
    public Label tmp_textLowest = null!, tmp_textLow = null!, tmp_textMedium = null!, tmp_textHigh = null!;
    public Button buttonTitleScreen = null!;
    public MachineSettingsRows machine = null!;

    /// <summary>Tells during a drive what quitting the game means for the job.</summary>
    public Label textQuit = null!;
}

/// <summary>The settings: graphics quality, sound and controls. Buttons lead to the title and out of the game.</summary>
public sealed class UISettings : UIElement<UISettingsRefs>
{
    Toggle[] qualityToggles = [];
    Label[] qualityTexts = [];

    public override void Initialize()
    {
        qualityToggles = [References.toggleLowest, References.toggleLow, References.toggleMedium, References.toggleHigh];
        qualityTexts = [References.tmp_textLowest, References.tmp_textLow, References.tmp_textMedium, References.tmp_textHigh];
    }

    public override void SetCallbacks()
    {
        CommunityLinks.AddCallbacks(References.buttonLinkToChat, References.buttonLinkToForm);
        References.buttonBack.AddButtonCallback(() => Screens.UI_CloseElement(eUIType.Settings));
        References.buttonExitGame.AddButtonCallback(QuitGame);
        References.buttonTitleScreen.AddButtonCallback(ReturnToMainMenu);
        for (var i = 0; i < qualityToggles.Length; i++)
        {
            var level = i;
            qualityToggles[i].AddToggleCallback(isOn =>
            {
                if (isOn)
                    ChangeQuality(level);
                RefreshQualityTexts();
            });
        }
    }

    public override void OnEntering()
    {
        InitializeQualityToggles();
        CommunityLinks.ShowButtons(References.buttonLinkToChat, References.buttonLinkToForm);
        References.machine.Show(MachineSettings.Of(Host));
        References.textQuit.Object.SetActive(Helpers.IsCurrentScene(GameScene.Vaduv));
        References.buttonTitleScreen.Object.SetActive(
            Helpers.IsCurrentScene(GameScene.Garage) && Screens.UI_ActiveScreen is { } screen && screen.Type != eUIType.IntroHud);
    }

    public void InitializeQualityToggles()
    {
        // A level from the command line isn't saved, and can't be changed here.
        var graphics = GraphicsSettings.Of(Host);
        var level = Math.Clamp(graphics.IsFixed ? graphics.Quality : Player.playerCoreData.qualityLevel, 0, qualityToggles.Length - 1);
        foreach (var toggle in qualityToggles)
        {
            toggle.SetWithoutEvent(false);
            toggle.Interactable = !graphics.IsFixed || toggle == qualityToggles[level];
        }
        qualityToggles[level].SetWithoutEvent(true);
        RefreshQualityTexts();
    }

    /// <summary>A level that can't be chosen keeps the colour by which one sees that.</summary>
    public void RefreshQualityTexts()
    {
        for (var i = 0; i < qualityTexts.Length; i++)
            if (qualityToggles[i].Interactable)
                qualityTexts[i].Color = qualityToggles[i].IsOn ? Color.Black : Color.White;
    }

    public void ChangeQuality(int level) => Game.qualityOperations.ChangeQuality(level);

    void QuitGame() => Host.QuitAfterFrame();

    public void ReturnToMainMenu()
    {
        Screens.Screen_GarageHud?.References.toggleMain.SetWithoutEvent(true);
        GarageController.Instance?.ResetGarageState();
        GarageStateManager.instance?.StartGarageStateTransition(GarageState.Any);
        Screens.UI_CloseElement(eUIType.Settings);
        Screens.UI_ShowElement(eUIType.IntroHud, false);
        AudioManager.Instance.StopTrack(eAudioTrack.GarageAmbience, 0.2f);
    }
}
