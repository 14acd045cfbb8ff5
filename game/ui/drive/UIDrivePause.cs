namespace Streethaul.Ui;

public sealed class UIDrivePauseRefs : UIReferences
{
    public Label tmp_textHeadline = null!, tmp_textSubtext = null!;
    public Button buttonConfirm = null!, buttonReject = null!, buttonBackToGarage = null!, buttonBack = null!, buttonSettings = null!;

    /// <summary>The question whether to give up the job.</summary>
    public RectTransform rectTransformSubtext = null!;
}

/// <summary>The pause menu of the drive.</summary>
public sealed class UIDrivePause : UIElement<UIDrivePauseRefs>
{
    /// <summary>Gets the focus after this frame's input, because it wasn't visible before.</summary>
    Selectable? focusNext;

    public override void SetCallbacks()
    {
        References.buttonBack.AddButtonCallback(Unpause);
        References.buttonBackToGarage.AddButtonCallback(ShowExitQuestion);
        References.buttonReject.AddButtonCallback(Stay);
        References.buttonConfirm.AddButtonCallback(BackToGarage);
        References.buttonSettings.AddButtonCallback(() => Screens.UI_ShowElement(eUIType.Settings, false));
    }

    public override void OnEntering() => ShowDefaultLayout();

    /// <summary>
    /// Ends the pause if the job's deadline passed just when the player paused, because the return to the garage needs game time.
    /// </summary>
    public override void UpdateElement(float dt)
    {
        if (focusNext is not null)
            Host.Ui.Focus.Set(focusNext);
        focusNext = null;
        if (MissionVisualizationManager.instance is { terminating: true })
            Game.systemOperations.UnpauseGame();
    }

    void ShowDefaultLayout() => SetQuestionVisible(false);

    void ShowExitQuestion()
    {
        SetQuestionVisible(true);
        focusNext = References.buttonReject;
    }

    void Stay()
    {
        ShowDefaultLayout();
        focusNext = References.buttonBackToGarage;
    }

    void SetQuestionVisible(bool visible)
    {
        foreach (var widget in (ReadOnlySpan<UiComponent>)[References.buttonBackToGarage, References.buttonSettings])
            widget.Object.SetActive(!visible);
        foreach (var widget in (ReadOnlySpan<UiComponent>)[References.buttonConfirm, References.buttonReject])
            widget.Object.SetActive(visible);
        References.rectTransformSubtext.Object.SetActive(visible);
    }

    static void Unpause() => (Screens.GetElement(eUIType.DriveHud) as UIDriveHud)?.UnpauseGame();

    static void BackToGarage()
    {
        AudioManager.Instance.StopTrack(eAudioTrack.CityAmbience, 0.1f);
        Screens.UI_CloseElement(eUIType.DrivePause);
        Game.systemOperations.UnpauseGame();
        MissionVisualizationManager.instance?.TerminateMission(eMissionTerminationTrigger.PlayerManualTrigger);
    }
}
