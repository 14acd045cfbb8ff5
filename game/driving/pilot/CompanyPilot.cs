namespace Streethaul.Driving;

/// <summary>
/// Plays all by itself between the drives: leaves the title, takes job after job, collects what they paid and has new ones
/// offered when all are done. It presses the screens' own buttons, and no faster than one can watch.
/// </summary>
public sealed class CompanyPilot : SceneComponent
{
    const float SecondsBetween = 1;

    /// <summary>Offers are renewed until there is such a job.</summary>
    public Predicate<Mission> takes = static _ => true;

    readonly HashSet<int> tried = [];
    float rest = SecondsBetween;

    static Player Player => Game.Instance.Player;
    static GameUIOperations Screens => Game.Instance.uiOperations;

    protected override void EachFrame()
    {
        if (Game.Instance is not { initialized: true } || TruckSceneManager.Instance.loading || Screens.UI_IsAnyElementInTransition)
            rest = SecondsBetween;
        if ((rest -= Host.Time.UnscaledDelta) > 0)
            return;
        rest = SecondsBetween;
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

    /// <summary>Each job is tried once, so that one which can't be done doesn't hold up the company.</summary>
    bool ChooseJob()
    {
        if (Player.playerCacheData.missionValidationRunning)
            return false;
        Player.Missions.Mission_AddTestMission(out _);
        var job =
            Player.missionData.availableMissions.FindIndex(m => !tried.Contains(m.Id) && Player.Missions.Mission_CanPlay(m) && takes(m));
        if (job < 0)
        {
            tried.Clear();
            Player.Missions.Mission_ForceRefresh();
            return false;
        }
        if (job != Player.missionData.activeMissionIndex)
        {
            // The drive button follows in the next frame.
            Player.Missions.Mission_ActivateMission(job);
            return false;
        }
        tried.Add(Player.missionData.availableMissions[job].Id);
        return true;
    }
}
