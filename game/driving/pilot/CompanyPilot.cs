namespace Streethaul.Driving;

/// <summary>
/// Plays the game by itself between the drives: starts it from the title, takes one job after the other, collects the rewards, and
/// requests new jobs when all are done. It presses the screens' own buttons, slowly enough to be watched.
/// </summary>
public sealed class CompanyPilot : SceneComponent
{
    const float SecondsBetween = 1;

    /// <summary>Selects the jobs to take. New offers are requested until one of them qualifies.</summary>
    public Predicate<Mission> canTake = static _ => true;

    readonly HashSet<int> tried = [];
    float secondsUntilNext = SecondsBetween;

    static Player Player => Game.Instance.Player;
    static GameUIOperations Screens => Game.Instance.uiOperations;

    protected override void EachFrame()
    {
        if (Game.Instance is not { initialized: true } || TruckSceneManager.Instance.loading || Screens.UI_IsAnyElementInTransition)
            secondsUntilNext = SecondsBetween;
        secondsUntilNext -= Host.Time.UnscaledDelta;
        if (secondsUntilNext > 0)
            return;
        secondsUntilNext = SecondsBetween;
        if (NextButton() is { CanUse: true } button)
            button.Press();
    }

    Button? NextButton() => (Screens.UI_ActiveOverlay.Exists() ? Screens.UI_ActiveOverlay : Screens.UI_ActiveScreen) switch
    {
        UIIntroHud title => title.References.buttonPlay,
        UIGarageHud garage => ChooseJob() ? garage.References.buttonDrive : null,
        UIJobDisclaimer notice => notice.References.buttonConfirm,
        UIMissionEnd result => result.References.buttonContinue,
        UICompanyLevelUp levelUp => levelUp.References.buttonContinue,
        _ => null,
    };

    /// <summary>Each job is tried only once, so that an impossible one doesn't stop the company.</summary>
    bool ChooseJob()
    {
        if (Player.playerCacheData.missionValidationRunning)
            return false;
        Player.Missions.Mission_AddTestMission(out _);
        var job =
            Player.missionData.availableMissions.FindIndex(m => !tried.Contains(m.Id) && Player.Missions.Mission_CanPlay(m) && canTake(m));
        if (job < 0)
        {
            tried.Clear();
            Player.Missions.Mission_ForceRefresh();
            return false;
        }
        if (job != Player.missionData.activeMissionIndex)
        {
            // The drive button can be used from the next frame on.
            Player.Missions.Mission_ActivateMission(job);
            return false;
        }
        tried.Add(Player.missionData.availableMissions[job].Id);
        return true;
    }
}
