namespace Streethaul.Ui;

/// <summary>The action of every drive button: closes the garage's screens, and shows the notice before the drive.</summary>
static class DriveButton
{
    public static void Begin()
    {
        var screens = Game.Instance.uiOperations;
        if (screens.IsPageChanging || !Game.Instance.Player.Missions.Mission_HasActive())
            return;
        TutorialHint.Complete(eTutorialStep.DriveFirstMission);
        // A page that stays open would be shown again over the road when the notice closes.
        if (screens.UI_ActiveSubscreen is { } page)
            screens.UI_CloseElement(page.Type);
        screens.UI_CloseElement(eUIType.GarageHud);
        screens.UI_ShowElement(eUIType.JobDisclaimer, false);
        screens.Screen_GarageHud?.References.toggleMain.SetWithoutEvent(true);
    }
}
