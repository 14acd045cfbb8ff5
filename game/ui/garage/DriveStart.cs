namespace Streethaul.Ui;

/// <summary>What every drive button does: leave the garage's screens for the notice before the drive.</summary>
static class DriveStart
{
    public static void Begin()
    {
        var screens = Game.Instance.uiOperations;
        if (screens.IsPageChanging || !Game.Instance.Player.Missions.Mission_HasActive())
            return;
        TutorialHint.Complete(eTutorialStep.DriveFirstMission);
        // A page left open would come back over the road when the notice closes.
        if (screens.UI_ActiveSubscreen is { } page)
            screens.UI_CloseElement(page.Type);
        screens.UI_CloseElement(eUIType.GarageHud);
        screens.UI_ShowElement(eUIType.JobDisclaimer, false);
        screens.Screen_GarageHud?.References.toggleMain.SetWithoutEvent(true);
    }
}
