namespace Streethaul.Ui;

public sealed class UIJobDisclaimerRefs : UIReferences
{
    public Button buttonConfirm = null!;

    /// <summary>A template may leave it out.</summary>
    public Button? buttonBack;
}

/// <summary>The notice before the drive. When the player confirms it, the city is loaded.</summary>
public sealed class UIJobDisclaimer : UIElement<UIJobDisclaimerRefs>
{
    public override void SetCallbacks()
    {
        References.buttonConfirm.AddButtonCallback(Close);
        References.buttonBack?.AddButtonCallback(GoBack);
    }

    /// <summary>Returns to the garage, or to the title screen if the player came from there.</summary>
    void GoBack()
    {
        Screens.UI_CloseElement(eUIType.JobDisclaimer);
        var isInGarage = GarageStateManager.instance is { currentState: GarageState.Idle };
        Screens.UI_ShowElement(isInGarage ? eUIType.GarageHud : eUIType.IntroHud, false);
    }

    void Close()
    {
        Screens.UI_CloseElement(eUIType.JobDisclaimer);
        Player.missionData.missionUnderway = true;
        TruckSceneManager.Instance.FadeAndLoadScene(GameScene.Vaduv.ToString(), true);
        AudioManager.Instance.StopTrack(eAudioTrack.GarageAmbience, 0.1f);
    }
}
