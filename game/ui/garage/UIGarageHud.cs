using System.Collections;
using System.Globalization;

namespace Streethaul.Ui;

public sealed class UIGarageHudRefs : UIReferences
{
    public Toggle toggleGarage = null!, toggleMain = null!, toggleJobs = null!;
    public Label tmp_textGems = null!, tmp_textCash = null!;

    /// <summary>The job that the drive button starts, or what the player must do first.</summary>
    public Label textJob = null!;
    public Button buttonDrive = null!, buttonSettings = null!, buttonChat = null!, buttonForms = null!;
    public RectTransform rectTransformTutorialJobs = null!, rectTransformTutorialGarage = null!, rectTransformTutorialMain = null!,
        rectTransformChatMessage = null!;

    // ---- no function yet, so a template may leave them out ----

    public Toggle? toggleShop, toggleProfile;
}

/// <summary>The frame of all garage pages: buttons for the three pages, the money, and the button that starts the drive.</summary>
public sealed class UIGarageHud : UIElement<UIGarageHudRefs>
{
    public override IEnumerator OnEnter()
    {
        yield return null;
        Screens.UI_ShowElement(eUIType.Main, false);
    }

    public override void SetCallbacks()
    {
        References.toggleMain.AddToggleCallback(isOn => ToggleGarageSubscreen(eUIType.Main, isOn));
        References.toggleGarage.AddToggleCallback(isOn =>
        {
            TutorialHint.Complete(eTutorialStep.PowerWashing_Garage_1, References.rectTransformTutorialGarage);
            ToggleGarageSubscreen(eUIType.Garage, isOn);
        });
        References.toggleJobs.AddToggleCallback(isOn =>
        {
            ToggleGarageSubscreen(eUIType.Jobs, isOn);
            TutorialHint.Complete(eTutorialStep.SeeAvailableJobs, References.rectTransformTutorialJobs);
        });
        References.buttonSettings.AddButtonCallback(() => Screens.UI_ShowElement(eUIType.Settings, false));
        References.buttonDrive.AddButtonCallback(DriveButton.Begin);
        CommunityLinks.AddCallbacks(References.buttonChat, References.buttonForms);
        References.buttonChat.AddButtonCallback(CommunityLinks.RedirectToChat);
    }

    static void ToggleGarageSubscreen(eUIType type, bool isOn)
    {
        if (isOn)
            Screens.UI_ShowElement(type, false);
        else
            Screens.UI_CloseElement(type);
    }

    public override void UpdateElement(float dt)
    {
        References.buttonDrive.Interactable = Player.missionData.activeMissionIndex != -1;
        References.textJob.Text = Player.Missions.Mission_GetActive()?.Data?.nameIdentifier ?? "Pick a job under Jobs";
    }

    public override void OnEntering()
    {
        References.tmp_textGems.Text = Player.Resources.Resource_Get(eResource.Korvites).ToString(CultureInfo.InvariantCulture);
        References.tmp_textCash.Text = Player.Resources.Resource_Get(eResource.Coins).ToString(CultureInfo.InvariantCulture);
        TutorialHint.ShowOn(eTutorialStep.SeeAvailableJobs, References.rectTransformTutorialJobs);
        TutorialHint.ShowOn(eTutorialStep.PowerWashing_Garage_1, References.rectTransformTutorialGarage);
        CommunityLinks.ShowButtons(References.buttonChat, References.buttonForms);
        UpdateElement(0);
        Refresh();
    }

    public override void Refresh()
    {
        CommunityLinks.ShowChatHint(References.rectTransformChatMessage);
        TutorialHint.ShowOn(eTutorialStep.LocationChange_1, References.rectTransformTutorialMain);
    }
}
