namespace Streethaul.Ui;

public sealed class UIJobDisclaimerRefs : UIReferences
{
    public Button buttonConfirm = null!;
}

/// <summary>The notice before the drive. When the player confirms it, the city is loaded.</summary>
public sealed class UIJobDisclaimer : UIElement<UIJobDisclaimerRefs>
{
    public override void SetCallbacks() => References.buttonConfirm.AddButtonCallback(Close);

    void Close()
    {
        Screens.UI_CloseElement(eUIType.JobDisclaimer);
        Player.missionData.missionUnderway = true;
        TruckSceneManager.Instance.FadeAndLoadScene(GameScene.Vaduv.ToString(), true);
        AudioManager.Instance.StopTrack(eAudioTrack.GarageAmbience, 0.1f);
    }
}
